#pragma once

#include <fmt/core.h>

#include <functional>
#include <mutex>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

// The platform's log: lines of three levels, on the terminal and, for tests, to read. Callable from every thread.
namespace engine::log {

enum class Level { Info, Warning, Error };

struct Line {
    Level level;
    std::string text;
    std::string place{}; // "world.cpp:12", of warnings and errors that code tells by itself
};

void Write(Level level, std::string text, const std::source_location* place = nullptr);

// A format, and the line of code that it stands in.
template <class... Args>
struct Placed {
    template <class Text>
    consteval Placed(const Text& text, const std::source_location& at = std::source_location::current())
        : format(text), place(at)
    {}

    fmt::format_string<Args...> format;
    std::source_location place;
};

template <class... Args>
void Info(fmt::format_string<Args...> format, Args&&... args)
{
    Write(Level::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(Placed<std::type_identity_t<Args>...> said, Args&&... args)
{
    Write(Level::Warning, fmt::format(said.format, std::forward<Args>(args)...), &said.place);
}
template <class... Args>
void Error(Placed<std::type_identity_t<Args>...> said, Args&&... args)
{
    Write(Level::Error, fmt::format(said.format, std::forward<Args>(args)...), &said.place);
}

// Hears every line while it lives, on the thread that writes it. It must be quick, and may not write lines itself.
class Listener {
public:
    explicit Listener(std::function<void(const Line&)> hear);
    ~Listener();
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;
};

// Keeps every line from now on in memory, until the object ends.
class Recorder {
public:
    std::vector<Line> Lines() const;
    bool Has(std::string_view part) const;
    int Count(Level level) const;

private:
    mutable std::mutex m_mutex;
    std::vector<Line> m_lines;
    const Listener m_listener{[this](const Line& line) {
        const std::lock_guard lock(m_mutex);
        m_lines.push_back(line);
    }};
};

} // namespace engine::log
