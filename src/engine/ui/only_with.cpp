#include "engine/ui/only_with.h"

#include "engine/app/hands.h"
#include "engine/app/input.h"
#include "engine/object/rect.h"
#include "engine/object/register.h"

namespace engine {

void OnlyWith::OnCreated()
{
    input::HandsChanged().Add(*this, &OnlyWith::Look);
    Look();
}

void OnlyWith::Look()
{
    GetObject().SetActive(input::ByTouch() == (m_hands == Hands::Thumb));
}

std::vector<std::pair<std::string_view, OnlyWith::Hands>> Words(OnlyWith::Hands)
{
    return {{"thumb", OnlyWith::Hands::Thumb}, {"mouse", OnlyWith::Hands::Mouse}};
}

void Register(ClassOf<OnlyWith>& c)
{
    c.Field("hands", &OnlyWith::m_hands);
}
static const Registered<OnlyWith> s_onlyWith;

void WithMouseAt::OnCreated()
{
    m_thumbPos = GetObject().GetRect()->AnchoredPosition();
    input::HandsChanged().Add(*this, &WithMouseAt::Look);
    Look();
}

void WithMouseAt::Look()
{
    GetObject().GetRect()->SetAnchoredPosition(input::ByTouch() ? m_thumbPos : m_pos);
}

void Register(ClassOf<WithMouseAt>& c)
{
    c.Field("pos", &WithMouseAt::m_pos);
}
static const Registered<WithMouseAt> s_withMouseAt;

} // namespace engine
