#include "engine/draw/particles.h"

#include "engine/app/random.h"
#include "engine/app/time.h"
#include "engine/draw/batch.h"
#include "engine/draw/screen.h"
#include "engine/object/object.h"
#include "engine/object/register.h"

#include <glm/trigonometric.hpp>

#include <numbers>

namespace engine {

namespace {

float Mix(float from, float to, float part)
{
    return from + (to - from) * part;
}

Color Mix(const Color& from, const Color& to, float part)
{
    return {Mix(from.r, to.r, part), Mix(from.g, to.g, part), Mix(from.b, to.b, part), Mix(from.a, to.a, part)};
}

// What a list of values, evenly spread over a life, is at one part of it.
template <class Value>
Value During(const std::vector<Value>& values, float part, Value without)
{
    if (values.empty())
        return without;
    const float place = part * float(values.size() - 1);
    const size_t before = size_t(place), after = std::min(before + 1, values.size() - 1);
    return Mix(values[before], values[after], place - float(before));
}

// How many there were until then.
int CountUntil(const Emitter& emitter, float time)
{
    const float since = time - emitter.delay;
    if (since <= 0)
        return 0;
    return emitter.burst + int((emitter.seconds > 0 ? std::min(since, emitter.seconds) : since) * emitter.rate);
}

// When that one began, which may have been in the middle of a frame.
float BirthOf(const Emitter& emitter, int number)
{
    return emitter.delay + (number < emitter.burst ? 0 : float(number - emitter.burst + 1) / emitter.rate);
}

bool IsOver(const Emitter& emitter, float time)
{
    return time > emitter.delay &&
           (emitter.rate <= 0 || (emitter.seconds > 0 && time > emitter.delay + emitter.seconds));
}

} // namespace

void Particles::OnEnabled()
{
    m_time = 0;
    m_particles.clear();
}

void Particles::OnFrame()
{
    const float before = std::exchange(m_time, std::max(m_time, m_already) + time::Delta());
    bool isOver = true;
    for (const Emitter& emitter : m_emitters) {
        for (int i = CountUntil(emitter, before); i < CountUntil(emitter, m_time); ++i)
            Emit(emitter, BirthOf(emitter, i));
        isOver &= IsOver(emitter, m_time);
    }
    std::erase_if(m_particles, [this](const Particle& one) { return m_time >= one.born + one.life; });
    m_isOver = isOver && m_particles.empty();
    if (m_isOver && std::ranges::all_of(GetObject().GetAllBelow<Particles>(), &Particles::m_isOver))
        GetObject().Destroy();
}

void Particles::Emit(const Emitter& emitter, float born)
{
    if (emitter.sprites.empty())
        return;
    const auto within = [](glm::vec2 range) { return RandomLook(range.x, range.y); };
    const Matrix place = GetObject().WorldMatrix();
    const float way = emitter.direction + RandomLook(-emitter.spread, emitter.spread);
    const glm::vec2 facing = place.Direction({std::cos(glm::radians(way)), std::sin(glm::radians(way))});
    const glm::vec2 offset = emitter.area / 2.0f;
    m_particles.push_back({
        .emitter = &emitter,
        .sprite = emitter.sprites[size_t(RandomLook(0, int32_t(emitter.sprites.size())))],
        .born = born,
        .life = std::max(within(emitter.life), 0.001f),
        .start = place.Point({RandomLook(-offset.x, offset.x), RandomLook(-offset.y, offset.y)}),
        .velocity = facing * within(emitter.speed),
        .rotation = glm::degrees(std::atan2(facing.y, facing.x)) + within(emitter.turned),
        .spin = within(emitter.spin),
        .scale = within(emitter.scale) * std::hypot(place.x.x, place.x.y),
        .sway = RandomLook(0.0f, 1.0f),
    });
}

// Slowed down by the air, it gets no farther than speed / drag.
Matrix Particles::Place(const Particle& particle, float age)
{
    const Emitter& emitter = *particle.emitter;
    const float way = emitter.drag > 0 ? (1 - std::exp(-emitter.drag * age)) / emitter.drag : age;
    glm::vec2 position = particle.start + particle.velocity * way + emitter.wind * (age * age / 2);
    position.x += emitter.sway * std::sin(std::numbers::pi_v<float> * (2 * particle.sway + age));
    const float size = During(emitter.sizes, age / particle.life, 1.0f);
    return Matrix::From(position, particle.rotation + particle.spin * age, glm::vec2(particle.scale * size));
}

void Particles::Draw(Batch& batch, const Matrix& view)
{
    for (const Emitter& emitter : m_emitters) {
        for (const Particle& particle : m_particles) {
            if (particle.emitter == &emitter)
                Draw(particle, batch, view);
        }
    }
}

void Particles::Draw(const Particle& particle, Batch& batch, const Matrix& view) const
{
    if (!particle.sprite)
        return;
    const float age = m_time - particle.born;
    const Matrix place = view * Place(particle, age);
    const glm::vec2 size = particle.sprite->Size() / PIXELS_PER_UNIT;
    const glm::vec2 min = -particle.sprite->Pivot() * size;
    if (Screen::Shows(place, {min, min + size}))
        batch.Plain(*particle.sprite, place, {min, min + size},
                    During(particle.emitter->colors, age / particle.life, Color::White));
}

void Register(FieldsOf<Emitter>& fields)
{
    fields.Field("sprites", &Emitter::sprites);
    fields.Field("delay", &Emitter::delay);
    fields.Field("burst", &Emitter::burst);
    fields.Field("rate", &Emitter::rate);
    fields.Field("seconds", &Emitter::seconds);
    fields.Field("area", &Emitter::area);
    fields.Field("life", &Emitter::life);
    fields.Field("speed", &Emitter::speed);
    fields.Field("direction", &Emitter::direction);
    fields.Field("spread", &Emitter::spread);
    fields.Field("drag", &Emitter::drag);
    fields.Field("wind", &Emitter::wind);
    fields.Field("sway", &Emitter::sway);
    fields.Field("turned", &Emitter::turned);
    fields.Field("spin", &Emitter::spin);
    fields.Field("scale", &Emitter::scale);
    fields.Field("sizes", &Emitter::sizes);
    fields.Field("colors", &Emitter::colors);
}
void Register(ClassOf<Particles>& c)
{
    c.Inherits<Renderer>();
    c.Field("emitter", &Particles::m_emitters);
    c.Field("already", &Particles::m_already);
}
static const Registered<Particles> s_particles;

} // namespace engine
