#include "core/files/asset_mgr.h"
#include "core/ui/ui_mgr.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "parts/window_data.h"
#include "sceneobj/scene_windows.h"

// What one finds and reads.
namespace {

class CUI_Game_Paper : public CUIWindow<sPaperData, CUIBase_SecondWnd> {
    bool OnShowPre(const sPaperData& data) override
    {
        GetNode<engine::Text>("Lb_Content")->SetText(data.szContent);
        return true;
    }
};
const CWndMaker<CUI_Game_Paper> s_paper("UI_Game_Paper");

class CUI_Game_Photo : public CUIWindow<sPhotoData, CUIBase_SecondWnd> {
    bool OnShowPre(const sPhotoData& data) override
    {
        GetNode<engine::Text>("Lb_Name")->SetText(data.szTitle);
        GetNode<engine::Image>("Img_Photo")->SetSprite(CAssetMgr::Load<engine::Sprite>(data.szResName));
        return true;
    }
};
const CWndMaker<CUI_Game_Photo> s_photo("UI_Game_Photo");

struct CUI_Game_WantedNeil : CUIBase_FullScreenWnd {};
const CWndMaker<CUI_Game_WantedNeil> s_wanted(CUIDefine::UI_Game_WantedNeil, "UI_Game_WantedNeil");

} // namespace
