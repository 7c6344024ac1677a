/*
 * Measures a crowded fight with its full screen of controls, in three ways: the processor's work
 * for a frame, the share that light has in it, and the whole frame on a real device. Small
 * functions put the markup together from pictures, labels, bars and buttons; it is then compiled
 * to templates. One class opens the content, sets up place, camera, people and screen, and clears
 * the world when it goes. The first two benchmarks collect the frame into a batch and need no
 * device, while the third opens one first.
 */
#include "core/files/asset_mgr.h"
#include "core/files/path_util.h"
#include "engine/app/frame.h"
#include "engine/draw/batch.h"
#include "engine/draw/camera.h"
#include "engine/draw/device.h"
#include "engine/draw/font.h"
#include "engine/draw/place_light.h"
#include "engine/draw/screen.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/ui/draw_frame.h"

#include <benchmark/benchmark.h>

#include <chrono>

// A fight as it is drawn in play: the Steepwood, twenty people with plates over their heads, and a full screen of icons and
// numbers over them.
namespace {

using namespace engine;

// Both the camera and the crowd are placed around this point.
constexpr glm::vec2 FIGHT(34, 23);
constexpr int PEOPLE = 20;

std::filesystem::path BuildFolder()
{
    return std::filesystem::read_symlink("/proc/self/exe").parent_path();
}

// The markup of one object with an Image. What is given as inside becomes its children, written
// after the Image; what is given as more goes into the Image tag as further attributes. Neither is
// escaped or checked here.
std::string Picture(std::string_view at, glm::vec2 place, glm::vec2 size, std::string_view sprite,
                    std::string_view inside = "", std::string_view more = "")
{
    return fmt::format("<o at='{}' pos='{} {}' size='{} {}'><Image sprite='{}' {}/>{}</o>", at, place.x, place.y,
                       size.x, size.y, sprite, more, inside);
}

std::string Label(std::string_view text, int size, std::string_view at = "center", glm::vec2 place = {0, 0})
{
    return fmt::format("<o at='{}' pos='{} {}' size='160 30'><Text text='{}' size='{}' align='center' color='#FBF4E2' "
                       "outline='#262138' outlineWidth='2.5'/></o>",
                       at, place.x, place.y, text, size);
}

// The fill is the same for every bar, 0.6, whatever its text says: "62/240" and "96/200" look
// equally full. The label follows the fill in the markup.
std::string Bar(std::string_view at, glm::vec2 place, glm::vec2 size, std::string_view color, std::string_view text)
{
    const std::string fill = fmt::format("<o at='fill' margin='2'><Image sprite='ui_bar' type='filled' fill='0.6' "
                                         "color='{}'/></o>",
                                         color);
    return Picture(at, place, size, "ui_bar_back", fill + Label(text, 21), "type='sliced'");
}

// The icon takes six tenths of the button, so a button of 76 has an icon of 45.6. Unlike in
// Picture, what is given as more is markup for further children, not attributes.
std::string Button(std::string_view at, glm::vec2 place, float size, std::string_view icon, std::string_view more = "")
{
    return Picture(at, place, {size, size}, "hud_button",
                   Picture("center", {0, 0}, glm::vec2(size * 0.6f), icon) + std::string(more));
}

// The scale brings the plate from interface sizes to those of the world: 160 by 60 becomes 1.6 by
// 0.6.
std::string Plate()
{
    return "<template name='plate'><o scale='0.01'><Canvas world='yes' layer='4'/><o at='center' size='160 60'>" +
           Label("Hushed Miner", 22, "top") + Bar("bottom", {10, 0}, {110, 18}, "#C65B3C", "140") +
           Picture("bottom-left", {0, -4}, {28, 28}, "ui_badge", Label("22", 18)) + "</o></o></template>";
}

std::string Screen()
{
    // The template and its outermost object are opened here and closed in the return, so each
    // piece added between has to close its own tags.
    std::string all =
        "<template name='screen'><o><Canvas/><o at='fill'><Image sprite='ui_vignette' color='#973B2380'/></o>";
    all += Picture("top-left", {44, -20}, {110, 110}, "hud_portrait",
                   Picture("center", {0, 0}, {90, 90}, "portrait_ines"));
    all += Bar("top-left", {150, -30}, {260, 34}, "#CA000E", "62/240") +
           Picture("top-left", {136, -26}, {44, 44}, "icon_heart");
    all += Bar("top-left", {150, -76}, {220, 32}, "#74DC15", "96/200") +
           Picture("top-left", {136, -72}, {44, 44}, "icon_hunger");
    all += Button("top-left", {400, -30}, 36, "icon_plus") + Button("top-left", {364, -76}, 36, "icon_plus");
    all += Picture("top-left", {150, -120}, {38, 38}, "buff_bleeding") + Label("Bleeding", 22, "top-left", {190, -124});
    all += Picture("top-left", {300, -120}, {38, 38}, "buff_badly_hurt") +
           Label("Badly Hurt", 22, "top-left", {340, -124});
    all +=
        Picture("top-left", {44, -190}, {74, 74}, "hud_portrait", Picture("center", {0, 0}, {60, 60}, "portrait_otto"));
    all += Picture("top-left", {140, -190}, {74, 46}, "ui_panel_dark", Picture("center", {0, 0}, {30, 30}, "icon_task"),
                   "type='sliced'");
    all += Picture("top", {230, -40}, {180, 40}, "ui_panel_dark", Label("Day 12  20:10", 24), "type='sliced'");
    const char* const pages[] = {"icon_home", "icon_map", "icon_task", "icon_settings", "icon_advice"};
    // The buttons go from right to left, 86 apart, at -44, -130, -216, -302 and -388. Only the
    // third, with icon_task, has a badge.
    for (int i = 0; i < 5; ++i)
        all += Button("top-right", {-44 - 86.0f * float(i), -20}, 76, pages[i],
                      i == 2 ? Picture("top-right", {0, 0}, {30, 30}, "ui_badge", Label("2", 20)) : "");
    all += Button("right", {-110, 170}, 96, "icon_no") + Button("right", {-250, -40}, 92, "icon_fire");
    all += Button("right", {-150, 20}, 104, "item_bandage") +
           Button("bottom-right", {-300, 60}, 92, "item_revolver_rounds", Label("2", 28, "bottom-right"));
    // The character at index 7 is the first after "bottom-", so 'l' means the left side. The
    // offset is positive there and negative on the right, which moves both sticks inwards.
    for (const char* side : {"bottom-left", "bottom-right"})
        all += Picture(side, {side[7] == 'l' ? 80 : -66, 70}, {220, 220}, "ui_joystick_base",
                       Picture("center", {0, 0}, {90, 90}, "ui_joystick_stick"));
    const char* const held[] = {"item_felling_axe", "item_station_revolver", "item_bandage"};
    // The slots are 140 apart, at -70, 70 and 210, and the middle one is shown as selected.
    for (int i = 0; i < 3; ++i)
        all += Picture("bottom", {-70 + 140.0f * float(i), 20}, {128, 72}, i == 1 ? "ui_slot_selected" : "ui_slot_dark",
                       Picture("center", {0, 4}, {56, 56}, held[i]) + Bar("bottom", {0, 4}, {90, 8}, "#FFFFFF", "2"),
                       "type='sliced'");
    all += Button("bottom", {-190, 20}, 88, "icon_bag") + Label("94", 52, "center", {330, 240}) +
           Label("22", 34, "center", {100, 60});
    return all + "</o></template>";
}

std::unique_ptr<Template> Compile(const std::string& text)
{
    Faults faults;
    auto made = Template::Compile(ReadMarkup(text, "bench", faults), faults);
    // Faults of reading and of compiling gather in the same list. Throwing the first one stops the
    // benchmark, so that a mistake in the markup isn't measured as an emptier picture.
    if (!faults.empty())
        throw std::runtime_error(faults[0].Text());
    return made;
}

// Everything that is drawn, for as long as it lives. There can be only one at a time, because it
// sets the default font and its destructor clears the whole world.
class Fight {
public:
    Fight()
    {
        // The font is opened by the member's initializer, so it is there before this body runs. It
        // becomes the default before any text is made.
        Font::SetDefault(m_font.get());
        CPathUtil::SetAssetBundlePath(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                      "content/assetbundle");
        CAssetMgr::Instance()->Create();
        m_place = FindAsset<Template>("scene_steepwood")->Instantiate();
        Object& camera = Object::Make("camera");
        camera.SetPosition(FIGHT);
        camera.Add<Camera>().SetSize(4.25f);
        const auto plate = Compile(Plate());
        for (int i = 0; i < PEOPLE; ++i) {
            const char* const who[] = {"character_ines", "character_otto", "character_june"};
            // Four rows of five around the middle: person 0 stands at (-5.6, -2.9) from it and
            // person 19 at (5.6, 2.8).
            const glm::vec2 place = FIGHT + glm::vec2(float(i % 5) * 2.8f - 5.6f, float(i / 5) * 1.9f - 2.9f);
            Object& person = FindAsset<Template>(who[i % 3])->Instantiate();
            person.SetPosition(place);
            // The plate is an object of its own and not a child of the person, so it stays upright
            // when the person turns.
            plate->Instantiate().SetPosition(place + glm::vec2(0, 0.9f));
            m_people.push_back(&person);
        }
        Compile(Screen())->Instantiate();
    }
    ~Fight()
    {
        // The objects go first, while the font still exists. The members are destroyed only after
        // this body, so the default font is taken back in time.
        World::Get().Clear();
        Font::SetDefault(nullptr);
    }

    // The processor's part of a frame in which everybody turns.
    void Draw(Batch& batch)
    {
        // A new rotation for everybody in each frame means that no person's placement can be
        // carried over from the frame before.
        for (Object* person : m_people)
            person->SetLocalRotation(person->LocalRotation() + 1);
        RunFrame(1 / 60.0f);
        // Emptied first, so that the batch holds one frame and the count of calls read from it is
        // that of the last frame.
        batch.Clear();
        CollectFrame(batch);
    }

    Object& Place() const { return *m_place; }

private:
    Ref<Object> m_place;
    std::unique_ptr<Font> m_font = Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    // The world owns these people; the pointers hold until it is cleared.
    std::vector<Object*> m_people;
};

void FightInTheSteepwood(benchmark::State& state)
{
    Fight fight;
    Batch batch;
    for (auto _ : state)
        fight.Draw(batch);
    state.counters["calls"] = batch.Calls();
}
BENCHMARK(FightInTheSteepwood)->Unit(benchmark::kMicrosecond);

// What it takes more of the processor than the same fight without light.
void LightOfAFight(benchmark::State& state)
{
    constexpr int FRAMES = 50;
    Fight fight;
    Batch batch;
    PlaceLight& light = *fight.Place().GetBelow<PlaceLight>();
    // Gives the mean time of one frame in seconds, over FRAMES frames with the light on or off.
    const auto seconds = [&](bool isLit) {
        light.SetEnabled(isLit);
        const auto begin = std::chrono::steady_clock::now();
        for (int i = 0; i < FRAMES; ++i)
            fight.Draw(batch);
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() / FRAMES;
    };
    // Reports the difference as the time of the round: 2.0 ms with light and 1.6 ms without give
    // 0.4 ms. Noise can make the dark frames the slower ones, and then zero is reported instead of
    // a negative time.
    for (auto _ : state)
        state.SetIterationTime(std::max(seconds(true) - seconds(false), 0.0));
}
// The number of rounds is fixed, because the reported time is much shorter than the real one and
// the library would otherwise choose far too many rounds to fill its minimum time.
BENCHMARK(LightOfAFight)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(20);

// All of it, with whatever draws here; fight.png beside the program shows it.
void FightOnTheScreen(benchmark::State& state)
{
    constexpr glm::ivec2 size(1600, 740);
    Device::Open("bench", size);
    Screen::SetSize(size);
    {
        // The inner block ends the fight, with its font and objects, before the device is closed.
        Fight fight;
        const auto show = [] {
            RunFrame(1 / 60.0f);
            Device::Present();
        };
        show(); // pictures are read and letters drawn
        for (auto _ : state)
            show();
        // One more frame is drawn after the timing and saved without being presented.
        DrawFrame();
        Device::SavePicture(BuildFolder() / "fight.png");
    }
    Device::Close();
}
BENCHMARK(FightOnTheScreen)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
