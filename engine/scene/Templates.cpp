/*
 * Turns the XML of scenes and templates into trees of nodes with components. Each element is read
 * together with a scope, which gives the values of its parameters and the content for its slots.
 * For every node the builder follows the chain of templates to a plain `node`, then lays their
 * attributes, components and children over each other from the innermost outwards. Field values
 * are only collected on the way; FillFields hands them out once all nodes exist, because fields
 * may refer to other nodes. The finished tree is then added to its scene or parent.
 */
#include "engine/scene/Templates.h"

#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/scene/FieldValues.h"
#include "engine/scene/Palette.h"
#include "engine/scene/Placement.h"
#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <set>

namespace engine {

namespace {

using Parameters = std::map<std::string, std::string, std::less<>>;
using FilePtr = std::shared_ptr<const SceneFile>;

/// The inside of one use of a template (or of a scene file): what `$name` means there, and what fills slots.
struct Scope
{
    // Shared, because pugixml nodes are mere handles into the document that this file owns.
    FilePtr file;
    Parameters parameters;
    std::shared_ptr<const Scope> user; ///< Where the template is used.
    pugi::xml_node use;                ///< The element that uses it; its children fill the slots.

    /// Whether it stands in a use of this file, however far out.
    bool IsWithin(const SceneFile* wanted) const
    {
        return file.get() == wanted || (user && user->IsWithin(wanted));
    }
};
using ScopePtr = std::shared_ptr<const Scope>;

/// An element with the scope in which it is read.
struct Place
{
    ScopePtr scope;
    pugi::xml_node element;

    void Report(std::string_view problem) const { scope->file->Report(element, problem); }
};

// Shared by all builders until TakeMissingFields empties it. As a set it names a field once,
// however many nodes lack it.
std::set<std::string>& MissingFields()
{
    static std::set<std::string> fields;
    return fields;
}

bool IsComponent(std::string_view element)
{
    // An ASCII capital marks a component; other elements are nodes, slots or uses of templates.
    return !element.empty() && element[0] >= 'A' && element[0] <= 'Z';
}

bool IsNameLetter(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
}

/// Replaces `$name` and `${name}`; `$$` is a plain sign.
std::string Expand(std::string_view text, const Place& place)
{
    std::string result;
    while (!text.empty()) {
        // With a = 1 and b = 2, `$a-${b}c$$` becomes `1-2c$`. What is put in for a parameter is
        // not searched for signs again.
        const auto sign = text.find('$');
        result += text.substr(0, sign);
        if (sign == std::string_view::npos)
            break;
        text.remove_prefix(sign + 1);
        if (text.starts_with('$')) {
            result += '$';
            text.remove_prefix(1);
            continue;
        }
        const bool isBraced = text.starts_with('{');
        text.remove_prefix(isBraced);
        const auto end = std::ranges::find_if_not(text, IsNameLetter) - text.begin();
        const auto name = text.substr(0, end);
        text.remove_prefix(end);
        // The flags count as 0 or 1 letters to remove. A missing closing brace is let pass, so
        // `${b` reads like `${b}`.
        text.remove_prefix(isBraced && text.starts_with('}'));
        const auto found = place.scope->parameters.find(name);
        if (found != place.scope->parameters.end())
            result += found->second;
        else
            place.Report("there is no parameter $" + std::string(name));
    }
    return result;
}

/// The text between an element's tags, without the indentation of its lines.
std::string InnerText(const Place& place)
{
    std::string text;
    // Lines are trimmed and blank ones dropped before parameters are put in, so spaces and line
    // breaks inside a parameter's value survive.
    for (const std::string_view line : Words(place.element.text().get(), "\n")) {
        if (const std::string_view words = Trim(line); !words.empty())
            text.append(text.empty() ? "" : "\n").append(words);
    }
    return Expand(text, place);
}

/// An element's attributes, its text, and for fields with fields of their own the elements in it.
std::vector<FieldValue> ReadValues(const Place& place, bool withElements)
{
    std::vector<FieldValue> values;
    const auto add = [&](std::string name, std::string text) {
        FieldValue value;
        value.name = std::move(name);
        value.text = std::move(text);
        value.file = place.scope->file.get();
        value.element = place.element;
        values.push_back(std::move(value));
    };
    for (const auto attribute : place.element.attributes())
        add(attribute.name(), Expand(attribute.value(), place));
    // The text joins the attributes as a value called `text`, so it can fill a field or a template
    // parameter of that name.
    if (std::string text = InnerText(place); !text.empty())
        add("text", std::move(text));
    if (!withElements)
        return values;
    for (const auto element : place.element.children()) {
        if (element.type() != pugi::node_element)
            continue;
        const Place inner{place.scope, element};
        add(element.name(), InnerText(inner));
        // `add` has entered the outer element; messages about this value should point at the
        // nested one.
        values.back().element = element;
        values.back().inner = ReadValues(inner, true);
    }
    return values;
}

/// Takes a value out of the list; empty if it is not there.
std::string Take(std::vector<FieldValue>& values, std::string_view name, std::string otherwise = {})
{
    const auto found = std::ranges::find(values, name, &FieldValue::name);
    if (found == values.end())
        return otherwise;
    std::string text = std::move(found->text);
    values.erase(found);
    return text;
}

/// The attribute `if`: an element whose condition is empty or "false" is left out, with `!` before it the
/// others.
bool IsWanted(const Place& place)
{
    const auto condition = place.element.attribute("if");
    if (!condition)
        return true;
    std::string_view text = condition.value();
    const bool negates = text.starts_with('!');
    text.remove_prefix(negates);
    const std::string value = Expand(text, place);
    // With x empty, `$x` compares true with false and the element is left out, while `!$x`
    // compares true with true and it stays. Any text but "false" counts as true, even "0".
    return (value.empty() || value == "false") == negates;
}

/// Stands where a template is used that does not exist.
FilePtr Placeholder()
{
    // Made at the first use and kept, including the choice between the two forms. Its root is a
    // plain `node`, so following templates ends here.
    static const FilePtr file =
        SceneFile::Parse("placeholder", ComponentRegistry::Has("BoxGraphic")
                                            ? "<template><node><BoxGraphic fill='#FF00FF'/></node></template>"
                                            : "<template><node/></template>");
    return file;
}

pugi::xml_node FirstElement(pugi::xml_node parent)
{
    return parent.find_child([](pugi::xml_node child) { return child.type() == pugi::node_element; });
}

/// What a template's file offers to whoever uses it.
bool HasSlot(const Place& inside, std::string_view name)
{
    // Searches the file at any depth. A slot without a name has the empty one, which matches
    // children that carry no `slot` attribute.
    return static_cast<bool>(inside.scope->file->Root().find_node([name](pugi::xml_node node) {
        return node.name() == std::string_view("slot") && node.attribute("name").value() == name;
    }));
}

} // namespace

/// Says how a node can be made once more.
struct NodeSource
{
    // Holds the scope, and through it the file and the parameters, for as long as the node keeps
    // its source.
    Place place;
};

namespace {

/// Builds one tree: first all nodes and components, then, since fields look at each other's objects, all
/// fields.
class Builder final : public INodeFinder
{
public:
    explicit Builder(Node* parent) : parent(parent) {}

    Own<Node> BuildRoot(const Place& place)
    {
        Own<Node> root = Build(place, parent);
        roots.push_back(root.Get());
        return root;
    }
    void FillFields();

    std::vector<Node*> FindAll(std::string_view name, Node& from, Reach reach) override;
    void NoteMissing(std::string_view field, const Component& owner) override;
    Node* MakeMissing(std::string_view field, std::string_view typeName, const Component& owner) override;

private:
    struct Entry
    {
        Component* component;
        std::vector<FieldValue> values;
        const Scope* scope;
        int missingDepth = 0; ///< Above 0, it stands for something that no file gives.
    };
    /// What is known of a node until its fields are filled.
    struct Pending
    {
        Node* node;
        std::vector<FieldValue> loose; ///< For whichever component has such a field.
        std::vector<Entry> components;
    };

    Own<Node> Build(const Place& outermost, Node* above);
    std::vector<Place> Layers(const Place& outermost);
    void AddLayer(const Place& layer, const Place* inside, Pending& pending, Placement& placement);
    void AddComponent(const Place& place, Pending& pending, std::size_t inherited);
    void AddChild(const Place& place, Node& node);
    void FillSlot(const Place& slot, Node& node);
    void Fill(Pending& pending);

    Node* parent; ///< Where the tree will hang, or none.
    std::vector<Node*> roots;
    // Pointers, so that a Pending stays where it is while building children, or filling fields,
    // appends more.
    std::vector<std::unique_ptr<Pending>> all;
    // Nodes of one name stay in the order in which they were entered.
    std::multimap<std::string, Node*, std::less<>> byName;
    std::map<const Scope*, Node*> scopeRoots;
    Node* missing = nullptr;
    // The entry whose fields are being filled. FindAll, NoteMissing and MakeMissing rely on it, so
    // they may be called only from within Fill.
    const Entry* filling = nullptr;
};

// Nodes

/// Follows the templates that an element names, down to the plain node at their root.
std::vector<Place> Builder::Layers(const Place& outermost)
{
    // From the use inwards: if `card` is rooted in `panel` and that in `node`, the list is card,
    // panel, node. Each turn reads the last element's attributes in its own scope and opens a new
    // scope for the template's file.
    std::vector<Place> layers{outermost};
    while (std::string_view(layers.back().element.name()) != "node") {
        const Place use = layers.back();
        const std::string_view name = use.element.name();
        FilePtr file = SceneFile::FindTemplate(name);
        if (!file || !FirstElement(file->Root())) {
            use.Report("there is no template \"" + std::string(name) + '"');
            file = Placeholder();
        } else if (use.scope->IsWithin(file.get())) {
            // The chain of users is searched, so a template that comes back to itself through
            // others is caught too. A `card` put into a slot of another `card` is fine, as slot
            // content is read in the user's scope.
            use.Report("the template uses itself");
            file = Placeholder();
        }
        const auto scope = std::make_shared<Scope>(Scope{file, {}, use.scope, use.element});
        // The attributes on a template file's root declare its parameters and give their defaults.
        // The defaults are taken as they stand, without replacing `$name` in them.
        for (const auto parameter : file->Root().attributes())
            scope->parameters[parameter.name()] = parameter.value();
        for (auto& value : ReadValues(use, false)) {
            // Only declared parameters are taken here; whatever else stands on the use is left for
            // AddLayer to apply to the node.
            const auto found = scope->parameters.find(value.name);
            if (found != scope->parameters.end())
                found->second = std::move(value.text);
        }
        layers.push_back({scope, FirstElement(file->Root())});
    }
    return layers;
}

Own<Node> Builder::Build(const Place& outermost, Node* above)
{
    // Until a `name` attribute says otherwise, a node is called after its element: `card` gives
    // "Card".
    std::string name = outermost.element.name();
    if (name[0] >= 'a' && name[0] <= 'z')
        name[0] = static_cast<char>(name[0] - 'a' + 'A');
    Own<Node> node = New<Node>(std::move(name));
    if (above)
        node->SetLayerMask(above->LayerMask(), false);
    // The outermost place is kept, so a copy goes through the use with all its templates again,
    // not just the plain node at the end.
    node->SetSource(std::make_shared<NodeSource>(NodeSource{outermost}));

    const auto layers = Layers(outermost);
    all.push_back(std::make_unique<Pending>(Pending{node.Get(), {}, {}}));
    Pending& pending = *all.back();
    Placement placement;
    // Innermost first, so that what stands on the use has the last word over the template's own
    // attributes.
    for (std::size_t i = layers.size(); i-- > 0;) {
        // Layer 0 is the use itself and belongs to the user's scope; each deeper layer is the root
        // element of its own scope.
        if (i > 0)
            scopeRoots[layers[i].scope.get()] = node.Get();
        AddLayer(layers[i], i + 1 < layers.size() ? &layers[i + 1] : nullptr, pending, placement);
    }
    placement.Apply(*node);
    // Entered now because the name is final only after the last layer. Children were entered while
    // the layers were added, so they come before their parent.
    byName.emplace(node->Name(), node.Get());
    return node;
}

/// Adds what one element says of a node; `inside` is the root of the template that it uses, if it does.
void Builder::AddLayer(const Place& layer, const Place* inside, Pending& pending, Placement& placement)
{
    Node& node = *pending.node;
    auto values = ReadValues(layer, false);
    // Parameters were already consumed by Layers. Left in, a parameter called `name` would also
    // rename the node.
    if (inside)
        std::erase_if(values, [&](const auto& v) { return inside->scope->parameters.contains(v.name); });
    node.SetName(Take(values, "name", node.Name()));
    node.SetActive(Take(values, "active", node.IsActiveSelf() ? "true" : "false") != "false");
    // Base 0 lets strtoul read "0x10" as 16 and "10" as 10. This has to come before the children
    // below are built, since each copies its parent's mask at the start.
    if (const std::string mask = Take(values, "layer"); !mask.empty())
        node.SetLayerMask(static_cast<std::uint32_t>(std::strtoul(mask.c_str(), nullptr, 0)), false);
    // Both are read from the element elsewhere; left in, they would be reported as fields that
    // nothing here has.
    Take(values, "if");
    Take(values, "slot");
    std::vector<FieldValue> place;
    for (auto& value : values)
        (Placement::Has(value.name) ? place : pending.loose).push_back(std::move(value));
    placement.AddLayer(place);

    // Components from the inner layers lie below this index. Those added in the loop lie above it,
    // so two of one type on the same element stay two components.
    const std::size_t inherited = pending.components.size();
    for (const auto element : layer.element.children()) {
        const Place child{layer.scope, element};
        if (element.type() != pugi::node_element)
            continue;
        // Children meant for a slot of the template were placed by FillSlot when the inner layer
        // was built. Those that match no slot of it are hung under the template's root node.
        if (IsComponent(element.name()))
            AddComponent(child, pending, inherited);
        else if (!inside || !HasSlot(*inside, element.attribute("slot").value()))
            AddChild(child, node);
    }
}

void Builder::AddComponent(const Place& place, Pending& pending, std::size_t inherited)
{
    if (!IsWanted(place))
        return;
    const std::string_view type = place.element.name();
    auto values = ReadValues(place, true);
    Take(values, "if");
    const bool isEnabled = Take(values, "enabled") != "false";

    // On the use of a template, it speaks of the component that the template has.
    for (std::size_t i = 0; i < inherited; ++i) {
        // The first inherited component of the type takes the values, appended after the
        // template's own. A second one of that type can't be reached from the use.
        Entry& entry = pending.components[i];
        if (entry.component->TypeName() != type)
            continue;
        entry.values.insert(entry.values.end(), values.begin(), values.end());
        entry.component->SetEnabled(isEnabled);
        return;
    }
    try {
        Own<Component> component = ComponentRegistry::Make(type);
        if (!component) {
            place.Report("there is no component \"" + std::string(type) + '"');
            return;
        }
        component->SetEnabled(isEnabled);
        pending.components.push_back({component.Get(), std::move(values), place.scope.get()});
        pending.node->AddComponent(std::move(component));
    } catch (const std::exception& e) {
        place.Report(std::string(type) + ": " + e.what());
    }
}

void Builder::AddChild(const Place& place, Node& node)
{
    if (!IsWanted(place))
        return;
    // A slot makes no node of its own: what fills it hangs directly under the node around it.
    if (std::string_view(place.element.name()) == "slot")
        FillSlot(place, node);
    else
        node.AddChild(Build(place, &node));
}

void Builder::FillSlot(const Place& slot, Node& node)
{
    const Scope& inside = *slot.scope;
    const std::string_view name = slot.element.attribute("name").value();
    bool isFilled = false;
    // Content from the use is read in the user's scope, so `$title` there means the user's
    // parameter and not the template's. In a scene file, or a template instantiated by name, `use`
    // is empty and the defaults below apply.
    for (const auto element : inside.use.children()) {
        if (element.type() != pugi::node_element || IsComponent(element.name()) ||
            element.attribute("slot").value() != name)
            continue;
        AddChild({inside.user, element}, node);
        // Counts even if the child's `if` leaves it out: the slot then stays empty instead of
        // showing its defaults.
        isFilled = true;
    }
    if (isFilled)
        return;
    // The slot's own children are its defaults, read in the template's scope.
    for (const auto element : slot.element.children()) {
        if (element.type() == pugi::node_element)
            AddChild({slot.scope, element}, node);
    }
}

// Fields

void Builder::FillFields()
{
    // Plain objects that stand for missing ones join the list meanwhile.
    for (std::size_t i = 0; i < all.size(); ++i)
        Fill(*all[i]);
}

void Builder::Fill(Pending& pending)
{
    for (auto& entry : pending.components) {
        filling = &entry;
        try {
            // The loose values go to each component in turn, and what one of them uses is marked.
            // An exception ends the filling of this component, not of the others.
            FieldFiller(*this, *entry.component, entry.values, pending.loose).Fill();
        } catch (const std::exception& e) {
            LogError(std::string(entry.component->TypeName()) + ": " + e.what());
        }
    }
    // Checked after the last component, since until then another might still have taken the value.
    for (const auto& value : pending.loose) {
        if (!value.isUsed)
            value.Report("nothing here has a field \"" + value.name + '"');
    }
}

/// Whether the names before the last of a path stand above the node, in their order.
bool FitsPath(const Node& node, std::string_view path)
{
    // Works from the last name back to the first, and levels may be skipped: `Panel/Row` fits a
    // node below Panel, Box, Row. An empty path fits any node.
    const Node* at = node.Parent();
    while (!path.empty()) {
        const auto slash = path.rfind('/');
        const auto name = path.substr(slash == std::string_view::npos ? 0 : slash + 1);
        while (at && at->Name() != name)
            at = at->Parent();
        if (!at)
            return false;
        path = path.substr(0, slash == std::string_view::npos ? 0 : slash);
    }
    return true;
}

std::vector<Node*> Builder::FindAll(std::string_view path, Node& from, Reach reach)
{
    if (path == ".")
        return {&from};
    // `Panel/Title` splits into the name `Title`, looked up in `byName`, and `Panel`, which
    // FitsPath checks for each candidate.
    const auto slash = path.rfind('/');
    const auto name = path.substr(slash == std::string_view::npos ? 0 : slash + 1);
    const auto above = path.substr(0, slash == std::string_view::npos ? 0 : slash);

    // The node itself and those above it, so an index in the chain is the number of steps up. With
    // Reach::Below it holds just the node, which limits the search to what lies under it.
    std::vector<Node*> chain;
    const auto limit = reach == Reach::File ? scopeRoots.find(filling->scope) : scopeRoots.end();
    for (Node* at = &from; at; at = at->Parent()) {
        chain.push_back(at);
        if (reach == Reach::Below || (limit != scopeRoots.end() && at == limit->second))
            break;
    }
    // When the climb ends at the top of the tree, nodes under the builder's other roots count too.
    // They meet the chain nowhere, get its length as `up` and so come after those of the same
    // tree.
    const bool isOpen = !chain.back()->Parent() && reach != Reach::Below && limit == scopeRoots.end();

    struct Found
    {
        std::ptrdiff_t up; ///< Steps to the first common node above, and from there down.
        int down;
        std::size_t order;
        Node* node;
    };
    std::vector<Found> found;
    const auto [first, last] = byName.equal_range(name);
    for (auto i = first; i != last; ++i) {
        // From a Button to a Label beside it in a Row, the walk starts at Label, takes one step
        // and meets the chain at Row, index 1: up 1, down 1.
        int down = 0;
        Node* at = i->second;
        auto meeting = std::ranges::find(chain, at);
        for (; at && meeting == chain.end(); ++down) {
            at = at->Parent();
            meeting = std::ranges::find(chain, at);
        }
        if ((at || isOpen) && FitsPath(*i->second, above))
            found.push_back({meeting - chain.begin(), down, found.size(), i->second});
    }
    // Fewest steps up first, then fewest down, so a node's own descendants come before its
    // siblings. Equal distances keep the order of `byName`.
    std::ranges::sort(found, {}, [](const Found& f) { return std::tuple(f.up, f.down, f.order); });
    std::vector<Node*> nodes;
    std::ranges::transform(found, std::back_inserter(nodes), &Found::node);
    // What is added to a running screen may look at that.
    for (Node* at = reach == Reach::All ? parent : nullptr; at && nodes.empty(); at = at->Parent()) {
        Node* outside = at->Name() == name ? at : at->FindDeep(name);
        if (outside && FitsPath(*outside, above))
            nodes.push_back(outside);
    }
    return nodes;
}

void Builder::NoteMissing(std::string_view field, const Component& owner)
{
    if (filling->missingDepth == 0)
        MissingFields().insert(std::string(filling->scope->file->Name()) + ": " +
                               std::string(owner.TypeName()) + "." + std::string(field));
}

Node* Builder::MakeMissing(std::string_view field, std::string_view typeName, const Component& owner)
{
    NoteMissing(field, owner);
    // Types that need each other would go on for ever.
    constexpr int MaxMissingDepth = 4;
    if (filling->missingDepth == MaxMissingDepth)
        return nullptr;
    Own<Component> component;
    // Without a type name a bare node is enough; an unknown type gives null.
    if (!typeName.empty()) {
        component = ComponentRegistry::Make(typeName);
        if (!component)
            return nullptr;
    }
    if (!missing) {
        // Shrunk to nothing: it can be worked with, but neither seen nor touched.
        missing = roots.front()->AddChild("Missing");
        missing->SetScale(0);
    }
    Node* node = missing->AddChild(std::string(field));
    if (component) {
        auto pending = std::make_unique<Pending>(Pending{node, {}, {}});
        pending->components.push_back({component.Get(), {}, filling->scope, filling->missingDepth + 1});
        node->AddComponent(std::move(component));
        all.push_back(std::move(pending));
    }
    return node;
}

/// Builds a tree in the scope of the parent's scene, and adds it there only when it is complete: no hook runs
/// on half of it.
Node* InstantiateAt(const Place& place, Node* parent)
{
    const Scene* scene = parent->GetScene();
    Container* container = scene ? scene->GetContainer() : nullptr;
    // Covers building and filling alike. Without a scene or a container of its own, the current
    // container stays in use.
    const Container::Use use(container ? container : Container::Current());
    Builder builder(parent);
    Own<Node> root = builder.BuildRoot(place);
    builder.FillFields();
    // Overrules `active="false"` in the file, so a prototype that is kept inactive still gives
    // active copies.
    root->SetActive(true);
    return parent->AddChild(std::move(root));
}

} // namespace

void BuildScene(Scene& scene)
{
    const auto file = SceneFile::LoadScene(scene.Name());
    const auto scope = std::make_shared<Scope>(Scope{file, {}, nullptr, {}});
    // One builder for all roots, so that fields may refer to nodes under another root. There is no
    // parent, hence no search outside the scene.
    Builder builder(nullptr);
    std::vector<Own<Node>> roots;
    for (const auto element : file->Root().children()) {
        const Place place{scope, element};
        if (element.type() == pugi::node_element && IsWanted(place))
            roots.push_back(builder.BuildRoot(place));
    }
    if (roots.empty())
        file->Report(file->Root(), "the scene is empty");
    // The roots enter the scene only after this, so AddRoot meets nodes whose fields have been
    // filled.
    builder.FillFields();
    for (auto& root : roots)
        scene.AddRoot(std::move(root));
}

Node* Instantiate(std::string_view templateName, Node* parent,
                  const std::map<std::string, std::string>& parameters)
{
    FilePtr file = SceneFile::FindTemplate(templateName);
    if (!file || !FirstElement(file->Root())) {
        LogError("there is no template \"" + std::string(templateName) + '"');
        file = Placeholder();
    }
    const auto scope = std::make_shared<Scope>(Scope{file, {}, nullptr, {}});
    for (const auto parameter : file->Root().attributes())
        scope->parameters[parameter.name()] = parameter.value();
    for (const auto& [name, value] : parameters) {
        // An undeclared parameter is reported but still set, so `$name` in the template finds it.
        if (!scope->parameters.contains(name))
            file->Report(file->Root(), "there is no parameter " + name);
        scope->parameters[name] = value;
    }
    return InstantiateAt({scope, FirstElement(file->Root())}, parent);
}

bool HasTemplate(std::string_view name)
{
    // Loads and parses the file as well, so a later Instantiate finds it in the cache.
    return SceneFile::FindTemplate(name) != nullptr;
}

Node* Instantiate(const Node& prototype, Node* parent)
{
    // A copy is built again from the element that made the prototype; changes made to the
    // prototype since then are not carried over.
    if (!prototype.Source())
        throw std::logic_error(prototype.Name() + " can't be copied: it does not come from a file");
    return InstantiateAt(prototype.Source()->place, parent);
}

std::vector<std::string> TakeMissingFields()
{
    // Leaves an empty set behind, so the next call returns just what was noted after this one. The
    // names come out sorted.
    const auto fields = std::exchange(MissingFields(), {});
    return {fields.begin(), fields.end()};
}

void ClearTemplateCache()
{
    // Living nodes keep their file through their source. Copying one later reads that old element
    // again, but the templates it names are looked up afresh.
    SceneFile::ClearCache();
    ClearPalette();
}

} // namespace engine
