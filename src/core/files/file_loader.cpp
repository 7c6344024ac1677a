#include "core/files/file_loader.h"

#include "core/files/encrypt_helper.h"
#include "engine/app/log.h"
#include "engine/app/replace_file.h"

#include <bit>
#include <cstdio>

#include <iconv.h>

namespace BaseCore {

namespace {

using engine::log::Error;

// None when the bytes are no GBK either.
std::optional<std::string> FromGBK(std::string bytes)
{
    const std::unique_ptr<void, int (*)(iconv_t)> converter(iconv_open("UTF-8", "GB18030"), iconv_close);
    std::string text(bytes.size() * 2, '\0'); // two bytes become three at most
    char* from = bytes.data();
    char* to = text.data();
    size_t left = bytes.size();
    size_t room = text.size();
    if (iconv(converter.get(), &from, &left, &to, &room) == size_t(-1))
        return std::nullopt;
    text.resize(text.size() - room);
    return text;
}

} // namespace

bool CFileLoader::LoadFile(const std::filesystem::path& szFileName, std::string_view EncryptKey)
{
    std::optional<std::string> bytes = engine::ReadBytes(szFileName);
    if (!bytes) {
        Error("CFileLoader LoadFile error : can't read {}", szFileName.string());
        return false;
    }
    if (CEncryptHelper::IsEncrypt(*bytes) && EncryptKey.empty()) {
        Error("CFileLoader LoadFile error : no key for {}", szFileName.string());
        return false;
    }
    m_byStream = CEncryptHelper::Decode(std::move(*bytes), EncryptKey);
    return true;
}

bool CFileLoader::WriteFile(const std::filesystem::path& szFileName, bool bEncryp, std::string_view EncryptKey)
{
    const std::string& bytes = bEncryp ? CEncryptHelper::Encrypt(m_byStream, EncryptKey) : m_byStream;
    std::FILE* file = std::fopen(szFileName.c_str(), "wbx");
    const bool written = file && std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
    if ((file && std::fclose(file) != 0) || !written) {
        Error("CFileLoader WriteFile error : can't write {}", szFileName.string());
        return false;
    }
    return true;
}

bool CTextLoader::LoadFile(const std::filesystem::path& szFileName, std::string_view EncryptKey)
{
    if (!CFileLoader::LoadFile(szFileName, EncryptKey))
        return false;
    const auto isUTF8 = IsUTF8Bytes(m_byStream);
    const auto text = !isUTF8 ? std::nullopt : *isUTF8 ? std::optional(m_byStream) : FromGBK(m_byStream);
    if (!text) {
        Error("CTextLoader LoadFile error : 非预期的byte格式 {}", szFileName.string());
        return false;
    }
    m_szContent = *text;
    return true;
}

std::optional<bool> CTextLoader::IsUTF8Bytes(std::string_view data)
{
    int expected = 1; // bytes of the character in hand that are still to come, this one included
    for (const char c : data) {
        const auto byte = uint8_t(c);
        const int ones = std::countl_one(byte);
        if (expected > 1 ? ones != 1 : ones == 1 || ones > 6)
            return false;
        expected = expected > 1 ? expected - 1 : std::max(ones, 1);
    }
    if (expected > 1)
        return std::nullopt;
    return true;
}

} // namespace BaseCore
