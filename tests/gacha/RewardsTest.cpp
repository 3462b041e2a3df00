/*
 * Opens the reward window with ready-made rewards and checks, by pictures and by which nodes are
 * visible, how it presents them. Each test starts at the gallery, logs in and sends a pack to the
 * SceneLoaderManager through Show, then waits for the OK button and goes on from there. Where
 * several windows follow one another, each must be gone before the next is opened. What the user
 * already owns is put into the user tables before the window that depends on it.
 */
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Player.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct RewardsTest : GameTest
{
    // Returns without waiting for the scene, so the caller has to wait for its button. The list is
    // taken by value and moved into the pack, which leaves a caller's own list as it was.
    void Show(std::vector<Own<Item::ReceiveData>> rewards,
              Item::ItemReceiveWindowTextType type = Item::ItemReceiveWindowTextType::PresentBox)
    {
        Item::ItemReceiveSceneDataPack pack;
        pack.ReceiveDataList = std::move(rewards);
        pack.ItemReceiveWindowTextType = type;
        Service<SceneLoaderManager>().OpenItemReceiveScene(std::move(pack));
    }
};

TEST_F(RewardsTest, RewardsOfEveryKindHaveTheirWindow)
{
    Start("UiGallery");
    LogIn();
    const Item::DetailTypes all{RewardTypeCode::Item, RewardTypeCode::Honor, RewardTypeCode::Pin,
                                RewardTypeCode::HomeBackground, RewardTypeCode::CostumeModel};
    const std::vector<std::pair<const char*, Own<Item::ReceiveData>>> rewards{
        {"Item", engine::New<Item::ReceiveItemData>(ItemId::MediumStaminaRecoveryItem, 3, all)},
        {"Card", engine::New<Item::ReceiveCardData>(CharacterCardId{70}, 1, all)},
        {"Costume", engine::New<Item::ReceiveCostumeModelData>(CostumeModelId{101}, all)},
        {"SmallCostume", engine::New<Item::ReceiveCostumeMiniData>(CostumeMiniId{101}, all)},
        {"Honor",
         engine::New<Item::ReceiveHonorData>(HonorId{101}, false, all, Item::ReceiveHonorData::Owned{})},
        {"Pin", engine::New<Item::ReceivePinData>(PinId{101}, false, 1, all, Item::ReceivePinData::Owned{})},
        {"Background", engine::New<Item::ReceiveBackgroundData>(BackgroundId{1}, all)},
        {"Music", engine::New<Item::ReceiveMusicData>(MusicId{1}, all)}};
    std::vector<Own<Item::ReceiveData>> together;
    // Each reward is first shown alone, which gives the window with SingleOk, and is kept for the
    // joint window at the end, which has MultiOk.
    for (const auto& [name, reward] : rewards) {
        Show({reward}, Item::ItemReceiveWindowTextType::Shop);
        WaitFor("SingleOk");
        Wait(1);
        Screenshot(name);
        Tap("SingleOk");
        WaitUntilGone("ItemReceiveScene");
        together.push_back(reward);
    }
    Show(together, Item::ItemReceiveWindowTextType::Mission);
    WaitFor("MultiOk");
    Wait(1);
    Screenshot("All");
    Tap("MultiOk");
    WaitUntilGone("ItemReceiveScene");
}

TEST_F(RewardsTest, HonorsAndPinsAreRiddlesUntilTheyAreWon)
{
    Start("UiGallery");
    LogIn();
    const auto honor = engine::New<Item::ReceiveHonorData>(HonorId{101}, false, Item::DetailTypes(),
                                                           Item::ReceiveHonorData::Owned{});
    const auto pin = engine::New<Item::ReceivePinData>(PinId{101}, false, 1, Item::DetailTypes(),
                                                       Item::ReceivePinData::Owned{});
    const auto look = [&](std::vector<Own<Item::ReceiveData>> rewards, Item::ItemReceiveWindowTextType type,
                          const std::string& name) {
        // The count must be read before the next line moves the list away. One reward gives
        // SingleOk, two give MultiOk.
        const std::string ok = rewards.size() == 1 ? "SingleOk" : "MultiOk";
        Show(std::move(rewards), type);
        WaitFor(ok);
        Wait(1);
        Screenshot(name);
        // Asked before the tap, since the tap closes the window and its nodes with it.
        const bool isRiddle = IsVisible("Question");
        Tap(ok);
        WaitUntilGone("ItemReceiveScene");
        return isRiddle;
    };
    using enum Item::ItemReceiveWindowTextType;
    EXPECT_TRUE(look({honor, pin}, MissionRewardConfirm, "ToWin"));
    EXPECT_TRUE(look({honor}, MissionRewardConfirm, "HonorToWin"));
    EXPECT_TRUE(look({pin}, MissionRewardConfirm, "PinToWin"));
    // The same two rewards as in the first case; only the type of the window decides that they are
    // shown openly.
    EXPECT_FALSE(look({honor, pin}, Exchange, "ToBuy"));
    // Has to follow the cases above, which expect the honor still to be a riddle.
    Service<IUserData>().UserHonorTable->UpdateInfos(HonorInfo{.HonorId = HonorId{101}});
    EXPECT_FALSE(look({honor}, Mission, "Won"));
}

TEST_F(RewardsTest, NewCardsComeBeforeTheirWindow)
{
    Start("UiGallery");
    LogIn();
    const CharacterCardId card{72};
    Service<IUserData>().UserCharacterCardTable->UpdateInfos(CharacterCardInfo{.CharacterCardId = card});
    Show({engine::New<Item::ReceiveCardData>(card, 1, Item::DetailTypes())});
    WaitFor("CharacterCardName");
    Wait(1);
    Screenshot("NewCard");
    // The new card has the screen to itself until its curtain is tapped; only then comes the
    // window with the button.
    EXPECT_FALSE(IsVisible("SingleOk"));
    Tap("Curtain");
    WaitFor("SingleOk");
    Wait(1);
    Tap("SingleOk");
    WaitUntilGone("ItemReceiveScene");
}

TEST_F(RewardsTest, ANewCardOfTheGachaIsNewInSeveralCopiesToo)
{
    Start("UiGallery");
    LogIn();
    const CharacterCardId card{70};
    // One duplicate among the two copies of the reward leaves one copy that is the first, so the
    // card still counts as new.
    Service<IUserData>().UserCharacterCardTable->UpdateInfos(
        CharacterCardInfo{.CharacterCardId = card, .DuplicatedCardCount = 1});
    Show({engine::New<Item::ReceiveCardData>(card, 2, Item::DetailTypes())});
    WaitForScene("GachaAnimationScene", 30);
    Wait(1.5); // What comes earlier is a hasty finger's.
    Tap("Touch");
    Wait(0.5);
    Tap("SkipButton");
    // Taps on, once a second, until the card appears. After 30 rounds it gives up, so that a card
    // that never comes fails the check below instead of hanging the test.
    for (int i = 0; i < 30 && !IsVisible("NewCard"); ++i) {
        Wait(1);
        Tap("Touch");
    }
    Wait(1);
    Screenshot("TwoCopies");
    EXPECT_TRUE(IsVisible("NewCard/NewMark"));
}

} // namespace
