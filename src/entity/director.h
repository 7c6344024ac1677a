#pragma once

#include "core/event/listen.h"
#include "core/ui/head_talk_data.h"
#include "data/drop.h"
#include "data/save_records.h"
#include "entity/character.h"

struct IPlayerRoot;

// The player's side of a world: the team, and in its parts all that it owns, knows and has done. It keeps the root that the
// player's figure hangs on, and puts it in its place wherever the player arrives.
class CDirector : public CSavedLevel<CEntityUnit, eEntityDirectorField>, public IDropTypeRecord {
public:
    static CDirector* create(const sEntityDirectorBuild& build) { return Make<CDirector>(build); }

    CDirector() : CSavedLevel(eEntityType::Director, DirectorPart_End) {}

    bool Active() override;
    void DisActive() override;
    // Until it was active for the first time: the world is new.
    bool IsFirstTime() const;

    void SetGameDiffculty(eGameDiffculty eDiffculty);
    eGameDiffculty GetGameDiffculty() const;

    // Both are there from its activation on.
    engine::Object* GetPlayerWorldRoot() const { return m_pGameObj.Get(); }
    IPlayerRoot* GetPlayerRoot() const { return m_pGameObj ? m_pPlayerRoot : nullptr; }
    CCharacter* GetCurrentCharacter() const;
    CCharacter* GetMainCharacter() const;

    // Its current character says something, in the bubble over the figure.
    static void Say(std::vector<sHeadTalkData> listTalkData);

    // Some finds come once in a world.
    bool CanUseDropTypeID(int32_t nID) const override;
    void RecordDropTypeID(int32_t nID) override;
    // What there is to talk about at home.
    void RecordTalkBoDeng(int32_t nID);
    void RemoveTalkBoDeng(int32_t nID);
    const std::vector<int32_t>& GetTalkBoDengList() const { return m_listTalkBodeng; }

    // False when the player has less.
    bool UseDiamondInGame(int32_t nNum);
    int32_t GetUsedDiamondInGame() const;

    bool OnSetDataFromDB(const sDBEntityBase* pRecord) override;
    bool OnExportDataToDB(sDBEntityBase* pRecord) override;

    // Unless the player doesn't want that.
    void AutoSave();
    // Not in the middle of something: half of it would be saved.
    bool CanSave() const;

protected:
    bool OnCreate(const sEntityBaseBuild& build) override;
    void OnRelease() override;

private:
    void CreatePlayerWorldRoot();
    void OnEnterScene(const eMSG::sCharacter_Enter_Scene& enter);
    void OnBackHome();
    void SaveSoon();
    void SaveOnceQuiet();

    IPlayerRoot* m_pPlayerRoot = nullptr; // as long as the object lives
    std::vector<int32_t> m_listDropType;
    std::vector<int32_t> m_listTalkBodeng; // in the order in which they came up
    CTokens m_heard;
    engine::Token m_saveSoon;
};
