/*
 * Picks a picture from the time shown so far and hands it to whichever of the two components the
 * object has.
 */
#include "engine/tween/flipbook.h"

#include "engine/app/time.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/object/register.h"
#include "engine/ui/image.h"

namespace engine {

void Flipbook::OnFrame()
{
    if (m_sprites.empty() || m_seconds <= 0)
        return;
    // Chosen before the time is added, so the first picture gets its frame. With 0.12 s each, 0.3
    // s gives index 2.
    const Ref<Sprite> sprite = m_sprites[size_t(m_shown / m_seconds) % m_sprites.size()];
    m_shown += time::Delta();
    if (SpriteRenderer* renderer = GetObject().Get<SpriteRenderer>())
        renderer->SetSprite(sprite);
    if (Image* image = GetObject().Get<Image>())
        image->SetSprite(sprite);
}

void Register(ClassOf<Flipbook>& c)
{
    c.Field("sprites", &Flipbook::m_sprites);
    c.Field("seconds", &Flipbook::m_seconds);
}
static const Registered<Flipbook> s_registered;

} // namespace engine
