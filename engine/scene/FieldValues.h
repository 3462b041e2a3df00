#pragma once

#include "engine/scene/Fields.h"

#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SceneFile;

/// What a file says for one field: a text, or the values of a group's own fields.
struct FieldValue
{
    std::string name;
    std::string text;
    std::vector<FieldValue> inner;
    const SceneFile* file = nullptr;
    pugi::xml_node element;
    bool isUsed = false;

    void Report(std::string_view problem) const;
};

/// Reads "12 34", or "12" for both.
bool TryReadVec2(std::string_view text, Vec2& out);

/// Finds what a field refers to by name. The builder of a tree knows its nodes.
class INodeFinder
{
public:
    virtual ~INodeFinder() = default;
    enum class Reach
    {
        Below, ///< Only below the node.
        File,  ///< In the tree that the component's own file describes.
        All
    };
    /// All nodes of that name (or end of a path), the nearest first.
    virtual std::vector<Node*> FindAll(std::string_view name, Node& from, Reach reach) = 0;
    /// Lists a field that no file fills.
    virtual void NoteMissing(std::string_view field, const Component& owner) = 0;
    /// Lists it, and makes the plain object that stands for what it lacks: with a component of this type, or
    /// none. Gives nothing for a type that can't be made.
    virtual Node* MakeMissing(std::string_view field, std::string_view typeName, const Component& owner) = 0;
};

/// Gives the fields of one component their values.
class FieldFiller final : public FieldVisitor
{
public:
    /// Values that stand later in a list win. `loose` ones are for whichever component of the node has them.
    FieldFiller(INodeFinder& finder, Component& component, std::vector<FieldValue>& values,
                std::vector<FieldValue>& loose);
    void Fill();

    using FieldVisitor::Field;
    void Field(std::string_view name, bool& value) override;
    void Field(std::string_view name, int& value) override;
    void Field(std::string_view name, int& value, std::span<const EnumValue> names) override;
    void Field(std::string_view name, float& value) override;
    void Field(std::string_view name, std::string& value) override;
    void Field(std::string_view name, Vec2& value) override;
    void Field(std::string_view name, Color& value) override;
    void Field(std::string_view name, Own<Sprite>& value) override;
    void Field(std::string_view name, Ref<Node>& value, bool isOptional) override;
    void Field(std::string_view name, const ComponentField& field) override;
    void Field(std::string_view name, const TextField& field) override;
    void ListField(std::string_view name, const List& list) override;
    void BeginGroup(std::string_view name) override;
    void EndGroup() override;

private:
    /// Where fields get their values at one depth of groups.
    struct Level
    {
        std::vector<FieldValue>* values;
        Node* below; ///< Where objects are looked for.
    };

    FieldValue* Find(std::string_view name);
    template <class T, class F>
    void Read(std::string_view name, T& value, const char* what, F&& read);
    Component* FindComponent(std::string_view name, const ComponentField& field, const FieldValue* given);
    void FillListFromObjects(std::string_view name, const List& list);

    INodeFinder& finder;
    Component& component;
    std::vector<FieldValue>& loose;
    std::vector<Level> levels;
    std::vector<FieldValue> none;
    Node* entry = nullptr; ///< The object that the next field of a list stands for.
};

} // namespace engine
