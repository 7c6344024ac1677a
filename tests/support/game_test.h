#pragma once

#include "core/client_global.h"
#include "core/files/asset_mgr.h"
#include "core/text/language_mgr.h"
#include "support/world_test.h"

// A test with the game's own packed content: its assets, texts and tables, and the object below which layouts stand.
// The root is made when it is first asked for.
class GameTest : public WorldTest {
protected:
    // `templates` are the test's own, besides the game's: texts that may use the fragments.
    explicit GameTest(const std::vector<std::string>& templates = {});
    ~GameTest() override;

private:
    std::filesystem::path m_folder; // of the test's own content
};
