#pragma once

#include "engine/asset/archive.h"
#include "engine/object/callback.h"
#include "engine/object/class.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Where the bytes of a bundle lie. They are read as they are needed: few of them ever are.
class ByteSource {
public:
    virtual ~ByteSource() = default;
    virtual uint64_t Size() const = 0;
    // False when they can't be had.
    virtual bool Read(uint64_t from, std::span<char> to) = 0;
};

// An opened container of assets: a zip archive, whose entries are called KIND/NAME, like "Sprite/ui_bar". The kind is the
// name of the asset's class. An asset is made when it is first asked for and lives as long as its bundle.
class Bundle : public Tracked {
public:
    // None when the bytes are no archive.
    static std::unique_ptr<Bundle> Open(std::unique_ptr<ByteSource> source);
    static std::unique_ptr<Bundle> Open(std::string bytes);
    // Made in memory, for tests and tools.
    explicit Bundle(ArchiveEntries entries);
    ~Bundle() override;

    bool Has(std::string_view entry) const;
    std::optional<std::string> Read(std::string_view entry) const;
    // What was loaded from it, for someone who keeps it longer than the bundle.
    std::vector<std::unique_ptr<Tracked>> TakeLoaded();

private:
    friend class Assets;
    class Archive;

    explicit Bundle(std::unique_ptr<Archive> archive);

    std::unique_ptr<Archive> m_archive;
    ArchiveEntries m_entries;
    std::map<std::string, std::unique_ptr<Tracked>, std::less<>> m_loaded;
};

// The assets of all bundles that are open now.
class Assets {
public:
    using Load = std::unique_ptr<Tracked> (*)(std::string_view name, std::string bytes);

    // Who opens the bundle of an asset that no open one has, if there is any.
    static void SetOpener(Callback<void(std::string_view kind, std::string_view name)> opener);

    static bool Has(std::string_view kind, std::string_view name);
    // For an asset that doesn't keep all that it is made of.
    static std::optional<std::string> Read(std::string_view kind, std::string_view name);
    static Tracked* Find(std::string_view kind, std::string_view name, Load load);
};

// None, with a warning, when no open bundle has it or it can't be read. An asset class T has a
// `static std::unique_ptr<T> Load(std::string_view name, std::string bytes)`.
template <class T>
Ref<T> FindAsset(std::string_view name)
{
    static const std::string kind = Class::NameOf<T>();
    return static_cast<T*>(Assets::Find(kind, name, [](std::string_view asset, std::string bytes) {
        return std::unique_ptr<Tracked>(T::Load(asset, std::move(bytes)));
    }));
}

} // namespace engine
