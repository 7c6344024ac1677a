#pragma once

#include <fmt/format.h>

#include <concepts>
#include <cstdint>
#include <limits>
#include <string>
#include <type_traits>

namespace BaseCore {

// A number that never stands plainly in memory: it is kept with an offset that is drawn anew at every store, so that a
// search through the game's memory doesn't find it. It reads and calculates like a plain number, but that dividing by 0
// gives 0 and a whole number that grows too large wraps.
template <class T>
class CProtectedValue {
    static constexpr bool WHOLE = std::is_integral_v<T>;
    using Wide = std::conditional_t<WHOLE, int64_t, T>; // holds every result before it wraps

    // Its operators are for two of its kind, or one and an int. Whatever else it meets sees the plain number that it is,
    // and so do comparisons.
    template <class A, class B>
    static constexpr bool OPERANDS =
        std::same_as<A, CProtectedValue> ? std::same_as<B, CProtectedValue> || std::same_as<B, int32_t>
                                         : std::same_as<A, int32_t>&& std::same_as<B, CProtectedValue>;

public:
    static constexpr T MIN_VALUE = WHOLE ? std::numeric_limits<T>::min() : T(-999999);
    static constexpr T MAX_VALUE = WHOLE ? std::numeric_limits<T>::max() : T(999999);

    CProtectedValue() : CProtectedValue(0) {}
    template <class Number>
        requires std::is_arithmetic_v<Number>
    explicit(!std::same_as<Number, int32_t>) CProtectedValue(Number nNum) { Store(T(nNum)); }

    // A value that has left the limits stays what it is.
    void SetNum(T nNum)
    {
        const T nCurrent = GetNum();
        Store(nCurrent >= MIN_VALUE && nCurrent <= MAX_VALUE ? nNum : nCurrent);
    }
    T GetNum() const { return T(Wide(m_nNum) - Wide(m_nEncryptOffset)); }
    operator T() const { return GetNum(); }
    std::string ToString() const { return fmt::format("{}", GetNum()); }

    CProtectedValue& operator+=(T nNum) { return *this = *this + CProtectedValue(nNum); }
    CProtectedValue& operator-=(T nNum) { return *this = *this - CProtectedValue(nNum); }

    template <class A, class B>
        requires OPERANDS<A, B>
    friend CProtectedValue operator+(const A& a, const B& b) { return CProtectedValue(Wide(a) + Wide(b)); }
    template <class A, class B>
        requires OPERANDS<A, B>
    friend CProtectedValue operator-(const A& a, const B& b) { return CProtectedValue(Wide(a) - Wide(b)); }
    template <class A, class B>
        requires OPERANDS<A, B>
    friend CProtectedValue operator*(const A& a, const B& b) { return CProtectedValue(Wide(a) * Wide(b)); }
    template <class A, class B>
        requires OPERANDS<A, B>
    friend CProtectedValue operator/(const A& a, const B& b)
    {
        return CProtectedValue(Wide(b) == 0 ? Wide(0) : Wide(a) / Wide(b));
    }

private:
    // Its own numbers: who looks at a bar must not change what the next chest holds.
    static int32_t NewOffset()
    {
        static uint32_t nLast = uint32_t(reinterpret_cast<uintptr_t>(&nLast)); // another one in every run
        nLast = nLast * 1664525 + 1013904223;
        return int32_t(nLast >> 16) % 998 + 2;
    }
    void Store(T nNum)
    {
        m_nEncryptOffset = NewOffset();
        m_nNum = T(Wide(nNum) + Wide(m_nEncryptOffset));
    }

    T m_nNum;
    int32_t m_nEncryptOffset;
};

} // namespace BaseCore

using inte = BaseCore::CProtectedValue<int32_t>;
using floate = BaseCore::CProtectedValue<float>;
