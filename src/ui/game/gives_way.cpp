#include "ui/game/gives_way.h"

#include "combat/fight_unit.h"
#include "core/event/listen.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/ui_mgr.h"
#include "engine/app/time.h"
#include "engine/draw/camera.h"
#include "engine/draw/revealed.h"
#include "engine/object/register.h"
#include "engine/ui/canvas_group.h"
#include "entity/played.h"

#include <glm/common.hpp>

namespace {

// Not while people talk or a film plays.
bool AreControlsSeen()
{
    const CUIBase* pControls = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Input);
    const auto* pGroup =
        pControls && pControls->IsVisable() ? pControls->GetRootNode()->Get<engine::CanvasGroup>() : nullptr;
    return pGroup && pGroup->Alpha() > 0;
}

} // namespace

void CUIGivesWay::OnCreated()
{
    constexpr float LOOK_SECONDS = 0.25f;
    Every(LOOK_SECONDS, *this, &CUIGivesWay::Look);
}

void CUIGivesWay::OnFrame()
{
    constexpr float FAINT = 0.25f, SLOW = 0.1f; // seconds
    if (m_fStays > 0 && AreControlsSeen())
        m_fStays -= engine::time::Delta();
    auto* pGroup = GetObject().Get<engine::CanvasGroup>();
    const float fGoal = m_bHides && m_fStays <= 0 ? FAINT : 1;
    if (pGroup && std::abs(pGroup->Alpha() - fGoal) > 0.01f)
        pGroup->SetAlpha(glm::mix(pGroup->Alpha(), fGoal, 1 - std::exp(-engine::time::Delta() / SLOW)));
}

// An enemy, also one who sleeps, and whatever trees grow thin over.
bool CUIGivesWay::HidesSomebody() const
{
    constexpr glm::vec2 BODY{0.5f, 0.5f}, PLATE{0, 1.6f}; // above somebody stand a name and a bar
    const engine::Camera* pCamera = engine::Camera::OnTop();
    const CCharacter* pCharacter = Played::Character();
    if (!pCamera || !pCharacter)
        return false;
    const float fPixels = pCamera->PixelsPerUnit();
    const engine::Box here = BoxOnScreen(GetObject());
    const auto isHere = [&](glm::vec2 v2Pos, glm::vec2 v2Above) {
        const glm::vec2 v2Pixel = pCamera->ToScreen(v2Pos);
        return Meet(here, {v2Pixel - BODY * fPixels, v2Pixel + (BODY + v2Above) * fPixels});
    };
    for (const engine::Revealed& revealed : engine::Revealed::Running()) {
        if (!m_bOnlyToFoes && isHere(revealed.GetObject().Position(), {0, 0}))
            return true;
    }
    return std::ranges::any_of(FindRivals(*pCharacter), [&](const engine::Ref<CEntityUnit>& pRival) {
        return isHere(pRival->GetTransform()->Position(), PLATE);
    });
}

void Register(engine::ClassOf<CUIGivesWay>& c)
{
    c.Field("onlyToFoes", &CUIGivesWay::m_bOnlyToFoes);
}
static const engine::Registered<CUIGivesWay> s_registered;
