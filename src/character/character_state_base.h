#pragma once

#include "character/character_states.h"
#include "character/view_part.h"
#include "engine/app/log.h"

// One of the things that a character can be doing. A new one says in the table of character_states.cpp when it may begin and
// what may end it, and beside its own code:
//
//   static const CStateMaker<CCharacterStateTalk> s_talk(eCharacterState::Talk);
class CCharacterStateBase : public engine::Tracked {
public:
    virtual void Active() {}
    // It ends by itself, or with its character.
    virtual void ShutDown() {}
    // Something else takes its place. Who leaves the player's hands may hear it twice.
    virtual void BreakOff() { ShutDown(); }

    // Besides what the table says.
    virtual bool CanActive(std::string& /*szReason*/) const { return true; }
    virtual void SetInput(const sInputData&) {}

    eCharacterState GetState() const { return m_eState; }

protected:
    CCharacterStates& States() const { return *m_pStates; }
    CCharacter& Master() const { return m_pStates->Owner(); }
    template <class Part>
    Part* GetPart() const
    {
        return Master().GetPart<Part>();
    }

    virtual void GoNextState() { States().SetCurState(eCharacterState::Idle); }
    virtual void OnEnd();

    // A clip of the body, with the feet in it.
    void PlayAnim(eCharaterAnimationState eAnim) const;
    // One step of physics along the stick, at one of the character's speeds.
    void PlayerMove(glm::vec2 v2Dir, eEntityUnitField eSpeed) const;
    void PlayerRotate(glm::vec2 v2Dir) const;
    // What the move stick does in most states. True when it was that stick.
    bool WalkByStick(const sInputData& data) const;
    // What it does while the body is busy: only the feet walk.
    void WalkBelow(const sInputData& data, eEntityUnitField eSpeed) const;

private:
    friend class CCharacterStates;
    template <class>
    friend class CStateMaker;
    using Maker = std::unique_ptr<CCharacterStateBase> (*)();

    static std::array<Maker, size_t(eCharacterState::End)>& Makers();

    CCharacterStates* m_pStates = nullptr;
    eCharacterState m_eState = eCharacterState::End;
};

// A state that is about something, and keeps that while it lasts.
template <class Data>
class CCharacterStateFor : public CCharacterStateBase, public IStateFor<Data> {
public:
    void Active() final
    {
        engine::log::Error("{}  Active obj = null", engine::ReadableName(typeid(*this)));
        OnEnd();
    }
    void Active(const Data& data) final
    {
        m_pCurData = data;
        OnActive(data);
    }

protected:
    virtual void OnActive(const Data& data) = 0;
    // Whoever asked for it hears of it once, and may ask for the next at once.
    void Tell(engine::Callback<void()> Data::*callback)
    {
        if (const std::optional<Data> data = std::exchange(m_pCurData, {}))
            ((*data).*callback)();
    }

    std::optional<Data> m_pCurData;
};

template <class State>
class CStateMaker {
public:
    explicit CStateMaker(eCharacterState eState)
    {
        CCharacterStateBase::Makers()[size_t(eState)] = []() -> std::unique_ptr<CCharacterStateBase> {
            return std::make_unique<State>();
        };
    }
};
