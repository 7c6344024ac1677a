#pragma once

#include "character/unit_root.h"
#include "engine/physics/body.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "entity/player_root.h"

// The player's figure in the world, whoever of the team it shows at the moment. It walks by its body, tells everybody where
// it is, and shows beside itself what takes time: work on something, and things that are being used up.
class CPlayerRoot : public CUnitRoot, public IPlayerRoot {
public:
    // None while there is no world.
    static CPlayerRoot* Get();

    void OnCreated() override;

    // Whoever of the team is in the player's hands.
    CEntityBase* GetEntity() const override;

    void SetPosition(glm::vec2 v2Pos, bool bForce) override;
    glm::vec2 GetPosition() const override { return GetObject().Position(); }
    void SetDirection(float fAngle) override;
    float GetDirection() const override { return GetObject().Rotation(); }
    engine::Object* GetView() const override { return GetObject().Find("View"); }

    void ShowOperateBar(bool bShow);
    void SetOperateBarValue(float fPercent);
    void SetOperateBarTips(const std::string& szText);

    // Takes a while; then the callback is told. A second use takes the place of the first, which is never told.
    void UseMateriel(std::string_view szIcon, const std::string& szName, float fTime, engine::Callback<void()> onSucc);
    bool IsUsingMateriel() const { return m_using.IsRunning(); }

private:
    void OnUseMaterielSucc();

    engine::Ref<engine::Body> m_pRigidbody;
    engine::Ref<engine::Slider> m_pOperateBar;
    engine::Ref<engine::Text> m_pOperateTips;
    engine::Ref<engine::Object> m_pPanel_UseMateriel;
    engine::Callback<void()> m_useMaterielSuccCallback;
    engine::TweenHandle m_using;
};
