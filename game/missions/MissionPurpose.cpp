/*
 * Leads the player from a mission to the screen where it can be worked on. GetScene turns the
 * mission's type and values into a scene type, and the entry check, the entering and the unlock
 * text all switch on that result, so they agree on how the key's values are read. Enter does not
 * repeat the check made by CanEnter, so callers ask CanEnter first and show GetUnlockConditionText
 * when it refuses. The Find methods pick a concrete map or stage from master tables and the
 * player's data. Nothing is cached between calls, and the one thing written here is the player's
 * last played map.
 */
#include "game/missions/MissionPurpose.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/packs/Social.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Puzzle.h"
#include "client/master/ConstantTable.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Music.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Stories.h"
#include "schema/master/System.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Stories.h"

#include <algorithm>

namespace k7n {

using Scene = MissionPurposeSceneType;

// The scene chosen here also fixes the meaning of value1 elsewhere: a character id for
// StageSelectAtCharacter, a card id for CardEnhanceAtCard, a song id for
// StageSelectByMusicIdLowerThanCharacter. Moving a mission type to another group therefore changes
// how CanEnter, Enter and GetUnlockConditionText read its key.
MissionPurposeSceneType MissionPurpose::GetScene(const MissionKey& key)
{
    using enum MissionType;
    switch (key.missionType) {
    case PuzzleStageComplete:
        // One nonzero value is enough to name a stage, since NamedStage fills in the rest. With
        // all three at zero the mission accepts any stage, and the terminal is opened instead.
        return key.value1 || key.value2 || key.value3 ? Scene::PuzzleStageAtSelectMusicAndType
                                                      : Scene::PuzzleTerminal;
    case PuzzlePersonalStageCompleteByPuzzleScoreRank:
        return Scene::StageSelectAtCharacter;
    case PuzzleClearScoreRankByMusic:
        return Scene::StageSelectByMusicIdLowerThanCharacter;
    case PuzzleClearByMusicType:
        return Scene::StageSelectByMusicTypeLowerThanCharacter;
    case StaminaRecoveryItemTotalConsumedCount:
        return Scene::RecoverStamina;
    case ItemGetByExchange:
        return Scene::Exchange;
    case CardGetKindByCharacter:
    case CardTotalGetCountByCharacter:
    case GachaTotalRunCountByGachaGroup:
        return Scene::Gacha;
    case CardSpSkillLevel:
    case CardRevision:
        // Zero in value1 means that no particular card is asked for, so the player picks one from
        // the list. The group below has no such test and always takes value1 as a card id.
        return key.value1 ? Scene::CardEnhanceAtCard : Scene::CardList;
    case CardAutoSkillLevel:
    case CardCombinationLevel:
    case CharacterCardLevel:
    case CardTrainingComplete:
        return Scene::CardEnhanceAtCard;
    case CardSSRTrainingComplete:
    case CardTotalLevelUp:
    case CardLevelReachedKindByCharacter:
    case LiveClipUnlockCount:
    case CostumeModelUnlockCount:
    case CostumeMiniUnlockCount:
    case CardTotalLevelUpByItem:
    case CardTotalLimitBreak:
    case CardSpSkillLevelUpCount:
    case CardAutoSkillLevelUpCount:
    case CardCombinationLevelUpCount:
    case CardRevisionCount:
    case CardTotalStoryLevelUpByItem:
        return Scene::CardList;
    case ReadMainStory:
        return Scene::MainStorySelect;
    case ReadCharacterStory:
        return Scene::CharacterStoryAtCharacter;
    case ReadCharacterCardStory:
        return Scene::CharacterCardStoryAtCard;
    case StoryFavorite:
        return Scene::StoryTop;
    case CharacterStoryTotalRead:
    case CharacterStorySpecificSectionReadCount:
        return Scene::CharacterStoryTop;
    case CharacterCardStoryTotalRead:
        return Scene::CardStoryTop;
    case SpinClearTotalCount:
    case SpinSeePairCharacterParticularDirection:
    case SpinSeeCharacterGroupParticularDirection:
    case SpinSeeParticularRareDirection:
    case SpinTakeSnapshotSpecificRarity:
    case CardTotalStoryLevelUpBySpin:
    case SpinAlbumAddCount:
        return Scene::SpinTop;
    case FirstSetupOfTransfer:
        return Scene::AccountSetting;
    case FirstHomeModelSetTwoCharacters:
        return Scene::ModelHomeSetting;
    case NiceCountByCharacterGroup:
        return Scene::PuzzleTerminalAtLeastNiceCharacterInGroup;
    case FirstHomeLiveClipSet:
        return Scene::CardHomeSetting;
    case FirstChangeOfHonor:
    case FirstChangeOfComment:
    case FirstSetupOfPin:
    case FirstChangeOfRecommendCard:
    case FirstChangeOfSupportCard:
    case FirstChangeOfBgm:
    case FirstProfileShare:
    case FirstChangeOfProfileCard:
    case FirstSetupOfBirthday:
        return Scene::Profile;
    case EventItemGet:
        return Scene::EventPuzzle;
    case ReadEventStory:
        return Scene::EventStorySectionSelect;
    case FollowFriend:
        return Scene::Friend;
    case FirstChangeOfPieceEraseSound:
        return Scene::PuzzleOption;
    case FirstChangeOfCostumeModel:
    case PuzzleClearInCardAttributeCodeStage:
    case PuzzleClearByPuzzleType:
    case PuzzleTotalScore:
    case PuzzleSpSkillActivation:
    case PuzzlePieceEraseTotalCount:
    case PuzzleStaminaBoost:
    case CardTotalLevelUpByPuzzle:
    case PuzzleClearWithSameCardAttributeCode:
    case PuzzleClearWithCombi:
    case PuzzleClearWithBoostItem:
    case FirstPuzzleSkip:
    case ItemTotalConsumedCount:
    case ItemTotalGotCountByItemTypeCode:
    case CardActivatedSpSkillWithCombi:
    case UserRankUp:
        return Scene::PuzzleTerminal;
    default: // Logins, taps and whatever counts by itself.
        return Scene::None;
    }
}

// Getting in

bool MissionPurpose::HasCharacter(CharacterId id) const
{
    // A character counts as owned through its cards: one owned card of that character is enough.
    // Owned cards that have no master row are passed over. Each call scans the cards anew with a
    // table lookup per card, which adds up when it is called in a loop.
    return std::ranges::any_of(userData->UserCharacterCardTable->GetAllData(), [&](const auto& owned) {
        const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(owned->CharacterCardId);
        return card && card->CharacterId == id;
    });
}

// Turns the key's three values into map, stage number and side, reading zero as 1. For example,
// the values 0, 3, 0 give map 1, stage 3, side 1.
MissionPurpose::Stage MissionPurpose::NamedStage(const MissionKey& key)
{
    const auto orFirst = [](std::uint32_t value) { return std::max(value, 1U); };
    return {PuzzleMapId{orFirst(key.value1)}, static_cast<PuzzleStageNo>(orFirst(key.value2)),
            static_cast<PuzzleType>(orFirst(key.value3))};
}

// Returns the first stage whose song satisfies isWanted, going by ascending map id and then by the
// order of the map's stage list. Only map and number are filled in, so the side keeps Stage's
// default. An empty Stage means that nothing matched.
MissionPurpose::Stage MissionPurpose::FindStage(const IsWanted& isWanted) const
{
    std::vector<Own<PuzzleMapData>> maps = puzzleMapUtil->GetPuzzleMapDataList();
    // Sorting makes the lowest map id win whatever order the list arrives in, so the same data
    // leads to the same stage in CanEnter and in Enter.
    std::ranges::stable_sort(maps, {}, [](const auto& data) { return data->PuzzleMapId; });
    for (const auto& data : maps) {
        const MstPuzzleMap* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(data->PuzzleMapId);
        // Maps of characters the player does not own are left out, so a stage that is found is
        // also one whose character is owned.
        if (!map || !HasCharacter(map->CharacterId))
            continue;
        // The numbers come from the player's map data, not from the master table. A master stage
        // whose number is not in this list is never considered.
        for (const PuzzleStageNo no : data->PuzzleStageNoList) {
            for (const MstPuzzleStage& stage :
                 table->MstPuzzleStageTable->FindByPuzzleMapId(data->PuzzleMapId)) {
                // The master query returns all rows of the map, so rows with another number are
                // dropped here. A null song then carries through to a null music, which skips the
                // row without a separate branch.
                const auto* song = stage.PuzzleStageNo == no
                                       ? table->MstMusicPuzzleStageTable->TryFindByMusicPuzzleStageId(
                                             stage.MusicPuzzleStageId)
                                       : nullptr;
                const auto* music = song ? table->MstMusicTable->TryFindByMusicId(song->MusicId) : nullptr;
                if (music && isWanted(*music))
                    return {data->PuzzleMapId, no};
            }
        }
    }
    return {};
}

// Shared by CanEnter and Enter so that the stage that was checked is found by the same search as
// the stage that is opened.
MissionPurpose::Stage MissionPurpose::FindStageOfSong(const MissionKey& key) const
{
    // The scene decides whether value1 is a song id or a music type. Every scene other than the
    // song id one takes the music type branch, so this should be called only for the two song
    // scenes.
    return GetScene(key) == Scene::StageSelectByMusicIdLowerThanCharacter
               ? FindStage([&](const MstMusic& music) { return music.MusicId == MusicId{key.value1}; })
               : FindStage([&](const MstMusic& music) {
                     return music.MusicType == static_cast<MusicType>(key.value1);
                 });
}

// Tells whether the player owns or has unlocked what the mission's scene needs. Scenes without a
// requirement fall to the default and are accepted.
bool MissionPurpose::CanEnter(const MissionKey& key) const
{
    switch (GetScene(key)) {
    case Scene::StageSelectAtCharacter:
        return HasCharacter(CharacterId{key.value1});
    case Scene::StageSelectByMusicIdLowerThanCharacter:
    case Scene::StageSelectByMusicTypeLowerThanCharacter:
        // FindStage reports failure as an empty Stage, so an empty map id means that no owned
        // character has a matching stage.
        return FindStageOfSong(key).map != PuzzleMapId{};
    case Scene::CardEnhanceAtCard:
    case Scene::CharacterCardStoryAtCard:
        return userData->UserCharacterCardTable->FindById(CharacterCardId{key.value1}) != nullptr;
    case Scene::SpinTop:
        return IsSpinReleased(GetConstant(*table), paramUtil->GetRank());
    case Scene::PuzzleStageAtSelectMusicAndType: {
        const Stage stage = NamedStage(key);
        const auto* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(stage.map);
        // All three must hold: the map exists, its character is owned, and the master table has a
        // row for exactly this number and side. The null test has to come first because the
        // character is read from the map.
        return map && HasCharacter(map->CharacterId) &&
               table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
                   stage.map, stage.no, stage.side);
    }
    case Scene::PuzzleTerminalAtLeastNiceCharacterInGroup:
        // One owned member of the group is enough. An empty group gives false.
        return std::ranges::any_of(
            characterUtil->GetCharacterIdsInGroup(static_cast<CharacterGroupCode>(key.value1)),
            [this](CharacterId id) { return HasCharacter(id); });
    // This includes Scene::None, so true does not promise that Enter will open anything.
    default:
        return true;
    }
}

// Opens the scene for the mission and assumes that CanEnter has already agreed. Without that
// check, a song with no playable stage would hand an empty Stage to openStage. The switch has no
// default, so a scene type added without a case here opens nothing.
void MissionPurpose::Enter(const MissionKey& key) const
{
    SceneLoaderManager& scenes = *SceneLoaderManager::Instance;
    // The map id is stored before the scene is opened, because that is how the terminal learns
    // which map to show. An empty id skips the write and leaves the player's own last map in
    // place.
    const auto openTerminal = [&](PuzzleMapId map) {
        if (map != PuzzleMapId{}) // The terminal opens on the map that was played last.
            userData->UserPuzzleMapTable->UpdateLastPlayedPuzzleMapId(map);
        scenes.OpenPuzzleMapTerminalsSceneAtNotReturnHome({}).Forget();
    };
    const auto openStage = [&](const Stage& stage) {
        scenes.OpenPuzzleMapStageSceneAtNotReturnHome(stage.map, stage.no, stage.side).Forget();
    };
    switch (GetScene(key)) {
    case Scene::None:
        return;
    case Scene::StageSelectAtCharacter:
        // Only the map is given; stage number and side stay at Stage's defaults.
        return openStage({FindMapOfCharacter(CharacterId{key.value1})});
    case Scene::StageSelectByMusicIdLowerThanCharacter:
    case Scene::StageSelectByMusicTypeLowerThanCharacter:
        return openStage(FindStageOfSong(key));
    case Scene::PuzzleStageAtSelectMusicAndType:
        return openStage(NamedStage(key));
    case Scene::PuzzleTerminal:
        return openTerminal({});
    case Scene::EventPuzzle:
        return openTerminal(FindMapOfEvent(EventId{key.value1}));
    case Scene::PuzzleTerminalAtLeastNiceCharacterInGroup:
        return openTerminal(FindMapForNices(static_cast<CharacterGroupCode>(key.value1), key.value2));
    case Scene::RecoverStamina:
        return scenes.OpenStaminaRecoveryScene();
    case Scene::Gacha:
        return scenes.OpenGachaMenuSceneAtNotReturnHome({});
    case Scene::CardList:
        return scenes.OpenCardListSceneAtNotReturnHome();
    case Scene::CardEnhanceAtCard:
        return scenes.OpenCardEnhanceScene(CharacterCardId{key.value1}, Card::OpenTabType::Status, true);
    case Scene::MainStorySelect:
        return EnterMainStory(key);
    case Scene::CharacterStoryAtCharacter:
        return scenes.OpenCharacterStorySceneAtMission(CharacterId{key.value1});
    case Scene::CharacterCardStoryAtCard:
        return scenes.OpenCharacterCardStorySelectSceneAtMission(CharacterCardId{key.value1});
    case Scene::StoryTop:
        return scenes.OpenStorySelectSceneAtMission();
    case Scene::CharacterStoryTop:
        return scenes.OpenStoryCharacterSelectSceneAtMission(Story::CharacterSelectOpenType::Character);
    case Scene::CardStoryTop:
        return scenes.OpenStoryCharacterSelectSceneAtMission(Story::CharacterSelectOpenType::CharacterCard);
    case Scene::EventStorySectionSelect:
        return scenes.OpenEventStorySectionSelectSceneAtMission(EventId{key.value1});
    case Scene::SpinTop:
        return scenes.OpenSpinTopSceneAtNotReturnHome().Forget();
    case Scene::AccountSetting:
        return scenes.OpenAccountSettingScene();
    case Scene::CardHomeSetting:
        return scenes.OpenHomeSettingScene(HomeSettingTypeCode::CharacterCard);
    case Scene::ModelHomeSetting:
        return scenes.OpenHomeSettingScene(HomeSettingTypeCode::Model);
    case Scene::Profile:
        return scenes.OpenUserProfileScene();
    case Scene::Friend:
        return scenes.OpenFriendListScene(
            Friend::FriendSceneDataPack{.state = Friend::FriendState::Recommended});
    case Scene::Exchange:
        return scenes.OpenExchangeTerminal(false, ExchangeCategoryCode::Coin, false);
    case Scene::PuzzleOption:
        return scenes.OpenOptionMenuScene(VolumeType::Puzzle);
    }
}

// Finds the first regular map of the character, skipping those tied to an event, and falls back to
// map 1 when there is none.
PuzzleMapId MissionPurpose::FindMapOfCharacter(CharacterId id) const
{
    for (const MstPuzzleMap& map : table->MstPuzzleMapTable->FindByCharacterId(id)) {
        if (map.EventId == EventId{})
            return map.PuzzleMapId;
    }
    return PuzzleMapId{1};
}

// Finds the map of an event that is currently open. An unknown event, one outside its time window
// or one without a map gives map 1, which Enter then stores as the last played map.
PuzzleMapId MissionPurpose::FindMapOfEvent(EventId id) const
{
    const MstEvent* event = table->MstEventTable->TryFindByEventId(id);
    // The window ends where aggregation starts, so an event that is already being tallied no
    // longer leads to its map.
    if (event && TimeManager::ValidTimeCheck(event->OpenStartTime, event->AggregateStartTime)) {
        // Event maps belong to no character, so they are looked up under the empty character id
        // and then narrowed down by event.
        for (const MstPuzzleMap& map : table->MstPuzzleMapTable->FindByCharacterId({})) {
            if (map.EventId == id)
                return map.PuzzleMapId;
        }
    }
    return PuzzleMapId{1};
}

// Picks the map of the group member who is most useful for reaching the wanted count. Owned
// members below the count come first; if there are none, the first member not yet owned is taken.
// An empty result makes openTerminal keep the last played map.
PuzzleMapId MissionPurpose::FindMapForNices(CharacterGroupCode group, std::uint32_t nices) const
{
    std::vector<CharacterId> members = characterUtil->GetCharacterIdsInGroup(group);
    // Sorted so that the lowest character id wins among equal candidates.
    std::ranges::sort(members);
    // Lacking means owned, with a character record, and strictly below the count: with nices at
    // 50, a member at 49 is lacking and one at 50 is not.
    const auto isLacking = [&](CharacterId id) {
        const auto character = userData->UserCharacterTable->FindById(id);
        return HasCharacter(id) && character && character->NiceCount < nices;
    };
    // Settled for the whole group before the search, since it decides which kind of member is
    // looked for. Say nices is 50, member 3 is owned with 60, member 5 is owned with 20 and member
    // 7 is not owned: the target is 5. Were 5 at 50 as well, it would be 7. Members without a map
    // are skipped either way.
    const bool isAnyLacking = std::ranges::any_of(members, isLacking);
    const auto target = std::ranges::find_if(members, [&](CharacterId id) {
        const auto maps = table->MstPuzzleMapTable->FindByCharacterId(id);
        return (isAnyLacking ? isLacking(id) : !HasCharacter(id)) && maps.begin() != maps.end();
    });
    // Without anybody, an event's map: those belong to no character.
    const auto maps =
        table->MstPuzzleMapTable->FindByCharacterId(target == members.end() ? CharacterId{} : *target);
    return maps.begin() == maps.end() ? PuzzleMapId{} : (*maps.begin()).PuzzleMapId;
}

/// The last chapter that the player has reached, up to the mission's own.
void MissionPurpose::EnterMainStory(const MissionKey& key) const
{
    using Chapter = std::pair<MainStoryThreadNo, MainStoryChapterNo>;
    // Pairs compare by thread first and chapter second, so chapter 9 of thread 1 comes before
    // chapter 1 of thread 2.
    const Chapter wanted{static_cast<MainStoryThreadNo>(key.value1),
                         static_cast<MainStoryChapterNo>(key.value2)};
    std::optional<Chapter> last;
    for (const auto& section : userData->UserStoryTable->GetAllMainStoryData()) {
        const Chapter chapter{section->MainStoryThreadNo, section->MainStoryChapterNo};
        // With (1, 5) wanted and sections in (1, 2), (1, 4) and (2, 1), the result is (1, 4).
        // Sections of a chapter already held fail the strict comparison and skip the table lookup.
        // Chapters without a master row are ignored.
        if (chapter <= wanted && (!last || chapter > *last) &&
            table->MstMainStoryChapterTable->TryFindByMainStoryThreadNoAndMainStoryChapterNo(chapter.first,
                                                                                             chapter.second))
            last = chapter;
    }
    // Without any qualifying chapter no scene is opened.
    if (last)
        SceneLoaderManager::Instance->OpenMainStoryStorySelectSceneAtMission({last->first, last->second});
}

// What is missing

std::string MissionPurpose::DescribeStage(const Stage& stage) const
{
    const auto* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(stage.map);
    const auto* master = table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        stage.map, stage.no, stage.side);
    // Both rows are read below, so an unknown map or stage gives an empty text.
    if (!map || !master)
        return {};
    const auto* event = table->MstEventTable->TryFindByEventId(map->EventId);
    // A regular map is named after its character and an event map after its event title. If the
    // event has no master row, the name is left blank and the rest of the text is still built.
    const std::string owner = map->EventId == EventId{} ? characterUtil->GetCharacterJpnName(map->CharacterId)
                              : event                   ? std::string(event->EventTitle)
                                                        : std::string();
    std::string text = Util::ReplaceAll(textUtil->GetText(10500048), "{0}", owner);
    text = Util::ReplaceAll(std::move(text), "{1}",
                            musicUtil->GetMusicDisplayName(master->MusicPuzzleStageId).first);
    return Util::ReplaceAll(std::move(text), "{2}", EnumText(stage.side));
}

// Covers the same scenes that CanEnter can refuse, so a new condition there needs a text here too.
// It does not test the condition itself and returns the text even if the player already meets it.
std::string MissionPurpose::GetUnlockConditionText(const MissionKey& key) const
{
    const auto with = [this](int textId, std::string_view name) {
        return Util::ReplaceAll(textUtil->GetText(textId), "{0}", name);
    };
    switch (GetScene(key)) {
    case Scene::StageSelectAtCharacter:
        return with(10500044, characterUtil->GetCharacterJpnName(CharacterId{key.value1}));
    case Scene::StageSelectByMusicIdLowerThanCharacter:
        return with(10500045, musicUtil->GetMusicDisplayName(MusicId{key.value1}).first);
    case Scene::StageSelectByMusicTypeLowerThanCharacter: {
        const auto type = static_cast<MusicType>(key.value1);
        // Shares its text with the song id case and puts the name of the music type where the song
        // title would go. Types other than these two leave that place blank.
        return with(10500045, type == MusicType::Normal         ? textUtil->GetText(10500050)
                              : type == MusicType::PersonalSong ? textUtil->GetText(10500051)
                                                                : std::string());
    }
    case Scene::CardEnhanceAtCard:
    case Scene::CharacterCardStoryAtCard:
        return with(10500046, cardUtil->GetCardTitleName(CharacterCardId{key.value1}));
    case Scene::SpinTop:
        return textUtil->GetText(10500047);
    case Scene::PuzzleStageAtSelectMusicAndType:
        return DescribeStage(NamedStage(key));
    case Scene::PuzzleTerminalAtLeastNiceCharacterInGroup:
        return with(10500049,
                    characterUtil->GetCharacterAffiliation(static_cast<CharacterGroupCode>(key.value1)));
    // Scenes that CanEnter accepts without a condition have nothing to explain.
    default:
        return {};
    }
}

} // namespace k7n
