#include "engine/app/app.h"
#include "engine/draw/screen.h"

#include <gtest/gtest.h>

#include <csignal>

namespace {

using namespace engine;

// What would else be lost is saved then.
TEST(App, HearsThatItIsToEnd)
{
    const glm::vec2 screen = Screen::Size();
    const auto folder = std::filesystem::temp_directory_path() / "app_test";
    for (const int signal : {SIGTERM, SIGHUP}) {
        SCOPED_TRACE(signal);
        std::signal(signal, SIG_DFL); // "nohup ./test" works, too
        App app({"test", {16, 16}, folder});
        Tracked listener;
        bool isTold = false;
        App::Closing().Add({listener, [&] { isTold = true; }});
        std::raise(signal);
        App::Step();
        EXPECT_TRUE(isTold);
        EXPECT_TRUE(App::IsQuitting());
    }
    std::filesystem::remove_all(folder);
    Screen::SetSize(screen);
}

} // namespace
