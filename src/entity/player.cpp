#include "entity/player.h"

#include "core/event/listen.h"
#include "data/fields/director.h"
#include "data/fields/player.h"
#include "engine/app/log.h"
#include "engine/app/preferences.h"
#include "entity/director.h"
#include "entity/entity_system.h"

namespace {

constexpr std::string_view OPERATE_TYPE = "OperateType";

} // namespace

CPlayer* CPlayer::create(const sEntityBaseBuild& build)
{
    if (CPlayer* pPlayer = EntitySystem().GetPlayer()) {
        engine::log::Error("重复创建player对象");
        return pPlayer;
    }
    CPlayer* pPlayer = Make<CPlayer>(build);
    if (!pPlayer) {
        engine::log::Error("创建玩家失败");
        return nullptr;
    }
    if (!pPlayer->Active()) {
        pPlayer->Release();
        return nullptr;
    }
    Fire<eMSG::PlayerInitComplete>();
    return pPlayer;
}

bool CPlayer::OnCreate(const sEntityBaseBuild&)
{
    EntitySystem().SetPlayer(this);
    BindPart(PlayerPart_Blueprint);
    return true;
}

void CPlayer::OnRelease()
{
    EntitySystem().SetPlayer(nullptr, true);
}

int32_t CPlayer::GetDiamondNum()
{
    return GetPropNum(CPropValue::Original, PlayerField_Diamond) - GetUsedDiamondNumInGame();
}

int32_t CPlayer::GetUsedDiamondNumInGame()
{
    if (const auto* pDirector = EntitySystem().GetDirector()) {
        m_nUseDiamondInGame.reset(); // what isn't saved when the world is left was never spent
        return pDirector->GetPropNum(CPropValue::Original, DirectorField_UseDiamond);
    }
    IWorldSave* pWorldSave = CEntitySystem::GetWorldSave();
    if (!pWorldSave || !pWorldSave->IsDBExist())
        m_nUseDiamondInGame.reset();
    else if (!m_nUseDiamondInGame)
        m_nUseDiamondInGame = pWorldSave->GetUsedDiamondInGameFromDB();
    return m_nUseDiamondInGame.value_or(0);
}

eJoystickOperateType CPlayer::GetJoystickOperateType() const
{
    if (!engine::preferences::Has(OPERATE_TYPE))
        engine::preferences::SetInt(OPERATE_TYPE, int32_t(eJoystickOperateType::Default));
    const auto eType = eJoystickOperateType(engine::preferences::GetInt(OPERATE_TYPE));
    const bool bKnown = eType >= eJoystickOperateType::Default && eType <= eJoystickOperateType::EightDir;
    return bKnown ? eType : eJoystickOperateType::Default;
}

void CPlayer::SetJoysotickOperateType(eJoystickOperateType eType)
{
    engine::preferences::SetInt(OPERATE_TYPE, int32_t(eType));
}
