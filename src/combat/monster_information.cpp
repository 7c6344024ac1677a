#include "combat/monster_information.h"

#include "character/unit_root.h"
#include "character/world_canvas.h"
#include "combat/fight_part.h"
#include "core/text/language_mgr.h"
#include "core/ui/keeps_clear.h"
#include "data/monster_config.h"
#include "data/table.h"
#include "engine/app/time.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "entity/entity_system.h"
#include "entity/played.h"

#include <glm/geometric.hpp>

static const engine::Registered<CUIMonsterInformation> s_information("size", &CUIMonsterInformation::fSize);
static const engine::Registered<CUIPlatePlace> s_place;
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
    m_pPlate->SetLocalScale({fSize, fSize});
    m_pPlate->SetPosition(GetObject().Position()); // where it is given room
    m_pBeside = m_pPlate->Find("Beside");
    m_pFigure = GetObject().Get<CFigurePlace>();
    m_uUnitUID = pRoot->GetUID();
    auto& name = *m_pPlate->Find("Lb_Name")->Get<engine::Text>();
    name.SetText(pConfig->szStringName);
    CLanguageMgr::Instance().OnLanguageChange.Add(
        name, [&name, pConfig](eSystemLanguage) { name.SetText(pConfig->szStringName); });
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
    if (const glm::vec2 v2Offset = m_pFigure ? m_pFigure->GetOffset() : glm::vec2(0); v2Offset != m_v2Offset) {
        m_v2Offset = v2Offset;
        m_pBeside->SetPosition(GetObject().Position() + v2Offset);
    }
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

// --- Where it stands

namespace {

// In units of a plate.
constexpr float LOWER = -148; // from above the figure to below it
constexpr engine::Box BAR{{-48, 51}, {66, 73}};

enum ePlace : int32_t { Above, Below };

} // namespace

float CUIPlatePlace::GetTurn() const
{
    constexpr float FAR = 50;
    const CCharacter* pCharacter = Played::Character();
    const float fDistance = pCharacter ? glm::distance(GetObject().Position(), pCharacter->GetPlayerPos()) : 0;
    return PLATE + std::min(fDistance / FAR, 0.99f);
}

// Whoever stands below the player has it below him, so that it doesn't lie on her.
bool CUIPlatePlace::IsBelowPlayer() const
{
    constexpr float NEAR = 2.5f, CLEARLY = 0.5f, HARDLY = 0.2f; // so that it doesn't jump up and down
    const CCharacter* pCharacter = Played::Character();
    const glm::vec2 v2Way = GetObject().Position() - (pCharacter ? pCharacter->GetPlayerPos() : glm::vec2(0));
    return pCharacter && glm::length(v2Way) < NEAR && v2Way.y < -(m_bIsBelow ? HARDLY : CLEARLY);
}

// The name may be longer than the bar. The nearest ask first, and lie on top of those who ask after them.
std::vector<CUIWords::sPlace> CUIPlatePlace::GetPlaces() const
{
    constexpr glm::vec2 ASIDE{60, 0};
    GetObject().SetSiblingIndex(0);
    const engine::Object& beside = *GetObject().Find("Beside");
    const float fHalf = std::max(-BAR.min.x, GetObject().Find("Lb_Name")->Get<engine::Text>()->PreferredWidth() / 2);
    const engine::Box all{{-fHalf, BAR.min.y}, {std::max(fHalf, BAR.max.x), 99}};
    const float fPixels = PixelsOfUnit(beside);
    const auto place = [&](ePlace eWhere) {
        const glm::vec2 v2Lower{0, eWhere == Below ? LOWER : 0};
        return sPlace{eWhere,
                      BoxOnScreen(beside, {all.min + v2Lower, all.max + v2Lower}),
                      {-ASIDE * fPixels, ASIDE * fPixels},
                      true};
    };
    return IsBelowPlayer() ? std::vector{place(Below), place(Above)} : std::vector{place(Above), place(Below)};
}

void CUIPlatePlace::StandAt(int32_t nPlace, glm::vec2 v2Aside)
{
    m_bIsBelow = nPlace == Below;
    engine::Object& side = *GetObject().Find("Side");
    side.GetRect()->SetAnchoredPosition({v2Aside.x / PixelsOfUnit(*side.Parent()), m_bIsBelow ? LOWER : 0});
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
