#pragma once

#include "engine/object/component.h"

namespace engine {
class Sound;
class Sprite;
} // namespace engine

// Things that differ between the two editions of the game: CN, the one for China, and HW, the one for overseas. What a
// template says for the other edition is passed over.

// Switches its object off in an edition that does without it.
class CHWActive : public engine::Component {
public:
    void OnEnabled() override;

private:
    bool bActive_CN = true;
    bool bActive_HW = false;

    friend void Register(engine::ClassOf<CHWActive>& c);
};

// Plays the edition's sound. Without one the source keeps its own.
class CHWAudio : public engine::Component {
public:
    void OnEnabled() override;

private:
    engine::Ref<engine::Sound> pAudio_CN;
    engine::Ref<engine::Sound> pAudio_HW;

    friend void Register(engine::ClassOf<CHWAudio>& c);
};

// Shows the edition's picture. Without one the image keeps its own.
class CHWImage : public engine::Component {
public:
    void OnEnabled() override;

private:
    engine::Ref<engine::Sprite> pImg_CN;
    engine::Ref<engine::Sprite> pImg_HW;
    bool bSetNativeSize = true;

    friend void Register(engine::ClassOf<CHWImage>& c);
};
