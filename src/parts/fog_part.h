#pragma once

#include "engine/draw/texture.h"
#include "entity/scene.h"

#include <memory>

// Where the player has been in a place. The map covers the rest.
class CFogPart : public CPart<CScene, ScenePart_FogPart> {
public:
    bool Active() override;
    void DisActive() override;

    // To lie over the map of the place, as large as that; painted anew.
    engine::Texture& GetMaskFogTexture();
    // 0 to 1, of a cell; outside there is nothing.
    float GetGridVisibility(glm::ivec2 v2Grid) const;
    // Its corner in the place.
    glm::vec2 Grid2World(glm::ivec2 v2Grid) const { return glm::vec2(v2Grid) * m_v2Cell; }

    // Whether something of a cell was seen, and to uncover or cover it whole. Nobody asks for it yet.
    enum class eGridStatus : uint8_t { Invisible = 0, Visible = 1 };
    eGridStatus GetGridStatus(glm::ivec2 v2Grid) const;
    void SetGridStatus(glm::ivec2 v2Grid, eGridStatus eStatus);
    // The part, 0 to 1, that was seen of the cells around its corner, so many to each side.
    float GetGridAlphaAround(glm::ivec2 v2Grid, int nRange) const;

    bool OnSetDataFromDB(const sDBEntityBase& record) override;
    bool OnExportDataToDB(sDBEntityBase& record) override;

protected:
    bool OnCreate() override;

private:
    static constexpr float FOG_GRID_UNIT_TO_WORLD = 5; // a cell is that large at most
    static constexpr int FOG_GRID_UNIT_TO_TEXTURE = 8; // pixels
    static constexpr float FOG_CLEAR_AROUND_CHARACTER = 3;

    void OnTargetChangePos(const glm::vec2& v2WorldPos);
    float GetVisibilityAt(glm::vec2 v2Grid) const;
    bool IsInArrayRange(glm::ivec2 v2Grid) const;
    size_t Index(glm::ivec2 v2Grid) const { return size_t(v2Grid.x * m_v2Size.y + v2Grid.y); }

    glm::ivec2 m_v2Size{0, 0};
    glm::vec2 m_v2Cell{0, 0};
    std::vector<uint8_t> m_arrayGrid; // column after column
    glm::ivec2 m_v2Old{-1, -1};       // the player's cell
    std::unique_ptr<engine::Texture> m_pMaskTexture;
    engine::Token m_move;
};
