#pragma once

#include "engine/draw/color.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"
#include "engine/object/object.h"

enum class eComIndicatorType { Retangle = 0, Circle = 1, Sector = 2 };

// What is about to be hit. A strip begins where it stands, a sector has its tip there, and both lie along its direction.
struct sComIndicatorData {
    eComIndicatorType eType = eComIndicatorType::Circle;
    glm::vec2 v2Pos{0, 0};
    float fDirection = 0; // degrees
    float fLength = 0;    // of a circle and of a sector, the radius
    float fWidth = 0;     // of a strip
    float fAngle = 0;     // of a sector: 180 degrees at most
    float fFadeTime = 0;  // as long as the attacker draws back
    float fKeepTime = 0;  // until the blow has come
    engine::Ref<engine::Object> pFollowTarget;
};

// The mark on the ground that warns of a blow: it grows more solid until the blow is due, stays until it has come, and goes. Each
// shape has a template.
class CComIndicatorBase : public engine::Renderer {
public:
    // In the place that is shown. None, with a warning, without the template.
    static CComIndicatorBase* Create(const sComIndicatorData& data);

    void SetDirection(float fAngle) { GetObject().SetRotation(fAngle); }
    void SetLength(float fLength) { m_data.fLength = fLength; }
    float GetLength() const { return m_data.fLength; }
    // The attack was broken off.
    void Shutdown() { GetObject().Destroy(); }

    void OnLate() override;
    void Draw(engine::Batch& batch, const engine::Matrix& view) override;

protected:
    virtual void DrawShape(engine::Batch& batch, const engine::Matrix& place, engine::Color color) const = 0;

    sComIndicatorData m_data;
    engine::Ref<engine::Sprite> m_pSprite;

private:
    friend void Register(engine::ClassOf<CComIndicatorBase>&);

    double m_fStart = 0; // 0: nobody has begun it
};
