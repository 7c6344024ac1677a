#pragma once

#include "core/ui/ui_define.h"
#include "engine/object/object.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/button.h"

#include <any>

// Calls back when the button is clicked, and lets the click be heard. A button that isn't there is passed over.
void OnButtonClick(engine::Button* pButton, engine::Callback<void()> onClick);

// A window of the game. Its layout makes it, loads it below itself and frees it again; others show and hide it by its id:
//
//   CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Paper, CUI_Game_Paper::sShowData{nTextID});
//
// A new one needs an id in core/ui/ui_define.h, a template on a frame of content/fragments, and a file beside its kin:
//
//   class CUI_Game_Paper : public CUIBase_SecondWnd {
//   public:
//       struct sShowData {
//           int32_t nTextID;
//       };
//       CUI_Game_Paper() { m_onEscapeCallback = {*this, &CUI_Game_Paper::Hide}; }
//
//   private:
//       bool OnLoadWidget() override
//       {
//           OnClick("Bt_Close", &CUI_Game_Paper::Hide);
//           m_pText = GetNode<engine::Text>("Lb_Text");
//           return true;
//       }
//       void OnShowPre(const std::any& pData) override
//       {
//           if (const auto* pShow = std::any_cast<sShowData>(&pData))
//               m_pText->SetTextId(pShow->nTextID);
//       }
//
//       engine::Ref<engine::Text> m_pText;
//   };
//   static const CWndMaker<CUI_Game_Paper> s_maker(CUIDefine::UI_Game_Paper, "UI_Game_Paper"); // core/ui/ui_mgr.h
//
// Whoever overrides a hook that its base has too calls the base's: `CUIBase_SecondWnd::OnShowEnd(pData);`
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

    // A window that shows already stays as it is; few take the new data. False when it isn't loaded.
    bool Show(const std::any& pData = {});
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
    // While a window says so, the Escape key does nothing.
    virtual bool BlocksEscape() const { return false; }
    // Whether it fills the screen. While it shows, the world behind it isn't drawn.
    virtual bool CoversWorld() const { return false; }

protected:
    virtual bool OnCreate() { return true; }
    virtual void OnRelease() {}
    virtual bool OnLoadWidget() { return true; }
    virtual void OnFreeWidget() {}
    virtual void OnShowPre(const std::any& /*pData*/) {} // still hidden
    virtual void OnShowEnd(const std::any& /*pData*/) {}
    virtual void OnShowAgain(const std::any& /*pData*/) {} // it shows already
    virtual void OnHidePre() {}
    virtual void OnHideEnd() {}

    // For windows that come a little later: hides it again for some frames. Until they are over, Hide() does nothing.
    void ComeInAfter(int32_t nFrames);
    virtual void OnComeIn() {}

    // Calls a method of this window when the button of that name is clicked, and lets the click be heard.
    template <class Wnd>
    void OnClick(std::string_view szButton, void (Wnd::*onClick)())
    {
        OnButtonClick(GetNode<engine::Button>(szButton), {static_cast<Wnd&>(*this), onClick});
    }

    CUIDefine::eUIWnd m_eWnd = CUIDefine::Null;
    std::string m_szWndTemplateName;
    bool m_bIgnoreEscape = false;
    engine::Callback<void()> m_onEscapeCallback; // what the Escape key does; as a rule it hides the window
    engine::Ref<engine::Object> m_pRootNode;

private:
    friend struct sWndMaker;
    engine::Routine WaitAndComeIn(int32_t nFrames);
};

// Fills the screen.
class CUIBase_FullScreenWnd : public CUIBase {
public:
    bool CoversWorld() const override { return true; }
};

// Fills the screen, two frames after it was shown: for windows that have much to lay out.
class CUIBase_FullScreenWndNextFrame : public CUIBase_FullScreenWnd {
protected:
    void OnShowEnd(const std::any& pData) override;
};

// Rolls open one frame after it was shown. Its template has the nodes "BG_Mask" and "Widget_OpenEffect".
class CUIBase_Scroll : public CUIBase {
protected:
    void OnShowEnd(const std::any& pData) override;
    void OnComeIn() override;

    float m_fTime_BGMask = 0.2f; // seconds
};

// Rises into its place in front of what was there. The fragment "second_window" is its frame.
class CUIBase_SecondWnd : public CUIBase {
protected:
    void OnShowEnd(const std::any& pData) override;

    bool m_bPlaySound = true;
    bool m_bPlayMoveTween = true;
    bool m_bPlayBGFadeIn = true;

private:
    engine::TweenHandle m_rise;
};
