/*
 * Shows title cards during a story and a banner with the episode at its start. A Show command
 * writes the title to the log, then fades in a fresh copy of the card, waits for the player and
 * removes it. The banner works apart from commands: SetEpisode has to set its text before
 * ShowEpisodeNumber slides it in and out.
 */
#include "game/stories/TitleCommandPlayer.h"

#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/stories/StoryController.h"
#include "game/stories/StoryLog.h"

#include <numeric>

namespace k7n::Story {

using engine::Tweens;

REGISTER_COMPONENT(StoryTitleObjSample, engine::Component, mainTitle, subTitle, group, hall, halls)
REGISTER_COMPONENT(TitleCommandPlayer, CommandPlayer, storyTitleObj, episodeTitleTf, episodeGroup,
                   episodeTitleText, episodeTitleText_2)

void StoryTitleObjSample::Init(const std::string& title, const std::string& second)
{
    mainTitle->SetText(title);
    subTitle->SetText(second);
    mainTitle->GetNode().SetActive(!title.empty());
    subTitle->GetNode().SetActive(!second.empty());
    // Turns the bytes of the title into a number and that into a picture. "AB" gives 65 * 7 + 66 =
    // 521, which with four pictures is index 1. The list must not be empty, as the remainder is
    // taken by its size.
    const std::uint32_t which = std::accumulate(
        title.begin(), title.end(), 0U, [](std::uint32_t sum, unsigned char c) { return sum * 7 + c; });
    hall->SetSprite(engine::Sprite::TryLoad(halls.at(which % halls.size())));
    // Starts invisible so that Show has something to fade in.
    group->SetAlpha(0);
}

void StoryTitleObjSample::Show()
{
    Tweens::Fade(group, 1, 0.5F);
}

Task<> StoryTitleObjSample::UnShow(float seconds)
{
    // Ends a fade-in that may still run; otherwise two tweens would pull the alpha in opposite
    // directions.
    Tweens::Kill(group);
    return Tweens::Fade(group, 0, seconds).Wait();
}

Task<> TitleCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &TitleCommandPlayer::Show);
}

Task<> TitleCommandPlayer::Show(const StoryEngine::TitleCommandType::Show& show, CancellationToken token)
{
    constexpr float leave = 0.4F;
    constexpr double longEnoughToRead = 2;
    // Comes before the check for skipping, so that a skipped title still reaches the log.
    Story().storyLogWindow->SetTitle(show.title, show.subTitle);
    if (Story().IsSkipping())
        co_return;
    const Ref<StoryTitleObjSample> card = engine::Instantiate(storyTitleObj, &GetNode());
    card->Init(show.title, show.subTitle);
    card->Show();
    // At first only MayGoOn ends the wait. When the time is up without it, auto mode is enough as
    // well, so auto mode cannot take the card away before it could be read.
    if (!co_await engine::WaitUntil([this] { return Story().MayGoOn(); }, engine::Within(longEnoughToRead),
                                    token))
        co_await engine::WaitUntil([this] { return Story().MayGoOn() || Story().isAuto; }, token);
    co_await card->UnShow(Story().GetStoryTime(leave));
    card->GetNode().Destroy();
}

// The banner

void TitleCommandPlayer::SetEpisode(std::string kind, std::string title)
{
    episodeTitleText->SetText(kind);
    episodeTitleText_2->SetText(title);
    episodeTitleText_2->GetNode().SetActive(!title.empty());
    if (title.empty()) {
        constexpr float widthOfKind = 360; // A story may begin with messages, which stand beside it.
        episodeTitleTf->SetWidth(widthOfKind);
    }
}

void TitleCommandPlayer::ShowEpisodeNumber()
{
    // An empty kind means there is no banner to show.
    if (!episodeTitleText->Text().empty())
        PlayBanner().Forget();
}

Task<> TitleCommandPlayer::PlayBanner()
{
    constexpr float away = 1200;
    constexpr float move = 0.5F;
    constexpr int stay = 3000;
    // The place of rest, read before anything moves. With x at 100 the banner starts at -1100,
    // slides to 100 and later leaves for -1100 again.
    const float x = episodeTitleTf->AnchoredPosition().x;
    episodeTitleTf->SetAnchoredPosition({x - away, episodeTitleTf->AnchoredPosition().y});
    episodeTitleTf->SetActive(true);
    episodeGroup->SetAlpha(0);
    Tweens::Fade(episodeGroup, 1, move);
    Tweens::MoveX(episodeTitleTf, x, move).SetEase(engine::Ease::OutCubic);
    // Counts from the start of the slide, not from its end, so the time at rest is shorter by the
    // slide.
    co_await engine::Delay(stay, DestroyToken());
    Tweens::Fade(episodeGroup, 0, move);
    co_await Tweens::MoveX(episodeTitleTf, x - away, move)
        .SetEase(engine::Ease::InCubic)
        .Wait(DestroyToken());
    episodeTitleTf->SetActive(false);
    // Put back while hidden, so that the next banner reads the same place of rest.
    episodeTitleTf->SetAnchoredPosition({x, episodeTitleTf->AnchoredPosition().y});
}

} // namespace k7n::Story
