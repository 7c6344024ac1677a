#pragma once

#include "engine/nav/agent.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "support/game_test.h"

#include <glm/geometric.hpp>

// A test in an arena: a small place with walls and doors, from content/templates/arena. ./drive can open and show them too.
//
//   Enter("arena_room");                                    see there what is in it
//   Open("Door");
//   engine::Object& walker = Put("arena_walker", {5, 4});
class ArenaTest : public GameTest {
protected:
    using GameTest::GameTest;

    // Leaves the one before.
    void Enter(std::string_view arena)
    {
        if (m_arena)
            m_arena->DestroyNow();
        m_arena = engine::FindAsset<engine::Template>(arena)->Instantiate();
        Frames();
    }
    engine::Object& Put(std::string_view thing, glm::vec2 position)
    {
        engine::Object& made = engine::FindAsset<engine::Template>(thing)->Instantiate(m_arena->Find("Units"));
        made.SetPosition(position);
        return made;
    }
    void Open(std::string_view door, bool isOpen = true) { m_arena->Find(door)->Find("Leaf")->SetActive(!isOpen); }

    static void ExpectAt(const engine::Object& object, glm::vec2 point, float within = 0.05f)
    {
        EXPECT_LT(glm::distance(object.Position(), point), within)
            << object.Name() << " is at " << object.Position().x << ' ' << object.Position().y;
    }

    engine::Ref<engine::Object> m_arena;
};
