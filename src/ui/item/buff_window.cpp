#include "ui/item/buff_window.h"

#include "combat/buff_part.h"
#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/text/ui_text_prop.h"
#include "core/ui/ui_img_prop.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_parts.h"
#include "data/table.h"
#include "engine/ui/text.h"
#include "entity/entity_system.h"
#include "entity/played.h"
#include "parts/remedy.h"
#include "ui/item/item_view.h"
#include "ui/item/pointer_trigger.h"
#include "ui/item/progress.h"

static const CWndMaker<CUI_Game_Buff> s_maker("UI_Game_Buff");

namespace {

constexpr float SECONDS = 1;
enum eText : int32_t { HaveAndNeed = 5002, Use = 5210, YouNeedMore = 40001 };

// None when it ends by itself, or not at all.
const sMaterielConfig* CureOf(int32_t nBuffID)
{
    const sBuffConfig* pConfig = Table<CBuffConfigLoader>().GetConfig(nBuffID);
    return pConfig ? Table<CMaterielConfigLoader>().GetConfig(pConfig->nSolveGoodID) : nullptr;
}

// What a state does, a line each. Two effects may be told as one.
std::string DescribeEffects(const sBuffConfig& buff)
{
    std::vector<std::string> listLine;
    for (const int32_t nID : buff.vecEffect) {
        const sEffectConfig* pEffect = Table<CEffectConfigLoader>().GetConfig(nID);
        if (pEffect && !std::ranges::count(listLine, pEffect->szDesc))
            listLine.push_back(pEffect->szDesc);
    }
    return fmt::format("{}", fmt::join(listLine, "\n"));
}

} // namespace

bool CUI_Game_Buff::OnLoadWidget()
{
    OnClick("Bt_Solve", &CUI_Game_Buff::OnClickSolve);
    return true;
}

bool CUI_Game_Buff::OnShowPre(const sBuffData& data)
{
    if (!Played::MainCharacter())
        return false;
    m_nCurSelectBuff = data.nSelectBuffID;
    m_ticking = Every(1, *this, &CUI_Game_Buff::Refresh);
    Refresh();
    return true;
}

void CUI_Game_Buff::Refresh()
{
    if (!Played::MainCharacter())
        return Hide();
    const std::vector<CBuff*> listBuff = Played::MainCharacter()->GetPart<CBuffPart>()->GetAllBuff(true);
    const auto isSelected = [this](const CBuff* pBuff) { return pBuff->GetConfig().nID == m_nCurSelectBuff; };
    if (std::ranges::none_of(listBuff, isSelected))
        m_nCurSelectBuff = listBuff.empty() ? 0 : listBuff[0]->GetConfig().nID;
    const auto listRow = FillRows(*GetNode("Panel_Buff")->Find("Content"), "ui_buff_item", listBuff.size());
    for (size_t i = 0; i < listRow.size(); ++i) {
        const sBuffConfig& config = listBuff[i]->GetConfig();
        const float fProgress = std::abs(listBuff[i]->GetProgress()); // one that doesn't end by itself is full
        engine::Object& row = *listRow[i];
        SetIcon(row, "Img_Icon_Cur", config.szIcon_Big);
        const sBuffConfig* pNext = Table<CBuffConfigLoader>().GetConfig(config.nNextBuffID);
        row.Find("Img_Icon_Next")->SetActive(pNext);
        if (pNext)
            SetIcon(row, "Img_Icon_Next", pNext->szIcon_Big);
        ShowBar(row, fProgress, CUIDefine::sImgProp::propBarNormalColor);
        row.Find("Lb_Name")->Get<engine::Text>()->SetText(config.szName);
        row.Find("Lb_Percent")->Get<engine::Text>()->SetText(fmt::format("{}%", int32_t(fProgress * 100)));
        row.Find("Img_Selected")->SetActive(isSelected(listBuff[i]));
        auto& button = *row.Get<engine::Button>();
        button.SetEnabled(!isSelected(listBuff[i]));
        button.clicked.Clear();
        OnButtonClick(&button, {*this, [this, nID = config.nID] {
                                    m_nCurSelectBuff = nID;
                                    Refresh();
                                }});
    }
    RefreshBuffDetail();
}

void CUI_Game_Buff::RefreshBuffDetail()
{
    const sBuffConfig* pConfig = Table<CBuffConfigLoader>().GetConfig(m_nCurSelectBuff);
    GetNode("Panel_NoBuff")->SetActive(!pConfig);
    GetNode("Panel_HaveBuff")->SetActive(pConfig);
    const sMaterielConfig* pCure = CureOf(m_nCurSelectBuff);
    GetNode("Bt_Solve")->SetActive(pCure);
    if (!pConfig)
        return;
    engine::Object& panel = *GetNode("Panel_HaveBuff");
    const auto setText = [&](std::string_view szLabel, std::string_view szText) {
        panel.Find(szLabel)->Get<engine::Text>()->SetText(szText);
    };
    SetIcon(panel, "Img_Icon", pConfig->szIcon_Big);
    setText("Lb_Name", pConfig->szName);
    setText("Lb_Desc", pConfig->szDesc);
    setText("Lb_Effects", DescribeEffects(*pConfig));
    setText("Lb_SolveDesc", pConfig->szSolveDesc);
    panel.Find("Lb_SolveDesc")->SetActive(!pCure);
    panel.Find("Img_Solve")->SetActive(pCure);
    if (!pCure)
        return;
    const int32_t nHave = CountRemedies(pCure->nID);
    SetIcon(panel, "Img_SolveIcon", pCure->szIcon);
    panel.Find("Img_Solve")->Get<CUIPointerTrigger>()->SetConfig(pCure);
    setText("Lb_SolveItem", TextOf(HaveAndNeed, fmt::format("({}/1)", nHave), pCure->szStringName));
    panel.Find("Lb_SolveItem")
        ->Get<engine::Text>()
        ->SetColor(nHave > 0 ? CUIDefine::sTextProp::defaultColor : CUIDefine::sTextProp::redColor);
    GetNode<engine::Text>("Bt_Solve")->SetText(pCure->szStringUseTips.empty() ? TextOf(Use) : pCure->szStringUseTips);
}

void CUI_Game_Buff::OnClickSolve()
{
    const sMaterielConfig* pCure = CureOf(m_nCurSelectBuff);
    if (pCure && CountRemedies(pCure->nID) > 0)
        GetNode<CUIProgress>("Slider_Create")->Begin(SECONDS, {*this, &CUI_Game_Buff::OnExSolve});
    else if (pCure)
        ShowErrorTips(TextOf(YouNeedMore, pCure->szStringName));
}

// What the remedy does, its row says.
void CUI_Game_Buff::OnExSolve()
{
    const sMaterielConfig* pCure = CureOf(m_nCurSelectBuff);
    if (pCure && UseRemedy(pCure->nID))
        CAudioUtil::Instance().PlayUISound("sound_ui_create_finish.mp3");
    Refresh();
}
