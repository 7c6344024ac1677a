/*
 * Measures the processor time between a FrameWatch's constructor and its destructor, and logs it
 * with the names of new canvases when it exceeds the limit. Time spent asleep or waiting doesn't
 * count.
 */
#include "engine/app/frame_watch.h"

#include "engine/app/log.h"
#include "engine/ui/canvas.h"

#include <ctime>

namespace engine {

namespace {

// This thread alone, whatever else the machine does.
double WorkedMilliseconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

// The windows and signs that weren't there when this was asked last.
std::string TakeNewcomers()
{
    static std::vector<Ref<Canvas>> known;
    std::string newcomers;
    std::vector<Ref<Canvas>> here;
    for (Canvas& canvas : Canvas::Running()) {
        const std::string_view name = canvas.GetObject().Name();
        if (!name.empty() && std::ranges::none_of(known, [&](const auto& one) { return one.Get() == &canvas; }))
            newcomers += fmt::format(" {}", name);
        here.emplace_back(canvas);
    }
    known = std::move(here);
    return newcomers;
}

} // namespace

FrameWatch::FrameWatch()
{
    if (IsOn())
        m_began = WorkedMilliseconds();
}

FrameWatch::~FrameWatch()
{
    // Zero means that watching was off when the frame began, so there is no beginning to measure
    // from.
    if (m_began == 0)
        return;
    const double took = WorkedMilliseconds() - m_began;
    // Asked in fast frames too: else a slow one would be blamed on canvases that came up long
    // before it.
    const std::string newcomers = TakeNewcomers();
    if (took > s_limit)
        log::Info("slow: {:.1f} ms{}", took, newcomers);
}

} // namespace engine
