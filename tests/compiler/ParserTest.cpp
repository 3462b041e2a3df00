/*
 * Runs the schema compiler's reader on short texts and checks the declarations it builds and the
 * messages it gives for mistakes. The fixture writes each text to a file and lets ReadSchema read
 * the folder, so the file name and line numbers in the messages are tested as well.
 */
#include "schema/compiler/Schema.h"
#include "tests/harness/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <fstream>

using namespace schema;

namespace {

/// Reads a schema of one file, "S.schema".
class Parser : public testing::Test
{
protected:
    // Each call replaces the file, so one test can read many texts in turn. The stream is a
    // temporary that closes at the end of its statement, which puts the text on disk before
    // ReadSchema opens the file.
    Schema Read(std::string_view text)
    {
        std::filesystem::create_directories(folder / "schema");
        std::ofstream(folder / "schema/S.schema") << text;
        return ReadSchema(folder / "schema");
    }

    const k7n::TemporaryFolder folder;
};

} // namespace

TEST_F(Parser, GivesNamesTheirMeaning)
{
    const Schema schema = Read(R"(
# Cut loose by the empty line below.

# An id.
enum ItemId : u32
    None = 0  # no item
enum OtherId : u32 names MstThing
record MstItem "mst_item"
    key ItemId
    index Kind ItemId
    ItemId ItemId
    u8 Kind
record MstThing "mst_thing"
    key OtherId ItemId
    OtherId OtherId
    ItemId ItemId
    map<ItemId, pair<i32, string>[]> Marks
array Inner.Doc struct
    2 datetime? Time
    5 i32 scale = 3  # the usual size
)");
    const Declaration& id = *schema.names.at("ItemId");
    EXPECT_EQ(id.comment, "An id.");
    EXPECT_EQ(id.members.at(0).comment, "no item");
    // ItemId has no names clause and still finds MstItem, whose whole key it is. OtherId is only a
    // part of the key of MstThing and names that record itself.
    EXPECT_EQ(id.target, schema.names.at("MstItem"));
    EXPECT_EQ(schema.names.at("OtherId")->target, schema.names.at("MstThing"));
    const Declaration& item = *schema.names.at("MstItem");
    // The key counts as the first index, so the one by Kind is at 1.
    ASSERT_EQ(item.indexes.size(), 2u);
    EXPECT_FALSE(item.indexes[1].isUnique);
    // Addresses are compared: an index points to the record's own field, not to a copy of it.
    EXPECT_EQ(item.indexes[1].fields[0], &item.fields[1]);
    const Field& marks = schema.names.at("MstThing")->fields[2];
    EXPECT_EQ(marks.type.kind, Type::Kind::Map);
    // The parts of a type nest through its member of: 1 is the value of the map, a list; 0 is the
    // pair in that list; 1 is the second half of the pair.
    EXPECT_EQ(marks.type.of.at(1).of.at(0).of.at(1).name, "string");
    const Declaration& document = *schema.names.at("Inner.Doc");
    EXPECT_EQ(document.fields[0].type.kind, Type::Kind::Optional);
    // The position is the number written in the schema, 5, and not the place among the fields,
    // which is 1.
    EXPECT_EQ(document.fields[1].position, 5);
    EXPECT_EQ(document.fields[1].initial, "3");
}

TEST_F(Parser, NamesFileAndLineOfAMistake)
{
    const std::pair<const char*, const char*> cases[] = {
        {"structure X", "schema/S.schema:1: \"structure\" starts no declaration"},
        {"enum X : u16", "schema/S.schema:1: an enumeration is u8, u32 or i32"},
        {"enum X : u8\n    A", "schema/S.schema:2: expected =, found the end of the line"},
        {"\nmessage X\n    Y Z", "schema/S.schema:3: there is no type Y"},
        {"message X\n    u8 a b", "schema/S.schema:2: \"b\" is too much here"},
        {"message X\n    u8 a\n    i32 a", "schema/S.schema:3: X has two fields a"},
        {"message X\nmessage X", "schema/S.schema:2: X is declared already, in schema/S.schema"},
        {"record X \"x\"\n    key b\n    u8 a", "schema/S.schema:2: X has no field b"},
        {"record X \"x\"\n    index a\n    u8 a",
         "schema/S.schema:2: a record has one key, which stands before its other indexes"},
        {"array X class\n    1 u8 a\n    1 u8 b", "schema/S.schema:3: positions have to rise"},
        {"enum E : u8\narray X class\n    0 E e = One", "schema/S.schema:3: E has no member One"},
        {"    u8 a", "schema/S.schema:1: a field without a type around it"},
    };
    for (const auto& [text, mistake] : cases)
        try {
            Read(text);
            // Reached only if the text was read without an error, so a mistake that goes unnoticed
            // fails the test and shows its text.
            ADD_FAILURE() << text;
        } catch (const SchemaError& error) {
            EXPECT_STREQ(error.what(), mistake);
        }
}
