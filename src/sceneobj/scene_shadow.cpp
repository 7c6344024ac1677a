#include "sceneobj/scene_shadow.h"

#include "core/files/asset_mgr.h"
#include "core/space/geometry.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/physics/collider.h"
#include "sceneobj/scene_obj_root.h"

namespace {

constexpr int LAYER = 3; // over roofs and crowns
constexpr int ORDER = 100;
constexpr float TEXTURE_SIZE = 512; // of its picture, in pixels
constexpr float FADE_TIME = 0.5f;

} // namespace

void Register(engine::ClassOf<CSceneShadow>& c)
{
    c.Field("m_nID", &CSceneShadow::m_nID);
}
static const engine::Registered<CSceneShadow> s_registered;

CSceneShadow* CSceneShadow::Find(int32_t nID)
{
    for (CSceneShadow& shadow : Running()) {
        if (shadow.m_nID == nID)
            return &shadow;
    }
    return nullptr;
}

void CSceneShadow::OnCreated()
{
    auto* pOutline = GetObject().Get<engine::shape::Polygon>();
    auto* pTexture = CAssetMgr::Load<engine::Texture>("new_miwu_changjing.png");
    if (!pOutline || !pTexture)
        return;
    const engine::Points points = pOutline->Outline();
    std::vector<engine::Batch::Vertex> listVertex;
    for (const glm::vec2 point : points)
        listVertex.push_back({point, point * engine::Renderer::PIXELS_PER_UNIT / TEXTURE_SIZE + 0.5f});
    m_pMesh = GetObject().Add<engine::MeshRenderer>();
    m_pMesh->SetOrder(ORDER, LAYER);
    m_pMesh->GetMaterial() = {*pTexture, {}};
    m_pMesh->SetMesh(std::move(listVertex), CTrianglesUtil::Points(points));
    engine::Object::Remove(*pOutline);
}

void CSceneShadow::InsertSceneObjRoot(CSceneObjRoot& root)
{
    if (std::ranges::find(m_listRoot, &root, &engine::Ref<CSceneObjRoot>::Get) == m_listRoot.end())
        m_listRoot.emplace_back(root);
}

void CSceneShadow::UpdateView(bool bImediately)
{
    const auto isOpen = [](const auto& pRoot) { return pRoot && pRoot->GetViewOrder() == DSceneObjOrder::szEnd; };
    if (std::ranges::none_of(m_listRoot, isOpen))
        return;
    if (bImediately)
        Clear();
    else
        FadeOut();
}

void CSceneShadow::Clear()
{
    if (!m_bFadeOut)
        GetObject().SetActive(false);
}

void CSceneShadow::FadeOut()
{
    if (m_pMesh && !m_bFadeOut && GetObject().IsActiveInTree())
        StartRoutine(Fade());
}

engine::Routine CSceneShadow::Fade()
{
    m_bFadeOut = true;
    float& fAlpha = m_pMesh->GetMaterial().color.a;
    for (const float fStart = fAlpha; fAlpha > 0; fAlpha -= fStart * engine::time::Delta() / FADE_TIME)
        co_await engine::NextFrame();
    m_bFadeOut = false;
    Clear();
}
