#pragma once

#include "core/ui/words.h"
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
    bool IsAt(glm::vec2 v2World) const override;
    void Draw(engine::Batch& batch, const engine::Matrix& place, engine::Color color) override;

private:
    std::vector<glm::vec2> m_listPoint; // corners, in units of the interface
    std::vector<int32_t> m_listTriangle;
};

// The sign of a mark, with all that goes with it. It lies beside other signs, as near as it can to where it belongs.
class CUISmallmapSign : public CUIWords {
public:
    void Refresh(int32_t nTurn)
    {
        m_nTurn = nTurn;
        NeedRoom();
    }
    void SetHome(glm::vec2 v2Home);

private:
    float GetTurn() const override { return float(m_nTurn); }
    const engine::Object* GetMap() const override;
    std::vector<sPlace> GetPlaces() const override;
    void StandAt(int32_t nPlace, glm::vec2 v2Aside) override;

    int32_t m_nTurn = 0;
    glm::vec2 m_v2Home{0, 0};
    glm::vec2 m_v2Aside{0, 0}; // in pixels
};

// The name of a mark, right beside it, or on its ground: far off it would belong to something else.
class CUISmallmapTitle : public CUIWords {
public:
    void Refresh(const sSmallmapPoint& point, int32_t nTurn);

private:
    float GetTurn() const override { return float(m_nTurn) + 0.5f; }
    const engine::Object* GetMap() const override;
    std::vector<sPlace> GetPlaces() const override;
    void StandAt(int32_t nPlace, glm::vec2 v2Aside) override;
    std::vector<glm::vec2> GetSpots() const; // from the middle of the mark

    int32_t m_nTurn = 0;
    float m_fAway = 0;         // from the middle of the mark, at least
    glm::vec2 m_v2Side{0, -1}; // of it, where it stands best
};

// A mark on the map. It keeps its size at every zoom, and stays on the map; the ground that belongs to it doesn't.
class CUISmallmapPoint : public engine::Component {
public:
    void Refresh(const sSmallmapPoint& point, int32_t nTurn);
    void SetMapScale(float fScale, const engine::Box& map, const engine::Box& view);

    void OnPointerClick(const engine::PointerEvent& event) override;

private:
    std::function<void(glm::vec2)> m_onClick;
    glm::vec2 m_v2Beside{0, 0};
    bool m_bStaysInView = false;
};
