/*
 * Plays a film by a clock of real time: OnFrame moves the time on, derives the picture's number
 * from it, and ShowFrame reads forward until that picture is reached. A slow game therefore skips
 * pictures instead of falling behind. The sound is started and paused beside it.
 */
#include "engine/video/video_player.h"

#include "engine/app/time.h"
#include "engine/audio/audio_source.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"
#include "engine/video/video_reader.h"

namespace engine {

// Defined here because the reader's type is complete only in this file.
VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::SetClip(Ref<VideoClip> clip)
{
    Pause();
    m_clip = clip;
    // The reader looks into the old clip's bytes, so it can't serve the new one.
    m_reader.reset();
    SetFrame(0);
}

void VideoPlayer::Play()
{
    if (m_isPlaying)
        return;
    // Without a clip both numbers are 0, which counts as ended; past this line there is a clip.
    if (HasEnded())
        return ended();
    m_isPlaying = true;
    AudioSource* source = GetObject().Get<AudioSource>();
    if (!source || !m_clip->GetSound())
        return;
    source->SetClip(m_clip->GetSound());
    source->Play();
}

void VideoPlayer::Pause()
{
    if (!std::exchange(m_isPlaying, false))
        return;
    if (AudioSource* source = GetObject().Get<AudioSource>())
        source->Pause();
}

// The sound can only go on or begin anew.
void VideoPlayer::SetFrame(int frame)
{
    // The count itself is allowed and means the end.
    m_frame = std::clamp(frame, 0, FrameCount());
    m_time = FrameCount() > 0 ? Seconds() * float(m_frame) / float(FrameCount()) : 0;
    if (AudioSource* source = GetObject().Get<AudioSource>(); source && m_frame == 0)
        source->Stop();
    if (m_clip)
        ShowFrame();
}

void VideoPlayer::OnFrame()
{
    if (!m_isPlaying)
        return;
    if (!m_clip)
        return Pause();
    m_time = std::min(m_time + time::RealDelta(), Seconds());
    // Of 250 pictures in 10 seconds, 4.01 seconds show number 100. At the full time the result is
    // 250, which ends it.
    m_frame = std::min(int(m_time / Seconds() * float(FrameCount())), FrameCount());
    ShowFrame();
    if (!HasEnded())
        return;
    // Paused before telling, so a listener that starts the film anew isn't stopped again.
    Pause();
    ended();
}

void VideoPlayer::ShowFrame()
{
    if (!m_reader) {
        m_reader = VideoReader::Open(m_clip->Bytes());
        m_framesRead = 0;
    } else if (m_frame + 1 < m_framesRead) {
        // The last picture read is m_framesRead - 1. After 10 reads number 9 still stands and
        // nothing is read; number 8 needs a new start.
        m_reader->Rewind();
        m_framesRead = 0;
    }
    std::vector<uint8_t> pixels;
    // Skipped pictures are unpacked too, each overwriting the one before. At the film's end the
    // last picture stays.
    while (m_framesRead <= m_frame && m_reader->ReadFrame(pixels))
        ++m_framesRead;
    if (pixels.empty())
        return;
    if (!m_texture || m_texture->Size() != m_reader->Size())
        m_texture = std::make_unique<Texture>(m_reader->Size(), Texture::Form::Color);
    m_texture->SetPixels(std::move(pixels));
    // Given each time, since the texture may have just been replaced.
    if (RawImage* image = GetObject().Get<RawImage>())
        image->SetTexture(m_texture.get());
}

void Register(ClassOf<VideoPlayer>& c)
{
    c.Field("clip", &VideoPlayer::m_clip);
    c.Operation("Play", &VideoPlayer::Play);
    c.Operation("Pause", &VideoPlayer::Pause);
}
static const Registered<VideoPlayer> s_registered;

} // namespace engine
