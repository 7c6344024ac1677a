/*
 * Turns resource names into nodes that load them, using two lists read once at the start: which
 * bundle holds a resource, and which bundles a bundle needs. Create reads the key first, since
 * both lists and the bundles opened later are read with it, and only then lets the engine ask for
 * bundles by its own asset names. Bundle nodes are made at the first request and kept.
 */
#include "core/files/asset_mgr.h"

#include "core/files/encrypt_helper.h"
#include "core/files/file_loader.h"
#include "core/files/path_util.h"
#include "core/files/res_name.h"
#include "engine/app/log.h"

#include <fstream>

namespace {

// The lines "name=value" up to the first one without "=".
template <class Visit>
void EachEntry(std::string_view szText, Visit visit)
{
    // A value also ends at a second "=": the line "icon_axe.png=ui=7" gives "icon_axe.png" and
    // "ui". An empty text has no "=" and ends the loop at once.
    while (true) {
        const std::string_view szLine = szText.substr(0, szText.find('\n'));
        const size_t nEqual = szLine.find('=');
        if (nEqual == std::string_view::npos)
            return;
        const std::string_view szValue = szLine.substr(nEqual + 1);
        visit(szLine.substr(0, nEqual), szValue.substr(0, szValue.find('=')));
        // The last line may lack its line break; the min keeps this from removing one character
        // more than there is.
        szText.remove_prefix(std::min(szLine.size() + 1, szText.size()));
    }
}

// A file that may be scrambled, read where somebody looks into it. Packing replaces files as a whole, and this one goes on
// with the old one.
class CScrambledFile : public engine::ByteSource {
public:
    CScrambledFile(const std::filesystem::path& path, std::string_view szKey)
        : m_file(path, std::ios::binary), m_szKey(szKey)
    {
        std::string szHead(CEncryptHelper::ENCRYPT_HEAD.size(), '\0');
        m_file.read(szHead.data(), std::streamsize(szHead.size()));
        m_bScrambled = CEncryptHelper::IsEncrypt(szHead);
        // A file shorter than the head leaves the stream failed, and then the seek for its size
        // would fail too.
        m_file.clear();
        const auto nEnd = m_file.seekg(0, std::ios::end).tellg();
        // For a file that couldn't be opened tellg gives -1, and the size becomes 0.
        m_nSize = nEnd > 0 ? uint64_t(nEnd) - Head() : 0;
    }
    uint64_t Size() const override { return m_nSize; }
    // Offsets count from behind the head, so callers needn't know whether there is one. Getting
    // fewer bytes than asked for is a failure, and so is a scrambled file without a key.
    bool Read(uint64_t nFrom, std::span<char> to) override
    {
        // An earlier read past the end leaves the stream failed, and the seek would fail with it.
        m_file.clear();
        if (!m_file.seekg(std::streamoff(nFrom + Head())).read(to.data(), std::streamsize(to.size())) ||
            (m_bScrambled && m_szKey.empty()))
            return false;
        if (m_bScrambled)
            CEncryptHelper::DecodePart(to, nFrom, m_szKey);
        return true;
    }

private:
    uint64_t Head() const { return m_bScrambled ? CEncryptHelper::ENCRYPT_HEAD.size() : 0; }

    std::ifstream m_file;
    const std::string m_szKey;
    bool m_bScrambled = false;
    uint64_t m_nSize = 0;
};

} // namespace

bool CAssetMgr::Create()
{
    if (m_bInit)
        return true;
    std::ifstream(CPathUtil::GetAssetBundlePath() / CPathUtil::ASSETBUNDLE_KEY) >> m_szKey;
    LoadDependenciesDictionary();
    LoadAssetWithABDictionary();
    engine::Assets::SetOpener({*this, &CAssetMgr::OpenBundleOf});
    m_bInit = true;
    return true;
}

void CAssetMgr::LoadDependenciesDictionary()
{
    // Without the manifest the text is empty, and bundles are opened as if they needed no others.
    const auto manifest = OpenFile("assetbundle");
    const auto szText = manifest ? manifest->Read("Text/AssetBundleManifest") : std::nullopt;
    EachEntry(szText.value_or(""), [&](std::string_view szBundle, std::string_view szDependencies) {
        auto& list = m_dicABDependencies[std::string(szBundle)];
        // "ui,fonts" gives "ui" and "fonts". A comma at the end adds no empty name, since nothing
        // is left after it.
        while (!szDependencies.empty()) {
            list.emplace_back(szDependencies.substr(0, szDependencies.find(',')));
            szDependencies.remove_prefix(std::min(list.back().size() + 1, szDependencies.size()));
        }
    });
}

void CAssetMgr::LoadAssetWithABDictionary()
{
    BaseCore::CFileLoader file;
    file.LoadFile(CPathUtil::GetAssetBundlePath() / "res_bundle.txt", m_szKey);
    // A name that is listed twice belongs to the bundle of its later line.
    EachEntry(file.GetStream(), [&](std::string_view szResName, std::string_view szBundle) {
        m_dicAssetWithAB.insert_or_assign(std::string(szResName), szBundle);
    });
}

std::unique_ptr<engine::Bundle> CAssetMgr::OpenFile(std::string_view szName) const
{
    return engine::Bundle::Open(std::make_unique<CScrambledFile>(CPathUtil::GetAssetBundlePath() / szName, m_szKey));
}

// Only looks up and makes nodes; the bundle is opened when the node is asked for its resource. The
// node belongs to its bundle's node and is destroyed when that bundle is unloaded, so the pointer
// must not be kept beyond that.
CAssetRefNode* CAssetMgr::GetAssetRefLoader(std::string_view szResName, eResType eType)
{
    const auto found = m_dicAssetWithAB.find(szResName);
    if (found != m_dicAssetWithAB.end())
        return &GetAssetBundleLoader(found->second).GetResNode(szResName, eType);
    if (!szResName.empty())
        engine::log::Warning("CAssetRefNode GetAssetRefLoader不存在资源：{}", szResName);
    return nullptr;
}

std::string_view CAssetMgr::GetABNameByResName(std::string_view szResName) const
{
    const auto found = m_dicAssetWithAB.find(szResName);
    if (found != m_dicAssetWithAB.end())
        return found->second;
    if (!szResName.empty())
        engine::log::Error("CAssetRefNode GetABNameByResName不存在资源：{}", szResName);
    return {};
}

// Any name gets a node, also one without a file, which shows only on opening. Nodes are held by
// pointer and not removed here, so a reference stays good while others are added.
CAssetBundleNode& CAssetMgr::GetAssetBundleLoader(std::string_view szBundleName)
{
    const auto found = m_dicAssetBundleMgr.find(szBundleName);
    if (found != m_dicAssetBundleMgr.end())
        return *found->second;
    return *m_dicAssetBundleMgr.emplace(szBundleName, std::make_unique<CAssetBundleNode>(*this, szBundleName))
                .first->second;
}

const std::vector<std::string>& CAssetMgr::GetDependencies(std::string_view szABName) const
{
    // Static because the caller gets a reference, which must outlive this call.
    static const std::vector<std::string> none;
    const auto found = m_dicABDependencies.find(szABName);
    return found == m_dicABDependencies.end() ? none : found->second;
}

void CAssetMgr::OpenBundleOf(std::string_view szKind, std::string_view szName)
{
    // The list goes by the game's names, so the engine's kind and name are translated first. What
    // isn't listed is passed over without a line in the log.
    const auto found = m_dicAssetWithAB.find(ResName::OfAsset(szKind, szName));
    if (found != m_dicAssetWithAB.end() && !GetAssetBundleLoader(found->second).IsLoaded())
        GetAssetBundleLoader(found->second).LoadAssetBundle();
}
