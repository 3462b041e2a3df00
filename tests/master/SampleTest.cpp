/*
 * Loads the built master data file and follows the references between its tables: rewards to what
 * they give, cards to their levels, banners to their targets, films to their actors. The fixture
 * reads, validates and converts the file anew for every test, and the tests then only read from
 * `table`. Most checks walk all rows of one table and look up the partner rows in another, with
 * the failing row named by a trace or message. Some compare the data with sources outside the
 * file: constants in code, song scores and the motions of a puppet.
 */
#include "client/master/MasterData.h"
#include "engine/core/Loop.h"
#include "engine/models/PuppetAsset.h"
#include "schema/Constants.h"
#include "schema/master/Campaigns.h"
#include "schema/master/CardItems.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Database.h"
#include "schema/master/Events.h"
#include "schema/master/Gacha.h"
#include "schema/master/Home.h"
#include "schema/master/Items.h"
#include "schema/master/LoginBonuses.h"
#include "schema/master/Missions.h"
#include "schema/master/Music.h"
#include "schema/master/Profile.h"
#include "schema/master/PuzzleRewards.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Shops.h"
#include "schema/master/Spin.h"
#include "schema/master/SpinScenes.h"
#include "schema/master/Stories.h"
#include "schema/master/System.h"
#include "schema/master/Voices.h"
#include "tools/cast/Puppets.h"
#include "tools/soundbank/Score.h"

#include <gtest/gtest.h>

#include <set>

using namespace k7n;
using engine::DateTime;

namespace {

/// The sandbox's master data as the game has them: does it all make a game? What a single record can tell is
/// checked when the file is built.
class Sample : public testing::Test
{
protected:
    static ITable& Load(engine::Container& container)
    {
        // `Single` matters here: the converter must fill the same `ITable` that is returned at the
        // end, and not one of its own.
        container.Register<ITable>(engine::Lifetime::Single);
        container.Register<ServerToClientConverter>(engine::Lifetime::Single);
        MasterData::Initialize(engine::ReadFile(K7N_MASTER_DATA));
        // Validation has to come before the conversion, which takes the tables out of `Memory` and
        // leaves it null.
        EXPECT_TRUE(MasterData::Memory->Validate().failures.empty());
        container.Resolve<ServerToClientConverter>().Convert();
        return container.Resolve<ITable>();
    }

    // Looks a reward up in the table that its type points to; the pointer from `TryFind` turns
    // into the answer, null meaning no. A type without a case here counts as missing, so rewards
    // of a new type fail until a lookup is added for them.
    bool Exists(RewardTypeCode type, std::uint32_t id) const
    {
        switch (type) {
        case RewardTypeCode::CharacterCard:
            return table.MstCharacterCardTable->TryFindByCharacterCardId(CharacterCardId{id});
        case RewardTypeCode::Item:
        case RewardTypeCode::EventItem:
            return table.MstItemTable->TryFindByItemId(ItemId{id});
        case RewardTypeCode::HomeBackground:
            return table.MstHomeBackgroundTable->TryFindByBackgroundId(BackgroundId{id});
        case RewardTypeCode::CostumeModel:
            return table.MstCostumeModelTable->TryFindByCostumeModelId(CostumeModelId{id});
        case RewardTypeCode::CostumeMini:
            return table.MstCostumeMiniTable->TryFindByCostumeMiniId(CostumeMiniId{id});
        case RewardTypeCode::Honor:
            return table.MstHonorTable->TryFindByHonorId(HonorId{id});
        case RewardTypeCode::Pin:
            return table.MstPinTable->TryFindByPinId(PinId{id});
        // Looked up in the out-game table, not in `MstMusicTable`: a song with a record but no
        // out-game row does not count as something to give.
        case RewardTypeCode::Music:
            return table.MstMusicOutGameTable->TryFindByMusicId(MusicId{id});
        // This type has no target, so the only id that fits is 0.
        case RewardTypeCode::Information:
            return id == 0;
        }
        return false;
    }

    // Works for every table whose rows have a `RewardTypeCode` and a `RewardTargetId`. The target
    // ids may have different types from table to table, so they are brought to a plain number
    // before `Exists` picks the table.
    template <class Table>
    void ExpectRewardsExist(const Table& rewards) const
    {
        for (const auto& reward : rewards->All()) {
            const auto id = static_cast<std::uint32_t>(reward.RewardTargetId);
            EXPECT_TRUE(Exists(reward.RewardTypeCode, id))
                << rewards->Meta().recordName << ": " << EnumName(reward.RewardTypeCode) << " " << id;
        }
    }

    /// Whether anything of a table is on at a time.
    template <class Table>
    static bool IsOpen(const Table& periods, DateTime time)
    {
        // The start counts and the end does not, so of two periods that meet at one moment only
        // the later is on at that moment.
        return std::ranges::any_of(periods->All(), [time](const auto& period) {
            return period.StartTime <= time && time < period.EndTime;
        });
    }

    // The order of these members matters: they are built from top to bottom and destroyed in
    // reverse. `Load` needs a finished container, and `table` refers to an object that the
    // container provides, so it must stay declared after it.
    const engine::Loop loop;
    engine::Container container;
    ITable& table = Load(container);
};

/// What a card's rarity lets it reach.
struct Highest
{
    RevisionRank revision;
    SpSkillLevel skill;
    CombinationLevel combination;
};
Highest HighestOf(CardRarityCode rarity)
{
    switch (rarity) {
    case CardRarityCode::R:
        return {RevisionRank::One, SpSkillLevel::Three, CombinationLevel::One};
    case CardRarityCode::SR:
        return {RevisionRank::Two, SpSkillLevel::Four, CombinationLevel::Two};
    // Everything that is neither R nor SR gets the highest limits, so a new rarity would be held
    // to those of SSR until it has its own case.
    default:
        return {RevisionRank::Four, SpSkillLevel::Five, CombinationLevel::Three};
    }
}

/// All levels from `first` to `last`.
template <class Level>
std::vector<Level> UpTo(Level last, int first = 1)
{
    // Counts through the numbers of the enum, so the values between `first` and `last` must follow
    // each other without gaps. `UpTo(SpSkillLevel::Three)` gives the levels 1, 2 and 3; a `last`
    // below `first` gives an empty list.
    std::vector<Level> levels;
    for (int level = first; level <= static_cast<int>(last); ++level)
        levels.push_back(static_cast<Level>(level));
    return levels;
}

} // namespace

TEST_F(Sample, GivesWhatExists)
{
    // Every table whose rewards are to be checked has to be listed here by hand; a new one is not
    // picked up by itself.
    ExpectRewardsExist(table.MstDirectRewardTable);
    ExpectRewardsExist(table.MstPresentTable);
    ExpectRewardsExist(table.MstPresentManagementSpecificUserTable);
    ExpectRewardsExist(table.MstPuzzleDropRewardTable);
    ExpectRewardsExist(table.MstPuzzleDropRewardBasicTable);
    ExpectRewardsExist(table.MstSpinDropRewardTable);
}

TEST_F(Sample, StartsPlayersOff)
{
    using namespace InitialDataConstants;
    EXPECT_TRUE(Exists(RewardTypeCode::Honor, static_cast<std::uint32_t>(InitialHonor)));
    EXPECT_TRUE(Exists(RewardTypeCode::Pin, static_cast<std::uint32_t>(InitialPin)));
    EXPECT_TRUE(Exists(RewardTypeCode::Music, static_cast<std::uint32_t>(InitialProfileMusic)));
    EXPECT_TRUE(Exists(RewardTypeCode::HomeBackground, static_cast<std::uint32_t>(InitialHomeBackground)));
    for (const MainStorySectionNo section : InitialMainStorySectionNos)
        EXPECT_TRUE(table.MstMainStorySectionTable
                        ->TryFindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
                            TutorialMainStoryThreadNo, TutorialMainStoryChapterNo, section));
    // It is not enough that the three starting cards exist: each must also have the attribute that
    // its constant is named for.
    for (const auto& [card, attribute] : {std::pair(SunInitialCharacterCardId, CardAttributeCode::Sun),
                                          std::pair(MoonInitialCharacterCardId, CardAttributeCode::Moon),
                                          std::pair(StarInitialCharacterCardId, CardAttributeCode::Star)})
        EXPECT_EQ(table.MstCharacterCardTable->FindByCharacterCardId(card).CardAttributeCode, attribute);
    EXPECT_TRUE(table.MstConstantTable->TryFindByConstantKey(SharedConstants::MstConstantDefaultKey));
}

TEST_F(Sample, HasAllOfEachCharacter)
{
    // The count is asserted, so a wrong number ends the test at once, before the loop reports
    // details for each character.
    ASSERT_EQ(table.MstCharacterTable->Count(), 21);
    for (const MstCharacter& character : table.MstCharacterTable->All()) {
        const CharacterId id = character.CharacterId;
        SCOPED_TRACE(character.CharacterNameJpn);
        const auto cardIs = [&](CharacterCardId card, CardRarityCode rarity) {
            const MstCharacterCard& found = table.MstCharacterCardTable->FindByCharacterCardId(card);
            return found.CharacterId == id && found.CardRarityCode == rarity;
        };
        // The first card has the same number as its character, which is why the id is simply cast.
        // The other two come from dictionaries in code, and those have to be kept in step with the
        // tables by hand.
        EXPECT_TRUE(cardIs(CharacterCardId{static_cast<std::uint32_t>(id)}, CardRarityCode::SSR));
        EXPECT_TRUE(cardIs(InitialDataConstants::SelectSrDictionary[id], CardRarityCode::SR));
        EXPECT_TRUE(cardIs(StoryConstants::CharacterStoryFirstRewardDictionary[id], CardRarityCode::R));

        // Existing is not enough for the costumes either: the dictionary entry of one character
        // must not point to a costume of another.
        const auto model = InitialDataConstants::InitialCostumeModelDictionary[id];
        EXPECT_EQ(table.MstCostumeModelTable->FindByCostumeModelId(model).CharacterId, id);
        const auto mini = InitialDataConstants::InitialCostumeMiniDictionary[id];
        EXPECT_EQ(table.MstCostumeMiniTable->FindByCostumeMiniId(mini).CharacterId, id);

        EXPECT_TRUE(table.MstPuzzleMapTable->FindByCharacterId(id).Any());
        EXPECT_TRUE(table.MstCharacterStorySectionTable->FindByCharacterId(id).Any());
        EXPECT_TRUE(table.MstCharacterPuzzleVoiceTable->FindByCharacterId(id).Any());
        EXPECT_TRUE(table.MstCharacterBirthdayTable->FindByCharacterId(id).Any());

        // Collects the parts of the day in which the character has a greeting, then asks for every
        // part in the table. With five parts and greetings for four of them, the fifth fails and
        // is named. A new time division therefore needs a greeting from each character.
        std::set<TimeDivisionId> greeted;
        for (const MstHomeVoice& voice :
             table.MstHomeVoiceTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceCategory(
                 HomeVoiceTypeCode::Character, HomeVoiceTargetId{static_cast<std::uint32_t>(id)},
                 HomeVoiceCategory::Greeting))
            greeted.insert(voice.TimeDivisionId);
        for (const MstTimeDivision& part : table.MstTimeDivisionTable->All())
            EXPECT_TRUE(greeted.contains(part.TimeDivisionId)) << part.TimeDivisionName;
    }
    // The answer in a duo is one of the partner's own voices, so it is looked up by the partner's
    // id together with the voice number.
    for (const MstCharacterHomeVoiceDuo& duo : table.MstCharacterHomeVoiceDuoTable->All())
        EXPECT_TRUE(table.MstHomeVoiceTable->TryFindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceNo(
            HomeVoiceTypeCode::Character,
            HomeVoiceTargetId{static_cast<std::uint32_t>(duo.PartnerCharacterId)}, duo.PartnerHomeVoiceNo));
}

TEST_F(Sample, HasAllOfEachCard)
{
    for (const MstCharacterCard& card : table.MstCharacterCardTable->All()) {
        const CharacterCardId id = card.CharacterCardId;
        // The rarity decides how many rows of each kind the card needs in the loops below.
        const Highest highest = HighestOf(card.CardRarityCode);
        SCOPED_TRACE(static_cast<int>(id));
        EXPECT_TRUE(table.MstCharacterCardParameterTable->TryFindByCharacterCardId(id));
        EXPECT_TRUE(table.MstCharacterCardPositionHomeTable->TryFindByCharacterCardId(id));
        EXPECT_TRUE(table.MstCharacterCardPositionDetailTable->TryFindByCharacterCardId(id));
        EXPECT_TRUE(table.MstCharacterCardPositionProfileTable->TryFindByCharacterCardId(id));
        EXPECT_TRUE(table.MstCharacterCardLeaderSkillTable->TryFindByCharacterCardId(id));
        EXPECT_NE(card.CombiCharacterId, card.CharacterId);

        for (const SpSkillLevel level : UpTo(highest.skill)) {
            // Both skills go up to the same level, so one loop serves them. The cast relies on the
            // two enums having the same numbers.
            const auto autoLevel = static_cast<AutoSkillLevel>(level);
            EXPECT_TRUE(
                table.MstCharacterCardSpSkillLevelTable->TryFindByCharacterCardIdAndSpSkillLevel(id, level));
            EXPECT_TRUE(table.MstCharacterCardAutoSkillLevelTable->TryFindByCharacterCardIdAndAutoSkillLevel(
                id, autoLevel));
            // Level 1 comes with the card and the higher ones cost items. The comparison works
            // both ways: a missing price for level 2 fails, and so does a price for level 1. An R
            // card thus needs level rows for 1 to 3, but item rows for 2 and 3 only.
            const bool isBought = level != SpSkillLevel::One;
            EXPECT_EQ(isBought, table.MstItemCardSpSkillLevelUpTable->TryFindByCharacterCardIdAndSpSkillLevel(
                                    id, level) != nullptr);
            EXPECT_EQ(isBought,
                      table.MstItemCardAutoSkillLevelUpTable->TryFindByCharacterCardIdAndAutoSkillLevel(
                          id, autoLevel) != nullptr);
        }
        // Asked only of cards that reach skill level 5. For the others nothing is checked, whether
        // they have such a row or not.
        if (highest.skill == SpSkillLevel::Five)
            EXPECT_TRUE(table.MstCharacterCardSpSkillWithCombiTable->TryFindByCharacterCardId(id));
        // Priced like the skills: level 1 must have no item row, each higher level must have one.
        for (const CombinationLevel level : UpTo(highest.combination)) {
            EXPECT_TRUE(
                table.MstCharacterCardCombinationLevelTable->TryFindByCharacterCardIdAndCombinationLevel(
                    id, level));
            EXPECT_EQ(level != CombinationLevel::One,
                      table.MstItemCardCombinationLevelUpTable->TryFindByCharacterCardIdAndCombinationLevel(
                          id, level) != nullptr);
        }
        // Unlike the levels above, the first rank has its price too: an SR card needs both a
        // revision row and an item row for ranks 1 and 2.
        for (const RevisionRank rank : UpTo(highest.revision)) {
            EXPECT_TRUE(
                table.MstCharacterCardRevisionTable->TryFindByCharacterCardIdAndRevisionRank(id, rank));
            EXPECT_TRUE(table.MstItemCardRevisionTable->TryFindByCharacterCardIdAndRevisionRank(id, rank));
        }
    }
}

TEST_F(Sample, RaisesLevelsStepByStep)
{
    // The first level must start at 0 and every later one above the level before it: 0, 100, 250
    // passes, 0, 100, 100 does not. The first is recognised by its address, so `levels` has to
    // hand out references to the stored records, and it has to give them in rising order.
    const auto expectRise = [](const auto& levels, auto experienceOf) {
        std::uint32_t previous = 0;
        for (const auto& level : levels) {
            const std::uint32_t experience = experienceOf(level);
            EXPECT_TRUE(&level == &levels.First() ? experience == 0 : experience > previous) << experience;
            previous = experience;
        }
    };
    expectRise(table.MstRankTable->All(), [](const MstRank& rank) { return rank.RankStartExp; });
    expectRise(table.MstCharacterCardLevelTable->All(),
               [](const MstCharacterCardLevel& level) { return level.StartExp; });
    // Each rarity has its own curve of story levels that starts again from 0, so the curves are
    // checked one by one. The highest card level of the rarity must also have a row in the common
    // level table.
    for (const MstCharacterCardRarity& rarity : table.MstCharacterCardRarityTable->All()) {
        expectRise(table.MstCharacterCardStoryLevelTable->FindByCardRarityCode(rarity.CardRarityCode),
                   [](const MstCharacterCardStoryLevel& level) { return level.StartExp; });
        EXPECT_TRUE(table.MstCharacterCardLevelTable->TryFindByCardLevel(rarity.MaxCardLevelInLimitBreak4));
    }
}

TEST_F(Sample, HasStagesThatCanBePlayed)
{
    for (const MstPuzzleMap& map : table.MstPuzzleMapTable->All()) {
        SCOPED_TRACE(static_cast<int>(map.PuzzleMapId));
        const auto stages = table.MstPuzzleStageTable->FindByPuzzleMapId(map.PuzzleMapId);
        // A map needs at least one stage of type A without an unlock condition as its way in. If
        // every stage waited for something, the map could not be begun.
        EXPECT_TRUE(std::ranges::any_of(stages, [](const MstPuzzleStage& stage) {
            return stage.PuzzleType == PuzzleType::A &&
                   stage.PuzzleStageUnlockConditionIdA == PuzzleStageUnlockConditionId::NotSetUnlockCondition;
        })) << "nobody can ever start";
        for (const MstPuzzleStage& stage : stages) {
            // The stage repeats the event of its map, and the two must agree. Event 0 means no
            // event: such a stage has to cost ordinary stamina, any other has to cost event
            // stamina, and neither may be free.
            EXPECT_EQ(stage.EventId, map.EventId);
            EXPECT_NE(stage.EventId == EventId{0} ? stage.ConsumeStamina : stage.ConsumeEventStamina, 0U);
            EXPECT_FALSE(stage.PieceInfoIds.IsNull());
        }
    }
}

TEST_F(Sample, TellsWhatAGoalAsksFor)
{
    for (const MstPuzzleAchievement& part : table.MstPuzzleAchievementTable->All()) {
        const auto& goal = table.MstPuzzleAchievementGroupTable->FindByPuzzleAchievementGroupId(
            part.PuzzleAchievementGroupId);
        // The description of the group holds a numbered placeholder for each of its parts. The
        // part with sequence number 2 needs a `{2}` in the text, or its value would have no place
        // to appear.
        const auto number = std::to_string(static_cast<std::uint32_t>(part.PuzzleAchievementSequenceNo));
        EXPECT_NE(std::string(goal.Description).find("{" + number + "}"), std::string::npos)
            << goal.Description;
    }
}

TEST_F(Sample, LeadsBannersSomewhere)
{
    // The return type has to be written out, since some branches return a `bool` and others a
    // pointer, from which the compiler could not deduce one type. For gacha, exchange and puzzle
    // the id 0 is accepted without a target; notices, events and campaigns must always name a row
    // that exists.
    const auto leadsSomewhere = [this](HomeBannerType type, std::uint32_t id) -> bool {
        switch (type) {
        case HomeBannerType::Gacha:
            return id == 0 || table.MstGachaTable->TryFindByGachaId(GachaId{id});
        case HomeBannerType::Exchange:
            return id == 0 || table.MstExchangeTable->TryFindByExchangeId(ExchangeId{id});
        case HomeBannerType::Puzzle:
            return id == 0 || table.MstPuzzleMapTable->TryFindByPuzzleMapId(PuzzleMapId{id});
        case HomeBannerType::Notice:
            return table.MstNoticeTable->TryFindByNoticeId(NoticeId{id});
        case HomeBannerType::Event:
            return table.MstEventTable->TryFindByEventId(EventId{id});
        case HomeBannerType::Campaign:
        case HomeBannerType::CharacterBirthday:
            return table.MstCampaignTable->TryFindByCampaignId(CampaignId{id});
        // Other kinds pass without a lookup. That also covers kinds of campaign banners that have
        // no counterpart among the home banners.
        default:
            return true;
        }
    };
    for (const MstHomeBanner& banner : table.MstHomeBannerTable->All())
        EXPECT_TRUE(
            leadsSomewhere(banner.HomeBannerType, static_cast<std::uint32_t>(banner.HomeBannerTargetId)))
            << banner.HomeBannerFileName;
    // The banners of campaigns know more kinds; those that both have are the same.
    for (const MstCampaignBanner& banner : table.MstCampaignBannerTable->All())
        EXPECT_TRUE(leadsSomewhere(static_cast<HomeBannerType>(banner.CampaignBannerType),
                                   static_cast<std::uint32_t>(banner.CampaignBannerTargetId)))
            << banner.BannerFileName;
}

TEST_F(Sample, DrawsWhatItPromises)
{
    // A lottery names one rarity and a group of cards. The group must not be empty, and every card
    // in it must have just that rarity; one SR card in a group for SSR would break the promise.
    for (const MstGachaLottery& lottery : table.MstGachaLotteryTable->All()) {
        const auto cards = table.MstGachaReturnTable->FindByGachaReturnGroupId(lottery.GachaReturnGroupId);
        EXPECT_TRUE(cards.Any());
        for (const MstGachaReturn& drawn : cards)
            EXPECT_EQ(
                table.MstCharacterCardTable->FindByCharacterCardId(drawn.CharacterCardId).CardRarityCode,
                lottery.CardRarityCode);
    }
    // A gacha without buttons could not be drawn from, and an exchange without products would have
    // nothing to offer.
    for (const MstGacha& gacha : table.MstGachaTable->All())
        EXPECT_TRUE(table.MstGachaButtonTable->FindByGachaId(gacha.GachaId).Any()) << gacha.GachaName;
    for (const MstExchange& exchange : table.MstExchangeTable->All())
        EXPECT_TRUE(table.MstExchangeProductTable->FindByExchangeId(exchange.ExchangeId).Any())
            << exchange.ExchangeName;
}

TEST_F(Sample, LeadsMissionsToTheirRewards)
{
    std::set<int> beginnerDays;
    for (const MstMission& mission : table.MstMissionTable->All()) {
        SCOPED_TRACE(mission.Description);
        EXPECT_TRUE(MissionConstants::MissionTypeDefaultProgress(mission.MissionType));
        const auto steps = table.MstMissionSequenceTable->FindByMissionId(mission.MissionId);
        EXPECT_TRUE(steps.Any());
        // `std::exchange` stores the border of this step and returns the one before, so each step
        // is compared with its predecessor. Borders of 5, 10, 20 are checked as 5 > 0, 10 > 5 and
        // 20 > 10. The start value 0 also rules out a first step with a border of 0.
        std::uint32_t border = 0;
        for (const MstMissionSequence& step : steps)
            EXPECT_GT(step.Border, std::exchange(border, step.Border));
        if (mission.MissionDisplayTab == MissionDisplayTab::Beginner)
            beginnerDays.insert(mission.BeginnerMissionDay);
    }
    // The sets must be equal: a day without any mission fails, and so does a mission for a sixth
    // day or for day 0.
    EXPECT_EQ(beginnerDays, (std::set{1, 2, 3, 4, 5}));
}

TEST_F(Sample, LetsEveryHonorBeWon)
{
    std::set<HonorId> won;
    // Returns the honors in a reward group and, as a side effect, enters them in `won`. The last
    // loop of this test relies on that, so it must stay behind all the loops that collect.
    const auto honorsOf = [&](DirectRewardGroupId group) {
        std::vector<const MstHonor*> honors;
        for (const MstDirectReward& reward : table.MstDirectRewardTable->FindByDirectRewardGroupId(group)) {
            if (reward.RewardTypeCode == RewardTypeCode::Honor)
                honors.push_back(
                    &table.MstHonorTable->FindByHonorId(static_cast<HonorId>(reward.RewardTargetId)));
        }
        for (const MstHonor* honor : honors)
            won.insert(honor->HonorId);
        return honors;
    };
    // The condition shown to the player must contain the border at which the step really gives the
    // honor. Commas are removed first, so a text with `1,000` matches the border 1000. Honors of
    // events are exempt.
    for (const MstMissionSequence& step : table.MstMissionSequenceTable->All()) {
        for (const MstHonor* honor : honorsOf(step.DirectRewardGroupId)) {
            std::string condition(honor->HonorGetConditionsDescription);
            std::erase(condition, ',');
            EXPECT_TRUE(honor->HonorCategoryType == HonorCategoryType::Event ||
                        condition.find(std::to_string(step.Border)) != condition.npos)
                << honor->HonorName << ": " << condition << ", but the mission wants " << step.Border;
        }
    }
    // Called only to enter the honors in `won`; these have no border to compare with. Rankings
    // name their honor directly and need no reward group.
    for (const MstCharacterBirthday& birthday : table.MstCharacterBirthdayTable->All())
        honorsOf(birthday.TapRewardSecretPin);
    for (const MstHonorRanking& ranking : table.MstHonorRankingTable->All())
        won.insert(ranking.HonorId);
    // Only missions, birthdays and rankings count as sources here. An honor given in another way
    // is reported unless its category is `Initial`, so a new source has to be added to the loops
    // above.
    for (const MstHonor& honor : table.MstHonorTable->All())
        EXPECT_TRUE(honor.HonorCategoryType == HonorCategoryType::Initial || won.contains(honor.HonorId))
            << "nothing gives " << honor.HonorName << ": " << honor.HonorGetConditionsDescription;
}

TEST_F(Sample, KnowsThePaceOfWrittenSongs)
{
    for (const MstMusicInfo& track : table.MstMusicInfoTable->All()) {
        const auto number = std::to_string(static_cast<std::uint32_t>(track.MusicId));
        const std::filesystem::path file = K7N_SONGS "/music_" + number + ".score";
        // Songs without a score file are passed over, so a wrong number in their rows is not
        // noticed here.
        if (!std::filesystem::exists(file))
            continue;
        // The score is the source and the table repeats it: after a change to the tempo, the beats
        // or the length of a song, its row has to follow.
        const auto score = soundbank::Score::Read(engine::ReadTextFile(file));
        EXPECT_EQ(track.BPM, score.tempo) << number;
        EXPECT_EQ(track.Measure, score.beatsPerBar) << number;
        EXPECT_EQ(track.Bars, score.Bars()) << number;
    }
}

TEST_F(Sample, ActsOutEveryFilm)
{
    for (const MstSpinFilm& film : table.MstSpinFilmTable->All()) {
        SCOPED_TRACE(static_cast<int>(film.FilmId));
        // The two lists belong together by position, one amount of experience for each character,
        // so they must have the same length.
        EXPECT_EQ(film.CharacterIds.size(), film.GetCardStoryLevelExps.size());
        for (const SpinSetId set : film.SpinSetIds) {
            // Goes from the set to its motions and from each motion to its parts, and collects the
            // characters who move. A film with characters 3 and 7 fails if one of its sets moves
            // only 3, and also if it moves 9 as well. As sets are compared, neither order nor
            // repetition matters.
            std::set<CharacterId> actors;
            for (const SpinMotionId motion : table.MstSpinSetTable->FindBySpinSetId(set).SpinMotionIds)
                for (const auto part :
                     table.MstSpinMotionTable->FindBySpinMotionId(motion).SpinCharacterMotionIds)
                    actors.insert(
                        table.MstSpinCharacterMotionTable->FindBySpinCharacterMotionId(part).CharacterId);
            EXPECT_EQ(actors, std::set(film.CharacterIds.begin(), film.CharacterIds.end()));
            // The rarity of the film is used as the rarity of the snapshot, so the two enums must
            // keep the same numbers.
            const auto rarity = static_cast<SnapshotRarityCode>(film.FilmRarityCode);
            EXPECT_TRUE(table.MstSpinSnapshotTable->FindBySpinSetIdAndSnapshotRarityCode(set, rarity).Any());
        }
    }
    for (const MstSpinReelArray& reel : table.MstSpinReelArrayTable->All()) {
        EXPECT_EQ(reel.SpinFrameRarities.size(), SpinConstants::FrameCountMaximum);
        const auto& films = table.MstSpinFilmPatternTable->FindByFilmPatternId(reel.FilmPatternId);
        for (std::size_t i = 0; i < films.FilmRarityCodes.size(); ++i) {
            // The film at place `i` of the pattern belongs to the frame at
            // `WinningFramePosition[i]`, and that frame must show the film's rarity.
            const SpinFrameRarity frame = reel.SpinFrameRarities[SpinConstants::WinningFramePosition[i]];
            // The tens digit of the frame tells the rarity, with everything from 20 on taken as
            // one. A frame of 12 gives 1 and so film rarity 2; a frame of 35 gives 3, is held at 2
            // and stands for film rarity 3.
            const auto tens = std::min(static_cast<int>(frame) / 10, 2);
            EXPECT_EQ(tens + 1, static_cast<int>(films.FilmRarityCodes[i])) << EnumName(frame);
        }
    }
}

TEST_F(Sample, HasSomethingOnForYears)
{
    // Single days stand for the whole span, so a gap between them is not found.
    for (const DateTime day : {DateTime::FromDate(2026, 12, 23, 12), DateTime::FromDate(2027, 4, 1),
                               DateTime::FromDate(2027, 9, 1), DateTime::FromDate(2028, 12, 31)}) {
        SCOPED_TRACE(day.Year());
        // An event counts only until its aggregation starts, not to the end of its row, because
        // `IsOpen` would ask for other fields.
        EXPECT_TRUE(std::ranges::any_of(table.MstEventTable->All(), [day](const MstEvent& event) {
            return event.OpenStartTime <= day && day < event.AggregateStartTime;
        }));
        EXPECT_TRUE(IsOpen(table.MstGachaTable, day));
        EXPECT_TRUE(IsOpen(table.MstExchangeTable, day));
        EXPECT_TRUE(IsOpen(table.MstPurchaseProductTable, day));
        EXPECT_TRUE(IsOpen(table.MstMissionTable, day));
        EXPECT_TRUE(IsOpen(table.MstZembriPassMissionTable, day));
        EXPECT_TRUE(IsOpen(table.MstLoginBonusSpecialTable, day));
        EXPECT_TRUE(IsOpen(table.MstNoticeTable, day));
        EXPECT_TRUE(IsOpen(table.MstHomeBannerTable, day));
        EXPECT_TRUE(IsOpen(table.MstTitleTable, day));
        // Birthday bonuses are kept by year and not by period, so each year needs a row of its
        // own. Maintenance is the one thing that must not be on.
        EXPECT_TRUE(table.MstLoginBonusUserBirthdayTable->TryFindByYear(day.Year()));
        EXPECT_FALSE(IsOpen(table.MstMaintenanceTable, day));
    }
}

TEST_F(Sample, HasOneEventToPlayAtATime)
{
    for (const MstEvent& one : table.MstEventTable->All()) {
        for (const MstEvent& next : table.MstEventTable->All()) {
            // Every pair is looked at, so the rows need not be sorted by time. The strict
            // comparison also skips an event paired with itself. An event whose aggregation starts
            // on the 10th allows the next to open on the 10th, but not on the 9th.
            if (next.OpenStartTime > one.OpenStartTime)
                EXPECT_LE(one.AggregateStartTime, next.OpenStartTime) << one.EventTitle;
        }
    }
}

TEST_F(Sample, WritesTextsThatCanBeRead)
{
    for (const MstText& text : table.MstTextTable->All()) {
        EXPECT_FALSE(text.Text.empty()) << text.Id;
        EXPECT_NE(text.FontSize, 0) << text.Id;
    }
    // These stop their screens when they are missing.
    for (const int id : {100027, 10800049, 10800050, 10800051})
        EXPECT_TRUE(table.MstTextTable->TryFindById(id)) << id;
}

/// Texts are written by hand: who changes a number finds them here.
TEST_F(Sample, TellsTheNumbersThatCount)
{
    // All amounts below are read from the tables or from constants, and only the words around them
    // are written out. When an amount changes, the expected phrase changes with it, and the test
    // fails until the text says the same.
    const MstConstant& now = table.MstConstantTable->FindByConstantKey(1);
    const auto recovers = [&](ItemId item) {
        return std::to_string(table.MstItemStaminaRecoverTable->FindByItemId(item).RecoveryAmount);
    };
    // Builds a table line as the texts write it, with the cells divided by `|`: the rarity, its
    // highest level without limit breaks and the one after four. With levels 40 and 60, R would
    // become `R|40|60`.
    const auto levels = [&](CardRarityCode code, const std::string& name) {
        const auto& rarity = table.MstCharacterCardRarityTable->FindByCardRarityCode(code);
        return name + "|" + std::to_string(rarity.MaxCardLevelInLimitBreak0) + "|" +
               std::to_string(rarity.MaxCardLevelInLimitBreak4);
    };
    const auto number = [](std::string before, std::uint32_t value, std::string after) {
        return std::move(before) + std::to_string(value) + std::move(after);
    };
    const struct
    {
        int text;
        // Every phrase must occur in the text letter for letter, including the dividers. Where in
        // the text it stands does not matter.
        std::vector<std::string> words;
    } rows[] = {
        {11320002,
         {number("", now.MinutesForStaminaAutoRecovery, "分で1回復"),
          number("自動では", now.AutoRecoveredMaxStamina, "まで"),
          "ひとくちドリンク|" + recovers(ItemId::SmallStaminaRecoveryItem),
          "ごくごくドリンク|" + recovers(ItemId::MediumStaminaRecoveryItem),
          "まんたんドリンク|" + recovers(ItemId::LargeStaminaRecoveryItem),
          number("クリスタル", ItemConstants::StaminaRecoveryCrystals, "個|") +
              recovers(ItemId::FreeCrystal)}},
        {10200012, {number("", now.MinutesForStaminaAutoRecovery, "分で1回復")}},
        {11320003, {number("1週間に", now.RankRewardLimit, "個まで")}},
        {11320113,
         {number("", now.MaxSkipTicketCount, "枚まで"),
          number("", now.MaxSkipTicketCountForZembriPassUser, "枚まで")}},
        {20500051, {number("", now.MaxSkipTicketCountForZembriPassUser, "枚まで")}},
        {11320301,
         {number("", now.SpinTurns, "回まわすと"), number("スタミナを", now.ConsumeStaminaBySpin, "使い"),
          number("プレイヤーランク", now.SpinReleaseRank, "から")}},
        {10000050, {number("プレイヤーランク", now.SpinReleaseRank, "から")}},
        {11320502, {number("", now.CardLevelExpMatchAttributeIncreaseRate, "%増えます")}},
        {11320506,
         {levels(CardRarityCode::R, "R"), levels(CardRarityCode::SR, "SR"),
          levels(CardRarityCode::SSR, "SSR")}},
    };
    // Each phrase is looked for on its own, so one run names all that are out of date.
    for (const auto& row : rows) {
        const std::string text(table.MstTextTable->FindById(row.text).Text);
        for (const std::string& word : row.words)
            EXPECT_NE(text.find(word), text.npos) << row.text << " should say " << word;
    }
}

TEST_F(Sample, AsksTheCastForWhatTheyCanDo)
{
    // One puppet answers for the whole cast: a motion is accepted when this one knows it. The
    // local variable may share its name with the namespace, because a name before `::` is looked
    // up only among namespaces and types.
    const auto cast = engine::PuppetData::Parse(cast::MakePuppet("akane_1"));
    // Takes any table whose rows name a motion for the body and one for the face. Both must be
    // known, so a misspelt name in the data is found here.
    const auto expectKnown = [&](const auto& motions) {
        for (const auto& motion : motions->All()) {
            EXPECT_TRUE(cast.FindMotion(motion.Body)) << motion.Body;
            EXPECT_TRUE(cast.FindMotion(motion.Face)) << motion.Face;
        }
    };
    expectKnown(table.MstHomeMotionTable);
    expectKnown(table.MstCharacterPuzzleMotionTable);
    expectKnown(table.MstCharacterCostumeMotionTable);
    expectKnown(table.MstCharacterBirthdayMiniGameMotionTable);
}
