#pragma once

#include "client/spinui/SnapCard.h"
#include "client/spinui/SnapList.h"
#include "engine/anim/Tween.h"
#include "schema/messages/SpinAlbum.h"

namespace k7n {
class MainButton;
} // namespace k7n

/// Albums of snapshots.
namespace k7n::Spin {

/// A snapshot in an album. While the player puts them in order, it keeps the number of its old place.
struct AlbumSnapData : engine::Object
{
    engine::Shared<k7n::SpinSnapshotDetail> SpinSnapshotDetail;
    std::uint32_t PositionNo = 0; ///< As the server knows it, from 1.
    bool IsFavorite = false;      ///< The album's cover.
    bool IsHold = false;          ///< It hangs on the finger: its place is a gap.
};
using AlbumSnap = Own<AlbumSnapData>;

class AlbumSnapContent : public LoopContentBase<AlbumSnap>
{
    COMPONENT(AlbumSnapContent)

public:
    /// For a tap and a long press.
    void Init(const Callbacks& funcList) override;
    void ShowData();
    void SetLongPressTime(float time);
    /// They lean and rock a little while they are put in order.
    void SetSorting(bool isSorting);

private:
    Ref<SpinSnapContent> spinSnapContent;
    Ref<MainButton> snapButton;
    engine::Optional<engine::Node> gapObj;
    engine::Tween rocking;
};

/// The pages of an album. One picture can be taken out, and the others make room for it.
class AlbumSnapContentLoop : public ShowingList<SnapContentLoop<AlbumSnap>, AlbumSnapContent>
{
    COMPONENT(AlbumSnapContentLoop)

public:
    void SetSorting(bool value);
    void SetScrollable(bool active);

    void OnHoldSnapContent(const AlbumSnap& holdInfo);
    void OnReleaseSnapConent();
    /// Moves the gap to the place that is nearest to this one, in pixels of the screen.
    void CheckSortingContent(Vec2 screen);
    /// One frame of running up or down.
    void AutoScroll(float direction);

protected:
    void Place(LoopContent& item) override;
    void OnContentMoved() override;

private:
    static constexpr float AutoScrollSpeed = 400;
    static constexpr float SortMoveDuration = 0.3F;
    static constexpr float HoldTimeAtSort = 0.1F;
    static constexpr float HoldTime = 0.3F;

    void MoveGap(int from, int to);
    Vec2 PlaceOf(int entry) const;
    template <class F>
    void ForEachCard(F action)
    {
        for (const auto& item : Contents())
            action(static_cast<AlbumSnapContent&>(*item));
    }

    Ref<engine::Node> perforation; ///< Runs along with the pages.
    bool isSorting = false;
};

/// Lets a picture follow the finger, or the mouse, and its gap follow the picture.
class SnapDrag : public engine::Component, public engine::IUpdate
{
    COMPONENT(SnapDrag)

public:
    void Begin(const AlbumSnap& snap);
    bool IsHold() const { return isHold; }
    void End();
    void Update() override;

private:
    static constexpr float AutoMoveableDistance = 150;
    void ContentFollowToTouchPos(Vec2 screen);
    /// -1 near the upper edge, 1 near the lower one.
    float CheckAutoMove(Vec2 screen) const;

    Ref<AlbumSnapContentLoop> albumSnapContentLoop;
    Ref<AlbumSnapContent> sortedContent;
    Ref<engine::Node> viewport;
    bool isHold = false;
    int touchFingerId = 0;
    Vec2 lastPosition;
};

} // namespace k7n::Spin
