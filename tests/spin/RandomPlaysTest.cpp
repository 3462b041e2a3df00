#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/media/AudioManager.h"
#include "client/net/AccountUtil.h"
#include "client/net/Endpoints.h"
#include "client/net/RestartUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "game/spin/SpinSceneModel.h"
#include "schema/messages/Items.h"
#include "schema/messages/Spin.h"
#include "schema/messages/Teams.h"
#include "tests/harness/Sanitizers.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using Spin::SpinSceneDataPack;
using Spin::SpinSceneModel;

namespace {

/// Notes what is opened, and shows nothing.
struct Screens final : ISceneLoader
{
    // By scene, what the last opening of it was given. An entry is there as soon as a scene has
    // been opened, which the tests wait for.
    std::map<std::string, std::any> opened;

    using ISceneLoader::FindContainer;
    void Initialize(Action, Action, Curtain, Curtain) override {}
    Task<> LoadSceneAsync(std::string scene, LoadSceneMode, Own<SceneDataPack> pack, bool,
                          std::string) override
    {
        opened[scene] = pack->data;
        return {};
    }
    Task<> LoadMultiSceneAsync(std::vector<std::function<Task<>()>> steps) override
    {
        // Starts every step at once and waits for none.
        for (const auto& step : steps)
            step().Forget();
        return {};
    }
    Container* FindContainer(const std::function<bool(MVPLifetimeScopeBase*)>&) override { return nullptr; }
    IPresenter* FrontScreen() override { return nullptr; }
};

/// Everything takes a few frames.
class QuickScreen final : public Spin::SpinScreen
{
    COMPONENT(QuickScreen, Spin::SpinScreen)

public:
    Delegate<void()> onScene;

    Task<> ShowMiniCharaDirecting(SpinSetId, std::vector<CharacterId>, StoryExps, float) override
    {
        // Comes before the waiting, as the model takes the start time of the scene from it.
        onScene();
        return Frames();
    }
    Task<> HitFilmMotion(const Spin::FilmData&, bool) override { return Frames(); }
    Task<> ShowTransitionCurtain(bool) override { return Frames(); }
    Task<bool> AskToReportAgain() override
    {
        co_await Frames();
        co_return true;
    }

private:
    Task<> Frames()
    {
        // The number of frames is random, so the model's steps meet the player's input in ever new
        // orders.
        for (int i = engine::Random::Common().Range(0, 4); i > 0; --i)
            co_await engine::NextFrame(DestroyToken());
    }
};

struct RandomPlaysTest : GameTest
{
    // The scope is a child of the root, so that the loader registered in it is the one found by
    // whatever is resolved from here. It has to be declared before screens, which is made out of
    // it.
    RandomPlaysTest() : scope(&root.GetContainer()), screens(MakeScreens(scope)) {}
    static Screens& MakeScreens(Container& scope)
    {
        scope.Register<Screens, Screens, ISceneLoader>(engine::Lifetime::Single);
        scope.Register<SceneLoaderManager>(engine::Lifetime::Single);
        scope.Register<RestartUtil, IRestartUtil>(engine::Lifetime::Single);
        return scope.Resolve<Screens>();
    }

    /// As if the screen had been opened with what the last opening of it was given.
    void Open()
    {
        // Takes the data out and leaves the entry empty, so that Return can tell when a new
        // opening has filled it.
        auto pack = engine::New<SceneDataPack>(std::exchange(screens.opened["SpinScene"], {}));
        play = engine::New<Container>(&scope);
        play->Register<SpinSceneModel>(engine::Lifetime::Single);
        node = engine::SceneManager::Get().Active()->AddRoot("Play");
        screen = node->AddComponent<QuickScreen>();
        model = &play->Resolve<SpinSceneModel>();
        // The screen is fully connected before SetUp, Initialize and AfterBind run in this order.
        screen->onScene = Bind(model.Get(), &SpinSceneModel::SetDirectingStartTime);
        model->screen = screen;
        model->SetUp(pack.Get());
        model->Initialize();
        model->AfterBind();
    }
    void Close()
    {
        // The model goes with its container while the screen it points to still exists.
        play = nullptr;
        node->Destroy();
    }
    void Begin()
    {
        const auto call = engine::New<SpinStartAPI>();
        Send(call);
        SpinSceneDataPack pack;
        pack.SpinUsualLotteryResult = call->outParam.SpinUsualLotteryResult;
        pack.SpinFeverLotteryResult = call->outParam.SpinFeverLotteryResult;
        pack.RemainingFeverTurn = call->outParam.RemainingFeverTurn;
        pack.ContinuationFeverTurn = call->outParam.ContinuationFeverTurn;
        // The gauge is not in the server's answer, so it comes from the user's data.
        pack.CurrentFeverGauge = Service<IUserData>().TeamSpinInfo->FeverGauge;
        screens.opened["SpinScene"] = pack;
        Open();
    }
    /// The app has ended, and starts anew. False when there is nothing left to play.
    bool Return()
    {
        // The model is dropped without any notice, in the middle of whatever it was doing. Only
        // what has been saved or sent by then can bring the play back.
        Close();
        ++kills;
        const auto login = Service<IAccountUtil>().Login();
        WaitUntil("the login", [&] { return login.IsDone(); });
        auto& restart = scope.Resolve<IRestartUtil>();
        // Empty until one of the two callbacks has answered.
        std::optional<bool> isOpen;
        restart.CheckInGame(login.Result().PlayingInGames,
                            engine::Lasting([&](Home::InGameType) { isOpen = true; }),
                            engine::Lasting([&] { isOpen = false; }));
        WaitUntil("what became of the play", [&] { return isOpen.has_value(); });
        screens.opened.erase("SpinResultScene"); // The old app may just have opened it.
        if (!*isOpen)
            return false;
        restart.OnRestart();
        WaitUntil("the play", [&] { return screens.opened["SpinScene"].has_value(); });
        Open();
        return true;
    }
    /// A frame, and maybe something that the player does.
    void PlayOn()
    {
        auto& random = engine::Random::Common();
        // Input comes at any moment, whether or not the model is waiting for it. Those cases
        // return without a frame; the default one steps the app.
        switch (random.Range(0, 40)) {
        case 0:
            return model->SetIsAuto(!model->IsAuto());
        case 1:
            return model->OnSaveSpeedUpState(!model->IsSpeedUp());
        case 2:
        case 3:
        case 4:
            return model->TakeSnap();
        default:
            if (random.Range(0, 4) == 0)
                model->SwitchIsPlayReel();
            app.StepFrames(1);
        }
    }

    // The player must already have an entry for coins, as the result of the search is used
    // unchecked.
    std::uint32_t Coins() { return Service<IUserData>().UserItemTable->FindById(ItemId::Coin)->ItemCount; }

    Container scope;
    Screens& screens;
    Own<Container> play;
    Ref<SpinSceneModel> model;
    Ref<QuickScreen> screen;
    Ref<engine::Node> node;
    int kills = 0;
};

TEST_F(RandomPlaysTest, NoneIsStuckAndNoneIsPaidTwice)
{
    Start("UiGallery");
    LogIn();
    AudioManager::Instance = nullptr; // Nobody listens.
    auto& random = engine::Random::Common();
    // Sanitizers make the program slower, so fewer plays have to do.
    constexpr int Plays = HasSanitizers ? 100 : 500;
    for (int i = 0; i < Plays; ++i) {
        const std::uint32_t coins = Coins();
        Begin();
        bool isOpen = true;
        for (int frames = 0; isOpen && !screens.opened.contains("SpinResultScene"); ++frames) {
            ASSERT_LT(frames, 20000) << "a play is stuck";
            // Ends the app now and then at an arbitrary frame.
            if (random.Range(0, 700) == 0)
                isOpen = Return();
            else
                PlayOn();
        }
        // The play was already settled when the app came back, so there are no results to compare
        // with.
        if (!isOpen)
            continue;
        const auto results = std::any_cast<Spin::SpinResultSceneDataPack>(screens.opened["SpinResultScene"]);
        screens.opened.clear();
        Close();
        // The player has got what the results show, once.
        std::uint32_t won = 0;
        // Only coins are added up; other items are passed over. With 1000 coins before and drops
        // of 30 and 20, the player must have 1050.
        for (const auto& item : results.PartialDropItemDataList)
            won += item->itemId == ItemId::Coin ? static_cast<std::uint32_t>(item->rewardCount) : 0;
        EXPECT_GT(won, 0U);
        EXPECT_EQ(Coins(), coins + won);
        // Nothing may be left in storage that would bring a finished play back.
        EXPECT_EQ(Util::LoadString(Spin::IntermediateDataKey), "");
    }
    // Makes sure that coming back was really tried often: more than 50 times in 500 plays.
    EXPECT_GT(kills, Plays / 10);
}

struct EndOfPlayTest : RandomPlaysTest
{
    // Logs in, notes the coins and plays without ending the app until the condition holds. The
    // limit on frames turns a play that is stuck into a failure.
    void PlayTo(const std::function<bool()>& isOver)
    {
        Start("UiGallery");
        LogIn();
        coins = Coins();
        Begin();
        for (int frames = 0; !isOver(); ++frames) {
            ASSERT_LT(frames, 20000);
            PlayOn();
        }
    }
    std::uint32_t coins = 0;
};

TEST_F(EndOfPlayTest, ALostAnswerCountsAll)
{
    // Set before the play begins, so that it is in place whenever the model reports the end.
    sandbox.Fail("api/SpinClear", {.cut = SandboxFault::Cut::AfterWork});
    PlayTo([&] { return IsVisible(WithText("閉じる")); });
    Wait(0.5);
    Tap(WithText("閉じる"));
    WaitUntil("the way home", [&] { return screens.opened.contains("HomeScene"); });
    EXPECT_EQ(Util::LoadString(Spin::IntermediateDataKey), "");
    // The player saw an error, yet the coins have come and nothing is left to be reported again.
    EXPECT_GT(Coins(), coins);
}

} // namespace
