#pragma once

#include "engine/core/DateTime.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Events.h"
#include "schema/enums/Home.h"
#include "schema/enums/Missions.h"
#include "schema/enums/Profile.h"
#include "schema/enums/Spin.h"
#include "schema/enums/Stories.h"
#include "schema/enums/System.h"

#include <array>
#include <optional>
#include <stdexcept>
#include <string_view>

/// Numbers on which the client and the game server agree without telling each other.
namespace k7n {

/// Ids that follow one another in the order of the cast: one for each character.
template <class Id>
struct IdOfEachCharacter
{
    Id first;

    constexpr std::optional<Id> Find(CharacterId character) const
    {
        if (character < CharacterId::Character01 || character > CharacterId::Character21)
            return std::nullopt;
        const auto distance =
            static_cast<std::uint32_t>(character) - static_cast<std::uint32_t>(CharacterId::Character01);
        return static_cast<Id>(static_cast<std::uint32_t>(first) + distance);
    }
    constexpr Id operator[](CharacterId character) const
    {
        if (const auto id = Find(character))
            return *id;
        throw std::out_of_range("there is no character " +
                                std::to_string(static_cast<std::uint32_t>(character)));
    }
};

namespace SharedConstants {
inline constexpr std::uint8_t MstConstantDefaultKey = 1;
/// When a new day of the game begins, on the server's clock.
inline constexpr std::uint8_t DateChangeHour = 4;
inline constexpr std::uint8_t LoopDaysMax = 7;
inline constexpr int RankRewardResetDayOfWeek = 1; // Monday.
inline constexpr std::uint32_t ReleaseYear = 2024;
inline constexpr std::uint8_t AnniversaryMonth = 5;
inline constexpr std::uint8_t AnniversaryDay = 9;
inline constexpr auto ReleaseDateTime = engine::DateTime::FromUnixSeconds(1'715'212'800);
} // namespace SharedConstants

/// The largest member of each enumeration.
namespace CharacterCardConstants {
inline constexpr auto MaxLimitBreakCount = LimitBreakCount::Four;
inline constexpr auto MaxRevisionRank = RevisionRank::Four;
inline constexpr auto MaxSpSkillLevel = SpSkillLevel::Five;
inline constexpr auto MaxAutoSkillLevel = AutoSkillLevel::Five;
inline constexpr auto MaxCombinationLevel = CombinationLevel::Three;
} // namespace CharacterCardConstants

namespace CampaignConstants {
/// How the targets of a campaign are written: "cs3,mg12", or "0" for none.
inline constexpr std::string_view ConditionString = "condition";
inline constexpr std::string_view ConditionRegexPattern = R"((?<condition>[cm][sga]\d+)+,?)";
inline constexpr std::string_view ConditionRegexPatternValidate =
    R"((^((?<condition>[cm][sga]\d+)+,?)(?!,0)((?<condition>[cm][sga]\d+)+,?)*$)|(^0$))";

// Taps that earn the presents of a character's birthday.
inline constexpr std::uint32_t CharacterBirthdayPresentTapCountDay1 = 10;
inline constexpr std::uint32_t CharacterBirthdayPresentTapCountDay2 = 50;
inline constexpr std::uint32_t CharacterBirthdayPresentTapCountDay3 = 100;
inline constexpr std::uint32_t CharacterBirthdayPresentTapCountSecret = 500;
/// Further taps don't count.
inline constexpr std::uint32_t CharacterBirthdayPresentTapCountLimit = 500;
} // namespace CampaignConstants

namespace EventConstants {
inline constexpr std::uint32_t TopRankingDisplayLimitRank = 10;
inline constexpr std::uint32_t NearbyRankingDisplayCount = 10;
inline constexpr std::uint32_t MaxEventBonusIncreaseRate = 200;
} // namespace EventConstants

/// What a new player starts with.
namespace InitialDataConstants {
inline constexpr auto InitialDataSetEndTutorialProgressCode = TutorialProgressCode::OpeningMovie;
/// The card that comes with the character chosen in the tutorial.
inline constexpr IdOfEachCharacter SelectSrDictionary{CharacterCardId::FirstSrCard01};
inline constexpr auto SunInitialCharacterCardId = CharacterCardId::FirstRCard02;
inline constexpr auto MoonInitialCharacterCardId = CharacterCardId::FirstRCard03;
inline constexpr auto StarInitialCharacterCardId = CharacterCardId::FirstRCard01;
inline constexpr std::array InitialCharacterCards = {StarInitialCharacterCardId, SunInitialCharacterCardId,
                                                     MoonInitialCharacterCardId};
inline constexpr HonorId InitialHonor{1};
inline constexpr PinId InitialPin{1};
inline constexpr std::string_view InitialProfileComment = "よろしくお願いします！";
inline constexpr MusicId InitialProfileMusic{1};
inline constexpr BackgroundId InitialHomeBackground{1};
inline constexpr IdOfEachCharacter InitialCostumeModelDictionary{CostumeModelId::InitialCostumeModel01};
inline constexpr IdOfEachCharacter InitialCostumeMiniDictionary{CostumeMiniId::InitialCostumeMini01};
inline constexpr MainStoryThreadNo TutorialMainStoryThreadNo{1};
inline constexpr MainStoryChapterNo TutorialMainStoryChapterNo{1};
inline constexpr std::array InitialMainStorySectionNos = {MainStorySectionNo{1}, MainStorySectionNo{2},
                                                          MainStorySectionNo{3}};
inline constexpr std::array TutorialMainStorySectionNos = {MainStorySectionNo{1}, MainStorySectionNo{2}};
} // namespace InitialDataConstants

namespace ItemConstants {
/// What one recovery of stamina costs.
inline constexpr std::uint32_t StaminaRecoveryCrystals = 10;
} // namespace ItemConstants

namespace MissionConstants {
/// The progress at which a mission of this type starts: a level is 1 from the beginning. None for a type
/// that the client doesn't know.
inline std::optional<std::uint32_t> MissionTypeDefaultProgress(MissionType type)
{
    switch (type) {
    case MissionType::CardSpSkillLevel:
    case MissionType::CardAutoSkillLevel:
    case MissionType::CardCombinationLevel:
    case MissionType::CharacterCardLevel:
    case MissionType::UserRankUp:
        return 1;
    default:
        return EnumName(type).empty() ? std::nullopt : std::optional(0u);
    }
}
} // namespace MissionConstants

namespace PresentConstants {
inline constexpr std::uint32_t ReceivingExtensionDays = 60;
inline constexpr std::uint32_t PresentDisplayUpperLimit = 200;
inline constexpr std::uint32_t PresentHistoryDisplayUpperLimit = 200;
inline constexpr std::uint32_t PresentHistoryExpireDays = 7;
} // namespace PresentConstants

/// What a player may spend in a month, in yen.
namespace PurchaseConstants {
inline constexpr std::int32_t Under16PurchasePriceLimit = 5'000;
inline constexpr std::int32_t Under18PurchasePriceLimit = 20'000;
inline constexpr std::int32_t PurchasePriceUnlimited = -1;
} // namespace PurchaseConstants

namespace PuzzleConstants {
inline constexpr std::uint8_t PuzzleTeamCountMax = 3;
inline constexpr std::uint8_t PuzzleWithStoryTeamCountMax = 3;
/// Stages of no event.
inline constexpr EventId PermanentPuzzleEventId{0};
// In percent, for the leader of the team.
inline constexpr std::uint32_t LeaderCardLevelExpIncreaseRate = 25;
inline constexpr std::uint32_t LeaderCharacterNiceIncreaseRate = 25;
inline constexpr std::uint8_t StaminaBoostCoefficientMin = 1;
inline constexpr std::uint8_t StaminaBoostCoefficientMax = 3;
inline constexpr std::uint8_t MaxSkipTicketCount = 10;
} // namespace PuzzleConstants

/// The options of a new player. Volumes are percentages.
namespace SettingConstants {
inline constexpr std::uint32_t SystemBgmVolume = 80;
inline constexpr std::uint32_t SystemVoiceVolume = 80;
inline constexpr std::uint32_t ControlSoundVolume = 80;
inline constexpr bool IsStaminaRecoverNotification = true;
inline constexpr bool IsNewsNotification = true;
inline constexpr bool IsNoMidnightNotification = true;
inline constexpr bool IsSavingMode = false;
/// The given name that the registration offers.
inline constexpr std::string_view HeroineName = "ひより";
inline constexpr std::uint32_t StoryBgmVolume = 80;
inline constexpr std::uint32_t StoryVoiceVolume = 80;
inline constexpr auto LetterSpeed = k7n::LetterSpeed::Normal;
inline constexpr std::uint8_t PieceEraseSound = 1;
inline constexpr std::uint32_t PuzzleBgmVolume = 80;
inline constexpr std::uint32_t PuzzleVoiceVolume = 80;
inline constexpr std::uint32_t PuzzleSoundEffectVolume = 80;
inline constexpr bool IsSpSkillAutoActivation = false;
inline constexpr bool IsSpSkillCutInOnce = false;
inline constexpr bool IsSpSkillGaugeFilledVibration = true;
inline constexpr bool IsTargetAchievedVibration = true;
inline constexpr bool IsPieceDarkMode = false;
inline constexpr bool IsVisibleHighScoreDirection = true;
} // namespace SettingConstants

namespace SpinConstants {
/// A fever starts here.
inline constexpr std::uint8_t FeverGaugeMaximum = 100;
inline constexpr std::uint32_t FrameCountMinimum = 15;
inline constexpr std::uint32_t FrameCountMaximum = 16;
/// Where on the reel the four films stand that can be hit.
inline constexpr std::array<std::uint8_t, 4> WinningFramePosition = {0, 4, 8, 12};
inline constexpr KeepNo KeepCountMaximum{60};
inline constexpr std::uint32_t InitialAlbumCount = 2;
inline constexpr std::string_view DefaultAlbumNameBase = "アルバム";
inline constexpr std::uint32_t AddToAlbumCountMaximum = 20;
inline constexpr std::uint32_t NotSetCoverValue = 0;
} // namespace SpinConstants

namespace StoryConstants {
/// The card that comes with the first reward of a character's story.
inline constexpr IdOfEachCharacter CharacterStoryFirstRewardDictionary{CharacterCardId::FirstRCard01};
} // namespace StoryConstants

namespace TutorialConstants {
/// The slides that a new player starts with.
inline constexpr std::array InitialTutorialSlideCodes = {
    TutorialSlideCode::Puzzle1,     TutorialSlideCode::Puzzle2, TutorialSlideCode::Puzzle3,
    TutorialSlideCode::Puzzle4,     TutorialSlideCode::Puzzle5, TutorialSlideCode::BeginnerMission,
    TutorialSlideCode::PersonalSong};
} // namespace TutorialConstants

} // namespace k7n
