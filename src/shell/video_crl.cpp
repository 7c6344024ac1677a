#include "shell/video_crl.h"

#include "core/audio/audio_util.h"
#include "core/ui/layout.h"
#include "engine/app/log.h"
#include "engine/audio/audio_source.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace {

constexpr float SEEN = 0.99f; // the last pictures may be missing

} // namespace

bool VideoCrl::Play(engine::Callback<void()> callback)
{
    engine::Object* pCanvasRoot = CLayoutMgr::GetInstance().GetCanvasRoot();
    engine::Object* pScreen = pCanvasRoot ? pCanvasRoot->FindPath("LocalAD/LocalAD") : nullptr;
    auto* pVideo = pScreen ? pScreen->Get<VideoCrl>() : nullptr;
    return pVideo && pVideo->Begin(std::move(callback));
}

bool VideoCrl::Begin(engine::Callback<void()> callback)
{
    m_pWindow = GetObject().Parent();
    m_pWindow->SetActive(true);
    videoPlayer = GetObject().Get<engine::VideoPlayer>();
    offText = m_pWindow->FindPath("offBtn/Text")->Get<engine::Text>();
    soundImg = m_pWindow->FindPath("soundBtn/Image")->Get<engine::Image>();
    for (const auto& [szButton, onClick] :
         {std::pair("offBtn", &VideoCrl::OnClickOff), std::pair("soundBtn", &VideoCrl::OnClickSound)}) {
        auto& clicked = m_pWindow->Find(szButton)->Get<engine::Button>()->clicked;
        clicked.Clear();
        clicked.Add(*this, onClick);
    }
    callBack = nullptr;
    videoPlayer->SetFrame(0);
    ShowSound();
    if (videoPlayer->HasEnded()) {
        engine::log::Warning("VideoCrl: there is no film to play");
        End();
        return false;
    }
    isDown = false;
    callBack = std::move(callback);
    videoPlayer->Play();
    return true;
}

void VideoCrl::OnFrame()
{
    if (isDown)
        return;
    if (GetSpeed() >= SEEN)
        End();
    else
        offText->SetText(std::to_string(int32_t(GetTime())));
}

float VideoCrl::GetSpeed() const
{
    return videoPlayer->HasEnded() ? 1 : float(videoPlayer->Frame()) / float(videoPlayer->FrameCount());
}

void VideoCrl::End()
{
    videoPlayer->Pause(); // on its last picture
    offText->SetText("X");
    isDown = true;
}

void VideoCrl::ShowSound()
{
    soundImg->SetColor(isSound ? engine::Color::White : engine::Color{0, 0, 0, 1});
    if (auto* videoAudio = GetObject().Get<engine::AudioSource>())
        videoAudio->SetVolume(isSound ? 1 : 0);
}

void VideoCrl::OnClickOff()
{
    if (!isDown)
        return;
    CAudioUtil::Instance().PlayClickSound();
    m_pWindow->SetActive(false);
    std::exchange(callBack, nullptr)();
}

void VideoCrl::OnClickSound()
{
    CAudioUtil::Instance().PlayClickSound();
    isSound = !isSound;
    ShowSound();
}

static const engine::Registered<VideoCrl> s_registered;
