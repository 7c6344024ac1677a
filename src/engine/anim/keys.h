#pragma once

#include "engine/tween/ease.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The values that something has at certain moments of a clip, up to five numbers each, and how it gets from one to the
// next. In text, the moment comes first and the easing of the way to it last: "0 1 | 0.3 0 out-quad | 0.5 0.2 soft".
class Keys {
public:
    using Numbers = std::array<float, 5>;
    struct Key {
        float time = 0;
        Numbers numbers{};
        Ease ease = Ease::Linear;
    };
    static constexpr const char* WRITTEN = "moments in order, each with its numbers and an easing, between \"|\"";

    Keys() = default;
    explicit Keys(std::vector<Key> keys) : m_keys(std::move(keys)) {}

    // Before the first moment and after the last one nothing changes.
    Numbers At(float time) const;
    std::string Text() const;

private:
    std::vector<Key> m_keys{1};
};
bool ReadValue(std::string_view text, Keys& value);

} // namespace engine
