#pragma once

#include "data/scene_data.h"
#include "engine/object/object.h"
#include "engine/ui/graphic.h"

#include <functional>
#include <string>

// What the map of a place marks. All of it is told in the place's own units.
struct sSmallmapPoint {
    std::string szIcon; // none: only the ground and its name show
    glm::vec2 v2Pos{0, 0};
    float fAngle = 0;
    std::string szTitle;
    glm::vec2 v2TitleSide{0, -1}; // where the title stands, seen from the mark
    bool bStaysInView = false;    // else it lies where it is, though that part of the map may not show
    glm::vec2 v2Beside{0, 0};     // of another mark there, on the screen

    const CSceneData::sCollider* pArea = nullptr; // the ground that it is about
    engine::Color pBGColor;

    std::function<void(glm::vec2 v2At)> onClick; // with where the note grows out of
};

// A piece of ground on the map.
class CUISmallmapAreaImage : public engine::Graphic {
public:
    void SetArea(const CSceneData::sCollider& area);
    bool IsInside(glm::vec2 v2World) const;
    void Draw(engine::Batch& batch, const engine::Matrix& place, engine::Color color) override;

private:
    std::vector<glm::vec2> m_listPoint; // corners, in units of the interface
    std::vector<int32_t> m_listTriangle;
};

// A mark on the map. It keeps its size at every zoom, and stays on the map; the ground that belongs to it doesn't.
class CUISmallmapPoint : public engine::Component {
public:
    void Refresh(const sSmallmapPoint& point);
    void SetMapScale(float fScale, const engine::Box& map, const engine::Box& view);
    // Its sign moves a little, to lie beside what is to be seen already, in pixels of the screen; then it belongs to that.
    void StepAside(std::vector<engine::Box>& listSeen, const engine::Box& map) const;
    // The same for its name.
    void KeepTitleReadable(std::vector<engine::Box>& listSeen, const engine::Box& map) const;

    void OnPointerClick(const engine::PointerEvent& event) override;

private:
    std::function<void(glm::vec2)> m_onClick;
    glm::vec2 m_v2TitleSide{0, 0}; // where its name stands, seen from the mark
    float m_fTitleAway = 0;
    glm::vec2 m_v2Beside{0, 0};
    bool m_bStaysInView = false;
};
