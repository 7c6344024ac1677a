#pragma once

#include "engine/ui/part.h"

// Keeps a label as wide as its text, but never wider than it was drawn.
class CTextAdjustWidth : public engine::InterfacePart {
public:
    void Correct(int nAxis, engine::Wanted& wanted) override;

private:
    float m_fLimitWidth = 0; // known from the first layout on
};
