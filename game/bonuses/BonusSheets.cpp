/*
 * Builds the BonusSheet for five kinds of login bonus. A model's MakeSheet reads its data pack,
 * looks up rows in the master tables and adds one LoginBonusInfo per day, with its text and its
 * marks for checked and today. Except for the total bonus, the rows go through InOrder first, and
 * a day's number is its place in that order, counted from 1. Both special kinds share one
 * MakeSheet overload, after which the second kind sets the marks anew. The character birthday also
 * has stored keys, which Seen removes.
 */
#include "game/bonuses/BonusSheets.h"

#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "game/bonuses/LoginUtil.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/LoginBonuses.h"

#include <algorithm>

namespace k7n::Home {

using engine::DateTime;
using engine::TimeSpan;

REGISTER_COMPONENT(DailyLoginBonusSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(TotalLoginBonusSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(GeneralSpecialLoginBonusSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(SpecialSpecialLoginBonusSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(CharacterBirthdayLoginBonusSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr int DailyRibbon = 10100001;
constexpr int TotalRibbon = 10100002;
constexpr int SpecialRibbon = 10100003;
constexpr int CharacterBirthdayRibbon = 10100004;

/// The largest is today's.
std::uint32_t TodayOf(const std::vector<std::uint32_t>& days)
{
    // Days count from 1, so the 0 for an empty list equals no day, and nothing gets marked as
    // today's.
    return days.empty() ? 0 : *std::ranges::max_element(days);
}

engine::Color ColorOf(std::string_view text, const engine::Color& standIn = {})
{
    // Used only when TryParse succeeds, so a text it rejects yields standIn and not a half-filled
    // colour.
    engine::Color color;
    return engine::Color::TryParse(text, color) ? color : standIn;
}

/// It lets the picture behind it through.
constexpr float TintStrength = 0.14F;

// A colour text that can't be parsed falls back to the RGB value given here. Alpha from the text
// has no effect, since WithAlpha sets TintStrength in both cases.
BonusGradient GradientOf(const MstLoginBonusSpecial& bonus)
{
    const auto stop = [](std::string_view color, std::uint32_t standIn, double position) {
        return BonusGradient::Stop{ColorOf(color, engine::Color::FromRgb(standIn)).WithAlpha(TintStrength),
                                   static_cast<float>(position)};
    };
    BonusGradient gradient{stop(bonus.GradientTopColor, 0x8D68D6, bonus.GradientTopPosition),
                           stop(bonus.GradientCenterColor, 0xDC89FF, bonus.GradientCenterPosition),
                           stop(bonus.GradientBottomColor, 0xFF87F2, bonus.GradientBottomPosition),
                           static_cast<float>(bonus.GradientAngle)};
    // Three zeros count as no positions at all. The stops then lie at 1, 0.5 and 0 from top to
    // bottom, where the bottom just keeps its 0. One position other than zero is enough to take
    // the row's values as they are: 0.8, 0 and 0 stay so.
    if (bonus.GradientTopPosition == 0 && bonus.GradientCenterPosition == 0 &&
        bonus.GradientBottomPosition == 0) {
        gradient.top.position = 1;
        gradient.center.position = 0.5F;
    }
    return gradient;
}

// Returns pointers to the table's elements, so they are good only as long as those elements are.
// Rows with an equal Sequence come in no fixed order, as std::ranges::sort is not stable. Sequence
// serves for sorting alone: rows with 10, 20 and 30 become days 1, 2 and 3 in the callers that
// count.
template <class Table, class Filter>
auto InOrder(const Table& table, Filter isWanted)
{
    std::vector<const std::remove_cvref_t<decltype(*table->All().begin())>*> steps;
    for (const auto& step : table->All()) {
        if (isWanted(step))
            steps.push_back(&step);
    }
    std::ranges::sort(steps, {}, [](const auto* step) { return step->Sequence; });
    return steps;
}

} // namespace

BonusSheet DailyLoginBonusSceneModel::MakeSheet()
{
    const auto& pack = sceneDataPack->GetData<DailyLoginBonusSceneDataPack>();
    BonusSheet sheet{
        .ribbonText = DailyRibbon, .fadeTime = pack.BackgroundFadeTime, .movie = "loginbonus.usm"};
    for (const auto* step : InOrder(table->MstLoginBonusDailySequenceTable, [&](const auto& row) {
             return row.LoginBonusDailyId == pack.LoginBonusDailyId;
         })) {
        // The reference holds only until the next emplace_back, which may move the days. Once the
        // day is added, size() is its number. With a LoginBonusDailySequence of 3, days 1 and 2
        // are checked, day 3 is today's and day 4 is neither.
        LoginBonusInfo& info = sheet.days.emplace_back(InfoOf(step->PresentId));
        info.text = DayText(static_cast<std::uint32_t>(sheet.days.size()));
        info.isCheck = sheet.days.size() < pack.LoginBonusDailySequence;
        info.isToday = sheet.days.size() == pack.LoginBonusDailySequence;
    }
    return sheet;
}

BonusSheet TotalLoginBonusSceneModel::MakeSheet()
{
    const auto& pack = sceneDataPack->GetData<TotalLoginBonusSceneDataPack>();
    BonusSheet sheet{
        .ribbonText = TotalRibbon, .fadeTime = pack.BackgroundFadeTime, .movie = "totalloginbonus.usm"};
    const auto today = static_cast<std::uint32_t>(pack.LoginBonusTotalId);
    // The ids are unsigned, and max keeps an id of 0 from wrapping around when 1 is taken off. For
    // 5 the loop tries 4, 5 and 6; for 1 it tries 0, 1 and 2.
    for (std::uint32_t id = std::max(today, 1U) - 1; id <= today + 1; ++id) {
        const MstLoginBonusTotal* step =
            table->MstLoginBonusTotalTable->TryFindByLoginBonusTotalId(LoginBonusTotalId{id});
        // An id without a row is passed over, so the sheet has fewer than three steps at either
        // end of the table.
        if (!step)
            continue;
        LoginBonusInfo& info = sheet.days.emplace_back(InfoOf(step->PresentId));
        // The text shows the row's Border, while the marks below compare ids.
        info.text = DayText(step->Border);
        info.isCheck = id < today;
        info.isToday = id == today;
    }
    return sheet;
}

BonusSheet GeneralSpecialLoginBonusSceneModel::MakeSheet()
{
    const auto& pack = sceneDataPack->GetData<GeneralSpecialLoginBonusSceneDataPack>();
    BonusSheet sheet = MakeSheet(pack.LoginBonusSpecialId, pack.LoginBonusDailySequences);
    // Pictures go in as pairs, background before logo. The shown bonus adds its own pair too if
    // its id is in the list, and an id without a row adds nothing.
    for (const LoginBonusSpecialId id : pack.AllLoginBonusSpecialIds) {
        if (const auto* bonus = table->MstLoginBonusSpecialTable->TryFindByLoginBonusSpecialId(id))
            sheet.picturesOfNext.insert(sheet.picturesOfNext.end(), {std::string(bonus->BackGroundFileName),
                                                                     std::string(bonus->LogoFileName)});
    }
    return sheet;
}
/// This kind is told of today's days alone. Those before them are over.
BonusSheet SpecialSpecialLoginBonusSceneModel::MakeSheet()
{
    const auto& pack = sceneDataPack->GetData<SpecialSpecialLoginBonusSceneDataPack>();
    const auto& todays = pack.LoginBonusDailySequences;
    // The base class is named because the MakeSheet() declared in this class hides the base's
    // overload with parameters.
    BonusSheet sheet = GeneralSpecialLoginBonusSceneModel::MakeSheet(pack.LoginBonusSpecialId, todays);
    sheet.isOverWhenSkipped = true;
    for (std::size_t i = 0; i < sheet.days.size(); ++i) {
        // Replaces the marks of the base, which knows only one day as today's. With 3 and 4 in the
        // list, both are today's, 1 and 2 are checked and 5 is neither. A gap counts as neither as
        // well: with 3 and 5, day 4 stays unmarked. For an empty list all_of is true, so all days
        // are checked.
        sheet.days[i].isToday = std::ranges::count(todays, i + 1) > 0;
        sheet.days[i].isCheck = std::ranges::all_of(todays, [i](std::uint32_t day) { return day > i + 1; });
    }
    return sheet;
}

// Days may have been missed here, so a check needs the day itself in the list, not just a later
// one. With 1, 2 and 4, day 4 is today's, 1 and 2 are checked and 3 stays unmarked.
BonusSheet GeneralSpecialLoginBonusSceneModel::MakeSheet(LoginBonusSpecialId id,
                                                         const std::vector<std::uint32_t>& days) const
{
    const MstLoginBonusSpecial& bonus = table->MstLoginBonusSpecialTable->FindByLoginBonusSpecialId(id);
    BonusSheet sheet{.ribbonText = SpecialRibbon,
                     .background = std::string(bonus.BackGroundFileName),
                     .logo = std::string(bonus.LogoFileName),
                     .period = TimeManager::GetFormattedPeriod(bonus.StartTime, bonus.EndTime, true),
                     .gradient = GradientOf(bonus)};
    for (const auto* step : InOrder(table->MstLoginBonusSpecialSequenceTable,
                                    [&](const auto& row) { return row.LoginBonusSpecialId == id; })) {
        LoginBonusInfo& info = sheet.days.emplace_back(InfoOf(step->PresentId));
        const auto day = static_cast<std::uint32_t>(sheet.days.size());
        info.text = DayText(day);
        info.isToday = day == TodayOf(days);
        info.isCheck = !info.isToday && std::ranges::count(days, day) > 0;
    }
    return sheet;
}

// A character's birthday

std::pair<DateTime, DateTime> BirthdayPeriod(int year, int month, int day)
{
    // 2000 and 2024 are leap years, 1900 and 2023 are not. The day must change before FromDate,
    // since 29 February doesn't exist in the other years. For 2023 the period then runs from 27
    // February 0:00 to 1 March 23:59.
    const bool isLeapYear = (year % 4 == 0 && year % 100 != 0) || year % 400 == 0;
    if (month == 2 && day == 29 && !isLeapYear)
        day = 28;
    const DateTime birthday = DateTime::FromDate(year, month, day);
    // A birthday on 10 May gives 9 May 0:00 to 11 May 23:59. Without the minute taken off, the
    // period would end on the 12th.
    return {birthday - TimeSpan::FromDays(1), birthday + TimeSpan::FromDays(2) - TimeSpan::FromMinutes(1)};
}

BonusSheet CharacterBirthdayLoginBonusSceneModel::MakeSheet()
{
    const auto& pack = sceneDataPack->GetData<CharacterBirthdayLoginBonusSceneDataPack>();
    const MstCharacter& character = table->MstCharacterTable->FindByCharacterId(pack.CharacterId);
    const MstCharacterBirthday& look =
        table->MstCharacterBirthdayTable->FindByCharacterIdAndYear(pack.CharacterId, pack.Year);
    const auto [start, end] = BirthdayPeriod(pack.Year, character.BirthMonth, character.BirthDay);
    // The same colour goes into all three stops below, so the tint is even from top to bottom.
    const engine::Color color = ColorOf(look.BackgroundColor).WithAlpha(TintStrength);
    BonusSheet sheet{.ribbonText = CharacterBirthdayRibbon,
                     .ribbonName = std::string(character.CharacterNameJpn),
                     .fadeTime = pack.BackgroundFadeTime,
                     .background = "user_birthday_bg",
                     .logo = std::string(look.LoginBonusLogoFileName),
                     .sticker = std::string(look.CharacterStickerFileName),
                     .presentBase = std::string(look.PresentBaseFileName),
                     .balloons = {std::string(look.BalloonFileName1), std::string(look.BalloonFileName2),
                                  std::string(look.BalloonFileName3), std::string(look.BalloonFileName4)},
                     .period = TimeManager::GetFormattedPeriod(start, end, false),
                     .periodColor = ColorOf(look.PeriodBaseColor),
                     .gradient = BonusGradient{{color, 1}, {color, 0.5F}, {color, 0}}};
    for (const auto* step : InOrder(table->MstCharacterBirthdayLoginBonusSequenceTable, [&](const auto& row) {
             return row.CharacterId == pack.CharacterId && row.Year == pack.Year;
         })) {
        LoginBonusInfo& info = sheet.days.emplace_back(InfoOf(step->PresentId));
        const auto day = static_cast<std::uint32_t>(sheet.days.size());
        // Day 1 is the day before the birthday, hence day - 1. For a birthday on 10 May, the first
        // three days read 5.9, 5.10 and 5.11.
        info.text = (start + TimeSpan::FromDays(day - 1)).Format("M.d");
        info.isToday = day == TodayOf(pack.LoginDays);
        info.isCheck = !info.isToday && std::ranges::count(pack.LoginDays, day) > 0;
        info.sticker = step->SpecificStickerFileName;
    }
    return sheet;
}

// LoginUtil::CharacterBirthday finds the bonus again for as long as its key is stored. The
// received days have a key of their own and go with it.
void CharacterBirthdayLoginBonusSceneModel::Seen()
{
    Util::Delete(LoginUtil::CharacterBirthdayKey);
    Util::Delete(LoginUtil::CharacterBirthdayDaysKey);
    Util::Save();
}

} // namespace k7n::Home
