#pragma once

#include "engine/anim/Tween.h"
#include "game/stories/CommandPlayer.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Image;
}

namespace k7n::Story {

/// Backgrounds and other pictures of the stage.
class ImageCommandPlayer : public CommandPlayer
{
    COMPONENT(ImageCommandPlayer)

public:
    using K7N = StoryEngine::K7NImageCommandType;

    void Init() override;
    Task<> PlayCommand(const Command& command, CancellationToken token) override;

    /// "black" and "white" are no files: they fill the screen.
    static bool IsPlainColor(std::string_view fileName);
    /// The picture is where everything happens from now on.
    static bool IsPlace(const K7N::Show& show);
    /// None when there is no such picture any more.
    engine::Image* Find(std::string_view systemName) const;
    engine::Image* LastBgImage() const { return lastBgImage; }
    /// Whoever stands before a place is in focus, and the place no longer.
    void FocusOnPeople(bool areThere, float seconds);
    /// Everything behind the window blurs.
    void StartBlur();
    void EndBlur();
    static void SetCameraBgColor(const engine::Color& color);

protected:
    void OnDestroy() override;

private:
    using Core = StoryEngine::ImageCommandType;

    Task<> Show(const K7N::Show& show, CancellationToken token);
    Task<> Change(const K7N::Change& change, CancellationToken token);
    Task<> Close(const K7N::Close& close, CancellationToken token);
    void Move(const Core::Move& move);
    void Shadow(const Core::Shadow& shadow);
    void Scale(const Core::Scale& scale);
    void Layer(const Core::Layer& layer);

    void SetPicture(engine::Image& image, const std::string& fileName);
    void MakePlace(engine::Image& image) const;
    /// Fades in or out, in the way that the script names.
    Task<> Reveal(engine::Image& image, std::string_view fadeType, bool isIn, float seconds, float delay);
    Task<> CloseImage(std::vector<std::string> systemNames, K7N::Close how);

    Ref<engine::Image> storyImgPrefab;
    std::map<std::string, Ref<engine::Image>, std::less<>> dict;
    std::map<std::string, std::vector<std::string>, std::less<>> imageNameDict; ///< By the pictures' types.
    Ref<engine::Image> lastBgImage;
    bool hasPeople = false;
    engine::Tween focus;
    bool isBlurred = false;
};

} // namespace k7n::Story
