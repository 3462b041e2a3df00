#pragma once

#include "client/models/PuppetPlacement.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Material.h"
#include "engine/scene/Component.h"
#include "game/puzzle/rules/board/PuzzleUtil.h"
#include "game/puzzle/rules/play/Part.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {
class AudioManager;
class ICharacterUtil;
class ICostumeUtil;
class ITable;
class PuppetController;
struct MstCharacterPuzzleMotion;
} // namespace k7n

namespace k7n::Puzzle {

/// How important a line of the leader's is: the smaller, the more.
enum class VoicePriority : std::int32_t
{
    S,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    None
};

/// The leader stands beside the board, answers what happens there, and comes along to the result.
class PuzzlePuppetCharacter final : public engine::Component
{
    COMPONENT(PuzzlePuppetCharacter)

public:
    Task<> Init(CharacterId character, ITable& table, ICharacterUtil& characterUtil,
                ICostumeUtil& costumeUtil);

    /// White for a moment.
    Task<> Flash();
    /// Ends with the line, or at once when another one goes first.
    Task<> PlayVoiceAndAnimation(PuzzleVoiceType type);
    /// Others speak, or a story is told. A line that sounds breaks off. Whoever forbids it allows it again.
    void AllowToPlayVoice(bool allow);

    /// Comes in on the result screen, takes the rank as it deserves, and calls back when the last line is
    /// said.
    Task<> PlayResultAnimation(PuzzleScoreRank rank, engine::Node* parent, engine::Delegate<void()> callback);
    void SkipResultAnimation();
    /// Comes into the window that tells of a lost play, and wants to try again.
    void ComfortPlayer(engine::Node* parent);
    /// Sees from there how the cards of the team grow.
    void TurnToTeam(engine::Node* parent);

private:
    /// A line with what the leader does meanwhile.
    struct VoiceData
    {
        std::string voiceFileName;
        std::vector<const MstCharacterPuzzleMotion*> animationList;
    };

    struct Reaction
    {
        std::string_view body;
        std::string_view face;
    };
    /// From a hand on the heart to a jump for joy, and not always the same.
    static Reaction ReactionTo(PuzzleScoreRank rank);

    void LoadLines(ITable& table);
    Task<> PreloadVoice();
    Task<> GeneratePuppet(std::string filename);
    bool isAllowedToPlayVoice() const { return silences == 0; }
    bool CanSpeak(PuzzleVoiceType type) const;
    Task<> Count2FramesForReplace(int mine);
    Task<> PlaySingleVoice(const VoiceData& voice, CancellationToken token);
    void ResetMotion();
    void ChangePuppetParent(engine::Node* parent);
    void OnDestroy() override;

    Inject<AudioManager> audio;
    Ref<engine::Node> puppetParent;
    Ref<PuppetCharacterPosAndScaleData> puppetCharacterPosAndScaleData;
    Ref<PuppetCharacterPosAndScaleData> puppetCharacterPosAndScaleDataOnResult;

    CharacterId characterId{};
    Ref<PuppetController> puppetController;
    Own<engine::Material> puppetFlashMat;
    std::string voiceSheetName;
    std::map<PuzzleVoiceType, std::vector<VoiceData>> voiceDataDict;
    std::optional<Reaction> ending; ///< Once the play is over.

    PuzzleVoiceType currentVoiceType = PuzzleVoiceType::None;
    int line = 0; ///< Counts them, so that one that was replaced leaves the newer alone.
    engine::CancellationSource voiceCts;
    int silences = 0; ///< They may overlap.
    bool canReplaceVoice = true;
    bool resultAnimationIsSkipped = false;
};

} // namespace k7n::Puzzle
