#include "entity/operate_point.h"

#include "core/files/asset_mgr.h"
#include "core/space/geometry.h"
#include "engine/draw/revealed.h"
#include "engine/object/object.h"
#include "engine/object/register.h"

#include <glm/geometric.hpp>

// --- What can be used

void Register(engine::ClassOf<COperateRoot>& c)
{
    c.Field("m_nRootID", &COperateRoot::m_nRootID);
}

COperatePointView* COperateRoot::GetPointView() const
{
    const auto listPointView = GetObject().GetAllBelow<COperatePointView>();
    const auto shown = std::ranges::find_if(listPointView, &COperatePointView::IsRunning);
    return shown != listPointView.end() ? *shown : GetObject().GetBelow<COperatePointView>();
}

// --- Its sign

void Register(engine::ClassOf<COperatePointView>& c)
{
    c.Field("m_fShowDistance", &COperatePointView::m_fShowDistance);
    c.Field("m_fActiveDistance", &COperatePointView::m_fActiveDistance);
    c.Field("m_szSpriteName", &COperatePointView::m_szSpriteName);
    c.Field("m_pSpriteRenderer", &COperatePointView::m_pSpriteRenderer);
    c.Field("m_pEffectAnimator", &COperatePointView::m_pEffectAnimator);
    c.Field("m_bBlockRotate", &COperatePointView::m_bBlockRotate);
    c.Field("m_pOperateRoot", &COperatePointView::m_pOperateRoot);
}
static const engine::Registered<COperatePointView> s_pointView;

void COperatePointView::OnCreated()
{
    if (!m_pOperateRoot)
        m_pOperateRoot = GetObject().GetAbove<COperateRoot>();
    engine::Object& root = engine::Object::Make("PointViewRoot", &CPointViewMgr::Instance().GetObject());
    root.SetLocalPlace(GetObject().Position(), 0, GetObject().LocalScale());
    for (engine::Object& child : GetObject().Children())
        child.SetParentKeepWorldPlace(&root);
    m_pRoot = root;
}

void COperatePointView::OnEnabled()
{
    CPointViewMgr::Instance().InsertPointView(*this);
    if (m_pRoot)
        m_pRoot->SetActive(true);
}

void COperatePointView::OnDisabled()
{
    CPointViewMgr::Instance().RemovePointView(*this);
    if (m_pRoot)
        m_pRoot->SetActive(false);
}

void COperatePointView::OnLate()
{
    if (m_pRoot)
        m_pRoot->SetPosition(GetObject().Position());
}

void COperatePointView::OnDestroyed()
{
    if (m_pRoot)
        m_pRoot->Destroy();
}

void COperatePointView::UpdateShowState(float fDist)
{
    if (!m_pEffectAnimator)
        return;
    const bool bCanShow = IsCanShow();
    const float fShow = CUnitUtil::TranslateToWorld(m_fShowDistance);
    m_pEffectAnimator->GetObject().SetActive(bCanShow);
    if (const bool bReveal = bCanShow && fDist < fShow; bReveal || GetObject().Get<engine::Revealed>())
        GetObject().GetOrAdd<engine::Revealed>().Show(bReveal); // what lies under a tree, too
    if (!bCanShow)
        return;
    m_pEffectAnimator->GetObject().SetRotation(m_bBlockRotate ? 0 : GetObject().Rotation());
    const bool bIsOut = m_eState != eState::Null && m_eState != eState::Shutdown;
    if (fDist >= CUnitUtil::TranslateToWorld(m_fActiveDistance) && fDist < fShow && !bIsOut)
        ChangeState(eState::Show, "Show");
    else if (fDist > fShow && bIsOut)
        ChangeState(eState::Shutdown, "Shutdown");
}

void COperatePointView::ChangeToActiveState()
{
    if (m_eState != eState::Enter)
        ChangeState(eState::Enter, "Enter");
}

void COperatePointView::ChangeToDisActiveState()
{
    if (m_eState == eState::Enter)
        ChangeState(eState::Exit, "Exit");
}

void COperatePointView::ChangeState(eState eNext, std::string_view szTrigger)
{
    if (!m_pEffectAnimator)
        return;
    m_pEffectAnimator->SetTrigger(szTrigger);
    m_eState = eNext;
}

float COperatePointView::GetDistToPlayer(glm::vec2 v2Pos) const
{
    return glm::distance(GetObject().Position(), v2Pos);
}

bool COperatePointView::IsInActiveDistance(glm::vec2 v2Pos) const
{
    return GetDistToPlayer(v2Pos) <= CUnitUtil::TranslateToWorld(m_fActiveDistance);
}

void COperatePointView::OnClick()
{
    if (IsRunning() && IsCanShow())
        m_pOperateRoot->OnClickOperate();
}

engine::Sprite* COperatePointView::GetUISprite() const
{
    return CAssetMgr::Load<engine::Sprite>(m_szSpriteName);
}

void COperatePointView::SetUISprite(std::string_view szName)
{
    if (!szName.empty())
        m_szSpriteName = szName;
}

void COperatePointView::SetSceneSprite(std::string_view szName)
{
    if (!szName.empty() && m_pSpriteRenderer)
        m_pSpriteRenderer->SetSprite(CAssetMgr::Load<engine::Sprite>(szName));
}

void COperatePointView::SetEffectPosition(glm::vec2 v2Pos)
{
    if (m_pEffectAnimator)
        m_pEffectAnimator->GetObject().SetPosition(v2Pos);
}

// --- All of them

static const engine::Registered<CPointViewMgr> s_pointViewMgr;

CPointViewMgr& CPointViewMgr::Instance()
{
    if (!_Instance)
        _Instance = engine::Object::Make("PointViewMgr").Add<CPointViewMgr>();
    return *_Instance;
}

void CPointViewMgr::InsertPointView(COperatePointView& pointView)
{
    if (std::find(m_listPointView.begin(), m_listPointView.end(), &pointView) == m_listPointView.end())
        m_listPointView.push_back(&pointView);
}
