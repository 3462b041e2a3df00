// Registration, login, the player's state, transfers, profile, settings and friends.

#include "client/frame/UtilStore.h"
#include "client/net/EndpointTable.h"
#include "client/net/LoginRecord.h"
#include "engine/core/Log.h"
#include "schema/messages/Account.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Friends.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Home.h"
#include "schema/messages/Profile.h"
#include "schema/messages/Settings.h"
#include "schema/messages/SpinAlbum.h"

#include <algorithm>

namespace k7n {

/// `AccountUtil` writes it down, with all that belongs to it.
static void TakeUserId(const engine::Text& userId, IUserData& user)
{
    // An answer that names no account leaves the present player and his data in place.
    if (userId.empty())
        return;
    // The old data go before the new id is set, so they never stand under the new player's id.
    user.Forget(); // Also his own: he may have gone on with it elsewhere.
    Util::SetUid(userId);
}

ENDPOINT(api, SignUp)
{
    TakeUserId(out.UserId, user);
}
// The empty block is still needed: the macro in front of it defines the row and instantiates the
// class. The answer just changes nothing in the player's data.
ENDPOINT(api, InitialDataSet) {}

ENDPOINT(api, Login)
{
    // Goes back to the server in the X-LastLoginDateTime header of the calls that follow.
    user.LastLoginTime = out.LastLoginTime;
    Take(user.LoginBonusResult, out.LoginBonusResult);

    // What an earlier login brought waits, too, when the player hasn't come home since.
    auto record = Util::GetObject<LoginData>(LoginRecordKey);
    // Points and rentals add up over logins: 30 still waiting and 20 new ones make 50. The bonus
    // fields below are replaced instead, and only by a login that brings them.
    record.ReceivedSupportPt += out.ReceivedSupportPt;
    record.SupportRentalCount += out.SupportRentalCount;
    if (const auto& bonus = out.LoginBonusResult) {
        // Only a login with a daily result marks the day's first login and deletes the greeting's
        // key; a later one without it leaves the mark as stored.
        if (const auto& daily = bonus->LoginBonusDailyResult) {
            record.LoginBonusDailyId = daily->LoginBonusDailyId;
            record.LoginBonusDailySequence = daily->Sequence;
            record.IsFirstLoginToday = true;
            Util::Delete("home_played_voice_greeting");
        }
        if (const auto& total = bonus->LoginBonusTotalResult)
            record.LoginBonusTotalId = total->LoginBonusTotalId;
        // An empty list must not wipe the special bonuses that an earlier login left waiting.
        if (!bonus->LoginBonusSpecialResults.empty())
            record.LoginBonusSpecialResultList = bonus->LoginBonusSpecialResults;
        Take(record.LoginBonusCharacterBirthdayResult, bonus->LoginBonusCharacterBirthdayResult);
        Take(record.LoginBonusUserBirthdayResult, bonus->LoginBonusUserBirthdayResult);
    }
    Util::SetObject(LoginRecordKey, record);
}

void LoginAPI::ApplyUserDataFromResponse(IUserData& userData)
{
    // The merge comes first because it writes the login record, which has to be complete before
    // the progress is saved.
    Endpoint::ApplyUserDataFromResponse(userData);
    // A missing loginUtil is only logged. Throwing here would make Send report the whole login as
    // broken although its data are merged.
    if (loginUtil)
        loginUtil->SaveLoginBonusProgress();
    else
        engine::LogError("loginUtil is null, login情報が正しく保存されていない可能性がある");
}

// Built from the enum's members, so a section added there is asked for without a change here. One
// that is large or seldom needed has to be excluded by hand like these two.
engine::List<GameInfoCode> GetLoginGameInfoCode()
{
    engine::List<GameInfoCode> codes;
    for (const EnumMember& member : MembersOf(GameInfoCode())) {
        const auto code = static_cast<GameInfoCode>(member.value);
        if (code != GameInfoCode::GachaHistoryInfo && code != GameInfoCode::PresentBoxRewardHistoryInfo)
            codes.push_back(code);
    }
    return codes;
}

ENDPOINT(api, GameInfo)
{
    // An answer holds only the sections asked for, so an absent list must leave its table alone. A
    // list that is present but empty does replace the records.
    Set(user.UserCharacterCardTable, out.CharacterCardInfos);
    if (!out.GachaInfos.IsNull())
        user.UserGachaTable->UpdateGachaInfos(out.GachaInfos);
    if (out.DeviceInfo) {
        user.DeviceInfo = out.DeviceInfo;
        // The inquiry id is also stored outside the player's data. The transfer endpoints below
        // replace DeviceInfo without writing this key.
        Util::SaveString("user_id", out.DeviceInfo->InquiryUserId);
    }
    Set(user.UserItemTable, out.ItemInfos);
    Take(user.LoginInfo, out.LoginInfo);
    // Handed over without a check for absence, unlike the Set and Take lines; the table's method
    // receives an absent part too.
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
    Take(user.PresentBoxRewardInfos, out.ReceivablePresentBoxRewardInfo);
    Take(user.ProfileInfo, out.ProfileInfo);
    Set(user.UserTeamPuzzleTable, out.TeamPuzzleInfos);
    user.UserPuzzleMapTable->SetInfos(out.PuzzleInfo);
    Set(user.UserCharacterTable, out.CharacterInfos);
    if (!out.ExchangeInfos.IsNull())
        user.UserExchangeTable->UpdateInfos(out.ExchangeInfos);
    user.UserGachaTable->UpdateGachaHistoryInfos(out.GachaHistoryInfos);
    Set(user.UserHonorTable, out.HonorInfos);
    Set(user.UserPinTable, out.PinInfos);
    Take(user.TeamSpinInfo, out.TeamSpinInfo);
    Take(user.FriendInfos, out.FriendInfos);
    user.UserEventTable->UpdateInfos(out.EventInfos);
    if (!out.RankingInfos.IsNull())
        user.UserEventTable->UpdateInfos(out.RankingInfos);
    SetStories(*user.UserStoryTable, out);
    Set(user.UserCostumeModelTable, out.CostumeModelInfos);
    Set(user.UserCostumeMiniTable, out.CostumeMiniInfos);
    Set(user.UserTeamStoryTable, out.TeamStoryInfos);
    Take(user.HomeBackgroundInfos, out.HomeBackgroundInfos);
    Take(user.HomeSettingInfo, out.HomeSettingInfo);
    Take(user.SettingInfo, out.SettingInfo);
    Take(user.RankRewardInfo, out.RankRewardInfo);
    user.PurchaseTable->UpdateInfos(out.PurchaseInfo);
    user.PurchaseTable->UpdateInfos(out.PurchaseProductInfos);
    Set(user.UserMissionTable, out.MissionInfos);
    Set(user.UserZembriPassMissionTable, out.ZembriPassMissionInfos);
    Take(user.PresentBoxRewardHistoryInfo, out.PresentBoxRewardHistoryInfo);
    Set(user.UserMusicTable, out.MusicInfos);
    // The type of each list picks the overload, so kept snapshots and albums are set separately.
    if (out.SpinInfo) {
        user.UserSpinSnapTable->SetInfos(out.SpinInfo->SpinKeepInfos);
        user.UserSpinSnapTable->SetInfos(out.SpinInfo->SpinAlbumInfos);
    }
    user.UserCampaignTable->UpdateInfos(out.CharacterBirthdayMiniGameInfos);
    if (!out.TutorialSlideCheckInfos.IsNull())
        user.UserTutorialSlideTable->SetTutorialSlideInfos(out.TutorialSlideCheckInfos);
    Set(user.UserBeginnerMissionTable, out.BeginnerMissionInfos);
}

// Tutorials and the end of an account.

ENDPOINT(api, TutorialProgressCheck) {}
ENDPOINT(api, TutorialSlideCheck)
{
    user.UserTutorialSlideTable->UpdateTutorialSlideInfo(out.TutorialSlideCheckInfo);
}
ENDPOINT(api, AccountDelete) {}

// Transfers to another device, by password or by an account elsewhere.

ENDPOINT(api, TransferSet)
{
    Take(user.DeviceInfo, out.DeviceInfo);
}
ENDPOINT(api, TransferExec)
{
    // Taking over an account drops all data held for the present player; the new player's state
    // isn't in this merge.
    TakeUserId(out.UserId, user);
}
ENDPOINT(api, TransferDelete)
{
    Take(user.DeviceInfo, out.DeviceInfo);
}
ENDPOINT(api, TransferGoogleSet)
{
    Take(user.DeviceInfo, out.DeviceInfo);
}
ENDPOINT(api, TransferGoogleExec)
{
    TakeUserId(out.UserId, user);
}
ENDPOINT(api, TransferLineSet)
{
    Take(user.DeviceInfo, out.DeviceInfo);
}
ENDPOINT(api, TransferLineExec)
{
    TakeUserId(out.UserId, user);
}
ENDPOINT(api, TransferAppleSet)
{
    Take(user.DeviceInfo, out.DeviceInfo);
}
ENDPOINT(api, TransferAppleExec)
{
    TakeUserId(out.UserId, user);
}

// Profile, settings and friends.

ENDPOINT(api, ProfileEdit)
{
    Take(user.ProfileInfo, out.ProfileInfo);
}
/// The server counts the changes.
ONCE_ENDPOINT(api, ProfileBirthdaySet)
{
    // Without a loaded profile there is nothing to bring up to date.
    if (!user.ProfileInfo)
        return;
    ProfileInfo& profile = *user.ProfileInfo;
    // The first birthday is no change; each later one is, and there is only one.
    if (profile.BirthMonth != 0 && profile.BirthDay != 0)
        profile.HasChangedBirthday = true;
    // Overwritten only after the check above has read the old values. From 0/0 to 4/12 the flag
    // stays as it was; from 4/12 to 5/1 it is set.
    profile.BirthMonth = in.BirthMonth;
    profile.BirthDay = in.BirthDay;
}
ENDPOINT(api, SettingSet) {}

ENDPOINT(api, FriendFollow)
{
    Take(user.FriendInfos, out.FriendInfos);
    // The support list held so far no longer fits the changed follows. It is cleared even when the
    // answer brings no FriendInfos.
    user.UserSupportCardListTable->ClearInfos();
}
ENDPOINT(api, FriendUnFollow)
{
    Take(user.FriendInfos, out.FriendInfos);
    user.UserSupportCardListTable->ClearInfos();
}
ENDPOINT(api, FriendFollowerUnFollow)
{
    Take(user.FriendInfos, out.FriendInfos);
}
ENDPOINT(api, FriendSearch) {}

ENDPOINT(api, CharacterTapCountSet) {}
// The answer has RewardCategoryInfo, so Endpoint::WhenRepeated gives RewardsMissing although the
// row says SameAnswer, and a repeated answer makes ApiManager fetch the whole state.
ENDPOINT(api, CharacterBirthdayTapCountSet)
{
    user.UserCharacterTable->UpdateInfos(out.CharacterInfo);
    user.UserCampaignTable->UpdateInfo(out.CharacterBirthdayMiniGameInfo);
    user.UpdateRewards(out.RewardCategoryInfo);
}

} // namespace k7n
