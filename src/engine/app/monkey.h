#pragma once

#include <glm/vec2.hpp>

#include <random>

namespace engine {

// Plays without sense, as a child with a phone: up to three fingers anywhere, mostly on what can be pressed, keys, odd
// texts, windows of every shape, an app that is put away and taken out. The same seed does the same.
class Monkey {
public:
    explicit Monkey(uint32_t seed) : m_random(seed) {}

    // Ends early when it finds the way out of the game.
    void Play(int actions);

private:
    static constexpr int FINGERS = 3;

    void Act();
    void Touch();
    void Tap();
    void Type();
    void Resize();
    void PutAway();
    void Wait(int frames);

    glm::vec2 Anywhere();
    glm::vec2 OnSomething();
    int Below(int end) { return int(m_random() % uint32_t(end)); } // the same on every machine

    std::mt19937 m_random;
};

} // namespace engine
