#include "engine/ui/layout.h"

#include "engine/app/frame.h"
#include "engine/app/log.h"
#include "engine/object/register.h"

#include <glm/common.hpp>

namespace engine {

// Walks a tree in four passes and visits only what needs it. Who changed size is told when all stands.
class Layout {
public:
    static void Rebuild(Rect& top)
    {
        if (top.m_childMoved)
            top.NeedLayout();
        for (int round = 0; top.m_needsLayout; ++round) {
            const std::vector<Ref<Rect>> resized = RunPasses(top);
            if (round == MOST_ROUNDS) {
                log::Error("the layout of {} changes without end", top.GetObject().Path());
                return;
            }
            for (const Ref<Rect>& rect : resized) {
                if (rect)
                    rect->TellSize();
            }
        }
    }

    static void RunFrame()
    {
        for (int round = 0; round < MOST_ROUNDS && !Rect::s_toLayOut.empty(); ++round) {
            for (const Ref<Rect>& top : std::exchange(Rect::s_toLayOut, {})) {
                if (top && top->GetObject().IsActiveInTree())
                    Rebuild(*top);
            }
        }
    }

private:
    static constexpr int MOST_ROUNDS = 8; // size callbacks may change the tree again

    // Answers whose size changed.
    static std::vector<Ref<Rect>> RunPasses(Rect& top)
    {
        std::vector<Ref<Rect>> resized;
        auto* const outer = std::exchange(Rect::s_resized, &resized);
        for (int axis = 0; axis < 2; ++axis) {
            MeasureUp(top, axis);
            PlaceDown(top, axis);
        }
        Rect::s_resized = outer;
        return resized;
    }

    template <class Visit>
    static void ForEachChild(const Rect& rect, Visit visit)
    {
        const auto visitIfNeeded = [&](Rect* child) {
            if (child && child->m_needsLayout && child->GetObject().IsActive())
                visit(*child);
        };
        if (rect.m_which == Rect::Which::One)
            return visitIfNeeded(rect.m_one);
        if (rect.m_which == Rect::Which::None)
            return;
        for (Object& child : rect.GetObject().Children())
            visitIfNeeded(child.GetRect());
    }

    static void MeasureUp(Rect& rect, int axis)
    {
        ForEachChild(rect, [axis](Rect& child) { MeasureUp(child, axis); });
        Wanted wanted;
        ForEachPart(rect.GetObject(), "Measure", [&](InterfacePart& part) { part.Measure(axis, wanted); });
        ForEachPart(rect.GetObject(), "Correct", [&](InterfacePart& part) { part.Correct(axis, wanted); });
        rect.m_wanted[size_t(axis)] = wanted;
    }

    static void PlaceDown(Rect& rect, int axis)
    {
        const Wanted& wanted = rect.Wants(axis);
        if (wanted.fits) {
            glm::vec2 size = rect.Size();
            size[axis] = wanted.preferred;
            rect.SetSize(size);
        }
        ForEachPart(rect.GetObject(), "Arrange", [axis](InterfacePart& part) { part.Arrange(axis); });
        ForEachChild(rect, [axis](Rect& child) { PlaceDown(child, axis); });
        if (axis == 1) {
            rect.m_needsLayout = rect.m_childMoved = false;
            rect.m_which = Rect::Which::None;
            rect.m_one = nullptr;
        }
    }
};

void RebuildLayout(Object& object)
{
    if (object.GetRect() && !object.IsGone())
        Layout::Rebuild(*object.GetRect());
}

namespace {

struct LayoutStep : Tracked {
    LayoutStep()
    {
        Frame().layout.Add(*this, [] { Layout::RunFrame(); });
    }
};
const LayoutStep s_step;

bool Covers(Axes axes, int axis)
{
    return axes == Axes::Both || axes == (axis == 0 ? Axes::Width : Axes::Height);
}

} // namespace

glm::vec2 PointOf(Align align)
{
    const int index = int(align);
    return {float(index % 3) / 2, 1 - float(index / 3) / 2};
}

// --- Single objects

void LayoutElement::SetPreferredSize(glm::vec2 size)
{
    m_preferred = size;
    NeedLayout();
}

void LayoutElement::Correct(int axis, Wanted& wanted)
{
    if (m_least[axis] >= 0)
        wanted.least = m_least[axis];
    if (m_preferred[axis] >= 0)
        wanted.preferred = m_preferred[axis];
    if (m_flexible[axis] >= 0)
        wanted.flexible = m_flexible[axis];
    wanted.preferred = std::max(wanted.preferred, wanted.least);
    wanted.takesPlace = !m_ignored;
}

void SizeFitter::Correct(int axis, Wanted& wanted)
{
    wanted.fits = Covers(m_fits, axis);
}

// --- Groups

void LayoutGroup::SetPadding(Sides padding)
{
    m_padding = padding;
    NeedLayout();
}

// Places and sizes are the group's business from then on.
size_t LayoutGroup::CollectMembers()
{
    const auto collect = [this](Rect& rect) {
        if (!rect.GetObject().IsActive() || !rect.Wants(0).takesPlace)
            return;
        rect.Loosen();
        m_members.push_back(&rect);
    };
    Rect* last = GetObject().GetRect()->OnlyLastChanged();
    if (last && !m_members.empty() && m_members.back() != last) {
        const size_t known = m_members.size();
        collect(*last);
        return known;
    }
    m_members.clear();
    for (const Object& child : GetObject().Children()) {
        if (child.GetRect())
            collect(*child.GetRect());
    }
    return 0;
}

float LayoutGroup::Inner(int axis) const
{
    return GetObject().GetRect()->Size()[axis] - PaddingOf(axis);
}

float LayoutGroup::Begin(int axis, float length) const
{
    const glm::vec2 point = PointOf(m_align);
    const float left = Inner(axis) - length;
    return axis == 0 ? m_padding.least.x + left * point.x : m_padding.most.y + left * (1 - point.y);
}

// A child that fits itself has the size that it is going to take.
Wanted LineGroup::WantedBy(const Rect& child, int axis) const
{
    Wanted wanted = child.Wants(axis);
    if (!Covers(m_sizes, axis)) {
        const float size = wanted.fits ? wanted.preferred : child.Size()[axis];
        return {size, size};
    }
    if (Covers(m_expands, axis))
        wanted.flexible = std::max(wanted.flexible, 1.0f);
    return wanted;
}

void LineGroup::Measure(int axis, Wanted& wanted)
{
    if (axis == 0)
        m_known = CollectMembers();
    Wanted& all = m_all[size_t(axis)];
    if (m_known == 0)
        all = {};
    for (size_t i = m_known; i < m_members.size(); ++i) {
        const Wanted one = WantedBy(*m_members[i], axis);
        if (axis != m_along) {
            all.Cover(one);
            continue;
        }
        const float gap = i > 0 ? m_spacing : 0;
        all.least += gap + one.least;
        all.preferred += gap + one.preferred;
        all.flexible += one.flexible;
    }
    wanted.Cover({all.least + PaddingOf(axis), all.preferred + PaddingOf(axis), all.flexible});
}

void LineGroup::Arrange(int axis)
{
    if (axis == m_along)
        ArrangeAlong(axis);
    else
        ArrangeAcross(axis);
    if (axis == 1)
        m_known = m_members.size();
}

// With too little room everyone gives way, down to its least size; what is left over goes to the flexible ones.
void LineGroup::ArrangeAlong(int axis)
{
    const Wanted& all = m_all[size_t(axis)];
    const float room = Inner(axis);
    const float canShrink = all.preferred - all.least;
    Line line;
    line.kept = canShrink > 0 ? std::clamp((room - all.least) / canShrink, 0.0f, 1.0f) : 1;
    line.share = all.flexible > 0 ? std::max(room - all.preferred, 0.0f) / all.flexible : 0;
    line.begin = Begin(axis, glm::mix(all.least, all.preferred, line.kept) + all.flexible * line.share);
    if (line != m_line)
        m_known = 0;
    m_line = line;

    float at = m_known > 0 ? m_end : line.begin;
    for (size_t i = m_known; i < m_members.size(); ++i) {
        const Wanted one = WantedBy(*m_members[i], axis);
        const float size = glm::mix(one.least, one.preferred, line.kept) + one.flexible * line.share;
        m_members[i]->SetAlong(axis, at, size);
        at += size + m_spacing;
    }
    m_end = at;
}

void LineGroup::ArrangeAcross(int axis)
{
    const float room = Inner(axis);
    if (room != std::exchange(m_across, room))
        m_known = 0;
    for (size_t i = m_known; i < m_members.size(); ++i) {
        const Wanted one = WantedBy(*m_members[i], axis);
        float size = one.preferred;
        if (Covers(m_sizes, axis))
            size = std::clamp(room, one.least, one.flexible > 0 ? std::max(room, one.least) : one.preferred);
        m_members[i]->SetAlong(axis, Begin(axis, size), size);
    }
}

void GridGroup::SetColumns(int columns)
{
    m_columns = columns;
    NeedLayout();
}

int GridGroup::ColumnsIn(float width) const
{
    const int count = int(m_members.size());
    if (m_columns > 0)
        return m_columns;
    if (m_rows > 0)
        return std::max((count + m_rows - 1) / m_rows, 1);
    return std::max(int((width + m_spacing.x + 0.001f) / (m_cell.x + m_spacing.x)), 1);
}

glm::ivec2 GridGroup::CellsIn(glm::vec2 room) const
{
    const glm::vec2 inner = room - glm::vec2(PaddingOf(0), PaddingOf(1)) + m_spacing + 0.001f;
    return glm::max(glm::ivec2(inner / (m_cell + m_spacing)), 1);
}

float GridGroup::Length(int axis, int cells) const
{
    return float(cells) * m_cell[axis] + float(std::max(cells - 1, 0)) * m_spacing[axis];
}

void GridGroup::Measure(int axis, Wanted& wanted)
{
    if (axis == 0)
        CollectMembers();
    const int count = int(m_members.size());
    int cells = 0;
    int least = 0;
    if (axis == 0) {
        const bool fixed = m_columns > 0 || m_rows > 0;
        cells = fixed ? ColumnsIn(0) : int(std::ceil(std::sqrt(float(count))));
        least = fixed ? cells : std::min(count, 1);
    } else {
        const int columns = ColumnsIn(Inner(0));
        cells = least = (count + columns - 1) / columns;
    }
    wanted.Cover({Length(axis, least) + PaddingOf(axis), Length(axis, cells) + PaddingOf(axis)});
}

void GridGroup::Arrange(int axis)
{
    const int count = int(m_members.size());
    const int columns = ColumnsIn(Inner(0));
    const int used = axis == 0 ? std::min(columns, count) : (count + columns - 1) / columns;
    const float begin = Begin(axis, Length(axis, used));
    for (int i = 0; i < count; ++i) {
        const int cell = axis == 0 ? i % columns : i / columns;
        m_members[size_t(i)]->SetAlong(axis, begin + float(cell) * (m_cell[axis] + m_spacing[axis]), m_cell[axis]);
    }
}

// --- For templates

std::vector<std::pair<std::string_view, Align>> Words(Align)
{
    return {{"top-left", Align::TopLeft},        {"top", Align::Top},
            {"top-right", Align::TopRight},      {"left", Align::Left},
            {"center", Align::Center},           {"right", Align::Right},
            {"bottom-left", Align::BottomLeft},  {"bottom", Align::Bottom},
            {"bottom-right", Align::BottomRight}};
}

std::vector<std::pair<std::string_view, Axes>> Words(Axes)
{
    return {{"none", Axes::None}, {"width", Axes::Width}, {"height", Axes::Height}, {"both", Axes::Both}};
}

void Register(ClassOf<LayoutElement>& c)
{
    c.Field("least", &LayoutElement::m_least);
    c.Field("preferred", &LayoutElement::m_preferred);
    c.Field("flexible", &LayoutElement::m_flexible);
    c.Field("ignored", &LayoutElement::m_ignored);
}
static const Registered<LayoutElement> s_element;

void Register(ClassOf<SizeFitter>& c)
{
    c.Field("fits", &SizeFitter::m_fits);
}
static const Registered<SizeFitter> s_fitter;

void Register(ClassOf<LayoutGroup>& c)
{
    c.Field("padding", &LayoutGroup::m_padding);
    c.Field("align", &LayoutGroup::m_align);
}

void Register(ClassOf<LineGroup>& c)
{
    c.Inherits<LayoutGroup>();
    c.Field("spacing", &LineGroup::m_spacing);
    c.Field("sizes", &LineGroup::m_sizes);
    c.Field("expands", &LineGroup::m_expands);
}

void Register(ClassOf<HorizontalGroup>& c)
{
    c.Inherits<LineGroup>();
}
static const Registered<HorizontalGroup> s_horizontal;

void Register(ClassOf<VerticalGroup>& c)
{
    c.Inherits<LineGroup>();
}
static const Registered<VerticalGroup> s_vertical;

void Register(ClassOf<GridGroup>& c)
{
    c.Inherits<LayoutGroup>();
    c.Field("cell", &GridGroup::m_cell);
    c.Field("spacing", &GridGroup::m_spacing);
    c.Field("columns", &GridGroup::m_columns);
    c.Field("rows", &GridGroup::m_rows);
}
static const Registered<GridGroup> s_grid;

} // namespace engine
