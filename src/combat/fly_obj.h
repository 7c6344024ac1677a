#pragma once

#include "combat/fight_data.h"
#include "combat/thing_animation.h"
#include "core/files/asset_mgr.h"
#include "entity/entity_unit.h"

#include <glm/geometric.hpp>

// Where something flies; lengths are units of the world.
struct sFlyObjData {
    glm::vec2 v2SpawnPos{};
    glm::vec2 v2Dir{}; // of length 1
    float fFlyDist = 0;
    float fFlySpeed = 0;                          // a second
    engine::Callback<void()> onAchieveCallback{}; // it has come to its end
};

// Whatever crosses a place before it acts: shots, things that are thrown, what creatures spit. It flies straight, as far as it
// is told or to the first wall, and then its kind says what happens.
//
// One call sends it off:
//
//   CFlyObj::Launch<CFlyObj_Ammo>("ammo_bullet", {{v2Pos, v2Aim, fDist, fSpeed}, fightData});
class CFlyObj : public engine::Component {
public:
    // None without such a template. Where nobody plays nothing flies.
    template <class Kind>
    static Kind* Launch(std::string_view szTemplate, const typename Kind::Data& data)
    {
        engine::Object* pObject = Make(szTemplate);
        Kind* pKind = pObject ? pObject->Get<Kind>() : nullptr;
        if (!pKind) {
            if (pObject)
                pObject->Destroy();
            return nullptr;
        }
        pKind->m_data = data;
        pKind->Create(data);
        pKind->Active();
        return pKind;
    }

    // In the place that the player is in. None where there is none, or no such template.
    static engine::Object* Make(std::string_view szTemplate);

    // It halts where it is, and doesn't arrive. Nobody asks for it yet.
    void ShutDown() { m_bIsActive = false; }

    void OnFrame() override;

protected:
    void Release() { GetObject().Destroy(); }
    // It stops here, and arrives in the next frame.
    void Achieve() { m_bAchieve = true; }
    void AchieveEndPos();

    virtual bool IsStoppedByWalls() const { return true; }
    virtual void OnActive() {}
    virtual void OnUpdate() {} // after each step
    virtual void OnAchieveEndPos() = 0;

    // The latest step.
    glm::vec2 m_v2LastPos{};
    glm::vec2 m_v2CurPos{};

    glm::vec2 m_v2EndPos{};
    float m_fRealFlyDist = 0;

private:
    void Create(const sFlyObjData& data);
    void Active();
    void StopAtWall();

    sFlyObjData m_way;
    float m_fFlyDistanceCount = 0;
    bool m_bIsActive = false;
    bool m_bAchieve = false;
};

// A shot. It hits the first of the rivals that its shooter has when it leaves, whoever comes into its way.
class CFlyObj_Ammo : public CFlyObj {
public:
    struct Data : sFlyObjData {
        sFightData fightData;
    };

protected:
    void OnActive() override;
    void OnUpdate() override;
    void OnAchieveEndPos() override;

private:
    friend class CFlyObj;
    friend void Register(engine::ClassOf<CFlyObj_Ammo>&);

    bool Touches(const CEntityUnit& unit) const;
    void HitUnit(CEntityUnit& unit);

    Data m_data;
    int32_t m_nAttackWidth = 5; // half of it, in the lengths of the tables
    std::vector<engine::Ref<CEntityUnit>> m_listEnemy;
    bool m_bHitTarget = false;
};

// Whether its hide, or its armour, takes the better part of such a blow.
bool IsWeakAgainst(const sFightData& data, const CEntityUnit& unit);
bool IsImmuneTo(const sFightData& data, const CEntityUnit& unit);
