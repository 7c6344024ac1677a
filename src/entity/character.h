#pragma once

#include "data/character_config.h"
#include "entity/entity_unit.h"

// Someone whom the player can lead. All of them exist from the world's beginning, whether they joined the team or not, and
// belong to no place. One is in the player's hands; only that one is seen, as the figure of the player's root.
class CCharacter : public CSavedLevel<CEntityUnit, eEntityCharacterField> {
public:
    // None when the table has no such person.
    static CCharacter* create(const sEntityCharacterBuild& build);

    CCharacter() : CSavedLevel(eEntityType::Character, CharacterPart_End) {}

    const sCharacterConfig& GetConfig() const { return *m_pConfig; }
    bool IsCurrentCharacter() const { return m_bIsCurrentCharacter; }
    bool IsMainCharacter() const;

    // For the team, which says who it is.
    void ActiveAsCurrentCharacter();
    void ShutdownAsCurrentCharacter();

    // All characters share the place and the heading of the player's root. Without force, walls are in the way.
    void SetPlayerPos(glm::vec2 v2Pos, bool bForce);
    glm::vec2 GetPlayerPos() const;
    void SetPlayerDirection(float fAngle);
    float GetPlayerDirection() const;

    int32_t GetCamp() const override { return m_pConfig->nCamp; }
    float GetColliderRadius() const override;
    CUIHeadTalk* GetHeadTalk() const override; // the player's, for the one whom he leads

    bool OnSetDataFromDB(const sDBEntityBase* pRecord) override;

protected:
    bool OnCreate(const sEntityBaseBuild& build) override;
    void OnRelease() override;

private:
    void FillNewRecord(struct sDBCharacter& record) const;

    const sCharacterConfig* m_pConfig = nullptr;
    bool m_bIsCurrentCharacter = false;
};
