#include "engine/ui/canvas.h"

#include "engine/draw/batch.h"
#include "engine/draw/camera.h"
#include "engine/draw/renderer.h"
#include "engine/draw/screen.h"
#include "engine/object/register.h"
#include "engine/ui/graphic.h"

namespace engine {

namespace {

constexpr glm::vec2 REFERENCE(1334, 750);

// The canvas of this object alone.
Canvas* CanvasOn(const Object& object)
{
    for (const auto& component : object.Components()) {
        if (&component->GetClass() == &Class::Of<Canvas>() && !component->IsGone())
            return static_cast<Canvas*>(component.get());
    }
    return nullptr;
}

void Collect(const Object& object, Showing showing, std::vector<Shown>& shown)
{
    ForEachPart(object, "Enter", [&](const InterfacePart& part) { part.Enter(showing); });
    if (showing.alpha <= 0 && !showing.takesHits)
        return;
    ForEachPart(object, "Show", [&](InterfacePart& part) { part.Show(showing, shown); });
    for (const Object& child : object.Children()) {
        if (child.IsActive())
            Collect(child, showing, shown);
    }
}

void SortByOrder(std::vector<Shown>& shown)
{
    const auto isBefore = [](const Shown& a, const Shown& b) {
        return std::tie(a.how.layer, a.how.order) < std::tie(b.how.layer, b.how.order);
    };
    if (!std::is_sorted(shown.begin(), shown.end(), isBefore))
        std::stable_sort(shown.begin(), shown.end(), isBefore);
}

// The topmost last.
void AddHits(const std::vector<Shown>& shown, glm::vec2 point, std::vector<Object*>& hits)
{
    for (const auto& [graphic, how] : shown) {
        if (how.takesHits && graphic->TakesHits() && how.clip.Contains(point) && graphic->IsAt(point))
            hits.push_back(&graphic->GetObject());
    }
}

} // namespace

// Draws a canvas that stands in the world, among everything else there.
class CanvasRenderer : public Renderer {
public:
    CanvasRenderer() { m_lit = Lit::ByItself; }

    // None while the canvas is off, or belongs to another one.
    const Canvas* GetCanvas() const
    {
        const Canvas* canvas = CanvasOn(GetObject());
        return canvas && canvas->IsRunning() && Canvas::RootOf(GetObject()) == canvas ? canvas : nullptr;
    }

    void Draw(Batch& batch, const Matrix& view) override
    {
        if (const Canvas* canvas = GetCanvas())
            engine::Draw(ShownBelow(canvas->GetObject()), batch, view);
    }
};

void Canvas::SetOrder(int order, int layer)
{
    m_order = order;
    m_layer = layer;
    StandInWorld();
}

float Canvas::ScaleFor(glm::vec2 pixels)
{
    const float ratio = pixels.x / pixels.y;
    const float weight = std::clamp((ratio - 1.7786666f) / 0.15371776f, 0.0f, 1.0f);
    return std::pow(pixels.x / REFERENCE.x, 1 - weight) * std::pow(pixels.y / REFERENCE.y, weight);
}

Canvas* Canvas::RootOf(const Object& object)
{
    Canvas* root = nullptr;
    for (const Object* at = &object; at; at = at->Parent()) {
        if (Canvas* canvas = CanvasOn(*at))
            root = canvas;
    }
    return root;
}

glm::vec2 Canvas::MiddleOf(const Object& object)
{
    const Rect& rect = *object.GetRect();
    return RootOf(object)->ToScreen(object.WorldMatrix().Point(rect.Min() + rect.Size() / 2.0f));
}

bool Canvas::IsRoot() const
{
    return RootOf(GetObject()) == this;
}

bool Canvas::IsInWorld() const
{
    const Canvas* root = RootOf(GetObject());
    return root && root->m_world;
}

float Canvas::ScaleFactor() const
{
    if (!IsInWorld())
        return ScaleFor(Screen::Size());
    const Camera* camera = Camera::OnTop();
    return camera ? camera->PixelsPerUnit() : 1;
}

glm::vec2 Canvas::FromScreen(glm::vec2 pixel) const
{
    if (!IsInWorld())
        return pixel / ScaleFactor();
    const Camera* camera = Camera::OnTop();
    return camera ? camera->ToWorld(pixel) : pixel;
}

glm::vec2 Canvas::ToScreen(glm::vec2 point) const
{
    if (!IsInWorld())
        return point * ScaleFactor();
    const Camera* camera = Camera::OnTop();
    return camera ? camera->ToScreen(point) : point;
}

void Canvas::Enter(Showing& showing) const
{
    if (m_order == LIKE_PARENT)
        return;
    showing.layer = m_layer;
    showing.order = m_order;
}

void Canvas::OnEnabled()
{
    CoverScreen();
    StandInWorld();
    if (!m_resized.IsActive())
        m_resized = Screen::Resized().Add(*this, &Canvas::CoverScreen);
}

void Canvas::StandInWorld()
{
    if (m_world && IsRunning())
        GetObject().GetOrAdd<CanvasRenderer>().SetOrder(m_order == LIKE_PARENT ? 0 : m_order, m_layer);
}

// Also while it lies below another one, which it may leave.
void Canvas::CoverScreen()
{
    if (m_world)
        return;
    GetObject().GetRect()->SetRoom(Screen::Size() / ScaleFor(Screen::Size()));
    if (IsRoot())
        GetObject().GetRect()->Fill();
}

std::vector<Shown> ShownBelow(const Object& object)
{
    std::vector<Shown> shown;
    Collect(object, {}, shown);
    SortByOrder(shown);
    return shown;
}

std::vector<Shown> ShownOnScreen()
{
    std::vector<Shown> shown;
    for (const Canvas& canvas : Canvas::Running()) {
        if (!canvas.m_world && canvas.IsRoot())
            Collect(canvas.GetObject(), {}, shown);
    }
    SortByOrder(shown);
    return shown;
}

void Draw(const std::vector<Shown>& shown, Batch& batch, const Matrix& view)
{
    for (const auto& [graphic, how] : shown) {
        const Color own = graphic->GetColor() * graphic->Tint();
        const Color color = own.WithAlpha(own.a * how.alpha);
        if (color.a <= 0)
            continue;
        const Matrix seen = view * how.moved;
        if (how.clip == Showing().clip)
            batch.SetClip(std::nullopt);
        else
            batch.SetClip(Box{seen.Point(how.clip.min), seen.Point(how.clip.max)});
        graphic->Guard("Draw", [&] { graphic->Draw(batch, seen * graphic->GetObject().WorldMatrix(), color); });
    }
    batch.SetClip(std::nullopt);
}

std::vector<Object*> HitTest(glm::vec2 pixel)
{
    std::vector<Object*> hits;
    if (const Camera* camera = Camera::OnTop(); camera && camera->Far() > 0) {
        for (const Renderer& renderer : Renderer::Running()) {
            if (&renderer.GetClass() != &Class::Of<CanvasRenderer>())
                continue;
            if (const Canvas* canvas = static_cast<const CanvasRenderer&>(renderer).GetCanvas())
                AddHits(ShownBelow(canvas->GetObject()), camera->ToWorld(pixel), hits);
        }
    }
    AddHits(ShownOnScreen(), pixel / Canvas::ScaleFor(Screen::Size()), hits);
    std::reverse(hits.begin(), hits.end());
    return hits;
}

void Register(ClassOf<Canvas>& c)
{
    c.Field("order", &Canvas::m_order);
    c.Field("layer", &Canvas::m_layer);
    c.Field("world", &Canvas::m_world);
}
static const Registered<Canvas> s_canvas;

} // namespace engine
