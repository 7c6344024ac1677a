#include "ui/dialog/dialog_action.h"

#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/files/asset_mgr.h"
#include "core/platform/platform_util.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "data/cell.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "engine/asset/assets.h"
#include "engine/object/template.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/task_part.h"
#include "plots/commands/camera.h"
#include "plots/commands/screen.h"
#include "sceneobj/scene_obj.h"
#include "ui/dialog/dialog_stage.h"
#include "ui/game/makes_room.h"
#include "ui/item/pointer_trigger.h"
#include "ui/story/new_guide.h"

// --- All of them

void CDialogAction_Base::Play()
{
    m_bIsPlaying = true;
    m_pStage->SetCurSpeaker(m_pConfig->eSlot, m_pConfig->szIcon_Head);
    OnPlay();
}

void CDialogAction_Base::PlayEnd()
{
    if (std::exchange(m_bIsPlaying, false) && CanFinishWhenPlayEnd())
        Finish();
}

void CDialogAction_Base::Finish(std::optional<int32_t> nReceiptID)
{
    if (std::exchange(m_bIsFinished, true))
        return;
    m_bIsPlaying = false;
    OnFinish();
    m_onFinish(nReceiptID);
}

void CDialogAction_Base::Fail()
{
    engine::log::Error("{} error : config id = {}", engine::ReadableName(typeid(*this)), m_pConfig->nID);
    Finish();
}

namespace {

using Type = sReplyConfig::eActionType;
using Slot = sReplyConfig::eSlotType;

// --- What is said and shown. It stays there, and waits for a tap.

class CDialogAction_Content : public CDialogAction_Base {
public:
    bool CanFinishWhenPlayEnd() const override { return false; }

protected:
    static constexpr float SCALE_TIME = 0.2f;

    engine::Object* AddEntry(std::string_view szTemplate)
    {
        engine::Object* pEntry = Stage().AddEntry(szTemplate, Config().eSlot);
        m_listEntry.emplace_back(pEntry);
        return pEntry;
    }
    void OnFinish() override
    {
        for (const auto& pEntry : m_listEntry) {
            if (pEntry)
                Stage().KeepEntry(*pEntry);
        }
    }
    void PopIn(engine::Object& entry)
    {
        Stage().Arrange();
        if (engine::Object* pPanel = entry.Find("Panel_Content")) {
            pPanel->SetLocalScale({SCALE_TIME, SCALE_TIME});
            engine::TweenTo(*pPanel, engine::TweenKind::Scale, 1, SCALE_TIME);
        }
    }

private:
    std::vector<engine::Ref<engine::Object>> m_listEntry;
};

class CDialogAction_Text : public CDialogAction_Content {
    void OnPlay() override
    {
        constexpr float LIMIT_WIDTH = 545, LETTERS_A_SECOND = 45;
        int32_t nTextID = 0;
        const bool bRight = Config().eSlot == Slot::Right;
        engine::Object* pEntry = ParseNumber(Config().szParam, nTextID)
                                     ? AddEntry(bRight ? "ui_dialog_text_right" : "ui_dialog_text_left")
                                     : nullptr;
        auto* pText = pEntry ? pEntry->NeedBelow<engine::Text>() : nullptr;
        if (!pText)
            return Fail();
        const std::string szText = TextOf(nTextID);
        pText->SetText(szText);
        pText->WrapAt(LIMIT_WIDTH);
        PopIn(*pEntry);
        m_typing = engine::TypeText(pText->GetObject(), szText, float(szText.size()) / LETTERS_A_SECOND);
        m_typing.After(SCALE_TIME).Then(*this, &CDialogAction_Text::PlayEnd);
    }
    void OnSpeedUp() override { m_typing.Complete(); }

    engine::TweenHandle m_typing;
};

class CDialogAction_Image : public CDialogAction_Content {
    void OnPlay() override
    {
        constexpr float LIMIT_WIDTH = 533;
        auto* pSprite = CAssetMgr::Load<engine::Sprite>(Config().szParam);
        engine::Object* pEntry = pSprite ? AddEntry("ui_dialog_image") : nullptr;
        engine::Object* pPicture = pEntry ? pEntry->Find("Img_Pic") : nullptr;
        if (!pPicture)
            return Fail();
        pPicture->Get<engine::Image>()->SetSprite(pSprite);
        pPicture->Get<engine::Image>()->TakeOwnSize();
        const glm::vec2 v2Size = pPicture->GetRect()->Size();
        pPicture->GetRect()->SetSize(v2Size * std::min(1.0f, LIMIT_WIDTH / v2Size.x));
        PopIn(*pEntry);
        PlayEnd();
    }
};

class CDialogAction_ItemList : public CDialogAction_Content {
    void OnPlay() override
    {
        constexpr int MOST_COLUMNS = 4;
        std::vector<int32_t> listID;
        const bool bRight = Config().eSlot == Slot::Right;
        engine::Object* pEntry = ParseNumbers(Config().szParam, '+', listID)
                                     ? AddEntry(bRight ? "ui_dialog_itemlist_right" : "ui_dialog_itemlist_left")
                                     : nullptr;
        engine::Object* pGrid = pEntry ? pEntry->Find("Container_Item") : nullptr;
        const auto pTemplate = engine::FindAsset<engine::Template>("ui_dialog_item");
        if (!pGrid || !pTemplate)
            return Fail();
        for (const int32_t nID : listID) {
            const auto* pMateriel = Table<CMaterielConfigLoader>().GetConfig(nID);
            if (!pMateriel)
                continue;
            engine::Object& item = pTemplate->Instantiate(pGrid);
            item.Find("Img_Icon")->Get<engine::Image>()->SetSprite(CAssetMgr::Load<engine::Sprite>(pMateriel->szIcon));
            item.Find("Lb_Name")->Get<engine::Text>()->SetText(pMateriel->szStringName);
            item.Get<CUIPointerTrigger>()->SetConfig(pMateriel);
        }
        pGrid->Get<engine::GridGroup>()->SetColumns(std::clamp(pGrid->ChildCount(), 1, MOST_COLUMNS));
        PopIn(*pEntry);
        PlayEnd();
    }
};

// One button an answer; what wasn't said stays, but faint. Each leads to the row that stands in its place among the next ones.
// They take no tap while they come in: whoever taps to hear on would give an answer unread.
class CDialogAction_Choose : public CDialogAction_Content {
    static constexpr float COME_IN_SECONDS = 0.6f, FAINT = 0.3f, NOT_SAID = 0.5f;

    void OnPlay() override
    {
        std::vector<int32_t> listText, listNext;
        if (!ParseNumbers(Config().szParam, '+', listText) || !ParseNumbers(Config().szNext, '+', listNext) ||
            listNext.size() < listText.size())
            return Fail();
        for (size_t i = 0; i < listText.size(); ++i) {
            const sReplyConfig* pNext = Table<CReplyConfigLoader>().GetConfig(listNext[i]);
            const bool bImportant = pNext && pNext->bImportent;
            engine::Object* pAnswer = AddEntry(bImportant ? "ui_dialog_choose_important" : "ui_dialog_choose_item");
            if (!pAnswer)
                return Fail();
            pAnswer->Find("Lb_Text")->Get<engine::Text>()->SetText(TextOf(listText[i]));
            pAnswer->Find("Lb_Index")->Get<engine::Text>()->SetText(std::to_string(i + 1));
            m_listAnswer.push_back(pAnswer->NeedBelow<engine::Button>());
            m_listAnswer.back()->SetEnabled(false);
            OnButtonClick(m_listAnswer.back().Get(), {*this, [this, i, nNext = listNext[i]] { OnChoose(i, nNext); }});
        }
        Stage().Arrange();
        Stage().SetAsks(true);
        for (const auto& pAnswer : m_listAnswer) {
            pAnswer->GetObject().Get<engine::CanvasGroup>()->SetAlpha(FAINT);
            engine::TweenTo(pAnswer->GetObject(), engine::TweenKind::Alpha, 1, COME_IN_SECONDS);
        }
        After(COME_IN_SECONDS, *this, &CDialogAction_Choose::OnCameIn);
    }
    void OnCameIn()
    {
        for (const auto& pAnswer : m_listAnswer) {
            if (pAnswer)
                pAnswer->SetEnabled(true);
        }
    }
    void OnChoose(size_t nChosen, int32_t nNext)
    {
        Stage().SetAsks(false);
        for (size_t i = 0; i < m_listAnswer.size(); ++i) {
            if (!m_listAnswer[i])
                continue;
            m_listAnswer[i]->SetEnabled(false); // a tap on it leads on, like one anywhere
            m_listAnswer[i]->GetObject().Get<engine::CanvasGroup>()->SetAlpha(i == nChosen ? 1 : NOT_SAID);
        }
        Finish(nNext);
    }

    std::vector<engine::Ref<engine::Button>> m_listAnswer;
};

// --- Rows of rows

class CDialogAction_Link : public CDialogAction_Base {
protected:
    // Those that are there.
    std::shared_ptr<CDialogAction_Base> Make(int32_t nActionID, Finished onFinish)
    {
        return Create(nActionID, Stage(), std::move(onFinish), m_nDepth + 1);
    }
};

// All at once; it is over when the last one is.
class CDialogAction_Parallel : public CDialogAction_Link {
    void OnPlay() override
    {
        std::vector<int32_t> listID;
        if (!ParseNumbers(Config().szParam, '+', listID))
            return Fail();
        for (const int32_t nID : listID) {
            if (auto pAction = Make(nID, {*this, [this](std::optional<int32_t>) { OnOneFinished(); }}))
                m_listDialogAction.push_back(std::move(pAction));
        }
        m_nLeft = m_listDialogAction.size() + 1;
        for (size_t i = 0; i < m_listDialogAction.size(); ++i)
            m_listDialogAction[i]->Play();
        OnOneFinished();
    }
    // What still plays is hurried on first.
    void OnSpeedUp() override
    {
        const bool bPlays = std::ranges::any_of(m_listDialogAction, [](const auto& pOne) { return pOne->IsPlaying(); });
        for (size_t i = 0; i < m_listDialogAction.size(); ++i) {
            if (m_listDialogAction[i]->IsPlaying() == bPlays)
                m_listDialogAction[i]->Tap();
        }
    }
    void OnOneFinished()
    {
        if (--m_nLeft == 0)
            PlayEnd();
    }

    std::vector<std::shared_ptr<CDialogAction_Base>> m_listDialogAction;
    size_t m_nLeft = 0;
};

// One after another.
class CDialogAction_Serial : public CDialogAction_Link {
    void OnPlay() override
    {
        if (!ParseNumbers(Config().szParam, '+', m_listActionID))
            return Fail();
        PlayNext();
    }
    void OnSpeedUp() override
    {
        if (!m_listPlayed.empty())
            m_listPlayed.back()->Tap();
    }
    void PlayNext()
    {
        std::shared_ptr<CDialogAction_Base> pNext;
        if (m_listPlayed.size() < m_listActionID.size())
            pNext = Make(m_listActionID[m_listPlayed.size()], {*this, [this](std::optional<int32_t>) { PlayNext(); }});
        if (!pNext)
            return PlayEnd();
        m_listPlayed.push_back(pNext);
        pNext->Play();
    }

    std::vector<int32_t> m_listActionID;
    std::vector<std::shared_ptr<CDialogAction_Base>> m_listPlayed; // the last one is under way
};

// --- What takes its time

class CDialogAction_Delay : public CDialogAction_Base {
    void OnPlay() override
    {
        float fDelayTime = 0;
        if (!ParseNumber(Config().szParam, fDelayTime))
            return Fail();
        After(fDelayTime, *this, &CDialogAction_Delay::PlayEnd);
    }
};

class CDialogAction_WaitTimeLinePause : public CDialogAction_Base {
    void OnPlay() override
    {
        if (!IsFilmPlaying())
            return Fail();
        OnAny<eMSG::Game_TimeLine_Pause, eMSG::Game_TimeLine_Finish>(*this, &CDialogAction_WaitTimeLinePause::PlayEnd);
    }
};

bool ReadGoal(const std::string& szGoal, Point& goal)
{
    const std::vector<std::string> listPart = SplitText(szGoal, '+');
    return listPart.size() == 2 && ParseNumber(listPart[0], goal.x) && ParseNumber(listPart[1], goal.y);
}
bool ReadGoal(const std::string&, Player&)
{
    return true;
}
template <class Thing>
bool ReadGoal(const std::string& szGoal, Thing& goal)
{
    return ParseNumber(szGoal, goal.nID);
}

// "seconds=whereto". Only a move to the player ends with the camera following somebody.
template <class Whom>
class CDialogAction_Camera_Move2 : public CDialogAction_Base {
    void OnPlay() override
    {
        const std::vector<std::string> listPart = SplitText(Config().szParam, '=');
        if (!ParseNumber(listPart[0], m_move.fTimeLength) || !ReadGoal(listPart.back(), m_move.whom))
            return Fail();
        const auto v2Goal = PlaceOf(m_move.whom, eFirst::OfAll); // as the move has it
        if (!v2Goal || !CameraPlace())
            return PlayEnd();
        m_v2Goal = *v2Goal;
        m_move.OnTrigger();
        m_frame = EachFrame(*this, &CDialogAction_Camera_Move2::OnFrameCallback);
        After(m_move.fTimeLength, *this, &CDialogAction_Camera_Move2::OnArrived);
    }
    void OnFrameCallback(float fDt) { m_move.OnUpdate(fDt); }
    void OnArrived()
    {
        m_frame.End();
        PlaceCamera(m_v2Goal); // timers run a little late
        if constexpr (std::is_same_v<Whom, Player>)
            BindCamera(FigureOf(Player()));
        PlayEnd();
    }

    CPlotCommand_Cinema_Move2<Whom> m_move{};
    Point m_v2Goal{0, 0};
    engine::Token m_frame;
};

// --- What is done at once

void AcceptTask(int32_t nTaskID)
{
    if (auto* pTasks = Played::DirectorPart<CTaskPart>())
        pTasks->AcceptTask(nTaskID);
}

void FinishTask(int32_t nTaskID)
{
    if (auto* pTasks = Played::DirectorPart<CTaskPart>())
        pTasks->FinishTask(nTaskID);
}

void TriggerSceneObj(int32_t nID)
{
    if (CSceneObj* pSceneObj = CSceneObj::Find(nID)) {
        pSceneObj->RefreshByScene(); // a switch that is pressed whenever this is said
        pSceneObj->Trigger();
    }
}

void EndSceneObj(int32_t nID)
{
    if (CSceneObj* pSceneObj = CSceneObj::Find(nID))
        pSceneObj->ForceGoToEndState();
}

template <void (*DO)(int32_t nID)>
class CDialogAction_WithID : public CDialogAction_Base {
    bool IsLasting() const override { return true; }
    void OnPlay() override
    {
        int32_t nID = 0;
        if (!ParseNumber(Config().szParam, nID))
            return Fail();
        DO(nID);
        PlayEnd();
    }
};
using CDialogAction_Task_Accept = CDialogAction_WithID<AcceptTask>;
using CDialogAction_Task_Finish = CDialogAction_WithID<FinishTask>;
using CDialogAction_SceneObj_Trigger = CDialogAction_WithID<TriggerSceneObj>;
using CDialogAction_SceneObj_GoToEndState = CDialogAction_WithID<EndSceneObj>;

class CDialogAction_PlayEffectSound_2D : public CDialogAction_Base {
    void OnPlay() override
    {
        CAudioUtil::Instance().PlayEffect(Config().szParam, nullptr, false);
        PlayEnd();
    }
};

template <void (*DO)(IDialogStage& stage)>
class CDialogAction_AtOnce : public CDialogAction_Base {
    void OnPlay() override
    {
        DO(Stage());
        PlayEnd();
    }
};
template <eMSG::EVENT eEvent>
void Tell(IDialogStage&)
{
    Fire<eEvent>();
}
template <CUIDefine::eUIWnd eWnd>
void Show(IDialogStage&)
{
    CUIMgr::GetInstance().ShowWnd(eWnd);
}
template <CUIDefine::eUIWnd eWnd>
void Hide(IDialogStage&)
{
    CUIMgr::GetInstance().HideWnd(eWnd);
}
// Also while people talk, when they make room by themselves.
template <bool bShow>
void ShowInput(IDialogStage&)
{
    bShow ? void(CUIMgr::GetInstance().ShowWnd(CUIDefine::UI_Game_Input))
          : CUIMgr::GetInstance().HideWnd(CUIDefine::UI_Game_Input);
    CMakesRoom::ShowControls(bShow);
}
template <bool bShow>
void ShowBG(IDialogStage& stage)
{
    stage.ShowDialogBG(bShow);
}
// Also while it is hidden.
void TurnGuideMap(IDialogStage&)
{
    if (auto* pMap = CUIMgr::GetInstance().GetWnd<INewGuideMap>(CUIDefine::UI_Game_NewGuide_Map))
        pMap->PlayNextAnim();
}
// Nobody stands still for a talk that was broken off, and nobody strikes over its last words.
class CDialogAction_AI_Resume : public CDialogAction_Base {
    bool IsLasting() const override { return true; }
    void OnPlay() override
    {
        m_nDepth == 0 && Config().szNext.empty() ? Stage().LetGoAtEnd() : Fire<eMSG::Game_Fight_Resume>();
        PlayEnd();
    }
};
using CDialogAction_Empty = CDialogAction_AtOnce<[](IDialogStage&) {}>;
using CDialogAction_RequestComment = CDialogAction_AtOnce<[](IDialogStage&) { CPlatformUtil::RequestComment(); }>;

template <class Action>
std::shared_ptr<CDialogAction_Base> Make()
{
    return std::make_shared<Action>();
}

const std::map<Type, std::shared_ptr<CDialogAction_Base> (*)()> KINDS{
    {Type::AddContent_Text, Make<CDialogAction_Text>},
    {Type::AddContent_Image, Make<CDialogAction_Image>},
    {Type::AddContent_ItemList, Make<CDialogAction_ItemList>},
    {Type::AddContent_Choose, Make<CDialogAction_Choose>},
    {Type::Empty, Make<CDialogAction_Empty>},
    {Type::LinkAction_Parallel, Make<CDialogAction_Parallel>},
    {Type::LinkAction_Serial, Make<CDialogAction_Serial>},
    {Type::DialogBG_Show, Make<CDialogAction_AtOnce<ShowBG<true>>>},
    {Type::DialogBG_Hide, Make<CDialogAction_AtOnce<ShowBG<false>>>},
    {Type::Camera_Move2SceneObj, Make<CDialogAction_Camera_Move2<SceneObj>>},
    {Type::Camera_Move2Point, Make<CDialogAction_Camera_Move2<Point>>},
    {Type::Camera_Move2Player, Make<CDialogAction_Camera_Move2<Player>>},
    {Type::Cemera_Move2Monster, Make<CDialogAction_Camera_Move2<Monster>>},
    {Type::Delay, Make<CDialogAction_Delay>},
    {Type::UI_ShowInput, Make<CDialogAction_AtOnce<ShowInput<true>>>},
    {Type::UI_HideInput, Make<CDialogAction_AtOnce<ShowInput<false>>>},
    {Type::TaskAccept, Make<CDialogAction_Task_Accept>},
    {Type::TaskFinish, Make<CDialogAction_Task_Finish>},
    {Type::SceneObj_Trigger, Make<CDialogAction_SceneObj_Trigger>},
    {Type::SceneObj_EndState, Make<CDialogAction_SceneObj_GoToEndState>},
    {Type::AI_Pause, Make<CDialogAction_AtOnce<Tell<eMSG::Game_Fight_Pause>>>},
    {Type::AI_Resume, Make<CDialogAction_AI_Resume>},
    {Type::PlayEffectSound_2D, Make<CDialogAction_PlayEffectSound_2D>},
    {Type::UI_ShowAdvice, Make<CDialogAction_AtOnce<Show<CUIDefine::UI_Common_Advice>>>},
    {Type::ReqeustComment, Make<CDialogAction_RequestComment>},
    {Type::TimeLine_WaitPause, Make<CDialogAction_WaitTimeLinePause>},
    {Type::TimeLine_Resume, Make<CDialogAction_AtOnce<Tell<eMSG::Game_TimeLine_Resume>>>},
    {Type::NewGuideMap_Show, Make<CDialogAction_AtOnce<Show<CUIDefine::UI_Game_NewGuide_Map>>>},
    {Type::NewGuideMap_Hide, Make<CDialogAction_AtOnce<Hide<CUIDefine::UI_Game_NewGuide_Map>>>},
    {Type::NewGuideMap_PlayAnim, Make<CDialogAction_AtOnce<TurnGuideMap>>},
};

} // namespace

std::shared_ptr<CDialogAction_Base> CDialogAction_Base::Create(int32_t nActionID, IDialogStage& stage,
                                                               Finished onFinish, int nDepth)
{
    constexpr int DEEPEST = 16;
    const sReplyConfig* pConfig = Table<CReplyConfigLoader>().GetConfig(nActionID);
    const auto kind = pConfig ? KINDS.find(pConfig->eAction) : KINDS.end();
    if (kind == KINDS.end() || nDepth > DEEPEST) {
        engine::log::Error("CDialogActionFactory: row {} can't be played", nActionID);
        return nullptr;
    }
    const auto pAction = kind->second();
    pAction->m_pConfig = pConfig;
    pAction->m_pStage = &stage;
    pAction->m_onFinish = std::move(onFinish);
    pAction->m_nDepth = nDepth;
    return pAction;
}
