#include "core/ui/ui_mgr.h"
#include "develop/drive.h"
#include "engine/app/dump.h"
#include "engine/app/frame.h"
#include "engine/app/input.h"
#include "engine/app/script.h"
#include "engine/app/time.h"
#include "engine/draw/screen.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointers.h"
#include "entity/operate_point.h"
#include "entity/played.h"
#include "sceneobj/go_out_root.h"

#include <random>

// How ./drive presses more than it has to. The story goes its way all the same; "outcome" tells.
//
//   insist TIMES           who has used something goes on pressing E, so many times a second, until she does something else. 0: no more
//   fidget TIMES SEED      on the way and in fights any key goes down, by chance, so many times a second: E, Q, R, B, M, T, a number,
//                          Escape. Only ways out are left alone. 0: no more
namespace {

using engine::input::Key;

class CPresses : public engine::Tracked {
public:
    CPresses()
    {
        engine::Frame().tweens.Add(*this, [this] { OnFrame(); });
    }

    // With a seed, any key.
    void Begin(float fTimes, std::optional<uint32_t> nSeed)
    {
        m_fTimes = fTimes;
        m_bFidgets = nSeed.has_value();
        m_random.seed(nSeed.value_or(0));
    }
    bool IsOn() const { return m_fTimes > 0; }
    bool Fidgets() const { return m_bFidgets; }
    void PressOn(bool bOn) { m_bUses = bOn; }

private:
    void OnFrame()
    {
        if (!IsOn())
            return;
        const bool bWalks = engine::input::Steering() != glm::vec2(0);
        WatchButton();
        const bool bDoesElse =
            bWalks || engine::input::WentDown(Key::Escape) || engine::Pointers::Get().DownCount() > 0;
        m_bUses = m_bUses && !bDoesElse;
        m_fDue += engine::time::Delta() * m_fTimes;
        if (m_fDue < 1)
            return;
        m_fDue = std::min(m_fDue - 1, 1.0f);
        if (m_bFidgets && (bWalks || drive::IsHunted()))
            Fidget();
        else if (!m_bFidgets && m_bUses)
            engine::input::Push(engine::input::KeyInput{Key::E});
    }
    void WatchButton()
    {
        engine::Object* pButton = engine::FindShown("UI_Game_Input/Bt_Operation");
        if (!pButton || m_pButton == pButton)
            return;
        m_pButton = pButton;
        pButton->Get<engine::Button>()->clicked.Add(*this, [this] { PressOn(true); });
    }
    void Fidget()
    {
        static constexpr Key KEYS[] = {Key::E, Key::Q,   Key::R,   Key::B,     Key::M,
                                       Key::T, Key::One, Key::Two, Key::Three, Key::Escape};
        const Key eKey = KEYS[m_random() % std::size(KEYS)];
        if (eKey != Key::E || !IsAtWayOut())
            engine::input::Push(engine::input::KeyInput{eKey});
    }
    static bool IsAtWayOut()
    {
        return std::ranges::any_of(CPointViewMgr::Instance().GetList(), [](const COperatePointView* pSign) {
            return pSign->GetObject().GetAbove<CGoOutRoot_Scene>() &&
                   pSign->IsInActiveDistance(Played::Character()->GetPlayerPos());
        });
    }

    float m_fTimes = 0;
    float m_fDue = 0;
    bool m_bFidgets = false;
    bool m_bUses = false; // and has done nothing else since
    engine::Ref<engine::Object> m_pButton;
    std::mt19937 m_random;
};

CPresses& Presses()
{
    static CPresses presses;
    return presses;
}

void Insist(std::istream& rest)
{
    float fTimes = 0;
    rest >> fTimes;
    Presses().Begin(fTimes, {});
}

void Fidget(std::istream& rest)
{
    float fTimes = 0;
    uint32_t nSeed = 0;
    rest >> fTimes >> nSeed;
    Presses().Begin(fTimes, nSeed);
}

const engine::Script::Words s_words{{"insist", Insist}, {"fidget", Fidget}};

} // namespace

void drive::PressOn(bool bOn)
{
    Presses().PressOn(bOn);
}

bool drive::Fidgets()
{
    return Presses().IsOn() && Presses().Fidgets();
}

// Whether something lies over the middle of the game's picture.
static bool IsGameHidden(const CUIBase& controls)
{
    const auto listHit = engine::HitTest(engine::Screen::Size() / 2.0f);
    return !listHit.empty() && !listHit.front()->IsBelow(*controls.GetRootNode());
}

void drive::GetFree(bool bOnTheWay)
{
    constexpr float TIME = 0.3f;
    const CUIMgr& windows = CUIMgr::GetInstance();
    const auto isCovered = [&] { // a film, by the question whether to leave
        return windows.IsVisable(CUIDefine::UI_Common_TipsWnd) ||
               (windows.IsVisable(CUIDefine::UI_Game_Input) && IsGameHidden(*windows.GetWnd(CUIDefine::UI_Game_Input)));
    };
    for (int i = 0; i < 200 && Presses().IsOn() && isCovered(); ++i) {
        const bool bIsSpokenTo = windows.IsVisable(CUIDefine::UI_Common_Dialog);
        if (bIsSpokenTo && bOnTheWay && !Fidgets())
            return;
        if (HearOn(0))
            continue;
        engine::input::Push(engine::input::KeyInput{Key::Escape});
        Wait(TIME);
    }
}
