/*
 * Fades a band with two texts in, holds it and fades it out again, all in one coroutine. Calls may
 * overlap, so each takes its own number, and a call that finds a newer number leaves the band
 * alone.
 */
#include "game/puzzle/screen/Announcement.h"

#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"

namespace k7n::Puzzle {

REGISTER_COMPONENT(Announcement, engine::Component, band, WordText, NoteText)

Task<> Announcement::Show(std::string_view word, std::string_view note, float seconds)
{
    constexpr float FadeSeconds = 0.2F;
    const int mine = ++shown;
    band->GetNode().SetActive(true);
    WordText->SetText(word);
    NoteText->SetText(note);
    WordText->GetNode().SetScale(1.25F);
    engine::Tweens::Scale(&WordText->GetNode(), 1, FadeSeconds * 2);
    co_await engine::Tweens::Fade(band.Get(), 1, FadeSeconds).Wait(DestroyToken());
    // The hold is what both fades leave of the time: 2 seconds give about 1600 ms.
    co_await engine::Delay(static_cast<int>((seconds - 2 * FadeSeconds) * 1000), DestroyToken());
    // A newer word has taken the place.
    if (mine != shown)
        co_return;
    co_await engine::Tweens::Fade(band.Get(), 0, FadeSeconds).Wait(DestroyToken());
    if (mine == shown)
        band->GetNode().SetActive(false);
}

} // namespace k7n::Puzzle
