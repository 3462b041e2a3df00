/*
 * Scrolls through a list of entries with a small pool of objects used as a ring. Build measures a
 * line, fills the pool and shows the first lines; after that, scroll events reach AdjustContent,
 * which refills only the lines that have changed. Line n always sits in pool row n modulo `lines`,
 * so `lines`, `columns` and `currentLine` must fit the pool whenever lines are shown.
 * BasicLoopList adds the resting place of short content and an offset kept with the screen, so
 * that a list can return to where it was left.
 */
#include "client/ui/lists/LoopList.h"

#include "client/ui/PopUp.h"
#include "engine/core/Log.h"
#include "engine/scene/Templates.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace k7n {

COMPONENT_FIELDS(LoopContent, engine::Component)
COMPONENT_FIELDS(LoopList, engine::Component, horizontalSpace, verticalSpace, topSpace, bottomSpace,
                 leftSpace, rightSpace, prefabWidth, prefabHeight, horizontalContentCount,
                 verticalContentCount, contentsParent, scroll, contentBasePrefab)
COMPONENT_FIELDS(BasicLoopList, LoopList, scrollableOnLessContent, shouldCenteringOnLessContent, offsetHeight,
                 offsetWidth)

Vec2 LoopContent::GetContentSize() const
{
    const Vec2 size = GetNode().Size();
    const Vec2 scale = GetNode().Scale();
    return {size.x * scale.x, size.y * scale.y};
}

engine::Node* detail::CopyPrefab(const engine::Node& prefab, engine::Node& parent)
{
    return engine::Instantiate(prefab, &parent);
}

void detail::StopScrolling(engine::ScrollView& scroll)
{
    scroll.StopMovement();
}

// Where things are.

float LoopList::ViewLength() const
{
    const Vec2 size = scroll->ViewRect().Size();
    return axis == Axis::Vertical ? size.y : size.x;
}

// Grows towards the end of the list on both axes: the content moves up, which is a positive y, or
// left, which is a negative x.
float LoopList::Offset() const
{
    const Vec2 place = contentsParent->AnchoredPosition();
    return axis == Axis::Vertical ? place.y : -place.x;
}

void LoopList::SetOffset(float value)
{
    contentsParent->SetAnchoredPosition(axis == Axis::Vertical ? Vec2{0, value} : Vec2{-value, 0});
}

// Three columns 100 apart stand at -100, 0 and 100 from the middle, two at -50 and 50. The
// distance along is negated for y, because the content hangs from its top left corner.
Vec2 LoopList::PlaceAt(float along, int column) const
{
    // The columns stand around the middle of the content.
    const float fromMiddle = unitAcross * (static_cast<float>(column) - static_cast<float>(columns - 1) / 2);
    const Vec2 size = contentsParent->Size();
    return axis == Axis::Vertical ? Vec2{size.x / 2 + leftSpace + fromMiddle, -along}
                                  : Vec2{along, -(size.y / 2 + topSpace + fromMiddle)};
}

float LoopList::Along(const LoopContent& item) const
{
    return axis == Axis::Vertical ? -item.GetPos().y : item.GetPos().x;
}

float LoopList::LengthOf(const LoopContent& item) const
{
    return axis == Axis::Vertical ? item.GetContentSize().y : item.GetContentSize().x;
}

LoopContent* LoopList::FindContent(int entry) const
{
    const auto found =
        std::ranges::find_if(contents, [=](const Ref<LoopContent>& c) { return c->entry == entry; });
    return found == contents.end() ? nullptr : found->Get();
}

// Building.

int LoopList::PoolLines() const
{
    // One line more than fits, as lines can be cut at both ends: a view of 500 with lines of 120
    // needs 5, and 6 once it is scrolled by 110. A unit of 0 gives no lines.
    return unit > 0 ? static_cast<int>(std::ceil(ViewLength() / unit)) + 1 : 0;
}

int LoopList::FindColumns() const
{
    const int wanted = axis == Axis::Vertical ? horizontalContentCount : verticalContentCount;
    // One space is added because n columns have only n - 1 between them: 320 wide, with prefabs of
    // 100 and spaces of 10, holds 330 / 110 = 3. There is always at least one column, since
    // ScrollTo divides by the number.
    const Vec2 room = scroll->ViewRect().Size() + Vec2{horizontalSpace, verticalSpace};
    const float across = axis == Axis::Vertical ? room.x : room.y;
    return std::max(wanted > 0 ? wanted : static_cast<int>(across / unitAcross), 1);
}

void LoopList::SetUpContent()
{
    engine::Node& content = *contentsParent;
    // With the pivot and anchors at the start, position 0 shows the first line. Across, the
    // anchors stretch, so a size delta of 0 means the parent's full size.
    content.SetPivot({0, 1});
    content.SetAnchors({0, axis == Axis::Vertical ? 1.0F : 0.0F}, {axis == Axis::Vertical ? 1.0F : 0.0F, 1});
    content.SetSizeDelta({0, 0});
    (axis == Axis::Vertical ? scroll->horizontal : scroll->vertical) = false;
    const Vec2 prefabSize = contentBasePrefab->Size();
    if (prefabWidth <= 0)
        prefabWidth = prefabSize.x;
    if (prefabHeight <= 0)
        prefabHeight = prefabSize.y;
}

void LoopList::Build()
{
    // A second Build only shows the entries again; going on would add the scroll handler twice.
    if (!contents.empty())
        return RefreshScrollContents();
    SetUpContent();
    const Vec2 units{prefabWidth + horizontalSpace, prefabHeight + verticalSpace};
    // The order matters: FindColumns divides by unitAcross, PoolLines by unit, and GrowPool
    // multiplies by columns.
    unit = axis == Axis::Vertical ? units.y : units.x;
    unitAcross = axis == Axis::Vertical ? units.x : units.y;
    columns = FindColumns();
    viewSize = scroll->ViewRect().Size();
    GrowPool(PoolLines());
    RefreshScrollContents();
    scroll->onValueChanged.Add({this, [this](const Vec2&) { AdjustContent(); }});
}

void LoopList::FollowView()
{
    viewSize = scroll->ViewRect().Size();
    columns = FindColumns();
    for (const Ref<LoopContent>& item : contents) // Rows may be as wide as the list.
        item->GetNode().SetSize(contentBasePrefab->Size());
    // The number of lines never shrinks here, even if the view gets smaller.
    GrowPool(std::max(lines, PoolLines()));
    // Fewer columns leave objects over: 6 lines of 3 are 18, but with 2 columns only 12 are in the
    // ring. The other 6 would otherwise keep showing old entries.
    for (std::size_t i = static_cast<std::size_t>(lines * columns); i < contents.size(); ++i) {
        contents[i]->entry = -1;
        contents[i]->GetNode().SetActive(false);
    }
    Resize();
    ReturnToContent();
    ShowAll();
}

// Content that fits goes to its resting place. Longer content is only pulled back if the offset
// lies beyond its end; an endless list has no such end and stays.
void LoopList::ReturnToContent()
{
    const float end = ContentLength() - ViewLength();
    if (end <= 0)
        SetOffset(RestingOffset());
    else if (!IsEndless())
        SetOffset(std::min(Offset(), end));
}

void LoopList::GrowPool(int wanted)
{
    const auto count = static_cast<std::size_t>(wanted * columns);
    contents.reserve(count);
    while (contents.size() < count) {
        LoopContent* item = MakeContent(*contentsParent);
        if (!item) {
            engine::LogError(
                "contentBasePrefabにLoopContentBaseを継承していないオブジェクトが指定されています。");
            contentsParent->DestroyChildren();
            return;
        }
        engine::Node& node = item->GetNode();
        const Vec2 size = contentBasePrefab->Size();
        node.SetPivot({0.5F, 0.5F});
        node.SetAnchors({0, 1}, {0, 1});
        node.SetSize(size);
        node.SetActive(false);
        contents.emplace_back(item);
    }
    lines = wanted;
}

// Showing.

bool LoopList::CanScroll(float contentLength) const
{
    return ViewLength() < contentLength;
}

void LoopList::Resize()
{
    const float length = ContentLength();
    contentsParent->SetSizeDelta(axis == Axis::Vertical ? Vec2{0, length} : Vec2{length, 0});
    (axis == Axis::Vertical ? scroll->vertical : scroll->horizontal) = CanScroll(length);
    for (const Own<engine::Node>& child : contentsParent->Children()) {
        if (!child->Get<LoopContent>())
            child->SetActive(EntryCount() > 0); // The ground; without entries, the screen has its own words.
    }
}

void LoopList::RefreshScrollContents()
{
    Resize();
    ResetScroll();
}

// Keeps the player's place where the content still reaches that far, whereas RefreshScrollContents
// goes back to the resting offset.
void LoopList::FollowEntries()
{
    Resize();
    ReturnToContent();
    ShowAll();
}

void LoopList::ResetScroll()
{
    SetOffset(RestingOffset());
    ShowAll();
}

void LoopList::ShowAll()
{
    currentLine = FirstLine();
    ShowLines(currentLine, lines);
    OnContentMoved();
}

int LoopList::FirstLine() const
{
    const float line = unit > 0 ? (Offset() - StartSpace()) / unit : 0;
    return static_cast<int>(std::clamp(line, 0.0F, static_cast<float>(LastFirstLine())));
}

void LoopList::AdjustContent()
{
    if (scroll->ViewRect().Size() != viewSize)
        return FollowView();
    const int first = FirstLine();
    if (first != currentLine) {
        const int count = std::min(lines, std::abs(first - currentLine));
        const bool isForward = first > currentLine && count < lines;
        const int from = isForward ? currentLine + lines : first;
        currentLine = first;
        ShowLines(from, count);
    }
    OnContentMoved();
}

void LoopList::ShowLines(int first, int count)
{
    if (contents.empty())
        return;
    for (int line = first; line < first + count; ++line)
        ShowLine(line);
}

void LoopList::ShowLine(int line)
{
    // The remainder of a negative number is negative in C++, so the length is added once more: -1
    // in 6 becomes 5.
    const auto wrap = [](int value, int length) {
        return length > 0 ? (value % length + length) % length : 0;
    };
    const int entries = EntryCount();
    const int firstEntry = (IsEndless() ? wrap(line, LineCount()) : line) * columns;
    for (int column = 0; column < columns; ++column) {
        LoopContent& item = *contents[static_cast<std::size_t>(wrap(line, lines) * columns + column)];
        const int entry = firstEntry + column;
        item.line = line;
        item.column = column;
        item.entry = entry >= 0 && entry < entries ? entry : -1;
        item.GetNode().SetActive(item.entry >= 0);
        if (item.entry >= 0)
            Fill(item, [&] { ShowEntry(item, item.entry); });
        Place(item);
    }
}

// An entry that throws is logged and hidden, and the rest of the list still appears. A
// cancellation is passed on to the caller instead.
void LoopList::Fill(LoopContent& item, const std::function<void()>& show)
{
    try {
        show();
    } catch (const engine::OperationCanceled&) {
        throw;
    } catch (const std::exception& e) {
        engine::LogError("an entry of " + GetNode().Name() + " can't be shown: " + e.what());
        item.entry = -1;
        item.GetNode().SetActive(false);
    }
}

void LoopList::Place(LoopContent& item)
{
    const float size = axis == Axis::Vertical ? prefabHeight : prefabWidth;
    // Half the size is added because the pivot of an object is its centre. The size is the
    // prefab's alone, while a unit also has the space in it.
    item.SetPos(PlaceAt(LineStart(item.line) + size / 2, item.column));
}

void LoopList::ScrollTo(int entry)
{
    const float length = ContentLength();
    if (length <= ViewLength())
        return;
    const int line = entry / columns;
    const float gap = axis == Axis::Vertical && line > 0 ? verticalSpace : 0;
    SetOffset(std::min(unit * static_cast<float>(line) - gap, length - ViewLength()));
    AdjustContent();
}

namespace {

/// How far the lists of a screen are scrolled.
struct ListOffsets
{
    std::map<std::string, float> of;
};

std::string PathOf(const engine::Node& node)
{
    return node.Parent() ? PathOf(*node.Parent()) + "/" + node.Name() : node.Name();
}

} // namespace

void BasicLoopList::Build()
{
    const auto* window = GetInParent<PopUpBase>();
    const engine::Scene* scene = GetScene();
    // Looked up once, while `place` is empty. Lists in a popup that isn't a root one keep no
    // offset.
    if (place.empty() && scene && scene->GetContainer() && (!window || window->GetIsRootPopUp())) {
        screen = scene->GetContainer()->TryResolve<SceneDataPack>();
        place = PathOf(GetNode());
        // Must be read before LoopList::Build, whose ShowAll ends in OnContentMoved and writes the
        // resting offset over the kept one.
        const auto& offsets = screen ? screen->Kept<ListOffsets>().of : std::map<std::string, float>();
        if (const auto kept = offsets.find(place); kept != offsets.end())
            returnTo = kept->second;
    }
    LoopList::Build();
}

bool BasicLoopList::IsScreenReady() const
{
    return !screen || !screen->sceneUtcs || screen->sceneUtcs->GetTask().IsDone();
}

/// A screen may fill its list more than once while it starts.
void BasicLoopList::RefreshScrollContents()
{
    LoopList::RefreshScrollContents();
    // An empty list doesn't use up the return. While the screen is still starting, each refill
    // returns again; once it is ready and the return has been made, a refresh stays at the start.
    if (!returnTo || EntryCount() == 0 || (hasReturned && IsScreenReady()))
        return;
    hasReturned = true;
    const float end = ContentLength() - ViewLength();
    if (end <= 0)
        return; // It stands still.
    SetOffset(std::clamp(*returnTo, 0.0F, end));
    ShowAll();
}

void BasicLoopList::OnContentMoved()
{
    if (screen)
        screen->Kept<ListOffsets>().of[place] = Offset();
}

bool BasicLoopList::CanScroll(float contentLength) const
{
    // The extra length counts as content: 480 with 30 more can scroll in a view of 500.
    const float more = axis == Axis::Vertical ? offsetHeight : offsetWidth;
    return scrollableOnLessContent || ViewLength() < contentLength + more;
}

float BasicLoopList::RestingOffset() const
{
    const float free = ViewLength() - ContentLength();
    // A view of 600 with content of 400 rests at -100, which moves the content 100 to the right,
    // into the middle.
    return axis == Axis::Horizontal && shouldCenteringOnLessContent && free > 0 ? -free / 2 : 0;
}

} // namespace k7n
