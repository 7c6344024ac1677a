#include "character/character_states.h"
#include "combat/fight_part.h"
#include "combat/life_part.h"
#include "core/event/listen.h"
#include "core/ui/ui_mgr.h"
#include "creatures/summon.h"
#include "data/fields/materiel.h"
#include "data/fields/unit.h"
#include "engine/app/frame.h"
#include "engine/app/log.h"
#include "engine/app/script.h"
#include "engine/nav/ground.h"
#include "engine/object/template.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "entity/game_world.h"
#include "entity/monster.h"
#include "entity/npc.h"
#include "entity/played.h"
#include "parts/equipment_part.h"
#include "parts/pack_part.h"
#include "parts/task_part.h"
#include "parts/team_part.h"
#include "plots/commands/world.h"

#include <glm/geometric.hpp>
#include <random>
#include <set>

// How ./drive makes the world what a test needs, and asks it how it is:
//
//   window NAME            opens a window, by its name in core/ui/ui_define.h
//   stand X Y              puts the player there
//   anywhere SEED          puts the player to a place that he could walk to, by chance: another for each number
//   gm BUTTON VALUES…      an order of the developers' console, with what stands in the inputs beside its button
//   arm ITEM [AMMO]        puts it into the player's hand, out of the pack, and loads it
//   wear ITEMS…            puts on these clothes, out of the pack
//   lose HEALTH FOOD       so much of each is gone
//   worn ITEM LEFT         all that one has of it has only so many points of wear left
//   arena TEMPLATE X Y     takes the player into an arena, in place of the place that is shown
//   foe TEMPLATE ID X Y    somebody more in that place, as strong as that row says
//   where                  writes into the log where the player stands, what the character does, and who is near
//   join CHARACTER         comes along: a press on that head puts them into the player's hands
//   remember               all that one has, and how worn it is
//   unchanged              whether it is still the same
//   count WORDS…           writes into the log, after these words, how the player is and what he has: in the hand, on, in the bag,
//                          and at home
//   outcome                writes into the log what has come of it all, to be compared with another way of playing: each task, what one has
//                          (finds are chance), and which neighbours live
//   home                   past the first morning: at home, with nothing from the bridge
//   spare                  from now on nobody falls: who is half dead or half starved has all of it back, as the log tells, and
//                          what is in the hand neither breaks nor runs dry
//
// `gm Bt_Scene 4 4` leads into the Steepwood, `gm Bt_AddGoods 110001 3` fills the bag, `gm Bt_Dialog 100200` begins a
// talk at that step of Reply.csv.
namespace {

void OpenWindow(const std::string& name)
{
    const auto eWnd = CUIDefine::FindWnd(name);
    if (!eWnd || !CUIMgr::GetInstance().ShowWnd(*eWnd))
        throw std::runtime_error("it doesn't open");
}

void Window(std::istream& rest)
{
    std::string name;
    rest >> name;
    OpenWindow(name);
}

void Stand(std::istream& rest)
{
    glm::vec2 place;
    CCharacter* pCharacter = Played::Character();
    if (!(rest >> place.x >> place.y) || !pCharacter)
        throw std::runtime_error("nobody can stand there");
    pCharacter->SetPlayerPos(place, true);
}

// Large ground is as likely as its size.
glm::vec2 SomewhereOn(const engine::NavMesh& mesh, std::mt19937& random)
{
    const std::vector<engine::Points> listGround = mesh.Polygons();
    std::vector<float> listSize;
    for (const engine::Points& corners : listGround) {
        float fSize = 0;
        for (size_t i = 0; i < corners.size(); ++i) {
            const glm::vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
            fSize += a.x * b.y - b.x * a.y;
        }
        listSize.push_back(std::abs(fSize));
    }
    const auto nth = std::discrete_distribution<size_t>(listSize.begin(), listSize.end())(random);
    glm::vec2 v2Sum{0, 0};
    float fSum = 0;
    for (const glm::vec2 corner : listGround.at(nth)) {
        const float fShare = std::uniform_real_distribution<float>(0.01f, 1)(random);
        v2Sum += corner * fShare;
        fSum += fShare;
    }
    return v2Sum / fSum;
}

void Anywhere(std::istream& rest)
{
    unsigned seed = 0;
    rest >> seed;
    CCharacter* pCharacter = Played::Character();
    const engine::NavMesh* pMesh = engine::Paths::Here();
    if (!pCharacter || !pMesh)
        throw std::runtime_error("there is nobody, or nowhere to stand");
    std::mt19937 random(seed);
    for (int i = 0; i < 100; ++i) {
        const glm::vec2 v2Pos = SomewhereOn(*pMesh, random);
        if (pMesh->Find(pCharacter->GetPlayerPos(), v2Pos).status == engine::Path::Complete) {
            engine::log::Info("anywhere: {:.1f} {:.1f}", v2Pos.x, v2Pos.y);
            return pCharacter->SetPlayerPos(v2Pos, true);
        }
    }
    throw std::runtime_error("no way leads anywhere");
}

void Order(std::istream& rest)
{
    std::string button, value;
    rest >> button;
    OpenWindow("UI_Game_GM");
    engine::Object* pButton = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_GM)->GetNode(button);
    if (!pButton)
        throw std::runtime_error("there is no such order");
    const engine::Object* pRow = pButton->Parent();
    if (!pRow->GetBelow<engine::InputField>() && pRow->SiblingIndex() > 0)
        pRow = pRow->Parent()->Child(pRow->SiblingIndex() - 1); // two orders can share what is typed
    for (engine::InputField* pInput : pRow->GetAllBelow<engine::InputField>())
        pInput->SetContent(rest >> value ? value : "");
    pButton->Get<engine::Button>()->clicked();
    CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_GM);
}

uint64_t TakeOut(int item)
{
    auto* pPack = Played::DirectorPart<CPackPart_Director>();
    const uint64_t uUID = pPack ? pPack->GetCurrentPack().FindMateriel(item) : 0;
    if (uUID == 0)
        throw std::runtime_error("it isn't in the pack");
    pPack->GetCurrentPack().RemoveMateriel(uUID);
    return uUID;
}

void Arm(std::istream& rest)
{
    int item = 0;
    int ammo = 0;
    rest >> item >> ammo;
    auto& equipment = *Played::CharacterPart<CEquipmentPart_Character>();
    equipment.GetShortcutNode(1)->Add(TakeOut(item));
    CContainer& pack = Played::DirectorPart<CPackPart_Director>()->GetCurrentPack();
    if (ammo != 0)
        equipment.EquipAmmo(pack.FindMateriel(ammo), 1, pack);
    equipment.SetCurrentShortcut(1);
}

void Wear(std::istream& rest)
{
    for (int item = 0; rest >> item;)
        Played::CharacterPart<CEquipmentPart_Character>()->Equip(TakeOut(item));
}

void Lose(std::istream& rest)
{
    int health = 0;
    int food = 0;
    rest >> health >> food;
    auto* pFight = Played::CharacterPart<CFightPart>();
    auto* pLife = Played::CharacterPart<CLifePart>();
    if (!pFight || !pLife)
        throw std::runtime_error("there is nobody who could");
    pLife->ReduceCurHungry(food);
    pFight->ReduceHP(health);
}

void Join(std::istream& rest)
{
    int32_t nConfigID = 0;
    rest >> nConfigID;
    auto* pTeam = Played::DirectorPart<CTeamPart>();
    const auto* pCharacter = EntitySystem().FindFirst<CCharacter>(CEntitySystem::Character, nConfigID);
    int32_t nPlace = 0;
    while (pTeam && nPlace < CTeamPart::TEAM_SIZE && pTeam->GetTeamCharacter(nPlace) != 0)
        ++nPlace;
    if (!pTeam || !pCharacter || nPlace == CTeamPart::TEAM_SIZE)
        throw std::runtime_error("nobody can join");
    pTeam->AddRecruitCharacter(pCharacter->GetUID());
    pTeam->SetTeamCharacter(nPlace, pCharacter->GetUID());
}

std::vector<CMateriel*> In(const CContainer& container)
{
    std::vector<CMateriel*> listHere;
    for (const uint64_t uUID : container.GetAllMateriel())
        listHere.push_back(EntitySystem().GetEntity<CMateriel>(uUID));
    return listHere;
}

// In the packs and on everybody.
std::vector<CMateriel*> Belongings()
{
    const auto* pPack = Played::DirectorPart<CPackPart_Director>();
    if (!pPack)
        throw std::runtime_error("nobody has anything");
    std::vector<const CContainer*> listContainer{&pPack->GetBag(), &pPack->GetWarehouse()};
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Character))
        listContainer.push_back(&pEntity->GetPart<CEquipmentPart>()->GetContainer());
    std::vector<CMateriel*> listHad;
    for (const CContainer* pContainer : listContainer)
        std::ranges::copy(In(*pContainer), std::back_inserter(listHad));
    return listHad;
}

void Worn(std::istream& rest)
{
    int32_t nConfigID = 0, nLeft = 0;
    rest >> nConfigID >> nLeft;
    for (CMateriel* pMateriel : Belongings()) {
        if (pMateriel->GetConfigID() == nConfigID)
            pMateriel->SetPropNum(CPropValue::Original, MaterielField_Endurance, nLeft);
    }
}

// How many of each item, and how good they are together.
using HadMap = std::map<int32_t, std::pair<int32_t, int32_t>>;

HadMap CountBelongings()
{
    HadMap dicHad;
    for (const CMateriel* pMateriel : Belongings()) {
        auto& [nNum, nEndurance] = dicHad[pMateriel->GetConfigID()];
        nNum += pMateriel->GetNum();
        nEndurance += pMateriel->GetNum() * pMateriel->GetPropNum(CPropValue::Original, MaterielField_Endurance);
    }
    return dicHad;
}

HadMap s_dicRemembered;

void IsUnchanged(std::istream&)
{
    std::vector<std::pair<int32_t, std::pair<int32_t, int32_t>>> listOther;
    std::ranges::set_symmetric_difference(s_dicRemembered, CountBelongings(), std::back_inserter(listOther));
    std::string szOther;
    for (const auto& [nItem, had] : listOther)
        szOther += fmt::format(" {} x {} ({})", had.first, nItem, had.second);
    if (!szOther.empty())
        throw std::runtime_error("then and now:" + szOther);
}

// "2 Bandage, Crowbar 60%"
std::string Tell(const std::vector<CMateriel*>& listHad)
{
    std::string szAll;
    for (const CMateriel* pMateriel : listHad) {
        szAll += szAll.empty() ? "" : ", ";
        if (pMateriel->GetNum() > 1)
            szAll += fmt::format("{} ", pMateriel->GetNum());
        szAll += pMateriel->GetConfig().szStringName;
        if (pMateriel->GetConfig().nEndurance > 0)
            szAll += fmt::format(" {}%", pMateriel->GetEndurancePercent());
    }
    return szAll;
}

void Count(std::istream& rest)
{
    std::string szWhen;
    std::getline(rest >> std::ws, szWhen);
    const auto* pFight = Played::CharacterPart<CFightPart>();
    const auto* pLife = Played::CharacterPart<CLifePart>();
    const auto* pPack = Played::DirectorPart<CPackPart_Director>();
    const auto* pEquipment = Played::CharacterPart<CEquipmentPart_Character>();
    if (!pFight || !pLife || !pPack || !pEquipment)
        throw std::runtime_error("there is nobody");
    const CMateriel* pInHand = pEquipment->GetInHand();
    const CMateriel* pAmmo = pEquipment->GetAmmoInHand();
    engine::log::Info("{}: {} of {} health, {} of {} food", szWhen, pFight->GetCurHP(), pFight->GetMaxHP(),
                      pLife->GetCurHungry(), pLife->GetMaxHungry());
    engine::log::Info(" in the hand: {}{}", pInHand ? pInHand->GetConfig().szStringName : "",
                      pAmmo ? fmt::format(" with {} shots", pAmmo->GetNum()) : "");
    engine::log::Info(" on: {}", Tell(In(pEquipment->GetContainer())));
    engine::log::Info(" bag of {}: {}", pPack->GetBag().GetGridSize(), Tell(In(pPack->GetBag())));
    engine::log::Info(" home: {}", Tell(In(pPack->GetWarehouse())));
}

void TellOutcome(std::istream&)
{
    const auto& tasks = *Played::DirectorPart<CTaskPart>();
    const auto tell = [](const char* szWhat, const auto& listID) {
        engine::log::Info("outcome: {}: {}", szWhat, fmt::join(std::set<int32_t>(listID.begin(), listID.end()), " "));
    };
    tell("open tasks", tasks.GetAcceptTaskList());
    tell("finished tasks", tasks.GetFinishTaskList());
    std::string szHad;
    for (const auto& [nItem, had] : CountBelongings())
        szHad += fmt::format(" {}x{}", had.first, nItem);
    engine::log::Info("outcome: has:{}", szHad);
    std::vector<int32_t> listNeighbour;
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::NPC)) {
        if (!static_cast<const CMonster&>(*pEntity).IsDead())
            listNeighbour.push_back(pEntity->GetConfigID());
    }
    tell("neighbours", listNeighbour);
}

void EnterArena(std::istream& rest)
{
    std::string name;
    glm::vec2 v2Pos{0, 0};
    rest >> name >> v2Pos.x >> v2Pos.y;
    const auto pTemplate = engine::FindAsset<engine::Template>(name);
    if (!pTemplate || !Played::Character())
        throw std::runtime_error("there is no such arena, or nobody to enter it");
    engine::Object* pPlace = CGameWorld::Active()->GetCurScene()->GetSceneGameObjRoot();
    for (engine::Object& child : pPlace->Children())
        child.SetActive(false);
    if (engine::Object* pCamera = pTemplate->Instantiate(pPlace).Find("Camera", engine::Need::Optional))
        pCamera->DestroyNow(); // the game has its own
    Played::Character()->SetPlayerPos(v2Pos, true);
}

void PutFoe(std::istream& rest)
{
    std::string name;
    int nConfigID = 0;
    glm::vec2 v2Pos{0, 0};
    rest >> name >> nConfigID >> v2Pos.x >> v2Pos.y;
    if (!Summon(nConfigID, name, v2Pos, {.v2AreaCenter = v2Pos, .v2QuitFightPos = v2Pos}))
        throw std::runtime_error("there is nobody like that, or no place");
}

// For scripts that have to get past a fight, whoever changes it.
class CGuardian : public engine::Tracked {
public:
    // Also before the game has begun, and in the next one.
    void Begin()
    {
        if (!m_looking.IsActive())
            m_looking = engine::Frame().tweens.Add(*this, [this] { Look(); });
    }

private:
    void Look() const
    {
        Sharpen();
        auto* pFight = Played::CharacterPart<CFightPart>();
        auto* pLife = Played::CharacterPart<CLifePart>();
        if (!pFight || !pLife || pFight->IsDead())
            return;
        if (pFight->GetCurHP() * 2 < pFight->GetMaxHP()) {
            engine::log::Info("spared, with {} health left", pFight->GetCurHP());
            pFight->FillHP();
        }
        if (pLife->GetCurHungry() * 2 < pLife->GetMaxHungry())
            pLife->AddCurHungry(pLife->GetMaxHungry());
    }
    static void Sharpen()
    {
        constexpr int32_t FEW = 10;
        const auto* pEquipment = Played::CharacterPart<CEquipmentPart_Character>();
        if (CMateriel* pWeapon = pEquipment ? pEquipment->GetInHand() : nullptr)
            pWeapon->SetPropNum(CPropValue::Original, MaterielField_Endurance, pWeapon->GetConfig().nEndurance);
        CMateriel* pAmmo = pEquipment ? pEquipment->GetAmmoInHand() : nullptr;
        if (pAmmo && pAmmo->GetNum() < FEW)
            pAmmo->SetPropNum(CPropValue::Original, MaterielField_Num, pAmmo->GetConfig().nCoverNum);
    }

    engine::Token m_looking;
};

void Spare(std::istream&)
{
    static CGuardian s_guardian;
    s_guardian.Begin();
}

void Where(std::istream&)
{
    constexpr float SIGHT = 9;
    const CCharacter* pCharacter = Played::Character();
    const auto* pStates = Played::CharacterPart<CCharacterStates>();
    const auto* pLife = Played::CharacterPart<CLifePart>();
    if (!pCharacter || !pStates || !pLife)
        throw std::runtime_error("there is nobody");
    const glm::vec2 v2Pos = pCharacter->GetPlayerPos();
    engine::log::Info("at {:.2f} {:.2f} turned {:.0f}, state {}, breath {}, health {}", v2Pos.x, v2Pos.y,
                      pCharacter->GetPlayerDirection(), int32_t(pStates->GetCurState().value_or(eCharacterState::End)),
                      pLife->GetCurEnergy(), pCharacter->GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur));
    for (const auto& [uUID, pEntity] : EntitySystem().GetAllEntityMgr(CEntitySystem::Monster)) {
        const auto& monster = static_cast<const CMonster&>(*pEntity);
        const engine::Object* pBody = monster.GetTransform();
        if (pBody && pBody->IsActiveInTree() && glm::distance(pBody->Position(), v2Pos) < SIGHT)
            engine::log::Info(" {} at {:.2f} {:.2f}, health {}", monster.GetConfigID(), pBody->Position().x,
                              pBody->Position().y, monster.GetPropNum(CPropValue::AfterCul, UnitField_Hp_Cur));
    }
}

const engine::Script::Words s_words{
    {"window", Window},
    {"stand", Stand},
    {"anywhere", Anywhere},
    {"gm", Order},
    {"arm", Arm},
    {"wear", Wear},
    {"lose", Lose},
    {"worn", Worn},
    {"join", Join},
    {"remember", [](std::istream&) { s_dicRemembered = CountBelongings(); }},
    {"unchanged", IsUnchanged},
    {"count", Count},
    {"outcome", TellOutcome},
    {"arena", EnterArena},
    {"foe", PutFoe},
    {"where", Where},
    {"spare", Spare},
    {"home", [](std::istream&) { SkipFirstMorning(); }},
};

} // namespace
