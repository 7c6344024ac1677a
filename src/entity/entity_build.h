#pragma once

#include <cstdint>

class CGameWorld;
class CScene;

// What an entity is to be made from. Every factory takes one of these.
struct sEntityBaseBuild {
    explicit sEntityBaseBuild(int32_t nID) : nConfigID(nID) {}
    virtual ~sEntityBaseBuild() = default;

    int32_t nConfigID;          // its row in the table of its kind
    bool bSaveToDB = true;      // false for what only lives for a while, like a boss's helpers
    bool bCreateFromDB = false; // an item that is made again from its save
    int32_t nDBID = 0;          // which it then keeps
};
struct sEntitySceneBuild : sEntityBaseBuild {
    using sEntityBaseBuild::sEntityBaseBuild;
    CGameWorld* pGameWorld = nullptr;
};
struct sEntityWorldBuild : sEntityBaseBuild {
    using sEntityBaseBuild::sEntityBaseBuild;
    CScene* pScene = nullptr; // where it belongs, if anywhere
};

using sEntityMaterielBuild = sEntityBaseBuild;
using sEntityAreaEventBuild = sEntityBaseBuild;
using sEntityCharacterBuild = sEntityWorldBuild;
using sEntityDirectorBuild = sEntityWorldBuild;
using sEntityFurnitureBuild = sEntityWorldBuild;
using sEntityMonsterBuild = sEntityWorldBuild;
using sEntityNPCBuild = sEntityWorldBuild;
using sEntitySceneObjBuild = sEntityWorldBuild;
