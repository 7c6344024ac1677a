#include "engine/object/callback.h"

#include <vector>

namespace engine {

namespace {

// A slot's generation is odd while something lives in it. Slot 0 belongs to empty Refs and never lives.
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

bool detail::IsAlive(uint32_t slot, uint32_t generation)
{
    return (generation & 1) && Slots().generations[slot] == generation;
}

Tracked::Tracked()
{
    SlotTable& slots = Slots();
    if (slots.free.empty()) {
        m_slot = uint32_t(slots.generations.size());
        slots.generations.push_back(0);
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

bool Tracked::IsGone() const
{
    return !detail::IsAlive(m_slot, m_generation);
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
