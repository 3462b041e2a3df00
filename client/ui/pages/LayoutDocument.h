#pragma once

#include "engine/math/Math.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace k7n {
enum class CharacterCardId : std::uint32_t;
}

/// Rich pages: notices, the details of gachas and passes, help. An author writes a page as a text (WUN): its
/// version in the first line, then blocks between lines with "##". Each block is a part of the page, made of
/// components, which are lines with "Key: value":
///
///     3
///     ##
///     - Name: Image
///     FileName: top_banner
///     ##
///     - Name: Text
///     Text: [First line with a <link=https://example.com/>link</link>
///     Second line]
///
/// A line with a colon begins a new key, so further lines of a text have none. One of three lines or more
/// begins below its bracket: otherwise the first two become one.
namespace k7n::Pages {

/// What a part of a page is.
enum class ObjectIdType : std::int32_t
{
    NONE = 0,
    IMAGE = 1,
    BUTTON = 2,
    TEXT = 3,
    ACCORDION = 4,
    DIVIDING_LINE = 5,
    CARD_DETAIL = 6,
    HORIZONTAL_LAYOUT = 7,
    TABLE = 8
};

enum class AlignType : std::int32_t
{
    NONE = 0,
    CENTER = 1,
    LEFT = 2,
    RIGHT = 3
};

enum class ButtonType : std::int32_t
{
    NONE = 0,
    NORMAL = 1,
    HIGH_RIGHT = 2, ///< The bright one.
    LONG = 3,
    BANNER = 4
};

/// What becomes of *signs* in a text.
enum class StyleMode : std::int32_t
{
    None = 0,
    Preview = 1, ///< They stay visible.
    Replace = 2
};

// The components.

struct ComponentNodeDataForImage
{
    std::string _fileName;
    AlignType _align = AlignType::CENTER;
};
struct ComponentNodeDataForButton
{
    ButtonType _buttonType{};
    std::string _text;
    int _transitionID = -1; ///< A `HomeBannerType`; -1 leads nowhere.
    int _targetID = -1;
    bool _isTransition = false;
    std::string _fileName;
    std::string _url;
};
struct ComponentNodeDataForText
{
    std::string _text;
    std::string _style;
};
/// Makes the part as large as its text. Every text has one.
struct ComponentNodeDataForRichTextAssist
{
};
/// Shows and opens the links in a text. Every text with links has one.
struct ComponentNodeDataForHyperLinkAssistant
{
    std::string _style;
};
struct ComponentNodeDataForMarkDownText
{
    StyleMode _styleMode{};
};
struct ComponentNodeDataForDividingLine
{
    std::string _text;
};
struct ComponentNodeDataForAccordion
{
    std::string _text;
};
struct ComponentNodeDataForCardDetail
{
    CharacterCardId _cardId{};
};
struct ComponentNodeDataForHorizontal
{
    float _spacing = 0;
};
using Matrix = std::vector<std::vector<std::string>>;
struct ComponentNodeDataForTable
{
    Matrix _matrixList;                       ///< Rows of cells; the first is the head.
    std::vector<engine::Vec2> _overrideSizes; ///< Of the columns' cells; empty if they follow their texts.
    AlignType _align = AlignType::CENTER;
};

using ComponentNodeData =
    std::variant<ComponentNodeDataForImage, ComponentNodeDataForButton, ComponentNodeDataForText,
                 ComponentNodeDataForRichTextAssist, ComponentNodeDataForHyperLinkAssistant,
                 ComponentNodeDataForMarkDownText, ComponentNodeDataForDividingLine,
                 ComponentNodeDataForAccordion, ComponentNodeDataForCardDetail,
                 ComponentNodeDataForHorizontal, ComponentNodeDataForTable>;

/// A part of the page.
struct UIListData
{
    int parent = -1; ///< The fold or row that it is in, by its place in the list; -1 on the page itself.
    std::vector<ComponentNodeData> componentListData;
};

/// A page, read.
struct WUNFile
{
    std::vector<UIListData> uiListData;
};

namespace WUNStringOperation {

/// Reads a page. What an author has got wrong is logged and missing; the rest of the page is there.
WUNFile Decrypt(std::string_view text);
/// The page's version alone; 0 for an empty text. Throws a `BadPage` when the first line is no number.
int GetVersion(std::string_view text);

} // namespace WUNStringOperation

} // namespace k7n::Pages
