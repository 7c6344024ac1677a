#pragma once

#include "core/develop/fps_counter.h"
#include "core/singleton.h"
#include "engine/app/log.h"

#include <atomic>
#include <deque>

// The log on the screen, for developers, with the frames a second and the memory in use. Eight fingers at once, or F12,
// show and hide it.
class CConsoleUtil : public CSingleton<CConsoleUtil> {
public:
    void Create();
    void OnFrame() override;

private:
    static constexpr size_t MAX_ENTRIES = 200;

    bool IsToggled();
    void Show();
    void Refresh();
    std::string GetText();

    std::mutex m_lock; // lines come from every thread
    std::deque<engine::log::Line> entries;
    std::atomic<bool> m_bChanged = true;

    QFPSCounter fpsCounter;
    engine::Ref<engine::Object> m_pWindow; // none until it is first shown
    bool mTouching = false;                // they have toggled it, and must all leave first
    std::optional<engine::log::Listener> m_listener;
};
