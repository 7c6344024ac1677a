#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A short text that nobody could replace: who loses it loses an account, or the saves. It lies there twice, each time with
// a checksum, and one whole copy is enough. While one of these lives, other games that want the same folder's texts wait.
class KeptText {
public:
    explicit KeptText(std::filesystem::path path);
    ~KeptText();
    KeptText(const KeptText&) = delete;
    KeptText& operator=(const KeptText&) = delete;

    // None when there is none, or when neither copy is whole. What is damaged is set aside for whoever can still read it.
    const std::optional<std::string>& Get() const { return m_text; }
    // False when it lies there, but can't be opened for now. Then it stays as it is, and nothing can be set.
    bool IsReadable() const { return m_isReadable; }
    // False when it isn't on the disk twice now.
    bool Set(std::string_view text);

private:
    struct Copy {
        std::optional<std::string> text = {};
        bool isLocked = false; // there, but it can't be opened
    };
    static Copy Read(const std::filesystem::path& file);

    const std::filesystem::path m_path;
    const std::filesystem::path m_copy;
    int m_folder;
    std::optional<std::string> m_text;
    bool m_isReadable = true;
};

} // namespace engine
