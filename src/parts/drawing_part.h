#pragma once

#include "entity/entity_base.h"

class CDirector;

// Whether the player knows how to make something. Recipes are items themselves: drawings are known when one has been
// learned in this world, blueprints when the account has them.
class CDrawingPart : public CPart<CDirector, DirectorPart_DrawingPart> {
public:
    // False for an item that is no recipe.
    bool HasDrawing(int32_t nMaterielID) const;
};
