#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace BaseCore {

// Reads and writes whole files, scrambled or plain. A file that can't be had is told in the log and answered with false.
class CFileLoader {
public:
    virtual ~CFileLoader() = default;

    virtual bool LoadFile(const std::filesystem::path& szFileName, std::string_view EncryptKey = {});
    // Makes a new file and never touches one that is there.
    virtual bool WriteFile(const std::filesystem::path& szFileName, bool bEncryp = false,
                           std::string_view EncryptKey = {});

    void SetStream(std::string byStream) { m_byStream = std::move(byStream); }
    const std::string& GetStream() const { return m_byStream; }

protected:
    std::string m_byStream;
};

// Reads a text in UTF-8 or, as spreadsheets on Chinese desktops write it, in GBK.
class CTextLoader : public CFileLoader {
public:
    bool LoadFile(const std::filesystem::path& szFileName, std::string_view EncryptKey = {}) override;

    void SetContent(std::string szContent) { SetStream(szContent), m_szContent = std::move(szContent); }
    const std::string& GetContent() const { return m_szContent; }
    // None when the text ends inside a character.
    static std::optional<bool> IsUTF8Bytes(std::string_view data);

private:
    std::string m_szContent;
};

} // namespace BaseCore
