#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

// How a record of the server protocol lies in its bytes. Every record lists its fields in a table:
//
//   struct sNetwork_RequestDeleteDB_Req {
//       using R = sNetwork_RequestDeleteDB_Req;
//       int64_t nUserID = 0;
//       std::string szSignMD5;
//       static constexpr sField<R> Fields[] = {{0, &R::nUserID}, {8, &R::szSignMD5, 64, eFieldRole::Signature}};
//   };
//
// A field begins where the one before it ends; the compiler checks the offsets. Numbers are little-endian, a bool takes
// four bytes, a text a fixed number of UTF-16 units. A record that extends another one names it as its `Base`.
namespace Server {

using Bytes = std::vector<uint8_t>;
using ByteSpan = std::span<const uint8_t>;

enum class eFieldRole {
    Signed,               // its text is part of the record's signature, where the record has one
    Signature,            // of all other fields
    SignatureWithTrailing // of all other fields and of the bytes that follow the record
};

template <class Record>
struct sField {
    using Member = std::variant<uint8_t Record::*, uint32_t Record::*, int32_t Record::*, uint64_t Record::*,
                                int64_t Record::*, float Record::*, bool Record::*, std::string Record::*>;

    uint32_t nOffset;
    Member pMember;
    uint32_t nUnits = 0; // length of a text
    eFieldRole eRole = eFieldRole::Signed;

    constexpr size_t Size() const
    {
        return std::visit(
            [&]<class T>(T Record::*) -> size_t {
                if constexpr (std::is_same_v<T, std::string>)
                    return nUnits * 2;
                else if constexpr (std::is_same_v<T, bool>)
                    return 4;
                else
                    return sizeof(T);
            },
            pMember);
    }
};

namespace detail {

template <class Record>
constexpr size_t BaseSize();

template <class Record>
constexpr size_t SizeOf()
{
    size_t end = BaseSize<Record>();
    for (const auto& field : Record::Fields) {
        if (field.nOffset != end)
            return 0;
        end += field.Size();
    }
    return end;
}

template <class Record>
constexpr size_t BaseSize()
{
    if constexpr (requires { typename Record::Base; })
        return SizeOf<typename Record::Base>();
    else
        return 0;
}

void PutText(std::span<uint8_t> field, std::string_view szText);
std::string GetText(ByteSpan field);

template <class T>
void Put(std::span<uint8_t> field, const T& value)
{
    if constexpr (std::is_same_v<T, std::string>) {
        PutText(field, value);
    } else if constexpr (std::is_same_v<T, float>) {
        Put(field, std::bit_cast<uint32_t>(value));
    } else {
        for (size_t i = 0; i < sizeof(T); ++i)
            field[i] = uint8_t(uint64_t(value) >> (8 * i));
    }
}

template <class T>
void Get(ByteSpan field, T& value)
{
    if constexpr (std::is_same_v<T, std::string>) {
        value = GetText(field);
    } else {
        uint64_t number = 0;
        for (size_t i = 0; i < field.size(); ++i)
            number |= uint64_t(field[i]) << (8 * i);
        if constexpr (std::is_same_v<T, float>)
            value = std::bit_cast<float>(uint32_t(number));
        else
            value = T(number);
    }
}

} // namespace detail

// The number of bytes of a record.
template <class Record>
inline constexpr size_t RecordSize = [] {
    constexpr size_t size = detail::SizeOf<Record>();
    static_assert(size > 0, "a field doesn't begin where the one before it ends");
    return size;
}();

// Calls visit(field, value) for every field in order, those of the base first.
template <class Record, class Visitor>
void VisitFields(Record& record, Visitor&& visit)
{
    using Plain = std::remove_const_t<Record>;
    if constexpr (requires { typename Plain::Base; }) {
        using Base = std::conditional_t<std::is_const_v<Record>, const typename Plain::Base, typename Plain::Base>;
        VisitFields<Base>(record, visit);
    }
    for (const auto& field : Plain::Fields)
        std::visit([&](auto member) { visit(field, record.*member); }, field.pMember);
}

} // namespace Server
