#pragma once

#include "engine/object/matrix.h"
#include "engine/object/running.h"

#include <vector>

// Something to be read that needn't stand in one place: a bubble, a plate, a note, a name on a map. It says where it can stand and
// how much it matters. A few times a second all are given room, those that matter most first: each gets the first of its
// places in which it lies on the screen, and neither on what has to be seen there (CUIKeepsClear) nor on other words.
class CUIWords : public engine::Listed<CUIWords> {
public:
    // In pixels of the screen.
    struct sPlace {
        int32_t nID; // its own name for it
        engine::Box box;
        engine::Box way{}; // how far it may move from there
        bool bOverFigures = false;
        int32_t nPoints = 0; // down (-1) or up (1) at somebody: then nobody else may stand in between
        // Where it would rather be: so far from there.
        glm::vec2 v2Aside{0, 0};
    };
    static constexpr int32_t NOWHERE = -1;

    void OnEnabled() override { NeedRoom(); }
    void OnFrame() override; // it glides to where there is room

protected:
    // On the game screen, in the order in which they choose.
    static constexpr float NOTE = 0, ARROW = 1, BUBBLE = 2, KILL = 3, PLATE = 4, WAY_OUT = 5, MURMUR = 6;

    // Lower ones choose first.
    virtual float GetTurn() const = 0;
    // The one where it belongs comes first.
    virtual std::vector<sPlace> GetPlaces() const = 0;
    // Which of them it has, and how far from there it stands.
    virtual void StandAt(int32_t nPlace, glm::vec2 v2Aside) = 0;
    // When there is no room for it, it can be left out. Others then lie where the least of them is covered.
    virtual bool CanBeLeftOut() const { return false; }
    // Words of a map stay on it, and mind nothing but each other. None: the game screen.
    virtual const engine::Object* GetMap() const { return nullptr; }

    // It says something else now, or stands elsewhere: before it is drawn all are given room anew.
    void NeedRoom();
    // How far from its place it stands, or is on its way to.
    glm::vec2 GetAside() const { return m_v2Goal; }

private:
    friend class CWordRoom;

    void Take(int32_t nPlace, glm::vec2 v2Aside);

    int32_t m_nPlace = NOWHERE;
    bool m_bIsNew = true; // then it doesn't glide
    glm::vec2 m_v2Aside{0, 0};
    glm::vec2 m_v2Goal{0, 0};
};

// Words that move as little as they have to, to any side. They are read for a moment only: nothing calls them back from there.
class CUIStepsAside : public CUIWords {
protected:
    // Where they are now, with all the room that they need.
    virtual engine::Box GetBox() const = 0;
    // How far they may go, in pixels: half a screen away nobody would know what they are about.
    virtual float GetReach() const;

private:
    std::vector<sPlace> GetPlaces() const override;
    void StandAt(int32_t nPlace, glm::vec2 v2Aside) override;

    glm::vec2 m_v2Moved{0, 0}; // in units: the window may grow before it goes back
};
