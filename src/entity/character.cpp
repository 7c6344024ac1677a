#include "entity/character.h"

#include "data/fields/character.h"
#include "data/fields/materiel.h"
#include "data/save_records.h"
#include "data/table.h"
#include "engine/object/template.h"
#include "entity/director.h"
#include "entity/game_world.h"
#include "entity/materiel.h"
#include "entity/part_needs.h"
#include "entity/player_root.h"

static const CWorldBuildStep s_step(eWorldBuild::Character, [](CGameWorld&) {
    for (const sCharacterConfig* pConfig : Table<CCharacterConfigLoader>().GetAllConfig())
        CCharacter::create(sEntityCharacterBuild(pConfig->nID));
});

namespace {

constexpr int32_t MAIN_CHARACTER = 1;

IPlayerRoot* PlayerRoot()
{
    const CDirector* pDirector = EntitySystem().GetDirector();
    return pDirector ? pDirector->GetPlayerRoot() : nullptr;
}

} // namespace

CCharacter* CCharacter::create(const sEntityCharacterBuild& build)
{
    return Table<CCharacterConfigLoader>().GetConfig(build.nConfigID) ? Make<CCharacter>(build) : nullptr;
}

bool CCharacter::OnCreate(const sEntityBaseBuild& build)
{
    CEntityUnit::OnCreate(build);
    m_pConfig = Table<CCharacterConfigLoader>().GetConfig(build.nConfigID);
    const std::pair<int32_t, int32_t> listValue[] = {
        {UnitField_Hp_Cur, m_pConfig->nHP},
        {UnitField_Hp_Max, m_pConfig->nHP},
        {UnitField_MoveSpeed_Fast, m_pConfig->nMoveSpeed_Normal},
        {UnitField_MoveSpeed_Slow, m_pConfig->nMoveSpeed_Fight},
        {CharacterField_Hungry_Cur, m_pConfig->nHungry},
        {CharacterField_Hungry_Max, m_pConfig->nHungry},
        {CharacterField_Hungry_Reduce, m_pConfig->nHungry_Reduce},
        {CharacterField_Energy_Cur, m_pConfig->nEnergy},
        {CharacterField_Energy_Max, m_pConfig->nEnergy},
        {CharacterField_Energy_Add, m_pConfig->nEnergy_Add},
        {CharacterField_Energy_Gap, int32_t(m_pConfig->fEnergy_Gap) * 1000}, // whole seconds count
        {CharacterField_Energy_ReduceByRunFast, m_pConfig->nEnergyReduce_FastRun},
        {CharacterField_ViewRange, m_pConfig->nViewRange},
    };
    for (const auto& [nSlot, nValue] : listValue)
        SetPropNum(CPropValue::Original, nSlot, nValue);
    EntitySystem().AddEntityMgr(CEntitySystem::Character, GetUID(), *this);
    for (const int32_t nPart :
         {int32_t(WorldPart_EquipmentPart), int32_t(CharacterPart_Input), int32_t(WorldPart_ViewPart),
          int32_t(CharacterPart_IndicatorPart), int32_t(CharacterPart_LifePart), int32_t(UnitPart_FightPart),
          int32_t(CharacterPart_Audiopart), int32_t(CharacterPart_States)})
        BindPart(nPart);
    Restore(*this, &sDBGameWorld::list_DBCharacter, [this](sDBCharacter& record) { FillNewRecord(record); });
    EnterSave();
    return true;
}

// Somebody new is well and fed, and has a weapon that can't be lost.
void CCharacter::FillNewRecord(sDBCharacter& record) const
{
    const auto* pLife = GetPart<ILifePart>();
    record.PropTable["UnitField_Hp_Cur"] = GetMaxHP();
    record.PropTable["CharacterField_Hungry_Cur"] = pLife ? pLife->GetMaxHungry() : m_pConfig->nHungry;
    record.PropTable["CharacterField_Energy_Cur"] = m_pConfig->nEnergy;
    record.PropTable["CharacterField_IsMain"] = m_pConfig->nID == MAIN_CHARACTER;
    if (CMateriel* pWeapon = CMateriel::create(sEntityMaterielBuild(m_pConfig->nDefaultWeapon))) {
        pWeapon->SetPropNum(CPropValue::Original, MaterielField_Num, 1);
        pWeapon->SetPropNum(CPropValue::Original, MaterielField_Endurance, 1);
        record.pShortcut.nDefaultShortCut = pWeapon->GetPropNum(CPropValue::Original, EntityBaseField_DBID);
    }
}

void CCharacter::OnRelease()
{
    if (m_pGameObj)
        m_pGameObj->DestroyNow();
}

// --- In the player's hands

bool CCharacter::IsMainCharacter() const
{
    return GetPropNum(CPropValue::Original, CharacterField_IsMain) == 1;
}

void CCharacter::ActiveAsCurrentCharacter()
{
    IPlayerRoot* pRoot = PlayerRoot();
    engine::Object* pView = pRoot ? pRoot->GetView() : nullptr;
    const auto pTemplate = engine::FindAsset<engine::Template>(m_pConfig->szTemplateName);
    if (!m_pGameObj) {
        if (!pView || !pTemplate)
            return;
        m_pGameObj = pTemplate->Instantiate(pView);
    }
    m_bIsCurrentCharacter = true;
    for (auto* pPart : GetParts<IOnScreenPart>())
        pPart->OnActiveAsCurrentCharacter();
}

void CCharacter::ShutdownAsCurrentCharacter()
{
    if (m_pGameObj)
        m_pGameObj->DestroyNow();
    m_bIsCurrentCharacter = false;
    for (auto* pPart : GetParts<IOnScreenPart>())
        pPart->OnShutdownAsCurrentCharacter();
}

CUIHeadTalk* CCharacter::GetHeadTalk() const
{
    const CDirector* pDirector = EntitySystem().GetDirector();
    return m_bIsCurrentCharacter && pDirector ? pDirector->GetHeadTalk() : CSavedLevel::GetHeadTalk();
}

void CCharacter::SetPlayerPos(glm::vec2 v2Pos, bool bForce)
{
    if (IPlayerRoot* pRoot = PlayerRoot())
        pRoot->SetPosition(v2Pos, bForce);
}

glm::vec2 CCharacter::GetPlayerPos() const
{
    const IPlayerRoot* pRoot = PlayerRoot();
    return pRoot ? pRoot->GetPosition() : glm::vec2();
}

void CCharacter::SetPlayerDirection(float fAngle)
{
    if (IPlayerRoot* pRoot = PlayerRoot())
        pRoot->SetDirection(fAngle);
}

float CCharacter::GetPlayerDirection() const
{
    const IPlayerRoot* pRoot = PlayerRoot();
    return pRoot ? pRoot->GetDirection() : 0;
}

float CCharacter::GetColliderRadius() const
{
    const IPlayerRoot* pRoot = PlayerRoot();
    const engine::Object* pPlayer = pRoot && pRoot->GetView() ? pRoot->GetView()->Parent() : nullptr;
    return pPlayer ? GetHitRadius(*pPlayer) : 0;
}

// --- Saving

bool CCharacter::OnSetDataFromDB(const sDBEntityBase* pRecord)
{
    if (!CSavedLevel::OnSetDataFromDB(pRecord))
        return false;
    if (const auto* pLife = GetPart<ILifePart>()) {
        const int32_t nHungry = GetPropNum(CPropValue::Original, CharacterField_Hungry_Cur);
        SetPropNum(CPropValue::Original, CharacterField_Hungry_Cur, std::min(nHungry, pLife->GetMaxHungry()));
    }
    return true;
}
