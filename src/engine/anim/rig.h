#pragma once

#include "engine/anim/clip.h"

#include <deque>
#include <span>

namespace engine {

// What several clips move between them, each part once, so that an instance looks for it once.
class ClipSet {
public:
    static constexpr uint16_t NONE = 0xffff;

    // A clip, and where its parts, changes and spells stand in the set.
    struct Member {
        Ref<Clip> clip;
        std::vector<uint16_t> parts;
        std::vector<uint16_t> holders; // what each part lies on
        std::vector<uint16_t> changes;
        std::vector<uint16_t> spells;
    };

    // The same clip is in it once; none has no member.
    const Member* Add(Ref<Clip> clip);

    const std::vector<std::string>& Parts() const { return m_parts; }
    const std::vector<std::pair<std::string, TweenKind>>& Changes() const { return m_changes; }

private:
    std::deque<Member> m_members;
    std::vector<std::string> m_parts;
    std::vector<std::pair<std::string, TweenKind>> m_changes;
};

// A picture of its own that clips call by a name: <look name="open" sprite="unit_hive_open"/>
struct Look {
    std::string name;
    Ref<Sprite> sprite;

    friend void Register(FieldsOf<Look>& fields);
};

// The parts of one object that clips move. A pose is put together from clips, and then shown:
//
//   rig.Pose(walk, 0.3f); rig.Add(hurt, 0.1f); rig.Show();
class Rig {
public:
    // Where everything lies now is where the template put it. A part that somebody else moves is left alone while he runs.
    void Bind(Object& object, const ClipSet& clips, std::span<Component* const> others = {});

    // All parts where the template put them.
    void Rest();
    // Takes the parts as they lie, to go on from there. Whether somebody has moved them since Show().
    bool Adopt();
    // What the next clip begins from, while it hasn't its full share yet.
    void Keep(const ClipSet::Member& next);
    // All parts as the clip has them; what it doesn't name is where the template put it.
    void Pose(const ClipSet::Member& clip, float time, float share, const std::vector<Look>& looks);
    // On top of the pose.
    void Add(const ClipSet::Member& clip, float time, float amount, const std::vector<Look>& looks);
    void Show();

private:
    struct Placement {
        glm::vec2 position{0, 0};
        float angle = 0;
        glm::vec2 scale{1, 1};
        bool operator==(const Placement&) const = default;
    };
    struct Joint {
        Ref<Object> object;
        Placement rest;
        Placement kept{};
        Placement pose{};
        Placement shown{};
        uint16_t holder = ClipSet::NONE;
        float reach = 0;
        Ref<Component> other{};
    };
    struct Channel {
        TweenTarget target;
        TweenValue rest;
        TweenValue kept{};
        TweenValue pose{};
        TweenValue shown{};
    };

    void BindJoints(Object& object, const ClipSet& clips, std::span<Component* const> others);
    void BindChannels(Object& object, const ClipSet& clips);
    static Placement Read(const Keys::Numbers& numbers);
    static Placement Read(const Object& object);
    // What a part's pose must be for it to lie there.
    static Placement PoseFor(const Joint& joint, const Placement& place);
    // In the object that it belongs to.
    Placement PlaceOf(const Joint& joint) const;
    void Change(const ClipSet::Member& clip, float time, const std::vector<Look>& looks);

    std::vector<Joint> m_joints;
    std::vector<Channel> m_channels;
    bool m_isChanged = false; // some channel isn't as the template has it
};

} // namespace engine
