/*
 * Finds assets by kind and name in the open bundles and keeps what was loaded with the bundle it
 * came from. Bundles enter s_open when made and leave it when destroyed. FindBundle searches that
 * list, and on a miss lets the opener add to it before it searches again. A bundle answers from a
 * map of entries or from a zip archive; for the latter libzip sends its requests to Reader, which
 * passes them on to a ByteSource.
 */
#include "engine/asset/assets.h"

#include "engine/app/guard.h"

#include <zip.h>

namespace engine {

namespace {

std::vector<Bundle*> s_open; // newest last
Callback<void(std::string_view kind, std::string_view name)> s_opener;

std::string EntryName(std::string_view kind, std::string_view name)
{
    return fmt::format("{}/{}", kind, name);
}

Bundle* FindOpen(std::string_view entry)
{
    // From the back, so that an entry in a newer bundle hides the one of the same name in an
    // older.
    const auto found = std::find_if(s_open.rbegin(), s_open.rend(), [&](const Bundle* one) { return one->Has(entry); });
    return found == s_open.rend() ? nullptr : *found;
}

Bundle* FindBundle(std::string_view kind, std::string_view name)
{
    const std::string entry = EntryName(kind, name);
    if (Bundle* found = FindOpen(entry))
        return found;
    // Called on a miss only, and again on every further miss. Even Has can therefore open a
    // bundle.
    s_opener(kind, name);
    return FindOpen(entry);
}

} // namespace

namespace {

// A bundle that is in memory as a whole.
class BytesInMemory : public ByteSource {
public:
    explicit BytesInMemory(std::string bytes) : m_bytes(std::move(bytes)) {}
    uint64_t Size() const override { return m_bytes.size(); }
    bool Read(uint64_t from, std::span<char> to) override
    {
        // Doesn't check the range: from and the length of to must lie within Size(), which
        // Reader::Read sees to.
        std::copy_n(m_bytes.begin() + ptrdiff_t(from), to.size(), to.begin());
        return true;
    }

private:
    const std::string m_bytes;
};

// What the zip library asks of a source of bytes.
class Reader {
public:
    explicit Reader(std::unique_ptr<ByteSource> source) : m_source(std::move(source)) { zip_error_init(&m_error); }

    static zip_int64_t Answer(void* reader, void* data, zip_uint64_t length, zip_source_cmd_t command)
    {
        return static_cast<Reader*>(reader)->Answer(data, length, command);
    }

private:
    zip_int64_t Answer(void* data, zip_uint64_t length, zip_source_cmd_t command)
    {
        switch (command) {
        // The list ends with -1. Seek and tell have to be in it, as a zip's directory stands at
        // its end and the library must jump there.
        case ZIP_SOURCE_SUPPORTS:
            return zip_source_make_command_bitmap(ZIP_SOURCE_OPEN, ZIP_SOURCE_READ, ZIP_SOURCE_CLOSE, ZIP_SOURCE_STAT,
                                                  ZIP_SOURCE_ERROR, ZIP_SOURCE_FREE, ZIP_SOURCE_SEEK, ZIP_SOURCE_TELL,
                                                  -1);
        case ZIP_SOURCE_OPEN: m_at = 0; return 0;
        case ZIP_SOURCE_READ: return Read({static_cast<char*>(data), size_t(length)});
        case ZIP_SOURCE_TELL: return zip_int64_t(m_at);
        case ZIP_SOURCE_ERROR: return zip_error_to_data(&m_error, data, length);
        case ZIP_SOURCE_SEEK: {
            // Works out the new place from the start, the current place or the end, whichever was
            // asked. A place outside the source gives -1 and fills m_error, and m_at stays as it
            // was.
            const zip_int64_t at = zip_source_seek_compute_offset(m_at, m_source->Size(), data, length, &m_error);
            m_at = at < 0 ? m_at : uint64_t(at);
            return at < 0 ? -1 : 0;
        }
        case ZIP_SOURCE_STAT: {
            auto& stat = *static_cast<zip_stat_t*>(data);
            zip_stat_init(&stat);
            stat.size = m_source->Size();
            // Tells the library which fields are filled in: here the size alone.
            stat.valid = ZIP_STAT_SIZE;
            return sizeof(stat);
        }
        default: return 0; // closed and freed with the archive
        }
    }
    zip_int64_t Read(std::span<char> to)
    {
        // Cut to what is left: at 90 of 100 bytes, a wish for 64 gets 10. At the end it gets 0,
        // which the library takes as the end of the data.
        to = to.first(size_t(std::min<uint64_t>(to.size(), m_source->Size() - m_at)));
        if (!m_source->Read(m_at, to)) {
            zip_error_set(&m_error, ZIP_ER_READ, 0);
            return -1;
        }
        m_at += to.size();
        return zip_int64_t(to.size());
    }

    const std::unique_ptr<ByteSource> m_source;
    uint64_t m_at = 0;
    zip_error_t m_error;
};

} // namespace

class Bundle::Archive {
public:
    static std::unique_ptr<Archive> Open(std::unique_ptr<ByteSource> bytes)
    {
        if (bytes->Size() == 0) // the library takes this for an archive without entries
            return nullptr;
        // The library keeps a pointer to m_reader, so the object must not move. On the heap it
        // stays put while its unique_ptr is handed on.
        auto archive = std::make_unique<Archive>(std::move(bytes));
        zip_error_t error;
        zip_error_init(&error);
        zip_source_t* source = zip_source_function_create(&Reader::Answer, &archive->m_reader, &error);
        archive->m_zip = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
        // An opened archive owns the source and frees it; after a failure it is still ours. Null
        // does no harm here.
        if (!archive->m_zip)
            zip_source_free(source);
        zip_error_fini(&error);
        return archive->m_zip ? std::move(archive) : nullptr;
    }
    explicit Archive(std::unique_ptr<ByteSource> bytes) : m_reader(std::move(bytes)) {}
    ~Archive()
    {
        // Closes without writing anything. It runs before the members go, so m_reader is still
        // there for the library's last requests.
        if (m_zip)
            zip_discard(m_zip);
    }

    bool Has(const std::string& entry) const { return zip_name_locate(m_zip, entry.c_str(), 0) >= 0; }
    std::optional<std::string> Read(const std::string& entry) const
    {
        zip_stat_t stat;
        if (zip_stat(m_zip, entry.c_str(), 0, &stat) != 0)
            return std::nullopt;
        // Opened by the index that zip_stat found, which saves a second search by name. The
        // pointer closes the file on every way out.
        const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(m_zip, stat.index, 0), zip_fclose);
        std::string bytes(stat.size, '\0');
        // Fewer bytes than the directory promised count as a failure, not as a shorter entry.
        if (!file || zip_fread(file.get(), bytes.data(), bytes.size()) != zip_int64_t(bytes.size()))
            return std::nullopt;
        return bytes;
    }

private:
    Reader m_reader;
    zip_t* m_zip = nullptr;
};

std::unique_ptr<Bundle> Bundle::Open(std::unique_ptr<ByteSource> source)
{
    std::unique_ptr<Archive> archive = Archive::Open(std::move(source));
    // A source that is no archive gives null and never gets into s_open.
    return archive ? std::unique_ptr<Bundle>(new Bundle(std::move(archive))) : nullptr;
}

std::unique_ptr<Bundle> Bundle::Open(std::string bytes)
{
    return Open(std::make_unique<BytesInMemory>(std::move(bytes)));
}

Bundle::Bundle(std::unique_ptr<Archive> archive) : m_archive(std::move(archive))
{
    // The list holds bare addresses and owns nothing; the destructor takes this one out again.
    s_open.push_back(this);
}

Bundle::Bundle(ArchiveEntries entries) : m_entries(std::move(entries))
{
    s_open.push_back(this);
}

Bundle::~Bundle()
{
    std::erase(s_open, this);
}

bool Bundle::Has(std::string_view entry) const
{
    // Without an archive the bundle was made from entries, and the map answers.
    return m_archive ? m_archive->Has(std::string(entry)) : m_entries.contains(entry);
}

std::optional<std::string> Bundle::Read(std::string_view entry) const
{
    if (m_archive)
        return m_archive->Read(std::string(entry));
    const auto found = m_entries.find(entry);
    return found == m_entries.end() ? std::nullopt : std::optional(found->second);
}

std::vector<std::unique_ptr<Tracked>> Bundle::TakeLoaded()
{
    std::vector<std::unique_ptr<Tracked>> taken;
    // The assets now belong to the caller and the bundle's map is empty, so a later Find loads
    // anew. Entries that failed to load come along as null.
    for (auto& [name, asset] : std::exchange(m_loaded, {}))
        taken.push_back(std::move(asset));
    return taken;
}

void Assets::SetOpener(Callback<void(std::string_view kind, std::string_view name)> opener)
{
    s_opener = std::move(opener);
}

bool Assets::Has(std::string_view kind, std::string_view name)
{
    return FindBundle(kind, name) != nullptr;
}

std::optional<std::string> Assets::Read(std::string_view kind, std::string_view name)
{
    const Bundle* bundle = FindBundle(kind, name);
    // Goes past the loaded assets and reads the bytes afresh each time.
    return bundle ? bundle->Read(EntryName(kind, name)) : std::nullopt;
}

Tracked* Assets::Find(std::string_view kind, std::string_view name, Load load)
{
    const std::string entry = EntryName(kind, name);
    Bundle* bundle = FindBundle(kind, name);
    if (!bundle) {
        log::Warning("no asset {}", entry);
        return nullptr;
    }
    // The empty place is made before loading. It stays empty after a failure, so later calls
    // return null at once, without another try or warning. A load that asks for its own asset also
    // gets null, instead of going round forever.
    const auto [loaded, isNew] = bundle->m_loaded.try_emplace(entry);
    if (!isNew)
        return loaded->second.get();
    std::optional<std::string> bytes = bundle->Read(entry);
    if (bytes)
        Guard(entry, [&] { loaded->second = load(name, std::move(*bytes)); });
    if (!loaded->second)
        log::Warning("asset {} can't be read", entry);
    return loaded->second.get();
}

} // namespace engine
