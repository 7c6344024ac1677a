/*
 * Plays a file of commands against the running app, line by line. Run puts the words into a line
 * and hands it to Do, which tries the player's commands, then the director's, then the taught
 * ones. Input is pushed first and then given frames by Step or Wait, so a command has mostly been
 * lived through when it returns. What can't be done is thrown where it is noticed; Run catches it
 * and answers with a text that names file, line and reason.
 */
#include "engine/app/script.h"

#include "engine/anim/strip.h"
#include "engine/app/app.h"
#include "engine/app/dump.h"
#include "engine/app/film.h"
#include "engine/app/frame.h"
#include "engine/app/frame_watch.h"
#include "engine/app/hands.h"
#include "engine/app/input.h"
#include "engine/app/log.h"
#include "engine/app/monkey.h"
#include "engine/app/random.h"
#include "engine/audio/mixer.h"
#include "engine/draw/camera.h"
#include "engine/draw/device.h"
#include "engine/nav/overlay.h"
#include "engine/object/rect.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/ui/canvas.h"

#include <SDL_events.h>

#include <fstream>
#include <map>
#include <set>
#include <sstream>

namespace engine {

namespace {

// Throws instead of returning null, so callers can use the reference unchecked. Hidden objects are
// found too, which "switch PATH on" needs.
Object& Find(const std::string& path)
{
    Object* found = FindShown(path);
    if (!found)
        throw std::runtime_error(fmt::format("there is no {}", path));
    return *found;
}

// In pixels of the screen. Interface objects are measured by their canvas, all others through the
// top camera; without a camera the world position is taken as it is.
glm::vec2 MiddleOf(const Object& object)
{
    if (object.GetRect() && Canvas::RootOf(object))
        return Canvas::MiddleOf(object);
    const Camera* camera = Camera::OnTop();
    return camera ? camera->ToScreen(object.Position()) : object.Position();
}

// A press on a hidden object would land on whatever else is at that point, so it is refused.
glm::vec2 MiddleOfShown(const std::string& path)
{
    const Object& object = Find(path);
    if (!object.IsActiveInTree())
        throw std::runtime_error(fmt::format("{} is hidden", path));
    return MiddleOf(object);
}

void Push(input::PointerInput::Kind kind, glm::vec2 position)
{
    input::Push(input::PointerInput{kind, Script::Pointer(), position});
}

// Spaces at both ends are the file's, those inside belong to the text. Quotation marks keep them.
std::string Rest(std::istringstream& in)
{
    std::string text;
    std::getline(in >> std::ws, text);
    // This also drops the "\r" of Windows line ends. For nothing but blanks the search gives npos,
    // and npos + 1 is 0, so the whole text goes.
    text.erase(text.find_last_not_of(" \r") + 1);
    if (text.size() >= 2 && text.front() == '"' && text.back() == '"')
        return text.substr(1, text.size() - 2);
    return text;
}

// The words for $1, $2 and so on.
std::string FillIn(std::string line, const std::vector<std::string>& words)
{
    // One digit counts: '1' - '1' is 0, the first word, and "$12" is the first word with a 2
    // behind it. "$0" wraps round to a huge number and a "$" at the end gets words.size(), so both
    // are refused like a word that wasn't given.
    for (size_t at = line.find('$'); at != std::string::npos; at = line.find('$', at)) {
        const size_t nth = at + 1 < line.size() ? size_t(line[at + 1] - '1') : words.size();
        if (nth >= words.size())
            throw std::runtime_error("it was run without that word");
        line.replace(at, 2, words[nth]);
        // Goes on behind the inserted word, so a "$" within it isn't filled in again.
        at += words[nth].size();
    }
    return line;
}

Ref<Template> Load(const std::string& name)
{
    const Ref<Template> found = FindAsset<Template>(name);
    if (!found)
        throw std::runtime_error(fmt::format("there is no template {}", name));
    return found;
}

void See(glm::vec2 middle, float height)
{
    Camera* camera = Camera::OnTop();
    if (!camera)
        camera = &Object::Make("Camera").Add<Camera>(); // places have none of their own
    camera->GetObject().SetPosition(middle);
    // The whole height is given, and half of it is set: 10 becomes 5.
    camera->SetSize(height / 2);
}

void Show(std::istringstream& in)
{
    static const std::map<std::string, Overlay::Kind> known = {
        {"bodies", Overlay::Bodies}, {"triggers", Overlay::Triggers}, {"paths", Overlay::Paths}};
    uint32_t kinds = 0;
    // Each word adds its bit. No words leave 0, which shows nothing; an unknown one makes at()
    // throw, and the script fails there.
    for (std::string word; in >> word;)
        kinds |= known.at(word);
    Overlay::Show(kinds);
}

void Weigh()
{
    std::ifstream status("/proc/self/status");
    std::map<std::string, size_t> kilobytes;
    // The operands of >> are evaluated from left to right, so the name is read before it picks its
    // place in the map. Lines without a number leave 0 there.
    for (std::string line; std::getline(status, line);) {
        std::istringstream in(line);
        std::string name;
        in >> name >> kilobytes[name];
    }
    // The system counts in kB: 204800 is told as 200 MB. Where the file or a line is missing, the
    // map answers 0.
    log::Info("holds {} MB, held {} at most", kilobytes["VmRSS:"] / 1024, kilobytes["VmHWM:"] / 1024);
}

// Only a success empties the list, so each "heard" looks at what came since the last one that
// passed. The set names every other sound once, in order of the alphabet.
void ExpectHeard(const std::string& sound)
{
    const auto& played = Mixer::Get().Played();
    if (std::none_of(played.begin(), played.end(), [&](const PlayedSound& one) { return one.sound == sound; })) {
        std::set<std::string> others;
        for (const PlayedSound& one : played)
            others.insert(one.sound);
        throw std::runtime_error(fmt::format("heard were only: {}", fmt::join(others, " ")));
    }
    Mixer::Get().ForgetPlayed();
}

} // namespace

// Words objects in other files fill this while statics are still being set up, in no fixed order
// between files. A static inside the function is there at the first call, whoever comes first. Of
// two commands with the same word, the one inserted first stays.
std::map<std::string, Script::Word>& Script::Taught()
{
    static std::map<std::string, Word> words;
    return words;
}

std::string Script::Run(const std::filesystem::path& file, const std::vector<std::string>& words)
{
    std::ifstream in(file);
    if (!in)
        return fmt::format("{} can't be read", file.string());
    // "run" looks beside the script that says it, so the folder changes with the script: from "a",
    // "run b/c.txt" makes it "a/b" until the inner lines are through.
    const std::filesystem::path outer = std::exchange(m_folder, file.parent_path());
    std::string line;
    // Quitting is asked before each line, and ends the script as a success.
    for (int number = 1; !App::IsQuitting() && std::getline(in, line); ++number) {
        try {
            Do(FillIn(line, words));
        } catch (const std::exception& error) {
            // Saved before anything steps on. A failure in an inner script passes through here
            // once for each script around it, and the text grows: "outer.txt:3: run inner.txt:
            // inner.txt:7: tap ok: there is no ok".
            App::SavePicture(m_pictures / "failed.png");
            std::ofstream(m_pictures / "failed.txt") << DumpWorld();
            return fmt::format("{}:{}: {}: {}", file.string(), number, line, error.what());
        }
    }
    m_folder = outer;
    return {};
}

void Script::Do(const std::string& command)
{
    if (FrameWatch::IsOn())
        log::Info("{}", command);
    std::istringstream in(command);
    std::string word;
    // A built-in word that lacks an argument gets false from both as well, and so ends in the
    // error below unless it was taught.
    if (!(in >> word) || word[0] == '#' || DoAsHands(word, in) || DoAsDirector(word, in))
        return;
    const auto taught = Taught().find(word);
    if (taught == Taught().end())
        throw std::runtime_error("no such command, or one that lacks something; see src/engine/app/script.h");
    // The stream stands right behind the word. The frame afterwards lets the app take up what the
    // command did.
    taught->second(in);
    Step();
}

// In each condition the word is compared before anything is read, so a foreign word leaves the
// stream untouched for whoever is asked next. Keep that order in new commands.
bool Script::DoAsHands(const std::string& word, std::istringstream& in)
{
    std::string path;
    float seconds = 0;
    glm::vec2 pair{0, 0};
    if (word == "tap" && in >> path) {
        // One frame's time rounds to one frame between down and up.
        Press(path, FrameTime());
    } else if (word == "press" && in >> path >> seconds) {
        Press(path, seconds);
    } else if (word == "drag" && in >> path >> pair.x >> pair.y >> seconds) {
        Drag(path, pair, seconds);
    } else if (word == "hold" && in >> path >> pair.x >> pair.y) {
        const Canvas* canvas = Canvas::RootOf(Find(path));
        // Down and move get a frame each, so that the app sees the press at the middle before the
        // pull. m_held keeps the last point for "release", which may come many lines later.
        m_held = MiddleOfShown(path);
        Push(input::PointerInput::Down, m_held);
        Step();
        // From units of the interface to pixels: with a scale of 2, 30 units are 60 pixels.
        // Outside a canvas a unit is a pixel.
        m_held += pair * (canvas ? canvas->ScaleFactor() : 1);
        Push(input::PointerInput::Move, m_held);
        Step();
    } else if (word == "release") {
        Push(input::PointerInput::Up, m_held);
        Step();
    } else if (word == "with" && in >> path && (path == "thumb" || path == "mouse")) {
        s_pointer = path == "thumb" ? input::MOUSE + 1 : input::MOUSE;
        input::BeginByTouch(path == "thumb");
        Step();
    } else if (word == "type") {
        input::Push(input::TextInput{Rest(in)});
        Step();
    } else if (word == "key" && in >> path) {
        input::Key key;
        if (!ReadValue(path, key))
            throw std::runtime_error(fmt::format("there is no key {}", path));
        input::Push(input::KeyInput{key});
        Step();
    } else if (word == "steer" && in >> pair.x >> pair.y) {
        input::Push(input::SteerInput{pair, Rest(in) == "run"});
        Step();
    } else if (word == "close") {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = SDL_WINDOWEVENT_CLOSE;
        SDL_PushEvent(&event);
        Step();
    } else {
        return false;
    }
    return true;
}

bool Script::DoAsDirector(const std::string& word, std::istringstream& in)
{
    std::string path, what;
    float number = 0;
    uint32_t seed = 0;
    glm::vec2 pair{0, 0};
    if (word == "wait" && in >> number) {
        Wait(number);
    } else if (word == "run" && in >> path) {
        const std::vector<std::string> words{std::istream_iterator<std::string>(in), {}};
        if (const std::string failure = Run(m_folder / path, words); !failure.empty())
            throw std::runtime_error(failure);
    } else if (word == "seed" && in >> seed) {
        SeedRandom(seed);
    } else if (word == "rate" && in >> s_rate) {
        Wait(0);
    } else if (word == "slow" && in >> number) {
        FrameWatch::Begin(number);
    } else if (word == "weigh") {
        Weigh();
    } else if (word == "size" && in >> pair.x >> pair.y) {
        Device::SetSize(glm::ivec2(pair));
        Wait(0.05f);
    } else if (word == "picture" && in >> path) {
        App::SavePicture(m_pictures / path);
    } else if (word == "film") {
        // Without a name the reading fails and an empty path is passed, which is how "film" alone
        // ends it.
        Film::Begin(in >> path ? m_pictures / path : "");
    } else if (word == "tree" && in >> path) {
        std::ofstream(m_pictures / path) << DumpWorld();
    } else if (word == "expect" && in >> path >> what) {
        Expect(path, what, Rest(in));
    } else if (word == "monkey" && in >> pair.x >> pair.y) {
        Monkey(uint32_t(pair.x)).Play(int(pair.y));
    } else if (word == "open" && in >> path) {
        Open(path);
    } else if (word == "see" && in >> pair.x >> pair.y >> number) {
        See(pair, number);
    } else if (word == "show") {
        Show(in);
    } else if (word == "put" && in >> path >> pair.x >> pair.y) {
        Load(path)->Instantiate().SetPosition(pair);
        Step();
    } else if (word == "switch" && in >> path >> what && (what == "on" || what == "off")) {
        Find(path).SetActive(what == "on");
        Step();
    } else if (word == "call" && in >> path >> what) {
        if (!Find(path).Call(what, Rest(in)))
            throw std::runtime_error("it can't do that");
    } else if (word == "strip" && in >> path) {
        DrawStrip({std::istream_iterator<std::string>(in), {}}, m_pictures / path);
    } else if (word == "heard" && in >> path) {
        ExpectHeard(path);
    } else {
        return false;
    }
    return true;
}

// The point is taken once: the pointer comes up where it went down, even if the object has moved
// meanwhile. At 60 frames a second, 0.5 s puts 30 frames between the two.
void Script::Press(const std::string& path, float seconds)
{
    const glm::vec2 middle = MiddleOfShown(path);
    Push(input::PointerInput::Down, middle);
    Wait(seconds);
    Push(input::PointerInput::Up, middle);
    Step();
}

void Script::Open(const std::string& place)
{
    // Only to throw when there is no such template, while the old world is still in place.
    Load(place);
    World::Get().LoadScene(place);
    Wait(0.05f);
}

// An unseen frame still runs the app in full. While FrameWatch is on, drawing stays on but
// painting doesn't, so that its times include the drawing. Both switches go back on afterwards, so
// that they hold for this one frame.
void Script::Step(bool isSeen)
{
    SetDrawing(isSeen || FrameWatch::IsOn());
    Device::SetPainting(isSeen);
    App::Step(FrameTime());
    Device::SetPainting(true);
    SetDrawing(true);
    Film::Take();
}

void Script::Wait(float seconds)
{
    constexpr int DRAWN = 10; // each so many frames, as drawing takes most of the time
    // Counts down, so the last frame is a drawn one: of 30 frames those with 21, 11 and 1 left are
    // drawn. A picture taken after a wait is therefore up to date. Even 0 seconds make one frame.
    for (int frames = std::max(1, int(std::lround(seconds * s_rate))); frames > 0 && !App::IsQuitting(); --frames)
        Step(frames % DRAWN == 1);
}

void Script::Drag(const std::string& path, glm::vec2 units, float seconds)
{
    const Canvas* canvas = Canvas::RootOf(Find(path));
    const glm::vec2 from = MiddleOfShown(path);
    const glm::vec2 way = units * (canvas ? canvas->ScaleFactor() : 1);
    // At least 1, as the way is divided by it.
    const int frames = std::max(1, int(std::lround(seconds * s_rate)));
    Push(input::PointerInput::Down, from);
    // Each move goes out after a frame and is seen by the next. Half a second at 60 makes 30
    // moves, the last at the full distance; it gets a frame of its own before the pointer comes
    // up.
    for (int i = 1; i <= frames; ++i) {
        Step();
        Push(input::PointerInput::Move, from + way * (float(i) / float(frames)));
    }
    Step();
    Push(input::PointerInput::Up, from + way);
    Step();
}

void Script::Expect(const std::string& path, const std::string& what, const std::string& text)
{
    Object* object = FindShown(path);
    const std::string is = !object ? "gone" : object->IsActiveInTree() ? "visible" : "hidden";
    // The text of a gone object can't be read, so that case falls to the branch below and fails
    // with "it is gone". A hidden object's text is compared like any other.
    if (what == "text" && object) {
        const std::string shown = ShownText(*object);
        if (shown != text)
            throw std::runtime_error(fmt::format("it shows \"{}\"", shown));
    } else if (what != is) {
        throw std::runtime_error(fmt::format("it is {}", is));
    }
}

} // namespace engine
