#include "core/develop/console_util.h"

#include "core/files/asset_mgr.h"
#include "core/ui/event_trigger_listener.h"
#include "engine/app/input.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointers.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"

#include <fstream>

#include <unistd.h>

using engine::log::Level;

namespace {

constexpr int FINGERS = 8;

int UsedMegabytes()
{
    int64_t nAll = 0;
    int64_t nResident = 0;
    std::ifstream("/proc/self/statm") >> nAll >> nResident;
    return int(nResident * sysconf(_SC_PAGESIZE) / 1'000'000);
}

// At the top of the window: it can be dragged there.
struct CConsoleBand : engine::Component {
    void OnDrag(const engine::PointerEvent& event) override
    {
        const engine::Canvas& canvas = *engine::Canvas::RootOf(GetObject());
        engine::Object& window = *GetObject().Parent();
        window.SetPosition(window.Position() + canvas.FromScreen(event.position) -
                           canvas.FromScreen(event.position - event.delta));
    }
};
const engine::Registered<CConsoleBand> s_band;

} // namespace

void CConsoleUtil::Create()
{
    m_listener.emplace([this](const engine::log::Line& line) {
        const std::lock_guard lock(m_lock);
        entries.push_back(line);
        if (entries.size() > MAX_ENTRIES)
            entries.pop_front();
        m_bChanged = true;
    });
}

void CConsoleUtil::OnFrame()
{
    if (IsToggled())
        Show();
    const bool bMeasured = fpsCounter.Update(engine::time::RealDelta());
    if (!m_pWindow || !m_pWindow->IsActive())
        return;
    if (bMeasured)
        m_pWindow->Find("Lb_State")
            ->Get<engine::Text>()
            ->SetText(fmt::format("{:.0f} FPS   {} MB", fpsCounter.GetFPS(), UsedMegabytes()));
    Refresh();
}

bool CConsoleUtil::IsToggled()
{
    const int nDown = engine::Pointers::Get().DownCount();
    if (nDown == 0)
        mTouching = false;
    const bool bTouched = nDown == FINGERS && !std::exchange(mTouching, true);
    return bTouched || engine::input::WentDown(engine::input::Key::F12);
}

void CConsoleUtil::Show()
{
    if (m_pWindow)
        return m_pWindow->SetActive(!m_pWindow->IsActive());
    m_pWindow = CAssetMgr::Load<engine::Object>("UI_Console");
    if (!m_pWindow)
        return;
    m_pWindow->SetParent(&GetObject());
    m_pWindow->Find("Bt_Clear")->Get<engine::Button>()->clicked.Add(*this, [this] {
        const std::lock_guard lock(m_lock);
        entries.clear();
        m_bChanged = true;
    });
    m_pWindow->Find("Tg_Collapse")->Get<engine::Toggle>()->changed.Add(*this, [this](bool) { m_bChanged = true; });
    for (const char* szControl : {"Bt_Clear", "Tg_Collapse", "Tg_ScrollToBottom"}) {
        auto& pointer = CEventTriggerListener::Get(*m_pWindow->Find(szControl));
        pointer.onEnter = {*this, [](engine::Object& control) { control.Find("Tip")->SetActive(true); }};
        pointer.onExit = {*this, [](engine::Object& control) { control.Find("Tip")->SetActive(false); }};
    }
}

void CConsoleUtil::Refresh()
{
    if (!m_bChanged.exchange(false))
        return;
    m_pWindow->Find("Lb_Log")->Get<engine::Text>()->SetText(GetText());
    if (!m_pWindow->Find("Tg_ScrollToBottom")->Get<engine::Toggle>()->IsOn())
        return;
    engine::RebuildLayout(*m_pWindow);
    m_pWindow->Find("View")->Get<engine::ScrollView>()->SetPosition({0, 0});
}

std::string CConsoleUtil::GetText()
{
    static constexpr std::string_view COLORS[] = {"#FFFFFF", "#FFE060", "#FF7070"};
    const bool bCollapse = m_pWindow->Find("Tg_Collapse")->Get<engine::Toggle>()->IsOn();
    const std::lock_guard lock(m_lock);
    std::string szText;
    const engine::log::Line* pLast = nullptr;
    for (const engine::log::Line& entry : entries) {
        if (!bCollapse || !pLast || pLast->text != entry.text)
            szText += fmt::format("<color={}>{}</color>\n", COLORS[size_t(entry.level)], entry.text);
        pLast = &entry;
    }
    return szText;
}
