#pragma once

#include "engine/ui/part.h"

#include <vector>

namespace engine {

// Gives an object and all below it their right sizes and places before it returns, also in a tree that was never active:
// preferred widths from below up, widths down, preferred heights up, heights and places down. Where nothing changed it
// costs nearly nothing. Whatever changed and wasn't asked for is laid out once a frame, if it can be seen.
//
// Objects that are switched off take no place; those of scale 0 do.
void RebuildLayout(Object& object);

// Nine places in a rectangle: 0 to 1 from the left bottom corner.
enum class Align { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
glm::vec2 PointOf(Align align);
std::vector<std::pair<std::string_view, Align>> Words(Align);

enum class Axes { None, Width, Height, Both };
std::vector<std::pair<std::string_view, Axes>> Words(Axes);

// What an object wants instead of what its other components want. Below 0: leaves it to them.
class LayoutElement : public InterfacePart {
public:
    void SetPreferredSize(glm::vec2 size);

    void Correct(int axis, Wanted& wanted) override;

private:
    friend void Register(ClassOf<LayoutElement>&);

    glm::vec2 m_least{-1, -1};
    glm::vec2 m_preferred{-1, -1};
    glm::vec2 m_flexible{-1, -1};
    bool m_ignored = false; // takes no place in its group
};

// The object takes the size that its text, picture or group wants.
class SizeFitter : public InterfacePart {
public:
    void Correct(int axis, Wanted& wanted) override;

private:
    friend void Register(ClassOf<SizeFitter>&);

    Axes m_fits = Axes::Height;
};

// What all groups have in common.
class LayoutGroup : public InterfacePart {
public:
    void SetPadding(Sides padding);

protected:
    friend void Register(ClassOf<LayoutGroup>&);

    // Finds out who takes a place; the first thing in every layout of this group. Answers how many stand as they stood.
    size_t CollectMembers();
    // Room between the paddings.
    float Inner(int axis) const;
    // From the left or the top edge to where content of this length begins.
    float Begin(int axis, float length) const;
    float PaddingOf(int axis) const { return m_padding.least[axis] + m_padding.most[axis]; }

    std::vector<Rect*> m_members; // in order; good while a layout runs
    Sides m_padding;
    Align m_align = Align::TopLeft;
};

// One child after the other, along one axis.
class LineGroup : public LayoutGroup {
public:
    void Measure(int axis, Wanted& wanted) override;
    void Arrange(int axis) override;

protected:
    explicit LineGroup(int along) : m_along(along) {}

private:
    friend void Register(ClassOf<LineGroup>&);

    Wanted WantedBy(const Rect& child, int axis) const;
    void ArrangeAlong(int axis);
    void ArrangeAcross(int axis);

    int m_along;
    // What the last layout found out: a list that gets one more row places that row alone.
    struct Line {
        float begin = 0;
        float kept = 1;  // of what its members want beyond their least
        float share = 0; // of the room left over, for each part of flexibility
        bool operator==(const Line&) const = default;
    };
    size_t m_known = 0; // so many members are as they were then
    std::array<Wanted, 2> m_all;
    Line m_line;
    float m_end = 0;
    float m_across = -1;

    float m_spacing = 0;
    Axes m_sizes = Axes::None;   // which sizes of its children it sets, to what they want; the others stay as they are
    Axes m_expands = Axes::None; // what it sets covers all its room
};

// From left to right.
class HorizontalGroup : public LineGroup {
public:
    HorizontalGroup() : LineGroup(0) {}
    friend void Register(ClassOf<HorizontalGroup>&);
};

// From top to bottom.
class VerticalGroup : public LineGroup {
public:
    VerticalGroup() : LineGroup(1) {}
    friend void Register(ClassOf<VerticalGroup>&);
};

// Rows of cells of one size, from the left top corner. Without a number of columns there are as many as its width holds.
class GridGroup : public LayoutGroup {
public:
    void SetColumns(int columns);
    // How many columns and rows find room in so much.
    glm::ivec2 CellsIn(glm::vec2 room) const;

    void Measure(int axis, Wanted& wanted) override;
    void Arrange(int axis) override;

private:
    friend void Register(ClassOf<GridGroup>&);

    int ColumnsIn(float width) const;
    float Length(int axis, int cells) const;

    glm::vec2 m_cell{100, 100};
    glm::vec2 m_spacing{0, 0};
    int m_columns = 0;
    int m_rows = 0; // instead of columns: as many columns as that needs
};

} // namespace engine
