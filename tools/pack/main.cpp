#include "packer.h"

#include <cstdio>

// pack CONTENT TARGET CACHE [CODE...]
int main(int argc, char** argv)
{
    if (argc < 4) {
        std::fputs("usage: pack CONTENT TARGET CACHE [CODE...]\n"
                   "with folders of code it lists what is in CONTENT and used nowhere\n",
                   stderr);
        return 2;
    }
    Packer packer(argv[1], argv[2], argv[3]);
    const bool good = packer.Pack();
    for (const std::string& fault : packer.Faults())
        std::fprintf(stderr, "%s\n", fault.c_str());
    if (good && argc > 4) {
        for (const std::string& entry : packer.Unused({argv + 4, argv + argc}))
            std::fprintf(stderr, "%s is used nowhere\n", entry.c_str());
    }
    return good ? 0 : 1;
}
