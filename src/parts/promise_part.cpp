/*
 * Keeps the ids of accepted promises in a list that is loaded from and saved to the director's
 * record. Whether a promise can be shown or is kept is judged from its config on each call and not
 * stored. A scene object tied to a promise asks the list when it starts and switches itself on or
 * off by the answer.
 */
#include "parts/promise_part.h"

#include "engine/object/register.h"
#include "entity/played.h"
#include "script/condition_group.h"

namespace {

const CPartMaker<CPromisePart> s_maker{eEntityType::Director};

// Something in a place that is only there when the player comes with a promise.
struct CPromiseObj : engine::Component {
    int32_t nPromiseID = 0;

    void OnStart() override
    {
        // Without the director's part the object is hidden too. A promise accepted after the start
        // isn't noticed here.
        const auto* pPromise = Played::DirectorPart<CPromisePart>();
        GetObject().SetActive(pPromise && pPromise->IsPromiseAccept(nPromiseID));
    }
};
const engine::Registered<CPromiseObj> s_promiseObj("nPromiseID", &CPromiseObj::nPromiseID);

} // namespace

void CPromisePart::AcceptPromise(int32_t nConfigID)
{
    // Accepting the same id twice adds no second entry.
    if (!IsPromiseAccept(nConfigID))
        m_listAccept.push_back(nConfigID);
}

bool CPromisePart::IsPromiseAccept(int32_t nConfigID) const
{
    return std::ranges::find(m_listAccept, nConfigID) != m_listAccept.end();
}

bool CPromisePart::IsPromiseCanShow(int32_t nConfigID) const
{
    const sPromiseConfig* pConfig = Table<CPromiseConfigLoader>().GetConfig(nConfigID);
    return pConfig && CConditionGroup::Judge(pConfig->nCondition_Accept);
}

bool CPromisePart::IsPromiseFinish(int32_t nConfigID) const
{
    const sPromiseConfig* pConfig = Table<CPromiseConfigLoader>().GetConfig(nConfigID);
    return pConfig && CConditionGroup::Judge(pConfig->nCondition_Finish);
}

bool CPromisePart::OnSetDataFromDB(const sDBEntityBase& record)
{
    m_listAccept = static_cast<const sDBDirector&>(record).listPromiseAccept;
    return true;
}

bool CPromisePart::OnExportDataToDB(sDBEntityBase& record)
{
    static_cast<sDBDirector&>(record).listPromiseAccept = m_listAccept;
    return true;
}
