#include "ai/monster_root.h"
#include "combat/buff_part.h"
#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/ui/layout.h"
#include "core/ui/ui_mgr.h"
#include "data/fields/character.h"
#include "data/fields/materiel.h"
#include "data/fields/scene.h"
#include "data/promise_config.h"
#include "data/reply_config.h"
#include "data/table.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/physics/collider.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "entity/alive_state.h"
#include "entity/game_world.h"
#include "entity/monster.h"
#include "entity/played.h"
#include "entity/travel.h"
#include "parts/clock_part.h"
#include "parts/pack_part.h"
#include "parts/promise_part.h"
#include "parts/task_part.h"
#include "plots/alive.h"
#include "sceneobj/scene_obj.h"
#include "script/action_group.h"
#include "script/dialog.h"
#include "script/plot.h"
#include "ui/game/controls_joystick.h"

namespace {

// The developers' console: orders that change the running world at once. Each stands beside the inputs that it reads, which
// are emptied when it has acted. One that can't be carried out does nothing and keeps what was typed.
class CUI_Game_GM : public CUIBase {
protected:
    bool OnLoadWidget() override;
    bool OnShowPre() override;

private:
    // The order gets a number from each of the inputs, and answers whether it has acted.
    template <class... Args, class... Names>
    void Order(std::string_view szButton, bool (*order)(Args...), Names... szInput)
    {
        static_assert(sizeof...(Args) == sizeof...(Names));
        const std::vector<engine::InputField*> listInput{GetNode<engine::InputField>(szInput)...};
        OnButtonClick(GetNode<engine::Button>(szButton),
                      {*this, [=] {
                           std::tuple<Args...> values;
                           [[maybe_unused]] size_t i = 0;
                           const auto areRead = [&](Args&... value) {
                               return (engine::ReadValue(listInput[i++]->Content(), value) && ...);
                           };
                           if (!std::apply(areRead, values) || !std::apply(order, values))
                               return;
                           for (engine::InputField* pInput : listInput)
                               pInput->SetContent("");
                       }});
    }
};
const CWndMaker<CUI_Game_GM> s_maker(CUIDefine::UI_Game_GM, "UI_Game_Game");

// --- What the orders do

// So many into the warehouse, and as many into the bag.
bool AddGoods(int nID, int nNum)
{
    CPackPart_Director* pPack = Played::DirectorPart<CPackPart_Director>();
    if (!pPack || !Table<CMaterielConfigLoader>().GetConfig(nID) || nNum < 0 ||
        pPack->GetCanAddNum(ePackType::Auto, nID) < nNum)
        return false;
    pPack->AddMateriel(ePackType::Warehouse, nID, nNum);
    pPack->AddMateriel(ePackType::Bag, nID, nNum);
    return true;
}

// A stack of a hundred of everything, however many there can be.
bool AddAllGoods()
{
    CPackPart_Director* pPack = Played::DirectorPart<CPackPart_Director>();
    if (!pPack)
        return false;
    for (const sMaterielConfig* pConfig : Table<CMaterielConfigLoader>().GetAllConfig()) {
        using enum sMaterielConfig::eMaterielClass;
        if (pConfig->eClass == eDrawing || pConfig->eClass == eBlueprint)
            continue;
        CMateriel* pMateriel = CMateriel::create(sEntityMaterielBuild(pConfig->nID));
        pMateriel->SetPropNum(CPropValue::Original, MaterielField_Num, 100);
        pPack->GetWarehouse().AddMaterielWithoutRefresh(pMateriel->GetUID());
    }
    return true;
}

bool AddAllDrawing()
{
    CPackPart_Director* pPack = Played::DirectorPart<CPackPart_Director>();
    if (!pPack)
        return false;
    for (const sMaterielConfig* pConfig : Table<CMaterielConfigLoader>().GetAllConfig()) {
        if (pConfig->eClass == sMaterielConfig::eMaterielClass::eDrawing)
            pPack->AddMateriel(ePackType::Warehouse, pConfig->nID, 1);
    }
    return true;
}

// Through walls, and back to walking round them.
bool SwitchCollider()
{
    const CDirector* pDirector = Played::Director();
    const engine::Object* pRoot = pDirector ? pDirector->GetPlayerWorldRoot() : nullptr;
    if (!pRoot)
        return false;
    for (auto* pCircle : pRoot->GetAllBelow<engine::shape::Circle>())
        pCircle->SetEnabled(!pCircle->IsEnabled());
    return true;
}

bool Save()
{
    CGameWorld* pWorld = CGameWorld::Active();
    if (pWorld)
        pWorld->Save({});
    return pWorld;
}

bool AddGameTime(int nMinutes)
{
    CClockPart* pClock = Played::DirectorPart<CClockPart>();
    if (!pClock || nMinutes < 0)
        return false;
    pClock->AddTime(CGameTime(nMinutes * CGameTime::MINUTE));
    return true;
}

bool GoToScene(int nScene, int nSpawnPoint)
{
    if (nScene == 0 || nSpawnPoint == 0)
        return false;
    TravelTo(nScene, nSpawnPoint);
    return true;
}

bool ReachAllScenes()
{
    for (const auto& [nKey, pScene] : EntitySystem().GetAllEntityMgr(CEntitySystem::Scene))
        static_cast<CScene*>(pScene)->SetPropNum(CPropValue::Original, SceneField_IsReached, 1);
    return true;
}

bool SetTimeScale(float fScale)
{
    if (!(fScale >= 0))
        return false;
    engine::time::SetScale(fScale);
    return true;
}

bool AddBuff(int nBuffID)
{
    auto* pBuffs = Played::CharacterPart<CBuffPart>();
    if (pBuffs)
        pBuffs->AddBuff(nBuffID);
    return pBuffs;
}

bool RemoveBuff(int nBuffID)
{
    auto* pBuffs = Played::CharacterPart<CBuffPart>();
    if (pBuffs)
        pBuffs->RemoveBuff(nBuffID);
    return pBuffs;
}

bool RemoveAllBuffs()
{
    const auto* pBuffs = Played::CharacterPart<CBuffPart>();
    std::vector<int32_t> listBuff;
    for (const CBuff* pBuff : pBuffs ? pBuffs->GetAllBuff(true) : std::vector<CBuff*>())
        listBuff.push_back(pBuff->GetConfig().nID);
    return std::ranges::count_if(listBuff, RemoveBuff) > 0;
}

bool FillHP()
{
    auto* pFight = Played::CharacterPart<CFightPart>();
    if (pFight)
        pFight->FillHP();
    return pFight;
}

bool FillHungry()
{
    auto* pLife = Played::CharacterPart<CLifePart>();
    if (pLife)
        pLife->AddCurHungry(pLife->GetMaxHungry());
    return pLife;
}

bool FillAll()
{
    return FillHP() && FillHungry();
}

bool DoActions(int nGroupID)
{
    const CCharacter* pMain = Played::MainCharacter();
    if (pMain)
        CActionFactory::ExAction(nGroupID, pMain->GetUID());
    return pMain;
}

bool Revive(int nConfigID)
{
    const CMonster* pMonster = CMonster::Find(nConfigID);
    if (!pMonster)
        return false;
    if (auto* pRoot = dynamic_cast<CMonsterRoot*>(pMonster->GetMonsterRoot()))
        pRoot->Show(); // who is hidden doesn't get up
    SetAliveState(nConfigID, eMonsterAliveState::Live);
    return true;
}

// Whatever the conditions say, while the switch is on.
bool IsForced()
{
    const auto* pConsole = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_GM);
    return pConsole->GetNode<engine::Toggle>("Toggle_TaskForce")->IsOn();
}

bool AcceptTask(int nTaskID)
{
    auto* pTasks = Played::DirectorPart<CTaskPart>();
    if (pTasks)
        pTasks->AcceptTask(nTaskID, IsForced());
    return pTasks;
}

bool FinishTask(int nTaskID)
{
    auto* pTasks = Played::DirectorPart<CTaskPart>();
    if (pTasks)
        pTasks->FinishTask(nTaskID, IsForced());
    return pTasks;
}

bool ClearFinishTask()
{
    auto* pTasks = Played::DirectorPart<CTaskPart>();
    if (pTasks)
        pTasks->ClearFinishTaskList();
    return pTasks;
}

void Report(std::string_view szHeading, std::string_view szText)
{
    CUIMgr::GetInstance()
        .GetWnd(CUIDefine::UI_Game_GM)
        ->GetNode<engine::Text>("Lb_TaskLog")
        ->SetText(fmt::format("{}\n{}", szHeading, szText));
}

void ReportTasks(std::string_view szHeading, const std::vector<int32_t>& listTask)
{
    Report(szHeading, listTask.empty() ? "无" : fmt::format("{}", fmt::join(listTask, ",")));
}

bool PrintAcceptTask()
{
    const auto* pTasks = Played::DirectorPart<CTaskPart>();
    if (pTasks)
        ReportTasks("当前已接受的任务：", pTasks->GetAcceptTaskList());
    return pTasks;
}

bool PrintFinishTask()
{
    const auto* pTasks = Played::DirectorPart<CTaskPart>();
    if (pTasks)
        ReportTasks("当前已完成的任务：", pTasks->GetFinishTaskList());
    return pTasks;
}

// Keeps the number, to ask again.
bool CheckTask(int nTaskID)
{
    constexpr const char* STATES[] = {"", "不可接", "可接 但未接受", "接受 但不可完成", "可完成 但未完成", "完成状态"};
    const auto* pTasks = Played::DirectorPart<CTaskPart>();
    const CTask* pTask = pTasks ? pTasks->GetTask(nTaskID) : nullptr;
    Report("任务状态查询：", pTask ? STATES[size_t(pTask->GetTaskState())] : "没有查询到该任务");
    return false;
}

bool AcceptPromise(int nPromiseID)
{
    auto* pPromises = Played::DirectorPart<CPromisePart>();
    if (pPromises)
        pPromises->AcceptPromise(nPromiseID);
    return pPromises;
}

bool AcceptAllPromises()
{
    return std::ranges::all_of(Table<CPromiseConfigLoader>().GetAllConfig(),
                               [](const sPromiseConfig* pConfig) { return AcceptPromise(pConfig->nID); });
}

bool TriggerSceneObj(int nConfigID)
{
    auto* pThing = CSceneObj::Find(nConfigID);
    if (pThing)
        pThing->Trigger();
    return pThing;
}

template <CUIJoystick::eInputMode eMode>
bool SetOperation()
{
    for (auto* pStick : CLayoutMgr::GetInstance().GetCanvasRoot()->GetAllBelow<CUIJoystick>())
        pStick->SetOperationMode(eMode);
    return true;
}

bool HideConsole()
{
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_GM);
    return true;
}

bool Talk(int nReplyID)
{
    return Table<CReplyConfigLoader>().GetConfig(nReplyID) && HideConsole() && ShowWnd(sDialogData{nReplyID});
}

bool PlayPlot(int nPlotID)
{
    return CPlotCommandMgr::Play(nPlotID) && HideConsole();
}

bool CUI_Game_GM::OnLoadWidget()
{
    Order("Bt_AddGoods", AddGoods, "InputField_GoodsID", "InputField_GoodsNum");
    Order("Bt_AddAllGoods", AddAllGoods);
    Order("Bt_AddAllDrawing", AddAllDrawing);
    Order("Bt_Scene", GoToScene, "InputField_Scene", "InputField_SpawnPoint");
    Order("Bt_SceneAll", ReachAllScenes);
    Order("Bt_AddGameTime", AddGameTime, "InputField_GameTime");
    Order("Bt_TimeScale", SetTimeScale, "InputField_TimeScale");
    Order("Bt_Save", Save);
    Order("Bt_Collider", SwitchCollider);
    Order("Bt_AddPropHP", FillHP);
    Order("Bt_AddPropHungry", FillHungry);
    Order("Bt_AddPropAll", FillAll);
    Order("Bt_AddBuff", AddBuff, "InputField_AddBuffID");
    Order("Bt_RemoveBuff", RemoveBuff, "InputField_RemoveBuffID");
    Order("Bt_RemoveBuffAll", RemoveAllBuffs);
    Order("Bt_Action", DoActions, "InputField_ActionID");
    Order("Bt_MonsterAlive", Revive, "InputField_MonsterAlive");
    Order("Bt_Plot", PlayPlot, "InputField_PlotID");
    Order("Bt_Dialog", Talk, "InputField_Dialog");
    Order("Bt_AcceptTask", AcceptTask, "InputField_TaskID");
    Order("Bt_FinishTask", FinishTask, "InputField_TaskID");
    Order("Bt_ClearFinishTask", ClearFinishTask);
    Order("Bt_PrintAcceptTask", PrintAcceptTask);
    Order("Bt_PrintFinishTask", PrintFinishTask);
    Order("Bt_CheckTask", CheckTask, "InputField_TaskID");
    Order("Bt_Promise", AcceptPromise, "InputField_Promise");
    Order("Bt_PromiseAll", AcceptAllPromises);
    Order("Bt_SceneObj", TriggerSceneObj, "InputField_SceneObj");
    Order("Bt_OperationMobile", SetOperation<CUIJoystick::eInputMode::Mobile>);
    Order("Bt_OperationPC", SetOperation<CUIJoystick::eInputMode::PC>);
    return true;
}

bool CUI_Game_GM::OnShowPre()
{
    constexpr std::pair<const char*, int32_t> Values[] = {
        {"Lb_CurMoveSpeed", UnitField_MoveSpeed_Fast},
        {"Lb_CurATK_Min", CharacterField_Fight_AttackPower_Min},
        {"Lb_CurATK_Max", CharacterField_Fight_AttackPower_Max},
        {"Lb_CurATK_Range", CharacterField_Fight_AttackRange},
        {"Lb_CurATK_Energy", CharacterField_Energy_ReduceByAttack},
    };
    const CCharacter* pCharacter = Played::Character();
    for (const auto& [szLabel, nSlot] : Values) {
        if (pCharacter)
            GetNode<engine::Text>(szLabel)->SetText(
                std::to_string(pCharacter->GetPropNum(CPropValue::AfterCul, nSlot)));
    }
    GetNode<engine::Text>("Lb_TaskLog")->SetText("");
    return true;
}

} // namespace
