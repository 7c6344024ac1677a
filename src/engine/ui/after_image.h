#pragma once

#include "engine/draw/batch.h"
#include "engine/ui/graphic.h"

namespace engine {

// The picture of something that is gone, while it fades. Only the eye meets it: what it shows may do anything meanwhile.
class AfterImage : public Graphic {
public:
    AfterImage() { m_takesHits = false; }

    // Of a tree of the interface as it stands now, beside it.
    static void Leave(const Object& object, float seconds);

    void OnDisabled() override { GetObject().Destroy(); }
    void Draw(Batch& batch, const Matrix& place, Color color) override;

private:
    Batch m_picture;
    std::vector<Ref<Texture>> m_textures; // any of them may be gone before it
};

} // namespace engine
