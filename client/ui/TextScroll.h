#pragma once

#include "client/frame/Mvp.h"
#include "engine/anim/Tween.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {
class Label;
}

namespace k7n {

/// A line of text in a window. One that is longer than the window moves through it, again and again.
class TextScroll : public engine::Component
{
    COMPONENT(TextScroll)

public:
    enum class FontStyle : std::int32_t
    {
        JukeboxMusicTitle,
        JukeboxArtist
    };
    enum class Alignment : std::int32_t
    {
        Left,
        Right
    };

    /// `isMove` lets a long text move; without an immediate start, several labels can be started together.
    void SetText(std::string_view description, bool isMove = true, bool isImmediateSequenceSetup = true,
                 bool isEllipsize = false);
    /// Latin and Japanese letters each in the style's own font.
    void SetText(std::string_view description, FontStyle fontStyle, bool isMove = true,
                 bool isImmediateSequenceSetup = true, bool isEllipsize = false);
    void SetText(int textId);
    void SetPuzzleMapText(std::string_view musicName, std::string_view artistName);

    /// Starts the movement; the extra wait at its end brings labels of different lengths into step.
    void SetSequence(float offsetEndMoveTextInterval);
    /// How much longer than the window the text is, margins included.
    float Distance() const;
    /// How long the way takes, in seconds.
    float Duration() const;
    engine::Node* GetViewport() const { return viewport; }
    engine::Label* GetText() const { return text; }
    void SetContainer(Container* value) { container = value; }

    /// What stands before Latin and before Japanese letters.
    static std::pair<std::string_view, std::string_view> GetFontStyle(FontStyle fontStyle);
    /// Puts tags wherever the script changes.
    static std::string AnalysisText(std::string_view text, std::string_view englishStartTag,
                                    std::string_view japaneseStartTag, std::string_view endTag);

private:
    void ShowText(std::string_view value);
    void SetMoveText(bool isImmediateSequenceSetup);
    void FitToText();
    void EllipsizeText();

    Ref<Container> container;
    Ref<engine::Node> viewport;
    Ref<engine::Label> text;
    float leftOffset = 0;
    float rightOffset = 0;
    Alignment alignment = Alignment::Left;
    engine::Tween sequence;
};

/// Lines that scroll in step, such as a song's title and its artist.
class TextScrollList : public engine::Component
{
    COMPONENT(TextScrollList)

public:
    using Line = std::pair<std::string, TextScroll::FontStyle>;
    /// A text for each line; another number of them changes nothing.
    void SetTexts(const std::vector<Line>& texts, bool isMove, bool isEllipsize);

private:
    std::vector<Ref<TextScroll>> textScrolls;
};

} // namespace k7n
