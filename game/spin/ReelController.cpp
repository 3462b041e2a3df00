/*
 * Draws a Reel with a small pool of frame components that are reused as the film moves on.
 * SetupReel resets the pool for a turn, ShowReel follows the reel's travel, and HitDirecting
 * brings the frame in the gate forward, relying on the position that the last ShowReel stored.
 * FilmContent holds the look of a single frame and plays its hit.
 */
#include "game/spin/ReelController.h"

#include "client/frame/services/Spin.h"
#include "client/media/AudioManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <cmath>

namespace k7n::Spin {

using engine::Tweens;

REGISTER_COMPONENT(FilmContent, engine::Component, film, nFilmImage, rFilmImage, srFilmImage, rBadge, srBadge,
                   srFilm, charaIcon, hitIcon, hitText)
REGISTER_COMPONENT(ReelController, engine::Component, filmPrefabList, reelCanvasGroup, streaks, filmParent,
                   hitFilmParent)

namespace {

// Shared by the growing and the fade of the SR film, so that both end together.
constexpr float HitSeconds = 25.0F / 60;
/// Frames on the left of the gate, so that wide screens have no gap.
constexpr int LeftOfGate = 3;

struct HitLook
{
    const char* text;
    std::string_view state;
    std::string_view sound;
};
// Goes by the real rarity, so a raising film is announced as SUPER RARE although it looked plain
// until then.
HitLook LookOf(FilmRarityCode rarity)
{
    switch (rarity) {
    case FilmRarityCode::SR:
        return {"SUPER RARE!", "spin_hiticon_rare", ISpinUtil::SpinSeZoom3};
    case FilmRarityCode::R:
        return {"RARE!", "spin_hiticon_halfrare", ISpinUtil::SpinSeZoom2};
    default:
        return {"HIT!", "spin_hiticon_nomal", ISpinUtil::SpinSeZoom1};
    }
}

} // namespace

// A frame

void FilmContent::ShowLook(FilmRarityCode look, CharacterId character)
{
    // Whatever is neither R nor SR, an unknown kind included, gets the plain look.
    const bool isRare = look == FilmRarityCode::R;
    const bool isVeryRare = look == FilmRarityCode::SR;
    nFilmImage->SetActive(!isRare && !isVeryRare);
    rFilmImage->SetActive(isRare);
    srFilmImage->SetActive(isVeryRare);
    rBadge->SetActive(isRare);
    srBadge->SetActive(isVeryRare);
    const auto number = static_cast<std::uint32_t>(character);
    charaIcon->GetNode().SetActive(number != 0);
    // Zero means no character; the subtraction below would wrap around for it.
    if (number != 0) {
        constexpr std::uint32_t cast = 21;
        // Pictures repeat after 21 characters: number 21 uses picture 21, number 22 uses picture 1
        // again.
        charaIcon->SetSprite((isRare || isVeryRare ? "spin/film/lively-" : "spin/film/calm-") +
                             std::to_string((number - 1) % cast + 1));
    }
}

void FilmContent::ShowData(const FilmData& info)
{
    // The component is reused, so what an earlier hit switched on must go first.
    srFilm->GetNode().SetActive(false);
    hitIcon->SetActive(false);
    // Hides the true rarity of a raising film until HitFilmDirecting reveals it.
    ShowLook(info.IsRaising ? FilmRarityCode::N : info.FilmRarityCode, info.ImageCharaId);
}

void FilmContent::OnTurnStart()
{
    // A scaling that still runs would otherwise overwrite the reset below.
    Tweens::Kill(film);
    film->SetScale(1);
}

Task<> FilmContent::HitFilmDirecting(const FilmData& info, bool isSpeedUp)
{
    const HitLook look = LookOf(info.FilmRarityCode);
    hitText->SetText(look.text);
    hitIcon->SetActive(true);
    hitIcon->Get<engine::Animator>()->Play(look.state);
    audio->PlaySE(ISpinUtil::SpinSeCueSheetName, look.sound);
    if (info.IsRaising) {
        srFilm->GetNode().SetActive(true);
        srFilm->SetAlpha(0);
        // The info is copied, since the reference may be gone when the fade ends. Only then does
        // the frame below take the SR look.
        Tweens::Fade(srFilm, 1, HitSeconds).OnComplete([this, info] {
            ShowLook(FilmRarityCode::SR, info.ImageCharaId);
        });
    }
    co_await Tweens::Scale(film, 1.7F, HitSeconds).SetEase(engine::Ease::OutCubic).Wait();
    // Sped up, the task ends with the growing; otherwise the hit stays a moment longer. The token
    // ties that wait to this component.
    if (!isSpeedUp)
        co_await engine::Delay(200, DestroyToken());
}

// The reel

FilmContent& ReelController::ContentAt(std::int64_t sequence) const
{
    const auto count = static_cast<std::int64_t>(filmPrefabList.size());
    // The second remainder handles places left of the gate at the start: with 8 components,
    // sequence -3 gives 5. The list must not be empty.
    return *filmPrefabList[static_cast<std::size_t>((sequence % count + count) % count)];
}

void ReelController::SetupReel(const Reel& reel)
{
    // Stops the fade that HitDirecting began, which could still be lowering the alpha set next.
    Tweens::Kill(reelCanvasGroup.Get());
    reelCanvasGroup->SetAlpha(1);
    for (const auto& content : filmPrefabList) {
        // Brings back the frame that HitDirecting moved to the other parent.
        content->GetNode().SetParent(filmParent);
        content->OnTurnStart();
    }
    // Far below the sequences of a new turn, which begin at -3, so the ShowReel that follows fills
    // each component anew.
    shown.assign(filmPrefabList.size(), -1'000'000);
    ShowReel(reel);
}

void ReelController::ShowReel(const Reel& reel)
{
    ShowStreaks(reel.Travel());
    inGate = reel.Passed();
    for (int i = 0; i < static_cast<int>(filmPrefabList.size()); ++i) {
        const int place = i - LeftOfGate;
        const std::int64_t sequence = inGate + place;
        FilmContent& content = ContentAt(sequence);
        const auto count = static_cast<std::int64_t>(shown.size());
        std::int64_t& seen = shown[static_cast<std::size_t>((sequence % count + count) % count)];
        // Data is set only when a component takes over another frame, which happens as it goes
        // round; otherwise it just moves. The index matches the one in ContentAt because both
        // lists have the same size.
        if (std::exchange(seen, sequence) != sequence)
            content.ShowData(reel.FilmAt(place));
        // The offset grows from 0 to just under a frame's width, then the sequence steps on and it
        // starts again, which makes the motion look continuous.
        content.GetNode().SetLocalPosition({static_cast<float>(place) * Reel::FilmDist - reel.Offset(), 0});
    }
}

void ReelController::ShowStreaks(double travel)
{
    constexpr double full = 80; // A frame's way at full speed.
    constexpr double tile = 940;
    // Travel falls back to 0 with a new turn, so the way can be negative; the clamp then leaves
    // the streaks invisible.
    const double way = travel - std::exchange(lastTravel, travel);
    streaks->SetAlpha(static_cast<float>(std::clamp(way / full, 0.0, 1.0)));
    // The streaks run 1.37 times as fast as the frames and jump back after each 940, which keeps
    // their position small however long the reel runs.
    streaks->GetNode().SetLocalPosition(
        {static_cast<float>(-std::fmod(travel * 1.37, tile)), streaks->GetNode().LocalPosition().y});
}

void ReelController::Settle()
{
    engine::Sequence swing;
    // The second move ends at 0, where the parent has to be for the frames to line up with the
    // gate.
    swing.Append(Tweens::LocalMoveX(filmParent, -16, 0.05F).SetEase(engine::Ease::OutQuad));
    swing.Append(Tweens::LocalMoveX(filmParent, 0, 0.2F).SetEase(engine::Ease::OutBack));
}

Task<> ReelController::HitDirecting(const FilmData& hit, bool isSpeedUp)
{
    hitFilmParent->SetActive(true);
    FilmContent& content = ContentAt(inGate);
    // Changes the parent before the group fades, so that the hit frame doesn't vanish with the
    // rest.
    content.GetNode().SetParent(hitFilmParent);
    // Not awaited: it runs beside the hit, and the returned task covers only the latter.
    Tweens::Fade(reelCanvasGroup, 0, 0.5F);
    return content.HitFilmDirecting(hit, isSpeedUp);
}

void ReelController::SetReelActive(bool isActive)
{
    GetNode().SetActive(isActive);
    // Also undoes HideHitFilm when the reel is switched on.
    hitFilmParent->SetActive(isActive);
}

} // namespace k7n::Spin
