#include "character/player_root.h"

#include "core/event/listen.h"
#include "core/files/asset_mgr.h"
#include "engine/app/log.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"
#include "entity/played.h"

static const engine::Registered<CPlayerRoot> s_registered;

void CPlayerRoot::OnCreated()
{
    m_pRigidbody = GetObject().Get<engine::Body>();
    if (!m_pRigidbody)
        engine::log::Error("角色没有绑定Rigidbody2D组件");
    engine::Object& avatar = GetObject().Parent() ? *GetObject().Parent() : GetObject();
    if (engine::Object* pBar = avatar.Find("Slider_OperateBar")) {
        m_pOperateBar = pBar->GetBelow<engine::Slider>();
        m_pOperateTips = pBar->GetBelow<engine::Text>();
        pBar->SetActive(false);
    }
    m_pPanel_UseMateriel = avatar.Find("Panel_UseMateriel");
    if (m_pPanel_UseMateriel)
        m_pPanel_UseMateriel->SetActive(false);
    Wayfen2D::current().SetPlayerRoot(GetObject());
}

CPlayerRoot* CPlayerRoot::Get()
{
    const CDirector* pDirector = Played::Director();
    return pDirector ? dynamic_cast<CPlayerRoot*>(pDirector->GetPlayerRoot()) : nullptr;
}

CEntityBase* CPlayerRoot::GetEntity() const
{
    return Played::Character();
}

void CPlayerRoot::SetPosition(glm::vec2 v2Pos, bool bForce)
{
    if (bForce)
        GetObject().SetPosition(v2Pos);
    else if (m_pRigidbody)
        m_pRigidbody->MoveTo(v2Pos);
    Fire<eMSG::Game_Character_MovePos>(v2Pos);
}

void CPlayerRoot::SetDirection(float fAngle)
{
    if (m_pRigidbody)
        m_pRigidbody->TurnTo(fAngle);
}

void CPlayerRoot::ShowOperateBar(bool bShow)
{
    if (m_pOperateBar)
        m_pOperateBar->GetObject().SetActive(bShow);
}

void CPlayerRoot::SetOperateBarValue(float fPercent)
{
    if (m_pOperateBar)
        m_pOperateBar->SetValue(fPercent);
}

void CPlayerRoot::SetOperateBarTips(const std::string& szText)
{
    if (m_pOperateTips)
        m_pOperateTips->SetText(szText);
}

void CPlayerRoot::UseMateriel(std::string_view szIcon, const std::string& szName, float fTime,
                              engine::Callback<void()> onSucc)
{
    if (!m_pPanel_UseMateriel)
        return;
    m_useMaterielSuccCallback = std::move(onSucc);
    m_pPanel_UseMateriel->SetActive(true);
    m_pPanel_UseMateriel->Find("Img_Icon")->Get<engine::Image>()->SetSprite(CAssetMgr::Load<engine::Sprite>(szIcon));
    m_pPanel_UseMateriel->Find("Lb_Name")->Get<engine::Text>()->SetText(szName);
    engine::Object& fill = *m_pPanel_UseMateriel->Find("Slider_UseMateriel");
    fill.Get<engine::Slider>()->SetValue(0);
    m_using.Kill();
    m_using =
        engine::TweenTo(fill, engine::TweenKind::SliderValue, 1, fTime).Then(*this, [this] { OnUseMaterielSucc(); });
}

void CPlayerRoot::OnUseMaterielSucc()
{
    m_pPanel_UseMateriel->SetActive(false);
    std::exchange(m_useMaterielSuccCallback, nullptr)();
}
