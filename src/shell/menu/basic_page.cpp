/*
 * Keeps the settings page for sound, joystick mode, language and the deletion of the save in step
 * with what is stored. OnLoadWidget binds the controls, and OnShow fills them from the audio,
 * player and language objects with m_bRefreshing set, so that these writes aren't taken for the
 * player's input. Sound and language are passed on by their handlers at once, while the joystick
 * mode waits in m_eJoystickOperateType until OnHide. Deleting the save runs through a question
 * first, and the button is then set by whether the database still exists.
 */
#include "shell/menu/basic_page.h"

#include "core/audio/audio_util.h"
#include "core/client_global.h"
#include "core/ui/tips_system.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "entity/entity_system.h"
#include "persistence/db_server.h"

// One row per sound channel: its three controls and the audio methods behind them. The member
// pointers let BindChannel, ShowChannel and RefreshState serve music and effects with the same
// code.
struct CUIOperate_Setting_Setting::sChannel {
    const char* szToggle_Off;
    const char* szToggle_On;
    const char* szSlider;
    bool (CAudioUtil::*getState)() const;
    void (CAudioUtil::*setState)(bool);
    float (CAudioUtil::*getVolume)(bool) const;
    void (CAudioUtil::*setVolume)(float);

    static const sChannel All[2];
};
// Defined outside the struct because an array of sChannel needs the complete type. The callbacks
// in BindChannel keep references into it, so it must live as long as they do.
const CUIOperate_Setting_Setting::sChannel CUIOperate_Setting_Setting::sChannel::All[] = {
    {"Toggle_Music_Off", "Toggle_Music_On", "Slider_Music", &CAudioUtil::GetMusicState, &CAudioUtil::SetMusicState,
     &CAudioUtil::GetMusicVolume, &CAudioUtil::SetMusicVolume},
    {"Toggle_Effect_Off", "Toggle_Effect_On", "Slider_Effect", &CAudioUtil::GetEffectState, &CAudioUtil::SetEffectState,
     &CAudioUtil::GetEffectVolume, &CAudioUtil::SetEffectVolume},
};

namespace {

enum eText : int32_t { DeleteTitle = 1873, DeleteQuestion = 1874, StillThere = 4211 };

constexpr engine::Color GREY{0.5f, 0.5f, 0.5f, 1};

constexpr std::pair<std::string_view, eJoystickOperateType> OperateTypes[] = {
    {"Toggle_Default", eJoystickOperateType::Default},
    {"Toggle_Free", eJoystickOperateType::Free},
    {"Toggle_EightDir", eJoystickOperateType::EightDir},
};
constexpr std::pair<std::string_view, eSystemLanguage> Languages[] = {
    {"Toggle_English", eSystemLanguage::English},
    {"Toggle_Simplified", eSystemLanguage::ChineseSimplified},
    {"Toggle_Traditional", eSystemLanguage::ChineseTraditional},
};

CPlayer* GetPlayer()
{
    return EntitySystem().GetPlayer();
}

// The one that is on can't be pressed.
void SetChosen(engine::Object* pPanel, std::string_view szToggle, bool bOn)
{
    if (auto* pToggle = Nodes::Find<engine::Toggle>(pPanel, szToggle)) {
        pToggle->SetOn(bOn);
        pToggle->SetInteractable(!bOn);
    }
}

} // namespace

// The callback runs both when a toggle goes on and when it goes off, since the new value is
// dropped; handlers have to find out themselves which case they have. Changes made while
// m_bRefreshing is set are ignored, and a missing toggle is skipped.
template <class Function>
void CUIOperate_Setting_Setting::OnToggle(std::string_view szToggle, Function onChange)
{
    if (auto* pToggle = Nodes::Find<engine::Toggle>(GetPanel(), szToggle)) {
        pToggle->changed.Add(*this, [this, onChange](bool) {
            if (!m_bRefreshing)
                onChange();
        });
    }
}

bool CUIOperate_Setting_Setting::OnLoadWidget()
{
    for (const sChannel& channel : sChannel::All)
        BindChannel(channel);
    for (const auto& [szToggle, eType] : OperateTypes)
        OnToggle(szToggle, [this, eType = eType] { OnOperateToggleSelect(eType); });
    for (const auto& [szToggle, eLanguage] : Languages)
        OnToggle(szToggle, [this, eLanguage = eLanguage] { OnLanguageToggleSelect(eLanguage); });
    Nodes::OnClick(GetPanel(), "Bt_DeleteDB", *this, &CUIOperate_Setting_Setting::OnClickDeleteDB);
    return true;
}

// What is stored may have changed since the last time: a new game forgets it.
void CUIOperate_Setting_Setting::OnShow()
{
    CSettingPage::OnShow();
    if (auto* pScroll = GetPanel() ? GetPanel()->GetBelow<engine::ScrollView>() : nullptr)
        pScroll->ScrollToTop();
    // SetOn and SetValue below may fire the change events; without the flag, filling the page
    // would run the player's handlers, click sounds included.
    m_bRefreshing = true;
    for (const sChannel& channel : sChannel::All)
        ShowChannel(channel);
    if (const CPlayer* pPlayer = GetPlayer())
        m_eJoystickOperateType = pPlayer->GetJoystickOperateType();
    ShowOperateType();
    ShowLanguage();
    m_bRefreshing = false;
    RefreshButton_DeleteDB();
}

// A page that wasn't shown has nothing to store.
void CUIOperate_Setting_Setting::OnHide()
{
    // Read before the base class's OnHide, so that it tells the state before the hiding.
    const bool bWasShown = IsShown();
    CSettingPage::OnHide();
    CPlayer* pPlayer = GetPlayer();
    if (bWasShown && pPlayer && pPlayer->GetJoystickOperateType() != m_eJoystickOperateType)
        pPlayer->SetJoysotickOperateType(m_eJoystickOperateType);
}

// --- Sound

void CUIOperate_Setting_Setting::BindChannel(const sChannel& channel)
{
    // Only the off toggle gets a handler; RefreshState reads the channel's state from it alone.
    OnToggle(channel.szToggle_Off, [this, &channel] {
        CAudioUtil::Instance().PlayClickSound();
        RefreshState(channel);
    });
    if (auto* pSlider = Nodes::Find<engine::Slider>(GetPanel(), channel.szSlider)) {
        pSlider->changed.Add(*this, [this, &channel](float fValue) {
            if (!m_bRefreshing)
                (CAudioUtil::Instance().*channel.setVolume)(fValue);
        });
    }
}

void CUIOperate_Setting_Setting::ShowChannel(const sChannel& channel)
{
    const CAudioUtil& audio = CAudioUtil::Instance();
    const bool bOn = (audio.*channel.getState)();
    if (auto* pOff = Nodes::Find<engine::Toggle>(GetPanel(), channel.szToggle_Off))
        pOff->SetOn(!bOn);
    if (auto* pOn = Nodes::Find<engine::Toggle>(GetPanel(), channel.szToggle_On))
        pOn->SetOn(bOn);
    if (auto* pSlider = Nodes::Find<engine::Slider>(GetPanel(), channel.szSlider))
        pSlider->SetValue((audio.*channel.getVolume)(true));
    RefreshState(channel);
}

// Takes the off toggle as the truth and carries it to the colours, the slider and the audio state.
// With the off toggle on, bOn is false: its text is white, the other's grey, the slider's parent
// is hidden and the channel is switched off. Without an off toggle the channel counts as on.
void CUIOperate_Setting_Setting::RefreshState(const sChannel& channel)
{
    const auto* pOff = Nodes::Find<engine::Toggle>(GetPanel(), channel.szToggle_Off);
    const bool bOn = !pOff || !pOff->IsOn();
    Nodes::SetColor<engine::Text>(GetPanel(), channel.szToggle_Off, bOn ? GREY : engine::Color::White);
    Nodes::SetColor<engine::Text>(GetPanel(), channel.szToggle_On, bOn ? engine::Color::White : GREY);
    if (auto* pSlider = Nodes::Find<engine::Slider>(GetPanel(), channel.szSlider)) {
        pSlider->SetInteractable(bOn);
        pSlider->GetObject().Parent()->SetActive(bOn);
    }
    (CAudioUtil::Instance().*channel.setState)(bOn);
}

// --- The way to walk

// Both toggles of a change speak. The one that goes off comes first, while its type is still the chosen one.
void CUIOperate_Setting_Setting::OnOperateToggleSelect(eJoystickOperateType eType)
{
    if (eType == m_eJoystickOperateType)
        return;
    // Going from Default to Free, the call for Default is turned away above and the one for Free
    // gets here. The type is stored before ShowOperateType, which sets toggles without
    // m_bRefreshing: a call for Free that this sets off returns early.
    m_eJoystickOperateType = eType;
    ShowOperateType();
    CAudioUtil::Instance().PlayClickSound();
}

void CUIOperate_Setting_Setting::ShowOperateType()
{
    for (const auto& [szToggle, eType] : OperateTypes)
        SetChosen(GetPanel(), szToggle, eType == m_eJoystickOperateType);
}

// --- The language

void CUIOperate_Setting_Setting::OnLanguageToggleSelect(eSystemLanguage eLanguage)
{
    // The toggle that goes off speaks first, while its language is still the present one.
    if (!CLanguageMgr::Instance().ChangeLanguage(eLanguage))
        return;
    ShowLanguage();
    CAudioUtil::Instance().PlayClickSound();
}

void CUIOperate_Setting_Setting::ShowLanguage()
{
    Nodes::Show(GetPanel(), "Panel_LanguageOption", !CLanguageMgr::isOnlyEnglish);
    for (const auto& [szToggle, eLanguage] : Languages)
        SetChosen(GetPanel(), szToggle, eLanguage == CLanguageMgr::Instance().GetCurrentLanguage());
}

// --- The end of a save

void CUIOperate_Setting_Setting::RefreshButton_DeleteDB()
{
    const bool bExist = CDBServer::Instance().IsDBExist(CDBServer::szDBName_GameWorld);
    // Disabled and half transparent when there is no save, so that the question can't be opened
    // for nothing.
    if (auto* pButton = Nodes::Find<engine::Button>(GetPanel(), "Bt_DeleteDB"))
        pButton->SetEnabled(bExist);
    Nodes::SetAlpha<engine::Image>(GetPanel(), "Bt_DeleteDB", bExist ? 1 : 0.5f);
    Nodes::SetAlpha<engine::Text>(GetPanel(), "Bt_DeleteDB", bExist ? 1 : 0.5f);
}

void CUIOperate_Setting_Setting::OnClickDeleteDB()
{
    CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Warning, TextOf(DeleteTitle),
                                                           TextOf(DeleteQuestion),
                                                           {*this, &CUIOperate_Setting_Setting::ExDeleteDB});
}

void CUIOperate_Setting_Setting::ExDeleteDB()
{
    if (!CDBServer::Instance().DeleteDB(CDBServer::szDBName_GameWorld))
        CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Error, TextOf(DeleteTitle),
                                                               TextOf(StillThere));
    // Runs after a failure too: the button follows the database, so it stays usable while the save
    // is still there.
    RefreshButton_DeleteDB();
}
