#include "character/fly_hp.h"

#include "character/world_canvas.h"
#include "core/files/asset_mgr.h"
#include "core/text/ui_text_prop.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/words.h"
#include "engine/app/random.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/image.h"

#include <glm/geometric.hpp>

namespace {

// Units of the world, and seconds.
constexpr float GRAVITY = -10;
constexpr float LANDING_TIME = 0.8f; // in which it comes down at a point beside and above its start
constexpr glm::vec2 LANDING(1.4f, 0.8f);
constexpr float LANDING_SPREAD = 0.2f;
constexpr float RISE = 0.3f;
constexpr float NOTE_LIFE = 3.3f; // as long as it can be seen

struct sColors {
    engine::Color text;
    engine::Color outline;
};
using Prop = CUIDefine::sTextProp;
constexpr sColors COLORS[] = { // by view
    {Prop::flyHpColor_Reduce, Prop::flyHpOutlineColor_Reduce},
    {Prop::flyHpColor_Weak, Prop::flyHpOutlineColor_Weak},
    {Prop::flyHpColor_Health, Prop::flyHpOutlineColor_Health}};

float Around(float fValue)
{
    return engine::RandomLook(fValue - LANDING_SPREAD, fValue + LANDING_SPREAD);
}

} // namespace

void CUIFlyHP::Show(const sFlyData& data)
{
    engine::Object* pObject = CWorldCanvas::Put("UIFlyHP", &CWorldCanvas::GetTransform_FlyHP);
    if (auto* pFlyHP = pObject ? pObject->Get<CUIFlyHP>() : nullptr)
        pFlyHP->Create(data);
}

void CUIFlyHP::Create(const sFlyData& data)
{
    const float fSide = data.eDir == eFlyDir::Left ? -1.f : 1.f;
    GetObject().SetPosition(data.v2StartPos + data.v2Gap * glm::vec2(fSide, 1));
    m_eView = data.eView;
    m_bIsCrit = data.bIsCrit && m_eView == eViewType::Reduce;
    if (m_eView == eViewType::Health) {
        m_v2Speed = {0, RISE};
        Fade(1, 0.3f);
    } else {
        m_v2Speed = {fSide * Around(LANDING.x) / LANDING_TIME,
                     Around(LANDING.y) / LANDING_TIME - GRAVITY * LANDING_TIME / 2};
        const float fUnit = glm::length(GetObject().WorldMatrix().x);
        for (engine::Object& part : GetObject().Children())
            part.GetRect()->SetAnchoredPosition({fSide * data.fBeside / fUnit, 0});
    }

    m_pText->SetText(data.szText);
    m_pText->SetColor(COLORS[size_t(m_eView)].text);
    m_pText->SetOutline(COLORS[size_t(m_eView)].outline);
    m_pImg_Cirt->SetActive(m_bIsCrit);
    if (m_bIsCrit)
        GetObject().SetLocalScale({2, 2});
    else if (data.bBigText && m_eView == eViewType::Reduce)
        GetObject().SetLocalScale({1.5f, 1.5f});
}

// At the top of its way a critical one stops and shrinks; others fall on while they fade.
void CUIFlyHP::OnFrame()
{
    if (m_eView != eViewType::Health) {
        m_v2Speed.y += GRAVITY * engine::time::Delta();
        if (m_v2Speed.y < 0 && !m_bActiveFade) {
            if (m_bIsCrit)
                engine::TweenTo(GetObject(), engine::TweenKind::Scale, 0, 0.2f).After(0.3f);
            Fade(m_bIsCrit ? 0.3f : 0.1f, m_bIsCrit ? 0.2f : 0.3f);
        }
        if (m_bIsCrit && m_bActiveFade)
            return;
    }
    GetObject().SetPosition(GetObject().Position() + m_v2Speed * engine::time::Delta());
}

void CUIFlyHP::Fade(float fDelay, float fTime)
{
    m_bActiveFade = true;
    engine::TweenTo(GetObject(), engine::TweenKind::Alpha, 0, fTime).After(fDelay);
    GetObject().DestroyAfter(fDelay + fTime);
}

void Register(engine::ClassOf<CUIFlyHP>& c)
{
    c.Field("text", &CUIFlyHP::m_pText);
    c.Field("critical", &CUIFlyHP::m_pImg_Cirt);
}
static const engine::Registered<CUIFlyHP> s_flyHP;

// --- Achievements

// The note rises, and needs all of that room.
class CFlyAchieveAside : public CUIStepsAside {
    float GetTurn() const override { return KILL; }
    engine::Box GetBox() const override
    {
        constexpr float RISES = 70;
        const engine::Rect& rect = *GetObject().GetRect();
        return BoxOnScreen(GetObject(), {rect.Min(), rect.Max() + glm::vec2(0, RISES)});
    }
};
static const engine::Registered<CFlyAchieveAside> s_aside;

void CUIFlyAchieve::Show(glm::vec2 v2StartPos, std::string_view szIcon, std::string_view szText)
{
    engine::Object* pObject = CWorldCanvas::Put("UIFlyAchieve", &CWorldCanvas::GetTransform_FlyHP);
    if (!pObject)
        return;
    pObject->SetPosition(v2StartPos);
    pObject->DestroyAfter(NOTE_LIFE);
    pObject->Find("Lb_Text")->Get<engine::Text>()->SetText(szText);
    engine::Object* pIcon = pObject->Find("Img_Icon");
    pIcon->SetActive(!szIcon.empty());
    if (!szIcon.empty())
        pIcon->Get<engine::Image>()->SetSprite(CAssetMgr::Load<engine::Sprite>(szIcon));
}
