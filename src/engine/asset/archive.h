#pragma once

#include <map>
#include <string>

namespace engine {

using ArchiveEntries = std::map<std::string, std::string, std::less<>>;

// The container that Bundle::Open reads. The same entries always give the same bytes.
std::string WriteArchive(const ArchiveEntries& entries);

} // namespace engine
