#include "combat/hunted.h"
#include "core/audio/audio_util.h"
#include "core/event/listen.h"
#include "core/files/asset_mgr.h"
#include "core/ui/keeps_clear.h"
#include "core/ui/tips_system.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "data/achieve_config.h"
#include "data/event_config.h"
#include "data/materiel_config.h"
#include "data/table.h"
#include "data/task_config.h"
#include "engine/app/time.h"
#include "engine/draw/screen.h"
#include "engine/object/register.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/achieve_part.h"
#include "parts/pack_part.h"
#include "script/plot.h"
#include "ui/game/gives_way.h"
#include "ui/item/condition_list.h"

#include <deque>

// A note of the game screen. Its template says how it sounds, how it comes and goes, and when it calls "PlayEnd"; all of that
// begins when the player can see it.
class CUICommontips_Base : public engine::Component {
public:
    // Where its picture flies before it ends, if its template says that it does.
    void SetEndPos(glm::vec2 v2EndPos) { m_v2EndPos = v2EndPos; }
    void SetEndCallback(engine::Callback<void()> onPlayEnd) { m_onPlayEnd = std::move(onPlayEnd); }

    void OnStart() override
    {
        constexpr float FLIES_AFTER = 4, FLY_SECONDS = 0.5f, FLOWN_SCALE = 0.3f;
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
    engine::Callback<void()> m_onPlayEnd;
};
void Register(engine::ClassOf<CUICommontips_Base>& c)
{
    c.Field("sound", &CUICommontips_Base::m_szSound);
    c.Field("flying", &CUICommontips_Base::m_pFlying);
    c.Operation("PlayEnd", &CUICommontips_Base::PlayEnd);
}
static const engine::Registered<CUICommontips_Base> s_base;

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

struct sTips {
    eCommonTipType eType;
    int32_t nID = 0;
    std::string szText;
    std::string szIcon; // if the template's isn't the right one
    double fSince = engine::time::Now();
};

// Tells the player what was found, learned, reached and taken on, one thing after the other, and sooner when more is waiting.
// While a window lies over the game it waits, and what that has covered too soon is told anew.
class CUI_Game_CommonTips : public CUIBase, public ICommonTips, public ITakenHomeTips {
public:
    void PlayTips(eCommonTipType eType, int32_t nID, int32_t nNum) override
    {
        if (std::optional<sTips> tips = Describe(eType, nID, nNum))
            Push(std::move(*tips));
    }
    void PlayTips_TakeBackMateriel(const std::map<int32_t, int32_t>& dicMateriel) override;
    void GiveWay() override { Withdraw(); }

private:
    void OnFreeWidget() override
    {
        m_listTips.clear();
        m_look.End();
    }
    static std::optional<sTips> Describe(eCommonTipType eType, int32_t nID, int32_t nNum);
    void Push(sTips tips);
    std::deque<sTips>::iterator FindPlace(eCommonTipType eType);
    static bool IsStateTold();
    void Look();
    // The first one waits until the player closes it.
    bool IsAsking() const { return m_listTips.front().eType == eCommonTipType::LearnBlueprint; }
    bool MayPlay() const;
    static bool IsOld(const sTips& tips);
    void Play();
    void StepAside();
    void Withdraw();
    void ShowBlueprint(engine::Object& pop, const sMaterielConfig& config);
    void OnPlayEnd();

    std::deque<sTips> m_listTips; // the first one plays
    engine::Ref<engine::Object> m_pPlaying;
    engine::Token m_look; // while there is something to tell
    int m_nLooks = 0;     // at which this one was to be seen
};
const CWndMaker<CUI_Game_CommonTips> s_maker(CUIDefine::UI_Game_CommonTips, "UI_Game_CommonTips");

// None for what no table knows.
std::optional<sTips> CUI_Game_CommonTips::Describe(eCommonTipType eType, int32_t nID, int32_t nNum)
{
    sTips tips{eType, nID, {}, {}};
    switch (eType) {
    case eCommonTipType::Event:
        if (const sEventConfig* pEvent = Table<CEventConfigLoader>().GetConfig(nID)) {
            tips.szText = pEvent->szStringRecord;
            return tips;
        }
        break;
    case eCommonTipType::EventArea:
        // The others have a list, which comes up now.
        if (const sEventAreaConfig* pArea = Table<CEventAreaConfigLoader>().GetConfig(nID);
            pArea && pArea->eType == sEventAreaConfig::eAreaType::Resident) {
            tips.szText = pArea->szStringTitle;
            return tips;
        }
        break;
    case eCommonTipType::Materiel:
    case eCommonTipType::LearnBlueprint:
        if (const sMaterielConfig* pMateriel = Table<CMaterielConfigLoader>().GetConfig(nID)) {
            tips.szText = fmt::format("{} x{}", pMateriel->szStringName, nNum);
            tips.szIcon = pMateriel->szIcon;
            return tips;
        }
        break;
    case eCommonTipType::TaskAccept:
    case eCommonTipType::TaskFinish:
        if (const sTaskConfig* pTask = Table<CTaskConfigLoader>().GetConfig(nID)) {
            tips.szText = pTask->szStringTitle;
            return tips;
        }
        break;
    case eCommonTipType::Achieve: {
        const auto* pPart = Played::DirectorPart<CAchievePart>();
        if (const CAchieveNode* pAchieve = pPart ? pPart->GetAchieve(nID) : nullptr) {
            const auto& listLevel = pAchieve->GetConfig().listAchieveNode;
            const auto level =
                std::ranges::find(listLevel, pAchieve->GetAchieveLevel(), &sAchieveConfig::sNode::eTargetLevel);
            tips.szText = pAchieve->GetConfig().szStringName;
            if (level != listLevel.end())
                tips.szText += fmt::format("  {}", level->nTargetCount);
            tips.szIcon = pAchieve->GetAchieveLevelIcon();
            return tips;
        }
        break;
    }
    case eCommonTipType::TakeBackMateriel: break; // that one is about many things
    }
    return {};
}

void CUI_Game_CommonTips::PlayTips_TakeBackMateriel(const std::map<int32_t, int32_t>& dicMateriel)
{
    sTips tips{eCommonTipType::TakeBackMateriel, 0, {}, {}};
    bool bBeginsLine = true; // two on each, so that it ends above whoever comes home
    for (const auto& [nID, nNum] : dicMateriel) {
        if (const sMaterielConfig* pMateriel = Table<CMaterielConfigLoader>().GetConfig(nID))
            tips.szText += fmt::format("{}{} x{}", std::exchange(bBeginsLine, !bBeginsLine) ? "\n" : ",  ",
                                       pMateriel->szStringName, nNum);
    }
    tips.szText.erase(0, 1);
    Push(std::move(tips));
}

// What was found is in the bag already: tasks are told first.
std::deque<sTips>::iterator CUI_Game_CommonTips::FindPlace(eCommonTipType eType)
{
    const bool bIsTask = eType == eCommonTipType::TaskAccept || eType == eCommonTipType::TaskFinish;
    if (!bIsTask || m_listTips.empty())
        return m_listTips.end();
    return std::ranges::find(m_listTips.begin() + 1, m_listTips.end(), eCommonTipType::Materiel, &sTips::eType);
}

void CUI_Game_CommonTips::Push(sTips tips)
{
    // What somebody gives may be told once more because it is important.
    const auto isSame = [&](const sTips& one) { return one.eType == tips.eType && one.szText == tips.szText; };
    if (!m_pRootNode || std::ranges::any_of(m_listTips, isSame))
        return;
    constexpr float LOOK_SECONDS = 0.1f;
    m_listTips.insert(FindPlace(tips.eType), std::move(tips));
    if (m_listTips.size() > 1)
        return;
    m_look = Every(LOOK_SECONDS, *this, &CUI_Game_CommonTips::Look);
    Look();
}

static engine::Object* FindAmongControls(const char* szName)
{
    const CUIBase* pControls = CUIMgr::GetInstance().GetWnd(CUIDefine::UI_Game_Input);
    return pControls ? pControls->GetNode(szName) : nullptr;
}

// A new state of the player has the same place.
bool CUI_Game_CommonTips::IsStateTold()
{
    const engine::Object* pState = FindAmongControls("Panel_NewBuffTips");
    return pState && pState->IsActiveInTree();
}

void CUI_Game_CommonTips::Look()
{
    if (!m_pRootNode->IsActiveInTree())
        return;
    const engine::Object* pCover = CUIMgr::GetInstance().GetCover();
    const bool bCovered = pCover && !pCover->IsBelow(*m_pRootNode);
    if (!m_pPlaying) {
        if (!bCovered && MayPlay())
            Play();
        return;
    }
    constexpr int READ = 12, ENOUGH = 30; // tenths of a second
    ++m_nLooks;
    if (!IsAsking())
        StepAside();
    if (bCovered)
        m_nLooks > READ ? OnPlayEnd() : Withdraw();
    else if (m_nLooks > ENOUGH && m_listTips.size() > 1 && !IsAsking())
        OnPlayEnd();
}

// What waits for the player's answer waits for the end of a scene first, and all waits for the end of a fight.
bool CUI_Game_CommonTips::MayPlay() const
{
    return !IsStateTold() && !IsPlayerHunted() && !(IsAsking() && CPlotCommandMgr::IsPlaying());
}

// It is told anew.
void CUI_Game_CommonTips::Withdraw()
{
    if (m_pPlaying)
        m_pPlaying->Destroy();
    m_pPlaying = nullptr;
    TakeEscape(false);
}

// It would seem that one has just got it.
bool CUI_Game_CommonTips::IsOld(const sTips& tips)
{
    constexpr double SECONDS = 15;
    return engine::time::Now() - tips.fSince > SECONDS ||
           GetDirectorPack()->GetOwnedNum(ePackType::BagAndWarehouse, tips.nID) == 0;
}

void CUI_Game_CommonTips::Play()
{
    const sTips& tips = m_listTips.front();
    if (tips.eType == eCommonTipType::Materiel && IsOld(tips))
        return OnPlayEnd();
    const bool bIsBlueprint = tips.eType == eCommonTipType::LearnBlueprint;
    m_pPlaying = CAssetMgr::Load<engine::Object>(TEMPLATES[size_t(tips.eType)]);
    if (!m_pPlaying)
        return OnPlayEnd();
    m_pPlaying->SetParent(GetNode(bIsBlueprint ? "Panel_CenterRoot" : "Panel_Root"));
    auto* pBase = m_pPlaying->NeedBelow<CUICommontips_Base>();
    if (const engine::Object* pMap = FindAmongControls("Point_SmallMap"))
        pBase->SetEndPos(pMap->Position());
    pBase->SetEndCallback({*this, &CUI_Game_CommonTips::OnPlayEnd});
    if (bIsBlueprint)
        return ShowBlueprint(*m_pPlaying, *Table<CMaterielConfigLoader>().GetConfig(tips.nID));
    constexpr float BESIDE = 1084; // the lists at both sides, and the picture
    const float fMostWidth = tips.eType == eCommonTipType::TakeBackMateriel
                                 ? 480
                                 : std::min(m_pRootNode->GetRect()->Width() - BESIDE, 330.0f);
    auto& text = *m_pPlaying->Find("Lb_Text")->Get<engine::Text>();
    text.SetText(tips.szText);
    text.GetObject().GetRect()->SetWidth(fMostWidth);
    text.GetObject().GetOrAdd<engine::LayoutElement>().SetPreferredSize({std::ceil(text.Laid().Size().x), -1});
    if (!tips.szIcon.empty())
        m_pPlaying->Find("Img_Icon")->Get<engine::Image>()->SetSprite(CAssetMgr::Load<engine::Sprite>(tips.szIcon));
}

// A hint may hang there, or a list; at first also somebody to talk to. Later it doesn't run from those whom one walks past.
void CUI_Game_CommonTips::StepAside()
{
    constexpr int FIRST = 3; // looks
    auto& seen = *m_pPlaying->NeedBelow<CUIKeepsClear>();
    seen.SetEnabled(false); // it isn't in its own way
    const glm::vec2 v2Aside = CUIKeepsClear::WayAside(
        BoxOnScreen(seen.GetObject()), m_nLooks <= FIRST ? ThingsOnScreen() : std::vector<engine::Box>());
    seen.SetEnabled(true);
    m_pPlaying->SetPosition(m_pPlaying->Position() + v2Aside / engine::Canvas::ScaleFor(engine::Screen::Size()));
}

// It stays until the player closes it, by the Escape key as well.
void CUI_Game_CommonTips::ShowBlueprint(engine::Object& pop, const sMaterielConfig& config)
{
    pop.Find("Img_Icon")->Get<engine::Image>()->SetSprite(CAssetMgr::Load<engine::Sprite>(config.szIcon));
    pop.Find("Lb_Name")->Get<engine::Text>()->SetText(config.szStringName);
    pop.Find("Lb_Desc")->Get<engine::Text>()->SetText(config.szStringDesc);
    pop.Find("Panel_Condition")->Get<CUIConditionGroup>()->RefreshLines(config.nCreateCondition);
    m_onEscapeCallback = {pop, [pBase = engine::Ref(pop.Get<CUICommontips_Base>())] { pBase->PlayEnd(); }};
    for (const char* szButton : {"Bt_Close", "Img_Mask"})
        OnButtonClick(pop.Find(szButton)->Get<engine::Button>(), m_onEscapeCallback);
    TakeEscape(true);
}

void CUI_Game_CommonTips::OnPlayEnd()
{
    Withdraw();
    m_nLooks = 0;
    m_listTips.pop_front();
    m_listTips.empty() ? m_look.End() : Look();
}

} // namespace
