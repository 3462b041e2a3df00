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
using Facade = SceneLoaderManager;
using Steps = std::vector<SceneLoaderManager::LoadStep>;
constexpr auto SingleMode = LoadSceneMode::Single;

// Puzzle maps, teams and the puzzle

Task<> LeaveTeamForPuzzle(std::string teamScene, Puzzle::PuzzleSceneDataPack pack)
{
    SceneLoader& loader = *SceneLoader::Instance;
    const auto close = [scene = std::move(teamScene)] {
        return HistoryManager::RemoveAllAdditiveScene({scene, "SupportCardSelectScene"});
    };
    const auto open = [&loader, pack = std::move(pack)] {
        return loader.LoadSceneAsync("PuzzleScene", LoadSceneMode::Single, pack);
    };
    co_await loader.LoadMultiSceneAsync({close, open});
}

void Facade::OpenTeamSelectScene(Own<SupportCardData> card, Own<StageData> stage, std::uint8_t teamNo)
{
    OnTop("TeamSelectScene", TeamSetting::TeamSelectSceneDataPack{.SupportCard = std::move(card),
                                                                  .StageData = std::move(stage),
                                                                  .TeamNo = teamNo});
}
void Facade::OpenStoryTeamSelectScene(Own<SupportCardData> card, Own<StageData> stage, std::uint8_t teamNo)
{
    OnTop("StoryTeamSelectScene",
          Story::StoryTeamSelectSceneDataPack{std::move(card), std::move(stage), teamNo});
}
void Facade::OpenTeamSelectManagementScene(CharacterId id, std::uint8_t teamNo, Own<StageData> stage,
                                           TeamSetting::TeamSelectManagementSceneOpenType type)
{
    OnTop("TeamSelectManagementScene",
          TeamSetting::TeamSelectManagementSceneDataPack{id, teamNo, std::move(stage), type});
}
void Facade::OpenTeamSelectCostumeChangeScene(CharacterId id)
{
    OnTop("TeamSelectCostumeChangeScene", TeamSetting::TeamSelectCostumeChangeSceneDataPack{id});
}

// Shops

void Facade::OpenCrystalShopScene(Shop::Purchase::ShopState state)
{
    Open(Opening("CrystalShopHome", SingleMode).If(Function::Purchase),
         Shop::Purchase::CrystalShopSceneDataPack{state})
        .Forget();
}

// Spin

void Facade::OpenSpinAlbumTerminalScene()
{
    Open(Opening("SpinAlbumTerminalScene").Unless(Guard::OnTop).After({Code::SpinInfo})).Forget();
}

// Character encyclopedia

void Facade::OpenNiceBonusScene(CharacterId id)
{
    OnTop("StaffDataNiceBonusScene", StaffData::StaffDataNiceBonusSceneDataPack{id});
}
void Facade::OpenStaffDataGalleryScene(CharacterId id, bool isShowUnlock,
                                       StaffData::StaffDataCardOpenType type)
{
    OnTop("StaffDataGalleryScene", StaffData::StaffDataGallerySceneDataPack{id, isShowUnlock, type});
}
void Facade::OpenStaffDataGalleryImageScene(CharacterCardId id)
{
    OnTop("StaffDataGalleryImageScene", StaffData::StaffDataGalleryImageSceneDataPack{id});
}
void Facade::OpenStaffDataVoiceScene(CharacterId id)
{
    OnTop("StaffDataVoiceScene", StaffData::StaffDataVoiceSceneDataPack{.CharacterId = id});
}
void Facade::OpenStaffDataCostumeScene(CharacterId id)
{
    OnTop("StaffDataCostumeScene", StaffData::StaffDataCostumeSceneDataPack{.CharacterId = id});
}
void Facade::OpenStaffDataProfileSceme(CharacterId id, StaffData::StaffDataProfileOpenType type)
{
    OnTop("StaffDataProfileScene", StaffData::StaffDataProfileSceneDataPack{id, type});
}
void Facade::OpenPuppetSidewaysScene(CostumeModelId id)
{
    OnTop("PuppetSidewaysScene", StaffData::PuppetSidewaysSceneDataPack{id});
}

// Stories

Task<> Facade::OpenMainStorySectionSelectScene(Story::MainStorySubSelectSceneDataPack pack)
{
    return Open("MainStorySubSelectScene", pack);
}
Task<> Facade::OpenStoryCharacterSelectScene(Story::CharacterSelectOpenType type, CharacterGroupCode group)
{
    return Open("StoryCharacterSelectScene", Story::StoryCharacterSelectSceneDataPack{type, group});
}
Task<> Facade::OpenCharacterCardStorySelectScene(CharacterId id)
{
    return Open("CharacterCardStorySelectScene", Story::CharacterCardStorySelectSceneDataPack{id});
}
Task<> Facade::OpenCharacterStoryScene(CharacterId id)
{
    return Open(Opening("CharacterStorySelectScene").If(Function::Story),
                Story::CharacterStorySelectSceneDataPack{id});
}
void Facade::OpenStoryUnlockScene(Story::StoryUnlockSceneType type)
{
    OnTop("StoryUnlockScene", Story::StoryUnlockSceneDataPack{type});
}

// Jumps to the purpose of a mission

void Facade::OpenStoryCharacterSelectSceneAtMission(Story::CharacterSelectOpenType type)
{
    Open(Opening("StoryCharacterSelectScene")
             .If(Function::Story)
             .After({Code::CharacterCardStoryInfo, Code::CharacterStoryInfo, Code::TeamStoryInfo}),
         Story::StoryCharacterSelectSceneDataPack{type})
        .Forget();
}
void Facade::OpenMainStoryStorySelectSceneAtMission(Story::MainStorySubSelectSceneDataPack pack)
{
    Open(Opening("MainStorySubSelectScene")
             .If(Function::Story)
             .After({Code::MainStoryInfo, Code::TeamStoryInfo}),
         pack)
        .Forget();
}

// Transitions

void Facade::OpenTitleMovieScene(std::string nextScene, bool isTutorial)
{
    Single("TitleMovieScene", Title::TitleMovieSceneDataPack{std::move(nextScene), isTutorial});
}

void Facade::OpenTargetSceneWithAdditiveTransition(Action openTargetSceneAction)
{
    OnTop("AdditiveSceneTransitionAnimationScene",
          AdditiveSceneTransitionAnimationSceneDataPack{
              Lasting([action = std::move(openTargetSceneAction)]() -> Task<> {
                  action();
                  return {};
              })});
}

// Puzzle maps

void Facade::UpdateLastPlayedPuzzleStage(PuzzleMapId puzzleMapId, PuzzleStageNo stageNo, PuzzleType type)
{
    const auto [lastNo, lastType] = player->GetLastSelectStageStatus(puzzleMapId);
    player->UpdateLastPlayedPuzzleStage(puzzleMapId, stageNo == PuzzleStageNo{} ? lastNo : stageNo,
                                        type == PuzzleType{} ? lastType : type);
}

/// The map that the player chose last, or the first one.
PuzzleMapId Facade::LastPuzzleMap()
{
    const PuzzleMapId last = player->LastSelectPuzzleMapId();
    return last == PuzzleMapId{} ? PuzzleMapId{1} : last;
}

Task<> Facade::OpenPuzzleMapTerminalsScene()
{
    return Begin(Opening("PuzzleMapTerminalScene").If(Function::Puzzle), [this] {
        return OpenOnHome({.scene = "PuzzleMapTerminalScene",
                           .pack = PuzzleMap::PuzzleMapTerminalSceneDataPack{LastPuzzleMap()},
                           .playsHomeMusic = false});
    });
}

Task<> Facade::OpenPuzzleMapTerminalsSceneAtNotReturnHome(PuzzleMapId puzzleMapId)
{
    return Begin(Opening("PuzzleMapTerminalScene").If(Function::Puzzle), [this, puzzleMapId]() -> Task<> {
        const PuzzleMapId map = puzzleMapId == PuzzleMapId{} ? LastPuzzleMap() : puzzleMapId;
        UpdateLastPlayedPuzzleStage(map, {}, {});
        OnTop("PuzzleMapTerminalScene", PuzzleMap::PuzzleMapTerminalSceneDataPack{map});
        return {};
    });
}

Task<> Facade::OpenPuzzleMapStagesScene(PuzzleMapId puzzleMapId, PuzzleStageNo puzzleStageNo,
                                        PuzzleType puzzleType, bool instanceFadeInPlay)
{
    const auto row = Opening("PuzzleMapStageScene").Unless(Guard::OnTop).If(Function::Puzzle);
    return Begin(row, [=, this] {
        UpdateLastPlayedPuzzleStage(puzzleMapId, puzzleStageNo, puzzleType);
        return Open("PuzzleMapStageScene",
                    PuzzleMap::PuzzleMapStageSceneDataPack{puzzleMapId, instanceFadeInPlay});
    });
}

Task<> Facade::OpenPuzzleMapStagesSceneWithTransitionAnimation(PuzzleMapId puzzleMapId,
                                                               PuzzleStageNo puzzleStageNo,
                                                               PuzzleType puzzleType, bool instanceFadeInPlay)
{
    return Begin(Opening("PuzzleMapStageScene").If(Function::Puzzle), [=, this]() -> Task<> {
        OnTop("AdditiveSceneTransitionAnimationScene",
              AdditiveSceneTransitionAnimationSceneDataPack{Bind(this, [=, this] {
                  return OpenPuzzleMapStagesScene(puzzleMapId, puzzleStageNo, puzzleType, instanceFadeInPlay);
              })});
        return {};
    });
}

Task<> Facade::OpenPuzzleMapStageSceneAtNotReturnHome(PuzzleMapId puzzleMapId, PuzzleStageNo puzzleStageNo,
                                                      PuzzleType puzzleType)
{
    const auto row = Opening("PuzzleMapStageScene").If(Function::Puzzle).After({Code::PuzzleInfo});
    return Begin(row, [=, this] {
        UpdateLastPlayedPuzzleStage(puzzleMapId, puzzleStageNo, puzzleType);
        return Open("PuzzleMapStageScene", PuzzleMap::PuzzleMapStageSceneDataPack{puzzleMapId});
    });
}

void Facade::OpenPuzzleMapAchievementScene(Own<PuzzleMap::PuzzleMapStageData> puzzleMapStageData,
                                           PuzzleType puzzleType,
                                           Shared<PuzzleStageInfo> actualPuzzleStageInfo,
                                           Shared<PuzzleStageInfo> resultPuzzleStageInfo,
                                           Shared<PuzzleRewardAchievementInfo> puzzleRewardAchievementInfo,
                                           Action closeCallback, bool autoClose, bool acceptCurtainTap)
{
    OnTop("PuzzleMapAchievementScene",
          PuzzleMap::PuzzleMapAchievementSceneDataPack{
              std::move(puzzleMapStageData), puzzleType, std::move(actualPuzzleStageInfo),
              std::move(resultPuzzleStageInfo), std::move(puzzleRewardAchievementInfo),
              std::move(closeCallback), autoClose, acceptCurtainTap});
}

// Shops

void Facade::OpenExchangeTerminal(bool isExchangeTransition, ExchangeCategoryCode categoryCode,
                                  bool isTerminalIgnore)
{
    const Shop::Exchange::ExchangeShopHomeSceneDataPack pack{isExchangeTransition, categoryCode,
                                                             isTerminalIgnore};
    Begin(Opening("ExchangeShopHomeScene").If(Function::Exchange), [this, pack] {
        return Open(Opening("ExchangeShopHomeScene", SingleMode).Unless(Guard::InFront), pack);
    }).Forget();
}

Task<> Facade::OpenExchange(ExchangeCategoryCode categoryCode, ExchangeId exchangeId)
{
    const Shop::Exchange::ExchangeShopSceneDataPack pack{.category = categoryCode,
                                                         .selectExchangeId = exchangeId};
    return Begin(Opening("ExchangeShopScene").If(Function::Exchange), [this, pack]() -> Task<> {
        OnTop("ExchangeShopScene", pack);
        return {};
    });
}

void Facade::OpenCrystalShop(bool isBirthDay, Shop::Purchase::ShopState state,
                             Action onClickedAgeVerificationSceneCancelButtonAction)
{
    if (isBirthDay)
        return OpenCrystalShopScene(state);
    OnTop("AgeVerificationScene", Shop::Purchase::AgeVerificationSceneDataPack{
                                      Bind(this, [this, state] { OpenCrystalShopScene(state); }),
                                      std::move(onClickedAgeVerificationSceneCancelButtonAction)});
}

// Spin

bool Facade::CheckSpinUnlock()
{
    if (IsSpinReleased(GetConstant(*table), player->GetRank()))
        return true;
    OnTop("SpinTopScene", Spin::SpinTopSceneDataPack{.IsSpinUnlockRank = false});
    return false;
}

bool Facade::CheckPlayTutorial()
{
    if (wasPlayTutorialStory || !tutorialUtil->ShouldReadTutorialSlides(TutorialSlideCode::Spin))
        return false;
    tutorialUtil->PlaySpinTutorialStory();
    wasPlayTutorialStory = true;
    return true;
}

void Facade::OpenSpinTopScene()
{
    if (!CheckSpinUnlock())
        return;
    Begin(Opening("SpinTopScene").If(Function::Spin), [this]() -> Task<> {
        if (CheckPlayTutorial())
            return {};
        const bool isNew = tutorialUtil->ShouldReadTutorialSlides(TutorialSlideCode::Spin);
        return OpenOnHome({.scene = "SpinTopScene",
                           .playsHomeMusic = false,
                           .renew =
                               [](IPresenter& lobby) {
                                   lobby.Refresh();
                                   lobby.SetShow(true);
                               },
                           .curtainWithHome = isNew ? ShortDownLoadType::SpinTutorial_LoadTop
                                                    : ShortDownLoadType::SpinTopTransition,
                           .curtain = ShortDownLoadType::SpinTopTransition});
    }).Forget();
}

Task<> Facade::OpenSpinTopSceneAtNotReturnHome()
{
    if (!CheckSpinUnlock())
        return {};
    return Begin(Opening("SpinTopScene").If(Function::Spin), [this]() -> Task<> {
        if (CheckPlayTutorial())
            return {};
        gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinTopTransition);
        return OpenAll({Step("SpinTopScene")});
    });
}

Task<> Facade::OpenSpinSelectScene()
{
    const auto load = [this]() -> Task<> {
        const auto row = Opening("SpinSelectScene")
                             .After({Code::TeamSpinInfo, Code::MainStoryInfo, Code::CharacterCardInfo,
                                     Code::CharacterStoryInfo});
        if (!spinUtil->CheckExistDownLoadResource())
            return Open(row);
        // The curtain of this kind shows the download of what the mode still lacks.
        gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinDownload);
        return OpenAll({[this, row] { return Open(row); }});
    };
    return Begin(Opening("SpinSelectScene").If(Function::Spin), load);
}

Task<> Facade::OpenHomeSceneWithSpinSelectScene(PackOf<Spin::SpinSelectSceneDataPack> dataPack)
{
    return OpenAll({HomeStep(false), Step("SpinTopScene", Spin::SpinTopSceneDataPack{.IsHideUI = true}),
                    Step("SpinSelectScene", std::move(dataPack.data))});
}

void Facade::OpenHomeSceneWithSpinAlbumTerminalScene(PackOf<Spin::SpinAlbumTerminalSceneDataPack> dataPack)
{
    if (HistoryManager::GetActualSingleSceneName().find("HomeScene") != std::string::npos)
        return;
    const Steps steps{HomeStep(false), Step("SpinTopScene", Spin::SpinTopSceneDataPack{.IsHideUI = true}),
                      Step("SpinAlbumTerminalScene", std::move(dataPack.data))};
    Begin(Opening("SpinAlbumTerminalScene").After({Code::SpinInfo}), [this, steps] {
        return OpenAll(steps);
    }).Forget();
}

void Facade::OpenSpinScene(Spin::SpinSceneDataPack dataPack)
{
    Opening row("SpinScene");
    if (dataPack.IsLoadByTitle)
        row.After({Code::MainStoryInfo, Code::CharacterCardStoryInfo, Code::EventStoryInfo, Code::EventInfo,
                   Code::CharacterStoryInfo});
    Begin(row, [this, pack = std::move(dataPack)] {
        gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinTips);
        return Step("SpinScene", pack, SingleMode)();
    }).Forget();
}

// Character encyclopedia

void Facade::OpenStaffDataScene()
{
    const auto row = Opening("StaffDataScene", SingleMode)
                         .Unless(Guard::InFront)
                         .After({Code::CharacterInfo, Code::CharacterStoryInfo});
    Begin(row, [this] {
        const auto last = static_cast<CharacterId>(Util::LoadInt("staff_data_home_character", 1));
        return Step("StaffDataScene", StaffData::StaffDataSceneDataPack{last}, SingleMode)();
    }).Forget();
}

// Stories

Task<> Facade::OpenStorySelectScene(List<LoadStep> openAdditionStorySelectFunc)
{
    const auto row = Opening("StorySelectScene")
                         .If(Function::Story)
                         .After({Code::MainStoryInfo, Code::CharacterCardStoryInfo, Code::EventStoryInfo,
                                 Code::EventInfo, Code::CharacterStoryInfo, Code::TeamStoryInfo});
    return Begin(row, [this, steps = std::move(openAdditionStorySelectFunc)] {
        return OpenOnHome({.scene = "StorySelectScene", .closesOthersFirst = true, .furtherSteps = steps});
    });
}

void Facade::OpenCharacterCardStorySectionSelectScene(CharacterCardId characterCardId)
{
    Begin(Opening("CharacterCardStorySubSelectScene").If(Function::Story), [this, characterCardId] {
        const LoadStep sections = Step("CharacterCardStorySubSelectScene",
                                       Story::CharacterCardStorySubSelectSceneDataPack{characterCardId});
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

Task<> Facade::OpenEventStorySelectScene()
{
    Opening row("EventStorySelectScene");
    if (!IsInFront("StorySelectScene"))
        row.After({Code::EventStoryInfo, Code::EventInfo, Code::TeamStoryInfo});
    return Open(row);
}

/// Fetches the pictures behind the loading indicator.
Task<> Facade::LoadEventStoryPictures(EventId eventId, LoadStep load)
{
    {
        const LoadingIndicator indicator(*gameManager);
        co_await storyUtil->EventStoryResourceLoad(eventId);
    }
    co_await load();
}

Task<> Facade::OpenEventStorySectionSelectScene(EventId eventId)
{
    return Begin(Opening("EventStorySubSelectScene").If(Function::Story), [this, eventId] {
        return LoadEventStoryPictures(
            eventId, Step("EventStorySubSelectScene", Story::EventStorySubSelectSceneDataPack{eventId}));
    });
}

Task<> Facade::OpenStoryScene(PackOf<Story::StorySceneDataPack> dataPack)
{
    return Begin(Opening("StoryScene").If(Function::Story),
                 [this, pack = std::move(dataPack.data)]() -> Task<> {
                     Single("StoryScene", pack);
                     return {};
                 });
}

void Facade::OpenCharacterStorySceneAtMission(CharacterId characterId)
{
    const auto row = Opening("CharacterStorySelectScene")
                         .If(Function::Story)
                         .After({Code::CharacterStoryInfo, Code::TeamStoryInfo});
    Begin(row, [this, characterId] {
        const Task<> load =
            Step("CharacterStorySelectScene", Story::CharacterStorySelectSceneDataPack{characterId})();
        musicUtil->PlayHomeMusic().Forget();
        return load;
    }).Forget();
}

void Facade::OpenCharacterCardStorySelectSceneAtMission(CharacterCardId characterCardId)
{
    const auto row = Opening("CharacterCardStorySelectScene")
                         .If(Function::Story)
                         .After({Code::CharacterCardStoryInfo, Code::TeamStoryInfo});
    Begin(row, [this, characterCardId] {
        return OpenCharacterCardStorySelectScene(
            table->MstCharacterCardTable->FindByCharacterCardId(characterCardId).CharacterId);
    }).Forget();
}

void Facade::OpenEventStorySectionSelectSceneAtMission(EventId eventId)
{
    const auto row = Opening("EventStorySubSelectScene")
                         .If(Function::Story)
                         .After({Code::EventStoryInfo, Code::EventInfo, Code::TeamStoryInfo});
    Begin(row, [this, eventId] {
        return LoadEventStoryPictures(eventId, [this, eventId]() -> Task<> {
            if (!IsInFront("StoryCharacterSelectScene"))
                OnTop("EventStorySubSelectScene", Story::EventStorySubSelectSceneDataPack{eventId});
            return {};
        });
    }).Forget();
}

// To a story that was just unlocked

void Facade::OpenMainStorySectionSelectSceneAtStoryUnLockScene(MainStoryThreadNo mainStoryThreadNo,
                                                               MainStoryChapterNo mainStoryChapterNo)
{
    OpenStorySelectScene({Step("MainStorySelectScene"), Step("MainStorySubSelectScene",
                                                             Story::MainStorySubSelectSceneDataPack{
                                                                 mainStoryThreadNo, mainStoryChapterNo})})
        .Forget();
}

void Facade::OpenCharacterCardStorySelectSceneAtStoryUnLockScene(CharacterCardId characterCardId,
                                                                 CharacterId characterId)
{
    using Story::CharacterSelectOpenType;
    OpenStorySelectScene(
        {Step("StoryCharacterSelectScene",
              Story::StoryCharacterSelectSceneDataPack{CharacterSelectOpenType::CharacterCard}),
         Step("CharacterCardStorySelectScene", Story::CharacterCardStorySelectSceneDataPack{characterId}),
         Step("CharacterCardStorySubSelectScene",
              Story::CharacterCardStorySubSelectSceneDataPack{characterCardId})})
        .Forget();
}

void Facade::OpenCharacterStorySelectSceneAtStoryUnLockScene(CharacterId characterId)
{
    OpenStorySelectScene(
        {Step("StoryCharacterSelectScene",
              Story::StoryCharacterSelectSceneDataPack{Story::CharacterSelectOpenType::Character}),
         Step("CharacterStorySelectScene", Story::CharacterStorySelectSceneDataPack{characterId})})
        .Forget();
}

void Facade::OpenEventStorySelectSceneAtStoryUnLockScene(EventId eventId)
{
    LoadEventStoryPictures(eventId, [this, eventId] {
        return OpenStorySelectScene(
            {Step("EventStorySelectScene"),
             Step("EventStorySubSelectScene", Story::EventStorySubSelectSceneDataPack{eventId})});
    }).Forget();
}

} // namespace k7n
