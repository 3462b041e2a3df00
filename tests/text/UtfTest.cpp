#include "engine/text/Utf.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Utf, CountsAndCutsInUtf16Units)
{
    const std::string text = "aé星😀b";
    EXPECT_EQ(Utf16Length(text), 6);
    EXPECT_EQ(TakeUtf16(text, 3), "aé星");
    EXPECT_EQ(TakeUtf16(text, 4), "aé星") << "half a pair is no character";
    EXPECT_EQ(TakeUtf16(text, 5), "aé星😀");
    EXPECT_EQ(TakeUtf16(text, 99), text);
    EXPECT_EQ(ToUtf8(ToUtf32(text)), text);
}

TEST(Utf, ReadsEachBrokenByteAsOneReplacement)
{
    const struct
    {
        std::string_view bytes;
        std::u32string_view read;
    } cases[] = {
        {"\xE6\x98", U"\uFFFD\uFFFD"},                     // cut off
        {"\x80z", U"\uFFFDz"},                             // a second byte without its first
        {"\xC0\xAF", U"\uFFFD\uFFFD"},                     // a longer form than needed
        {"\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},           // half a pair
        {"\xF4\x90\x80\x80", U"\uFFFD\uFFFD\uFFFD\uFFFD"}, // beyond the last character
        {"\xE6z\x98", U"\uFFFDz\uFFFD"},
    };
    for (const auto& [bytes, read] : cases)
        EXPECT_EQ(ToUtf32(bytes), read);
}

} // namespace engine
