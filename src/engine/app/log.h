#pragma once

#include <fmt/core.h>

#include <string>
#include <string_view>
#include <vector>

// The platform's log: lines of three levels, on the terminal and, for tests, to read. Callable from every thread.
namespace engine::log {

enum class Level { Info, Warning, Error };

struct Line {
    Level level;
    std::string text;
};

void Write(Level level, std::string_view text);

template <class... Args>
void Info(fmt::format_string<Args...> format, Args&&... args)
{
    Write(Level::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> format, Args&&... args)
{
    Write(Level::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> format, Args&&... args)
{
    Write(Level::Error, fmt::format(format, std::forward<Args>(args)...));
}

// Keeps every line from now on in memory, until the object ends. One at a time.
class Recorder {
public:
    Recorder();
    ~Recorder();
    Recorder(const Recorder&) = delete;
    Recorder& operator=(const Recorder&) = delete;

    std::vector<Line> Lines() const;
    bool Has(std::string_view part) const;
    int Count(Level level) const;
};

} // namespace engine::log
