#pragma once

#include "core/ui/ui_base.h"

#include <map>
#include <memory>

namespace engine {
class Camera;
}

// Finds every window by its id, and knows which ones the Escape key closes.
class CUIMgr {
public:
    static CUIMgr& GetInstance();

    CUIBase* GetWnd(CUIDefine::eUIWnd eWnd) const;
    // As the class that it is, or an interface that it has.
    template <class T>
    T* GetWnd(CUIDefine::eUIWnd eWnd) const
    {
        return dynamic_cast<T*>(GetWnd(eWnd));
    }
    // False when there is no such window or it isn't loaded.
    bool ShowWnd(CUIDefine::eUIWnd eWnd, const std::any& pData = {});
    void HideWnd(CUIDefine::eUIWnd eWnd);

    // False when the id is taken.
    bool AddWnd(CUIDefine::eUIWnd eWnd, CUIBase* pUIBase);
    CUIBase* RemoveWnd(CUIDefine::eUIWnd eWnd);
    // Releases every window that is left.
    void Release();

    bool HaveEscapeAction() const { return !m_listEscapeAction.empty(); }
    // Asks the window that was shown last to do what the Escape key does for it.
    void ExEscapeAction();
    bool IsEscapeBlocked() const;

private:
    friend class CUIBase;
    friend class CLayoutBase;

    bool PushEscapeAction(CUIDefine::eUIWnd eWnd);
    void PopEscapeAction(CUIDefine::eUIWnd eWnd);
    // Draws the world, unless a window that can be seen covers it.
    void UpdateWorld();

    std::map<CUIDefine::eUIWnd, engine::Ref<CUIBase>> m_mapWnd;
    std::vector<CUIDefine::eUIWnd> m_listEscapeAction;      // the newest last
    std::vector<engine::Ref<engine::Camera>> m_listCovered; // cameras that draw no world now
};

// How to make a window. Layouts make all that there are.
struct sWndMaker {
    CUIDefine::eUIWnd eWnd;
    const char* szTemplateName;
    std::unique_ptr<CUIBase> (*make)();

    std::unique_ptr<CUIBase> Make() const;
    // Those of one layout, by id.
    static std::vector<sWndMaker> Of(CUIDefine::eUILayout eLayout);
    static void Add(sWndMaker maker);
};

// Makes a window known to its layout, by one line beside its code:
//
//   static const CWndMaker<CUI_Game_Paper> s_maker(CUIDefine::UI_Game_Paper, "UI_Game_Paper");
template <class Wnd>
struct CWndMaker {
    CWndMaker(CUIDefine::eUIWnd eWnd, const char* szTemplateName)
    {
        sWndMaker::Add({eWnd, szTemplateName, []() -> std::unique_ptr<CUIBase> { return std::make_unique<Wnd>(); }});
    }
};
