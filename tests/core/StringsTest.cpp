/*
 * Checks the string helpers at their edges: Split cuts at the whole separator and keeps empty
 * parts, while Words cuts at any of the given characters and drops them.
 */
#include "engine/core/Strings.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Strings, SplitKeepsWhatIsEmptyAndWordsDont)
{
    using Parts = std::vector<std::string_view>;
    EXPECT_EQ(Split("a | b || c", " | "), (Parts{"a", "b || c"}));
    EXPECT_EQ(Split(",a,,b,", ","), (Parts{"", "a", "", "b", ""}));
    EXPECT_EQ(Split("", ","), Parts{""});
    EXPECT_EQ(Words(", a,b ,", ", "), (Parts{"a", "b"}));
    EXPECT_EQ(Words("one\n two\t"), (Parts{"one", "two"}));
    EXPECT_EQ(Words(" \n"), Parts{});
    EXPECT_EQ(Trim(" \r\n a b\t"), "a b");
    EXPECT_EQ(Trim(" \t"), "");
}
