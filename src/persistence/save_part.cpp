#include "persistence/save_part.h"

#include "core/event/listen.h"
#include "core/platform/account_util.h"
#include "core/platform/attribution.h"
#include "core/platform/platform_util.h"
#include "core/text/language_mgr.h"
#include "core/ui/tips_system.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_wait.h"
#include "data/fields/director.h"
#include "engine/ui/text.h"
#include "entity/director.h"
#include "entity/game_world.h"
#include "persistence/net/pack_save.h"
#include "script/action_group.h"

namespace {

const CPartMaker<CSavePart> s_maker{eEntityType::Director};

constexpr float END_DELAY = 1 / 30.0f; // seconds
constexpr float SAVED_SECONDS = 4;     // that the player has to see it
enum eText : int32_t { Save = 1942, SaveFailed = 1947, CloudSave = 1949, Uploaded = 1950 };

void ShowTips(eTipsUrgentType eType, eText eTitle, const std::string& szText)
{
    CClientGlobal::Instance()->GetTipsSystem().ShowWndTips(eType, TextOf(eTitle), szText);
}

constexpr auto NOTICE = CUIDefine::UI_Game_AutoSave;
ISaveNotice* GetNotice()
{
    return CUIMgr::GetInstance().GetWnd<ISaveNotice>(NOTICE);
}

} // namespace

void CSavePart::SaveServer(const OnEnd& onEnd)
{
    if (m_upload.IsWaiting())
        return onEnd(false);
    Begin(&CSavePart::WriteOnceQuiet, &CSavePart::OnSaveServerEnd, onEnd);
}

void CSavePart::Begin(void (CSavePart::*write)(), void (CSavePart::*onSaved)(), const OnEnd& onEnd)
{
    if (IsSaving())
        return onEnd(false);
    CPlatformUtil::AskForStorage();
    ++m_nSaveLock;
    m_onSaved = onSaved;
    m_onSaveEndCallback = onEnd;
    if (ISaveNotice* pNotice = GetNotice()) {
        CUIMgr::GetInstance().ShowWnd(NOTICE);
        pNotice->SetViewType(ISaveNotice::Saving);
    }
    (this->*write)();
}

void CSavePart::WriteOnceQuiet()
{
    if (Owner().CanSave())
        CActionFactory::HurryAll(); // a scene may come of it
    if (Owner().CanSave())
        Write();
    else
        After(0.1f, *this, &CSavePart::WriteOnceQuiet);
}

void CSavePart::Write()
{
    const OnEnd report(*this, [this](bool bSucc) {
        m_bSaveSucc = bSucc;
        After(END_DELAY, *this, m_onSaved);
    });
    if (CGameWorld* pWorld = CGameWorld::Active())
        pWorld->Save(report);
    else
        report(false);
}

// Answers whether the world was saved.
bool CSavePart::EndSave()
{
    --m_nSaveLock;
    if (!m_bSaveSucc) {
        CUIMgr::GetInstance().HideWnd(NOTICE);
        TellFailure();
        return false;
    }
    if (ISaveNotice* pNotice = GetNotice()) {
        pNotice->SetViewType(ISaveNotice::SaveSucc);
        pNotice->HideAfterTime(SAVED_SECONDS);
    }
    Fire<eMSG::Game_Save_Complete>();
    return true;
}

// Not before the message that shows was read: that may be about the save, too.
void CSavePart::TellFailure()
{
    const std::string szText = TextOf(SaveFailed);
    const CUIBase* pTips = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Common_TipsWnd);
    if (!pTips || !pTips->IsVisable())
        ShowTips(eTipsUrgentType::Error, Save, szText);
    else if (pTips->GetNode<engine::Text>("Lb_Content")->GetText() != szText) // else it says so already
        After(END_DELAY, *this, &CSavePart::TellFailure);
}

void CSavePart::OnSaveClicntEnd()
{
    const OnEnd onEnd = std::exchange(m_onSaveEndCallback, {});
    const bool bSucc = EndSave();
    CAttribution::SendOnce("1st_manual_save");
    onEnd(bSucc);
}

// Another save may run while this one is on its way to the server.
void CSavePart::OnSaveServerEnd()
{
    const OnEnd onEnd = std::exchange(m_onSaveEndCallback, {});
    EndSave() ? Upload(onEnd) : onEnd(false);
}

void CSavePart::Upload(const OnEnd& onEnd)
{
    const auto onFail = [onEnd](std::optional<uint32_t>, const std::string& szMsg) {
        onEnd(false);
        ShowTips(eTipsUrgentType::Error, CloudSave, szMsg);
    };
    Server::Bytes save;
    try {
        save = Server::PackSave();
    } catch (const std::exception& error) {
        return onFail({}, error.what());
    }
    const Server::sNetwork_RequestUpLoadDB_Req request{
        .nUserID = CAccountUtil::user_id(),
        .nGameTime = uint64_t(Owner().GetPropNum(CPropValue::Original, DirectorField_GameTime)),
        .szMD5 = CStreamUtil::GetMD5Hash(save),
    };
    m_upload.Send(CAccountUtil::GetServerIP_DB(), Server::eNetworkCommand::RequestUpLoadDB,
                  Server::CNetUtil::Pack(request, save),
                  {*this,
                   [onEnd](const Server::Bytes&) {
                       onEnd(true);
                       ShowTips(eTipsUrgentType::Normal, CloudSave, TextOf(Uploaded));
                   }},
                  {*this, onFail});
}
