#include "character/character_foot_animation.h"
#include "character/footfall.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/object/register.h"
#include "engine/object/template.h"
#include "engine/tween/tween.h"

#include <glm/geometric.hpp>

// Leaves a print on the ground every so far, left and right in turn, but none on water. A print that has faded is used again.
class CFootPrintCreater : public engine::Component {
public:
    void OnStart() override { m_v2LastPos = GetObject().Position(); }
    void OnFrame() override
    {
        constexpr float fFootPrintDist = 0.65f;
        const glm::vec2 v2Pos = GetObject().Position();
        m_fDistCount += glm::distance(v2Pos, std::exchange(m_v2LastPos, v2Pos));
        if (m_fDistCount < fFootPrintDist)
            return;
        m_fDistCount = 0;
        if (!IsWater(v2Pos))
            Print();
    }
    void OnDestroyed() override
    {
        for (const Prints& listFoot : m_arrayFoot) {
            for (const auto& pPrint : listFoot) {
                if (pPrint)
                    pPrint->Destroy();
            }
        }
    }

private:
    friend void Register(engine::ClassOf<CFootPrintCreater>& c)
    {
        c.Field("right", &CFootPrintCreater::m_pTemplateRight);
        c.Field("left", &CFootPrintCreater::m_pTemplateLeft);
    }
    using Prints = std::vector<engine::Ref<engine::Object>>;

    void Print()
    {
        Prints& listFoot = m_arrayFoot[m_bIsLeftFoot];
        auto free = std::ranges::find_if(listFoot, [](const auto& pPrint) { return pPrint && !pPrint->IsActive(); });
        if (free == listFoot.end()) {
            const auto& pTemplate = m_bIsLeftFoot ? m_pTemplateLeft : m_pTemplateRight;
            free = listFoot.insert(free, pTemplate->Instantiate(GetObject().Parent()));
        }
        // Feet that walk another way than the body looks leave their own prints.
        const auto* pFoot = GetObject().GetBelow<CCharacterFootAnimation>();
        const engine::Object& walker = pFoot && pFoot->IsShown() ? pFoot->GetObject() : GetObject();
        engine::Object& print = **free;
        print.SetActive(true);
        print.SetPosition(walker.Position());
        print.SetRotation(walker.Rotation());
        print.GetBelow<engine::SpriteRenderer>()->SetAlpha(1);
        print.GetBelow<engine::Tween>()->Play();
        m_bIsLeftFoot = !m_bIsLeftFoot;
    }

    engine::Ref<engine::Template> m_pTemplateLeft;
    engine::Ref<engine::Template> m_pTemplateRight;
    glm::vec2 m_v2LastPos{0, 0};
    float m_fDistCount = 0;
    bool m_bIsLeftFoot = false;
    std::array<Prints, 2> m_arrayFoot; // right, left
};
static const engine::Registered<CFootPrintCreater> s_registered;
