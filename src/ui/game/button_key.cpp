#include "engine/app/input.h"
#include "engine/object/register.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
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
        const engine::Object* pSelected = engine::Pointers::Get().Selected();
        const bool bIsTyping = pSelected && pSelected->Get<engine::InputField>();
        if (engine::input::WentDown(GetKey()) && !bIsTyping && IsOnTop())
            GetObject().Get<engine::Button>()->OnPointerClick({});
    }

protected:
    virtual engine::input::Key GetKey() const { return m_eKey; }

private:
    bool IsOnTop() const
    {
        const engine::Rect& rect = *GetObject().GetRect();
        const glm::vec2 v2Middle = GetObject().WorldMatrix().Point(rect.Min() + rect.Size() / 2.0f);
        const auto listHit = engine::HitTest(engine::Canvas::RootOf(GetObject())->ToScreen(v2Middle));
        const engine::Object* pPressed = listHit.empty() ? nullptr : listHit.front();
        while (pPressed && !pPressed->Get<engine::Button>())
            pPressed = pPressed->Parent();
        return pPressed == &GetObject();
    }

    engine::input::Key m_eKey = engine::input::Key::Other;

    friend void Register(engine::ClassOf<CUIButtonKey>& c) { c.Field("key", &CUIButtonKey::m_eKey); }
};
static const engine::Registered<CUIButtonKey> s_key;

// The key with the number that stands on an answer.
class CUIAnswerKey : public CUIButtonKey {
    engine::input::Key GetKey() const override
    {
        engine::input::Key eKey = engine::input::Key::Other;
        engine::input::ReadValue(GetObject().Find("Lb_Index")->Get<engine::Text>()->GetText(), eKey);
        return eKey;
    }
};
static const engine::Registered<CUIAnswerKey, CUIButtonKey> s_answer;
