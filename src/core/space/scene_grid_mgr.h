#pragma once

#include "engine/object/object.h"

#include <glm/vec2.hpp>

#include <array>
#include <map>
#include <vector>

// What sleeps while it is far away.
struct sSceneGridObj {
    engine::Ref<engine::Object> pGO;
    bool bRemoveWhenWakeUp = false; // it registers anew when it wants to sleep again
    engine::Callback<void()> onWakeUpCallback;
    engine::Callback<void()> onSleepCallback;
};

// Scenes are larger than the screen, and most of what is in them only has to run near the player. The scene is divided into
// square cells; in the nine cells around the player things are active, in all others they are switched off.
class CSceneGridMgr : public engine::Tracked {
public:
    using sGridObjList = std::vector<sSceneGridObj>;

    static CSceneGridMgr& Instance();

    bool Create();
    void Release();

    void InsertGameObj(glm::ivec2 v2Grid, sSceneGridObj gridObj);
    void RemoveGameObj(glm::ivec2 v2Grid, const engine::Object* pGO);
    const sGridObjList& GetGridObjList(glm::ivec2 v2Grid) const;

    static glm::ivec2 WorldPos2Grid(glm::vec2 v2WorldPos);
    // Whether things at this place are awake.
    bool GetVisibleState(glm::vec2 v2WorldPos) const;

    // The player, or the camera, is here now. This costs nothing while it stays in its cell.
    void Tick(glm::vec2 v2WorldPos);
    // Puts everything right, whatever was switched by others.
    void ForceCalculateCurGrid();

private:
    using Cell = std::pair<int, int>;

    static bool IsAroundGrid(glm::ivec2 v2Pos, glm::ivec2 v2Anchor);
    static std::array<glm::ivec2, 9> GetAroundGridByCenter(glm::ivec2 v2Center);
    template <class Test>
    void RemoveFirst(glm::ivec2 v2Grid, Test test);
    void Sleep(glm::ivec2 v2Grid);
    void WakeUp(glm::ivec2 v2Grid);

    static constexpr glm::ivec2 NOWHERE{1'000'000'000, 1'000'000'000};

    std::map<Cell, sGridObjList> m_dicGameObjs; // only cells that hold something
    glm::ivec2 m_v2CurGridCenter = NOWHERE;
    engine::Token m_move;
};
