#include "client/frame/SceneLoaderManager.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "schema/messages/Cards.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct RewardsTest : GameTest
{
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

TEST_F(RewardsTest, NewCardsComeBeforeTheirWindow)
{
    Start("UiGallery");
    LogIn();
    const CharacterCardId card{72};
    Service<IUserData>().UserCharacterCardTable->UpdateInfos(CharacterCardInfo{.CharacterCardId = card});
    Show({engine::New<Item::ReceiveCardData>(card, 1, Item::DetailTypes())});
    WaitFor("CardNameText");
    Wait(1);
    Screenshot("NewCard");
    EXPECT_FALSE(IsVisible("SingleOk"));
    Tap("Curtain");
    WaitFor("SingleOk");
    Wait(1);
    Tap("SingleOk");
    WaitUntilGone("ItemReceiveScene");
}

} // namespace
