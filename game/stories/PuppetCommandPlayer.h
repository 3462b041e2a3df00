#pragma once

#include "client/models/PuppetController.h"
#include "client/models/PuppetLighting.h"
#include "game/stories/CommandPlayer.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {
class ITable;
}

namespace k7n::Story {

/// Whether two places are on the screen.
enum class SplitMode : std::int32_t
{
    None,
    TwoWay
};

/// The character models on the stage.
class PuppetCommandPlayer : public CommandPlayer
{
    COMPONENT(PuppetCommandPlayer)

public:
    void Init() override;
    Task<> PlayCommand(const Command& command, CancellationToken token) override;

    /// None when nobody of that name is there.
    PuppetController* Find(std::string_view systemName) const;
    /// Puts another model where somebody stands.
    void Replace(const std::string& systemName, const std::string& newFileName);
    /// The light of a place falls on everybody; an empty name is no light of its own.
    void SetLightingLayerList(std::string_view backgroundName);
    /// The others make room for the second place and come back from there.
    void ChangeSplitMode(SplitMode splitMode, std::string_view splitCharacter, float seconds);
    /// People are in focus, and the place only while it is empty. The heroine turns to who is there.
    void FocusPlace() const;
    /// Whoever listens stands in the shade a little, also while the heroine speaks.
    void LightSpeakers(const std::vector<std::string>& speakers, bool isHeroine);
    /// What the tag leaves out stays as it is.
    static void Act(PuppetController& model, const EmotionNames& emotion);

private:
    using Core = StoryEngine::PuppetCommandType;
    using K7N = StoryEngine::K7NPuppetCommandType;

    /// Where and how large a size shows somebody.
    struct Placing
    {
        k7n::CharacterId CharacterId{};
        engine::Vec2 Position;
        float Scale = 1;
        FIELDS(CharacterId, Position, Scale)
    };
    using Placings = std::vector<Placing>;
    struct Actor
    {
        Ref<PuppetController> model;
        std::string size; ///< "l", "s" or nothing.
        /// Where the script has put him last, and before the second place came.
        engine::Vec2 place{0.5F, 0};
        std::optional<engine::Vec2> placeBeforeSplit{};
        bool isCloseAfterSplit = false; ///< There is no room for a close-up beside somebody else.
    };

    void Show(const K7N::Show& show);
    void Close(const K7N::Close& close);
    void Scale(const K7N::Scale& scale);
    void Move(const Core::Move& move);
    void Anim(const Core::Anim& anim);
    void Expression(const Core::Expression& expression);
    void Layer(const Core::Layer& layer);
    void ShowFront(const Core::ShowFront& front);
    void CloseExcept(const Core::CloseExcept& close);

    Actor* FindActor(std::string_view systemName);
    const Placing& PlacingOf(std::string_view name, std::string_view size) const;
    engine::Vec2 GetAdjustPos(engine::Vec2 place, std::string_view name, std::string_view size) const;
    void SetScale(Actor& actor, std::string_view size, std::string_view name, float seconds);
    void SetSizeClass(Actor& actor, std::string_view name, std::string_view size, float seconds);
    void ApplyLighting(PuppetController& model) const;
    static void Leave(PuppetController* model, float seconds);
    void MoveTo(Actor& actor, std::string_view name, engine::Vec2 place, float seconds);

    Inject<ITable> table;
    Placings puppetOffset;
    Placings puppetOffsetBig;
    Placings puppetOffsetSmall;
    std::map<std::string, Actor, std::less<>> dict;
    PuppetLightingConverter::List lightingLayerList;
    Own<engine::Texture> placePicture; ///< Its colours fall on everybody.
};

} // namespace k7n::Story
