/*
 * Registers the area component and ties its two private fields to their field names.
 */
#include "core/space/wayfen_area.h"

#include "engine/object/register.h"

void Register(engine::ClassOf<WayfenArea>& c)
{
    c.Field("drawGizmos", &WayfenArea::bDrawGizmos);
    c.Field("lerpDist", &WayfenArea::v2LerpDist);
}
static const engine::Registered<WayfenArea> s_registered;
