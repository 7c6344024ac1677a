/*
 * Gives monsters and people of the current scene their visible figure. The entity must already be
 * in the world under the creater's ID; OnCreated finds it, makes the figure and ties the two
 * together. The patrol settings placed in the scene are turned into one set of data, with defaults
 * for what is left at zero, and handed over before the figure's root is created. The variant for
 * the player's opinion first asks a switch.
 */
#include "ai/monster_root.h"
#include "core/platform/account_util.h"
#include "engine/app/log.h"
#include "engine/app/random.h"
#include "engine/object/register.h"
#include "entity/game_world.h"
#include "entity/npc.h"
#include "sceneobj/world_obj_creater.h"

// Ties the patrol types to words, so that the type can be given as text.
static auto Words(ePartrolType)
{
    return engine::WordsOf<ePartrolType>(
        {{"point", ePartrolType::Point}, {"waypoint", ePartrolType::Waypoint}, {"area", ePartrolType::Area}});
}

namespace {

// Shows somebody who lives in the place, and tells him what to do while he is at peace. The monster itself outlives its figure.
class CWorldObjCreater_Monster : public CWorldObjCreater {
public:
    void OnCreated() override
    {
        if (!CGameWorld::Active())
            return;
        CMonster* pMonster = CMonster::Find(m_nRootID);
        if (!pMonster)
            return engine::log::Error("怪物创建失败，配置表没有对应id，id ={}", m_nRootID);
        // An entity has one figure. A second creater with the same ID stops here, before it can
        // replace the first one's binding.
        if (pMonster->GetMonsterRoot())
            return engine::log::Error("怪物创建失败，发现有重复id，id ={}", m_nRootID);
        // The entity may belong to another scene; then it must not appear in this one.
        if (pMonster->GetScene() != CGameWorld::Active()->GetCurScene())
            return engine::log::Error("怪物创建失败，发现不是本场景的怪物 ={}", m_nRootID);
        engine::Object& made = CreateGameObj();
        // Has to come before the search below, which looks at active objects only and would miss
        // the root of an inactive figure.
        made.SetActive(true);
        if (auto* pRoot = made.GetBelow<CMonsterRoot>(engine::Search::ActiveOnly))
            Bind(*pMonster, *pRoot);
    }

private:
    friend void Register(engine::ClassOf<CWorldObjCreater_Monster>& c);

    void Bind(CMonster& monster, CMonsterRoot& root) const
    {
        // The links go both ways: the monster learns its figure and root, and the root its
        // monster. Create comes last, when these links and the patrol data are in place.
        monster.BindGameObj(root.GetWorldRoot());
        monster.BindMonsterRoot(&root);
        root.AttachEntity(&monster);
        if (auto* pData = root.GetObject().GetBelow<CMonsterBehaviorData>())
            pData->partrol = GetPartrolData();
        root.Create();
    }
    // Where nothing is said, he goes round not far from here, and rests a little wherever he comes.
    sPartrolData GetPartrolData() const
    {
        constexpr int32_t RADIUS = 100, DIR_COUNT = 8;
        const glm::vec2 v2Here = GetObject().Position();
        std::vector<sPartrolData::sPoint> listPoint;
        // Points given as objects come first and bring their rotation; plain coordinates follow
        // without one. Two objects and three coordinates make a route of five points in that
        // order.
        for (const engine::Ref<engine::Object>& pPoint : m_listPartrolPoint)
            listPoint.push_back({pPoint->Position(), pPoint->Rotation()});
        for (const glm::vec2 v2Point : m_listWay)
            listPoint.push_back({v2Point});
        // Zero stands for not set in the radius, the number of directions and the pause. A radius
        // of 0 becomes 100, while 40 stays 40. The random pause is drawn once here, so it doesn't
        // change from stop to stop. Without a centre object, the area lies round the creater,
        // which is also the position for quitting a fight.
        return {.eType = m_ePartrolType,
                .listPoint = listPoint,
                .bRandom = m_bPartrolRandom,
                .bLookAt = m_bPartrolLookAt,
                .v2AreaCenter = m_pPartrolAreaCenter ? m_pPartrolAreaCenter->Position() : v2Here,
                .nAreaRadius = m_nPartrolAreaRadius ? m_nPartrolAreaRadius : RADIUS,
                .nAreaDirCount = m_nPartrolAreaDirCount ? m_nPartrolAreaDirCount : DIR_COUNT,
                .fPauseTime = m_fPartrolPauseTime > 0 ? m_fPartrolPauseTime : float(engine::Random(5, 10)),
                .pFleePoint = m_pFleePoint,
                .v2QuitFightPos = v2Here};
    }

    ePartrolType m_ePartrolType = ePartrolType::Point;
    std::vector<engine::Ref<engine::Object>> m_listPartrolPoint;
    std::vector<glm::vec2> m_listWay; // for those who don't care how such a point is turned
    bool m_bPartrolRandom = false;
    bool m_bPartrolLookAt = false;
    engine::Ref<engine::Object> m_pPartrolAreaCenter;
    int32_t m_nPartrolAreaRadius = 0;
    // Left alone, this gives 4 directions. The 8 in GetPartrolData applies when the field is
    // explicitly set to 0.
    int32_t m_nPartrolAreaDirCount = 4;
    float m_fPartrolPauseTime = 0;
    engine::Ref<engine::Object> m_pFleePoint;
};

// A friend of the class, since the fields it names are private.
void Register(engine::ClassOf<CWorldObjCreater_Monster>& c)
{
    using C = CWorldObjCreater_Monster;
    c.Inherits<CWorldObjCreater>();
    c.Field("m_ePartrolType", &C::m_ePartrolType);
    c.Field("m_listPartrolPoint", &C::m_listPartrolPoint);
    c.Field("m_listWay", &C::m_listWay);
    c.Field("m_bPartrolRandom", &C::m_bPartrolRandom);
    c.Field("m_bPartrolLookAt", &C::m_bPartrolLookAt);
    c.Field("m_pPartrolAreaCenter", &C::m_pPartrolAreaCenter);
    c.Field("m_nPartrolAreaRadius", &C::m_nPartrolAreaRadius);
    c.Field("m_nPartrolAreaDirCount", &C::m_nPartrolAreaDirCount);
    c.Field("m_fPartrolPauseTime", &C::m_fPartrolPauseTime);
    c.Field("m_pFleePoint", &C::m_pFleePoint);
}
const engine::Registered<CWorldObjCreater_Monster> s_monster;

// People are monsters, too.
struct CWorldObjCreater_NPC : CWorldObjCreater_Monster {};
// Adds no fields, so the description made for CWorldObjCreater_Monster serves here and for the
// variant below.
const engine::Registered<CWorldObjCreater_NPC, CWorldObjCreater_Monster> s_npc;

// Whoever asks the player what he thinks of the game is only there when somebody wants to know.
constexpr uint8_t ALLOW_COMMENT = 2; // of the server's switches
struct CWorldObjCreater_NPC_Pinglun : CWorldObjCreater_NPC {
    void OnCreated() override
    {
        // Asked before the base call: with the switch off no figure is made, and the monster's
        // entity is left as it is.
        if (CAccountUtil::GetSwitchState(ALLOW_COMMENT))
            CWorldObjCreater_NPC::OnCreated();
    }
};
const engine::Registered<CWorldObjCreater_NPC_Pinglun, CWorldObjCreater_Monster> s_npcPinglun;

} // namespace
