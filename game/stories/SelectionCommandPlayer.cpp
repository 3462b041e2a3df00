/*
 * Shows up to three answers on buttons and stores the chosen one as a condition of the story. Show
 * fills the buttons, raises selectFlag and waits until SelectButton lowers it or the story is
 * skipped. What is stored is the answer's number in the script, counted from 0, so a shuffled
 * order on the screen doesn't matter to later conditions.
 */
#include "game/stories/SelectionCommandPlayer.h"

#include "client/frame/UtilText.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "game/stories/StoryController.h"

#include <algorithm>
#include <numeric>

namespace k7n::Story {

REGISTER_COMPONENT(StoryChoiceAnimation)
REGISTER_COMPONENT(SelectionCommandPlayer, CommandPlayer, selectContents)

void StoryChoiceAnimation::Play(engine::Sequence& sequence, bool isHeld)
{
    const float seconds = isHeld ? 0.08F : 0.15F;
    sequence.Join(engine::Tweens::Fade(light, isHeld ? 1 : 0, seconds));
    sequence.Join(engine::Tweens::Scale(&GetNode(), isHeld ? 0.97F : 1, seconds));
}

void SelectionCommandPlayer::Awake()
{
    for (std::size_t i = 0; i < selectContents.size(); ++i) {
        // Each callback keeps a copy of its own position, as i goes on counting.
        selectContents[i]->OnClick.Set(
            {this, [this, position = static_cast<int>(i)] { SelectButton(position); }});
        selectContents[i]->GetNode().SetActive(false);
    }
}

Task<> SelectionCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &SelectionCommandPlayer::Show);
}

Task<> SelectionCommandPlayer::Show(const StoryEngine::SelectionCommandType::Show& show,
                                    CancellationToken token)
{
    // On the way to a bookmark the old answers count.
    if (Story().IsSkipping())
        co_return;
    // Within a puzzle nobody can answer.
    if (Story().IsPuzzleStory()) {
        // Counts as the first answer, so that conditions further on have a value.
        Story().SetConditionParam(show.paramName, 0);
        co_return;
    }
    constexpr float fade = 0.2F;
    const std::string messages[] = {show.message1, show.message2, show.message3};
    if (std::ranges::all_of(messages, &std::string::empty))
        co_return; // Nobody could answer.
    const int count = static_cast<int>(std::size(messages));
    order.resize(std::size(messages));
    std::iota(order.begin(), order.end(), 0);
    if (show.showRandom)
        order = Util::GetRandomInt(count);
    selectParamName = show.paramName;
    for (std::size_t i = 0; i < selectContents.size(); ++i) {
        // With an order of {2, 0, 1} the first button shows message3, and pressing it stores 2.
        // There are three entries in order, so there may be no more than three buttons.
        const std::string& message = messages[static_cast<std::size_t>(order[i])];
        MainButton& button = *selectContents[i];
        // An empty answer hides its button but keeps its number: without message2, message3 still
        // stores 2.
        button.GetNode().SetActive(!message.empty());
        if (message.empty())
            continue;
        button.SetText(message);
        auto* group = button.Get<engine::CanvasGroup>();
        group->SetAlpha(0);
        engine::Tweens::Fade(group, 1, fade);
    }
    selectFlag = true;
    // A skip ends the wait without storing an answer.
    co_await engine::WaitUntil([this] { return !selectFlag || Story().skipFlag; }, token);
    HideAnswers();
}

void SelectionCommandPlayer::HideAnswers()
{
    // Lowering the flag also releases a Show that still waits.
    selectFlag = false;
    for (const auto& button : selectContents)
        button->GetNode().SetActive(false);
}

void SelectionCommandPlayer::SelectButton(int position)
{
    // Only the first press counts; later ones, and those before the flag is raised, do nothing.
    if (!std::exchange(selectFlag, false))
        return;
    Story().SetConditionParam(selectParamName, order[static_cast<std::size_t>(position)]);
}

} // namespace k7n::Story
