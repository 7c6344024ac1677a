#pragma once

#include "character/input_data.h"
#include "engine/ui/image.h"
#include "engine/ui/pointers.h"

class CCharacter;

// Hands what a control does to the character in the player's hands. False when there is nobody.
bool SendInput(const sInputData& data);
// How far one throws or sets what one aims with.
float GetThrowReach(const CCharacter& character);

// A stick on the screen: a ring, and a knob in it that follows the finger. The finger that takes it keeps it; others mean
// nothing to it meanwhile. Its points are pixels.
class CUIJoystick : public engine::Component {
public:
    // With a mouse the ring of the attack stick stays hidden.
    enum class eInputMode : int32_t { Mobile = 0, PC = 1 };

    // The window calls it when everything has its place.
    void Init();
    // Whether a finger has it.
    bool IsHeld() const { return m_bIsMoving; }
    // Lets go. The character is told.
    virtual void ResetDrag();
    void SetOperationMode(eInputMode eMode) { m_eInputMode = eMode; }

    void OnDisabled() override { ResetDrag(); }

protected:
    friend void Register(engine::ClassOf<CUIJoystick>&);

    void InitDrag(const engine::PointerEvent& pointer);
    bool IsDraggedBy(const engine::PointerEvent& pointer) const
    {
        return m_bIsMoving && pointer.id == m_nDragPointerID;
    }
    // On the knob, and round it as far as the ring is wide.
    bool IsPointerInJoystick(glm::vec2 v2PointerPos) const;
    // Of the ring, in pixels.
    float GetRingRadius() const;
    // No further from the ring's middle than the ring is wide.
    glm::vec2 WithinRing(glm::vec2 v2Pos) const;
    glm::vec2 GetDrag() const { return m_CurPoint - m_OriginPoint; }
    // A finger never lies quite still.
    bool IsDrawn() const;
    void DrawStick();

    engine::Ref<engine::Image> m_imgFront;
    engine::Ref<engine::Image> m_imgBack;
    glm::vec2 m_CurPoint{0, 0};    // of the knob
    glm::vec2 m_OriginPoint{0, 0}; // of the ring
    bool m_bIsMoving = false;
    eInputMode m_eInputMode = eInputMode::Mobile;

private:
    glm::vec2 m_v2ResetPos{0, 0}; // of both, in the stick
    int m_nDragPointerID = -1;
};
