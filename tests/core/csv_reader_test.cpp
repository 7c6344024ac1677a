#include "core/files/csv_reader.h"

#include <gtest/gtest.h>

namespace {

using BaseCore::CCSVNode;

TEST(CSVReader, ReadsTitlesAndRowsAsTheyAreWritten)
{
    CCSVNode table;
    EXPECT_TRUE(table.InitData("ID,,Name\r\nnote\r\nnote\r\n1,,A<n>B\r\n#2,,x\r\n\r\n3, ,\"C,D\""));
    EXPECT_EQ(table.GetTotalComs(), 3);
    EXPECT_EQ(table.GetTotalRows(), 3);
    EXPECT_EQ(table.GetValue(0, "Name"), "A\nB");
    EXPECT_EQ(table.GetValue(1, "ID"), "");
    EXPECT_EQ(table.GetValue(2, 1), " ");
    EXPECT_EQ(table.GetValue(2, 2), "C");
    EXPECT_EQ(table.GetValue(2, 3), "D");
    EXPECT_EQ(table.GetLine(2), 7);
    for (const std::string_view none :
         {table.GetValue(1, 1), table.GetValue(2, 4), table.GetValue(3, 0), table.GetValue(0, "name")})
        EXPECT_EQ(none, "");
}

TEST(CSVReader, OnlyACarriageReturnEndsALine)
{
    CCSVNode table;
    EXPECT_TRUE(table.InitData("ID\n1\n2\n3\n4"));
    EXPECT_EQ(table.GetTotalRows(), 0);
    EXPECT_TRUE(table.InitData("ID,Name\rn\rn\r1,A\r2,B"));
    EXPECT_EQ(table.GetValue(0, "Name\r"), "A\r");
    EXPECT_EQ(table.GetValue(1, 1), "B");
    EXPECT_TRUE(table.InitData(""));
    EXPECT_EQ(table.GetTotalComs(), 0);
}

TEST(CSVReader, ATitleThatStandsTwiceIsTold)
{
    CCSVNode table;
    EXPECT_FALSE(table.InitData("ID,Name,ID\r\n\r\n\r\n1,2,3"));
    EXPECT_EQ(table.GetRepeatedTitle(), "ID");
    EXPECT_EQ(table.GetTotalRows(), 0);
}

} // namespace
