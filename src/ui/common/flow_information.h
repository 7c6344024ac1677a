#pragma once

#include "core/event/frame_engine.h"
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
class CUI_Common_FlowInformation : public CUIWindow<sFlowInformationData>, private BaseCore::IFrameHandler {
public:
    CUI_Common_FlowInformation() { m_bIgnoreEscape = true; }

private:
    void OnFreeWidget() override;
    void OnShowEnd() override;
    void OnHideEnd(const sFlowInformationData&) override { OnFreeWidget(); }
    void OnFrameCallback(float fDt) override;
    void UpdatePos(const engine::Object& node);
};
