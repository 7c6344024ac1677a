#include "ui/common/auto_save.h"

#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/ui/image.h"

namespace {

constexpr float SLIDE_SECONDS = 0.3f;
constexpr float FILL_SECONDS = 0.5f;
constexpr float LOOK_SECONDS = 0.1f;

} // namespace

bool CUI_Game_AutoSave::OnShowPre()
{
    engine::Object* pContent = GetNode("Panel_Content");
    engine::Rect& rect = *pContent->GetRect();
    engine::KillTweens(*pContent);
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, rect.Size().y});
    engine::TweenTo(*pContent, engine::TweenKind::AnchoredY, 0, SLIDE_SECONDS);
    m_look = Every(LOOK_SECONDS, *this, &CUI_Game_AutoSave::Look);
    Look();
    return true;
}

// The black bar of a scene would cut it in half.
void CUI_Game_AutoSave::Look()
{
    const auto* pBars = CUIMgr::GetInstance().GetWnd<ICinematicBars>(CUIDefine::UI_Common_Cinematic);
    GetNode("Panel_Content")->SetActive(!pBars || !pBars->AreSeen());
}

void CUI_Game_AutoSave::SetViewType(eViewType eType)
{
    GetNode("Panel_Saving")->SetActive(eType == Saving);
    GetNode("Panel_SaveSucc")->SetActive(eType == SaveSucc);
    if (eType != SaveSucc)
        return;
    engine::Object* pDone = GetNode("Img_FinishFG");
    pDone->SetActive(false);
    auto* pRing = GetNode<engine::Image>("Img_Finish");
    pRing->SetFill(0);
    engine::TweenTo(pRing->GetObject(), engine::TweenKind::Fill, 1, FILL_SECONDS).Then(*this, [pDone] {
        pDone->SetActive(true);
    });
}

void CUI_Game_AutoSave::HideAfterTime(float fTime)
{
    engine::Object* pContent = GetNode("Panel_Content");
    engine::KillTweens(*pContent);
    engine::TweenTo(*pContent, engine::TweenKind::AnchoredY, 0, SLIDE_SECONDS); // saving may take less than that
    engine::TweenTo(*pContent, engine::TweenKind::AnchoredY, pContent->GetRect()->Size().y, SLIDE_SECONDS)
        .After(std::max(fTime, SLIDE_SECONDS))
        .Then(*this, &CUI_Game_AutoSave::Hide);
}

static const CWndMaker<CUI_Game_AutoSave> s_maker(CUIDefine::UI_Game_AutoSave, "UI_Game_AutoSave");
