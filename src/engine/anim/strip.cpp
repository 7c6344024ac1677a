#include "engine/anim/strip.h"

#include "engine/anim/animator.h"
#include "engine/app/app.h"
#include "engine/draw/camera.h"
#include "engine/draw/device.h"
#include "engine/object/template.h"

#include <sstream>

namespace engine {

namespace {

constexpr float PIXELS = 62; // a unit
constexpr float ACROSS = 21.4f;
constexpr float LABEL = 2.8f;
constexpr float MARKS = 0.65f; // from one to the next
constexpr float STEP = 1 / 60.0f;
constexpr float FAR_AWAY = 5000; // from all that is in the world already

struct Row {
    explicit Row(const std::string& text)
    {
        std::istringstream words(text);
        std::getline(words, unit, ':');
        std::getline(words, clip, ':');
        for (std::string option; std::getline(words, option, ':');) {
            const size_t equals = std::min(option.find('='), option.size() - 1);
            options[option.substr(0, equals)] = option.substr(equals + 1);
        }
    }
    float Number(const char* name, float other) const
    {
        const auto found = options.find(name);
        return found == options.end() ? other : std::strtof(found->second.c_str(), nullptr);
    }

    std::string unit;
    std::string clip;
    std::map<std::string, std::string> options;
};

template <class T>
Ref<T> Need(const std::string& name)
{
    const Ref<T> found = FindAsset<T>(name);
    if (!found)
        throw std::runtime_error(fmt::format("there is no {} {}", Class::NameOf<T>(), name));
    return found;
}

// Somebody who plays by himself, and is that old when the picture is taken.
struct Actor {
    Object* unit;
    float age;
    std::vector<std::pair<float, std::string>> wishes; // and when they come
};

class Strip {
public:
    Strip() { m_root.SetPosition({0, FAR_AWAY}); }
    ~Strip()
    {
        m_root.Destroy();
        Device::SetSize(m_size);
    }
    Strip(const Strip&) = delete;
    Strip& operator=(const Strip&) = delete;

    void Draw(const std::vector<std::string>& rows, const std::filesystem::path& picture)
    {
        Paint({0, -1000}, {ACROSS, 0}, "C9BFD6", -10);
        for (const std::string& row : rows)
            DrawRow(Row(row));
        Object& eye = Object::Make("Camera", &m_root);
        eye.SetLocalPosition({ACROSS / 2, m_top / 2});
        eye.Add<Camera>().SetSize(-m_top / 2);
        Device::SetSize({int(ACROSS * PIXELS), int(-m_top * PIXELS)});
        PlayActors();
        App::Step();
        App::SavePicture(picture);
    }

private:
    Object& Make(const std::string& text)
    {
        Faults faults;
        return Template::Compile(ReadMarkup("<template>" + text + "</template>", "strip", faults), faults)
            ->Instantiate(&m_root);
    }
    void Write(const std::string& text, glm::vec2 place, float size)
    {
        Make(fmt::format("<o pos='{} {}' scale='{}'><Canvas world='yes' layer='9'/><o at='center' size='400 40'>"
                         "<Text text='{}' size='20' align='left' color='#2B2542'/></o></o>",
                         place.x + 10 * size, place.y, size / 20, text));
    }
    void Paint(glm::vec2 min, glm::vec2 max, const char* color, int order)
    {
        Make(fmt::format("<o><ShapeRenderer color='#{}' order='{}' points='{} {}, {} {}, {} {}, {} {}'/></o>", color,
                         order, min.x, min.y, max.x, min.y, max.x, max.y, min.x, max.y));
    }

    void DrawRow(const Row& row)
    {
        const Ref<Clip> clip = row.clip.starts_with('@') ? nullptr : Need<Clip>(row.clip);
        const float length = clip ? clip->length : 1;
        const float high = row.Number("high", 1.75f);
        const int frames = std::max(int(row.Number("frames", 10)), 2);
        const float width = (ACROSS - LABEL) / float(frames);
        const float begin = length * row.Number("from", 0);
        const float end = length * row.Number("to", 1);
        const float middle = m_top - high / 2;
        Write(clip ? row.clip : "plays", {0.1f, middle + 0.12f}, 0.2f);
        Write(row.unit, {0.1f, middle - 0.15f}, 0.16f);
        for (int i = 0; i < frames; ++i) {
            const float time = begin + (end - begin) * float(i) / float(clip && clip->loop ? frames : frames - 1);
            const float left = LABEL + width * float(i);
            Paint({left, m_top - high}, {left + width - 0.03f, m_top - 0.03f}, "A58F6E", -9);
            const float way = std::fmod(time * row.Number("ground", 0), MARKS);
            for (float mark = left + MARKS - way; mark < left + width - 0.05f; mark += MARKS)
                Paint({mark, m_top - high}, {mark + 0.04f, m_top - high + 0.15f}, "2B2542", -8);
            Object& unit = MakeUnit(row, {left + width / 2, middle});
            std::string told;
            if (clip)
                told = Pose(row, *clip, time, unit);
            else
                AddActor(row, time, unit);
            Write(fmt::format("{:.2f} {}", time, told), {left + 0.05f, m_top - 0.13f}, 0.16f);
        }
        m_top -= high;
    }

    Object& MakeUnit(const Row& row, glm::vec2 middle)
    {
        Object& unit = Need<Template>(row.unit)->Instantiate(&m_root);
        unit.SetLocalPosition(middle);
        for (const auto& [node, what] : row.options) {
            if (std::isupper(static_cast<unsigned char>(node[0])))
                Need<Template>(what)->Instantiate(unit.Find(node));
        }
        return unit;
    }

    // The moment that is told about then.
    static std::string Pose(const Row& row, const Clip& clip, float time, Object& unit)
    {
        std::vector<Look> looks;
        for (Animator* animator : unit.GetAllBelow<Animator>()) {
            if (&animator->GetObject() == &unit)
                looks = animator->Looks();
            animator->Rest();
        }
        ClipSet clips;
        const ClipSet::Member* main = clips.Add(FindAsset<Clip>(row.clip));
        const auto over = row.options.find("over");
        const ClipSet::Member* above = over == row.options.end() ? nullptr : clips.Add(Need<Clip>(over->second));
        Rig rig;
        rig.Bind(unit, clips);
        rig.Pose(*main, time, 1, looks);
        if (above)
            rig.Add(*above, above->clip->TimeAfter(time), 1, looks);
        rig.Show();
        for (const Clip::Moment& moment : clip.moments) {
            if (std::abs(moment.at - time) < clip.length / 40)
                return moment.name;
        }
        return {};
    }

    void AddActor(const Row& row, float age, Object& unit)
    {
        unit.SetActive(false);
        Actor& actor = m_actors.emplace_back(Actor{&unit, age, {}});
        std::istringstream wishes(row.clip.substr(1));
        for (std::string wish; std::getline(wishes, wish, ',');)
            actor.wishes.emplace_back(std::strtof(wish.c_str(), nullptr), wish.substr(wish.find('=') + 1));
    }

    // All of them get as old as they are to be, at the same time.
    void PlayActors()
    {
        float left = 0;
        for (const Actor& actor : m_actors)
            left = std::max(left, actor.age);
        for (; left > -STEP / 2 && !m_actors.empty(); left -= STEP) {
            for (Actor& actor : m_actors) {
                const float age = actor.age - left;
                if (age < -STEP / 2)
                    continue;
                actor.unit->SetActive(true);
                while (!actor.wishes.empty() && actor.wishes.front().first <= age + STEP / 2) {
                    Ask(*actor.unit->NeedBelow<Animator>(), actor.wishes.front().second);
                    actor.wishes.erase(actor.wishes.begin());
                }
            }
            App::Step();
        }
    }
    static void Ask(Animator& animator, const std::string& wish)
    {
        for (const Controller::State& state : animator.GetController()->States()) {
            if (state.name == wish && state.trigger)
                animator.SetTrigger(wish);
            else
                animator.SetBool(state.name, state.name == wish);
        }
    }

    Object& m_root = Object::Make("Strip");
    glm::ivec2 m_size = Device::Size();
    std::vector<Actor> m_actors;
    float m_top = 0; // of the next row
};

} // namespace

void DrawStrip(const std::vector<std::string>& rows, const std::filesystem::path& picture)
{
    Strip().Draw(rows, picture);
}

} // namespace engine
