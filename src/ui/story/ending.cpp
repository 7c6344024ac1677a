#include "core/client_global.h"
#include "core/files/asset_mgr.h"
#include "core/text/language_mgr.h"
#include "core/ui/ui_mgr.h"
#include "core/ui/ui_stage.h"
#include "engine/audio/audio_source.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/text.h"
#include "entity/game_world_system.h"
#include "entity/played.h"
#include "parts/task_part.h"
#include "persistence/save_part.h"
#include "plots/endings.h"
#include "script/plot.h"
#include "ui/common/net_block.h"

namespace {

// Asks at the transmitter whether the story is to end. The world is saved as it is, so that one can come back to it.
class CUI_Game_End : public CUIBase_SecondWnd {
    static constexpr int32_t LAST_PLOT = 9920; // it opens the final window

    bool OnLoadWidget() override
    {
        OnClick("Bt_Yes", &CUI_Game_End::OnClickYes);
        OnClick("Bt_No", &CUI_Game_End::OnClickNo);
        return true;
    }
    void OnClickYes()
    {
        auto* pSave = Played::DirectorPart<CSavePart>();
        if (!pSave)
            return;
        Block()->AddLock();
        pSave->SaveClient({*this, &CUI_Game_End::OnSaved});
    }
    void OnClickNo() { Hide(); }
    // A failure was told already. Who has died meanwhile doesn't speak.
    void OnSaved(bool)
    {
        if (IsVisable())
            CPlotCommandMgr::Play(LAST_PLOT);
        Hide();
        Block()->SubLock();
    }
    static CUI_Game_Block* Block() { return CUIMgr::GetInstance().GetWnd<CUI_Game_Block>(CUIDefine::UI_Game_Block); }
};
const CWndMaker<CUI_Game_End> s_end(CUIDefine::UI_Game_End, "UI_Game_End");

struct sEnding {
    int32_t nTitleID;
    int32_t nTextID;
    int32_t nAgainID; // what is left to be done
    const char* szPicture;
    const char* szMusic;
};
// By eEnding.
constexpr sEnding ENDINGS[] = {
    {89015, 89000, 5230, "Voice", "music_end_voice.mp3"},
    {89020, 89005, 5230, "Names", "music_end_names.mp3"},
    {89025, 89010, 5305, "Arriving", "music_end_arriving.mp3"},
};

// The last picture, and what came of it all. It leads back to the main menu, and outlives the world for that.
class CUI_Game_Final : public CUIBase {
public:
    CUI_Game_Final() { m_bIgnoreEscape = true; }

private:
    static constexpr int32_t ROLL_CALL = 1110; // it brings the four of the bridge home

    bool OnShowPre() override
    {
        if (!Played::Director())
            return false;
        const sEnding& ending = ENDINGS[size_t(GetEnding())];
        for (const sEnding& one : ENDINGS)
            GetNode(one.szPicture)->SetActive(&one == &ending);
        GetNode("Squad")->SetActive(Played::DirectorPart<CTaskPart>()->IsFinishTask(ROLL_CALL));
        GetNode<engine::Text>("Lb_Text_1")->SetText(TextOf(ending.nTitleID));
        GetNode<engine::Text>("Lb_Text_2")->SetText(TextOf(ending.nTextID));
        GetNode<engine::Text>("Lb_Again")->SetText(TextOf(ending.nAgainID));
        // Out of the dark, each time
        m_pRootNode->Get<engine::CanvasGroup>()->SetAlpha(1);
        m_pRootNode->Get<engine::Tween>()->Play();
        return true;
    }
    // It begins on the hum that the last film ends with.
    void OnShowEnd() override
    {
        auto* pMusic = GetNode<engine::AudioSource>("Music");
        pMusic->SetClip(CAssetMgr::Load<engine::Sound>(ENDINGS[size_t(GetEnding())].szMusic));
        pMusic->Play();
    }
    void OnClickClose() override { ShowWnd(sLoadingData{{*this, &CUI_Game_Final::OnExLoading}}); }
    void OnExLoading()
    {
        CClientGlobal::Instance()->GetGameWorldSystem()->ShutDownCurGameWorld();
        Hide();
    }
};
const CWndMaker<CUI_Game_Final> s_final(CUIDefine::UI_Common_Final, "UI_Game_Final");

} // namespace
