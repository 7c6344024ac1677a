#include "ui/item/condition_list.h"

#include "core/text/ui_text_prop.h"
#include "core/ui/ui_parts.h"
#include "data/condition_config.h"
#include "data/table.h"
#include "engine/object/register.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/drawing_part.h"
#include "ui/item/item_view.h"
#include "ui/item/pointer_trigger.h"

namespace {

enum eText : int32_t { HaveAndNeed = 5002, YouHave = 5004, NeedsDrawing = 5012, Known = 1358, NotKnown = 1359 };
constexpr std::string_view LINE = "ui_create_condition";

struct sLine {
    const sMaterielConfig* pConfig = nullptr;
    std::string szText;
    bool bEnough = false;
    bool bIsThing = true; // one that can be asked what it is
};

bool IsDrawingKnown(int32_t nDrawingID)
{
    return Played::DirectorPart<CDrawingPart>()->HasDrawing(nDrawingID);
}

// None for conditions that aren't about things.
std::optional<sLine> LineOf(const sConditionConfig& condition, float fCount)
{
    using eType = sConditionConfig::eConditionType;
    const CMaterielConfigLoader& table = Table<CMaterielConfigLoader>();
    if (condition.eType == eType::Drawing) {
        const auto data = condition.GetConfig<sConditionConfig::sConditionDrawing>();
        const sMaterielConfig* pConfig = data ? table.GetConfig(data->nDrawingID) : nullptr;
        return pConfig ? std::optional(sLine{pConfig, TextOf(NeedsDrawing, pConfig->szStringName),
                                             IsDrawingKnown(pConfig->nID), false})
                       : std::nullopt;
    }
    if (condition.eType != eType::Materiel)
        return {};
    const auto data = condition.GetConfig<sConditionConfig::sConditionMateriel>();
    const sMaterielConfig* pConfig = data ? table.GetConfig(data->nMaterielID) : nullptr;
    if (!pConfig)
        return {};
    const int32_t nHave = GetDirectorPack()->GetNumFor(condition);
    const int32_t nNeed = int32_t(std::ceil(float(data->nNum) * fCount));
    const std::string szNum = fmt::format("({}/{})", nHave, nNeed);
    return sLine{pConfig, TextOf(HaveAndNeed, szNum, pConfig->szStringName), nHave >= nNeed};
}

void Show(engine::Object& object, const sLine& line)
{
    SetIcon(object, "Img_Icon", line.pConfig->szIcon);
    auto* pText = object.Find("Lb_Desc")->Get<engine::Text>();
    pText->SetText(line.szText);
    pText->SetColor(line.bEnough ? CUIDefine::sTextProp::defaultColor : CUIDefine::sTextProp::redColor);
    object.GetBelow<CUIPointerTrigger>()->SetConfig(line.bIsThing ? line.pConfig : nullptr);
}

} // namespace

void CUIConditionGroup::Refresh(const sConfigBase& what, int32_t nGroupID, float fCount)
{
    if (GetObject().Find("Img_Icon", engine::Need::Optional))
        SetIcon(GetObject(), "Img_Icon", what.szIcon);
    SetText("Lb_Name", what.szStringName);
    const bool bIsKnown = IsDrawingKnown(what.nID);
    SetText("Lb_Desc", bIsKnown ? what.szStringDesc : DescriptionOf(what)); // else it says how one learns it
    SetText("Lb_Have", TextOf(YouHave, GetDirectorPack()->GetOwnedNum(ePackType::BagAndWarehouse, what.nID)));
    SetText("Lb_Learn", TextOf(bIsKnown ? Known : NotKnown));
    if (engine::Object* pHeading = GetObject().Find("Img_ConditionTitle", engine::Need::Optional))
        pHeading->SetActive(nGroupID != 0);
    RefreshLines(nGroupID, fCount);
}

void CUIConditionGroup::RefreshLines(int32_t nGroupID, float fCount)
{
    std::vector<sLine> listLine;
    for (const sConditionConfig* pCondition : Table<CConditionConfigLoader>().GetConditionList(nGroupID)) {
        if (const auto line = LineOf(*pCondition, fCount))
            listLine.push_back(*line);
    }
    const std::vector<engine::Object*> listObject = FillRows(*m_pGrid, LINE, listLine.size());
    for (size_t i = 0; i < listObject.size(); ++i)
        Show(*listObject[i], listLine[i]);
    engine::RebuildLayout(GetObject());
}

void CUIConditionGroup::ShowMissing(const sConfigBase* pWhat, std::string_view szText)
{
    engine::Object& tips = *GetObject().Find("Panel_FailTips");
    tips.SetActive(pWhat);
    if (!pWhat)
        return;
    SetIcon(tips, "Img_Icon_UnRepair", pWhat->szIcon);
    tips.Find("Lb_FailTips")->Get<engine::Text>()->SetText(szText);
}

bool CUIConditionGroup::CheckDrawing(int32_t nDrawingID)
{
    const sMaterielConfig* pDrawing = Table<CMaterielConfigLoader>().GetConfig(nDrawingID);
    const bool bKnown = !pDrawing || IsDrawingKnown(nDrawingID);
    ShowMissing(bKnown ? nullptr : pDrawing, bKnown ? "" : TextOf(NeedsDrawing, pDrawing->szStringName));
    return bKnown;
}

void CUIConditionGroup::SetText(std::string_view szNode, std::string_view szText)
{
    if (const engine::Object* pNode = GetObject().Find(szNode, engine::Need::Optional))
        pNode->Get<engine::Text>()->SetText(szText);
}

void Register(engine::ClassOf<CUIConditionGroup>& c)
{
    c.Field("grid", &CUIConditionGroup::m_pGrid);
}
static const engine::Registered<CUIConditionGroup> s_registered;
