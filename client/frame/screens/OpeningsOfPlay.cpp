/*
 * Leads to the scenes for playing, reading and buying, and puts the scenes beneath them in place
 * when a player jumps in from elsewhere. Short methods fill a data pack for OnTop, Single or Open.
 * Longer ones give Begin a row of terms and a callable, which often builds a chain of Steps for
 * OpenAll or OpenOnHome, listed from the bottom scene up. The puzzle openings share the last
 * played stage held by player, and the spin openings share the flag wasPlayTutorialStory. Methods
 * that return a Task can be awaited; the void ones let it go with Forget.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Plays.h"
#include "client/frame/packs/Puzzle.h"
#include "client/frame/packs/Shops.h"
#include "client/frame/packs/Spin.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/packs/Transition.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/screens/WayToPuzzle.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Spin.h"
#include "client/frame/services/Stories.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/master/ConstantTable.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/Cards.h"
#include "schema/master/System.h"

// Openings of what is played, read and bought: puzzle, spin, stories, characters, shops; and of transitions.

namespace k7n {

using Code = GameInfoCode;
using Function = ApiFunctionCode;
using Steps = std::vector<SceneLoaderManager::LoadStep>;
// A constant at namespace scope is local to its source file, so the same name in the openings of
// home does not clash.
constexpr auto SingleMode = LoadSceneMode::Single;

// Puzzle maps, teams and the puzzle

Task<> LeaveTeamForPuzzle(std::string teamScene, Puzzle::PuzzleSceneDataPack pack)
{
    // The loader is reached through its instance, since this is a free function without a manager
    // at hand.
    SceneLoader& loader = *SceneLoader::Instance;
    // The closure owns the name of the team scene, because it is called later than this line. The
    // removal gets that name along with the support card selection, which can be open at the same
    // time.
    const auto close = [scene = std::move(teamScene)] {
        return HistoryManager::RemoveAllAdditiveScene({scene, "SupportCardSelectScene"});
    };
    // The closure is const, so each call copies the pack and leaves its own intact.
    const auto open = [&loader, pack = std::move(pack)] {
        return loader.LoadSceneAsync("PuzzleScene", LoadSceneMode::Single, pack);
    };
    // Closing and opening go to the loader as one sequence, closing first, and the coroutine waits
    // for the whole of it.
    co_await loader.LoadMultiSceneAsync({close, open});
}

void SceneLoaderManager::OpenTeamSelectScene(Own<SupportCardData> card, Own<StageData> stage,
                                             std::uint8_t teamNo, std::optional<TeamSetting::PlayDraft> draft)
{
    // The draft may be empty; it is passed on as it is, and the scene has to test it.
    OnTop("TeamSelectScene", TeamSetting::TeamSelectSceneDataPack{.SupportCard = std::move(card),
                                                                  .StageData = std::move(stage),
                                                                  .TeamNo = teamNo,
                                                                  .Draft = std::move(draft)});
}
void SceneLoaderManager::OpenStoryTeamSelectScene(Own<SupportCardData> card, Own<StageData> stage,
                                                  std::uint8_t teamNo)
{
    OnTop("StoryTeamSelectScene",
          Story::StoryTeamSelectSceneDataPack{std::move(card), std::move(stage), teamNo});
}
void SceneLoaderManager::OpenTeamSelectManagementScene(CharacterId id, std::uint8_t teamNo,
                                                       Own<StageData> stage,
                                                       TeamSetting::TeamSelectManagementSceneOpenType type)
{
    OnTop("TeamSelectManagementScene",
          TeamSetting::TeamSelectManagementSceneDataPack{id, teamNo, std::move(stage), type});
}
void SceneLoaderManager::OpenTeamSelectCostumeChangeScene(CharacterId id)
{
    OnTop("TeamSelectCostumeChangeScene", TeamSetting::TeamSelectCostumeChangeSceneDataPack{id});
}

// Shops

static bool IsKnown(ExchangeCategoryCode category)
{
    // A category counts as known when EnumName has a name for its value. The exchange openings
    // below use this to tell categories from master data that the enum lacks.
    return !EnumName(category).empty();
}

void SceneLoaderManager::OpenCrystalShopScene(Shop::Purchase::ShopState state)
{
    // Checks the purchase function but not the player's age; OpenCrystalShop sees to that before
    // it comes here.
    Open(Opening("CrystalShopHome", SingleMode).If(Function::Purchase),
         Shop::Purchase::CrystalShopSceneDataPack{state})
        .Forget();
}

// Spin

void SceneLoaderManager::OpenSpinAlbumTerminalScene()
{
    // The guard covers an album that is on top already. The album's content comes as game info, so
    // there is no pack.
    Open(Opening("SpinAlbumTerminalScene").Unless(Guard::OnTop).After({Code::SpinInfo})).Forget();
}

// Character encyclopedia

void SceneLoaderManager::OpenNiceBonusScene(CharacterId id)
{
    OnTop("StaffDataNiceBonusScene", StaffData::StaffDataNiceBonusSceneDataPack{id});
}
void SceneLoaderManager::OpenStaffDataGalleryScene(CharacterId id, bool isShowUnlock,
                                                   StaffData::StaffDataCardOpenType type)
{
    OnTop("StaffDataGalleryScene", StaffData::StaffDataGallerySceneDataPack{id, isShowUnlock, type});
}
void SceneLoaderManager::OpenStaffDataGalleryImageScene(CharacterCardId id)
{
    OnTop("StaffDataGalleryImageScene", StaffData::StaffDataGalleryImageSceneDataPack{id});
}
void SceneLoaderManager::OpenStaffDataVoiceScene(CharacterId id)
{
    // Only the character is set; the remaining fields keep the defaults of the pack.
    OnTop("StaffDataVoiceScene", StaffData::StaffDataVoiceSceneDataPack{.CharacterId = id});
}
void SceneLoaderManager::OpenStaffDataCostumeScene(CharacterId id)
{
    OnTop("StaffDataCostumeScene", StaffData::StaffDataCostumeSceneDataPack{.CharacterId = id});
}
void SceneLoaderManager::OpenStaffDataProfileSceme(CharacterId id, StaffData::StaffDataProfileOpenType type)
{
    OnTop("StaffDataProfileScene", StaffData::StaffDataProfileSceneDataPack{id, type});
}
void SceneLoaderManager::OpenPuppetSidewaysScene(CostumeModelId id)
{
    OnTop("PuppetSidewaysScene", StaffData::PuppetSidewaysSceneDataPack{id});
}

// Stories

Task<> SceneLoaderManager::OpenMainStorySectionSelectScene(Story::MainStorySubSelectSceneDataPack pack)
{
    // Opens by name without a row, so neither the function nor the infos are asked for here. The
    // variant for missions below names both.
    return Open("MainStorySubSelectScene", pack);
}
Task<> SceneLoaderManager::OpenStoryCharacterSelectScene(Story::CharacterSelectOpenType type,
                                                         CharacterGroupCode group)
{
    return Open("StoryCharacterSelectScene", Story::StoryCharacterSelectSceneDataPack{type, group});
}
Task<> SceneLoaderManager::OpenCharacterCardStorySelectScene(CharacterId id)
{
    return Open("CharacterCardStorySelectScene", Story::CharacterCardStorySelectSceneDataPack{id});
}
Task<> SceneLoaderManager::OpenCharacterStoryScene(CharacterId id)
{
    // Unlike the two openings above, this one has a row that asks for the story function.
    return Open(Opening("CharacterStorySelectScene").If(Function::Story),
                Story::CharacterStorySelectSceneDataPack{id});
}
void SceneLoaderManager::OpenStoryUnlockScene(Story::StoryUnlockSceneType type)
{
    OnTop("StoryUnlockScene", Story::StoryUnlockSceneDataPack{type});
}

// Jumps to the purpose of a mission

void SceneLoaderManager::OpenStoryCharacterSelectSceneAtMission(Story::CharacterSelectOpenType type)
{
    // A jump from a mission passes by OpenStorySelectScene, whose row would have named the story
    // infos, so this row names those it needs itself. The character group keeps its default.
    Open(Opening("StoryCharacterSelectScene")
             .If(Function::Story)
             .After({Code::CharacterCardStoryInfo, Code::CharacterStoryInfo, Code::TeamStoryInfo}),
         Story::StoryCharacterSelectSceneDataPack{type})
        .Forget();
}
void SceneLoaderManager::OpenMainStoryStorySelectSceneAtMission(Story::MainStorySubSelectSceneDataPack pack)
{
    // For the same reason as above, the row brings its own infos, here those of the main and team
    // stories.
    Open(Opening("MainStorySubSelectScene")
             .If(Function::Story)
             .After({Code::MainStoryInfo, Code::TeamStoryInfo}),
         pack)
        .Forget();
}

// Transitions

void SceneLoaderManager::OpenTitleMovieScene(std::string nextScene, bool isTutorial)
{
    Single("TitleMovieScene", Title::TitleMovieSceneDataPack{std::move(nextScene), isTutorial});
}

void SceneLoaderManager::OpenTargetSceneWithAdditiveTransition(Action openTargetSceneAction)
{
    // The action is wrapped into the pack and not called here; the target opens when the animation
    // scene runs it.
    OnTop("AdditiveSceneTransitionAnimationScene",
          AdditiveSceneTransitionAnimationSceneDataPack{
              Lasting([action = std::move(openTargetSceneAction)]() -> Task<> {
                  // The action is a plain call. The empty task is done as soon as it returns, so a
                  // load that the action starts and lets go is not waited for.
                  action();
                  return {};
              })});
}

// Puzzle maps

void SceneLoaderManager::UpdateLastPlayedPuzzleStage(PuzzleMapId puzzleMapId, PuzzleStageNo stageNo,
                                                     PuzzleType type)
{
    // An empty stage number or type means keep the last one of this map. If stage 5 was last and
    // the call brings an empty number with a new type, 5 is stored again together with the new
    // type.
    const auto [lastNo, lastType] = player->GetLastSelectStageStatus(puzzleMapId);
    player->UpdateLastPlayedPuzzleStage(puzzleMapId, stageNo == PuzzleStageNo{} ? lastNo : stageNo,
                                        type == PuzzleType{} ? lastType : type);
}

/// The map that the player chose last, or the first one.
PuzzleMapId SceneLoaderManager::LastPuzzleMap()
{
    // An empty id leads to map 1, which is taken without a look into the tables.
    const PuzzleMapId last = player->LastSelectPuzzleMapId();
    return last == PuzzleMapId{} ? PuzzleMapId{1} : last;
}

Task<> SceneLoaderManager::OpenPuzzleMapTerminalsScene()
{
    // The last map is read inside the callable, so a choice made before it runs still counts. The
    // home music is turned off for this opening.
    return Begin(Opening("PuzzleMapTerminalScene").If(Function::Puzzle), [this] {
        return OpenOnHome({.scene = "PuzzleMapTerminalScene",
                           .pack = PuzzleMap::PuzzleMapTerminalSceneDataPack{LastPuzzleMap()},
                           .playsHomeMusic = false});
    });
}

Task<> SceneLoaderManager::OpenPuzzleMapTerminalsSceneAtNotReturnHome(PuzzleMapId puzzleMapId)
{
    return Begin(Opening("PuzzleMapTerminalScene").If(Function::Puzzle), [this, puzzleMapId]() -> Task<> {
        // An empty id stands for the map chosen last, as in the opening above; a given id wins.
        const PuzzleMapId map = puzzleMapId == PuzzleMapId{} ? LastPuzzleMap() : puzzleMapId;
        // Stage and type are empty on purpose: the values stored for this map are written back
        // unchanged, and the update serves to record the map.
        UpdateLastPlayedPuzzleStage(map, {}, {});
        OnTop("PuzzleMapTerminalScene", PuzzleMap::PuzzleMapTerminalSceneDataPack{map});
        return {};
    });
}

Task<> SceneLoaderManager::OpenPuzzleMapStagesScene(PuzzleMapId puzzleMapId, PuzzleStageNo puzzleStageNo,
                                                    PuzzleType puzzleType, bool instanceFadeInPlay)
{
    const auto row = Opening("PuzzleMapStageScene").Unless(Guard::OnTop).If(Function::Puzzle);
    return Begin(row, [=, this] {
        // Comes before the load because the pack carries neither stage nor type, only the map and
        // the fade flag. Whoever needs them has to read them from player.
        UpdateLastPlayedPuzzleStage(puzzleMapId, puzzleStageNo, puzzleType);
        return Open("PuzzleMapStageScene",
                    PuzzleMap::PuzzleMapStageSceneDataPack{puzzleMapId, instanceFadeInPlay});
    });
}

Task<> SceneLoaderManager::OpenPuzzleMapStagesSceneWithTransitionAnimation(PuzzleMapId puzzleMapId,
                                                                           PuzzleStageNo puzzleStageNo,
                                                                           PuzzleType puzzleType,
                                                                           bool instanceFadeInPlay)
{
    // The puzzle function is checked before the animation starts, and again by the row of the
    // method called inside it. Without this outer row the animation would play even for a closed
    // function.
    return Begin(Opening("PuzzleMapStageScene").If(Function::Puzzle), [=, this]() -> Task<> {
        OnTop("AdditiveSceneTransitionAnimationScene",
              AdditiveSceneTransitionAnimationSceneDataPack{Bind(this, [=, this] {
                  // The map opens from within the animation scene. The inner method brings its own
                  // guard and records the stage, so neither is repeated here. The returned task
                  // lets the animation follow the load.
                  return OpenPuzzleMapStagesScene(puzzleMapId, puzzleStageNo, puzzleType, instanceFadeInPlay);
              })});
        return {};
    });
}

Task<> SceneLoaderManager::OpenPuzzleMapStageSceneAtNotReturnHome(PuzzleMapId puzzleMapId,
                                                                  PuzzleStageNo puzzleStageNo,
                                                                  PuzzleType puzzleType)
{
    // Asks for the puzzle info, which the two openings above leave out, and has no guard against a
    // map that is on top already.
    const auto row = Opening("PuzzleMapStageScene").If(Function::Puzzle).After({Code::PuzzleInfo});
    return Begin(row, [=, this] {
        UpdateLastPlayedPuzzleStage(puzzleMapId, puzzleStageNo, puzzleType);
        return Open("PuzzleMapStageScene", PuzzleMap::PuzzleMapStageSceneDataPack{puzzleMapId});
    });
}

Task<> SceneLoaderManager::OpenPuzzleMapAchievementScene(
    Own<PuzzleMap::PuzzleMapStageData> puzzleMapStageData, PuzzleType puzzleType,
    Shared<PuzzleStageInfo> actualPuzzleStageInfo, Shared<PuzzleStageInfo> resultPuzzleStageInfo,
    Shared<PuzzleRewardAchievementInfo> puzzleRewardAchievementInfo, Action closeCallback, bool autoClose,
    bool acceptCurtainTap)
{
    // The actual and the resulting stage info have the same type and stand next to each other, so
    // a swap would compile. The actual one goes first.
    return Open("PuzzleMapAchievementScene",
                PuzzleMap::PuzzleMapAchievementSceneDataPack{
                    std::move(puzzleMapStageData), puzzleType, std::move(actualPuzzleStageInfo),
                    std::move(resultPuzzleStageInfo), std::move(puzzleRewardAchievementInfo),
                    std::move(closeCallback), autoClose, acceptCurtainTap});
}

// Shops

void SceneLoaderManager::OpenExchangeTerminal(bool isExchangeTransition, ExchangeCategoryCode categoryCode,
                                              bool isTerminalIgnore)
{
    // The transition flag holds only for a known category. Asked for with an unknown one, it turns
    // false, while the category itself still goes into the pack.
    const Shop::Exchange::ExchangeShopHomeSceneDataPack pack{isExchangeTransition && IsKnown(categoryCode),
                                                             categoryCode, isTerminalIgnore};
    Begin(Opening("ExchangeShopHomeScene").If(Function::Exchange), [this, pack] {
        // The outer row checks the function; this one carries the Single mode and the guard for a
        // shop that is in front.
        return Open(Opening("ExchangeShopHomeScene", SingleMode).Unless(Guard::InFront), pack);
    }).Forget();
}

/// A shop of a category that this version doesn't know gives way to the list of all.
Task<> SceneLoaderManager::OpenExchange(ExchangeCategoryCode categoryCode, ExchangeId exchangeId)
{
    // With false as the first argument the transition flag stays off whatever the category, so
    // Coin merely fills its place. The terminal lets its own task go, and the empty task returned
    // here does not cover that load.
    if (!IsKnown(categoryCode)) {
        OpenExchangeTerminal(false, ExchangeCategoryCode::Coin, false);
        return {};
    }
    const Shop::Exchange::ExchangeShopSceneDataPack pack{.category = categoryCode,
                                                         .selectExchangeId = exchangeId};
    return Begin(Opening("ExchangeShopScene").If(Function::Exchange), [this, pack]() -> Task<> {
        // OnTop is called for its effect, and the callable returns an empty task to fit what Begin
        // expects.
        OnTop("ExchangeShopScene", pack);
        return {};
    });
}

void SceneLoaderManager::OpenCrystalShop(Shop::Purchase::ShopState state,
                                         Action onClickedAgeVerificationSceneCancelButtonAction)
{
    // With a birthday on record the shop opens at once. Without one the age scene comes first and
    // gets two actions, one that opens the shop and the caller's own for cancelling.
    if (player->IsSetPurchaseBirthday())
        return OpenCrystalShopScene(state);
    // The state is captured by value, since the player may take any time to answer after this
    // method has returned.
    OnTop("AgeVerificationScene", Shop::Purchase::AgeVerificationSceneDataPack{
                                      Bind(this, [this, state] { OpenCrystalShopScene(state); }),
                                      std::move(onClickedAgeVerificationSceneCancelButtonAction)});
}

// Spin

bool SceneLoaderManager::CheckSpinUnlock()
{
    // More than a test: below the needed rank it also opens the lobby in its locked form. A caller
    // that gets false only has to stop.
    if (IsSpinReleased(GetConstant(*table), player->GetRank()))
        return true;
    OnTop("SpinTopScene", Spin::SpinTopSceneDataPack{.IsSpinUnlockRank = false});
    return false;
}

bool SceneLoaderManager::CheckPlayTutorial()
{
    // True means that the story was started just now and that the caller must not open its own
    // scene. Once the flag is set the answer is false, even while the slides are still unread.
    if (wasPlayTutorialStory || !tutorialUtil->ShouldReadTutorialSlides(TutorialSlideCode::Spin))
        return false;
    tutorialUtil->PlaySpinTutorialStory();
    // Set after the story was started, so a call that throws leaves the flag as it was and the
    // next opening tries again.
    wasPlayTutorialStory = true;
    return true;
}

void SceneLoaderManager::OpenSpinTopScene()
{
    // Stands before Begin, so a player below the rank meets neither the row nor the tutorial.
    if (!CheckSpinUnlock())
        return;
    Begin(Opening("SpinTopScene").If(Function::Spin), [this]() -> Task<> {
        if (CheckPlayTutorial())
            return {};
        // Still true on the way in after the tutorial story. The first opening plays the story and
        // stops above; at the next one the flag is set, the opening goes on, and slides that are
        // still unread pick the tutorial curtain instead of the usual one.
        const bool isNew = tutorialUtil->ShouldReadTutorialSlides(TutorialSlideCode::Spin);
        return OpenOnHome({.scene = "SpinTopScene",
                           .playsHomeMusic = false,
                           .renew =
                               [](IPresenter& lobby) {
                                   // A lobby can have been loaded with its UI hidden, as the
                                   // chains to the selection and the album do, so renewing it
                                   // includes showing it. The refresh goes first, so that it
                                   // appears with current content.
                                   lobby.Refresh();
                                   lobby.SetShow(true);
                               },
                           .curtainWithHome = isNew ? ShortDownLoadType::SpinTutorial_LoadTop
                                                    : ShortDownLoadType::SpinTopTransition,
                           .curtain = ShortDownLoadType::SpinTopTransition});
    }).Forget();
}

Task<> SceneLoaderManager::OpenSpinTopSceneAtNotReturnHome()
{
    // The same two checks in the same order as in OpenSpinTopScene, rank first and tutorial inside
    // the callable. A locked player gets an empty task.
    if (!CheckSpinUnlock())
        return {};
    return Begin(Opening("SpinTopScene").If(Function::Spin), [this]() -> Task<> {
        if (CheckPlayTutorial())
            return {};
        // The kind of curtain has to be set before the load that it is meant for.
        gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinTopTransition);
        return OpenAll({Step("SpinTopScene")});
    });
}

Task<> SceneLoaderManager::OpenSpinSelectScene()
{
    const auto load = [this]() -> Task<> {
        // The infos are in this inner row and the function is in the outer one below, so the
        // function comes first.
        const auto row = Opening("SpinSelectScene")
                             .After({Code::TeamSpinInfo, Code::MainStoryInfo, Code::CharacterCardInfo,
                                     Code::CharacterStoryInfo});
        // False is the plain way. True means that there is something to download, and the load
        // then goes through OpenAll with its own curtain.
        if (!spinUtil->CheckExistDownLoadResource())
            return Open(row);
        // The curtain of this kind shows the download of what the mode still lacks.
        gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinDownload);
        // The row is copied into the step, as the step can run after this callable has returned.
        return OpenAll({[this, row] { return Open(row); }});
    };
    return Begin(Opening("SpinSelectScene").If(Function::Spin), load);
}

Task<> SceneLoaderManager::OpenHomeSceneWithSpinSelectScene(PackOf<Spin::SpinSelectSceneDataPack> dataPack)
{
    // From the bottom up: home, the lobby with its UI hidden, the selection. The way back then
    // leads through the same scenes as if the player had walked in.
    return OpenAll({HomeStep(false), Step("SpinTopScene", Spin::SpinTopSceneDataPack{.IsHideUI = true}),
                    Step("SpinSelectScene", std::move(dataPack.data))});
}

void SceneLoaderManager::OpenHomeSceneWithSpinAlbumTerminalScene(
    PackOf<Spin::SpinAlbumTerminalSceneDataPack> dataPack)
{
    // A search for part of the name, not a comparison: with EventHomeScene as the single scene the
    // text is found as well, and nothing opens.
    if (HistoryManager::GetActualSingleSceneName().find("HomeScene") != std::string::npos)
        return;
    // The same lower scenes as for the selection above, with the album on top. The steps are built
    // once and copied into the callable.
    const Steps steps{HomeStep(false), Step("SpinTopScene", Spin::SpinTopSceneDataPack{.IsHideUI = true}),
                      Step("SpinAlbumTerminalScene", std::move(dataPack.data))};
    Begin(Opening("SpinAlbumTerminalScene").After({Code::SpinInfo}), [this, steps] {
        return OpenAll(steps);
    }).Forget();
}

void SceneLoaderManager::OpenSpinScene(Spin::SpinSceneDataPack dataPack)
{
    Opening row("SpinScene");
    // Only a start from the title adds story and event infos to the row; on other ways it has no
    // terms at all.
    if (dataPack.IsLoadByTitle)
        row.After({Code::MainStoryInfo, Code::CharacterCardStoryInfo, Code::EventStoryInfo, Code::EventInfo,
                   Code::CharacterStoryInfo});
    Begin(row, [this, pack = std::move(dataPack)] {
        // Chosen inside the callable, right before the load, so that the curtain with the tips
        // belongs to this scene and not to one loaded in between.
        gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinTips);
        return Step("SpinScene", pack, SingleMode)();
    }).Forget();
}

// Character encyclopedia

void SceneLoaderManager::OpenStaffDataScene()
{
    const auto row = Opening("StaffDataScene", SingleMode)
                         .Unless(Guard::InFront)
                         .After({Code::CharacterInfo, Code::CharacterStoryInfo});
    Begin(row, [this] {
        // The character shown last is read from the local store when the callable runs, with 1 as
        // the default if none was saved.
        const auto last = static_cast<CharacterId>(Util::LoadInt("staff_data_home_character", 1));
        return Step("StaffDataScene", StaffData::StaffDataSceneDataPack{last}, SingleMode)();
    }).Forget();
}

// Stories

Task<> SceneLoaderManager::OpenStorySelectScene(List<LoadStep> openAdditionStorySelectFunc)
{
    // Names the infos for the whole story menu, so scenes opened from it can leave them out;
    // OpenEventStorySelectScene relies on that.
    const auto row = Opening("StorySelectScene")
                         .If(Function::Story)
                         .After({Code::MainStoryInfo, Code::CharacterCardStoryInfo, Code::EventStoryInfo,
                                 Code::EventInfo, Code::CharacterStoryInfo, Code::TeamStoryInfo});
    return Begin(row, [this, steps = std::move(openAdditionStorySelectFunc)] {
        // The given steps follow the story menu in their order and end up over it. With an empty
        // list the menu opens alone.
        return OpenOnHome({.scene = "StorySelectScene", .closesOthersFirst = true, .furtherSteps = steps});
    });
}

void SceneLoaderManager::OpenCharacterCardStorySectionSelectScene(CharacterCardId characterCardId)
{
    Begin(Opening("CharacterCardStorySubSelectScene").If(Function::Story), [this, characterCardId] {
        const LoadStep sections = Step("CharacterCardStorySubSelectScene",
                                       Story::CharacterCardStorySubSelectSceneDataPack{characterCardId});
        // With the card list of a character in front, only the sections are added. From elsewhere
        // the list is put beneath them first.
        if (IsInFront("CharacterCardStorySelectScene"))
            return sections();
        // The way back leads to the cards of the same character.
        const CharacterId character =
            table->MstCharacterCardTable->FindByCharacterCardId(characterCardId).CharacterId;
        return OpenAll(
            {Step("CharacterCardStorySelectScene", Story::CharacterCardStorySelectSceneDataPack{character}),
             sections});
    }).Forget();
}

Task<> SceneLoaderManager::OpenEventStorySelectScene()
{
    Opening row("EventStorySelectScene");
    // The row of the story menu already names these three infos, so they are asked for only when
    // the player comes from another place.
    if (!IsInFront("StorySelectScene"))
        row.After({Code::EventStoryInfo, Code::EventInfo, Code::TeamStoryInfo});
    return Open(row);
}

/// Fetches the pictures behind the loading indicator.
Task<> SceneLoaderManager::LoadEventStoryPictures(EventId eventId, LoadStep load)
{
    {
        // The inner block ends the indicator before the scene loads. There is no catch here,
        // unlike in LoadPicture: if the fetch throws, the load does not run and the failure goes
        // to whoever awaits.
        const LoadingIndicator indicator(*gameManager);
        co_await storyUtil->EventStoryResourceLoad(eventId);
    }
    co_await load();
}

Task<> SceneLoaderManager::OpenEventStorySectionSelectScene(EventId eventId)
{
    return Begin(Opening("EventStorySubSelectScene").If(Function::Story), [this, eventId] {
        // The step is built now but runs after the pictures have been fetched, so the scene finds
        // them in place.
        return LoadEventStoryPictures(
            eventId, Step("EventStorySubSelectScene", Story::EventStorySubSelectSceneDataPack{eventId}));
    });
}

Task<> SceneLoaderManager::OpenStoryScene(PackOf<Story::StorySceneDataPack> dataPack)
{
    // The caller gets the outcome of the row. The callable returns an empty task, which says
    // nothing about the end of the scene's load.
    return Begin(Opening("StoryScene").If(Function::Story),
                 [this, pack = std::move(dataPack.data)]() -> Task<> {
                     Single("StoryScene", pack);
                     return {};
                 });
}

void SceneLoaderManager::OpenCharacterStorySceneAtMission(CharacterId characterId)
{
    const auto row = Opening("CharacterStorySelectScene")
                         .If(Function::Story)
                         .After({Code::CharacterStoryInfo, Code::TeamStoryInfo});
    Begin(row, [this, characterId] {
        // The task of the load is made first and returned last. The music is asked for in between
        // and let go, so it neither waits for the scene nor holds it up.
        const Task<> load =
            Step("CharacterStorySelectScene", Story::CharacterStorySelectSceneDataPack{characterId})();
        musicUtil->PlayHomeMusic().Forget();
        return load;
    }).Forget();
}

void SceneLoaderManager::OpenCharacterCardStorySelectSceneAtMission(CharacterCardId characterCardId)
{
    const auto row = Opening("CharacterCardStorySelectScene")
                         .If(Function::Story)
                         .After({Code::CharacterCardStoryInfo, Code::TeamStoryInfo});
    Begin(row, [this, characterCardId] {
        // A mission names a card, while the scene wants its character, so that is looked up first.
        // Find gives a reference, which means the card has to be in the table.
        return OpenCharacterCardStorySelectScene(
            table->MstCharacterCardTable->FindByCharacterCardId(characterCardId).CharacterId);
    }).Forget();
}

void SceneLoaderManager::OpenEventStorySectionSelectSceneAtMission(EventId eventId)
{
    const auto row = Opening("EventStorySubSelectScene")
                         .If(Function::Story)
                         .After({Code::EventStoryInfo, Code::EventInfo, Code::TeamStoryInfo});
    Begin(row, [this, eventId] {
        return LoadEventStoryPictures(eventId, [this, eventId]() -> Task<> {
            // Asked once the pictures are there and not before, so it goes by what is in front at
            // that moment. If that is the character selection, the sections stay closed.
            if (!IsInFront("StoryCharacterSelectScene"))
                OnTop("EventStorySubSelectScene", Story::EventStorySubSelectSceneDataPack{eventId});
            return {};
        });
    }).Forget();
}

// To a story that was just unlocked

void SceneLoaderManager::OpenMainStorySectionSelectSceneAtStoryUnLockScene(
    MainStoryThreadNo mainStoryThreadNo, MainStoryChapterNo mainStoryChapterNo)
{
    // Builds the path that a player would walk by hand: story menu, main story list, sections of
    // the given chapter. Going back then leads through these scenes one by one.
    OpenStorySelectScene({Step("MainStorySelectScene"), Step("MainStorySubSelectScene",
                                                             Story::MainStorySubSelectSceneDataPack{
                                                                 mainStoryThreadNo, mainStoryChapterNo})})
        .Forget();
}

void SceneLoaderManager::OpenCharacterCardStorySelectSceneAtStoryUnLockScene(CharacterCardId characterCardId,
                                                                             CharacterId characterId)
{
    using Story::CharacterSelectOpenType;
    // Three steps over the story menu: characters, the cards of this character, the sections of
    // this card. The open type makes the first one list card stories.
    OpenStorySelectScene(
        {Step("StoryCharacterSelectScene",
              Story::StoryCharacterSelectSceneDataPack{CharacterSelectOpenType::CharacterCard}),
         Step("CharacterCardStorySelectScene", Story::CharacterCardStorySelectSceneDataPack{characterId}),
         Step("CharacterCardStorySubSelectScene",
              Story::CharacterCardStorySubSelectSceneDataPack{characterCardId})})
        .Forget();
}

void SceneLoaderManager::OpenCharacterStorySelectSceneAtStoryUnLockScene(CharacterId characterId)
{
    // One step fewer than for cards, because a character's stories have no list of cards between.
    // The open type differs accordingly.
    OpenStorySelectScene(
        {Step("StoryCharacterSelectScene",
              Story::StoryCharacterSelectSceneDataPack{Story::CharacterSelectOpenType::Character}),
         Step("CharacterStorySelectScene", Story::CharacterStorySelectSceneDataPack{characterId})})
        .Forget();
}

void SceneLoaderManager::OpenEventStorySelectSceneAtStoryUnLockScene(EventId eventId)
{
    // The pictures are fetched ahead of the whole chain, so the story row is checked only after
    // them. Returning the task of the chain makes the loader wait until the last scene is open.
    LoadEventStoryPictures(eventId, [this, eventId] {
        return OpenStorySelectScene(
            {Step("EventStorySelectScene"),
             Step("EventStorySubSelectScene", Story::EventStorySubSelectSceneDataPack{eventId})});
    }).Forget();
}

} // namespace k7n
