#pragma once

#include "data/config_source.h"

#include <glm/vec2.hpp>

#include <vector>

// Where things stand in one scene, for those who ask from elsewhere, as maps do. Packing takes it from the scene's template.
// Positions are in units of the world, from 0 to the scene's width and height. Of two entries with one id the first is found.
class CSceneData {
public:
    struct sSceneObj {
        int32_t nID = 0;
        glm::vec2 v2Pos{};
    };
    struct sMonster { // and NPCs
        int32_t nID = 0;
        glm::vec2 v2Pos{};
    };
    struct sCollider { // an obstacle as the small map draws it
        glm::vec2 v2Pos{};
        std::vector<glm::vec2> arrayPoints; // corners, relative to v2Pos; so are the extents, which hold v2Pos too
        float fX_Min = 0;
        float fX_Max = 0;
        float fY_Min = 0;
        float fY_Max = 0;
    };
    struct sEventArea : sCollider {
        int32_t nID = 0;
    };
    struct sTaskFinishArea : sCollider {
        int32_t nTaskID = 0;
    };
    struct sGoOutPoint {
        int32_t nSceneID = 0;           // where it leads; 0: to several places
        std::vector<int32_t> listFerry; // to these; without them to all that the map of the valley shows
        int32_t nShutBy = 0;            // what lies across it, and can't be opened from here
        int32_t nSeenBy = 0;            // the ground where one learns of that; without it one knows
        float fAngle = 0;               // of its mark on the map
        glm::vec2 v2Pos{};
        std::string szIcon;
    };
    struct sPlayerSpawnPoint {
        int32_t nID = 0;
        glm::vec2 v2Pos{};
        float fAngle = 0; // where one looks
    };
    struct sTaskBoard {
        glm::vec2 v2Pos{};
    };

    // Each entry is an element named after its list, with an attribute for each of its fields:
    //
    //   <CSceneData>
    //    <listMonsterData nID="1000" v3Pos="3 4 0"/>
    //
    // An entry that can't be read is told and left out.
    CSceneData(std::string_view szName, std::string_view szText, const sConfigSource& source);

    const sSceneObj* GetSceneobjData(int32_t nID) const;
    const sMonster* GetMonsterData(int32_t nID) const;
    const sEventArea* GetEventArea(int32_t nID) const;
    const sPlayerSpawnPoint* GetPlayerSpawnPoint(int32_t nID) const;
    const sTaskFinishArea* GetTaskFinishArea(int32_t nTaskID) const;
    const std::vector<sCollider>& GetColliderData() const { return listColliderData; }
    const std::vector<sGoOutPoint>& GetGoOutPoint() const { return listGoOutPointData; }
    const std::vector<sTaskBoard>& GetTaskBoardList() const { return listTaskBoard; }

    std::vector<sSceneObj> listSceneobjData;
    std::vector<sMonster> listMonsterData;
    std::vector<sEventArea> listEventAreaData;
    std::vector<sCollider> listColliderData;
    std::vector<sGoOutPoint> listGoOutPointData;
    std::vector<sPlayerSpawnPoint> listPlayerSpawnPointData;
    std::vector<sTaskFinishArea> listTaskFinishAreaData;
    std::vector<sTaskBoard> listTaskBoard;
};
