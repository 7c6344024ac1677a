#include "core/ui/ui_parts.h"

#include "core/files/asset_mgr.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"

std::vector<engine::Object*> FillRows(engine::Object& parent, std::string_view szTemplate, size_t nNum)
{
    std::vector<engine::Object*> listRow;
    for (engine::Object& row : parent.Children()) {
        if (listRow.size() < nNum)
            listRow.push_back(&row);
        else
            row.Destroy();
    }
    while (listRow.size() < nNum) {
        auto* pRow = CAssetMgr::Load<engine::Object>(szTemplate);
        if (!pRow)
            break;
        pRow->SetParent(&parent);
        listRow.push_back(pRow);
    }
    return listRow;
}

void SelectTab(engine::Object& tab, bool bSelected)
{
    const float fAlpha = bSelected ? 1 : 0.5f;
    tab.Get<engine::Image>()->SetAlpha(fAlpha);
    tab.GetBelow<engine::Text>()->SetAlpha(fAlpha);
    tab.Get<engine::Button>()->SetEnabled(!bSelected);
    tab.Find("Img_Selected")->SetActive(bSelected);
}

bool IsCovered(const engine::Object& control)
{
    const auto listHit = engine::HitTest(engine::Canvas::MiddleOf(control));
    return listHit.empty() || (listHit.front() != &control && !listHit.front()->IsBelow(control));
}

bool HearsKeys(const engine::Object& control)
{
    return !engine::InputField::IsTyping() && !IsCovered(control);
}
