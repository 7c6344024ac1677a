#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "engine/object/register.h"
#include "engine/ui/text.h"
#include "entity/played.h"
#include "parts/clock_part.h"

// Day and hour of the world. It moves by half an hour.
class CUIClock : public engine::Component {
public:
    void OnStart() override
    {
        CClockPart* pClock = Played::DirectorPart<CClockPart>();
        if (!pClock)
            return;
        pClock->EachHalfHour(*this, &CUIClock::OnClockGap);
        On<eMSG::Game_GameTime_Change>(*this, &CUIClock::UpdateView);
        CLanguageMgr::Instance().OnLanguageChange.Add(*this, [this](eSystemLanguage) { UpdateView(); });
        UpdateView();
    }

private:
    void OnClockGap(int32_t) { UpdateView(); }
    void UpdateView()
    {
        constexpr int32_t FORMAT = 5003;
        if (const CClockPart* pClock = Played::DirectorPart<CClockPart>())
            GetObject().Find("Lb_Time")->Get<engine::Text>()->SetText(pClock->GetTime().In(FORMAT));
    }
};
static const engine::Registered<CUIClock> s_clock;
