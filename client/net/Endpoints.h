/*
 * Gives each server endpoint a class by pairing its request message with its answer message in one
 * template. ApiManager asks a call for its name and repeat rule, posts what SetPostData returns,
 * then runs ReadResponse, ApplyUserDataFromResponse and SendNotifications in that order, because
 * the later two use what the first has stored. The method bodies stand in EndpointTable.h and are
 * instantiated by the endpoint rows, so a new alias needs a row for the same pair of messages
 * before its calls link.
 */
#pragma once

#include "client/net/Api.h"
#include "schema/Forward.h"

namespace k7n {

/// A call of the game server, one class for each endpoint. Whoever makes one includes the messages it
/// carries: `apiManager->Post(engine::New<CardFavoriteAPI>(CardFavoriteInParam{...}), ...)` needs
/// "schema/messages/CardGrowth.h". Names and merges are the rows of Endpoints*.cpp.
template <class TIn, class TOut>
class Endpoint : public API<TIn, TOut>
{
public:
    // Takes the request by value and moves it into the base, where it stays for the whole call: it
    // is encoded for sending, handed to the merge beside the answer, and its type selects the
    // endpoint's row. That is why an endpoint that sends nil still has a request type, and why the
    // default argument lets such a call be made without one. Being explicit, it keeps a bare
    // message from turning into a call unnoticed.
    explicit Endpoint(TIn inParam = {}) : API<TIn, TOut>(std::move(inParam)) {}

    // The type of the request picks the row by overload; its values play no part. The name
    // therefore follows the message, not the alias: TutorialSlideAPI carries
    // TutorialSlideCheckInParam and goes to api/TutorialSlideCheck. ApiManager appends the result
    // to the server's address and also compares it with its own constants. The view points into a
    // string literal, so it outlives the call.
    std::string_view Name() const override;
    // A row that says anything but SameAnswer wins. Otherwise the fields of the answer type decide
    // at compile time: RewardCategoryInfo gives RewardsMissing, then MissionInfos keeps
    // SameAnswer, then InAppNotificationInfo gives RewardsMissing. The order matters for an answer
    // with several of them, and adding such a field to a message can change how a repeat is
    // handled without a change to its row. The return type needs its namespace because the method
    // hides the enum's name inside the class.
    k7n::WhenRepeated WhenRepeated() const override;
    // Stores nothing, whatever its name says: it returns the encoded body and leaves the call
    // unchanged. A normal row sends the request compressed in LZ4 blocks; one without a request
    // encodes an empty pointer, which goes out as nil, and the contents of inParam are then
    // ignored.
    engine::Bytes SetPostData() const override;
    // Has to run before the other two steps. The body is decoded into a local first, so bytes that
    // can't be decoded throw with hasResponse and the old answer untouched. Nil gives an empty
    // pointer: hasResponse turns false and outParam is reset to a default answer, so nothing from
    // an earlier read is left for whoever looks at it.
    void ReadResponse(std::span<const std::uint8_t> body) override;
    // Does nothing after nil; otherwise it calls the merge block behind the endpoint's row. The
    // block gets the request as well, because an answer needn't repeat what was asked: the
    // birthday's month and day, for one, are copied from the request. LoginAPI overrides this to
    // save its progress after the merge.
    void ApplyUserDataFromResponse(IUserData& userData) override;
    // Compiles to nothing for an answer type without InAppNotificationInfo. Where the field
    // exists, the table is updated before it sends. This step doesn't look at hasResponse, so
    // after nil it passes on the field of a default answer.
    void SendNotifications(IUserData& userData) override;

private:
    // Written by ReadResponse and read by ApplyUserDataFromResponse alone. It is private, so a
    // derived call such as LoginAPI can't ask for it, and what its override adds runs after nil as
    // well.
    bool hasResponse = true; ///< Nil changes nothing.
};

// Account, login and friends. `LoginAPI` stands in LoginRecord.h.
using SignUpAPI = Endpoint<SignUpInParam, SignUpOutParam>;
using InitialDataSetAPI = Endpoint<InitialDataSetInParam, InitialDataSetOutParam>;
using GameInfoAPI = Endpoint<GameInfoInParam, GameInfoOutParam>;
using TutorialProgressCheckAPI = Endpoint<TutorialProgressCheckInParam, TutorialProgressCheckOutParam>;
using TutorialSlideAPI = Endpoint<TutorialSlideCheckInParam, TutorialSlideCheckOutParam>;
using AccountDeleteAPI = Endpoint<AccountDeleteInParam, AccountDeleteOutParam>;
using TransferSetAPI = Endpoint<TransferSetInParam, TransferSetOutParam>;
using TransferExecAPI = Endpoint<TransferExecInParam, TransferExecOutParam>;
using TransferDeleteAPI = Endpoint<TransferDeleteInParam, TransferDeleteOutParam>;
using TransferGoogleSetAPI = Endpoint<TransferGoogleSetInParam, TransferGoogleSetOutParam>;
using TransferGoogleExecAPI = Endpoint<TransferGoogleExecInParam, TransferGoogleExecOutParam>;
using TransferLineSetAPI = Endpoint<TransferLineSetInParam, TransferLineSetOutParam>;
using TransferLineExecAPI = Endpoint<TransferLineExecInParam, TransferLineExecOutParam>;
using TransferAppleSetAPI = Endpoint<TransferAppleSetInParam, TransferAppleSetOutParam>;
using TransferAppleExecAPI = Endpoint<TransferAppleExecInParam, TransferAppleExecOutParam>;
using ProfileEditAPI = Endpoint<ProfileEditInParam, ProfileEditOutParam>;
using ProfileBirthdaySetAPI = Endpoint<ProfileBirthdaySetInParam, ProfileBirthdaySetOutParam>;
using SettingSetAPI = Endpoint<SettingSetInParam, SettingSetOutParam>;
using FriendFollowAPI = Endpoint<FriendFollowInParam, FriendFollowOutParam>;
using FriendUnFollowAPI = Endpoint<FriendUnFollowInParam, FriendUnFollowOutParam>;
using FriendFollowerUnFollowAPI = Endpoint<FriendFollowerUnFollowInParam, FriendFollowerUnFollowOutParam>;
using FriendSearchAPI = Endpoint<FriendSearchInParam, FriendSearchOutParam>;
using CharacterTapCountSetAPI = Endpoint<CharacterTapCountSetInParam, CharacterTapCountSetOutParam>;
using CharacterBirthdayTapCountSetAPI =
    Endpoint<CharacterBirthdayTapCountSetInParam, CharacterBirthdayTapCountSetOutParam>;

// Puzzle, spin, teams, stamina and stories.
using PuzzleStartAPI = Endpoint<PuzzleStartInParam, PuzzleStartOutParam>;
using PuzzleClearAPI = Endpoint<PuzzleClearInParam, PuzzleClearOutParam>;
using PuzzleGiveUpAPI = Endpoint<PuzzleGiveUpInParam, PuzzleGiveUpOutParam>;
using PuzzleSkipAPI = Endpoint<PuzzleSkipInParam, PuzzleSkipOutParam>;
using PuzzleWithStoryStartAPI = Endpoint<PuzzleWithStoryStartInParam, PuzzleWithStoryStartOutParam>;
using PuzzleWithStoryClearAPI = Endpoint<PuzzleWithStoryClearInParam, PuzzleWithStoryClearOutParam>;
using PuzzleWithStoryGiveUpAPI = Endpoint<PuzzleWithStoryGiveUpInParam, PuzzleWithStoryGiveUpOutParam>;
using SpinStartAPI = Endpoint<SpinStartInParam, SpinStartOutParam>;
using SpinClearAPI = Endpoint<SpinClearInParam, SpinClearOutParam>;
using SpinGiveUpAPI = Endpoint<SpinGiveUpInParam, SpinGiveUpOutParam>;
using SpinAlbumAddAPI = Endpoint<SpinAlbumAddInParam, SpinAlbumAddOutParam>;
using SpinAlbumEditAPI = Endpoint<SpinAlbumEditInParam, SpinAlbumEditOutParam>;
using SpinAlbumMoveAPI = Endpoint<SpinAlbumMoveInParam, SpinAlbumMoveOutParam>;
using SpinSnapshotDeleteAPI = Endpoint<SpinSnapshotDeleteInParam, SpinSnapshotDeleteOutParam>;
using SpinSnapshotRearrangeAPI = Endpoint<SpinSnapshotRearrangeInParam, SpinSnapshotRearrangeOutParam>;
using TeamPuzzleSetAPI = Endpoint<TeamPuzzleSetInParam, TeamPuzzleSetOutParam>;
using TeamSpinSetAPI = Endpoint<TeamSpinSetInParam, TeamSpinSetOutParam>;
using TeamStorySetAPI = Endpoint<TeamStorySetInParam, TeamStorySetOutParam>;
using SupportCardSetAPI = Endpoint<SupportCardSetInParam, SupportCardSetOutParam>;
using SupportUserListAPI = Endpoint<SupportUserListInParam, SupportUserListOutParam>;
using StaminaRecoverAPI = Endpoint<StaminaRecoverInParam, StaminaRecoverOutParam>;
using MainStoryReadAPI = Endpoint<MainStoryReadInParam, MainStoryReadOutParam>;
using CharacterStoryReadAPI = Endpoint<CharacterStoryReadInParam, CharacterStoryReadOutParam>;
using CharacterCardStoryReadAPI = Endpoint<CharacterCardStoryReadInParam, CharacterCardStoryReadOutParam>;
using EventStoryReadAPI = Endpoint<EventStoryReadInParam, EventStoryReadOutParam>;
using MainStoryFavoriteAPI = Endpoint<MainStoryFavoriteInParam, MainStoryFavoriteOutParam>;
using CharacterStoryFavoriteAPI = Endpoint<CharacterStoryFavoriteInParam, CharacterStoryFavoriteOutParam>;
using CharacterCardStoryFavoriteAPI =
    Endpoint<CharacterCardStoryFavoriteInParam, CharacterCardStoryFavoriteOutParam>;
using EventStoryFavoriteAPI = Endpoint<EventStoryFavoriteInParam, EventStoryFavoriteOutParam>;
using EventStoryUnlockeAPI = Endpoint<EventStoryUnlockInParam, EventStoryUnlockOutParam>;

// Cards, gacha, shops, missions and home.
using GachaAPI = Endpoint<GachaRunInParam, GachaRunOutParam>;
using GachaPtConvertAPI = Endpoint<GachaPtConvertInParam, GachaPtConvertOutParam>;
using ExchangeBuyAPI = Endpoint<ExchangeBuyInParam, ExchangeBuyOutParam>;
using PurchaseProductAPI = Endpoint<PurchaseProductInParam, PurchaseProductOutParam>;
using MissionCompleteAPI = Endpoint<MissionCompleteInParam, MissionCompleteOutParam>;
using MissionGetRewardAPI = Endpoint<MissionGetRewardInParam, MissionGetRewardOutParam>;
using BeginnerMissionCompleteAPI = Endpoint<BeginnerMissionCompleteInParam, BeginnerMissionCompleteOutParam>;
using BeginnerMissionGetRewardAPI =
    Endpoint<BeginnerMissionGetRewardInParam, BeginnerMissionGetRewardOutParam>;
using ZembriPassMissionGetRewardAPI =
    Endpoint<ZembriPassMissionGetRewardInParam, ZembriPassMissionGetRewardOutParam>;
using PresentReceiveAPI = Endpoint<PresentReceiveInParam, PresentReceiveOutParam>;
using HonorGetRewardAPI = Endpoint<HonorGetRewardInParam, HonorGetRewardOutParam>;
using NiceBonusGetRewardAPI = Endpoint<NiceBonusGetRewardInParam, NiceBonusGetRewardOutParam>;
using CostumeMiniSetAPI = Endpoint<CostumeMiniSetInParam, CostumeMiniSetOutParam>;
using CostumeModelSetAPI = Endpoint<CostumeModelSetInParam, CostumeModelSetOutParam>;
using HomeSettingSetAPI = Endpoint<HomeSettingSetInParam, HomeSettingSetOutParam>;
using RecommendCardSetAPI = Endpoint<RecommendCardSetInParam, RecommendCardSetOutParam>;
using CardLevelExpGiveWithItemAPI =
    Endpoint<CardLevelExpGiveWithItemInParam, CardLevelExpGiveWithItemOutParam>;
using CardStoryLevelExpGiveWithItemAPI =
    Endpoint<CardStoryLevelExpGiveWithItemInParam, CardStoryLevelExpGiveWithItemOutParam>;
using CardAutoSkillLevelUpAPI = Endpoint<CardAutoSkillLevelUpInParam, CardAutoSkillLevelUpOutParam>;
using CardSpSkillLevelUpAPI = Endpoint<CardSpSkillLevelUpInParam, CardSpSkillLevelUpOutParam>;
using CardCombinationLevelUpAPI = Endpoint<CardCombinationLevelUpInParam, CardCombinationLevelUpOutParam>;
using CardLimitBreakWithItemAPI = Endpoint<CardLimitBreakWithItemInParam, CardLimitBreakWithItemOutParam>;
using CardLimitBreakWithCharacterCardAPI =
    Endpoint<CardLimitBreakWithCharacterCardInParam, CardLimitBreakWithCharacterCardOutParam>;
using CardRevisionAPI = Endpoint<CardRevisionInParam, CardRevisionOutParam>;
using CardConvertAPI = Endpoint<CardConvertInParam, CardConvertOutParam>;
using CardFavoriteAPI = Endpoint<CardFavoriteInParam, CardFavoriteOutParam>;
using PurchaseBirthdaySetAPI = Endpoint<PurchaseBirthdaySetInParam, PurchaseBirthdaySetOutParam>;

// The makers' cheats.
using AddRankExpAPI = Endpoint<AddRankExpInParam, AddRankExpOutParam>;
using AddSpinSnapshotKeepAPI = Endpoint<AddSpinSnapshotKeepInParam, AddSpinSnapshotKeepOutParam>;
using ZembriAddAPI = Endpoint<ZembriAddInParam, ZembriAddOutParam>;
using CheatCharacterCardAPI = Endpoint<CheatCharacterCardInParam, CheatCharacterCardOutParam>;
using CheatCharacterCardStatusAPI =
    Endpoint<CheatCharacterCardStatusInParam, CheatCharacterCardStatusOutParam>;
using CheatCostumeMiniAPI = Endpoint<CheatCostumeMiniInParam, CheatCostumeMiniOutParam>;
using CheatCostumeModelAPI = Endpoint<CheatCostumeModelInParam, CheatCostumeModelOutParam>;
using CheatHomeBackgroundAPI = Endpoint<CheatHomeBackgroundInParam, CheatHomeBackgroundOutParam>;
using CheatHonorAPI = Endpoint<CheatHonorInParam, CheatHonorOutParam>;
using CheatItemCountAPI = Endpoint<CheatItemCountInParam, CheatItemCountOutParam>;
using CheatMissionAPI = Endpoint<CheatMissionInParam, CheatMissionOutParam>;
using CheatMusicAPI = Endpoint<CheatMusicInParam, CheatMusicOutParam>;
using CheatNiceCountAPI = Endpoint<CheatNiceCountInParam, CheatNiceCountOutParam>;
using CheatPinAPI = Endpoint<CheatPinInParam, CheatPinOutParam>;
using CheatPuzzleClearStatusAPI = Endpoint<CheatPuzzleClearStatusInParam, CheatPuzzleClearStatusOutParam>;
using CheatPuzzleStageUnlockAPI = Endpoint<CheatPuzzleStageUnlockInParam, CheatPuzzleStageUnlockOutParam>;
using CheatRankAPI = Endpoint<CheatRankInParam, CheatRankOutParam>;
using CheatStaminaAPI = Endpoint<CheatStaminaInParam, CheatStaminaOutParam>;
using CheatResetGachaAPI = Endpoint<ResetGachaInParam, ResetGachaOutParam>;
using TimeResetAPI = Endpoint<TimeResetInParam, TimeResetOutParam>;
using CheatUnlockStoryAPI = Endpoint<UnlockStoryInParam, UnlockStoryOutParam>;
using ResetExchangeExchangedCountAPI =
    Endpoint<ResetExchangeExchangedCountInParam, ResetExchangeExchangedCountOutParam>;
using ResetShopPurchaseCountAPI = Endpoint<ResetShopPurchaseCountInParam, ResetShopPurchaseCountOutParam>;
/// The sections that a login asks api/GameInfo for; the two histories come when their screens open.
engine::List<GameInfoCode> GetLoginGameInfoCode();

} // namespace k7n
