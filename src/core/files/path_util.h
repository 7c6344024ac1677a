#pragma once

#include <filesystem>

// Where the game's files lie.
class CPathUtil {
public:
    // The folder of the bundles. The program's start-up tells it, because it depends on the installation.
    static const std::filesystem::path& GetAssetBundlePath() { return s_szAssetBundlePath; }
    static void SetAssetBundlePath(std::filesystem::path szPath) { s_szAssetBundlePath = std::move(szPath); }

    // In that folder: the key that its files are scrambled with. The tool that packs the bundles makes it.
    static constexpr const char* ASSETBUNDLE_KEY = "assetbundle.key";

private:
    static inline std::filesystem::path s_szAssetBundlePath;
};
