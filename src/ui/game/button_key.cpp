#include "engine/app/input.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/input_field.h"
#include "engine/ui/pointers.h"
#include "ui/game/controls_joystick.h"

// A key that does what a press on this button would do now:
//
//   <Button/><CUIButtonKey key="e"/>
class CUIButtonKey : public engine::Component {
public:
    void OnFrame() override
    {
        const engine::Object* pSelected = engine::Pointers::Get().Selected();
        const bool bIsTyping = pSelected && pSelected->Get<engine::InputField>();
        if (engine::input::WentDown(m_eKey) && !bIsTyping && !IsCovered(GetObject()))
            GetObject().Get<engine::Button>()->OnPointerClick({});
    }

private:
    engine::input::Key m_eKey = engine::input::Key::Other;

    friend void Register(engine::ClassOf<CUIButtonKey>& c) { c.Field("key", &CUIButtonKey::m_eKey); }
};
static const engine::Registered<CUIButtonKey> s_registered;
