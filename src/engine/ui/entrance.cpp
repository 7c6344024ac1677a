#include "engine/ui/entrance.h"

#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/tween/ease.h"

namespace engine {

namespace {

constexpr float RISE = 24;
constexpr float SECONDS = 0.16f;

} // namespace

void Entrance::Begin(float delay)
{
    m_start = time::Now() + delay;
}

void Entrance::Enter(Showing& showing) const
{
    const float part = std::clamp(float(time::Now() - m_start) / SECONDS, 0.0f, 1.0f);
    if (part == 1)
        return;
    showing.alpha *= part;
    showing.moved.origin.y -= RISE * (1 - Eased(Ease::OutQuad, part));
}

static const Registered<Entrance> s_entrance;

} // namespace engine
