#include "packer.h"

#include "core/files/csv_reader.h"
#include "core/files/encrypt_helper.h"
#include "core/files/path_util.h"
#include "core/files/res_name.h"
#include "data/cell.h"
#include "data/checker.h"
#include "engine/anim/controller.h"
#include "engine/app/replace_file.h"
#include "engine/asset/bake_cache.h"
#include "engine/asset/bake_films.h"
#include "engine/asset/bake_font.h"
#include "engine/asset/bake_light.h"
#include "engine/asset/bake_sounds.h"
#include "engine/asset/packed_picture.h"
#include "engine/asset/record.h"
#include "engine/nav/bake_nav_mesh.h"
#include "motion.h"
#include "script/plot.h"

#include <fstream>
#include <random>
#include <regex>
#include <sstream>

namespace fs = std::filesystem;
using engine::ReadFile;

namespace {

// In the order of their names, so that every run packs the same.
std::vector<fs::path> FilesBelow(const fs::path& folder)
{
    std::vector<fs::path> files;
    if (!fs::exists(folder))
        return files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file())
            files.push_back(entry.path());
    }
    std::sort(files.begin(), files.end());
    return files;
}

constexpr int FORM = 2; // of the bundles; another one writes all of them again

std::string Fingerprint(const engine::ArchiveEntries& entries, const std::string& key)
{
    size_t hash = std::hash<std::string>()(key) + FORM;
    for (const auto& [name, bytes] : entries) {
        hash = hash * 31 + std::hash<std::string>()(name);
        hash = hash * 31 + std::hash<std::string>()(bytes);
    }
    return fmt::format("{:016x}", hash);
}

engine::Element* FindComponent(engine::Element& object, std::string_view name)
{
    for (engine::Element& child : object.children) {
        if (child.name == name)
            return &child;
        if (engine::Element* found = FindComponent(child, name))
            return found;
    }
    return nullptr;
}

} // namespace

Packer::Packer(fs::path content, fs::path target, fs::path cache)
    : m_content(std::move(content)), m_target(std::move(target)), m_cache(std::move(cache))
{}

bool Packer::Pack()
{
    fs::create_directories(m_target);
    fs::create_directories(m_cache);
    AddPictures();
    AddSoundsAndFilms();
    AddTexts();
    AddFonts();
    CheckLanguages();
    AddMotion();
    ReadTemplates();
    CheckParts();
    CheckTemplates();
    CheckPlaces();
    CheckTables();
    if (!m_faults.empty())
        return false;
    MakeKey();
    WriteBundles();
    return true;
}

std::vector<std::string> Packer::Unused(const std::vector<fs::path>& code) const
{
    std::map<std::string, int> uses; // in so many texts
    const auto read = [&](const std::string& text) {
        static const std::regex WORD("\\w+");
        const std::set<std::string> words(std::sregex_token_iterator(text.begin(), text.end(), WORD), {});
        for (const std::string& word : words)
            ++uses[word];
    };
    std::vector<fs::path> folders = code;
    for (const char* folder : {"films", "fragments", "scenes", "tables", "templates"})
        folders.push_back(m_content / folder);
    for (const fs::path& folder : folders) {
        for (const fs::path& path : FilesBelow(folder)) {
            if (path.extension() != ".svg")
                read(ReadFile(path));
        }
    }
    // Once more as they are packed: with the names that fragments have put together.
    for (const auto& [bundle, entries] : m_bundles) {
        for (const auto& [entry, bytes] : entries) {
            if (entry.starts_with("Template/") || entry.starts_with("Clip/") || entry.starts_with("Controller/"))
                read(bytes);
        }
    }
    static const std::map<std::string, int> OWN = {
        {"Sprite", 0}, {"Sound", 0}, {"Clip", 1}, {"Template", 2}}; // texts in which they name themselves
    std::vector<std::string> unused;
    for (const auto& [entry, bundle] : m_bundleOfEntry) {
        const auto own = OWN.find(fs::path(entry).parent_path());
        const std::string name = fs::path(entry).stem();
        if (own != OWN.end() && !name.ends_with("_rim") && uses[name] <= own->second)
            unused.push_back(entry);
    }
    return unused;
}

// `resource` is the name by which the game's tables and code ask for it.
void Packer::AddEntry(const std::string& bundle, const std::string& kind, const std::string& name, std::string bytes,
                      const std::string& resource)
{
    const std::string entry = kind + '/' + name;
    if (!m_bundleOfEntry.emplace(entry, bundle).second)
        m_faults.push_back(fmt::format("{}: there are two of this name", entry));
    m_bundles[bundle][entry] = std::move(bytes);
    m_bundleOfResource[resource] = bundle;
    m_resources.insert(kind + '/' + resource);
}

void Packer::AddPictures()
{
    m_pictures = engine::BakePictures(m_content / "pictures", m_cache / "pictures");
    m_faults.insert(m_faults.end(), m_pictures.faults.begin(), m_pictures.faults.end());
    engine::InParallel(m_pictures.textures.size() * 2,
                       [&](size_t i) { engine::PackPng(m_pictures.textures[i / 2].file, i % 2); });
    for (const engine::BakedTexture& texture : m_pictures.textures)
        AddTexture(texture.name, texture.file);
    for (const engine::BakedPicture& one : m_pictures.pictures) {
        const std::string& texture = m_pictures.textures[size_t(one.texture)].name;
        AddEntry("pictures_" + texture, "Sprite", one.name, m_pictures.Describe(one),
                 ResName::OfAsset("Sprite", one.name));
    }
}

void Packer::AddTexture(const std::string& name, const fs::path& png)
{
    const std::string bundle = "pictures_" + name;
    AddEntry(bundle, "Texture", name, "", ResName::OfAsset("Texture", name));
    engine::AddPicture(m_bundles[bundle], name, png);
}

// A place names its light like any other picture.
void Packer::AddLight(engine::Element& place)
{
    engine::Element* light = FindComponent(place, "PlaceLight");
    const auto file = light ? engine::BakeLight(place, m_pictures, m_cache / "pictures") : std::nullopt;
    if (!file)
        return;
    const std::string name = "light_" + place.Attribute("name", "");
    AddTexture(name, *file);
    light->SetAttribute("picture", name);
}

void Packer::AddSoundsAndFilms()
{
    const engine::BakedSounds baked = engine::BakeSounds(m_content / "sounds", m_cache / "sounds");
    m_faults.insert(m_faults.end(), baked.faults.begin(), baked.faults.end());
    for (const engine::BakedSound& sound : baked.sounds) // the first click doesn't wait for the music
        AddEntry("sounds_" + sound.recipes, "Sound", sound.name, ReadFile(sound.file), sound.name);

    const engine::BakedFilms films = engine::BakeFilms(m_content / "films", m_cache / "films", baked);
    m_faults.insert(m_faults.end(), films.faults.begin(), films.faults.end());
    for (const engine::BakedFilm& film : films.films)
        AddEntry("films", "VideoClip", film.name, ReadFile(film.file), film.name + ".film");
}

void Packer::AddTexts()
{
    for (const std::string folder : {"tables", "languages"}) {
        for (const fs::path& path : FilesBelow(m_content / folder))
            AddEntry(folder, "Text", path.filename(), ReadFile(path), path.filename());
    }
}

// Each language has letters of its own: the same character is written in more than one way.
void Packer::AddFonts()
{
    for (const fs::path& texts : FilesBelow(m_content / "languages")) {
        const std::string name = texts.stem();
        const auto file = engine::BakeFont(texts, name == "hk" ? 4 : 2, m_cache / "fonts");
        if (file)
            AddEntry("font_" + name, "Font", name, ReadFile(*file), ResName::OfAsset("Font", name));
        else
            m_faults.push_back(fmt::format("the letters of {} can't be made", name));
    }
}

// The languages must have the same texts, each once.
void Packer::CheckLanguages()
{
    engine::Faults faults;
    std::map<std::string, std::set<std::string>> languagesOf; // by the text's number
    const std::vector<fs::path> files = FilesBelow(m_content / "languages");
    for (const fs::path& path : files) {
        const engine::Element texts =
            engine::ReadMarkup(ReadFile(path), fs::relative(path, m_content.parent_path()), faults);
        for (const engine::Element& text : texts.children) {
            const std::string number = text.Attribute("id", "");
            if (!languagesOf[number].insert(path.filename()).second)
                faults.push_back(text.Wrong(fmt::format("there are two texts {}", number)));
        }
    }
    for (const engine::Fault& fault : faults)
        m_faults.push_back(fault.Text());
    for (const auto& [number, languages] : languagesOf) {
        if (languages.size() < files.size())
            m_faults.push_back(fmt::format("the text {} is only in {}", number, fmt::join(languages, " and ")));
    }
}

void Packer::AddMotion()
{
    Motion motion;
    for (const fs::path& path : FilesBelow(m_content / "motion")) {
        if (path.extension() == ".txt")
            motion.Read(ReadFile(path), fs::relative(path, m_content.parent_path()));
    }
    m_motion = motion.Finish();
    engine::Faults faults = motion.Faults();
    for (const engine::Element& element : m_motion) {
        const bool isClip = element.name == "clip";
        const std::string kind = isClip ? "Clip" : "Controller";
        const std::string name = element.Attribute("name", "");
        const std::string bundle = "motion_" + fs::path(element.file).stem().string();
        AddEntry(bundle, kind, name, engine::WriteMarkup(element), ResName::OfAsset(kind, name));

        std::vector<engine::Reading::WantedAsset> wanted;
        if (isClip)
            engine::CheckRecord<engine::Clip>(element, faults, &wanted);
        else
            engine::CheckRecord<engine::Controller>(element, faults, &wanted);
        for (const auto& asset : wanted)
            m_wanted.push_back({bundle, asset});
    }
    for (const engine::Fault& fault : faults)
        m_faults.push_back(fault.Text());
}

// What a clip names and somebody doesn't have is left out, so a name that nobody has would never be noticed.
void Packer::CheckParts()
{
    std::set<std::string> names = {"."};
    const auto collect = [&](const auto& self, const engine::Element& element) -> void {
        names.insert(element.Attribute("name", ""));
        for (const engine::Element& child : element.children)
            self(self, child);
    };
    for (const auto& [name, element] : m_fragments)
        collect(collect, element);
    for (const engine::Element& clip : m_motion) {
        for (const engine::Element& part : clip.children) {
            std::istringstream path(part.Attribute("node", "."));
            for (std::string name; std::getline(path, name, '/');) {
                if (!names.contains(name))
                    m_faults.push_back(part.Wrong(fmt::format("no template has a \"{}\"", name)).Text());
            }
        }
    }
}

void Packer::ReadTemplates()
{
    engine::Faults faults;
    for (const std::string folder : {"fragments", "templates", "scenes"}) {
        for (const fs::path& path : FilesBelow(m_content / folder)) {
            const std::string shown = fs::relative(path, m_content.parent_path());
            engine::Element element = engine::ReadMarkup(ReadFile(path), shown, faults);
            if (element.name.empty())
                continue; // no XML, which is told already
            const std::string name = element.Attribute("name", "");
            if (name != path.stem())
                faults.push_back(element.Wrong(fmt::format("its name is \"{}\", not the file's", name)));
            if (!m_fragments.emplace(name, element).second)
                faults.push_back(element.Wrong(fmt::format("there are two called \"{}\"", name)));
            if (folder != "fragments") {
                const fs::path inner = fs::relative(path.parent_path(), m_content / folder);
                m_templates.push_back(
                    {inner == "." ? folder : folder + "_" + inner.begin()->string(), std::move(element)});
            }
        }
    }
    for (const Source& source : m_templates) {
        engine::Element expanded = engine::ExpandTemplate(source.element, m_fragments, faults);
        AddLight(expanded);
        const std::string name = expanded.Attribute("name", "");
        if (std::string mesh = engine::BakeNavMesh(expanded, m_cache / "paths", faults); !mesh.empty()) {
            const Place& place = m_places.try_emplace(name, expanded, mesh).first->second;
            AddEntry("scenedata", "Text", name + ".xml", place.Data(), name + ".xml");
            AddEntry(source.bundle, "NavMesh", name, std::move(mesh), ResName::OfAsset("NavMesh", name));
        }
        AddEntry(source.bundle, "Template", name, engine::WriteMarkup(expanded), name);

        std::vector<engine::Reading::WantedAsset> wanted;
        engine::Template::Compile(expanded, faults, &wanted);
        for (const auto& asset : wanted)
            m_wanted.push_back({source.bundle, asset});
    }
    for (const engine::Fault& fault : faults)
        m_faults.push_back(fault.Text());
}

// Every asset that a template names must be there, and its bundle is opened before the template's own. Texts must be
// there in every language.
void Packer::CheckTemplates()
{
    const std::set<int32_t> texts = TextsIn(m_content);
    for (const auto& [bundle, asset] : m_wanted) {
        if (asset.kind == "text") {
            if (!texts.contains(std::stoi(asset.name)))
                m_faults.push_back(asset.missing.Text());
            continue;
        }
        const auto found = m_bundleOfEntry.find(asset.kind + '/' + asset.name);
        if (found == m_bundleOfEntry.end())
            m_faults.push_back(asset.missing.Text());
        else if (found->second != bundle)
            m_dependencies[bundle].insert(found->second);
    }
}

// Whoever leaves one place arrives in the next, and a sign on the map of the valley stands for one.
void Packer::CheckPlaces()
{
    const fs::path table = m_content / "tables/Scene.csv";
    BaseCore::CCSVNode scenes;
    scenes.InitData(ReadFile(table));
    std::map<int, const Place*> places;
    engine::Faults faults;
    for (int row = 0; row < scenes.GetTotalRows(); ++row) {
        const auto known = m_places.find(std::string(scenes.GetValue(row, "Template")));
        int number = 0, arrival = 0;
        if (known == m_places.end() || !engine::ReadValue(scenes.GetValue(row, "Id"), number))
            continue;
        places[number] = &known->second;
        known->second.Check(faults);
        if (engine::ReadValue(scenes.GetValue(row, "SpawnPointID"), arrival) && !known->second.HasArrival(arrival))
            faults.push_back({fs::relative(table, m_content.parent_path()), scenes.GetLine(row),
                              fmt::format("{} has no arrival from {}", known->first, arrival)});
    }
    for (const auto& [number, place] : places) {
        for (const Place::WayOut& way : place->WaysOut()) {
            if (const auto goal = places.find(way.place);
                goal != places.end() && !goal->second->HasArrival(way.arrival))
                faults.push_back(way.element->Wrong(
                    fmt::format("it leads to {}, which has no arrival from {}", way.place, way.arrival)));
        }
    }
    const auto checkSigns = [&](const auto& self, const engine::Element& element) -> void {
        int number = 0;
        if (element.Attribute("t", "") == "map_place" && engine::ReadValue(element.Attribute("id", ""), number) &&
            !places.contains(number))
            faults.push_back(element.Wrong(fmt::format("it stands for {}, which is no place", number)));
        for (const engine::Element& child : element.children)
            self(self, child);
    };
    for (const Source& source : m_templates)
        checkSigns(checkSigns, source.element);
    for (const engine::Fault& fault : faults)
        m_faults.push_back(fault.Text());
}

void Packer::CheckTables()
{
    if (!fs::exists(m_content / "tables"))
        return;
    static const std::map<eContent, std::string> kinds = {{eContent::Text, "Text"},
                                                          {eContent::Sprite, "Sprite"},
                                                          {eContent::Template, "Template"},
                                                          {eContent::Sound, "Sound"}};
    const auto hasAsset = [this](eContent kind, std::string_view name) {
        int32_t plot = 0;
        if (kind == eContent::Plot)
            return ParseNumber(name, plot) && CPlotGroupFactory::HasPlot(plot);
        return m_resources.contains(fmt::format("{}/{}", kinds.at(kind), name));
    };
    struct SceneData : ITextAssetSource {
        std::optional<std::string> GetTextAsset(std::string_view name) const override
        {
            const auto place = places.find(fs::path(name).stem());
            return place == places.end() ? std::nullopt : std::optional(place->second.Data());
        }
        const std::map<std::string, Place>& places;
        explicit SceneData(const std::map<std::string, Place>& all) : places(all) {}
    };
    for (const auto& [place, message] : CheckContent(m_content, SceneData(m_places), hasAsset)) {
        const fs::path folder = m_content.filename() / (place.szFile.ends_with(".csv") ? "tables" : "templates/scenes");
        m_faults.push_back(
            fmt::format("{}:{}: {}: {}", (folder / place.szFile).string(), place.nLine, place.szColumn, message));
    }
}

void Packer::MakeKey()
{
    constexpr int LENGTH = 22;
    if (std::ifstream(m_target / CPathUtil::ASSETBUNDLE_KEY) >> m_key)
        return;
    std::random_device random;
    std::uniform_int_distribution<int> printable('!', '~');
    for (int i = 0; i < LENGTH; ++i)
        m_key += char(printable(random));
    WriteFile(CPathUtil::ASSETBUNDLE_KEY, m_key);
}

// Also what it needs only through another one. Bundles may need each other.
void Packer::AddIndirect(const std::string& bundle, std::set<std::string>& found) const
{
    const auto direct = m_dependencies.find(bundle);
    if (direct == m_dependencies.end())
        return;
    for (const std::string& one : direct->second) {
        if (found.insert(one).second)
            AddIndirect(one, found);
    }
}

void Packer::WriteBundles()
{
    std::string manifest;
    for (const auto& [name, entries] : m_bundles) {
        WriteIfChanged(name, entries);
        std::set<std::string> dependencies;
        AddIndirect(name, dependencies);
        dependencies.erase(name);
        manifest += fmt::format("{}={}\n", name, fmt::join(dependencies, ","));
    }
    WriteIfChanged("assetbundle", {{"Text/AssetBundleManifest", manifest}});

    std::string resources;
    for (const auto& [resource, bundle] : m_bundleOfResource)
        resources += fmt::format("{}={}\n", resource, bundle);
    resources = CEncryptHelper::Encrypt(std::move(resources), m_key);
    if (resources != ReadFile(m_target / "res_bundle.txt"))
        WriteFile("res_bundle.txt", resources);
}

void Packer::WriteIfChanged(const std::string& name, const engine::ArchiveEntries& entries)
{
    const std::string fingerprint = Fingerprint(entries, m_key);
    const fs::path known = m_cache / (name + ".fingerprint");
    if (fs::exists(m_target / name) && ReadFile(known) == fingerprint)
        return;
    WriteFile(name, CEncryptHelper::Encrypt(engine::WriteArchive(entries), m_key));
    std::ofstream(known, std::ios::binary) << fingerprint;
    ++m_written;
}

// A game that runs keeps the old file until it is replaced as a whole.
void Packer::WriteFile(const std::string& name, const std::string& bytes)
{
    const fs::path half = m_target / (name + ".new");
    std::ofstream file(half, std::ios::binary);
    file << bytes;
    file.close();
    if (!file || !engine::Flush(half))
        throw std::runtime_error("can't write " + half.string());
    fs::rename(half, m_target / name);
    engine::Flush(m_target); // before anything says that this one is there
}
