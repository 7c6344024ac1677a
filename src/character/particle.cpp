#include "character/particle.h"

#include "core/files/asset_mgr.h"
#include "engine/object/register.h"

#include <glm/trigonometric.hpp>

void CParticleBase::Create(glm::vec2 v2Pos, glm::vec2 v2Dir)
{
    GetObject().SetPosition(v2Pos);
    if (v2Dir != glm::vec2(0, 0))
        GetObject().SetRotation(glm::degrees(std::atan2(v2Dir.y, v2Dir.x)));
    BindTargetParent(CParticleMgr::Instance().GetObject());
}

CParticleMgr& CParticleMgr::Instance()
{
    static engine::Ref<CParticleMgr> s_instance;
    if (!s_instance)
        s_instance = engine::Object::Make("ParticleMgr").Add<CParticleMgr>();
    return *s_instance;
}

CParticleBase* CParticleMgr::GetParticle(std::string_view szTemplate)
{
    auto* pObject = CAssetMgr::Load<engine::Object>(szTemplate);
    if (!pObject)
        return nullptr;
    auto* pParticle = pObject->Get<CParticleBase>();
    return pParticle ? pParticle : &pObject->Add<CParticleBase>();
}

static const engine::Registered<CParticleBase> s_particle;
static const engine::Registered<CParticleMgr> s_manager;
