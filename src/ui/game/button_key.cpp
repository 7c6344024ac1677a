#include "engine/app/input.h"
#include "engine/app/time.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/pointers.h"
#include "engine/ui/text.h"

// A key that does what a press on the middle of this button would do now:
//
//   <Button/><CUIButtonKey key="e"/>
//
// Who presses it twice, to hear on, doesn't begin the talk anew with what the key means next.
class CUIButtonKey : public engine::Component {
public:
    void OnFrame() override
    {
        if (!engine::input::WentDown(GetKey()) || engine::InputField::IsTyping() || !IsOnTop() || IsSecondOfTwo())
            return;
        s_eLastKey = GetKey();
        s_fLastPress = engine::time::Now();
        s_pLastButton = *this;
        GetObject().Get<engine::Button>()->OnPointerClick({});
    }

protected:
    virtual engine::input::Key GetKey() const { return m_eKey; }

private:
    bool IsSecondOfTwo() const
    {
        return s_eLastKey == GetKey() && s_pLastButton != this &&
               engine::time::Now() - s_fLastPress < engine::Pointers::DOUBLE_CLICK;
    }
    // Like a click, it goes through answers that were given already: their buttons are switched off.
    bool IsOnTop() const
    {
        const auto listHit = engine::HitTest(engine::Canvas::MiddleOf(GetObject()));
        const engine::Object* pHit = listHit.empty() ? nullptr : listHit.front();
        while (pHit && !(pHit->Get<engine::Button>() && pHit->Get<engine::Button>()->IsRunning()))
            pHit = pHit->Parent();
        return pHit == &GetObject();
    }

    engine::input::Key m_eKey = engine::input::Key::None;
    static inline engine::input::Key s_eLastKey = engine::input::Key::None;
    static inline double s_fLastPress = 0;
    static inline engine::Ref<CUIButtonKey> s_pLastButton;

    friend void Register(engine::ClassOf<CUIButtonKey>& c) { c.Field("key", &CUIButtonKey::m_eKey); }
};
static const engine::Registered<CUIButtonKey> s_key;

// The key with the number that stands on an answer.
class CUIAnswerKey : public CUIButtonKey {
    engine::input::Key GetKey() const override
    {
        engine::input::Key eKey = engine::input::Key::None;
        engine::input::ReadValue(GetObject().Find("Lb_Index")->Get<engine::Text>()->GetText(), eKey);
        return eKey;
    }
};
static const engine::Registered<CUIAnswerKey, CUIButtonKey> s_answer;
