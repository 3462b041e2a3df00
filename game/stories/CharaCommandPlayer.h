#pragma once

#include "game/stories/CommandPlayer.h"
#include "game/stories/PuppetCommandPlayer.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Image;
}

namespace k7n::Story {

class MobAdjuster;

/// The characters on the stage. Those whose names begin with "po_" (portraits) and "mob_" (extras) are
/// pictures of its own; all others are models, and it hands their commands on.
class CharaCommandPlayer : public CommandPlayer
{
    COMPONENT(CharaCommandPlayer)

public:
    void Init() override;
    Task<> PlayCommand(const Command& command, CancellationToken token) override;

    /// Whether a name is that of a picture; "po_" is taken off it.
    static bool RemoveHeader(std::string& fileName);
    /// None when there is no such picture any more.
    engine::Image* GetKyara(std::string_view systemName) const;
    /// Where they stand, from 0 to 1.
    std::vector<float> Places() const;
    /// Into the light, before all others.
    static void StepForward(engine::Image& image);
    /// Whoever isn't named steps back into the dark.
    void HighlightChara(std::vector<std::string> systemNames);
    /// Shows the named pictures in place of those that show the same people.
    void Replace(const std::vector<std::string>& newFileNames);

private:
    using Core = StoryEngine::CharaCommandType;
    using K7N = StoryEngine::K7NCharaCommandType;

    Task<> Show(const K7N::Show& show, CancellationToken token);
    Task<> Move(const Core::Move& move, CancellationToken token);
    Task<> Scale(const K7N::Scale& scale, CancellationToken token);
    void Change(const K7N::Change& change);
    Task<> Animation(const K7N::Animation& animation, CancellationToken token);
    Task<> Close(const K7N::Close& close, CancellationToken token);
    Task<> ShowFront(const Core::ShowFront& front, CancellationToken token);
    Task<> CloseExcept(const Core::CloseExcept& close, CancellationToken token);
    void HightLight(const Core::HightLight& highLight);

    Task<> PlayModel(const Command& command, CancellationToken token);
    void ShowPicture(const K7N::Show& show, std::string systemName);
    void SwapPicture(std::string fileName, const std::string& newSystemName);
    void UnshowChara(engine::Image* image, float seconds);
    static std::string GetCharaIdInFileName(std::string_view fileName);

    Ref<engine::Image> storyImgPrefab;
    Ref<MobAdjuster> mobAdjuster;
    std::map<std::string, Ref<engine::Image>, std::less<>> dict;
    std::map<std::string, std::string, std::less<>> lastSystemNameDict; ///< Which picture shows a person now.
};

} // namespace k7n::Story
