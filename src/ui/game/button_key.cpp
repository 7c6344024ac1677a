#include "engine/app/input.h"
#include "engine/object/register.h"
#include "engine/ui/input_field.h"
#include "engine/ui/pointers.h"
#include "engine/ui/text.h"

// A key that does what a press on the middle of this button would do now:
//
//   <Button/><CUIButtonKey key="e"/>
class CUIButtonKey : public engine::Component {
public:
    void OnFrame() override
    {
        if (engine::input::WentDown(GetKey()) && !engine::InputField::IsTyping())
            engine::Pointers::Get().ClickByKey(GetObject(), GetKey());
    }

protected:
    virtual engine::input::Key GetKey() const { return m_eKey; }

private:
    engine::input::Key m_eKey = engine::input::Key::None;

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
