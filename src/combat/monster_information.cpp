#include "combat/monster_information.h"

#include "character/unit_root.h"
#include "character/world_canvas.h"
#include "combat/fight_part.h"
#include "core/text/language_mgr.h"
#include "core/ui/head_talk.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "data/monster_config.h"
#include "data/table.h"
#include "engine/app/time.h"
#include "engine/draw/camera.h"
#include "engine/draw/screen.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/canvas_group.h"
#include "entity/entity_system.h"
#include "entity/played.h"

#include <glm/geometric.hpp>
#include <ranges>

static const engine::Registered<CUIMonsterInformation> s_information("size", &CUIMonsterInformation::fSize);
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
    m_pPlate->SetLocalScale({fSize, fSize});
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

// --- All of them

void CUIMonsterPlates::OnCreated()
{
    constexpr float GAP = 0.2f;
    Every(GAP, *this, &CUIMonsterPlates::MakeRoom);
}

namespace {

// In units of a plate.
constexpr float LOWER = -148; // from above the figure to below it
constexpr engine::Box BAR{{-48, 51}, {66, 73}};

engine::Box InWorld(engine::Object& plate, const engine::Box& box, bool bBelow)
{
    const float fScale = glm::length(plate.WorldMatrix().x);
    const glm::vec2 v2Pos = plate.Find("Beside")->Position() + glm::vec2(0, bBelow ? LOWER * fScale : 0);
    return {v2Pos + box.min * fScale, v2Pos + box.max * fScale};
}

// With a name, which may be longer than the bar.
engine::Box AllOf(engine::Object& plate)
{
    const float fHalf = std::max(-BAR.min.x, plate.Find("Lb_Name")->Get<engine::Text>()->PreferredWidth() / 2);
    return {{-fHalf, BAR.min.y}, {std::max(fHalf, BAR.max.x), 99}};
}

// What is left for plates beside the head of whom one plays, the bars at her feet, and each other.
class CRoom {
public:
    explicit CRoom(glm::vec2 v2Player)
    {
        constexpr engine::Box HEAD{{-0.3f, -0.2f}, {0.3f, 0.2f}}, BARS{{-0.4f, -0.95f}, {0.4f, -0.65f}};
        constexpr glm::vec2 TIP{0, 0.35f}; // of a bubble, which a plate may touch
        for (const engine::Box& box : {HEAD, BARS})
            m_listTaken.push_back({v2Player + box.min, v2Player + box.max});
        for (const CUIHeadTalk& talk : CUIHeadTalk::Running()) {
            if (const engine::Rect* pRect = talk.GetObject().GetRect())
                m_listWords.push_back({pRect->Corners()[0] + TIP, pRect->Corners()[2]});
        }
        AddScreen();
    }
    // What somebody says is read first, and what stands on the screen lies over all plates.
    bool IsTalkedOver(const engine::Box& room) const { return MeetsOne(m_listWords, room); }
    // How far to the side a plate has to move to be seen as a whole.
    float WayInside(const engine::Box& room) const
    {
        const float fWay = std::max(m_screen.min.x - room.min.x, 0.0f) + std::min(m_screen.max.x - room.max.x, 0.0f);
        return std::abs(fWay) < (room.max.x - room.min.x) / 2 ? fWay : 0; // else its owner isn't there either
    }
    // False when there is none.
    bool Take(const engine::Box& room)
    {
        if (MeetsOne(m_listTaken, room))
            return false;
        m_listTaken.push_back(room);
        return true;
    }

private:
    void AddScreen()
    {
        constexpr float FAR = 1000;
        const engine::Camera* pCamera = engine::Camera::OnTop();
        if (!pCamera)
            return;
        m_screen = {pCamera->ToWorld({0, 0}), pCamera->ToWorld(engine::Screen::Size())};
        m_listWords.push_back({{-FAR, m_screen.max.y}, {FAR, FAR}});
        m_listWords.push_back({{-FAR, -FAR}, {FAR, m_screen.min.y}});
        for (const CUIKeepsClear& clear : CUIKeepsClear::Running()) {
            const engine::Box box = BoxOnScreen(clear.GetObject());
            m_listWords.push_back({pCamera->ToWorld(box.min), pCamera->ToWorld(box.max)});
        }
    }
    static bool MeetsOne(const std::vector<engine::Box>& listBox, const engine::Box& room)
    {
        return std::ranges::any_of(listBox, [&](const engine::Box& box) { return Meet(box, room); });
    }

    std::vector<engine::Box> m_listTaken;
    std::vector<engine::Box> m_listWords;
    engine::Box m_screen{glm::vec2(-1000), glm::vec2(1000)};
};

bool IsBelow(const engine::Object& plate, glm::vec2 v2Player, bool bWasBelow)
{
    constexpr float NEAR = 2.5f, CLEARLY = 0.5f, HARDLY = 0.2f; // so that it doesn't jump up and down
    const glm::vec2 v2Way = plate.Position() - v2Player;
    return glm::length(v2Way) < NEAR && v2Way.y < -(bWasBelow ? HARDLY : CLEARLY);
}

// Only its bar, above or below the figure or a bit aside. False when there is room nowhere.
bool PlaceBar(engine::Object& plate, CRoom& room, bool& bBelow, float& fAside)
{
    constexpr float STEP = 60;
    const bool bWanted = bBelow;
    const float fBefore = plate.Find("Side")->GetRect()->AnchoredPosition().x < 0 ? -STEP : STEP;
    for (const float fStep : {0.0f, fBefore, -fBefore}) {
        for (const bool bTried : {bWanted, !bWanted}) {
            const glm::vec2 v2Step{fStep, 0};
            if (!room.Take(InWorld(plate, {BAR.min + v2Step, BAR.max + v2Step}, bTried)))
                continue;
            bBelow = bTried;
            fAside += fStep;
            return true;
        }
    }
    return false;
}

void Place(engine::Object& plate, CRoom& room, glm::vec2 v2Player)
{
    engine::Rect* pSide = plate.Find("Side")->GetRect();
    engine::Object* pHP = plate.Find("Slider_HP");
    const engine::Box all = AllOf(plate);
    bool bBelow = IsBelow(plate, v2Player, pSide->AnchoredPosition().y < 0);
    if (room.IsTalkedOver(InWorld(plate, all, bBelow)) && !room.IsTalkedOver(InWorld(plate, all, !bBelow)))
        bBelow = !bBelow;
    float fAside = room.WayInside(InWorld(plate, all, bBelow)) / glm::length(plate.WorldMatrix().x);
    const bool bTellsAll = room.Take(InWorld(plate, all, bBelow));
    const bool bShowsHP =
        bTellsAll || (pHP->Get<engine::Slider>()->Value() < 1 && PlaceBar(plate, room, bBelow, fAside));
    plate.Find("Texts")->SetActive(bTellsAll);
    plate.Find("Img_Attack")->SetActive(bTellsAll);
    pHP->SetActive(bShowsHP);
    pSide->SetAnchoredPosition({fAside, bBelow ? LOWER : 0});
}

} // namespace

void CUIMonsterPlates::MakeRoom()
{
    const auto* pBars = CUIMgr::GetInstance().GetWnd<ICinematicBars>(CUIDefine::UI_Common_Cinematic);
    GetObject().Get<engine::CanvasGroup>()->SetAlpha(pBars && pBars->AreSeen() ? 0 : 1); // nobody fights in a scene
    const CCharacter* pCharacter = Played::Character();
    if (!pCharacter)
        return;
    CRoom room(pCharacter->GetPlayerPos());
    for (engine::Object* pPlate : GetNearestFirst())
        Place(*pPlate, room, pCharacter->GetPlayerPos());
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
