/*
 * Builds a page of UI nodes from an XML document. StringToConvertXML parses the text and groups
 * its UI elements by hierarchy number; Preview then walks these levels, and GenerateUI makes a
 * node for an element, attaches components by type name, applies settings by element name and
 * hangs the node below its parent. The UIPreSet on the node carries what later steps need, such as
 * text, style and fold. StringToConvertXML has to run first, and a parent has to be built before
 * its children. A setting that fails is logged and passed over, while an unknown parent id ends
 * the build.
 */
#include "game/news/NewsCreateToolUtil.h"

#include "client/assets/ResourceManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextWidgets.h"
#include "client/ui/icons/CardDetailContent.h"
#include "client/ui/pages/PageParts.h"
#include "client/ui/pages/PageTable.h"
#include "client/ui/pages/UIContent.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TouchArea.h"

#include <algorithm>
#include <array>
#include <stdexcept>
#include <utility>

namespace k7n {

using engine::Node;
using News::UIPreSet;
using namespace News::ConvertManager;
using namespace News::NewsCreateToolHelper;

REGISTER_COMPONENT(NewsCreateToolPrefabDataList, Component, UIBase, scrollBarBase, tableContentBase,
                   accordionContent, cardDetailPrefab, _dividingLinePrefab, _buttonLook)
REGISTER_COMPONENT(NewsCreateToolResourcesDataList, Component, fontAssetMap, defaultFont)

namespace News {

REGISTER_COMPONENT(UIPreSet, Component)
REGISTER_COMPONENT(TableController, Component)

void UIPreSet::Init(pugi::xml_node elementData)
{
    // An xml_node is just a handle into its document, so uiElement may be read only as long as
    // that document lives.
    uiElement = elementData;
    // Children refer to this id, and PlaceBelowParent compares the two as text.
    _instanceID = XMLConvertToString(FindSystemInfo(uiElement, SystemInfoType::INSTANCEID));
}

void UIPreSet::ShowText(engine::Label& label) const
{
    // The style tag is added only here and text stays plain, so a later change of style wraps the
    // plain text and not one that is already wrapped.
    label.SetText(style == "Normal" ? text : "<style=\"" + style + "\">" + text + "</style>");
}

void TableController::Start()
{
    // Caps both directions, which limits a table to 2499 copies, whatever the document asks for.
    constexpr int Most = 50;
    if (!tableBase)
        return;
    const engine::Vec2 size = tableBase->Size();
    // With 2 rows, 3 columns and a base of 100 by 40, five copies are made; the one at x 2, y 1
    // stands 200 to the right of the base and 40 below it. Zero or negative counts make no copies,
    // and the base remains.
    for (int y = 0; y < std::min(row, Most); ++y) {
        for (int x = 0; x < std::min(col, Most); ++x) {
            // The base itself is the first cell.
            if (x == 0 && y == 0)
                continue;
            // The copy gets the base's own parent, so that both anchored positions are measured
            // from the same place.
            Node* const cell = engine::Instantiate(*tableBase, tableBase->Parent());
            cell->SetAnchoredPosition(
                tableBase->AnchoredPosition() +
                engine::Vec2{size.x * static_cast<float>(x), -size.y * static_cast<float>(y)});
            cell->SetActive(true);
        }
    }
}

} // namespace News

const std::string& NewsCreateToolResourcesDataList::GetFontAsset(const std::string& name) const
{
    // What comes back refers to the argument or to the member, so the caller must keep name alive
    // as long as it uses the result.
    return std::ranges::count(fontAssetMap, name) > 0 ? name : defaultFont;
}

// The match is exact: "H1" comes back unchanged, while "h1" is logged and becomes "Normal".
std::string NewsCreateToolResourcesDataList::StringConvertToTextStyleKey(const std::string& key)
{
    constexpr std::array names{"Normal", "Quote", "Link", "Title", "H1", "H2", "H3", "C1", "C2", "C3"};
    if (std::ranges::count(names, key) > 0)
        return key;
    engine::LogWarning("Invalid Enum name: " + key);
    return "Normal";
}

// Reading

void NewsCreateToolUtil::ResetParameter()
{
    _uiTreeMap.clear();
    uiPreSetList.clear();
    _rootTree = {};
    // A new document instead of an emptied one, because a running Preview may still share the old
    // one.
    _document = std::make_shared<pugi::xml_document>();
}

Task<> NewsCreateToolUtil::StringToConvertXML(std::string document)
{
    constexpr std::size_t MostBytes = 4 << 20;
    // Done before the checks, so a document that is refused leaves no levels of the one before.
    ResetParameter();
    // The size is tested first, so nothing above 4 MiB is parsed. The single equals sign is meant:
    // it keeps the root, and a document without a UIPreSet root is refused.
    if (document.size() > MostBytes || !_document->load_buffer(document.data(), document.size()) ||
        !(_rootTree = _document->child("UIPreSet")))
        throw std::invalid_argument("パースに失敗しました");
    for (const auto& found : _rootTree.select_nodes(".//UI")) {
        const pugi::xml_node hierarchy = FindSystemInfo(found.node(), News::SystemInfoType::HIERARCHY);
        // An element without a hierarchy number is left out and never built.
        if (!hierarchy)
            continue;
        const int number = XMLConvertToInt(hierarchy);
        // Levels stand in the order in which their numbers first appear and aren't sorted: 0, 2, 1
        // in the document is built as 0, 2, 1. Within a level the elements keep the order in which
        // they were found.
        auto level = std::ranges::find(_uiTreeMap, number, &Level::number);
        if (level == _uiTreeMap.end())
            level = _uiTreeMap.insert(level, Level{number, {}});
        level->elements.push_back(found.node());
    }
    // Makes this a coroutine, so the exception above travels through the task to whoever awaits
    // it.
    co_return;
}

// Building

Task<> NewsCreateToolUtil::Preview()
{
    const CancellationToken token = _prefabDataList->DestroyToken();
    const auto document = _document; // Its elements are read until the end, whatever is opened meanwhile.
    co_await engine::Delay(100, token);
    // Walks a copy, because ResetParameter can empty _uiTreeMap while GenerateUI waits for a
    // frame.
    for (const Level& level : std::vector(_uiTreeMap)) {
        for (const pugi::xml_node element : level.elements)
            co_await GenerateUI(element);
    }
}

Task<> NewsCreateToolUtil::GenerateUI(pugi::xml_node data)
{
    const CancellationToken token = _prefabDataList->DestroyToken();
    // The node starts below the main canvas and stays there unless it names a parent.
    Node* const obj = engine::Instantiate(*_prefabDataList->UIBase, _mainCanvas);
    obj->SetName(data.attribute("name").as_string());
    obj->SetActive(true);
    // Added before the components, since attaching scroll views and accordions writes to this part
    // without asking whether it is there.
    const Ref<UIPreSet> part = obj->AddComponent<UIPreSet>();
    part->Init(data);
    for (const pugi::xml_node component : data.children("Component")) {
        AttachComponent(*obj, component.attribute("type").as_string(), component);
        for (const pugi::xml_node child : component.children()) {
            // A child that isn't "Create" is itself a setting of this node. "Create" describes
            // inner nodes, which AttachComponent has made by now.
            if (std::string_view(child.name()) != "Create") {
                ComponentSetUp(*obj, child, std::string_view(child.name()) == "Setting");
                continue;
            }
            // Only the settings of the inner components are applied here, and to the outer node:
            // their handlers find the inner nodes from there. They come with isScroll set.
            for (const pugi::xml_node inner : child.children("Component")) {
                for (const pugi::xml_node setting : inner.children())
                    ComponentSetUp(*obj, setting, true);
            }
        }
        // Spreads the building over frames. The wait follows the settings, so no frame passes
        // between attaching a component and setting it up.
        co_await engine::NextFrame(token);
    }
    // From here on, elements built later can find this part as their parent.
    uiPreSetList.push_back(part);
    const std::string parent =
        XMLConvertToString(FindSystemInfo(data, News::SystemInfoType::PARENTINSTANCEID));
    // The id "-1" stands for no parent.
    if (parent != "-1")
        PlaceBelowParent(*part, parent);
}

void NewsCreateToolUtil::PlaceBelowParent(UIPreSet& part, const std::string& parentId)
{
    // Finds only parts built so far, never the part itself; if two share an id, the one built
    // first wins.
    const auto parent = std::ranges::find_if(uiPreSetList, [&](const Ref<UIPreSet>& other) {
        return &*other != &part && other->GetInstanceId() == parentId;
    });
    if (parent == uiPreSetList.end())
        throw std::invalid_argument("no part has the id " + parentId);
    Node& rect = part.GetNode();
    // A parent with a fold takes the child into the fold's own node, so that it belongs to what is
    // folded.
    if (const auto& fold = (*parent)->accordion) {
        // Read before the anchor changes, then handed on as whole numbers: 12.7 becomes 12.
        const engine::Vec2 place = rect.AnchoredPosition();
        Pages::SetAnchor(rect, Pages::AnchorPresets::TopCenter, static_cast<int>(place.x),
                         static_cast<int>(place.y));
        rect.SetParent(&fold->GetAccordionParent());
        // Moves the node one place forward: index 3 becomes 2, and 0 stays 0 instead of becoming
        // -1.
        rect.SetSiblingIndex(std::max(rect.SiblingIndex() - 1, 0));
        return;
    }
    rect.SetParent(&(*parent)->GetNode());
    Vector3ConvertToXML(FindSystemInfo((*parent)->uiElement, News::SystemInfoType::OFFSET),
                        _mainCanvas->AnchoredPosition());
    (*parent)->GetNode().SetLocalPosition(engine::Vec2() - _mainCanvas->LocalPosition());
}

void NewsCreateToolUtil::AttachComponent(Node& obj, const std::string& componentName, pugi::xml_node element)
{
    // The copy becomes a child of obj, which is why settings reach it through First and not
    // through Own.
    const auto add = [&obj](const Ref<Node>& prefab) {
        Node* const copy = engine::Instantiate(*prefab, &obj);
        copy->SetActive(true);
        return copy;
    };
    // Get or add, so a node with both a Button and a URL component still has one button.
    const auto addButton = [&obj] {
        obj.GetOrAdd<engine::TouchArea>();
        obj.GetOrAdd<MainButton>();
    };
    const NewsCreateToolPrefabDataList& prefabs = *_prefabDataList;
    // A type name that matches none of these cases attaches nothing and raises no error.
    if (componentName == "DividingLine") {
        add(prefabs._dividingLinePrefab);
    } else if (componentName == "Text") {
        obj.AddComponent<engine::Label>();
        obj.SetPivot({0, 1});
    } else if (componentName == "ScrollView") {
        AttachScrollView(obj, element);
    } else if (componentName == "AccordionMenu") {
        AttachAccordions(obj, element);
    } else if (componentName == "Button" ||
               (componentName == "URL" && !XMLConvertToString(element).empty())) {
        // A URL component without text gets no button.
        addButton();
    } else if (componentName == "Mask") {
        obj.AddComponent<engine::RectMask>();
    } else if (componentName == "SizeFilter") {
        obj.AddComponent<engine::ContentSizeFitter>();
    } else if (componentName == "Image") {
        engine::Instantiate("image", &obj);
    } else if (componentName == "VerticalLayoutGroup") {
        obj.AddComponent<engine::VerticalLayoutGroup>();
    } else if (componentName == "MarkDownText") {
        obj.AddComponent<Pages::MarkDownText>();
    } else if (componentName == "CardDetailController") {
        add(prefabs.cardDetailPrefab);
    } else if (componentName == "TableController") {
        // The controller has no base cell yet; the "serch" setting later takes it from the content
        // added here.
        obj.AddComponent<News::TableController>();
        add(prefabs.tableContentBase);
    }
}

/// Its objects stand in each other: what shows, and what moves in it.
void NewsCreateToolUtil::AttachScrollView(Node& obj, pugi::xml_node element)
{
    obj.GetOrAdd<engine::TouchArea>();
    obj.AddComponent<engine::ScrollView>();
    // Moves down with each created node, so the second one stands inside the first and not beside
    // it.
    Node* parent = &obj;
    for (const auto& create : element.select_nodes(".//Create")) {
        Node* const child = engine::Instantiate(*_prefabDataList->UIBase, parent);
        child->SetName(XMLConvertToString(create.node().child("Name")));
        child->SetActive(true);
        if (child->Name() == "Content")
            obj.Get<UIPreSet>()->content = child;
        for (const auto& component : create.node().select_nodes(".//Component"))
            AttachComponent(*child, component.node().attribute("type").as_string(), component.node());
        parent = child;
    }
    // The "Setting" entry looks the bar up by exactly this name, so the two must change together.
    engine::Instantiate(*_prefabDataList->scrollBarBase, &obj)->SetName("Scrollbar Vertical(Clone)");
}

void NewsCreateToolUtil::AttachAccordions(Node& obj, pugi::xml_node element)
{
    for (const auto& create : element.select_nodes(".//Create")) {
        Node* const copy = engine::Instantiate(*_prefabDataList->accordionContent, &obj);
        copy->SetName(XMLConvertToString(create.node().child("Name")));
        copy->SetActive(true);
        // With several folds the last one is kept, and children of this part go into that one.
        obj.Get<UIPreSet>()->accordion = copy->Get<Pages::AccordionPreSet>();
    }
}

// Settings

struct NewsCreateToolUtil::Setting
{
    Node& obj;
    pugi::xml_node element;
    bool isScroll;
    // A Setting lives for one call only, so whatever runs later has to copy what it needs, as
    // "Path" does with the address and LoadPicture with the file name.
    const NewsCreateToolUtil& tool;

    std::string Text() const { return XMLConvertToString(element); }
    int Number() const { return XMLConvertToInt(element); }
    engine::Vec2 Vector() const { return XMLConvertToVector3(element); }

    /// A part that the setting needs.
    template <class T>
    static T& Need(T* part)
    {
        // Thrown up to ComponentSetUp, which logs it and gives up this one setting.
        if (!part)
            throw std::invalid_argument("it lacks what the setting is about");
        return *part;
    }
    template <class T>
    T& Own() const
    {
        return Need(obj.Get<T>());
    }
    /// What was attached as a template's copy.
    template <class T>
    T& First() const
    {
        return Need(obj.GetInChildren<T>(true));
    }
    // The blanks are part of the name that is looked for.
    Node& Viewport() const { return Need(obj.Find(" Viewport ")); }
    Node& Content() const { return Need(Viewport().Find("Content")); }
    engine::Image& Picture() const { return First<engine::Image>(); }
    // The pointer to member picks the axis, so one function serves both settings.
    void Fit(int UIPreSet::*axis) const
    {
        auto& part = Own<UIPreSet>();
        // Keeps the cast below within 0 to 2: 5 becomes 2, and -1 becomes 0.
        part.*axis = std::clamp(Number(), 0, 2);
        using Mode = engine::ContentSizeFitter::FitMode;
        // SetFit takes both axes at once, so the other one is passed again from the part and isn't
        // lost.
        Own<engine::ContentSizeFitter>().SetFit(static_cast<Mode>(part.horizontalFit),
                                                static_cast<Mode>(part.verticalFit));
    }
};

namespace {

Task<> LoadPicture(Ref<engine::Image> image, std::string fileName)
{
    const auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>(std::move(fileName));
    // The image may have been destroyed during the load, so it is tested again after the wait.
    if (image)
        image->SetSprite(picture);
}

} // namespace

const std::map<std::string_view, NewsCreateToolUtil::Action>& NewsCreateToolUtil::Settings()
{
    using S = const Setting&;
    using engine::Label;
    // Built once, at the first call. The keys are views of string literals, which live as long as
    // the program.
    static const std::map<std::string_view, Action> settings{
        // Sizes and places.
        {"Scale", [](S s) { s.obj.SetSize(s.Vector()); }},
        {"Pivot", [](S s) { s.obj.SetPivot(s.Vector()); }},
        {"Position", [](S s) { s.obj.SetLocalPosition(s.Vector()); }},
        {"verticalSetting", [](S s) { s.Fit(&UIPreSet::verticalFit); }},
        {"horizontalSetting",
         [](S s) {
             // Settings from inside "Create" leave the horizontal fit as it was.
             if (!s.isScroll)
                 s.Fit(&UIPreSet::horizontalFit);
         }},
        {"VerticalLayoutGroup",
         [](S s) {
             // These settings act on the Content node inside the viewport and not on the node that
             // carries the scroll view.
             auto& group = s.Need(s.Content().Get<engine::VerticalLayoutGroup>());
             group.SetAlignment(engine::ChildAlignment::MiddleCenter);
             group.SetControl(false, false);
             group.SetExpand(true, false);
         }},
        {"SizeFilter",
         [](S s) {
             using Mode = engine::ContentSizeFitter::FitMode;
             // The width stays free and the height follows the contents, so the page grows
             // downward as entries are added.
             s.Need(s.Content().Get<engine::ContentSizeFitter>())
                 .SetFit(Mode::Unconstrained, Mode::PreferredSize);
         }},
        {"Setting",
         [](S s) {
             // Needs the viewport, the content and the bar that AttachScrollView made. If one is
             // missing the handler stops there, and what it has set until then remains.
             s.obj.SetSize({200, 200});
             auto& scroll = s.Own<engine::ScrollView>();
             scroll.viewport = &s.Viewport();
             scroll.content = &s.Content();
             scroll.horizontal = false;
             Node& bar = s.Need(s.obj.Find("Scrollbar Vertical(Clone)"));
             scroll.SetVerticalScrollbar(bar.Get<engine::Scrollbar>());
             bar.SetLocalPosition({130, 130});
             bar.SetSize({20, 60});
             Pages::SetAnchor(s.Viewport(), Pages::AnchorPresets::StretchAll);
             Pages::SetAnchor(s.Content(), Pages::AnchorPresets::HorStretchTop);
             s.Need(s.Content().Get<engine::VerticalLayoutGroup>()).SetSpacing(10);
         }},
        // Texts.
        {"Text",
         [](S s) {
             auto& label = s.Own<Label>();
             auto& part = s.Own<UIPreSet>();
             // Text and style are both kept in the part, and either setting shows the label anew,
             // so their order in the document doesn't matter.
             part.text = s.Text();
             label.SetFont(s.tool._resourcesDataList->GetFontAsset(part.text));
             label.SetWraps(false);
             part.ShowText(label);
         }},
        {"Style",
         [](S s) {
             auto& part = s.Own<UIPreSet>();
             part.style = NewsCreateToolResourcesDataList::StringConvertToTextStyleKey(s.Text());
             // Get or add, so a style that is set again doesn't bring a second assistant.
             if (part.style == "Link")
                 s.obj.GetOrAdd<HyperLinkAssistant>()->SetTextLabel(&s.Own<Label>());
             part.ShowText(s.Own<Label>());
         }},
        {"Size", [](S s) { s.Own<Label>().SetFontSize(static_cast<float>(s.Number())); }},
        {"StyleMode", [](S s) { s.Own<Pages::MarkDownText>().style = Pages::StyleMode::Replace; }},
        {"DividingTitle", [](S s) { s.First<Pages::DividingLineController>().SetTitle(s.Text()); }},
        {"DividingLineRect", [](S s) { s.First<Pages::DividingLineController>().RefreshWidth(1300); }},
        {"ButtonText", [](S s) { s.First<Label>().SetText(s.Text()); }},
        // Pictures.
        {"Image", [](S s) { LoadPicture(&s.Picture(), s.Text()).Forget(); }},
        {"Color", [](S s) { s.Picture().SetColor(XMLConvertToVector4(s.element)); }},
        // Folds, tables and cards.
        {"FoldingTitle", [](S s) { s.First<Pages::AccordionPreSet>().SetTitle(s.Text()); }},
        {"FoldingHeight",
         [](S s) {
             // The height is in place before Initialize runs. A fold without a FoldingHeight
             // element isn't initialized from here.
             auto& fold = s.First<Pages::AccordionPreSet>();
             fold.GetFoldingRect().SetHeight(static_cast<float>(s.Number()));
             fold.Initialize({}, s.tool._mainCanvas);
         }},
        {"row", [](S s) { s.Own<News::TableController>().row = s.Number(); }},
        {"col", [](S s) { s.Own<News::TableController>().col = s.Number(); }},
        {"serch",
         [](S s) {
             // The key is spelled as the documents must spell it. Without this setting tableBase
             // stays unset and TableController::Start makes no cells.
             if (s.Text() == "tableBase")
                 s.Own<News::TableController>().tableBase = &s.First<Pages::TableContent>().GetNode();
         }},
        {"cardId", [](S s) { s.First<CardDetailContent>().SetUp(static_cast<CharacterCardId>(s.Number())); }},
        // Buttons.
        {"ButtonType",
         [](S s) {
             // Comes before the look is added, or the search could find the look's image and hide
             // that one. A node without an image just gets the look.
             if (auto* const own = s.obj.GetInChildren<engine::Image>(true))
                 own->SetColor(own->GetColor().WithAlpha(0));
             engine::Instantiate(*s.tool._prefabDataList->_buttonLook, &s.obj)->SetActive(true);
         }},
        {"Path",
         [](S s) {
             // An empty path adds no handler. The address is copied, but destinations is held by
             // reference, so the tool must outlive the button.
             if (!s.Text().empty())
                 s.Own<MainButton>().OnClick.Add(
                     Lasting([&to = s.tool.destinations, address = s.Text()] { to.OpenAddress(address); }));
         }},
    };
    return settings;
}

/// One that can't be made is logged; the others are.
void NewsCreateToolUtil::ComponentSetUp(Node& obj, pugi::xml_node element, bool isScroll)
{
    const auto setting = Settings().find(element.name());
    // Elements without an entry in the table are passed over without a log line.
    if (setting == Settings().end())
        return;
    try {
        setting->second({obj, element, isScroll, *this});
    } catch (const std::exception& e) {
        engine::LogWarning("<" + std::string(element.name()) + "> of " + obj.Name() + ": " + e.what());
    }
}

} // namespace k7n
