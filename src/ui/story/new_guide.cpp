#include "ui/story/new_guide.h"

#include "core/files/asset_mgr.h"
#include "core/ui/ui_mgr.h"
#include "engine/anim/animator.h"
#include "engine/object/rect.h"
#include "engine/tween/tween.h"

// Hints in moving pictures. The pictures are a template of their own, made anew whenever the window opens.
namespace {

class CUI_Game_NewGuide : public CUIBase_SecondWnd {
protected:
    explicit CUI_Game_NewGuide(std::string szPicture) : m_szPicture(std::move(szPicture)) {}

    bool OnShowPre() override
    {
        engine::Object* pPanel = GetNode("Widget_OpenEffect");
        pPanel->SetLocalScale({1, 1});
        m_pPrefab = CAssetMgr::Load<engine::Object>(m_szPicture);
        if (m_pPrefab)
            m_pPrefab->SetParent(pPanel);
        return true;
    }
    void OnHideEnd() override { DropPicture(); }
    void OnFreeWidget() override { DropPicture(); }

    engine::Ref<engine::Object> m_pPrefab;

private:
    void DropPicture()
    {
        if (m_pPrefab)
            m_pPrefab->Destroy();
        m_pPrefab = nullptr;
    }

    const std::string m_szPicture;
};

// These shrink before they are gone, by the tween of their panel.
class CUI_Game_NewGuide_Closing : public CUI_Game_NewGuide {
protected:
    using CUI_Game_NewGuide::CUI_Game_NewGuide;

    bool OnLoadWidget() override
    {
        Closing().done.Add(*this, &CUI_Game_NewGuide_Closing::Hide);
        return true;
    }
    void OnClickClose() override { Closing().Play(); }

private:
    engine::Tween& Closing() const { return *GetNode("Widget_OpenEffect")->Get<engine::Tween>(); }
};

struct CUI_Game_NewGuide_Move : CUI_Game_NewGuide_Closing {
    CUI_Game_NewGuide_Move() : CUI_Game_NewGuide_Closing("anim_guide_yidong_800") {}
};
const CWndMaker<CUI_Game_NewGuide_Move> s_move(CUIDefine::UI_Game_NewGuide_Move, "UI_Game_NewGuide_Move");

struct CUI_Game_NewGuide_Attack : CUI_Game_NewGuide_Closing {
    CUI_Game_NewGuide_Attack() : CUI_Game_NewGuide_Closing("anim_guide_gongji_800") {}
};
const CWndMaker<CUI_Game_NewGuide_Attack> s_attack(CUIDefine::UI_Game_NewGuide_Attack, "UI_Game_NewGuide_Attack");

struct CUI_Game_NewGuide_Smallmap : CUI_Game_NewGuide_Closing {
    CUI_Game_NewGuide_Smallmap() : CUI_Game_NewGuide_Closing("anim_guide_xiaoditu_800") {}
};
const CWndMaker<CUI_Game_NewGuide_Smallmap> s_smallmap(CUIDefine::UI_Game_NewGuide_Smallmap,
                                                       "UI_Game_NewGuide_Smallmap");

struct CUI_Game_NewGuide_Zhuangbei : CUI_Game_NewGuide_Closing {
    CUI_Game_NewGuide_Zhuangbei() : CUI_Game_NewGuide_Closing("anim_guide_zhuangbei_800") {}
};
const CWndMaker<CUI_Game_NewGuide_Zhuangbei> s_zhuangbei(CUIDefine::UI_Game_NewGuide_Zhuangbei,
                                                         "UI_Game_NewGuide_Zhuangbei");

class CUI_Game_NewGuide_Map : public CUI_Game_NewGuide, public INewGuideMap {
public:
    CUI_Game_NewGuide_Map() : CUI_Game_NewGuide("anim_guide_map")
    {
        m_onEscapeCallback = {*this, &CUI_Game_NewGuide_Map::Hide};
    }

    void PlayNextAnim() override
    {
        if (!m_pPrefab || ++m_nAnimIndex > LAST_STEP)
            return;
        m_pPrefab->GetBelow<engine::Animator>()->SetTrigger("Clip_" + std::to_string(m_nAnimIndex));
    }

private:
    static constexpr int32_t LAST_STEP = 4;

    bool OnShowPre() override
    {
        CUI_Game_NewGuide::OnShowPre();
        m_nAnimIndex = -1;
        PlayNextAnim();
        return true;
    }

    int32_t m_nAnimIndex = -1;
};
const CWndMaker<CUI_Game_NewGuide_Map> s_map(CUIDefine::UI_Game_NewGuide_Map, "UI_Game_NewGuide_Map");

} // namespace
