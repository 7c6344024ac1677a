#pragma once

#include "data/action_config.h"
#include "data/params.h"
#include "engine/object/callback.h"

#include <map>
#include <memory>

// Content asks for things to happen by the number of a group in Action.csv. Its rows are carried out one after another:
// the next begins when the one before has ended. A group ends with the world that it was started in.
//
//   CActionFactory::ExAction(config.nAcceptAction, uCharacterUID);
class CActionFactory {
public:
    // For the entity that it happens to. 0 is no group.
    static void ExAction(int32_t nGroupID, uint64_t uUID);
    // What groups still wait with happens now: nothing else remembers it.
    static void HurryAll();
    static bool IsHurrying(); // what is only heard has missed its moment
    static bool IsBusy();     // some still wait with something
};

// What a row does. A kind is a class, and its Do takes the row's parameters as it needs them:
//
//   struct CAction_RecordBoDengTalk : CActionBase {
//       eResult Do(int32_t nTalkID);
//   };
class CActionBase : public engine::Tracked {
public:
    // One that goes on says OnEnd() when it is done. A failure is told, and the next row follows.
    enum eResult { Ended, GoesOn, Failed };

    void Prepare(uint64_t uUID, engine::Callback<void()> onEnd)
    {
        m_uTriggerUID = uUID;
        m_onEndCallback = std::move(onEnd);
    }

protected:
    void OnEnd() { std::exchange(m_onEndCallback, nullptr)(); }

    uint64_t m_uTriggerUID = 0; // whom the group was started for

private:
    engine::Callback<void()> m_onEndCallback;
};

// The kinds stand above everybody who starts a group. They make themselves known in one table:
//
//   const CActionKinds s_kinds{
//       {sActionConfig::eActionType::RecordBoDengTalk, Action<CAction_RecordBoDengTalk>("what the log says")},
//   };
struct sActionKind {
    using Start = CActionBase::eResult (*)(CActionBase& action, const sActionConfig& config);

    std::shared_ptr<CActionBase> (*make)();
    Start start;
    const char* szError; // told with the group's id when a row fails; none fails silently
};

class CActionKinds {
public:
    using KindMap = std::map<sActionConfig::eActionType, sActionKind>;

    CActionKinds(const KindMap& dicKind) { All().insert(dicKind.begin(), dicKind.end()); }
    // None for a kind that isn't there.
    static const sActionKind* Find(sActionConfig::eActionType eType);

private:
    static KindMap& All();
};

template <class Kind, class... Params>
CActionBase::eResult StartAction(Kind& action, CActionBase::eResult (Kind::*Do)(Params...), const sActionConfig& config)
{
    std::tuple<std::decay_t<Params>...> params;
    if (!ReadParams(config, params))
        return CActionBase::Failed;
    return std::apply([&](auto&... param) { return (action.*Do)(param...); }, params);
}

template <class Kind>
sActionKind Action(const char* szError = nullptr)
{
    return {[]() -> std::shared_ptr<CActionBase> { return std::make_shared<Kind>(); },
            [](CActionBase& action, const sActionConfig& config) {
                return StartAction(static_cast<Kind&>(action), &Kind::Do, config);
            },
            szError};
}
