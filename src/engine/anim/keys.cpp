#include "engine/anim/keys.h"

#include "engine/object/register.h"

#include <sstream>

namespace engine {

Keys::Numbers Keys::At(float time) const
{
    size_t next = 0;
    while (next < m_keys.size() && m_keys[next].time <= time)
        ++next;
    if (next == 0 || next == m_keys.size())
        return m_keys[next == 0 ? 0 : next - 1].numbers;

    const Key& from = m_keys[next - 1];
    const Key& to = m_keys[next];
    const float part = Eased(to.ease, (time - from.time) / (to.time - from.time));
    Numbers numbers;
    for (size_t i = 0; i < numbers.size(); ++i)
        numbers[i] = from.numbers[i] + (to.numbers[i] - from.numbers[i]) * part;
    return numbers;
}

std::string Keys::Text() const
{
    std::string text;
    for (const Key& key : m_keys) {
        text += fmt::format("{}{} {}", text.empty() ? "" : " | ", key.time, fmt::join(key.numbers, " "));
        for (const auto& [word, ease] : Words(Ease())) {
            if (ease == key.ease && ease != Ease::Linear)
                text += fmt::format(" {}", word);
        }
    }
    return text;
}

bool ReadValue(std::string_view text, Keys& value)
{
    static const auto easings = Words(Ease());
    std::vector<Keys::Key> keys;
    std::istringstream all{std::string(text)};
    for (std::string one; std::getline(all, one, '|');) {
        std::istringstream words(one);
        Keys::Key key;
        size_t count = 0; // the moment is the first
        for (std::string word; words >> word; ++count) {
            const auto known =
                std::find_if(easings.begin(), easings.end(), [&](const auto& ease) { return ease.first == word; });
            if (known != easings.end())
                key.ease = known->second;
            else if (count > key.numbers.size() ||
                     !ReadValue(std::string_view(word), count == 0 ? key.time : key.numbers[count - 1]))
                return false;
        }
        if (count == 0 || (!keys.empty() && key.time <= keys.back().time))
            return false;
        keys.push_back(key);
    }
    if (keys.empty())
        return false;
    value = Keys(std::move(keys));
    return true;
}

} // namespace engine
