#include "core/audio/audio_util.h"
#include "core/files/asset_mgr.h"
#include "core/text/language_mgr.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/tips_system.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "core/ui/words.h"
#include "data/achieve_config.h"
#include "data/event_config.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "data/task_config.h"
#include "engine/draw/screen.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/achieve_part.h"
#include "parts/task_part.h"
#include "ui/item/condition_list.h"

#include <deque>

// A note of the game screen. Its template says how it sounds, how it comes and goes, and when it calls "PlayEnd"; all of that
// begins when the player can see it.
class CUICommontips_Base : public engine::Component {
public:
    // Where its picture flies before it ends, if its template says that it does.
    void SetEndPos(glm::vec2 v2EndPos) { m_v2EndPos = v2EndPos; }
    void SetStartCallback(engine::Callback<void()> onStart) { m_onStart = std::move(onStart); }
    void SetEndCallback(engine::Callback<void()> onPlayEnd) { m_onPlayEnd = std::move(onPlayEnd); }

    void OnStart() override
    {
        constexpr float FLIES_AFTER = 4, FLY_SECONDS = 0.5f, FLOWN_SCALE = 0.3f;
        m_onStart();
        if (IsGone()) // left out
            return;
        CAudioUtil::Instance().PlayUISound(m_szSound);
        if (!m_pFlying)
            return;
        engine::TweenTo(*m_pFlying, engine::TweenKind::Position, m_v2EndPos, FLY_SECONDS).After(FLIES_AFTER);
        engine::TweenTo(*m_pFlying, engine::TweenKind::Scale, FLOWN_SCALE, FLY_SECONDS).After(FLIES_AFTER);
    }
    void PlayEnd() { std::exchange(m_onPlayEnd, nullptr)(); }

private:
    friend void Register(engine::ClassOf<CUICommontips_Base>& c);

    std::string m_szSound;
    engine::Ref<engine::Object> m_pFlying;
    glm::vec2 m_v2EndPos{0, 0};
    engine::Callback<void()> m_onStart, m_onPlayEnd;
};
void Register(engine::ClassOf<CUICommontips_Base>& c)
{
    c.Field("sound", &CUICommontips_Base::m_szSound);
    c.Field("flying", &CUICommontips_Base::m_pFlying);
    c.Operation("PlayEnd", &CUICommontips_Base::PlayEnd);
}
static const engine::Registered<CUICommontips_Base> s_base;

struct CUICommontipsAside : CUIStepsAside {
    float GetTurn() const override { return NOTE; }
    engine::Box GetBox() const override { return BoxOnScreen(*GetObject().Find("Img_BG")); }
    float GetReach() const override { return engine::Screen::Size().x; } // they speak for themselves
};
static const engine::Registered<CUICommontipsAside> s_aside;

namespace {

// By eCommonTipType.
constexpr const char* TEMPLATES[] = {
    "ui_commontips_event",
    "ui_commontips_eventarea",
    "ui_commontips_materiel",
    "ui_commontips_taskaccept",
    "ui_commontips_taskfinish",
    "ui_commontips_learnblueprint",
    "ui_commontips_takebackmateriel",
    "ui_commontips_achieve",
};

struct sWords {
    std::string szText;
    std::string szIcon; // if the template's isn't the right one
    int32_t nTaskTitle = 0;
};

// Tells the player what was found, learned, reached and taken on, one after the other.
class CUI_Game_CommonTips : public CUIBase, public ICommonTips, public ITakenHomeTips {
public:
    void PlayTips(eCommonTipType eType, int32_t nID, int32_t nNum) override;
    void PlayTips_TakeBackMateriel(const std::map<int32_t, int32_t>& dicMateriel) override;
    void GiveWay() override {} // what was learned stays until the player closes it

private:
    void OnFreeWidget() override
    {
        m_listTips.clear();
        m_onEscapeCallback = nullptr;
    }
    static std::optional<sWords> Describe(eCommonTipType eType, int32_t nID, int32_t nNum);
    void Tell(eCommonTipType eType, const sWords& words);
    void TellBlueprint(const sMaterielConfig& config);
    engine::Object* Make(eCommonTipType eType, const char* szParent);
    void Push(engine::Object& note);
    void Play();
    void OnPlayEnd();

    std::deque<engine::Ref<engine::Object>> m_listTips; // the first one plays
};
const CWndMaker<CUI_Game_CommonTips> s_maker(CUIDefine::UI_Game_CommonTips, "UI_Game_CommonTips");

// None for what no table knows.
std::optional<sWords> CUI_Game_CommonTips::Describe(eCommonTipType eType, int32_t nID, int32_t nNum)
{
    switch (eType) {
    case eCommonTipType::Event:
        if (const sEventConfig* pEvent = Table<CEventConfigLoader>().GetConfig(nID))
            return sWords{pEvent->szStringRecord};
        break;
    case eCommonTipType::EventArea:
        if (const sEventAreaConfig* pArea = Table<CEventAreaConfigLoader>().GetConfig(nID))
            return sWords{pArea->szStringTitle};
        break;
    case eCommonTipType::Materiel:
        if (const sMaterielConfig* pMateriel = Table<CMaterielConfigLoader>().GetConfig(nID))
            return sWords{fmt::format("{} x{}", pMateriel->szStringName, nNum), pMateriel->szIcon};
        break;
    case eCommonTipType::TaskAccept:
    case eCommonTipType::TaskFinish:
        if (const sTaskConfig* pTask = Table<CTaskConfigLoader>().GetConfig(nID))
            return sWords{pTask->szStringTitle, {}, pTask->nStringTitle};
        break;
    case eCommonTipType::Achieve: {
        const auto* pPart = Played::DirectorPart<CAchievePart>();
        if (const CAchieveNode* pAchieve = pPart ? pPart->GetAchieve(nID) : nullptr)
            return sWords{pAchieve->GetConfig().szStringName, pAchieve->GetAchieveLevelIcon()};
        break;
    }
    default: break; // those are about more than words
    }
    return {};
}

void CUI_Game_CommonTips::PlayTips(eCommonTipType eType, int32_t nID, int32_t nNum)
{
    if (eType == eCommonTipType::LearnBlueprint) {
        if (const sMaterielConfig* pConfig = Table<CMaterielConfigLoader>().GetConfig(nID))
            TellBlueprint(*pConfig);
    } else if (const std::optional<sWords> words = Describe(eType, nID, nNum)) {
        Tell(eType, *words);
    }
}

void CUI_Game_CommonTips::PlayTips_TakeBackMateriel(const std::map<int32_t, int32_t>& dicMateriel)
{
    constexpr int32_t COMMA = 5342;
    std::string szText;
    bool bBeginsLine = true; // two on each, so that it ends above whoever comes home
    for (const auto& [nID, nNum] : dicMateriel) {
        if (const sMaterielConfig* pMateriel = Table<CMaterielConfigLoader>().GetConfig(nID))
            szText += fmt::format("{}{} x{}", std::exchange(bBeginsLine, !bBeginsLine) ? "\n" : TextOf(COMMA),
                                  pMateriel->szStringName, nNum);
    }
    szText.erase(0, 1);
    Tell(eCommonTipType::TakeBackMateriel, {szText});
}

// Some tasks go on as another one of the same title.
static bool IsOn(int32_t nTaskTitle)
{
    const auto* pTasks = Played::DirectorPart<CTaskPart>();
    if (!pTasks)
        return false;
    return std::ranges::any_of(pTasks->GetAcceptTaskList(), [&](int32_t nID) {
        const CTask* pTask = pTasks->GetTask(nID);
        return pTask && pTask->GetConfig().nStringTitle == nTaskTitle;
    });
}

void CUI_Game_CommonTips::Tell(eCommonTipType eType, const sWords& words)
{
    const float fMostWidth = eType == eCommonTipType::TakeBackMateriel ? 480 : 250;
    engine::Object* pNote = Make(eType, "Panel_Root");
    if (!pNote)
        return;
    auto& text = *pNote->Find("Lb_Text")->Get<engine::Text>();
    text.SetText(words.szText);
    text.WrapAt(fMostWidth);
    if (!words.szIcon.empty())
        pNote->Find("Img_Icon")->Get<engine::Image>()->SetSprite(CAssetMgr::Load<engine::Sprite>(words.szIcon));
    const auto leaveOutWhatIsOver = [this, nTitle = words.nTaskTitle] {
        if (!IsOn(nTitle))
            OnPlayEnd();
    };
    if (eType == eCommonTipType::TaskAccept)
        pNote->NeedBelow<CUICommontips_Base>()->SetStartCallback({*this, leaveOutWhatIsOver});
    Push(*pNote);
}

void CUI_Game_CommonTips::TellBlueprint(const sMaterielConfig& config)
{
    engine::Object* pNote = Make(eCommonTipType::LearnBlueprint, "Panel_CenterRoot");
    if (!pNote)
        return;
    pNote->Find("Img_Icon")->Get<engine::Image>()->SetSprite(CAssetMgr::Load<engine::Sprite>(config.szIcon));
    pNote->Find("Lb_Name")->Get<engine::Text>()->SetText(config.szStringName);
    pNote->Find("Lb_Desc")->Get<engine::Text>()->SetText(config.szStringDesc);
    // When it is seen: what was found with the drawing counts, too.
    auto* pCondition = pNote->Find("Panel_Condition")->Get<CUIConditionGroup>();
    pNote->NeedBelow<CUICommontips_Base>()->SetStartCallback(
        {*pCondition, [pCondition, &config] { pCondition->RefreshLines(config.nCreateCondition); }});
    for (const char* szButton : {"Bt_Close", "Img_Mask"})
        OnButtonClick(pNote->Find(szButton)->Get<engine::Button>(), {*this, &CUI_Game_CommonTips::OnPlayEnd});
    Push(*pNote);
}

engine::Object* CUI_Game_CommonTips::Make(eCommonTipType eType, const char* szParent)
{
    engine::Object* pNote = m_pRootNode ? CAssetMgr::Load<engine::Object>(TEMPLATES[size_t(eType)]) : nullptr;
    if (pNote) {
        pNote->SetActive(false);
        pNote->SetParent(GetNode(szParent));
    }
    return pNote;
}

void CUI_Game_CommonTips::Push(engine::Object& note)
{
    const CUIBase* pControls = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Input);
    auto& base = *note.NeedBelow<CUICommontips_Base>();
    if (const engine::Object* pMap = pControls ? pControls->GetNode("Point_SmallMap") : nullptr)
        base.SetEndPos(pMap->Position());
    base.SetEndCallback({*this, &CUI_Game_CommonTips::OnPlayEnd});
    m_listTips.emplace_back(note);
    if (m_listTips.size() == 1)
        Play();
}

// What was learned stays until the player, who sees it, closes it, by the Escape key as well.
void CUI_Game_CommonTips::Play()
{
    engine::Object* pNote = m_listTips.empty() ? nullptr : m_listTips.front().Get();
    const bool bIsClosed = pNote && pNote->Parent() == GetNode("Panel_CenterRoot");
    m_onEscapeCallback = nullptr;
    if (bIsClosed)
        ClickOnEscape({*this, &CUI_Game_CommonTips::OnPlayEnd});
    TakeEscape(bIsClosed && IsVisable());
    if (!pNote)
        return;
    engine::RebuildLayout(*pNote);
    pNote->SetActive(true);
}

void CUI_Game_CommonTips::OnPlayEnd()
{
    m_listTips.front()->Destroy();
    m_listTips.pop_front();
    Play();
}

} // namespace
