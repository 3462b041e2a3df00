/*
 * Keeps a queue of template names and plays them one at a time. PlayTutorial fills the queue from
 * the wanted states and plays its first entry; each further step needs a call of
 * PlayNextStepTutorial. A new step destroys the one before it. While a step waits for a tap, a
 * watch runs beside it and ends the wait if tapping can't help.
 */
#include "game/title/GuidedTutorialManager.h"

#include "client/frame/HistoryManager.h"
#include "client/ui/TouchBlock.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "game/title/GuidedTutorialController.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(GuidedTutorialManager, SingletonComponent, playTutorialObjectTemplates)

namespace {

/// Whether a tap on the highlighted place does anything. Otherwise nobody could go on.
bool HasButton(const engine::Node& place)
{
    // Asks by screen position what lies at the centre of the place. The hit may be a child, such
    // as a label inside a button, so the search climbs to the nearest node that has one.
    const engine::Node* node =
        engine::Input::Get().NodeAt(engine::LocalToScreen(place, place.LocalRect().Center()));
    while (node && !node->Get<engine::Button>())
        node = node->Parent();
    return node && node->Get<engine::Button>()->IsInteractable();
}

} // namespace

void GuidedTutorialManager::PlayTutorial(const std::vector<State>& playStateList, const Screen& screen,
                                         Action endCallback)
{
    if (!isPlayingGuidedTutorialMode || isDebugMode)
        return;
    currentTutorialTemplateList = GetCurrentTutorialTemplateList(playStateList);
    PlayFirst(screen, std::move(endCallback));
}

void GuidedTutorialManager::PlayNextStepTutorial(engine::Node* parent, Action endCallback)
{
    if (!isPlayingGuidedTutorialMode || isDebugMode)
        return;
    // Without a parent the step goes where the last one went; if that is null too, PlayFirst takes
    // the first canvas.
    PlayFirst({.parent = parent ? parent : currentTutorialParent.Get()}, std::move(endCallback));
}

/// Each template once, so that a state which comes again gets the next of its templates.
std::vector<std::string>
GuidedTutorialManager::GetCurrentTutorialTemplateList(const std::vector<State>& playStateList) const
{
    std::vector<std::string> list;
    for (const State state : playStateList) {
        const auto found = std::ranges::find_if(playTutorialObjectTemplates, [&](const StepTemplate& step) {
            // With templates A1 and A2 for state A, the states A, A give A1, A2. A third A finds
            // nothing and is left out.
            return step.state == state && std::ranges::find(list, step.name) == list.end();
        });
        if (found != playTutorialObjectTemplates.end())
            list.push_back(found->name);
    }
    return list;
}

void GuidedTutorialManager::PlayFirst(const Screen& screen, Action endCallback)
{
    engine::Node* parent = screen.parent;
    if (!parent) {
        const auto canvases = engine::SceneManager::Get().FindAll<engine::Canvas>();
        parent = canvases.empty() ? nullptr : &canvases.front()->GetNode();
    }
    currentTutorialParent = parent;
    // With nothing to play, the current step stays and the callback isn't called.
    if (currentTutorialTemplateList.empty() || !parent)
        return;
    // Copied, because the erase destroys the string in the list.
    const std::string name = currentTutorialTemplateList.front();
    currentTutorialTemplateList.erase(currentTutorialTemplateList.begin());

    if (currentGuidedTutorialController)
        currentGuidedTutorialController->GetNode().Destroy();
    auto* step = engine::Instantiate(name, parent)->Get<GuidedTutorialController>();
    step->Init();
    currentGuidedTutorialController = step;
    step->PlayStartTutorial(cts.Renew(), std::move(endCallback), screen).Forget();
}

void GuidedTutorialManager::EndGuidedTutorialMode()
{
    // From here on both Play methods return at once, even if names are still queued.
    isPlayingGuidedTutorialMode = false;
    if (currentGuidedTutorialController)
        currentGuidedTutorialController->GetNode().Destroy();
    cts.Cancel();
}

Task<> GuidedTutorialManager::WaitTapTarget(engine::Node& target, CancellationToken token)
{
    constexpr double LongestAbsence = 3;
    constexpr int MostVainTaps = 3;
    isMainButtonTapped = false; // Earlier taps were no answer to this.
    double lastSeen = engine::Loop::Get().UnscaledTime();
    int taps = 0;
    // Evaluated with each poll. Time counts only while the place exists without a working button,
    // and no scene load or touch block explains that; otherwise lastSeen moves along with now.
    // Taps that end on the place count until the flag is set, so the fourth vain tap ends the
    // wait, as does an absence of more than 3 seconds.
    const auto isLost = [&lastSeen, &taps, place = Ref<engine::Node>(&target)] {
        for (const engine::Touch& touch : engine::Input::Get().Touches()) {
            if (place && touch.phase == engine::TouchPhase::Ended &&
                place->LocalRect().Contains(engine::ScreenToLocal(*place, touch.position)))
                ++taps;
        }
        const double now = engine::Loop::Get().UnscaledTime();
        if (!place || !HistoryManager::IsSceneLoadEnd() || TouchBlock::Instance().Count() > 0 ||
            HasButton(*place))
            lastSeen = now;
        return now - lastSeen > LongestAbsence || taps > MostVainTaps;
    };
    co_await engine::WaitUntil([&] { return isMainButtonTapped || isLost(); }, token);
    // The wait also ends through isLost, which turns true only in a poll where the place still
    // exists; reading the target's name relies on that.
    if (!isMainButtonTapped)
        engine::LogWarning("the guided tutorial goes on: no tap helps at " + target.Name());
    isMainButtonTapped = false;
}

void GuidedTutorialManager::SetExternalScriptIsCompleted()
{
    if (currentGuidedTutorialController)
        currentGuidedTutorialController->SetExternalScriptIsCompleted();
}

} // namespace k7n
