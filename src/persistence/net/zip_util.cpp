#include "persistence/net/zip_util.h"

#include "persistence/net/file_util.h"

#include <zip.h>

#include <ctime>
#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

constexpr uint64_t MaxUnpackedSize = 64 << 20;

struct Discard {
    void operator()(zip_t* archive) const { zip_discard(archive); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};
using Archive = std::unique_ptr<zip_t, Discard>;

[[noreturn]] void Fail(zip_t* archive)
{
    throw std::runtime_error(zip_strerror(archive));
}

[[noreturn]] void Fail(zip_error_t& error)
{
    const std::string szReason = zip_error_strerror(&error);
    zip_error_fini(&error);
    throw std::runtime_error(szReason);
}

std::string Trimmed(const std::string& szText)
{
    const char* blanks = " \t\r\n\v\f";
    const auto first = szText.find_first_not_of(blanks);
    return first == std::string::npos ? "" : szText.substr(first, szText.find_last_not_of(blanks) - first + 1);
}

// The file is read when the archive is closed. Its own time stays: the password is checked by that, and fails with another.
void AddEntry(zip_t* archive, const std::string& szFile, const std::string& szPassword)
{
    zip_source_t* source = zip_source_file(archive, szFile.c_str(), 0, 0);
    const auto szName = fs::path(szFile).filename().string();
    const auto index = zip_file_add(archive, szName.c_str(), source, ZIP_FL_OVERWRITE | ZIP_FL_ENC_UTF_8);
    if (index < 0) {
        zip_source_free(source);
        Fail(archive);
    }
    zip_set_file_compression(archive, zip_uint64_t(index), ZIP_CM_DEFLATE, 6);
    if (!szPassword.empty() &&
        zip_file_set_encryption(archive, zip_uint64_t(index), ZIP_EM_TRAD_PKWARE, szPassword.c_str()) != 0)
        Fail(archive);
}

Archive OpenForReading(Server::ByteSpan bytes, const std::string& szPassword)
{
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
    Archive archive(source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr);
    if (!archive) {
        zip_source_free(source);
        Fail(error);
    }
    if (!szPassword.empty())
        zip_set_default_password(archive.get(), szPassword.c_str());
    return archive;
}

// Reads no more than the limit, whatever length the archive states.
Server::Bytes ReadEntry(zip_t* archive, zip_uint64_t index, uint64_t nLimit)
{
    std::unique_ptr<zip_file_t, Discard> file(zip_fopen_index(archive, index, 0));
    if (!file)
        Fail(archive);
    Server::Bytes bytes;
    std::array<uint8_t, 1 << 16> part;
    while (const auto size = zip_fread(file.get(), part.data(), part.size())) {
        if (size < 0)
            throw std::runtime_error(zip_file_strerror(file.get()));
        if (bytes.size() + uint64_t(size) > nLimit)
            throw std::runtime_error("the archive unpacks to too much");
        bytes.insert(bytes.end(), part.begin(), part.begin() + size);
    }
    return bytes;
}

std::string FileNameOf(std::string_view szEntry)
{
    const auto name = szEntry.substr(szEntry.find_last_of("/\\") + 1);
    return std::string(name == "." || name == ".." ? "" : name);
}

} // namespace

void CZipUtil::Zip(const std::vector<std::string>& files, const std::string& szZipedFileName,
                   const std::string& szPassword)
{
    std::vector<std::string> found;
    std::copy_if(files.begin(), files.end(), std::back_inserter(found),
                 [](const std::string& szFile) { return fs::is_regular_file(szFile); });
    if (found.empty())
        throw std::runtime_error("未找到指定打包的文件");

    int code = 0;
    Archive archive(zip_open(szZipedFileName.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code));
    if (!archive) {
        zip_error_t error;
        zip_error_init_with_code(&error, code);
        Fail(error);
    }
    for (const auto& szFile : found)
        AddEntry(archive.get(), szFile, Trimmed(szPassword));
    if (zip_close(archive.get()) != 0)
        Fail(archive.get());
    archive.release();
}

void CZipUtil::UnZip(Server::ByteSpan bytes, const std::string& szTargetDirectory, const std::string& szPassword,
                     bool bOverWrite)
{
    fs::create_directories(szTargetDirectory);
    const auto archive = OpenForReading(bytes, szPassword);
    uint64_t nLeft = MaxUnpackedSize;
    const auto nCount = zip_get_num_entries(archive.get(), 0);
    for (zip_int64_t i = 0; i < nCount; ++i) {
        const char* szEntry = zip_get_name(archive.get(), zip_uint64_t(i), 0);
        const auto szName = FileNameOf(szEntry ? szEntry : "");
        const auto szPath = szTargetDirectory + szName;
        if (szName.empty() || (!bOverWrite && fs::exists(szPath)))
            continue;
        const auto content = ReadEntry(archive.get(), zip_uint64_t(i), nLeft);
        nLeft -= content.size();
        if (!CFileUtil::Bytes2File(szPath, content))
            throw std::runtime_error("can't write " + szPath);
    }
}

Server::Bytes CZipUtil::UnZipOnly(Server::ByteSpan bytes, const std::string& szName, const std::string& szPassword)
{
    const auto archive = OpenForReading(bytes, szPassword);
    for (auto i = zip_get_num_entries(archive.get(), 0); i-- > 0;) { // of two, the later one counts
        const char* szEntry = zip_get_name(archive.get(), zip_uint64_t(i), 0);
        if (szEntry && FileNameOf(szEntry) == szName)
            return ReadEntry(archive.get(), zip_uint64_t(i), MaxUnpackedSize);
    }
    throw std::runtime_error("the archive has no " + szName);
}
