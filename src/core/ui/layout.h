#pragma once

#include "core/ui/ui_mgr.h"

// Windows that come and go together: those of the main menu, of a running game, and the common ones above both. A layout
// makes every window that there is of its own (see CUIDefine::LayoutOf) and draws them in the order of their places.
class CLayoutBase {
public:
    static constexpr float FADE_SECONDS = 0.12f; // of what was hidden

    virtual ~CLayoutBase() = default;

    void Create();
    void Release();
    // Hidden at first. A layout that is loaded loads its windows anew. False without a place for it.
    bool LoadLayout();
    // The hide hooks don't run.
    void FreeLayout();

    // Hides the others, if it shares the screen with none. False when it isn't loaded.
    bool Show();
    void Hide();
    bool IsVisable() const { return m_pRootNode && m_pRootNode->IsActive(); }

    CUIDefine::eUILayout GetName() const { return m_eLayout; }
    bool IsMutex() const { return m_bMutex; }
    engine::Object* GetLayoutNode() const { return m_pRootNode.Get(); }

protected:
    explicit CLayoutBase(CUIDefine::eUILayout eLayout, bool bMutex = true) : m_eLayout(eLayout), m_bMutex(bMutex) {}

    virtual void OnShow() {} // still hidden
    virtual void OnHide() {}

private:
    const CUIDefine::eUILayout m_eLayout;
    const bool m_bMutex; // shows alone among its kind
    engine::Ref<engine::Object> m_pRootNode;
    std::vector<std::unique_ptr<CUIBase>> m_listWnd; // by id
};

class CMainLayout : public CLayoutBase {
public:
    CMainLayout() : CLayoutBase(CUIDefine::MainLayout) {}

protected:
    void OnShow() override;
};

class CGameLayout : public CLayoutBase {
public:
    CGameLayout() : CLayoutBase(CUIDefine::GameLayout) {}

protected:
    void OnShow() override;
    void OnHide() override;
};

// Stays above the other two as long as the game runs.
class CCommonLayout : public CLayoutBase {
public:
    CCommonLayout() : CLayoutBase(CUIDefine::CommonLayout, false) {}

protected:
    void OnShow() override;
};

// Holds the layouts, and the object of the scene below which they stand: "LayoutMgr".
class CLayoutMgr {
public:
    static CLayoutMgr& GetInstance();

    // Makes a layout with its windows and shows it, in place of an older one of its id:
    //
    //   CLayoutMgr::GetInstance().Open<CGameLayout>();
    template <class Layout>
    bool Open()
    {
        return Open(std::make_unique<Layout>());
    }
    // Frees a layout with its windows; also from inside a click of one of them.
    void Close(CUIDefine::eUILayout eLayout);
    // All of them.
    void Release();

    CLayoutBase* GetLayout(CUIDefine::eUILayout eLayout);
    // Hides all that show alone.
    void OnMutexShow();

    // None, with a line in the log, in a scene that has none.
    engine::Object* GetCanvasRoot();
    // Pixels of one unit; 1 until someone asked for the root.
    float GetCanvasFactoryScale() const;

private:
    using LayoutList = std::vector<std::unique_ptr<CLayoutBase>>;

    bool Open(std::unique_ptr<CLayoutBase> pLayout);
    LayoutList::iterator Find(CUIDefine::eUILayout eLayout);

    LayoutList m_listLayout; // the oldest first
    engine::Ref<engine::Object> m_pCanvasRoot;
};
