#include "engine/app/log.h"

#include <spdlog/spdlog.h>

#include <mutex>

namespace engine::log {

namespace {

std::mutex s_mutex;
std::vector<Line>* s_recorded = nullptr;

} // namespace

void Write(Level level, std::string_view text)
{
    static constexpr spdlog::level::level_enum levels[] = {spdlog::level::info, spdlog::level::warn,
                                                           spdlog::level::err};
    spdlog::log(levels[int(level)], spdlog::string_view_t(text.data(), text.size()));

    std::lock_guard lock(s_mutex);
    if (s_recorded)
        s_recorded->push_back({level, std::string(text)});
}

Recorder::Recorder()
{
    std::lock_guard lock(s_mutex);
    s_recorded = std::make_unique<std::vector<Line>>().release();
}

Recorder::~Recorder()
{
    std::lock_guard lock(s_mutex);
    std::unique_ptr<std::vector<Line>> ended(std::exchange(s_recorded, nullptr));
}

std::vector<Line> Recorder::Lines() const
{
    std::lock_guard lock(s_mutex);
    return *s_recorded;
}

bool Recorder::Has(std::string_view part) const
{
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
