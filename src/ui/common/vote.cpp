#include "core/event/listen.h"
#include "core/game_config.h"
#include "core/platform/account_util.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "data/table.h"
#include "data/vote_config.h"
#include "engine/app/time.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "persistence/net/masked_request.h"
#include "sceneobj/scene_windows.h"
#include "ui/common/sending.h"

#include <charconv>

namespace {

constexpr int32_t TITLE = 5198;
constexpr int32_t MOST_CHOICES = 5;

// The table holds what is asked, or "#" and the number of a text: then it is asked in the player's language.
std::string InTheirLanguage(const std::string& szText)
{
    int32_t nID = 0;
    const char* pEnd = szText.data() + szText.size();
    const bool bIsNumber = szText.starts_with('#') && std::from_chars(szText.data() + 1, pEnd, nID).ptr == pEnd;
    return bIsNumber && nID > 0 ? TextOf(nID) : szText;
}

// Asks the player a group of questions, one after another, and sends the answers all at once. The fight waits meanwhile.
class CUI_Common_Vote : public CUIWindow<sVoteData, CUIBase_SecondWnd> {
public:
    CUI_Common_Vote() { m_bIgnoreEscape = true; } // what was answered would be lost

private:
    bool OnLoadWidget() override;
    bool OnShowPre(const sVoteData& data) override;
    void OnHideEnd(const sVoteData&) override { Fire<eMSG::Game_Fight_Resume>(); }

    void ShowPage(std::string_view szPage);
    void StartQuestion();
    void OnClickStart();
    void OnClickSingleSelect(int32_t nIndex);
    void OnClickNext();
    void OnClickSend();
    void UpdateInputFieldState();

    // None after the last one.
    const sVoteConfig* GetQuestion() const;
    // Seconds that the question was looked at; the next one follows.
    float EndQuestion();

    std::vector<Server::sNetwork_VoteData_SingleSelect> m_listSingleSelect;
    std::vector<Server::sNetwork_VoteData_Answer> m_listAnswer;
    size_t m_nLastIndex = 0;
    double m_fLastStartTime = 0;
    CMaskedRequest m_request;
};
const CWndMaker<CUI_Common_Vote> s_maker("UI_Common_Vote");

} // namespace

bool CUI_Common_Vote::OnLoadWidget()
{
    OnClick("Bt_Start", &CUI_Common_Vote::OnClickStart);
    OnClick("Bt_Next", &CUI_Common_Vote::OnClickNext);
    OnClick("Bt_Send", &CUI_Common_Vote::OnClickSend);
    for (int32_t i = 0; i < MOST_CHOICES; ++i)
        OnButtonClick(GetNode<engine::Button>(fmt::format("Bt_Select_{}", i)),
                      {*this, [this, i] { OnClickSingleSelect(i); }});
    GetNode<engine::InputField>("InputField_Answer")->changed.Add(*this, [this](const std::string&) {
        UpdateInputFieldState();
    });
    return true;
}

bool CUI_Common_Vote::OnShowPre(const sVoteData&)
{
    m_listSingleSelect.clear();
    m_listAnswer.clear();
    m_nLastIndex = 0;
    if (!GetQuestion() || !CanSend(TITLE))
        return false;
    ShowPage("Panel_Start");
    Fire<eMSG::Game_Fight_Pause>();
    return true;
}

void CUI_Common_Vote::ShowPage(std::string_view szPage)
{
    for (const std::string_view szAny : {"Panel_Start", "Panel_Content", "Panel_End"})
        GetNode(szAny)->SetActive(szAny == szPage);
}

// --- The questions

const sVoteConfig* CUI_Common_Vote::GetQuestion() const
{
    const auto listQuestion = Table<CVoteConfigLoader>().GetConfigByGroupID(m_pCurData->nGroupID);
    return m_nLastIndex < listQuestion.size() ? listQuestion[m_nLastIndex] : nullptr;
}

void CUI_Common_Vote::OnClickStart()
{
    ShowPage("Panel_Content");
    StartQuestion();
}

void CUI_Common_Vote::StartQuestion()
{
    const sVoteConfig* pQuestion = GetQuestion();
    if (!pQuestion)
        return ShowPage("Panel_End");
    m_fLastStartTime = engine::time::Now();
    const bool bSelect = pQuestion->eType == sVoteConfig::eVoteType::SingleSelect;
    GetNode<engine::Text>("Lb_Question")->SetText(InTheirLanguage(pQuestion->szStringTitle));
    GetNode<engine::Text>("Lb_Desc")->SetText(InTheirLanguage(pQuestion->szStringDesc));
    GetNode("Panel_Select")->SetActive(bSelect);
    GetNode("Panel_Answer")->SetActive(!bSelect);
    for (int32_t i = 0; i < MOST_CHOICES; ++i) {
        engine::Object& choice = *GetNode(fmt::format("Bt_Select_{}", i));
        choice.SetActive(size_t(i) < pQuestion->listChoose.size());
        if (choice.IsActive())
            choice.GetBelow<engine::Text>()->SetText(InTheirLanguage(pQuestion->listChoose[size_t(i)]));
    }
    GetNode<engine::InputField>("InputField_Answer")->SetContent({});
    UpdateInputFieldState();
}

void CUI_Common_Vote::UpdateInputFieldState()
{
    ShowTextCount(*this, *GetNode<engine::InputField>("InputField_Answer"), DGameConfig::nVote_TextLengthLimit,
                  "Bt_Next");
}

float CUI_Common_Vote::EndQuestion()
{
    ++m_nLastIndex;
    return float(engine::time::Now() - m_fLastStartTime);
}

void CUI_Common_Vote::OnClickSingleSelect(int32_t nIndex)
{
    if (const sVoteConfig* pQuestion = GetQuestion())
        m_listSingleSelect.push_back({pQuestion->nID, EndQuestion(), nIndex});
    StartQuestion();
}

void CUI_Common_Vote::OnClickNext()
{
    if (const sVoteConfig* pQuestion = GetQuestion())
        m_listAnswer.push_back(
            {pQuestion->nID, EndQuestion(), GetNode<engine::InputField>("InputField_Answer")->Content()});
    StartQuestion();
}

// --- Off with them. Who opened the window goes on only when they have arrived

void CUI_Common_Vote::OnClickSend()
{
    Server::Bytes answers;
    const auto Add = [&](const auto& answer) {
        const Server::Bytes bytes = CStreamUtil::StructToBytes(answer);
        answers.insert(answers.end(), bytes.begin(), bytes.end());
    };
    std::ranges::for_each(m_listSingleSelect, Add);
    std::ranges::for_each(m_listAnswer, Add);
    const Server::sNetwork_SendVote_Req request{
        .nUserID = CAccountUtil::user_id(),
        .nNum_SingleSelect = int32_t(m_listSingleSelect.size()),
        .nNum_Answer = int32_t(m_listAnswer.size()),
    };
    m_request.Send(CAccountUtil::GetServerIP_DB(), Server::eNetworkCommand::SendVote,
                   Server::CNetUtil::Pack(request, answers),
                   {*this,
                    [this, onFinish = m_pCurData->onFinishCallback](const Server::Bytes&) {
                        onFinish(); // the window may be gone by now
                        Hide();
                        TellSent(TITLE);
                    }},
                   {*this, [](std::optional<uint32_t> nErrorCode, const std::string& szMsg) {
                        TellNotSent(TITLE, nErrorCode, szMsg);
                    }});
}
