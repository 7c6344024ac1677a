#pragma once

#include "data/furniture_config.h"
#include "entity/entity_unit.h"

// What stands at home and works: a work table, a bed, a cupboard.
class CFurniture : public CSavedLevel<CEntityWorld, eEntityFurnitureField> {
public:
    // None when the table has no such piece.
    static CFurniture* create(const sEntityFurnitureBuild& build);

    explicit CFurniture(eEntityType eType) : CSavedLevel(eType, FurniturePart_End) {}

    const sFurnitureConfig& GetConfig() const { return *m_pConfig; }

protected:
    bool OnCreate(const sEntityBaseBuild& build) override;

private:
    const sFurnitureConfig* m_pConfig = nullptr;
};

struct CFurnitureCreate : CFurniture {
    CFurnitureCreate() : CFurniture(eEntityType::Furniture_Create) {}
};
struct CFurnitureBed : CFurniture {
    CFurnitureBed() : CFurniture(eEntityType::Furniture_Bed) {}
};
struct CFurnitureUnuseful : CFurniture {
    CFurnitureUnuseful() : CFurniture(eEntityType::Furniture_Unuseful) {}
};
