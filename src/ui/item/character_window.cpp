#include "ui/item/character_window.h"

#include "combat/life_part.h"
#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_parts.h"
#include "data/table.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/clock_part.h"
#include "parts/drawing_part.h"
#include "ui/item/character_pages.h"
#include "ui/item/container.h"
#include "ui/item/repair.h"

static const CWndMaker<CUI_Game_Character> s_maker(CUIDefine::UI_Game_Character, "UI_Game_Character_new");

namespace {

using ePanelType = CUI_Game_Character::ePanelType;

template <class Page>
std::unique_ptr<CUIOperate> Make()
{
    return std::make_unique<Page>();
}

struct sPage {
    ePanelType eType;
    std::unique_ptr<CUIOperate> (*make)();
};
constexpr sPage PAGES[] = {
    {ePanelType::Equipment, &Make<CUI_Game_Character_OperateEquipment>},
    {ePanelType::Equipment, &Make<CUI_Game_Character_OperateWarehouse>},
    {ePanelType::Drawing, &Make<CUI_Game_Character_OperateDrawing>},
    {ePanelType::Achieve, &Make<CUI_Game_Character_OperateAchieve>},
};
struct sTab {
    std::string_view szButton;
    std::string_view szPanel;
};
constexpr sTab TABS[] = {
    // by ePanelType
    {"Bt_Equipment", "Panel_Equipment"},
    {"Bt_Drawing", "Panel_Drawing"},
    {"Bt_Achieve", "Panel_Achieve"},
};

} // namespace

CCharacter& CUI_Game_Character::GetCharacter()
{
    return *Played::Character();
}

bool CUI_Game_Character::OnLoadWidget()
{
    for (size_t i = 0; i < std::size(TABS); ++i)
        OnButtonClick(GetNode<engine::Button>(TABS[i].szButton),
                      {*this, [this, i] { OnClickToggleUp(ePanelType(i)); }});
    for (size_t i = 0; i < std::size(PAGES); ++i) {
        m_arrayOperate[i] = PAGES[i].make();
        m_arrayOperate[i]->Attach(*this);
        m_arrayOperate[i]->LoadWidget();
    }
    return true;
}

void CUI_Game_Character::OnFreeWidget()
{
    m_listening.End();
    for (const auto& pPage : m_arrayOperate)
        pPage->FreeWidget();
}

bool CUI_Game_Character::OnShowPre()
{
    if (!Played::Character())
        return false;
    GetNode<engine::Text>("Lb_Title")->SetText(GetCharacter().GetConfig().szStringName);
    RefreshDrawingToggle();
    OnClickToggleUp(Equipment);
    for (const std::string_view szGrid : {"Panel_Warehouse", "Panel_Pack"})
        GetNode<CUIContainer>(szGrid)->ScrollToTop();
    m_listening += Played::DirectorPart<CClockPart>()->EachHalfHour(*this, &CUI_Game_Character::OnClockGap);
    m_listening += On<eMSG::Game_Character_EquipmentChange>(*this, &CUI_Game_Character::Refresh);
    m_listening += On<eMSG::Game_Character_UseMateriel>(*this, &CUI_Game_Character::Refresh);
    m_listening += On<eMSG::Game_Character_HP_Change>(*this, &CUI_Game_Character::Refresh);
    return true;
}

void CUI_Game_Character::OnHideEnd()
{
    m_listening.End();
    m_curReceiptID = 0;
    for (const auto& pPage : m_arrayOperate)
        pPage->Hide();
}

void CUI_Game_Character::OnClickToggleUp(ePanelType eType)
{
    m_ePanelType = eType;
    for (size_t i = 0; i < std::size(TABS); ++i) {
        SelectTab(*GetNode(TABS[i].szButton), ePanelType(i) == eType);
        GetNode(TABS[i].szPanel)->SetActive(ePanelType(i) == eType);
    }
    for (size_t i = 0; i < std::size(PAGES); ++i) {
        if (PAGES[i].eType != eType)
            m_arrayOperate[i]->Hide();
    }
    Refresh();
}

void CUI_Game_Character::Refresh()
{
    if (!Played::Character())
        return Hide();
    // What was looked at may have worn out meanwhile.
    if (m_curReceiptID != 0 && !EntitySystem().GetEntity(m_curReceiptID)) {
        m_curReceiptID = 0;
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_ItemDetail);
    }
    for (size_t i = 0; i < std::size(PAGES); ++i) {
        if (PAGES[i].eType == m_ePanelType)
            m_arrayOperate[i]->Show();
    }
}

void CUI_Game_Character::SetCurReceiptID(uint64_t uReceiptID)
{
    m_curReceiptID = uReceiptID;
    Refresh();
}

void CUI_Game_Character::ShowDetail(sItemDetailData data)
{
    data.onHide = {*this, [this] { SetCurReceiptID(0); }};
    SetCurReceiptID(data.uMaterielUID);
    ShowWnd(data);
}

// How many the player knows.
void CUI_Game_Character::RefreshDrawingToggle()
{
    const auto* pDrawing = Played::DirectorPart<CDrawingPart>();
    const auto listDrawing = Table<CMaterielConfigLoader>().GetAllDrawingAndBlueprint();
    const auto nKnown = std::ranges::count_if(
        listDrawing, [&](const sMaterielConfig* pConfig) { return pDrawing->HasDrawing(pConfig->nID); });
    GetNode("Bt_Drawing")->Find("Lb_Num")->Get<engine::Text>()->SetText(std::to_string(nKnown));
}

void CUI_Game_Character::OnClickOperationRepair()
{
    ShowWnd(sRepairData{m_curReceiptID, {*this, &CUI_Game_Character::Refresh}});
}
