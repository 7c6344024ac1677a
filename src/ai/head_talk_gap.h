#pragma once

#include <cstdint>

// Says when it is time for a word again: every so many times.
class CHeadTalkGap {
public:
    CHeadTalkGap(int32_t nGap, int32_t nFirst) : m_nTalkGap(nGap), m_nTalkTimeCount(nGap - nFirst) {}
    bool IsTime() { return ++m_nTalkTimeCount % m_nTalkGap == 0; }

private:
    const int32_t m_nTalkGap;
    int32_t m_nTalkTimeCount;
};
