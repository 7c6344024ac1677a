#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

// What an object is called. It is kept once for all who have it, until the last of them is gone, so that names are
// compared by address.
class SharedName {
public:
    SharedName();
    explicit SharedName(std::string_view text);
    SharedName(const SharedName& other) : m_kept(other.m_kept) { ++m_kept->second; }
    SharedName& operator=(SharedName other)
    {
        std::swap(m_kept, other.m_kept);
        return *this;
    }
    ~SharedName()
    {
        if (--m_kept->second == 0)
            Forget();
    }

    const std::string& Text() const { return m_kept->first; }
    bool operator==(const SharedName&) const = default;

private:
    using Kept = std::pair<const std::string, uint32_t>; // and how many have it

    void Forget();

    Kept* m_kept;
};

} // namespace engine
