#pragma once

#include "persistence/net/record.h"

namespace Server {

// The player's save as it travels to the servers: an archive with their password. Throws when there is none, or when it
// can't be read.
Bytes PackSave();

} // namespace Server
