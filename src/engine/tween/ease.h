#pragma once

#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// How a motion spreads over its time: "in" begins gently, "out" ends gently. Back overshoots, Bounce hits the ground.
enum class Ease {
    Linear,
    Soft, // at both ends
    Jump, // stays, and is there at the end
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
};
std::vector<std::pair<std::string_view, Ease>> Words(Ease);

// How much of the way is done after a part of the time: 0 at 0, 1 at 1.
float Eased(Ease ease, float time);

} // namespace engine
