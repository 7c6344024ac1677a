#pragma once

#include "persistence/net/record.h"

// The archives in which save files travel: standard ZIP, deflated, with the traditional password encryption. What fails
// throws, and leaves neither half an archive nor half a file.
class CZipUtil {
public:
    // Those of the files that exist, by their names without folders. A blank password is none.
    static void Zip(const std::vector<std::string>& files, const std::string& szZipedFileName,
                    const std::string& szPassword);

    // Every file lands directly in the folder, whatever folder the archive names. An archive that would unpack to more
    // than 64 MB is refused.
    static void UnZip(Server::ByteSpan bytes, const std::string& szTargetDirectory, const std::string& szPassword,
                      bool bOverWrite);

    // What the file of this name holds, whatever folder of the archive it lies in.
    static Server::Bytes UnZipOnly(Server::ByteSpan bytes, const std::string& szName, const std::string& szPassword);
};
