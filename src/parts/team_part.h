#pragma once

#include "entity/director.h"
#include "entity/part_needs.h"

#include <array>

// Who has joined the player, which three of them go out together, and who is in the player's hands. The first place is the
// main character's.
class CTeamPart : public CPart<CDirector, DirectorPart_TeamPart>, public ITeamPart {
public:
    using ITeamPart::SLOT;

    uint64_t GetCurrentCharacter() const override { return m_curCharacter; }
    // Whoever isn't there changes nothing.
    void SetCurrentCharacter(uint64_t uCharacterUID) override;

    // 0 is an empty place, and what there is outside of the team.
    uint64_t GetTeamCharacter(int32_t nPlace) const override;
    void SetTeamCharacter(int32_t nPlace, uint64_t uCharacterUID);

    void AddRecruitCharacter(uint64_t uCharacterUID);
    void RemoveRecruitCharacter(uint64_t uCharacterUID) { std::erase(m_listRecruitCharacters, uCharacterUID); }
    const std::vector<uint64_t>& GetAllRecruitCharacter() const { return m_listRecruitCharacters; }
    // Whether somebody of that row has joined, and who; whether somebody can go out, or why not. Nobody asks for it yet.
    bool IsRecruitCharacterExist(int32_t nConfigID, uint64_t& uCharacterUID) const;
    bool IsCharacterCanGoOut(uint64_t uCharacterUID, std::string& szReason) const;

    bool OnSetDataFromDB(const sDBEntityBase& record) override;
    bool OnExportDataToDB(sDBEntityBase& record) override;

private:
    uint64_t m_curCharacter = 0;
    std::array<uint64_t, TEAM_SIZE> m_arrayTeam{};
    std::vector<uint64_t> m_listRecruitCharacters; // in the order in which they came
};
