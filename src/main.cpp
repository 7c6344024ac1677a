#include "core/develop/console_util.h"
#include "core/develop/log_util.h"
#include "core/files/asset_mgr.h"
#include "core/files/path_util.h"
#include "core/game_config.h"
#include "core/text/language_mgr.h"
#include "engine/app/app.h"
#include "engine/app/log.h"
#include "engine/app/script.h"
#include "engine/object/register.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "shell/startup_profile.h"

#include <cstdio>

namespace {

constexpr const char* FIRST_SCENE = "SplashScene";

struct Options {
    std::filesystem::path content;
    std::filesystem::path data;
    std::filesystem::path script;
    std::filesystem::path pictures = ".";
    float seconds = 0;
};

std::filesystem::path HomeFolder()
{
    if (const char* data = std::getenv("XDG_DATA_HOME"))
        return data;
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : ".") / ".local/share";
}

bool ReadOptions(int argc, char** argv, Options& options)
{
    options.content = std::filesystem::path(argv[0]).parent_path() / "content/assetbundle";
    options.data = HomeFolder() / "small-talk";
    for (int i = 1; i + 1 < argc; i += 2) {
        const std::string name = argv[i];
        const std::string value = argv[i + 1];
        if (name == "--content")
            options.content = value;
        else if (name == "--data")
            options.data = value;
        else if (name == "--drive")
            options.script = value;
        else if (name == "--pictures")
            options.pictures = value;
        else if (name != "--seconds" || !engine::ReadValue(value, options.seconds))
            return false;
    }
    return argc % 2 == 1;
}

// The scenes lie in bundles too, so this comes before the first one.
void OpenContent(const std::filesystem::path& folder)
{
    CPathUtil::SetAssetBundlePath(folder);
    CAssetMgr::Instance()->Create();
    if (!engine::FindAsset<engine::Template>(FIRST_SCENE))
        throw std::runtime_error(fmt::format("{} holds no packed content", folder.string()));
    CLanguageMgr::Instance().Create();
}

int Play(const Options& options)
{
    const auto profile = sStartupProfile::Load(options.data / "profile.json");
    const auto data = profile.szDataFolder.empty() ? options.data.string() : profile.szDataFolder;
    engine::App app({"Small Talk", {1334, 750}, data});
    if constexpr (DGameConfig::eEnvironment == DGameConfig::Development) {
        CLogUtil::Instance().Create();
        CConsoleUtil::Instance()->Create();
    }
    profile.Apply();
    OpenContent(options.content);
    engine::World::Get().LoadScene(FIRST_SCENE);

    engine::Script script(options.pictures);
    if (!options.script.empty()) {
        const std::string failure = script.Run(options.script);
        if (!failure.empty())
            std::fprintf(stderr, "%s\n", failure.c_str());
        return failure.empty() ? 0 : 1;
    }
    if (options.seconds > 0) {
        script.Do(fmt::format("wait {}", options.seconds));
        script.Do("picture last.png");
        return 0;
    }
    app.Run();
    return 0;
}

} // namespace

int main(int argc, char** argv)
{
    Options options;
    if (!ReadOptions(argc, argv, options)) {
        std::fputs("usage: game [--content DIR] [--data DIR] [--drive FILE] [--pictures DIR] [--seconds N]\n", stderr);
        return 2;
    }
    try {
        return Play(options);
    } catch (const std::exception& error) {
        engine::log::Error("the game can't start: {}", error.what());
        return 1;
    }
}
