#pragma once

#include "engine/draw/camera.h"
#include "engine/object/callback.h"

#include <optional>
#include <vector>

namespace engine {

// Moves the game's camera, on whose object it is: after those who are followed, past a row of stops, and to and fro
// when the ground shakes. With nobody to follow the camera stays where it is put.
//
//   if (CameraControl* control = CameraControl::Get())
//       control->Follow({.object = player});
class CameraControl : public Component {
public:
    // The newest, also while its object is switched off. None when there isn't one.
    static CameraControl* Get();
    // None when its object has none.
    Camera* GetCamera() const { return m_camera.Get(); }

    // Someone who is followed; the camera goes to the middle of all, each as heavy as its influence.
    struct Target {
        Ref<Object> object;
        glm::vec2 influence{1, 1}; // on how far right and how far up it is
        float seconds = 0;         // until it has its full influence
        glm::vec2 offset{0, 0};
    };
    // Once, however often it is called; the newest words hold. Whoever is destroyed isn't followed any more.
    void Follow(const Target& target);
    bool IsFollowing(const Object& object) const;
    // From now on so far from somebody who is followed; nothing else about it changes.
    void SetOffset(const Object& object, glm::vec2 offset);
    void StopFollowing(const Object& object);
    void StopFollowing();

    // What it looks at one after the other; then it follows again whom it followed before.
    struct Stop {
        Ref<Object> object;
        float moveSeconds = 0;
        float holdSeconds = 0;
    };
    // `then` is called when the last has been held, or when a new row takes its place.
    void Visit(std::vector<Stop> stops, Callback<void()> then);

    struct Shaking {
        glm::vec2 strength{0, 0}; // units
        float seconds = 0;
        int vibrato = 1;         // how often it goes to and fro; each time less far
        float randomness = 0;    // 0: always on one line, 1: anywhere
        float smoothness = 0;    // 0: it begins with a jolt, 1: as softly as it goes on
        bool isAnywhere = false; // whether it begins in any direction, or to the right
    };
    // In place of one under way.
    void Shake(const Shaking& shaking);
    void StopShaking();
    // It stands still for so long, and does then what it was told meanwhile.
    void Hold(float seconds) { m_held = seconds; }

    // While it follows or visits somebody, nothing beyond is seen.
    void SetBorders(std::optional<Box> borders) { m_borders = borders; }

    void OnCreated() override;
    void OnLate() override;
    void OnDisabled() override;

private:
    struct Followed : Target {
        float since = 0; // seconds
    };

    void GoAfterTargets();
    void GoPastStops();
    void Swing();
    glm::vec2 WithinBorders(glm::vec2 place) const;

    Ref<Camera> m_camera;
    std::vector<Followed> m_followed;
    std::optional<Box> m_borders;
    float m_late = 0.1f; // seconds that it is behind those whom it follows

    std::vector<Stop> m_stops; // those that are left
    Callback<void()> m_then;
    glm::vec2 m_from{0, 0}; // where it was when it left for the next stop ...
    float m_sinceLeft = 0;  // ... so many seconds ago

    std::vector<glm::vec2> m_swings; // the places that shaking leads to, and back to rest
    Shaking m_shaking;
    float m_sinceShaken = 0;
    float m_held = 0;

    friend void Register(ClassOf<CameraControl>&);
};

} // namespace engine
