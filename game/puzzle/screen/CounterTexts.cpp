/*
 * Keeps one label for each counter in use and lets its number run up to the target. Show picks the
 * text and starts the count, Place writes and moves it from then on, and Hide frees it for another
 * pid. As -1 marks a free text, it can't be a pid.
 */
#include "game/puzzle/screen/CounterTexts.h"

#include "engine/scene/Templates.h"
#include "engine/text/Label.h"

#include <algorithm>

namespace k7n::Puzzle {

REGISTER_COMPONENT(CounterTexts, engine::Component, countText)

CounterTexts::Text* CounterTexts::Find(int pid)
{
    const auto found = std::ranges::find(texts, pid, &Text::pid);
    return found == texts.end() ? nullptr : &*found;
}

void CounterTexts::Show(int pid, int count, double now)
{
    Text* text = Find(pid);
    if (!text)
        text = Find(-1);
    if (!text) {
        text = &texts.emplace_back();
        text->label = engine::Instantiate(countText, &GetNode());
    }
    text->pid = pid;
    if (count == 0)
        text->count.Set({});
    else
        text->count.Play({{0.2F, {static_cast<float>(count), 0}, engine::Ease::Linear}}, now);
}

void CounterTexts::Hide(int pid)
{
    Text* text = Find(pid);
    if (!text)
        return;
    text->pid = -1;
    text->label->GetNode().SetActive(false);
}

void CounterTexts::Place(int pid, Vec2 position, double now)
{
    Text* text = Find(pid);
    if (!text)
        return;
    // Rounds to the nearest number: 2.5 on the way to 5 reads 3. The label is only written when
    // that number changes; shown starts at -1, so even a first 0 is written.
    const auto count = static_cast<int>(text->count.At(now).x + 0.5F);
    if (std::exchange(text->shown, count) != count)
        text->label->SetText(std::to_string(count));
    text->label->GetNode().SetActive(true);
    text->label->GetNode().SetLocalPosition(position + Vec2{-17, -7});
}

} // namespace k7n::Puzzle
