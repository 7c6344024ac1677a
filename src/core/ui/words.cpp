#include "core/ui/words.h"

#include "core/singleton.h"
#include "core/ui/keeps_clear.h"
#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "engine/draw/screen.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <map>
#include <optional>

namespace {

constexpr float TOUCH = 0.5f; // pixels: so much is no overlap

// The screen or a map on it, and what of that is taken.
class CSheet {
public:
    explicit CSheet(const engine::Box& frame) : m_frame(frame) {}

    bool IsInSight(const engine::Box& box) const { return Meet(box, m_frame); }
    void Take(const engine::Box& box) { m_listTaken.push_back(box); }
    void TakeFigure(const engine::Box& box) { m_listFigure.push_back(box); }
    void TakeBubble(const engine::Box& box) { m_listBubble.push_back(box); }
    glm::vec2 GetWayInside(const engine::Box& box) const
    {
        return glm::max(m_frame.min - box.min, glm::vec2(0)) + glm::min(m_frame.max - box.max, glm::vec2(0));
    }
    float GetCovered(const engine::Box& box) const
    {
        float fCovered = 0;
        for (const engine::Box& other : m_listTaken) {
            const glm::vec2 v2Both = glm::min(box.max, other.max) - glm::max(box.min, other.min);
            fCovered += std::max(v2Both.x, 0.0f) * std::max(v2Both.y, 0.0f);
        }
        return fCovered;
    }
    std::optional<glm::vec2> FindWay(const CUIWords::sPlace& place) const;

private:
    std::vector<engine::Box> GetFigures(const CUIWords::sPlace& place) const;

    engine::Box m_frame;
    std::vector<engine::Box> m_listTaken;
    std::vector<engine::Box> m_listFigure;
    std::vector<engine::Box> m_listBubble; // each is among the taken, too
};

engine::Box Moved(const engine::Box& box, glm::vec2 v2Way)
{
    return {box.min + v2Way, box.max + v2Way};
}

bool IsWithin(const engine::Box& box, glm::vec2 v2Point)
{
    return glm::all(glm::greaterThan(v2Point, box.min - TOUCH)) && glm::all(glm::lessThan(v2Point, box.max + TOUCH));
}

// Whoever stands in front of words that point at somebody takes all the room behind him, too: they would point at him from there.
// So does what another says, where the tip would cross it: that is where these words are wherever they may go.
std::vector<engine::Box> CSheet::GetFigures(const CUIWords::sPlace& place) const
{
    std::vector<engine::Box> listFigure = m_listFigure;
    std::ranges::copy_if(m_listBubble, std::back_inserter(listFigure), [&](const engine::Box& bubble) {
        return place.nPoints != 0 && bubble.min.x < place.box.max.x + place.way.min.x &&
               bubble.max.x > place.box.min.x + place.way.max.x;
    });
    for (engine::Box& figure : listFigure) {
        if (place.nPoints < 0 && figure.max.y > place.box.min.y + TOUCH)
            figure.max.y = std::max(figure.max.y, m_frame.max.y);
        else if (place.nPoints > 0 && figure.min.y < place.box.max.y - TOUCH)
            figure.min.y = std::min(figure.min.y, m_frame.min.y);
    }
    return listFigure;
}

// To where it lies on the sheet and beside all others, as near as can be to where it would rather be: there it touches two of
// them, or stands as it stood.
std::optional<glm::vec2> CSheet::FindWay(const CUIWords::sPlace& place) const
{
    const engine::Box& box = place.box;
    const glm::vec2 v2Inside = place.v2Aside + GetWayInside(Moved(box, place.v2Aside));
    if (!IsWithin(place.way, v2Inside))
        return {};
    const engine::Box reached{box.min + place.way.min, box.max + place.way.max};
    const auto isNear = [&](const engine::Box& taken) { return Meet(taken, reached); };
    std::vector<engine::Box> listNear;
    std::ranges::copy_if(m_listTaken, std::back_inserter(listNear), isNear);
    if (!place.bOverFigures)
        std::ranges::copy_if(GetFigures(place), std::back_inserter(listNear), isNear);
    std::vector<float> listX{v2Inside.x};
    for (const engine::Box& taken : listNear)
        listX.insert(listX.end(), {taken.min.x - box.max.x, taken.max.x - box.min.x});
    std::optional<glm::vec2> best;
    for (const bool bUp : {false, true}) {
        // In each column it slides off one after the other, in the order in which it meets them.
        std::ranges::sort(listNear, {}, [&](const engine::Box& taken) { return bUp ? taken.min.y : -taken.max.y; });
        for (const float fX : listX) {
            glm::vec2 v2Way{fX, v2Inside.y};
            for (const engine::Box& taken : listNear) {
                const engine::Box here = Moved(box, v2Way);
                if (Meet({here.min + TOUCH, here.max - TOUCH}, taken))
                    v2Way.y = bUp ? taken.max.y - box.min.y : taken.min.y - box.max.y;
            }
            const bool bStays = glm::length(GetWayInside(Moved(box, v2Way))) < TOUCH;
            // Of two that are as near it is always the first, or it would swing between them.
            const bool bNearer =
                !best || glm::distance(v2Way, place.v2Aside) < glm::distance(*best, place.v2Aside) - TOUCH;
            if (bStays && bNearer && IsWithin(place.way, v2Way))
                best = v2Way;
        }
    }
    return best;
}

} // namespace

// Gives all words their room.
class CWordRoom : public CSingleton<CWordRoom> {
public:
    void OnCreated() override
    {
        engine::Frame().layout.Add(*this, [this] { OnLaidOut(); }); // so that nothing is seen before it has its place
    }
    void Ask() { m_bIsAsked = true; }

private:
    void OnLaidOut()
    {
        constexpr int GAP = 15; // frames
        if (std::exchange(m_bIsAsked, false) || engine::time::Frame() % GAP == 0)
            HandOut();
    }
    static void HandOut();
    static void Place(CUIWords& words, CSheet& sheet);

    bool m_bIsAsked = false;
};
static const engine::Registered<CWordRoom> s_registered;

static int OrderOf(const engine::Component& component)
{
    const auto* pCanvas = component.GetObject().GetAbove<engine::Canvas>();
    return pCanvas ? pCanvas->Order() : engine::Canvas::LIKE_PARENT;
}

void CWordRoom::HandOut()
{
    constexpr float MARGIN = 12; // of the screen
    std::vector<std::pair<float, CUIWords*>> listWords;
    for (CUIWords& words : CUIWords::Running())
        listWords.emplace_back(words.GetTurn(), &words);
    std::ranges::stable_sort(listWords, {}, &std::pair<float, CUIWords*>::first);
    int nFront = engine::Canvas::LIKE_PARENT; // the window in front
    for (const CUIBackdrop& backdrop : CUIBackdrop::Running())
        nFront = std::max(nFront, OrderOf(backdrop));
    const engine::Box frame{glm::vec2(MARGIN), engine::Screen::Size() - MARGIN};
    CSheet front(frame), behind(frame);
    const auto screenOf = [&](const engine::Component& seen) -> CSheet& {
        return OrderOf(seen) < nFront ? behind : front;
    };
    for (const CUIKeepsClear& clear : CUIKeepsClear::Running()) {
        if (clear.IsSeen())
            clear.bFigure ? screenOf(clear).TakeFigure(BoxOnScreen(clear.GetObject()))
                          : screenOf(clear).Take(BoxOnScreen(clear.GetObject()));
    }
    std::map<const engine::Object*, CSheet> dicMap;
    for (const auto& [fTurn, pWords] : listWords) {
        const engine::Object* pMap = pWords->GetMap();
        Place(*pWords, pMap ? dicMap.try_emplace(pMap, BoxOnScreen(*pMap)).first->second : screenOf(*pWords));
    }
}

void CWordRoom::Place(CUIWords& words, CSheet& sheet)
{
    const std::vector<CUIWords::sPlace> listPlace = words.GetPlaces();
    if (listPlace.empty())
        return words.Take(CUIWords::NOWHERE, {0, 0});
    if (std::ranges::none_of(listPlace, [&](const CUIWords::sPlace& place) { return sheet.IsInSight(place.box); }))
        return words.Take(listPlace.front().nID, {0, 0});
    const auto take = [&](const CUIWords::sPlace& place, glm::vec2 v2Way) {
        sheet.Take(Moved(place.box, v2Way));
        if (place.nPoints != 0)
            sheet.TakeBubble(Moved(place.box, v2Way));
        words.Take(place.nID, v2Way);
    };
    for (const CUIWords::sPlace& place : listPlace) {
        if (const auto v2Way = sheet.FindWay(place))
            return take(place, *v2Way);
    }
    if (words.CanBeLeftOut())
        return words.Take(CUIWords::NOWHERE, {0, 0});
    const auto inside = [&](const CUIWords::sPlace& place) { return sheet.GetWayInside(place.box); };
    const CUIWords::sPlace& least = *std::ranges::min_element(listPlace, {}, [&](const CUIWords::sPlace& place) {
        return sheet.GetCovered(Moved(place.box, inside(place)));
    });
    take(least, inside(least));
}

// --- Each of them

void CUIWords::NeedRoom()
{
    m_bIsNew = true;
    if (CWordRoom* pRoom = CWordRoom::Instance())
        pRoom->Ask();
}

void CUIWords::Take(int32_t nPlace, glm::vec2 v2Aside)
{
    const bool bJumps = std::exchange(m_bIsNew, false) || nPlace != m_nPlace;
    m_nPlace = nPlace;
    m_v2Goal = v2Aside;
    if (!bJumps)
        return;
    m_v2Aside = v2Aside;
    StandAt(nPlace, v2Aside);
}

void CUIWords::OnFrame()
{
    constexpr float HURRY = 10, NEARLY = 0.5f;
    if (glm::distance(m_v2Goal, m_v2Aside) < NEARLY)
        return;
    m_v2Aside = glm::mix(m_v2Aside, m_v2Goal, std::min(HURRY * engine::time::Delta(), 1.0f));
    StandAt(m_nPlace, m_v2Aside);
}

float CUIStepsAside::GetReach() const
{
    return engine::Screen::Size().y / 2;
}

std::vector<CUIWords::sPlace> CUIStepsAside::GetPlaces() const
{
    const engine::Box box = Moved(GetBox(), -m_v2Moved * PixelsOfUnit(*GetObject().Parent()));
    const glm::vec2 v2Far(GetReach());
    std::vector<sPlace> listPlace(2, {.nID = 0, .box = box, .way = {-v2Far, v2Far}, .v2Aside = GetAside()});
    listPlace.back().bOverFigures = true; // at worst
    return listPlace;
}

void CUIStepsAside::StandAt(int32_t, glm::vec2 v2Aside)
{
    const glm::vec2 v2Units = v2Aside / PixelsOfUnit(*GetObject().Parent());
    engine::Rect& rect = *GetObject().GetRect();
    rect.SetAnchoredPosition(rect.AnchoredPosition() + v2Units - std::exchange(m_v2Moved, v2Units));
}
