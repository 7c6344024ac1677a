#pragma once

#include "engine/object/class.h"
#include "engine/object/component.h"

namespace engine {

// Its object is only there for a player with these hands. Where both need a word or a picture of their own, two of them stand
// beside each other:
//
//   <o><OnlyWith hands="thumb"/><Text id="5262"/></o>
//   <o><OnlyWith hands="mouse"/><Text id="5261"/></o>
class OnlyWith : public Component {
public:
    enum class Hands { Thumb, Mouse };

    void OnCreated() override;

private:
    friend void Register(ClassOf<OnlyWith>& c);

    void Look();

    Hands m_hands = Hands::Thumb; // the mouse's has keys, too
};
std::vector<std::pair<std::string_view, OnlyWith::Hands>> Words(OnlyWith::Hands);

// Lies elsewhere for who plays with mouse and keys:
//
//   <o at="bottom-right" pos="-375 197" size="112 112"><WithMouseAt pos="-104 170"/></o>
class WithMouseAt : public Component {
public:
    void OnCreated() override;

private:
    friend void Register(ClassOf<WithMouseAt>& c);
    void Look();

    glm::vec2 m_pos{0, 0};
    glm::vec2 m_thumbPos{0, 0};
};

} // namespace engine
