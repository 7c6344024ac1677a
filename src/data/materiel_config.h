#pragma once

#include "core/protected_value.h"
#include "data/config_base.h"
#include "data/config_loader.h"
#include "data/ordered_map.h"
#include "data/table_audit.h"

// An item: a weapon, clothes, food, a material, a drawing ...
struct sMaterielConfig : sConfigBase {
    enum class eMaterielClass : int32_t {
        eMateriel = 0,
        eMedicament = 1,
        eEquipment = 2,
        eWeapon = 3,
        eAmmo = 4,
        eTrap = 5,
        eDrawing = 6,
        eBlueprint = 7,
        eThrow = 8,
    };
    // How a character moves while it holds the item.
    enum class eAnimController : int32_t {
        Null = 0,
        DanShouHuiKan = 1,    // swung with one hand
        ShuangShouHuiKan = 2, // swung with both
        QuanTou = 3,          // fists
        BiShou = 4,           // dagger
        GongJian = 5,         // bow
        ShouQiang = 6,        // pistol
        ChangQiang = 7,       // long gun
    };
    enum class eOperateMode : int32_t { Null = 0, Use = 1, Placement = 2, AttackNear = 3, AttackFar = 4, Throw = 5 };
    enum class eEquipPart : int32_t {
        Null = 0,
        Head = 1,
        Body = 2,
        Coat = 3,
        Hand = 4,
        Leg = 5,
        Shoes = 6,
        ShortCut = 7
    };
    enum class eEnduranceReduceType : int32_t { Null = 0, Use = 1, Equip = 2 };
    enum class ePlaceObjKeepType : int32_t {
        Collider_Once = 1,
        Collider_Keep_Count = 2,
        Collider_Keep_Time = 3,
        Explode = 4
    };
    enum class ePickType : int32_t { One = 0, Group = 1, Window = 2 };
    enum class eAmmoAngleType : int32_t { RamdomAngle = 0, Xiandanqiang = 1 /* spreads like a shotgun's */ };
    using FuncMap = COrderedMap<std::string, std::vector<std::string>>; // item effects by name, with their parameters
    // What the parameters of an effect name, if anything; none for one that isn't known. Whoever has the effects sets it.
    static inline const std::vector<Refer>* (*s_paramsOf)(std::string_view szEffect) = nullptr;

    std::string szIconShortcut; // on the shortcut bar and the weapon joystick
    eMaterielClass eClass = eMaterielClass::eMateriel;
    eAnimController eController = eAnimController::Null;
    int32_t nCharacterID = 0;                // whose row it is; 0 for everybody's
    std::vector<int32_t> listCanUseCharater; // who may equip it
    int32_t nCoverNum = 1;                   // how many fit into a slot
    eOperateMode eOperate = eOperateMode::Null;
    std::vector<std::string> listOperateParam;
    eEquipPart eEquipLocate = eEquipPart::Null;
    std::vector<int32_t> listEquipAmmo; // the ammunition that a weapon takes
    FuncMap dicUseFunc;
    FuncMap dicEquipFunc;
    FuncMap dicUnEquipFunc;
    int32_t nStringUseTips = 0;
    std::string szStringUseTips;
    COrderedMap<eEnduranceReduceType, int32_t> dicEndurance; // what a use, or a step of time while worn, takes
    bool bEnduranceOnHit = false;                            // wears when its wearer is hit
    inte nEndurance;                                         // when it is new; 0 for an item that doesn't wear
    int32_t nCreateCondition = 0;                            // condition groups
    int32_t nRepairCondition = 0;
    int32_t nDrawingID = 0; // must be known to craft it
    int32_t nUpgradeMaterielID = 0;
    int32_t nUpgradeCondition = 0;
    int32_t nUpgradeCreateMaterielID = 0; // what it becomes
    bool bCanRepair = false;
    bool bCanDrop = false;
    inte nExchangePriceSale; // what a trader pays
    bool bCanSell = false;
    bool bUseDestroy = false; // used up by a use, and when it breaks
    bool bKeepWhenBroke = false;
    bool bIsImportant = false;       // finding it is announced
    int32_t nReduceEnergy = 0;       // of an attack
    IntMap dicDefensePercent_Normal; // by the kind of the hit
    IntMap dicDefenseValue_Normal;
    IntMap dicDefensePercent_Broke;
    IntMap dicDefenseValue_Broke;
    eFightStrength eStrength_NotFull = eFightStrength::None; // of an attack that isn't fully charged
    eFightStrength eStrength_Full = eFightStrength::None;
    int32_t nAttackValueType = 0; // the kind of its hits
    inte nAttackPowerMin;
    inte nAttackPowerMax;
    int32_t nSunderArmor = 0;
    int32_t nAttackRange = 0;
    int32_t nAttackAngleStart = 0;
    int32_t nAttackAngleEnd = 0;
    int32_t nChargeTime = 0;
    int32_t nAttackDoTime = 0; // from the start of the attack to the hit
    IntMap dicAttackBuff;      // buffs and the chance in percent that a hit brings them
    int32_t nFlySpeed = 0;
    int32_t nAmmoNum = 1; // projectiles of a shot
    eAmmoAngleType eAmmoAngle = eAmmoAngleType::RamdomAngle;
    ePlaceObjKeepType eTrapType = ePlaceObjKeepType::Collider_Once;
    float fPlaceObjKeepValue = 0; // the count, or the time, that a placed object lasts
    float fPlaceObjKeepGap = 0;   // between its hits
    std::string szTemplateName;
    bool bShowInSurvivalBook = false;
    std::string szSound_Use;
    bool bIsDefaultDrawing = false;             // known from the start
    ePickType ePickType_GoOut = ePickType::One; // what a tap takes in the window of the pack, and of trading
    ePickType ePickType_Exchange = ePickType::One;
};

// An item may have a row of its own for some characters, besides everybody's. Lists give everybody's.
class CMaterielConfigLoader : public CConfigGroupTable<sMaterielConfig, eGameConfigType::Materiel> {
public:
    using ConfigList = std::vector<const sMaterielConfig*>;

    CMaterielConfigLoader();

    // The character's own row, or else everybody's.
    const sMaterielConfig* GetConfig(int32_t nID, int32_t nCharacterID = 0) const
    {
        return FindConfig(nID, nCharacterID);
    }
    ConfigList GetAllConfig() const;
    ConfigList GetAllDrawingAndBlueprint() const;
    ConfigList GetAllBlueprint() const;
    ConfigList GetSurvivalBookConfig() const;
    // What can be upgraded into an item of this upgrade id.
    ConfigList GetMaterielUpgradeConfigList(int32_t nMaterielUpgradeID) const;
    // The heading of a kind of items in lists.
    std::string GetSubTypeDesc(eConfigClassSubType eType) const;

private:
    friend class CWeaponConfigLoader;

    template <class Test>
    ConfigList Select(Test test) const;
};

// The fighting columns of items. It has no rows of its own: it writes into those of the items.
class CWeaponConfigLoader : public CConfigLoaderBase {
public:
    static constexpr eGameConfigType TYPE = eGameConfigType::Weapon;

    CWeaponConfigLoader();

protected:
    void* NewRow(const BaseCore::CCSVNode& table, int nRow, int32_t nKey) override;
    void KeepRow(int32_t) override {}
    void DropRow() override {} // what was written before the fault stays
};
