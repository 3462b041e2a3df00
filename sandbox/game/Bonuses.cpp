/*
 * Gives the login bonuses that are due and reports them in one LoginBonusResult. GiveLoginBonuses
 * calls one helper for each kind; a helper picks the step in master data, sends its present and
 * returns what to show, or nothing. LoginTotalDays and lastLoginTime must still describe the time
 * before this login, and nothing here moves them on. What has been received of special and
 * birthday bonuses is kept in player.counts.
 */
#include "sandbox/game/Bonuses.h"

#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/master/Characters.h"
#include "schema/master/LoginBonuses.h"

namespace k7n::sandbox {

using engine::DateTime;
using engine::TimeSpan;

namespace {

/// "special/3" and the like: a number that only the server keeps.
template <class... Ids>
engine::Text CountName(std::string name, Ids... ids)
{
    ((name += "/" + std::to_string(static_cast<std::int64_t>(ids))), ...);
    // CharacterId 4, year 2024 and day 2 with the name "birthday" give "birthday/4/2024/2". This
    // is the key in player.counts, so the ids must come in the same order each time.
    return name;
}

engine::List<std::uint32_t> NumbersUpTo(std::uint32_t last)
{
    engine::List<std::uint32_t> numbers;
    for (std::uint32_t number = 1; number <= last; ++number)
        numbers.push_back(number);
    return numbers;
}

engine::Shared<LoginBonusDailyResult> GiveDaily(const Call& call, Player& player)
{
    const auto& steps = call.master.MstLoginBonusDailySequenceTable();
    engine::Shared<LoginBonusDailyResult> result;
    ForEachActive(call.master.MstLoginBonusDailyTable(), [&](const MstLoginBonusDaily& bonus) {
        std::uint32_t length = 0;
        // The steps are counted by asking for 1, 2, 3 and so on until one is missing, so a gap
        // would end the bonus there.
        while (steps.TryFindByLoginBonusDailyIdAndSequence(bonus.LoginBonusDailyId,
                                                           static_cast<std::uint8_t>(length + 1)))
            ++length;
        if (result || length == 0)
            return;
        // The steps go round: with 7 of them, 0 days before today give step 1, 6 give step 7, and
        // 7 give step 1 again.
        const auto step = static_cast<std::uint8_t>(player.state.LoginInfo->LoginTotalDays % length + 1);
        SendPresent(call, player,
                    steps.FindByLoginBonusDailyIdAndSequence(bonus.LoginBonusDailyId, step).PresentId);
        result = LoginBonusDailyResult{.LoginBonusDailyId = bonus.LoginBonusDailyId, .Sequence = step};
    });
    return result;
}

engine::Shared<LoginBonusTotalResult> GiveTotal(const Call& call, Player& player)
{
    // Today isn't counted yet, hence the 1: after 9 days, the bonus with border 10 is due.
    const MstLoginBonusTotal* bonus =
        call.master.MstLoginBonusTotalTable().TryFindByBorder(player.state.LoginInfo->LoginTotalDays + 1);
    if (!bonus || !bonus->IsActive)
        return nullptr;
    SendPresent(call, player, bonus->PresentId);
    return LoginBonusTotalResult{.LoginBonusTotalId = bonus->LoginBonusTotalId};
}

/// The first evening has enough to tell: what is more than the daily bonus and one other begins a day later.
bool IsFirstDay(const Player& player)
{
    return player.state.LoginInfo->LoginTotalDays == 0;
}

/// Each of these has days of its own.
RecordList<LoginBonusSpecialResult> GiveSpecials(const Call& call, Player& player)
{
    RecordList<LoginBonusSpecialResult> results;
    ForEachActive(call.master.MstLoginBonusSpecialTable(), [&](const MstLoginBonusSpecial& bonus) {
        const DateTime today = DayOf(call.now, bonus.RenewalHour);
        const DateTime lastDay = DayOf(player.lastLoginTime, bonus.RenewalHour);
        // Each bonus has its own hour of renewal, so its day is compared on its own. On the first
        // day, those after the first result are left before their count is touched and so lose no
        // step.
        if (!IsRunning(bonus, call.now) || today == lastDay || (IsFirstDay(player) && !results.empty()))
            return;
        std::uint32_t& count = player.counts[CountName("special", bonus.LoginBonusSpecialId)];
        // With the last login on day 10 and today day 12, 11 isn't today: the count falls to 0 and
        // step 1 comes again. Bonuses of other types go on where they stopped.
        if (bonus.LoginBonusSpecialReceiveType == LoginBonusSpecialReceiveType::Continuity &&
            lastDay + TimeSpan::FromDays(1) != today)
            count = 0;
        const MstLoginBonusSpecialSequence* step =
            call.master.MstLoginBonusSpecialSequenceTable().TryFindByLoginBonusSpecialIdAndSequence(
                bonus.LoginBonusSpecialId, count + 1);
        if (!step)
            return; // All days are received.
        ++count;
        // The large ones are told of today alone.
        const bool isLarge = bonus.LoginBonusSpecialType == LoginBonusSpecialType::Special;
        results.push_back(LoginBonusSpecialResult{
            .LoginBonusSpecialId = bonus.LoginBonusSpecialId,
            .ReceivedSequences = isLarge ? engine::List<std::uint32_t>{count} : NumbersUpTo(count)});
        SendPresent(call, player, step->PresentId);
    });
    return results;
}

/// Its days begin at midnight, and each has a present of its own: who missed one still gets the others.
engine::Shared<LoginBonusCharacterBirthdayResult> GiveCharacterBirthday(const Call& call, Player& player)
{
    engine::Shared<LoginBonusCharacterBirthdayResult> result;
    ForEachActive(call.master.MstCharacterBirthdayTable(), [&](const MstCharacterBirthday& birthday) {
        if (result || !IsRunning(birthday, call.now) || call.now.Date() == player.lastLoginTime.Date())
            return;
        // Whole days since the start, plus 1: two days and 18 hours after it is day 3.
        const auto today = static_cast<std::uint32_t>((call.now - birthday.StartTime).TotalDays()) + 1;
        const MstCharacterBirthdayLoginBonusSequence* step =
            call.master.MstCharacterBirthdayLoginBonusSequenceTable().TryFindByCharacterIdAndYearAndSequence(
                birthday.CharacterId, birthday.Year, today);
        if (!step)
            return;
        const auto mark = [&](std::uint32_t day) {
            return CountName("birthday", birthday.CharacterId, birthday.Year, day);
        };
        player.counts[mark(today)] = 1;
        engine::List<std::uint32_t> days = NumbersUpTo(today);
        // Today has been marked just above, so it stays in the list. Who came on days 1 and 3 gets
        // 1 and 3, without the missed 2.
        std::erase_if(days, [&](std::uint32_t day) { return !player.counts.Contains(mark(day)); });
        result = LoginBonusCharacterBirthdayResult{
            .CharacterId = birthday.CharacterId, .Year = birthday.Year, .ReceivedSequences = days};
        SendPresent(call, player, step->PresentId);
    });
    return result;
}

engine::Shared<LoginBonusUserBirthdayResult> GiveUserBirthday(const Call& call, Player& player)
{
    ProfileInfo& profile = *player.state.ProfileInfo;
    const DateTime today = GameDay(call.now);
    const MstLoginBonusUserBirthday* bonus =
        call.master.MstLoginBonusUserBirthdayTable().TryFindByYear(today.Year());
    if (!bonus || profile.BirthMonth != today.Month() || profile.BirthDay != today.Day())
        return nullptr;
    // A birthday can be changed, but brings its present once a year.
    std::uint32_t& year = player.counts["userBirthday"];
    // The year itself is kept instead of a flag, so the present is due again next year without any
    // reset.
    if (year == static_cast<std::uint32_t>(today.Year()))
        return nullptr;
    year = static_cast<std::uint32_t>(today.Year());
    profile.HasDistributedBirthdayPresent = true;
    SendPresent(call, player, bonus->PresentId);
    return LoginBonusUserBirthdayResult{.Year = today.Year()};
}

} // namespace

LoginBonusResult GiveLoginBonuses(const Call& call, Player& player, bool isNewDay)
{
    // Specials and character birthdays have days that can begin at other hours than the game's, so
    // they are tried even when isNewDay is false and check lastLoginTime themselves. The daily and
    // total bonuses make no such check and rely on isNewDay.
    LoginBonusResult result{.LoginBonusSpecialResults = GiveSpecials(call, player)};
    if (!IsFirstDay(player))
        result.LoginBonusCharacterBirthdayResult = GiveCharacterBirthday(call, player);
    if (!isNewDay)
        return result;
    result.LoginBonusDailyResult = GiveDaily(call, player);
    result.LoginBonusTotalResult = GiveTotal(call, player);
    result.LoginBonusUserBirthdayResult = GiveUserBirthday(call, player);
    return result;
}

} // namespace k7n::sandbox
