#include "engine/ui/button.h"

#include "engine/object/register.h"

namespace engine {

void Register(ClassOf<Button>& c)
{
    c.Inherits<Control>();
    c.Event("clicked", &Button::clicked);
}
static const Registered<Button> s_button;

} // namespace engine
