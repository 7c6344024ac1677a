#include "script/dialog.h"

#include "core/event/listen.h"
#include "core/files/asset_mgr.h"
#include "core/ui/head_talk.h"
#include "data/cell.h"
#include "data/table.h"
#include "engine/object/template.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "ui/dialog/dialog_action.h"
#include "ui/dialog/dialog_stage.h"
#include "ui/dialog/talk_heads.h"

#include <set>

namespace {

using Slot = sReplyConfig::eSlotType;

// After a choice, what follows the first answer. 0: it is the last one.
int32_t FirstAfter(int32_t nActionID)
{
    const sReplyConfig* pConfig = Table<CReplyConfigLoader>().GetConfig(nActionID);
    int32_t nNext = 0;
    if (pConfig)
        ParseNumber(SplitText(pConfig->szNext, '+').front(), nNext);
    return nNext;
}

// Where people talk. It plays a conversation row by row, keeps what was said, and closes when the player has read the last
// of it. What somebody wants to say meanwhile comes after it.
class CUI_Game_Dialog : public CUIWindow<sDialogData>, public IDialogStage {
public:
    CUI_Game_Dialog()
    {
        m_onEscapeCallback = {*this, [] {}}; // people are heard out
    }

    engine::Object* AddEntry(std::string_view szTemplate, Slot eSlot) override;
    void KeepEntry(engine::Object& entry) override;
    void Arrange() override;
    void SetAsks(bool bAsks) override { GetNode("Img_More")->SetActive(!bAsks); }
    void ShowDialogBG(bool bShow) override;
    void LetGoAtEnd() override { m_bLetsGo = true; }
    void SetCurSpeaker(Slot eSlot, const std::string& szIcon_Head) override;

protected:
    bool OnLoadWidget() override;
    bool OnShowPre(const sDialogData& data) override;
    void OnShowAgain(const sDialogData& data) override;
    void OnHideEnd(const sDialogData& data) override;

private:
    static constexpr float MASK_ALPHA = 100 / 255.0f;

    void Begin(const sDialogData& data);
    void ExStep();
    void OnActionFinish(std::optional<int32_t> nReceiptID);
    void ReplyEnd();
    void SetOver(bool bOver);
    void OnTap();
    void OnLeave();
    void HearOut(int32_t nActionID);
    void Clear();
    void FadeAbove();

    std::vector<sDialogData> m_listWaiting;
    std::vector<engine::Callback<void()>> m_listHideCallback;
    std::vector<std::shared_ptr<CDialogAction_Base>> m_listAction; // all since it was shown: they may still be speaking
    int32_t m_nCurActionID = 0;
    std::optional<int32_t> m_nNextActionID;
    bool m_bStepping = false;
    bool m_bIsOver = false;
    bool m_bLetsGo = false;
    bool m_bIsDialogBGShow = true;
    engine::Token m_leave;
};
const CWndMaker<CUI_Game_Dialog> s_maker("UI_Game_Dialog");

bool CUI_Game_Dialog::OnLoadWidget()
{
    OnClick("BG_Back", &CUI_Game_Dialog::OnTap);
    GetNode<engine::ScrollView>("SV_Content")->scrolled.Add(*this, [this] { FadeAbove(); });
    return true;
}

bool CUI_Game_Dialog::OnShowPre(const sDialogData& data)
{
    constexpr float FADE_TIME = 0.6f;
    if (!Table<CReplyConfigLoader>().GetConfig(data.nHeadID))
        return false;
    for (const auto eWnd :
         {CUIDefine::UI_Game_GoOutMap, CUIDefine::UI_Game_Lift}) // else they let go of whom the talk holds
        CUIMgr::GetInstance().HideWnd(eWnd);
    CUIHeadTalk::EndMurmurs();
    Clear();
    SetAsks(false);
    m_bIsDialogBGShow = true; // also when the last one was broken off without it
    engine::KillTweens(*GetNode("SV_Content"));
    GetNode("SV_Content")->GetRect()->SetAnchoredPosition({0, 0});
    auto* pMask = GetNode<engine::Image>("BG_Mask");
    engine::KillTweens(pMask->GetObject());
    pMask->SetAlpha(data.bFadeIn ? 0 : MASK_ALPHA);
    engine::TweenTo(pMask->GetObject(), engine::TweenKind::Alpha, MASK_ALPHA, FADE_TIME);
    GetNode<CUITalkHeads>("Heads")->Clear(data.bFadeIn);
    Fire<eMSG::Game_Joystick_Attack_Reset>();
    Fire<eMSG::Game_Joystick_Move_Reset>();
    m_leave = On<eMSG::Game_Director_ShutDown>(*this, &CUI_Game_Dialog::OnLeave);
    Begin(data);
    return true;
}

// It waits for its turn; when nobody speaks any more, that is now.
void CUI_Game_Dialog::OnShowAgain(const sDialogData& data)
{
    m_listWaiting.push_back(data);
    if (m_bIsOver) {
        SetOver(false);
        m_nNextActionID = 0;
        ExStep();
    }
}

// Everybody is told when the window is gone: what they do then may show it anew.
void CUI_Game_Dialog::OnHideEnd(const sDialogData&)
{
    // The current one has begun, and may be why it hides.
    std::vector<int32_t> listUnheard{m_bIsOver ? 0 : FirstAfter(m_nCurActionID)};
    Clear();
    m_leave.End();
    std::vector<engine::Callback<void()>> listHideCallback = std::exchange(m_listHideCallback, {});
    for (const sDialogData& data : std::exchange(m_listWaiting, {})) {
        listUnheard.push_back(data.nHeadID);
        listHideCallback.push_back(data.onHideCallback);
    }
    for (const int32_t nActionID : listUnheard)
        HearOut(nActionID);
    if (std::exchange(m_bLetsGo, false))
        Fire<eMSG::Game_Fight_Resume>();
    for (const auto& onHide : listHideCallback)
        onHide();
}

// Somebody has died in the middle of it, or a scene was broken off. What would have come of the rest comes of it all the
// same, as if one had given the first answer everywhere.
void CUI_Game_Dialog::HearOut(int32_t nActionID)
{
    std::set<int32_t> setHeard;
    while (nActionID != 0 && setHeard.insert(nActionID).second) {
        const auto pAction = CDialogAction_Base::Create(nActionID, *this, {});
        if (pAction && pAction->IsLasting())
            pAction->Play();
        nActionID = FirstAfter(nActionID);
    }
}

// Nobody in the next world waits for what was said in this one.
void CUI_Game_Dialog::OnLeave()
{
    m_listWaiting.clear();
    m_listHideCallback.clear();
    m_bIsOver = true;
    Hide();
}

void CUI_Game_Dialog::Clear()
{
    for (const auto& pAction : std::exchange(m_listAction, {}))
        pAction->Drop();
    m_nNextActionID.reset();
    SetOver(false);
    for (const char* szPlace : {"Content", "NoBG_Left", "NoBG_Right"}) {
        for (engine::Object& entry : GetNode(szPlace)->Children())
            entry.Destroy();
    }
}

// --- One row after the other

void CUI_Game_Dialog::Begin(const sDialogData& data)
{
    m_listHideCallback.push_back(data.onHideCallback);
    m_nNextActionID = data.nHeadID;
    ExStep();
}

// Rows that end at once follow each other here; the others come back when they are done.
void CUI_Game_Dialog::ExStep()
{
    constexpr int MOST = 1000;
    if (std::exchange(m_bStepping, true))
        return;
    for (int i = 0; m_nNextActionID; ++i) {
        m_nCurActionID = *std::exchange(m_nNextActionID, {});
        const auto pAction =
            i < MOST && m_nCurActionID != 0
                ? CDialogAction_Base::Create(m_nCurActionID, *this, {*this, &CUI_Game_Dialog::OnActionFinish})
                : nullptr;
        if (i == MOST)
            engine::log::Error("CUI_Game_Dialog: the rows from {} on go round in a circle", m_nCurActionID);
        if (pAction) {
            m_listAction.push_back(pAction);
            pAction->Play();
        } else if (m_listWaiting.empty()) {
            ReplyEnd();
        } else {
            const sDialogData next = m_listWaiting.front();
            m_listWaiting.erase(m_listWaiting.begin());
            m_listHideCallback.push_back(next.onHideCallback);
            m_nNextActionID = next.nHeadID;
        }
    }
    m_bStepping = false;
}

void CUI_Game_Dialog::OnActionFinish(std::optional<int32_t> nReceiptID)
{
    const sReplyConfig* pConfig = Table<CReplyConfigLoader>().GetConfig(m_nCurActionID);
    int32_t nNext = 0;
    if (!nReceiptID && pConfig && !pConfig->szNext.empty() && !ParseNumber(pConfig->szNext, nNext))
        engine::log::Error("CUI_Game_Dialog: row {} has no one row after it", m_nCurActionID);
    m_nNextActionID = nReceiptID.value_or(nNext);
    ExStep();
}

void CUI_Game_Dialog::ReplyEnd()
{
    SetCurSpeaker(Slot::Left, "");
    SetOver(true);
}

// The last words make room for the button below them.
void CUI_Game_Dialog::SetOver(bool bOver)
{
    constexpr engine::Sides USUAL{{0, 36}, {0, 20}}, AT_THE_END{{0, 216}, {0, 20}};
    m_bIsOver = bOver;
    GetNode("Bt_Close")->SetActive(bOver);
    GetNode("Img_More")->SetActive(!bOver);
    GetNode<engine::VerticalGroup>("Content")->SetPadding(bOver ? AT_THE_END : USUAL);
    Arrange();
}

void CUI_Game_Dialog::OnTap()
{
    if (!m_listAction.empty()) {
        const auto pAction = m_listAction.back();
        pAction->Tap();
    }
}

// --- What one sees

engine::Object* CUI_Game_Dialog::AddEntry(std::string_view szTemplate, Slot eSlot)
{
    const auto pTemplate = engine::FindAsset<engine::Template>(szTemplate);
    const char* szPlace = m_bIsDialogBGShow ? "Content" : eSlot == Slot::Right ? "NoBG_Right" : "NoBG_Left";
    if (!pTemplate)
        return nullptr;
    engine::Object& entry = pTemplate->Instantiate(GetNode(szPlace));
    if (!entry.Get<engine::CanvasGroup>())
        entry.Add<engine::CanvasGroup>();
    return &entry;
}

void CUI_Game_Dialog::KeepEntry(engine::Object& entry)
{
    if (entry.Parent() == GetNode("Content"))
        return;
    entry.SetParent(GetNode("Content"));
    Arrange();
}

void CUI_Game_Dialog::Arrange()
{
    engine::RebuildLayout(*GetRootNode());
    GetNode<engine::ScrollView>("SV_Content")->SetPosition({0, 0});
    FadeAbove();
}

// Nobody reads the lower half of a line.
void CUI_Game_Dialog::FadeAbove()
{
    constexpr float FADE = 16; // units
    const engine::Object& content = *GetNode("Content");
    const float fTop = GetNode("SV_Content")->GetRect()->Corners()[2].y;
    engine::CanvasGroup* pLast = nullptr; // is to be seen however tall it is
    for (engine::Object& entry : content.Children()) {
        pLast = entry.Get<engine::CanvasGroup>();
        const float fAbove = entry.GetRect()->Corners()[2].y - fTop;
        pLast->SetAlpha(std::clamp(1 - fAbove / FADE, 0.0f, 1.0f));
    }
    if (pLast)
        pLast->SetAlpha(1);
}

void CUI_Game_Dialog::ShowDialogBG(bool bShow)
{
    constexpr float OUT_OF_SIGHT = 2000, SLIDE_TIME = 0.5f, FADE_TIME = 0.6f;
    if (std::exchange(m_bIsDialogBGShow, bShow) == bShow)
        return;
    engine::TweenTo(*GetNode("SV_Content"), engine::TweenKind::AnchoredY, bShow ? 0 : OUT_OF_SIGHT, SLIDE_TIME);
    engine::TweenTo(*GetNode("BG_Mask"), engine::TweenKind::Alpha, bShow ? MASK_ALPHA : 0, FADE_TIME);
}

void CUI_Game_Dialog::SetCurSpeaker(Slot eSlot, const std::string& szIcon_Head)
{
    GetNode<CUITalkHeads>("Heads")->Speak(eSlot, szIcon_Head);
}

} // namespace
