#pragma once

#include "core/ui/ui_base.h"
#include "engine/app/log.h"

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
    // One that isn't there doesn't show.
    bool IsVisable(CUIDefine::eUIWnd eWnd) const;
    // For windows that need no data, and for scripts that only know the id: one that needs some stays closed. False when it
    // doesn't show.
    bool ShowWnd(CUIDefine::eUIWnd eWnd);
    void HideWnd(CUIDefine::eUIWnd eWnd);

    // False when the id is taken.
    bool AddWnd(CUIDefine::eUIWnd eWnd, CUIBase* pUIBase);
    CUIBase* RemoveWnd(CUIDefine::eUIWnd eWnd);
    // Releases every window that is left.
    void Release();

    bool HaveEscapeAction() const { return !m_listEscapeAction.empty(); }
    // Asks the window in front to do what the Escape key does for it. That is the one that was shown last, but for one that was
    // on its way behind a question.
    void ExEscapeAction();
    bool IsEscapeBlocked() const;
    // All that the player has opened, whatever it is doing: the place is left, or somebody has died over it.
    void HideOpened();

private:
    friend class CUIBase;
    friend class CLayoutBase;

    bool PushEscapeAction(CUIDefine::eUIWnd eWnd);
    void PopEscapeAction(CUIDefine::eUIWnd eWnd);
    // Whether a window hides the game and its screen altogether.
    bool IsWorldCovered() const;
    // Draws the world, unless it is covered.
    void UpdateWorld();

    std::map<CUIDefine::eUIWnd, engine::Ref<CUIBase>> m_mapWnd;
    std::vector<CUIDefine::eUIWnd> m_listEscapeAction;      // the one in front last
    std::vector<engine::Ref<engine::Camera>> m_listCovered; // cameras that draw no world now
};

// Shows the window that such a record is for, or one of its kin: a cupboard at home has another window than one outside.
// False when it doesn't show.
template <class Data>
bool ShowWnd(const Data& data, CUIDefine::eUIWnd eWnd = Data::WND)
{
    auto* pWnd = CUIMgr::GetInstance().GetWnd<IShownFor<Data>>(eWnd);
    if (!pWnd)
        engine::log::Warning("there is no window {} to show", int32_t(eWnd));
    return pWnd && pWnd->Show(data);
}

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
//   static const CWndMaker<CUI_Game_Paper> s_maker("UI_Game_Paper");
//
// One without a record says its id as well.
template <class Wnd>
struct CWndMaker {
    explicit CWndMaker(const char* szTemplateName) : CWndMaker(Wnd::sShowData::WND, szTemplateName) {}
    CWndMaker(CUIDefine::eUIWnd eWnd, const char* szTemplateName)
    {
        sWndMaker::Add({eWnd, szTemplateName, []() -> std::unique_ptr<CUIBase> { return std::make_unique<Wnd>(); }});
    }
};
