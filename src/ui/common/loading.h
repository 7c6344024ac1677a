#pragma once

#include "core/ui/ui_base.h"
#include "core/ui/ui_stage.h"

#include <vector>

// Covers the screen while the game changes scene or world: the backdrop fades in, a tip shows, the work is done, and the
// backdrop fades out. The work may free the layout that it came from, and this one too.
class CUI_Common_Loading : public CUIWindow<sLoadingData> {
public:
    bool BlocksEscape() const override { return IsVisable(); }

protected:
    bool OnLoadWidget() override;
    void OnFreeWidget() override { m_listWork.clear(); }
    void OnShowEnd() override;
    void OnShowAgain(const sLoadingData& data) override { m_listWork.push_back(data); }
    void OnHideEnd(const sLoadingData&) override;

private:
    void FadeInText();
    void PrepareTips();
    void OnFadeInBGEnd();
    void Work();
    void OnFadeOutBGEnd();
    void PlayTweens(std::string_view szNodeName, std::string_view szID);

    std::vector<sLoadingData> m_listWork; // the oldest first
};
