#pragma once

#include "data/scene_config.h"
#include "engine/object/object.h"
#include "entity/entity_unit.h"

#include <vector>

// A place of the world, with everybody who belongs there. All places exist as long as the world; the one that the player is
// in is shown.
class CScene : public CSavedLevel<CEntityBase, eEntitySceneField> {
public:
    // None when the table has no such place, or the build names no world.
    static CScene* create(const sEntitySceneBuild& build);

    CScene() : CSavedLevel(eEntityType::Scene, ScenePart_End) {}

    const sSceneConfig& GetConfig() const { return *m_pConfig; }
    bool IsHome() const { return m_pConfig->bIsHome; }
    bool IsReached() const;
    bool CanShowInMap() const;

    // Shows the place, wakes those who belong there, and tells everybody that the player has come to this point of it.
    bool Enter(int32_t nPlayerSpawnPointID);
    // Those who aren't saved go for good, and so does whatever was made in the place.
    void Leave();
    // What it looks like, while the player is in it.
    engine::Object* GetSceneGameObjRoot() const { return m_pGameObj.Get(); }

    void InsertWorldEntity(CEntityWorld& entity) { m_listEntity.emplace_back(&entity); }
    // Those of one class, the oldest first. The player's character belongs to no place.
    template <class Entity = CEntityWorld>
    std::vector<Entity*> GetEntities() const
    {
        std::vector<Entity*> listFound;
        for (const auto& pEntity : m_listEntity) {
            if (auto* pFound = dynamic_cast<Entity*>(pEntity.Get()))
                listFound.push_back(pFound);
        }
        return listFound;
    }
    // Everybody who can be met now: the units of the place, and the player's character when it is here.
    std::vector<CEntityUnit*> GetUnitInScene() const;

protected:
    bool OnCreate(const sEntityBaseBuild& build) override;
    void OnRelease() override;

private:
    void RefreshByGameTime();
    void RefreshByActivity();

    const sSceneConfig* m_pConfig = nullptr;
    std::vector<engine::Ref<CEntityWorld>> m_listEntity;
    engine::Ref<engine::Object> m_pGameObj;
};
