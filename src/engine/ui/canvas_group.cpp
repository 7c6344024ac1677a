#include "engine/ui/canvas_group.h"

#include "engine/object/register.h"

#include <glm/common.hpp>

namespace engine {

bool CanvasGroup::LetsInteract(const Object& object)
{
    for (const Object* at = &object; at; at = at->Parent()) {
        const CanvasGroup* group = at->Get<CanvasGroup>();
        if (group && group->IsEnabled() && !group->m_interactable)
            return false;
    }
    return true;
}

void CanvasGroup::Enter(Showing& showing) const
{
    showing.alpha *= m_alpha;
    showing.takesHits &= m_takesHits;
}

void Mask::Enter(Showing& showing) const
{
    if (!GetObject().GetRect())
        return;
    const auto corners = GetObject().GetRect()->Corners();
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    showing.clip.min = glm::max(showing.clip.min, {left, bottom});
    showing.clip.max = glm::min(showing.clip.max, {right, top});
}

void Register(ClassOf<CanvasGroup>& c)
{
    c.Field("alpha", &CanvasGroup::m_alpha);
    c.Field("hits", &CanvasGroup::m_takesHits);
    c.Field("interactable", &CanvasGroup::m_interactable);
}
static const Registered<CanvasGroup> s_group;

static const Registered<Mask> s_mask;

} // namespace engine
