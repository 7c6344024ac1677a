#include "ai/machine.h"

#include "engine/app/log.h"

CMachine::~CMachine()
{
    for (const int32_t nTarget : m_listTarget) {
        if (!m_root.GetState(nTarget))
            engine::log::Error("{} has no state {} to go to", m_root.GetClass().Name(), nTarget);
    }
}
