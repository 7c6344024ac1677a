#include "engine/anim/timeline.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/object/register.h"

// Tracks of timelines that colour pictures. Between their clips there is nothing to be seen.
namespace {

struct SpriteFaderClip : engine::TimelineClip {
    engine::Color color;

    friend void Register(engine::FieldsOf<SpriteFaderClip>& fields)
    {
        TimelineClip::AddTo(fields);
        fields.Field("color", &SpriteFaderClip::color);
    }
};

engine::Color Blend(std::span<const SpriteFaderClip> clips, std::span<const float> weights, engine::Color otherwise)
{
    engine::Color sum = engine::Color::Clear;
    const auto add = [&sum](engine::Color color, float weight) {
        sum = {sum.r + color.r * weight, sum.g + color.g * weight, sum.b + color.b * weight, sum.a + color.a * weight};
    };
    float rest = 1;
    for (size_t i = 0; i < clips.size(); ++i) {
        add(clips[i].color, weights[i]);
        rest -= weights[i];
    }
    add(otherwise, rest);
    return sum;
}

// One picture. Afterwards it stands there in its own colour.
class SpriteFaderTrack : public engine::MixerTrack<SpriteFaderClip> {
    void Mix(std::span<const float> weights, float) override
    {
        if (!m_TrackBinding)
            return;
        if (!m_DefaultColor)
            m_DefaultColor = m_TrackBinding->GetColor().WithAlpha(0);
        m_TrackBinding->SetColor(Blend(clips, weights, *m_DefaultColor));
    }
    void Stop() override
    {
        if (m_TrackBinding && m_DefaultColor)
            m_TrackBinding->SetColor(m_DefaultColor->WithAlpha(1));
        m_DefaultColor.reset();
    }

    friend void Register(engine::ClassOf<SpriteFaderTrack>& c)
    {
        c.Field("object", &SpriteFaderTrack::m_TrackBinding);
        c.Field("clip", &SpriteFaderTrack::clips);
    }

    engine::Ref<engine::SpriteRenderer> m_TrackBinding;
    std::optional<engine::Color> m_DefaultColor; // while it plays
};
const engine::Registered<SpriteFaderTrack> s_one;

// All pictures of an object that can be seen.
class SpriteFaderGroupTrack : public engine::MixerTrack<SpriteFaderClip> {
    void Mix(std::span<const float> weights, float) override
    {
        SetColor(Blend(clips, weights, engine::Color::White.WithAlpha(0)));
    }
    void Stop() override { SetColor(engine::Color::White); }
    void SetColor(engine::Color color) const
    {
        if (!m_TrackBinding)
            return;
        for (auto* pSprite : m_TrackBinding->GetAllBelow<engine::SpriteRenderer>(engine::Search::ActiveOnly))
            pSprite->SetColor(color);
    }

    friend void Register(engine::ClassOf<SpriteFaderGroupTrack>& c)
    {
        c.Field("object", &SpriteFaderGroupTrack::m_TrackBinding);
        c.Field("clip", &SpriteFaderGroupTrack::clips);
    }

    engine::Ref<engine::Object> m_TrackBinding;
};
const engine::Registered<SpriteFaderGroupTrack> s_group;

} // namespace
