/*
 * Packs named byte strings into a zip archive in memory. libzip writes into a buffer source, which
 * is then opened again and copied into the result; Check turns a failed step into an exception.
 */
#include "engine/asset/archive.h"

#include <zip.h>

#include <stdexcept>

namespace engine {

namespace {

void Check(bool good, const char* what)
{
    if (!good)
        throw std::runtime_error(fmt::format("an archive can't be written: {}", what));
}

// Pictures, sounds and films are packed already: once more hardly makes them smaller, and costs time whenever they are read.
bool IsWorthPacking(const std::string& bytes)
{
    constexpr std::string_view PACKED[] = {"\x28\xB5\x2F\xFD", "RIFF", "OggS", "\x1A\x45\xDF\xA3"};
    return std::ranges::none_of(PACKED, [&](std::string_view head) { return bytes.starts_with(head); });
}

} // namespace

std::string WriteArchive(const ArchiveEntries& entries)
{
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* source = zip_source_buffer_create(nullptr, 0, 0, &error);
    Check(source, "no memory");
    // zip_close gives up the archive's hold on the source. This second one keeps the buffer alive
    // to be read back, until zip_source_free below.
    zip_source_keep(source);
    zip_t* archive = zip_open_from_source(source, ZIP_CREATE | ZIP_TRUNCATE, &error);
    Check(archive, zip_error_strerror(&error));
    for (const auto& [name, bytes] : entries) {
        // The bytes aren't copied, and are read only in zip_close, so the entries must stay
        // unchanged until then.
        zip_source_t* content = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        const zip_int64_t index = zip_file_add(archive, name.c_str(), content, ZIP_FL_ENC_UTF_8);
        Check(index >= 0, name.c_str());
        zip_set_file_compression(archive, zip_uint64_t(index), IsWorthPacking(bytes) ? ZIP_CM_DEFLATE : ZIP_CM_STORE,
                                 0);
        // A fixed time, as the entry would otherwise carry the moment of packing and the result
        // would change with it.
        zip_file_set_mtime(archive, zip_uint64_t(index), 0, 0);
    }
    Check(zip_close(archive) == 0, "closing");

    zip_stat_t stat;
    zip_source_stat(source, &stat);
    std::string result(stat.size, '\0');
    Check(zip_source_open(source) == 0, "reading back");
    zip_source_read(source, result.data(), result.size());
    zip_source_close(source);
    zip_source_free(source);
    zip_error_fini(&error);
    return result;
}

} // namespace engine
