#pragma once

#include <memory>

class CSqliteUtil;
struct sDBGameWorld;

// Reads a world back. A table that is absent is a kind without records, an unknown column is passed over, and a missing
// one leaves what a new record has.
class CDBLoader {
public:
    // Throws std::runtime_error when any of it can't be read, so that nobody takes half a world for a whole one.
    static std::unique_ptr<sDBGameWorld> Load(CSqliteUtil& db);
};
