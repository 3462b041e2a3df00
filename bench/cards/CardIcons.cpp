// How evenly a list of 1,000 cards scrolls while their icons come from the server: how long its frames take,
// and what the main thread works in them.

#include "client/app/RootLifetimeScope.h"
#include "client/assets/TableDataManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/Settings.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/AccountUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/app/App.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/io/Files.h"
#include "engine/ui/ScrollView.h"
#include "sandbox/Server.h"
#include "schema/ITable.h"
#include "schema/master/CardItems.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"
#include "schema/messages/Player.h"
#include "tests/harness/TemporaryFolder.h"
#include "tests/harness/WorkTime.h"

#include <algorithm>
#include <cstdio>

using namespace k7n;

namespace {

constexpr std::uint32_t CardCount = 1000;

/// As many cards as wanted, each like one of those that the master data have.
template <class R>
void Multiply(ClientMasterTable<typename R::Table>& table, std::uint32_t known)
{
    // Copies each row to its own id and then to every known-th id after it: with 8 known cards,
    // the row of card 3 also serves 11, 19, 27 and so on up to CardCount. This fills all ids
    // without gaps or duplicates only if the known ids run from 1 to known. known must not be 0,
    // or the inner loop would stand still.
    std::vector<R> rows;
    for (const R& row : table->All()) {
        for (auto id = static_cast<std::uint32_t>(row.CharacterCardId); id <= CardCount; id += known) {
            rows.push_back(row);
            rows.back().CharacterCardId = CharacterCardId{id};
        }
    }
    // The new rows replace the table only after the walk over the old ones has ended.
    table.SetData(std::make_shared<typename R::Table>(Records::Of(std::move(rows))));
}

void MakeCards(ITable& table, IUserData& user)
{
    // Counted before the first Multiply, which replaces this very table. Counted later it would be
    // 1,000, and the other tables would get no copies.
    const auto known = static_cast<std::uint32_t>(std::ranges::distance(table.MstCharacterCardTable->All()));
    Multiply<MstCharacterCard>(table.MstCharacterCardTable, known);
    Multiply<MstCharacterCardParameter>(table.MstCharacterCardParameterTable, known);
    Multiply<MstCharacterCardRevision>(table.MstCharacterCardRevisionTable, known);
    Multiply<MstCharacterCardLeaderSkill>(table.MstCharacterCardLeaderSkillTable, known);
    Multiply<MstCharacterCardAutoSkillLevel>(table.MstCharacterCardAutoSkillLevelTable, known);
    Multiply<MstCharacterCardSpSkillLevel>(table.MstCharacterCardSpSkillLevelTable, known);
    Multiply<MstCharacterCardCombinationLevel>(table.MstCharacterCardCombinationLevelTable, known);
    Multiply<MstItemCardAutoSkillLevelUp>(table.MstItemCardAutoSkillLevelUpTable, known);
    Multiply<MstItemCardSpSkillLevelUp>(table.MstItemCardSpSkillLevelUpTable, known);
    Multiply<MstItemCardCombinationLevelUp>(table.MstItemCardCombinationLevelUpTable, known);
    Multiply<MstItemCardRevision>(table.MstItemCardRevisionTable, known);
    // The player owns each id from 1 to CardCount once, which matches the ids that the master rows
    // were spread over.
    for (std::uint32_t id = 1; id <= CardCount; ++id)
        user.UserCharacterCardTable->UpdateInfos(
            CharacterCardInfo{.CharacterCardId = CharacterCardId{id},
                              .SpSkillLevel = SpSkillLevel::One,
                              .AutoSkillLevel = AutoSkillLevel::One,
                              .CombinationLevel = CombinationLevel::One});
}

struct Frame
{
    double seconds = 0; ///< Since the frame before.
    double cpu = 0;     ///< What the main thread has worked meanwhile.
};

// Brings the game to the card list and records a Frame for each step of the scrolling. MakeCards
// has to come after the master data and the login, since it builds on loaded rows, and before the
// scene opens, so that the list finds all cards. root and frames are references and must outlive
// the task.
engine::Task<> Play(RootLifetimeScope& root, std::vector<Frame>& frames)
{
    engine::Container& services = root.GetContainer();
    co_await engine::App::Get().Scenes().LoadAsync("UiGallery", engine::LoadSceneMode::Single);
    auto& accounts = services.Resolve<IAccountUtil>();
    co_await services.Resolve<ITableDataManager>().LoadMasterData(true);
    co_await accounts.SignUp();
    co_await accounts.SetInitialData("みらい", "ひかり", CharacterId::Character03);
    co_await accounts.Login();
    MakeCards(services.Resolve<ITable>(), services.Resolve<IUserData>());

    services.Resolve<SceneLoaderManager>().OpenScene("CardListScene", LoadSceneMode::Single);
    // The list is looked up only when the scene is the last one loaded and its loading has ended.
    co_await engine::WaitUntil([] {
        return HistoryManager::GetLastLoadedSceneName() == "CardListScene" &&
               HistoryManager::IsSceneLoadEnd();
    });
    auto* list = engine::SceneManager::Get().Find("CardListScene")->FindComponent<engine::ScrollView>();
    constexpr int seconds = 12;
    auto last = std::chrono::steady_clock::now();
    double cpu = WorkTime();
    const auto start = last;
    // The position follows the clock, not the number of frames, so the way from 1 to 0 takes 12
    // seconds at any frame rate: after 3 seconds it is 1 - 0.25 = 0.75. Slow frames make bigger
    // steps instead of a longer run.
    for (double passed = 0; passed < seconds;) {
        list->SetNormalizedPosition(1 - static_cast<float>(passed / seconds), true);
        co_await engine::NextFrame();
        const auto now = std::chrono::steady_clock::now();
        const double cpuNow = WorkTime();
        // Both figures span the same stretch, from one return of NextFrame to the next.
        frames.push_back({std::chrono::duration<double>(now - last).count(), cpuNow - cpu});
        last = now;
        cpu = cpuNow;
        passed = std::chrono::duration<double>(now - start).count();
    }
    engine::App::Get().Quit();
}

// Takes a copy, because it sorts. times must not be empty, which holds here, as the scrolling loop
// runs at least once. With 720 frames it shows the entries at 360 and 712 and the last one.
void Tell(const char* what, std::vector<double> times)
{
    std::ranges::sort(times);
    std::printf("%s: half of the frames within %.1f ms, 99 of 100 within %.1f ms, the longest %.1f ms\n",
                what, times[times.size() / 2] * 1000, times[times.size() * 99 / 100] * 1000,
                times.back() * 1000);
}

} // namespace

int main()
{
    engine::SetLogEnabled(false);
    const TemporaryFolder data;
    // Without a graphics card, a small screen leaves the time to what is measured here.
    engine::App app({.data = data, .width = 320, .height = 180, .isHeadless = true});
    // A fixed clock gives the server the same date in every run.
    const Sandbox sandbox({.clock = engine::DateTime::FromDate(2026, 4, 1, 12)});
    Settings::Get().Read(engine::ContentPath("settings.json"));
    // Comes after Read, so that the sandbox's address is the one that stays.
    Settings::Get().UseServer(sandbox.Url());
    RootLifetimeScope root;
    std::vector<Frame> frames;
    const engine::Task<> play = Play(root, frames);
    app.Run();
    play.Result();

    // Kept apart, because a frame can take long while the main thread only waits and works little.
    std::vector<double> times;
    std::vector<double> work;
    for (const Frame& frame : frames) {
        times.push_back(frame.seconds);
        work.push_back(frame.cpu);
    }
    std::printf("%zu frames\n", frames.size());
    Tell("from frame to frame", std::move(times));
    Tell("the game's own work", std::move(work));
}
