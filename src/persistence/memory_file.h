#pragma once

#include <memory>
#include <string>

struct sqlite3;
struct sqlite3_vfs;

// Lets a database live in a string in place of a file. The string must outlive the connection, and so must this.
class CMemoryFile {
public:
    explicit CMemoryFile(std::string& bytes);
    ~CMemoryFile();

    // Like sqlite3_open; answers its result. One thread at a time may use the connection.
    int Open(sqlite3** pConnection);

private:
    std::string m_szName;
    std::unique_ptr<sqlite3_vfs> m_vfs;
};
