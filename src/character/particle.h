#pragma once

#include "engine/object/object.h"

#include <string_view>
#include <vector>

// An effect that belongs to no one: blood, sparks. Its template ends it.
//
//   if (CParticleBase* pBlood = CParticleMgr::Instance().GetParticle("BloodBleed_hit")) {
//       pBlood->Create(v2Pos, v2Dir);
//       pBlood->Active();
//   }
class CParticleBase : public engine::Component {
public:
    // Puts it there, facing that way.
    void Create(glm::vec2 v2Pos, glm::vec2 v2Dir);
    virtual void Active() {}
    virtual void ShutDown() {}
    void Release() { GetObject().Destroy(); }
    // From now on it goes where that one goes.
    void BindTargetParent(engine::Object& parent) { GetObject().SetParentKeepWorldPlace(&parent); }
};

// The object of this name, which lasts as long as the scene, holds all effects.
class CParticleMgr : public engine::Component {
public:
    static CParticleMgr& Instance();
    // A new one, not yet anywhere. None, with a warning, without such a template.
    CParticleBase* GetParticle(std::string_view szTemplate);
};
