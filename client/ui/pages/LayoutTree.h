#pragma once

#include <compare>
#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {
class Component;
}

/// Rich pages: notices, the details of gachas and passes, help. An author writes a page as a short text; the
/// app builds it of pictures, texts, tables, folds and buttons.
namespace k7n::Pages {

/// A place in a source text.
struct Seek
{
    int Index = 0;
    int Line = 1;
    int Column = 1;

    Seek() = default;
    /// Throws for a place that no text has.
    Seek(int index, int line, int column);

    std::string ToString() const;
    bool operator==(const Seek&) const = default;
    /// By lines, then by columns.
    std::weak_ordering operator<=>(const Seek& other) const;
};

class WUNNode;
using NodePtr = std::shared_ptr<WUNNode>;

/// A page as a tree: mappings, sequences and texts.
class WUNNode
{
public:
    virtual ~WUNNode() = default;

    Seek Start;
    Seek End;

    /// The text under a key of a mapping. None, and a line in the log, when there is no such key; none, too,
    /// when it holds something else. Asking anything but a mapping throws, and so does a key that is there
    /// twice.
    std::optional<std::string> Value(std::string_view key) const;
    /// The same, whatever kind of node it is.
    NodePtr operator[](std::string_view key) const;
    /// A child of a sequence. Throws for anything else.
    const WUNNode& operator[](int index) const;

    /// A sequence's own list; none for other nodes.
    const std::vector<NodePtr>* ToAllSequenceNode() const;
    /// The values of a mapping; none for other nodes.
    std::optional<std::vector<NodePtr>> ToAllMappingNode() const;
    std::string ToScalarValue() const;
    /// For developers to read.
    std::string ToString() const;
};

enum class ScalarStyle
{
    Any = 0,
    Plain = 1,
    SingleQuoted = 2,
    DoubleQuoted = 3
};

class ScalarNode : public WUNNode
{
public:
    explicit ScalarNode(std::optional<std::string> text = {}) : Value(text ? std::move(*text) : "null") {}

    std::string Value;
    ScalarStyle Style = ScalarStyle::Any;
};

class MappingNode : public WUNNode
{
public:
    using Pair = std::pair<NodePtr, NodePtr>;

    MappingNode() = default;
    /// Of key, value, key, value.
    explicit MappingNode(const std::vector<NodePtr>& nodes);

    const std::vector<Pair>& Children() const { return children; }
    void Add(NodePtr key, NodePtr value) { children.emplace_back(std::move(key), std::move(value)); }
    void Add(std::string key, NodePtr value);
    void Add(std::string key, std::string value);

private:
    std::vector<Pair> children;
};

class SequenceNode : public WUNNode
{
public:
    explicit SequenceNode(std::vector<NodePtr> nodes = {}) : children(std::move(nodes)) {}

    const std::vector<NodePtr>& Children() const { return children; }
    void Add(NodePtr node) { children.push_back(std::move(node)); }
    void Add(std::string text);

private:
    std::vector<NodePtr> children;
};

/// A whole page.
struct WUNDocument
{
    NodePtr RootNode = std::make_shared<MappingNode>();
};

/// What authors are told. Players never see it.
namespace WUNError {

inline constexpr std::string_view LOG_COLOR = "#8765d5";
inline constexpr std::string_view LOG_TITLE = "[UILayout]";

void CustomLog(std::string_view message);
/// Logs a part that isn't there, and tells so.
bool ComponentNullError(const engine::Component* component);
bool SequenceNodeNullError(const WUNNode* node);
bool MappingNodeNullError(const WUNNode* node);

} // namespace WUNError

/// The parts of a page, for whoever writes one in code.
namespace WUNLibrary {

std::shared_ptr<MappingNode> CreateConfigNode(std::string instanceID, std::string parentID);
std::shared_ptr<ScalarNode> CreateTextNode(std::optional<std::string> text);
std::shared_ptr<MappingNode> CreateRectTransformNode(NodePtr position, NodePtr scale, NodePtr padding = {});
std::shared_ptr<SequenceNode> CreatePositionNode();
std::shared_ptr<SequenceNode> CreateScaleNode();
std::shared_ptr<SequenceNode> CreatePaddingNode();
std::shared_ptr<MappingNode> CreateImageNode(std::string fileName);
std::shared_ptr<MappingNode> CreateTextNode(std::string text, NodePtr style);
std::shared_ptr<MappingNode> CreateRichTextAssistNode();
std::shared_ptr<MappingNode> CreateMarkDownTextNode();
std::shared_ptr<MappingNode> CreateButtonNode(NodePtr type, NodePtr text);
std::shared_ptr<MappingNode> CreateDividingLineNode(NodePtr text);
std::shared_ptr<MappingNode> CreateAccordionNode(NodePtr text);

} // namespace WUNLibrary

} // namespace k7n::Pages
