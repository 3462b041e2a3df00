/*
 * Fades between two background layers when the song changes, and plays the short entry animation
 * of the screen. Fade loads a picture or a movie into the hidden layer, places it, moves it to the
 * front of backgroundContents and fades it in over the old one. A newer call renews the token in
 * change, and the older one checks its token after each wait before it touches the layers again.
 * The entry animation is separate: Play sets the start state, runs a ring and a nodding icon, and
 * lets Burst clear the curtain.
 */
#include "game/music/JukeboxBackground.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/services/Cards.h"
#include "client/media/MovieManager.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "engine/draw/Canvas.h"
#include "game/music/JukeboxLists.h"

#include <algorithm>

namespace k7n::JukeboxTop {

using engine::Tweens;

REGISTER_COMPONENT(JukeboxTopBackground, Component, backgroundContents)
REGISTER_COMPONENT(JukeboxTopLoadingAnimation, Component, curtain, icon, bigCircle, smallCircle)

// The picture

void JukeboxTopBackground::Awake()
{
    for (const BackgroundContent& layer : backgroundContents)
        layer.root->SetAlpha(0);
}

Task<> JukeboxTopBackground::Fade(Own<MusicInfo> song)
{
    // 16 frames at 60 per second.
    constexpr float FadeTime = 0.2667F;
    // fileName is set before loading starts, so a second wish for a picture that is still loading
    // doesn't start it anew. A song without a name leaves the background as it is.
    if (song->BackgroundFileName.empty() || song->BackgroundFileName == fileName)
        co_return;
    fileName = song->BackgroundFileName;
    const CancellationToken token = change.Renew();
    // Copies, not references: the reverse below swaps the elements, and a reference to the front
    // would then mean the other layer.
    const BackgroundContent shown = backgroundContents.front();
    const BackgroundContent next = backgroundContents.back();
    // The front layer may be half faded in. It is made opaque at once, because the layer beneath
    // it is now emptied and reused.
    if (Tweens::Kill(shown.root.Get()) > 0)
        shown.root->SetAlpha(1); // It was still on its way.
    next.root->SetAlpha(0);
    co_await Fill(fileName, next, token);
    // Given up before the swap, so the front element is still the layer that is seen.
    if (token.IsCancellationRequested())
        co_return;
    SetPosition(song->MusicId, next);
    // Swaps [A, B] to [B, A] before the fade, so that a call during the fade already takes B as
    // the shown layer.
    std::ranges::reverse(backgroundContents);
    next.root->GetNode().SetAsLastSibling();
    co_await Tweens::Fade(next.root.Get(), 1, FadeTime).Wait(token);
    // After a cancelled fade the old layer may already carry the newest picture, and hiding it
    // would blank that. The layer may also be gone after the wait.
    if (!token.IsCancellationRequested() && shown.root)
        shown.root->SetAlpha(0);
}

/// Movies have "_m" in their names.
Task<> JukeboxTopBackground::Fill(std::string name, BackgroundContent layer, CancellationToken token)
{
    layer.movieTransform->DestroyChildren();
    // Matches anywhere in the name, not just at the end, so names of still pictures must do
    // without it.
    if (name.find("_m") != std::string::npos)
        co_return co_await ShowMovie(std::move(name), layer, token);
    auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>(std::move(name), token);
    if (!token.IsCancellationRequested())
        layer.image->SetBackground(std::move(picture));
}

/// Below it stands the picture for songs without one, in case that it can't be played.
Task<> JukeboxTopBackground::ShowMovie(std::string name, BackgroundContent layer, CancellationToken token)
{
    layer.image->SetBackground({});
    const Ref<MoviePlayer> player = co_await movieManager->PrepareMovie(
        {.MoviesToPlay = {{name}}, .IsLoop = true}, layer.movieTransform.Get(), token, {});
    if (player)
        co_await movieManager->PlayMovie(player);
}

void JukeboxTopBackground::SetPosition(k7n::MusicId id, const BackgroundContent& layer)
{
    constexpr engine::Vec2 Largest{2100, 1200};
    constexpr engine::Vec2 Center = Largest * 0.5F;
    const engine::Vec2 view = GetNode().Size();
    const auto [position, scale] =
        cardUtil->GetIllustPositionAndScale(static_cast<std::uint32_t>(id), CardIllustType::Jukebox);
    // A zero position means the centre, (1050, 600). Otherwise the offset is taken off: (100, -50)
    // gives (950, 650).
    const engine::Vec2 target = position == engine::Vec2() ? Center : Center - position;
    // A view of 2400 x 1080 is cut to 2100 x 1080.
    const engine::Vec2 resolution{std::min(view.x, Largest.x), std::min(view.y, Largest.y)};
    layer.image->Init(true);
    layer.image->SetResolution(resolution);
    layer.image->SetPlace(target, scale);
    layer.movieTransform->SetLocalPosition(
        cardUtil->CalcCardIllustAnimationPos(Center, scale, resolution, target, true));
    layer.movieTransform->SetScale(scale);
}

// The entry

void JukeboxTopLoadingAnimation::Init()
{
    constexpr float CurtainAlpha = 80.0F / 255;
    GetNode().SetActive(true);
    curtain->SetAlpha(CurtainAlpha);
    icon->SetColor({1, 1, 1, 1});
    icon->GetNode().SetScale(1);
    bigCircle->SetAlpha(0);
    bigCircle->GetNode().SetScale(0.45F);
    smallCircle->SetAlpha(1);
    smallCircle->GetNode().SetScale(0.5F);
    smallCircle->SetFillAmount(0);
}

// The ring fills in 20 frames, the colour takes 4 and the shrinking 1, so Burst starts at frame
// 25. With the interval after it the task ends at frame 40, about 0.67 seconds.
Task<> JukeboxTopLoadingAnimation::Play()
{
    constexpr engine::Color Accent{87 / 255.0F, 1, 213 / 255.0F, 1};
    Init();
    // Not part of entry, so its 22 frames don't lengthen the wait.
    engine::Sequence nod;
    nod.Append(Tweens::Rotate(&icon->GetNode(), -15, 7 * Frame));
    nod.Append(Tweens::Rotate(&icon->GetNode(), 15, 8 * Frame));
    nod.Append(Tweens::Rotate(&icon->GetNode(), 0, 7 * Frame));

    engine::Sequence entry;
    entry.SetTarget(this);
    entry.Append(Tweens::Fill(smallCircle.Get(), 1, 20 * Frame));
    entry.Append(Tweens::ChangeColor(icon.Get(), Accent, 4 * Frame));
    entry.Append(Tweens::Scale(&icon->GetNode(), 0.9F, Frame));
    entry.Join(Tweens::Scale(&smallCircle->GetNode(), 0.45F, Frame));
    entry.AppendCallback([this] { Burst(); });
    // Shorter than the 24 frames of Burst: the caller goes on while the curtain still fades for 9
    // frames.
    entry.AppendInterval(15 * Frame);
    return entry.Wait();
}

void JukeboxTopLoadingAnimation::Burst()
{
    constexpr float Duration = 24 * Frame;
    // Gone at frame 7 of the burst, well before the circles.
    Tweens::Fade(icon.Get(), 0, 2 * Frame).SetDelay(5 * Frame);
    bigCircle->SetAlpha(1);
    Tweens::Scale(&bigCircle->GetNode(), 1.3F, Duration);
    Tweens::Fade(bigCircle.Get(), 0, Duration);
    Tweens::Scale(&smallCircle->GetNode(), 0.6F, Duration);
    Tweens::Fade(smallCircle.Get(), 0, Duration);
    // Switches the node off only when the longest fades are through; Init switches it on again for
    // the next Play.
    Tweens::Fade(curtain.Get(), 0, Duration).OnComplete([this] { GetNode().SetActive(false); });
}

} // namespace k7n::JukeboxTop
