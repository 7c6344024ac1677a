#pragma once

#include "engine/object/object.h"
#include "engine/object/template.h"

// Marks where something appears when its place is entered. What appears is a new instance of a template; without one it is
// what stands below the mark already, so that packing knows of it when it works out light and paths.
class CWorldObjCreater : public engine::Component {
public:
    void OnCreated() override { CreateGameObj(); }

protected:
    friend void Register(engine::ClassOf<CWorldObjCreater>&);

    engine::Object& CreateGameObj();

    int32_t m_nRootID = 0; // whom or what it shows, by the row
    engine::Ref<engine::Template> m_pPrefab;
};

// Shows a scene object.
class CWorldObjCreater_SceneObj : public CWorldObjCreater {
public:
    void OnCreated() override;

private:
    friend void Register(engine::ClassOf<CWorldObjCreater_SceneObj>&);

    int32_t m_nShadowID = 0;                     // of the dark behind a door
    engine::Ref<engine::Object> m_pViewPointPos; // where its sign stands, if not over it
};
