#pragma once

#include "engine/object/callback.h"

#include <string_view>

enum class eTipsUrgentType : int32_t { Normal = 0, Warning = 1, Error = 2 };
enum class eTipsFlowLocate : int32_t { Character = 0, Window = 1 };
enum class eTipsAnchor : int32_t { MiddleCenter = 0, MiddleLeft = 1 };

// The window UI_Common_Tips.
struct IFlowTips {
    virtual ~IFlowTips() = default;
    virtual void ShowTips(eTipsUrgentType eType, std::string_view szText) = 0;
};

// The window UI_Common_TipsWnd. It calls what was chosen and hides itself.
struct IWndTips {
    virtual ~IWndTips() = default;
    virtual void ShowTips(eTipsUrgentType eType, std::string_view szTitle, std::string_view szText,
                          engine::Callback<void()> onClickYes, engine::Callback<void()> onClickNo,
                          eTipsAnchor eAnchor) = 0;
};

// The window UI_Game_CommonTips: notes that take turns. The id is that of the row that the note is about.
enum class eCommonTipType : int32_t {
    Event = 0,
    EventArea = 1,
    Materiel = 2,
    TaskAccept = 3,
    TaskFinish = 4,
    LearnBlueprint = 5,
    TakeBackMateriel = 6,
    Achieve = 7,
};
struct ICommonTips {
    virtual ~ICommonTips() = default;
    virtual void PlayTips(eCommonTipType eType, int32_t nID, int32_t nNum) = 0;
};

// Who shows tips at the player's character.
struct ICharacterTips {
    virtual ~ICharacterTips() = default;
    virtual void ShowFloatTips(eTipsUrgentType eType, std::string_view szText) = 0;
    virtual void ShowPermanentTips(eTipsUrgentType eType, std::string_view szText) = 0;
    virtual void HidePermanentTips() = 0;
    virtual void ShowSideTips(eTipsUrgentType eType, std::string_view szText) = 0;
    const engine::Tracked m_tipsLife; // one that is destroyed is forgotten silently
};

// Tells the player something. Where nobody can show it, nothing happens.
class CTipsSystem {
public:
    // A line that rises and fades.
    void ShowFlowTips(eTipsFlowLocate eLocate, eTipsUrgentType eType, std::string_view szText);
    // A question in front of everything. A newer one takes the place of the one that shows.
    void ShowWndTips(eTipsUrgentType eType, std::string_view szTitle, std::string_view szText,
                     engine::Callback<void()> onClickYes = {}, engine::Callback<void()> onClickNo = {},
                     eTipsAnchor eAnchor = eTipsAnchor::MiddleCenter);
    // Something worth remembering has happened.
    void PlayCommonTips(eCommonTipType eType, int32_t nID, int32_t nNum = 1);

    // A line at the character that stays until it is hidden or replaced, and notes at the side of the screen.
    void ShowCharacterPermanentTips(eTipsUrgentType eType, std::string_view szText);
    void HideCharacterPermanentTips();
    void ShowCharacterSideTips(eTipsUrgentType eType, std::string_view szText);

    // None when the character leaves.
    void SetCharacterTips(ICharacterTips* pCharacterTips);

private:
    ICharacterTips* GetCharacterTips() const { return m_characterLife ? m_pCharacterTips : nullptr; }

    ICharacterTips* m_pCharacterTips = nullptr;
    engine::AnyRef m_characterLife;
};
