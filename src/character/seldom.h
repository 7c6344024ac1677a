#pragma once

#include "engine/app/time.h"

#include <cmath>

// Lets something happen again only after a while.
class Seldom {
public:
    explicit Seldom(float fSeconds) : m_fSeconds(fSeconds) {}
    bool IsDue()
    {
        if (std::abs(engine::time::Now() - m_fLast) < m_fSeconds)
            return false;
        m_fLast = engine::time::Now();
        return true;
    }

private:
    const float m_fSeconds;
    double m_fLast = -INFINITY;
};
