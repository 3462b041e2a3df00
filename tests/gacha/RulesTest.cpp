/*
 * Checks which gacha buttons are offered, what the question before a draw says, and what the
 * animation gives away. The fixture fills master tables and the user's draw counts, then asks a
 * newly made GachaOptions and reduces its answer to plain button numbers. The question is tested
 * by changing the user's items between calls to one ConfirmationMaker. The staging needs no
 * tables: it gets its cards and a fixed dice value directly.
 */
#include "client/frame/TimeManager.h"
#include "game/gacha/GachaConfirmation.h"
#include "game/gacha/GachaOptions.h"
#include "game/gacha/GachaStaging.h"
#include "schema/master/Campaigns.h"
#include "schema/master/Gacha.h"
#include "schema/master/Items.h"
#include "schema/messages/Items.h"
#include "tests/user/UserTest.h"

using namespace k7n;
using namespace k7n::Gacha;

namespace {

// Every button made here is active and belongs to gacha 1. Limits, campaign and step stay at their
// defaults until a test sets them.
MstGachaButton Button(std::uint32_t id, ItemId cost, std::uint32_t price, std::uint32_t cards)
{
    return {.GachaButtonId = GachaButtonId{id},
            .IsActive = true,
            .GachaId = GachaId{1},
            .CostItemId = cost,
            .CostItemCount = price,
            .ReturnCardCount = cards};
}

struct GachaRules : UserTest
{
    void Offer(std::vector<MstGachaButton> buttons)
    {
        Fill<MstGachaButton>(Master().MstGachaButtonTable, std::move(buttons));
    }
    /// How often each button has been drawn: in all, and today.
    void Drawn(std::vector<std::tuple<std::uint32_t, std::uint32_t, std::uint32_t>> counts)
    {
        // All counts go into the single record of gacha 1. For example, {3, 5, 1} means that
        // button 3 has been drawn five times in all, once of them today.
        GachaInfo info{.OpenGachaId = GachaId{1}};
        for (const auto& [id, all, today] : counts)
            info.GachaButtonInfos.push_back(GachaButtonInfo{
                .GachaButtonId = GachaButtonId{id}, .GachaRunCount = all, .NowTodayGachaRunCount = today});
        UserGachaTable::GachaInfos::Records infos;
        infos.push_back(std::move(info));
        User().UserGachaTable->UpdateGachaInfos(infos);
    }
    // The container is in use only until this returns, which covers the constructor of T. What T
    // looks up later must not depend on it.
    template <class T>
    T Make()
    {
        const engine::Container::Use use(&root);
        return T();
    }
    /// The numbers of the buttons in their order, negative for those that can't be chosen.
    std::vector<int> Shown()
    {
        // The options are made anew for each call, after the tables have been changed. A result of
        // {2, -3} reads: button 2 can be chosen, button 3 is shown but can't, and no other button
        // is shown.
        const DrawOptions options = Make<GachaOptions>().OptionsOf(GachaId{1});
        std::vector<int> shown;
        for (const DrawOption& option : options.buttons)
            shown.push_back(static_cast<int>(option.button->GachaButtonId) * (option.isActive ? 1 : -1));
        return shown;
    }
    int Step()
    {
        const auto* step = Make<GachaOptions>().OptionsOf(GachaId{1}).step;
        // 0 stands for no step at all; no button in these tests has that number.
        return step ? static_cast<int>(step->GachaButtonId) : 0;
    }
};

TEST_F(GachaRules, AFreeDrawTakesThePlaceOfThePaidOne)
{
    MstGachaButton free = Button(1, {}, 0, 10);
    // One draw in all, so once it is used it doesn't come back the next day, unlike the daily
    // button below.
    free.MaxGachaRunCount = 1;
    MstGachaButton daily = Button(3, ItemId::PaidCrystal, 100, 1);
    daily.MaxTodayGachaRunCount = 1;
    // Button 2 has no limit of its own, but it is left out as long as the free button 1 can be
    // drawn.
    Offer({free, Button(2, ItemId::FreeCrystal, 3000, 10), daily});
    Drawn({});
    EXPECT_EQ(Shown(), (std::vector{1, 3}));
    // Button 1 has had its one draw, so button 2 appears. For button 3 only today's count is held
    // against the limit of 1; the five draws in all don't matter. It stays in the list, but can't
    // be chosen.
    Drawn({{1, 1, 0}, {3, 5, 1}});
    EXPECT_EQ(Shown(), (std::vector{2, -3})) << "drawn today";
    Drawn({{1, 1, 0}, {3, 5, 0}});
    EXPECT_EQ(Shown(), (std::vector{2, 3})) << "the next day";
}

TEST_F(GachaRules, ACampaignCountsAllItsButtons)
{
    // The campaign's times are set in hours from now, so the test holds at whatever time it runs.
    const engine::DateTime now = TimeManager::GetActualServerTime();
    MstGachaButton here = Button(1, {}, 0, 1);
    here.CampaignId = CampaignId{7};
    MstGachaButton elsewhere = Button(9, {}, 0, 1);
    elsewhere.CampaignId = CampaignId{7};
    Offer({here, Button(2, ItemId::FreeCrystal, 300, 1), elsewhere});
    // The campaign's draws of today are added up over its buttons: 0 for button 1 and 2 for button
    // 9. That is below a limit of 3, but uses up a limit of 2.
    Drawn({{1, 0, 0}, {9, 4, 2}});
    const auto run = [&](double from, double to, std::uint32_t daily) {
        Fill<MstCampaignGacha>(Master().MstCampaignGachaTable,
                               {{.CampaignId = CampaignId{7},
                                 .IsActive = true,
                                 .StartTime = now + engine::TimeSpan::FromHours(from),
                                 .EndTime = now + engine::TimeSpan::FromHours(to),
                                 .MaxTodayGachaRunCount = daily}});
    };
    run(-1, 1, 3);
    EXPECT_EQ(Shown().front(), 1);
    run(-1, 1, 2);
    EXPECT_EQ(Shown().front(), 2) << "used up in another gacha";
    // The limit is the generous one of the first case again, so only the end of the campaign an
    // hour ago can be the reason that button 1 is gone.
    run(-2, -1, 3);
    EXPECT_EQ(Shown().front(), 2) << "over";
}

TEST_F(GachaRules, StepsFollowOneAnotherAndBeginAgain)
{
    std::vector<MstGachaButton> steps;
    // Buttons 11 to 13 are steps 1 to 3 of lap 1, buttons 14 to 16 those of lap 2. For i = 4 that
    // gives button 15 with lap 4 / 3 + 1 = 2 and step 4 % 3 + 1 = 2.
    for (std::uint32_t i = 0; i < 6; ++i) {
        steps.push_back(Button(11 + i, ItemId::FreeCrystal, 1000, 10));
        steps.back().GachaStepLap = static_cast<GachaStepLap>(i / 3 + 1);
        steps.back().GachaStepNo = static_cast<GachaStepNo>(i % 3 + 1);
        steps.back().MaxGachaRunCount = i < 3 ? 1 : 0; // The second lap has no end.
    }
    Offer(steps);
    // After the last lap the steps go on from lap 2, so the steps of lap 1 come only once.
    Fill<MstGachaStepUp>(Master().MstGachaStepUpTable,
                         {{.GachaId = GachaId{1}, .IsActive = true, .LoopReStartLap = GachaStepLap{2}}});
    // Draw counts of buttons 11 to 16, and the step due next. With {1, 1, 1, 1, 0, 0} lap 1 is
    // done and 14 has been drawn once, so 15 is next. When all six stand at 1, the loop leads back
    // to 14 and not to 11.
    const std::pair<std::vector<std::uint32_t>, int> cases[] = {
        {{0, 0, 0, 0, 0, 0}, 11}, {{1, 0, 0, 0, 0, 0}, 12}, {{1, 1, 0, 0, 0, 0}, 13},
        {{1, 1, 1, 0, 0, 0}, 14}, {{1, 1, 1, 1, 0, 0}, 15}, {{1, 1, 1, 1, 1, 1}, 14},
    };
    for (const auto& [counts, next] : cases) {
        Drawn({{11, counts[0], 0},
               {12, counts[1], 0},
               {13, counts[2], 0},
               {14, counts[3], 0},
               {15, counts[4], 0},
               {16, counts[5], 0}});
        EXPECT_EQ(Step(), next);
    }
    const auto options = Make<GachaOptions>();
    EXPECT_EQ(options.NextAfter(GachaButtonId{12})->GachaButtonId, GachaButtonId{13});
    EXPECT_EQ(options.NextAfter(GachaButtonId{13})->GachaButtonId, GachaButtonId{14}) << "the next lap";
    // NextAfter doesn't follow the loop. With the counts of the last case Step has gone back to
    // 14, yet nothing comes after 16 here.
    EXPECT_EQ(options.NextAfter(GachaButtonId{16}), nullptr) << "the end of the last one";
}

TEST_F(GachaRules, TheQuestionNamesThePriceAndWhatIsMissing)
{
    // First the button and the items the user has, then what the question must say. A missing of 0
    // means that the note isn't looked at, not that the draw is possible.
    struct Case
    {
        const char* what;
        MstGachaButton button;
        std::uint32_t free, paid, tickets;
        int text;
        std::int64_t crystals;
        bool canDraw;
        int missing;
    };
    // 3000 crystals for 10 cards make 300 for each card, and a ticket pays for one card. With 3
    // tickets 7 cards remain, so 7 * 300 = 2100 crystals are used; somebody who has only 1000
    // lacks 1100.
    const MstGachaButton ten = Button(1, ItemId::FreeCrystal, 3000, 10);
    // Free crystals can't pay for this one: 5000 of them don't help, and with 20 paid ones 500 -
    // 20 = 480 are missing.
    const MstGachaButton paid = Button(2, ItemId::PaidCrystal, 500, 1);
    // In the first row both kinds of crystals together make the price, 2000 + 1000. In the third,
    // 12 tickets cover all 10 cards and no crystals are used. Where the draw isn't possible, the
    // used crystals are 0 as well.
    const Case cases[] = {
        {"crystals of both kinds", ten, 2000, 1000, 0, 70000027, 3000, true, 0},
        {"tickets for some of the cards", ten, 2100, 0, 3, 70000025, 2100, true, 0},
        {"tickets for all", ten, 0, 0, 12, 70000026, 0, true, 0},
        {"too little", ten, 1000, 0, 3, 70000025, 0, false, 1100},
        {"only paid ones count", paid, 5000, 20, 0, 70000020, 0, false, 480},
        {"a ticket of its own", Button(3, ItemId{312}, 2, 1), 0, 0, 0, 70000056, 0, false, 0},
        {"free", Button(4, {}, 0, 1), 0, 0, 0, 70000051, 0, true, 0},
    };
    Offer({});
    Fill<MstItem>(Master().MstItemTable, {});
    // One maker serves all cases although the items change in the loop, so it has to read their
    // counts at each call.
    const auto maker = Make<ConfirmationMaker>();
    for (const Case& c : cases) {
        User().UserItemTable->UpdateInfos(ItemInfo{.ItemId = ItemId::FreeCrystal, .ItemCount = c.free});
        User().UserItemTable->UpdateInfos(ItemInfo{.ItemId = ItemId::PaidCrystal, .ItemCount = c.paid});
        User().UserItemTable->UpdateInfos(ItemInfo{.ItemId = ItemId::GachaTicket, .ItemCount = c.tickets});
        const Confirmation info = maker.Make(c.button);
        EXPECT_EQ(info.subTitle.textId, c.text) << c.what;
        EXPECT_EQ(info.usedCrystals, c.crystals) << c.what;
        EXPECT_EQ(info.canDraw, c.canDraw) << c.what;
        // The note's values are read only when something is missing; front() must not be called on
        // an empty list.
        if (c.missing > 0)
            EXPECT_EQ(info.note.values.front().replaceText, std::to_string(c.missing)) << c.what;
    }
}

TEST(GachaStaging, PromisesLessThanWhatComesNeverMore)
{
    using enum CardRarityCode;
    const std::vector<std::vector<CardRarityCode>> draws{
        {R}, {SR, R}, {SSR, SR, R}, {SSR, SSR, R}, {SSR, SSR, SSR}, {SSR, SSR, SSR, SSR, SSR}};
    for (const auto& cards : draws) {
        // Relies on the codes rising with the rarity. No list is empty, so there is always an
        // element to point to.
        const auto best = *std::ranges::max_element(cards);
        for (int dice = 0; dice < 100; ++dice) {
            // The dice gives the same value at every roll within one staging. Going from 0 to 99
            // tries each value against each set of cards.
            GachaStaging staging(cards, false, [dice] { return dice; });
            const Opening opening = staging.ChooseOpening(GachaAnimationOpenType::gachaResult);
            // Puts the movie on the scale of the rarities. Any movie but the two named counts as
            // 3, the highest promise, so it passes only if the best card is worth that much.
            const int promised = opening.movie == "mov_gacha_r" ? 1 : opening.movie == "mov_gacha_sr" ? 2 : 3;
            EXPECT_LE(promised, static_cast<int>(best)) << opening.movie;
            const Board board = staging.ChooseBoard();
            if (!board.isSpecialText)
                EXPECT_EQ(board.count, std::to_string(cards.size()));
            // The icon has to lie strictly below its card, for an R card too, so that the card is
            // always a step up from what was shown.
            for (const CardRarityCode card : cards)
                EXPECT_LT(static_cast<int>(staging.ChooseIcon(card, board)), static_cast<int>(card));
            // Vibrations and butterflies are hints at an SSR, so without one among the cards there
            // must be neither.
            if (best != SSR)
                EXPECT_EQ(staging.ChooseVibrations() + staging.ChooseButterflies(), 0);
        }
    }
}

} // namespace
