#pragma once

#include "client/ui/lists/LoopList.h"
#include "engine/core/Observable.h"

namespace k7n {

/// An object whose height follows its entry.
template <class T>
class MultiSizeLoopContentBase : public LoopContentBase<T>
{
public:
    void SetSize(Vec2 size) { this->GetNode().SetSize(size); }
    /// Gives itself the height that its `info` needs; called when it shows one.
    virtual void SetSizeByInfo() = 0;
};

/// A vertical list whose lines are as tall as their tallest object.
class MultiSizeList : public BasicLoopList
{
    COMPONENT_BASE(MultiSizeList)

public:
    void RefreshScrollContents() override;
    /// Shows the entries anew where the list is.
    void UpdateContentPosition() { ShowAll(); }

protected:
    using BasicLoopList::BasicLoopList;

    int PoolLines() const override;
    float LineStart(int line) const override;
    float ContentLength() const override;
    int FirstLine() const override;
    void Place(LoopContent& item) override;
    void FollowEntries() override;
    void OnEnable() override;

private:
    void Measure();

    Ref<LoopContent> sizeCheckContentBase; ///< Hidden; shows each entry once, to measure it.
    std::vector<float> lineEnds;           ///< From the first line's start, gaps included.
    float minHeight = 0;                   ///< Of all entries so far; 0 before the first.
    bool isGuessed = false;                ///< Texts can't be measured while the list is hidden.
};

/// Gives a list entries that change one by one. It follows them and stays where it is.
template <class T, std::derived_from<LoopList> TList>
class ObservedEntryList : public EntryList<T, TList>
{
public:
    using Base = EntryList<T, TList>;

    /// The collection lives at least as long as this list.
    void Init(engine::ObservableList<T>& infos, typename Base::Callbacks callbacks = {})
    {
        observed = &infos;
        infos.changed.Add({this, [this] { OnCollectionChanged(); }});
        Base::Init(infos.Items(), std::move(callbacks));
    }

protected:
    using Base::Base;
    void OnCollectionChanged()
    {
        this->infoList = observed->Items();
        // A log that nobody sees costs nothing while it grows.
        isBehind = !this->IsActiveAndEnabled();
        if (!isBehind)
            this->FollowEntries();
    }
    void OnEnable() override
    {
        Base::OnEnable();
        if (std::exchange(isBehind, false))
            this->FollowEntries();
    }

private:
    engine::ObservableList<T>* observed = nullptr;
    bool isBehind = false;
};

template <class T>
using MultiSizeContentLoopVertical = AxisList<EntryList<T, MultiSizeList>, LoopList::Axis::Vertical>;

template <class T>
using MultiSizeDynamicContentLoopVertical =
    AxisList<ObservedEntryList<T, MultiSizeList>, LoopList::Axis::Vertical>;

template <class T>
using DynamicContentLoopVertical = AxisList<ObservedEntryList<T, BasicLoopList>, LoopList::Axis::Vertical>;

template <class T>
using DynamicContentLoopHorizontal =
    AxisList<ObservedEntryList<T, BasicLoopList>, LoopList::Axis::Horizontal>;

} // namespace k7n
