#pragma once

#include "client/frame/Mvp.h"
#include "engine/draw/Image.h"
#include "schema/enums/Puzzle.h"

namespace engine {
class Label;
}

namespace k7n {
class ICharacterUtil;
class IEventUtil;
class ITable;
class ITextUtil;
class IUserData;
struct MstPuzzleMap;
} // namespace k7n

namespace k7n::PuzzleMap {

/// Whose terminal it is, and how far the player is there.
class PuzzleMapTerminalLabel : public engine::Component
{
    COMPONENT(PuzzleMapTerminalLabel)

public:
    struct Words
    {
        std::string affiliation;
        engine::Color color;
        std::string characterJpnName; ///< Empty for an event, which has a logo.
        std::string characterEngName;
        std::uint32_t niceCount = 0;
        std::uint64_t totalHighScore = 0;
        Own<engine::Sprite> eventLogo;
    };
    void Show(const Words& words);

private:
    Ref<engine::Label> affiliationLabelText;
    Ref<engine::Graphic> affiliationColorUi;
    Ref<engine::Node> nameArea;
    Ref<engine::Label> characterJpnNameText;
    Ref<engine::Label> characterEngNameText;
    Ref<engine::Node> niceCountArea;
    Ref<engine::Label> niceCountText;
    Ref<engine::Label> totalHighScoreText;
    Ref<engine::Image> eventLogo;
};

/// The label of the chosen terminal. A copy with the words of the one before leaves the screen while it
/// comes.
class PuzzleMapTerminalLabelInfo : public engine::Component
{
    COMPONENT(PuzzleMapTerminalLabelInfo)

public:
    void SetStaffInfo(PuzzleMapId puzzleMapId, std::uint64_t score);
    /// Puts onto the copy what the label says.
    void Equaling();

private:
    using Words = PuzzleMapTerminalLabel::Words;
    Words WordsOf(const MstPuzzleMap& map);
    Task<> ShowLogo(EventId event, CancellationToken token);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IEventUtil> eventUtil;
    Inject<ICharacterUtil> characterUtil;
    Inject<ITextUtil> textUtil;
    Ref<PuzzleMapTerminalLabel> label;
    Ref<PuzzleMapTerminalLabel> outgoing;
    Words words;
    engine::CancellationSource eventLogoCts;
};

} // namespace k7n::PuzzleMap
