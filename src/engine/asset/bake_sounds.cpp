/*
 * Renders sounds from text recipes into files in the cache and lists them by name. ReadRecipes
 * splits the text into drafts, whose Recipe takes in one line after another and later plays its
 * voices and notes into a synth::Mix per take, which goes to libsndfile. Reading is sequential,
 * because a line can depend on those above it; rendering is parallel, with each thread changing
 * its own draft. A wrong line throws while it is read and becomes a fault with its file and line,
 * and a draft with faults isn't rendered.
 */
#include "engine/asset/bake_sounds.h"

#include "engine/asset/bake_cache.h"
#include "engine/asset/synth.h"
#include "engine/audio/sound_reader.h"

#include <sndfile.h>

#include <charconv>
#include <sstream>

namespace engine {
namespace {

namespace fs = std::filesystem;
using synth::Glide;
using synth::Voice;
using synth::Wave;

// Each key begins with this, so it must change when the synth sounds different, or old files in
// the cache would be used on.
constexpr std::string_view synthVersion = "5"; // a new one renders everything again

constexpr std::array<std::pair<std::string_view, Wave>, 7> waves{{
    {"sine", Wave::Sine},
    {"triangle", Wave::Triangle},
    {"saw", Wave::Saw},
    {"square", Wave::Square},
    {"string", Wave::String},
    {"noise", Wave::Noise},
    {"crackle", Wave::Crackle},
}};

// One voice at one moment. Times are in beats, and RenderTake turns them into seconds, so "tempo"
// may stand below the notes.
struct Note {
    const Voice* voice = nullptr;
    float beat = 0;
    // 0 for a note written as "x", which states no length to the voice.
    float beats = 0;
    float pitch = 1; // of the voice's own
};

struct Track {
    Voice voice;
    float end = 0; // beat at which its next line goes on
};

std::vector<std::string> Split(const std::string& line)
{
    // Only a "#" at the start or after a space begins a comment: "play pad C#5 # high" gives the
    // words play, pad and C#5.
    const size_t comment = line.starts_with('#') ? 0 : line.find(" #"); // "C#5" is a note
    std::istringstream stream(line.substr(0, comment));
    return {std::istream_iterator<std::string>(stream), {}};
}

// Reads a number, or two with ">" between them.
Glide ReadGlide(std::string_view text)
{
    // "200>80" goes from 200 to 80, while "0.3" has 0.3 at both ends. Empty text or anything left
    // over after the number throws.
    Glide glide;
    const char* end = text.data() + text.size();
    auto result = std::from_chars(text.data(), end, glide.from);
    glide.to = glide.from;
    if (result.ec == std::errc() && result.ptr != end && *result.ptr == '>')
        result = std::from_chars(result.ptr + 1, end, glide.to);
    if (result.ec != std::errc() || result.ptr != end)
        throw std::runtime_error(fmt::format("\"{}\" is no number", text));
    return glide;
}

float ReadNumber(std::string_view text)
{
    return ReadGlide(text).from;
}

// "A3", "C#5": its frequency.
float ReadPitch(std::string_view text)
{
    // A tone's place in this text is its distance from C in half tones: D is at 2, F at 5, A at 9.
    // The spaces stand for the black keys, so a space as a tone must be refused below.
    constexpr std::string_view names = "C D EF G A B";
    const size_t tone = text.empty() ? names.npos : names.find(text[0]);
    const bool isSharp = text.size() == 3 && text[1] == '#';
    if (tone == names.npos || text[0] == ' ' || text.size() != (isSharp ? 3 : 2) || !std::isdigit(text.back()))
        throw std::runtime_error(fmt::format("\"{}\" is no note", text));
    // A4 is key 9 + 48 = 57, which has 440 Hz. A3 is 45, twelve half tones lower, so 440 / 2 =
    // 220; C#5 is 0 + 1 + 60 = 61 and has about 554.
    const int key = static_cast<int>(tone) + isSharp + 12 * (text.back() - '0');
    return 440 * std::pow(2.f, static_cast<float>(key - 57) / 12);
}

// "saw freq=200>80 release=0.3"
Voice ReadVoice(std::span<const std::string> words)
{
    // Properties that the words don't mention keep the defaults of Voice. The first word must be a
    // wave.
    Voice voice;
    const auto wave =
        words.empty() ? waves.end() : std::ranges::find(waves, words[0], &std::pair<std::string_view, Wave>::first);
    if (wave == waves.end())
        throw std::runtime_error(fmt::format("\"{}\" is no word of a recipe", words.empty() ? "" : words[0]));
    voice.wave = wave->second;
    for (const std::string& word : words.subspan(1)) {
        const size_t equals = word.find('=');
        const auto field = std::ranges::find(synth::fields, word.substr(0, equals), &synth::Field::word);
        // Both tests are needed: without "=" the whole word is looked up, and a bare "freq" would
        // be found.
        if (equals == word.npos || field == synth::fields.end())
            throw std::runtime_error(fmt::format("\"{}\" is no property of a voice", word));
        voice.*field->member = ReadGlide(std::string_view(word).substr(equals + 1));
    }
    return voice;
}

// One sound as it stands in its file, from its "sound" line to the next.
class Recipe {
public:
    // Takes one line, which must have a word. What isn't a known command is read as a voice that
    // plays by itself, so a misspelt command ends in ReadVoice's error. So do "voice" and "play"
    // with too few words, as neither is a wave.
    void Read(const std::vector<std::string>& words)
    {
        const std::string& first = words[0];
        // Throws when the line ends too early, so a number that is left out doesn't silently
        // become 0.
        const auto number = [&](size_t i) {
            if (i >= words.size())
                throw std::runtime_error(fmt::format("\"{}\" needs another number", first));
            return ReadNumber(words[i]);
        };
        if (first == "level")
            m_level = number(1);
        else if (first == "press")
            m_press = number(1);
        else if (first == "tempo")
            m_tempo = std::max(number(1), 1.f);
        else if (first == "loop")
            m_loopBeats = number(1);
        else if (first == "stereo")
            m_isStereo = true;
        else if (first == "takes")
            m_takes = {number(1), number(2)};
        else if (first == "echo")
            m_echo = {number(1), number(2)};
        else if (first == "room")
            m_room = {number(1), number(2)};
        else if (first == "voice" && words.size() > 2)
            m_tracks[words[1]].voice = ReadVoice(std::span(words).subspan(2));
        else if (first == "play" && words.size() > 2)
            ReadNotes(words);
        else
            m_single.push_back(ReadVoice(words));
    }

    // Changes nothing in the recipe. Answers false when the file can't be written.
    bool Render(const fs::path& file) const
    {
        std::vector<synth::Mix> takes;
        // Without a "takes" line the count is 0, which still gives one take.
        for (int i = 0; i < std::max(1, static_cast<int>(m_takes[0])); ++i)
            takes.push_back(RenderTake(i));
        synth::Finish(takes, m_level, m_press);
        return Write(takes, file);
    }

private:
    // "play pad A3+C4:2 -:1 x:1": notes together, a pause, and the voice at its own pitch, each with its beats.
    void ReadNotes(const std::vector<std::string>& words)
    {
        // The voice must stand above, because its frequency is needed for the notes' pitch.
        const auto found = m_tracks.find(words[1]);
        if (found == m_tracks.end())
            throw std::runtime_error(fmt::format("there is no voice \"{}\" above", words[1]));
        Track& track = found->second;
        // In the example above, from beat 0, A3 and C4 both start at 0 and last 2, the pause leads
        // from 2 to 3, and x starts at 3. The track then ends at 4, where the next "play pad" line
        // goes on.
        for (const std::string& word : std::span(words).subspan(2)) {
            const size_t colon = word.find(':');
            const float beats = colon == word.npos ? 1 : ReadNumber(std::string_view(word).substr(colon + 1));
            std::istringstream tones(word.substr(0, colon));
            for (std::string tone; std::getline(tones, tone, '+');) {
                if (tone == "-")
                    continue;
                // Relative to the frequency at which the voice starts: A3 has 220 Hz, so a voice
                // of 440 plays it at 0.5.
                const float pitch = tone == "x" ? 1 : ReadPitch(tone) / track.voice.freq.from;
                m_notes.push_back({&track.voice, track.end, tone == "x" ? 0 : beats, pitch});
            }
            // Once for the whole word and not for each tone, so that tones joined by "+" start
            // together.
            track.end += beats;
        }
    }

    synth::Mix RenderTake(int take) const
    {
        // Seconds per beat: a tempo of 120 gives 0.5. Read keeps the tempo at 1 or more, so this
        // doesn't divide by 0.
        const float beat = 60 / m_tempo;
        synth::Mix mix({.channels = Channels(), .loop = m_loopBeats * beat, .take = take, .differ = m_takes[1]});
        for (const Voice& voice : m_single)
            mix.Play(voice);
        for (const Note& note : m_notes)
            mix.PlayNote(*note.voice, note.beat * beat, note.pitch, note.beats * beat);
        // The echo comes before the room, so the room is added to the echoes as well.
        if (m_echo[0] > 0)
            mix.AddEcho(m_echo[0], m_echo[1]);
        if (m_room[0] > 0)
            mix.AddRoom(m_room[0], m_room[1]);
        return mix;
    }

    // Puts the takes one after another into one row of samples, with the channels taking turns
    // (left, right, left, right) as libsndfile wants them.
    bool Write(std::span<const synth::Mix> takes, const fs::path& file) const
    {
        std::vector<float> samples;
        for (const synth::Mix& take : takes) {
            for (size_t i = 0; i < take.Channels()[0].size(); ++i)
                for (const std::vector<float>& channel : take.Channels())
                    samples.push_back(channel[i]);
            // Silence follows a take when there are several, the last one included.
            if (takes.size() > 1)
                samples.resize(samples.size() + static_cast<size_t>(SoundReader::TAKE_GAP * synth::sampleRate));
        }
        return WriteSound(samples, std::ssize(takes), file);
    }

    int Channels() const { return m_isStereo ? 2 : 1; }

    // Packing small may add 2 dB to the loudest sample, so what is loud isn't; and what is short isn't worth it.
    bool IsSmall(size_t samples) const { return m_isStereo || (samples > synth::sampleRate && m_level <= -3); }

    bool WriteSound(std::span<const float> samples, int64_t takes, const fs::path& file) const
    {
        SF_INFO info{};
        info.samplerate = synth::sampleRate;
        info.channels = Channels();
        // Stereo is always Vorbis. Mono becomes Vorbis when it has more than a second of samples
        // and its level is -3 or lower, and 16 bit WAV otherwise.
        info.format = IsSmall(samples.size()) ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
        SNDFILE* sound = sf_open(file.c_str(), SFM_WRITE, &info);
        if (!sound)
            return false;
        if (takes > 1)
            sf_set_string(sound, SF_STR_COMMENT, fmt::format("{} takes", takes).c_str());
        // Must be even, as libsndfile takes whole frames only: 4096 samples are 2048 frames in
        // stereo.
        constexpr size_t block = 4096; // Vorbis takes no more than a little at a time
        bool isWritten = true;
        for (std::span<const float> rest = samples; !rest.empty() && isWritten;) {
            const std::span<const float> next = rest.first(std::min(block, rest.size()));
            isWritten = sf_write_float(sound, next.data(), std::ssize(next)) == std::ssize(next);
            rest = rest.subspan(next.size());
        }
        // Closing stands first, so the file is closed even after a failed write; an error while
        // closing counts as failure, too.
        return sf_close(sound) == 0 && isWritten;
    }

    float m_level = -3;
    float m_press = 0;
    float m_tempo = 60;
    float m_loopBeats = 0;
    bool m_isStereo = false;
    std::array<float, 2> m_takes{}; // how many, how much they differ
    std::array<float, 2> m_echo{};  // seconds, feedback
    std::array<float, 2> m_room{};  // part, seconds
    std::vector<Voice> m_single;
    // Notes point to voices in here. A map leaves its elements where they are when it grows or is
    // moved, but a copied Recipe would have notes that point into the first one.
    std::map<std::string, Track> m_tracks;
    std::vector<Note> m_notes;
};

// A sound on its way from text to file. Drafts are held by pointer, so sorting them moves no
// recipe.
struct Draft {
    std::string name;
    std::string recipes;
    std::string where; // "file:line"
    std::string key;
    std::vector<std::string> faults;
    Recipe recipe;
};

void ReadRecipes(const fs::path& file, std::vector<std::unique_ptr<Draft>>& drafts, std::vector<std::string>& faults)
{
    std::istringstream lines(ReadFile(file));
    Draft* draft = nullptr;
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        const std::string where = fmt::format("{}:{}", file.string(), ++number);
        const std::vector<std::string> words = Split(line);
        if (words.empty())
            continue;
        // A "sound" line without exactly one name begins no new sound; it goes on to the recipe
        // above and is a fault there.
        if (words[0] == "sound" && words.size() == 2) {
            drafts.push_back(std::make_unique<Draft>(
                Draft{.name = words[1], .recipes = file.stem(), .where = where, .key = std::string(synthVersion)}));
            draft = drafts.back().get();
            continue;
        }
        if (!draft) {
            faults.push_back(where + ": a recipe begins with \"sound NAME\"");
            continue;
        }
        try {
            draft->recipe.Read(words);
            // Made from the words alone, so comments, spacing and the sound's name may change
            // without rendering again. Each line takes in the key before it, so their order
            // counts.
            draft->key = ContentKey(fmt::format("{}", fmt::join(words, " ")), draft->key);
        } catch (const std::runtime_error& wrong) {
            draft->faults.push_back(fmt::format("{}: {}", where, wrong.what()));
        }
    }
}

std::vector<fs::path> FindRecipes(const fs::path& folder)
{
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".txt")
            files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

} // namespace

BakedSounds BakeSounds(const fs::path& folder, const fs::path& cache)
{
    fs::create_directories(cache);
    BakedSounds baked;
    std::vector<std::unique_ptr<Draft>> drafts;
    for (const fs::path& file : FindRecipes(folder))
        ReadRecipes(file, drafts, baked.faults);
    // Brings equal names together and keeps them in reading order, so the test for duplicates
    // needs to look at one neighbour only, and the later sound gets the fault.
    std::ranges::stable_sort(drafts, {}, [](const auto& draft) { return draft->name; });

    const auto fileOf = [&](const Draft& draft) { return cache / (draft.key + ".sound"); };
    InParallel(drafts.size(), [&](size_t i) {
        Draft& draft = *drafts[i];
        // Reads the neighbour's name, which no thread changes; its faults may be changing at this
        // moment and mustn't be read here.
        if (i > 0 && drafts[i - 1]->name == draft.name)
            draft.faults.push_back(fmt::format("{}: there is a \"{}\" already", draft.where, draft.name));
        if (!draft.faults.empty() || fs::exists(fileOf(draft)))
            return;
        if (!MakeFile(fileOf(draft), [&](const fs::path& sound) { return draft.recipe.Render(sound); }))
            draft.faults.push_back(fmt::format("{}: \"{}\" can't be written", draft.where, draft.name));
    });
    // Gathered after the threads are done, so the shared lists need no lock and keep the order of
    // names.
    for (const auto& draft : drafts) {
        baked.faults.insert(baked.faults.end(), draft->faults.begin(), draft->faults.end());
        if (draft->faults.empty())
            baked.sounds.push_back({draft->name, draft->recipes, fileOf(*draft)});
    }
    return baked;
}

} // namespace engine
