#pragma once

#include "engine/draw/Graphic.h"
#include "engine/text/FontStyle.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class TextBlock;
struct TextFormat;

enum class TextAlign
{
    Left,
    Center,
    Right,
    Justified
};
enum class TextAnchor
{
    Top,
    Middle,
    Bottom
};
enum class TextOverflow
{
    Overflow,
    Ellipsis,
    Truncate,
    OneLine ///< An ellipsis where a text of one line is too long; others run on.
};

/// A text with rich tags: b i s u color size font material sprite link br align cspace mspace sup sub alpha
/// space voffset style noparse. An unknown tag is shown as it stands. Breaks Japanese lines by the usual
/// rules.
class Label : public Graphic
{
    COMPONENT(Label, Graphic, text, font, style, textStyle, fontSize, minSize, maxSize, autoSize, align,
              anchor, characterSpacing, lineSpacing, wraps, overflow, richText)

public:
    Label();
    ~Label() override;

    const std::string& Text() const { return text; }
    /// All characters are fully visible again.
    void SetText(std::string_view value);
    /// Text that a player typed: tags in it are plain letters.
    void SetPlainText(std::string_view value);

    /// One of the fonts in `fonts/Fonts.xml`.
    const std::string& Font() const { return font; }
    void SetFont(std::string_view name);
    /// How the letters are painted; see `FontStyle`.
    const std::string& Style() const { return style; }
    void SetStyle(std::string_view fontStyle);
    float FontSize() const { return fontSize; }
    void SetFontSize(float value);
    /// Takes the largest size between the two with which the text fits.
    void SetAutoSize(bool on, float min, float max);
    void SetAlign(TextAlign value);
    /// Spacings are hundredths of the font size, beyond the usual distance.
    void SetCharacterSpacing(float value);
    float CharacterSpacing() const { return characterSpacing; }
    void SetLineSpacing(float value);
    void SetWraps(bool value);
    bool Wraps() const { return wraps; }
    void SetOverflow(TextOverflow value);

    /// Runs over the text before each layout; for markup of one's own. None takes it away.
    using Preprocessor = std::function<std::string(const std::string&)>;
    void SetPreprocessor(Preprocessor value);

    // Measuring: always up to date, whatever was set just before.
    Vec2 PreferredSize(float maxWidth = 0) const; ///< 0: no wrapping.
    float PreferredWidth() const { return PreferredSize().x; }
    int LineCount() const;
    float LineHeight(int line = 0) const;

    /// A character as laid out, in the node's space, counted without tags. Line breaks and pictures count
    /// too.
    struct Character
    {
        char32_t code = 0;
        int line = 0;
        Vec2 topLeft; ///< The upper edge of the letters, the same for all of one size.
        Vec2 topRight;
        float baseline = 0;
        bool isVisible = true; ///< False for blanks and for what was cut off.
    };
    const std::vector<Character>& Characters() const;
    void SetCharacterAlpha(int index, float alpha);
    void SetAllCharacterAlphas(float alpha);
    /// Shows only the first n characters; -1 shows all.
    void SetMaxVisibleCharacters(int count);

    /// The id of the <link> at a point of the node's space, or empty.
    std::string LinkAt(Vec2 local) const;

    /// Where a cursor stands that is before the character (or, by the number of all, after the last one).
    Rect CursorAt(int index) const;
    /// The place of a cursor that is nearest to a point.
    int IndexAt(Vec2 local) const;

    void BuildMesh(MeshBuilder& mesh) override;

protected:
    void Awake() override;
    void OnDisable() override;
    void OnRectChanged() override;

private:
    struct State;
    void SetContent(std::string_view value, bool isPlain);
    void MarkChanged(bool isOtherText);
    TextFormat FormatFor(float wantedSize) const;
    float ChooseSize() const;
    /// Up to date with the text, or also with its place.
    TextBlock& Shaped() const;
    TextBlock& Placed() const;
    float CharacterAlpha(int index) const;

    std::string text;
    std::string font = "Default";
    std::string style;
    std::string textStyle;
    float fontSize = 24;
    float minSize = 12;
    float maxSize = 72;
    bool autoSize = false;
    TextAlign align = TextAlign::Left;
    TextAnchor anchor = TextAnchor::Middle;
    float characterSpacing = 0;
    float lineSpacing = 0;
    bool wraps = true;
    TextOverflow overflow = TextOverflow::Overflow;
    bool richText = true;
    std::unique_ptr<State> state;
};

} // namespace engine
