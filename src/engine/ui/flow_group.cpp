#include "engine/object/register.h"
#include "engine/ui/layout.h"

namespace engine {

// One child after the other, each as wide as it wants to be, in as many rows as that takes. The last one of a row has the rest of it.
class FlowGroup : public LayoutGroup {
public:
    void Measure(int axis, Wanted& wanted) override
    {
        if (axis == 1) {
            const float height = StackRows() + PaddingOf(1);
            return wanted.Cover({height, height});
        }
        CollectMembers();
        float least = 0, all = -m_spacing.x;
        for (const Rect* member : m_members) {
            least = std::max(least, member->Wants(0).least);
            all += member->Wants(0).preferred + m_spacing.x;
        }
        wanted.Cover({least + PaddingOf(0), std::max(all, 0.0f) + PaddingOf(0)});
    }
    void Arrange(int axis) override
    {
        if (axis == 0)
            FillRows();
        const float edge = Begin(axis, Inner(axis));
        for (size_t i = 0; i < m_members.size(); ++i) {
            const Place& place = m_places[i];
            if (axis == 0)
                m_members[i]->SetAlong(0, edge + place.left, place.width);
            else
                m_members[i]->SetAlong(1, edge + place.top, HeightOf(*m_members[i]));
        }
    }

private:
    friend void Register(ClassOf<FlowGroup>& c)
    {
        c.Inherits<LayoutGroup>();
        c.Field("spacing", &FlowGroup::m_spacing);
    }

    struct Place {
        float left = 0; // from the padding, as all of these
        float width = 0;
        float top = 0;
    };

    // A child that fits itself has the size that it is going to take.
    static float HeightOf(const Rect& child) { return child.Wants(1).fits ? child.Wants(1).preferred : child.Size().y; }

    void FillRows()
    {
        const float room = Inner(0);
        float end = 0;
        m_places.clear();
        for (const Rect* member : m_members) {
            const float width = std::min(member->Wants(0).preferred, room);
            if (end + width > room) {
                m_places.back().width = room - m_places.back().left;
                end = 0;
            }
            m_places.push_back({end, width});
            end += width + m_spacing.x;
        }
        if (!m_places.empty())
            m_places.back().width = room - m_places.back().left;
    }
    // Answers how high they are.
    float StackRows()
    {
        float top = 0, height = 0;
        for (size_t i = 0; i < m_places.size(); ++i) {
            if (i > 0 && m_places[i].left == 0)
                top += std::exchange(height, 0.0f) + m_spacing.y;
            m_places[i].top = top;
            height = std::max(height, HeightOf(*m_members[i]));
        }
        return top + height;
    }

    glm::vec2 m_spacing{0, 0};
    std::vector<Place> m_places; // of the members
};
static const Registered<FlowGroup> s_flow;

} // namespace engine
