/*
 * Runs the game against a sandbox server of its own and offers the steps by which play tests drive
 * it. The constructor prepares the settings, the server's address and the timing of HTTP; a test
 * then opens a scene and, where it needs tables and an account, calls LogIn. The steps get the
 * game's services from the root scope. Those that cross scenes go by the last loaded scene name
 * that HistoryManager keeps. The blank view and its scope fill the scenes of PlainHome.
 */
#include "tests/play/GameTest.h"

#include "client/assets/TableDataManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/Settings.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/AccountUtil.h"
#include "client/ui/MainButton.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/io/HttpLatency.h"
#include "schema/ITable.h"
#include "schema/enums/Characters.h"
#include "schema/master/Gacha.h"
#include "tests/harness/Setting.h"

namespace k7n {

namespace {

class BlankView : public View
{
    COMPONENT(BlankView)

public:
    void Initialize() override
    {
        closeButton->OnClick.Set(Bind(this, [] { HistoryManager::ReturnScene().Forget(); }));
    }

private:
    Ref<MainButton> closeButton;
};

class BlankModel : public Model
{
    void Initialize() override {}
};

class BlankPresenter : public Presenter<BlankView, BlankModel>
{
public:
    explicit BlankPresenter(Container& scope) : Presenter(scope) {}

private:
    void BindToModel() override {}
    void BindToView() override {}
};

class BlankScope : public MVPLifetimeScope<BlankPresenter, BlankModel, BlankView>
{
    COMPONENT(BlankScope)
};

REGISTER_COMPONENT(BlankView, View, closeButton)
REGISTER_COMPONENT(BlankScope, MVPLifetimeScope)

/// Far from the hour at which a new day begins.
SandboxOptions AtNoon(SandboxOptions options)
{
    // A clock that a test has chosen stays as it is. Otherwise the server begins at 12 o'clock on
    // a fixed day, so a run doesn't depend on the machine's own time.
    if (!options.clock)
        options.clock = engine::DateTime::FromDate(2026, 4, 1, 12);
    return options;
}

} // namespace

PlainHome::PlainHome()
{
    // The same markup goes under three names, so the game finds this screen whichever of them it
    // opens.
    for (const char* scene : {"HomeScene", "BlankScene", "BlankWindowScene"}) {
        Write("scenes/" + std::string(scene) + ".xml", R"(
            <scene>
                <canvas name="BlankScreen">
                    <BlankScope/>
                    <BlankView/>
                    <generalBg/>
                    <plainButton name="CloseButton" text="もどる"/>
                </canvas>
            </scene>)");
    }
}

// The sandbox is complete before the body asks for its address. As root is declared after it, root
// is also destroyed first, while the server still exists.
GameTest::GameTest(SandboxOptions options, engine::App::Settings settings)
    : AppTest(std::move(settings)), sandbox(AtNoon(std::move(options)))
{
    Settings::Get().Read(engine::ContentPath("settings.json"));
    // The sandbox's address is put on top of what the settings file has given, so this comes after
    // Read.
    Settings::Get().UseServer(sandbox.Url());
    // The first to ask for a film waits until it is made, and the machine may be busy.
    engine::SetHttpTimeFactor(10);
    // The setting is divided by 1000, so 250 becomes 0.25; without it the latency is 0. The
    // divisor is a floating-point number, which keeps the fraction.
    engine::SetHttpLatency(Setting("K7N_LATENCY", 0) / 1000.0);
}

GameTest::~GameTest() = default;

void GameTest::LogIn()
{
    auto& accounts = Service<IAccountUtil>();
    // One coroutine holds the four steps, so a step begins when the one before has answered. A
    // failed expectation is noted, and the next step still runs. All four share the 30 seconds of
    // Await.
    const auto enter = [&]() -> Task<> {
        EXPECT_TRUE(co_await Service<ITableDataManager>().LoadMasterData(true));
        EXPECT_TRUE(co_await accounts.SignUp());
        EXPECT_TRUE(co_await accounts.SetInitialData("みらい", "ひかり", CharacterId::Character03));
        EXPECT_TRUE((co_await accounts.Login()).result);
    };
    Await(enter());
}

void GameTest::Send(Own<ApiCall> call, Where where)
{
    // The name is copied first because the call is moved away in the next line, and the failure
    // message still needs it.
    const std::string name(call->Name());
    const ApiResult result = Await(Service<IApiManager>().Send(std::move(call), {}), where);
    EXPECT_TRUE(result) << name << " at " << where.file_name() << ":" << where.line();
}

void GameTest::WaitForScene(const std::string& name, double limit, Where where)
{
    WaitUntil(
        name,
        [&] { return HistoryManager::GetLastLoadedSceneName() == name && HistoryManager::IsSceneLoadEnd(); },
        limit, where);
}

void GameTest::SkipTutorials()
{
    auto& tutorials = Service<ITutorialUtil>();
    tutorials.SetTutorialProgress(TutorialProgress::SecondTutorialEnd);
    // Codes 1 to 39 are posted without waiting for their answers.
    for (std::uint32_t slides = 1; slides < 40; ++slides)
        tutorials.PostTutorialSlideAPI(TutorialSlideCode{slides}).Forget();
}

// The list is built from the master table of arrivals, so the master data has to be loaded first,
// as LogIn does.
void GameTest::SeeGachas()
{
    engine::List<GachaGroupId> arrived;
    for (const MstGachaArrival& arrival : Service<ITable>().MstGachaArrivalTable->All())
        arrived.push_back(arrival.GachaGroupId);
    Util::SaveList("gacha_arrival_infos", arrived);
}

void GameTest::SeeNews()
{
    for (const char* bonus : {"login_out_param", "login_bonu_user_birthday_loginbonus_receive_data",
                              "login_bonu_character_birthday_loginbonus_receive_data"})
        Util::Delete(bonus);
    SeeGachas();
    Service<ITutorialUtil>().SaveTutorialProgress(TutorialProgress::AllTutorial);
}

void GameTest::SkipStory()
{
    WaitFor("ShowMenuButton");
    Tap("ShowMenuButton");
    Wait(0.3);
    Tap("SkipButton");
    WaitFor("MainText");
    Wait(0.3);
    Tap("OkBtn");
}

void GameTest::LookElsewhere(Where where)
{
    // Noted before the help scene opens, as afterwards that one is the last loaded. So this works
    // from any scene that can be returned to.
    const std::string front = HistoryManager::GetLastLoadedSceneName();
    Service<SceneLoaderManager>().OpenHelpScene();
    WaitForScene("HelpScene", 20, where);
    Wait(1);
    HistoryManager::ReturnScene().Forget();
    WaitForScene(front, 20, where);
    Wait(1);
}

void GameTest::CloseMessage(Where where)
{
    WaitFor(WithText("閉じる"), 10, where);
    Wait(0.5);
    Tap(WithText("閉じる"), where);
    WaitUntilGone("SystemWindow", 10, where);
}

void GameTest::TrainCard(Where where)
{
    WaitForScene("CardDetailsScene", 20, where);
    Wait(1);
    Tap("CardDetailsScene/LvUpBtn", where);
    WaitForScene("CardEnhanceScene", 30, where);
    Wait(1);
    HistoryManager::ReturnScene().Forget(); // A guide may lie on the button.
    WaitForScene("CardDetailsScene", 30, where);
    Wait(1);
}

void GameTest::SkipDraw(Where where)
{
    WaitForScene("GachaAnimationScene", 30, where);
    // The bound is 200 rounds of 0.7 seconds, about 140 seconds. SkipButton goes before Touch when
    // both can be seen, and a round with neither just waits.
    for (int i = 0; i < 200 && HistoryManager::GetLastLoadedSceneName() == "GachaAnimationScene"; ++i) {
        if (IsVisible("SkipButton"))
            Tap("SkipButton", where);
        else if (IsVisible("Touch"))
            Tap("Touch", where);
        Wait(0.7);
    }
}

} // namespace k7n
