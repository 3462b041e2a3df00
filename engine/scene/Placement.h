#pragma once

#include "engine/scene/FieldValues.h"

namespace engine {

/// The attributes that say where a node lies and how it stands there.
class Placement
{
public:
    static bool Has(std::string_view attribute);

    /// Takes the attributes of the next element that speaks of the node: first the innermost template's, last
    /// those of its use. Where one says where the node lies, all that came before about that no longer
    /// counts.
    void AddLayer(const std::vector<FieldValue>& attributes);
    void Apply(Node& node) const;

private:
    const FieldValue* Find(std::string_view name) const;
    bool TryRead(std::string_view name, float& out) const;
    bool TryRead(std::string_view name, Vec2& out) const;
    void ApplyRect(Node& node) const;

    std::vector<FieldValue> values;
};

} // namespace engine
