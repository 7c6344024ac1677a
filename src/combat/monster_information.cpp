#include "combat/monster_information.h"

#include "character/unit_root.h"
#include "character/world_canvas.h"
#include "combat/fight_part.h"
#include "core/ui/keeps_clear.h"
#include "data/monster_config.h"
#include "data/table.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "entity/entity_system.h"
#include "entity/played.h"

#include <glm/geometric.hpp>
#include <ranges>

static const engine::Registered<CUIMonsterInformation> s_information;
static const engine::Registered<CUIMonsterPlates> s_plates;
static const engine::Registered<CUIFollowHpBar> s_followHpBar;

void CUIMonsterInformation::OnStart()
{
    const auto* pRoot = GetObject().Get<CUnitRoot>();
    const sMonsterConfig* pConfig = pRoot && pRoot->GetEntity()
                                        ? Table<CMonsterConfigLoader>().GetConfig(pRoot->GetEntity()->GetConfigID())
                                        : nullptr;
    m_pPlate = pConfig ? CWorldCanvas::Put("UIMonsterInformation", &CWorldCanvas::GetTransform_MonsterInfo) : nullptr;
    if (!m_pPlate)
        return;
    m_uUnitUID = pRoot->GetUID();
    m_pPlate->Find("Lb_Name")->Get<engine::Text>()->SetText(pConfig->szStringName);
    m_pPlate->Find("Lb_Attack")->Get<engine::Text>()->SetText(std::to_string(pConfig->nAttackValue_1));
    On<eMSG::Game_Unit_HP_Change>(*this, &CUIMonsterInformation::OnHPChange);
    UpdateView();
}

void CUIMonsterInformation::OnHPChange(const eMSG::sUnitHP_Change& change)
{
    if (change.uUnitUID == m_uUnitUID)
        UpdateView();
}

void CUIMonsterInformation::UpdateView()
{
    const auto* pUnit = EntitySystem().GetEntity<CEntityUnit>(m_uUnitUID);
    const auto* pFight = pUnit ? pUnit->GetPart<CFightPart>() : nullptr;
    if (!pFight || !m_pPlate)
        return;
    const auto fMax = float(std::max(pFight->GetMaxHP(), 1));
    m_pPlate->Find("Slider_HP")->Get<engine::Slider>()->SetValue(float(pFight->GetCurHP()) / fMax);
    m_pPlate->Find("Lb_HP")->Get<engine::Text>()->SetText(std::to_string(pFight->GetCurHP()));
}

void CUIMonsterInformation::OnLate()
{
    const auto* pUnit = m_pPlate ? EntitySystem().GetEntity<CEntityUnit>(m_uUnitUID) : nullptr;
    const auto* pFight = pUnit ? pUnit->GetPart<CFightPart>() : nullptr;
    if (!pFight)
        return;
    m_pPlate->SetActive(!pFight->IsDead());
    m_pPlate->SetPosition(GetObject().Position());
}

void CUIMonsterInformation::OnDisabled()
{
    if (m_pPlate)
        m_pPlate->SetActive(false);
}

void CUIMonsterInformation::OnDestroyed()
{
    if (m_pPlate)
        m_pPlate->Destroy();
}

// --- All of them

void CUIMonsterPlates::OnCreated()
{
    constexpr float GAP = 0.2f;
    Every(GAP, *this, &CUIMonsterPlates::MakeRoom);
}

void CUIMonsterPlates::MakeRoom()
{
    // What a plate tells stands so far above its place, and never over the head of whom one plays.
    constexpr glm::vec2 RAISED{0, 0.74f}, HEAD{0.3f, 0.2f};
    const CCharacter* pCharacter = Played::Character();
    if (!pCharacter)
        return;
    const glm::vec2 v2Head = pCharacter->GetPlayerPos() - RAISED;
    std::vector<engine::Box> listTaken{{v2Head - HEAD, v2Head + HEAD}};
    for (engine::Object* pPlate : GetNearestFirst()) {
        const engine::Box room = RoomOf(*pPlate);
        const bool bTellsAll = std::ranges::none_of(listTaken, [&](const auto& taken) { return Meet(taken, room); });
        if (bTellsAll)
            listTaken.push_back(room);
        engine::Object* pHP = pPlate->Find("Slider_HP");
        pPlate->Find("Texts")->SetActive(bTellsAll);
        pPlate->Find("Img_Attack")->SetActive(bTellsAll);
        pHP->SetActive(bTellsAll || pHP->Get<engine::Slider>()->Value() < 1);
    }
}

std::vector<engine::Object*> CUIMonsterPlates::GetNearestFirst() const
{
    constexpr float LEAD = 0.4f; // so that two who are equally near don't take turns
    const CCharacter* pCharacter = Played::Character();
    if (!pCharacter)
        return {};
    std::vector<std::pair<float, engine::Object*>> listPlate;
    for (engine::Object& plate : GetObject().Children()) {
        const float fDistance = glm::distance(plate.Position(), pCharacter->GetPlayerPos());
        if (plate.IsActive())
            listPlate.emplace_back(plate.Find("Texts")->IsActive() ? fDistance - LEAD : fDistance, &plate);
    }
    std::ranges::sort(listPlate, {}, &std::pair<float, engine::Object*>::first);
    const auto listNearest = listPlate | std::views::values;
    return {listNearest.begin(), listNearest.end()};
}

// In units of the world.
engine::Box CUIMonsterPlates::RoomOf(engine::Object& plate) const
{
    constexpr float BAR = 1.2f, HEIGHT = 0.5f; // a name may be longer
    const float fScale = glm::length(GetObject().WorldMatrix().x);
    const float fName = plate.Find("Lb_Name")->Get<engine::Text>()->PreferredWidth() * fScale;
    const glm::vec2 v2Half = glm::vec2(std::max(BAR, fName), HEIGHT) / 2.0f;
    return {plate.Position() - v2Half, plate.Position() + v2Half};
}

// --- What a blow took

void CUIFollowHpBar::OnCreated()
{
    m_pSlider = GetObject().Get<engine::Slider>();
    m_pTargetSlider = GetObject().Parent()->GetAbove<engine::Slider>();
}

void CUIFollowHpBar::OnFrame()
{
    constexpr float DELAY = 0.8f;
    constexpr float SPEED = 0.6f; // of the whole bar in a second
    if (!m_pSlider || !m_pTargetSlider)
        return;
    const float fLeft = m_pTargetSlider->Value() - m_pSlider->Value();
    m_fTimeCount = fLeft == 0 ? 0 : m_fTimeCount + engine::time::Delta();
    if (m_fTimeCount < DELAY)
        return;
    const float fStep = SPEED * engine::time::Delta();
    m_pSlider->SetValue(m_pSlider->Value() + std::clamp(fLeft, -fStep, fStep));
}
