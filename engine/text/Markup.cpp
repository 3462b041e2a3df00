/*
 * Turns text with tags in angle brackets into bare characters, plus spans, links, pictures and
 * gaps that refer to them by index. One pass over the text keeps a stack of open tags; when the
 * stack changes, the attributes are worked out anew by applying those tags, in order, to the base.
 * The table pairs a tag's name with a function that changes attributes and tells whether the value
 * made sense. Tags that add a character or a gap are handled in the parser instead. Parsers on one
 * thread share the stack, so one must finish before another is constructed.
 */
#include "engine/text/Markup.h"

#include "engine/text/Utf.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <charconv>
#include <optional>

namespace engine {

namespace {

struct Tag;

// The views point into the parsed text or into a style's tags, so an entry is good only as long as
// those live.
struct OpenTag
{
    const Tag* tag;
    std::string_view value;
    std::string_view material; ///< <font="Number" material="White"> names both.
    int link = -1;
};

struct Tag
{
    std::string_view name;
    /// Changes the attributes; false if the value makes no sense.
    bool (*apply)(const OpenTag& open, TextAttributes& attributes);
};

bool EqualsIgnoringCase(std::string_view a, std::string_view b)
{
    return std::ranges::equal(
        a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

std::string_view WithoutQuotes(std::string_view value)
{
    // A single quote sign is not its own partner, hence the minimum of two characters.
    if (value.size() >= 2 && (value.front() == '"' || value.front() == '\'') && value.back() == value.front())
        return value.substr(1, value.size() - 2);
    return value;
}

/// "12", "-3", "0.5em", "80%" (of the font size), "12px".
std::optional<Length> ReadLength(std::string_view text)
{
    // `from_chars` takes a minus but no plus, so the plus has to go first.
    if (text.starts_with('+'))
        text.remove_prefix(1);
    float number = 0;
    // Parsing stops at the first character that cannot belong to the number: "0.5em" gives 0.5 and
    // leaves "em", as an e without digits is no exponent.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // `from_chars` also accepts "inf" and "nan", which would spoil every position computed from
    // them.
    if (error != std::errc() || !std::isfinite(number))
        return {};
    const std::string_view unit(end, static_cast<std::size_t>(text.data() + text.size() - end));
    if (unit.empty() || unit == "px")
        return Length{number, 0};
    if (unit == "em")
        return Length{0, number};
    if (unit == "%")
        return Length{0, number / 100};
    return {};
}

template <Length TextAttributes::*member>
bool ApplyLength(const OpenTag& open, TextAttributes& attributes)
{
    const auto length = ReadLength(open.value);
    attributes.*member = length.value_or(Length{});
    return length.has_value();
}

template <bool TextAttributes::*member>
bool ApplyFlag(const OpenTag& open, TextAttributes& attributes)
{
    attributes.*member = true;
    // A flag takes no value, so <b=1> is refused and stays visible in the text.
    return open.value.empty();
}

bool ApplySize(const OpenTag& open, TextAttributes& attributes)
{
    const auto length = ReadLength(open.value);
    if (!length)
        return false;
    // A sign makes the value a change to the label's font size, not to that of an enclosing tag:
    // "+4" becomes {4, 1}, "-0.5em" becomes {0, 0.5}, while "80%" is {0, 0.8} outright.
    const bool isChange = open.value.starts_with('+') || open.value.starts_with('-');
    attributes.size = isChange ? Length{length->units, 1 + length->em} : *length;
    return true;
}

bool ApplyColor(const OpenTag& open, TextAttributes& attributes)
{
    attributes.hasColor = true;
    return Color::TryParse(open.value, attributes.color);
}

bool ApplyAlpha(const OpenTag& open, TextAttributes& attributes)
{
    Color color;
    // The two digits after the first character are put behind a black colour so that the colour
    // parser reads them as its alpha: "#80" is parsed as "#00000080".
    if (open.value.size() != 3 || !Color::TryParse("#000000" + std::string(open.value.substr(1)), color))
        return false;
    attributes.alpha = color.a;
    return true;
}

bool ApplyFont(const OpenTag& open, TextAttributes& attributes)
{
    attributes.font = &Font::Find(open.value);
    if (!open.material.empty())
        attributes.style = &FontStyle::Find(open.material);
    return !open.value.empty();
}

bool ApplyMaterial(const OpenTag& open, TextAttributes& attributes)
{
    attributes.style = &FontStyle::Find(open.value);
    return !open.value.empty();
}

bool ApplyAlign(const OpenTag& open, TextAttributes& attributes)
{
    // The index is later cast to `TextAlign`, so the names must keep the order of that enum.
    constexpr std::array<std::string_view, 4> Names{"left", "center", "right", "justified"};
    const auto found =
        std::ranges::find_if(Names, [&](auto name) { return EqualsIgnoringCase(name, open.value); });
    attributes.align = static_cast<int>(found - Names.begin());
    return found != Names.end();
}

bool ApplyLink(const OpenTag& open, TextAttributes& attributes)
{
    attributes.link = open.link;
    return true;
}

template <int direction>
bool ApplyRaised(const OpenTag& open, TextAttributes& attributes)
{
    // The rise is taken from the scale before it shrinks, so nested tags climb in smaller steps:
    // one <sup> gives rise 0.4 and scale 0.6, a second one 0.4 + 0.24 = 0.64 and scale 0.36.
    attributes.rise.em += attributes.scale * (direction > 0 ? 0.4F : -0.15F);
    attributes.scale *= 0.6F;
    return open.value.empty();
}

// Declared ahead because the table needs it, while its body searches the table.
bool ApplyStyle(const OpenTag& open, TextAttributes& attributes);

constexpr Tag Tags[] = {
    {"align", ApplyAlign},
    {"alpha", ApplyAlpha},
    {"b", ApplyFlag<&TextAttributes::isBold>},
    {"color", ApplyColor},
    {"cspace", ApplyLength<&TextAttributes::spacing>},
    {"font", ApplyFont},
    {"i", ApplyFlag<&TextAttributes::isItalic>},
    {"link", ApplyLink},
    {"material", ApplyMaterial},
    {"mspace", ApplyLength<&TextAttributes::monospace>},
    {"s", ApplyFlag<&TextAttributes::isStruck>},
    {"size", ApplySize},
    {"style", ApplyStyle},
    {"sub", ApplyRaised<-1>},
    {"sup", ApplyRaised<1>},
    {"u", ApplyFlag<&TextAttributes::isUnderlined>},
    {"voffset", ApplyLength<&TextAttributes::rise>},
};

const Tag* FindTag(std::string_view name)
{
    const auto* found =
        std::ranges::find_if(Tags, [name](const Tag& tag) { return EqualsIgnoringCase(tag.name, name); });
    return found == std::end(Tags) ? nullptr : found;
}

bool ApplyStyle(const OpenTag& open, TextAttributes& attributes)
{
    const TextStyle* style = TextStyle::Find(open.value);
    if (!style)
        return false;
    for (const auto& [name, value] : style->tags) {
        // Names missing from the table, such as br or sprite, are passed over, and a refused value
        // does not stop the tags after it.
        const Tag* tag = FindTag(name);
        // A style in a style could name itself.
        if (tag && tag->apply != ApplyStyle)
            tag->apply({tag, value, {}}, attributes);
    }
    return true;
}

// Tries a picture that keeps its own colours first, then an icon that takes the text's. The sprite
// is null if neither loads, and the index 0 is a placeholder until the caller sets it.
StyledText::InlineSprite FindSprite(std::string_view name)
{
    // A name leads into no other folder.
    if (name.empty() || name.find_first_of("/\\") != std::string_view::npos)
        return {};
    if (auto sprite = Sprite::TryLoad("text/" + std::string(name)))
        return {0, std::move(sprite), false};
    return {0, Sprite::TryLoad("icons/" + std::string(name)), true};
}

class Parser
{
public:
    Parser(const TextAttributes& base, StyledText& result) : base(base), result(result)
    {
        open.clear();
        result.Clear();
        // `UpdateAttributes` compares with the last span, so there has to be one before its first
        // call. That call then swaps in the bolder font if the base is already bold.
        result.spans.push_back({0, base});
        UpdateAttributes();
    }

    void Parse(std::string_view text)
    {
        bool isParsing = true;
        while (!text.empty()) {
            if (text[0] == '<') {
                // A second opening bracket before the closing one makes the first an ordinary
                // character: in "1 < 2 <b>" only <b> is looked at as a tag.
                const auto end = text.find_first_of("<>", 1);
                if (end != std::string_view::npos && text[end] == '>') {
                    const std::string_view inside = text.substr(1, end - 1);
                    // Only the switch that would change the current state counts. A stray
                    // </noparse> goes on to `Take`, which does not know it, and so is shown.
                    const bool isSwitch = EqualsIgnoringCase(inside, isParsing ? "noparse" : "/noparse");
                    if (isSwitch)
                        isParsing = !isParsing;
                    if (isSwitch || (isParsing && Take(inside))) {
                        text.remove_prefix(end + 1);
                        continue;
                    }
                }
            }
            // Also reached by refused tags: only their opening bracket is taken here, and the rest
            // follows as ordinary characters.
            result.characters += TakeCharacter(text);
        }
    }

private:
    int Next() const { return static_cast<int>(result.characters.size()); }

    /// Acts on a tag, given without its brackets; false if it is none.
    bool Take(std::string_view inside)
    {
        if (inside.starts_with('/'))
            return TakeEnd(inside.substr(1));
        const auto nameEnd = std::min(inside.find_first_of("= "), inside.size());
        const std::string_view name = inside.substr(0, nameEnd);
        const std::string_view rest = inside.substr(nameEnd);
        // Drops the "=" or the space after the name. For <sprite name="x"> the value is therefore
        // name="x", which `TakeSprite` takes apart.
        std::string_view value = rest.substr(std::min<std::size_t>(rest.size(), 1));
        std::string_view material;
        // This has to come before the quotes are removed, since each of the two values has its own
        // pair. The 10 is the length of " material=".
        if (const auto space = value.find(" material="); space != std::string_view::npos) {
            material = WithoutQuotes(value.substr(space + 10));
            value = value.substr(0, space);
        }
        value = WithoutQuotes(value);

        if (EqualsIgnoringCase(name, "br") && rest.empty()) {
            result.characters += U'\n';
            return true;
        }
        if (EqualsIgnoringCase(name, "sprite"))
            return TakeSprite(value);
        if (EqualsIgnoringCase(name, "space"))
            return TakeSpace(value);
        const Tag* tag = FindTag(name);
        if (!tag)
            return false;
        // The link index is the place that a new entry in `links` would get. It stays with the
        // open tag, so later recomputations lead to the same link.
        const OpenTag next{tag, value, material, static_cast<int>(result.links.size())};
        // The trial only finds out whether the value is accepted; its attributes are thrown away.
        // Nothing may be added to `links` or `open` before that, as a refused tag must leave no
        // trace.
        TextAttributes trial = base;
        if (!tag->apply(next, trial))
            return false;
        if (tag->apply == ApplyLink)
            result.links.emplace_back(value);
        open.push_back(next);
        UpdateAttributes();
        return true;
    }

    bool TakeEnd(std::string_view name)
    {
        // An end tag with a known name disappears even if nothing of that kind is open; an unknown
        // one is shown.
        const Tag* tag = FindTag(name);
        if (!tag)
            return false;
        // Tags may close in another order than they opened in.
        const auto last =
            std::find_if(open.rbegin(), open.rend(), [tag](const OpenTag& o) { return o.tag == tag; });
        if (last != open.rend()) {
            // The base of a reverse iterator lies one behind its element, so it is moved on by one
            // to hit the innermost tag of this kind. In <color=red><b>x</color>y the y stays bold.
            open.erase(std::next(last).base());
            UpdateAttributes();
        }
        return true;
    }

    bool TakeSprite(std::string_view value)
    {
        if (value.starts_with("name="))
            value = WithoutQuotes(value.substr(5));
        StyledText::InlineSprite picture = FindSprite(value);
        if (!picture.sprite)
            return false;
        // Has to be read before the placeholder character is added, so that the index is that of
        // the placeholder itself.
        picture.character = Next();
        result.sprites.push_back(std::move(picture));
        result.characters += StyledText::Picture;
        return true;
    }

    bool TakeSpace(std::string_view value)
    {
        const auto width = ReadLength(value);
        // A gap adds no character. At the end of the text its index equals the number of
        // characters.
        if (width)
            result.gaps.push_back({Next(), *width});
        return width.has_value();
    }

    void UpdateAttributes()
    {
        TextAttributes attributes = base;
        for (const OpenTag& tag : open)
            tag.tag->apply(tag, attributes);
        // Done after all tags, so that <b> around <font> and <font> around <b> lead to the same
        // bolder font.
        if (attributes.isBold && attributes.font->bolder)
            attributes.font = attributes.font->bolder;
        if (result.spans.back().attributes == attributes)
            return;
        // No character has come since the last span began, so it is overwritten. This keeps the
        // starts strictly ascending and avoids empty spans between tags that follow each other
        // directly.
        if (result.spans.back().start == Next())
            result.spans.back().attributes = attributes;
        else
            result.spans.push_back({Next(), attributes});
    }

    const TextAttributes& base;
    StyledText& result;
    static thread_local std::vector<OpenTag> open;
};

thread_local std::vector<OpenTag> Parser::open;

} // namespace

void StyledText::Clear()
{
    characters.clear();
    spans.clear();
    links.clear();
    sprites.clear();
    gaps.clear();
}

void ParseMarkup(std::string_view text, const TextAttributes& base, StyledText& result)
{
    Parser(base, result).Parse(text);
}

void ReadPlainText(std::string_view text, const TextAttributes& base, StyledText& result)
{
    Parser plain(base, result);
    // The constructor has already set the single span, so brackets are simply copied like other
    // characters.
    while (!text.empty())
        result.characters += TakeCharacter(text);
}

void ApplyTextStyle(std::string_view name, TextAttributes& attributes)
{
    // An unknown name leaves the attributes as they were.
    ApplyStyle({FindTag("style"), name, {}}, attributes);
}

} // namespace engine
