#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/anim/timeline.h"
#include "engine/object/register.h"
#include "engine/video/video_player.h"

// Lets scenes that are played wait for a timeline, and the timeline for them. Its markers call the first and the last; a
// film below it ends by itself.
class CTimelineAnimation : public engine::Component {
public:
    void TimeLine_Pause()
    {
        if (!m_pPlayableDirector)
            return;
        m_pPlayableDirector->Pause();
        Fire<eMSG::Game_TimeLine_Pause>();
    }
    void TimeLine_Resume()
    {
        if (m_pPlayableDirector)
            m_pPlayableDirector->Resume();
    }
    void TimeLine_End()
    {
        CUIMgr::GetInstance().HideWnd(sSkipData::WND);
        Finish();
    }

    void OnCreated() override
    {
        m_pPlayableDirector = GetObject().GetAbove<engine::Timeline>();
        On<eMSG::Game_TimeLine_Resume>(*this, &CTimelineAnimation::TimeLine_Resume);
        for (engine::VideoPlayer* pFilm : GetObject().GetAllBelow<engine::VideoPlayer>())
            pFilm->ended.Add(*this, [this] { TimeLine_End(); });
    }
    // A film has its own sound, and its own silence: the place is heard again after it.
    void OnEnabled() override
    {
        m_bIsPlaying = true;
        ShowWnd(sSkipData{{*this, &CTimelineAnimation::Skip}});
        CAudioUtil::Instance().Hush();
    }
    // Its place may have been left: nobody waits for what can't come any more.
    void OnDisabled() override
    {
        TimeLine_End();
        CAudioUtil::Instance().ComeBack();
    }

private:
    // Its last picture stays until the scene takes it away.
    void Skip()
    {
        for (engine::VideoPlayer* pFilm : GetObject().GetAllBelow<engine::VideoPlayer>()) {
            pFilm->Pause();
            pFilm->SetFrame(pFilm->FrameCount() - 1);
        }
        if (m_pPlayableDirector)
            m_pPlayableDirector->Pause();
        Finish();
    }
    void Finish()
    {
        if (std::exchange(m_bIsPlaying, false))
            Fire<eMSG::Game_TimeLine_Finish>();
    }

    engine::Ref<engine::Timeline> m_pPlayableDirector;
    bool m_bIsPlaying = false;
};

void Register(engine::ClassOf<CTimelineAnimation>& c)
{
    c.Operation("TimeLine_Pause", &CTimelineAnimation::TimeLine_Pause);
    c.Operation("TimeLine_End", &CTimelineAnimation::TimeLine_End);
}
static const engine::Registered<CTimelineAnimation> s_registered;
