#pragma once

#include "entity/operate_point.h"

// A way to other places: a path that leaves this one, a lift, a ferry. One that leads to a single place takes the player there
// at once; else one is asked where to go.
class CGoOutRoot_Scene : public COperateRoot {
public:
    struct sLiftData {
        int32_t nSceneID = 0;
        int32_t nSpawnPointID = 0; // where one arrives there
    };

    void OnStart() override;
    void OnClickOperate() override;
    // Not over a wall or a shut gate, however near it is.
    bool CanShowOperate() const override;

private:
    friend void Register(engine::ClassOf<CGoOutRoot_Scene>&);

    void OnClickSelectCallback(int32_t nSceneID);
    void Leave(const sLiftData& goal) const;

    int32_t m_nSpawnPointID = 0;        // in the place of its own id
    bool m_bCanShowMap = false;         // one can also look at the map of the valley
    std::string m_szSound;              // of a lift or a ferry, over the dark
    std::vector<sLiftData> m_listScene; // where it leads; none: there alone
};
