#include "core/develop/console_util.h"
#include "core/develop/log_util.h"
#include "engine/app/app.h"
#include "engine/app/input.h"
#include "engine/app/replace_file.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "support/game_test.h"

#include <sstream>

namespace {

using engine::log::Level;

TEST(FileLog, HoldsAllThatWasLoggedBeforeItWasClosed)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("log_test_{}", getpid());
    QFileLogOutput file(folder);
    constexpr int LINES = 2000;
    const auto write = [&](const char* who) {
        for (int i = 0; i < LINES; ++i)
            file.Log({Level::Info, fmt::format("{} {}", who, i)});
    };
    std::thread other(write, "b");
    write("a");
    other.join();
    file.Log({Level::Error, "gone", "save.cpp:7"});
    file.Close();
    file.Log({Level::Info, "late"});

    std::ifstream text(folder / "Log/gamelog.txt");
    std::map<std::string, int> next;
    std::vector<std::string> others;
    for (std::string line; std::getline(text, line);) {
        std::istringstream words(line.substr(line.find('\t') + 1));
        std::string who;
        if (int number = 0; words >> who >> number)
            EXPECT_EQ(number, next[who]++) << who;
        else
            others.push_back(line.substr(line.find('\t') + 1));
    }
    EXPECT_EQ(next, (std::map<std::string, int>{{"a", LINES}, {"b", LINES}}));
    EXPECT_EQ(others, (std::vector<std::string>{std::string(117, '-'), "gone", "save.cpp:7", std::string(117, '-')}));
    std::filesystem::remove_all(folder);
}

// It ends as it would without a log, and has said there by what.
TEST(FileLog, TellsOfACrash)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("crash_{}", getpid());
    const auto crash = [&] {
        engine::outside::OpenDataFolder(folder);
        CLogUtil::Instance().Create();
        std::thread([] { throw std::runtime_error("no rails"); }).join();
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "no rails");
    const std::string text = engine::ReadBytes(folder / "Log/gamelog.txt").value_or("");
    EXPECT_NE(text.find("no rails"), text.npos) << text;
    EXPECT_NE(text.find("SIGABRT"), text.npos) << text;
    std::filesystem::remove_all(folder);
}

class ConsoleTest : public GameTest {
protected:
    void Fingers(int from, int to, engine::input::PointerInput::Kind kind)
    {
        for (int id = from; id < to; ++id)
            engine::input::Push(engine::input::PointerInput{kind, id, {1, 1}});
        Frames(2);
    }
    bool IsShown()
    {
        const engine::Object* window = CConsoleUtil::Instance()->GetObject().Find("UI_Console", engine::Need::Optional);
        return window && window->IsActive();
    }
};

TEST_F(ConsoleTest, EightFingersShowAndHideIt)
{
    using engine::input::PointerInput;
    CConsoleUtil::Instance()->Create();
    Fingers(0, 7, PointerInput::Down);
    EXPECT_FALSE(IsShown());
    Fingers(7, 8, PointerInput::Down);
    EXPECT_TRUE(IsShown());
    Fingers(7, 8, PointerInput::Up);
    Fingers(7, 8, PointerInput::Down);
    EXPECT_TRUE(IsShown());
    Fingers(0, 8, PointerInput::Up);
    Fingers(0, 8, PointerInput::Down);
    EXPECT_FALSE(IsShown());
    Fingers(0, 8, PointerInput::Up);
}

TEST_F(ConsoleTest, ItTellsTheLog)
{
    CConsoleUtil::Instance()->Create();
    engine::input::Push(engine::input::KeyInput{engine::input::Key::F12});
    engine::log::Warning("twice");
    engine::log::Warning("twice");
    Frames();
    engine::Object& console = CConsoleUtil::Instance()->GetObject();
    const auto text = [&] { return console.Find("Lb_Log")->Get<engine::Text>()->GetText(); };
    EXPECT_EQ(text(), "<color=#FFE060>twice</color>\n<color=#FFE060>twice</color>\n");
    console.Find("Tg_Collapse")->Get<engine::Toggle>()->SetOn(true);
    Frames();
    EXPECT_EQ(text(), "<color=#FFE060>twice</color>\n");
}

TEST_F(ConsoleTest, ItsControlsTellWhatTheyDoAndItsTopIsDragged)
{
    using engine::input::PointerInput;
    CConsoleUtil::Instance()->Create();
    engine::input::Push(engine::input::KeyInput{engine::input::Key::F12});
    Frames();
    engine::Object& console = CConsoleUtil::Instance()->GetObject();
    const auto point = [this](PointerInput::Kind kind, glm::vec2 place) {
        engine::input::Push(PointerInput{kind, engine::input::MOUSE, place});
        Frames();
    };
    engine::Object& clear = *console.Find("Bt_Clear");
    point(PointerInput::Move, engine::Canvas::MiddleOf(clear));
    EXPECT_TRUE(clear.Find("Tip")->IsActive());
    const glm::vec2 top = engine::Canvas::MiddleOf(*console.Find("Band"));
    point(PointerInput::Down, top);
    EXPECT_FALSE(clear.Find("Tip")->IsActive());
    point(PointerInput::Move, top - glm::vec2(50, 20));
    point(PointerInput::Up, top - glm::vec2(50, 20));
    EXPECT_EQ(engine::Canvas::MiddleOf(*console.Find("Band")), top - glm::vec2(50, 20));
}

TEST_F(GameTest, TheFrameCounterShowsWhenItIsToldTo)
{
    engine::Object& scene =
        Make("<template name='s'><o><ShowFPS text='on' enableDebug='yes'/><ShowFPS text='off'/>"
             "<o name='on' size='9 9'><Text/></o><o name='off' size='9 9'><Text text='x'/></o></o></template>");
    Seconds(0.6f);
    EXPECT_EQ(scene.Find("on")->Get<engine::Text>()->GetText(), "FPS:60.00");
    EXPECT_EQ(scene.Find("off")->Get<engine::Text>()->GetText(), "");
}

} // namespace
