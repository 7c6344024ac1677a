#include "combat/com_indicator.h"

#include "core/files/asset_mgr.h"
#include "engine/app/time.h"
#include "engine/draw/batch.h"
#include "engine/object/register.h"
#include "entity/game_world.h"
#include "entity/scene.h"

namespace {

constexpr float HIDE_TIME = 0.2f;

} // namespace

CComIndicatorBase* CComIndicatorBase::Create(const sComIndicatorData& data)
{
    static constexpr const char* TEMPLATES[] = {"ComIndicator_Retangle", "ComIndicator_Circle", "ComIndicator_Sector"};
    auto* pObject = CAssetMgr::Load<engine::Object>(TEMPLATES[size_t(data.eType)]);
    auto* pIndicator = pObject ? pObject->Get<CComIndicatorBase>() : nullptr;
    if (!pIndicator)
        return nullptr;
    const CScene* pScene = CGameWorld::ActiveScene();
    pObject->SetParent(pScene ? pScene->GetSceneGameObjRoot() : nullptr);
    pObject->SetPosition(data.v2Pos);
    pObject->SetRotation(data.fDirection);
    pIndicator->m_data = data;
    pIndicator->m_fStart = engine::time::Now();
    return pIndicator;
}

void CComIndicatorBase::OnLate()
{
    if (const engine::Object* pTarget = m_data.pFollowTarget.Get()) {
        GetObject().SetPosition(pTarget->Position());
        GetObject().SetRotation(pTarget->Rotation());
    }
    if (m_fStart != 0 && engine::time::Now() > m_fStart + m_data.fFadeTime + m_data.fKeepTime + HIDE_TIME)
        GetObject().Destroy();
}

// One sees it from the first frame.
void CComIndicatorBase::Draw(engine::Batch& batch, const engine::Matrix& view)
{
    constexpr float FIRST = 0.3f;
    const auto fTime = float(engine::time::Now() - m_fStart);
    const float fShown = m_data.fFadeTime > 0 ? std::min(1.0f, fTime / m_data.fFadeTime) : 1;
    const float fGone = std::clamp((fTime - m_data.fFadeTime - m_data.fKeepTime) / HIDE_TIME, 0.0f, 1.0f);
    DrawShape(batch, view * GetObject().WorldMatrix(), {1, 1, 1, (FIRST + (1 - FIRST) * fShown) * (1 - fGone)});
}

// --- Shapes

// Its borders are told in the picture's pixels.
class CComIndicatorRectangle : public CComIndicatorBase {
    void DrawShape(engine::Batch& batch, const engine::Matrix& place, engine::Color color) const override
    {
        const engine::Matrix pixels = engine::Matrix::From({0, 0}, 0, glm::vec2(1 / PIXELS_PER_UNIT));
        const glm::vec2 v2Size = glm::vec2(m_data.fLength, m_data.fWidth) * PIXELS_PER_UNIT;
        batch.Sliced(*m_pSprite, place * pixels, {{0, -v2Size.y / 2}, {v2Size.x, v2Size.y / 2}}, color);
    }
};

class CComIndicatorCircle : public CComIndicatorBase {
    void DrawShape(engine::Batch& batch, const engine::Matrix& place, engine::Color color) const override
    {
        batch.Plain(*m_pSprite, place, {glm::vec2(-m_data.fLength), glm::vec2(m_data.fLength)}, color);
    }
};

// Two halves, each a part of a quarter of a disc, and their edges.
class CComIndicatorSector : public CComIndicatorBase {
    void DrawShape(engine::Batch& batch, const engine::Matrix& place, engine::Color color) const override
    {
        constexpr float LINE = 0.035f;
        const float fHalf = m_data.fAngle / 2;
        for (const float fSide : {1.0f, -1.0f}) {
            const engine::Matrix half = place * engine::Matrix::From({0, 0}, 0, {1, fSide});
            const engine::Matrix quarter = half * engine::Matrix::From({0, 0}, fHalf - 90, {1, 1});
            batch.Radial(*m_pSprite, quarter, {{0, 0}, glm::vec2(m_data.fLength)}, fHalf / 90, color,
                         engine::Batch::Fan::Quarter);
            const engine::Matrix edge = half * engine::Matrix::From({0, 0}, fHalf, {1, 1});
            batch.Plain(*m_pLine, edge, {{0, -LINE}, {m_data.fLength, LINE}}, color);
        }
    }

    engine::Ref<engine::Sprite> m_pLine;

    friend void Register(engine::ClassOf<CComIndicatorSector>& c)
    {
        c.Inherits<CComIndicatorBase>();
        c.Field("line", &CComIndicatorSector::m_pLine);
    }
};

void Register(engine::ClassOf<CComIndicatorBase>& c)
{
    c.Inherits<engine::Renderer>();
    c.Field("sprite", &CComIndicatorBase::m_pSprite);
}
static const engine::Registered<CComIndicatorRectangle, CComIndicatorBase> s_rectangle;
static const engine::Registered<CComIndicatorCircle, CComIndicatorBase> s_circle;
static const engine::Registered<CComIndicatorSector> s_sector;
