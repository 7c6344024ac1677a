#include "core/space/graph.h"

#include "engine/app/log.h"

#include <algorithm>

CGraphDijkstra::CGraphDijkstra(int32_t nPointNum) : m_PointNum(nPointNum)
{
    Clear();
}

void CGraphDijkstra::Clear()
{
    matrix.assign(size_t(m_PointNum) * size_t(m_PointNum), NO_EDGE);
    dicIndex.clear();
}

int32_t CGraphDijkstra::GetIndexByID(int32_t nID)
{
    if (const auto known = dicIndex.find(nID); known != dicIndex.end())
        return known->second;
    if (int32_t(dicIndex.size()) >= m_PointNum) {
        engine::log::Error("传入ID 个数超过了分配的空间");
        return 0;
    }
    const int32_t nIndex = int32_t(dicIndex.size());
    dicIndex.emplace(nID, nIndex);
    return nIndex;
}

int32_t CGraphDijkstra::GetIDByIndex(int32_t nIndex) const
{
    const auto found =
        std::find_if(dicIndex.begin(), dicIndex.end(), [nIndex](const auto& one) { return one.second == nIndex; });
    return found == dicIndex.end() ? 0 : found->first;
}

int32_t CGraphDijkstra::GetDistance(int32_t nStartIndex, int32_t nEndIndex) const
{
    return nStartIndex == nEndIndex ? 0 : matrix[size_t(nStartIndex) * size_t(m_PointNum) + size_t(nEndIndex)];
}

bool CGraphDijkstra::FillData(int32_t nID, const std::map<int32_t, int32_t>& dicConnectNode)
{
    const size_t nFrom = size_t(GetIndexByID(nID));
    for (const auto& [nNeighbour, nCost] : dicConnectNode)
        matrix[nFrom * size_t(m_PointNum) + size_t(GetIndexByID(nNeighbour))] = nCost;
    return true;
}

void CGraphDijkstra::CulPath(int32_t nStartID)
{
    m_Distlist.assign(size_t(m_PointNum), 0);
    m_Prevlist.assign(size_t(m_PointNum), 0);
    m_bSign.assign(size_t(m_PointNum), false);
    if (!IsIDLegal(nStartID)) {
        engine::log::Error("传入nStartID ID并未记录在图中");
        return;
    }
    const int32_t nStart = GetIndexByID(nStartID);
    for (int32_t i = 0; i < m_PointNum; ++i) {
        m_Distlist[size_t(i)] = GetDistance(nStart, i);
        m_Prevlist[size_t(i)] = i == nStart || m_Distlist[size_t(i)] == NO_EDGE ? -1 : nStart;
    }
    m_bSign[size_t(nStart)] = true;

    while (true) {
        int32_t nNearest = -1;
        for (int32_t i = 0; i < m_PointNum; ++i) {
            const int32_t nLeast = nNearest < 0 ? NO_EDGE : m_Distlist[size_t(nNearest)];
            if (!m_bSign[size_t(i)] && m_Distlist[size_t(i)] < nLeast)
                nNearest = i;
        }
        if (nNearest < 0)
            return;
        m_bSign[size_t(nNearest)] = true;
        for (int32_t i = 0; i < m_PointNum; ++i) {
            const int32_t nEdge = GetDistance(nNearest, i);
            if (m_bSign[size_t(i)] || nEdge == NO_EDGE || m_Distlist[size_t(nNearest)] + nEdge >= m_Distlist[size_t(i)])
                continue;
            m_Distlist[size_t(i)] = m_Distlist[size_t(nNearest)] + nEdge;
            m_Prevlist[size_t(i)] = nNearest;
        }
    }
}

bool CGraphDijkstra::GetPath(int32_t nEndID, sDijkstraResult& pResult) const
{
    pResult = {};
    const auto end = dicIndex.find(nEndID);
    if (end == dicIndex.end()) {
        engine::log::Error("传入nEndID ID并未记录在图中");
        return false;
    }
    const size_t nEnd = size_t(end->second);
    if (m_bSign.empty() || !m_bSign[nEnd])
        return false;
    pResult.nDistance = m_Distlist[nEnd];
    for (int32_t nIndex = end->second; nIndex >= 0; nIndex = m_Prevlist[size_t(nIndex)])
        pResult.listPath.insert(pResult.listPath.begin(), GetIDByIndex(nIndex));
    return true;
}
