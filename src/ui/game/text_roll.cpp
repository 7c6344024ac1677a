#include "engine/object/register.h"
#include "engine/tween/tween_to.h"
#include "engine/ui/text.h"

// Lets a text that is wider than its mask run through it from right to left, again and again. One that fits stands still.
class CUITextEffect_Roll : public engine::Component {
public:
    void OnCreated() override
    {
        if (m_pRectMask && m_pRectText)
            CallLater("Roll", 1);
    }
    void Roll()
    {
        engine::Rect& text = *m_pRectText->GetRect();
        const float fWidth = m_pRectText->Get<engine::Text>()->PreferredWidth();
        const float fMask = m_pRectMask->GetRect()->Width();
        if (fWidth <= fMask) {
            text.Fill();
            return CallLater("Roll", fGapTime);
        }
        text.SetPivot({0, 0.5f});
        text.SetAnchors({1, 0.5f}, {1, 0.5f}); // beyond the right edge
        text.SetSize({fWidth, text.Height()});
        text.SetAnchoredPosition({0, 0});
        engine::TweenTo(*m_pRectText, engine::TweenKind::AnchoredX, -fWidth - fMask, fRollTime)
            .After(fGapTime)
            .With(engine::Ease::Linear)
            .Then(*this, [this] { Roll(); });
    }

private:
    friend void Register(engine::ClassOf<CUITextEffect_Roll>& c);

    engine::Ref<engine::Object> m_pRectMask;
    engine::Ref<engine::Object> m_pRectText;
    float fRollTime = 5; // seconds of a way through
    float fGapTime = 3;  // before each
};
void Register(engine::ClassOf<CUITextEffect_Roll>& c)
{
    c.Field("mask", &CUITextEffect_Roll::m_pRectMask);
    c.Field("text", &CUITextEffect_Roll::m_pRectText);
    c.Field("roll", &CUITextEffect_Roll::fRollTime);
    c.Field("gap", &CUITextEffect_Roll::fGapTime);
    c.Operation("Roll", &CUITextEffect_Roll::Roll);
}
static const engine::Registered<CUITextEffect_Roll> s_roll;
