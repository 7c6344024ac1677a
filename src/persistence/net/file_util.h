#pragma once

#include "persistence/net/record.h"

// Whole files and their checksums.
class CFileUtil {
public:
    // Empty when the file can't be read.
    static Server::Bytes File2Bytes(const std::string& szFileName);
    // The file is replaced in one step, on the disk when this returns, and readable by its owner only. When it fails,
    // the old one stays as it was.
    static bool Bytes2File(const std::string& szFileName, Server::ByteSpan bytes);

    // 32 lower-case hexadecimal digits. Throws when the file can't be read.
    static std::string GetMD5HashFromFile(const std::string& szFileName);
    static std::string GetMD5HashFromBytes(Server::ByteSpan bytes);
};
