/*
 * Shows a line of text in a window and, as asked, scrolls it in an endless loop or cuts it with
 * dots when it is too long. The text may first be split into Latin and Japanese runs with font
 * tags; the label is then sized to it, and its width against the window gives the distance and
 * duration of the movement. Sizing has to come before anything that asks for the distance.
 * TextScrollList sizes several lines first and starts them afterwards, so that their loops last
 * equally long.
 */
#include "client/ui/TextScroll.h"

#include "client/frame/TextUtil.h"
#include "engine/text/Label.h"
#include "engine/text/Utf.h"

#include <algorithm>

namespace k7n {

using engine::Sequence;
using engine::Tweens;
using engine::Vec2;

REGISTER_COMPONENT(TextScroll, Component, viewport, text, leftOffset, rightOffset, alignment)
REGISTER_COMPONENT(TextScrollList, Component, textScrolls)

namespace {

/// Seconds for each unit of the way.
constexpr float SecondsPerUnit = 0.04F;

constexpr std::string_view EndTag = "</size></material></font>";

/// The fonts of a text in two scripts.
struct ScriptTags
{
    std::string_view english;
    std::string_view japanese;
};
constexpr ScriptTags JukeboxMusic{
    R"(<font="Urbanist-Bold SDF"><material=Materials/Urbanist-Bold Atlas_White><size=32>)",
    R"(<font="Assets/NotoSansJP-Bold SDF"><material=Materials/NotoSansJP-Bold_White><size=30>)"};
constexpr ScriptTags JukeboxArtist{
    R"(<font="Urbanist-Bold SDF"><material=Materials/Urbanist-Bold Atlas_White><size=22>)",
    R"(<font="Assets/NotoSansJP-Bold SDF"><material=Materials/NotoSansJP-Bold_White><size=20>)"};
constexpr ScriptTags PuzzleMapMusic{
    R"(<font="Urbanist-Bold SDF"><material=Materials/Urbanist-Bold Atlas_shadow><size=28>)",
    R"(<font="Assets/NotoSansJP-Bold SDF"><material=Materials/NotoSansJP-Bold_shadow><size=26>)"};
constexpr ScriptTags PuzzleMapArtist{
    R"(<font="Urbanist-Bold SDF"><material=Materials/Urbanist-Bold Atlas_shadow><size=18>)",
    R"(<font="Assets/NotoSansJP-Bold SDF"><material=Materials/NotoSansJP-Bold_shadow><size=16>)"};

std::string Styled(std::string_view text, const ScriptTags& tags)
{
    return TextScroll::AnalysisText(text, tags.english, tags.japanese, EndTag);
}

/// Hiragana, katakana and the common ideographs; everything else counts as Latin.
bool IsJapanese(char32_t code)
{
    // Punctuation such as U+3002 lies outside both ranges and is thus set in the Latin font, as
    // are spaces and digits.
    return (code >= 0x3040 && code <= 0x30FF) || (code >= 0x4E00 && code <= 0x9FFF);
}

/// Where the last letter ends; behind it come only tags.
std::size_t EndOfLetters(std::u32string_view text)
{
    // Walks back over whole tags: with two letters and a closing tag of seven characters, the end
    // goes from 9 to 2, where the second letter stops it. A closing bracket with no opening one
    // before it counts as a letter.
    std::size_t end = text.size();
    while (end > 0 && text[end - 1] == U'>') {
        const std::size_t start = text.rfind(U'<', end - 1);
        if (start == std::u32string_view::npos)
            break;
        end = start;
    }
    return end;
}

} // namespace

std::pair<std::string_view, std::string_view> TextScroll::GetFontStyle(FontStyle fontStyle)
{
    switch (fontStyle) {
    case FontStyle::JukeboxMusicTitle:
        return {JukeboxMusic.english, JukeboxMusic.japanese};
    case FontStyle::JukeboxArtist:
        return {JukeboxArtist.english, JukeboxArtist.japanese};
    }
    return {};
}

std::string TextScroll::AnalysisText(std::string_view text, std::string_view englishStartTag,
                                     std::string_view japaneseStartTag, std::string_view endTag)
{
    std::string result;
    bool isFirst = true;
    bool wasJapanese = false;
    for (const char32_t code : engine::ToUtf32(text)) {
        const bool isJapanese = IsJapanese(code);
        // The first letter opens a run whatever its script; after that, one run is closed and
        // another opened where the script changes. A Latin letter followed by a kana gives two
        // tagged runs, and an empty text gets no tags.
        if (isFirst || isJapanese != wasJapanese) {
            if (!isFirst)
                result += endTag;
            result += isJapanese ? japaneseStartTag : englishStartTag;
        }
        engine::AppendUtf8(result, code);
        isFirst = false;
        wasJapanese = isJapanese;
    }
    if (!isFirst)
        result += endTag;
    return result;
}

// Texts

void TextScroll::ShowText(std::string_view value)
{
    // The running movement was worked out for the old text's width, so it is stopped before the
    // text changes.
    sequence.Kill();
    text->SetText(value);
}

void TextScroll::SetText(std::string_view description, bool isMove, bool isImmediateSequenceSetup,
                         bool isEllipsize)
{
    ShowText(description);
    if (isMove) {
        SetMoveText(isImmediateSequenceSetup);
        return;
    }
    FitToText();
    if (isEllipsize)
        EllipsizeText();
}

void TextScroll::SetText(std::string_view description, FontStyle fontStyle, bool isMove,
                         bool isImmediateSequenceSetup, bool isEllipsize)
{
    const auto [english, japanese] = GetFontStyle(fontStyle);
    SetText(AnalysisText(description, english, japanese, EndTag), isMove, isImmediateSequenceSetup,
            isEllipsize);
}

void TextScroll::SetText(int textId)
{
    // Without a container or its text service, the old text and its movement are left as they are.
    ITextUtil* textUtil = container ? container->TryResolve<ITextUtil>() : nullptr;
    if (!textUtil)
        return;
    sequence.Kill();
    textUtil->SetLabelText(text, textId);
    SetMoveText(true);
}

void TextScroll::SetPuzzleMapText(std::string_view musicName, std::string_view artistName)
{
    ShowText(Styled(musicName, PuzzleMapMusic) + Styled(" / " + std::string(artistName), PuzzleMapArtist));
    SetMoveText(true);
}

void TextScroll::SetMoveText(bool isImmediateSequenceSetup)
{
    FitToText();
    if (isImmediateSequenceSetup)
        SetSequence(0);
}

void TextScroll::FitToText()
{
    engine::Node& node = text->GetNode();
    node.SetSizeDelta(text->PreferredSize());
    node.SetAnchoredPosition({});
}

/// Takes letters away until the rest fits, and says so with dots. A window that is too narrow for anything
/// shows the dots alone.
void TextScroll::EllipsizeText()
{
    if (Distance() <= 0)
        return;
    std::u32string rest = engine::ToUtf32(text->Text());
    std::size_t end = EndOfLetters(rest);
    // Removes the last letter and finds the end of the one before it, skipping tags, including
    // those of a run that has become empty.
    const auto shorten = [&] {
        if (end > 0)
            rest.erase(end - 1, 1);
        end = EndOfLetters(rest);
    };
    while (Distance() > 0 && end > 0) {
        shorten();
        text->SetText(engine::ToUtf8(rest));
        // Distance reads the node's size, so it has to be brought up to date in each round, or the
        // loop wouldn't see the text shrink.
        text->GetNode().SetSizeDelta(text->PreferredSize());
    }
    // Two more letters make room for the dots: if ABCDE is the first to fit, ABC... is shown. The
    // dots go in before the closing tags and so take the last letter's font.
    shorten();
    shorten();
    text->SetText(engine::ToUtf8(rest.insert(end, U"...")));
}

// Movement

float TextScroll::Distance() const
{
    return text->GetNode().SizeDelta().x - viewport->Size().x + leftOffset + rightOffset;
}

float TextScroll::Duration() const
{
    return Distance() * SecondsPerUnit;
}

void TextScroll::SetSequence(float offsetEndMoveTextInterval)
{
    constexpr float Rest = 2;
    const bool isLeft = alignment == Alignment::Left;
    if (!isLeft && alignment != Alignment::Right)
        throw std::invalid_argument("a text scrolls to the left or to the right");
    // With a text of 500, a window of 300 and no margins, the distance is 200. Aligned left, the
    // text goes from 0 to -200, aligned right from 200 to 0, so both begin with the start of the
    // text in view and move left for 8 seconds.
    const float distance = Distance();
    const float rest = isLeft ? leftOffset : -rightOffset;
    const float start = isLeft ? leftOffset : distance - rightOffset;
    const float end = isLeft ? -distance : -rightOffset;

    engine::Node& node = text->GetNode();
    // Positions count from this edge, so anchors and pivot are set before them.
    const Vec2 edge{isLeft ? 0.0F : 1.0F, 0.5F};
    node.SetAnchors(edge, edge);
    node.SetPivot(edge);
    node.SetAnchoredPosition({rest, node.AnchoredPosition().y});
    // Stopped before the check below, so that a text that fits doesn't keep an older movement.
    sequence.Kill();
    if (distance <= 0)
        return;
    node.SetAnchoredPosition({start, node.AnchoredPosition().y});
    Sequence next;
    next.AppendInterval(Rest)
        .Append(Tweens::MoveX(&node, end, Duration()).SetEase(engine::Ease::Linear))
        .AppendInterval(offsetEndMoveTextInterval + Rest);
    next.SetLoops(-1).SetTarget(&node);
    sequence = next;
}

// Several lines

void TextScrollList::SetTexts(const std::vector<Line>& texts, bool isMove, bool isEllipsize)
{
    if (texts.size() != textScrolls.size())
        return;
    float longest = 0;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        textScrolls[i]->SetText(texts[i].first, texts[i].second, isMove, false, isEllipsize);
        longest = std::max(longest, textScrolls[i]->Duration());
    }
    if (!isMove)
        return;
    // Shorter lines wait out the difference. Moves of 8 and 5 seconds get 0 and 3 seconds extra,
    // and with a rest of 2 at either end both loops take 12.
    for (const auto& line : textScrolls)
        line->SetSequence(longest - line->Duration());
}

} // namespace k7n
