#include "character/character_states.h"
#include "combat/fight_part.h"
#include "core/files/asset_mgr.h"
#include "core/game_config.h"
#include "core/platform/ad_util.h"
#include "core/platform/platform_util.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_img_prop.h"
#include "core/ui/ui_mgr.h"
#include "data/scene_config.h"
#include "data/table.h"
#include "engine/app/random.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "entity/game_world.h"
#include "entity/played.h"
#include "entity/travel.h"
#include "parts/task_part.h"
#include "parts/team_part.h"

// The heads of those who came along. A press on one puts them into the player's hands.
class CUIInputTeamGroup : public engine::Component {
public:
    void OnCreated() override
    {
        OnAny<eMSG::Game_Character_ChangeCurCharacter, eMSG::Game_Director_TeamCharaterChange>(
            *this, &CUIInputTeamGroup::Refresh);
        GetObject().SetActive(false);
    }

private:
    void Refresh()
    {
        const auto* pTeam = Played::DirectorPart<CTeamPart>();
        if (!pTeam)
            return;
        int32_t nItem = 0;
        for (int32_t nPlace = 0; nPlace < CTeamPart::TEAM_SIZE && nItem < GetObject().ChildCount(); ++nPlace) {
            const uint64_t uUID = pTeam->GetTeamCharacter(nPlace);
            const auto* pCharacter = EntitySystem().GetEntityMgr<CCharacter>(CEntitySystem::Character, uUID);
            if (pCharacter && uUID != pTeam->GetCurrentCharacter())
                ShowItem(*GetObject().Child(nItem++), *pCharacter);
        }
        GetObject().SetActive(nItem > 0); // else the tasks have its place
        for (; nItem < GetObject().ChildCount(); ++nItem)
            GetObject().Child(nItem)->SetActive(false);
    }
    void ShowItem(engine::Object& item, const CCharacter& character)
    {
        item.SetActive(true);
        item.Find("Img_Icon")
            ->Get<engine::Image>()
            ->SetSprite(CAssetMgr::Load<engine::Sprite>(character.GetConfig().szIcon_Input));
        auto* pButton = item.NeedBelow<engine::Button>();
        pButton->clicked.Clear();
        OnButtonClick(pButton, {*this, [this, uUID = character.GetUID()] { OnClickTeamCharacter(uUID); }});
    }
    // Whoever is busy stays in the player's hands.
    void OnClickTeamCharacter(uint64_t uUID)
    {
        const auto* pStates = Played::CharacterPart<CCharacterStates>();
        const auto eState = pStates ? pStates->GetCurState() : std::nullopt;
        if (!pStates || (eState && eState != eCharacterState::Idle && eState != eCharacterState::Run))
            return;
        const auto* pCharacter = EntitySystem().GetEntityMgr<CCharacter>(CEntitySystem::Character, uUID);
        const auto* pFight = pCharacter ? pCharacter->GetPart<CFightPart>() : nullptr;
        if (pFight && !pFight->IsDead())
            Played::DirectorPart<CTeamPart>()->SetCurrentCharacter(uUID);
    }
};
static const engine::Registered<CUIInputTeamGroup> s_team;

// What the main character wears, when something of it is worn down or broken. A press leads to it.
class CUIInputEndurance : public engine::Component {
public:
    void OnCreated() override
    {
        OnAny<eMSG::Game_Character_EquipmentChange, eMSG::Game_Character_HP_Change, eMSG::Game_Character_Enter_Scene>(
            *this, &CUIInputEndurance::UpdateView);
        OnButtonClick(GetObject().Get<engine::Button>(),
                      {*this, [] { CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Character); }});
        GetObject().SetActive(false);
    }

private:
    void UpdateView()
    {
        using Prop = CUIDefine::sImgProp;
        static constexpr const char* PICTURES[] = {"Tou",     "Yifu", "Waitao",
                                                   "Shoutao", "Kuzi", "Xiezi"}; // by eEquipPart
        const CCharacter* pMain = Played::MainCharacter();
        const auto* pEquipment = pMain ? pMain->GetPart<IEquipmentPart>() : nullptr;
        if (!pEquipment)
            return;
        bool bShows = false;
        auto ePart = sMaterielConfig::eEquipPart::Head;
        for (const char* szPicture : PICTURES) {
            const CMateriel* pWorn = pEquipment->GetWorn(ePart);
            const bool bLow = pWorn && float(pWorn->GetEndurancePercent()) <= DGameConfig::fEnduraceLowPercent * 100;
            GetObject().Find(szPicture)->Get<engine::Image>()->SetColor(!bLow ? Prop::enduranceColor_Normal
                                                                        : pWorn->IsBroken() ? Prop::enduranceColor_Broke
                                                                                            : Prop::enduranceColor_Low);
            bShows |= bLow;
            ePart = sMaterielConfig::eEquipPart(int32_t(ePart) + 1);
        }
        GetObject().SetActive(bShows);
    }
};
static const engine::Registered<CUIInputEndurance> s_endurance;

// Leads home from wherever that is allowed, if nobody disturbs one for a few seconds.
class CUIInputGoHome : public engine::Component {
public:
    void OnCreated() override
    {
        On<eMSG::Game_Character_Enter_Scene>(*this, &CUIInputGoHome::UpdateVisible);
        On<eMSG::Game_Input_ShowHomeTips>(*this, &CUIInputGoHome::ShowTips);
        On<eMSG::Game_AD_Reward>(*this, &CUIInputGoHome::OnADReward);
        OnButtonClick(GetObject().NeedBelow<engine::Button>(), {*this, &CUIInputGoHome::OnClickGoHome});
        HideTips();
    }

private:
    static constexpr const char* AD_FLAG = "ad_lobby";

    void UpdateVisible(const eMSG::sCharacter_Enter_Scene& enter)
    {
        if (const sSceneConfig* pScene = Table<CSceneConfigLoader>().GetConfig(enter.nSceneID))
            GetObject().SetActive(!pScene->bIsHome && !pScene->bCannotBackHome);
    }
    void ShowTips() { GetObject().Find("Panel_HomeTips")->SetActive(true); }
    void HideTips() { GetObject().Find("Panel_HomeTips")->SetActive(false); }
    void OnClickGoHome()
    {
        constexpr int32_t TEXT_GO_HOME = 1817;
        auto* pStates = Played::CharacterPart<CCharacterStates>();
        if (!pStates || !pStates->CanEnterState(eCharacterState::Operate))
            return;
        sOperateData data;
        data.fRealTime = DGameConfig::fOperateTime_GoHome;
        data.szTextTips = TextOf(TEXT_GO_HOME);
        data.onEndCallback = {*this, &CUIInputGoHome::OnOperateEnd};
        if (pStates->SetCurState(data)) {
            HideTips();
            ShowAdvert();
        }
    }
    // Most of the time, while one waits. The platform allows none yet.
    static void ShowAdvert()
    {
        constexpr int32_t PERCENT = 71;
        if (CPlatformUtil::IsHWPackage() && CPlatformUtil::AD_CanShowWithChannel() && CADUtil::CanPlay(AD_FLAG) &&
            engine::Random(0, 100) < PERCENT)
            CPlatformUtil::AD_PlayInterstitial(AD_FLAG);
    }
    void OnADReward(const eMSG::sGame_AD_Reward& reward)
    {
        if (reward.szADFlag == AD_FLAG)
            CADUtil::RecordData(AD_FLAG, CAccountUtil::user_id(), 1);
    }
    void OnOperateEnd()
    {
        if (CUIMgr::GetInstance().IsVisable(CUIDefine::UI_Common_Loading)) // she has taken another way meanwhile
            return;
        const CGameWorld* pWorld = CGameWorld::Active();
        if (const CScene* pHome = pWorld ? pWorld->GetHomeScene() : nullptr)
            TravelTo(pHome->GetConfigID());
    }
};
static const engine::Registered<CUIInputGoHome> s_goHome;

// How many tasks the player has.
class CUIInputTips_Task : public engine::Component {
public:
    void OnCreated() override
    {
        OnAny<eMSG::Game_Director_AcceptTask, eMSG::Game_Director_FinishTask, eMSG::Game_Director_Active>(
            *this, &CUIInputTips_Task::Refresh);
    }

private:
    void Refresh()
    {
        const auto* pTasks = Played::DirectorPart<CTaskPart>();
        const size_t nNum = pTasks ? pTasks->GetAcceptTaskList().size() : 0;
        GetObject().SetActive(nNum > 0);
        GetObject().Find("Lb_Num")->Get<engine::Text>()->SetText(std::to_string(nNum));
    }
};
static const engine::Registered<CUIInputTips_Task> s_taskTips;
