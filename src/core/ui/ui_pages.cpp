#include "engine/object/rect.h"
#include "engine/object/register.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"

namespace {

// A window with page buttons on its left. On a narrow screen they keep only their pictures, and the pages get the room.
class CUIPages : public engine::Component {
public:
    void OnEnabled() override
    {
        GetObject().GetRect()->OnSizeChange({*this, &CUIPages::Fit});
        Fit();
    }

private:
    void Fit()
    {
        constexpr float NARROW = 1500;
        const bool bNarrow = GetObject().GetRect()->Width() < NARROW;
        m_pTabs->GetRect()->SetWidth(bNarrow ? 84.0f : 264.0f);
        m_pBody->GetRect()->Fill(bNarrow ? 142.0f : 322.0f, 30, 34, 100);
        for (engine::Text* pText : m_pTabs->GetAllBelow<engine::Text>())
            pText->GetObject().SetActive(!bNarrow);
    }

    engine::Ref<engine::Object> m_pTabs;
    engine::Ref<engine::Object> m_pBody;

    friend void Register(engine::ClassOf<CUIPages>& c)
    {
        c.Field("tabs", &CUIPages::m_pTabs);
        c.Field("body", &CUIPages::m_pBody);
    }
};
const engine::Registered<CUIPages> s_pages;

// Shows beside a scroll view where one is in it, while there is more than can be seen.
class CUIScrollBar : public engine::Component {
public:
    void OnLate() override
    {
        const float fContent = m_pScroll->Content()->GetRect()->Height();
        const float fPart = m_pScroll->GetObject().GetRect()->Height() / std::max(fContent, 1.0f);
        const float fBelow = (1 - fPart) * std::clamp(m_pScroll->Position().y, 0.0f, 1.0f);
        m_pTrack->SetActive(fPart < 1);
        if (fPart < 1)
            m_pHandle->GetRect()->SetAnchors({0, fBelow}, {1, fBelow + fPart});
    }

private:
    engine::Ref<engine::ScrollView> m_pScroll;
    engine::Ref<engine::Object> m_pTrack;
    engine::Ref<engine::Object> m_pHandle;

    friend void Register(engine::ClassOf<CUIScrollBar>& c)
    {
        c.Field("scroll", &CUIScrollBar::m_pScroll);
        c.Field("track", &CUIScrollBar::m_pTrack);
        c.Field("handle", &CUIScrollBar::m_pHandle);
    }
};
const engine::Registered<CUIScrollBar> s_scrollBar;

} // namespace
