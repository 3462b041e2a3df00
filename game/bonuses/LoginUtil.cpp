/*
 * Keeps the birthday bonuses of a login in the local store, so that they can still be shown after
 * a restart. SaveLoginBonusProgress first drops what is over and then writes what the latest login
 * brought. UserBirthday and CharacterBirthday read it back without looking at its age, and
 * IsExistLoginBonus asks both before it turns to the login result itself.
 */
#include "game/bonuses/LoginUtil.h"

#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/net/LoginRecord.h"
#include "client/user/UserData.h"

namespace k7n {

using engine::DateTime;

namespace {

// The user's birthday is stored as the year and the time of saving with nothing between them, as
// in "20242024-05-10 09:30:00". The first four characters are the year, the rest is the time.
constexpr std::size_t YearLength = 4;
constexpr const char* TimeFormat = "yyyy-MM-dd HH:mm:ss";

/// By the year of the birthday: whose it is, and when the login was.
using StoredBirthday = engine::Dictionary<std::int32_t, std::pair<CharacterId, DateTime>>;

/// A birthday ends at midnight, not when the game's day does.
bool IsOver(DateTime saved)
{
    const DateTime now = TimeManager::GetActualServerTime();
    // Saved at 23:50, a birthday is over at 0:10, since the day has changed. The full day is
    // tested too, because 10 May and 10 June have the same Day().
    return now - saved >= engine::TimeSpan::FromDays(1) || now.Day() != saved.Day();
}

} // namespace

void LoginUtil::SaveLoginBonusProgress()
{
    if (!Util::CheckPP(LoginRecordKey))
        return;
    SaveUserBirthday();
    SaveCharacterBirthday();
    Util::Save();
}

void LoginUtil::SaveUserBirthday() const
{
    // The length is tested first, as substr throws when it starts beyond the end.
    if (const std::string stored = Util::LoadString(UserBirthdayKey); stored.size() > YearLength) {
        // A time that can't be read becomes the default DateTime, which lies so far back that the
        // entry counts as over.
        if (IsOver(DateTime::Parse(stored.substr(YearLength)).value_or(DateTime())))
            Util::Delete(UserBirthdayKey);
    }
    const auto result = userData->LoginBonusResult;
    if (result && result->LoginBonusUserBirthdayResult)
        Util::SaveString(UserBirthdayKey, std::to_string(result->LoginBonusUserBirthdayResult->Year) +
                                              TimeManager::GetActualServerTime().Format(TimeFormat));
}

void LoginUtil::SaveCharacterBirthday() const
{
    if (Util::CheckPP(CharacterBirthdayKey)) {
        const auto stored = Util::GetObject<StoredBirthday>(CharacterBirthdayKey);
        if (IsOver(stored.empty() ? DateTime() : stored.begin()->second.second)) {
            Util::Delete(CharacterBirthdayKey);
            Util::Delete(CharacterBirthdayDaysKey);
        }
    }
    const auto result = userData->LoginBonusResult;
    if (!result || !result->LoginBonusCharacterBirthdayResult)
        return;
    const LoginBonusCharacterBirthdayResult& birthday = *result->LoginBonusCharacterBirthdayResult;
    // Writes a new dictionary with a single entry, which is why the readers take begin() without
    // searching for a year.
    Util::SetObject(
        CharacterBirthdayKey,
        StoredBirthday{{birthday.Year, {birthday.CharacterId, TimeManager::GetActualServerTime()}}});
    Util::SaveList(CharacterBirthdayDaysKey, birthday.ReceivedSequences);
}

engine::Shared<LoginBonusUserBirthdayResult> LoginUtil::UserBirthday()
{
    // With nothing stored, substr from 0 is still allowed, and the year becomes 0, which means no
    // birthday.
    const int year = Util::ParseToInt(Util::LoadString(UserBirthdayKey).substr(0, YearLength), 0);
    if (year == 0)
        return {};
    return LoginBonusUserBirthdayResult{.Year = year};
}

engine::Shared<LoginBonusCharacterBirthdayResult> LoginUtil::CharacterBirthday()
{
    const auto stored = Util::GetObject<StoredBirthday>(CharacterBirthdayKey);
    if (stored.empty())
        return {};
    const auto& [year, birthday] = *stored.begin();
    return LoginBonusCharacterBirthdayResult{.CharacterId = birthday.first,
                                             .Year = year,
                                             .ReceivedSequences =
                                                 Util::LoadList<std::uint32_t>(CharacterBirthdayDaysKey)};
}

bool LoginUtil::IsExistLoginBonus()
{
    if (UserBirthday() || CharacterBirthday())
        return true;
    // Whatever it holds, the home screen has not shown it yet.
    return userData->LoginBonusResult && Util::CheckPP(LoginRecordKey);
}

} // namespace k7n
