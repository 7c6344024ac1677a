#include "engine/anim/timeline.h"

namespace engine {

void Form<Marker>::Read(Reading& reading, const FieldText& text, Kept& kept)
{
    const std::vector<detail::Handler> handlers = detail::Handler::Read(reading, text);
    if (handlers.size() != 1)
        return; // which is told already
    kept.what = handlers.front();
    const std::string at = text.elements.front()->Attribute("at", "0");
    if (!ReadValue(std::string_view(at), kept.at))
        reading.Wrong(fmt::format("at=\"{}\" isn't {}", at, Written<float>()));
}

Marker Form<Marker>::Make(const Kept& kept, Nodes nodes)
{
    return kept.what ? Marker{kept.at, nodes[size_t(kept.what->node)], *kept.what} : Marker{};
}

std::vector<std::pair<std::string_view, Timeline::End>> Words(Timeline::End)
{
    return {{"stop", Timeline::End::Stop}, {"hold", Timeline::End::Hold}, {"loop", Timeline::End::Loop}};
}

void Timeline::OnEnabled()
{
    if (m_playsByItself)
        Play();
}

void Timeline::Play()
{
    Stop();
    if (!IsRunning()) {
        log::Warning("{} is switched off and plays no timeline", GetObject().Path());
        return;
    }
    m_isPlaying = m_isNew = true;
    m_isPaused = m_hasEnded = false;
    m_time = 0;
    m_nextMarker = 0;
    for (TimelineTrack* track : GetObject().GetAllBelow<TimelineTrack>())
        m_tracks.emplace_back(track);
}

void Timeline::Stop()
{
    if (!std::exchange(m_isPlaying, false))
        return;
    for (const Ref<TimelineTrack>& track : std::exchange(m_tracks, {})) {
        if (track)
            track->Guard("the end of a track", [&] { track->Stop(); });
    }
}

void Timeline::Advance(float seconds)
{
    if (!m_isPlaying || m_isPaused)
        return;
    const bool isFirst = std::exchange(m_isNew, false);
    if (!isFirst) {
        m_time = std::min(m_time + seconds, m_length);
        TellMarkers();
    }
    const std::vector<Ref<TimelineTrack>> tracks = m_tracks;
    for (const Ref<TimelineTrack>& track : tracks) {
        if (track && m_isPlaying)
            track->Guard("a track", [&] { track->Play(m_time); });
    }
    if (!isFirst && m_isPlaying && !m_isNew && !m_isPaused && m_time >= m_length)
        Finish();
}

void Timeline::Finish()
{
    if (std::exchange(m_hasEnded, m_atEnd == End::Hold))
        return; // and holds
    if (m_atEnd == End::Stop)
        Stop();
    if (m_atEnd == End::Loop) {
        m_time = 0;
        m_nextMarker = 0;
    }
    ended();
}

void Timeline::TellMarkers()
{
    while (m_nextMarker < m_markers.size() && m_markers[m_nextMarker].at <= m_time) {
        const Marker marker = m_markers[m_nextMarker++];
        if (marker.target)
            marker.what.Run(*marker.target, {});
        if (!m_isPlaying || m_isNew)
            return;
        if (m_isPaused) {
            m_time = marker.at;
            return;
        }
    }
}

void Register(ClassOf<Timeline>& c)
{
    c.Field("length", &Timeline::m_length);
    c.Field("play", &Timeline::m_playsByItself);
    c.Field("atEnd", &Timeline::m_atEnd);
    c.Field("marker", &Timeline::m_markers);
    c.Event("ended", &Timeline::ended);
    c.Operation("Play", &Timeline::Play);
    c.Operation("Pause", &Timeline::Pause);
    c.Operation("Resume", &Timeline::Resume);
    c.Operation("Stop", &Timeline::Stop);
}
static const Registered<Timeline> s_registered;

} // namespace engine
