/*
 * Hands out slots whose generation numbers tell whether a tracked thing still lives. Creation
 * takes a slot and makes its number odd; dropping makes it even and frees the slot for the next
 * one, so a Ref with the older number stops matching.
 */
#include "engine/object/callback.h"

#include <vector>

namespace engine {

namespace {

struct SlotTable {
    std::vector<uint32_t> generations{0};
    std::vector<uint32_t> free;
};

// Never destroyed, because things of static life may outlast it.
SlotTable& Slots()
{
    static SlotTable& slots = *std::make_unique<SlotTable>().release();
    return slots;
}

} // namespace

Tracked::Tracked()
{
    SlotTable& slots = Slots();
    if (slots.free.empty()) {
        m_slot = uint32_t(slots.generations.size());
        slots.generations.push_back(0);
        // Growth may move the numbers, and IsAlive reads them through this bare pointer.
        detail::s_generations = slots.generations.data();
    } else {
        m_slot = slots.free.back();
        slots.free.pop_back();
    }
    m_generation = ++slots.generations[m_slot];
}

Tracked::~Tracked()
{
    DropRefs();
}

void Tracked::DropRefs()
{
    if (IsGone())
        return;
    SlotTable& slots = Slots();
    ++slots.generations[m_slot];
    slots.free.push_back(m_slot);
}

void Token::End()
{
    if (Tracked* subscription = m_subscription.Get())
        subscription->DropRefs();
}

} // namespace engine
