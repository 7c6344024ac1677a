#include "core/ui/ui_mgr.h"
#include "data/table.h"
#include "develop/drive.h"
#include "engine/app/dump.h"
#include "engine/app/log.h"
#include "engine/app/script.h"
#include "engine/ui/button.h"
#include "engine/ui/slider.h"
#include "entity/materiel.h"
#include "entity/played.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "ui/item/container.h"
#include "ui/item/repair.h"

#include <optional>

// How ./drive gets hold of things, as a player does. What is found is chance, so nothing here fails: the log tells what
// wasn't there.
//
//   search IDS…            goes to each of these things or dead, fights whoever comes, and takes all that is in there
//   pick GRID ITEM TIMES   taps that item in a grid of a window: to pack it, to see what it takes to make it. Once, if not told
//   buy ITEM NUMBER FOR    from whom one trades with, for so many of another item; for tickets, if not told
//   make ITEM TIMES        at a table that is open, as often as there is what it takes
//   try COMMAND            any command, if it can be done
//   ready ITEMS…           takes the first of them that there is into the hand, and loads it if it takes that
//   dress ITEMS…           puts on what there is of these clothes
//   mend ITEMS…            repairs them, if there is what it takes
namespace {

using drive::Wait;

CUIBase* Shown(CUIDefine::eUIWnd eWnd)
{
    CUIBase* pWnd = CUIMgr::GetInstance().GetWnd(eWnd);
    return pWnd && pWnd->IsVisable() ? pWnd : nullptr;
}

void Click(CUIBase& wnd, std::string_view szButton)
{
    wnd.GetNode(szButton)->Get<engine::Button>()->clicked();
}

// One that was found covers the screen, when other notes have had their turn, until it is put away.
void ReadDrawing()
{
    constexpr float TURN = 6;
    for (float fTime = 0; fTime < TURN; fTime += drive::LOOK_GAP) {
        if (const engine::Object* pClose = engine::FindSeen("ui_commontips_learnblueprint/Bt_Close"))
            pClose->Get<engine::Button>()->clicked();
        Wait(drive::LOOK_GAP);
    }
}

// The bag may be nearly full: what one strikes with or wears goes before the rest.
void TakeBest(const CUIBase& wnd)
{
    auto* pContainer = wnd.GetNode<CUIContainer>("Panel_DropPack");
    std::vector<uint64_t> listBest;
    for (const auto* pPlace : pContainer->GetObject().GetAllBelow<CUIContainerNode>(engine::Search::ActiveOnly)) {
        const sMaterielConfig* pConfig =
            pPlace->GetConfig() ? Table<CMaterielConfigLoader>().GetConfig(pPlace->GetConfig()->nID) : nullptr;
        if (pConfig && (pConfig->eClass == sMaterielConfig::eMaterielClass::eWeapon ||
                        pConfig->eClass == sMaterielConfig::eMaterielClass::eEquipment))
            listBest.push_back(pPlace->GetReceiptID());
    }
    for (const uint64_t uUID : listBest) {
        pContainer->OnClickNode(uUID);
        Wait(0.3f);
    }
}

bool TakeAll()
{
    using enum CUIDefine::eUIWnd;
    for (const auto eWnd :
         {UI_Game_Collect_Undrop, UI_Game_Collect_Undrop_home, UI_Game_Collect_Drop, UI_Game_Collect_Drop_home}) {
        CUIBase* pWnd = Shown(eWnd);
        if (!pWnd)
            continue;
        drive::PressOn(false);
        TakeBest(*pWnd);
        Click(*pWnd, "Bt_CollectAll");
        Wait(0.5f);
        CUIMgr::GetInstance().HideWnd(eWnd);
        Wait(0.5f);
        return true;
    }
    return false;
}

void Search(std::istream& rest)
{
    constexpr float LONGEST = 3; // seconds that a search takes
    for (int nConfigID = 0; rest >> nConfigID;) {
        drive::Fight(true, 60);
        try {
            drive::Use(nConfigID, true);
        } catch (const std::runtime_error& error) {
            engine::log::Info("search {}: {}", nConfigID, error.what());
            continue;
        }
        for (float fTime = 0; fTime < LONGEST && !TakeAll(); fTime += drive::LOOK_GAP)
            Wait(drive::LOOK_GAP);
    }
    ReadDrawing();
}

// False when it isn't there. Of what one is asked how many, one takes so many; all there are, if not told.
bool PickOne(const std::string& szGrid, int32_t nItem, int32_t nNum = 0)
{
    const engine::Object* pGrid = engine::FindShown(szGrid);
    auto* pContainer = pGrid ? pGrid->GetBelow<CUIContainer>() : nullptr;
    if (!pContainer)
        throw std::runtime_error("there is no such grid");
    const auto listPlace = pContainer->GetObject().GetAllBelow<CUIContainerNode>(engine::Search::ActiveOnly);
    const auto found = std::ranges::find_if(listPlace, [&](const CUIContainerNode* pPlace) {
        return pPlace->GetConfig() && pPlace->GetConfig()->nID == nItem;
    });
    if (found == listPlace.end()) {
        engine::log::Info("pick: no {} in {}", nItem, szGrid);
        return false;
    }
    pContainer->OnClickNode((*found)->GetReceiptID());
    if (CUIBase* pHowMany = Shown(CUIDefine::UI_Game_PickNumber)) {
        if (nNum > 0)
            pHowMany->GetNode<engine::Slider>("Slider_Number")->SetValue(float(nNum));
        Click(*pHowMany, nNum > 0 ? "Bt_Confirm" : "Bt_All");
    }
    Wait(0.3f);
    return true;
}

void Pick(std::istream& rest)
{
    std::string szGrid;
    int32_t nItem = 0, nTimes = 1;
    rest >> szGrid >> nItem >> nTimes;
    for (int32_t i = 0; i < std::max(nTimes, 1) && PickOne(szGrid, nItem); ++i) {
    }
}

void Buy(std::istream& rest)
{
    constexpr int32_t TICKET = 7310;
    int32_t nItem = 0, nNum = 0, nFor = 0;
    rest >> nItem >> nNum;
    if (!(rest >> nFor))
        nFor = TICKET;
    if (!PickOne("UI_Game_Exchange_new/Panel_NPC", nItem) ||
        !PickOne("UI_Game_Exchange_new/Panel_Character", nFor, nNum))
        return;
    CUIBase& wnd = *CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Exchange);
    if (!wnd.GetNode<engine::Button>("Bt_Exchange")->IsInteractable())
        return engine::log::Info("buy {}: that isn't enough for it", nItem);
    Click(wnd, "Bt_Exchange");
    Wait(0.5f);
    if (CUIBase* pSure = Shown(CUIDefine::UI_Common_TipsWnd))
        Click(*pSure, "Bt_Yes");
    Wait(0.5f);
}

void Make(std::istream& rest)
{
    constexpr float TIME = 3.5f;
    int32_t nItem = 0, nTimes = 1;
    rest >> nItem >> nTimes;
    for (int32_t i = 0; i < std::max(nTimes, 1) && PickOne("Create_Container", nItem); ++i) {
        const engine::Object* pMake = engine::FindSeen("Bt_Make");
        if (!pMake)
            return;
        pMake->Get<engine::Button>()->clicked();
        Wait(TIME);
    }
}

void Try(std::istream& rest)
{
    std::string szCommand;
    std::getline(rest >> std::ws, szCommand);
    try {
        engine::Script(std::filesystem::path()).Do(szCommand);
    } catch (const std::runtime_error& error) {
        engine::log::Info("{}: {}", szCommand, error.what());
    }
}

CContainer& Pack()
{
    return Played::DirectorPart<CPackPart_Director>()->GetCurrentPack();
}

// None when it isn't at hand.
std::optional<int32_t> FindAtHand(int32_t nItem)
{
    const auto& arrayShortcut = Played::CharacterPart<CEquipmentPart_Character>()->GetShortcutArray();
    const auto found = std::ranges::find_if(arrayShortcut, [&](const auto& shortcut) {
        return shortcut.GetMateriel() && shortcut.GetMateriel()->GetConfigID() == nItem;
    });
    return found == arrayShortcut.end() ? std::nullopt : std::optional(int32_t(found - arrayShortcut.begin()));
}

void Load(int32_t nPlace)
{
    auto& equipment = *Played::CharacterPart<CEquipmentPart_Character>();
    for (const int32_t nAmmo : equipment.GetShortcutNode(nPlace)->GetMateriel()->GetConfig().listEquipAmmo) {
        if (const uint64_t uAmmo = Pack().FindMateriel(nAmmo); uAmmo != 0)
            return equipment.EquipAmmo(uAmmo, nPlace, Pack());
    }
}

void Ready(std::istream& rest)
{
    auto& equipment = *Played::CharacterPart<CEquipmentPart_Character>();
    for (int32_t nItem = 0; rest >> nItem;) {
        if (const uint64_t uUID = Pack().FindMateriel(nItem); uUID != 0 && !FindAtHand(nItem)) {
            const auto isEmpty = [](const auto& shortcut) { return shortcut.IsEmpty(); };
            if (std::ranges::none_of(equipment.GetShortcutArray(), isEmpty))
                equipment.UnEquip(equipment.GetShortcutArray().front().GetUID());
            if (const CMateriel* pTaken = Pack().TakeOut(uUID, 1))
                equipment.Equip(pTaken->GetUID());
        }
        if (const auto nPlace = FindAtHand(nItem)) {
            Load(*nPlace);
            return equipment.SetCurrentShortcut(*nPlace);
        }
    }
    engine::log::Info("ready: nothing of it is here");
}

void Dress(std::istream& rest)
{
    for (int32_t nItem = 0; rest >> nItem;) {
        if (const CMateriel* pTaken = Pack().TakeOut(Pack().FindMateriel(nItem), 1))
            Played::CharacterPart<CEquipmentPart_Character>()->Equip(pTaken->GetUID());
    }
}

void Repair(std::istream& rest)
{
    constexpr float LONGEST = 4;
    for (int32_t nItem = 0; rest >> nItem;) {
        const CContainer& worn = Played::CharacterPart<CEquipmentPart_Character>()->GetContainer();
        const uint64_t uWorn = worn.FindMateriel(nItem);
        const uint64_t uUID = uWorn != 0 ? uWorn : Pack().FindMateriel(nItem);
        if (uUID == 0 || !ShowWnd(sRepairData{uUID, {}}))
            continue;
        Click(*CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Repair), "Bt_Confirm");
        Wait(LONGEST);
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Repair);
    }
}

const engine::Script::Words s_words{
    {"search", Search}, {"pick", Pick},   {"buy", Buy},     {"make", Make},
    {"try", Try},       {"ready", Ready}, {"dress", Dress}, {"mend", Repair},
};

} // namespace
