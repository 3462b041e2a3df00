#include "schema/ITable.h"
#include "schema/master/Database.h"
#include "schema/master/Music.h"
#include "schema/master/System.h"
#include "tests/codec/Hex.h"

#include <gtest/gtest.h>

using namespace k7n;

TEST(MemoryDatabase, ReadsASmallFile)
{
    const MemoryDatabase database(FromHex("81 a6 63 6f 6e 66 69 67 92 00 1a 91 83 a3 4b 65 79 a1 6b a8 49 73 41 63 74 69 76 65 "
                                          "c3 a5 56 61 6c 75 65 a1 76"));
    const ConfigTable& table = database.ConfigTable();
    ASSERT_EQ(table.Count(), 1);
    EXPECT_EQ(table.FindByKey("k").Value, "v");
    EXPECT_TRUE(table.FindByKey("k").IsActive);
    EXPECT_EQ(database.MstTextTable().Count(), 0);
}
