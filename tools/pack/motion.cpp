#include "motion.h"

#include "engine/draw/color.h"
#include "engine/object/register.h"

#include <sstream>

using engine::Element;

namespace {

constexpr float ALMOST = 1e-4f;
constexpr float FOR_EVER = 1e6f;

const std::map<std::string, engine::Ease, std::less<>> EASINGS = {
    {"line", engine::Ease::Linear}, {"soft", engine::Ease::Soft},     {"in", engine::Ease::InQuad},
    {"out", engine::Ease::OutQuad}, {"snap", engine::Ease::OutQuart}, {"over", engine::Ease::OutBack},
    {"jump", engine::Ease::Jump},
};

std::string ToText(float number)
{
    return fmt::format("{}", number);
}

// What is a loop goes from its last key back to the first.
std::string ToText(std::vector<engine::Keys::Key> keys, float length, bool isLoop)
{
    if (isLoop && keys.size() > 1 && keys.back().time < length - ALMOST) {
        keys.push_back(keys.front());
        keys.back().time = length;
    }
    return engine::Keys(std::move(keys)).Text();
}

} // namespace

// --- Lines

void Motion::Read(const std::string& text, const std::string& file)
{
    std::istringstream lines(text);
    Block* open = nullptr;
    int number = 0;
    for (std::string content; std::getline(lines, content);) {
        std::istringstream words(content.substr(0, content.find('#')));
        Line line{{std::istream_iterator<std::string>(words), {}}, file, ++number};
        if (line.words.empty())
            continue;
        const std::string word = line.words[0];
        const std::string name = line.words.size() > 1 ? line.words[1] : "";
        if (content[0] == ' ') {
            if (open)
                open->lines.push_back(std::move(line));
            else
                Wrong(line, "this belongs to nothing");
            continue;
        }
        open = nullptr;
        auto* blocks = word == "clip"         ? &m_clips
                       : word == "machine"    ? &m_machines
                       : word == "controller" ? &m_controllers
                                              : nullptr;
        if (name.empty()) {
            Wrong(line, "this lacks a name");
        } else if (blocks) {
            if (!blocks->emplace(name, Block{line, {}}).second)
                Wrong(line, fmt::format("there are two called \"{}\"", name));
            open = &blocks->at(name);
        } else if (word == "cast") {
            m_cast.push_back(std::move(line));
        } else if (word == "family") {
            Family& family = m_families[name];
            for (size_t i = 2; i + 1 < line.words.size(); i += 2) {
                if (line.words[i] == "like")
                    family.like = line.words[i + 1];
                else if (line.words[i] == "slower")
                    family.slower = Number(line, line.words[i + 1]);
                else
                    Wrong(line, fmt::format("a family has no \"{}\"", line.words[i]));
            }
        } else if (word == "held" && line.words.size() == 5) {
            m_held[name] = {line.words[2], line.words[3], Number(line, line.words[4])};
        } else if (word == "moment" && line.words.size() == 3) {
            m_calls[name] = line.words[2];
        } else {
            Wrong(line, "a line begins with clip, family, held, moment, machine, controller or cast");
        }
    }
}

void Motion::Wrong(const Line& line, std::string message)
{
    m_faults.push_back({line.file, line.number, std::move(message)});
}

Element Motion::Place(const Line& line, std::string name)
{
    return {std::move(name), {}, {}, line.file, line.number};
}

float Motion::Number(const Line& line, const std::string& word)
{
    float number = 0;
    if (!engine::ReadValue(std::string_view(word), number))
        Wrong(line, fmt::format("\"{}\" isn't a number", word));
    return number;
}

std::vector<Element> Motion::Finish()
{
    std::vector<Element> written;
    for (const auto& [name, block] : m_clips)
        written.push_back(WriteClip(name, Build(name)));
    for (const auto& [name, block] : m_controllers)
        written.push_back(WriteController(name, block, {}));
    for (const Line& line : m_cast)
        Cast(line, written);
    return written;
}

// --- Clips

const Motion::Clip& Motion::Build(const std::string& name)
{
    const auto [built, isNew] = m_built.try_emplace(name);
    if (!isNew)
        return built->second;
    Clip& clip = built->second;
    const Block& block = m_clips.at(name);
    const Words& head = block.head.words;
    clip.length = head.size() > 2 ? Number(block.head, head[2]) : 0;
    clip.flags = {head.begin() + std::min<std::ptrdiff_t>(3, std::ssize(head)), head.end()};
    for (const std::string& flag : clip.flags) {
        if (flag != "loop" && flag != "stay" && flag != "over" && flag != "gait" && flag != "fits")
            Wrong(block.head, fmt::format("\"{}\" is none of: loop, stay, over, gait, fits", flag));
    }
    if (clip.length <= 0 || (clip.flags.contains("fits") && clip.length != 1))
        Wrong(block.head, "a clip has a length, and one that fits is 1 s long");
    for (const Line& line : block.lines)
        ReadClip(clip, line);
    for (const auto& [moment, time] : clip.moments) {
        if (time > clip.length + ALMOST)
            Wrong(block.head, fmt::format("\"{}\" comes after its end", moment));
    }
    return clip;
}

void Motion::ReadClip(Clip& clip, const Line& line)
{
    const Words& words = line.words;
    const std::string& word = words[0];
    const bool isSwitch = word == "show" || word == "hide";
    const bool isPicture = word == "picture" || word == "look";
    if (word == "from" && words.size() == 2) {
        if (m_clips.contains(words[1]))
            CopyFrom(clip, Build(words[1]));
        else
            Wrong(line, fmt::format("there is no clip \"{}\"", words[1]));
    } else if (word == "drop") {
        for (size_t i = 1; i < words.size(); ++i)
            clip.places.erase(words[i]);
    } else if (word == "when" && words.size() % 2 == 1) {
        clip.moments.clear();
        for (size_t i = 1; i < words.size(); i += 2)
            clip.moments.emplace_back(words[i], Number(line, words[i + 1]));
        std::stable_sort(clip.moments.begin(), clip.moments.end(),
                         [](const auto& a, const auto& b) { return a.second < b.second; });
    } else if (word == "grip" && words.size() == 2) {
        clip.grip = words[1];
    } else if ((isSwitch && words.size() == 4) || (isPicture && words.size() == 5)) {
        clip.spells.push_back({words[1], word, isPicture ? words[2] : "", Number(line, words[words.size() - 2]),
                               Number(line, words.back())});
    } else if (words.size() > 1 && std::isupper(static_cast<unsigned char>(word[0]))) {
        const size_t dot = word.find('.');
        const std::string node = word.substr(0, dot);
        if (word == "Tint")
            clip.changes[{".", "tint"}] = ReadKeys(line, 1, false);
        else if (dot == std::string::npos)
            clip.places[node] = ReadKeys(line, 1, true);
        else
            clip.changes[{node == "Self" ? "." : node, word.substr(dot + 1)}] = ReadKeys(line, 1, false);
    } else {
        Wrong(line,
              "this is no part, and none of: from, drop, when, grip, show, hide, picture, look, each with its words");
    }
}

// Stretched to the clip's own length.
void Motion::CopyFrom(Clip& clip, const Clip& other) const
{
    const float stretch = clip.length / other.length;
    const auto copy = [&](auto& to, const auto& from) {
        for (const auto& [name, keys] : from) {
            to[name] = keys;
            for (engine::Keys::Key& key : to[name])
                key.time *= stretch;
        }
    };
    copy(clip.places, other.places);
    copy(clip.changes, other.changes);
    clip.spells = other.spells;
    for (Spell& spell : clip.spells) {
        spell.from *= stretch;
        spell.to *= stretch;
    }
    clip.moments = other.moments;
    for (auto& [name, time] : clip.moments)
        time *= stretch;
    clip.grip = other.grip;
}

// "time x y angle scale easing | …"; what is left out is 0 0 0 1 soft. Colours are written RRGGBB or RRGGBBAA.
Motion::Keys Motion::ReadKeys(const Line& line, size_t begin, bool isPlace)
{
    Keys keys;
    size_t count = 0; // numbers of this key, the time included
    engine::Color color;
    for (size_t i = begin; i <= line.words.size(); ++i) {
        if (i == line.words.size() || line.words[i] == "|") {
            if (count == 0)
                Wrong(line, "a key lacks its time");
            else if (keys.size() > 1 && keys.back().time <= keys[keys.size() - 2].time)
                Wrong(line, fmt::format("{} comes too late", keys.back().time));
            count = 0;
            continue;
        }
        if (count == 0)
            keys.push_back({0, {0, 0, 0, isPlace ? 1.0f : 0.0f, isPlace ? 1.0f : 0.0f}, engine::Ease::Soft});
        engine::Keys::Key& key = keys.back();
        const std::string& word = line.words[i];
        const size_t slash = word.find('/');
        if (const auto ease = EASINGS.find(word); ease != EASINGS.end()) {
            key.ease = ease->second;
        } else if (!isPlace && word.size() >= 6 && engine::ReadValue("#" + word, color)) {
            key.numbers = {color.r, color.g, color.b, color.a};
            count = 5;
        } else if (count > (isPlace ? 4 : 5)) {
            Wrong(line, fmt::format("\"{}\" is one number too much", word));
        } else if (count == 0) {
            key.time = Number(line, word);
            ++count;
        } else {
            key.numbers[count - 1] = Number(line, word.substr(0, slash));
            if (isPlace && count == 4)
                key.numbers[4] = slash == std::string::npos ? key.numbers[3] : Number(line, word.substr(slash + 1));
            ++count;
        }
    }
    return keys;
}

Element Motion::WriteClip(const std::string& name, const Clip& clip)
{
    const bool isLoop = clip.flags.contains("loop");
    Element element = Place(m_clips.at(name).head, "clip");
    element.attributes = {{"name", name}, {"length", ToText(clip.length)}};
    for (const std::string flag : {"loop", "stay", "gait"}) {
        if (clip.flags.contains(flag))
            element.SetAttribute(flag, "yes");
    }
    const auto add = [&](const char* kind) -> Element& {
        return element.children.emplace_back(Place(m_clips.at(name).head, kind));
    };
    for (const auto& [part, keys] : clip.places) {
        Element& written = add("part");
        const auto held = m_held.find(part);
        written.attributes = {{"node", held == m_held.end() ? part : held->second.node},
                              {"place", ToText(keys, clip.length, isLoop)}};
        if (held == m_held.end())
            continue;
        written.SetAttribute("on", clip.grip.empty() ? held->second.hand : clip.grip);
        written.SetAttribute("reach", ToText(held->second.reach));
    }
    for (const auto& [changed, keys] : clip.changes)
        add("change").attributes = {
            {"node", changed.first}, {"kind", changed.second}, {"to", ToText(keys, clip.length, isLoop)}};
    for (const Spell& spell : clip.spells) {
        // What holds at the end holds on.
        const float to = spell.to >= clip.length - ALMOST ? FOR_EVER : spell.to;
        const auto held = m_held.find(spell.node);
        const bool isSwitch = spell.word == "show" || spell.word == "hide";
        Element& written = add("spell");
        written.attributes = {{"node", held == m_held.end() ? spell.node : held->second.node},
                              {"from", ToText(spell.from)},
                              {"to", ToText(to)},
                              {"kind", isSwitch ? "active" : "picture"}};
        if (isSwitch)
            written.SetAttribute("active", spell.word == "show" ? "yes" : "no");
        else
            written.SetAttribute(spell.word == "look" ? "look" : "sprite", spell.name);
    }
    HideWhatIsNotHeld(name, clip, element);
    for (const auto& [moment, time] : clip.moments) {
        Element& written = add("moment");
        written.attributes = {{"at", ToText(time)}, {"name", moment}};
        if (const auto call = m_calls.find(moment); call != m_calls.end())
            written.SetAttribute("call", call->second);
        else if (std::isupper(static_cast<unsigned char>(moment[0])))
            written.SetAttribute("call", moment);
    }
    return element;
}

// A clip that doesn't say where somebody has his weapon plays without it.
void Motion::HideWhatIsNotHeld(const std::string& name, const Clip& clip, Element& element) const
{
    const std::string family = name.substr(0, name.find('_'));
    if (clip.flags.contains("over") || !m_families.contains(family))
        return;
    for (const auto& [part, held] : m_held) {
        const bool isHeldByKin = std::any_of(m_clips.begin(), m_clips.end(), [&](const auto& other) {
            const std::vector<Line>& lines = other.second.lines;
            return other.first.starts_with(family + "_") &&
                   std::any_of(lines.begin(), lines.end(), [&](const Line& line) { return line.words[0] == part; });
        });
        if (!isHeldByKin || clip.places.contains(part))
            continue;
        Element& written = element.children.emplace_back(Place(m_clips.at(name).head, "spell"));
        written.attributes = {{"node", held.node}, {"to", ToText(FOR_EVER)}, {"kind", "active"}, {"active", "no"}};
    }
}

// --- Controllers

std::string Motion::Pick(const std::string& state, const Role& role) const
{
    if (role.family.empty())
        return m_clips.contains(state) ? state : "";
    const size_t dot = state.find('.');
    const std::string plain = state.substr(0, dot);
    const auto kind = role.kinds.find(dot == std::string::npos ? state : state.substr(dot + 1));
    for (std::string family = role.family; !family.empty();) {
        const std::string usual = family + '_' + plain;
        if (kind != role.kinds.end() && m_clips.contains(usual + '_' + kind->second))
            return usual + '_' + kind->second;
        if (m_clips.contains(usual))
            return usual;
        const auto known = m_families.find(family);
        family = known == m_families.end() ? "" : known->second.like;
    }
    return {};
}

Element Motion::WriteController(const std::string& name, const Block& machine, const Role& role)
{
    Element controller = Place(machine.head, "controller");
    controller.SetAttribute("name", name);
    for (const Line& line : machine.lines)
        ReadState(line, role, controller);
    return controller;
}

// state, bool or trigger NAME CLIP [blend] [over CLIP] [next STATE]; add NAME CLIP [during STATE …]. "-" is no clip.
void Motion::ReadState(const Line& line, const Role& role, Element& controller)
{
    const Words& words = line.words;
    const bool isAddition = words[0] == "add";
    const bool isTrigger = words[0] == "trigger";
    if (words.size() < 3 || (!isAddition && !isTrigger && words[0] != "bool" && words[0] != "state"))
        return Wrong(line, "here stands state, bool, trigger or add, with a name and a clip");

    const std::string clip = Pick(words[2], role);
    if (clip.empty() && role.family.empty() && words[2] != "-")
        Wrong(line, fmt::format("there is no clip \"{}\"", words[2]));
    if (clip.empty() && isAddition)
        return; // this one can't do it
    Element& written = controller.children.emplace_back(Place(line, isAddition ? "addition" : "state"));
    written.SetAttribute("name", words[1]);
    if (!clip.empty())
        written.SetAttribute("clip", clip);
    if (isTrigger)
        written.SetAttribute("trigger", "yes");
    if (!clip.empty() && !isAddition && Build(clip).flags.contains("gait") && role.pace != 1)
        written.SetAttribute("speed", ToText(role.pace));

    for (size_t i = 3; i < words.size(); ++i) {
        const bool hasNext = i + 1 < words.size();
        if (isAddition && words[i] == "during" && hasNext) {
            written.SetAttribute("during",
                                 fmt::format("{}", fmt::join(words.begin() + std::ptrdiff_t(i) + 1, words.end(), ",")));
            return;
        }
        if (words[i] == "over" && hasNext) {
            if (const std::string over = Pick(words[++i], role); !over.empty())
                written.SetAttribute("over", over);
        } else if (words[i] == "next" && hasNext) {
            written.SetAttribute("next", words[++i]);
        } else {
            const auto family = m_families.find(role.family);
            const float slower = isTrigger || family == m_families.end() ? 1 : family->second.slower;
            written.SetAttribute("blend", ToText(Number(line, words[i]) * slower));
        }
    }
}

// cast WHO FAMILY [machine=NAME] [pace=P] [KEY=KIND …]
void Motion::Cast(const Line& line, std::vector<Element>& written)
{
    Role role;
    std::string machine = "creature";
    if (line.words.size() > 2)
        role.family = line.words[2];
    if (!m_families.contains(role.family))
        return Wrong(line, fmt::format("there is no family \"{}\"", role.family));
    for (size_t i = 3; i < line.words.size(); ++i) {
        const size_t equals = line.words[i].find('=');
        const std::string key = line.words[i].substr(0, equals);
        const std::string value = equals == std::string::npos ? "" : line.words[i].substr(equals + 1);
        if (key == "machine")
            machine = value;
        else if (key == "pace")
            role.pace = Number(line, value);
        else
            role.kinds[key] = value;
    }
    const auto known = m_machines.find(machine);
    if (known == m_machines.end())
        return Wrong(line, fmt::format("there is no machine \"{}\"", machine));
    for (const auto& [key, kind] : role.kinds) {
        const std::string ending = '_' + kind;
        if (std::none_of(m_clips.begin(), m_clips.end(),
                         [&](const auto& clip) { return clip.first.ends_with(ending); }))
            Wrong(line, fmt::format("there is no clip of the kind \"{}\"", kind));
    }
    Element controller = WriteController(line.words[1], known->second, role);
    controller.file = line.file;
    controller.line = line.number;
    written.push_back(std::move(controller));
}
