#pragma once

#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"

#include <map>
#include <string>
#include <string_view>

namespace engine {

/// Scene and template files: XML trees of nodes, components and values under `scenes/` and `templates/` of
/// the content folders. The form is told in ARCHITECTURE.md.
///
/// After a tree is built, the fields of its components are filled: from the attribute of that name, or else
/// from the object of that name (`okButton` finds "OkButton"), first below the component's own node, then in
/// the whole tree. A field that the file lacks gets a plain default object, and `MissingFields` lists it.

/// Builds the scene's roots from its file. This is what `SceneManager` uses.
void BuildScene(Scene& scene);

/// Makes a copy of a template file's tree under a parent. Parameters replace `$name` in the template.
Node* Instantiate(std::string_view templateName, Node* parent,
                  const std::map<std::string, std::string>& parameters = {});
bool HasTemplate(std::string_view name);
/// Makes another copy of a node that came from a file, in the state that the file gives. It is active.
Node* Instantiate(const Node& prototype, Node* parent);
/// The same by one of its components; gives the copy's component.
template <class T>
T* Instantiate(const Ref<T>& prototype, Node* parent)
{
    return Instantiate(prototype->GetNode(), parent)->template Get<T>();
}

/// The fields that got a default object since the last call: "HomeScene: HomeSceneView.bgmButton".
std::vector<std::string> TakeMissingFields();

/// Forgets parsed files, so that changed ones are read again.
void ClearTemplateCache();

/// Gives the picture of that name, or none for an empty one. Set by the part that draws.
using SpriteLoader = void (*)(std::string_view name, Own<Sprite>& sprite);
void SetSpriteLoader(SpriteLoader loader);

} // namespace engine
