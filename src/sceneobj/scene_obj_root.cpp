#include "sceneobj/scene_obj_root.h"

#include "core/client_global.h"
#include "core/text/language_mgr.h"
#include "engine/audio/audio_source.h"
#include "engine/object/register.h"
#include "engine/tween/tween.h"
#include "entity/played.h"
#include "sceneobj/scene_shadow.h"

static const engine::Registered<CSceneObjRoot, COperateRoot> s_root;
static const engine::Registered<CSceneObjRoot_Box, COperateRoot> s_box;
static const engine::Registered<CSceneObjRoot_Collect, COperateRoot> s_collect;
static const engine::Registered<CSceneObjRoot_PlotTrigger, COperateRoot> s_plotTrigger;
static const engine::Registered<CSceneObjRoot_Bodeng, COperateRoot> s_bodeng;
static const engine::Registered<CSceneObjRoot_Door, COperateRoot> s_door;

void CSceneObjRoot::Create(CSceneObj& entity)
{
    m_pEntity = entity;
    UpdateViewSelf();
}

std::string_view CSceneObjRoot::GetViewOrder() const
{
    const CSceneObjState_Base* pState = m_pEntity ? m_pEntity->GetCurState() : nullptr;
    return pState ? pState->GetViewOrder() : "";
}

void CSceneObjRoot::UpdateView()
{
    if (m_pEntity && GetViewOrder() != DSceneObjOrder::szNull)
        ShowView(GetViewOrder(), false);
}

void CSceneObjRoot::UpdateViewSelf()
{
    if (!m_pEntity || GetViewOrder() == DSceneObjOrder::szNull)
        return;
    ShowView(GetViewOrder(), true);
    if (!m_pEntity->GetVisible())
        Hide();
}

// What opened before she came stands open: it neither swings again nor is heard. What never ends goes on.
static void Settle(const engine::Object& look, bool bImmediately)
{
    for (auto* pSource : look.GetAllBelow<engine::AudioSource>()) {
        if (pSource->Clip() && !pSource->IsLooping()) // without a clip it is somebody's voice
            pSource->SetEnabled(!bImmediately);
    }
    for (auto* pTween : look.GetAllBelow<engine::Tween>()) {
        if (bImmediately && pTween->play && pTween->loops != 0) {
            pTween->Play();
            pTween->Complete();
        }
    }
}

static bool HasLoop(const engine::Object& look)
{
    return std::ranges::any_of(look.GetAllBelow<engine::AudioSource>(), &engine::AudioSource::IsLooping);
}

// Most looks begin anew with each state, as a bell does; music that belongs to one goes on.
void CSceneObjRoot::ShowView(std::string_view szViewOrder, bool bImmediately)
{
    if (engine::Object* pView = GetObject().Find("View", engine::Need::Optional)) {
        engine::Object* pLook = pView->Find(szViewOrder, engine::Need::Optional);
        for (engine::Object& look : pView->Children()) {
            if (&look != pLook || !HasLoop(look))
                look.SetActive(false);
        }
        if (pLook) {
            Settle(*pLook, bImmediately);
            pLook->SetActive(true);
        }
    }
    UpdatePointView(szViewOrder == DSceneObjOrder::szEnd);
}

// Looks may have signs of their own.
void CSceneObjRoot::UpdatePointView(bool bIsOver)
{
    const CSceneObjState_Base* pState = m_pEntity ? m_pEntity->GetCurState() : nullptr;
    for (COperatePointView* pPointView : GetObject().GetAllBelow<COperatePointView>()) {
        if (bIsOver) {
            pPointView->Shutdown();
            continue;
        }
        pPointView->Active();
        if (pState) {
            pPointView->SetSceneSprite(pState->GetScenePic());
            pPointView->SetUISprite(pState->GetUIPic());
        }
    }
}

void CSceneObjRoot::SetShown(bool bShown)
{
    for (engine::Object& child : GetObject().Children())
        child.SetActive(bShown);
}

void CSceneObjRoot::OnClickOperate()
{
    if (CCharacter* pCharacter = Played::Character(); m_pEntity && pCharacter)
        m_pEntity->Trigger(pCharacter);
}

// --- Kinds

void CSceneObjRoot_Bodeng::PlayAnim(eAnimType eAnim)
{
    static constexpr std::string_view NAMES[] = {"Idle", "Health", "Weak"};
    const engine::Object* pFigure = GetObject().Find("Figure", engine::Need::Optional);
    auto* pAnimator = pFigure ? pFigure->Get<engine::Animator>() : nullptr;
    if (!pAnimator)
        return;
    for (size_t i = 0; i < std::size(NAMES); ++i)
        pAnimator->SetBool(NAMES[i], i == size_t(eAnim));
}

void CSceneObjRoot_Door::BindShadow(int32_t nShadowID)
{
    m_pShadow = CSceneShadow::Find(nShadowID);
    if (m_pShadow)
        m_pShadow->InsertSceneObjRoot(*this);
}

void CSceneObjRoot_Door::OnClickUnOperation()
{
    constexpr int32_t TEXT_NO_USE = 1125;
    CClientGlobal::Instance()->GetTipsSystem().ShowFlowTips(eTipsFlowLocate::Window, eTipsUrgentType::Warning,
                                                            TextOf(TEXT_NO_USE));
}

void CSceneObjRoot_Door::ShowView(std::string_view szViewOrder, bool bImmediately)
{
    const bool bIsOpen = szViewOrder == DSceneObjOrder::szEnd;
    const engine::Object* pView = GetObject().Find("View");
    if (auto* pAnimator = pView ? pView->GetBelow<engine::Animator>() : nullptr)
        pAnimator->SetTrigger(!bIsOpen ? "Default" : bImmediately ? "End" : "Operate");
    if (m_pShadow)
        m_pShadow->UpdateView(bImmediately);
    UpdatePointView(bIsOpen);
}
