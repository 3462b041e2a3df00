// A turn as it is seen: the reel, the film that is hit, and the scene of the small characters.
#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/services/Spin.h"
#include "client/spinsets/SpinCostume.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"
#include "game/spin/SpinSceneView.h"
#include "schema/master/SpinScenes.h"

#include <algorithm>
#include <cmath>

namespace k7n::Spin {

using engine::Tweens;

// The reel.

void SpinSceneView::SetBg(RareConfirmedDirectingType type)
{
    // Both lists change together, so the cover that follows a scene matches the background behind
    // it. Type 1 leaves only the second node of each list active; a number past the end would
    // leave none.
    for (const auto* patterns : {&bgPatterns, &bgOnScreenPatterns}) {
        for (std::size_t i = 0; i < patterns->size(); ++i)
            (*patterns)[i]->SetActive(i == static_cast<std::size_t>(type));
    }
}

void SpinSceneView::ShowTurnStartMotions(RareConfirmedDirectingType type)
{
    // Picked by the number of the type, which must therefore lie between 0 and 2.
    constexpr std::string_view sounds[] = {ISpinUtil::SpinSeReelStart1, ISpinUtil::SpinSeReelStart2,
                                           ISpinUtil::SpinSeReelStart3};
    PlaySE(sounds[static_cast<std::size_t>(type)]);
    reelController->SetReelActive(true);
    spinHitFrameAnimator->GetNode().SetActive(false);
    HideHitEffect();
    // With type 2, for instance, the first two prompts are switched off and skipped, and only the
    // third is started.
    for (std::size_t i = 0; i < spinTapAnimators.size(); ++i) {
        const bool isUsed = i == static_cast<std::size_t>(type);
        spinTapAnimators[i]->GetNode().SetActive(isUsed);
        if (!isUsed)
            continue;
        // ShowHitEffect set this flag in an earlier turn; without the reset the prompt would start
        // as already tapped.
        spinTapAnimators[i]->SetBool("IsTap", false);
        spinTapAnimators[i]->Play("spin_tap_start");
    }
}

void SpinSceneView::ShowHitEffect()
{
    hitEffect->SetActive(true);
    // The type of the turn isn't known here, so every prompt is told, though only one of them is
    // active.
    for (const auto& animator : spinTapAnimators)
        animator->SetBool("IsTap", true);
}

void SpinSceneView::HideHitEffect()
{
    for (engine::Node* effect : {hitEffect.Get(), hitREffect.Get(), hitSREffect.Get()})
        effect->SetActive(false);
}

void SpinSceneView::HideFilmAtBeforeGame()
{
    // The glow and the frame belong to a film that was hit, so they go together with the reel.
    spinHitFrameAnimator->GetNode().SetActive(false);
    HideHitEffect();
    reelController->SetReelActive(false);
}

Task<> SpinSceneView::HitFilmMotion(const FilmData& hit, bool isSpeedUp)
{
    // A copy, because the caller's film might be gone by the time the waits below are over.
    const FilmData film = hit;
    spinHitFrameAnimator->GetNode().SetActive(true);
    spinHitFrameAnimator->Play("spin_hitframe");
    reelController->Settle();
    co_await engine::Delay(500, DestroyToken());
    // At most one of the two lights up; a film of another rarity gets neither.
    hitREffect->SetActive(film.FilmRarityCode == FilmRarityCode::R);
    hitSREffect->SetActive(film.FilmRarityCode == FilmRarityCode::SR);
    // Rarity codes count one higher than the backgrounds: code 1 gives 0 and code 3 gives 2. The
    // clamp keeps any other code within the three, so 0 also gives 0 and 5 gives 2.
    const int grade = std::clamp(static_cast<int>(film.FilmRarityCode) - 1, 0, 2);
    SetBg(static_cast<RareConfirmedDirectingType>(grade));
    co_await reelController->HitDirecting(film, isSpeedUp);
    if (!isSpeedUp)
        co_await engine::Delay(300, DestroyToken());
}

// The cut-in.

Task<> SpinSceneView::FillCutIn(const CharaCutIn& cutIn, std::vector<CharacterId> charaIds)
{
    // Which places are taken, by the number of characters.
    static const std::vector<std::size_t> Places[] = {{2}, {2, 3}, {1, 2, 4}, {1, 2, 3, 4}, {0, 1, 2, 4, 5}};
    // Keeps the nodes at hand across the loads below, whatever happens to the cut-in meanwhile.
    const std::vector<Ref<engine::Node>> slots = cutIn.slots;
    for (const auto& slot : slots)
        slot->SetActive(false);
    // There are places for five at most, so seven characters become five. With none, the loop
    // never runs and the row count - 1 isn't looked up.
    const std::size_t count = std::min(charaIds.size(), std::size(Places));
    for (std::size_t i = 0; i < count; ++i) {
        // Three characters take the slots 1, 2 and 4. A cut-in with too few slots makes at()
        // throw.
        const Ref<engine::Node> slot = slots.at(Places[count - 1][i]);
        // Those on the left look to the right, and the others at them.
        const CostumeMiniId costume = SpinCostumeOf(*userData, charaIds[i]);
        // The left half is rounded up: of three characters the first two get the R picture and the
        // last one the L picture, and of five the first three get R.
        auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>(
            i < (count + 1) / 2 ? Util::GetSpinCutinRFileName(costume) : Util::GetSpinCutinLFileName(costume),
            DestroyToken());
        // A picture that failed to load leaves its slot hidden. This must be asked before the next
        // line moves the picture away.
        slot->SetActive(picture != nullptr);
        slot->FindDeep("Picture")->Get<engine::Image>()->SetSprite(std::move(picture));
    }
}

Task<> SpinSceneView::ShowRareCutIn(std::vector<CharacterId> charaIds, FilmRarityCode filmRarityCode,
                                    float speed)
{
    const bool isBest = filmRarityCode == FilmRarityCode::SR;
    const CharaCutIn& cutIn = isBest ? charaCutInSR : charaCutInR;
    // Only the lesser cut-in is shuffled; for SR the caller's order stands. As FillCutIn drops
    // those after the fifth, the shuffle also decides who is seen in a larger group.
    if (!isBest)
        engine::Random::Common().Mix(charaIds);
    // Waits for all pictures first, so that neither the sound nor the motion starts with empty
    // slots.
    co_await FillCutIn(cutIn, std::move(charaIds));
    PlaySE(isBest ? ISpinUtil::SpinSeCutIn2 : ISpinUtil::SpinSeCutIn1);
    const Ref<engine::Animator> animator = cutIn.animator;
    animator->GetNode().SetActive(true);
    animator->SetSpeed(speed);
    // Kept and awaited last, because the film has to be hidden while the motion is still under
    // way.
    const Task<> played = animator->PlayToEnd("spin_cutin");
    constexpr float covered = 200; // The film would look out from behind the characters.
    // A faster motion covers the film sooner: at speed 2 the wait is 100 ms instead of 200.
    co_await engine::Delay(static_cast<int>(covered / speed), DestroyToken());
    reelController->HideHitFilm();
    co_await played;
}

void SpinSceneView::SetupCharacterCutIn()
{
    charaCutInR.animator->GetNode().SetActive(false);
    charaCutInSR.animator->GetNode().SetActive(false);
}

// The scene.

Task<> SpinSceneView::ShowMiniCharaDirecting(SpinSetId setId, std::vector<CharacterId> itemDropCharaList,
                                             StoryExps storyExpDict, float speed)
{
    // Filled before storyExpDict is moved into the player below. Everyone in that map gets a
    // costume, with or without an item drop.
    SpinMiniCharaDirectingPlayer::Costumes costumes;
    for (const auto& [character, exp] : storyExpDict)
        costumes[character] = SpinCostumeOf(*userData, character);
    // Those who are alone on the stage would be lost on it.
    const float zoom = costumes.size() > 3 ? 1 : costumes.size() == 3 ? 1.1F : 1.22F;
    spinMiniCharaDirectingPlayer->SetZoom(zoom);
    // The scopes get the same scale and rise as the stage, or the frames would sit beside what
    // they are to show.
    scopes->SetScale(zoom);
    scopes->SetLocalPosition({0, SpinMiniCharaDirectingPlayer::RiseOf(zoom)});
    PlaySE(ISpinUtil::SpinSeFilmStart);
    // This isn't a coroutine: the stage is set up during the call, and the caller waits on the
    // player's own task.
    return spinMiniCharaDirectingPlayer->Play(setId, std::move(costumes), std::move(itemDropCharaList),
                                              std::move(storyExpDict), speed);
}

void SpinSceneView::OnOpenMiniCharaDirecting()
{
    reelController->HideHitFilm();
    spinHitFrameAnimator->GetNode().SetActive(false);
    snapButton->GetNode().SetActive(true);
    SetSnapButtonEnable(true);
    // A gauge still running down from the last scene would otherwise go on emptying the one filled
    // here.
    Tweens::Kill(snapGauge.Get());
    snapGauge->SetFillAmount(1);
    SetDirectingStartTimeAction();
    HideHitEffect();
}

void SpinSceneView::SetSnapButtonEnable(bool isEnabled)
{
    isEnabled ? snapButton->ShowButton() : snapButton->HideButton();
}

void SpinSceneView::DecreaseSnapGauge(float duration)
{
    // Runs evenly, so the gauge's length shows the share of time that is left.
    Tweens::Fill(snapGauge, 0, duration).SetEase(engine::Ease::Linear);
}

Task<> SpinSceneView::PlaySnapshotFlashDirecting(const MstSpinSnapshot& snapshot, float preFlash,
                                                 float postFlash, float speed)
{
    // No second snapshot can be asked for during the flash. The button comes back when the next
    // scene opens.
    SetSnapButtonEnable(false);
    const auto distance = [&](const ScopeImage& scope) {
        return std::abs(static_cast<double>(scope.Size) - snapshot.SnapshotScale);
    };
    // For a scale of 260 and sizes 200 and 300, the distances are 60 and 40, so 300 is taken. Of
    // two equally near, the first in the list wins.
    const auto nearest = std::ranges::min_element(scopeImageList, {}, distance);
    if (nearest == scopeImageList.end())
        co_return;
    for (const ScopeImage& scope : scopeImageList)
        scope.Animator->GetNode().SetActive(false);
    const Ref<engine::Animator> frame = nearest->Animator;
    // The snapshot is read only before the first wait, so the reference needn't last any longer.
    frame->GetNode().SetLocalPosition(
        {static_cast<float>(snapshot.SnapshotXPosition), static_cast<float>(snapshot.SnapshotYPosition)});
    const auto size = static_cast<float>(snapshot.SnapshotScale);
    frame->GetNode().SetSizeDelta({size, size}); // Exactly what the picture will show.
    frame->GetNode().SetActive(true);
    frame->SetSpeed(speed);
    frame->Play("spin_scope");
    constexpr float flash = 0.8F; // The part of the time after which the picture is taken.
    // Only the sum of the two times counts: 0.6 and 0.4 seconds make 1000 ms, with the camera's
    // sound after 800 and the frame gone about 200 later.
    const float milliseconds = (preFlash + postFlash) * 1000;
    co_await engine::Delay(static_cast<int>(flash * milliseconds), DestroyToken());
    PlaySE(ISpinUtil::SpinSeCamera);
    co_await engine::Delay(static_cast<int>((1 - flash) * milliseconds), DestroyToken());
    frame->GetNode().SetActive(false);
}

void SpinSceneView::CloseMiniCharaDirecting()
{
    // Nobody waits for the fade; the task runs on by itself.
    CloseDirecting().Forget();
}

Task<> SpinSceneView::CloseDirecting()
{
    // Made clear before it is switched on, or the cover would flash up at full strength.
    bgOnScreenCanvasGroup->SetAlpha(0);
    bgOnScreenCanvasGroup->GetNode().SetActive(true);
    snapButton->GetNode().SetActive(false);
    co_await Tweens::Fade(bgOnScreenCanvasGroup, 1, 0.2F).Wait(DestroyToken());
    // Only now is the stage hidden completely, so its end isn't seen. The cover then goes at once
    // and reveals the picture behind it.
    spinMiniCharaDirectingPlayer->Close();
    bgOnScreenCanvasGroup->GetNode().SetActive(false);
}

} // namespace k7n::Spin
