#pragma once

#include <cstdint>
#include <map>
#include <vector>

// Shortest ways through a small graph whose points have ids of any kind. It takes at most as many ids as it was made for;
// costs along a way must fit in 32 bits. Nobody asks for it yet.
class CGraphDijkstra {
public:
    struct sDijkstraResult {
        int32_t nDistance = 0;
        std::vector<int32_t> listPath; // ids from the start to the end, both included
    };

    explicit CGraphDijkstra(int32_t nPointNum);
    void Clear();

    // What it costs to go from one id to each of its neighbours.
    bool FillData(int32_t nID, const std::map<int32_t, int32_t>& dicConnectNode);
    // Works out all ways from one id; then GetPath tells one after another.
    void CulPath(int32_t nStartID);
    // False when there is no way.
    bool GetPath(int32_t nEndID, sDijkstraResult& pResult) const;

    // A new id gets the next index.
    int32_t GetIndexByID(int32_t nID);
    int32_t GetIDByIndex(int32_t nIndex) const;
    int32_t GetDistance(int32_t nStartIndex, int32_t nEndIndex) const;
    int32_t GetPointNum() const { return m_PointNum; }
    bool IsIDLegal(int32_t nID) const { return dicIndex.contains(nID); }

private:
    static constexpr int32_t NO_EDGE = 0x7FFFFFFF;

    const int32_t m_PointNum;
    std::vector<int32_t> matrix; // costs, a row for each index
    std::map<int32_t, int32_t> dicIndex;
    std::vector<int32_t> m_Distlist;
    std::vector<int32_t> m_Prevlist; // -1: the start, or no way there
    std::vector<bool> m_bSign;       // those whose way is settled
};
