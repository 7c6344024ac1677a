#include "ui/game/flow_buff.h"

#include "combat/buff_part.h"
#include "core/files/asset_mgr.h"
#include "core/text/language_mgr.h"
#include "core/text/ui_text_prop.h"
#include "core/ui/ui_mgr.h"
#include "data/buff_config.h"
#include "data/table.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/remedy.h"

// What a state is, how far it is, what follows it and what helps.
class CUI_Game_FlowBuff : public CUIWindow<sFlowBuffData> {
public:
    CUI_Game_FlowBuff() { m_bIgnoreEscape = true; }

protected:
    bool OnShowPre(const sFlowBuffData& data) override;

private:
    void SetIcon(std::string_view szNode, const std::string& szIcon)
    {
        if (auto* pSprite = CAssetMgr::Load<engine::Sprite>(szIcon))
            GetNode<engine::Image>(szNode)->SetSprite(pSprite);
    }
    void ShowProgress(const CBuff& buff);
    void ShowSolve(const sBuffConfig& config);
};
static const CWndMaker<CUI_Game_FlowBuff> s_maker("UI_Game_FlowBuff");

bool CUI_Game_FlowBuff::OnShowPre(const sFlowBuffData& data)
{
    const auto* pCharacter = EntitySystem().GetEntityMgr<CCharacter>(CEntitySystem::Character, data.uUID);
    const auto* pBuffPart = pCharacter ? pCharacter->GetPart<CBuffPart>() : nullptr;
    const CBuff* pBuff = pBuffPart ? pBuffPart->GetBuff(data.nBuffConfigID) : nullptr;
    if (!pBuff)
        return false;
    ShowProgress(*pBuff);
    GetNode<engine::Text>("Lb_Desc")->SetText(pBuff->GetConfig().szDesc);
    ShowSolve(pBuff->GetConfig());

    engine::Object& card = *GetNode("Panel_Infomation");
    engine::RebuildLayout(card);
    card.SetPosition(data.v2Pos);
    return true;
}

void CUI_Game_FlowBuff::ShowProgress(const CBuff& buff)
{
    const sBuffConfig& config = buff.GetConfig();
    const float fProgress = std::abs(buff.GetProgress()); // one that doesn't end by itself is full
    GetNode<engine::Text>("Lb_Name")->SetText(config.szName);
    GetNode<engine::Slider>("Slider_Progress")->SetValue(fProgress);
    GetNode<engine::Text>("Lb_Percent")->SetText(fmt::format("{}%", int32_t(fProgress * 100)));
    SetIcon("Img_Icon_Cur", config.szIcon_Big);
    GetNode("Img_Icon_Next")->SetActive(config.nNextBuffID != 0);
    if (const auto* pNext = Table<CBuffConfigLoader>().GetConfig(config.nNextBuffID))
        SetIcon("Img_Icon_Next", pNext->szIcon_Big);
}

// The thing that ends it, or a word about how it ends.
void CUI_Game_FlowBuff::ShowSolve(const sBuffConfig& config)
{
    constexpr int32_t HAVE_AND_NEED = 5002;
    const auto* pMateriel = Table<CMaterielConfigLoader>().GetConfig(config.nSolveGoodID);
    GetNode("Panel_Solve")->SetActive(pMateriel || !config.szSolveDesc.empty());
    GetNode("Img_Solve")->SetActive(pMateriel);
    GetNode("Lb_SolveDesc")->SetActive(!pMateriel);
    GetNode<engine::Text>("Lb_SolveDesc")->SetText(config.szSolveDesc);
    if (!pMateriel)
        return;
    const int32_t nHave = CountRemedies(pMateriel->nID);
    SetIcon("Img_SolveIcon", pMateriel->szIcon);
    auto* pItem = GetNode<engine::Text>("Lb_SolveItem");
    pItem->SetText(TextOf(HAVE_AND_NEED, fmt::format("({}/1)", nHave), pMateriel->szStringName));
    pItem->SetColor(nHave > 0 ? CUIDefine::sTextProp::defaultColor : CUIDefine::sTextProp::redColor);
}
