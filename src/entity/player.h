#pragma once

#include "entity/entity_base.h"

#include <optional>

// How the move joystick turns the player. Remembered from run to run.
enum class eJoystickOperateType : int32_t { Default = 0, Free = 1, EightDir = 2 };

// The account in the game: its diamonds and the upgrades that every world of it enjoys. There is one from the game's start
// on, whatever world is played. The account's record fills it; no world's save does.
class CPlayer : public CSavedLevel<CEntityBase, eEntityPlayerField> {
public:
    // The player that there is, if there is one.
    static CPlayer* create(const sEntityBaseBuild& build);

    CPlayer() : CSavedLevel(eEntityType::Player, PlayerPart_End) {}

    // What the account has, but for what was spent in the world that is played, or saved.
    int32_t GetDiamondNum();
    int32_t GetUsedDiamondNumInGame();

    eJoystickOperateType GetJoystickOperateType() const;
    void SetJoysotickOperateType(eJoystickOperateType eType);

protected:
    bool OnCreate(const sEntityBaseBuild& build) override;
    void OnRelease() override;

private:
    std::optional<inte> m_nUseDiamondInGame; // as the save says; none until it was asked
};
