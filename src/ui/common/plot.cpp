#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/ui/layout.h"
#include "core/ui/ui_stage.h"
#include "engine/draw/camera.h"
#include "engine/object/template.h"
#include "engine/ui/image.h"

// Plays a scene of its own in place of the game: the screen fades to black, the scene begins, and once its time is over whoever
// asked for it hears so. Hiding the window brings the game back as it was, also in the middle of the fade.
class CUI_Common_Plot : public CUIWindow<sPlotSceneData> {
protected:
    void OnFreeWidget() override { EndScene(); }
    void OnShowEnd() override;
    void OnHideEnd(const sPlotSceneData&) override;

private:
    static constexpr float FADE_SECONDS = 1;

    void OnSceneOver()
    {
        m_sceneTime.End();
        CUIMgr::GetInstance().HideWnd(sSkipData::WND);
        m_pCurData->onPlayEndCallback();
    }
    void BeginScene();
    void EndScene();

    engine::Ref<engine::Object> m_pScene;
    std::vector<engine::Ref<engine::Object>> m_listCamera; // of the game, switched off
    engine::Token m_sceneTime;
    bool m_bPlaying = false;
    bool m_bHidLayout = false;
};
static const CWndMaker<CUI_Common_Plot> s_maker("UI_Common_Plot");

void CUI_Common_Plot::OnShowEnd()
{
    m_bPlaying = true;
    CLayoutBase* pLayout = CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout);
    m_bHidLayout = pLayout && pLayout->IsVisable();
    if (m_bHidLayout)
        pLayout->Hide();
    CAudioUtil::Instance().FadeOutMusic(FADE_SECONDS, 0, false);
    CAudioUtil::Instance().FadeOutEffect(FADE_SECONDS, 0, false);
    Fire<eMSG::Game_Fight_Pause>();

    GetNode<engine::Image>("BG")->SetColor(engine::Color::Clear);
    engine::TweenTo(*GetNode("BG"), engine::TweenKind::Alpha, 1, FADE_SECONDS).Then(*this, [this] { BeginScene(); });
}

void CUI_Common_Plot::BeginScene()
{
    for (engine::Camera& camera : engine::Camera::Running())
        m_listCamera.emplace_back(camera.GetObject())->SetActive(false);
    m_pScene = engine::Object::Make(m_pCurData->szSceneName);
    if (const auto pTemplate = engine::FindAsset<engine::Template>(m_pCurData->szSceneName))
        pTemplate->Instantiate(m_pScene.Get());
    m_sceneTime = After(m_pCurData->fTimeLength, *this, &CUI_Common_Plot::OnSceneOver);
    ShowWnd(sSkipData{{*this, &CUI_Common_Plot::OnSceneOver}});
    GetNode<engine::Image>("BG")->SetColor(engine::Color::Clear);
}

void CUI_Common_Plot::EndScene()
{
    m_sceneTime.End();
    CUIMgr::GetInstance().HideWnd(sSkipData::WND);
    if (m_pScene)
        m_pScene->Destroy();
    for (const auto& pCamera : std::exchange(m_listCamera, {})) {
        if (pCamera)
            pCamera->SetActive(true);
    }
}

void CUI_Common_Plot::OnHideEnd(const sPlotSceneData&)
{
    if (!std::exchange(m_bPlaying, false))
        return;
    engine::KillTweens(*GetNode("BG"));
    EndScene();
    CLayoutBase* pLayout = CLayoutMgr::GetInstance().GetLayout(CUIDefine::GameLayout);
    if (pLayout && m_bHidLayout)
        pLayout->Show();
    CAudioUtil::Instance().ResumeMusic();
    CAudioUtil::Instance().ResumeEffect();
    Fire<eMSG::Game_Fight_Resume>();
}
