#include "core/ui/keeps_clear.h"

#include "engine/draw/screen.h"
#include "engine/object/object.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"

#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

static const engine::Registered<CUIKeepsClear> s_registered;

engine::Box BoxOnScreen(const engine::Object& object)
{
    const engine::Canvas* pCanvas = engine::Canvas::RootOf(object);
    const engine::Rect* pRect = object.GetRect();
    if (!pCanvas || !pRect)
        return {};
    const auto corners = pRect->Corners(); // it may be turned
    engine::Box box{corners[0], corners[0]};
    for (const glm::vec2 v2Corner : corners)
        box = {glm::min(box.min, v2Corner), glm::max(box.max, v2Corner)};
    return {pCanvas->ToScreen(box.min), pCanvas->ToScreen(box.max)};
}

bool Meet(const engine::Box& a, const engine::Box& b)
{
    return glm::all(glm::lessThan(a.min, b.max)) && glm::all(glm::lessThan(b.min, a.max));
}

static bool IsSeen(const engine::Object& object)
{
    if (object.GetRect()->Height() <= 0) // folded
        return false;
    for (const engine::Object* pAt = &object; pAt; pAt = pAt->Parent()) {
        const auto* pGroup = pAt->Get<engine::CanvasGroup>();
        if (pGroup && pGroup->Alpha() < 0.5f)
            return false;
    }
    return true;
}

// The shortest way on which a box comes off another one, along x or y, without leaving the screen.
static glm::vec2 WayOff(const engine::Box& box, const engine::Box& other, const engine::Box& screen)
{
    glm::vec2 v2Best{0, 0};
    float fBest = std::numeric_limits<float>::max();
    for (const glm::vec2 v2Way : {glm::vec2(other.min.x - box.max.x, 0), glm::vec2(other.max.x - box.min.x, 0),
                                  glm::vec2(0, other.min.y - box.max.y), glm::vec2(0, other.max.y - box.min.y)}) {
        const bool bStays = glm::all(glm::greaterThanEqual(box.min + v2Way, screen.min)) &&
                            glm::all(glm::lessThanEqual(box.max + v2Way, screen.max));
        if (const float fLength = std::abs(v2Way.x + v2Way.y); bStays && fLength < fBest) {
            fBest = fLength;
            v2Best = v2Way;
        }
    }
    return v2Best;
}

glm::vec2 CUIKeepsClear::WayAside(const engine::Box& box, std::vector<engine::Box> listClear)
{
    constexpr float MARGIN = 12;
    constexpr int TRIES = 4; // off one may be onto the next
    const engine::Box screen{glm::vec2(MARGIN), engine::Screen::Size() - MARGIN};
    if (!Meet(box, screen))
        return {0, 0};
    for (const CUIKeepsClear& other : Running()) {
        if (IsSeen(other.GetObject()))
            listClear.push_back(BoxOnScreen(other.GetObject()));
    }
    glm::vec2 v2Aside = glm::max(screen.min - box.min, glm::vec2(0)) + glm::min(screen.max - box.max, glm::vec2(0));
    for (int i = 0; i < TRIES; ++i) {
        for (const engine::Box& clear : listClear) {
            const engine::Box moved{box.min + v2Aside, box.max + v2Aside};
            if (Meet(moved, clear))
                v2Aside += WayOff(moved, clear, screen);
        }
    }
    return v2Aside;
}
