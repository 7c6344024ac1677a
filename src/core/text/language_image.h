#pragma once

#include "core/text/language_mgr.h"
#include "engine/object/component.h"

namespace engine {
class Sprite;
} // namespace engine

// Shows another picture to who reads traditional characters.
class CLanguageImage : public engine::Component {
public:
    void OnEnabled() override;

private:
    friend void Register(engine::ClassOf<CLanguageImage>& c);

    void UpdateImage(eSystemLanguage eLanguage);

    engine::Ref<engine::Sprite> m_pTraditional;
    engine::Ref<engine::Sprite> m_pOwn;
    engine::Token m_change;
};
