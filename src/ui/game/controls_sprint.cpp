#include "character/input_part.h"
#include "core/event/listen.h"
#include "core/files/asset_mgr.h"
#include "engine/app/input.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"
#include "engine/ui/pointers.h"
#include "entity/played.h"

// Runs faster while it, or its key, is held beside the move stick. It is there for the main character, when that one wears
// shoes.
class CUIJoystick_FastRun : public engine::Component {
public:
    void OnCreated() override
    {
        OnAny<eMSG::Game_Character_EquipmentChange, eMSG::Game_Director_Active>(*this,
                                                                                &CUIJoystick_FastRun::UpdateView);
        On<eMSG::Game_Joystick_Move_Reset>(*this, &CUIJoystick_FastRun::ResetJoystick);
        On<eMSG::Game_Input_ShowFastrunTips>(*this, &CUIJoystick_FastRun::ShowTips);
        UpdateView();
    }
    void OnDisabled() override
    {
        m_bKeyHeld = false; // nobody would hear it let go
        ResetJoystick();
    }
    void OnPointerDown(const engine::PointerEvent&) override
    {
        HideTips();
        GiveWay(0.95f);
        Send(sInputData::eInputType::PointerDown);
    }
    void OnPointerUp(const engine::PointerEvent&) override { ResetJoystick(); }
    void OnPhysicsStep() override
    {
        const bool bWasHeld = std::exchange(m_bKeyHeld, engine::input::Hurrying());
        if (m_bKeyHeld && !bWasHeld)
            OnPointerDown({});
        else if (bWasHeld && !m_bKeyHeld)
            ResetJoystick();
    }

private:
    friend void Register(engine::ClassOf<CUIJoystick_FastRun>& c)
    {
        c.Field("icon", &CUIJoystick_FastRun::m_pImg_Icon);
        c.Field("tips", &CUIJoystick_FastRun::m_pPanel_FastRunTips);
    }

    static CCharacter* GetCharacter() { return Played::MainCharacter(); }
    void UpdateView()
    {
        const CCharacter* pCharacter = GetCharacter();
        const auto* pEquipment = pCharacter ? pCharacter->GetPart<IEquipmentPart>() : nullptr;
        const CMateriel* pShoes = pEquipment ? pEquipment->GetWorn(sMaterielConfig::eEquipPart::Shoes) : nullptr;
        if (pShoes)
            m_pImg_Icon->SetSprite(CAssetMgr::Load<engine::Sprite>(pShoes->GetConfig().szIcon));
        GetObject().SetActive(pShoes);
    }
    void ResetJoystick()
    {
        GiveWay(1);
        Send(sInputData::eInputType::PointerUp);
    }
    // Under the finger, as buttons do. At the end of all the picture goes first.
    void GiveWay(float fSize) const
    {
        if (m_pImg_Icon)
            m_pImg_Icon->GetObject().Parent()->SetLocalScale({fSize, fSize});
    }
    void ShowTips() { m_pPanel_FastRunTips->SetActive(true); }
    void HideTips() { m_pPanel_FastRunTips->SetActive(false); }
    static void Send(sInputData::eInputType eInput)
    {
        const CCharacter* pCharacter = GetCharacter();
        if (auto* pInput = pCharacter ? pCharacter->GetPart<CInputPart>() : nullptr)
            pInput->SetInput({.eJoystick = sInputData::eInputJoystick::FastRun, .eInput = eInput});
    }

    bool m_bKeyHeld = false;
    engine::Ref<engine::Image> m_pImg_Icon;
    engine::Ref<engine::Object> m_pPanel_FastRunTips;
};

static const engine::Registered<CUIJoystick_FastRun> s_registered;
