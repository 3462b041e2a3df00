/*
 * Builds everything that a new player owns and adds what master data brings later. MakeNewPlayer
 * fills player.state with fresh records, items, cards, teams and a home, and ends with CatchUp.
 * ChooseFirstCard has to follow it, because it writes into those records unchecked. CatchUp may
 * run again at any time: it looks for each record by its keys before it adds one, and leaves the
 * player's progress as it is.
 */
#include "sandbox/game/Belongings.h"

#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "sandbox/game/Secrets.h"
#include "sandbox/game/Unlocks.h"
#include "schema/Constants.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Gacha.h"
#include "schema/master/Home.h"
#include "schema/master/Missions.h"
#include "schema/master/Music.h"
#include "schema/master/Profile.h"
#include "schema/master/Shops.h"
#include "schema/master/System.h"

namespace k7n {

namespace {

// Holds for each character and once more for character 0: with a CastSize of 21, MakeTeams makes
// 22 times 3, so 66 puzzle teams, and another 3 story teams.
constexpr std::uint32_t TeamsInSet = 3;
constexpr std::uint32_t AlbumCount = 5;
constexpr std::uint32_t BeginnerMissionDays = 5;
constexpr int FirstBackgroundCount = 3;
constexpr std::uint32_t FullVolume = 100;

/// Enough to try everything.
constexpr std::pair<ItemId, std::uint32_t> FirstItems[] = {{ItemId::FreeCrystal, 15'000},
                                                           {ItemId::Coin, 300'000},
                                                           {ItemId::GachaTicket, 10},
                                                           {ItemId::SmallStaminaRecoveryItem, 10},
                                                           {ItemId::MediumStaminaRecoveryItem, 5},
                                                           {ItemId::LargeStaminaRecoveryItem, 2},
                                                           {ItemId::SupportPt, 1'000},
                                                           {ItemId::StoryKey, 5},
                                                           {ItemId::CardLevelExpGainItem, 5},
                                                           {ItemId::RewardCoinGainItem, 5},
                                                           {ItemId::DropCountGainItem, 5},
                                                           {ItemId::SmallCardStoryLevelExpItem, 10},
                                                           {ItemId::SkipTicketAutoRecovery, 3}};

// The first cards are numbered like the cast.
CharacterCardId FirstRCard(std::uint32_t character)
{
    // Character 1 has FirstRCard01 itself and character 3 the id two above it. 0 would give the id
    // before the first card, so callers have to start at 1.
    return static_cast<CharacterCardId>(static_cast<std::uint32_t>(CharacterCardId::FirstRCard01) +
                                        character - 1);
}
// The same step from FirstSrCard01. The range isn't checked here, so ChooseFirstCard must get a
// character from 1 to CastSize.
CharacterCardId FirstSrCard(CharacterId character)
{
    return static_cast<CharacterCardId>(static_cast<std::uint32_t>(CharacterCardId::FirstSrCard01) +
                                        static_cast<std::uint32_t>(character) - 1);
}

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

engine::Shared<ProfileInfo> FirstProfile(const Call& call)
{
    // FriendNo can begin with 0, which only a text keeps. The names are empty until the player
    // gives them. PuzzleAchievementInfo is created although it has no content yet, because
    // ChooseFirstCard writes the character into it.
    ProfileInfo profile{.FriendNo = RandomText("0123456789", 10),
                        .UserName = "",
                        .HeroineName = "",
                        .InaugurationDate = call.now.Date(),
                        .Comment = "はじめまして！",
                        .PinSettings = PinSettings{},
                        .PuzzleAchievementInfo = PuzzleAchievementInfo{}};
    // A list can be null as well as empty here, as the test in CatchUpCharacters shows. clear()
    // makes sure that this one is empty and not null.
    profile.PrivateSettingCodes.clear();
    return profile;
}

/// Every character has some sets of teams, and so have the maps of events, whose character is 0.
void MakeTeams(GameInfoOutParam& state)
{
    for (std::uint32_t character = 0; character <= CastSize; ++character) {
        // Character 0 takes the cards of character 1. Without this, 0 + 0 - 1 would wrap round to
        // the largest unsigned number and pick an unrelated card.
        const std::uint32_t leader = std::max(character, 1U);
        const auto member = [&](std::uint32_t place) {
            // The members are the next characters in order, round the end of the cast: with a
            // CastSize of 21, character 20 gets the cards 20, 21, 1 and 2, since (20 + 2 - 1) % 21
            // + 1 is 1.
            return FirstRCard((leader + place - 1) % CastSize + 1);
        };
        for (std::uint32_t team = 1; team <= TeamsInSet; ++team) {
            state.TeamPuzzleInfos.push_back(TeamPuzzleInfo{.CharacterId = static_cast<CharacterId>(character),
                                                           .TeamNo = static_cast<std::uint8_t>(team),
                                                           .TeamName = "",
                                                           .TeamLeader = member(0),
                                                           .TeamMember1 = member(1),
                                                           .TeamMember2 = member(2),
                                                           .TeamMember3 = member(3)});
        }
    }
    for (std::uint32_t team = 1; team <= TeamsInSet; ++team) {
        state.TeamStoryInfos.push_back(TeamStoryInfo{.TeamNo = static_cast<std::uint8_t>(team),
                                                     .TeamName = "",
                                                     .TeamLeader = FirstRCard(1),
                                                     .TeamMember1 = FirstRCard(2),
                                                     .TeamMember2 = FirstRCard(3),
                                                     .TeamMember3 = FirstRCard(4)});
    }
    state.TeamSpinInfo = TeamSpinInfo{.TeamMember1 = FirstRCard(1),
                                      .TeamMember2 = FirstRCard(2),
                                      .TeamMember3 = FirstRCard(3),
                                      .TeamMember4 = FirstRCard(4),
                                      .TeamMember5 = FirstRCard(5)};
}

engine::Shared<SpinInfo> EmptyAlbums()
{
    SpinInfo info;
    info.SpinKeepInfos.clear();
    // The albums are numbered from 1 and named アルバム1 to アルバム5. Their lists are cleared for the
    // same reason as in FirstProfile.
    for (std::uint32_t number = 1; number <= AlbumCount; ++number) {
        SpinAlbumInfo album{.AlbumNo = static_cast<AlbumNo>(number),
                            .AlbumName = "アルバム" + std::to_string(number)};
        album.SpinSnapshotDetails.clear();
        info.SpinAlbumInfos.push_back(std::move(album));
    }
    return info;
}

void CatchUpCharacters(const Call& call, GameInfoOutParam& state)
{
    ForEachActive(call.master.MstCharacterTable(), [&](const MstCharacter& character) {
        const auto info =
            FindOrAdd(state.CharacterInfos, Key{&CharacterInfo::CharacterId, character.CharacterId});
        // Only a null list is cleared. Clearing it each time would forget the bonuses that the
        // player has received already.
        if (info->ReceivedNiceBonusSequenceNos.IsNull())
            info->ReceivedNiceBonusSequenceNos.clear();
    });
    // Costumes that belong to no card are everybody's; the first one is worn.
    ForEachActive(call.master.MstCostumeModelTable(), [&](const MstCostumeModel& costume) {
        if (costume.CharacterCardId != CharacterCardId::NotSetCard)
            return;
        FindOrAdd(state.CostumeModelInfos, Key{&CostumeModelInfo::CostumeModelId, costume.CostumeModelId});
        auto& worn = FindOrAdd(state.CharacterInfos, Key{&CharacterInfo::CharacterId, costume.CharacterId})
                         ->CostumeModelSettings;
        for (const auto place :
             {CostumeModelSettingLocationCode::Home, CostumeModelSettingLocationCode::Puzzle}) {
            // The first costume that comes along for a character is put on, and later ones find
            // the place taken. The same test keeps what the player wears when CatchUp runs again.
            if (!worn.Contains(place))
                worn[place] = costume.CostumeModelId;
        }
    });
    ForEachActive(call.master.MstCostumeMiniTable(), [&](const MstCostumeMini& costume) {
        if (costume.CharacterCardId != CharacterCardId::NotSetCard)
            return;
        FindOrAdd(state.CostumeMiniInfos, Key{&CostumeMiniInfo::CostumeMiniId, costume.CostumeMiniId});
        auto& worn = FindOrAdd(state.CharacterInfos, Key{&CharacterInfo::CharacterId, costume.CharacterId})
                         ->CostumeMiniSettings;
        if (!worn.Contains(CostumeMiniSettingLocationCode::Spin))
            worn[CostumeMiniSettingLocationCode::Spin] = costume.CostumeMiniId;
    });
}

void CatchUpMusic(const Call& call, GameInfoOutParam& state)
{
    ForEachActive(call.master.MstMusicOutGameTable(), [&](const MstMusicOutGame& offered) {
        const MstMusic* music = call.master.MstMusicTable().TryFindByMusicId(offered.MusicId);
        // A song that is offered but has no row in MstMusicTable is skipped, and songs of another
        // type than Normal aren't given here.
        if (music && music->MusicType == MusicType::Normal)
            FindOrAdd(state.MusicInfos, Key{&MusicInfo::MusicId, offered.MusicId});
    });
}

void CatchUpMissions(const Call& call, GameInfoOutParam& state)
{
    ForEachActive(call.master.MstMissionSequenceTable(), [&](const MstMissionSequence& step) {
        // Each step of a mission has a record of its own, found by both keys together: a mission
        // with steps 1 to 3 gives three records.
        const auto info = FindOrAdd(state.MissionInfos, Key{&MissionInfo::MissionId, step.MissionId},
                                    Key{&MissionInfo::MissionSequenceNo, step.MissionSequenceNo});
        // MissionStatus{} stands for a status not set yet. Without this test, each CatchUp would
        // set finished steps back to InProgress.
        if (info->MissionStatus == MissionStatus{})
            info->MissionStatus = MissionStatus::InProgress;
    });
    ForEachActive(
        call.master.MstZembriPassMissionSequenceTable(), [&](const MstZembriPassMissionSequence& step) {
            const auto info = FindOrAdd(
                state.ZembriPassMissionInfos,
                Key{&ZembriPassMissionInfo::ZembriPassMissionId, step.ZembriPassMissionId},
                Key{&ZembriPassMissionInfo::ZembriPassMissionSequenceNo, step.ZembriPassMissionSequenceNo});
            // The normal status alone tells whether the record is new. The premium one is locked
            // only at that moment, so that a later CatchUp doesn't lock it again.
            if (info->NormalMissionStatus == MissionStatus{}) {
                info->NormalMissionStatus = MissionStatus::InProgress;
                info->PremiumMissionStatus = MissionStatus::Locked;
            }
        });
    for (std::uint8_t day = 1; day <= BeginnerMissionDays; ++day)
        FindOrAdd(state.BeginnerMissionInfos, Key{&BeginnerMissionInfo::BeginnerMissionDay, day});
}

void CatchUpShops(const Call& call, GameInfoOutParam& state)
{
    ForEachActive(call.master.MstGachaButtonTable(), [&](const MstGachaButton& button) {
        // Buttons with the same GachaId share one parent: two buttons of gacha 7 give one
        // GachaInfo that holds two button records. The products of an exchange below are nested in
        // the same way.
        const auto gacha = FindOrAdd(state.GachaInfos, Key{&GachaInfo::OpenGachaId, button.GachaId});
        FindOrAdd(gacha->GachaButtonInfos, Key{&GachaButtonInfo::GachaButtonId, button.GachaButtonId});
    });
    ForEachActive(call.master.MstExchangeProductTable(), [&](const MstExchangeProduct& product) {
        const auto exchange =
            FindOrAdd(state.ExchangeInfos, Key{&ExchangeInfo::ExchangeId, product.ExchangeId});
        FindOrAdd(exchange->ExchangeProductInfos,
                  Key{&ExchangeProductInfo::ExchangeProductNo, product.ExchangeProductNo});
    });
    ForEachActive(call.master.MstPurchaseProductTable(), [&](const MstPurchaseProduct& product) {
        // The type is written each time, not just for new records, so a change in master data
        // reaches old ones too.
        FindOrAdd(state.PurchaseProductInfos,
                  Key{&PurchaseProductInfo::PurchaseProductId, product.PurchaseProductId})
            ->PurchaseProductType = product.PurchaseProductType;
    });
}

void CatchUpEvents(const Call& call, GameInfoOutParam& state)
{
    ForEachActive(call.master.MstEventTable(), [&](const MstEvent& event) {
        // The start belongs to the event and the end doesn't: from 10:00 to 12:00 it runs at 10:00
        // but no longer at 12:00. Records of events that are over stay, but whoever catches up
        // only after the end gets none.
        if (call.now < event.StartTime || call.now >= event.EndTime)
            return;
        FindOrAdd(state.EventInfos, Key{&EventInfo::EventId, event.EventId});
        for (const auto type : {RankingType::HighScore, RankingType::Event}) {
            FindOrAdd(state.RankingInfos, Key{&RankingInfo::EventId, event.EventId},
                      Key{&RankingInfo::RankingType, type});
        }
    });
}

} // namespace

// The records are assigned whole, which would drop anything written to them before, so items and
// cards come after. CatchUp stands at the end, so that its unlocks look at a complete state.
void MakeNewPlayer(const Call& call, Player& player)
{
    GameInfoOutParam& state = player.state;
    state.DeviceInfo = DeviceInfo{.InquiryUserId = RandomText("23456789ABCDEFGHJKLMNPQRSTUVWXYZ", 12)};
    state.ProfileInfo = FirstProfile(call);
    state.SettingInfo = FirstSettings();
    state.LoginInfo = LoginInfo{};
    state.PurchaseInfo =
        PurchaseInfo{.PurchaseAgeCategory = PurchaseAgeCategory::Unlimited, .PurchaseLimit = -1};
    state.RankRewardInfo = RankRewardInfo{};
    state.PuzzleInfo = PuzzleInfo{};
    state.SpinInfo = EmptyAlbums();
    const MstConstant* constant =
        call.master.MstConstantTable().TryFindByConstantKey(SharedConstants::MstConstantDefaultKey);
    // Without the constant the player starts with no stamina, but is still made.
    state.ParamInfo = ParamInfo{.NowStamina = constant ? constant->AutoRecoveredMaxStamina : 0};
    for (const auto& [item, count] : FirstItems)
        AddItem(player, item, count);
    // One R card for each of the cast, which covers all the cards that MakeTeams puts into teams.
    for (std::uint32_t character = 1; character <= CastSize; ++character)
        AddCard(call, player, FirstRCard(character));
    MakeTeams(state);

    int backgrounds = 0;
    ForEachActive(call.master.MstHomeBackgroundTable(), [&](const MstHomeBackground& background) {
        // The counter goes up for each row visited, not just for those given: the values 0, 1 and
        // 2 pass, and from 3 on nothing is added.
        if (backgrounds++ < FirstBackgroundCount)
            FindOrAdd(state.HomeBackgroundInfos,
                      Key{&HomeBackgroundInfo::BackgroundId, background.BackgroundId});
    });
    // With no background in master data the list is empty and has no [0], hence the empty id. The
    // character and the card shown at home are filled in by ChooseFirstCard.
    state.HomeSettingInfo = HomeSettingInfo{
        .HomeSettingTypeCode = HomeSettingTypeCode::Model,
        .BackgroundId = backgrounds > 0 ? state.HomeBackgroundInfos[0]->BackgroundId : BackgroundId{}};
    ForEachActive(call.master.MstHonorTable(), [&](const MstHonor& honor) {
        if (honor.HonorCategoryType != HonorCategoryType::Initial)
            return;
        FindOrAdd(state.HonorInfos, Key{&HonorInfo::HonorId, honor.HonorId});
        // The player gets every honor of the category Initial that is visited, and the last of
        // them stays in the profile, as each one overwrites HonorId.
        state.ProfileInfo->HonorId = honor.HonorId;
    });
    CatchUp(call, player);
}

void ChooseFirstCard(const Call& call, Player& player, CharacterId character)
{
    GameInfoOutParam& state = player.state;
    const CharacterCardId card = FirstSrCard(character);
    // Added before the loop over the owned cards, so that the new card can be chosen for lending
    // too.
    AddCard(call, player, card);
    for (const auto& team : state.TeamPuzzleInfos) {
        // For character 5 all three teams get the SR card as leader in place of the R card, while
        // the members 6, 7 and 8 stay. The teams of character 0 are left alone.
        if (team->CharacterId == character)
            team->TeamLeader = card;
    }
    state.HomeSettingInfo->LeftCharacterId = character;
    state.HomeSettingInfo->CharacterCardId1 = card;
    ProfileInfo& profile = *state.ProfileInfo;
    profile.ProfileCharacterCardId = card;
    profile.RecommendCharacterCardId1 = card;
    profile.PuzzleAchievementInfo->CharacterId = character;
    // The cards to lend: one of each attribute.
    for (const auto& owned : state.CharacterCardInfos) {
        const MstCharacterCard* row =
            call.master.MstCharacterCardTable().TryFindByCharacterCardId(owned->CharacterCardId);
        if (!row)
            continue;
        // Each owned card overwrites the one before with its attribute, so the last in the list is
        // lent.
        switch (row->CardAttributeCode) {
        case CardAttributeCode::Sun:
            profile.SunSupportCardId = owned->CharacterCardId;
            break;
        case CardAttributeCode::Moon:
            profile.MoonSupportCardId = owned->CharacterCardId;
            break;
        case CardAttributeCode::Star:
            profile.StarSupportCardId = owned->CharacterCardId;
            break;
        default:
            break;
        }
    }
}

// The unlocks come last, so that they find the records which the five steps before have added. A
// new step has to look for its records by key as those do, or a second run would add them twice.
void CatchUp(const Call& call, Player& player)
{
    CatchUpCharacters(call, player.state);
    CatchUpMusic(call, player.state);
    CatchUpMissions(call, player.state);
    CatchUpShops(call, player.state);
    CatchUpEvents(call, player.state);
    UnlockStories(call, player.state);
    UnlockStages(call, player.state);
}

} // namespace k7n
