#pragma once

#include "character/input_data.h"
#include "entity/character.h"
#include "entity/part_needs.h"

#include <array>
#include <optional>

class CCharacterStateBase;

enum class eCharacterState : int32_t {
    Idle = 0,
    Run = 1,
    RunFast = 2,
    AutoRun = 3,
    Collect = 4,
    Operate = 5,
    UseMateriel = 6,
    Place = 7,
    Throw = 8,
    Attack = 9,
    Talk = 10,
    Hit = 11,
    Dead = 12,
    End = 13,
};

// What those have to say who ask for a state that takes up something of theirs. One of the two callbacks is told, once.

// Searching: nothing but force ends it early.
struct sCollectData {
    static constexpr auto STATE = eCharacterState::Collect;
    float fRealTime = 0;   // seconds
    glm::vec2 v2Way{0, 0}; // to what is worked at; she turns there
    engine::Callback<void()> onEndCallback;
    engine::Callback<void()> onBreakOffCallback;
};
// Work behind a bar over one's head. Whoever moves breaks it off.
struct sOperateData {
    static constexpr auto STATE = eCharacterState::Operate;
    float fRealTime = 0;
    glm::vec2 v2Way{0, 0};
    engine::Callback<void()> onEndCallback;
    engine::Callback<void()> onBreakOffCallback;
    std::string szTextTips; // over the bar; empty for the usual text
};
// Walks there by itself. Where there is no way, neither callback is told.
struct sAutoRunData {
    static constexpr auto STATE = eCharacterState::AutoRun;
    glm::vec2 v2TargetPos{0, 0};
    engine::Callback<void()> onEndCallback;
    engine::Callback<void()> onBreakOffCallback;
};
struct sTalkData {
    static constexpr auto STATE = eCharacterState::Talk;
    uint64_t uTarget = 0; // to whom
};

template <class Data>
struct IStateFor {
    virtual ~IStateFor() = default;
    virtual void Active(const Data& data) = 0;
};

// What a character is doing: one thing at a time. The player's input, the character's work and its enemies ask for the next:
//
//   auto* pStates = pCharacter->GetPart<CCharacterStates>();
//   pStates->SetCurState(eCharacterState::Hit);
//   pStates->SetCurState(sOperateData{.fRealTime = 2, .onEndCallback = {*this, &CDoor::Open}});
class CCharacterStates : public CPart<CCharacter, CharacterPart_States>, public IOnScreenPart {
public:
    CCharacterStates();
    ~CCharacterStates() override;

    // False when it is refused, or under way already. Force asks neither the present state nor the next one.
    bool SetCurState(eCharacterState eState, bool bForce = false);
    template <class Data>
    bool SetCurState(const Data& data, bool bForce = false)
    {
        auto* pState = dynamic_cast<IStateFor<Data>*>(Enter(Data::STATE, bForce));
        if (pState)
            pState->Active(data);
        return pState;
    }
    // Whether the state itself could begin now; the present one may still refuse to end. The reason is for the player, and
    // often there is none to tell.
    bool CanEnterState(eCharacterState eState, std::string* pReason = nullptr) const;

    // None until the character is in the player's hands for the first time. Who searches counts as one who operates.
    std::optional<eCharacterState> GetCurState() const;
    void SetInput(const sInputData& data);
    // For states that have come to their end.
    void RemoveState(CCharacterStateBase& state);

    void OnActiveAsCurrentCharacter() override;
    void OnShutdownAsCurrentCharacter() override;

protected:
    void OnRelease() override;

private:
    friend class CCharacterStateBase;

    void Rest() { SetCurState(eCharacterState::Idle, true); }
    engine::Tracked* Enter(eCharacterState eState, bool bForce); // the state, which is to begin
    CCharacterStateBase* Find(eCharacterState eState) const;

    std::array<std::unique_ptr<CCharacterStateBase>, size_t(eCharacterState::End)> m_arrayCharacterState;
    CCharacterStateBase* m_curCharaterState = nullptr;
    engine::Token m_exitScene;
};
