#pragma once

#include "core/ui/ui_base.h"

// A note at the edge of the screen: the world is being saved, and then, that it was.
class CUI_Game_AutoSave : public CUIBase {
public:
    enum eViewType { Saving, SaveSucc };

    void SetViewType(eViewType eType);
    // Slides out after so many seconds.
    void HideAfterTime(float fTime);

protected:
    bool OnShowPre() override;
};
