#include "core/audio/audio_util.h"
#include "engine/anim/animator.h"
#include "engine/object/register.h"
#include "engine/object/template.h"
#include "entity/game_world.h"

// What is heard and seen at the moments of a clip for which no rule waits: steps, dust, the sweep of a weapon.
//
//   <CMomentEffect><at moment="dust_left" node="Foot_Left" effect="effect_step_dust"/></CMomentEffect>
class CMomentEffect : public engine::Component {
public:
    struct sEffect {
        std::string szMoment;
        engine::Ref<engine::Object> pNode; // where it comes
        engine::Ref<engine::Template> pEffect;
        std::string szSound;
        float fDistance = 0; // at which the sound is still heard
    };

    void OnCreated() override
    {
        if (auto* pAnimator = GetObject().GetAbove<engine::Animator>())
            pAnimator->moment.Add(*this, [this](std::string_view szMoment) { OnMoment(szMoment); });
    }

    std::vector<sEffect> m_listEffect;

private:
    void OnMoment(std::string_view szMoment) const
    {
        const CGameWorld* pWorld = CGameWorld::Active();
        engine::Object* pScene = pWorld ? pWorld->GetSceneRoot() : nullptr;
        for (const sEffect& effect : m_listEffect) {
            if (effect.szMoment != szMoment || !effect.pNode)
                continue;
            if (!effect.szSound.empty())
                CAudioUtil::Instance().PlayEffectAtPoint(effect.pNode->Position(), effect.szSound, pScene,
                                                         effect.fDistance);
            if (effect.pEffect) {
                engine::Object& made = effect.pEffect->Instantiate(pScene);
                made.SetPosition(effect.pNode->Position());
                made.SetRotation(effect.pNode->Rotation());
            }
        }
    }
};

static void Register(engine::FieldsOf<CMomentEffect::sEffect>& fields)
{
    fields.Field("moment", &CMomentEffect::sEffect::szMoment);
    fields.Field("node", &CMomentEffect::sEffect::pNode);
    fields.Field("effect", &CMomentEffect::sEffect::pEffect);
    fields.Field("sound", &CMomentEffect::sEffect::szSound);
    fields.Field("distance", &CMomentEffect::sEffect::fDistance);
}
static const engine::Registered<CMomentEffect> s_registered("at", &CMomentEffect::m_listEffect);
