#pragma once

#include <string>

// A line that somebody says, in the speech bubble over him; see CUIHeadTalk.
struct sHeadTalkData {
    std::string szText;
    float fDelayTime = 0; // seconds before it shows
    float fKeepTime = 0;  // and for which it stays; 0: the usual time
};
