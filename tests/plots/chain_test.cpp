#include "combat/fight_part.h"
#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "engine/app/time.h"
#include "entity/game_world.h"
#include "entity/monster.h"
#include "entity/played.h"
#include "parts/task_part.h"
#include "plots/commands/world.h"
#include "sceneobj/scene_obj.h"
#include "script/action_group.h"
#include "script/plot.h"
#include "support/game_test.h"
#include "support/memory_save.h"

namespace {

enum Deed { GoTo, Stand, Use, Beat, Solve, TakeOn, HandIn };
constexpr int HOME = 1, ARRIVAL = 999, ROLL_CALL = 1110;

// All that leads from the Steepwood to the last task: a place and where one arrives, a spot, a thing or a strip of ground that begins
// a scene, somebody who falls, a task.
constexpr struct Step {
    Deed deed;
    int32_t id, to = 0;
} STORY[] = {
    {GoTo, 4, 1},
    {Use, 40016},
    {Beat, 71600},
    {GoTo, 5, 4},
    {Use, 50021},
    {Use, 50022},
    {Use, 33700},
    {Use, 59846},
    {Use, 59846},
    // Lidd and Number Nine
    {TakeOn, 1002},
    {GoTo, 25, 5},
    {Beat, 250101},
    {Beat, 250102},
    {Beat, 250103},
    {Beat, 250104},
    {Use, 250020},
    {Stand, 42, 8},
    {HandIn, 1003},
    {Use, 250021},
    {GoTo, 23, 25},
    {Beat, 230100},
    {Solve, 239900},
    {Solve, 230004},
    {GoTo, 24, 23},
    {Solve, 240001},
    {GoTo, HOME, ARRIVAL},
    {Solve, 10010},
    {TakeOn, 1007},
    {GoTo, 25, 5},
    {Use, 250022},
    {Use, 250023},
    // The Cosy, the Stump and the 12:04
    {GoTo, 26, 25},
    {Use, 260021},
    {Use, 260022},
    {Use, 260022},
    {Use, 269812},
    {GoTo, 27, 26},
    {Use, 279805},
    {GoTo, 68, 27},
    {Use, 680021},
    {Use, 680021},
    {Use, 680021},
    {Use, 680021},
    // The landing and the Sough
    {GoTo, 60, 60},
    {Use, 609810},
    {Use, 600021},
    {Use, 600026},
    {GoTo, 35, 60},
    {Use, 350021},
    {Beat, 350100},
    {Use, 350022},
    {Use, 350023},
    {Beat, 355306},
    {Beat, 355307},
    {Use, 350024},
    {Use, 379802},
    // The Mart, and whom it has sold
    {GoTo, 60, 60},
    {Use, 609810},
    {Use, 609810},
    {Use, 609810},
    {GoTo, 203, 60},
    {Use, 2030001},
    {Solve, 2030001},
    {Use, 2030021},
    {Beat, 2037000},
    {Beat, 2037001},
    {Beat, 2037002},
    {Beat, 2037003},
    {Beat, 2034000},
    {Use, 2039900},
    {GoTo, 4, 60},
    {Use, 40018},
    {GoTo, 23, 25},
    {Use, 230021},
    // The landing again, the Handle and the Out Tray
    {GoTo, 60, 203},
    {Use, 600022},
    {Beat, 600121},
    {Beat, 600122},
    {Beat, 600123},
    {Use, 600024},
    {Use, 600025},
    {GoTo, 90, 60},
    {Use, 900021},
    {GoTo, 99, 90},
    {Use, 990021},
    {Use, 990022},
    {Beat, 990100},
    {Use, 999810},
    {GoTo, HOME, ARRIVAL},
    {Use, 10017},
};

class ChainTest : public GameTest {
protected:
    using State = std::map<std::string, int>;

    ChainTest()
        : GameTest({"<template name='eye'><o><Camera/><CameraControl/><CCameraFollow size='4.25'/></o></template>"})
    {
        engine::Object::Make("SceneRoot");
        CClientGlobal::CreateClientGlobal();
        CAssetMgr::Load<engine::Object>("eye");
        engine::RunFrame(0.1f);
    }

    // With `meanwhile` happening two seconds after the beginning of each scene.
    static State Play(void (*meanwhile)())
    {
        Worlds().LaunchGameWorld(1, true, eGameDiffculty::Survival);
        SkipFirstMorning();
        Settle();
        for (const Step& step : STORY) {
            Do(step);
            Run(2);
            if (CPlotCommandMgr::IsPlaying())
                meanwhile();
            Settle();
        }
        EXPECT_TRUE(Played::DirectorPart<CTaskPart>()->IsFinishTask(ROLL_CALL));
        const State state = GetState();
        Worlds().ShutDownCurGameWorld();
        return state;
    }
    static void BreakOff()
    {
        while (CPlotCommandMgr::IsPlaying())
            CPlotCommandMgr::BreakOffCurPlot();
        const int32_t place = CGameWorld::Active()->GetCurScene()->GetConfigID();
        SaveAndLoad();
        CGameWorld::Active()->GoToScene(place, 0);
    }
    static void Fall()
    {
        const int32_t place = CGameWorld::Active()->GetCurScene()->GetConfigID();
        Health().ReduceHP(Health().GetMaxHP());
        Run(1);
        Fire<eMSG::Game_Character_Respawn>({eMSG::sCharacter_Respawn::Home});
        Health().FillHP();
        CGameWorld::Active()->GoToScene(HOME, ARRIVAL);
        CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Dead);
        SaveAndLoad();
        CGameWorld::Active()->GoToScene(place, 0);
    }

private:
    static CGameWorldSystem& Worlds() { return *CClientGlobal::Instance()->GetGameWorldSystem(); }
    static CFightPart& Health() { return *Played::CharacterPart<CFightPart>(); }

    static void SaveAndLoad()
    {
        Settle();
        CGameWorld::Active()->Save({});
        Worlds().ShutDownCurGameWorld();
        Worlds().LaunchGameWorld(1, false, eGameDiffculty::Survival);
        Settle();
    }
    // The player hears a second of every talk.
    static void Run(float seconds)
    {
        for (int i = 0; i < int(seconds * 10); ++i) {
            engine::RunFrame(0.1f);
            if (engine::time::Frame() % 10 == 0)
                CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Common_Dialog);
        }
    }
    // Until nothing more comes of it. Nobody dies of who is about there.
    static void Settle()
    {
        constexpr int QUIET = 10, PATIENCE = 400;
        for (int quiet = 0, i = 0; quiet < QUIET && i < PATIENCE; ++i) {
            Run(0.5f);
            Health().FillHP();
            CActionFactory::HurryAll();
            quiet = CPlotCommandMgr::IsPlaying() ? 0 : quiet + 1;
        }
    }
    static void Do(const Step& step)
    {
        auto& tasks = *Played::DirectorPart<CTaskPart>();
        auto* thing = CSceneObj::Find(step.id);
        switch (step.deed) {
        case GoTo: CGameWorld::Active()->GoToScene(step.id, step.to); break;
        case Stand: Played::Character()->SetPlayerPos({step.id, step.to}, true); break;
        case Use:
            if (thing->IsAtEnd()) // the scene before has left her right there
                break;
            EXPECT_TRUE(thing->GetVisible()) << step.id;
            thing->Trigger(Played::Character());
            break;
        case Beat:
            EXPECT_FALSE(CMonster::Find(step.id)->IsDead()) << step.id;
            CMonster::Find(step.id)->GetPart<CFightPart>()->ReduceHP(100000);
            break;
        case Solve:
            while (!thing->IsAtEnd())
                thing->GotoNextStateWithoutTrigger(nullptr, thing->GetCurStateID());
            break;
        case TakeOn: tasks.AcceptTask(step.id, true); break;
        case HandIn: tasks.FinishTask(step.id); break;
        }
    }
    // All that a later scene can build on.
    static State GetState()
    {
        State state;
        for (const int32_t id : Played::DirectorPart<CTaskPart>()->GetFinishTaskList())
            state[fmt::format("task {}", id)] = 1;
        for (const auto& [uid, thing] : EntitySystem().GetAllEntityMgr(CEntitySystem::SceneObj))
            state[fmt::format("thing {}", thing->GetConfigID())] = static_cast<CSceneObj*>(thing)->GetCurStateID();
        for (const auto& [uid, person] : EntitySystem().GetAllEntityMgr(CEntitySystem::NPC))
            state[fmt::format("person {}", person->GetConfigID())] = static_cast<CMonster*>(person)->IsDead();
        return state;
    }

    MemorySave m_save;
};

TEST_F(ChainTest, LeadsToTheSameEndWhateverHappensInTheMiddleOfAScene)
{
    const State heardOut = Play([] {});
    for (const auto& [how, state] :
         {std::pair{"broken off, saved and loaded", Play(BreakOff)}, {"fallen", Play(Fall)}}) {
        for (const auto& [what, value] : heardOut)
            EXPECT_EQ(state.contains(what) ? state.at(what) : -1, value) << what << " when " << how;
    }
}

} // namespace
