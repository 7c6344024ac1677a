#pragma once

#include "engine/ui/part.h"

namespace engine {

// Whatever is seen of the interface.
class Graphic : public InterfacePart {
public:
    // Whether pointers hit it.
    bool TakesHits() const { return m_takesHits; }
    void SetTakesHits(bool takes) { m_takesHits = takes; }

    void Show(const Showing& showing, std::vector<Shown>& shown) override { shown.push_back({this, showing}); }

protected:
    bool m_takesHits = true;
};

} // namespace engine
