#include "character/character_states.h"
#include "character/player_root.h"
#include "combat/fight_part.h"
#include "core/event/listen.h"
#include "core/game_config.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_parts.h"
#include "data/table.h"
#include "data/use_materiel_config.h"
#include "engine/object/register.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/remedy.h"
#include "ui/item/item_view.h"

// Healing and eating without opening the bag. Whatever is used, it is used on the main character.
namespace {

// The last one of the table that the player has.
const sUseMaterielConfig* FindRemedy()
{
    const sUseMaterielConfig* pFound = nullptr;
    for (const sUseMaterielConfig* pUse : Table<CUseMaterielHPConfigLoader>().GetAllConfig()) {
        if (CountRemedies(pUse->nMaterielID) > 0)
            pFound = pUse;
    }
    return pFound;
}

void HealWith(int32_t nMaterielID)
{
    const CCharacter* pMain = Played::MainCharacter();
    const auto* pFight = pMain ? pMain->GetPart<CFightPart>() : nullptr;
    if (pFight && !pFight->IsDead())
        UseRemedy(nMaterielID);
}

// One remedy at a time. Whoever takes it can walk and fight meanwhile.
void Heal(const sUseMaterielConfig& use)
{
    CPlayerRoot* pRoot = CPlayerRoot::Get();
    const sMaterielConfig* pMateriel = Table<CMaterielConfigLoader>().GetConfig(use.nMaterielID);
    if (!pRoot || !pMateriel || pRoot->IsUsingMateriel())
        return;
    pRoot->UseMateriel(pMateriel->szIcon, pMateriel->szStringName, use.fOperateTime,
                       {*pRoot, [nID = pMateriel->nID] { HealWith(nID); }});
}

// Eating takes both hands.
void Eat(const sUseMaterielConfig& use)
{
    auto* pStates = Played::CharacterPart<CCharacterStates>();
    if (!pStates || !pStates->CanEnterState(eCharacterState::Operate))
        return;
    sOperateData data;
    data.fRealTime = use.fOperateTime;
    data.onEndCallback = {*pStates, [nID = use.nMaterielID] { UseRemedy(nID); }};
    pStates->SetCurState(data);
}

// Lists what helps; what the player has comes first.
template <class Loader, void (*Use)(const sUseMaterielConfig&)>
class CUI_Game_UseMateriel : public CUIBase_Scroll {
    bool OnShowPre() override
    {
        if (!GetDirectorPack())
            return false;
        std::vector<const sUseMaterielConfig*> listUse;
        for (const sUseMaterielConfig* pUse : Table<Loader>().GetAllConfig()) {
            if (Table<CMaterielConfigLoader>().GetConfig(pUse->nMaterielID))
                listUse.push_back(pUse);
        }
        std::ranges::sort(listUse, {},
                          [](const auto* pUse) { return std::pair(CountRemedies(pUse->nMaterielID) == 0, pUse->nID); });
        engine::Object& panel = *this->GetNode("Panel_Content");
        const auto listRow = FillRows(*panel.Find("Content"), "ui_usemateriel_item", listUse.size());
        for (size_t i = 0; i < listRow.size(); ++i)
            ShowRow(*listRow[i], *listUse[i]);
        panel.Get<engine::ScrollView>()->ScrollToTop();
        return true;
    }
    void ShowRow(engine::Object& row, const sUseMaterielConfig& use)
    {
        constexpr int32_t TEXT_OWN = 5023;
        const sMaterielConfig& config = *Table<CMaterielConfigLoader>().GetConfig(use.nMaterielID);
        const int32_t nHeld = CountRemedies(use.nMaterielID);
        row.Find("Content")->Get<engine::CanvasGroup>()->SetAlpha(nHeld > 0 ? 1.0f : 0.5f);
        row.Find("Img_BG")->SetActive(nHeld > 0);
        SetIcon(row, "Img_Icon", config.szIcon);
        row.Find("Lb_Name")->Get<engine::Text>()->SetText(config.szStringName);
        row.Find("Lb_Desc")->Get<engine::Text>()->SetText(use.szStringDesc);
        row.Find("Lb_Own")->Get<engine::Text>()->SetText(TextOf(TEXT_OWN, nHeld));
        auto* pButton = row.Find("Bt_Select")->Get<engine::Button>();
        pButton->SetEnabled(nHeld > 0);
        pButton->clicked.Clear();
        OnButtonClick(pButton, {*this, [this, &use] {
                                    this->Hide();
                                    Use(use);
                                }});
    }
};
const CWndMaker<CUI_Game_UseMateriel<CUseMaterielHPConfigLoader, Heal>> s_hp(CUIDefine::UI_Game_UseMaterielHP,
                                                                             "UI_Game_UseMaterielHP");
const CWndMaker<CUI_Game_UseMateriel<CUseMaterielHungryConfigLoader, Eat>>
    s_hungry(CUIDefine::UI_Game_UseMaterielHungry, "UI_Game_UseMaterielHungry");

} // namespace

// A button that is there while health is low and something in the pack helps: one press takes it.
class CUIQuickAddHP : public engine::Component {
public:
    void OnCreated() override
    {
        OnAny<eMSG::Game_Character_HP_Change, eMSG::Game_Character_Enter_Scene, eMSG::Game_Director_Active,
              eMSG::Game_Character_UseMateriel, eMSG::Game_Character_CreateMateriel>(*this, &CUIQuickAddHP::UpdateView);
        Every(1, *this, &CUIQuickAddHP::UpdateView); // what was found or dropped meanwhile counts, too
        OnButtonClick(Button().Get<engine::Button>(), {*this, &CUIQuickAddHP::OnClickAddHP});
    }

private:
    engine::Object& Button() const { return *GetObject().Find("Bt_QuickAddHP"); }

    void UpdateView()
    {
        const auto* pFight = Played::CharacterPart<CFightPart>();
        if (!pFight)
            return;
        const sUseMaterielConfig* pUse = pFight->GetCurHP() <= DGameConfig::nHpLow ? FindRemedy() : nullptr;
        const sMaterielConfig* pRemedy = pUse ? Table<CMaterielConfigLoader>().GetConfig(pUse->nMaterielID) : nullptr;
        Button().SetActive(pRemedy);
        if (pRemedy)
            SetIcon(Button(), "Img_Icon", pRemedy->szIcon);
    }
    void OnClickAddHP()
    {
        const auto* pStates = Played::CharacterPart<CCharacterStates>();
        const sUseMaterielConfig* pUse = FindRemedy();
        if (pStates && pUse && pStates->CanEnterState(eCharacterState::Operate))
            Heal(*pUse);
    }
};
static const engine::Registered<CUIQuickAddHP> s_quick;
