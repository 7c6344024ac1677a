#include "core/text/language_mgr.h"
#include "data/drop_config.h"
#include "data/fields/scene_obj.h"
#include "data/table.h"
#include "entity/played.h"
#include "parts/pack_part.h"
#include "parts/window_data.h"
#include "sceneobj/scene_obj.h"

namespace {

using eState = eSceneObjState;

// Has things in it. They are rolled when it begins; it is over when nothing is left.
class CSceneObjState_Collect : public CSceneObjState_Base {
protected:
    void OnEnter() override;
    void OnKeep() override;

    CContainer& GetContainer() const { return *Master().GetPart<CPackPart>()->GetContainer(eContainerType::SceneObj); }

private:
    void Fill(const std::vector<sDropRandomConfig>& listDrop);
};
const CSceneObjStateKind<CSceneObjState_Collect> s_collect(eState::Collect);

void CSceneObjState_Collect::OnEnter()
{
    CContainer& container = GetContainer();
    container.DeleteAllMateriel();
    container.SetGridSize(CContainer::UNLIMITED);
    for (const int32_t nID : Config().listDropRandom)
        Fill(Table<CDropRandomConfigLoader>().GetDropList(nID, GetInitiator() ? GetInitiator()->GetConfigID() : 0));
    for (const int32_t nType : Config().listDropType)
        Fill(Table<CDropTypeConfigLoader>().GetDropList(nType, Played::Director()));
    const int32_t nSize = std::max(Master().GetConfig().nGridSize, int32_t(container.GetAllMateriel().size()));
    container.SetGridSize(nSize);
    Master().SetPropNum(CPropValue::Original, SceneObjField_ContainerSize, nSize);
}

void CSceneObjState_Collect::Fill(const std::vector<sDropRandomConfig>& listDrop)
{
    for (const sDropRandomConfig& drop : listDrop)
        Master().GetPart<CPackPart>()->AddMaterielToContainer(eContainerType::SceneObj, drop.nMaterielID, drop.nNum,
                                                              drop.nEndurancePercent);
}

// The player takes what there is room for, and can change something for the rest.
void CSceneObjState_Collect::OnKeep()
{
    constexpr int32_t TEXT_NO_ROOM = 1083;
    const auto* pPack = Played::DirectorPart<CPackPart_Director>();
    if (!pPack)
        return;
    CContainer& container = GetContainer();
    COrderedMap<int32_t, int32_t> dicMoved;
    for (const uint64_t uUID : std::vector(container.GetAllMateriel())) {
        const auto* pMateriel = EntitySystem().GetEntity<CMateriel>(uUID);
        if (!pMateriel)
            continue;
        const int32_t nModelID = pMateriel->GetConfigID();
        const int32_t nMoved = container.MoveMateriel(uUID, CContainer::ALL, pPack->GetCurrentPack());
        const int32_t* pBefore = dicMoved.Find(nModelID);
        if (nMoved > 0)
            dicMoved.Set(nModelID, nMoved + (pBefore ? *pBefore : 0));
    }
    for (const auto& [nModelID, nMoved] : dicMoved)
        CPackPart_Director::TellGot(nModelID, nMoved);
    if (container.GetAllMateriel().empty())
        return Exit();
    CClientGlobal::Instance()->GetTipsSystem().ShowFlowTips(eTipsFlowLocate::Window, eTipsUrgentType::Error,
                                                            TextOf(TEXT_NO_ROOM));
}

// The player takes what he wants; in some things he can also leave something.
template <CUIDefine::eUIWnd eWnd>
class CSceneObjState_CollectWnd : public CSceneObjState_Collect {
    void OnKeep() override
    {
        const engine::Callback<void()> onHide{*this, &CSceneObjState_CollectWnd::ExitWhenEmpty};
        ShowWndHere(sLootData{Master().GetUID(), eContainerType::SceneObj, onHide, {}}, eWnd);
    }
    void ExitWhenEmpty()
    {
        if (GetContainer().GetAllMateriel().empty())
            Exit();
    }
};
using CSceneObjState_ColloctUndrop = CSceneObjState_CollectWnd<CUIDefine::UI_Game_Collect_Undrop>;
using CSceneObjState_CollectDrop = CSceneObjState_CollectWnd<CUIDefine::UI_Game_Collect_Drop>;
const CSceneObjStateKind<CSceneObjState_ColloctUndrop> s_collectUndrop(eState::Collect_UnDrop);
const CSceneObjStateKind<CSceneObjState_CollectDrop> s_collectDrop(eState::Collect_Drop);

} // namespace
