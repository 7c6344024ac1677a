#pragma once

#include "entity/entity_system.h"
#include "entity/game_world_system.h"
#include "entity/scene.h"

#include <vector>

// What a world is made of, in this order. Whoever has such entities makes one for each row of their table:
//
//   static const CWorldBuildStep s_step(eWorldBuild::Furniture, [](CGameWorld& world) { … });
enum class eWorldBuild { Materiel, Scene, Furniture, Character, Director, SceneObj, Monster, NPC, EventArea, End };

// One playthrough: its scenes, everything in them, and the scene that the player is in. It is built from the tables, or from
// its save, and lives until the player leaves it.
class CGameWorld : public IGameWorld, public engine::Tracked {
public:
    explicit CGameWorld(int32_t nWorldID) : m_nWorldID(nWorldID) {}
    // The world that is played. None while the main menu shows.
    static CGameWorld* Active();
    // The scene that the player is in, or none.
    static CScene* ActiveScene();

    bool OnActive(bool bReBuild, eGameDiffculty eDiffculty) override;
    void OnShutDown() override;

    void InsertScene(CScene& scene) { m_listScene.emplace_back(&scene); }
    CScene* GetScene(int32_t nConfigID) const;
    const std::vector<engine::Ref<CScene>>& GetSceneList() const { return m_listScene; }
    CScene* GetHomeScene() const;
    CScene* GetCurScene() const { return m_pCurScene.Get(); }
    // The only way from place to place. When the player can't get there, they stay where they are.
    bool GoToScene(int32_t nSceneID, int32_t nPlayerSpawnPointID);
    // Below it stands whatever a place shows.
    engine::Object* GetSceneRoot() const;

    // The record that is being built from; none once the world stands.
    const sDBGameWorld* GetDBInBuild() const { return m_pDBInBuild; }

    // The callback says whether it was written. One save at a time: a second one is refused.
    void Save(engine::Callback<void(bool)> onSaved);
    bool IsSaving() const { return m_bSaving; }
    // For who leaves: whether it is written.
    bool SaveNow();
    // Played since it was saved or loaded: what is lost with it.
    float GetUnsavedSeconds() const;

private:
    friend struct CWorldBuildStep;
    using BuildStep = void (*)(CGameWorld&);

    static std::array<BuildStep, size_t(eWorldBuild::End)>& BuildSteps();
    static bool NeedRebuild();
    static std::unique_ptr<sDBGameWorld> MakeNewDB(eGameDiffculty eDiffculty);
    void CreateGameWorld(sDBGameWorld& db); // brings old ones up to date
    bool EnterGameWorld();
    bool LaunchScene(CScene& scene, int32_t nPlayerSpawnPointID);
    void ShutDownCurScene();
    std::unique_ptr<sDBGameWorld> Export() const;
    void OnSaved(bool bSucc);

    const int32_t m_nWorldID;
    std::vector<engine::Ref<CScene>> m_listScene; // in the order of their table
    engine::Ref<CScene> m_pCurScene;
    const sDBGameWorld* m_pDBInBuild = nullptr;
    double m_fSavedTime = 0, m_fExportTime = 0; // of the last save, and of the one that is being written
    bool m_bSaving = false;
    engine::Callback<void(bool)> m_onSaved;
};

struct CWorldBuildStep {
    CWorldBuildStep(eWorldBuild eWhat, CGameWorld::BuildStep step) { CGameWorld::BuildSteps()[size_t(eWhat)] = step; }
};

// While a world is built, an entity takes up where its save left it, or begins with the record that `makeNew` gives. Those
// that come later begin as they were made.
template <class Record, class MakeNew>
void Restore(CEntityBase& entity, std::vector<Record> sDBGameWorld::*list, MakeNew makeNew)
{
    const CGameWorld* pWorld = CGameWorld::Active();
    const sDBGameWorld* pDB = pWorld ? pWorld->GetDBInBuild() : nullptr;
    if (!pDB)
        return;
    const auto isIt = [&](const Record& record) { return record.nConfigID == entity.GetConfigID(); };
    const auto found = std::find_if((pDB->*list).begin(), (pDB->*list).end(), isIt);
    if (found != (pDB->*list).end()) {
        entity.OnSetDataFromDB(&*found);
        return;
    }
    Record record;
    record.PropTable["EntityBaseField_ConfigID"] = entity.GetConfigID();
    makeNew(record);
    entity.OnSetDataFromDB(&record);
}
