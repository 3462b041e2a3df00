/*
 * Raises one card through the enhancement screen by taps and compares the outcome with the user's
 * data. Each test starts with OpenEnhancement, then chooses on a tab and confirms. In the full run
 * the test waits after each confirmation until the data has changed, and EndShow clears whatever
 * covers the screen before the next tab is used. The other two tests put a fault on the level
 * request, one losing its answer and one refusing it.
 */
#include "client/frame/HistoryManager.h"
#include "engine/anim/Missing.h"
#include "rules/CardRules.h"
#include "schema/ITable.h"
#include "tests/cardscreens/CardScreensTest.h"

#include <gmock/gmock.h>

using namespace k7n;

namespace {

constexpr std::uint32_t SsrCard = 12;

struct GrowthTest : CardScreensTest
{
    void OpenEnhancement()
    {
        Begin();
        // One copy becomes the card itself and four remain as duplicates, one for each limit
        // break.
        GiveCards(5, {CharacterCardId{SsrCard}});
        GiveItems(20000);
        // The refusal test compares the coins with this very number, so both have to change
        // together.
        Coins(9'000'000);
        Screens().OpenCardEnhanceScene(CharacterCardId{SsrCard}, Card::OpenTabType::Status, true);
        WaitForScene("CardEnhanceScene", 30);
        Wait(0.5);
    }
    void Coins(std::uint32_t count)
    {
        Send(engine::New<CheatItemCountAPI>(
            CheatItemCountInParam{.ItemIds = {ItemId::Coin}, .ItemCount = count}));
    }
    std::uint32_t Level() { return Service<ICardUtil>().GetCardLv(CharacterCardId{SsrCard}); }
    void WaitForAnswer(const std::function<bool()>& condition)
    {
        WaitUntil("the server's answer", condition, 20);
    }
    /// Whatever celebrates the step: until the screen can be used again.
    void EndShow()
    {
        // The pause lets the show begin; without it IsFree could already be true before anything
        // has covered the screen.
        Wait(2);
        // Twelve rounds at most, so a show that doesn't end fails at the expectation below instead
        // of hanging the test.
        for (int i = 0; i < 12 && !IsFree(); ++i) {
            // While touches are blocked or the skip button is up, the round only waits and taps
            // nothing.
            if (!IsVisible("TouchBlockObj") && !IsVisible("AnimatorSkipBtn")) {
                // Rewards, stories that have opened, and whatever a tap anywhere ends.
                const Target ways[] = {"SingleOk", "MultiOk", WithText("閉じる"), "Curtain"};
                // The order of the list is the order of preference: the first visible target is
                // tapped, so a button goes before the curtain.
                Tap(*std::ranges::find_if(ways, [&](const Target& way) { return IsVisible(way); }));
            }
            Wait(1);
        }
        EXPECT_TRUE(IsFree());
    }
    bool IsFree() const
    {
        // The scene name alone isn't enough, because the curtain or the skip button can be up
        // while the scene is already the last one loaded.
        return HistoryManager::GetLastLoadedSceneName() == "CardEnhanceScene" && !IsVisible("Curtain") &&
               !IsVisible("AnimatorSkipBtn");
    }
    /// With what is chosen by MAX, to the highest level that the card can reach now.
    void RaiseToCap(const std::string& tab)
    {
        Tap(tab + "/MaxBtn[1]");
        Wait(0.2);
        // This returns right after the tap; the caller has to wait for the answer itself.
        Tap(tab + "/OkBtn");
    }
};

} // namespace

/// What was paid may be paid already: the screen shows how the card stands before anything can be paid again.
TEST_F(GrowthTest, AStepWhoseAnswerIsLostIsShownAsItWasTaken)
{
    OpenEnhancement();
    Tap("T1");
    Wait(0.3);
    // The cut comes after the work, so the level has been raised and paid for while the client
    // gets no answer about it.
    sandbox.Fail("api/CardLevelExpGiveWithItem", {.cut = SandboxFault::Cut::AfterWork});
    RaiseToCap("LevelView");
    WaitFor("Window/Button2");
    Wait(0.5);
    Tap("Window/Button2");
    WaitUntilGone("Window/Button2");
    WaitForScene("CardEnhanceScene", 30);
    // 50 is the cap of a card without limit breaks, like caps[0] in the next test. OkBtn has been
    // tapped just once, and the client has to learn the new level although that answer was lost.
    WaitUntil("the new level", [&] { return Level() == 50; });
    Wait(1);
    Tap("T1");
    Wait(0.3);
    Screenshot("Lost");
    EXPECT_EQ(TextOf("LevelView/CardLvText"), "50");
}

TEST_F(GrowthTest, ACardIsRaisedFromItsFirstLevelToItsLastByTaps)
{
    OpenEnhancement();
    EXPECT_EQ(Level(), 1U);
    // caps[n] is the highest level after n limit breaks: 50 with none, 80 with four. The loop
    // therefore raises the level five times and breaks the limit four times in between, leaving
    // before a fifth break.
    const std::uint32_t caps[] = {50, 55, 60, 70, 80};
    for (std::uint32_t limitBreaks = 0; limitBreaks <= 4; ++limitBreaks) {
        Tap("T1");
        Wait(0.3);
        const std::uint32_t coins = CountOf(ItemId::Coin);
        RaiseToCap("LevelView");
        WaitForAnswer([&] { return Level() == caps[limitBreaks]; });
        EXPECT_LT(CountOf(ItemId::Coin), coins);
        if (limitBreaks == 0)
            Screenshot("Rising");
        EndShow();
        EXPECT_EQ(TextOf("LevelView/CardLvText"), std::to_string(caps[limitBreaks]));
        if (limitBreaks == 4)
            break;
        Tap("T5");
        Wait(0.3);
        Tap("LimitBreakView/PlusBtn");
        Tap("LimitBreakView/LimitBreakBtn");
        WaitForAnswer(
            [&] { return static_cast<std::uint32_t>(CardOf(SsrCard)->LimitBreakCount) == limitBreaks + 1; });
        // The picture is taken before EndShow, while the celebration is still on the screen.
        Wait(1.2);
        Screenshot("LimitBreak" + std::to_string(limitBreaks));
        EndShow();
    }
    // Five copies were given and each of the four limit breaks has used up one duplicate, so none
    // is left.
    EXPECT_EQ(CardOf(SsrCard)->DuplicatedCardCount, 0U);

    for (std::uint32_t rank = 1; rank <= 4; ++rank) {
        Tap("T4");
        Wait(0.3);
        Tap("RevisionView/OkBtn");
        WaitForAnswer([&] { return static_cast<std::uint32_t>(CardOf(SsrCard)->RevisionRank) == rank; });
        Wait(3.2);
        Screenshot("Training" + std::to_string(rank));
        EndShow();
    }

    Tap("T3");
    Wait(0.3);
    // Raises one skill from level 1 to the given one, a tap on OkBtn for each level: next starts
    // at 2, so 5 takes four taps and 3 takes two. The level is passed as a callable so that each
    // poll reads the user table anew.
    const auto raise = [&](const std::string& tab, std::uint32_t to, auto level) {
        Tap(tab);
        for (std::uint32_t next = 2; next <= to; ++next) {
            Wait(0.3);
            Tap("SkillView/OkBtn");
            WaitForAnswer([&] { return static_cast<std::uint32_t>(level()) == next; });
            Wait(1.2);
            if (next == 2)
                Screenshot(tab);
            EndShow();
        }
    };
    raise("SpTab", 5, [&] { return CardOf(SsrCard)->SpSkillLevel; });
    raise("AutoTab", 5, [&] { return CardOf(SsrCard)->AutoSkillLevel; });
    raise("CombiTab", 3, [&] { return CardOf(SsrCard)->CombinationLevel; });

    Tap("T2");
    Wait(0.3);
    RaiseToCap("StoryView");
    WaitForAnswer([&] {
        auto& cards = Service<ICardUtil>();
        return cards.GetCardStoryLv(CharacterCardId{SsrCard}) ==
               cards.GetCardStoryMaxLevel(CharacterCardId{SsrCard});
    });
    Wait(1);
    Screenshot("Story");
    EndShow();
    Tap("T0");
    Wait(0.5);
    Screenshot("Finished");
    // Asked at the end, when the tabs and their shows have been played, so that a missing
    // animation from any of them can turn up here.
    EXPECT_THAT(engine::TakeMissingAnimations(), testing::IsEmpty());
}

TEST_F(GrowthTest, ARefusalSpendsNothingAndKeepsTheChoice)
{
    OpenEnhancement();
    Tap("T1");
    Wait(0.3);
    Tap("LevelView/PlusBtn[1]");
    Wait(0.2);
    // Both texts are read after the tap on plus, so they already reflect the choice. Finding them
    // unchanged after the refusal shows that the choice is kept.
    const std::string chosen = TextOf("LevelView/ItemCountText[1]");
    const std::string coins = TextOf("LevelView/NextPossesionText");
    sandbox.Fail("api/CardLevelExpGiveWithItem", {.status = ErrorStatusCode::InvalidPostParameter});
    Tap("LevelView/OkBtn");
    // A refusal changes nothing that could be waited for, so a fixed pause takes the place of
    // WaitForAnswer.
    Wait(2);
    Screenshot("Refused");
    EXPECT_EQ(Level(), 1U);
    EXPECT_EQ(CountOf(ItemId::Coin), 9'000'000U);
    EXPECT_EQ(TextOf("LevelView/ItemCountText[1]"), chosen);
    EXPECT_EQ(TextOf("LevelView/NextPossesionText"), coins);
}
