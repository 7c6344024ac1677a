#pragma once

#include "persistence/net/record.h"

#include <functional>

// The archives in which save files travel: standard ZIP, deflated, with the traditional password encryption. What fails
// throws, and leaves neither half an archive nor half a file.
class CZipUtil {
public:
    // Those of the files that exist, by their names without folders. A blank password is none.
    static void Zip(const std::vector<std::string>& files, const std::string& szZipedFileName,
                    const std::string& szPassword);

    // Every file lands directly in the folder, whatever folder the archive names. An archive that would unpack to more
    // than 256 MB is refused.
    static void UnZip(Server::ByteSpan bytes, const std::string& szTargetDirectory, const std::string& szPassword,
                      bool bOverWrite);

    // A downloaded save must be the archive's one file, and pass the check beside its place before it gets there. Only
    // then is an older file of that name replaced.
    static void UnZipSave(Server::ByteSpan bytes, const std::string& szTargetDirectory, const std::string& szName,
                          const std::string& szPassword, const std::function<bool(const std::string&)>& isGood);
};
