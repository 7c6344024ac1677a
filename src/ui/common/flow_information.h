#pragma once

#include "core/ui/ui_base.h"

struct sFlowInformationData {
    static constexpr auto WND = CUIDefine::UI_Common_FlowInformation;
    enum eContentAnchor : int32_t { Left = 0, Right = 1 }; // the side of the text that touches the node

    std::string szTitle;
    std::string szContent;
    engine::Ref<engine::Object> pNodeRect;
    eContentAnchor eAnchor = Right;
};

// Says more about something for as long as a finger rests on it, and stands beside it wherever it goes.
class CUI_Common_FlowInformation : public CUIWindow<sFlowInformationData> {
public:
    CUI_Common_FlowInformation() { m_bIgnoreEscape = true; }

private:
    void OnFreeWidget() override { m_follow.End(); }
    void OnShowEnd() override;
    void OnHideEnd(const sFlowInformationData&) override { m_follow.End(); }
    void Follow();
    void UpdatePos(const engine::Object& node);

    engine::Token m_follow;
};
