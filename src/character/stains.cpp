#include "engine/app/random.h"
#include "engine/app/time.h"
#include "engine/draw/batch.h"
#include "engine/draw/renderer.h"
#include "engine/draw/screen.h"
#include "engine/object/object.h"
#include "engine/object/register.h"
#include "entity/game_world.h"

#include <glm/trigonometric.hpp>

#include <deque>

// What a fight leaves on the ground of its place. Nothing lives in it, so a hundred drops cost less than one who bleeds; the oldest
// go when there are too many.
class CStains : public engine::Renderer {
public:
    struct sStain {
        engine::Ref<engine::Sprite> pSprite;
        engine::Matrix place;
        double fBorn = 0;     // in engine time; it may still be on its way
        float fGrowTime = 0;  // seconds until it has its size
        float fKeepTime = 10; // seconds until it is gone
    };

    // Of the place that the player is in. None where nobody plays.
    static CStains* Here()
    {
        const CScene* pScene = CGameWorld::ActiveScene();
        engine::Object* pPlace = pScene ? pScene->GetSceneGameObjRoot() : nullptr;
        if (!pPlace)
            return nullptr;
        if (CStains* pStains = pPlace->Get<CStains>())
            return pStains;
        CStains& made = pPlace->Add<CStains>();
        made.SetOrder(-8);
        return &made;
    }

    void Add(sStain stain)
    {
        constexpr size_t MOST = 400;
        if (m_listStain.size() == MOST)
            m_listStain.pop_front();
        m_listStain.push_back(std::move(stain));
    }

    void OnFrame() override
    {
        while (!m_listStain.empty() && AgeOf(m_listStain.front()) > m_listStain.front().fKeepTime)
            m_listStain.pop_front();
    }
    void Draw(engine::Batch& batch, const engine::Matrix& view) override
    {
        for (const sStain& stain : m_listStain) {
            const float fAge = AgeOf(stain);
            if (fAge < 0 || fAge > stain.fKeepTime || !stain.pSprite)
                continue;
            const float fGrown = fAge < stain.fGrowTime ? std::sqrt(fAge / stain.fGrowTime) : 1;
            const glm::vec2 v2Size = stain.pSprite->Size() / PIXELS_PER_UNIT * fGrown;
            const glm::vec2 v2Min = -stain.pSprite->Pivot() * v2Size;
            const engine::Box box{v2Min, v2Min + v2Size};
            const engine::Matrix place = view * stain.place;
            constexpr float FADE = 2;
            if (engine::Screen::Shows(place, box))
                batch.Plain(*stain.pSprite, place, box, {1, 1, 1, std::min(1.0f, (stain.fKeepTime - fAge) / FADE)});
        }
    }

private:
    static float AgeOf(const sStain& stain) { return float(engine::time::Now() - stain.fBorn); }

    std::deque<sStain> m_listStain;
};

// Leaves one, where the object is and the way it faces.
//
//   <CStain sprite="effect_blood_drops" ahead="0.4 0.9" delay="0.2" seconds="12"/>
class CStain : public engine::Component {
public:
    void OnStart() override
    {
        CStains* pStains = CStains::Here();
        if (!pStains)
            return;
        const engine::Matrix place = GetObject().WorldMatrix();
        const float fScale = engine::RandomLook(0.8f, 1.2f);
        pStains->Add({.pSprite = m_pSprite,
                      .place = place * engine::Matrix::From({engine::RandomLook(m_v2Ahead.x, m_v2Ahead.y), 0},
                                                            engine::RandomLook(-m_fTurn, m_fTurn),
                                                            {fScale, engine::RandomLook(0, 2) == 0 ? fScale : -fScale}),
                      .fBorn = engine::time::Now() + m_fDelay,
                      .fGrowTime = m_fGrowTime,
                      .fKeepTime = m_fKeepTime});
    }

private:
    engine::Ref<engine::Sprite> m_pSprite;
    glm::vec2 m_v2Ahead{0, 0}; // so far before the object, from and to
    float m_fTurn = 12;        // degrees to either side
    float m_fDelay = 0;        // seconds until it lands ...
    float m_fGrowTime = 0.08f; // ... has its size ...
    float m_fKeepTime = 10;    // ... and is gone

    friend void Register(engine::ClassOf<CStain>& c)
    {
        c.Field("sprite", &CStain::m_pSprite);
        c.Field("ahead", &CStain::m_v2Ahead);
        c.Field("turn", &CStain::m_fTurn);
        c.Field("delay", &CStain::m_fDelay);
        c.Field("grow", &CStain::m_fGrowTime);
        c.Field("seconds", &CStain::m_fKeepTime);
    }
};

static const engine::Registered<CStains> s_stains;
static const engine::Registered<CStain> s_stain;
