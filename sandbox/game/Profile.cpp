/*
 * Gives a new player his profile, settings and first honor, and answers the calls that change them
 * later. CatchUp creates it all in one go when there is no ProfileInfo yet; the handlers
 * dereference ProfileInfo without a check, so it has to run before them. Where a handler here
 * throws a Refusal, it does so before it has changed anything. A call that is repeated because its
 * answer got lost is answered again, but a birthday change or an honor's reward counts once.
 */
#include "schema/messages/Profile.h"

#include "rules/ProfileEdit.h"
#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Secrets.h"
#include "schema/master/Cards.h"
#include "schema/master/Profile.h"
#include "schema/messages/Settings.h"

namespace k7n::sandbox {

namespace {

constexpr std::uint32_t FullVolume = 100;

engine::Shared<SettingInfo> FirstSettings()
{
    return SettingInfo{.SettingSystemInfo = SettingSystemInfo{.BgmVolume = FullVolume,
                                                              .VoiceVolume = FullVolume,
                                                              .ControlSoundVolume = FullVolume,
                                                              .IsStaminaRecoverNotification = true,
                                                              .IsNewsNotification = true},
                       .SettingStoryInfo = SettingStoryInfo{.BgmVolume = FullVolume,
                                                            .VoiceVolume = FullVolume,
                                                            .LetterSpeed = LetterSpeed::Normal},
                       .SettingPuzzleInfo = SettingPuzzleInfo{.PieceEraseSound = 1,
                                                              .BgmVolume = FullVolume,
                                                              .VoiceVolume = FullVolume,
                                                              .SoundEffectVolume = FullVolume,
                                                              .IsVisibleHighScoreDirection = true}};
}

// The friend number is a text and not a number, so a zero in front stays. The nested records are
// given here explicitly, so that they are there from the start, though empty.
engine::Shared<ProfileInfo> FirstProfile(const Call& call)
{
    ProfileInfo profile{.FriendNo = RandomText("0123456789", 10),
                        .UserName = "",
                        .HeroineName = "",
                        .InaugurationDate = call.now.Date(),
                        .Comment = "はじめまして！",
                        .PinSettings = PinSettings{},
                        .PuzzleAchievementInfo = PuzzleAchievementInfo{}};
    // Clearing makes a list that is null into one that is there and empty, as FindOrAdd does
    // before it adds something.
    profile.PrivateSettingCodes.clear();
    return profile;
}

void CatchUp(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    // The profile stands for the settings and the honors, too: once it is there, none of them is
    // set up again. An initial honor that joins the master data later doesn't reach players who
    // already have a profile.
    if (state.ProfileInfo)
        return;
    state.ProfileInfo = FirstProfile(call);
    state.SettingInfo = FirstSettings();
    ForEachActive(call.master.MstHonorTable(), [&](const MstHonor& honor) {
        if (honor.HonorCategoryType != HonorCategoryType::Initial)
            return;
        FindOrAdd(state.HonorInfos, Key{&HonorInfo::HonorId, honor.HonorId});
        // The player gets every active initial honor, but the profile shows one. With several, the
        // last in the table's order stays.
        state.ProfileInfo->HonorId = honor.HonorId;
    });
}

ProfileEditOutParam ProfileEdit(Call&, Player& player, const ProfileEditInParam& request)
{
    Apply(request, *player.state.ProfileInfo);
    return {.ProfileInfo = player.state.ProfileInfo};
}

// No year is known here, so February has 29 days: 2/29 passes, 2/30 and 4/31 don't. The month has
// to be checked before the day, because it is the index into the lengths.
bool IsDayOfYear(int month, int day)
{
    constexpr int lengths[] = {31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    return month >= 1 && month <= 12 && day >= 1 && day <= lengths[month - 1];
}

ProfileBirthdaySetOutParam ProfileBirthdaySet(Call&, Player& player, const ProfileBirthdaySetInParam& request)
{
    ProfileInfo& profile = *player.state.ProfileInfo;
    if (!IsDayOfYear(request.BirthMonth, request.BirthDay))
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "no year has this birthday");
    // This has to come before the check for an earlier change. Otherwise a repeated call with the
    // birthday that is already stored would be refused as another change.
    if (profile.BirthMonth == request.BirthMonth && profile.BirthDay == request.BirthDay)
        return {}; // The answer got lost.
    if (profile.HasChangedBirthday)
        throw Refusal(ErrorStatusCode::AlreadyBirthdayChanged, "the birthday can be changed only once");
    // A BirthMonth of 0 means that none was set yet, so this has to be read before the month is
    // overwritten. From 0 to 5/3 the flag stays false, from 5/3 to 6/4 it becomes true, and any
    // other day after that is refused.
    profile.HasChangedBirthday = profile.BirthMonth != 0;
    profile.BirthMonth = request.BirthMonth;
    profile.BirthDay = request.BirthDay;
    return {};
}

void CheckOwned(const Player& player, CharacterCardId card)
{
    if (!FindRecord(player.state.CharacterCardInfos, Key{&CharacterCardInfo::CharacterCardId, card}))
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the player doesn't have this card");
}

/// The cards that the player likes best, in their places; 0 leaves one empty.
RecommendCardSetOutParam RecommendCardSet(Call&, Player& player, const RecommendCardSetInParam& request)
{
    // All four are checked before the first one is stored, so one card that the player doesn't own
    // leaves the old choice untouched.
    for (const CharacterCardId card : {request.CharacterCardId1, request.CharacterCardId2,
                                       request.CharacterCardId3, request.CharacterCardId4}) {
        if (card != CharacterCardId{})
            CheckOwned(player, card);
    }
    ProfileInfo& profile = *player.state.ProfileInfo;
    profile.RecommendCharacterCardId1 = request.CharacterCardId1;
    profile.RecommendCharacterCardId2 = request.CharacterCardId2;
    profile.RecommendCharacterCardId3 = request.CharacterCardId3;
    profile.RecommendCharacterCardId4 = request.CharacterCardId4;
    return {};
}

SupportCardSetOutParam SupportCardSet(Call& call, Player& player, const SupportCardSetInParam& request)
{
    CheckOwned(player, request.CharacterCardId);
    // The request names the attribute as well as the card, and the attribute alone picks the place
    // below. Without this comparison a card could land in the place of another attribute.
    const auto* card = call.master.MstCharacterCardTable().TryFindByCharacterCardId(request.CharacterCardId);
    if (!card || card->CardAttributeCode != request.CardAttributeCode)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the card has another attribute");
    // The conditional expression gives one of the three fields itself, not a copy, so the
    // assignment writes to it. Whatever is neither Sun nor Moon goes to the Star field.
    ProfileInfo& profile = *player.state.ProfileInfo;
    (request.CardAttributeCode == CardAttributeCode::Sun    ? profile.SunSupportCardId
     : request.CardAttributeCode == CardAttributeCode::Moon ? profile.MoonSupportCardId
                                                            : profile.StarSupportCardId) =
        request.CharacterCardId;
    return {};
}

/// What an honor brings, once.
HonorGetRewardOutParam HonorGetReward(Call& call, Player& player, const HonorGetRewardInParam& request)
{
    const auto owned = FindRecord(player.state.HonorInfos, Key{&HonorInfo::HonorId, request.HonorId});
    const MstHonor* honor = call.master.MstHonorTable().TryFindByHonorId(request.HonorId);
    if (!owned || !honor)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "the player doesn't have this honor");
    RewardCategoryInfo changed;
    // The exchange sets the flag and gives back its old value in one step. The first call sees
    // false and grants the reward; a later one sees true and answers with the honor and no
    // changes.
    if (!std::exchange(owned->IsGotReward, true))
        Grant(call, player, honor->DirectRewardGroupId, changed);
    return {.HonorInfo = owned, .RewardCategoryInfo = changed};
}

SettingSetOutParam SettingSet(Call&, Player& player, const SettingSetInParam& request)
{
    const auto& settings = request.SettingInfo;
    // The new settings replace the old ones as a whole, so a missing part would be lost for good.
    // The story part is also dereferenced below.
    if (!settings || !settings->SettingSystemInfo || !settings->SettingStoryInfo ||
        !settings->SettingPuzzleInfo)
        throw Refusal(ErrorStatusCode::InvalidPostParameter, "some settings are missing");
    player.state.SettingInfo = settings;
    // The heroine's name is in the profile as well as in the story settings, so both have to
    // change together.
    player.state.ProfileInfo->HeroineName = settings->SettingStoryInfo->HeroineName;
    return {};
}

constexpr Endpoint Rows[] = {
    AnsweredBy<ProfileEdit>("api/ProfileEdit"),
    AnsweredBy<ProfileBirthdaySet>("api/ProfileBirthdaySet"),
    AnsweredBy<RecommendCardSet>("api/RecommendCardSet"),
    AnsweredBy<SupportCardSet>("api/SupportCardSet"),
    AnsweredBy<HonorGetReward>("api/HonorGetReward"),
    AnsweredBy<SettingSet>("api/SettingSet"),
};

} // namespace

const Feature ProfileFeature{.endpoints = Rows, .catchUp = CatchUp};

} // namespace k7n::sandbox
