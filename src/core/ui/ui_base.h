#pragma once

#include "core/ui/ui_define.h"
#include "engine/object/object.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/button.h"

#include <optional>

// Calls back when the button is clicked, and lets the click be heard. A button that isn't there is passed over.
void OnButtonClick(engine::Button* pButton, engine::Callback<void()> onClick);

// A window of the game. Its layout makes it, loads it below itself and frees it again; others show it with what it needs, or,
// if it needs nothing, by its id:
//
//   ShowWnd(sNoticeData{nTextID});
//   CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character);
//
// A new one needs a template on a frame of content/fragments, and a file beside its kin (for its id see core/ui/ui_define.h):
//
//   struct sNoticeData {
//       static constexpr CUIDefine::eUIWnd WND{CUIDefine::UI_Game_Exchange + 100};
//       int32_t nTextID;
//   };
//
//   class CUI_Game_Notice : public CUIWindow<sNoticeData, CUIBase_SecondWnd> {
//       bool OnLoadWidget() override
//       {
//           OnClick("Bt_Turn", &CUI_Game_Notice::OnClickTurn);
//           return true;
//       }
//       bool OnShowPre(const sNoticeData& data) override
//       {
//           GetNode<engine::Text>("Lb_Text")->SetTextId(data.nTextID);
//           return data.nTextID != 0;
//       }
//       …
//   };
//   static const CWndMaker<CUI_Game_Notice> s_maker("UI_Game_Notice"); // core/ui/ui_mgr.h
//
// One that needs nothing derives from CUIBase or a variant of it, and names its id to its maker. Closing is the base's: what
// has a cross, "Bt_Close", closes by it, by the Escape key, and by a tap beside its panel if its frame says so. A window that
// was hidden is gone at once; only its picture fades.
class CUIBase : public engine::Tracked {
public:
    CUIBase() = default;
    ~CUIBase() override;
    CUIBase(const CUIBase&) = delete;
    CUIBase& operator=(const CUIBase&) = delete;

    // A second window of the same id works, but nobody finds it by its id.
    bool Create();
    // From now on it is gone for all who hold a Ref to it or wait to call it.
    void Release();
    // Hidden at first. Of two windows the one with the larger order stands above.
    bool LoadWidget(engine::Object* pParent, int32_t nOrderZ);
    // Also while it shows, and from inside one of its own clicks. The hide hooks don't run.
    void FreeWidget();

    // False when it isn't loaded, or won't be shown for nothing. One that shows already stays as it is.
    virtual bool Show() { return Open(); }
    void Hide();
    // Asks the window alone: it may be shown in a layout that is hidden.
    bool IsVisable() const { return m_pRootNode && m_pRootNode->IsActive(); }

    CUIDefine::eUIWnd GetWndID() const { return m_eWnd; }
    engine::Object* GetRootNode() const { return m_pRootNode.Get(); }
    // The first object of that name in the window; with a type, its component or the first one below it. What isn't there
    // is recorded, and the test that loads every window fails on it: a window may rely on all that it asks for.
    engine::Object* GetNode(std::string_view szNodeName) const;
    template <class T>
    T* GetNode(std::string_view szNodeName) const
    {
        engine::Object* pNode = GetNode(szNodeName);
        return pNode ? pNode->NeedBelow<T>() : nullptr;
    }

    void ExEscapeAction() { m_onEscapeCallback(); }
    // Something comes that the player has to see. One that shows all the time closes only what it has opened.
    virtual void GiveWay() { Hide(); }
    // While a window says so, the Escape key does nothing.
    virtual bool BlocksEscape() const { return false; }
    // Whether it fills the screen. While it shows, the world behind it isn't drawn.
    virtual bool CoversWorld() const { return false; }

protected:
    virtual bool OnCreate() { return true; }
    virtual void OnRelease() {}
    virtual bool OnLoadWidget() { return true; }
    virtual void OnFreeWidget() {}
    // Still hidden. One that answers false has refused and never gets on the screen; no other hook runs.
    virtual bool OnShowPre() { return true; }
    virtual void OnShowEnd() {}
    virtual void OnHidePre() {}
    virtual void OnHideEnd() {}
    // The player wants to close it.
    virtual void OnClickClose() { Hide(); }

    // For windows that come a little later: takes it off the screen again for some frames. Hidden meanwhile, it never comes.
    void ComeInAfter(int32_t nFrames);
    virtual void OnComeIn() {}

    // Calls a method of this window when the button of that name is clicked, and lets the click be heard.
    template <class Wnd>
    void OnClick(std::string_view szButton, void (Wnd::*onClick)())
    {
        OnButtonClick(GetNode<engine::Button>(szButton), {static_cast<Wnd&>(*this), onClick});
    }

    bool IsShown() const { return m_bShown; }
    bool Open();
    // For one that shows all the time, but has something to close only now and then.
    void TakeEscape(bool bTakes);
    // The Escape key does what a button does, and is heard like it.
    void ClickOnEscape(engine::Callback<void()> onClick);

    CUIDefine::eUIWnd m_eWnd = CUIDefine::Null;
    std::string m_szWndTemplateName;
    bool m_bIgnoreEscape = false;
    engine::Callback<void()> m_onEscapeCallback; // what the Escape key does; for one with a cross the base sets it
    engine::Ref<engine::Object> m_pRootNode;

private:
    friend struct sWndMaker;
    void BindClosing();
    virtual void ForgetData() {}
    engine::Routine WaitAndComeIn(int32_t nFrames);

    bool m_bShown = false; // from before its first hook until it hides, also while it waits to come in
    int m_nShownFrame = 0; // what nobody has seen yet doesn't fade
};

// A window that can be shown for such a record.
template <class Data>
struct IShownFor {
    virtual ~IShownFor() = default;
    virtual bool Show(const Data& data) = 0;
};

// A window that is shown for something, with the variant of the base that it builds on. Shown for nothing it stays closed; one
// that can do without says what it shows then: `bool Show() override { return CUIWindow::Show(sPaperData{}); }`.
template <class Data, class Base = CUIBase>
class CUIWindow : public Base, public IShownFor<Data> {
public:
    using sShowData = Data;

    bool Show() override { return this->IsShown(); }
    bool Show(const Data& data) override
    {
        if (this->IsShown()) {
            OnShowAgain(data);
            return true;
        }
        m_pCurData = data;
        return this->Open();
    }

protected:
    virtual bool OnShowPre(const Data& /*data*/) { return true; }
    virtual void OnShowAgain(const Data& /*data*/) {} // it shows already, and keeps what it has
    // The window has forgotten them already, and may be shown anew for others.
    virtual void OnHideEnd(const Data& /*data*/) {}

    std::optional<Data> m_pCurData; // while it shows

private:
    bool OnShowPre() final
    {
        const Data data = *m_pCurData; // it may be hidden meanwhile
        return OnShowPre(data);
    }
    void OnHideEnd() final
    {
        if (const std::optional<Data> data = std::exchange(m_pCurData, {}))
            OnHideEnd(*data);
    }
    void ForgetData() final { m_pCurData.reset(); }
};

// Fills the screen.
class CUIBase_FullScreenWnd : public CUIBase {
public:
    bool CoversWorld() const override { return true; }

protected:
    void OnShowEnd() override { ComeIn(); }
    // Its ground is there at once; all that lies on it comes in, one after the other.
    void ComeIn();
};

// Fills the screen, two frames after it was shown: for windows that have much to lay out.
class CUIBase_FullScreenWndNextFrame : public CUIBase_FullScreenWnd {
protected:
    void OnShowEnd() override;
    void OnComeIn() override { ComeIn(); }
};

// Rolls open one frame after it was shown. Its template has the nodes "BG_Mask" and "Widget_OpenEffect".
class CUIBase_Scroll : public CUIBase {
protected:
    void OnShowEnd() override;
    void OnComeIn() override;

    float m_fTime_BGMask = 0.2f; // seconds
};

// Rises into its place in front of what was there. The fragment "second_window" is its frame.
class CUIBase_SecondWnd : public CUIBase {
protected:
    void OnShowEnd() override;

    bool m_bPlaySound = true;
    bool m_bPlayMoveTween = true;
    bool m_bPlayBGFadeIn = true;

private:
    engine::TweenHandle m_rise;
};
