/*
 * Decides which guided tutorial a screen plays, and starts it. A screen calls PlayGuildTutorial,
 * which waits until that screen is in front, looks up the first due row in the catalogue, runs the
 * row's extra action and passes its steps to GuidedTutorialManager. Whether a row is due follows
 * from the saved progress, or from slides not read yet. The ShouldPlay methods answer the wider
 * question of whether anything is still to come, which sets the manager's mode. The first puzzle
 * goes round the catalogue and names its step itself.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoader.h"
#include "client/master/ConstantTable.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"
#include "game/title/GuidedTutorialEndPopupScene.h"
#include "game/title/GuidedTutorialManager.h"
#include "game/title/TutorialUtil.h"
#include "schema/ITable.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace k7n {

using enum TutorialProgress;
using Code = TutorialProgressCode;
using Scene = GuidedTutorialScene;
using Slides = TutorialSlideCode;
using State = GuidedTutorialState;

namespace {

constexpr std::string_view HomeScene = "HomeScene";

// Looks at the additive scenes alone; a single scene of that name doesn't count.
bool IsOnTop(std::string_view scene)
{
    return std::ranges::count(HistoryManager::GetCurrentAdditiveSceneNameList(), scene) > 0;
}

/// The single screen, with nothing on top.
bool IsAlone(std::string_view scene)
{
    return HistoryManager::GetActualSingleSceneName() == scene &&
           HistoryManager::GetCurrentAdditiveSceneNameList().empty();
}

/// These go on with the sequence that another screen has begun.
bool IsContinuation(Scene scene)
{
    // These have no rows in the catalogue, so PlayGuildTutorial must deal with them before its
    // lookup, which would throw.
    constexpr std::array scenes{Scene::TeamSelect, Scene::CardSelector, Scene::SpinSelect,
                                Scene::SpinCardSelector};
    return std::ranges::count(scenes, scene) > 0;
}

} // namespace

/// What a screen plays, and when. Of a screen's rows, the first that is due counts.
struct TutorialUtil::CatalogueRow
{
    Scene scene;
    // One missing step out of several is enough. None is never missing, which leaves the decision
    // to the slides.
    TutorialProgress missing = None; ///< Due as long as one of these steps is missing,
    Slides unread{};                 ///< or as these slides are unread.
    // The first 0 ends the sequence, so 0 can't be a step. TeamSelectFirst fills all five places;
    // a longer sequence needs a larger array.
    std::array<State, 5> states{};   ///< The sequence; the rest is 0.
    /// What happens before it, or in its place.
    void (TutorialUtil::*begin)(const Action& endCallback) = nullptr;
};

std::span<const TutorialUtil::CatalogueRow> TutorialUtil::Catalogue()
{
    using enum GuidedTutorialState;
    using U = TutorialUtil;
    // The order within a screen matters. On the home screen, a player with FirstHomeTutorialClear
    // but not GachaTutorialClear still gets the first row; once both are there and
    // PuzzleTerminalTutorialClear is missing, the second one is due. Rows without states consist
    // of their action alone.
    static constexpr CatalogueRow rows[] = {
        {Scene::Home,
         FirstHomeTutorialClear | GachaTutorialClear,
         {},
         {HomeExplain, HomeGacha},
         &U::BeginFirstHome},
        {Scene::Home, PuzzleTerminalTutorialClear, {}, {HomePuzzle}, &U::SetLastPlayedPuzzleMap},
        {Scene::Home, PrologueD, {}, {}, &U::GoOnWithPrologueD},
        {Scene::Home,
         SecondHomeTutorialClear | BeginnerMissionTutorialClear,
         {},
         {SecondHomeExplain},
         &U::BeginSecondHome},
        {Scene::Home, SecondHalfTutorial, {}, {}, &U::OpenEndPopUp},
        {Scene::Home, None, Slides::Spin, {HomeSpin}},
        {Scene::GachaHome, GachaTutorialClear, {}, {GachaTop}},
        {Scene::GachaHome, PuzzleTerminalTutorialClear, {}, {GachaReturn}},
        {Scene::GachaResult, PuzzleTerminalTutorialClear, {}, {GachaResult}},
        {Scene::PuzzleTerminal, PuzzleTerminalTutorialClear, {}, {PuzzleTerminal}},
        {Scene::StageSelect, PuzzleTerminalTutorialClear, {}, {StageSelect}},
        {Scene::SupportSelect, PuzzleTerminalTutorialClear, {}, {SurpportSelect}},
        {Scene::TeamSelectFirst,
         PuzzleTerminalTutorialClear,
         {},
         {TeamSelect, TeamSelectChange, TeamSelect, TeamSelectChange, TeamSelect}},
        {Scene::PuzzleResult, SecondPuzzleTutorialClear, {}, {PuzzleResult}, &U::EndSecondPuzzle},
        {Scene::SpinTop, None, Slides::Spin, {SpinTopExplain}},
        {Scene::SpinSelectFirst, None, Slides::Spin, {SpinStaffSelect, SpinCardSelect, SpinOtherStaffSelect}},
        {Scene::CardEnhanceStatus, None, Slides::Status, {CardEnhanceStatusExplain}},
        {Scene::CardEnhanceCardLv, None, Slides::CardLevel, {CardEnhanceCardLvExplain}},
        {Scene::CardEnhanceStoryLv, None, Slides::StoryLevel, {CardEnhanceStoryLvExplain}},
        {Scene::CardEnhanceSkillLvBeforeSlide, None, Slides::Skill, {CardEnhanceSkillLvExplainBeforeSlide}},
        {Scene::CardEnhanceSkillLvAfterSlide, None, Slides::Skill, {CardEnhanceSkillLvExplainAfterSlide}},
        {Scene::CardEnhanceRevision, None, Slides::Revision, {CardEnhanceRevisionExplain}},
        {Scene::CardEnhanceLimitBreak, None, Slides::LimitBreak, {CardEnhanceLimitBreakExplain}},
        {Scene::PersonalSongUnlockPopUp, None, Slides::LyricsDisplay, {PersonalSongUnlockPopUpExplain}},
    };
    // The rows are static, so the span stays valid after the return.
    return rows;
}

// Missing progress is asked for before slides. For SpinTop nothing can be missing, so its unread
// slides decide; for a row without slides, complete progress means that it is over.
bool TutorialUtil::IsDue(const CatalogueRow& row, TutorialProgress done)
{
    // With anything on top of the home screen, none of its rows is due.
    if (row.scene == Scene::Home && !IsAlone(HomeScene))
        return false;
    if (!HasAll(done, row.missing))
        return true;
    if (row.unread == Slides{})
        return false;
    // For the home screen unread slides aren't enough: the spin must also be released at the
    // player's rank.
    return row.scene == Scene::Home ? ShouldPlaySpinTutorial() : ShouldReadTutorialSlides(row.unread);
}

/// Screens also come back below others: none of those may be covered by what is said about it.
bool TutorialUtil::IsInFront(const engine::Node& node)
{
    const std::string& screen = node.GetScene()->Name();
    const auto& stillToCome = HistoryManager::GetAdditiveScenesListAfterReturnSingleScene();
    // A scene that the history doesn't list counts as in front. A listed one must be the last
    // loaded, with nothing else due to be put on top of it.
    return std::ranges::find(HistoryManager::Entries(), screen, &HistoryManager::Entry::sceneName) ==
               HistoryManager::Entries().end() ||
           (HistoryManager::GetLastLoadedSceneName() == screen &&
            (stillToCome.empty() || stillToCome.back() == screen));
}

Task<> TutorialUtil::PlayOnceInFront(GuidedTutorialScene scene, Ref<engine::Node> parent,
                                     Ref<PopUpContainer> popUpContainer, Action endCallback)
{
    // The number tells apart several waits of the same screen. If it asks as 4 and then as 5, the
    // entry holds 5; when the screen comes to the front, both waits end, but only 5 plays.
    const int request = ++lastRequest;
    // Serves as a key and is not dereferenced, since the node may be gone after the wait.
    const engine::Node* const screen = parent.Get();
    requests[screen] = request;
    // The wait also ends when the parent has gone, as it could never come to the front any more.
    co_await engine::WaitUntil([parent] { return !parent || IsInFront(*parent); });
    // The screen may have gone, or have asked for another one.
    if (parent && requests[screen] == request)
        PlayGuildTutorial(scene, parent.Get(), popUpContainer.Get(), std::move(endCallback));
}

void TutorialUtil::PlayGuildTutorial(GuidedTutorialScene scene, engine::Node* parent,
                                     PopUpContainer* popUpContainer, Action endCallback)
{
    // A new call replaces whatever this screen was still waiting for. If it isn't in front either,
    // it gets a new number below.
    requests.erase(parent);
    if (parent && parent->GetScene() && !IsInFront(*parent)) {
        PlayOnceInFront(scene, parent, popUpContainer, std::move(endCallback)).Forget();
        return;
    }
    const TutorialProgress done = GetTutorialProgressData();
    auto* manager = GuidedTutorialManager::Instance();
    // Worked out anew with each call that gets this far, even if no row turns out to be due.
    manager->SetIsPlayingGuidedTutorialMode(ShouldPlayGuildTutorial());
    if (IsContinuation(scene))
        return manager->PlayNextStepTutorial(parent, std::move(endCallback));

    const auto rows = Catalogue();
    // A scene unknown to the catalogue is a programming error. BeginnerMission is let through
    // without a row and ends at the next return.
    if (scene != Scene::BeginnerMission && std::ranges::find(rows, scene, &CatalogueRow::scene) == rows.end())
        throw std::out_of_range("scene");
    const auto row =
        std::ranges::find_if(rows, [&](const CatalogueRow& r) { return r.scene == scene && IsDue(r, done); });
    // Nothing is due, and endCallback is not called: a caller can't rely on it to go on.
    if (row == rows.end())
        return;
    // The row was chosen from the progress read above, so steps that the action saves don't change
    // what is played now. The callback is only lent here, as the sequence may still need it.
    if (row->begin)
        (this->*row->begin)(endCallback);
    // For HomeExplain, HomeGacha and three zeros, end is at index 2, and two steps are played.
    // With no zero it is the array's end; with zeros alone there is no sequence.
    const auto end = std::ranges::find(row->states, State{});
    if (end != row->states.begin())
        manager->PlayTutorial({row->states.begin(), end},
                              {.parent = parent, .popUpContainer = popUpContainer}, std::move(endCallback));
}

// What happens beside the sequences

void TutorialUtil::BeginFirstHome(const Action&)
{
    // Reports one of the two steps the row asks for. The row stays due until GachaTutorialClear is
    // there, too.
    PosTutorialProgressCheckAPI(Code::LoginBonus, FirstHomeTutorialClear, {});
}

void TutorialUtil::BeginSecondHome(const Action&)
{
    // Saved before the sequence plays. The row can still come back while
    // BeginnerMissionTutorialClear is missing.
    SaveTutorialProgress(SecondHomeTutorialClear);
}

void TutorialUtil::EndSecondPuzzle(const Action&)
{
    PosTutorialProgressCheckAPI(Code::PlaySelectedSrCharacterStage1, SecondPuzzleTutorialClear, {});
    // Ends the other rows that wait for this step as well, from the gacha's return to the team
    // selection.
    SaveTutorialProgress(PuzzleTerminalTutorialClear);
}

/// The puzzle's map opens where the character waits whose card was the first.
void TutorialUtil::SetLastPlayedPuzzleMap(const Action&)
{
    const CharacterId chosen = LoadTutorialProgressData().selectCharacterId;
    // Without a saved choice, character 1 stands in.
    const auto maps =
        table->MstPuzzleMapTable->FindByCharacterId(chosen == CharacterId{} ? CharacterId{1} : chosen);
    // Used when the character has no map. Otherwise the lowest id wins: of 7, 3 and 5 it is 3.
    PuzzleMapId first{1};
    if (maps.begin() != maps.end())
        first = std::ranges::min(maps, {}, &MstPuzzleMap::PuzzleMapId).PuzzleMapId;
    userData->UserPuzzleMapTable->UpdateLastPlayedPuzzleMapId(first);
}

void TutorialUtil::OpenEndPopUp(const Action& endCallback)
{
    // This row has no states, so the manager won't call endCallback; it travels with the pop-up's
    // data instead.
    sceneLoader
        ->LoadSceneAsync("GuidedTutorialEndPopupScene", LoadSceneMode::Additive,
                         Tutorial::GuidedTutorialEndPopupSceneDataPack{endCallback})
        .Forget();
}

// What is still to come

bool TutorialUtil::ShouldPlayGuildTutorial()
{
    return ShouldPlaySecondHalfTutorial() || ShouldPlaySpinTutorial() || ShouldPlayCardEnhanceTutorial() ||
           ShouldPlayJukeboxTutorial();
}

bool TutorialUtil::ShouldPlaySecondHalfTutorial()
{
    return !HasAll(GetTutorialProgressData(), SecondHalfTutorial);
}

bool TutorialUtil::ShouldPlaySpinTutorial()
{
    // Other scenes may lie on top of the home screen here, unlike in IsDue, which wants it alone.
    return ShouldReadTutorialSlides(Slides::Spin) &&
           IsSpinReleased(GetConstant(*table), paramUtil->GetRank()) &&
           (HistoryManager::GetActualSingleSceneName() == HomeScene || IsOnTop("SpinTopScene"));
}

bool TutorialUtil::ShouldPlayCardEnhanceTutorial()
{
    constexpr std::array tabs{Slides::Status, Slides::CardLevel, Slides::StoryLevel,
                              Slides::Skill,  Slides::Revision,  Slides::LimitBreak};
    // One unread tab is enough, but only while nothing covers the enhancement screen.
    return IsAlone("CardEnhanceScene") &&
           std::ranges::any_of(tabs, [this](Slides code) { return ShouldReadTutorialSlides(code); });
}

bool TutorialUtil::ShouldPlayJukeboxTutorial()
{
    constexpr std::string_view Jukebox = "JukeboxTopScene";
    return ShouldReadTutorialSlides(Slides::LyricsDisplay) &&
           (HistoryManager::GetActualSingleSceneName() == Jukebox || IsOnTop(Jukebox) ||
            IsOnTop("MissionListScene"));
}

void TutorialUtil::SetIsDebugMode(bool isDebug)
{
    GuidedTutorialManager::Instance()->SetIsDebugMode(isDebug);
}

bool TutorialUtil::IsPlayingGuidedTutorialMode()
{
    // This one can be asked before the manager exists, and the answer is then no.
    const auto* manager = GuidedTutorialManager::Instance();
    return manager && manager->GetIsPlayingTutorialMode();
}

// The first puzzle tells itself which step comes

void TutorialUtil::PlayPuzzleTutorialStep(engine::Node* parent, GuidedTutorialState state, Action endCallback,
                                          Action openTutorialSlide, PopUpContainer* popUpContainer)
{
    auto* manager = GuidedTutorialManager::Instance();
    // The mode depends on the first puzzle's progress alone here, not on ShouldPlayGuildTutorial.
    // There is no wait for the front either: the step is played at once.
    manager->SetIsPlayingGuidedTutorialMode(!HasAll(GetTutorialProgressData(), FirstPuzzleTutorial));
    manager->PlayTutorial({state}, {parent, std::move(openTutorialSlide), popUpContainer},
                          std::move(endCallback));
}

void TutorialUtil::SetExternalScriptIsCompleted()
{
    GuidedTutorialManager::Instance()->SetExternalScriptIsCompleted();
}

} // namespace k7n
