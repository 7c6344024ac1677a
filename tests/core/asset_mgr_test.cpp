#include "core/files/asset_mgr.h"

#include "core/files/encrypt_helper.h"
#include "core/files/path_util.h"
#include "support/world_test.h"

#include <fstream>

namespace {

constexpr const char* KEY = "key-of-the-test";

// Notes "name!" for what it got and "name?" for what it didn't get.
struct Waiting : IAssetRequstHandler {
    void OnAssetRequestSucc(std::string_view name, engine::Tracked* obj) override
    {
        heard += fmt::format("{}!", name);
        got.emplace_back(obj);
    }
    void OnAssetRequestFailed(std::string_view name, std::string_view) override { heard += fmt::format("{}?", name); }

    std::string heard;
    std::vector<engine::Ref<engine::Tracked>> got;
};

// A unit that names a text of another bundle, a bundle that is broken and one that isn't there.
class AssetMgrTest : public WorldTest {
protected:
    AssetMgrTest()
    {
        std::filesystem::create_directories(m_folder);
        std::ofstream(m_folder / CPathUtil::ASSETBUNDLE_KEY) << KEY << '\n';
        Write("assetbundle", engine::WriteArchive({{"Text/AssetBundleManifest", "texts=\nunits=texts,gone\n"}}));
        Write("res_bundle.txt",
              "a.csv=old\nunit=units\na.csv=texts\nlost.csv=texts\nb.csv=broken\nc.csv=gone\nnot a line\nd=e\n");
        Write("texts", engine::WriteArchive({{"Text/a.csv", "1,2"}}));
        Write("units", engine::WriteArchive({{"Template/unit", "<template name='unit'><o name='unit'/></template>"}}));
        Write("broken", "no archive");
        CPathUtil::SetAssetBundlePath(m_folder);
        CAssetMgr::Instance()->Create();
    }
    ~AssetMgrTest() override { std::filesystem::remove_all(m_folder); }

    void Write(const std::string& name, const std::string& bytes)
    {
        std::ofstream(m_folder / name, std::ios::binary) << CEncryptHelper::Encrypt(bytes, KEY);
    }
    void GetAsync(const char* name, eResType type, Waiting& waiting)
    {
        CAssetMgr::Instance()->GetAssetRefLoader(name, type)->GetAsync(&waiting);
    }
    // Files are read beside the game, so the number of frames is open.
    void WaitFor(const Waiting& waiting, std::string_view heard)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (waiting.heard.size() < heard.size() && std::chrono::steady_clock::now() < end) {
            Frames();
            std::this_thread::yield();
        }
        Frames(3);
        EXPECT_EQ(waiting.heard, heard);
    }

    const std::filesystem::path m_folder =
        std::filesystem::temp_directory_path() / fmt::format("asset_mgr_{}", getpid());
};

TEST_F(AssetMgrTest, FindsResourcesByNameAndOpensWhatTheyNeed)
{
    EXPECT_EQ(CAssetMgr::Load<CTextAsset>("a.csv")->szText, "1,2");
    engine::Object* unit = CAssetMgr::Load<engine::Object>("unit");
    EXPECT_EQ(unit->Name(), "unit");
    EXPECT_NE(CAssetMgr::Load<engine::Object>("unit"), unit);
    EXPECT_EQ(CAssetMgr::Instance()->GetAssetRefLoader("", eResType::Text), nullptr);
    EXPECT_FALSE(m_log.Has("不存在资源"));
    EXPECT_EQ(CAssetMgr::Load<CTextAsset>("d"), nullptr);
    EXPECT_TRUE(m_log.Has("CAssetRefNode GetAssetRefLoader不存在资源：d"));
}

TEST_F(AssetMgrTest, TheEngineFindsWhatLiesInClosedBundles)
{
    engine::World::Get().LoadScene("unit");
    Frames();
    EXPECT_NE(engine::Object::FindRoot("unit"), nullptr);
}

TEST_F(AssetMgrTest, WhoeverWaitsIsToldOnce)
{
    Waiting first, second;
    GetAsync("unit", eResType::Template, first);
    GetAsync("unit", eResType::Template, second);
    {
        Waiting leaves;
        GetAsync("unit", eResType::Template, leaves);
    }
    EXPECT_EQ(first.heard, "");
    EXPECT_TRUE(CAssetMgr::Instance()->GetAssetRefLoader("unit", eResType::Template)->Get(&second)); // doesn't wait
    EXPECT_EQ(second.heard, "unit!unit!");
    EXPECT_FALSE(second.got[0] == second.got[1]);
    WaitFor(first, "unit!");
    GetAsync("unit", eResType::Template, first);
    EXPECT_EQ(first.heard, "unit!unit!");

    for (const char* name : {"lost.csv", "b.csv", "c.csv"}) {
        Waiting lost;
        GetAsync(name, eResType::Text, lost);
        EXPECT_FALSE(CAssetMgr::Instance()->GetAssetRefLoader(name, eResType::Text)->Get(&second)) << name;
        EXPECT_EQ(CAssetMgr::Load<CTextAsset>(name), nullptr);
        WaitFor(lost, fmt::format("{}?", name));
    }
    EXPECT_EQ(second.heard, "unit!unit!");
}

TEST_F(AssetMgrTest, ABundleIsFreedOnceNobodyTakesFromIt)
{
    CAssetBundleNode& texts = CAssetMgr::Instance()->GetAssetBundleLoader("texts");
    Waiting waiting;
    engine::Ref<CTextAsset> text = CAssetMgr::Load<CTextAsset>("a.csv");
    GetAsync("lost.csv", eResType::Text, waiting);
    texts.UnLoadAssetBundle(true);
    EXPECT_TRUE(texts.IsLoaded());
    WaitFor(waiting, "lost.csv?");
    texts.UnLoadAssetBundle(false);
    EXPECT_FALSE(texts.IsLoaded());
    EXPECT_TRUE(text);
    text = CAssetMgr::Load<CTextAsset>("a.csv");
    texts.UnLoadAssetBundle(true);
    EXPECT_FALSE(text);
}

} // namespace
