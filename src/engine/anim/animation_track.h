#pragma once

#include "engine/anim/rig.h"
#include "engine/anim/timeline.h"

namespace engine {

// A clip in a timeline: <clip at="2" length="3" clip="person_walk" speed="0.8"/>. Its moments are nobody's business there.
struct AnimationClip : TimelineClip {
    Ref<Clip> clip;
    float speed = 1;
};
void Register(FieldsOf<AnimationClip>& fields);

// Moves the parts of an object by clips, which go over into each other. If it has an animator, that rests meanwhile.
class AnimationTrack : public MixerTrack<AnimationClip> {
public:
    void Mix(std::span<const float> weights, float time) override;
    void Stop() override;

private:
    friend void Register(ClassOf<AnimationTrack>& c);

    void Begin(Object& object);

    Ref<Object> m_object;
    std::vector<Look> m_looks;
    ClipSet m_set;
    std::vector<const ClipSet::Member*> m_members; // of each clip
    Rig m_rig;
    Ref<class Animator> m_resting;
    bool m_isPlaying = false;
};

} // namespace engine
