/*
 * Turns a part of the time into a part of the way. The curves describe only the "in" form; Eased()
 * gets "out" and "in-out" from them by mirroring. Linear, Soft and Jump are answered before that,
 * since they have no such forms. The rest is arithmetic on the order of the enumeration, so a new
 * curve needs its three entries there, side by side, and its place in CURVES.
 */
#include "engine/tween/ease.h"

#include <numbers>

namespace engine {

namespace {

using Curve = float (*)(float);

float Sine(float t)
{
    return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
}

float Quad(float t)
{
    return t * t;
}

float Cubic(float t)
{
    return t * t * t;
}

float Quart(float t)
{
    return t * t * t * t;
}

float Back(float t)
{
    constexpr float OVERSHOOT = 1.70158f; // a tenth of the way
    // Negative until the bracket turns: at 0.5 it gives 0.25 * (1.35 - 1.70), about -0.09, so the
    // result can leave the range from 0 to 1.
    return t * t * ((OVERSHOOT + 1) * t - OVERSHOOT);
}

float Bounce(float t)
{
    // Four parabolas of falling height, told backwards: the last and highest is the fall itself.
    const float left = 1 - t;
    // The first piece that ends beyond `left` counts, so they must stay in rising order. The
    // fourth, below, takes the rest.
    for (const auto [until, middle, height] :
         {std::array{1 / 2.75f, 0.0f, 0.0f}, std::array{2 / 2.75f, 1.5f / 2.75f, 0.75f},
          std::array{2.5f / 2.75f, 2.25f / 2.75f, 0.9375f}}) {
        if (left < until)
            return 1 - (7.5625f * (left - middle) * (left - middle) + height);
    }
    const float last = left - 2.625f / 2.75f;
    return 1 - (7.5625f * last * last + 0.984375f);
}

constexpr Curve CURVES[] = {Sine, Quad, Cubic, Quart, Back, Bounce}; // in the order of the enumeration, three ways each

} // namespace

std::vector<std::pair<std::string_view, Ease>> Words(Ease)
{
    return {{"linear", Ease::Linear},
            {"soft", Ease::Soft},
            {"jump", Ease::Jump},
            {"in-sine", Ease::InSine},
            {"out-sine", Ease::OutSine},
            {"in-out-sine", Ease::InOutSine},
            {"in-quad", Ease::InQuad},
            {"out-quad", Ease::OutQuad},
            {"in-out-quad", Ease::InOutQuad},
            {"in-cubic", Ease::InCubic},
            {"out-cubic", Ease::OutCubic},
            {"in-out-cubic", Ease::InOutCubic},
            {"in-quart", Ease::InQuart},
            {"out-quart", Ease::OutQuart},
            {"in-out-quart", Ease::InOutQuart},
            {"in-back", Ease::InBack},
            {"out-back", Ease::OutBack},
            {"in-out-back", Ease::InOutBack},
            {"in-bounce", Ease::InBounce},
            {"out-bounce", Ease::OutBounce},
            {"in-out-bounce", Ease::InOutBounce}};
}

float Eased(Ease ease, float time)
{
    switch (ease) {
    case Ease::Linear: return time;
    case Ease::Soft: return time * time * (3 - 2 * time);
    case Ease::Jump: return time < 1 ? 0 : 1;
    default: break;
    }
    // OutCubic, for example, gives 7: 7 / 3 picks Cubic and 7 % 3 picks the second way, "out".
    const int index = int(ease) - int(Ease::InSine);
    const Curve in = CURVES[index / 3];
    switch (index % 3) {
    case 0: return in(time);
    case 1: return 1 - in(1 - time);
    // Each half runs the curve at double speed over half the way: InOutQuad gives 0.125 at 0.25
    // and 0.875 at 0.75.
    default: return time < 0.5f ? in(2 * time) / 2 : 1 - in(2 - 2 * time) / 2;
    }
}

} // namespace engine
