#pragma once

#include "engine/anim/keys.h"
#include "engine/object/markup.h"

#include <map>
#include <set>

// Reads content/motion, where clips and controllers stand in a plain form (its README tells it), and gives them as the
// elements that the engine reads.
class Motion {
public:
    // All files come first: a clip may begin as a copy of one that stands in another.
    void Read(const std::string& text, const std::string& file);
    // <clip> and <controller> elements. Each knows the file in which it stands.
    std::vector<engine::Element> Finish();
    const engine::Faults& Faults() const { return m_faults; }

private:
    using Words = std::vector<std::string>;
    struct Line {
        Words words;
        std::string file;
        int number = 0;
    };
    struct Block {
        Line head;
        std::vector<Line> lines;
    };
    using Keys = std::vector<engine::Keys::Key>;
    struct Spell {
        std::string node;
        std::string word; // show, hide, picture, look
        std::string name; // of the picture or look
        float from;
        float to;
    };
    struct Clip {
        float length = 1;
        std::set<std::string> flags;
        std::map<std::string, Keys> places;                          // of the parts
        std::map<std::pair<std::string, std::string>, Keys> changes; // of a node and a kind
        std::vector<Spell> spells;
        std::vector<std::pair<std::string, float>> moments;
        std::string grip;
    };
    struct Family {
        std::string like;
        float slower = 1;
    };
    // Something that lies in a hand: its node, and how far from the shoulder the fist is.
    struct Held {
        std::string node;
        std::string hand;
        float reach = 0;
    };
    // Whose clips a machine plays, and of which kind.
    struct Role {
        std::string family;
        std::map<std::string, std::string, std::less<>> kinds;
        float pace = 1;
    };

    static engine::Element Place(const Line& line, std::string name);
    float Number(const Line& line, const std::string& word);

    const Clip& Build(const std::string& name);
    void ReadClip(Clip& clip, const Line& line);
    void CopyFrom(Clip& clip, const Clip& other) const;
    Keys ReadKeys(const Line& line, size_t begin, bool isPlace);
    engine::Element WriteClip(const std::string& name, const Clip& clip);
    void HideWhatIsNotHeld(const std::string& name, const Clip& clip, engine::Element& element) const;

    engine::Element WriteController(const std::string& name, const Block& machine, const Role& role);
    void ReadState(const Line& line, const Role& role, engine::Element& controller);
    void Cast(const Line& line, std::vector<engine::Element>& written);
    // FAMILY_STATE_KIND, else FAMILY_STATE, else the same of the family that it is like. Empty when there is none.
    std::string Pick(const std::string& state, const Role& role) const;

    void Wrong(const Line& line, std::string message);

    std::map<std::string, Block> m_clips;
    std::map<std::string, Clip> m_built;
    std::map<std::string, Block> m_machines;
    std::map<std::string, Block> m_controllers;
    std::vector<Line> m_cast;
    std::map<std::string, Family> m_families;
    std::map<std::string, Held> m_held;
    std::map<std::string, std::string> m_calls; // the operations that moments call
    engine::Faults m_faults;
};
