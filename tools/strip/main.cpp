/*
 * Turns each argument into a Row, and each Row into a band of pictures under the one before, in
 * one scene that is saved as one image. Draw chooses the moments and hands each to Pose, which
 * sets a clip's pose at once, or to Act, which puts a sleeping unit into s_actors. PlayActors then
 * runs the app until the units there have reached their ages together. So the rows must be laid
 * out before anything plays, and the picture is taken last. Coordinates are in units, with y going
 * down from 0 into the negative.
 */
#include "core/files/asset_mgr.h"
#include "core/files/path_util.h"
#include "engine/anim/animator.h"
#include "engine/app/app.h"
#include "engine/draw/camera.h"
#include "engine/draw/device.h"
#include "engine/draw/font.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/object/template.h"

#include <cstdio>
#include <sstream>

// Draws clips on those who play them as strips, a row each, so that one sees a whole movement in one picture:
//
//   SDL_VIDEODRIVER=offscreen build/strip run.png character_ines:person_run:walks=yes unit_dog:beast_attack_bite
//
// A row is TEMPLATE:CLIP, and may go on with
//   hold=PICTURE  in the hand     over=CLIP  on top      frames=10      from=0 to=1  a part of the clip
//   walks=yes     it walks, and the ground passes below it: a foot that stands must go with the marks
//   high=1.75     units that a row shows                   ground=A58F6E
//
// In place of a clip it may be what the game asks of the animator, and when: then it plays by itself, as in the game.
//   character_ines:@0=Run,0.5=Attack_Prepare,1.2=Attack:to=2
namespace {

using namespace engine;

constexpr float PIXELS = 62; // a unit
constexpr float ACROSS = 21.4f;
constexpr float LABEL = 2.8f;
constexpr float WALKING = 1.3f; // units a second at clip speed 1
constexpr float MARKS = 0.65f;
// What PlayActors counts for one app.Step().
constexpr float STEP = 1 / 60.0f;
constexpr const char* FONT = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

struct Row {
    explicit Row(const std::string& text)
    {
        std::istringstream words(text);
        std::getline(words, unit, ':');
        std::getline(words, clip, ':');
        // An option without '=' is kept with an empty value, and one given twice keeps the last.
        for (std::string option; std::getline(words, option, ':');) {
            const size_t equals = option.find('=');
            options[option.substr(0, equals)] = equals == std::string::npos ? "" : option.substr(equals + 1);
        }
    }
    // The default also takes the value that is read, which is why both arms return it: the
    // condition is there to run ReadValue before the return.
    float Number(const char* name, float other) const
    {
        const auto found = options.find(name);
        return found == options.end() || !ReadValue(std::string_view(found->second), other) ? other : other;
    }
    std::string Text(const char* name, const char* other = "") const
    {
        const auto found = options.find(name);
        return found == options.end() ? other : found->second;
    }

    std::string unit;
    std::string clip;
    std::map<std::string, std::string> options;
};

// From the text of a template.
Object& Make(const std::string& text, glm::vec2 place)
{
    Faults faults;
    const auto made = Template::Compile(ReadMarkup("<template>" + text + "</template>", "strip", faults), faults);
    if (!made)
        throw std::runtime_error(faults.front().Text());
    Object& object = made->Instantiate();
    object.SetPosition(place);
    return object;
}

// The letters are made at size 20 and scaled down to the size asked for. The box is 400 wide and
// centred on its object, so it is moved right by half its scaled width to let the text begin at
// place: by 1.6 units for size 0.16.
void Write(const std::string& text, glm::vec2 place, float size)
{
    Make(fmt::format("<o scale='{}'><Canvas world='yes' layer='9'/><o at='center' size='400 40'>"
                     "<Text text='{}' size='20' align='left' color='#2B2542'/></o></o>",
                     size / 20, text),
         place + glm::vec2(200 * size / 20, 0));
}

// The corners are already scene coordinates, so the object stays at 0, 0. The color comes without
// '#', and so does the option ground. Backdrop, ground and marks use the orders -10, -9 and -8, so
// that each covers the one before.
void Paint(glm::vec2 min, glm::vec2 max, const std::string& color, int order)
{
    Make(fmt::format("<o><ShapeRenderer color='#{}' order='{}' points='{} {}, {} {}, {} {}, {} {}'/></o>", color, order,
                     min.x, min.y, max.x, min.y, max.x, max.y, min.x, max.y),
         {0, 0});
}

Object& MakeUnit(const Row& row, glm::vec2 middle)
{
    Object* unit = CAssetMgr::Load<Object>(row.unit);
    if (!unit)
        throw std::runtime_error("there is no template " + row.unit);
    unit->SetPosition(middle);
    if (!row.Text("hold").empty()) {
        auto& held = unit->Find("Weapon_Idle")->GetOrAdd<SpriteRenderer>();
        held.SetSprite(FindAsset<Sprite>(row.Text("hold")));
        held.SetOrder(-1, 1);
    }
    return *unit;
}

// One moment of a clip.
void Pose(const Row& row, const Clip& clip, float time, glm::vec2 middle, glm::vec2 corner)
{
    Object& unit = MakeUnit(row, middle);
    std::vector<Look> looks;
    // The looks come from the first animator that has some, and go to the rig with each pose
    // below.
    for (Animator* animator : unit.GetAllBelow<Animator>()) {
        if (looks.empty())
            looks = animator->Looks();
        animator->Rest();
    }
    ClipSet clips;
    const ClipSet::Member* main = clips.Add(FindAsset<Clip>(row.clip));
    const ClipSet::Member* over = row.Text("over").empty() ? nullptr : clips.Add(FindAsset<Clip>(row.Text("over")));
    Rig rig;
    rig.Bind(unit, clips);
    rig.Pose(*main, time, 1, looks);
    if (over)
        rig.Add(*over, over->clip->TimeAfter(time), 1, looks);
    rig.Show();
    const auto told = std::find_if(clip.moments.begin(), clip.moments.end(), [&](const Clip::Moment& moment) {
        // A moment counts as met within a fortieth of the clip to either side. In a clip of 1
        // second that is 0.025: the picture at 0.33 names a moment at 0.32, but not one at 0.30.
        // One that falls between two pictures isn't named.
        return std::abs(moment.at - time) < clip.length / 40;
    });
    Write(fmt::format("{:.2f} {}", time, told == clip.moments.end() ? "" : told->name), corner, 0.16f);
}

// Somebody who plays by himself, and is that old when the picture is taken.
struct Actor {
    Object& unit;
    float age;
    std::vector<std::pair<float, std::string>> wishes; // and when they come
};

// Filled by Act while the rows are laid out, and played by PlayActors afterwards.
std::vector<Actor> s_actors;

void Act(const Row& row, float age, glm::vec2 middle, glm::vec2 corner)
{
    Actor& actor = s_actors.emplace_back(Actor{MakeUnit(row, middle), age, {}});
    // It sleeps until PlayActors finds that its time has begun, or it would grow older than its
    // picture says.
    actor.unit.SetActive(false);
    std::istringstream wishes(row.clip.substr(1));
    for (std::string wish; std::getline(wishes, wish, ',');) {
        const size_t equals = wish.find('=');
        // strtof stops at the '=', so "0.5=Attack_Prepare" gives 0.5 and the name. Without '=',
        // npos + 1 wraps to 0 and the whole text is the name: "@Run" asks for Run at 0. PlayActors
        // looks at the front wish alone, so they must be given in order of time.
        actor.wishes.emplace_back(std::strtof(wish.c_str(), nullptr), wish.substr(equals + 1));
    }
    Write(fmt::format("{:.2f}", age), corner, 0.16f);
}

// All of them get as old as they are to be, at the same time.
void PlayActors(App& app)
{
    float left = 0;
    for (const Actor& actor : s_actors)
        left = std::max(left, actor.age);
    // Counts down to the moment of the picture. If the oldest is to be 2 and another 0.5, the
    // second wakes when 0.5 is left, 1.5 seconds after the first. The half steps absorb the
    // rounding that repeated subtraction piles up. Without actors this still makes one step.
    for (; left > -STEP / 2; left -= STEP) {
        for (Actor& actor : s_actors) {
            const float age = actor.age - left;
            if (age < -STEP / 2)
                continue;
            actor.unit.SetActive(true);
            Animator& animator = *actor.unit.GetBelow<Animator>();
            while (!actor.wishes.empty() && actor.wishes.front().first <= age + STEP / 2) {
                const std::string wish = actor.wishes.front().second;
                for (const Controller::State& state : animator.GetController()->States()) {
                    // A state with a trigger is set off once; the others are switches, and those
                    // not wished for are turned off. So a new wish ends the one before, and a name
                    // that no state has turns them all off.
                    if (state.name == wish && state.trigger)
                        animator.SetTrigger(wish);
                    else
                        animator.SetBool(state.name, state.name == wish);
                }
                actor.wishes.erase(actor.wishes.begin());
            }
        }
        app.Step();
    }
}

// Returns how high it is.
float Draw(const Row& row, float top)
{
    const bool acts = row.clip.starts_with('@');
    const Ref<Clip> clip = acts ? nullptr : FindAsset<Clip>(row.clip);
    if (!clip && !acts)
        throw std::runtime_error("there is no clip " + row.clip);
    // For one who acts the length is 1, so from and to are seconds there, while for a clip they
    // are parts of its length.
    const float length = acts ? 1 : clip->length;
    const float high = row.Number("high", 1.75f);
    const int frames = int(row.Number("frames", 10));
    const float width = (ACROSS - LABEL) / float(frames);
    const float begin = length * row.Number("from", 0);
    const float end = length * row.Number("to", 1);
    Write(acts ? "plays" : row.clip, {0.1f, top - high / 2 + 0.12f}, 0.2f);
    Write(row.unit, {0.1f, top - high / 2 - 0.15f}, 0.16f);
    for (int i = 0; i < frames; ++i) {
        // A loop ends where it begins, so its last picture stops one short of the end: ten
        // pictures of 1 second stand at 0, 0.1 to 0.9. Otherwise the last one stands exactly at
        // the end, at 0, 0.11 to 1.
        const float time = begin + (end - begin) * float(i) / float(clip && clip->loop ? frames : frames - 1);
        const float left = LABEL + width * float(i);
        Paint({left, top - high}, {left + width - 0.03f, top - 0.03f}, row.Text("ground", "A58F6E"), -9);
        // How far the marks have moved left by now. They are 0.65 apart, so the remainder is
        // enough: after 0.25 seconds it is 0.325, and the first mark stands 0.325 from the left
        // edge. The option counts by being there, whatever its value.
        const float way = row.options.contains("walks") ? std::fmod(time * WALKING, MARKS) : 0;
        for (float mark = left + MARKS - way; mark < left + width - 0.05f; mark += MARKS)
            Paint({mark, top - high}, {mark + 0.04f, top - high + 0.15f}, "2B2542", -8);
        const glm::vec2 middle{left + width / 2, top - high / 2};
        const glm::vec2 corner{left + 0.05f, top - 0.13f};
        if (acts)
            Act(row, time, middle, corner);
        else
            Pose(row, *clip, time, middle, corner);
    }
    return high;
}

void DrawAll(App& app, const std::vector<Row>& rows, const char* file)
{
    Paint({0, -1000}, {ACROSS, 0}, "C9BFD6", -10);
    float top = 0;
    for (const Row& row : rows)
        top -= Draw(row, top);
    Object& eye = Object::Make("Camera");
    // Two rows of 1.75 leave top at -3.5: the eye looks at the middle, -1.75, takes half the
    // height as its size, and the picture gets 3.5 * 62 = 217 pixels in height. Width and height
    // use the same PIXELS, so nothing is stretched.
    eye.SetPosition({ACROSS / 2, top / 2});
    eye.Add<Camera>().SetSize(-top / 2);
    Device::SetSize({int(ACROSS * PIXELS), int(-top * PIXELS)});
    PlayActors(app);
    app.Step();
    App::SavePicture(file);
}

} // namespace

int main(int argc, char** argv)
{
    if (argc < 3) {
        std::fputs("usage: strip FILE TEMPLATE:CLIP[:OPTION=VALUE...]...\n", stderr);
        return 2;
    }
    const auto folder = std::filesystem::path(argv[0]).parent_path();
    App app({"Strip", {1334, 750}, folder / "strip_data"});
    const char* content = std::getenv("CONTENT");
    // CONTENT takes the place of the folder beside the program, which for build/strip is
    // build/content/assetbundle.
    CPathUtil::SetAssetBundlePath(content ? content : folder / "content/assetbundle");
    CAssetMgr::Instance()->Create();
    const auto font = Font::Open(FONT);
    // Write names no font in its markup, so the default is set before anything is drawn.
    Font::SetDefault(font.get());
    try {
        DrawAll(app, {argv + 2, argv + argc}, argv[1]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    Font::SetDefault(nullptr);
    return 0;
}
