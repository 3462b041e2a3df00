/*
 * Takes an item icon through its counts, frames, shadow and touches, and a character icon through
 * a missing picture. Each item test starts with one icon from the fixture, gives it new data with
 * SetInfo and reads the parts back by name. What a touch opens shows in the balloon stub for a
 * held press and in the record of scenes for a tap.
 */
#include "client/frame/packs/Items.h"
#include "client/ui/icons/ItemContent.h"
#include "tests/icons/IconsFixture.h"

using namespace k7n;
using engine::New;

namespace {

struct ItemIconTest : IconsTest
{
    // Built after the base constructor has run, which opens the screen it is placed on.
    ItemContent* icon = MakeIcon<ItemContent>("itemContent");

    void GiveItems(ItemId id, std::uint32_t count)
    {
        services->Resolve<IUserData>().UserItemTable->UpdateInfos(ItemInfo{.ItemId = id, .ItemCount = count});
    }
    std::string Count() const { return Text(*icon, "CountText"); }
    // All visible frames are joined, so "R" also proves that the other three are hidden.
    std::string Frame() const { return Seen(*icon, {"R", "SR", "SSR", "Set"}); }
};

} // namespace

TEST_F(ItemIconTest, HowManyThereAre)
{
    icon->SetInfo(ItemId{1});
    EXPECT_EQ(Count(), "0") << "he never had one";
    // Seven digits are the limit: 9,999,999 is written out, and one more gets a plus sign.
    for (const auto& [count, text] : {std::pair{9'999'999U, "9,999,999"}, {10'000'000U, "9,999,999+"}}) {
        GiveItems(ItemId{1}, count);
        icon->SetInfo(ItemId{1});
        EXPECT_EQ(Count(), text);
    }
    Wait(0.1);
    const engine::Node& ground = *icon->GetNode().Find("CountObj");
    // With the longest text showing, the scaled ground may be less than a fifth wider than the
    // icon: under 120 for an icon of 100.
    EXPECT_LT(ground.Size().x * ground.Scale().x, icon->GetNode().Size().x * 1.2F) << "the next icon is near";
    // The given number wins over the 10,000,000 in the user's table.
    icon->SetPossession(12);
    EXPECT_EQ(Count(), "12");
    const auto reward = New<RewardItemData>(ItemId{1});
    reward->rewardCount = 3;
    icon->SetInfo(reward);
    EXPECT_EQ(Count(), "×3");
}

TEST_F(ItemIconTest, FramesShadowsAndBorders)
{
    const auto set = New<SetItemData>(ItemId{1});
    set->setItemCount = 3;
    // Rarity picks the frame for items 1 and 2. Item 3 is UR and takes the Set frame, as does a
    // set of item 1 although that item is R.
    const std::pair<Own<ItemData>, const char*> items[] = {{New<ItemData>(ItemId{1}), "R"},
                                                           {New<ItemData>(ItemId{2}), "SSR"},
                                                           {New<ItemData>(ItemId{3}), "Set"},
                                                           {set, "Set"}};
    for (const auto& [item, frame] : items) {
        icon->SetInfo(item);
        EXPECT_EQ(Frame(), frame);
    }

    GiveItems(ItemId{1}, 2);
    const auto used = New<CardEnhanceUsedItemData>(ItemId{1});
    used->costCount = 3;
    icon->SetInfo(used);
    EXPECT_EQ(Seen(*icon, {"ShadowObj"}), "");
    // Two are owned and three needed, yet the shadow waits for this switch. It stays on below,
    // where a cost of two is covered and the shadow goes.
    icon->SetShadow(true);
    EXPECT_EQ(Seen(*icon, {"ShadowObj"}), "ShadowObj") << "too few";
    used->costCount = 2;
    icon->SetInfo(used);
    EXPECT_EQ(Seen(*icon, {"ShadowObj"}), "");
    const auto listed = New<ItemListData>(ItemId{1});
    listed->isSelected = true;
    icon->SetInfo(listed);
    EXPECT_EQ(Seen(*icon, {"SelectBorder", "LimitedTimeWarningObj"}), "SelectBorder");
}

TEST_F(ItemIconTest, DetailsOnATapOrWhileItIsHeld)
{
    GiveItems(ItemId{2}, 5);
    icon->SetInfo(ItemId{2});
    icon->InitItemDetailType(ItemDetailType::C_Dash);
    icon->InitItemDetailType(ItemDetailType::C | ItemDetailType::C_Dash); // Refused: it stays as it was.
    GameUiTest::Press(CenterOf(icon));
    // Holding for 0.4 seconds opens the balloon, and letting go closes it, which empties the
    // title.
    Wait(0.4);
    EXPECT_EQ(balloon->data.Title, "item 2");
    ASSERT_TRUE(std::holds_alternative<OverScenePopUpData::ItemDetailC_Dash>(balloon->data.Extra));
    EXPECT_EQ(std::get<OverScenePopUpData::ItemDetailC_Dash>(balloon->data.Extra).Posession, 5U);
    Release();
    EXPECT_EQ(balloon->data.Title, "");
    // With this detail type a short tap opens no scene.
    Tap("Icon");
    EXPECT_EQ(seen, "");

    // This pair, unlike the one refused above, is accepted, and now a tap opens the details scene.
    icon->InitItemDetailType(ItemDetailType::B | ItemDetailType::CardEnhance);
    Tap("Icon");
    EXPECT_EQ(seen, "ItemDetailsScene ");

    ItemId tapped{};
    icon->InitClick(engine::Lasting([&](ItemData& item) { tapped = item.itemId; }));
    Tap("Icon");
    EXPECT_EQ(tapped, ItemId{2});
    EXPECT_EQ(seen, "ItemDetailsScene ") << "the screen's own action takes its place";
}

TEST_F(ItemIconTest, AMissingCharacterShowsTheStandIn)
{
    auto& master = services->Resolve<ITable>();
    Fill<MstCharacter>(master.MstCharacterTable, {{.CharacterId = CharacterId{4}, .IconFileName = "icon_4"}});
    auto* character = MakeIcon<CharaIconContent>("charaIcon");
    character->SetInfo(CharacterId{4}, CharaIconType::ModelChara);
    const std::string standIn = Picture(*character);
    pictures->Arrive("icon_4");
    app.StepFrames(2);
    EXPECT_EQ(Picture(*character), "icon_4");
    character->SetInfo(CharacterId{5}, CharaIconType::ModelChara);
    EXPECT_EQ(Picture(*character), standIn);
}
