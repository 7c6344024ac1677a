#include "packer.h"

#include <cstdio>

// pack CONTENT TARGET CACHE
int main(int argc, char** argv)
{
    if (argc != 4) {
        std::fputs("usage: pack CONTENT TARGET CACHE\n", stderr);
        return 2;
    }
    Packer packer(argv[1], argv[2], argv[3]);
    const bool good = packer.Pack();
    for (const std::string& fault : packer.Faults())
        std::fprintf(stderr, "%s\n", fault.c_str());
    return good ? 0 : 1;
}
