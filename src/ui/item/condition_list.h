#pragma once

#include "data/config_base.h"
#include "engine/object/component.h"

#include <string>

// What something costs or needs, line by line, with what there is of it: red where it isn't enough. Above it stands what it is
// for, as far as the template has a place: "Img_Icon", "Lb_Name", "Lb_Desc", "Lb_Have" (how many of them the player has),
// "Lb_Learn" (whether the drawing is known) and "Img_ConditionTitle" (only where something is needed).
class CUIConditionGroup : public engine::Component {
public:
    // So many times of it.
    void Refresh(const sConfigBase& what, int32_t nGroupID, float fCount = 1);
    void RefreshLines(int32_t nGroupID, float fCount = 1);
    // What has to be learned or fitted first, and why; none: nothing.
    void ShowMissing(const sConfigBase* pWhat, std::string_view szText = {});
    // The same for a drawing. False when it isn't known.
    bool CheckDrawing(int32_t nDrawingID);

private:
    void SetText(std::string_view szNode, std::string_view szText);

    engine::Ref<engine::Object> m_pGrid;

    friend void Register(engine::ClassOf<CUIConditionGroup>&);
};
