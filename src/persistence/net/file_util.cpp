/*
 * Reads and writes whole files through the engine's helpers and hashes their bytes. Read keeps an
 * unreadable file apart from an empty one, and its callers decide what that means.
 */
#include "persistence/net/file_util.h"

#include "engine/app/replace_file.h"
#include "persistence/net/stream_util.h"

#include <stdexcept>

namespace {

// None when the file can't be read.
std::optional<Server::Bytes> Read(const std::string& szFileName)
{
    const auto bytes = engine::ReadBytes(szFileName);
    return bytes ? std::optional<Server::Bytes>(std::in_place, bytes->begin(), bytes->end()) : std::nullopt;
}

} // namespace

Server::Bytes CFileUtil::File2Bytes(const std::string& szFileName)
{
    return Read(szFileName).value_or(Server::Bytes{});
}

bool CFileUtil::Bytes2File(const std::string& szFileName, Server::ByteSpan bytes)
{
    return engine::ReplaceFile(szFileName, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

std::string CFileUtil::GetMD5HashFromFile(const std::string& szFileName)
{
    const auto bytes = Read(szFileName);
    // Without this a missing file would get the checksum of no bytes at all, like an empty one.
    if (!bytes)
        throw std::runtime_error("GetMD5HashFromFile() fail,error:can't read " + szFileName);
    return GetMD5HashFromBytes(*bytes);
}

std::string CFileUtil::GetMD5HashFromBytes(Server::ByteSpan bytes)
{
    return CStreamUtil::GetMD5Hash(bytes);
}
