#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Scrambles bytes with a repeating key and marks them as scrambled. This is a form of files, not a protection. Both ways
// may be asked for without looking first: scrambled bytes aren't scrambled twice, plain ones are given back as they are.
class CEncryptHelper {
public:
    static constexpr std::string_view ENCRYPT_HEAD = "%$@3^";

    static bool IsEncrypt(std::string_view byStream) { return byStream.starts_with(ENCRYPT_HEAD); }
    // Both throw std::invalid_argument when the bytes need a key and there is none.
    static std::string Encrypt(std::string byStream, std::string_view EncryptKey);
    static std::string Decode(std::string byStream, std::string_view EncryptKey);
    // The same for a piece out of the middle: it stands so far behind the mark.
    static void DecodePart(std::span<char> byPart, uint64_t nFrom, std::string_view EncryptKey);
};
