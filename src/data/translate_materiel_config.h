#pragma once

#include "engine/object/component.h"

#include <cstdint>

// Shows an item's icon in the first picture below its object, and the item's name in the first text.
class CTranslate_MaterielConfig : public engine::Component {
public:
    void OnStart() override;
    friend void Register(engine::ClassOf<CTranslate_MaterielConfig>&);

private:
    int32_t nID = 0; // of the item
};
