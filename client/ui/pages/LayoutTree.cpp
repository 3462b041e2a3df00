/*
 * Searches and prints the tree of a page, and builds common pieces of one in code. The kind of a
 * node is found by `dynamic_cast`; asking the wrong kind gives an exception, a null or an empty
 * result, depending on the method. Mappings keep their pairs in the order of adding and accept a
 * key twice, which comes to light when that key is looked up. The builders return new nodes that
 * share the ones handed to them, so a later change to such a node shows in the tree.
 */
#include "client/ui/pages/LayoutTree.h"

#include "engine/core/Log.h"
#include "engine/scene/Component.h"

#include <algorithm>
#include <stdexcept>

namespace k7n::Pages {

Seek::Seek(int index, int line, int column) : Index(index), Line(line), Column(column)
{
    // The index counts from 0, lines and columns from 1, as in a default `Seek`.
    if (index < 0)
        throw std::out_of_range("Index は 0 以上を設定してください");
    if (line < 1)
        throw std::out_of_range("Line は 1 以上を設定してください.");
    if (column < 1)
        throw std::out_of_range("Column は 1 以上を設定してください.");
}

std::string Seek::ToString() const
{
    return "Line: " + std::to_string(Line) + ", Column: " + std::to_string(Column) +
           ", Index: " + std::to_string(Index);
}

std::weak_ordering Seek::operator<=>(const Seek& other) const
{
    // The index is left out here, while `==` compares it too. Two places can therefore rank the
    // same without being equal.
    return std::pair(Line, Column) <=> std::pair(other.Line, other.Column);
}

NodePtr WUNNode::operator[](std::string_view key) const
{
    const auto* const mapping = dynamic_cast<const MappingNode*>(this);
    if (!mapping)
        throw std::invalid_argument("MappingNode 以外で \"" + std::string(key) + "\" アクセスは行えません");
    // Keys that aren't texts are passed over, and names must match letter for letter.
    const auto isWanted = [key](const MappingNode::Pair& pair) {
        const auto* const name = dynamic_cast<const ScalarNode*>(pair.first.get());
        return name && name->Value == key;
    };
    const auto& pairs = mapping->Children();
    const auto found = std::ranges::find_if(pairs, isWanted);
    if (found == pairs.end()) {
        WUNError::CustomLog("MappingNode 内に \"" + std::string(key) + "\" を持つノードが存在しません");
        return nullptr;
    }
    // Only the wanted key is checked. Another key that is there twice goes unnoticed until
    // somebody asks for it.
    if (std::any_of(found + 1, pairs.end(), isWanted))
        throw std::invalid_argument("a page has the key \"" + std::string(key) + "\" twice");
    return found->second;
}

std::optional<std::string> WUNNode::Value(std::string_view key) const
{
    const NodePtr node = (*this)[key];
    // The cast takes a missing node as well as one of another kind, and gives null for both.
    const auto* const text = dynamic_cast<const ScalarNode*>(node.get());
    return text ? std::optional(text->Value) : std::nullopt;
}

const WUNNode& WUNNode::operator[](int index) const
{
    const auto* const list = ToAllSequenceNode();
    if (!list)
        throw std::invalid_argument("SequenceNode 以外でインデックスアクセスは行えません");
    // A negative index turns into a huge one, so `at` throws `std::out_of_range` for it as it does
    // past the end.
    return *list->at(static_cast<std::size_t>(index));
}

// Points at the node's own list, so it is valid only while the node lives, and later additions
// show in it.
const std::vector<NodePtr>* WUNNode::ToAllSequenceNode() const
{
    const auto* const sequence = dynamic_cast<const SequenceNode*>(this);
    return sequence ? &sequence->Children() : nullptr;
}

// A new list in the order of the pairs, but of the same nodes. The keys are lost, and a key that
// is there twice gives both values.
std::optional<std::vector<NodePtr>> WUNNode::ToAllMappingNode() const
{
    const auto* const mapping = dynamic_cast<const MappingNode*>(this);
    if (!mapping)
        return {};
    std::vector<NodePtr> values;
    for (const auto& [key, value] : mapping->Children())
        values.push_back(value);
    return values;
}

// Other kinds of node give an empty string, which can't be told from an empty text.
std::string WUNNode::ToScalarValue() const
{
    const auto* const text = dynamic_cast<const ScalarNode*>(this);
    return text ? text->Value : std::string();
}

// Nested nodes begin on a new line but aren't indented, so this isn't a form to load again. A
// mapping with a = 1 and b = a sequence of x gives the lines "a: 1", "b: ", "- x" and an empty
// one. A null value leaves nothing after its colon.
std::string WUNNode::ToString() const
{
    std::string text;
    if (const auto* const mapping = dynamic_cast<const MappingNode*>(this)) {
        for (const auto& [key, value] : mapping->Children()) {
            text += key->ToString() + ": ";
            if (value)
                text += (dynamic_cast<const ScalarNode*>(value.get()) ? "" : "\n") + value->ToString();
            text += '\n';
        }
    } else if (const auto* const list = ToAllSequenceNode()) {
        for (const NodePtr& child : *list)
            text += "- " + child->ToString() + '\n';
    } else if (dynamic_cast<const ScalarNode*>(this)) {
        text = ToScalarValue();
    } else {
        throw std::invalid_argument("ノードタイプが不明です");
    }
    return text;
}

// Four nodes make two pairs: 0 with 1, and 2 with 3. An odd number throws before anything is
// added.
MappingNode::MappingNode(const std::vector<NodePtr>& nodes)
{
    if (nodes.size() % 2 != 0)
        throw std::invalid_argument("Key に対応する ノードが不足しています");
    for (std::size_t i = 0; i < nodes.size(); i += 2)
        Add(nodes[i], nodes[i + 1]);
}

void MappingNode::Add(std::string key, NodePtr value)
{
    Add(std::make_shared<ScalarNode>(std::move(key)), std::move(value));
}
void MappingNode::Add(std::string key, std::string value)
{
    Add(std::move(key), std::make_shared<ScalarNode>(std::move(value)));
}
void SequenceNode::Add(std::string text)
{
    Add(std::make_shared<ScalarNode>(std::move(text)));
}

namespace WUNError {

void CustomLog(std::string_view message)
{
    engine::LogInfo("<color=" + std::string(LOG_COLOR) + ">" + std::string(LOG_TITLE) + " " +
                    std::string(message) + "</color>");
}

bool ComponentNullError(const engine::Component* component)
{
    // A destroyed component counts as missing even though the pointer to it isn't null.
    const bool isMissing = !component || component->IsDestroyed();
    if (isMissing)
        CustomLog("Component is null: null");
    return isMissing;
}

// True for no node, for another kind of node and for an empty sequence. Unlike
// `ComponentNullError`, it logs nothing; the same goes for `MappingNodeNullError`.
bool SequenceNodeNullError(const WUNNode* node)
{
    const auto* const list = node ? node->ToAllSequenceNode() : nullptr;
    return !list || list->empty();
}

bool MappingNodeNullError(const WUNNode* node)
{
    const auto* const mapping = dynamic_cast<const MappingNode*>(node);
    return !mapping || mapping->Children().empty();
}

} // namespace WUNError

namespace WUNLibrary {

namespace {

// "Name" goes in first, and as pairs keep their order, it is the first line of the component when
// saved.
std::shared_ptr<MappingNode> Named(std::string name)
{
    auto node = std::make_shared<MappingNode>();
    node->Add("Name", std::move(name));
    return node;
}

// A sequence with a single mapping that holds all the names, so a value is reached through index 0
// and then its key: `node[0]["x"]`.
std::shared_ptr<SequenceNode> Zeros(std::initializer_list<const char*> names)
{
    auto node = std::make_shared<MappingNode>();
    for (const char* const name : names)
        node->Add(name, std::string("0"));
    return std::make_shared<SequenceNode>(std::vector<NodePtr>{std::move(node)});
}

} // namespace

// Has no "Name", unlike the components below. Lookups need both keys exactly as they are spelt
// here.
std::shared_ptr<MappingNode> CreateConfigNode(std::string instanceID, std::string parentID)
{
    auto node = std::make_shared<MappingNode>();
    node->Add("InstanceId", std::move(instanceID));
    node->Add("ParentInstanceID", std::move(parentID));
    return node;
}
// Without a text the node holds the word "null", which comes from the constructor of `ScalarNode`.
std::shared_ptr<ScalarNode> CreateTextNode(std::optional<std::string> text)
{
    return std::make_shared<ScalarNode>(std::move(text));
}
std::shared_ptr<MappingNode> CreateRectTransformNode(NodePtr position, NodePtr scale, NodePtr padding)
{
    auto node = Named("RectTransform");
    node->Add("Position", std::move(position));
    node->Add("Scale", std::move(scale));
    // Without padding the key is left out altogether, so looking it up logs a line and gives null.
    if (padding)
        node->Add("Padding", std::move(padding));
    return node;
}
std::shared_ptr<SequenceNode> CreatePositionNode()
{
    return Zeros({"x", "y", "z"});
}
std::shared_ptr<SequenceNode> CreateScaleNode()
{
    return Zeros({"width", "height"});
}
std::shared_ptr<SequenceNode> CreatePaddingNode()
{
    return Zeros({"top", "bottom", "left", "right"});
}
std::shared_ptr<MappingNode> CreateImageNode(std::string fileName)
{
    auto node = Named("Image");
    node->Add("FileName", std::move(fileName));
    return node;
}
// With a style this makes a whole component; the overload with one argument makes only a bare
// text.
std::shared_ptr<MappingNode> CreateTextNode(std::string text, NodePtr style)
{
    auto node = Named("Text");
    node->Add("Text", std::move(text));
    node->Add("Style", std::move(style));
    return node;
}
std::shared_ptr<MappingNode> CreateRichTextAssistNode()
{
    return Named("RichTextAssist");
}
std::shared_ptr<MappingNode> CreateMarkDownTextNode()
{
    return Named("MarkDownText");
}
// Type and text come as nodes, for which `CreateTextNode` with one argument will do.
std::shared_ptr<MappingNode> CreateButtonNode(NodePtr type, NodePtr text)
{
    auto node = Named("Button");
    node->Add("Type", std::move(type));
    node->Add("Text", std::move(text));
    return node;
}
std::shared_ptr<MappingNode> CreateDividingLineNode(NodePtr text)
{
    auto node = Named("DividingLine");
    node->Add("Text", std::move(text));
    return node;
}
std::shared_ptr<MappingNode> CreateAccordionNode(NodePtr text)
{
    auto node = Named("Accordion");
    node->Add("Text", std::move(text));
    return node;
}

} // namespace WUNLibrary

} // namespace k7n::Pages
