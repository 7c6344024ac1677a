/*
 * Write() sends a line to spdlog and then, under one lock, to each living Listener. A Recorder is
 * built on one and keeps copies under a lock of its own.
 */
#include "engine/app/log.h"

#include <spdlog/spdlog.h>

#include <map>

namespace engine::log {

namespace {

std::mutex s_mutex;
std::map<const Listener*, std::function<void(const Line&)>> s_listeners;

} // namespace

void Write(Level level, std::string text, const std::source_location* place)
{
    static constexpr spdlog::level::level_enum levels[] = {spdlog::level::info, spdlog::level::warn,
                                                           spdlog::level::err};
    Line line{level, std::move(text)};
    if (place)
        line.place = fmt::format("{}:{}", std::filesystem::path(place->file_name()).filename().string(), place->line());
    // The text goes in as an argument, so braces in it aren't taken for a format.
    spdlog::log(levels[int(level)], "{}{}{}", line.text, place ? "  " : "", line.place);

    // Held while they hear: a listener that wrote a line here would wait for itself.
    const std::lock_guard lock(s_mutex);
    for (const auto& [listener, hear] : s_listeners)
        hear(line);
}

Listener::Listener(std::function<void(const Line&)> hear)
{
    const std::lock_guard lock(s_mutex);
    s_listeners.emplace(this, std::move(hear));
}

Listener::~Listener()
{
    // Waits for a line that is being heard, so nobody is called after this returns.
    const std::lock_guard lock(s_mutex);
    s_listeners.erase(this);
}

std::vector<Line> Recorder::Lines() const
{
    const std::lock_guard lock(m_mutex);
    return m_lines;
}

bool Recorder::Has(std::string_view part) const
{
    // Searches a copy, so writers aren't held up meanwhile.
    const auto lines = Lines();
    return std::any_of(lines.begin(), lines.end(),
                       [&](const Line& line) { return line.text.find(part) != std::string::npos; });
}

int Recorder::Count(Level level) const
{
    const auto lines = Lines();
    return int(std::count_if(lines.begin(), lines.end(), [&](const Line& line) { return line.level == level; }));
}

} // namespace engine::log
