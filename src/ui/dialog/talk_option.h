#pragma once

#include "engine/object/component.h"

#include <string>
#include <vector>

class CUIBase;

// What one can say to somebody, numbered from 1.
class CUITalkOptionGroup : public engine::Component {
public:
    struct sOptionNode {
        std::string szTitle;
        engine::Callback<void(int32_t nReceiptID)> onClickCallback;
        int32_t nReceiptID = 0; // what it stands for
    };

    void Refresh(const std::vector<sOptionNode>& listNode);

private:
    engine::Ref<engine::Object> m_pGrid;

    friend void Register(engine::ClassOf<CUITalkOptionGroup>&);
};

// In a window of the fragment "meeting": the player's hero, somebody else, and what can be said between them.
void ShowMeeting(const CUIBase& wnd, const std::string& szOtherHead,
                 const std::vector<CUITalkOptionGroup::sOptionNode>& listNode);
