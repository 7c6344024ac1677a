#pragma once

#include "engine/object/tracked.h"

class CUIBase;

// A page of a window that has several. The window makes its pages, attaches and loads them when it is loaded itself, and
// shows one at a time. A page is told to hide also when it is hidden already.
class CUIOperate : public engine::Tracked {
public:
    virtual void Attach(CUIBase& pOwner) = 0;
    bool LoadWidget() { return OnLoadWidget(); }
    void Show() { OnShow(); }
    void Hide() { OnHide(); }
    // From now on it is gone for all who hold a Ref to it or wait to call it.
    void FreeWidget()
    {
        OnFreeWidget();
        DropRefs();
    }

protected:
    virtual bool OnLoadWidget() = 0;
    virtual void OnShow() = 0;
    virtual void OnHide() = 0;
    virtual void OnFreeWidget() = 0;
};
