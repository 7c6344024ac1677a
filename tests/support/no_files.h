#pragma once

#include <sys/resource.h>

// As long as one lives, no file can be opened: there are too many.
class NoFiles {
public:
    NoFiles()
    {
        getrlimit(RLIMIT_NOFILE, &m_usual);
        const rlimit none{0, m_usual.rlim_max};
        setrlimit(RLIMIT_NOFILE, &none);
    }
    ~NoFiles() { setrlimit(RLIMIT_NOFILE, &m_usual); }

private:
    rlimit m_usual;
};
