#include "core/develop/fps_counter.h"

#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/ui/text.h"

void ShowFPS::OnFrame()
{
    if (m_counter.Update(engine::time::RealDelta()) && text)
        text->SetText(m_bEnableDebug ? fmt::format("FPS:{:.2f}", m_counter.GetFPS()) : "");
}

void Register(engine::ClassOf<ShowFPS>& c)
{
    c.Field("text", &ShowFPS::text);
    c.Field("enableDebug", &ShowFPS::m_bEnableDebug);
}
static const engine::Registered<ShowFPS> s_registered;
