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
    const auto found = std::find_if(s_open.rbegin(), s_open.rend(), [&](const Bundle* one) { return one->Has(entry); });
    return found == s_open.rend() ? nullptr : *found;
}

Bundle* FindBundle(std::string_view kind, std::string_view name)
{
    const std::string entry = EntryName(kind, name);
    if (Bundle* found = FindOpen(entry))
        return found;
    s_opener(kind, name);
    return FindOpen(entry);
}

} // namespace

class Bundle::Archive {
public:
    static std::unique_ptr<Archive> Open(std::string bytes)
    {
        if (bytes.empty()) // the library takes this for an archive without entries
            return nullptr;
        auto archive = std::make_unique<Archive>();
        archive->m_bytes = std::move(bytes);
        zip_error_t error;
        zip_error_init(&error);
        zip_source_t* source = zip_source_buffer_create(archive->m_bytes.data(), archive->m_bytes.size(), 0, &error);
        archive->m_zip = source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr;
        if (!archive->m_zip)
            zip_source_free(source);
        zip_error_fini(&error);
        return archive->m_zip ? std::move(archive) : nullptr;
    }
    ~Archive()
    {
        if (m_zip)
            zip_discard(m_zip);
    }

    bool Has(const std::string& entry) const { return zip_name_locate(m_zip, entry.c_str(), 0) >= 0; }
    std::optional<std::string> Read(const std::string& entry) const
    {
        zip_stat_t stat;
        if (zip_stat(m_zip, entry.c_str(), 0, &stat) != 0)
            return std::nullopt;
        const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(m_zip, stat.index, 0), zip_fclose);
        std::string bytes(stat.size, '\0');
        if (!file || zip_fread(file.get(), bytes.data(), bytes.size()) != zip_int64_t(bytes.size()))
            return std::nullopt;
        return bytes;
    }

private:
    std::string m_bytes;
    zip_t* m_zip = nullptr;
};

std::unique_ptr<Bundle> Bundle::Open(std::string bytes)
{
    std::unique_ptr<Archive> archive = Archive::Open(std::move(bytes));
    return archive ? std::unique_ptr<Bundle>(new Bundle(std::move(archive))) : nullptr;
}

Bundle::Bundle(std::unique_ptr<Archive> archive) : m_archive(std::move(archive))
{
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

Tracked* Assets::Find(std::string_view kind, std::string_view name, Load load)
{
    const std::string entry = EntryName(kind, name);
    Bundle* bundle = FindBundle(kind, name);
    if (!bundle) {
        log::Warning("no asset {}", entry);
        return nullptr;
    }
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
