/*
 * Pins the exact MessagePack bytes of messages, stored documents and master records. Each example
 * goes both ways: a value is encoded and compared with the expected bytes, and the same bytes are
 * decoded and encoded again. Further tests feed in forms that other senders may choose, and input
 * that must be refused. Messages and master records are maps keyed by member name, while stored
 * documents are arrays in which the place decides the member. Expected bytes are written as hex
 * with names in quotes, and comparisons are made on the hex text.
 */
#include "engine/codec/Values.h"
#include "schema/files/Catalogue.h"
#include "schema/files/Lighting.h"
#include "schema/files/Lyrics.h"
#include "schema/files/SaveData.h"
#include "schema/files/Stage.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Home.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/System.h"
#include "schema/messages/Account.h"
#include "schema/messages/CardGrowth.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Errors.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Login.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Shops.h"
#include "schema/messages/Stories.h"
#include "schema/messages/Teams.h"
#include "tests/codec/Hex.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace k7n;
using engine::DateTime;
using engine::Shared;

namespace {

// Write is found by overload for the type of the value, so one helper serves plain records, shared
// pointers and unions alike.
template <class T>
std::string Encode(const T& value)
{
    engine::codec::Writer writer;
    Write(writer, value);
    return ToHex(writer.View());
}

template <class T>
T Decode(const engine::Bytes& bytes)
{
    engine::codec::Reader reader(bytes);
    T value{};
    Read(reader, value);
    // A value that was read correctly but left bytes behind is an error too, since a skipped
    // member of the wrong length would shift whatever follows. The check does not stop the test,
    // so the value is still returned and compared.
    EXPECT_EQ(reader.Left(), 0u) << "after " << ToHex(bytes);
    return value;
}

// Starts from the default value, so an example names only the members that differ. The members it
// leaves out appear in the bytes with their defaults, which pins those defaults as well.
template <class T, class Fill>
T Make(Fill fill)
{
    T value{};
    fill(value);
    return value;
}

/// Bytes that servers and stored files rely on, and what becomes of them and of the value they stand for.
struct Example
{
    // T is deduced from the value, so it also decides how the bytes are decoded. Inside the
    // parentheses the name bytes means the parameter, not the member. Passing it through FromHex
    // and ToHex brings spacing and quoted names into the form that Encode returns.
    template <class T>
    Example(std::string_view bytes, const T& value)
        : bytes(ToHex(FromHex(bytes))), written(Encode(value)), reread(Encode(Decode<T>(FromHex(bytes))))
    {
    }
    std::string bytes, written, reread;
};

// Each pair in braces becomes an Example through the constructor template, which is why one list
// can mix records of different types.
void Check(std::initializer_list<Example> examples)
{
    for (const Example& example : examples) {
        EXPECT_EQ(example.written, example.bytes);
        EXPECT_EQ(example.reread, example.bytes);
    }
}

/// Bytes that others may send, and the form in which we would write the same.
template <class T>
void ExpectReadsAs(std::string_view bytes, std::string_view ours)
{
    // Compares encodings rather than values, so the records need no equality operator, and a
    // difference shows up as bytes.
    EXPECT_EQ(Encode(Decode<T>(FromHex(bytes))), ToHex(FromHex(ours))) << bytes;
}

// Returns the text of the codec's error, for tests that care about the wording. Bytes left over
// are not noticed here, and exceptions of other kinds pass through to the test.
template <class T>
std::string Refusal(std::string_view bytes)
{
    try {
        const engine::Bytes all = FromHex(bytes);
        engine::codec::Reader reader(all);
        T value{};
        Read(reader, value);
    } catch (const engine::codec::Error& error) {
        return error.what();
    }
    // Stands in for an error text, so that a comparison fails with a readable message when nothing
    // was thrown.
    return "(read without complaint)";
}

} // namespace

// The values are chosen around the limits at which MessagePack changes its form, because the
// writer must take the shortest one for ordinary numbers. An empty shared pointer is written as
// nil (c0), and a record without members as an empty map (80).
TEST(Examples, Messages)
{
    const DateTime newYear = DateTime::FromDate(2024, 1, 1);
    Check({
        {"80", LoginInParam{}},
        {"c0", Shared<LoginInParam>{}},
        {"c0", Shared<ExceptionInfo>{}},
        {"85 a9 'ErrorName' a1 'A' ac 'ErrorMessage' c0 aa 'StackTrace' c0 a8 'FileName' c0 a8 'FileLine' 00",
         Make<ExceptionInfo>([](auto& m) { m.ErrorName = "A"; })},
        {"85 a6 'Status' cd 75 30 b3 'MaintenanceFunction' 02 a9 'StartTime' d6 ff 65 92 00 80"
         "a7 'EndTime' d7 ff 77 35 94 00 65 92 00 80 a8 'NoticeId' cd 01 2c",
         Make<MaintenanceOutParam>([&](auto& m) {
             m.Status = ErrorStatusCode::UnderServerMaintenance;
             m.MaintenanceFunction = ApiFunctionCode::Gacha;
             m.StartTime = newYear;
             // A fraction of a second needs the eight-byte timestamp: 500,000,000 nanoseconds
             // shifted left by two bits give 77 35 94 00, and the seconds follow. The whole second
             // in StartTime fits into four bytes.
             m.EndTime = newYear + engine::TimeSpan::FromSeconds(0.5);
             m.NoticeId = NoticeId{300};
         })},
        // The date that stands for none.
        {"81 b0 'PurchaseBirthday' c7 0c ff 00 00 00 00 ff ff ff f1 88 6e 09 00",
         PurchaseBirthdaySetInParam{}},
        {"84 b5 'IsSetPurchaseBirthday' c2 b3 'PurchaseAgeCategory' 03 ad 'PurchaseLimit' ff"
         "b0 'IsZembriPassUser' c3",
         Make<PurchaseInfo>([](auto& m) {
             m.PurchaseAgeCategory = PurchaseAgeCategory::Unlimited;
             // Small negative numbers take a single byte, so -1 is ff.
             m.PurchaseLimit = -1;
             m.IsZembriPassUser = true;
         })},
        // A section without a name is asked for like any other.
        {"81 ad 'GameInfoCodes' 92 09 01", Make<GameInfoInParam>([](auto& m) {
             m.GameInfoCodes = {GameInfoCode{9}, GameInfoCode::CharacterCardInfo};
         })},
        {"81 ad 'GachaButtonId' cd 03 e9",
         Make<GachaRunInParam>([](auto& m) { m.GachaButtonId = GachaButtonId{1001}; })},
        {"82 a7 'MusicId' 0c ab 'MyListOrder' 03", Make<MusicInfo>([](auto& m) {
             m.MusicId = MusicId{12};
             m.MyListOrder = 3;
         })},
        {"86 ab 'PuzzleScore' ce 00 12 d6 87 a8 'MaxCombo' cc 96 af 'PuzzleScoreRank' 06"
         "b4 'PuzzlePlayPieceInfos' 90 bb 'PuzzlePlayWaitingPieceInfos' c0 b5 'SpSkillActivatedCount' 03",
         Make<PuzzleClearInParam>([](auto& m) {
             // 1,234,567 is above 65,535 and takes the four-byte form, ce 00 12 d6 87. The 150
             // below is above 127 and takes cc with one byte.
             m.PuzzleScore = 1'234'567;
             m.MaxCombo = 150;
             m.PuzzleScoreRank = PuzzleScoreRank::S;
             // A null list is written as c0. The list before it is left alone and is written as an
             // empty array, 90, so the two states must stay distinct.
             m.PuzzlePlayWaitingPieceInfos = nullptr;
             m.SpSkillActivatedCount = 3;
         })},
        {"84 b1 'MainStoryThreadNo' 01 b2 'MainStoryChapterNo' 02 b2 'MainStorySectionNo' 03 a9 'IsSkipped' "
         "c2",
         Make<MainStoryReadInParam>([](auto& m) {
             m.MainStoryThreadNo = MainStoryThreadNo{1};
             m.MainStoryChapterNo = MainStoryChapterNo{2};
             m.MainStorySectionNo = MainStorySectionNo{3};
         })},
        {"82 a7 'EventId' cc c8 b4 'EventStorySectionNos' 90",
         Make<EventStoryFavoriteInParam>([](auto& m) { m.EventId = EventId{200}; })},
        {"82 a7 'EventId' ce 00 01 11 70 b4 'EventStorySectionNos' 92 01 02",
         Make<EventStoryFavoriteInParam>([](auto& m) {
             // 70,000 is 0x11170 and no longer fits into two bytes, hence ce. The 200 in the
             // example before needs only cc c8.
             m.EventId = EventId{70'000};
             m.EventStorySectionNos = {EventStorySectionNo{1}, EventStorySectionNo{2}};
         })},
        {"82 b1 'CardAttributeCode' 02 af 'CharacterCardId' 2a", Make<SupportCardSetInParam>([](auto& m) {
             m.CardAttributeCode = CardAttributeCode::Moon;
             m.CharacterCardId = CharacterCardId{42};
         })},
        {"82 b1 'CardAttributeCode' ff af 'CharacterCardId' 00",
         Make<SupportCardSetInParam>([](auto& m) { m.CardAttributeCode = CardAttributeCode::None; })},
        {"86 a6 'TeamNo' 01 a8 'TeamName' c0 aa 'TeamLeader' 16 ab 'TeamMember1' 00 ab 'TeamMember2' 00"
         "ab 'TeamMember3' 00",
         Make<TeamStorySetInParam>([](auto& m) {
             m.TeamNo = 1;
             m.TeamLeader = CharacterCardId::FirstSrCard01;
         })},
        // A name too long for the short head, between two that just fit it.
        {"84 af 'CharacterCardId' 00 bf 'SmallCardStoryLevelExpItemCount' 00"
         "d9 20 'MediumCardStoryLevelExpItemCount' 02 bf 'LargeCardStoryLevelExpItemCount' 00",
         Make<CardStoryLevelExpGiveWithItemInParam>([](auto& m) { m.MediumCardStoryLevelExpItemCount = 2; })},
        {"81 a9 'TapCounts' 82 05 0a 01 cd 01 2c", Make<CharacterTapCountSetInParam>([](auto& m) {
             // Entries go out in the order they were put in, 5 before 1. A dictionary that sorted
             // its keys would change the bytes.
             m.TapCounts = {{CharacterId{5}, 10}, {CharacterId{1}, 300}};
         })},
        {"81 a4 'Rank' cc c8", Make<CheatRankInParam>([](auto& m) { m.Rank = 200; })},
        {"83 a8 'GachaIds' c0 ae 'IsResetHistory' c2 aa 'IsResetAll' c3",
         Make<ResetGachaInParam>([](auto& m) {
             m.GachaIds = nullptr;
             m.IsResetAll = true;
         })},
        {"83 ab 'ResultValue' d1 ff 38 ac 'ResultValues' 92 ff d0 df a9 'ResultLog' a0",
         Make<TestOutParam>([](auto& m) {
             // -200 is below -128 and needs the two-byte form, d1 ff 38.
             m.ResultValue = -200;
             // The single-byte form of negative numbers ends at -32, so -1 is ff but -33 becomes
             // d0 df.
             m.ResultValues = {-1, -33};
             // An empty text is a0, whereas a text that was never set would be c0.
             m.ResultLog = "";
         })},
    });
}

// A union is an array of two: a number for the kind, then the body. We write the number in the
// full five-byte form (d2), even for 0 and 1, but accept a short one. A null union is just c0.
TEST(Examples, ARefusalTellsItsKindInFront)
{
    Shared<ErrorInformationOutParam> refusal{ErrorInformationOutParam{}};
    // 10,017 is 0x2721. A status must survive the round trip as a number even if the enum has no
    // name for it.
    refusal->Status = ErrorStatusCode{10'017}; // A newer server's code.
    Check({
        {"c0", IExceptionOutParam{}},
        {"92 d2 00 00 00 00 83 a6 'Status' cd 27 21 ad 'ExceptionInfo' c0 af 'InnerExceptions' c0",
         IExceptionOutParam{refusal}},
        {"92 d2 00 00 00 01 85 a6 'Status' 00 b3 'MaintenanceFunction' 0d a9 'StartTime' d6 ff 00 00 00 00"
         "a7 'EndTime' d6 ff 5e 0b e1 00 a8 'NoticeId' 00",
         IExceptionOutParam{Shared<MaintenanceOutParam>{Make<MaintenanceOutParam>([](auto& m) {
             m.MaintenanceFunction = ApiFunctionCode{13};
             // Zero seconds is a date like any other and is written as a timestamp, not as nil.
             m.StartTime = DateTime::FromUnixSeconds(0);
             m.EndTime = DateTime::FromDate(2020, 1, 1);
         })}}},
    });
    ExpectReadsAs<IExceptionOutParam>("92 00 80", "92 d2 00 00 00 00 83 a6 'Status' 00 ad 'ExceptionInfo' c0"
                                                  "af 'InnerExceptions' c0");
    // Kind 2 is unknown here: its body is stepped over to the end and the result is null, without
    // an error.
    ExpectReadsAs<IExceptionOutParam>("92 02 81 a1 'a' 91 01", "c0");
    for (const char* bytes : {"91 00", "93 00 80 c0"})
        EXPECT_THAT(Refusal<IExceptionOutParam>(bytes),
                    testing::HasSubstr("Invalid Union data was detected."));
    // A map in place of the array is a wrong type code, which is a different error from an array
    // of the wrong length above.
    EXPECT_THROW(Decode<IExceptionOutParam>(FromHex("81 00 80")), engine::codec::InvalidCode);
}

TEST(Examples, AMessageIsReadWhateverFormItsSenderChose)
{
    // Without properties, any one value will do.
    for (const char* bytes : {"80", "81 a1 'a' 01", "92 01 80", "05"})
        ExpectReadsAs<LoginInParam>(bytes, "80");

    const char* none = "83 ab 'ResultValue' 00 ac 'ResultValues' c0 a9 'ResultLog' c0";
    // Members that do not arrive keep their defaults, so an empty map gives a record that is
    // written out in full.
    ExpectReadsAs<TestOutParam>("80", none);
    // Another order, an unknown key with a deep value, a key in another case, and one twice.
    ExpectReadsAs<TestOutParam>("85 a9 'ResultLog' a1 'x' a3 'New' 81 a1 'a' 92 01 80 ab 'resultValue' 07"
                                "ab 'ResultValue' 05 ab 'ResultValue' 09",
                                "83 ab 'ResultValue' 09 ac 'ResultValues' c0 a9 'ResultLog' a1 'x'");
    // Longer numbers than needed; below zero, the low bits count.
    ExpectReadsAs<GachaRunInParam>("81 ad 'GachaButtonId' d0 05", "81 ad 'GachaButtonId' 05");
    // The width of a number in the input does not matter as long as its value fits the member.
    // Here eight bytes hold a 5.
    ExpectReadsAs<GachaRunInParam>("81 ad 'GachaButtonId' cf 00 00 00 00 00 00 00 05",
                                   "81 ad 'GachaButtonId' 05");
    // The id is unsigned: -1 arrives as ff and is kept as 4,294,967,295, which goes out again as
    // ce ff ff ff ff.
    ExpectReadsAs<GachaRunInParam>("81 ad 'GachaButtonId' ff", "81 ad 'GachaButtonId' ce ff ff ff ff");
}

TEST(Examples, AWrongMessageIsRefused)
{
    // Nil is accepted for lists, texts and shared records, but not for a number.
    EXPECT_THROW(Decode<GachaRunInParam>(FromHex("81 ad 'GachaButtonId' c0")), engine::codec::InvalidCode);
    // The value is 2 to the power of 32, one more than a 32-bit id can hold. It must be refused
    // and not cut to 0.
    EXPECT_THROW(Decode<GachaRunInParam>(FromHex("81 ad 'GachaButtonId' cf 00 00 00 01 00 00 00 00")),
                 engine::codec::Overflow);
    // 256 does not fit into the single byte of this enum.
    EXPECT_THROW(Decode<TransferDeleteInParam>(FromHex("81 ac 'TransferType' cd 01 00")),
                 engine::codec::Overflow);
    // A flag must be a real boolean, so the number 1 is not taken for true.
    EXPECT_THROW(Decode<ResetGachaInParam>(FromHex("81 aa 'IsResetAll' 01")), engine::codec::InvalidCode);
    // A message with members must come as a map. Only those without members, such as LoginInParam,
    // take whatever value arrives.
    EXPECT_THROW(Decode<GachaRunInParam>(FromHex("91 05")), engine::codec::InvalidCode);
    // The head cd promises two bytes and just one follows.
    EXPECT_THROW(Decode<GachaRunInParam>(FromHex("81 ad 'GachaButtonId' cd 03")),
                 engine::codec::NotEnoughBytes);
}

// Here the position of a value carries its meaning, so places may not move. A place without a
// member is still written, as nil, to keep the later ones where they are.
TEST(Examples, PositionalDocuments)
{
    using namespace PuzzlePrototype;
    Check({
        {"92 03 cc c8", Make<PieceDrop>([](auto& d) {
             d.id = 3;
             d.ratio = 200;
         })},
        {"c0", Shared<PieceDrop>{}},
        {"92 02 ca 3f c0 00 00", Make<Gravity>([](auto& d) {
             // Floats are written as four-byte singles (ca) even when they are whole numbers, as
             // the zeros in the examples below show.
             d.direction = 2;
             d.velocity = 1.5F;
         })},
        // Places that nobody uses any more are none.
        {"96 c0 05 07 c0 01 10", Make<BGMInfo>([](auto& d) {
             d.MusicInfoId = MusicInfoId{5};
             d.MusicCueId = MusicCueId{7};
             // The 01 before the final 10 was not set here: it is the default of the member in the
             // fifth place.
             d.lastBar = 16;
         })},
        {"97 ca 40 00 00 00 01 ca 00 00 00 00 ca 41 00 00 00 00 c2 92 00 ca 00 00 00 00", SeekBarInfo{}},
        {"9e c0 c0 c0 c0 c0 c0 c0 c0 c0 92 c0 00 94 ca 00 00 00 00 ca 00 00 00 00 ca 00 00 00 00 c2 91 c0 c0 "
         "c0",
         StageInfo{}},
        {"9b 01 ff 00 94 ca 00 00 00 00 ca 00 00 00 00 ca 00 00 00 00 ca 00 00 00 00 90 00 00 c0"
         "ca 00 00 00 00 c2 c0",
         Make<Lighting::LightingLayerInfo>([](auto& d) {
             d.BlendType = Lighting::BlendType::Multiply;
             // None is -1 in this enum and goes out as ff, so it differs from the 00 that follows.
             d.ColorMode = Lighting::ColorMode::None;
         })},
        {"96 a1 'a' 07 01 02 ca 3f 00 00 00 d6 ff 65 92 00 80", Make<FileAssetListInfo>([](auto& d) {
             d.filename = "a";
             d.ver = 7;
             d.type = AssetType::Script;
             d.actionType = ActionType::Delete;
             d.size = 0.5F;
             d.reservationDate = DateTime::FromDate(2024, 1, 1);
         })},
        {"91 91 92 03 02", Make<Profile::ConfirmedPinData>([](auto& d) {
             Profile::RemoveNewTagPinData pin;
             pin.PinId = PinId{3};
             pin.Count = 2;
             d.RemoveNewTagPinList = {pin};
         })},
        // Records of the server's messages stay maps inside.
        {"9b 02 00 00 00 00 c0 c0 91 82 a6 'FilmId' 04 a6 'IsKept' c3 c0 00 91 09",
         Make<Spin::SpinIntermediateData>([](auto& d) {
             // The film is a map with names, although the document around it is an array. The form
             // belongs to each record and not to the document.
             SpinSelectResult film;
             film.FilmId = FilmId{4};
             film.IsKept = true;
             d.CurrentTurn = 2;
             d.HitFilmSelectResultList = {film};
             d.KeptSnapshotIdList = {SnapshotId{9}};
         })},
    });
}

TEST(Examples, AShortDocumentKeepsItsDefaultsAndALongOneIsCut)
{
    using namespace PuzzlePrototype;
    // Four of six places arrive. The fifth falls back to its default of 1 and the sixth to 0, and
    // the result is written with all six.
    ExpectReadsAs<BGMInfo>("94 c0 05 07 c0", "96 c0 05 07 c0 01 00");
    ExpectReadsAs<SeekBarInfo>("90", Encode(SeekBarInfo{}));
    // Two places more than the record has are read past, nested values included, and are not
    // written again.
    ExpectReadsAs<TargetInfo>("95 01 02 c3 81 a1 'a' 01 92 01 02", "93 01 02 c3");
    ExpectReadsAs<ScoreInfo>("91 81 a1 'S' 05", "92 81 a1 'S' 05 00");

    // Scale and pattern start at 1 and not at 0, so a reader that cleared missing members would
    // change the chapter.
    const Chapter chapter = Decode<Chapter>(FromHex("91 03"));
    EXPECT_EQ(chapter.firstBar, 3);
    EXPECT_EQ(chapter.scale, 1);
    EXPECT_EQ(chapter.pattern, 1);
    EXPECT_TRUE(Decode<Phase>(FromHex("94 00 00 c0 c0")).dock);
    EXPECT_EQ(Decode<Card::SupportCardData>(FromHex("91 05")).supportCardSpSkillLevel, SpSkillLevel::One);

    // A place without a member is stepped over, whatever it holds.
    const std::string stage = Encode(StageInfo{});
    // The first and the seventh place hold a number and a nested array that belong to no member.
    // The result equals an untouched StageInfo.
    ExpectReadsAs<StageInfo>("97 05 c0 c0 c0 c0 c0 92 01 81 01 02", stage);

    // An absent place leaves the default, an empty list, while an explicit nil in the next line
    // makes the list null.
    EXPECT_FALSE(Decode<FileAssetListFile>(FromHex("90")).Files.IsNull());
    EXPECT_TRUE(Decode<FileAssetListFile>(FromHex("91 c0")).Files.IsNull());
    EXPECT_FALSE(Decode<FileAssetListInfo>(FromHex("94 a1 'a' 07 01 02")).reservationDate);
    // In this record a nil in the place of the list still gives a list, unlike Files above. The
    // colour before it shows that whole numbers are accepted where floats are expected.
    EXPECT_FALSE(Decode<Lighting::LightingLayerInfo>(FromHex("95 01 01 01 94 00 00 00 00 c0"))
                     .CurveParamsArray.IsNull());
}

TEST(Examples, AWrongDocumentIsRefused)
{
    using namespace PuzzlePrototype;
    // These records are plain values and not shared pointers, so nil has nothing to become. The
    // wording is part of what is checked.
    EXPECT_EQ(Refusal<Life>("c0"), "typecode is null, struct not supported");
    EXPECT_EQ(Refusal<Chapter>("92 01 c0"), "typecode is null, struct not supported");
    EXPECT_THROW(Decode<DropCell>(FromHex("93 c0 c0 93 01 02 03")), engine::codec::InvalidData);
    // 256 again, this time for a member of one byte in a positional document.
    EXPECT_THROW(Decode<TeamSetting::PuzzleTeamData>(FromHex("91 cd 01 00")), engine::codec::Overflow);
}

// Looks at the start of large records, where the number of members is written. Here de 00 2a
// announces 42 members and de 00 3a announces 58, so adding or removing one changes the expected
// bytes.
TEST(Examples, EveryRecordIsWrittenWhole)
{
    // Counts beyond 15 and names beyond 31 bytes take the longer heads.
    EXPECT_TRUE(
        Encode(GameInfoOutParam{}).starts_with(ToHex(FromHex("de 00 2a b5 'InAppNotificationInfo' c0"))));
    EXPECT_TRUE(Encode(MstConstant{}).starts_with(ToHex(FromHex("de 00 3a ab 'ConstantKey' 00"))));
    // The name is exactly 32 bytes long, the first length that needs the head d9.
    EXPECT_THAT(Encode(MstPuzzleStage{}),
                testing::HasSubstr(ToHex(FromHex("d9 20 'ClearRewardEventItemRewardRateId' 00"))));
}

// Master records use the same named form as messages, and members that are left alone are written
// too.
TEST(Examples, MasterRecords)
{
    Check({
        {"84 b3 'CombinationEffectId' 03 a8 'IsActive' c3 b0 'SkillDescription' a3 'abc' ab 'SkillEffect' c0",
         Make<MstCombinationEffect>([](auto& r) {
             r.CombinationEffectId = CombinationEffectId{3};
             r.IsActive = true;
             r.SkillDescription = "abc";
         })},
        {"83 ac 'BackgroundId' 07 a8 'IsActive' c2 ae 'BackgroundName' a3 'abc'",
         Make<MstBackground>([](auto& r) {
             r.BackgroundId = BackgroundId{7};
             r.BackgroundName = "abc";
         })},
        {"86 b2 'BackgroundDetailId' 00 ac 'BackgroundId' 00 af 'TimeDivisionIds' 92 00 04 a8 'IsActive' c2"
         "b8 'BackgroundDetailFileName' c0 b0 'LightingFileName' c0",
         Make<MstBackgroundDetail>([](auto& r) {
             r.TimeDivisionIds = {TimeDivisionId{0}, TimeDivisionId{4}};
         })},
    });
}
