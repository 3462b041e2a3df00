/*
 * Checks the master database from the bytes of its file up to the lookups in its tables. A file is
 * a header, which gives each table's offset and length, followed by the tables' blocks. The tests
 * write such files by hand or with DatabaseBuilder, load them and query the tables. Where only the
 * tables matter, they start from an empty database and fill it through ImmutableBuilder, which
 * makes a new database on each change and leaves earlier ones as they were.
 */
#include "schema/master/Database.h"

#include "engine/codec/Envelope.h"
#include "engine/codec/Writer.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"
#include "schema/master/Missions.h"
#include "schema/master/Music.h"
#include "schema/master/Pieces.h"
#include "schema/master/System.h"
#include "tests/codec/Hex.h"

#include <gtest/gtest.h>

using namespace k7n;
using engine::codec::Writer;

namespace {

// A file whose config table holds the record k, which is active and has the value v.
const char* const oneConfig =
    "81 a6 63 6f 6e 66 69 67 92 00 1a 91 83 a3 4b 65 79 a1 6b a8 49 73 41 63 74 69 76 65 c3 a5 "
    "56 61 6c 75 65 a1 76";

// A broken file makes the constructor throw, and the exception passes through to the test.
std::shared_ptr<const MemoryDatabase> Load(const engine::Bytes& file)
{
    return std::make_shared<const MemoryDatabase>(file);
}

// The shortest file there is: a header that names no table. DatabaseBuilder writes the same byte
// when nothing was appended.
std::shared_ptr<const MemoryDatabase> Empty()
{
    return Load({0x80});
}

/// A file of one table, whose block is given as it stands.
engine::Bytes FileOf(std::string_view table, std::span<const std::uint8_t> block)
{
    // The offset counts from the end of the header, so the only block starts at 0. The block's
    // size is taken as it is, even if its contents make no sense, which lets the tests pass in
    // broken ones.
    Writer writer;
    writer.Map(1);
    writer.String(table);
    writer.Array(2);
    writer.I32(0);
    writer.I32(static_cast<std::int32_t>(block.size()));
    writer.Raw(block);
    return writer.ToBytes();
}

// Keeps the order of the ids given, so that tests can hand over records unsorted or with a key
// twice.
std::vector<MstText> Texts(std::initializer_list<std::int32_t> ids)
{
    std::vector<MstText> texts;
    for (const std::int32_t id : ids)
        texts.push_back({.Id = id, .Text = "text " + std::to_string(id)});
    return texts;
}

// Turns a range into one string, such as "10 20", so that a single comparison checks both the
// records and their order. An empty range gives "".
std::string Ids(const RecordRange<MstText>& range)
{
    std::string ids;
    for (const MstText& text : range)
        ids += (ids.empty() ? "" : " ") + std::to_string(text.Id);
    return ids;
}

} // namespace

TEST(MemoryDatabase, ReadsBlocksOfEveryForm)
{
    const auto small = Load(FromHex(oneConfig));
    EXPECT_EQ(small->ConfigTable().FindByKey("k").Value, "v");
    EXPECT_TRUE(small->ConfigTable().FindByKey("k").IsActive);
    EXPECT_EQ(small->MstTextTable().Count(), 0) << "a table that the file lacks is empty";

    Writer plain;
    // The count goes first and must match the 40 records written behind it.
    plain.Array(40);
    for (std::int32_t id = 0; id < 40; ++id)
        MstTextTable::CreateMetaTable().write(plain, &Texts({id})[0]);
    // The same 40 records are packed in three ways, and the reader has to find out by itself which
    // one it has before it.
    for (const auto form : {engine::codec::Compression::None, engine::codec::Compression::Lz4Block,
                            engine::codec::Compression::Lz4BlockArray}) {
        Writer block;
        Wrap(block, plain.View(), form);
        const auto database = Load(FileOf("mst_text", block.View()));
        // The count shows that the whole block was read, and the last record that its contents
        // survived. In capitals the table's name isn't recognised, and the table is then empty
        // rather than an error.
        EXPECT_EQ(database->MstTextTable().Count(), 40);
        EXPECT_EQ(database->MstTextTable().FindById(39).Text, "text 39");
        EXPECT_EQ(Load(FileOf("MST_TEXT", block.View()))->MstTextTable().Count(), 0);
    }
}

TEST(MemoryDatabase, SaysWhatIsWrongWithAFile)
{
    // Gives the message of the failure, or "none" if the file loads.
    const auto error = [](const engine::Bytes& file) -> std::string {
        try {
            Load(file);
        } catch (const MasterDataError& error) {
            return error.what();
        }
        return "none";
    };
    EXPECT_NE(error({}).find("the header is broken"), std::string::npos);
    // One byte follows the header. A block of length 1 at offset 1 would end at 2, which is behind
    // it.
    EXPECT_EQ(error(FromHex("81 a1 78 92 01 01 00")),
              "x lies outside the file: offset 1, length 1 in 1 bytes");
    // A negative length is refused too, even where the offset is fine.
    EXPECT_EQ(error(FromHex("81 a1 78 92 00 ff")), "x lies outside the file: offset 0, length -1 in 0 bytes");
    // Records count from 0, so record 1 is the second one.
    EXPECT_EQ(error(FileOf("mst_text", FromHex("92 80 c0"))), "mst_text: record 1 is nil");
    EXPECT_EQ(error(FileOf("mst_text", FromHex("80"))), "mst_text: code 80 at byte 0 is a map, not an array");
    // The number doesn't fit because the field takes no negative value. The message gives the byte
    // behind the number.
    EXPECT_EQ(error(FileOf("mst_constant", FromHex("91 81 ab 43 6f 6e 73 74 61 6e 74 4b 65 79 ff"))),
              "mst_constant: the number -1 before byte 15 doesn't fit its place");
}

TEST(MasterTable, FindsByItsPrimaryKey)
{
    ImmutableBuilder builder = Empty()->ToImmutableBuilder();
    // The records come in unsorted, and the table sorts them by key.
    builder.ReplaceAll(Texts({20, 10, 30}));
    const auto database = builder.Build();
    // The table belongs to the database, so the pointer above has to be kept for as long as the
    // reference is used.
    const MstTextTable& table = database->MstTextTable();

    EXPECT_EQ(table.FindById(20).Text, "text 20");
    // A missing key gives null here, while FindById throws.
    EXPECT_EQ(table.TryFindById(25), nullptr);
    // Without a second argument the neighbour below is taken, and with false the one above. For 25
    // these are 20 and 30. Below 10 or above 30 one of the two doesn't exist, and the answer is
    // null.
    EXPECT_EQ(table.FindClosestById(5), nullptr);
    EXPECT_EQ(table.FindClosestById(5, false)->Id, 10);
    EXPECT_EQ(table.FindClosestById(25)->Id, 20);
    EXPECT_EQ(table.FindClosestById(25, false)->Id, 30);
    EXPECT_EQ(table.FindClosestById(35)->Id, 30);
    EXPECT_EQ(table.FindClosestById(35, false), nullptr);
    EXPECT_EQ(Ids(table.All()), "10 20 30");
    EXPECT_EQ(Ids(table.AllReverse()), "30 20 10");
    // Both ends belong to the range. They needn't be keys of the table, as 0 to 100 shows, and
    // ends in the wrong order give an empty range instead of an error.
    EXPECT_EQ(Ids(table.FindRangeById(10, 20)), "10 20");
    EXPECT_EQ(Ids(table.FindRangeById(10, 20, false)), "20 10");
    // The index is that of the record that comes first in the range's own direction: 20, which
    // stands at 1 in the table.
    EXPECT_EQ(table.FindRangeById(10, 20, false).FirstIndex(), 1);
    EXPECT_EQ(Ids(table.FindRangeById(21, 29)), "");
    EXPECT_EQ(Ids(table.FindRangeById(30, 10)), "");
    EXPECT_EQ(Ids(table.FindRangeById(0, 100)), "10 20 30");
    try {
        // FAIL is reached only if nothing is thrown.
        table.FindById(2);
        FAIL();
    } catch (const KeyNotFound& error) {
        EXPECT_STREQ(error.what(), "DataType: Wexo.K7NShared.Master.MstText, Key: 2");
    }
}

TEST(MasterTable, FindsGroupsInPrimaryOrder)
{
    using enum TutorialSlideCode;
    ImmutableBuilder builder = Empty()->ToImmutableBuilder();
    const auto slide = [](TutorialSlideCode code, std::uint32_t no) {
        return MstTutorialSlide{.TutorialSlideCode = code, .TutorialSlideNo = TutorialSlideNo{no}};
    };
    // The tests need only the order of the codes, so plain numbers serve as members.
    const auto code = [](int value) { return static_cast<TutorialSlideCode>(value); };
    // Sorted by code and then by number, the slides are (1, 3), (1, 9), (2, 1) and (4, 7). The
    // lookups below all rest on this order.
    builder.ReplaceAll(
        std::vector{slide(code(2), 1), slide(code(1), 9), slide(code(1), 3), slide(code(4), 7)});
    const auto database = builder.Build();
    const MstTutorialSlideTable& table = database->MstTutorialSlideTable();

    // The code is only the first part of the key, so a lookup by it gives a group, which keeps the
    // order of the numbers.
    const auto ones = table.FindByTutorialSlideCode(code(1));
    ASSERT_EQ(ones.Count(), 2);
    EXPECT_EQ(ones.First().TutorialSlideNo, TutorialSlideNo{3});
    EXPECT_EQ(ones.Reverse().First().TutorialSlideNo, TutorialSlideNo{9});
    // No slide has code 3, so the group nearest to it is that of 2 below or 4 above. Code 0 has
    // nothing below and gives an empty group, not null.
    EXPECT_EQ(table.FindClosestByTutorialSlideCode(code(3)).First().TutorialSlideCode, code(2));
    EXPECT_EQ(table.FindClosestByTutorialSlideCode(code(3), false).First().TutorialSlideCode, code(4));
    EXPECT_FALSE(table.FindClosestByTutorialSlideCode(code(0)).Any());
    EXPECT_EQ(table.FindRangeByTutorialSlideCode(code(2), code(4)).Count(), 2);
    EXPECT_EQ(table.SortByTutorialSlideCode().Count(), 4);
    // The next lower slide belongs to the code before.
    EXPECT_EQ(
        table.FindClosestByTutorialSlideCodeAndTutorialSlideNo(code(2), TutorialSlideNo{0})->TutorialSlideNo,
        TutorialSlideNo{9});

    // An empty group may be counted, but asking for its first record throws.
    const auto none = table.FindByTutorialSlideCode(code(3));
    EXPECT_EQ(none.Count(), 0);
    try {
        none.First();
        FAIL();
    } catch (const std::out_of_range& error) {
        EXPECT_STREQ(error.what(), "view is empty");
    }
    try {
        // A named member is used here because the message writes the code by its name, next to the
        // number.
        table.FindByTutorialSlideCodeAndTutorialSlideNo(Gacha, TutorialSlideNo{2});
        FAIL();
    } catch (const KeyNotFound& error) {
        EXPECT_STREQ(error.what(), "DataType: Wexo.K7NShared.Master.MstTutorialSlide, Key: (Gacha, 2)");
    }
}

TEST(MasterTable, OrdersEachKindOfKey)
{
    ImmutableBuilder builder = Empty()->ToImmutableBuilder();
    // U+10000 stands before U+E000 in UTF-16, and behind it in UTF-8.
    builder.ReplaceAll(std::vector<Config>{{.Key = "\uE000"},
                                           {.Key = "\U00010000"},
                                           {.Key = "ab"},
                                           {.Key = "a"},
                                           {.Key = "B"},
                                           {.Key = ""},
                                           {.Key = nullptr}});
    std::vector<engine::Text> keys;
    const auto database = builder.Build();
    for (const Config& config : database->ConfigTable().All())
        keys.push_back(config.Key);
    // Null comes before the empty text, and capitals come before small letters. U+10000 is written
    // in UTF-16 as a pair that starts with D800, which is less than E000.
    EXPECT_EQ(keys, (std::vector<engine::Text>{nullptr, "", "B", "a", "ab", "\U00010000", "\uE000"}));
    // There is a key "B", but case counts.
    EXPECT_EQ(database->ConfigTable().TryFindByKey("b"), nullptr);

    // These ids are compared with their sign, or -1 would come last as the largest number.
    builder.ReplaceAll(
        std::vector<MstPieceInfo>{{.PieceInfoId = PieceInfoId{0}}, {.PieceInfoId = PieceInfoId{-1}}});
    EXPECT_EQ(builder.Build()->MstPieceInfoTable().All().First().PieceInfoId, PieceInfoId{-1});
}

TEST(DatabaseBuilder, WritesTheFileThatTheGameReads)
{
    EXPECT_EQ(ToHex(DatabaseBuilder().Build()), "80");
    // A builder made from a database writes all its tables, the empty ones too, so this file is
    // much longer than the single byte above.
    EXPECT_EQ(Empty()->ToDatabaseBuilder().Build().size(), 5741u);

    // A builder that starts from nothing writes only what is appended. The table of fonts has no
    // records and still gets its entry in the header.
    DatabaseBuilder builder;
    builder.Append(std::vector<MstFont>())
        .Append(std::vector<Config>{{.Key = "k", .IsActive = true, .Value = "v"}});
    const std::string file = ToHex(builder.Build());
    EXPECT_TRUE(file.starts_with("82 a8 6d 73 74 5f 66 6f 6e 74 92 d2 00 00 00 00 d2 00 00 00 01 a6"))
        << file;
    try {
        // A table can be appended once only, even if it was empty the first time.
        builder.Append(std::vector<MstFont>());
        FAIL();
    } catch (const std::logic_error& error) {
        EXPECT_STREQ(error.what(), "TableName is already appended in builder. TableName: mst_font "
                                   "Type:Wexo.K7NShared.Master.MstFont");
    }
    // The refused table has left no trace, and building again gives the same bytes.
    EXPECT_EQ(ToHex(builder.Build()), file);
    EXPECT_EQ(Load(builder.Build())->ConfigTable().FindByKey("k").Value, "v");
}

TEST(ImmutableBuilder, EditsOneTableAndSharesTheRest)
{
    const auto first = Load(FromHex(oneConfig));
    ImmutableBuilder builder = first->ToImmutableBuilder();
    // With nothing changed the builder hands back the very database it came from, not an equal
    // copy.
    EXPECT_EQ(builder.Build(), first);

    builder.ReplaceAll(Texts({5, 4, 2}));
    const auto second = builder.Build();
    // Comparing the addresses shows that the untouched table is shared by both databases.
    EXPECT_EQ(&second->ConfigTable(), &first->ConfigTable());
    EXPECT_EQ(first->MstTextTable().Count(), 0);

    // Id 4 exists and is replaced. Id 3 is new, and both its records are taken in, so 2 4 5
    // becomes 2 3 3 4 5.
    builder.Diff(std::vector<MstText>{{.Id = 3, .Text = "new"}, {.Id = 4, .Text = "changed"}, {.Id = 3}});
    EXPECT_EQ(Ids(builder.Build()->MstTextTable().All()), "2 3 3 4 5");
    EXPECT_EQ(builder.Build()->MstTextTable().FindById(4).Text, "changed");
    // The unchanged record is still the same object, so a diff doesn't copy the records it leaves
    // alone.
    EXPECT_EQ(builder.Build()->MstTextTable().TryFindById(5), second->MstTextTable().TryFindById(5));
    EXPECT_EQ(second->MstTextTable().FindById(4).Text, "text 4");

    const auto before = builder.Build();
    // Unlike the new 3 above, 5 is already in the table, and one record can't be replaced by two.
    EXPECT_THROW(builder.Diff(Texts({5, 5})), std::invalid_argument);
    // The failed diff must leave the builder as it was, down to the same database.
    EXPECT_EQ(builder.Build(), before);

    // The table holds 2 3 3 4 5. Naming 3 twice takes away only one of its two records, 5 goes,
    // and 99 isn't there and is passed over.
    builder.RemoveMstText({3, 3, 5, 99});
    EXPECT_EQ(Ids(builder.Build()->MstTextTable().All()), "2 3 4") << "one key takes one record";
}

TEST(MemoryDatabase, DescribesAndChecksItsTables)
{
    const MetaDatabase& meta = MemoryDatabase::GetMetaDatabase();
    // The count is asserted, not just expected, because the lines below reach for the tables by
    // their position.
    ASSERT_EQ(meta.All().size(), 166u);
    EXPECT_STREQ(meta.All()[0]->tableName, "config");
    EXPECT_STREQ(meta.All()[6]->tableName, "mst_zembri_pass");
    EXPECT_STREQ(meta.All()[165]->recordName, "MstTutorialSlide");
    const MetaTable& reward = *meta.Find("mst_direct_reward");
    // The primary key comes first among the indexes and is unique, while others may lead to
    // groups.
    ASSERT_EQ(reward.indexes.size(), 3u);
    EXPECT_STREQ(reward.indexes[0].name, "(DirectRewardGroupId, DirectRewardSequenceNo)");
    EXPECT_TRUE(reward.indexes[0].isUnique);
    EXPECT_FALSE(reward.indexes[2].isUnique);

    ImmutableBuilder builder = Empty()->ToImmutableBuilder();
    // Two records share a value that should be unique. The builder takes them without complaint,
    // and only Validate tells of it, with one failure for the pair.
    builder.ReplaceAll(std::vector<MstMusicCue>{{.MusicCueId = MusicCueId{1}, .MusicCueName = "same"},
                                                {.MusicCueId = MusicCueId{2}, .MusicCueName = "same"}});
    const auto database = builder.Build();
    const ValidateResult result = database->Validate();
    ASSERT_EQ(result.failures.size(), 1u);
    EXPECT_EQ(result.failures[0].message, "Unique failed: MusicCueName, value = same");

    // A table is found by its name in the file. The name of the record type gives null.
    EXPECT_EQ(MemoryDatabase::GetTable(*database, "mst_music_cue"), &database->MstMusicCueTable());
    EXPECT_EQ(MemoryDatabase::GetTable(*database, "MstMusicCue"), nullptr);
}
