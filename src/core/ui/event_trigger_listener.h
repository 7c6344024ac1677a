#pragma once

#include "engine/ui/pointers.h"

// Tells others what pointers do to an object; a button there reacts first:
//
//   CEventTriggerListener::Get(*pMap).onDown = {*this, &CPanel::OnTouchMap};
class CEventTriggerListener : public engine::Component {
public:
    using VoidDelegate = engine::Callback<void(engine::Object&)>;

    // The one on the object, which is added when there is none.
    static CEventTriggerListener& Get(engine::Object& go) { return go.GetOrAdd<CEventTriggerListener>(); }

    VoidDelegate onClick;
    VoidDelegate onDown;
    VoidDelegate onEnter;
    VoidDelegate onExit;
    VoidDelegate onUp;
    VoidDelegate onSelect;
    VoidDelegate onUpdateSelect; // every frame while it has the focus

    void OnPointerClick(const engine::PointerEvent&) override { onClick(GetObject()); }
    void OnPointerDown(const engine::PointerEvent&) override { onDown(GetObject()); }
    void OnPointerEnter(const engine::PointerEvent&) override { onEnter(GetObject()); }
    void OnPointerExit(const engine::PointerEvent&) override { onExit(GetObject()); }
    void OnPointerUp(const engine::PointerEvent&) override { onUp(GetObject()); }
    void OnSelect(const engine::PointerEvent&) override { onSelect(GetObject()); }
    void OnFrame() override
    {
        if (engine::Pointers::Get().Selected() == &GetObject())
            onUpdateSelect(GetObject());
    }
};
