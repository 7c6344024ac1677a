#pragma once

#include "core/client_global.h"
#include "core/files/asset_mgr.h"
#include "core/files/path_util.h"
#include "core/text/language_mgr.h"
#include "engine/app/frame.h"
#include "engine/app/random.h"
#include "engine/draw/batch.h"
#include "engine/draw/camera.h"
#include "engine/draw/font.h"
#include "engine/draw/screen.h"
#include "engine/object/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/draw_frame.h"
#include "entity/game_world.h"

#include "../tests/support/memory_save.h"

// A new game with the packed content, in one of its places.
class PackedGame {
public:
    PackedGame(int32_t nSceneID, int32_t nSpawnPointID)
    {
        engine::SeedRandom(1);
        engine::Screen::SetSize({1600, 740});
        engine::Font::SetDefault(m_font.get());
        CPathUtil::SetAssetBundlePath(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                      "content/assetbundle");
        CAssetMgr::Instance()->Create();
        CLanguageMgr::Instance().LoadLanguageDic();
        engine::Object::Make("SceneRoot");
        engine::Object::Make("LayoutMgr").Add<engine::Canvas>();
        engine::Object::Make("camera").Add<engine::Camera>();
        CClientGlobal::CreateClientGlobal()->GetGameWorldSystem()->LaunchGameWorld(1, true, eGameDiffculty::Easy);
        CGameWorld::Active()->GoToScene(nSceneID, nSpawnPointID);
    }
    ~PackedGame()
    {
        CClientGlobal::Instance()->GetGameWorldSystem()->ShutDownCurGameWorld();
        CClientGlobal::Instance()->Release();
        engine::World::Get().Clear();
        engine::Font::SetDefault(nullptr);
    }

    // The processor's part.
    void Frame()
    {
        engine::RunFrame(1 / 60.0f);
        m_batch.Clear();
        engine::CollectFrame(m_batch);
    }
    int Calls() const { return m_batch.Calls(); }

private:
    MemorySave m_save;
    std::unique_ptr<engine::Font> m_font = engine::Font::Open("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    engine::Batch m_batch;
};
