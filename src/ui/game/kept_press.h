#pragma once

#include "engine/object/running.h"

#include <functional>

// A press that comes a moment too early, in the middle of a blow, is kept until it can count. Not for long: nobody expects it any
// more then. The last press takes the place of the one before.
//
//   m_press.Do([this] { return TakeUp(nWeapon); }); // whether it counted
class CKeptPress : public engine::Tracked {
public:
    void Do(std::function<bool()> act);

private:
    void Try();

    std::function<bool()> m_act;
    double m_fPressed = 0;
    engine::Token m_frame;
};
