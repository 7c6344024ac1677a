#include "core/client_global.h"
#include "core/layout.h"
#include "core/language_mgr.h"
#include "core/ui_stage.h"
#include "engine/object/register.h"
#include "engine/app/frame.h"
#include "engine/object/world.h"
#include "ui/common/board.h"
#include "ui/common/flow_information.h"
#include "ui/common/net_block.h"
namespace {
using D = CUIDefine;
class CTry : public engine::Component {
public:
    void OnStart() override {
        CLanguageMgr::Instance().Create();
        if (getenv("TRY_LANG")) CLanguageMgr::Instance().ChangeLanguage(eSystemLanguage(atoi(getenv("TRY_LANG"))));
        CClientGlobal::Instance();
        CallLater("Go", 0.2f);
    }
    void Go() {
        const std::string what = getenv("TRY");
        auto& mgr = CUIMgr::GetInstance();
        auto& tips = CClientGlobal::Instance()->GetTipsSystem();
        auto text = [](int id) { return CLanguageMgr::Instance().GetString(id); };
        if (what == "tips") { for (int i = 0; i < 3; ++i) tips.ShowFlowTips(eTipsFlowLocate::Window, eTipsUrgentType(i), text(i == 1 ? 5116 : 1083 + i)); }
        if (what == "ask") tips.ShowWndTips(eTipsUrgentType::Warning, text(5115), text(5116), {*this, [] {}}, {*this, [] {}});
        if (what == "say") tips.ShowWndTips(eTipsUrgentType::Normal, text(5190), text(5204));
        if (what == "error") tips.ShowWndTips(eTipsUrgentType::Error, text(5190), text(26) + text(5116) + text(109) + text(110) + text(5187), {}, {}, eTipsAnchor::MiddleLeft);
        if (what == "board") mgr.ShowWnd(D::UI_Common_Board, CUI_Common_Board::sShowData{text(5116) + "<R><R><CR>" + text(5187) + "<CEND><R>" + text(5181) + "<R>" + text(109) + "<R><R>" + text(5116) + "<R><R><CB>" + text(5187) + "<CEND><R>" + text(5181) + "<R>" + text(109)+ "<R><R><CB>" + text(5187) + "<CEND><R>" + text(5181) + "<R>" + text(109)});
        if (what == "bind") mgr.ShowWnd(D::UI_Common_BindAccountType);
        if (what == "advice") mgr.ShowWnd(D::UI_Common_Advice);
        if (what == "loading") mgr.ShowWnd(D::UI_Common_Loading, sLoadingData{});
        if (what == "intro") mgr.ShowWnd(D::UI_Common_TextIntro, sTextIntroData{1, 5, 1, text(5248), true});
        if (what == "bars") mgr.GetWnd<ICinematicBars>(D::UI_Common_Cinematic)->FadeIn(false);
        if (what == "net") { auto* p = mgr.GetWnd<CUI_Common_NetBlock>(D::UI_Common_NetBlock); p->AddLock(); p->SetText(text(5179)); }
        if (what == "flow") mgr.ShowWnd(D::UI_Common_FlowInformation, sFlowInformationData{text(5246), text(5116), engine::Object::FindRoot("LayoutMgr")->Find("Node"), sFlowInformationData::Left});
    }
    friend void Register(engine::ClassOf<CTry>& c) { c.Operation("Go", &CTry::Go); }
};
const engine::Registered<CTry> s_try;
struct Start : engine::Tracked { Start() { if (getenv("TRY")) token = engine::Frame().input.Add(*this, [this] { token.End(); engine::World::Get().LoadScene("TryScene"); }); } engine::Token token; } s_start;
}
