#pragma once

#include "combat/figure_place.h"
#include "core/event/emsg.h"
#include "core/ui/words.h"
#include "engine/object/object.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"

// Stands beside a monster's root and keeps its plate over it: name, attack, and how much is left of it. The plate never turns, and
// is there while the monster can be seen alive.
class CUIMonsterInformation : public engine::Component {
public:
    void OnStart() override;
    void OnLate() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    float fSize = 1; // of the plate: that of a boss is larger

private:
    void OnHPChange(const eMSG::sUnitHP_Change& change);
    void UpdateView();

    engine::Ref<engine::Object> m_pPlate;
    engine::Ref<engine::Object> m_pBeside; // goes with the figure
    engine::Ref<CFigurePlace> m_pFigure;
    glm::vec2 m_v2Offset{0, 0}; // of both, from the root
    uint64_t m_uUnitUID = 0;
};

// Keeps a plate readable: above the figure, below it, or a bit aside. Where a crowd leaves no room, it lies where it covers least,
// under the plates of those who are nearer to the player.
class CUIPlatePlace : public CUIWords {
    float GetTurn() const override;
    std::vector<sPlace> GetPlaces() const override;
    void StandAt(int32_t nPlace, glm::vec2 v2Aside) override;

    bool IsBelowPlayer() const;

    bool m_bIsBelow = false;
};

// The bar behind a bar of health: it stays a moment, and then follows, so that one sees what a blow took.
class CUIFollowHpBar : public engine::Component {
public:
    void OnCreated() override;
    void OnFrame() override;

private:
    engine::Ref<engine::Slider> m_pTargetSlider;
    engine::Ref<engine::Slider> m_pSlider;
    float m_fTimeCount = 0; // since they differ
};
