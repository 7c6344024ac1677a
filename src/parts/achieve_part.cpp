#include "parts/achieve_part.h"

#include "character/fly_hp.h"
#include "core/event/listen.h"
#include "data/table.h"

namespace {

const CPartMaker<CAchievePart> s_maker{eEntityType::Director};

using Level = sAchieveConfig::eAchieveLevel;

} // namespace

// --- One of them

Level CAchieveNode::GetAchieveLevel() const
{
    Level eLevel = Level::Null;
    for (const sAchieveConfig::sNode& node : m_config.listAchieveNode) {
        if (m_nCount >= node.nTargetCount)
            eLevel = node.eTargetLevel;
    }
    return eLevel;
}

int32_t CAchieveNode::GetTargetCount() const
{
    int32_t nTarget = 0;
    for (const sAchieveConfig::sNode& node : m_config.listAchieveNode) {
        nTarget = node.nTargetCount;
        if (m_nCount < nTarget)
            break;
    }
    return nTarget;
}

std::string CAchieveNode::GetAchieveLevelIcon() const
{
    switch (GetAchieveLevel()) {
    case Level::Gold: return "new_ui_chengjiu_jiangbei_jin.png";
    case Level::Silver: return "new_ui_chengjiu_jiangbei_yin.png";
    default: return "";
    }
}

void CAchieveNode::Record(int32_t nCount, int32_t nParam_1, int32_t nParam_2)
{
    const auto passes = [](int32_t nFilter, int32_t nParam) { return nFilter == 0 || nFilter == nParam; };
    if (!passes(m_config.nParam_1, nParam_1) || !passes(m_config.nParam_2, nParam_2))
        return;
    const Level eOld = GetAchieveLevel();
    if (std::numeric_limits<int32_t>::max() - nCount >= m_nCount)
        m_nCount = m_nCount + nCount;
    if (GetAchieveLevel() <= eOld)
        return;
    Fire<eMSG::Game_Player_AchieveReach>({m_config.nID, int32_t(GetAchieveLevel())});
    CClientGlobal::Instance()->GetTipsSystem().PlayCommonTips(eCommonTipType::Achieve, m_config.nID);
}

// --- All of them

bool CAchievePart::OnCreate()
{
    for (const sAchieveConfig* pConfig : Table<CAchieveConfigLoader>().GetAllConfig())
        m_dicAchieveNode.emplace(pConfig->nID, *pConfig);
    return true;
}

const CAchieveNode* CAchievePart::GetAchieve(int32_t nID) const
{
    const auto found = m_dicAchieveNode.find(nID);
    return found == m_dicAchieveNode.end() ? nullptr : &found->second;
}

const CAchieveNode* CAchievePart::GetAchieve(sAchieveConfig::eAchieveType eType, int32_t nParam_1,
                                             int32_t nParam_2) const
{
    for (const auto& [nID, node] : m_dicAchieveNode) {
        const sAchieveConfig& config = node.GetConfig();
        if (config.eType == eType && config.nParam_1 == nParam_1 && config.nParam_2 == nParam_2)
            return &node;
    }
    return nullptr;
}

void CAchievePart::RecordAchieve(sAchieveConfig::eAchieveType eType, int32_t nCount, int32_t nParam_1, int32_t nParam_2)
{
    for (auto& [nID, node] : m_dicAchieveNode) {
        if (node.GetConfig().eType == eType)
            node.Record(nCount, nParam_1, nParam_2);
    }
}

void CAchievePart::RecordKill(int32_t nMonsterType, const engine::Object* pWhere)
{
    constexpr auto KILL = sAchieveConfig::eAchieveType::KillMonster_Type;
    constexpr glm::vec2 ABOVE(0, 0.8f);
    const CAchieveNode* pNode = GetAchieve(KILL, nMonsterType, 0);
    if (!pNode)
        return;
    RecordAchieve(KILL, 1, nMonsterType, 0);
    const std::string szCup = pNode->GetAchieveLevelIcon();
    if (pWhere)
        CUIFlyAchieve::Show(
            pWhere->Position() + ABOVE, szCup.empty() ? pNode->GetConfig().szIcon : szCup,
            fmt::format("{}  {}/{}", pNode->GetConfig().szStringName, pNode->GetCount(), pNode->GetTargetCount()));
}

bool CAchievePart::OnSetDataFromDB(const sDBEntityBase& record)
{
    for (const sDBDirectorNode_Achieve& saved : static_cast<const sDBDirector&>(record).listAchieve) {
        const auto found = m_dicAchieveNode.find(saved.nAchieveID);
        if (found != m_dicAchieveNode.end())
            found->second.SetCount(saved.nCount);
    }
    return true;
}

bool CAchievePart::OnExportDataToDB(sDBEntityBase& record)
{
    for (const auto& [nID, node] : m_dicAchieveNode)
        static_cast<sDBDirector&>(record).listAchieve.push_back({nID, node.GetCount()});
    return true;
}
