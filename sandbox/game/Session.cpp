/*
 * Answers the login, the request for sections of the player's state, and the note of which
 * tutorial slides were read. Login counts days and hands out what comes once a day, judged by the
 * time of the last login. GameInfo refreshes the state first and then copies the requested
 * sections through a table that pairs codes with copy functions. The catch-up hook creates the
 * login record, which Login uses without a check.
 */
#include "sandbox/game/Bonuses.h"
#include "sandbox/game/Events.h"
#include "sandbox/game/Friends.h"
#include "sandbox/game/Missions.h"
#include "sandbox/game/Records.h"
#include "schema/master/Gacha.h"
#include "schema/messages/Account.h"
#include "schema/messages/Login.h"

namespace k7n::sandbox {

namespace {

// Runs as the feature's catch-up and fills in the record once; an existing one stays as it is.
void CatchUpWithLogins(const Call&, Player& player)
{
    if (!player.state.LoginInfo)
        player.state.LoginInfo = LoginInfo{};
}

// The old lastLoginTime decides whether a new day has begun, so it must be read before it is
// overwritten further down. A second login on the same game day changes the login times, but
// neither the day count nor the daily missions.
LoginOutParam Login(Call& call, Player& player, const LoginInParam&)
{
    LoginInfo& info = *player.state.LoginInfo;
    const bool isNewDay = GameDay(call.now) != GameDay(player.lastLoginTime);
    // Called on every login and told whether the day is new, so that the answer has a bonus result
    // in both cases.
    const LoginBonusResult bonuses = GiveLoginBonuses(call, player, isNewDay);
    if (isNewDay) {
        ++info.LoginTotalDays;
        info.DailyLoginBonusLastReceivedTime = call.now;
        // This mission takes the total itself, so the day count must be raised before. The event
        // mission below is added to instead.
        SetMissions(call, player, MissionType::TotalLogin, info.LoginTotalDays);
        AddToMissions(call, player, MissionType::EventLimitedLogin);
    }
    // The client tells of them once a day.
    const SupportEarnings earnings = isNewDay ? CollectSupportEarnings(player) : SupportEarnings{};
    // The client sends it back in whole seconds.
    player.lastLoginTime = engine::DateTime::FromUnixSeconds(call.now.UnixSeconds());
    // Takes the shortened time and not call.now, so that state, record and answer agree: a login
    // at 12:00:05.7 is kept as 12:00:05 in all three.
    info.LoginLastTime = player.lastLoginTime;

    LoginOutParam answer{.LoginBonusResult = bonuses,
                         .ReceivedSupportPt = earnings.points,
                         .SupportRentalCount = earnings.rentals,
                         .LastLoginTime = player.lastLoginTime};
    answer.PlayingInGames = player.playing;
    return answer;
}

/// A section that was asked for is there, even when it holds nothing.
template <auto... Members>
void Copy(const GameInfoOutParam& from, GameInfoOutParam& to)
{
    // Takes a pointer to a member, so one lambda serves sections of different types, and the fold
    // below runs it for each member in the list.
    const auto copy = [&](auto member) {
        to.*member = from.*member;
        // Types with clear() are lists, and there a null one becomes an empty one. Sections that
        // are single records have no clear() and are copied as they are, null or not.
        if constexpr (requires { (to.*member).clear(); }) {
            if ((to.*member).IsNull())
                (to.*member).clear();
        }
    };
    (copy(Members), ...);
}

using Info = GameInfoOutParam;
// A new section needs a row here, as a code without one is passed over in silence. The order of
// the rows doesn't matter to the answer.
constexpr std::pair<GameInfoCode, void (*)(const Info&, Info&)> Sections[] = {
    {GameInfoCode::CharacterCardInfo, Copy<&Info::CharacterCardInfos>},
    {GameInfoCode::DeviceInfo, Copy<&Info::DeviceInfo>},
    {GameInfoCode::GachaInfo, Copy<&Info::GachaInfos>},
    {GameInfoCode::ItemInfo, Copy<&Info::ItemInfos>},
    {GameInfoCode::LoginInfo, Copy<&Info::LoginInfo>},
    {GameInfoCode::ParamInfo, Copy<&Info::ParamInfo>},
    {GameInfoCode::ReceivablePresentBoxRewardInfo, Copy<&Info::ReceivablePresentBoxRewardInfo>},
    {GameInfoCode::ProfileInfo, Copy<&Info::ProfileInfo>},
    {GameInfoCode::TeamPuzzleInfo, Copy<&Info::TeamPuzzleInfos>},
    {GameInfoCode::PuzzleInfo, Copy<&Info::PuzzleInfo>},
    {GameInfoCode::CharacterInfo, Copy<&Info::CharacterInfos>},
    {GameInfoCode::ExchangeInfo, Copy<&Info::ExchangeInfos>},
    {GameInfoCode::GachaHistoryInfo, Copy<&Info::GachaHistoryInfos>},
    {GameInfoCode::HonorInfo, Copy<&Info::HonorInfos>},
    {GameInfoCode::PinInfo, Copy<&Info::PinInfos>},
    {GameInfoCode::TeamSpinInfo, Copy<&Info::TeamSpinInfo>},
    {GameInfoCode::FriendInfo, Copy<&Info::FriendInfos>},
    {GameInfoCode::MainStoryInfo, Copy<&Info::MainStoryInfos>},
    {GameInfoCode::CharacterStoryInfo, Copy<&Info::CharacterStoryInfos>},
    {GameInfoCode::CharacterCardStoryInfo, Copy<&Info::CharacterCardStoryInfos>},
    {GameInfoCode::EventStoryInfo, Copy<&Info::EventStoryInfos>},
    {GameInfoCode::CostumeModelInfo, Copy<&Info::CostumeModelInfos>},
    {GameInfoCode::CostumeMiniInfo, Copy<&Info::CostumeMiniInfos>},
    {GameInfoCode::TeamStoryInfo, Copy<&Info::TeamStoryInfos>},
    {GameInfoCode::HomeSettingInfo, Copy<&Info::HomeSettingInfo>},
    {GameInfoCode::MusicInfo, Copy<&Info::MusicInfos>},
    {GameInfoCode::HomeBackgroundInfo, Copy<&Info::HomeBackgroundInfos>},
    {GameInfoCode::SettingInfo, Copy<&Info::SettingInfo>},
    {GameInfoCode::PurchaseInfo, Copy<&Info::PurchaseInfo>},
    {GameInfoCode::PurchaseProductInfo, Copy<&Info::PurchaseProductInfos>},
    {GameInfoCode::MissionInfo, Copy<&Info::MissionInfos>},
    {GameInfoCode::ZembriPassMissionInfo, Copy<&Info::ZembriPassMissionInfos>},
    {GameInfoCode::PresentBoxRewardHistoryInfo, Copy<&Info::PresentBoxRewardHistoryInfo>},
    {GameInfoCode::EventInfo, Copy<&Info::EventInfos>},
    {GameInfoCode::RankingInfo, Copy<&Info::RankingInfos>},
    {GameInfoCode::CharacterBirthdayMiniGameInfo, Copy<&Info::CharacterBirthdayMiniGameInfos>},
    {GameInfoCode::SpinInfo, Copy<&Info::SpinInfo>},
    {GameInfoCode::RankRewardInfo, Copy<&Info::RankRewardInfo>},
    {GameInfoCode::TutorialSlideCheckInfo, Copy<&Info::TutorialSlideCheckInfos>},
    {GameInfoCode::BeginnerMissionInfo, Copy<&Info::BeginnerMissionInfos>},
};

// The state is refreshed before anything is copied, since the sections are taken from it as they
// stand. What wasn't asked for stays unset in the answer.
GameInfoOutParam GameInfo(Call& call, Player& player, const GameInfoInParam& request)
{
    BringUpToDate(call, player);
    // Friends are worked out anew and put into the state, so that the table can copy them like any
    // other section.
    player.state.FriendInfos = FriendsOf(call, player);
    FillRankings(call, player);
    GameInfoOutParam answer;
    // A code that comes twice copies the same section twice, with the same result.
    for (const GameInfoCode code : request.GameInfoCodes) {
        for (const auto& [known, copy] : Sections) {
            if (known == code)
                copy(player.state, answer);
        }
    }
    // The counts of a closed gacha are kept, but nobody is told of them.
    std::erase_if(answer.GachaInfos, [&](const engine::Shared<GachaInfo>& info) {
        // Looks at the answer's list, not the player's. A gacha that the master data no longer
        // knows is left out as well.
        const MstGacha* gacha = call.master.MstGachaTable().TryFindByGachaId(info->OpenGachaId);
        return !gacha || !IsRunning(*gacha, call.now);
    });
    return answer;
}

// Merges the slides into what was read before: with 1 and 2 known, a request for 2 and 3 leaves 1,
// 2 and 3. Nothing is ever taken out here.
TutorialSlideCheckOutParam TutorialSlideCheck(Call&, Player& player, const TutorialSlideCheckInParam& request)
{
    const auto info = FindOrAdd(player.state.TutorialSlideCheckInfos,
                                Key{&TutorialSlideCheckInfo::TutorialSlideCode, request.TutorialSlideCode});
    // A reference into the player's record, so what is pushed below is kept.
    auto& read = info->CheckTutorialSlideNos;
    // A new record may have a null list; it becomes an empty one, so the answer has a list even if
    // the request names no slide.
    if (read.IsNull())
        read.clear();
    for (const TutorialSlideNo slide : request.CheckTutorialSlideNos) {
        // The search covers slides added a moment ago, so a number that the request repeats is
        // stored once.
        if (std::ranges::find(read, slide) == read.end())
            read.push_back(slide);
    }
    return {.TutorialSlideCheckInfo = info};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<Login>("api/Login"),
    AnsweredBy<GameInfo>("api/GameInfo"),
    AnsweredBy<TutorialSlideCheck>("api/TutorialSlideCheck"),
};

} // namespace

// The hook belongs with the endpoints: Login dereferences LoginInfo, so the catch-up must have run
// for the player before.
const Feature SessionFeature{.endpoints = Rows, .catchUp = CatchUpWithLogins};

} // namespace k7n::sandbox
