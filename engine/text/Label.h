#pragma once

#include "engine/draw/Graphic.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// How letters are painted: a file under `fontstyles/` gives face colour or gradient, outline and shadow.
/// Labels and the tag <material=...> name it.
struct FontStyle
{
    std::string name;
    Color top{1, 1, 1, 1};
    Color bottom{1, 1, 1, 1};
    float dilate = 0;
    Color outline{0, 0, 0, 0};
    float outlineWidth = 0;
    Color shadow{0, 0, 0, 0};
    Vec2 shadowOffset;
    float shadowSoftness = 0;
    static const FontStyle& Find(std::string_view name);
};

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
    Truncate
};

/// A text with rich tags: b i s u color size font material sprite link br align cspace mspace sup sub alpha
/// space voffset style noparse. An unknown tag is shown as it stands. Breaks Japanese lines by the usual
/// rules.
class Label : public Graphic
{
    COMPONENT(Label, Graphic, text, font, style, fontSize, minSize, maxSize, autoSize, align, anchor,
              characterSpacing, lineSpacing, wraps, overflow, richText)

public:
    const std::string& Text() const { return text; }
    void SetText(std::string_view value);
    /// Text that a player typed: tags in it are plain letters.
    void SetPlainText(std::string_view value);

    const std::string& Font() const { return font; }
    void SetFont(std::string_view name);
    const std::string& Style() const { return style; }
    void SetStyle(std::string_view fontStyle);
    float FontSize() const { return fontSize; }
    void SetFontSize(float value);
    void SetAutoSize(bool on, float min, float max);
    void SetAlign(TextAlign value);
    void SetAnchor(TextAnchor value);
    void SetCharacterSpacing(float value);
    float CharacterSpacing() const { return characterSpacing; }
    void SetLineSpacing(float value);
    void SetWraps(bool value);
    void SetOverflow(TextOverflow value);
    /// A two-colour gradient from top to bottom over each line, multiplied by the colour.
    void SetGradient(const Color& top, const Color& bottom);

    /// Runs over the text before each layout; for markup of one's own.
    std::function<std::string(const std::string&)> preprocessor;

    // Measuring: always up to date, whatever was set just before.
    Vec2 PreferredSize(float maxWidth = 0) const; ///< 0: no wrapping.
    float PreferredWidth() const { return PreferredSize().x; }
    int LineCount() const;

    /// A character as laid out, in the node's space, counted without tags.
    struct Character
    {
        char32_t code = 0;
        int line = 0;
        Vec2 topLeft;
        Vec2 topRight;
        float baseline = 0;
        bool isVisible = true;
    };
    const std::vector<Character>& Characters() const;
    void SetCharacterAlpha(int index, float alpha);
    void SetAllCharacterAlphas(float alpha);
    /// Shows only the first n characters; -1 shows all.
    void SetMaxVisibleCharacters(int count);

    /// The id of the <link> at a point of the node's space, or empty.
    std::string LinkAt(Vec2 local) const;

    void BuildMesh(MeshBuilder& mesh) override;

private:
    std::string text;
    std::string font = "Default";
    std::string style;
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
};

} // namespace engine
