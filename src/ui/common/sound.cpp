#include "core/audio/audio_util.h"
#include "core/files/asset_mgr.h"
#include "core/ui/ui_mgr.h"

// Shows nothing: it owns the source of all sounds of the interface.
class CUI_Common_Sound : public CUIBase {
public:
    CUI_Common_Sound() { m_bIgnoreEscape = true; }

protected:
    bool OnLoadWidget() override
    {
        m_pSource = m_pRootNode->NeedBelow<engine::AudioSource>();
        CAudioUtil::Instance().SetUISoundPlayer({*this, &CUI_Common_Sound::PlayOneShot});
        return true;
    }

private:
    void PlayOneShot(std::string_view szAudioName)
    {
        if (m_pSource)
            m_pSource->PlayOneShot(CAssetMgr::Load<engine::Sound>(szAudioName));
    }

    engine::Ref<engine::AudioSource> m_pSource;
};
static const CWndMaker<CUI_Common_Sound> s_maker(CUIDefine::UI_Common_Sound, "UI_Common_Sound");
