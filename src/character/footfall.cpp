#include "character/footfall.h"

#include "character/monster_animation.h"
#include "character/seldom.h"
#include "character/unit_root.h"
#include "core/audio/audio_util.h"
#include "engine/draw/shape_renderer.h"
#include "engine/object/register.h"
#include "engine/object/template.h"
#include "entity/game_world.h"
#include "entity/monster.h"

#include <glm/geometric.hpp>

// What the shape beside it is made of, by the name of its picture. What isn't listed, plain colour for one, is only painted on
// the ground below.
//
//   <ShapeRenderer sprite="ground_planks" points="…"/><CGround of="ground_planks"/>
class CGround : public engine::Listed<CGround> {
public:
    // The sound of a step there.
    static std::string_view StepAt(glm::vec2 v2Pos)
    {
        const engine::ShapeRenderer* pTop = nullptr;
        std::string_view szStep = "sound_step_gravel.mp3";
        for (const CGround& ground : Running()) {
            const auto* pShape = ground.GetObject().Get<engine::ShapeRenderer>();
            if (ground.m_szStep.empty() || !pShape || (pTop && pShape->IsBefore(*pTop)) || !pShape->Covers(v2Pos))
                continue;
            pTop = pShape;
            szStep = ground.m_szStep;
        }
        return szStep;
    }

    void OnCreated() override
    {
        static constexpr std::pair<std::string_view, std::string_view> GROUNDS[] = {
            {"ground_forest", "sound_step_grass.mp3"},
            {"ground_grass", "sound_step_grass.mp3"},
            {"ground_meadow", "sound_step_grass.mp3"},
            {"ground_heath", "sound_step_grass.mp3"},
            {"ground_beans", "sound_step_mud.mp3"},
            {"ground_dirt", "sound_step_gravel.mp3"},
            {"ground_gravel", "sound_step_gravel.mp3"},
            {"ground_ash", "sound_step_gravel.mp3"},
            {"ground_asphalt", "sound_step_stone.mp3"},
            {"ground_cobbles", "sound_step_stone.mp3"},
            {"ground_rock", "sound_step_stone.mp3"},
            {"ground_tiles", "sound_step_stone.mp3"},
            {"ground_planks", "sound_step_wood.mp3"},
            {"ground_jetty", "sound_step_wood.mp3"},
            {"ground_water", STEP_WATER}};
        for (const auto& [szPicture, szStep] : GROUNDS) {
            if (szPicture == m_szOf)
                m_szStep = szStep;
        }
    }

    static constexpr std::string_view STEP_WATER = "sound_step_water.mp3";

private:
    std::string m_szOf;
    std::string_view m_szStep;

    friend void Register(engine::ClassOf<CGround>& c) { c.Field("of", &CGround::m_szOf); }
};

bool IsWater(glm::vec2 v2Pos)
{
    return CGround::StepAt(v2Pos) == CGround::STEP_WATER;
}

// What the feet of somebody do to the ground, at the moments of the clips that the animator above it plays: each step sounds as
// what it falls on, who runs raises dust, water splashes, and a body falls with a thud and bleeds.
class CFootfall : public engine::Component {
public:
    void OnCreated() override
    {
        m_pAnimator = GetObject().GetAbove<engine::Animator>();
        if (m_pAnimator)
            m_pAnimator->moment.Add(*this, &CFootfall::OnMoment);
    }

private:
    static constexpr float HEARD = 12; // units of the world

    void OnMoment(std::string_view szMoment)
    {
        const bool bStep = szMoment.starts_with("step"), bDust = szMoment.starts_with("dust"),
                   bDown = szMoment == "down";
        const auto* pListener = engine::AudioListener::Current();
        const glm::vec2 v2Pos = PlaceOf(szMoment);
        if ((!bStep && !bDust && !bDown) || !pListener ||
            glm::distance(pListener->GetObject().Position(), v2Pos) > HEARD)
            return;
        if (m_pAnimator->Speed() >= CMonsterAnimation::AT_ONCE) // it lay there already
            return;
        static Seldom s_sound(0.03f), s_dust(0.06f); // of all: in a crowd nobody hears each single step
        if (bDown) {
            Sound("sound_body_down.mp3", v2Pos);
            if (!IsWell())
                Show("effect_blood_pool", v2Pos);
        } else if (bStep && s_sound.IsDue())
            Sound(CGround::StepAt(v2Pos), v2Pos);
        if (!bStep && s_dust.IsDue())
            Show(IsWater(v2Pos) ? "effect_step_water" : "effect_step_dust", v2Pos);
    }
    // Lives, and may only have lain down for a scene.
    bool IsWell() const
    {
        const auto* pRoot = GetObject().GetAbove<CUnitRoot>();
        const auto* pMonster = dynamic_cast<const CMonster*>(pRoot ? pRoot->GetEntity() : nullptr);
        return pMonster && !pMonster->IsDead();
    }
    // Where that foot stands; the middle of the body where the template names no feet, as with most beasts.
    glm::vec2 PlaceOf(std::string_view szMoment) const
    {
        const std::string_view szFoot = szMoment.ends_with("_left")    ? "Foot_Left"
                                        : szMoment.ends_with("_right") ? "Foot_Right"
                                                                       : "";
        const engine::Object* pFoot = szFoot.empty() ? nullptr : GetObject().Find(szFoot, engine::Need::Optional);
        return (pFoot ? *pFoot : GetObject()).Position();
    }

    static engine::Object* Place()
    {
        const CGameWorld* pWorld = CGameWorld::Active();
        return pWorld ? pWorld->GetSceneRoot() : nullptr;
    }
    static void Sound(std::string_view szSound, glm::vec2 v2Pos)
    {
        CAudioUtil::Instance().PlayEffectAtPoint(v2Pos, szSound, Place(), HEARD);
    }
    static void Show(std::string_view szEffect, glm::vec2 v2Pos)
    {
        if (const auto pEffect = engine::FindAsset<engine::Template>(szEffect))
            pEffect->Instantiate(Place()).SetPosition(v2Pos);
    }

    engine::Ref<engine::Animator> m_pAnimator;
};

static const engine::Registered<CGround> s_ground;
static const engine::Registered<CFootfall> s_footfall;
