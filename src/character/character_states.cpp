#include "character/character_state_base.h"

#include "core/event/listen.h"
#include "core/space/geometry.h"
#include "data/fields/unit.h"
#include "engine/app/time.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

static const CPartMaker<CCharacterStates> s_maker{eEntityType::Character};

namespace {

using enum eCharacterState;

template <class... States>
constexpr uint32_t Of(States... eStates)
{
    return ((1u << uint32_t(eStates)) | ...);
}
constexpr uint32_t NONE = 0;
constexpr uint32_t ALL = ~0u;
constexpr uint32_t ALL_BUT_IDLE = ~Of(Idle);

struct sRule {
    uint32_t nNotDuring; // it can't begin while one of these is under way
    uint32_t nGivesWayTo;
};

// By state. Searching counts as Operate where the first column is asked.
constexpr sRule RULES[] = {
    {NONE, ALL},                                                     // Idle
    {NONE, ALL},                                                     // Run
    {NONE, ALL},                                                     // RunFast
    {Of(Operate, Attack, Dead), ALL_BUT_IDLE},                       // AutoRun
    {NONE, Of(Dead)},                                                // Collect
    {Of(Attack, Dead), ALL_BUT_IDLE},                                // Operate
    {Of(Operate, Attack, Dead), Of(Operate, Attack, Dead)},          // UseMateriel
    {Of(Operate, Attack, Dead), Of(Operate, Attack, Dead, AutoRun)}, // Place
    {Of(Dead), Of(Dead)},                                            // Throw
    {NONE, Of(Operate, Collect, Dead)},                              // Attack
    {NONE, ALL_BUT_IDLE},                                            // Talk
    {NONE, ALL},                                                     // Hit
    {NONE, ALL},                                                     // Dead
};
static_assert(std::size(RULES) == size_t(End));

const sRule& RuleOf(const CCharacterStateBase& state)
{
    return RULES[size_t(state.GetState())];
}

} // namespace

CCharacterStates::CCharacterStates()
{
    for (size_t i = 0; i < m_arrayCharacterState.size(); ++i) {
        if (const auto make = CCharacterStateBase::Makers()[i]) {
            m_arrayCharacterState[i] = make();
            m_arrayCharacterState[i]->m_pStates = this;
            m_arrayCharacterState[i]->m_eState = eCharacterState(i);
        }
    }
}

CCharacterStates::~CCharacterStates() = default;

// Whoever waits for work to end hears that it did.
void CCharacterStates::OnRelease()
{
    if (m_curCharaterState)
        m_curCharaterState->ShutDown();
    m_curCharaterState = nullptr;
    for (const auto& pState : m_arrayCharacterState) {
        if (pState)
            pState->DropRefs();
    }
}

CCharacterStateBase* CCharacterStates::Find(eCharacterState eState) const
{
    return size_t(eState) < m_arrayCharacterState.size() ? m_arrayCharacterState[size_t(eState)].get() : nullptr;
}

std::optional<eCharacterState> CCharacterStates::GetCurState() const
{
    if (!m_curCharaterState)
        return {};
    const eCharacterState eState = m_curCharaterState->GetState();
    return eState == Collect ? Operate : eState;
}

bool CCharacterStates::CanEnterState(eCharacterState eState, std::string* pReason) const
{
    const CCharacterStateBase* pState = Find(eState);
    const std::optional<eCharacterState> eCurrent = GetCurState();
    if (!pState || eCurrent == eState || (eCurrent && (RuleOf(*pState).nNotDuring & Of(*eCurrent))))
        return false;
    std::string szReason;
    return pState->CanActive(pReason ? *pReason : szReason);
}

bool CCharacterStates::SetCurState(eCharacterState eState, bool bForce)
{
    auto* pState = static_cast<CCharacterStateBase*>(Enter(eState, bForce));
    if (pState)
        pState->Active();
    return pState;
}

engine::Tracked* CCharacterStates::Enter(eCharacterState eState, bool bForce)
{
    CCharacterStateBase* pState = Find(eState);
    if (!pState || GetCurState() == eState)
        return nullptr;
    const bool bGivesWay = !m_curCharaterState || (RuleOf(*m_curCharaterState).nGivesWayTo & Of(eState));
    if (!bForce && (!bGivesWay || !CanEnterState(eState)))
        return nullptr;
    // Who hears that its work was broken off may have begun something else already.
    for (CCharacterStateBase* pOld = nullptr; m_curCharaterState && m_curCharaterState != pOld;) {
        pOld = m_curCharaterState;
        pOld->BreakOff();
    }
    return m_curCharaterState = pState;
}

void CCharacterStates::RemoveState(CCharacterStateBase& state)
{
    if (&state != m_curCharaterState) {
        engine::log::Error("CCharacter RemoveState {}", engine::ReadableName(typeid(state)));
        return;
    }
    state.ShutDown();
    if (m_curCharaterState == &state) // nobody who heard of it has begun the next one
        m_curCharaterState = nullptr;
}

void CCharacterStates::SetInput(const sInputData& data)
{
    if (m_curCharaterState)
        m_curCharaterState->SetInput(data);
}

// Whoever leaves a place leaves what was to be done there.
void CCharacterStates::OnActiveAsCurrentCharacter()
{
    m_exitScene = On<eMSG::Game_Character_Exit_Scene>(*this, &CCharacterStates::Rest);
    Rest();
}

// It stays the present state, so that the character doesn't take up its work when it comes back.
void CCharacterStates::OnShutdownAsCurrentCharacter()
{
    m_exitScene.End();
    if (m_curCharaterState)
        m_curCharaterState->BreakOff();
}

// --- What states have in common

std::array<CCharacterStateBase::Maker, size_t(End)>& CCharacterStateBase::Makers()
{
    static std::array<Maker, size_t(End)> makers{};
    return makers;
}

void CCharacterStateBase::OnEnd()
{
    States().RemoveState(*this);
    GoNextState();
}

void CCharacterStateBase::PlayAnim(eCharaterAnimationState eAnim) const
{
    auto* pView = GetPart<CViewPart_Character>();
    if (!pView)
        return;
    pView->PlayAnim(eAnim);
    pView->HideFoot();
}

void CCharacterStateBase::PlayerMove(glm::vec2 v2Dir, eEntityUnitField eSpeed) const
{
    const float fSpeed = CUnitUtil::TranslateToWorld(float(Master().GetPropNum(CPropValue::AfterCul, eSpeed)));
    if (const float fLength = glm::length(v2Dir); fLength > 0)
        Master().SetPlayerPos(Master().GetPlayerPos() + v2Dir / fLength * fSpeed * engine::time::STEP, false);
}

void CCharacterStateBase::PlayerRotate(glm::vec2 v2Dir) const
{
    if (v2Dir == glm::vec2(0))
        return;
    const float fAngle = glm::degrees(std::atan2(v2Dir.y, v2Dir.x));
    if (auto* pView = GetPart<CViewPart_Character>())
        pView->PlayTurn(std::remainder(fAngle - Master().GetPlayerDirection(), 360.0f));
    Master().SetPlayerDirection(fAngle);
}

bool CCharacterStateBase::WalkByStick(const sInputData& data) const
{
    if (data.eJoystick != sInputData::eInputJoystick::Move)
        return false;
    if (data.eInput == sInputData::eInputType::PointerUp)
        PlayAnim(eCharaterAnimationState::Idle);
    if (data.eInput == sInputData::eInputType::Press) {
        PlayAnim(eCharaterAnimationState::Run);
        PlayerMove(data.v2Dir, UnitField_MoveSpeed_Fast);
        PlayerRotate(data.v2Dir);
    }
    return true;
}

void CCharacterStateBase::WalkBelow(const sInputData& data, eEntityUnitField eSpeed) const
{
    auto* pView = GetPart<CViewPart_Character>();
    if (data.eInput == sInputData::eInputType::Press) {
        PlayerMove(data.v2Dir, eSpeed);
        if (pView)
            pView->MoveFoot(data.v2Dir, eSpeed);
    } else if (pView) {
        pView->StopFoot();
    }
}
