#include "core/files/asset_mgr.h"
#include "core/files/path_util.h"
#include "engine/app/app.h"
#include "engine/app/random.h"
#include "engine/draw/camera.h"
#include "engine/draw/device.h"
#include "engine/object/object.h"

#include <cstdio>

// Takes pictures of a packed template, a place above all, as the game's camera shows it:
//
//   SDL_VIDEODRIVER=offscreen build/look scene_lidd lidd.png 30 20          15.1 units wide, round that point
//   SDL_VIDEODRIVER=offscreen build/look scene_lidd lidd.png 32 24 64 48    so much of it
//   SDL_VIDEODRIVER=offscreen build/look effect_fire fire.png 0 0 4 4 0.5   half a second later; the same chances each time
namespace {

constexpr float CAMERA_WIDTH = 15.1f;
constexpr float PIXELS_ACROSS = 1600;

float Number(int argc, char** argv, int i, float other)
{
    return argc > i ? std::strtof(argv[i], nullptr) : other;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc < 5) {
        std::fputs("usage: look TEMPLATE FILE X Y [WIDTH [HEIGHT [SECONDS]]]\n", stderr);
        return 2;
    }
    const float width = Number(argc, argv, 5, CAMERA_WIDTH);
    const float height = Number(argc, argv, 6, width * 9 / 16);
    const auto folder = std::filesystem::path(argv[0]).parent_path();
    engine::App app({"Look", glm::ivec2(PIXELS_ACROSS, PIXELS_ACROSS * height / width), folder / "look_data"});
    CPathUtil::SetAssetBundlePath(folder / "content/assetbundle");
    CAssetMgr::Instance()->Create();
    engine::SeedRandom(1);
    if (!CAssetMgr::Load<engine::Object>(argv[1]))
        return 1;
    engine::Object& eye = engine::Object::Make("Camera");
    eye.SetPosition({Number(argc, argv, 3, 0), Number(argc, argv, 4, 0)});
    eye.Add<engine::Camera>().SetSize(height / 2);
    const int frames = 3 + int(60 * Number(argc, argv, 7, 0));
    for (int frame = 0; frame < frames; ++frame)
        app.Step();
    engine::App::SavePicture(argv[2]);
    return 0;
}
