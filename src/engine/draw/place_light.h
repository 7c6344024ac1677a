#pragma once

#include "engine/draw/batch.h"
#include "engine/draw/outline.h"
#include "engine/draw/renderer.h"
#include "engine/object/running.h"

namespace engine {

// The light of a place: one hour, which it keeps. Nothing of it changes while one plays, so it is a picture that is made
// when content is packed: this colour everywhere, other ones in the LightAreas, the Lamps added where walls let them pass,
// and shade beside crowns and roofs. All of these stand below the same object.
//
//   <o name="Lights"><PlaceLight color="#5E5799" least="#CCCCCC"/>
//    <o><LightArea color="#66598F" points="3 9, 18 9, 18 19, 3 19"/></o>
//    <o pos="13 18"><Lamp color="#FFBC70" radius="7"/></o></o>
//
// Whatever stands in the world is multiplied by it, but for what says that it shines by itself; see Renderer::Lit.
class PlaceLight : public Listed<PlaceLight> {
public:
    Color color;
    float strength = 1;
    Color shade = Color::Clear; // beside crowns and roofs; clear: they throw none
    Color least = Color::Black; // who lives is never darker than this
    int living = 1;             // the layer in which they stand
    // What packing adds: the picture, and the corners of the world that it covers.
    Ref<Texture> picture;
    glm::vec2 from{0, 0};
    glm::vec2 to{0, 0};

    // The newest that runs.
    static const PlaceLight* Now();

    // For what is drawn with this view.
    Batch::Light SeenBy(const Matrix& view) const;
    Color LeastOf(const Renderer& renderer) const;
};

// Another colour of the light within an outline: a room, a cave, a yard.
class LightArea : public Component {
public:
    Color color;
    float strength = 1;
    Points points;
    float soft = 0; // how far it fades, to both sides of its outline
};

// A lamp, a stove, a fire: light that falls from a point as far as its radius, and not through walls.
class Lamp : public Component {
public:
    Color color;
    float strength = 1;
    float radius = 4;
};

} // namespace engine
