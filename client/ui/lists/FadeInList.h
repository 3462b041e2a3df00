#pragma once

#include "client/ui/TouchBlock.h"
#include "client/ui/lists/LoopList.h"
#include "engine/anim/Tween.h"

#include <optional>

namespace k7n {

/// Its objects come up one after another. `FadeInEntryList` adds the entries.
class FadeInList : public BasicLoopList
{
    COMPONENT_BASE(FadeInList)

public:
    /// What runs already begins anew.
    Task<> FadeIn();
    /// Shows all at once.
    void CancelFadeIn();

protected:
    using BasicLoopList::BasicLoopList;
    void Build() override;
    void OnDisable() override { CancelFadeIn(); }

    void HideAll();
    void FadeOut(const LoopContent& item);
    /// Where an object is seen in the view.
    float SeenAt(const LoopContent& item) const { return Along(item) - Offset(); }
    /// Lets an object come from where it was seen to where it belongs.
    void SlideFrom(LoopContent& item, float seenAt);
    Task<> MoveTo(float offset, bool immediately);
    void Place(LoopContent& item) override;

    bool isFirst = true; ///< The next one gives the screen a moment to appear.
    engine::CancellationSource fading;

private:
    std::vector<engine::Tween> slides;
};

/// How a list knows an entry again: by the entries' own equality. Where they have none, the list says it.
template <class T>
class EntryEquality
{
protected:
    ~EntryEquality() = default;
    virtual bool CheckEqualContent(const T& source, const T& target) const = 0;
};
template <std::equality_comparable T>
class EntryEquality<T>
{
protected:
    ~EntryEquality() = default;
    virtual bool CheckEqualContent(const T& source, const T& target) const { return source == target; }
};

template <class T>
class FadeInEntryList : public EntryList<T, FadeInList>, protected EntryEquality<T>
{
public:
    using Base = EntryList<T, FadeInList>;

    /// Shows other entries from the start, one after another; or hidden, until the caller lets them come.
    void RefreshInfoList(std::vector<T> infos) override { Refresh(std::move(infos), 0, false).Forget(); }
    void RefreshInfoList(std::vector<T> infos, int delayFrame, bool isHideContents)
    {
        Refresh(std::move(infos), delayFrame, isHideContents).Forget();
    }
    /// Shows the entries that the list has already once more, where they stand. False when these are others:
    /// then nothing happens.
    bool ShowAgain(const std::vector<T>& infos);
    /// Takes an entry away: it fades, and those behind it close the gap.
    Task<> ReduceContentInfo(std::vector<T> newInfoList, std::optional<T> deleteInfo);
    /// Goes to the line so many lines after that of an entry.
    virtual Task<> ChangePage(T info, int diff, bool immediately = false)
    {
        const auto isMeant = [&](const T& other) { return this->CheckEqualContent(info, other); };
        const auto found = std::find_if(this->infoList.begin(), this->infoList.end(), isMeant);
        const int index =
            found == this->infoList.end() ? -1 : static_cast<int>(found - this->infoList.begin());
        const int line = index + diff;
        return line < 0 ? Task<>() : this->MoveTo(this->unit * static_cast<float>(line), immediately);
    }

protected:
    using Base::Base;

private:
    Task<> Refresh(std::vector<T> infos, int delayFrame, bool isHideContents);
    /// How many lines before the view's first one are gone.
    int LinesLost(const std::vector<T>& newInfoList) const;
    bool Contains(const std::vector<T>& list, const T& info) const
    {
        return std::any_of(list.begin(), list.end(),
                           [&](const T& other) { return this->CheckEqualContent(info, other); });
    }
};

namespace detail {
Task<> WaitFrames(int count, CancellationToken token);
Task<> WaitMilliseconds(int count, CancellationToken token);
} // namespace detail

template <class T>
Task<> FadeInEntryList<T>::Refresh(std::vector<T> infos, int delayFrame, bool isHideContents)
{
    if (delayFrame > 0)
        co_await detail::WaitFrames(delayFrame, this->fading.Token());
    this->isFirst = true;
    Base::RefreshInfoList(std::move(infos));
    if (isHideContents)
        this->HideAll();
    else
        this->FadeIn().Forget();
}

template <class T>
bool FadeInEntryList<T>::ShowAgain(const std::vector<T>& infos)
{
    const bool isSame = std::ranges::equal(
        infos, this->infoList, [this](const T& a, const T& b) { return this->CheckEqualContent(a, b); });
    if (isSame) {
        this->infoList = infos;
        this->ShowAll();
    }
    return isSame;
}

template <class T>
int FadeInEntryList<T>::LinesLost(const std::vector<T>& newInfoList) const
{
    int lost = 0;
    for (int i = 0; i < this->currentLine * this->columns && i < this->EntryCount(); ++i)
        lost += Contains(newInfoList, this->infoList[static_cast<std::size_t>(i)]) ? 0 : 1;
    return lost / this->columns;
}

template <class T>
Task<> FadeInEntryList<T>::ReduceContentInfo(std::vector<T> newInfoList, std::optional<T> deleteInfo)
{
    if (!deleteInfo) {
        RefreshInfoList(std::move(newInfoList));
        co_return;
    }
    const TouchBlock::Hold hold;
    detail::StopScrolling(*this->scroll);
    struct Seen
    {
        T info;
        float at;
    };
    std::vector<Seen> seen;
    for (const Ref<LoopContent>& item : this->contents) {
        if (item->Entry() < 0)
            continue;
        const T& info = this->infoList[static_cast<std::size_t>(item->Entry())];
        if (this->CheckEqualContent(*deleteInfo, info))
            this->FadeOut(*item);
        if (Contains(newInfoList, info))
            seen.push_back({info, this->SeenAt(*item)});
    }
    co_await detail::WaitMilliseconds(200, this->DestroyToken());
    if (seen.empty()) {
        RefreshInfoList(std::move(newInfoList));
        co_return;
    }

    const float offset = this->Offset() - this->unit * static_cast<float>(LinesLost(newInfoList));
    this->infoList = std::move(newInfoList);
    this->Resize();
    this->SetOffset(std::clamp(offset, 0.0F, std::max(this->ContentLength() - this->ViewLength(), 0.0F)));
    this->ShowAll();
    this->CancelFadeIn();
    for (const Ref<LoopContent>& item : this->contents) {
        if (item->Entry() < 0)
            continue;
        const T& info = this->infoList[static_cast<std::size_t>(item->Entry())];
        const auto before = std::find_if(
            seen.begin(), seen.end(), [&](const Seen& s) { return this->CheckEqualContent(info, s.info); });
        this->SlideFrom(*item, before == seen.end() ? this->SeenAt(*item) + this->unit : before->at);
    }
    co_await detail::WaitMilliseconds(200, this->DestroyToken());
}

template <class T>
using FadeInContentLoopVertical = AxisList<FadeInEntryList<T>, LoopList::Axis::Vertical>;

template <class T>
using FadeInContentLoopHorizontal = AxisList<FadeInEntryList<T>, LoopList::Axis::Horizontal>;

} // namespace k7n
