#pragma once

#include "core/ui/ui_base.h"
#include "engine/object/object.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

// What the menu's windows do with the objects of their templates. One that isn't there, or isn't what it should be, is
// passed over: the rest of the page works.
namespace Nodes {

inline engine::Object* Find(engine::Object* pRoot, std::string_view szName)
{
    return pRoot ? pRoot->Find(szName) : nullptr;
}

// On the object of that name or below it.
template <class T>
T* Find(engine::Object* pRoot, std::string_view szName)
{
    engine::Object* pNode = Find(pRoot, szName);
    return pNode ? pNode->GetBelow<T>() : nullptr;
}

inline void Show(engine::Object* pRoot, std::string_view szName, bool bShow)
{
    if (engine::Object* pNode = Find(pRoot, szName))
        pNode->SetActive(bShow);
}

// One that a component of a scene refers to.
inline void Show(const engine::Ref<engine::Object>& pNode, bool bShow)
{
    if (pNode)
        pNode->SetActive(bShow);
}

inline void SetText(engine::Object* pRoot, std::string_view szName, std::string_view szText)
{
    if (auto* pText = Find<engine::Text>(pRoot, szName))
        pText->SetText(szText);
}

// Of the first picture or text there: SetColor<engine::Text>(pRoot, "Bt_Confirm", …).
template <class Graphic>
void SetColor(engine::Object* pRoot, std::string_view szName, engine::Color color)
{
    if (auto* pGraphic = Find<Graphic>(pRoot, szName))
        pGraphic->SetColor(color);
}
template <class Graphic>
void SetAlpha(engine::Object* pRoot, std::string_view szName, float fAlpha)
{
    if (auto* pGraphic = Find<Graphic>(pRoot, szName))
        pGraphic->SetAlpha(fAlpha);
}

// Calls a method of the owner when the button is clicked, and lets it be heard.
template <class Owner, class Class>
void OnClick(engine::Object* pRoot, std::string_view szButton, Owner& owner, void (Class::*onClick)())
{
    OnButtonClick(Find<engine::Button>(pRoot, szButton), {owner, onClick});
}

} // namespace Nodes
