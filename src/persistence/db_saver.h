#pragma once

class CSqliteUtil;
struct sDBGameWorld;

// Writes a world into a new database. The tables are those of db_format.h; a kind without records has none.
class CDBSaver {
public:
    // Throws std::runtime_error when any of it fails.
    static void Save(CSqliteUtil& db, const sDBGameWorld& world);
};
