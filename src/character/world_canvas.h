#pragma once

#include "engine/object/object.h"

// Carries what is written over a place: plates below, numbers and notes on top. It stands in the place that is shown, and goes
// with it.
class CWorldCanvas : public engine::Component {
public:
    // Made when it is first needed. None, with a warning, without its template.
    static CWorldCanvas* Instance();

    engine::Object* GetTransform_MonsterInfo() const { return m_pMonsterInfo.Get(); }
    engine::Object* GetTransform_FlyHP() const { return m_pFlyHP.Get(); }
    // Between them. Nobody asks for it yet.
    engine::Object* GetTransform_ComIndicator() const { return m_pComIndicator.Get(); }
    // A new one of a template's objects, in one of the layers.
    static engine::Object* Put(std::string_view szTemplate, engine::Object* (CWorldCanvas::*layer)() const);

private:
    friend void Register(engine::ClassOf<CWorldCanvas>&);

    engine::Ref<engine::Object> m_pMonsterInfo;
    engine::Ref<engine::Object> m_pComIndicator;
    engine::Ref<engine::Object> m_pFlyHP;
};
