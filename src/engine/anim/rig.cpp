#include "engine/anim/rig.h"

#include "engine/object/register.h"

#include <glm/trigonometric.hpp>

namespace engine {

namespace {

glm::vec2 Turned(glm::vec2 way, float degrees)
{
    const float radians = glm::radians(degrees);
    const float cosine = std::cos(radians);
    const float sine = std::sin(radians);
    return {way.x * cosine - way.y * sine, way.x * sine + way.y * cosine};
}

template <class V>
V Between(const V& from, const V& to, float part)
{
    return from + (to - from) * part;
}

// The same angle, told so that the way to the other is at most half a turn.
float Near(float angle, float other)
{
    return angle + 360 * std::round((other - angle) / 360);
}

template <class Items, class Item>
uint16_t PlaceIn(Items& items, const Item& item)
{
    const auto found = std::find(items.begin(), items.end(), item);
    const size_t place = size_t(found - items.begin());
    if (found == items.end())
        items.push_back(item);
    return uint16_t(place);
}

Object* FindPart(Object& object, const std::string& node)
{
    return node == "." ? &object : object.FindPath(node, Need::Optional);
}

} // namespace

const ClipSet::Member* ClipSet::Add(Ref<Clip> clip)
{
    if (!clip)
        return nullptr;
    for (const Member& known : m_members) {
        if (known.clip == clip)
            return &known;
    }
    Member& member = m_members.emplace_back();
    member.clip = clip;
    for (const Clip::Part& part : clip->parts) {
        member.parts.push_back(PlaceIn(m_parts, part.node));
        member.holders.push_back(part.on.empty() ? NONE : PlaceIn(m_parts, part.on));
    }
    for (const Clip::Change& change : clip->changes)
        member.changes.push_back(PlaceIn(m_changes, std::pair(change.node, change.kind)));
    for (const Clip::Spell& spell : clip->spells)
        member.spells.push_back(PlaceIn(m_changes, std::pair(spell.node, spell.kind)));
    return &member;
}

void Rig::Bind(Object& object, const ClipSet& clips, std::span<Component* const> others)
{
    BindJoints(object, clips, others);
    BindChannels(object, clips);
}

void Rig::BindJoints(Object& object, const ClipSet& clips, std::span<Component* const> others)
{
    // What was moved before has its place from then.
    std::vector<Joint> joints = m_joints;
    for (size_t i = 0; i < joints.size(); ++i) {
        joints[i].pose = PoseFor(joints[i], PlaceOf(m_joints[i]));
        joints[i].holder = ClipSet::NONE;
    }
    m_joints.clear();
    for (const std::string& node : clips.Parts()) {
        Object* part = FindPart(object, node);
        const auto known = std::find_if(joints.begin(), joints.end(),
                                        [&](const Joint& joint) { return part && joint.object == part; });
        if (known != joints.end()) {
            m_joints.push_back(*known);
            known->object = nullptr;
            continue;
        }
        Joint& joint = m_joints.emplace_back();
        joint.object = part;
        if (part)
            joint.rest = joint.shown = Read(*part);
    }
    for (Joint& joint : m_joints) {
        joint.other = nullptr;
        for (Component* other : others) {
            const Object& their = other->GetObject();
            if (joint.object && (joint.object == &their || joint.object->IsBelow(their)))
                joint.other = other;
        }
    }
    for (const Joint& left : joints) {
        if (left.object)
            left.object->SetLocalPlace(left.rest.position, left.rest.angle, left.rest.scale);
    }
}

void Rig::BindChannels(Object& object, const ClipSet& clips)
{
    std::vector<Channel> channels = std::exchange(m_channels, {});
    for (const auto& [node, kind] : clips.Changes()) {
        Object* part = FindPart(object, node);
        Channel channel;
        channel.target = part ? TweenTarget::Find(*part, kind, Need::Optional) : TweenTarget();
        const auto known = std::find_if(channels.begin(), channels.end(), [&](const Channel& one) {
            return channel.target && one.target == channel.target;
        });
        if (known != channels.end()) {
            m_channels.push_back(*known);
            known->target = {};
            continue;
        }
        if (channel.target)
            channel.rest = channel.shown = channel.pose = channel.target.Get();
        m_channels.push_back(channel);
    }
    for (const Channel& left : channels) {
        if (left.target)
            left.target.Set(left.rest);
    }
}

Rig::Placement Rig::Read(const Keys::Numbers& numbers)
{
    return {{numbers[0], numbers[1]}, numbers[2], {numbers[3], numbers[4]}};
}

Rig::Placement Rig::Read(const Object& object)
{
    return {object.LocalPosition(), object.LocalRotation(), object.LocalScale()};
}

Rig::Placement Rig::PoseFor(const Joint& joint, const Placement& place)
{
    const Placement& rest = joint.rest;
    return {place.position - rest.position,
            place.angle - rest.angle,
            {rest.scale.x ? place.scale.x / rest.scale.x : 1, rest.scale.y ? place.scale.y / rest.scale.y : 1}};
}

Rig::Placement Rig::PlaceOf(const Joint& joint) const
{
    const Placement& pose = joint.pose;
    if (joint.holder == ClipSet::NONE)
        return {joint.rest.position + pose.position, joint.rest.angle + pose.angle, joint.rest.scale * pose.scale};
    const Placement holder = PlaceOf(m_joints[joint.holder]);
    const glm::vec2 way = pose.position + glm::vec2(joint.reach * holder.scale.x, 0);
    return {holder.position + Turned(way, holder.angle), holder.angle + pose.angle, pose.scale};
}

void Rig::Rest()
{
    for (Joint& joint : m_joints) {
        joint.pose = {};
        joint.holder = ClipSet::NONE;
    }
    for (Channel& channel : m_channels)
        channel.pose = channel.rest;
    m_isChanged = true;
}

bool Rig::Adopt()
{
    bool isMoved = false;
    for (Joint& joint : m_joints) {
        joint.kept = joint.pose;
        if (!joint.object || joint.holder != ClipSet::NONE)
            continue;
        const Placement place = Read(*joint.object);
        const Placement& shown = joint.shown;
        if (place.position == shown.position && place.scale == shown.scale &&
            std::abs(Near(place.angle, shown.angle) - shown.angle) < 0.01f)
            continue;
        joint.shown = place;
        joint.kept = PoseFor(joint, place);
        isMoved = true;
    }
    return isMoved;
}

void Rig::Keep(const ClipSet::Member& next)
{
    for (Joint& joint : m_joints)
        joint.kept = joint.other && joint.object ? PoseFor(joint, Read(*joint.object)) : joint.pose;
    for (Channel& channel : m_channels)
        channel.kept = channel.pose;
    // What goes from one hand into the other is told from the new one, so that it lies in a fist all the way.
    for (size_t i = 0; i < next.parts.size(); ++i) {
        Joint& joint = m_joints[next.parts[i]];
        if (next.holders[i] == joint.holder || next.holders[i] == ClipSet::NONE)
            continue;
        const Placement place = PlaceOf(joint);
        const Placement holder = PlaceOf(m_joints[next.holders[i]]);
        const glm::vec2 reach{next.clip->parts[i].reach * holder.scale.x, 0};
        joint.kept = {Turned(place.position - holder.position, -holder.angle) - reach, place.angle - holder.angle,
                      place.scale};
    }
}

void Rig::Pose(const ClipSet::Member& member, float time, float share, const std::vector<Look>& looks)
{
    const Clip& clip = *member.clip;
    for (Joint& joint : m_joints) {
        if (joint.holder == ClipSet::NONE)
            joint.pose = {};
    }
    for (size_t i = 0; i < member.parts.size(); ++i) {
        Joint& joint = m_joints[member.parts[i]];
        if (!joint.object)
            continue;
        joint.pose = Read(clip.parts[i].place.At(time));
        joint.holder = member.holders[i];
        joint.reach = clip.parts[i].reach;
    }
    if (share < 1) {
        for (Joint& joint : m_joints) {
            const Placement& kept = joint.kept;
            joint.pose = {Between(kept.position, joint.pose.position, share),
                          Between(Near(kept.angle, joint.pose.angle), joint.pose.angle, share),
                          Between(kept.scale, joint.pose.scale, share)};
        }
    }

    if (!m_isChanged && member.changes.empty() && member.spells.empty())
        return;
    for (Channel& channel : m_channels)
        channel.pose = channel.rest;
    Change(member, time, looks);
    for (Channel& channel : m_channels) {
        if (share < 1)
            channel.pose.numbers = Between(channel.kept.numbers, channel.pose.numbers, share);
    }
}

void Rig::Change(const ClipSet::Member& member, float time, const std::vector<Look>& looks)
{
    const Clip& clip = *member.clip;
    for (size_t i = 0; i < member.changes.size(); ++i) {
        const Keys::Numbers numbers = clip.changes[i].to.At(time);
        m_channels[member.changes[i]].pose = glm::vec4(numbers[0], numbers[1], numbers[2], numbers[3]);
    }
    for (size_t i = 0; i < member.spells.size(); ++i) {
        const Clip::Spell& spell = clip.spells[i];
        if (time < spell.from || time >= spell.to)
            continue;
        TweenValue& pose = m_channels[member.spells[i]].pose;
        const auto own =
            std::find_if(looks.begin(), looks.end(), [&](const Look& look) { return look.name == spell.look; });
        if (spell.kind == TweenKind::Active)
            pose = float(spell.active);
        else if (spell.sprite)
            pose = spell.sprite;
        else if (own != looks.end())
            pose = own->sprite;
    }
    m_isChanged = true;
}

void Rig::Add(const ClipSet::Member& member, float time, float amount, const std::vector<Look>& looks)
{
    const Clip& clip = *member.clip;
    for (size_t i = 0; i < member.parts.size(); ++i) {
        const Placement more = Read(clip.parts[i].place.At(time));
        Placement& pose = m_joints[member.parts[i]].pose;
        pose.position += more.position * amount;
        pose.angle += more.angle * amount;
        pose.scale *= Between(glm::vec2(1), more.scale, amount);
    }
    if (!member.changes.empty() || !member.spells.empty())
        Change(member, time, looks);
}

void Rig::Show()
{
    for (Joint& joint : m_joints) {
        if (joint.other && joint.other->IsRunning())
            continue;
        const Placement place = PlaceOf(joint);
        if (place == joint.shown && !joint.other)
            continue;
        joint.shown = place;
        if (Object* object = joint.object.Get())
            object->SetLocalPlace(place.position, place.angle, place.scale);
    }
    if (!std::exchange(m_isChanged, false))
        return;
    for (size_t i = 0; i < m_channels.size(); ++i) { // who is switched on may bind this anew
        Channel& channel = m_channels[i];
        m_isChanged |= channel.pose != channel.rest;
        if (channel.pose == channel.shown || !channel.target)
            continue;
        channel.shown = channel.pose;
        channel.target.Set(channel.pose);
    }
}

void Register(FieldsOf<Look>& fields)
{
    fields.Field("name", &Look::name);
    fields.Field("sprite", &Look::sprite);
}

} // namespace engine
