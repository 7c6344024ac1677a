#include <gtest/gtest.h>

int main(int argc, char** argv)
{
    setenv("ALSOFT_DRIVERS", "null", 0); // sounds play, and nobody is disturbed
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
