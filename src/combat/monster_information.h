#pragma once

#include "core/event/emsg.h"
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

private:
    void OnHPChange(const eMSG::sUnitHP_Change& change);
    void UpdateView();

    engine::Ref<engine::Object> m_pPlate;
    uint64_t m_uUnitUID = 0;
};

// Keeps the plates of a crowd readable. Where they would cover each other, those nearest to the player tell all; the others only
// show what is left of whoever was hurt.
class CUIMonsterPlates : public engine::Component {
public:
    void OnCreated() override;

private:
    void MakeRoom();
    std::vector<engine::Object*> GetNearestFirst() const;
    engine::Box RoomOf(engine::Object& plate) const;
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
