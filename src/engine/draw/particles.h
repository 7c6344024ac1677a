#pragma once

#include "engine/draw/color.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"

#include <vector>

namespace engine {

// One kind of small pictures that fly from where the object is: how many, where
// to, and what becomes of them. Two numbers are a range; each picture has its
// own place in it.
struct Emitter {
    std::vector<Ref<Sprite>> sprites; // each is one of them
    float delay = 0;                  // seconds until the first
    int burst = 0;                    // so many at once ...
    float rate = 0;                   // ... and then so many a second ...
    float seconds = 0;                // ... for so long; 0: for ever
    glm::vec2 area{0, 0};             // they begin within a box of this size

    glm::vec2 life{1, 1};  // seconds
    glm::vec2 speed{0, 0}; // units a second
    float direction = 0;   // degrees from where the object faces
    float spread = 0;      // degrees to either side
    float drag = 0;        // how fast the air slows them down: 1 leaves a third of the
                           // speed after a second
    glm::vec2 wind{0, 0};  // what blows them away, in units a second and second of the world
    float sway = 0;        // units to either side, once in two seconds

    glm::vec2 turned{0, 0}; // degrees at the beginning, from where they fly to
    glm::vec2 spin{0, 0};   // degrees a second
    glm::vec2 scale{1, 1};
    std::vector<float> sizes;  // times its scale, evenly spread over its life
    std::vector<Color> colors; // the same
};

void Register(FieldsOf<Emitter>& fields);

// An effect that lives in the world: what flew off stays behind when the object moves on. It begins with the frame after it
// was switched on, so there is time to put it in its place. When it and all effects below its object are over, the object
// is destroyed.
//
//   <Particles><emitter sprites="effect_dust" burst="3" life="0.3 0.4" sizes="1, 2" colors="#FFFFFF, #FFFFFF00"/></Particles>
class Particles : public Renderer {
public:
    void OnEnabled() override;
    void OnFrame() override;
    void Draw(Batch& batch, const Matrix& view) override;

    size_t Count() const { return m_particles.size(); }

private:
    // All that happens to it follows from its age.
    struct Particle {
        const Emitter* emitter;
        Ref<Sprite> sprite;
        float born;
        float life;
        glm::vec2 start;
        glm::vec2 velocity;
        float rotation;
        float spin;
        float scale;
        float sway; // where in its swing it begins
    };
    friend void Register(ClassOf<Particles>&);

    void Emit(const Emitter& emitter, float born);
    void Draw(const Particle& particle, Batch& batch, const Matrix& view) const;
    static Matrix Place(const Particle& particle, float age);

    std::vector<Emitter> m_emitters; // the later ones lie over the earlier ones
    float m_already = 0;             // seconds that it has been going on for when it begins
    std::vector<Particle> m_particles;
    float m_time = 0; // since it was switched on
    bool m_isOver = false;
};

} // namespace engine
