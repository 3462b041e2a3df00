#pragma once

#include "client/ui/pages/Destinations.h"
#include "game/news/NewsDocument.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Label;
}

namespace k7n {

namespace Pages {
class AccordionPreSet;
}

/// What the parts of such a page are copies of.
class NewsCreateToolPrefabDataList : public engine::Component
{
    COMPONENT(NewsCreateToolPrefabDataList)

public:
    Ref<engine::Node> UIBase; ///< An empty object.
    Ref<engine::Node> scrollBarBase;
    Ref<engine::Node> tableContentBase;
    Ref<engine::Node> accordionContent;
    Ref<engine::Node> cardDetailPrefab;
    Ref<engine::Node> _dividingLinePrefab;
    Ref<engine::Node> _buttonLook;
};

/// What its texts look like.
class NewsCreateToolResourcesDataList : public engine::Component
{
    COMPONENT(NewsCreateToolResourcesDataList)

public:
    std::vector<std::string> fontAssetMap; ///< The fonts that may be named.
    std::string defaultFont = "Default";

    const std::string& GetFontAsset(const std::string& name) const;
    /// An unknown one is the normal one, and logged.
    static std::string StringConvertToTextStyleKey(const std::string& key);
};

namespace News {

/// A part of the page, and the element that describes it.
class UIPreSet : public engine::Component
{
    COMPONENT(UIPreSet)

public:
    void Init(pugi::xml_node elementData);
    const std::string& GetInstanceId() const { return _instanceID; }
    /// The label's text in its style, whichever comes first.
    void ShowText(engine::Label& label) const;

    pugi::xml_node uiElement;
    engine::Optional<engine::Node> content; ///< Of a part that scrolls.
    Ref<Pages::AccordionPreSet> accordion;
    std::string text;
    std::string style = "Normal";
    int horizontalFit = 0;
    int verticalFit = 0;

private:
    std::string _instanceID;
};

/// Multiplies a cell, to show how a table of such cells looks.
class TableController : public engine::Component
{
    COMPONENT(TableController)

public:
    Ref<engine::Node> tableBase;
    int row = 1;
    int col = 1;

protected:
    void Start() override;
};

} // namespace News

/// Builds a page from an XML document, for those who write the news.
class INewsCreateToolUtil : public engine::Object
{
public:
    /// Throws when it can't be read.
    virtual Task<> StringToConvertXML(std::string document) = 0;
    virtual pugi::xml_node GetRootTree() const = 0;
    /// Where the page comes, and what it is made of.
    virtual void SetMainViewRect(engine::Node*) = 0;
    virtual void SetPrefabDataList(NewsCreateToolPrefabDataList*) = 0;
    virtual void SetResourcesDataList(NewsCreateToolResourcesDataList*) = 0;
    virtual Task<> Preview() = 0;
    /// Forgets the document. What was built stays.
    virtual void ResetParameter() = 0;
};

class NewsCreateToolUtil final : public INewsCreateToolUtil
{
public:
    Task<> StringToConvertXML(std::string document) override;
    void SetMainViewRect(engine::Node* rect) override { _mainCanvas = rect; }
    void SetPrefabDataList(NewsCreateToolPrefabDataList* list) override { _prefabDataList = list; }
    void SetResourcesDataList(NewsCreateToolResourcesDataList* list) override { _resourcesDataList = list; }
    Task<> Preview() override;
    void ResetParameter() override;
    pugi::xml_node GetRootTree() const override { return _rootTree; }

private:
    struct Level
    {
        int number;
        std::vector<pugi::xml_node> elements;
    };
    /// An element that changes one thing about an object.
    struct Setting;
    using Action = void (*)(const Setting&);
    static const std::map<std::string_view, Action>& Settings();

    Task<> GenerateUI(pugi::xml_node data);
    void PlaceBelowParent(News::UIPreSet& part, const std::string& parentId);
    void AttachComponent(engine::Node& obj, const std::string& componentName, pugi::xml_node element);
    void AttachScrollView(engine::Node& obj, pugi::xml_node element);
    void AttachAccordions(engine::Node& obj, pugi::xml_node element);
    void ComponentSetUp(engine::Node& obj, pugi::xml_node element, bool isScroll);

    Destinations destinations;
    std::shared_ptr<pugi::xml_document> _document;
    pugi::xml_node _rootTree;
    std::vector<Level> _uiTreeMap; ///< In the order in which the document names them.
    std::vector<Ref<News::UIPreSet>> uiPreSetList;
    Ref<engine::Node> _mainCanvas;
    Ref<NewsCreateToolPrefabDataList> _prefabDataList;
    Ref<NewsCreateToolResourcesDataList> _resourcesDataList;
};

} // namespace k7n
