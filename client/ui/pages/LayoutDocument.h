#pragma once

#include "client/ui/pages/LayoutTree.h"
#include "engine/math/Math.h"

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace k7n {
enum class CharacterCardId : std::uint32_t;
}

/// A page as it is read from its tree: typed parts, made of components.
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

/// The keys of the tree and of components.
enum class WUNKeyType : std::int32_t
{
    NONE = -1,
    VERTION = 0,
    UI,
    SYSTEMINFO,
    INSTANCEID,
    PARENTINSTANCEID,
    OBJECT_ID,
    COMPONENTS,
    NAME,
    FILENAME,
    UILIST,
    URL,
    TYPE,
    TRANSITIONID,
    TARGETID,
    ISTRANSITION,
    ALIGN,
    TEXT,
    FONT,
    FONTSIZE,
    STYLE,
    STYLE_MODE,
    ID,
    TABLE,
    OVERRIDE_SIZE,
    LAYOUT_SPACE,
    IS_TEXT_BACK_GROUND
};

namespace WUNConverter {

/// The kind of a part whose first component has this name.
ObjectIdType StringConvertToObjectIdType(std::string_view name);
std::string_view ObjectTypeConvertToString(WUNKeyType type);
WUNKeyType StringConvertToObjectType(std::string_view key);

} // namespace WUNConverter

// The components, each read from its mapping.

struct ComponentNodeBase
{
    std::optional<std::string> _name;
};
struct ComponentNodeDataForImage : ComponentNodeBase
{
    explicit ComponentNodeDataForImage(const WUNNode& node);
    std::optional<std::string> _fileName;
    AlignType _align;
};
struct ComponentNodeDataForButton : ComponentNodeBase
{
    explicit ComponentNodeDataForButton(const WUNNode& node);
    ButtonType _buttonType;
    std::optional<std::string> _text;
    int _transitionID; ///< A `HomeBannerType`; -1 leads nowhere.
    int _targetID;
    bool _isTransition;
    std::string _fileName;
    std::string _url;
};
struct ComponentNodeDataForText : ComponentNodeBase
{
    explicit ComponentNodeDataForText(const WUNNode& node);
    std::string _text;
    std::string _style;
    bool _isBackGroumd;
};
struct ComponentNodeDataForRichTextAssist : ComponentNodeBase
{
    explicit ComponentNodeDataForRichTextAssist(const WUNNode& node);
};
struct ComponentNodeDataForHyperLinkAssistant : ComponentNodeBase
{
    explicit ComponentNodeDataForHyperLinkAssistant(const WUNNode& node);
    std::optional<std::string> _style;
};
struct ComponentNodeDataForMarkDownText : ComponentNodeBase
{
    explicit ComponentNodeDataForMarkDownText(const WUNNode& node);
    StyleMode _styleMode;
};
struct ComponentNodeDataForDividingLine : ComponentNodeBase
{
    explicit ComponentNodeDataForDividingLine(const WUNNode& node);
    std::optional<std::string> _text;
};
struct ComponentNodeDataForAccordion : ComponentNodeBase
{
    explicit ComponentNodeDataForAccordion(const WUNNode& node);
    std::optional<std::string> _text;
};
struct ComponentNodeDataForCardDetail : ComponentNodeBase
{
    explicit ComponentNodeDataForCardDetail(const WUNNode& node);
    CharacterCardId _cardId;
};
struct ComponentNodeDataForHorizontal : ComponentNodeBase
{
    explicit ComponentNodeDataForHorizontal(const WUNNode& node);
    float _spacing;
};
using Matrix = std::vector<std::vector<std::string>>;
struct ComponentNodeDataForTable : ComponentNodeBase
{
    explicit ComponentNodeDataForTable(const WUNNode& node);
    Matrix _matrixList;                       ///< Rows of cells; the first is the head.
    std::vector<engine::Vec2> _overrideSizes; ///< Of the columns' cells; empty if they follow their texts.
    AlignType _align;
};

/// None for a name that says nothing.
using ComponentNodeData =
    std::variant<std::monostate, ComponentNodeDataForImage, ComponentNodeDataForButton,
                 ComponentNodeDataForText, ComponentNodeDataForRichTextAssist,
                 ComponentNodeDataForHyperLinkAssistant, ComponentNodeDataForMarkDownText,
                 ComponentNodeDataForDividingLine, ComponentNodeDataForAccordion,
                 ComponentNodeDataForCardDetail, ComponentNodeDataForHorizontal, ComponentNodeDataForTable>;

/// How a reader takes an author's mistakes.
enum class Mistakes
{
    Throw,
    LeaveOut ///< What can't be read is logged and missing; the rest of the page is there.
};

struct ComponentListData
{
    ComponentListData(NodePtr node, Mistakes mistakes);
    NodePtr _rootNode;
    ComponentNodeData _componentNodeData;
};

/// A part of the page.
struct UIListData
{
    UIListData(const WUNNode& element, Mistakes mistakes);
    struct SystemInfoNodeData
    {
        std::string _instanceID;
        std::string _parentInstanceID; ///< "0" for what stands on the page itself.
        ObjectIdType _objectID{};
    };
    NodePtr rootNode;
    SystemInfoNodeData systemInfo;
    std::vector<ComponentListData> componentListData;
};

/// A page, read.
struct WUNFile
{
    WUNFile() = default;
    explicit WUNFile(NodePtr root, Mistakes mistakes = Mistakes::Throw);
    std::string vertion;
    NodePtr rootNode;
    std::vector<UIListData> uiListData;
};

/// An author's mistake: what is wrong with the page.
class BadPage : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};
/// One that costs only its part of the page.
void LogMistake(const BadPage& mistake);

} // namespace k7n::Pages
