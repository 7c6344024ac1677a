#include "combat/fight_part_character.h"

#include "combat/buff_part.h"
#include "core/game_config.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "entity/director.h"
#include "entity/entity_system.h"
#include "entity/player.h"

static const CPartMaker<CFightPart_Character> s_maker{eEntityType::Character};

namespace {

constexpr int32_t BUFF_BADLY_HURT = 27;

} // namespace

bool CFightPart_Character::Active()
{
    On<eMSG::GameWorldInitComplete>(*this, &CFightPart_Character::OnWorldComplete);
    return CFightPart::Active();
}

// Who was dead when the world was saved still is.
void CFightPart_Character::OnWorldComplete()
{
    if (IsDead())
        OnDead(nullptr);
}

void CFightPart_Character::Hit(const sFightData& data)
{
    CFightPart::Hit(data);
    if (IsDead())
        return;
    if (auto* pScreen = CUIMgr::GetInstance().GetWnd<IScreenEffect>(CUIDefine::UI_Game_ScreenEffect))
        pScreen->ShowBloodEffect(IScreenEffect::eBloodStrength(std::max(1, int32_t(data.eStrength))));
    ReduceHP(CalculateHitReduceHP(data), &data);
}

// Every hit hurts.
int32_t CFightPart_Character::CalculateHitReduceHP(const sFightData& data) const
{
    return std::max(1, data.nAttackValue);
}

int32_t CFightPart_Character::GetMaxHP() const
{
    const CPlayer* pPlayer = EntitySystem().GetPlayer();
    const bool bIsUpgraded = pPlayer && pPlayer->GetPropNum(CPropValue::AfterCul, PlayerField_Upper_HP) >= 1;
    return CFightPart::GetMaxHP() + Owner().GetPropNum(CPropValue::AfterCul, UnitField_Hp_MaxUpper) +
           (bIsUpgraded ? DGameConfig::nUpgrade_HP : 0);
}

void CFightPart_Character::AddHP(int32_t nValue)
{
    CFightPart::AddHP(nValue);
    if (static_cast<const CCharacter&>(Owner()).IsCurrentCharacter())
        Fire<eMSG::Game_Character_HP_Change>();
    CheckHpBuff();
}

void CFightPart_Character::ReduceHP(int32_t nValue, const sFightData* pData)
{
    CFightPart::ReduceHP(nValue, pData);
    if (static_cast<const CCharacter&>(Owner()).IsCurrentCharacter())
        Fire<eMSG::Game_Character_HP_Change>();
    CheckHpBuff();
}

void CFightPart_Character::OnDead(const sFightData*)
{
    const CDirector* pDirector = EntitySystem().GetDirector();
    if (!pDirector)
        return;
    if (&Owner() != pDirector->GetMainCharacter()) {
        auto* pTeam = pDirector->GetPart<ITeamPart>();
        return pTeam->SetCurrentCharacter(pTeam->GetTeamCharacter(0));
    }
    CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Dead);
    m_listObserver.clear();
    Fire<eMSG::Game_Fight_Pause>();
    Fire<eMSG::Game_Joystick_Move_Reset>();
    Fire<eMSG::Game_Joystick_Attack_Reset>();
}

void CFightPart_Character::CheckHpBuff()
{
    auto* pBuffPart = Owner().GetPart<CBuffPart>();
    if (!pBuffPart)
        return;
    if (GetCurHP() > DGameConfig::nHpLow)
        pBuffPart->RemoveBuff(BUFF_BADLY_HURT);
    else
        pBuffPart->AddBuff(BUFF_BADLY_HURT);
}
