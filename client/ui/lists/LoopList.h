#pragma once

#include "client/frame/Mvp.h"
#include "engine/core/Delegate.h"
#include "engine/core/Task.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <concepts>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class ScrollView;
}

namespace k7n {

using engine::CancellationToken;
using engine::Own;
using engine::Ref;
using engine::Task;
using engine::Vec2;

/// One object of a recycling list, whatever its entries are.
class LoopContent : public engine::Component
{
    COMPONENT_BASE(LoopContent)

public:
    void SetPos(Vec2 place) { GetNode().SetAnchoredPosition(place); }
    Vec2 GetPos() const { return GetNode().AnchoredPosition(); }
    Vec2 GetLocalPos() const { return GetNode().LocalPosition(); }
    void SetScale(float scale) { GetNode().SetScale(scale); }
    float GetScale() const { return GetNode().Scale().x; }
    /// As large as it shows.
    Vec2 GetContentSize() const;

    int Line() const { return line; }
    int Column() const { return column; }
    /// Which entry it shows; -1 for none.
    int Entry() const { return entry; }

private:
    friend class LoopList;
    int line = 0;
    int column = 0;
    int entry = -1;
};

/// The same for entries of a type: what list items derive from.
template <class T>
class LoopContentBase : public LoopContent
{
public:
    using Callbacks = std::vector<engine::Delegate<void(const T&)>>;

    T info{};
    void SetInfo(const T& value) { info = value; }
    /// Binds its buttons to what the screen does with an entry. Called once, when the object is made.
    virtual void Init(const Callbacks& /*funcList*/) {}
};

/// A list of any length that costs only what is seen of it.
///
/// It has as many objects as fill its view, and a spare line. An object whose line leaves the view moves to
/// the line that comes in, and shows its entries. Lines are rows of a vertical list and columns of a
/// horizontal one. This is what all lists share; `EntryList` adds the entries.
class LoopList : public engine::Component
{
    COMPONENT_BASE(LoopList)

public:
    enum class Axis
    {
        Vertical,
        Horizontal
    };

    engine::ScrollView& Scroll() const { return *scroll; }
    /// All objects, shown or not, in the order in which they were made.
    const std::vector<Ref<LoopContent>>& Contents() const { return contents; }
    /// Those that show an entry, as what they are: `for (auto* row : Shown<HonorContent>())`.
    template <class TContent>
    std::vector<TContent*> Shown() const
    {
        std::vector<TContent*> shown;
        for (const Ref<LoopContent>& item : contents) {
            if (item->Entry() >= 0)
                shown.push_back(static_cast<TContent*>(item.Get()));
        }
        return shown;
    }

    /// Takes the number of entries anew, and goes back to the start.
    virtual void RefreshScrollContents();
    void ResetScroll();
    /// Follows the content to where it is now.
    virtual void AdjustContent();

protected:
    explicit LoopList(Axis axis) : axis(axis) {}

    // The entries.
    virtual int EntryCount() const = 0;
    virtual LoopContent* MakeContent(engine::Node& parent) = 0;
    virtual void ShowEntry(LoopContent& item, int entry) = 0;

    // What variations change. Lengths lie along the axis, from the content's start.
    virtual int PoolLines() const;
    virtual float StartSpace() const { return axis == Axis::Vertical ? topSpace : leftSpace; }
    virtual float EndSpace() const { return axis == Axis::Vertical ? bottomSpace : rightSpace; }
    virtual float LineStart(int line) const { return StartSpace() + unit * static_cast<float>(line); }
    virtual float ContentLength() const { return LineStart(LineCount()) + EndSpace(); }
    /// The line with which the view begins where the content is now.
    virtual int FirstLine() const;
    /// Whether the last entry is followed by the first.
    virtual bool IsEndless() const { return false; }
    virtual bool CanScroll(float contentLength) const;
    /// Where the content begins, for one that is shorter than the view.
    virtual float RestingOffset() const { return 0; }
    /// After an object has got its place and its entry.
    virtual void Place(LoopContent& item);
    virtual void OnContentMoved() {}

    virtual void Build();
    /// The entries are others now; what is seen stays where it is.
    virtual void FollowEntries();
    /// Makes more objects, for smaller lines.
    void GrowPool(int lines);
    void ShowLines(int first, int count);
    /// Shows something on an object. Where that fails, the object stays hidden: the others are seen.
    void Fill(LoopContent& item, const std::function<void()>& show);
    void ShowAll();
    void Resize();
    int LineCount() const { return (EntryCount() + columns - 1) / columns; }
    int LastFirstLine() const { return std::max(LineCount() - lines, 0); }
    /// How far the content is scrolled.
    float Offset() const;
    void SetOffset(float value);
    float ViewLength() const;
    /// A place in the content: so far along the axis, in that column.
    Vec2 PlaceAt(float along, int column) const;
    /// An object's place along the axis.
    float Along(const LoopContent& item) const;
    float LengthOf(const LoopContent& item) const;
    LoopContent* FindContent(int entry) const;
    /// With that entry's line in front, as far as there is more behind it.
    void ScrollTo(int entry);

    // Set in the scene. Without sizes, the prefab's own count.
    float horizontalSpace = 0;
    float verticalSpace = 0;
    float topSpace = 0;
    float bottomSpace = 0;
    float leftSpace = 0;
    float rightSpace = 0;
    float prefabWidth = 0;
    float prefabHeight = 0;
    int horizontalContentCount = 1; ///< Columns of a vertical list; 0: as many as there is room for.
    int verticalContentCount = 1;
    Ref<engine::Node> contentsParent;
    Ref<engine::ScrollView> scroll;
    Ref<engine::Node> contentBasePrefab;

    const Axis axis;
    int lines = 0;   ///< That there are objects for.
    int columns = 1; ///< Objects of a line.
    float unit = 0;  ///< From one line to the next.
    float unitAcross = 0;
    int currentLine = 0;
    std::vector<Ref<LoopContent>> contents;

private:
    int FindColumns() const;
    void ShowLine(int line);
    void SetUpContent();
    /// The view has another size now: that of the window, say.
    void FollowView();
    /// Where the content has become shorter, its end may lie above the view.
    void ReturnToContent();

    Vec2 viewSize;
};

/// Gives a list its entries: a copy of them, which changes as a whole.
template <class T, std::derived_from<LoopList> TList>
class EntryList : public TList
{
public:
    using Info = T;
    using Content = LoopContentBase<T>;
    using Callbacks = typename Content::Callbacks;

    /// Once, while the screen is set up. The callbacks go to every object.
    void Init(std::vector<T> infos, Callbacks callbacks = {})
    {
        infoList = std::move(infos);
        funcList = std::move(callbacks);
        this->Build();
    }
    const std::vector<T>& InfoList() const { return infoList; }
    /// Shows other entries, from the start.
    virtual void RefreshInfoList(std::vector<T> infos);
    /// Shows other entries, without leaving the place that is seen.
    void Follow(std::vector<T> infos)
    {
        infoList = std::move(infos);
        this->FollowEntries();
    }
    /// Only keeps them; the caller lays the list out.
    void SetInfo(std::vector<T> infos) { infoList = std::move(infos); }
    /// Brings an entry into view. One that isn't there changes nothing.
    void SetSpecifiedInfo(const T& info) requires std::equality_comparable<T>
    {
        const int entry = FindIndex(infoList, info);
        if (entry >= 0)
            this->ScrollTo(entry);
    }
    static int FindIndex(const std::vector<T>& list, const T& info) requires std::equality_comparable<T>
    {
        const auto found = std::find(list.begin(), list.end(), info);
        return found == list.end() ? -1 : static_cast<int>(found - list.begin());
    }

protected:
    using TList::TList;

    /// Shows an entry on an object, whose `info` is set already.
    virtual void ContentSetInfo(Content& /*item*/, const T& /*info*/) {}
    void BaseContentSetInfo(Content& item, const T& info)
    {
        item.SetInfo(info);
        ContentSetInfo(item, info);
    }

    int EntryCount() const override { return static_cast<int>(infoList.size()); }
    LoopContent* MakeContent(engine::Node& parent) override;
    void ShowEntry(LoopContent& item, int entry) override
    {
        BaseContentSetInfo(static_cast<Content&>(item), infoList[static_cast<std::size_t>(entry)]);
    }

    std::vector<T> infoList;
    Callbacks funcList;
};

namespace detail {
engine::Node* CopyPrefab(const engine::Node& prefab, engine::Node& parent);
void StopScrolling(engine::ScrollView& scroll);
} // namespace detail

template <class T, std::derived_from<LoopList> TList>
LoopContent* EntryList<T, TList>::MakeContent(engine::Node& parent)
{
    auto* item = detail::CopyPrefab(*this->contentBasePrefab, parent)->template Get<Content>();
    if (item)
        item->Init(funcList);
    return item;
}

template <class T, std::derived_from<LoopList> TList>
void EntryList<T, TList>::RefreshInfoList(std::vector<T> infos)
{
    detail::StopScrolling(*this->scroll);
    infoList = std::move(infos);
    this->RefreshScrollContents();
}

/// A plain list, which may stand still when everything fits. When the history brings its screen back, it
/// stands where the player has left it.
class BasicLoopList : public LoopList
{
    COMPONENT_BASE(BasicLoopList)

public:
    void RefreshScrollContents() override;

protected:
    using LoopList::LoopList;
    void Build() override;
    void OnContentMoved() override;
    bool CanScroll(float contentLength) const override;
    float RestingOffset() const override;

    bool scrollableOnLessContent = false;
    bool shouldCenteringOnLessContent = false;
    float offsetHeight = 0; ///< Counts as more content, when it is asked whether all fits.
    float offsetWidth = 0;

private:
    bool IsScreenReady() const;

    Ref<SceneDataPack> screen; ///< None for a list in a window, which the player opens anew.
    std::string place;         ///< Its key in the screen's arguments.
    std::optional<float> returnTo;
    bool hasReturned = false;
};

/// The same list along an axis: what screens derive from.
template <std::derived_from<LoopList> TEntries, LoopList::Axis direction>
class AxisList : public TEntries
{
protected:
    AxisList() : TEntries(direction) {}
};

/// A list of rows that show their `info` by themselves, with `ShowData()`:
///
///     class NewsList : public ShowingList<ContentLoopVertical<NewsData>, NewsContent>
///     {
///         COMPONENT(NewsList)
///     };
template <std::derived_from<LoopList> TList, class TContent>
class ShowingList : public TList
{
public:
    /// Each row shows its entry again, in which something has changed.
    void UpdateContentList()
    {
        for (auto* row : this->template Shown<TContent>())
            this->Fill(*row, [row] { row->ShowData(); });
    }

protected:
    void ContentSetInfo(typename TList::Content& item, const typename TList::Info&) override
    {
        static_cast<TContent&>(item).ShowData();
    }
};

/// The usual list. One that tells its rows more overrides `ContentSetInfo`.
template <class T>
using ContentLoopVertical = AxisList<EntryList<T, BasicLoopList>, LoopList::Axis::Vertical>;

template <class T>
using ContentLoopHorizontal = AxisList<EntryList<T, BasicLoopList>, LoopList::Axis::Horizontal>;

} // namespace k7n
