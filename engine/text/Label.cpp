/*
 * Shows a text and answers questions about its layout, doing the work only when somebody asks.
 * Setters store a value and clear flags; queries and drawing then bring the stages up to date in
 * order: reading and shaping the text, choosing a size and placing the lines, and, for those who
 * want it, listing the characters. Since the stages live behind a pointer, const queries can
 * refresh them. Colours and alphas stay outside the layout, so changing them costs a redraw but no
 * new placing.
 */
#include "engine/text/Label.h"

#include "engine/text/TextMesh.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

/// The upper edge of the letters above the baseline, in font sizes.
constexpr float LetterTop = 0.88F;

} // namespace

REGISTER_COMPONENT(Label)

struct Label::State
{
    TextBlock block;
    // Covers what depends on text, font and markup, but not on size or room.
    bool isShaped = false;
    bool isPlaced = false;
    bool isListed = false; ///< The characters below are up to date.
    bool isPlain = false;  ///< The text is a player's.
    Vec2 origin;           ///< Of the placed text, in the node's space.
    std::vector<Character> characters;
    std::vector<float> alphas; ///< Of the first characters; the others have the common one.
    float commonAlpha = 1;
    int maxVisible = -1;
    Color top;
    Color bottom;
    Preprocessor preprocessor;
    GlyphAtlas::Hold glyphs;
};

Label::Label() : state(std::make_unique<State>()) {}

Label::~Label() = default;

void Label::Awake()
{
    Graphic::Awake();
    // The scene file has filled the fields past their setters.
    MarkChanged(true);
}

void Label::OnDisable()
{
    Graphic::OnDisable();
    // Its letters may leave the atlas now, so it is drawn anew when it comes back.
    state->glyphs.Release();
    SetDirty();
}

// The room matters for placing but not for shaping, so the shaped text is kept.
void Label::OnRectChanged()
{
    Graphic::OnRectChanged();
    MarkChanged(false);
}

void Label::MarkChanged(bool isOtherText)
{
    // With false the flag stays as it was. The character list needs no mention here, as Placed
    // marks it stale.
    state->isShaped &= !isOtherText;
    state->isPlaced = false;
    SetDirty();
    if (IsActiveAndEnabled())
        GetNode().NotifyContentChanged();
}

void Label::SetContent(std::string_view value, bool isPlain)
{
    // Comes before the comparison, so that setting the same text again also undoes a fade. A limit
    // from SetMaxVisibleCharacters stays in force.
    if (!state->alphas.empty() || state->commonAlpha != 1)
        SetAllCharacterAlphas(1);
    if (text == value && state->isPlain == isPlain)
        return;
    text = value;
    state->isPlain = isPlain;
    MarkChanged(true);
}

void Label::SetText(std::string_view value)
{
    SetContent(value, false);
}

void Label::SetPlainText(std::string_view value)
{
    SetContent(value, true);
}

void Label::SetFont(std::string_view name)
{
    font = name;
    MarkChanged(true);
}

// The style is looked up while the mesh is built and has no part in the layout, so a redraw is
// enough.
void Label::SetStyle(std::string_view fontStyle)
{
    style = fontStyle;
    SetDirty();
}

void Label::SetFontSize(float value)
{
    fontSize = value;
    MarkChanged(false);
}

// While this is on, placing ignores the plain font size, but PreferredSize still measures with it.
void Label::SetAutoSize(bool on, float min, float max)
{
    autoSize = on;
    minSize = min;
    maxSize = max;
    MarkChanged(false);
}

void Label::SetAlign(TextAlign value)
{
    align = value;
    MarkChanged(false);
}

void Label::SetCharacterSpacing(float value)
{
    characterSpacing = value;
    MarkChanged(false);
}

void Label::SetLineSpacing(float value)
{
    lineSpacing = value;
    MarkChanged(false);
}

void Label::SetWraps(bool value)
{
    wraps = value;
    MarkChanged(false);
}

void Label::SetOverflow(TextOverflow value)
{
    overflow = value;
    MarkChanged(false);
}

void Label::SetPreprocessor(Preprocessor value)
{
    state->preprocessor = std::move(value);
    MarkChanged(true);
}

// The flag is raised while it is tested, so the work below runs once per change. The block
// returned is the label's own and is refilled after the next change.
TextBlock& Label::Shaped() const
{
    TextBlock& block = state->block;
    if (std::exchange(state->isShaped, true))
        return block;
    TextAttributes base;
    base.font = &engine::Font::Find(font);
    if (!textStyle.empty())
        ApplyTextStyle(textStyle, base);
    // The result stays apart from the label's text, so the next run starts from the original again
    // and not from its own output.
    const std::string processed = state->preprocessor ? state->preprocessor(text) : std::string();
    const std::string& shown = state->preprocessor ? processed : text;
    if (richText && !state->isPlain)
        ParseMarkup(shown, base, block.Next());
    else
        ReadPlainText(shown, base, block.Next());
    block.Shape();
    return block;
}

TextFormat Label::FormatFor(float wantedSize) const
{
    return {wantedSize, GetNode().Size(), wraps, overflow, align, characterSpacing, lineSpacing};
}

/// The largest size with which the text fits, to half a unit.
float Label::ChooseSize() const
{
    // Reads the block without shaping it, so Shaped must have run before, as it has in Placed.
    const TextBlock& block = state->block;
    const Vec2 room = GetNode().Size();
    const auto fits = [&](float fontSize) {
        const Vec2 needed = block.Measure(FormatFor(fontSize));
        return needed.x <= room.x + TextBlock::Tolerance &&
               needed.y - TextBlock::Air * fontSize <= room.y + TextBlock::Tolerance;
    };
    if (fits(maxSize))
        return maxSize;
    float low = minSize;
    // Halves the range until it is at most 0.5 wide: from 12 to 72 that takes seven steps, 60 /
    // 128 being 0.47. The lower end has either passed the test or is the minimum, which is
    // returned untested when nothing fits.
    for (float high = maxSize; high - low > 0.5F;) {
        const float middle = (low + high) / 2;
        (fits(middle) ? low : high) = middle;
    }
    return low;
}

TextBlock& Label::Placed() const
{
    TextBlock& block = Shaped();
    if (std::exchange(state->isPlaced, true))
        return block;
    state->isListed = false;
    block.Place(FormatFor(autoSize ? ChooseSize() : fontSize));
    const Rect rect = GetNode().LocalRect();
    // Lines are measured from the text's top with y pointing up, so the last bottom is negative.
    // With -60 in a rectangle from -50 to 50, the text's top lands at 50 for Top, 30 for Middle
    // and 10 for Bottom.
    const float height = -block.Lines().back().bottom; // An empty text has a line, too.
    const float top = anchor == TextAnchor::Top      ? rect.Top()
                      : anchor == TextAnchor::Middle ? rect.Center().y + height / 2
                                                     : rect.y + height;
    state->origin = {rect.x, top};
    return block;
}

// Needs the shaped text but not its placing, so asking with another width leaves the present
// layout alone.
Vec2 Label::PreferredSize(float maxWidth) const
{
    TextFormat format = FormatFor(fontSize);
    format.room = {maxWidth, 0};
    format.wraps = maxWidth > 0;
    return Shaped().Measure(format);
}

// An empty text is asked for separately, because its block still has one line.
int Label::LineCount() const
{
    return text.empty() ? 0 : static_cast<int>(Placed().Lines().size());
}

float Label::LineHeight(int line) const
{
    const auto& lines = Placed().Lines();
    if (line < 0 || static_cast<std::size_t>(line) >= lines.size())
        return 0;
    const auto& found = lines[static_cast<std::size_t>(line)];
    return found.top - found.bottom;
}

// The list belongs to the label and is refilled after the next layout, so the reference shouldn't
// be kept across changes. Alphas and the visible limit don't enter into isVisible.
const std::vector<Label::Character>& Label::Characters() const
{
    const TextBlock& block = Placed();
    if (std::exchange(state->isListed, true))
        return state->characters;
    const auto& codes = block.Text().characters;
    state->characters.resize(codes.size());
    for (std::size_t i = 0; i < codes.size(); ++i) {
        const auto& letter = block.Letters()[i];
        const auto& line = block.Lines()[static_cast<std::size_t>(letter.line)];
        const float baseline = state->origin.y + line.baseline;
        const Vec2 left{state->origin.x + letter.x, baseline + letter.size * LetterTop};
        state->characters[i] = {codes[i], letter.line,
                                left,     left + Vec2{letter.width, 0},
                                baseline, static_cast<int>(i) < block.VisibleEnd() && !IsBlank(codes[i])};
    }
    return state->characters;
}

void Label::SetCharacterAlpha(int index, float alpha)
{
    const auto at = static_cast<std::size_t>(index);
    if (index < 0)
        return;
    // The list grows just far enough: with a common alpha of 1, setting character 3 to 0 in an
    // empty list gives 1, 1, 1, 0. Those beyond keep following the common value.
    if (at >= state->alphas.size())
        state->alphas.resize(at + 1, state->commonAlpha);
    state->alphas[at] = alpha;
    SetDirty();
}

void Label::SetAllCharacterAlphas(float alpha)
{
    state->alphas.clear();
    state->commonAlpha = alpha;
    SetDirty();
}

void Label::SetMaxVisibleCharacters(int count)
{
    if (std::exchange(state->maxVisible, count) != count)
        SetDirty();
}

float Label::CharacterAlpha(int index) const
{
    const auto at = static_cast<std::size_t>(index);
    // The limit goes before a character's own alpha: with 3, characters 0 to 2 keep theirs and the
    // rest get 0. Zero hides all, a negative number none.
    if (state->maxVisible >= 0 && index >= state->maxVisible)
        return 0;
    return at < state->alphas.size() ? state->alphas[at] : state->commonAlpha;
}

std::string Label::LinkAt(Vec2 local) const
{
    const TextBlock& block = Placed();
    for (const auto& span : block.Text().spans) {
        if (span.attributes.link < 0)
            continue;
        const int end = std::min(block.SpanEnd(span), block.VisibleEnd());
        for (int i = span.start; i < end; ++i) {
            const auto& letter = block.Letters()[static_cast<std::size_t>(i)];
            const auto& line = block.Lines()[static_cast<std::size_t>(letter.line)];
            const Vec2 at = local - state->origin;
            // The spacing after a letter and the full height of its line count too, so there are
            // no dead gaps inside a link.
            if (at.x >= letter.x && at.x <= letter.x + letter.width + letter.spacing && at.y <= line.top &&
                at.y >= line.bottom)
                return block.Text().links[static_cast<std::size_t>(span.attributes.link)];
        }
    }
    return {};
}

Rect Label::CursorAt(int index) const
{
    const TextBlock& block = Placed();
    const int count = static_cast<int>(block.Letters().size());
    index = std::clamp(index, 0, count);
    std::size_t lineIndex = block.Lines().size() - 1;
    // Searches from the last line up, so an index where a line starts gives that line and not the
    // end of the one above: with lines starting at 0 and 10, index 10 stands in the second.
    while (lineIndex > 0 && block.Lines()[lineIndex].first > index)
        --lineIndex;
    const auto& line = block.Lines()[lineIndex];
    float x = line.left;
    if (index > line.first) {
        const auto& before = block.Letters()[static_cast<std::size_t>(index) - 1];
        x = before.x + before.width;
    }
    return {state->origin.x + x, state->origin.y + line.bottom, 0, line.top - line.bottom};
}

int Label::IndexAt(Vec2 local) const
{
    const TextBlock& block = Placed();
    const Vec2 at = local - state->origin;
    const auto& lines = block.Lines();
    auto line = lines.begin();
    // A point above the text falls to the first line, one below it to the last.
    while (line + 1 != lines.end() && at.y < line->bottom)
        ++line;
    int index = line->first;
    // The end of a line that goes on below is the same place as the start of the next one.
    const int last = line + 1 == lines.end() ? line->end : line->end - 1;
    const auto middle = [&](int character) {
        const auto& letter = block.Letters()[static_cast<std::size_t>(character)];
        return letter.x + letter.width / 2;
    };
    // The cursor passes a letter once the point is beyond its middle: with letters from 0 to 10
    // and 10 to 20, x = 12 gives index 1.
    while (index < last && at.x > middle(index))
        ++index;
    return index;
}

void Label::BuildMesh(MeshBuilder& mesh)
{
    const TextBlock& block = Placed();
    TextPaint paint;
    paint.style = &FontStyle::Find(style);
    paint.color = GetColor();
    paint.top = state->top;
    paint.bottom = state->bottom;
    paint.origin = state->origin;
    paint.rect = GetNode().LocalRect();
    const Affine& place = GetNode().LocalToWorld();
    // Without turning or scaling, -ty is the height of the world's zero in the node's space.
    // Otherwise the grid keeps its default.
    if (place.xx == 1 && place.yy == 1 && place.xy == 0 && place.yx == 0)
        paint.grid = -place.ty;
    paint.alpha = [this](int character) { return CharacterAlpha(character); };
    // The new hold has counted its pages before the old one lets go, so a page used by both never
    // looks unused in between.
    state->glyphs = BuildTextMesh(block, paint, mesh);
}

} // namespace engine
