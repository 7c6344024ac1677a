#include "core/text/language_mgr.h"
#include "core/text/string_format.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "parts/drawing_part.h"
#include "parts/pack_part.h"
#include "plots/finders.h"
#include "script/condition_group.h"

#include <cmath>

namespace {

using Kind = sConditionConfig::eConditionType;

enum eText : int32_t { NotEnough = 40001, NotLearned = 5012 };

std::string Reason(int32_t nTextID, const sMaterielConfig& materiel)
{
    return CStringFormat::Fill(CLanguageMgr::Instance().GetString(nTextID), materiel.szStringName);
}

// Things that the director has to hold.
class CCondition_Materiel : public CCondition {
public:
    bool Judge(const sConditionConfig& config, std::string& szReason, float fCount) const override
    {
        const auto data = config.GetConfig<sConditionConfig::sConditionMateriel>();
        const auto* pMateriel = data ? Table<CMaterielConfigLoader>().GetConfig(data->nMaterielID, 0) : nullptr;
        const auto* pPack = DirectorPart<CPackPart_Director>();
        if (!pMateriel || !pPack)
            return false;
        const ePackType ePack = PackOf(data->nMaterielID, data->ePack);
        if (pPack->GetMaterielNum(ePack, data->nMaterielID) >= NeededSoFar(config, ePack, fCount))
            return true;
        szReason = Reason(NotEnough, *pMateriel);
        return false;
    }
    void Execute(const sConditionConfig& config, float fCount) const override
    {
        const auto data = config.bDestroy ? config.GetConfig<sConditionConfig::sConditionMateriel>() : std::nullopt;
        auto* pPack = DirectorPart<CPackPart_Director>();
        if (!data || !pPack)
            return;
        const ePackType ePack = PackOf(data->nMaterielID, data->ePack);
        const int32_t nNeeded = Needed(*data, fCount);
        if (pPack->GetMaterielNum(ePack, data->nMaterielID) >= nNeeded)
            pPack->RemoveMateriel(ePack, data->nMaterielID, nNeeded);
    }

private:
    static int32_t Needed(const sConditionConfig::sConditionMateriel& data, float fCount)
    {
        return int32_t(std::ceil(float(data.nNum) * fCount));
    }
    // With what earlier rows of the group want of the same.
    static int32_t NeededSoFar(const sConditionConfig& config, ePackType ePack, float fCount)
    {
        const auto data = config.GetConfig<sConditionConfig::sConditionMateriel>();
        int32_t nNeeded = 0;
        for (const sConditionConfig* pRow : Table<CConditionConfigLoader>().GetConditionList(config.nGroupID)) {
            const auto row =
                pRow->eType == Kind::Materiel ? pRow->GetConfig<sConditionConfig::sConditionMateriel>() : std::nullopt;
            if (row && row->nMaterielID == data->nMaterielID && PackOf(row->nMaterielID, row->ePack) == ePack)
                nNeeded += Needed(*row, fCount);
            if (pRow == &config)
                break;
        }
        return nNeeded;
    }
};

class CCondition_Blueprint : public CCondition {
public:
    bool Judge(const sConditionConfig& config, std::string& szReason, float) const override
    {
        const auto data = config.GetConfig<sConditionConfig::sConditionDrawing>();
        const auto* pMateriel = data ? Table<CMaterielConfigLoader>().GetConfig(data->nDrawingID, 0) : nullptr;
        const auto* pDrawing = DirectorPart<CDrawingPart>();
        if (!pMateriel || !pDrawing)
            return false;
        szReason = Reason(NotLearned, *pMateriel);
        return pDrawing->HasDrawing(data->nDrawingID);
    }
};

const CConditionKind<CCondition_Materiel> s_materiel(Kind::Materiel);
const CConditionKind<CCondition_Blueprint> s_drawing(Kind::Drawing);

} // namespace
