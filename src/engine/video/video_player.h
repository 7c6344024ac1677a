#pragma once

#include "engine/draw/texture.h"
#include "engine/object/component.h"
#include "engine/video/video_clip.h"

namespace engine {

class VideoReader;

// Shows a film on the RawImage beside it, with its sound from the AudioSource beside it, in real time however fast the
// game runs. A clip that can't be read has ended.
class VideoPlayer : public Component {
public:
    VideoPlayer();
    ~VideoPlayer() override;

    // Goes on from where it is.
    void Play();
    void Pause();
    bool IsPlaying() const { return m_isPlaying; }

    void SetClip(Ref<VideoClip> clip);
    VideoClip* Clip() const { return m_clip.Get(); }
    float Seconds() const { return m_clip ? m_clip->Seconds() : 0; }
    float Time() const { return m_time; }
    int FrameCount() const { return m_clip ? m_clip->FrameCount() : 0; }
    // The picture that shows, from 0. After the last one it is their number.
    int Frame() const { return m_frame; }
    void SetFrame(int frame);
    bool HasEnded() const { return m_frame >= FrameCount(); }
    Event<> ended; // by playing

    void OnFrame() override;
    void OnDisabled() override { Pause(); }

private:
    // Reads on to the picture that belongs to the time.
    void ShowFrame();

    Ref<VideoClip> m_clip;
    std::unique_ptr<VideoReader> m_reader;
    int m_framesRead = 0;
    std::unique_ptr<Texture> m_texture;
    float m_time = 0;
    int m_frame = 0;
    bool m_isPlaying = false;

    friend void Register(ClassOf<VideoPlayer>& c);
};

} // namespace engine
