/*
 * Checks how a story script is read and used: decoding an encoded script, turning parameter texts
 * into typed values, making command objects by name, choosing the next command after an answer and
 * filling in the player's name. LoadStory returns something that tests as false when its bytes
 * give no script. The conversion and next-command functions have fallback results instead, and the
 * tests pin those down as closely as the ordinary ones.
 */
#include "schema/story/Script.h"

#include "schema/runtime/Document.h"
#include "schema/story/Catalogue.h"

#include <gtest/gtest.h>

using namespace k7n;
using namespace k7n::StoryEngine;

namespace {

TEST(Script, ReadsWhatWasWrittenInAnyEnvelope)
{
    const StoryInfo info{.Commands = {CommandInfo{.Id = StoryCommandId{7}, .CommandType = "Chat"}},
                         .FirstCommandId = StoryCommandId{7},
                         .MainTitle = std::string(200, 'x').c_str()};
    for (const auto form : {Compression::None, Compression::Lz4Block, Compression::Lz4BlockArray}) {
        const auto read = LoadStory(Encode(info, form));
        ASSERT_TRUE(read);
        EXPECT_EQ(read->FirstCommandId, StoryCommandId{7});
        EXPECT_EQ(read->Commands.at(0)->CommandType, "Chat");
    }
    engine::Bytes broken = Encode(info, Compression::Lz4Block);
    // Half of a compressed block must give no script at all, not the commands that could still be
    // read.
    broken.resize(broken.size() / 2);
    EXPECT_FALSE(LoadStory(broken));
    EXPECT_FALSE(LoadStory({}));
    // 0xc0 is the whole MessagePack document for nil, so it decodes well and still has to be
    // refused.
    EXPECT_FALSE(LoadStory(engine::Bytes{0xc0})) << "nil is no script";
}

TEST(Script, FieldsTakeTheirValuesFromTexts)
{
    struct
    {
        const char* text;
        float value;
        bool isOne;
    } const numbers[] = {{" 1.5 ", 1.5F, true}, {"+2", 2, true}, {"-3e1", -30, true},
                         {"1,5", 0, false},     {"", 0, false},  {"2 s", 0, false}};
    for (const auto& [text, expected, isOne] : numbers) {
        // 9 is among none of the expected values, so a failed conversion has to write 0 and can't
        // just leave the variable alone.
        float value = 9;
        EXPECT_EQ(ConvertStringToObject(text, value), isOne) << text;
        EXPECT_EQ(value, expected) << text;
    }
    std::vector<std::string> list;
    // Three colons make four parts: the empty one between the double colon and the empty one after
    // the last are both kept.
    ConvertStringToObject("a::b:", list);
    EXPECT_EQ(list, (std::vector<std::string>{"a", "", "b", ""}));
    engine::Vec2 place;
    ConvertStringToObject("0.25#1", place);
    EXPECT_EQ(place, (engine::Vec2{0.25F, 1}));
    // Without the # the text is no pair. Both halves become 0.5, so neither the readable 0.25 nor
    // the value from before remains.
    ConvertStringToObject("0.25", place);
    EXPECT_EQ(place, (engine::Vec2{0.5F, 0.5F}));
    bool flag = false;
    ConvertStringToObject("false", flag);
    EXPECT_TRUE(flag) << "only \"False\" and nothing at all clear it";
}

TEST(Script, MakesEveryCommandOfTheCatalogue)
{
    int count = 0;
    for (const CommandType& type : K7NCommandTypePool::CommandTypes()) {
        for (const CommandClass& command : type.Commands) {
            StoryInfo info;
            // The key is the type's name and the command's name with nothing between them; the
            // value is the full name of the class to make.
            info.CommandTypeDict[std::string(type.Name) + std::string(command.name)] = command.fullName;
            CommandInfo made{.CommandType = type.Name, .CommandName = command.name};
            for (const CommandField& field : command.fields)
                made.prms[std::string(field.name)] = "1";
            EXPECT_TRUE(GetCommandClass(info, made)) << command.fullName;
            ++count;
        }
    }
    // Keeps the loops from passing on a pool that is empty or has lost most of its commands.
    EXPECT_GT(count, 60);
    EXPECT_FALSE(GetCommandClass({}, CommandInfo{.CommandType = "Chat", .CommandName = "Sing"}));
}

TEST(Script, GoesOnByAnswers)
{
    CommandInfo command{.NextCommand = {StoryCommandId{10}, StoryCommandId{20}}};
    EXPECT_EQ(GetNextCommandId(command, 1), StoryCommandId{20});
    // NextCommand has ways for answers 0 and 1. Answer 2 lies past its end and takes the first
    // way.
    EXPECT_EQ(GetNextCommandId(command, 2), StoryCommandId{10}) << "an answer without a way of its own";
    command.NextCommand = nullptr;
    EXPECT_EQ(GetNextCommandId(command, 0), StoryCommandId::None);
}

TEST(Script, PutsInThePlayersNames)
{
    EXPECT_EQ(ReplaceNameCode("<SelfLastName> <SelfFirstName>, <SelfFirstName> (<SelfNickName>)", "春野",
                              "ひかり", "H"),
              "春野 ひかり, ひかり (H)");
}

} // namespace
