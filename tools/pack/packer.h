#pragma once

#include "engine/asset/archive.h"
#include "engine/asset/bake_pictures.h"
#include "engine/object/template.h"
#include "place.h"

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

// Makes the game's bundles from content/: works out templates, bakes pictures and sounds, checks that whatever one file
// names in another is there, and writes the bundles that changed. They are scrambled with a key that lies beside them; it is
// made when there is none.
//
// The folders of content/: fragments and templates (XML, a bundle a folder of templates), scenes (the same form),
// pictures (SVG), sounds (recipes), motion (clips and controllers, in a plain form), tables and languages (texts, taken as
// they are).
class Packer {
public:
    Packer(std::filesystem::path content, std::filesystem::path target, std::filesystem::path cache);

    // False when there are faults; then nothing was written.
    bool Pack();
    const std::vector<std::string>& Faults() const { return m_faults; }
    // The pictures, sounds, clips and templates that neither content nor these folders of code name. A name that code puts
    // together from parts is among them.
    std::vector<std::string> Unused(const std::vector<std::filesystem::path>& code) const;
    // How many bundles were written, because they changed.
    int Written() const { return m_written; }

private:
    struct Source {
        std::string bundle;
        engine::Element element;
    };

    void AddPictures();
    void AddTexture(const std::string& name, const std::filesystem::path& png);
    void AddLight(engine::Element& place);
    void AddSoundsAndFilms();
    void AddTexts();
    void AddFonts();
    void CheckLanguages();
    void AddMotion();
    void CheckParts();
    void ReadTemplates();
    void CheckTemplates();
    void CheckPlaces();
    void CheckTables();
    void AddEntry(const std::string& bundle, const std::string& kind, const std::string& name, std::string bytes,
                  const std::string& resource);
    void MakeKey();
    void WriteBundles();
    void AddIndirect(const std::string& bundle, std::set<std::string>& found) const;
    void WriteIfChanged(const std::string& name, const engine::ArchiveEntries& entries);
    void WriteFile(const std::string& name, const std::string& bytes);

    const std::filesystem::path m_content;
    const std::filesystem::path m_target;
    const std::filesystem::path m_cache;
    struct Wish {
        std::string bundle;
        engine::Reading::WantedAsset asset;
    };

    engine::BakedPictures m_pictures;
    std::vector<Source> m_templates;
    std::vector<Wish> m_wanted; // what templates and controllers name
    std::vector<engine::Element> m_motion;
    std::map<std::string, Place> m_places; // by their templates
    engine::Fragments m_fragments;
    std::map<std::string, engine::ArchiveEntries> m_bundles;
    std::map<std::string, std::set<std::string>> m_dependencies;
    std::map<std::string, std::string> m_bundleOfEntry;
    std::map<std::string, std::string> m_bundleOfResource;
    std::set<std::string> m_resources; // KIND/NAME, the name as the game's tables write it
    std::vector<std::string> m_faults;
    std::string m_key;
    int m_written = 0;
};
