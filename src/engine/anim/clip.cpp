#include "engine/anim/clip.h"

#include "engine/asset/record.h"

namespace engine {

void Register(FieldsOf<Clip::Part>& fields)
{
    fields.Field("node", &Clip::Part::node);
    fields.Field("place", &Clip::Part::place);
    fields.Field("on", &Clip::Part::on);
    fields.Field("reach", &Clip::Part::reach);
}

void Register(FieldsOf<Clip::Change>& fields)
{
    fields.Field("node", &Clip::Change::node);
    fields.Field("kind", &Clip::Change::kind);
    fields.Field("to", &Clip::Change::to);
}

void Register(FieldsOf<Clip::Spell>& fields)
{
    fields.Field("node", &Clip::Spell::node);
    fields.Field("from", &Clip::Spell::from);
    fields.Field("to", &Clip::Spell::to);
    fields.Field("kind", &Clip::Spell::kind);
    fields.Field("active", &Clip::Spell::active);
    fields.Field("sprite", &Clip::Spell::sprite);
    fields.Field("look", &Clip::Spell::look);
}

void Register(FieldsOf<Clip::Moment>& fields)
{
    fields.Field("at", &Clip::Moment::at);
    fields.Field("name", &Clip::Moment::name);
    fields.Field("call", &Clip::Moment::call);
}

void Register(FieldsOf<Clip>& fields)
{
    fields.Field("length", &Clip::length);
    fields.Field("loop", &Clip::loop);
    fields.Field("stay", &Clip::stay);
    fields.Field("gait", &Clip::gait);
    fields.Field("part", &Clip::parts);
    fields.Field("change", &Clip::changes);
    fields.Field("spell", &Clip::spells);
    fields.Field("moment", &Clip::moments);
}

std::unique_ptr<Clip> Clip::Load(std::string_view name, const std::string& text)
{
    constexpr float SHORTEST = 0.001f; // one that takes no time would go round for ever
    auto clip = LoadRecord<Clip>(name, text);
    if (clip)
        clip->length = std::max(clip->length, SHORTEST);
    return clip;
}

} // namespace engine
