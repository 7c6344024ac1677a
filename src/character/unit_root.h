#pragma once

#include "core/space/wayfen.h"
#include "entity/entity_base.h"
#include "entity/operate_point.h"

// Stands on the object of everybody who fights, and tells whoever touches it who that is.
class CUnitRoot : public COperateRoot, public IUnitRoot {
public:
    void AttachEntity(CEntityBase* pEntity) { m_pEntity = pEntity; }
    virtual CEntityBase* GetEntity() const { return m_pEntity.Get(); }
    uint64_t GetUID() const { return GetEntity() ? GetEntity()->GetUID() : 0; }

private:
    engine::Ref<CEntityBase> m_pEntity;
};

// Stands beside an animator and tells whoever began a clip of its two moments: the one in which it acts, and its end. Each
// is told once; those who begin another clip bring their own callbacks, or none.
class CAnimationEvent : public engine::Component {
public:
    // Asks the animator for this and nothing else. What plays already goes on.
    void Play(std::string_view szParameter, float fSpeed, engine::Callback<void()> onEvent = {},
              engine::Callback<void()> onEnd = {});
    void SetEventCallback(engine::Callback<void()> callback) { m_callbackEvent = std::move(callback); }
    void SetEndCallback(engine::Callback<void()> callback) { m_callbackEnd = std::move(callback); }

    // Clips call these.
    void OnExEventCallback() { std::exchange(m_callbackEvent, nullptr)(); }
    void OnExEndCallback() { std::exchange(m_callbackEnd, nullptr)(); }

private:
    engine::Callback<void()> m_callbackEvent;
    engine::Callback<void()> m_callbackEnd;

    friend void Register(engine::ClassOf<CAnimationEvent>&);
};
