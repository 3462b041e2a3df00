/*
 * Tests the reading of command line options, both the values taken and the exact messages for
 * mistakes. Each test passes its words through a helper, which hands them on as the char pointers
 * the parser expects.
 */
#include "client/main/Options.h"

#include <gtest/gtest.h>

#include <vector>

using namespace k7n;

namespace {

Options Parse(std::vector<std::string> arguments)
{
    // The pointers lead into the strings of the by-value parameter, which live until this function
    // returns. No program name comes first.
    std::vector<char*> pointers;
    for (std::string& argument : arguments)
        pointers.push_back(argument.data());
    return Options::Parse(pointers);
}

} // namespace

TEST(Options, TakeTheirValues)
{
    const Options options = Parse(
        {"--headless", "--scene", "Gallery", "--size", "1280x720", "--seconds", "0.5", "--data", "a b"});
    EXPECT_TRUE(options.isHeadless);
    EXPECT_EQ(options.scene, "Gallery");
    EXPECT_EQ(options.width, 1280);
    EXPECT_EQ(options.height, 720);
    EXPECT_EQ(options.seconds, 0.5);
    EXPECT_EQ(options.data, "a b");
}

TEST(Options, SayWhatMakesNoSense)
{
    // Only the faulty piece is named: of "1600x-900" the width passes and the message quotes
    // "-900".
    const std::pair<std::vector<std::string>, const char*> mistakes[] = {
        {{"--scean", "Gallery"}, "unknown option --scean"},
        {{"--scene"}, "--scene needs a value"},
        {{"--size", "1600"}, "a size looks like 1600x900, not 1600"},
        {{"--size", "1600x-900"}, "no sensible number: -900"},
        {{"--seconds", "nan"}, "no sensible number: nan"},
    };
    for (const auto& [arguments, message] : mistakes) {
        try {
            Parse(arguments);
            ADD_FAILURE() << message;
        } catch (const std::invalid_argument& e) {
            EXPECT_STREQ(e.what(), message);
        }
    }
}
