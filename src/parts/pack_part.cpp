#include "parts/pack_part.h"

#include "core/enum_name.h"
#include "core/event/listen.h"
#include "core/game_config.h"
#include "core/text/language_mgr.h"
#include "data/condition_config.h"
#include "data/fields/director.h"
#include "data/fields/materiel.h"
#include "data/fields/player.h"
#include "data/save_records.h"
#include "data/table.h"
#include "engine/app/log.h"
#include "entity/entity_system.h"
#include "entity/played.h"
#include "entity/player.h"
#include "parts/equipment_part.h"
#include "parts/window_data.h"

namespace {

// The packs that differ only in what they hold.
template <eContainerType... eType>
struct CPackPart_Of : CPackPart {
    bool OnCreate() override
    {
        (CreateContainer(eType), ...);
        return true;
    }
};
using CPackPart_SceneObj = CPackPart_Of<eContainerType::SceneObj>;

// Of those who may die.
template <eContainerType... eType>
struct CPackPart_Body : CPackPart_Of<eContainerType::Drop, eType...>, IDropPack {
    using CPackPart::SLOT;

    CContainer& Drop() const { return *this->GetContainer(eContainerType::Drop); }
    bool IsDropEmpty() const override { return Drop().GetAllMateriel().empty(); }
    void DeleteDrop() override { Drop().DeleteAllMateriel(); }
    void AddDrop(const std::vector<sDropRandomConfig>& listDrop) override
    {
        for (const sDropRandomConfig& drop : listDrop)
            this->AddMaterielToContainer(eContainerType::Drop, drop.nMaterielID, drop.nNum, drop.nEndurancePercent);
    }
    void ShowDrop(const std::string& szTitle, engine::Callback<void()> onHide) override
    {
        ShowWndHere(sLootData{this->GetEntity()->GetUID(), eContainerType::Drop, std::move(onHide), szTitle},
                    CUIDefine::UI_Game_Collect_Undrop);
    }
};
using CPackPart_Monster = CPackPart_Body<>;
using CPackPart_NPC = CPackPart_Body<eContainerType::Sale, eContainerType::Exchange, eContainerType::Reward>;

struct CPackPart_Furniture : CPackPart {
    bool OnCreate() override
    {
        const int32_t nGrid = static_cast<CFurniture&>(Owner()).GetConfig().nGridDefault;
        if (nGrid != 0)
            CreateContainer(eContainerType::Working).SetGridSize(nGrid);
        return true;
    }
};

const CPartMaker<CPackPart_Director> s_director{eEntityType::Director};
const CPartMaker<CPackPart_SceneObj> s_sceneObj{eEntityType::SceneObj};
const CPartMaker<CPackPart_Monster> s_monster{eEntityType::Monster};
const CPartMaker<CPackPart_NPC> s_npc{eEntityType::NPC};
const CPartMaker<CPackPart_Furniture> s_furniture{eEntityType::Furniture_Create, eEntityType::Furniture_Bed,
                                                  eEntityType::Furniture_Unuseful};

} // namespace

CContainer& CPackPart::CreateContainer(eContainerType eType)
{
    auto& pContainer = m_arrayPack[size_t(eType)];
    pContainer = std::make_unique<CContainer>(eType, *GetEntity());
    return *pContainer;
}

CContainer* CPackPart::GetContainer(eContainerType eType) const
{
    return size_t(eType) < m_arrayPack.size() ? m_arrayPack[size_t(eType)].get() : nullptr;
}

int32_t CPackPart::AddMaterielToContainer(eContainerType eType, int32_t nModelID, int32_t nNum,
                                          int32_t nEndurancePercent, bool bForce)
{
    CContainer* pContainer = GetContainer(eType);
    if (!pContainer) {
        engine::log::Error("背包部件，非法的道具添加操作：容器不存在{}",
                           EnumNames<eContainerType, size_t(eContainerType::End)>[size_t(eType)]);
        return 0;
    }
    int32_t nAdded = 0;
    while (nAdded < nNum) {
        const int32_t nRoom = bForce ? nNum : pContainer->GetCanAddNum(nModelID);
        CMateriel* pMateriel = nRoom > 0 ? CMateriel::create(sEntityMaterielBuild(nModelID)) : nullptr;
        if (!pMateriel)
            break;
        const sMaterielConfig& config = pMateriel->GetConfig();
        const int32_t nMost = pContainer->IsLimitCover() ? std::max(config.nCoverNum, 1) : nNum;
        const int32_t nStack = std::min({nNum - nAdded, nRoom, nMost});
        pMateriel->SetPropNum(CPropValue::Original, MaterielField_Num, nStack);
        pMateriel->SetPropNum(CPropValue::Original, MaterielField_Endurance,
                              int32_t(float(nEndurancePercent) / 100 * float(config.nEndurance)));
        pContainer->AddMateriel(pMateriel->GetUID());
        nAdded += nStack;
    }
    return nAdded;
}

// --- Saving

bool CPackPart::OnSetDataFromDB(const sDBEntityBase& record)
{
    for (const auto& pContainer : m_arrayPack) {
        if (pContainer)
            pContainer->OnSetDataFromDB(static_cast<const sDBWorld&>(record));
    }
    return true;
}

bool CPackPart::OnExportDataToDB(sDBEntityBase& record)
{
    for (const auto& pContainer : m_arrayPack) {
        if (pContainer)
            pContainer->OnExportDataToDB(static_cast<sDBWorld&>(record));
    }
    return true;
}

// --- The director's

bool CPackPart_Director::OnCreate()
{
    for (const auto eType :
         {eContainerType::Warehouse, eContainerType::Bag, eContainerType::Exchange, eContainerType::Drawing})
        CreateContainer(eType);
    On<eMSG::Game_Character_PackSize_Change>(*this, &CPackPart_Director::UpdateGridSize);
    On<eMSG::Game_Director_TeamCharaterChange>(*this, &CPackPart_Director::UpdateGridSize);
    return true;
}

// A save that was made in the middle of a trade has things on offer.
bool CPackPart_Director::Active()
{
    UpdateGridSize();
    TakeBackOffer();
    return true;
}

void CPackPart_Director::TellGot(int32_t nModelID, int32_t nNum)
{
    constexpr int32_t TEXT_GOT = 5005;
    const sMaterielConfig* pConfig = Table<CMaterielConfigLoader>().GetConfig(nModelID);
    if (pConfig && nNum > 0)
        CClientGlobal::Instance()->GetTipsSystem().ShowCharacterSideTips(eTipsUrgentType::Normal,
                                                                         TextOf(TEXT_GOT, pConfig->szStringName, nNum));
}

void CPackPart_Director::TakeBackOffer()
{
    CContainer& offer = *GetContainer(eContainerType::Exchange);
    for (const uint64_t uUID : std::vector(offer.GetAllMateriel()))
        offer.MoveMateriel(uUID, CContainer::ALL, GetCurrentPack(), true);
}

void CPackPart_Director::UpdateGridSize()
{
    const auto& director = static_cast<const CDirector&>(Owner());
    const CPlayer* pPlayer = EntitySystem().GetPlayer();
    const bool bUpgraded = pPlayer && pPlayer->GetPropNum(CPropValue::AfterCul, PlayerField_Upper_PackSize) >= 1;
    GetBag().SetGridSize(director.GetPropNum(CPropValue::AfterCul, DirectorField_PackSize) +
                         director.GetPropNum(CPropValue::AfterCul, DirectorField_Upper_PackSize) +
                         (bUpgraded ? DGameConfig::nUpgrade_PackSize : 0));
}

ePackType CPackPart_Director::GetCurrentPackType() const
{
    return IsAtHome() ? ePackType::Warehouse : ePackType::Bag;
}

ePackType CPackPart_Director::GetPackOf(int32_t nModelID, ePackType ePack) const
{
    const sMaterielConfig* pConfig = Table<CMaterielConfigLoader>().GetConfig(nModelID);
    if (pConfig && pConfig->eSubType == eConfigClassSubType::RenWu)
        return ePackType::Warehouse;
    return ePack == ePackType::Auto ? GetCurrentPackType() : ePack;
}

CContainer& CPackPart_Director::GetCurrentPack() const
{
    return GetCurrentPackType() == ePackType::Warehouse ? GetWarehouse() : GetBag();
}

std::vector<CContainer*> CPackPart_Director::GetTargets(ePackType ePack) const
{
    switch (ePack) {
    case ePackType::Auto: return GetTargets(GetCurrentPackType());
    case ePackType::Warehouse: return {&GetWarehouse()};
    case ePackType::Bag: return {&GetBag()};
    case ePackType::BagAndWarehouse: return {&GetWarehouse(), &GetBag()};
    }
    return {};
}

int32_t CPackPart_Director::GetMaterielNum(ePackType ePack, int32_t nModelID) const
{
    int32_t nNum = 0;
    for (const CContainer* pContainer : GetTargets(ePack))
        nNum += pContainer->GetMaterielNum(nModelID);
    return nNum;
}

int32_t CPackPart_Director::GetOwnedNum(ePackType ePack, int32_t nModelID) const
{
    const auto* pEquipment = Played::CharacterPart<CEquipmentPart_Character>();
    return GetMaterielNum(ePack, nModelID) + (pEquipment ? pEquipment->GetContainer().GetMaterielNum(nModelID) : 0);
}

int32_t CPackPart_Director::GetNumFor(const sConditionConfig& condition) const
{
    const auto data = condition.GetConfig<sConditionConfig::sConditionMateriel>();
    if (!data)
        return 0;
    const ePackType ePack = GetPackOf(data->nMaterielID, data->ePack);
    return condition.bDestroy ? GetMaterielNum(ePack, data->nMaterielID) : GetOwnedNum(ePack, data->nMaterielID);
}

int32_t CPackPart_Director::GetCanAddNum(ePackType ePack, int32_t nModelID) const
{
    int64_t nNum = 0;
    for (const CContainer* pContainer : GetTargets(ePack))
        nNum += pContainer->GetCanAddNum(nModelID);
    return int32_t(std::min<int64_t>(nNum, std::numeric_limits<int32_t>::max()));
}

int32_t CPackPart_Director::AddMateriel(ePackType ePack, int32_t nModelID, int32_t nNum, int32_t nEndurancePercent,
                                        bool bForce)
{
    int32_t nAdded = 0;
    for (const CContainer* pContainer : GetTargets(ePack))
        nAdded += AddMaterielToContainer(pContainer->GetType(), nModelID, nNum - nAdded, nEndurancePercent, bForce);
    return nAdded;
}

int32_t CPackPart_Director::RemoveMateriel(ePackType ePack, int32_t nModelID, int32_t nNum)
{
    int32_t nTaken = 0;
    for (CContainer* pContainer : GetTargets(ePack))
        nTaken += pContainer->TakeMateriel(nModelID, nNum - nTaken);
    return nTaken;
}

std::map<int32_t, int32_t> CPackPart_Director::StoreBag()
{
    std::map<int32_t, int32_t> dicMoved;
    for (const uint64_t uUID : std::vector(GetBag().GetAllMateriel())) {
        const auto* pMateriel = EntitySystem().GetEntityMgr<CMateriel>(CEntitySystem::Materiel, uUID);
        if (!pMateriel)
            continue;
        const int32_t nModelID = pMateriel->GetConfigID();
        dicMoved[nModelID] += GetBag().MoveMateriel(uUID, pMateriel->GetNum(), GetWarehouse());
    }
    return dicMoved;
}

void CPackPart_Director::TakeOne(uint64_t uMaterielUID)
{
    auto* pMateriel = EntitySystem().GetEntityMgr<CMateriel>(CEntitySystem::Materiel, uMaterielUID);
    if (!pMateriel)
        return;
    pMateriel->SetPropNum(CPropValue::Original, MaterielField_Num, std::max(pMateriel->GetNum() - 1, 0));
    GetBag().RefreshContainer();
    GetWarehouse().RefreshContainer();
}

CPackPart_Director* GetDirectorPack()
{
    return Played::DirectorPart<CPackPart_Director>();
}
