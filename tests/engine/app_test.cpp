#include "engine/app/app.h"
#include "engine/draw/screen.h"

#include <gtest/gtest.h>

#include <csignal>

namespace {

using namespace engine;

// What would else be lost is saved then. Whoever is told twice, or is heard by nobody, goes on with it.
TEST(App, HearsThatItIsToEnd)
{
    const glm::vec2 screen = Screen::Size();
    const auto folder = std::filesystem::temp_directory_path() / "app_test";
    for (const int signal : {SIGTERM, SIGHUP}) {
        SCOPED_TRACE(signal);
        std::signal(signal, SIG_DFL); // "nohup ./test" works, too
        {
            App app({"test", {16, 16}, folder});
            Tracked listener;
            bool isTold = false;
            App::Closing().Add({listener, [&] { isTold = true; }});
            std::raise(SIGPIPE);
            App::Step();
            EXPECT_FALSE(isTold);
            std::raise(signal);
            App::Step();
            EXPECT_TRUE(isTold);
            EXPECT_TRUE(App::IsQuitting());
        }
        std::raise(signal); // a save may still run
        std::signal(signal, SIG_DFL);
    }
    std::signal(SIGPIPE, SIG_DFL);
    std::filesystem::remove_all(folder);
    Screen::SetSize(screen);
}

} // namespace
