#include "parts/team_part.h"

#include "combat/fight_part.h"
#include "core/event/listen.h"
#include "core/text/language_mgr.h"
#include "entity/entity_system.h"

static const CPartMaker<CTeamPart> s_maker{eEntityType::Director};

namespace {

CCharacter* Character(uint64_t uUID)
{
    return EntitySystem().GetEntityMgr<CCharacter>(CEntitySystem::Character, uUID);
}

// Saves know people by their rows: they get other UIDs whenever a world is built.
uint64_t CharacterOf(int32_t nConfigID)
{
    const auto* pCharacter = EntitySystem().FindFirst<CCharacter>(CEntitySystem::Character, nConfigID);
    return pCharacter ? pCharacter->GetUID() : 0;
}

} // namespace

void CTeamPart::SetCurrentCharacter(uint64_t uCharacterUID)
{
    CCharacter* pNew = Character(uCharacterUID);
    if (uCharacterUID == m_curCharacter || !pNew)
        return;
    if (CCharacter* pOld = Character(m_curCharacter))
        pOld->ShutdownAsCurrentCharacter();
    const uint64_t uOld = std::exchange(m_curCharacter, uCharacterUID);
    pNew->ActiveAsCurrentCharacter();
    Fire<eMSG::Game_Character_ChangeCurCharacter>({uOld, uCharacterUID});
}

uint64_t CTeamPart::GetTeamCharacter(int32_t nPlace) const
{
    return nPlace >= 0 && nPlace < TEAM_SIZE ? m_arrayTeam[size_t(nPlace)] : 0;
}

void CTeamPart::SetTeamCharacter(int32_t nPlace, uint64_t uCharacterUID)
{
    if (nPlace < 0 || nPlace >= TEAM_SIZE)
        return;
    m_arrayTeam[size_t(nPlace)] = uCharacterUID;
    Fire<eMSG::Game_Director_TeamCharaterChange>();
}

void CTeamPart::AddRecruitCharacter(uint64_t uCharacterUID)
{
    if (std::ranges::find(m_listRecruitCharacters, uCharacterUID) == m_listRecruitCharacters.end())
        m_listRecruitCharacters.push_back(uCharacterUID);
}

bool CTeamPart::IsRecruitCharacterExist(int32_t nConfigID, uint64_t& uCharacterUID) const
{
    const uint64_t uUID = CharacterOf(nConfigID);
    uCharacterUID = std::ranges::count(m_listRecruitCharacters, uUID) ? uUID : 0;
    return uCharacterUID != 0;
}

bool CTeamPart::IsCharacterCanGoOut(uint64_t uCharacterUID, std::string& szReason) const
{
    constexpr int32_t TEXT_DEAD = 1721;
    const CCharacter* pCharacter = Character(uCharacterUID);
    const auto* pFight = pCharacter ? pCharacter->GetPart<CFightPart>() : nullptr;
    const bool bIsDead = pFight && pFight->IsDead();
    szReason = bIsDead ? TextOf(TEXT_DEAD) : "";
    return pCharacter && !bIsDead;
}

// Somebody must be in the player's hands, whatever a save says.
bool CTeamPart::OnSetDataFromDB(const sDBEntityBase& record)
{
    const auto& director = static_cast<const sDBDirector&>(record);
    for (const int32_t nConfigID : director.listCharacter) {
        if (const uint64_t uUID = CharacterOf(nConfigID))
            AddRecruitCharacter(uUID);
    }
    for (size_t i = 0; i < m_arrayTeam.size(); ++i) {
        if (const uint64_t uUID = CharacterOf(director.arrayTeamCharacter[i]))
            m_arrayTeam[i] = uUID;
    }
    if (const CCharacter* pMain = m_arrayTeam[0] == 0 ? Owner().GetMainCharacter() : nullptr)
        m_arrayTeam[0] = pMain->GetUID();
    return true;
}

bool CTeamPart::OnExportDataToDB(sDBEntityBase& record)
{
    auto& director = static_cast<sDBDirector&>(record);
    for (const uint64_t uUID : m_listRecruitCharacters) {
        if (const CCharacter* pCharacter = Character(uUID))
            director.listCharacter.push_back(pCharacter->GetConfigID());
    }
    for (size_t i = 0; i < m_arrayTeam.size(); ++i) {
        if (const CCharacter* pCharacter = Character(m_arrayTeam[i]))
            director.arrayTeamCharacter[i] = pCharacter->GetConfigID();
    }
    return true;
}
