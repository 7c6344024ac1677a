#pragma once

#include "core/ui/ui_base.h"

// What the game's makers have to say to everybody. The text may have the marks of the language files.
class CUI_Common_Board : public CUIBase_SecondWnd {
public:
    struct sShowData {
        std::string szText;
    };
    CUI_Common_Board() { m_onEscapeCallback = {*this, &CUI_Common_Board::OnEscape}; }

protected:
    bool OnLoadWidget() override;
    void OnShowPre(const std::any& pData) override;

private:
    void OnEscape();
};
