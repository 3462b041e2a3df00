/*
 * Keeps the record of which tutorial steps are done, as flags joined with `|` in the stored
 * progress data. The queries load the record afresh on each call, and the changes go through
 * `Update`, which loads, alters and stores it in one go. Steps that have to be reported take the
 * way through `ReportStep`, which stores them only once the report has succeeded or if they were
 * stored before.
 */
#include "client/net/AccountUtil.h"
#include "game/title/TutorialUtil.h"

#include <array>

namespace k7n {

namespace {

using enum TutorialProgress;

/// Every member, in the order of their values. Those of several steps count like the others.
constexpr std::array Members{UserCreate,
                             SrCardSelect,
                             TemporaryUserRegister,
                             PrologueB,
                             FirstPuzzleTutorial,
                             PrologueC,
                             OpeningMovie,
                             FirstHalfTutorial,
                             InitializeTutorialClear,
                             FirstHomeTutorialClear,
                             GachaTutorialClear,
                             PuzzleTerminalTutorialClear,
                             SecondPuzzleTutorialClear,
                             PrologueD,
                             SecondHomeTutorialClear,
                             BeginnerMissionTutorialClear,
                             SecondTutorialEnd,
                             SecondHalfTutorial,
                             AllTutorial};

/// All steps up to this one.
TutorialProgress GetFlag(TutorialProgress limit)
{
    TutorialProgress steps = None;
    for (const TutorialProgress member : Members) {
        // `Members` has to be in ascending order, since the first member above the limit ends the
        // loop. With `PrologueB` as the limit, the result joins the first four members.
        if (member > limit)
            break;
        steps = steps | member;
    }
    return steps;
}

} // namespace

TutorialProgress TutorialUtil::GetTutorialProgressData()
{
    return LoadTutorialProgressData().tutorialProgress;
}

void TutorialUtil::SaveTutorialProgress(TutorialProgress steps)
{
    Update([steps](TutorialProgressData& data) { data.tutorialProgress = data.tutorialProgress | steps; });
}

void TutorialUtil::RemoveTutorialProgress(TutorialProgress steps)
{
    Update([steps](TutorialProgressData& data) {
        data.tutorialProgress = Without(data.tutorialProgress, steps);
    });
}

void TutorialUtil::SetTutorialProgress(TutorialProgress lastStep)
{
    Update([lastStep](TutorialProgressData& data) {
        // Clears every listed step before it sets those up to `lastStep`, so this can also lead
        // back to an earlier point. Flags outside the list stay as they are.
        data.tutorialProgress = Without(data.tutorialProgress, GetFlag(AllTutorial)) | GetFlag(lastStep);
    });
}

bool TutorialUtil::HasSecondPuzzleTutorialClear()
{
    return HasAll(GetTutorialProgressData(), SecondPuzzleTutorialClear);
}

bool TutorialUtil::HasOpeningMovie()
{
    return HasAll(GetTutorialProgressData(), OpeningMovie);
}

void TutorialUtil::PosTutorialProgressCheckAPI(TutorialProgressCode code, TutorialProgress steps,
                                               Action afterApi)
{
    // Returns before the report is through. `afterApi` is the caller's sign that the step is
    // stored, and it doesn't come if the report fails.
    ReportStep(code, steps, std::move(afterApi)).Forget();
}

Task<> TutorialUtil::ReportStep(TutorialProgressCode code, TutorialProgress steps, Action afterApi)
{
    // Steps that are stored already skip the report, but still run `afterApi`, so a repeated call
    // goes on as the first one did.
    if (!HasAll(GetTutorialProgressData(), steps) && !co_await accountUtil->ReportTutorial(code))
        co_return;
    SaveTutorialProgress(steps);
    if (afterApi)
        afterApi();
}

void TutorialUtil::SetInitializeTutorialClear()
{
    Update([](TutorialProgressData& data) {
        // The chosen names leave the record here, while `selectCharacterId` stays.
        data.tutorialProgress = Without(data.tutorialProgress, TemporaryUserRegister) | FirstHalfTutorial |
                                InitializeTutorialClear;
        data.userName.clear();
        data.heroinName.clear();
    });
}

} // namespace k7n
