#include "ui/game/gives_way.h"

#include "ai/monster_root.h"
#include "combat/fight_unit.h"
#include "combat/hunted.h"
#include "core/event/listen.h"
#include "core/ui/head_talk.h"
#include "core/ui/keeps_clear.h"
#include "engine/app/input.h"
#include "engine/app/time.h"
#include "engine/draw/camera.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas_group.h"
#include "entity/operate_point.h"
#include "entity/played.h"

#include <glm/common.hpp>

#include <array>

void Register(engine::ClassOf<CUIGivesWay>& c)
{
    c.Field("things", &CUIGivesWay::m_bForThings);
    c.Field("left", &CUIGivesWay::m_fLeft);
}
static const engine::Registered<CUIGivesWay> s_registered;

// In the world, on the screen.
static engine::Box BoxRound(const engine::Object& thing, glm::vec2 v2Below, glm::vec2 v2Above)
{
    const engine::Camera& camera = *engine::Camera::OnTop();
    const glm::vec2 v2Pixel = camera.ToScreen(thing.Position());
    return {v2Pixel - v2Below * camera.PixelsPerUnit(), v2Pixel + v2Above * camera.PixelsPerUnit()};
}

void CUIGivesWay::OnCreated()
{
    constexpr float LOOK_SECONDS = 0.25f;
    m_bTakesHits = GetObject().Get<engine::CanvasGroup>()->TakesHits();
    Every(LOOK_SECONDS, *this, &CUIGivesWay::Look);
}

void CUIGivesWay::OnFrame()
{
    constexpr float FAINT = 0.4f;
    constexpr float SLOW = 0.1f; // seconds
    auto* pGroup = GetObject().Get<engine::CanvasGroup>();
    const float fGoal = m_bHides ? FAINT : m_bHidesThing ? m_fLeft : 1;
    if (std::abs(pGroup->Alpha() - fGoal) > 0.01f)
        pGroup->SetAlpha(glm::mix(pGroup->Alpha(), fGoal, 1 - std::exp(-engine::time::Delta() / SLOW)));
}

void CUIGivesWay::Look()
{
    const bool bCanHide = engine::Camera::OnTop() && Played::Character() && GetObject().IsActiveInTree();
    m_bHides = bCanHide && HidesSomebody();
    m_bHidesThing = bCanHide && m_bForThings && !IsPlayerHunted() && HidesThing();
    const bool bIsPressed = engine::input::ByTouch() || GetObject().GetBelow<engine::Button>();
    GetObject().Get<engine::CanvasGroup>()->SetTakesHits(m_bTakesHits && (!m_bHides || bIsPressed));
}

// An enemy counts also while he sleeps; a tortoise doesn't.
static bool IsDangerous(const CEntityUnit& rival)
{
    const auto* pRoot = rival.GetTransform()->Get<CMonsterRoot>();
    return !pRoot || pRoot->GetFightTime() > 0 || std::ranges::any_of(std::array{1, 2, 3}, [&](int32_t nAttack) {
        return pRoot->GetAttackPower(nAttack) > 0;
    });
}

bool CUIGivesWay::HidesSomebody() const
{
    constexpr glm::vec2 PLATE{0, 0.4f};         // above somebody stand a name and a bar
    constexpr float BODY = 0.5f, FIGURE = 1.7f; // as large as what is hit of him
    const engine::Box here = BoxOnScreen(GetObject());
    const auto isHere = [&](const engine::Object& body, float fHalf) {
        return Meet(here, BoxRound(body, glm::vec2(fHalf), fHalf + PLATE));
    };
    if (std::ranges::any_of(FindRivals(*Played::Character()), [&](const auto& pRival) {
            return isHere(*pRival->GetTransform(), std::max(FIGURE * pRival->GetColliderRadius(), BODY)) &&
                   IsDangerous(*pRival);
        }))
        return true;
    const CUIHeadTalk* pOwn = Played::Character()->GetHeadTalk(); // is near the middle, and steps aside itself
    for (const CUIHeadTalk& talk : CUIHeadTalk::Running()) {
        if (!talk.IsMurmuring() && &talk != pOwn && isHere(*talk.GetObject().Parent(), BODY))
            return true;
    }
    return false;
}

bool CUIGivesWay::HidesThing() const
{
    constexpr glm::vec2 HALF{0.6f, 0.6f}, SIGN{0, 0.7f}; // of a cupboard, and what stands over it
    const engine::Box here = BoxOnScreen(GetObject());
    return std::ranges::any_of(CPointViewMgr::Instance().GetList(), [&](const COperatePointView* pPoint) {
        return pPoint->IsCanShow() && Meet(here, BoxRound(pPoint->GetObject(), HALF, HALF + SIGN));
    });
}
