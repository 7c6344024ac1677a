#include "character/character_state_base.h"
#include "character/indicator_part.h"
#include "character/input_part.h"
#include "core/event/listen.h"
#include "core/space/geometry.h"
#include "core/text/language_mgr.h"
#include "data/cell.h"
#include "data/fields/unit.h"

namespace {

using enum sInputData::eInputType;

// The attack stick while something is in the hand that isn't a weapon. The other stick walks meanwhile.
class CItemState : public CCharacterStateBase {
public:
    explicit CItemState(sMaterielConfig::eMaterielClass eClass) : m_eClass(eClass) {}

    void ShutDown() override
    {
        if (auto* pIndicator = GetPart<CIndicatorPart>())
            pIndicator->Hide();
    }
    void SetInput(const sInputData& data) override
    {
        if (WalkByStick(data) || data.eJoystick != sInputData::eInputJoystick::Attack)
            return;
        if (data.eInput == Cancel)
            OnEnd();
        else if (data.eInput == PointerUp)
            OnRelease();
        else
            OnAim(data);
    }

protected:
    virtual void OnAim(const sInputData&) {}
    virtual void OnRelease() = 0;
    // False when nothing came of it; then the thing isn't used up.
    virtual bool Act(const sMaterielConfig&) { return true; }

    // What is done in the end is done with what is in the hand now, or not at all.
    engine::Callback<void()> ActLater()
    {
        return {*this, [this, uUID = GetUIDInHand()] {
                    if (uUID != 0 && uUID == GetUIDInHand() && Act(GetInHand()->GetConfig()))
                        GetPart<IEquipmentPart>()->UseInHand();
                }};
    }
    // As long as the thing says.
    bool Work()
    {
        const CMateriel* pInHand = GetInHand();
        return pInHand &&
               States().SetCurState(sOperateData{.fRealTime = GetOperateTime(*pInHand), .onEndCallback = ActLater()});
    }
    void Aim(const sInputData& data, int32_t nRange, bool bShowInvalidColor) const
    {
        CUIOperationPlace* pPlace = GetOperationPlace();
        if (!pPlace)
            return;
        if (data.eInput == PointerDown || !pPlace->GetObject().IsActive())
            pPlace->Show(CUnitUtil::TranslateToWorld(float(nRange)), bShowInvalidColor);
        if (data.eInput == Press)
            pPlace->UpdateView(data.v2Normalized);
    }
    CUIOperationPlace* GetOperationPlace() const
    {
        const auto* pIndicator = GetPart<CIndicatorPart>();
        return pIndicator ? pIndicator->GetOperationPlace() : nullptr;
    }

    // None when something else has come into the hand meanwhile.
    const CMateriel* GetInHand() const
    {
        const auto* pEquipment = GetPart<IEquipmentPart>();
        const CMateriel* pInHand = pEquipment ? pEquipment->GetInHand() : nullptr;
        return pInHand && pInHand->GetConfig().eClass == m_eClass ? pInHand : nullptr;
    }
    uint64_t GetUIDInHand() const { return GetInHand() ? GetInHand()->GetUID() : 0; }

private:
    static float GetOperateTime(const CMateriel& inHand)
    {
        const std::vector<std::string>& listParam = inHand.GetConfig().listOperateParam;
        if (listParam.empty())
            return 1;
        float fTime = 0;
        return ParseNumber(listParam.front(), fTime) && std::isfinite(fTime) ? std::max(fTime, 0.0f) : 0;
    }

    const sMaterielConfig::eMaterielClass m_eClass;
};

// Eats, drinks, dresses a wound.
class CCharacterStateUseMateriel : public CItemState {
public:
    CCharacterStateUseMateriel() : CItemState(sMaterielConfig::eMaterielClass::eMedicament) {}

protected:
    void OnRelease() override
    {
        if (!Work())
            OnEnd();
    }
};
const CStateMaker<CCharacterStateUseMateriel> s_use(eCharacterState::UseMateriel);

// Walks to where a trap is to lie, and sets it there. By then this state is long over.
class CCharacterStatePlace : public CItemState {
public:
    CCharacterStatePlace() : CItemState(sMaterielConfig::eMaterielClass::eTrap) {}

protected:
    void OnAim(const sInputData& data) override { Aim(data, DGameConfig::nPlaceRange_Trap, true); }
    void OnRelease() override
    {
        const CUIOperationPlace* pPlace = GetOperationPlace();
        if (pPlace && !pPlace->GetObject().IsActive())
            OnAim({}); // after a tap it lies where she stands, not where she aimed the last time
        const auto setUp = [this, uUID = GetUIDInHand()] {
            if (uUID == GetUIDInHand())
                Work();
        };
        constexpr int32_t TEXT_NO_ROOM_HERE = 5114;
        const bool bHasRoom = pPlace && pPlace->IsValid();
        if (pPlace && !bHasRoom)
            CClientGlobal::Instance()->GetTipsSystem().ShowFlowTips(eTipsFlowLocate::Character, eTipsUrgentType::Error,
                                                                    TextOf(TEXT_NO_ROOM_HERE));
        if (!bHasRoom || !States().SetCurState(
                             sAutoRunData{.v2TargetPos = pPlace->GetPlacePosition(), .onEndCallback = {*this, setUp}}))
            return OnEnd();
        Fire<eMSG::Game_Joystick_Move_Reset>(); // whoever is on the run would break it off at once
    }
    bool Act(const sMaterielConfig& config) override
    {
        auto* pFight = GetPart<IAttackPart>();
        return pFight && pFight->Place(config);
    }
};
const CStateMaker<CCharacterStatePlace> s_place(eCharacterState::Place);

class CCharacterStateThrow : public CItemState {
public:
    CCharacterStateThrow() : CItemState(sMaterielConfig::eMaterielClass::eThrow) {}

    void ShutDown() override
    {
        m_bThrows = false;
        CItemState::ShutDown();
    }
    void SetInput(const sInputData& data) override
    {
        if (m_bThrows && data.eJoystick == sInputData::eInputJoystick::Move)
            WalkBelow(data, UnitField_MoveSpeed_Fast); // any other clip of the body would end the throw
        else if (!m_bThrows || GetInHand())
            CItemState::SetInput(data);
        else if (data.eJoystick == sInputData::eInputJoystick::Attack)
            GoOn(data);
    }

protected:
    void OnAim(const sInputData& data) override { Aim(data, DGameConfig::nPlaceRange_Throw, false); }
    void OnRelease() override
    {
        const CUIOperationPlace* pPlace = GetOperationPlace();
        auto* pView = GetPart<CViewPart_Character>();
        if (!pPlace || !pView)
            return OnEnd();
        GetPart<CIndicatorPart>()->Hide();
        m_v2Target = pPlace->GetPlacePosition();
        PlayerRotate(m_v2Target - Master().GetPlayerPos());
        pView->PlayAnim(eCharaterAnimationState::Throw, ActLater(), {*this, [this] { OnEnd(); }});
        m_bThrows = true;
    }
    bool Act(const sMaterielConfig& config) override
    {
        auto* pFight = GetPart<IAttackPart>();
        return pFight && pFight->Throw(config, m_v2Target);
    }

private:
    // The last one is gone: whoever strikes next needn't wait for the arm.
    void GoOn(const sInputData& data)
    {
        OnEnd();
        GetPart<CInputPart>()->SetInput(data);
    }

    glm::vec2 m_v2Target{0, 0};
    bool m_bThrows = false;
};
const CStateMaker<CCharacterStateThrow> s_throw(eCharacterState::Throw);

} // namespace
