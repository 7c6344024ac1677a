#pragma once

#include "data/scene_obj_config.h"
#include "entity/character.h"
#include "entity/scene_obj_state.h"

#include <memory>

class CSceneObj;

// The looks that every thing has; a state may name others.
struct DSceneObjOrder {
    static constexpr std::string_view szNull = "null"; // stays as it is
    static constexpr std::string_view szDefault = "default";
    static constexpr std::string_view szOperate = "operate";
    static constexpr std::string_view szEnd = "end"; // nothing left to do here
};

// One state of a thing. When the thing is used, the present state does its work (OnKeep); when that is done it leaves, and
// the next state does its work in the same breath, until one waits for something. One that takes
// seconds after one that took some waits for the next press. A kind says what its work is:
//
//   class CSceneObjState_Empty : public CSceneObjState_Base {
//       void OnKeep() override { Exit(); }
//   };
//   static const CSceneObjStateKind<CSceneObjState_Empty> s_empty(eSceneObjState::Empty);
class CSceneObjState_Base : public engine::Tracked {
public:
    // The log hears of a parameter that can't be read; the state works without it.
    void Create(CSceneObj& master, const sSceneObjStateConfig& config);
    // The thing is gone, and with it all that this state waits for.
    void Release() { DropRefs(); }

    void Trigger(CCharacter* pInitiator);
    // Begins, and leaves its work for later.
    void ActiveState(CCharacter* pInitiator);

    virtual int32_t GetID() const { return m_pConfig->nID; }
    virtual std::string_view GetViewOrder() const { return m_pConfig->szViewOrder; }
    eSceneObjState GetState() const { return m_pConfig->eClass; }
    const std::string& GetDesc() const { return m_pConfig->szStringDesc; }
    // In the place, and on the button. A state's own come before those of its thing.
    const std::string& GetScenePic() const;
    const std::string& GetUIPic() const;

protected:
    // Reads what the row says to this kind alone. False when it can't be read.
    virtual bool OnCreate() { return true; }
    virtual void OnEnter() {}  // it is the present one now, before any work
    virtual void OnKeep() = 0; // after its seconds, at each use until it exits
    virtual void OnExit() {}
    virtual void ExTrigger();

    // It is done, or it didn't work out this time. A state that is over already hears nothing of either.
    void Exit();
    void ExitFail();
    void Enter();
    bool IsCurrent() const;

    CSceneObj& Master() const { return *m_pMaster; }
    const sSceneObjStateConfig& Config() const { return *m_pConfig; }
    CCharacter* GetInitiator() const { return m_pInitiator.Get(); }

private:
    glm::vec2 GetWayToSign() const;
    bool IsBehind() const;
    void ExKeep();
    void Record(sSceneObjStateConfig::eRecordType eRecord) const;

    CSceneObj* m_pMaster = nullptr;
    const sSceneObjStateConfig* m_pConfig = nullptr;
    engine::Ref<CCharacter> m_pInitiator; // whoever used it last
    bool m_bFirstTimeEnter = false;       // it has not failed since it began
    bool m_bExiting = false;
};

// Both stand in every chain, without a row.
class CSceneObjState_Start : public CSceneObjState_Base {
public:
    int32_t GetID() const override { return 0; }
    std::string_view GetViewOrder() const override { return DSceneObjOrder::szDefault; }

private:
    void OnKeep() override { Exit(); }
};

class CSceneObjState_End : public CSceneObjState_Base {
public:
    static constexpr int32_t ID = SCENE_OBJ_END_STATE;

    int32_t GetID() const override { return ID; }
    std::string_view GetViewOrder() const override { return DSceneObjOrder::szEnd; }

private:
    void OnEnter() override;
    void OnKeep() override {}
};

class CSceneObjStateCreater {
public:
    // Of a row of the table. None, with a line in the log, for one that isn't there and for a kind that nobody made.
    static std::unique_ptr<CSceneObjState_Base> Create(CSceneObj& master, int32_t nConfigID);

private:
    template <class>
    friend class CSceneObjStateKind;
    using Maker = std::unique_ptr<CSceneObjState_Base> (*)();
    static std::map<eSceneObjState, Maker>& Makers();
};

// Beside the code of each kind.
template <class State>
class CSceneObjStateKind {
public:
    explicit CSceneObjStateKind(eSceneObjState eState)
    {
        CSceneObjStateCreater::Makers()[eState] = []() -> std::unique_ptr<CSceneObjState_Base> {
            return std::make_unique<State>();
        };
    }
};
