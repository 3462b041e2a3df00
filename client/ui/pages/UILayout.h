#pragma once

#include "client/ui/pages/Destinations.h"
#include "client/ui/pages/LayoutDocument.h"
#include "client/ui/pages/UIContent.h"

#include <string>
#include <vector>

namespace engine {
class CanvasGroup;
class ScrollView;
} // namespace engine

namespace k7n::Pages {

/// A part of the page while it is being built: a step may put another object in its place.
struct UIComponentData
{
    Ref<engine::Node> obj;
    Ref<UIContent> content;
};

/// Builds a page from what its author wrote, and lets the reader scroll through it. It stands in
/// `<pageView>`:
///
///     co_await page->Build(page->LoadWUNFile(notice.FileDesc));
///
/// Parts stand one below the other, each at a distance that depends on the two. Whatever can't be read or
/// built is logged and left out.
class UILayout : public engine::Component
{
    COMPONENT(UILayout)

public:
    /// Whatever a page says, there is one.
    static WUNFile LoadWUNFile(std::string_view text);
    Task<> Build(WUNFile document);

    /// After a fold has changed the page's height.
    void SetUpScrollSize();
    /// The bar is there when the page doesn't fit.
    void RefreshScrollRect(bool isInit);
    /// Once it is built, goes to that place, from 1 at the page's start to 0 at its end, and tells of each
    /// other one.
    void KeepPlace(float place, Delegate<void(float)> keep);
    /// Fades the built page in.
    void Show();

private:
    Task<> LoadPictures(const WUNFile& document);
    Task<Ref<UIContent>> BuildPart(const UIListData& part);
    Task<ObjectIdType> ConfigureComponent(const ComponentNodeData& component, UIComponentData& element);
    void ConfigureTransform(ObjectIdType type, UIContent& content, AlignType align) const;
    void SetParent(UIContent& content, UIContent& parent) const;
    engine::Vec2 CalcPosition(const UIContent& latestUI, const UIContent& selfUI) const;
    float CalcAligmentOffSet(const UIContent& content) const;
    const UIContent* LatestOnPage() const;
    /// Once all that is in it has been built.
    void Finish(UIContent& group);

    /// Puts a copy of a template in the part's place.
    void PrefabReplace(UIComponentData& element, std::string_view templateName) const;

    // Each gives what kind of part it has made.
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForImage& data, UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForButton& data, UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForText& data, UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForRichTextAssist& data,
                                       UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForHyperLinkAssistant& data,
                                       UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForMarkDownText& data,
                                       UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForDividingLine& data,
                                       UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForAccordion& data, UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForCardDetail& data, UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForHorizontal& data, UIComponentData& element);
    Task<ObjectIdType> ComponentAction(const ComponentNodeDataForTable& data, UIComponentData& element);

    void Follow(const ComponentNodeDataForButton& link) const;

    Destinations destinations;

    Ref<engine::CanvasGroup> viewAreaCanvasGroup;
    Ref<engine::ScrollView> scrollRect;
    Ref<engine::Node> createParent;
    Ref<engine::CanvasGroup> scrollbarCanvasGroup;

    // What differs from place to place.
    float MAX_SCROLL_HEIGHT = 720; ///< The page is at least as high; higher ones have a scrollbar.
    float VIEW_TITLE_SPACE = 34;
    float FIRST_OBJECT_SPACE = 80;
    float FIRST_OBJECT_ACCORDION_SPACE = 40;
    float FADE_TIME = 0.25F;
    float SCREEN_SIZE = 1500;
    float textWidth = 1600;
    float childTextWidth = 1600;  ///< Of texts in folds and groups.
    float lineWidth = 0;          ///< 0: as the template says.
    bool followsAlign = true;     ///< Otherwise everything stands in the middle.
    float singleChildPadding = 0; ///< Keeps a part that stands alone in its row on the left.

    std::vector<Ref<UIContent>> uiList;
};

} // namespace k7n::Pages
