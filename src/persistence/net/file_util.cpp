#include "persistence/net/file_util.h"

#include "persistence/net/stream_util.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace {

// None when the file can't be read.
std::optional<Server::Bytes> Read(const std::string& szFileName)
{
    std::ifstream file(szFileName, std::ios::binary);
    Server::Bytes bytes{std::istreambuf_iterator<char>(file), {}};
    return file.is_open() && !file.bad() ? std::optional(std::move(bytes)) : std::nullopt;
}

bool WriteFlushed(const std::string& szFileName, Server::ByteSpan bytes)
{
    const int file = open(szFileName.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0)
        return false;
    while (!bytes.empty()) {
        const auto written = write(file, bytes.data(), bytes.size());
        if (written <= 0)
            break;
        bytes = bytes.subspan(size_t(written));
    }
    const bool bFlushed = bytes.empty() && fsync(file) == 0;
    return close(file) == 0 && bFlushed;
}

} // namespace

Server::Bytes CFileUtil::File2Bytes(const std::string& szFileName)
{
    return Read(szFileName).value_or(Server::Bytes{});
}

bool CFileUtil::Bytes2File(const std::string& szFileName, Server::ByteSpan bytes)
{
    const auto szNew = szFileName + ".new";
    std::error_code error;
    if (WriteFlushed(szNew, bytes))
        std::filesystem::rename(szNew, szFileName, error);
    else
        error = std::make_error_code(std::errc::io_error);
    if (!error)
        return true;
    std::filesystem::remove(szNew, error);
    return false;
}

std::string CFileUtil::GetMD5HashFromFile(const std::string& szFileName)
{
    const auto bytes = Read(szFileName);
    if (!bytes)
        throw std::runtime_error("GetMD5HashFromFile() fail,error:can't read " + szFileName);
    return GetMD5HashFromBytes(*bytes);
}

std::string CFileUtil::GetMD5HashFromBytes(Server::ByteSpan bytes)
{
    return CStreamUtil::GetMD5Hash(bytes);
}
