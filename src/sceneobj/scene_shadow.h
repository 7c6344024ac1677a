#pragma once

#include "engine/draw/mesh_renderer.h"

#include <vector>

class CSceneObjRoot;

// The dark over a part of a place that lies behind a door. When one of its doors has come to its end, it goes. A Polygon
// beside it, one that is a trigger, is its outline.
class CSceneShadow : public engine::Listed<CSceneShadow> {
public:
    // Of the place that one is in.
    static CSceneShadow* Find(int32_t nID);

    void InsertSceneObjRoot(CSceneObjRoot& root);
    // Its doors tell it that they look different; immediately, if they were found that way.
    void UpdateView(bool bImediately);
    void FadeOut();
    void Clear();

    void OnCreated() override;

private:
    friend void Register(engine::ClassOf<CSceneShadow>&);

    engine::Routine Fade();

    int32_t m_nID = 0;
    engine::Ref<engine::MeshRenderer> m_pMesh;
    bool m_bFadeOut = false;
    std::vector<engine::Ref<CSceneObjRoot>> m_listRoot;
};
