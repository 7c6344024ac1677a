#pragma once

#include "engine/draw/batch.h"
#include "engine/draw/outline.h"
#include "engine/draw/renderer.h"
#include "engine/object/running.h"

namespace engine {

// The light of a place: one hour, which it keeps. Nothing of it changes while one plays, so it is a picture that is made
// when content is packed: this colour everywhere, other ones in the LightAreas, shade beside what stands high, and the Lamps
// added where walls let them pass. Whatever stands in the world is multiplied by it; see Renderer::Lit for the rest.
//
//   <o name="Lights"><PlaceLight from="-8 -8" to="42 32" color="#5E5799" least="#CCCCCC"/>
//    <o><LightArea color="#66598F" points="3 9, 18 9, 18 19, 3 19"/></o>
//    <o pos="13 18"><Lamp color="#FFBC70" radius="7"/></o></o>
class PlaceLight : public Listed<PlaceLight> {
public:
    glm::vec2 from{0, 0}; // corners of the part of the world that it covers
    glm::vec2 to{0, 0};
    Color color;
    float strength = 1;
    Color shade = Color::Clear; // where the sun doesn't shine; clear: there is none
    glm::vec2 sun{0.6f, -0.8f}; // where it throws shade
    Color least = Color::Black; // who lives is never darker than this
    int living = 1;             // the layer in which they stand
    int air = 3;                // on this layer and above it is fog, which takes no light
    Ref<Texture> picture;       // packing adds it

    // The newest that runs.
    static const PlaceLight* Now();

    // For what is drawn with this view.
    Batch::Light SeenBy(const Matrix& view) const;
    Color LeastOf(const Renderer& renderer) const;
};

// Who carries it makes out what is near, however dark the place is: there its light is at least so bright, in its own hue.
class Sight : public Listed<Sight> {
public:
    float brightness = 0.7f;
    float radius = 3; // where it has faded
};

// Another colour of the light within an outline: a room, a cave, a yard.
class LightArea : public Component {
public:
    Color color;
    float strength = 1;
    Color shade = Color::Clear;
    Points points;
    float soft = 0; // how far it fades, half to each side of its outline
};

// A lamp, a stove, a fire: light that falls from a point as far as its radius. Lamps add up to Batch::BRIGHTEST.
class Lamp : public Component {
public:
    Color color;
    float strength = 1;
    float radius = 4;
};

} // namespace engine
