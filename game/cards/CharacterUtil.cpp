/*
 * Looks up characters in the master tables and turns the records into names, file names, colours,
 * dates and lists for screens. Lookups with TryFind mostly answer an unknown id with an empty
 * value, while GetMstCharacter and the affiliation built on it expect the character to exist.
 * Costumes by location take two steps: the user's data gives the id of the costume worn there, and
 * the overload for that id reads the file name. The birthday functions share NearestBirthday and
 * go by the server's time, so they agree on which birthday is meant.
 */
#include "game/cards/CharacterUtil.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/GradientUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Stories.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <initializer_list>
#include <stdexcept>

namespace k7n {

using engine::Color;

// Names

std::string CharacterUtil::GetCharacterJpnName(CharacterCardId id)
{
    // The card leads to its character and the overload below does the rest; the name is empty if
    // either record is missing.
    const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
    return card ? GetCharacterJpnName(card->CharacterId) : std::string();
}

std::string CharacterUtil::GetCharacterJpnName(CharacterId id)
{
    const auto* character = table->MstCharacterTable->TryFindByCharacterId(id);
    return character ? std::string(character->CharacterNameJpn) : std::string();
}

std::string CharacterUtil::EnglishName(CharacterId id) const
{
    const auto* character = table->MstCharacterTable->TryFindByCharacterId(id);
    std::string name = character ? std::string(character->CharacterNameEng) : std::string();
    // Shifts just the letters a to z, for example 'a' (97) to 'A' (65). Other bytes stay as they
    // are, whatever the locale, so accented letters in UTF-8 aren't damaged.
    std::ranges::transform(name, name.begin(),
                           [](char letter) { return letter >= 'a' && letter <= 'z' ? letter - 32 : letter; });
    return name;
}

namespace {

bool IsOneOf(CharacterId id, std::initializer_list<std::uint32_t> ids)
{
    return std::ranges::find(ids, static_cast<std::uint32_t>(id)) != ids.end();
}

} // namespace

std::string CharacterUtil::GetCharacterEngNameWithLineBreaks(CharacterId id, std::string_view sceneName)
{
    const bool isStaffData = sceneName == "StaffDataScene" || sceneName == "StaffDataProfileScene";
    // Outside the two staff data scenes an unset id shows the first character. Within them it is
    // looked up as it is, which gives an empty name if there is no such record.
    std::string name = EnglishName(id == CharacterId{} && !isStaffData ? CharacterId::Character01 : id);
    // Long names take two lines; the encyclopedia has less room for two of them.
    const bool hasTwoLines =
        IsOneOf(id, {6, 7, 8, 9, 11, 12, 13, 14, 17, 18, 21}) || (isStaffData && IsOneOf(id, {2, 16}));
    // Replaces all spaces, not just the first: a listed name of three words would take three
    // lines.
    if (hasTwoLines)
        std::ranges::replace(name, ' ', '\n');
    return name;
}

std::pair<std::string, float> CharacterUtil::GetKernedCharacterEngName(CharacterId id)
{
    // Characters 6, 8 and 9 get 3.5 in place of 5.0; all three are also among the long names that
    // are split above.
    return {EnglishName(id), IsOneOf(id, {6, 8, 9}) ? 3.5F : 5.0F};
}

// Costumes

std::string CharacterUtil::GetPuppetFilename(CostumeModelSettingLocationCode location, CharacterId id)
{
    const auto character = userData->UserCharacterTable->FindById(id);
    // Either the user's record of the character or a costume for this location may be missing, and
    // both give an empty name. The pointer leads into the character's settings, so the character
    // is kept in a local until it has been read.
    const auto* worn = character ? character->CostumeModelSettings.Find(location) : nullptr;
    return worn ? GetPuppetFilename(*worn) : std::string();
}

std::string CharacterUtil::GetPuppetFilename(CostumeModelId id)
{
    const auto* costume = table->MstCostumeModelTable->TryFindByCostumeModelId(id);
    return costume ? std::string(costume->CostumeModelFileName) : std::string();
}

std::string CharacterUtil::GetMiniCharacterFilename(CostumeMiniSettingLocationCode location, CharacterId id)
{
    const auto character = userData->UserCharacterTable->FindById(id);
    const auto* worn = character ? character->CostumeMiniSettings.Find(location) : nullptr;
    return worn ? GetMiniCharacterFilename(*worn) : std::string();
}

std::string CharacterUtil::GetMiniCharacterFilename(CostumeMiniId id)
{
    const auto* costume = table->MstCostumeMiniTable->TryFindByCostumeMiniId(id);
    return costume ? std::string(costume->CostumeMiniFileName) : std::string();
}

// Departments

std::string CharacterUtil::GetCharacterAffiliation(CharacterId id)
{
    // Needs no null check, since GetMstCharacter returns the address of a reference.
    return GetCharacterAffiliation(GetMstCharacter(id)->CharacterGroupCode);
}

std::string CharacterUtil::GetCharacterAffiliation(CharacterGroupCode code)
{
    constexpr int textOfMainOffice = 100014;
    // The texts are numbered in the order of the enum, from 100014 for the main office, so the
    // code after it gives 100015. The check keeps other codes from fetching some unrelated text;
    // it relies on MainOffice being the lowest department and SpecialTaskDept the highest.
    if (code < CharacterGroupCode::MainOffice || code > CharacterGroupCode::SpecialTaskDept)
        return {};
    return textUtil->GetText(textOfMainOffice + static_cast<int>(code) -
                             static_cast<int>(CharacterGroupCode::MainOffice));
}

Color CharacterUtil::GetCharacterGroupColor(CharacterGroupCode code)
{
    switch (code) {
    case CharacterGroupCode::MainOffice:
        return ColorUtil::MainOffice;
    case CharacterGroupCode::SimulationDept:
        return ColorUtil::SimulationDept;
    case CharacterGroupCode::AdministrativeDept:
        return ColorUtil::AdministrativeDept;
    case CharacterGroupCode::WatchdogDept:
        return ColorUtil::WatchdogDept;
    case CharacterGroupCode::NegotiationDept:
        return ColorUtil::NegotiationDept;
    case CharacterGroupCode::SpecialTaskDept:
        return ColorUtil::STDept;
    // Codes other than the six departments come out white instead of failing.
    default:
        return ColorUtil::WhiteColor;
    }
}

std::vector<CharacterId> CharacterUtil::GetCharacterIdsInGroup(CharacterGroupCode code)
{
    std::vector<CharacterId> ids;
    // The ids keep the order of the table, which decides whom GetFirstCharacterIdInGroup returns.
    for (const MstCharacter& character : table->MstCharacterTable->All()) {
        if (character.CharacterGroupCode == code)
            ids.push_back(character.CharacterId);
    }
    return ids;
}

CharacterId CharacterUtil::GetFirstCharacterIdInGroup(CharacterGroupCode code)
{
    const auto ids = GetCharacterIdsInGroup(code);
    // Calling front on an empty vector is undefined, so a department without characters throws
    // here.
    if (ids.empty())
        throw std::out_of_range("nobody belongs to the department " + EnumText(code));
    return ids.front();
}

// Looks

Color CharacterUtil::GetCharacterColor(CharacterId id)
{
    return ColorUtil::GetCharacterColor(id);
}

const TwoColorsGradient* CharacterUtil::GetCharacterSkillGradient(CharacterId id)
{
    // Callers have to expect null for ids outside this range, including the unset id.
    if (id < CharacterId::Character01 || id > CharacterId::Character21)
        return nullptr;
    return GradientUtil::GetTwoColorsGradient(GradientUtil::GetSkillGradient(id));
}

const MstCharacter* CharacterUtil::GetMstCharacter(CharacterId id)
{
    // The record stays with the table. Where an id may be unknown, the functions here use
    // TryFindByCharacterId and check for null instead.
    return &table->MstCharacterTable->FindByCharacterId(id);
}

// Birthdays

namespace {

/// Those born on the 29th of February celebrate a day earlier in short years.
DateTime BirthdayIn(int year, const MstCharacter& character)
{
    // By the Gregorian rule 2024 and 2000 are leap years, while 2100 is not.
    const bool isLeapYear = (year % 4 == 0 && year % 100 != 0) || year % 400 == 0;
    const bool isMissing = character.BirthMonth == 2 && character.BirthDay == 29 && !isLeapYear;
    return DateTime::FromDate(year, character.BirthMonth, isMissing ? 28 : character.BirthDay);
}

/// The birthday that is closest to today, be it around the turn of the year.
DateTime NearestBirthday(const MstCharacter& character, DateTime today)
{
    const int year = today.Year();
    // Subtracts the earlier day from the later, so past and coming birthdays are measured alike.
    const auto distance = [today](DateTime day) { return std::max(day, today) - std::min(day, today); };
    // This year alone isn't enough. On the 2nd of January a birthday on the 31st of December is
    // about a year ahead in this year, but two days back in the last one. If two are equally far,
    // min takes the earlier, as it stands first.
    const std::initializer_list<DateTime> birthdays{
        BirthdayIn(year - 1, character), BirthdayIn(year, character), BirthdayIn(year + 1, character)};
    return std::ranges::min(birthdays, {}, distance);
}

} // namespace

std::pair<DateTime, DateTime> CharacterUtil::CharacterBirthDayDate(CharacterId id)
{
    const auto* character = table->MstCharacterTable->TryFindByCharacterId(id);
    if (!character)
        return {};
    // The time of day is dropped, so distances are whole days and the choice doesn't change in the
    // course of a day.
    const DateTime birthday = NearestBirthday(*character, TimeManager::GetActualServerTime().Date());
    // The span covers the eve, the day and the day after. For a birthday on the 10th of May it
    // runs from the 9th at 00:00:00 to the 11th at 23:59:59.
    return {birthday - TimeSpan::FromDays(1), birthday + TimeSpan::FromDays(2) - TimeSpan::FromSeconds(1)};
}

CharacterId CharacterUtil::CharacterBirthDayExists()
{
    const DateTime now = TimeManager::GetActualServerTime();
    for (const MstCharacter& character : table->MstCharacterTable->All()) {
        // Spans of different characters may overlap; the first in the order of the table wins.
        const auto [start, end] = CharacterBirthDayDate(character.CharacterId);
        if (start <= now && now <= end)
            return character.CharacterId;
    }
    // The unset id means that nobody has a birthday now.
    return {};
}

BirthdayStatus CharacterUtil::GetBirthdayPassingType(CharacterId id)
{
    const auto* character = table->MstCharacterTable->TryFindByCharacterId(id);
    if (!character)
        return BirthdayStatus::None;
    const DateTime today = TimeManager::GetActualServerTime().Date();
    // Negative before the birthday: -1 on the eve, 0 on the day, 1 on the day after, the same
    // three days as in CharacterBirthDayDate. The cast relies on BirthdayStatus using these
    // numbers.
    const auto days = (today - NearestBirthday(*character, today)).Days();
    return days >= -1 && days <= 1 ? static_cast<BirthdayStatus>(days) : BirthdayStatus::None;
}

// What a character opens

bool CharacterUtil::PersonalStoryIsActive(CharacterId id)
{
    // The first section of the first chapter stands for the whole story: without a record of it,
    // or before its release, the story counts as closed.
    const auto* first = table->MstCharacterStorySectionTable
                            ->TryFindByCharacterIdAndCharacterStoryChapterNoAndCharacterStorySectionNo(
                                id, CharacterStoryChapterNo{1}, CharacterStorySectionNo{1});
    return first && TimeManager::ValidTimeCheckWithoutEndTime(first->ReleaseDateTime);
}

ICharacterUtil::CastSongStages CharacterUtil::GetCastSongStagesDic(CharacterId id)
{
    CastSongStages songs;
    // For conditions of this kind Value1 holds the number of the character, hence the cast.
    const auto conditions =
        table->MstPuzzleStageUnlockConditionTable->FindByPuzzleStageUnlockConditionCodeAndValue1(
            PuzzleStageUnlockConditionCode::NiceCount, static_cast<std::uint32_t>(id));
    for (const MstPuzzleStageUnlockCondition& condition : conditions) {
        // Collects pointers to the table's own records, so the result must not outlive them.
        std::vector<const MstPuzzleStage*> stages;
        const auto add = [&](const RecordRange<MstPuzzleStage>& range) {
            for (const MstPuzzleStage& stage : range) {
                if (TimeManager::ValidTimeCheckWithoutEndTime(stage.ReleaseDateTime))
                    stages.push_back(&stage);
            }
        };
        const PuzzleStageUnlockConditionId key = condition.PuzzleStageUnlockConditionId;
        add(table->MstPuzzleStageTable->FindByPuzzleStageUnlockConditionIdA(key));
        // A stage can name the condition in either of two places, each with its own lookup, so
        // both are asked.
        add(table->MstPuzzleStageTable->FindByPuzzleStageUnlockConditionIdB(key));
        // Conditions without a released stage are left out, so the lists handed to callers have at
        // least one stage.
        if (!stages.empty())
            songs.emplace_back(&condition, std::move(stages));
    }
    return songs;
}

} // namespace k7n
