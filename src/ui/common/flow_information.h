#pragma once

#include "ui/common/data_wnd.h"

struct sFlowInformationData {
    enum eContentAnchor : int32_t { Left = 0, Right = 1 }; // the side of the text that touches the node

    std::string szTitle;
    std::string szContent;
    engine::Ref<engine::Object> pNodeRect;
    eContentAnchor eAnchor = Right;
};

// Says more about something for as long as a finger rests on it, and stands beside it wherever it goes.
class CUI_Common_FlowInformation : public CUIDataWnd<sFlowInformationData> {
protected:
    bool OnLoadWidget() override;
    void OnFreeWidget() override { m_follow.End(); }
    void OnBegin() override;
    void OnHideEnd() override;

private:
    void Follow();
    void UpdatePos(const engine::Object& node);

    engine::Token m_follow;
};
