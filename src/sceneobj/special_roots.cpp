#include "combat/fight_part.h"
#include "core/audio/audio_util.h"
#include "core/platform/account_util.h"
#include "core/platform/ad_util.h"
#include "core/platform/platform_util.h"
#include "core/text/language_mgr.h"
#include "data/cell.h"
#include "engine/app/preferences.h"
#include "engine/object/register.h"
#include "entity/operate_point.h"
#include "entity/played.h"
#include "parts/pack_part.h"
#include "sceneobj/scene_windows.h"

// What can be used in a place besides its things: it belongs to nobody and keeps nothing in the world's save.
namespace {

// --- Those that open a window

template <CUIDefine::eUIWnd eWnd>
struct CWndRoot : COperateRoot {
    void OnClickOperate() override { CUIMgr::GetInstance().ShowWnd(eWnd); }
};
struct CFinishRoot : CWndRoot<CUIDefine::UI_Game_Finish> {};
struct CGoOutRoot_Map : CWndRoot<CUIDefine::UI_Game_GoOutMap> {};
const engine::Registered<CFinishRoot, COperateRoot> s_finish;
const engine::Registered<CGoOutRoot_Map, COperateRoot> s_goOutMap;

// The vehicle has the sign of something usable, but nothing happens.
struct CVehicleRoot : COperateRoot {};
const engine::Registered<CVehicleRoot, COperateRoot> s_vehicle;

// Its "Tips" say what it is for, until something was saved.
struct CSaveRoot : CWndRoot<CUIDefine::UI_Game_Save> {
    void OnCreated() override
    {
        ShowTips(true);
        On<eMSG::Game_Save_Complete>(*this, &CSaveRoot::HideTips);
    }
    void HideTips() { ShowTips(false); }
    void ShowTips(bool bShow)
    {
        if (engine::Object* pTips = GetObject().Find("Tips", engine::Need::Optional))
            pTips->SetActive(bShow);
    }
};
const engine::Registered<CSaveRoot, COperateRoot> s_save;

// --- Something that one switches on and off. It stays so on this device.

class CVideoRoot : public COperateRoot {
public:
    void OnCreated() override { ShowState(); }
    void OnClickOperate() override
    {
        CAudioUtil::Instance().PlayEffect("sound_kaiguan.mp3", nullptr, false);
        engine::preferences::SetInt(GetPlayerPref(), !IsOn());
        ShowState();
        if (const std::string szText = TextOf(m_nHeadTalkID); IsOn() && !szText.empty())
            CDirector::Say({{szText, 3, 5}});
    }

private:
    friend void Register(engine::ClassOf<CVideoRoot>& c);

    std::string GetPlayerPref() const { return fmt::format("CVideoRoot{}", m_nRootID); }
    bool IsOn() const { return engine::preferences::GetInt(GetPlayerPref()) == 1; }
    void ShowState()
    {
        if (auto* pAnimator = GetObject().Get<engine::Animator>()) {
            pAnimator->SetBool("Idle", !IsOn());
            pAnimator->SetBool("Play", IsOn());
        }
    }

    int32_t m_nHeadTalkID = 0;
};
void Register(engine::ClassOf<CVideoRoot>& c)
{
    c.Inherits<COperateRoot>();
    c.Field("m_nHeadTalkID", &CVideoRoot::m_nHeadTalkID);
}
const engine::Registered<CVideoRoot> s_video;

// --- A gift for whoever watches an advert, so many times a day

class CADRoot : public COperateRoot {
public:
    void OnCreated() override
    {
        if (CPlatformUtil::AD_CanShowWithChannel() && CPlatformUtil::AD_GetOpenState(AD_Flag) &&
            CADUtil::CanPlay(AD_Flag))
            On<eMSG::Game_AD_Reward>(*this, &CADRoot::OnReward);
        else
            GetObject().SetActive(false);
    }

protected:
    friend void Register(engine::ClassOf<CADRoot>& c);
    virtual void OnADReward(int32_t nNum) = 0;

    static void ShowGift(const std::string& szText)
    {
        constexpr int32_t TEXT_TITLE = 4303;
        CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eTipsUrgentType::Normal, TextOf(TEXT_TITLE), szText);
    }

    std::string AD_Flag;

private:
    void OnReward(const eMSG::sGame_AD_Reward& reward)
    {
        if (reward.szADFlag != AD_Flag)
            return;
        if (int32_t nNum = 0; ParseNumber(reward.param, nNum))
            OnADReward(nNum);
        CADUtil::RecordData(AD_Flag, CAccountUtil::user_id(), 1);
        if (!CADUtil::CanPlay(AD_Flag))
            GetObject().SetActive(false);
    }
};
void Register(engine::ClassOf<CADRoot>& c)
{
    c.Inherits<COperateRoot>();
    c.Field("AD_Flag", &CADRoot::AD_Flag);
}

struct CADRoot_HP : CADRoot {
    void OnClickOperate() override
    {
        constexpr int32_t TEXT_OFFER = 5035;
        ShowWnd(sADData{AD_Flag, "icon_shengjitaojian_xueliang.png",
                        TextOf(TEXT_OFFER, CPlatformUtil::AD_GetParam(AD_Flag))});
    }
    void OnADReward(int32_t nHP) override
    {
        constexpr int32_t TEXT_HEALED = 5037;
        const CCharacter* pCharacter = Played::MainCharacter();
        auto* pFight = pCharacter ? pCharacter->GetPart<CFightPart>() : nullptr;
        if (pFight && !pFight->IsDead()) { // whoever fell behind the film stays where she is
            pFight->AddHP(nHP);
            ShowGift(TextOf(TEXT_HEALED));
        }
    }
};
const engine::Registered<CADRoot_HP, CADRoot> s_adHP;

struct CADRoot_ZB : CADRoot {
    static constexpr int32_t TICKET = 7310;

    void OnClickOperate() override
    {
        constexpr int32_t TEXT_OFFER = 5034, NUM = 500;
        ShowWnd(sADData{AD_Flag, "icon_yingbi_10.png", TextOf(TEXT_OFFER, NUM)});
    }
    void OnADReward(int32_t nNum) override
    {
        constexpr int32_t TEXT_GOT = 5036;
        if (auto* pPack = Played::DirectorPart<CPackPart_Director>()) {
            pPack->AddMateriel(ePackType::Warehouse, TICKET, nNum);
            ShowGift(TextOf(TEXT_GOT, nNum));
        }
    }
};
const engine::Registered<CADRoot_ZB, CADRoot> s_adZB;

} // namespace
