/*
 * Turns a parsed page document into a column of scene objects and keeps the scrolled area as high
 * as that column. Build takes the parts in document order; the components of a part share one
 * UIComponentData, so one step creates the object and later ones can change it. A part on the page
 * itself is placed from the one above, found through uiList, while parts in a fold or row are left
 * to SetParent. A group is finished as soon as its last inner part is done, because the next
 * part's position needs its height. Scrolling is set up last, from the finished positions.
 */
#include "client/ui/pages/UILayout.h"

#include "client/assets/LoadFiles.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextWidgets.h"
#include "client/ui/icons/CardDetailContent.h"
#include "client/ui/pages/LayoutText.h"
#include "client/ui/pages/PageParts.h"
#include "client/ui/pages/PageTable.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <ranges>

namespace k7n::Pages {

using engine::Vec2;

REGISTER_COMPONENT(UILayout, engine::Component, viewAreaCanvasGroup, scrollRect, createParent,
                   scrollbarCanvasGroup, MAX_SCROLL_HEIGHT, VIEW_TITLE_SPACE, FIRST_OBJECT_SPACE,
                   FIRST_OBJECT_ACCORDION_SPACE, FADE_TIME, SCREEN_SIZE, textWidth, childTextWidth, lineWidth,
                   followsAlign, singleChildPadding)

namespace {

// The height of these kinds depends on their inner parts, so Build calls Finish for them.
bool IsGroup(const UIContent& content)
{
    return content.GetObjectType() == ObjectIdType::ACCORDION ||
           content.GetObjectType() == ObjectIdType::HORIZONTAL_LAYOUT;
}

AlignType GetAlignType(const ComponentNodeData& component)
{
    if (const auto* const image = std::get_if<ComponentNodeDataForImage>(&component))
        return image->_align;
    if (const auto* const table = std::get_if<ComponentNodeDataForTable>(&component))
        return table->_align;
    return AlignType::CENTER;
}

/// The name of a text style. One that nobody knows is the normal one.
std::string FindByStyle(const std::string& key)
{
    // The order matters, since a style can also be given as its index here: "4" gives H1. A new
    // name in the middle would shift the numbers after it.
    constexpr std::array names{"Normal", "Quote", "Link", "Title", "H1", "H2", "H3", "C1", "C2", "C3"};
    if (std::ranges::find(names, key) != names.end())
        return key;
    // The fallback -1 fails the range check, as does any number from 10 up, so both end as Normal.
    const int number = Util::ParseToInt(key, -1);
    if (number >= 0 && number < static_cast<int>(names.size()))
        return names[static_cast<std::size_t>(number)];
    WUNError::CustomLog("Invalid Enum name: " + key);
    return "Normal";
}

/// What measures a text or finds its links needs one.
engine::Label& TextOf(const UIComponentData& element)
{
    auto* const label = element.obj ? element.obj->Get<engine::Label>() : nullptr;
    if (!label)
        throw BadPage("there is no text that it could belong to");
    return *label;
}

/// For each part the last one that is inside, or the part itself.
std::vector<int> FindLastInside(const std::vector<UIListData>& parts)
{
    // Each part writes its index to itself and to all its ancestors. As the indices rise, the last
    // write is the highest: parents -1, 0, 0, -1 give 2, 1, 2, 3.
    std::vector<int> last(parts.size());
    for (int i = 0; i < static_cast<int>(parts.size()); ++i) {
        for (int at = i; at >= 0; at = parts[static_cast<std::size_t>(at)].parent)
            last[static_cast<std::size_t>(at)] = i;
    }
    return last;
}

std::string Styled(const std::string& text, const std::string& style)
{
    return style == "Normal" ? text : "<style=\"" + style + "\">" + text + "</style>";
}

} // namespace

WUNFile UILayout::LoadWUNFile(std::string_view text)
{
    // An empty result is logged but still returned; Build then makes no parts and gives the page
    // its least height.
    WUNFile document = WUNStringOperation::Decrypt(text);
    if (document.uiListData.empty()) {
        WUNError::CustomLog("適切に文字列パースが行われなかった可能性があります。\n"
                            "[WUNStringOperation]クラスを参照してください。");
    }
    return document;
}

// The page

/// All at once: one after another, they would keep the reader waiting.
Task<> UILayout::LoadPictures(const WUNFile& document)
{
    std::vector<std::string> names;
    for (const UIListData& data : document.uiListData) {
        for (const ComponentNodeData& component : data.componentListData) {
            const auto* const image = std::get_if<ComponentNodeDataForImage>(&component);
            if (image && !image->_fileName.empty())
                names.push_back(image->_fileName);
        }
    }
    return LoadFiles<engine::Sprite>(std::move(names), LoadingSign::None, DestroyToken());
}

Task<> UILayout::Build(WUNFile document)
{
    constexpr std::size_t partsInAFrame = 8;
    const CancellationToken token = DestroyToken();
    co_await LoadPictures(document);
    const std::vector<UIListData>& parts = document.uiListData;
    const std::vector<int> lastInside = FindLastInside(parts);
    std::vector<Ref<UIContent>> contents;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const auto at = [&](int place) { return contents[static_cast<std::size_t>(place)]; };
        // A part that couldn't be built still takes its slot as an empty reference, because parent
        // indices point into this list. For the same reason a parent must come before its
        // children.
        const Ref<UIContent> content = contents.emplace_back(co_await BuildPart(parts[i]));
        if (content && parts[i].parent >= 0 && at(parts[i].parent))
            SetParent(*content, *at(parts[i].parent));
        // Added only after BuildPart: until then LatestOnPage must give the neighbour above, not
        // the part itself.
        if (content)
            uiList.push_back(content);
        // Climbs from this part to its outermost group and finishes those that end here, inner
        // ones first, since an outer height builds on theirs. With a fold 0, a row 1 in it and a
        // picture 2 in the row, part 2 finishes 1 and then 0. An empty group ends with itself.
        for (int group = static_cast<int>(i); group >= 0;
             group = parts[static_cast<std::size_t>(group)].parent) {
            if (lastInside[static_cast<std::size_t>(group)] == static_cast<int>(i) && at(group) &&
                IsGroup(*at(group)))
                Finish(*at(group));
        }
        // Lets a frame pass after every eighth part, so that a long page isn't built in one go.
        if (i % partsInAFrame == partsInAFrame - 1)
            co_await engine::NextFrame(token);
    }
    SetUpScrollSize();
    RefreshScrollRect(true);
}

Task<Ref<UIContent>> UILayout::BuildPart(const UIListData& part)
{
    UIComponentData element;
    for (const ComponentNodeData& component : part.componentListData) {
        ObjectIdType type{};
        try {
            type = co_await ConfigureComponent(component, element);
        } catch (const engine::OperationCanceled&) {
            // Cancellation goes up to Build and ends it, instead of being logged as broken data
            // with the next component following.
            throw;
        } catch (const std::exception& e) {
            WUNError::CustomLog(std::string("Componentデータが壊れてます。 ") + e.what());
        }
        if (!element.content)
            continue;
        // Set anew after each step, because a step may have replaced the object.
        // ConfigureTransform reads it, and so does a later rich text step to choose its width.
        element.content->SetIsChild(part.parent >= 0);
        if (type != ObjectIdType::NONE)
            ConfigureTransform(type, *element.content,
                               followsAlign ? GetAlignType(component) : AlignType::CENTER);
    }
    co_return element.content;
}

Task<ObjectIdType> UILayout::ConfigureComponent(const ComponentNodeData& component, UIComponentData& element)
{
    return std::visit([&](const auto& data) { return ComponentAction(data, element); }, component);
}

void UILayout::Finish(UIContent& group)
{
    if (auto* const row = group.Get<HorizontalLayout>()) {
        // The row takes in its children before its height is refreshed, and Refresh comes after
        // both, so that the group's size is settled by then.
        const int count = row->RefreshChildList();
        row->RefreshHeight();
        row->SetAlignment(engine::ChildAlignment::UpperCenter);
        if (count == 1)
            row->SetRightPadding(singleChildPadding);
        group.Refresh(ObjectIdType::HORIZONTAL_LAYOUT);
    } else if (auto* const accordion = group.Get<AccordionPreSet>()) {
        // The body's height is taken from its last part; an empty fold has none, so the step is
        // left out.
        if (!accordion->uiContentList.empty())
            accordion->InitializeHeight(accordion->uiContentList.back()->GetNode());
        accordion->Initialize(Bind(this,
                                   [this] {
                                       // The size comes first, since the bar is decided by it;
                                       // false leaves the reader's place alone.
                                       SetUpScrollSize();
                                       RefreshScrollRect(false);
                                   }),
                              createParent);
        group.Refresh(ObjectIdType::ACCORDION, accordion);
    }
}

// Places

const UIContent* UILayout::LatestOnPage() const
{
    // Searched from the end, skipping parts in folds and rows: after a picture and a fold with two
    // texts the result is the fold. Null while the page has no part.
    const auto onPage = std::ranges::find_if(
        uiList | std::views::reverse, [](const Ref<UIContent>& content) { return !content->IsChild(); });
    return onPage == uiList.rend() ? nullptr : onPage->Get();
}

void UILayout::ConfigureTransform(ObjectIdType type, UIContent& content, AlignType align) const
{
    // Its distance counts from its second component on: texts have more room below them than pictures.
    content.Initialize(type, align);
    if (content.IsChild())
        return;
    if (const UIContent* const latest = LatestOnPage()) {
        // First the distance, then the position: CalcPosition reads the padding that this sets.
        content.ObjectTypeToSpace(latest->GetObjectType(), PaddingType::NORMAL);
        content.GetNode().SetAnchoredPosition(CalcPosition(*latest, content));
    } else {
        // With the default values, 34 - 80 puts the first part at -46; y falls going down the
        // page.
        content.GetNode().SetAnchoredPosition({0, VIEW_TITLE_SPACE - FIRST_OBJECT_SPACE});
    }
}

Vec2 UILayout::CalcPosition(const UIContent& latestUI, const UIContent& selfUI) const
{
    // Starts at the top of the part above, goes down by its virtual height, then by this part's
    // own upper room: -46, 300 and 20 give -366.
    return {CalcAligmentOffSet(selfUI),
            latestUI.GetNode().AnchoredPosition().y - latestUI.GetVirtualSize().y - selfUI.GetPadding().x};
}

float UILayout::CalcAligmentOffSet(const UIContent& content) const
{
    constexpr float border = 150;
    // How far the middle may move until the part's edge is 150 from the side. With SCREEN_SIZE
    // 1500 and a width of 600 it is 750 - 300 - 150 = 300, so right gives 300 and left -300.
    const float way = SCREEN_SIZE / 2 - content.GetNode().Size().x / 2 - border;
    switch (content.GetAlignType()) {
    case AlignType::RIGHT:
        return way;
    case AlignType::LEFT:
        return -way;
    default:
        return content.GetPadding().w - content.GetPadding().z;
    }
}

void UILayout::SetParent(UIContent& content, UIContent& parent) const
{
    engine::Node& rect = content.GetNode();
    auto* const accordion = parent.Get<AccordionPreSet>();
    if (!accordion) {
        // Children of a row get no position here; Finish has the row take them in and set its
        // height.
        rect.SetParent(&parent.GetNode());
        return;
    }
    rect.SetParent(&accordion->GetAccordionParent());
    rect.SetSiblingIndex(std::max(rect.SiblingIndex() - 1, 0)); // The last one is the way to fold it again.
    auto& list = accordion->uiContentList;
    if (list.empty()) {
        rect.SetAnchoredPosition({0, -FIRST_OBJECT_ACCORDION_SPACE});
    } else {
        // Sets the padding that CalcPosition reads on the next line, here with the distances for
        // folds.
        content.ObjectTypeToSpace(list.back()->GetObjectType(), PaddingType::ACCORDION);
        rect.SetAnchoredPosition(CalcPosition(*list.back(), content));
    }
    // Comes last, because list.back() above must be the neighbour and not this part. Finish later
    // measures the fold by the last entry.
    list.emplace_back(&content);
}

void UILayout::SetUpScrollSize()
{
    float height = 0;
    if (const UIContent* const last = LatestOnPage()) {
        const auto* const accordion = last->Get<AccordionPreSet>();
        const engine::Node& rect = accordion ? accordion->GetFoldingRect() : last->GetNode();
        // The lower edge of the last page part plus 100: at -900 with a height of 300 the page is
        // 1300 high. A lower result, or that of a page without parts, is raised to
        // MAX_SCROLL_HEIGHT.
        height = std::abs(last->GetNode().AnchoredPosition().y) + rect.Size().y +
                 AutoLayoutPaddingLibrary::BOTTOM_PADDING;
    }
    createParent->SetSize({UIContent::PageWidth, std::max(height, MAX_SCROLL_HEIGHT)});
}

void UILayout::RefreshScrollRect(bool isInit)
{
    // A high screen shows more of a page than that.
    const bool isLong = createParent->Size().y > std::max(MAX_SCROLL_HEIGHT, scrollRect->ViewRect().Size().y);
    // Only the alpha changes. A page 1300 high in a view of 1400 has no bar, although it exceeds
    // 720.
    scrollbarCanvasGroup->SetAlpha(isLong ? 1.0F : 0.0F);
    if (isLong && isInit)
        scrollRect->SetNormalizedPosition(1, true);
}

void UILayout::KeepPlace(float place, Delegate<void(float)> keep)
{
    // Moves before the handler is added, so that this jump isn't reported. It must follow Build,
    // whose last step sends a long page back to its start.
    scrollRect->SetNormalizedPosition(place, true);
    scrollRect->onValueChanged.Add(Bind(this, [keep = std::move(keep)](const Vec2& now) { keep(now.y); }));
}

void UILayout::Show()
{
    engine::Tweens::Fade(viewAreaCanvasGroup, 1, FADE_TIME);
}

// The parts

void UILayout::PrefabReplace(UIComponentData& element, std::string_view templateName) const
{
    if (element.obj)
        element.obj->Destroy();
    element.obj = engine::Instantiate(templateName, &*createParent);
    element.content = element.obj->GetOrAdd<UIContent>();
    // Places are counted from the parent's top middle to the part's own top middle. CalcPosition
    // and SetUpScrollSize rely on this, as they take y for the part's upper edge.
    SetAnchor(*element.obj, AnchorPresets::TopCenter);
    SetPivot(*element.obj, AnchorPresets::TopCenter);
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForImage& data, UIComponentData& element)
{
    // Loaded before the template is copied, so that a missing picture leaves no empty frame
    // behind.
    const auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>(data._fileName, DestroyToken());
    if (!picture)
        co_return ObjectIdType::NONE;
    PrefabReplace(element, "pageImage");
    element.obj->GetInChildren<engine::Image>(true)->SetSprite(picture);
    const Vec2 size = picture->NativeSize();
    element.obj->SetSize(size);
    // A tenth of the shorter side, at most 26: 200 by 100 gives 10, and 260 by 260 reaches the
    // limit.
    element.obj->Get<engine::BoxGraphic>()->radius = std::min({26.0F, size.x / 10, size.y / 10});
    co_return ObjectIdType::IMAGE;
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForText& data, UIComponentData& element)
{
    PrefabReplace(element, "pageText");
    auto* const label = element.obj->Get<engine::Label>();
    const std::string style = FindByStyle(data._style);
    // Only a link needs the pointer, so only this style gets the assistant and becomes a raycast
    // target.
    if (style == "Link") {
        element.obj->AddComponent<HyperLinkAssistant>()->SetTextLabel(label);
        label->SetRaycastTarget(true);
    }
    label->SetText(Styled(data._text, style));
    co_return ObjectIdType::TEXT;
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForRichTextAssist&,
                                             UIComponentData& element)
{
    // TextOf is evaluated before the arguments, so a part without a text throws before its content
    // is read.
    TextOf(element).Get<RichTextAssistant>()->SetTextSize(
        element.content->IsChild() ? childTextWidth : textWidth, false);
    co_return ObjectIdType::TEXT;
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForHyperLinkAssistant& data,
                                             UIComponentData& element)
{
    if (data._style != "Link") {
        WUNError::CustomLog("スタイル設定が正しいか確認してください: " + data._style);
        co_return ObjectIdType::NONE;
    }
    engine::Label& label = TextOf(element);
    // The text step may already have added one for its Link style, hence GetOrAdd.
    label.GetNode().GetOrAdd<HyperLinkAssistant>()->SetTextLabel(&label);
    // The style tags go around each link, outside the link tags, so the rest of the text keeps its
    // look. Running this twice would wrap each link twice.
    std::string text = Util::ReplaceAll(label.Text(), "<link=", "<style=\"Link\"><link=");
    label.SetText(Util::ReplaceAll(std::move(text), "</link>", "</link></style>"));
    co_return ObjectIdType::TEXT;
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForMarkDownText& data,
                                             UIComponentData& element)
{
    TextOf(element).GetNode().AddComponent<MarkDownText>()->style = data._styleMode;
    co_return ObjectIdType::TEXT;
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForDividingLine& data,
                                             UIComponentData& element)
{
    PrefabReplace(element, "pageLine");
    auto* const line = element.obj->Get<DividingLineController>();
    line->RefreshWidth(lineWidth > 0 ? std::optional(lineWidth) : std::nullopt);
    line->SetTitle(data._text);
    co_return ObjectIdType::DIVIDING_LINE;
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForAccordion& data,
                                             UIComponentData& element)
{
    PrefabReplace(element, "pageAccordion");
    // Only the title is set yet: the body is measured in Finish, after the inner parts have come.
    element.obj->Get<AccordionPreSet>()->SetTitle(data._text);
    co_return ObjectIdType::ACCORDION;
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForCardDetail& data,
                                             UIComponentData& element)
{
    PrefabReplace(element, "cardDetail");
    element.obj->Get<CardDetailContent>()->SetUp(data._cardId);
    co_return ObjectIdType::CARD_DETAIL;
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForHorizontal& data,
                                             UIComponentData& element)
{
    PrefabReplace(element, "pageRow");
    element.obj->Get<HorizontalLayout>()->SetSpace(data._spacing);
    co_return ObjectIdType::HORIZONTAL_LAYOUT;
}

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForTable& data, UIComponentData& element)
{
    PrefabReplace(element, "pageTable");
    element.obj->Get<Table>()->Initialize(data._matrixList, false, data._overrideSizes);
    co_return ObjectIdType::TABLE;
}

// Buttons

Task<ObjectIdType> UILayout::ComponentAction(const ComponentNodeDataForButton& data, UIComponentData& element)
{
    // Indexed by the button type, so the order must match the enum; 0 and 1 share a template.
    constexpr std::array templates{"pageButton", "pageButton", "pageMainButton", "pageLongButton",
                                   "pageBanner"};
    PrefabReplace(element, templates[static_cast<std::size_t>(data._buttonType)]);
    if (auto* const banner = element.obj->Get<BannerButton>()) {
        // The handler keeps its own copy of data, since a tap can come after Build and its
        // document have gone.
        banner->Initialize(Bind(this, [this, data](const BannerInfo&) { Follow(data); }));
        banner->ShowData({.homeBannerType = Util::GetEnumValueFromInt<HomeBannerType>(data._transitionID),
                          .bannerFileName = data._fileName,
                          .targetId = data._targetID,
                          .isTransition = data._isTransition});
    } else {
        element.obj->GetInChildren<engine::Label>(true)->SetText(data._text);
        element.obj->Get<MainButton>()->OnClick.Set(Bind(this, [this, data] { Follow(data); }));
    }
    co_return ObjectIdType::BUTTON;
}

void UILayout::Follow(const ComponentNodeDataForButton& link) const
{
    // An address wins over a transition; without an address, -1 means that the button leads
    // nowhere.
    if (!link._url.empty())
        destinations.OpenAddress(link._url);
    else if (link._transitionID != -1)
        destinations.Open(static_cast<HomeBannerType>(link._transitionID),
                          static_cast<std::uint32_t>(link._targetID));
}

} // namespace k7n::Pages
