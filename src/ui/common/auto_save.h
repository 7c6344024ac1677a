#pragma once

#include "core/ui/ui_base.h"
#include "core/ui/ui_wait.h"

// A note at the edge of the screen: the world is being saved, and then, that it was.
class CUI_Game_AutoSave : public CUIBase, public ISaveNotice {
public:
    void SetViewType(eViewType eType) override;
    void HideAfterTime(float fTime) override;

protected:
    bool OnShowPre() override;
};
