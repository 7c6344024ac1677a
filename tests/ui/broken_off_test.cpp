#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "data/fields/materiel.h"
#include "data/fields/unit.h"
#include "script/plot.h"
#include "support/controls_test.h"

namespace {

constexpr int CROWBAR = 1102, RIFLE = 2401, ROUNDS = 5201, BANDAGE = 6201, TRAP = 5301, BOTTLE = 5402, BOOTS = 3106;

class BrokenOff : public ControlsTest {
protected:
    struct Case {
        const char* name;
        std::function<void()> happens;
    };
    // What one can be in the middle of, and what can come between.
    std::vector<Case> Does();
    std::vector<Case> Comes();

    void Begin();
    void LetGoOfAll();
    void ExpectAllAsBefore();

    void Walk()
    {
        Steer({1, 0});
        Seconds(0.2f);
    }
    void WalkByStick()
    {
        Finger(PointerInput::Down, LEFT, THUMB + 1);
        Finger(PointerInput::Move, LEFT + glm::vec2(0, 60), THUMB + 1);
        Seconds(0.2f);
    }
    void Sprint()
    {
        constexpr glm::vec2 BUTTON{1334 - 325, 314};
        Walk();
        Finger(PointerInput::Down, BUTTON, THUMB + 2);
        Seconds(0.2f);
    }
    void Draw(int32_t nID, int32_t nNum = 3, float pull = 60)
    {
        Take(nID, nNum);
        Finger(PointerInput::Down, RIGHT);
        Finger(PointerInput::Move, RIGHT + glm::vec2(pull, 0));
        Seconds(0.3f);
    }
    void LetGo(float seconds)
    {
        Finger(PointerInput::Up, RIGHT);
        Seconds(seconds);
    }
    void DrawAndLetGo(int32_t nID, float seconds, int32_t nNum = 3, float pull = 60)
    {
        Draw(nID, nNum, pull);
        LetGo(seconds);
    }
    static void Load()
    {
        Take(RIFLE, 1);
        CMateriel& rounds = *CMateriel::create(sEntityMaterielBuild(ROUNDS));
        rounds.SetPropNum(CPropValue::Original, MaterielField_Num, 5);
        auto& worn = *Ines().GetPart<CEquipmentPart_Character>();
        worn.GetAmmoNode(worn.GetCurrentShortcut()->GetIndex())->Add(rounds.GetUID());
    }
    template <class Data>
    void Become(const Data& data)
    {
        States().SetCurState(data);
        Seconds(0.2f);
    }
    static void Play(uint64_t uUID) { Director().GetPart<ITeamPart>()->SetCurrentCharacter(uUID); }
    static int32_t Speed() { return Ines().GetPropNum(CPropValue::AfterCul, UnitField_MoveSpeed_Fast); }

    static constexpr glm::vec2 OPEN{4, 8};
    int32_t m_nSpeed = 0; // before all of it
};

std::vector<BrokenOff::Case> BrokenOff::Does()
{
    return {
        {"walks by key", [this] { Walk(); }},
        {"walks by stick", [this] { WalkByStick(); }},
        {"sprints", [this] { Sprint(); }},
        {"draws back", [this] { Draw(CROWBAR); }},
        {"strikes", [this] { DrawAndLetGo(CROWBAR, 0.05f); }},
        {"aims on the move", [this] { Load(), Walk(), Draw(RIFLE); }},
        {"shoots", [this] { Load(), DrawAndLetGo(RIFLE, 0.05f); }},
        {"searches", [this] { Become(sCollectData{.fRealTime = 1}); }},
        {"works", [this] { Become(sOperateData{.fRealTime = 1}); }},
        {"dresses a wound", [this] { DrawAndLetGo(BANDAGE, 0.2f); }},
        {"chooses where to set a trap", [this] { Draw(TRAP); }},
        {"goes there", [this] { DrawAndLetGo(TRAP, 0.1f); }},
        {"sets it", [this] { DrawAndLetGo(TRAP, 0.5f, 1, 6); }},
        {"throws", [this] { DrawAndLetGo(BOTTLE, 0.05f); }},
        {"throws the last one", [this] { DrawAndLetGo(BOTTLE, 0.05f, 1); }},
        {"throws on the run", [this] { Walk(), DrawAndLetGo(BOTTLE, 0.05f); }},
        {"dresses a wound on the run", [this] { Walk(), DrawAndLetGo(BANDAGE, 0.2f); }},
        {"sets a trap on the run", [this] { Walk(), DrawAndLetGo(TRAP, 0.2f); }},
        {"strikes on the run", [this] { Walk(), DrawAndLetGo(CROWBAR, 0.05f); }},
        {"talks", [this] { Become(sTalkData{}); }},
    };
}

std::vector<BrokenOff::Case> BrokenOff::Comes()
{
    constexpr int HOME = 1, A_SCENE = 1105;
    const auto fight = [] { return Ines().GetPart<CFightPart>(); };
    return {
        {"nothing", [] {}},
        {"a window",
         [this] {
             CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character);
             Seconds(0.3f);
             CUIMgr::GetInstance().HideOpened();
         }},
        {"a save", [] { CGameWorld::Active()->Save({}); }},
        {"a blow",
         [fight] {
             fight()->Hit({.nAttackValue = 10, .v2AttackDir = {1, 0}});
         }},
        {"death",
         [this, fight] {
             fight()->ReduceHP(fight()->GetCurHP());
             Seconds(0.3f);
             CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Dead);
             fight()->FillHP();
         }},
        {"a scene", [this] { CPlotCommandMgr::Play(A_SCENE), Seconds(0.3f), CPlotCommandMgr::BreakOffCurPlot(); }},
        {"the end of the place", [] { CGameWorld::Active()->GoToScene(HOME, 1); }},
        {"the end of the game", [this] { Leave(), Launch(), Take(BOOTS, 1); }},
        {"somebody else's turn",
         [] {
             for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Character))
                 Play(uUID);
         }},
        {"another program", [] { engine::input::Push(engine::input::FocusLost()); }},
        {"an empty hand", [] { Ines().GetPart<IEquipmentPart>()->ChangeToDefaultShortcut(); }},
    };
}

void BrokenOff::Begin()
{
    constexpr int STEEPWOOD = 4;
    Play(Ines().GetUID());
    if (CGameWorld::Active()->GetCurScene()->GetConfigID() != STEEPWOOD)
        CGameWorld::Active()->GoToScene(STEEPWOOD, 4);
    Ines().SetPlayerPos(OPEN, true);
    Ines().GetPart<CLifePart>()->AddCurEnergy(1000);
    for (CEquipmentSlot_ShortCut& slot : Ines().GetPart<CEquipmentPart_Character>()->GetShortcutArray())
        slot.DestroySelf();
}

void BrokenOff::LetGoOfAll()
{
    Seconds(0.2f);
    Steer({0, 0});
    for (const int finger : {THUMB, THUMB + 1, THUMB + 2})
        Finger(PointerInput::Up, LEFT, finger);
    Seconds(2.5f);
}

// Nobody is held, nothing is left on the screen, and one can do all that one could.
void BrokenOff::ExpectAllAsBefore()
{
    Play(Ines().GetUID());
    EXPECT_TRUE(States().GetCurState() == State::Idle || States().GetCurState() == State::Talk);
    EXPECT_EQ(Speed(), m_nSpeed);
    for (const char* node : {"Slider_OperateBar", "Operation/Near", "Operation/Far", "Operation/Place", "Area_Cancel"})
        EXPECT_FALSE(IsSeen(node)) << node;
    Ines().SetPlayerPos(OPEN, true);
    Walk();
    EXPECT_EQ(States().GetCurState(), State::Run);
    Steer({0, 0});
    Draw(CROWBAR);
    EXPECT_EQ(States().GetCurState(), State::Attack);
    LetGo(0.7f);
    EXPECT_EQ(States().GetCurState(), State::Idle);
}

TEST_F(BrokenOff, LeavesNothingBehind)
{
    Take(BOOTS, 1);
    m_nSpeed = Speed();
    for (const Case& does : Does()) {
        for (const Case& comes : Comes()) {
            SCOPED_TRACE(fmt::format("{}, then {}", does.name, comes.name));
            Begin();
            does.happens();
            comes.happens();
            LetGoOfAll();
            ExpectAllAsBefore();
        }
    }
}

} // namespace
