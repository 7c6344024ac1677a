/*
 * Drives a played world through the engine's input queue: pointer and steering events are pushed,
 * and the frames run afterwards let the game act on them. The fixture adds a camera template and a
 * player to the world of PlayedTest. Results are read from Ines herself, as the way she covered or
 * the state she is in, and from two counters that the callbacks of a work raise.
 */
#pragma once

#include "ai/behavior_data.h"
#include "character/character_states.h"
#include "data/character_config.h"
#include "entity/player.h"
#include "support/played_test.h"

// Plays with the keys, and with fingers on the screen.
class ControlsTest : public PlayedTest {
protected:
    using State = eCharacterState;
    using PointerInput = engine::input::PointerInput;

    ControlsTest()
        : PlayedTest({"<template name='eye'><o><Camera/><CameraControl/><CCameraFollow size='4.25'/></o></template>"})
    {
        CPlayer::create(sEntityBaseBuild(0));
        Steer({0, 0}); // the test before may hold them
        Frames(1);
    }
    static CCharacterStates& States() { return *Ines().GetPart<CCharacterStates>(); }
    // One past the mouse's number, so that a finger is never taken for the mouse.
    static constexpr int THUMB = engine::input::MOUSE + 1;
    static void Finger(PointerInput::Kind kind, glm::vec2 pixel, int id = THUMB)
    {
        engine::input::Push(PointerInput{kind, id, pixel});
    }
    static void Steer(glm::vec2 way) { engine::input::Push(engine::input::SteerInput{way}); }
    // What it did in that time, in units of the world.
    glm::vec2 WayIn(int frames)
    {
        // A difference of places, not a length: from {4, 8} to {6, 7} it is {2, -1}.
        const glm::vec2 from = Ines().GetPlayerPos();
        Frames(frames);
        return Ines().GetPlayerPos() - from;
    }
    void Work(float seconds)
    {
        // The end and the breaking off are counted apart, so a test can tell which of them came,
        // and how often.
        States().SetCurState(sOperateData{.fRealTime = seconds,
                                          .onEndCallback = {m_listener, [this] { ++m_done; }},
                                          .onBreakOffCallback = {m_listener, [this] { ++m_brokenOff; }}});
    }

    // Into the hand.
    static CMateriel& Take(int32_t nID, int32_t nNum)
    {
        // Equipping alone doesn't select it. The three shortcuts are searched for its UID, and if
        // none has it, the current one stays.
        CMateriel& taken = Equip(nID, nNum);
        auto* pEquipment = Ines().GetPart<CEquipmentPart_Character>();
        for (int32_t i = 0; i < 3; ++i) {
            if (pEquipment->GetShortcutNode(i)->GetUID() == taken.GetUID())
                pEquipment->SetCurrentShortcut(i);
        }
        return taken;
    }

    int m_done = 0;
    int m_brokenOff = 0;
    engine::Tracked m_listener;
    static constexpr glm::vec2 LEFT{190, 180};
    static constexpr glm::vec2 RIGHT{1334 - 176, 180};
    // Of Ines, in units of the world.
    static float Speed() { return ToWorld(Table<CCharacterConfigLoader>().GetConfig(1)->nMoveSpeed_Normal); }
    static float SpeedInAFight() { return ToWorld(Table<CCharacterConfigLoader>().GetConfig(1)->nMoveSpeed_Fight); }
};
