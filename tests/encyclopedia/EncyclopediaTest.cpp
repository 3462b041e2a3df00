/*
 * Plays through the staff data screens of the running client as a user would: it taps and drags
 * objects by name, waits for scenes and looks at texts, visible objects and saved values. Tests
 * begin with Enter, which logs in and opens the first screen for a chosen character. Data a test
 * needs is then sent with a cheat call or written into the client's tables, before the screen that
 * shows it is opened. Screenshots are taken along the way, and going back runs through the history
 * or a back button.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Stories.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Player.h"
#include "tests/harness/MasterRows.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

class EncyclopediaTest : public GameTest
{
protected:
    using GameTest::GameTest;
    void Enter(CharacterId id = CharacterId{21})
    {
        Start("TitleScene");
        WaitForScene("TitleScene");
        LogIn();
        Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::SecondTutorialEnd);
        // The screen takes its character from this saved value, so it must be written before the
        // scene opens. Tests read the same key later to see whom the cast has turned to.
        Util::SaveInt("staff_data_home_character", static_cast<int>(id));
        Service<SceneLoaderManager>().OpenStaffDataScene();
        WaitForScene("StaffDataScene", 60);
        Wait(1.2);
    }
    // Gives the client's own record, so a test can read what an answer changed, or set a field
    // without asking the server.
    auto Person(CharacterId id) { return Service<IUserData>().UserCharacterTable->FindById(id); }
};

} // namespace

TEST_F(EncyclopediaTest, TheCastRunsBy)
{
    Enter();
    Screenshot("cast");
    EXPECT_TRUE(IsVisible("SelectedObj/TwoLines"));
    Drag("Cast", {0, 130});
    Wait(0.2);
    Screenshot("running");
    Wait(1.5);
    Screenshot("next");
    EXPECT_NE(Util::LoadInt("staff_data_home_character"), 21);
}

TEST_F(EncyclopediaTest, WhoeverHasNoStoryYetIsShownToo)
{
    Enter();
    // With the table emptied nobody has a story section, so whoever the drag brings up is a
    // character without one.
    Fill(Service<ITable>().MstCharacterStorySectionTable, std::vector<MstCharacterStorySection>());
    Drag("Cast", {0, 130});
    Wait(1.5);
    EXPECT_NE(Util::LoadInt("staff_data_home_character"), 21);
}

TEST_F(EncyclopediaTest, AProfileTurnsTheCastBelow)
{
    Enter();
    Tap("PorfileBtn");
    WaitForScene("StaffDataProfileScene");
    Wait(2.5);
    Screenshot("profile");
    EXPECT_EQ(TextOf("CharacterNameJpn"), "フジ");
    Tap("RightButton");
    Wait(0.5);
    Screenshot("coming");
    Wait(2);
    Screenshot("next");
    EXPECT_EQ(TextOf("CharacterNameJpn"), "アカネ") << "the cast is a ring";
    Tap("StaffDataProfileScene/BackButton");
    Wait(1.5);
    // One step to the right of 21 leads to 1, and the choice made on the profile is the saved one
    // after going back.
    EXPECT_EQ(Util::LoadInt("staff_data_home_character"), 1);
}

TEST_F(EncyclopediaTest, VoicesOpenWithNice)
{
    Enter();
    // One short of the 150 that the text of the locked voice asks for below.
    Person(CharacterId{21})->NiceCount = 149;
    Tap("VoiceBtn");
    WaitForScene("StaffDataVoiceScene");
    Wait(1.5);
    Screenshot("voices");
    Tap("CharacterVoiceList/ContentBasePrefab[0]");
    Wait(0.7);
    Screenshot("speaking");
    EXPECT_TRUE(IsVisible("CharacterVoiceList/PauseIcon"));
    // The same entry starts the voice and stops it again, which the pause icon shows.
    Tap("CharacterVoiceList/ContentBasePrefab[0]");
    Wait(0.7);
    EXPECT_FALSE(IsVisible("CharacterVoiceList/PauseIcon"));
    Drag("CharacterVoiceList", {0, 300});
    Wait(0.5);
    Tap("CharacterVoiceList/LockButton");
    Wait(0.5);
    Screenshot("locked");
    EXPECT_EQ(TextOf("ConditionText"), "フジのナイス150で聞けます");
    Tap("CancelBtn");
    Wait(0.5);
    Tap("CardToggle");
    Wait(1);
    Screenshot("cards");
    Tap("ChooseButton");
    WaitForScene("StaffDataGalleryScene");
    Wait(1.5);
    Screenshot("choice");
    Tap("Icons/CardContent");
    Wait(2);
    Screenshot("card");
    EXPECT_TRUE(IsVisible("CardVoiceList/MovieIcon"));
}

TEST_F(EncyclopediaTest, SideTripsLeadBackToTheCard)
{
    Enter();
    Tap("VoiceBtn");
    WaitForScene("StaffDataVoiceScene");
    Wait(1);
    Tap("CardToggle");
    Wait(0.5);
    Tap("ChooseButton");
    WaitForScene("StaffDataGalleryScene");
    Wait(1);
    // Leaves the gallery in the middle of a choice. After the return, a tap on a card must still
    // choose it for the voices and not merely open it.
    Service<SceneLoaderManager>().OpenCardEnhanceScene(
        Service<IUserData>().UserCharacterCardTable->GetAllData()[0]->CharacterCardId, {}, false);
    WaitForScene("CardEnhanceScene");
    Wait(1);
    // The return is started and not waited for; WaitForScene is what holds the test until the
    // scene is there.
    HistoryManager::ReturnScene().Forget();
    WaitForScene("StaffDataGalleryScene");
    Wait(1);
    Tap("Icons/CardContent");
    Wait(2);
    // The second trip starts at a locked voice, whose dialog leads to the enhancing screen. Coming
    // back from there must show the chosen card's voices again, not those of the character.
    Tap("CardVoiceList/LockButton");
    Wait(0.7);
    Tap("OkBtn");
    WaitForScene("CardEnhanceScene");
    Wait(1);
    HistoryManager::ReturnScene().Forget();
    WaitForScene("StaffDataVoiceScene");
    Wait(2);
    Screenshot("enhanced");
    EXPECT_TRUE(IsVisible("CardVoiceList/MovieIcon"));
    Tap(WithText("ガチャの登場シーン"));
    WaitForScene("GachaAnimationScene");
    Wait(3);
    Screenshot("drawn");
    HistoryManager::ReturnScene().Forget();
    WaitForScene("StaffDataVoiceScene");
    Wait(2);
    Screenshot("back");
    EXPECT_TRUE(IsVisible("CardVoiceList/MovieIcon"));
    Tap("StaffDataVoiceScene/BackButton");
    WaitForScene("StaffDataScene");
}

TEST_F(EncyclopediaTest, TheGalleryShowsPicturesAndIcons)
{
    Enter();
    Tap("GalleryBtn");
    WaitForScene("StaffDataGalleryScene");
    Wait(1.5);
    Screenshot("icons");
    Tap("TypeBtn");
    Wait(1);
    Screenshot("pictures");
    EXPECT_FALSE(PlaceOf("Pictures/CardThumbnail")) << "the player doesn't have that card";
    Tap("Pictures/CardThumbnail[2]");
    WaitForScene("StaffDataGalleryImageScene");
    Wait(1.5);
    Screenshot("picture");
    LookElsewhere();
    EXPECT_TRUE(IsVisible("Pictures/CardThumbnail"));
}

TEST_F(EncyclopediaTest, CostumesAreTriedOn)
{
    Enter();
    Tap("CostumeBtn");
    WaitForScene("StaffDataCostumeScene");
    Wait(1.5);
    Screenshot("costumes");
    Tap("Costumes/MaskButton");
    Wait(0.7);
    Screenshot("locked");
    Tap("CancelBtn");
    Wait(0.7);
    Tap("SidewaysBtn");
    WaitForScene("PuppetSidewaysScene");
    Wait(1.5);
    Screenshot("sideways");
    // Hiding takes the back button away as well, so ShowButton has to be tapped before the test
    // can leave.
    Tap("HideButton");
    Wait(0.3);
    EXPECT_FALSE(IsVisible("PuppetSidewaysScene/BackButton"));
    Tap("ShowButton");
    Wait(0.3);
    Tap("PuppetSidewaysScene/BackButton");
    Wait(1.5);
    Tap("ChangeTypeBtn");
    Wait(1.5);
    Screenshot("mini");
}

TEST_F(EncyclopediaTest, NiceBringsBonuses)
{
    Enter();
    // Sent before the bonus screen is opened, so that a reward is waiting there to be received.
    Send(engine::New<CheatNiceCountAPI>(
        CheatNiceCountInParam{.CharacterIds = {CharacterId{21}}, .NiceCount = 60}));
    Tap("BonusBtn");
    WaitForScene("StaffDataNiceBonusScene");
    Wait(1);
    Screenshot("bonuses");
    Drag("Bonuses", {0, 420});
    Wait(2);
    Screenshot("rewards");
    Tap(WithText("受け取る"));
    WaitForScene("ItemReceiveScene");
    Wait(1);
    Screenshot("received");
    // The receipt has reached the client's own table, and one tap took exactly one bonus.
    EXPECT_EQ(Person(CharacterId{21})->ReceivedNiceBonusSequenceNos.size(), 1U);
}

TEST_F(EncyclopediaTest, NiceLeadsToStagesAndStories)
{
    Enter();
    Send(engine::New<CheatNiceCountAPI>(
        CheatNiceCountInParam{.CharacterIds = {CharacterId{21}}, .NiceCount = 5'000}));
    // Each round starts at the bonus button of the first screen, so it has to end there too. The
    // two labels are looked up as text, since they stand on entries of a list.
    for (const auto& [button, scene] :
         {std::pair{"ステージへ", "PuzzleMapStageScene"}, {"読む", "CharacterStorySelectScene"}}) {
        Tap("BonusBtn");
        WaitForScene("StaffDataNiceBonusScene");
        Wait(1);
        Tap(WithText(button));
        WaitForScene(scene, 60);
        Wait(1);
        HistoryManager::ReturnScene().Forget();
        WaitForScene("StaffDataScene", 60);
        Wait(1);
    }
}

TEST_F(EncyclopediaTest, ManyCardsAndCostumes)
{
    Enter();
    // Gives the player every card and every costume first, so that the lists opened below are
    // filled.
    Send(engine::New<CheatCharacterCardAPI>(
        CheatCharacterCardInParam{.CardGiveCount = 1, .IsAllCardComplete = true}));
    Send(engine::New<CheatCostumeModelAPI>(CheatCostumeModelInParam{.IsAllCostumeModelComplete = true}));
    Tap("CostumeBtn");
    WaitForScene("StaffDataCostumeScene");
    Wait(1.5);
    Screenshot("costumes");
    Tap("Costumes/CostumeContent[1]");
    Wait(1);
    Screenshot("talks");
    Tap("ChangeTypeBtn");
    Wait(1.5);
    Screenshot("mini");
    Tap("StaffDataCostumeScene/BackButton");
    Wait(1);
    Tap("GalleryBtn");
    WaitForScene("StaffDataGalleryScene");
    Wait(1.5);
    Screenshot("gallery");
}

TEST_F(EncyclopediaTest, WhoeverLeavesAtOnceBreaksNothing)
{
    Enter();
    Send(engine::New<CheatCostumeModelAPI>(CheatCostumeModelInParam{.IsAllCostumeModelComplete = true}));
    for (const char* door : {"PorfileBtn", "VoiceBtn", "CostumeBtn", "GalleryBtn"}) {
        // Together with the 0.05 below, the screen is left 0.05, 0.15 and 0.45 seconds after the
        // tap, when it may still be loading or moving in. With four doors that makes twelve hasty
        // returns, each given a second to settle.
        for (const double seconds : {0.0, 0.1, 0.4}) {
            Tap(door);
            Wait(0.05 + seconds);
            HistoryManager::ReturnScene(false, true).Forget();
            Wait(1);
        }
    }
    Tap("CostumeBtn");
    WaitForScene("StaffDataCostumeScene");
    Wait(1);
    Tap("Costumes/CostumeContent[1]");
    // No wait after the costume was tapped: the scene goes while the change is still under way,
    // and the cast must be there afterwards.
    Tap("StaffDataCostumeScene/BackButton");
    Wait(2);
    Screenshot("back");
    EXPECT_TRUE(IsVisible("Cast"));
}

namespace {

class OtherShapesTest : public EncyclopediaTest
{
protected:
    using EncyclopediaTest::EncyclopediaTest;
    // Visits five screens and returns to the first one after each, as the next door is found only
    // there. Nothing is compared but the arrival in each scene; the pictures, named after their
    // scenes, are for looking at.
    void LookAround()
    {
        Enter();
        Screenshot("StaffDataScene");
        for (const auto& [door, scene] : {std::pair{"PorfileBtn", "StaffDataProfileScene"},
                                          {"VoiceBtn", "StaffDataVoiceScene"},
                                          {"CostumeBtn", "StaffDataCostumeScene"},
                                          {"GalleryBtn", "StaffDataGalleryScene"},
                                          {"BonusBtn", "StaffDataNiceBonusScene"}}) {
            Tap(door);
            WaitForScene(scene);
            Wait(2.5);
            Screenshot(scene);
            HistoryManager::ReturnScene(false, true).Forget();
            Wait(1.2);
        }
    }
};
class OnTabletTest : public OtherShapesTest
{
protected:
    // 4 to 3, narrower than the long phone at the same height, so a layout has to cope with little
    // room at the sides.
    OnTabletTest() : OtherShapesTest({}, {.width = 1200, .height = 900}) {}
};
class OnLongPhoneTest : public OtherShapesTest
{
protected:
    // 7 to 3, where a background made for narrower screens would leave gaps at the sides.
    OnLongPhoneTest() : OtherShapesTest({}, {.width = 2100, .height = 900}) {}
};

} // namespace

TEST_F(OnTabletTest, TheCastFillsTheScreen)
{
    LookAround();
}

TEST_F(OnLongPhoneTest, TheCastFillsTheScreen)
{
    LookAround();
}
