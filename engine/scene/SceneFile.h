#pragma once

#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A parsed scene or template file, which knows on which line an element stands.
class SceneFile
{
public:
    /// The file of a scene; throws when there is none.
    static std::shared_ptr<const SceneFile> LoadScene(std::string_view name);
    /// The template file of that name, wherever it lies below `templates/`; or none.
    static std::shared_ptr<const SceneFile> FindTemplate(std::string_view name);
    /// Another file of this family, by its path below the content folder. Throws when there is none.
    static std::shared_ptr<const SceneFile> Load(std::string path);
    /// From memory; the name is for messages.
    static std::shared_ptr<const SceneFile> Parse(std::string path, std::string_view text);
    static void ClearCache();

    /// The file's name without folder and ending.
    std::string_view Name() const;
    pugi::xml_node Root() const { return document.document_element(); }
    /// "scenes/HomeScene.xml:12"
    std::string Place(pugi::xml_node element) const;
    /// Logs what is wrong with an element.
    void Report(pugi::xml_node element, std::string_view problem) const;

    std::string path;

private:
    std::string PlaceOf(std::ptrdiff_t offset) const;

    pugi::xml_document document;
    std::vector<std::ptrdiff_t> lineEnds;
};

} // namespace engine
