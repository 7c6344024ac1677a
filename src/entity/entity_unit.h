#pragma once

#include "engine/object/object.h"
#include "entity/entity_base.h"

#include <glm/vec2.hpp>

class CScene;
class CUIHeadTalk;

// An entity that stands in a scene: furniture, scene objects and units.
class CEntityWorld : public CSavedLevel<CEntityBase, eEntityWorldField> {
public:
    // Where it belongs. None for who travels.
    CScene* GetScene() const;
    // What it looks like while its scene is shown.
    virtual engine::Object* GetTransform() const { return nullptr; }
    virtual glm::vec2 GetPositionByConfig() const { return {}; }

    // Its scene is entered after some time, or while an activity runs: what grows back does so now.
    virtual void RefreshByScene() {}
    virtual void RefreshByActivity(int32_t /*nActivityID*/) {}

protected:
    using CSavedLevel::CSavedLevel;
    // Its place in the scene of its build, and the part that knows which tasks it offers.
    bool OnCreate(const sEntityBaseBuild& build) override;

private:
    engine::Ref<CEntityBase> m_pScene;
};

// An entity with a body that can fight: characters, monsters, NPCs.
class CEntityUnit : public CSavedLevel<CEntityWorld, eEntityUnitField> {
public:
    engine::Object* GetTransform() const override { return m_pGameObj.Get(); }
    virtual float GetColliderRadius() const { return 0; } // of the body that is hit
    virtual int32_t GetCamp() const { return 0; }         // its side
    // Its speech bubble, while it is seen.
    virtual CUIHeadTalk* GetHeadTalk() const;

    // Whoever shows it in a scene gives it its body.
    void BindGameObj(engine::Object* pGameObj) { m_pGameObj = pGameObj; }

    bool OnSetDataFromDB(const sDBEntityBase* pRecord) override;

protected:
    using CSavedLevel::CSavedLevel;
    bool OnCreate(const sEntityBaseBuild& build) override;
    int32_t GetMaxHP() const;
    // Of the circle in which blows reach who stands on this object.
    static float GetHitRadius(const engine::Object& object);

    engine::Ref<engine::Object> m_pGameObj;
};
