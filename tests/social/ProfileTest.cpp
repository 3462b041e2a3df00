/*
 * Drives the profile screens through taps, drags and typing, and compares the outcome with the
 * user data and with the requests that the sandbox counted. The helpers follow a player's way:
 * Enter opens the profile, Edit the editor on top of it, and Save goes back, so they are called in
 * that order. Scenes need time to load and settle, hence the waits between the steps. Several
 * tests refuse a request or have scenes loaded again midway, to show that unsaved edits survive.
 * PinPlaces is tested by itself, without the app.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/packs/Home.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextScroll.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "engine/draw/Canvas.h"
#include "engine/io/Files.h"
#include "engine/ui/Pointer.h"
#include "game/profile/PinPlaces.h"
#include "tests/social/SocialFixture.h"

using namespace k7n;

namespace {

class ProfileTest : public SocialTest
{
protected:
    void Enter()
    {
        Openings().OpenUserProfileScene();
        WaitForScene("ProfileScene", 20);
        Wait(2);
    }
    void Edit(const char* tab = nullptr)
    {
        Tap("EditButton");
        WaitForScene("ProfileEditScene", 20);
        Wait(1);
        if (tab)
            Tap(tab);
        Wait(0.5);
    }
    /// The way back is what saves.
    void Save()
    {
        Tap("ProfileEditScene/ReturnButton");
        WaitForScene("ProfileScene", 20);
        Wait(0.5);
    }
    /// Holds a pin until it can be carried.
    void Carry(const std::string& from, const std::string& to)
    {
        const auto at = [this](const std::string& name) {
            return engine::LocalToScreen(*Find("ProfileEditScene/" + name), {});
        };
        auto& input = engine::Input::Get();
        const engine::Vec2 target = at(to);
        engine::Vec2 finger = at(from);
        input.PointerDown(0, finger);
        Wait(0.5);
        // The step is a twentieth of the way, fixed at the start. Only x ends the loop, so the
        // target has to lie to the right: with one to the left the finger would go up where it
        // went down.
        for (const engine::Vec2 step = (target - finger) / 20; finger.x < target.x; finger = finger + step) {
            input.PointerMove(0, finger);
            Wait(0.02);
        }
        Screenshot("Carried");
        input.PointerUp(0, finger);
        Wait(0.5);
    }
};

} // namespace

TEST(PinPlaces, EachCopyLiesInOnePlace)
{
    using Profile::PinCopy;
    const PinId a{1};
    const PinId b{2};
    const PinId none{};
    Profile::PinPlaces places({a, a, b, a});
    // Copies are numbered from 0 in the order of their places, and the b in between doesn't count.
    EXPECT_EQ(places.At(3), (PinCopy{a, 2})) << "the third copy of it";

    places.Select(0);
    places.TapCopy({b, 0});
    EXPECT_EQ(places.Ids(), (Profile::PinIds{b, a, a, a})) << "the two change places";
    places.TapCopy({b, 0});
    EXPECT_EQ(places.Ids(), (Profile::PinIds{none, a, a, a})) << "taken out again";
    // The number stays with its copy: after the exchange above, the a's in places 1, 2 and 3 are
    // copies 1, 0 and 2. So copy 1 leaves place 1; counting anew by place would have emptied place
    // 2.
    places.TapCopy({a, 1});
    EXPECT_EQ(places.Ids(), (Profile::PinIds{a, none, a, a})) << "moved, which leaves its place empty";

    // Place 0 was chosen until now, so the first tap only moves the choice, and the second takes
    // the pin out.
    places.TapPlace(2);
    EXPECT_EQ(places.Ids(), (Profile::PinIds{a, none, a, a})) << "only chosen";
    places.TapPlace(2);
    EXPECT_EQ(places.Ids(), (Profile::PinIds{a, none, none, a}));

    // The copy goes to the chosen place 2, which gives a, none, b, a. Move then puts it in at 0
    // and pushes the two before it along; a mere exchange would have given b, none, a, a.
    places.TapCopy({b, 0});
    places.Move(2, 0);
    EXPECT_EQ(places.Ids(), (Profile::PinIds{b, a, none, a}));
    EXPECT_EQ(places.Selected(), 0) << "the choice goes with the pin";
}

TEST_F(ProfileTest, IsSavedOnceOnTheWayBack)
{
    Send<ProfileEditAPI>({.PinSettings = PinSettings{PinId{1}, PinId{2}, PinId{3}},
                          .ProfileBgmSettings = ProfileBgmSettings{MusicId{9}}});
    Enter();
    Screenshot("Own");
    // Drops what the setup sent, so that the editor's requests alone are counted.
    sandbox.ForgetRequests();
    Edit();
    Screenshot("Profile");
    Save();
    EXPECT_EQ(sandbox.CountRequests("api/ProfileEdit"), 0) << "nothing has changed";

    Edit();
    Tap("NameField");
    Press("Ctrl+A");
    Type("夜ふかし");
    Tap("PinTab");
    Wait(0.5);
    Screenshot("Pins");
    Carry("P1", "P3");
    Tap("HonorTab");
    Wait(0.5);
    Screenshot("Honors");
    Tap(WithText("所持のみ"));
    EXPECT_TRUE(IsVisible("HonorSort/Filtered"));
    Tap("HonorPage/ContentBasePrefab[1]");
    WaitForScene("ItemReceiveScene", 20);
    Wait(1);
    Tap("ItemReceiveScene/SingleOk");
    WaitForScene("ProfileEditScene", 20);
    Wait(0.5);
    Tap("PublicTab");
    Tap("Birthday/Switch");
    Screenshot("Public");
    Tap("BgmTab");
    Wait(1);
    Screenshot("Music");
    Tap(WithText("はじまりの拍手 / オールキャスト"));
    // The first way back is refused: the message has to be closed, the editor stays open, and the
    // user data keeps the old name.
    sandbox.Fail("api/ProfileEdit", {.status = ErrorStatusCode::LoopMax});
    Tap("ProfileEditScene/ReturnButton");
    Wait(1);
    Tap(WithText("閉じる"));
    Wait(1);
    EXPECT_EQ(Profile().UserName, "みらい");

    // The refused request is dropped from the count, so the 1 below stands for the second try,
    // which carries all the changes at once.
    sandbox.ForgetRequests();
    Save(); // What was changed is still there.
    Screenshot("Saved");
    EXPECT_EQ(sandbox.CountRequests("api/ProfileEdit"), 1);
    const ProfileInfo& profile = Profile();
    EXPECT_EQ(profile.UserName, "夜ふかし");
    EXPECT_EQ(profile.HonorId, HonorId{2});
    EXPECT_EQ(profile.MusicId, MusicId{10});
    EXPECT_EQ(profile.PinSettings->PinId3, PinId{1});
    EXPECT_EQ(profile.PrivateSettingCodes, engine::List{ProfilePublicSettingCode::BirthDay});
    EXPECT_EQ(TextOf("UserNameText"), "夜ふかし");
    EXPECT_FALSE(IsVisible("BirthdayText"));
}

TEST_F(ProfileTest, ItsEditorStaysBehindCardsThatAreTrained)
{
    Enter();
    // Two edits are left unsaved, the birthday switch and the name. Only the name is to survive,
    // since the public settings are replaced from elsewhere before the editor is back.
    Edit("PublicTab");
    Tap("Birthday/Switch");
    Tap("ProfileTab");
    Tap("NameField");
    Press("Ctrl+A");
    Type("夜ふかし");
    Tap("ChangeProfileCardButton");
    WaitForScene("CharacterCardSettingScene", 20);
    Wait(0.5);
    Hold("CharacterCardSettingScene/CardContent[1]", 1);
    WaitForScene("CardDetailsScene", 20);
    Wait(1);
    Tap("CardDetailsScene/LvUpBtn");
    WaitForScene("CardEnhanceScene", 20);
    Wait(1);
    const engine::List hidden{ProfilePublicSettingCode::HighScore};
    Send<ProfileEditAPI>(
        {.ProfilePublicSettings = ProfilePublicSettings{hidden}}); // As another editor would.
    HistoryManager::ReturnScene().Forget();                        // All that was below is loaded anew.
    WaitForScene("CardDetailsScene", 20);
    Wait(1);
    Screenshot("Back");
    // The editor is loaded again below the card details but must not show through them.
    EXPECT_FALSE(IsVisible("ProfileEditScene/ReturnButton"));
    Tap("CardDetailsScene/BackBtn");
    WaitForScene("CharacterCardSettingScene", 20);
    Wait(0.5);
    Tap("CharacterCardSettingScene/BackButton");
    WaitForScene("ProfileEditScene", 20);
    Wait(1);
    Save();
    EXPECT_EQ(Profile().UserName, "夜ふかし");
    EXPECT_EQ(Profile().PrivateSettingCodes, hidden) << "what was saved last wins";
}

TEST_F(ProfileTest, FavouriteCardsChangePlacesAndComeBackWhenRefused)
{
    const auto cards = [this] {
        const ProfileInfo& profile = Profile();
        return std::array{profile.RecommendCharacterCardId1, profile.RecommendCharacterCardId2,
                          profile.RecommendCharacterCardId3, profile.RecommendCharacterCardId4};
    };
    const CharacterCardId a{5};
    const CharacterCardId b{7};
    const CharacterCardId none{};
    Send<RecommendCardSetAPI>({a, none, b, none});
    Enter();
    // Choices are handed to the presenter directly instead of by tapping cards. The cast gives
    // null if it lacks that interface, and the assertion then ends the test before the pointer is
    // used.
    auto* profile = dynamic_cast<Home::ICharacterCardSettingUpdater*>(
        &engine::SceneManager::Get().Find("ProfileScene")->GetContainer()->Resolve<IPresenter>());
    ASSERT_TRUE(profile);
    // Opening the cards from the first place makes it the one to fill, and going back without a
    // choice keeps it so for the calls below.
    Tap("Parts/Place1");
    WaitForScene("CharacterCardSettingScene", 20);
    Wait(1);
    Tap("CharacterCardSettingScene/BackButton");
    WaitForScene("ProfileScene", 20);
    sandbox.ForgetRequests();
    // Card a already lies in the first place, so nothing is sent for it. Card b lies in the third,
    // so the two are exchanged with a single request.
    profile->OnSelectCardCharacterCardSettingScene(a);
    profile->OnSelectCardCharacterCardSettingScene(b);
    Wait(1);
    EXPECT_EQ(cards(), (std::array{b, none, a, none}));
    EXPECT_EQ(sandbox.CountRequests("api/RecommendCardSet"), 1) << "the same card again is no choice";

    sandbox.Fail("api/RecommendCardSet", {.status = ErrorStatusCode::LoopMax});
    // Emptying the first place is refused, so card b has to be back there, in the data and on the
    // screen.
    profile->OnSelectCardCharacterCardSettingScene(none);
    WaitFor(WithText("閉じる"));
    Tap(WithText("閉じる"));
    Wait(0.5);
    EXPECT_EQ(cards(), (std::array{b, none, a, none}));
    EXPECT_FALSE(Find("Parts/Place1")->FindDeep("NotSet")->IsActive());
}

TEST_F(ProfileTest, AFavouriteCardGoesWhereItWasWantedAlsoAfterItsTraining)
{
    Send<RecommendCardSetAPI>({CharacterCardId{24}, CharacterCardId{}, CharacterCardId{}, CharacterCardId{}});
    Enter();
    // The wanted place has to be remembered through the details and the training. Were it lost,
    // the card could land in the first place, over card 24.
    Tap("Parts/Place3");
    WaitForScene("CharacterCardSettingScene", 20);
    Wait(0.5);
    Hold("CharacterCardSettingScene/CardContent[2]", 1);
    TrainCard();
    Tap("CardDetailsScene/BackBtn");
    WaitForScene("CharacterCardSettingScene", 20);
    Wait(0.5);
    Tap("CharacterCardSettingScene/CardContent[2]");
    WaitForScene("ProfileScene", 20);
    Wait(1);
    EXPECT_EQ(Profile().RecommendCharacterCardId1, CharacterCardId{24});
    EXPECT_NE(Profile().RecommendCharacterCardId3, CharacterCardId{});
}

/// All screens are loaded anew then.
TEST_F(ProfileTest, ALostAnswerLosesNoneOfTheChanges)
{
    Enter();
    Edit();
    Tap("NameField");
    Press("Ctrl+A");
    Type("夜ふかし");
    Tap("HonorTab");
    Wait(0.5);
    // The cut comes after the work, so the reward is given although its answer doesn't arrive. The
    // name typed before and the honor tapped now must both outlast the reload.
    sandbox.Fail("api/HonorGetReward", {.cut = SandboxFault::Cut::AfterWork});
    Tap("HonorPage/ContentBasePrefab[1]");
    CloseMessage();
    WaitForScene("ProfileEditScene", 20);
    Wait(1);
    Screenshot("Anew");
    Save();
    EXPECT_EQ(Profile().UserName, "夜ふかし");
    EXPECT_EQ(Profile().HonorId, HonorId{2});
}

TEST_F(ProfileTest, AChosenSongSoundsAgainAfterTheTrainingOfACard)
{
    const auto song = [&] { return Service<AudioManager>().CurrentMusic()->CueName; };
    Enter();
    Edit("BgmTab");
    Wait(1);
    Tap(WithText("星屑シグナル / 総務課"));
    Wait(1);
    const std::string chosen = song();
    // Shows that the tap started another song; otherwise the comparison at the end would prove
    // nothing.
    EXPECT_NE(chosen, "home_bgm");
    Tap("ProfileTab");
    Hold("ProfilePage/Card", 1);
    TrainCard();
    Tap("CardDetailsScene/BackBtn");
    WaitForScene("ProfileEditScene", 20);
    Wait(2);
    EXPECT_EQ(song(), chosen);
}

TEST_F(ProfileTest, TellsABirthdayThatWasConfirmed)
{
    Enter();
    Edit();
    Tap("ChangeBirthdayButton");
    WaitForScene("ProfileBirthdaySetScene", 20);
    Wait(0.5);
    const auto choose = [this] {
        Tap("ProfileBirthdaySetScene/EditButton");
        WaitFor("ProfileWheels");
        Wait(0.5);
        Drag("ProfileMonth", {0, 86});
        Wait(1);
        Screenshot("Wheels");
        Tap("Confirm");
        Wait(1);
    };
    EXPECT_FALSE(Get<MainButton>("SaveButton").IsEnabled());
    choose();
    const std::string date = TextOf("ResultText");
    Screenshot("Chosen");
    Tap("SaveButton");
    WaitFor("ConfirmText");
    Wait(0.5);
    Screenshot("Question");
    // Cancelling the question keeps the date, so it can be saved without choosing again.
    Tap("CancelButton");
    Wait(1);
    EXPECT_EQ(TextOf("ResultText"), date) << "as it was";
    Tap("SaveButton");
    WaitFor("ConfirmText");
    Wait(0.5);
    Tap("OkButton");
    WaitForScene("ProfileEditScene", 20);
    Wait(1);
    // Month and day have no leading zeros: month 3 and day 1 give 3月1日.
    EXPECT_EQ(std::to_string(Profile().BirthMonth) + "月" + std::to_string(Profile().BirthDay) + "日", date);
    EXPECT_EQ(TextOf("ProfileEditScene/BirthdayText"), date);
}

TEST_F(ProfileTest, MovesInThePreviewAgainAfterItWasStopped)
{
    const ProfileInfo& own = Profile();
    // The settings go out as one block, so card, name and comment are repeated from the present
    // profile, and only the clip and the character are set here.
    Send<ProfileEditAPI>(
        {.ProfileSettings = ProfileSettings{.ProfileCharacterCardId = own.ProfileCharacterCardId,
                                            .IsLiveClip = true,
                                            .UserName = own.UserName,
                                            .Comment = own.Comment,
                                            .PuzzleAchievementCharacterId = CharacterId{1}}});
    Enter();
    const auto& picture = Get<CardIllustAnimation>("Body/Illust");
    Tap("ConfirmButton");
    Tap("MotionButton");
    EXPECT_FALSE(picture.IsPlaying());
    Tap("PreviewBackButton");
    Tap("ConfirmButton");
    EXPECT_TRUE(picture.IsPlaying()) << "as the button says";
}

TEST_F(ProfileTest, IsSharedAsOthersSeeIt)
{
    Send<ProfileEditAPI>({.ProfileBgmSettings = ProfileBgmSettings{MusicId{1}}});
    Enter();
    EXPECT_EQ(TextOf("BgmNameText"), "夜明けのフィルム / 本部とモモカ");
    Tap("RightButton");
    Tap("ConfirmButton");
    Wait(0.5);
    Screenshot("Preview");
    // Empties the record of calls to the phone, so that the next one holds the sharing alone.
    phone->Take();
    Tap("ShareButton");
    Wait(1);
    const auto asked = phone->Take();
    ASSERT_EQ(asked.size(), 1U);
    EXPECT_TRUE(asked.front().starts_with("Share(夜の街で働いています！, https://"));
    const auto picture =
        engine::Bitmap::Decode(engine::ReadFile(engine::Folders::Get().data / "cache" / "ScreenShot.png"));
    EXPECT_EQ(std::pair(picture.width, picture.height), std::pair(1600, 900));
    // The shared picture has its own line for the song, with other names than the profile shows.
    // It is sought below Share because the profile uses the same node name.
    engine::Node* line =
        engine::SceneManager::Get().Find("ProfileScene")->Find("Share")->FindDeep("BgmNameText");
    EXPECT_EQ(line->Get<TextScroll>()->GetText()->Text(),
              "夜明けのフィルム / アカネ・ミドリ・コハク・モモカ");
    Tap("PreviewBackButton");
    EXPECT_TRUE(IsVisible("EditButton")) << "the way back from the preview leads to the profile";
    EXPECT_TRUE(IsVisible("LeftButton")) << "on the page that was shown";
}
