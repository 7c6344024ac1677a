#pragma once

#include "data/materiel_config.h"
#include "entity/entity_base.h"

// A stack of one item, wherever it lies: in a pack, in a slot, in a cupboard.
class CMateriel : public CSavedLevel<CEntityBase, eEntityMaterielField> {
public:
    // None when the table has no such item.
    static CMateriel* create(const sEntityMaterielBuild& build);

    CMateriel() : CSavedLevel(eEntityType::Materiel, MaterielPart_End) {}

    const sMaterielConfig& GetConfig() const { return *m_pConfig; }
    int32_t GetNum() const;
    // What is left of it, in percent of a new one.
    int32_t GetEndurancePercent() const;
    // Worn out, but for things that don't wear.
    bool IsBroken() const;

    // Does what the item does for that character, and takes one away if it is used up by it.
    void OnUse(uint64_t uMasterUID);
    // A character, or a piece of furniture that it was built into, has it on or takes it off.
    void OnEquip(uint64_t uMasterUID) { ChangeMaster(uMasterUID, m_pConfig->dicEquipFunc, 1); }
    void OnUnEquip(uint64_t uMasterUID) { ChangeMaster(uMasterUID, m_pConfig->dicUnEquipFunc, -1); }

    bool OnSetDataFromDB(const sDBEntityBase* pRecord) override;

    // Who knows the items' effects by their names: src/parts. The first argument is the master's UID.
    using Invoker = void (*)(const std::string& szMethod, const std::vector<std::string>& listParam);
    static void SetInvoker(Invoker invoke) { s_invoke = invoke; }

protected:
    bool OnCreate(const sEntityBaseBuild& build) override;

private:
    static void Invoke(uint64_t uMasterUID, const sMaterielConfig::FuncMap& dicFunc);
    void ChangeMaster(uint64_t uMasterUID, const sMaterielConfig::FuncMap& dicFunc, int32_t nSign) const;

    const sMaterielConfig* m_pConfig = nullptr;
    static inline Invoker s_invoke = nullptr;
};
