#include "ui/common/loading.h"

#include "core/files/asset_mgr.h"
#include "core/ui/ui_mgr.h"
#include "data/loading_tips_config.h"
#include "data/table.h"
#include "engine/app/guard.h"
#include "engine/object/rect.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {

constexpr float TEXT_DELAY = 1; // seconds
constexpr float TEXT_SECONDS = 0.3f;
constexpr glm::vec2 TEXT_FROM{333, 0}; // its tween leads into place

} // namespace

bool CUI_Common_Loading::OnLoadWidget()
{
    const auto onDone = [this](std::string_view szNodeName, std::string_view szID,
                               void (CUI_Common_Loading::*onEnd)()) {
        for (engine::Tween* pTween : engine::FindTweens(*GetNode(szNodeName), szID))
            pTween->done.Add(*this, onEnd);
    };
    onDone("Img_Back", "0", &CUI_Common_Loading::OnFadeInBGEnd);
    onDone("Img_Back", "1", &CUI_Common_Loading::OnFadeOutBGEnd);
    onDone("Img_TipsMask", "0", &CUI_Common_Loading::Work);
    return true;
}

void CUI_Common_Loading::OnShowEnd()
{
    m_listWork.push_back(*m_pCurData);
    auto* pBack = GetNode<engine::Image>("Img_Back");
    if (m_pCurData->bOnlyFadeOut) {
        pBack->SetAlpha(1);
        Work();
        return;
    }
    pBack->SetAlpha(0);
    PlayTweens("Img_Back", "0");
    FadeInText();
    PrepareTips();
}

void CUI_Common_Loading::FadeInText()
{
    for (const char* szGroup : {"Text", "Panel_Text"}) {
        engine::Object* pNode = GetNode(szGroup);
        pNode->Get<engine::CanvasGroup>()->SetAlpha(0);
        engine::TweenTo(*pNode, engine::TweenKind::Alpha, 1, TEXT_SECONDS).After(TEXT_DELAY);
    }
    GetNode("Panel_Text")->GetRect()->SetAnchoredPosition(TEXT_FROM);
    PlayTweens("Panel_Text", "0");
}

// Without a tip in the table the last one stays.
void CUI_Common_Loading::PrepareTips()
{
    GetNode("Panel_Tips")->SetActive(false);
    const sLoadingTipsConfig* pTip = Table<CLoadingTipsConfigLoader>().GetRandomConfig();
    if (!pTip)
        return;
    GetNode<engine::Image>("Img_Pic")->SetSprite(CAssetMgr::Load<engine::Sprite>(pTip->szImage));
    GetNode<engine::Text>("Lb_Desc")->SetText(pTip->szStringDesc);
}

void CUI_Common_Loading::OnFadeInBGEnd()
{
    GetNode("Panel_Tips")->SetActive(true);
    GetNode<engine::Image>("Img_TipsMask")->SetAlpha(1);
    PlayTweens("Img_TipsMask", "0");
}

// One piece of work may ask for another, and any of them may free this window.
void CUI_Common_Loading::Work()
{
    for (size_t i = 0; i < m_listWork.size(); ++i) {
        const engine::Callback<void()> onExLoading = m_listWork[i].onExLoading;
        engine::Guard("the work of the loading window", onExLoading);
    }
    m_listWork.clear();
    if (!IsVisable())
        return;
    engine::KillTweens(*GetNode("Text"));
    GetNode<engine::CanvasGroup>("Text")->SetAlpha(0);
    GetNode("Panel_Tips")->SetActive(false);
    PlayTweens("Img_Back", "1");
}

void CUI_Common_Loading::OnFadeOutBGEnd()
{
    const std::vector<sLoadingData> listLate = std::exchange(m_listWork, {});
    Hide();
    for (const sLoadingData& late : listLate)
        Show(late);
}

void CUI_Common_Loading::OnHideEnd(const sLoadingData&)
{
    m_listWork.clear();
    for (const char* szFaded : {"Img_Back", "Img_TipsMask", "Text", "Panel_Text"})
        engine::KillTweens(*GetNode(szFaded));
}

void CUI_Common_Loading::PlayTweens(std::string_view szNodeName, std::string_view szID)
{
    for (engine::Tween* pTween : engine::FindTweens(*GetNode(szNodeName), szID))
        pTween->Play();
}

static const CWndMaker<CUI_Common_Loading> s_maker("UI_Game_Loading");
