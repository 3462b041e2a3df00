#include "client/ui/pages/LayoutDocument.h"

#include "client/frame/UtilText.h"
#include "client/ui/pages/LayoutText.h"

#include <algorithm>
#include <array>

namespace k7n::Pages {

namespace {

/// Reads the values of a component's mapping by their keys.
class Values
{
public:
    explicit Values(const WUNNode& node) : node(node) {}

    std::optional<std::string> Text(WUNKeyType key) const
    {
        return node.Value(WUNConverter::ObjectTypeConvertToString(key));
    }
    std::string Text(WUNKeyType key, std::string otherwise) const { return Text(key).value_or(otherwise); }
    std::string RequiredText(WUNKeyType key) const
    {
        auto text = Text(key);
        return text ? std::move(*text) : Fail<std::string>(key, "is missing");
    }
    int Integer(WUNKeyType key) const { return Read<int>(key, RequiredText(key)); }
    /// Also when it is no number.
    int IntegerOr(WUNKeyType key, int otherwise) const
    {
        const auto text = Text(key);
        return text ? WUNStringOperation::ParseNumber<int>(*text).value_or(otherwise) : otherwise;
    }
    /// Only when there is none.
    template <class T>
    T Number(WUNKeyType key, T otherwise) const
    {
        const auto text = Text(key);
        return text ? Read<T>(key, *text) : otherwise;
    }
    bool Flag(WUNKeyType key) const { return Text(key) == "TRUE"; }

    template <class T>
    T Read(WUNKeyType key, std::string_view text) const
    {
        const auto value = WUNStringOperation::ParseNumber<T>(text);
        return value ? *value : Fail<T>(key, "is no number: " + std::string(text));
    }

private:
    template <class T>
    [[noreturn]] static T Fail(WUNKeyType key, const std::string& problem)
    {
        throw BadPage(std::string(WUNConverter::ObjectTypeConvertToString(key)) + " " + problem);
    }
    const WUNNode& node;
};

/// A number that isn't among the values stands for the first.
template <class T>
T ToEnum(int value, T last)
{
    return value >= 0 && value <= static_cast<int>(last) ? static_cast<T>(value) : T{};
}

AlignType ReadAlign(const Values& values)
{
    return ToEnum(values.IntegerOr(WUNKeyType::ALIGN, static_cast<int>(AlignType::CENTER)), AlignType::RIGHT);
}

constexpr std::array<std::string_view, 26> KeyTexts{"Version",
                                                    "UI",
                                                    "SystemInfo",
                                                    "InstanceId",
                                                    "ParentInstanceID",
                                                    "ObjectID",
                                                    "Components",
                                                    "Name",
                                                    "FileName",
                                                    "UIList",
                                                    "URL",
                                                    "Type",
                                                    "TransitionID",
                                                    "TargetID",
                                                    "IsTransition",
                                                    "Align",
                                                    "Text",
                                                    "Font",
                                                    "FontSize",
                                                    "Style",
                                                    "StyleModeID",
                                                    "ID",
                                                    "Table",
                                                    "OverrideSize",
                                                    "Space",
                                                    "IsTextBackGround"};

} // namespace

ObjectIdType WUNConverter::StringConvertToObjectIdType(std::string_view name)
{
    constexpr std::array<std::string_view, 9> names{
        "", "Image", "Button", "Text", "Accordion", "DividingLine", "CardDetail", "Horizontal", "Table"};
    const auto found = std::find(names.begin() + 1, names.end(), name);
    return found == names.end() ? ObjectIdType::NONE : static_cast<ObjectIdType>(found - names.begin());
}
std::string_view WUNConverter::ObjectTypeConvertToString(WUNKeyType type)
{
    const auto index = static_cast<std::size_t>(type);
    return index < KeyTexts.size() ? KeyTexts[index] : std::string_view();
}
WUNKeyType WUNConverter::StringConvertToObjectType(std::string_view key)
{
    const auto found = std::ranges::find(KeyTexts, key);
    return found == KeyTexts.end() ? WUNKeyType::NONE : static_cast<WUNKeyType>(found - KeyTexts.begin());
}

// Components

ComponentNodeDataForImage::ComponentNodeDataForImage(const WUNNode& node)
{
    const Values values(node);
    _name = values.Text(WUNKeyType::NAME);
    _fileName = values.Text(WUNKeyType::FILENAME);
    _align = ReadAlign(values);
}
ComponentNodeDataForButton::ComponentNodeDataForButton(const WUNNode& node)
{
    const Values values(node);
    _name = values.Text(WUNKeyType::NAME);
    _buttonType = ToEnum(values.Integer(WUNKeyType::TYPE), ButtonType::BANNER);
    _text = values.Text(WUNKeyType::TEXT);
    _transitionID = values.Number(WUNKeyType::TRANSITIONID, -1);
    _targetID = values.Number(WUNKeyType::TARGETID, -1);
    _isTransition = values.Flag(WUNKeyType::ISTRANSITION);
    _fileName = values.Text(WUNKeyType::FILENAME, "");
    _url = values.Text(WUNKeyType::URL, "");
}
ComponentNodeDataForText::ComponentNodeDataForText(const WUNNode& node)
{
    const Values values(node);
    _name = values.Text(WUNKeyType::NAME);
    _text = Util::ReplaceAll(values.RequiredText(WUNKeyType::TEXT), "\\n", "\n");
    _style = values.Text(WUNKeyType::STYLE, "Normal");
    _isBackGroumd = values.Flag(WUNKeyType::IS_TEXT_BACK_GROUND);
}
ComponentNodeDataForRichTextAssist::ComponentNodeDataForRichTextAssist(const WUNNode& node)
{
    _name = Values(node).Text(WUNKeyType::NAME);
}
ComponentNodeDataForHyperLinkAssistant::ComponentNodeDataForHyperLinkAssistant(const WUNNode& node)
    : _style(Values(node).Text(WUNKeyType::STYLE))
{
}
ComponentNodeDataForMarkDownText::ComponentNodeDataForMarkDownText(const WUNNode& node)
    : _styleMode(ToEnum(Values(node).Integer(WUNKeyType::STYLE_MODE), StyleMode::Replace))
{
}
ComponentNodeDataForDividingLine::ComponentNodeDataForDividingLine(const WUNNode& node)
{
    _name = Values(node).Text(WUNKeyType::NAME);
    _text = Values(node).Text(WUNKeyType::TEXT);
}
ComponentNodeDataForAccordion::ComponentNodeDataForAccordion(const WUNNode& node)
{
    _name = Values(node).Text(WUNKeyType::NAME);
    _text = Values(node).Text(WUNKeyType::TEXT);
}
ComponentNodeDataForCardDetail::ComponentNodeDataForCardDetail(const WUNNode& node)
{
    _name = Values(node).Text(WUNKeyType::NAME);
    _cardId = static_cast<CharacterCardId>(Values(node).Integer(WUNKeyType::ID));
}
ComponentNodeDataForHorizontal::ComponentNodeDataForHorizontal(const WUNNode& node)
{
    _name = Values(node).Text(WUNKeyType::NAME);
    _spacing = Values(node).Number(WUNKeyType::LAYOUT_SPACE, -800.0F);
}
ComponentNodeDataForTable::ComponentNodeDataForTable(const WUNNode& node)
{
    const Values values(node);
    _name = values.Text(WUNKeyType::NAME);
    const std::string rows = values.RequiredText(WUNKeyType::TABLE);
    for (const std::string_view row : engine::Split(rows, ",")) {
        const auto cells = engine::Split(row, "|");
        _matrixList.emplace_back(cells.begin(), cells.end());
    }
    if (const auto sizes = values.Text(WUNKeyType::OVERRIDE_SIZE)) {
        for (const std::string_view size : engine::Split(*sizes, "|")) {
            const std::size_t comma = std::min(size.find(','), size.size());
            const std::string_view height = size.substr(std::min(comma + 1, size.size()));
            _overrideSizes.push_back(
                {values.Read<float>(WUNKeyType::OVERRIDE_SIZE, size.substr(0, comma)),
                 values.Read<float>(WUNKeyType::OVERRIDE_SIZE, height.substr(0, height.find(',')))});
        }
    }
    _align = ReadAlign(values);
}

namespace {

ComponentNodeData MakeComponent(std::string_view name, const WUNNode& node)
{
    switch (WUNConverter::StringConvertToObjectIdType(name)) {
    case ObjectIdType::IMAGE:
        return ComponentNodeDataForImage(node);
    case ObjectIdType::BUTTON:
        return ComponentNodeDataForButton(node);
    case ObjectIdType::TEXT:
        return ComponentNodeDataForText(node);
    case ObjectIdType::ACCORDION:
        return ComponentNodeDataForAccordion(node);
    case ObjectIdType::DIVIDING_LINE:
        return ComponentNodeDataForDividingLine(node);
    case ObjectIdType::CARD_DETAIL:
        return ComponentNodeDataForCardDetail(node);
    case ObjectIdType::HORIZONTAL_LAYOUT:
        return ComponentNodeDataForHorizontal(node);
    case ObjectIdType::TABLE:
        return ComponentNodeDataForTable(node);
    case ObjectIdType::NONE:
        break;
    }
    if (name == "RichTextAssist")
        return ComponentNodeDataForRichTextAssist(node);
    if (name == "HyperLinkAssistant")
        return ComponentNodeDataForHyperLinkAssistant(node);
    if (name == "MarkDownText")
        return ComponentNodeDataForMarkDownText(node);
    return {};
}

/// A node that has to be there.
const WUNNode& Need(const NodePtr& node, const char* what)
{
    if (!node)
        throw BadPage(std::string("a page without ") + what);
    return *node;
}

const std::vector<NodePtr>& NeedList(const WUNNode& node, const char* key)
{
    const NodePtr list = node[key];
    const auto* const children = Need(list, key).ToAllSequenceNode();
    if (!children)
        throw BadPage(std::string(key) + " is no list");
    return *children;
}

} // namespace

void LogMistake(const BadPage& mistake)
{
    WUNError::CustomLog(std::string("a mistake in the page: ") + mistake.what());
}

ComponentListData::ComponentListData(NodePtr node, Mistakes mistakes) : _rootNode(std::move(node))
{
    const std::string name = _rootNode->Value("Name").value_or("");
    if (WUNError::MappingNodeNullError(_rootNode.get()))
        WUNError::CustomLog("_rootNodeが[ NULL ]です。構文を確認してください。");
    try {
        _componentNodeData = MakeComponent(name, *_rootNode);
    } catch (const BadPage& mistake) {
        if (mistakes == Mistakes::Throw)
            throw;
        LogMistake(mistake);
    }
}

UIListData::UIListData(const WUNNode& element, Mistakes mistakes) : rootNode(element["UI"])
{
    const NodePtr info = Need(rootNode, "UI")["SystemInfo"];
    const Values values(Need(info, "SystemInfo"));
    systemInfo = {._instanceID = values.RequiredText(WUNKeyType::INSTANCEID),
                  ._parentInstanceID = values.RequiredText(WUNKeyType::PARENTINSTANCEID),
                  ._objectID = ToEnum(values.Integer(WUNKeyType::OBJECT_ID), ObjectIdType::TABLE)};
    for (const NodePtr& component : NeedList(*rootNode, "Components"))
        componentListData.emplace_back(component, mistakes);
}

WUNFile::WUNFile(NodePtr root, Mistakes mistakes) : rootNode(std::move(root))
{
    vertion = Need(rootNode, "a root").Value("Version").value_or("");
    for (const NodePtr& element : NeedList(*rootNode, "UIList"))
        uiListData.emplace_back(*element, mistakes);
}

} // namespace k7n::Pages
