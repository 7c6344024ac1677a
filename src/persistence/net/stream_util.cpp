#include "persistence/net/stream_util.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <stdexcept>

namespace {

constexpr char32_t Broken = 0xFFFD;

// The next character of a UTF-8 text; a byte that belongs to none counts as a broken one.
char32_t TakeCharacter(std::string_view& szText)
{
    const auto first = uint8_t(szText[0]);
    const size_t size = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    char32_t character = size == 1 ? first : first & (0x7F >> size);
    for (size_t i = 1; i < size; ++i) {
        if (i >= szText.size() || uint8_t(szText[i]) >> 6 != 2) {
            szText.remove_prefix(i);
            return Broken;
        }
        character = character << 6 | (szText[i] & 0x3F);
    }
    static constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    szText.remove_prefix(std::max<size_t>(size, 1));
    const bool isHalf = character >= 0xD800 && character < 0xE000;
    return size == 0 || character < smallest[size] || character > 0x10FFFF || isHalf ? Broken : character;
}

void AppendUtf8(std::string& szText, char32_t character)
{
    if (character < 0x80) {
        szText += char(character);
        return;
    }
    const int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    szText += char(0xFF00 >> (more + 1) | character >> (6 * more));
    for (int i = more - 1; i >= 0; --i)
        szText += char(0x80 | (character >> (6 * i) & 0x3F));
}

} // namespace

namespace Server::detail {

void PutText(std::span<uint8_t> field, std::string_view szText)
{
    const size_t room = field.size() / 2 - 1; // the last unit stays zero
    size_t used = 0;
    const auto put = [&](char32_t unit) {
        field[used * 2] = uint8_t(unit);
        field[used * 2 + 1] = uint8_t(unit >> 8);
        ++used;
    };
    while (!szText.empty()) {
        const auto character = TakeCharacter(szText);
        if (used + (character > 0xFFFF ? 2 : 1) > room)
            return;
        if (character > 0xFFFF) {
            put(0xD800 + ((character - 0x10000) >> 10));
            put(0xDC00 + (character & 0x3FF));
        } else {
            put(character);
        }
    }
}

std::string GetText(ByteSpan field)
{
    std::string szText;
    const auto unit = [&](size_t at) -> char32_t { return at + 1 < field.size() ? field[at] | field[at + 1] << 8 : 0; };
    for (size_t at = 0; unit(at) != 0; at += 2) {
        auto character = unit(at);
        const auto next = unit(at + 2);
        if (character >> 10 == 0x36 && next >> 10 == 0x37) {
            character = 0x10000 + ((character & 0x3FF) << 10 | (next & 0x3FF));
            at += 2;
        } else if (character >> 11 == 0x1B) {
            character = Broken;
        }
        AppendUtf8(szText, character);
    }
    return szText;
}

} // namespace Server::detail

std::string CStreamUtil::GetMD5Hash(ByteSpan bytes)
{
    uint8_t hash[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), hash, &size, EVP_md5(), nullptr) != 1)
        throw std::runtime_error("GetMD5Hash() fail,error:no MD5 on this system");
    return fmt::format("{:02x}", fmt::join(hash, hash + size, ""));
}

bool CStreamWritter::Push(Server::ByteSpan bytes)
{
    if (bytes.size() > m_nCapacity - m_buffer.size())
        return false;
    m_buffer.insert(m_buffer.end(), bytes.begin(), bytes.end());
    return true;
}
