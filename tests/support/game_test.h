#pragma once

#include "core/asset_mgr.h"
#include "core/client_global.h"
#include "core/language_mgr.h"
#include "core/path_util.h"
#include "support/world_test.h"

// A test with the game's own packed content: its assets, texts and tables. The root is made when it is first asked for.
class GameTest : public WorldTest {
protected:
    GameTest()
    {
        const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
        CPathUtil::SetAssetBundlePath(program.parent_path().parent_path() / "content/assetbundle");
        CAssetMgr::Instance()->Create();
        CLanguageMgr::Instance().LoadLanguageDic();
    }
};
