#pragma once

#include "engine/object/component.h"

// Shows its object only while an activity runs.
class CActivityActive : public engine::Component {
public:
    void OnCreated() override;
};
