#pragma once

#include "game/stories/CommandPlayer.h"

#include <string>
#include <vector>

namespace engine {
class CanvasGroup;
class Image;
class Label;
} // namespace engine

namespace k7n::Story {

/// A title in the middle of the screen.
class StoryTitleObjSample : public engine::Component
{
    COMPONENT(StoryTitleObjSample)

public:
    void Init(const std::string& title, const std::string& subTitle);
    void Show();
    Task<> UnShow(float seconds);

private:
    Ref<engine::Label> mainTitle;
    Ref<engine::Label> subTitle;
    Ref<engine::CanvasGroup> group;
    Ref<engine::Image> hall;
    std::vector<std::string> halls; ///< Pictures of those who watch. A title always has the same ones.
};

/// Title cards, and the banner that says which episode begins.
class TitleCommandPlayer : public CommandPlayer
{
    COMPONENT(TitleCommandPlayer)

public:
    Task<> PlayCommand(const Command& command, CancellationToken token) override;
    /// What the banner will say; nothing for tutorials.
    void SetEpisode(std::string kind, std::string title);
    void ShowEpisodeNumber();

private:
    Task<> Show(const StoryEngine::TitleCommandType::Show& show, CancellationToken token);
    Task<> PlayBanner();

    Ref<StoryTitleObjSample> storyTitleObj;
    Ref<engine::Node> episodeTitleTf;
    Ref<engine::CanvasGroup> episodeGroup;
    Ref<engine::Label> episodeTitleText;
    Ref<engine::Label> episodeTitleText_2;
};

} // namespace k7n::Story
