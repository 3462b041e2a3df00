/*
 * Checks which screen a mission sends the player to. A table pairs each expected scene with the
 * mission keys that must lead there, and one loop puts every key through MissionPurpose::GetScene.
 * Nothing is kept between the lookups, so rows can be added in any order.
 */
#include "game/missions/MissionPurpose.h"

#include <gtest/gtest.h>

using namespace k7n;

TEST(MissionPurpose, EveryKindLeadsToItsScreen)
{
    using enum MissionType;
    using Scene = MissionPurposeSceneType;
    // The numbers behind a mission type matter as much as the type. PuzzleStageComplete alone
    // leads to PuzzleTerminal, but with a 1 in the first or third place it leads to the selected
    // music; CardRevision with 22 opens that card, without it the list.
    const std::pair<Scene, std::vector<MissionKey>> ways[] = {
        {Scene::StageSelectAtCharacter, {{PuzzlePersonalStageCompleteByPuzzleScoreRank, 13}}},
        {Scene::StageSelectByMusicIdLowerThanCharacter, {{PuzzleClearScoreRankByMusic, 1}}},
        {Scene::StageSelectByMusicTypeLowerThanCharacter, {{PuzzleClearByMusicType, 2}}},
        {Scene::PuzzleStageAtSelectMusicAndType, {{PuzzleStageComplete, 1}, {PuzzleStageComplete, 0, 0, 1}}},
        {Scene::PuzzleTerminal, {{PuzzleStageComplete}, {PuzzleTotalScore}, {FirstPuzzleSkip}, {UserRankUp}}},
        {Scene::RecoverStamina, {{StaminaRecoveryItemTotalConsumedCount}}},
        {Scene::Gacha, {{CardGetKindByCharacter, 1}, {GachaTotalRunCountByGachaGroup}}},
        {Scene::CardEnhanceAtCard, {{CardSpSkillLevel, 22}, {CardRevision, 22}, {CharacterCardLevel, 22}}},
        {Scene::CardList, {{CardSpSkillLevel}, {CardRevision}, {CardTotalLevelUp}, {LiveClipUnlockCount}}},
        {Scene::MainStorySelect, {{ReadMainStory, 1, 1}}},
        {Scene::CharacterStoryTop, {{CharacterStoryTotalRead}, {CharacterStorySpecificSectionReadCount}}},
        {Scene::SpinTop, {{SpinClearTotalCount}, {SpinAlbumAddCount}}},
        {Scene::AccountSetting, {{FirstSetupOfTransfer}}},
        {Scene::CardHomeSetting, {{FirstHomeLiveClipSet}}},
        {Scene::ModelHomeSetting, {{FirstHomeModelSetTwoCharacters}}},
        {Scene::Profile, {{FirstChangeOfHonor}, {FirstSetupOfBirthday}}},
        {Scene::PuzzleOption, {{FirstChangeOfPieceEraseSound}}},
        {Scene::None, {{TotalLogin}, {TapCharacter, 1}, {ChangeVolumeSetting}, {CompleteDailyMission}}}};
    // EXPECT lets the loop run on after a mismatch, so one run names each mission type that goes
    // astray.
    for (const auto& [scene, keys] : ways) {
        for (const MissionKey& key : keys)
            EXPECT_EQ(MissionPurpose::GetScene(key), scene) << EnumText(key.missionType);
    }
}
