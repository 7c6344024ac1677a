#pragma once

#include <cstdint>

// Makes this the account of the run: its folders, and the saves in them. The login's answer calls it; in local mode it is
// user 0 from the start.
void EnterAccount(int64_t nUserID);
