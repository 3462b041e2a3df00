/*
 * Checks the card icon and its relatives: captions, marks, event bonus, pictures that come late,
 * and taps. One icon is given different data again and again, so the tests also show that nothing
 * is left over from the card before. The kind of the data object decides much of what is seen,
 * while the layout picks the caption. Pictures arrive or fail when a test says so, and StepFrames
 * then lets the icon take them up.
 */
#include "client/ui/SimpleToggle.h"
#include "client/ui/icons/AutoSkillMarks.h"
#include "client/ui/icons/WaittingRoom.h"
#include "schema/messages/Friends.h"
#include "tests/icons/IconsFixture.h"

using namespace k7n;
using engine::New;
using Flag = CardContent::IconViewType;
using Layout = CardLayoutType;

namespace {

// For messages only: it names the class of the object itself and not the CardData through which it
// is passed. The spelling depends on the compiler.
const char* KindOf(const CardData& card)
{
    return typeid(card).name();
}

// The icon is made after the base fixture is ready and before the body of the constructor. Just
// card 1 is given to the player, so cards 2 and 3 serve as cards that aren't owned.
struct CardIconTest : IconsTest
{
    CardContent* icon = MakeIcon<CardContent>("cardIcon");

    CardIconTest()
    {
        GiveCard(1, {.LimitBreakCount = LimitBreakCount::Two,
                     .CardLevelTotalExp = 1200,
                     .RevisionRank = RevisionRank::Four,
                     .SpSkillLevel = SpSkillLevel{3},
                     .AutoSkillLevel = AutoSkillLevel{4},
                     .CombinationLevel = CombinationLevel{2}});
    }
    template <class T>
    static Own<T> Card(std::uint32_t id)
    {
        return New<T>(CharacterCardId{id});
    }
    // Gives the names of the visible marks, separated by spaces, in the order of this list, so
    // expected strings have to keep that order.
    std::string Marks() const
    {
        return Seen(*icon, {"SelectFrame", "EditFrame", "HoldingFrame", "ProfileFrame", "Shade",
                            "LeaderSupportFrameObj", "CardAttributeObj", "KirakiraParObj"});
    }
};

} // namespace

TEST_F(CardIconTest, TheDataTellWhoseCardItIs)
{
    const auto support = Card<SupportCardData>(1);
    support->supportCardTotalExp = 500;
    icon->SetLayout(Layout::Level);
    // The same card 1 shows different levels: 13 from the player's 1,200 points, 6 from the 500
    // that the support data carry themselves, and 1 as a card from a gacha. Id 0 is an empty slot
    // and clears the caption.
    const std::pair<Own<CardData>, const char*> cards[] = {{Card<CardListData>(1), "Lv.13"},
                                                           {support, "Lv.6"},
                                                           {Card<GachaCardData>(1), "Lv.1"},
                                                           {Card<CardData>(1), "Lv.13"},
                                                           {Card<GachaResultCardData>(1), "Lv.1"},
                                                           {Card<CardData>(2), "Lv.1"}, // Not his.
                                                           {Card<CardData>(0), ""}};
    for (const auto& [card, level] : cards) {
        icon->SetInfo(card);
        EXPECT_EQ(Text(*icon, "CaptionText"), level) << KindOf(*card);
    }
}

TEST_F(CardIconTest, OneCaption)
{
    icon->SetInfo(CharacterCardId{1});
    const std::pair<Layout, const char*> captions[] = {
        {Layout::StoryLevel, "Lv.7"}, {Layout::SpSkillLevel, "3"},     {Layout::AutoSkillLevel, "4"},
        {Layout::SumParam, "10,200"}, {Layout::CombinationLevel, "2"}, {Layout::Aura, "1,200"},
        {Layout::Charisma, "5,600"},  {Layout::Default, ""},           {Layout::LimitBreak, ""}};
    for (const auto& [layout, caption] : captions) {
        icon->SetLayout(layout);
        EXPECT_EQ(Text(*icon, "CaptionText"), caption) << static_cast<int>(layout);
    }
    // Relies on LimitBreak being the last layout in the table above.
    EXPECT_EQ(Seen(*icon, {"LimitBreakObj", "L4", "RevisionObj"}), "LimitBreakObj L4");
    // The card was given RevisionRank::Four, yet R3 is what shows and R4 stays hidden.
    icon->SetLayout(Layout::Revision);
    EXPECT_EQ(Seen(*icon, {"LimitBreakObj", "R3", "R4"}), "R3") << "as many as the card can reach";

    // Card 1 showed "2" in this layout, so an old caption would be noticed here.
    icon->SetLayout(Layout::CombinationLevel);
    icon->SetInfo(CharacterCardId{2});
    EXPECT_EQ(Text(*icon, "CaptionText"), "") << "it has no partner";
}

TEST_F(CardIconTest, MarksFollowTheData)
{
    const auto selector = Card<CardSelectorData>(1);
    selector->isSetting = true;
    const auto profile = Card<ProfileRecommendedCardData>(2);
    profile->isSelected = profile->isOrganized = profile->isProfileBackground = true;
    // Both flags stay on the icon for the whole table, but the data decide whether they have an
    // effect: Shade shows for EnhanceCardData, and the leader frame for SupportCardData and
    // TeamSelectLeaderCardData.
    icon->AddIconViewType(Flag::Shadow);
    icon->AddIconViewType(Flag::LeaderSupportFrame);
    // Plain data follow the marked ones, so a mark that isn't cleared would show up in a later
    // row.
    const std::pair<Own<CardData>, const char*> cards[] = {
        {selector, "HoldingFrame CardAttributeObj KirakiraParObj"},
        {profile, "SelectFrame EditFrame ProfileFrame CardAttributeObj"},
        {Card<EnhanceCardData>(2), "Shade CardAttributeObj"},
        {Card<SupportCardData>(2), "LeaderSupportFrameObj CardAttributeObj"},
        {Card<NotShowAttributeSupportCardData>(2), ""},
        {Card<TeamSelectLeaderCardData>(2), "LeaderSupportFrameObj CardAttributeObj"},
        {Card<CardData>(2), "CardAttributeObj"}, // Nothing stays of those before.
        {Card<CardData>(0), ""}};
    for (const auto& [card, marks] : cards) {
        icon->SetInfo(card);
        EXPECT_EQ(Marks(), marks) << KindOf(*card);
    }
}

TEST_F(CardIconTest, TheBonusOfAnEvent)
{
    icon->SetInfo(CharacterCardId{1});
    // EventId{} names no event, and a bonus from any of them counts. Event 3 gives none, and its
    // empty text must replace the "30%" from the call before.
    const auto bonus = [this](EventId event) {
        icon->SetShowEventIcon(true, event);
        return Text(*icon, "EventBonusRateText");
    };
    EXPECT_EQ(bonus(EventId{}), "30%") << "whichever gives one";
    EXPECT_EQ(bonus(EventId{2}), "30%");
    EXPECT_EQ(bonus(EventId{3}), "");
    icon->SetShowEventIcon(false, EventId{});
    EXPECT_EQ(Text(*icon, "EventBonusRateText"), "");
}

TEST_F(CardIconTest, LatePicturesNeverShowOnAnotherCard)
{
    icon->SetInfo(CharacterCardId{1});
    icon->SetLayout(Layout::Level);
    // SetInfo and SetLayout together ask just once for the picture.
    EXPECT_EQ(pictures->asked, 1) << "once for all that is set";
    const std::string standIn = Picture(*icon);
    icon->SetInfo(CharacterCardId{2});
    pictures->Arrive("card_icon_1");
    app.StepFrames(2);
    EXPECT_EQ(Picture(*icon), standIn);
    pictures->Arrive("card_icon_2");
    app.StepFrames(2);
    EXPECT_EQ(Picture(*icon), "card_icon_2");

    // The same with an empty slot: no picture follows that could cover up a wrong one.
    icon->SetInfo(CharacterCardId{3});
    icon->SetInfo(CharacterCardId{});
    pictures->Arrive("card_icon_3");
    app.StepFrames(2);
    EXPECT_EQ(Picture(*icon), standIn) << "an empty slot";
}

TEST_F(CardIconTest, APictureThatCouldntBeHadIsAskedForAgain)
{
    icon->SetInfo(CharacterCardId{1});
    pictures->Fail("card_icon_1");
    app.StepFrames(2);
    // The same card again. After a failure this has to send a new request, although the id hasn't
    // changed.
    icon->SetInfo(CharacterCardId{1});
    pictures->Arrive("card_icon_1");
    app.StepFrames(2);
    EXPECT_EQ(Picture(*icon), "card_icon_1");
    icon->SetInfo(CharacterCardId{1});
    // One request failed and one succeeded; the third SetInfo finds its picture and adds none.
    EXPECT_EQ(pictures->asked, 2) << "what is there needn't come again";
}

TEST_F(CardIconTest, TapsGiveBackTheVeryCard)
{
    const auto card = Card<CardListData>(1);
    icon->SetInfo(card);
    // No click handlers are set yet, so holding for 0.4 does what the icon does by default.
    GameUiTest::Press(CenterOf(icon));
    Wait(0.4);
    Release();
    EXPECT_EQ(seen, "CardDetailsScene ") << "what a long press opens by itself";

    const CardData* tapped = nullptr;
    const CardData* held = nullptr;
    icon->InitClick(engine::Lasting([&](CardData& data) { tapped = &data; }),
                    engine::Lasting([&](CardData& data) { held = &data; }));
    Tap("Icon");
    // Compares addresses: the handler gets the object that was passed to SetInfo, not a copy with
    // the same id.
    EXPECT_EQ(tapped, card.Get());
    EXPECT_EQ(held, nullptr);
    Hold("Icon", 0.4);
    EXPECT_EQ(held, card.Get());

    tapped = nullptr;
    // The handlers are still set, so after NotTap a press and release must leave tapped null.
    icon->NotTap();
    GameUiTest::Press(CenterOf(icon));
    Release();
    EXPECT_EQ(tapped, nullptr);
}

TEST_F(CardIconTest, WhatIsLeftOverInTheWaitingRoom)
{
    GiveCard(2, {.DuplicatedCardCount = 5, .LimitBreakCount = LimitBreakCount::One});
    auto* row = MakeIcon<WaittingRoomContent>("waittingRoomContent");
    const auto card = Card<WaitingCardData>(2);
    row->SetInfo(card);
    int taps = 0;
    // The handler decides through isCheck whether the tick is set: on the first tap it becomes
    // true, on any later one false.
    row->Init({engine::Lasting([&](const Own<CardData>&) {
        ++taps;
        card->isCheck = taps == 1; // The second one is refused.
    })});
    row->ShowData();
    row->ChangeLimitProtect(false);
    EXPECT_EQ(Text(*row, "DuplicatedCardCountText"), "×5");
    // With the protection on, three of the five are held back: 5 - 3 = 2.
    row->ChangeLimitProtect(true);
    EXPECT_EQ(Text(*row, "DuplicatedCardCountText"), "×2") << "three are still of use";

    const auto& tick = Get<SimpleToggle>("ExchangeToggle");
    Tap("ExchangeToggle");
    EXPECT_TRUE(tick.IsOn());
    Wait(0.5);
    Tap("ExchangeToggle");
    Wait(0.5);
    // The second tap was refused, so the tick is off. The tap on the card itself below goes to the
    // same handler and makes the third.
    EXPECT_FALSE(tick.IsOn());
    Tap("Icon/CardIcon");
    EXPECT_EQ(taps, 3);
}

TEST_F(CardIconTest, AutoSkillsWearTheirColourAndTheirPieces)
{
    auto* label = Make<TeamSelectAutoSkillLabel>(screen, "autoSkillLabel");
    label->Set(AutoSkillCategoryCode::Replace);
    const auto* base = label->GetNode().FindDeep("Base")->Get<GradientImageBase>();
    EXPECT_EQ(base->gradientType, GradientType::AutoSkill_replace);
    label->SetDefault();
    EXPECT_EQ(base->gradientType, GradientType::AutoSkill_noskill);
    EXPECT_EQ(TeamSelectAutoSkillLabel::GetGradientColor(AutoSkillCategoryCode{12}),
              GradientType::AutoSkill_boost);

    auto* cost = Make<AutoSkillCostPieceIcon>(screen, "autoSkillCost");
    cost->Set(CardAttributeCode::Star);
    // Both pictures arrive before the icon is set to All, so the two pieces have to show at once,
    // with no further frames.
    pictures->Arrive("piece_5");
    pictures->Arrive("piece_6");
    app.StepFrames(2);
    cost->Set(CardAttributeCode::All);
    EXPECT_EQ(cost->GetNode().FindDeep("First")->Get<engine::Image>()->GetSprite()->name, "piece_5");
    EXPECT_EQ(cost->GetNode().FindDeep("Second")->Get<engine::Image>()->GetSprite()->name, "piece_6");
}
