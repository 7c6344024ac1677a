#include "engine/anim/animation_track.h"

#include "engine/anim/animator.h"

namespace engine {

void AnimationTrack::Begin(Object& object)
{
    m_isPlaying = true;
    m_resting = object.Get<Animator>();
    if (m_resting && m_resting->IsEnabled())
        m_resting->Rest();
    else
        m_resting = nullptr;
    m_set = {};
    m_members.clear();
    for (const AnimationClip& clip : clips)
        m_members.push_back(m_set.Add(clip.clip));
    m_rig.Bind(object, m_set);
}

void AnimationTrack::Mix(std::span<const float> weights, float time)
{
    Object* object = m_object.Get();
    if (!object)
        return;
    if (!m_isPlaying)
        Begin(*object);
    m_rig.Rest();
    float sum = 0;
    for (const float weight : weights)
        sum += weight;
    float laid = std::max(1 - sum, 0.0f); // of the template's own pose
    for (size_t i = 0; i < clips.size(); ++i) {
        if (weights[i] <= 0 || !m_members[i] || !clips[i].clip)
            continue;
        laid += weights[i];
        m_rig.Keep(*m_members[i]);
        m_rig.Pose(*m_members[i], clips[i].clip->TimeAfter((time - clips[i].at) * clips[i].speed), weights[i] / laid,
                   m_looks);
    }
    m_rig.Show();
}

void AnimationTrack::Stop()
{
    if (!std::exchange(m_isPlaying, false))
        return;
    m_rig.Rest();
    m_rig.Show();
    if (m_resting)
        m_resting->SetEnabled(true);
}

void Register(FieldsOf<AnimationClip>& fields)
{
    TimelineClip::AddTo(fields);
    fields.Field("clip", &AnimationClip::clip);
    fields.Field("speed", &AnimationClip::speed);
}

void Register(ClassOf<AnimationTrack>& c)
{
    c.Field("object", &AnimationTrack::m_object);
    c.Field("look", &AnimationTrack::m_looks);
    c.Field("clip", &AnimationTrack::clips);
}
static const Registered<AnimationTrack> s_registered;

} // namespace engine
