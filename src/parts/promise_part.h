#pragma once

#include "data/promise_config.h"
#include "data/table.h"
#include "entity/director.h"

// What the player has promised. Whether a promise can be given, and whether it is kept, is asked of the world each time.
class CPromisePart : public CPart<CDirector, DirectorPart_PromisePart> {
public:
    void AcceptPromise(int32_t nConfigID);
    bool IsPromiseAccept(int32_t nConfigID) const;
    // False for a promise that isn't there.
    bool IsPromiseCanShow(int32_t nConfigID) const;
    bool IsPromiseFinish(int32_t nConfigID) const; // given or not
    static auto GetPromiseConfigList() { return Table<CPromiseConfigLoader>().GetAllConfig(); }

    bool OnSetDataFromDB(const sDBEntityBase& record) override;
    bool OnExportDataToDB(sDBEntityBase& record) override;

private:
    std::vector<int32_t> m_listAccept; // in the order in which they were given
};
