#include "core/ui/ui_mgr.h"
#include "data/bodeng_config.h"
#include "data/table.h"
#include "entity/played.h"
#include "script/dialog.h"
#include "ui/dialog/talk_option.h"

namespace {

// What the friend at home has to say. Each topic is talked about once; when there is only one, he begins by himself.
class CUI_Game_TalkBoDeng : public CUIBase_SecondWnd {
    bool OnShowPre() override
    {
        const CDirector* pDirector = Played::Director();
        if (!pDirector)
            return false;
        const std::vector<int32_t> listTopic = pDirector->GetTalkBoDengList();
        if (listTopic.size() == 1 && Begin(listTopic.front()))
            return false;
        std::vector<CUITalkOptionGroup::sOptionNode> listOption;
        for (const int32_t nID : listTopic) {
            if (const sBoDengConfig* pTopic = Table<CBoDengConfigLoader>().GetConfig(nID))
                listOption.push_back(
                    {pTopic->szStringTitle, {*this, &CUI_Game_TalkBoDeng::OnClickChooseCallback}, nID});
        }
        ShowMeeting(*this, "portrait_pell.png", listOption);
        return true;
    }
    void OnClickChooseCallback(int32_t nID)
    {
        if (Begin(nID))
            Hide();
    }
    static bool Begin(int32_t nID)
    {
        const sBoDengConfig* pTopic = Table<CBoDengConfigLoader>().GetConfig(nID);
        if (!pTopic || !ShowWnd(sDialogData{.nHeadID = pTopic->nDialogID, .bFadeIn = false}))
            return false;
        Played::Director()->RemoveTalkBoDeng(nID);
        return true;
    }
};
const CWndMaker<CUI_Game_TalkBoDeng> s_maker(CUIDefine::UI_Game_TalkBoDeng, "UI_Game_TalkBoDeng");

} // namespace
