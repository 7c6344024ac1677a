#pragma once

#include "engine/draw/texture.h"
#include "engine/object/component.h"

namespace engine {

// Pictures that take turns on the sprite or image beside it, for ever: a flame, a lamp that blinks. A place may be empty.
// <SpriteRenderer/><Flipbook sprites="fire_1, fire_2, fire_3" seconds="0.12"/>
class Flipbook : public Component {
public:
    void OnEnabled() override { m_shown = 0; }
    void OnFrame() override;

private:
    friend void Register(ClassOf<Flipbook>&);

    std::vector<Ref<Sprite>> m_sprites;
    float m_seconds = 0.1f; // each
    float m_shown = 0;
};

} // namespace engine
