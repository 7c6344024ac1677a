#include "core/ui/keeps_clear.h"

#include "engine/app/time.h"
#include "engine/draw/screen.h"
#include "engine/object/object.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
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
        if (pGroup && pGroup->Alpha() < 0.2f)
            return false;
    }
    return true;
}

bool CUIKeepsClear::IsTimeToLook()
{
    return engine::time::Frame() % 15 == 0;
}

// The shortest way to where it stands on the screen and nothing else is: there it touches two of the others, or stands as it
// stood. Where there is no room nearby it only comes onto the screen.
glm::vec2 CUIKeepsClear::WayAside(const engine::Box& box, std::vector<engine::Box> listClear)
{
    constexpr float MARGIN = 12, TOUCH = 0.5f;
    const engine::Box screen{glm::vec2(MARGIN), engine::Screen::Size() - MARGIN};
    if (!Meet(box, screen))
        return {0, 0};
    const glm::vec2 v2Inside =
        glm::max(screen.min - box.min, glm::vec2(0)) + glm::min(screen.max - box.max, glm::vec2(0));
    const engine::Box inside{box.min + v2Inside, box.max + v2Inside};
    float fBest = engine::Screen::Size().y / 2; // farther off nobody would know whose it is
    for (const CUIKeepsClear& other : Running()) {
        const engine::Box clear = BoxOnScreen(other.GetObject());
        if (Meet({inside.min - fBest, inside.max + fBest}, clear) && IsSeen(other.GetObject()))
            listClear.push_back(clear);
    }
    std::vector<float> listX{0};
    for (const engine::Box& clear : listClear)
        listX.insert(listX.end(), {clear.min.x - inside.max.x, clear.max.x - inside.min.x});
    std::ranges::sort(listX, {}, [](float fX) { return std::abs(fX); });
    glm::vec2 v2Best{0, 0};
    for (const bool bUp : {false, true}) {
        // From each column it slides off one after the other, in the order in which it meets them.
        std::ranges::sort(listClear, {}, [&](const engine::Box& clear) { return bUp ? clear.min.y : -clear.max.y; });
        for (const float fX : listX) {
            if (std::abs(fX) >= fBest)
                break;
            glm::vec2 v2Way{fX, 0};
            for (const engine::Box& clear : listClear) {
                if (std::abs(v2Way.y) >= fBest)
                    break;
                if (Meet({inside.min + v2Way + TOUCH, inside.max + v2Way - TOUCH}, clear))
                    v2Way.y = bUp ? clear.max.y - inside.min.y : clear.min.y - inside.max.y;
            }
            const bool bStays =
                screen.Contains(inside.min + v2Way + TOUCH) && screen.Contains(inside.max + v2Way - TOUCH);
            if (const float fLength = glm::length(v2Way); bStays && fLength < fBest) {
                fBest = fLength;
                v2Best = v2Way;
            }
        }
    }
    return v2Inside + v2Best;
}
