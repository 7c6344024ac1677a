#pragma once

#include <cstdint>
#include <string>

// The question whether to leave the running game, with what is saved of it. The text has a place for that.
std::string AskToLeave(int32_t nTextID);
