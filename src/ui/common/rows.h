#pragma once

#include "core/files/asset_mgr.h"
#include "engine/object/object.h"
#include "engine/ui/layout.h"

#include <vector>

// Shows a list as rows of one template below `grid`: those that are there are used again, from the first one on, missing ones
// are made, and those that are left over go. A row is a component with a `void Refresh(const Record&)`; `onMade` gets each new
// one before that.
//
//   RefreshRows<CEventAreaItem>(*m_pGrid, "ui_eventarea_item", listNode);
template <class Row, class Record, class OnMade>
void RefreshRows(engine::Object& grid, std::string_view szTemplate, const std::vector<Record>& listRecord,
                 OnMade onMade)
{
    std::vector<Row*> listRow = grid.GetAllBelow<Row>();
    while (listRow.size() < listRecord.size()) {
        auto* pMade = CAssetMgr::Load<engine::Object>(szTemplate);
        if (!pMade)
            break;
        pMade->SetParent(&grid);
        listRow.push_back(&pMade->GetOrAdd<Row>());
        onMade(*listRow.back());
    }
    for (size_t i = 0; i < listRow.size(); ++i) {
        if (i < listRecord.size())
            listRow[i]->Refresh(listRecord[i]);
        else
            listRow[i]->GetObject().Destroy();
    }
    engine::RebuildLayout(grid);
}

template <class Row, class Record>
void RefreshRows(engine::Object& grid, std::string_view szTemplate, const std::vector<Record>& listRecord)
{
    RefreshRows<Row>(grid, szTemplate, listRecord, [](Row&) {});
}
