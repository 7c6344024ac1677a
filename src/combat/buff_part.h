#pragma once

#include "combat/effect.h"
#include "entity/part_needs.h"

#include <set>

namespace engine {
class AudioSource;
}

// A state that a unit is in for a time: hungry, poisoned, strong. What it does, its effects do; how long it lasts, what
// cures it and what comes of it, its row says.
class CBuff : public engine::Tracked, public std::enable_shared_from_this<CBuff> {
public:
    CBuff(const sBuffConfig& config, CEntityUnit& own);
    ~CBuff() override;

    // While its owner is active.
    void Acitve();
    void ShutDown();
    // Its owner gets it again while he has it; its row's ResetType says what that does.
    void Reset();

    const sBuffConfig& GetConfig() const { return m_config; }
    const std::vector<std::unique_ptr<CEffect>>& GetEffectList() const { return m_vecEffect; }
    // Steps since it began, and those that count towards its end.
    int32_t GetAllCycle() const { return m_nAllCycle; }
    int32_t GetCurCycle() const { return m_nCurCycle; }
    void SetDBData(int32_t nAllCycle, int32_t nCurCycle);
    // From 0 to 1; -1 for one that doesn't end by itself.
    float GetProgress() const;

private:
    bool EndsByItself() const;
    void OnClockGap(int32_t nGapNum);
    void OnSecond() { OnClockGap(1); }
    void OnUseMateriel(const eMSG::sUseMateriel& use);
    void CheckEnd();
    void UpdateKeepAudio();
    void StopKeepAudio();
    class CBuffPart& Part() const;

    const sBuffConfig& m_config;
    CEntityUnit& m_own;
    std::vector<std::unique_ptr<CEffect>> m_vecEffect;
    int32_t m_nAllCycle = 0;
    int32_t m_nCurCycle = 0;
    bool m_bIsActive = false;
    engine::Ref<engine::AudioSource> m_pAudioSourceKeep;
    CTokens m_listening;
};

// The buffs of a unit, one of each kind at most. They come from blows, things, hunger and one another, and may keep each
// other away.
class CBuffPart : public CPart<CEntityUnit, UnitPart_BuffPart> {
public:
    // False while one that it has keeps this one away.
    bool CanAddBuff(int32_t nBuffID) const;
    bool AddBuff(int32_t nBuffID);
    void RemoveBuff(int32_t nBuffID);
    // It is over, and the next one follows; 0 for none.
    void ReqEndBuff(int32_t nBuffID, int32_t nNextBuffID);
    // Whatever would last some seconds more: wounds, poison, fire.
    void EndWounds();
    void Clear();

    CBuff* GetBuff(int32_t nBuffID) const;
    std::vector<CBuff*> GetAllBuff(bool bOnlyShow) const;

    bool Active() override;
    void DisActive() override;
    bool OnSetDataFromDB(const sDBEntityBase& record) override;
    bool OnExportDataToDB(sDBEntityBase& record) override;

protected:
    void OnRelease() override { m_dicBuffMgr.clear(); }

private:
    using BuffMap = std::map<int32_t, std::shared_ptr<CBuff>>;

    template <class Call>
    void Each(Call call);

    BuffMap m_dicBuffMgr;
    std::vector<int32_t> m_listLoaded; // their actions wait until there is a world to act in
    std::set<int32_t> m_setChanging; // those that are just coming or going: what their effects set off can't touch them
};
