#include "core/ui/keeps_clear.h"

#include "engine/object/object.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vector_relational.hpp>

static const engine::Registered<CUIKeepsClear> s_registered("figure", &CUIKeepsClear::bFigure);
static const engine::Registered<CUIBackdrop> s_backdrop;

engine::Box BoxOnScreen(const engine::Object& object)
{
    const engine::Rect* pRect = object.GetRect();
    return pRect ? BoxOnScreen(object, {pRect->Min(), pRect->Max()}) : engine::Box{};
}

engine::Box BoxOnScreen(const engine::Object& object, const engine::Box& part)
{
    const engine::Canvas* pCanvas = engine::Canvas::RootOf(object);
    if (!pCanvas)
        return {};
    const engine::Matrix toWorld = object.WorldMatrix();
    engine::Box box{toWorld.Point(part.min), toWorld.Point(part.min)};
    for (const glm::vec2 v2Corner : {part.max, glm::vec2(part.min.x, part.max.y), glm::vec2(part.max.x, part.min.y)})
        box = {glm::min(box.min, toWorld.Point(v2Corner)),
               glm::max(box.max, toWorld.Point(v2Corner))}; // it may be turned
    return {pCanvas->ToScreen(box.min), pCanvas->ToScreen(box.max)};
}

float PixelsOfUnit(const engine::Object& object)
{
    const engine::Box box = BoxOnScreen(object, {{0, 0}, {1, 0}});
    return glm::distance(box.min, box.max);
}

bool Meet(const engine::Box& a, const engine::Box& b)
{
    return glm::all(glm::lessThan(a.min, b.max)) && glm::all(glm::lessThan(b.min, a.max));
}

bool CUIKeepsClear::IsSeen() const
{
    if (GetObject().GetRect()->Height() <= 0) // folded
        return false;
    for (const engine::Object* pAt = &GetObject(); pAt; pAt = pAt->Parent()) {
        const auto* pGroup = pAt->Get<engine::CanvasGroup>();
        if (pGroup && pGroup->Alpha() < 0.2f)
            return false;
    }
    return true;
}
