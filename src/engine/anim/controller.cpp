#include "engine/anim/controller.h"

#include "engine/asset/record.h"

namespace engine {

void Register(FieldsOf<Controller::State>& fields)
{
    fields.Field("name", &Controller::State::name);
    fields.Field("trigger", &Controller::State::trigger);
    fields.Field("clip", &Controller::State::clip);
    fields.Field("over", &Controller::State::over);
    fields.Field("speed", &Controller::State::speed);
    fields.Field("blend", &Controller::State::blend);
    fields.Field("next", &Controller::State::next);
}

void Register(FieldsOf<Controller::Addition>& fields)
{
    fields.Field("name", &Controller::Addition::name);
    fields.Field("clip", &Controller::Addition::clip);
    fields.Field("during", &Controller::Addition::during);
}

void Register(FieldsOf<Controller>& fields)
{
    fields.Field("state", &Controller::m_states);
    fields.Field("addition", &Controller::m_additions);
}

std::unique_ptr<Controller> Controller::Load(std::string_view name, const std::string& text)
{
    auto loaded = LoadRecord<Controller>(name, text);
    for (const State& state : loaded->m_states)
        loaded->m_plays.push_back({loaded->m_clips.Add(state.clip), loaded->m_clips.Add(state.over)});
    for (const Addition& addition : loaded->m_additions)
        loaded->m_added.push_back(loaded->m_clips.Add(addition.clip));
    return loaded;
}

size_t Controller::FindState(std::string_view name) const
{
    const auto found =
        std::find_if(m_states.begin(), m_states.end(), [&](const State& state) { return state.name == name; });
    return found == m_states.end() ? NONE : size_t(found - m_states.begin());
}

const ClipSet::Member* Controller::FindAddition(std::string_view name, size_t state) const
{
    for (size_t i = 0; i < m_additions.size(); ++i) {
        const std::vector<std::string>& during = m_additions[i].during;
        if (m_additions[i].name == name &&
            (during.empty() || std::find(during.begin(), during.end(), m_states[state].name) != during.end()))
            return m_added[i];
    }
    return nullptr;
}

} // namespace engine
