/*
 * Shows an album's snapshots as a scrolling grid and lets the player reorder them by dragging.
 * SnapDrag.Begin marks the held snapshot as a gap, stops normal scrolling and shows a copy on the
 * finger. Each frame Update moves that copy, scrolls near the edges and has the list shift the gap
 * to the nearest place; End undoes the marks and gives scrolling back. The order lives in infoList
 * and changes at once, while the cards only slide after it.
 */
#include "game/album/AlbumGrid.h"

#include "client/spinsets/SpinSnapPhotographManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

namespace k7n::Spin {

REGISTER_COMPONENT(AlbumSnapContent, LoopContent, spinSnapContent, snapButton, gapObj)
REGISTER_COMPONENT(AlbumSnapContentLoop, BasicLoopList, spinSnapPhotographManager, perforation)
REGISTER_COMPONENT(SnapDrag, engine::Component, albumSnapContentLoop, sortedContent, viewport)

// A picture

void AlbumSnapContent::Init(const Callbacks& funcList)
{
    // info is read when the button is pressed, not now, so a card that has been given another
    // snapshot reports that one.
    const auto call = [this](const auto& action) { return Bind(this, [this, action] { action(info); }); };
    snapButton->OnClick.Set(call(funcList[0]));
    snapButton->OnLongClick.Set(call(funcList[1]));
}

/// Held, it stays where it is as a gap: its button is what holds the finger.
void AlbumSnapContent::ShowData()
{
    if (!info)
        return;
    spinSnapContent->GetNode().SetActive(!info->IsHold);
    if (gapObj)
        gapObj->SetActive(info->IsHold);
    spinSnapContent->SetInfo({info->SpinSnapshotDetail, SnapContentLayout::RemoveTagText});
}

void AlbumSnapContent::SetLongPressTime(float time)
{
    snapButton->SetLongPressTime(time);
}

void AlbumSnapContent::SetSorting(bool isSorting)
{
    engine::Node& card = spinSnapContent->GetNode();
    // The rocking repeats without end, so the old one must stop before the angle is reset, or it
    // would go on turning the card.
    rocking.Kill();
    card.SetAngle(0);
    if (!isSorting)
        return;
    // Each in its own way, and out of step.
    const int place = GetNode().SiblingIndex();
    // Neighbours lean to opposite sides, by 1 to 1.75 degrees. Place 3 leans 1.75, so it rocks
    // between 1.25 and 2.25, and takes 0.71 seconds each way.
    const float lean = (place % 2 ? 1.0F : -1.0F) * (1 + 0.25F * static_cast<float>(place % 4));
    card.SetAngle(lean - 0.5F);
    rocking = engine::Tweens::Rotate(&card, 0, 0, lean + 0.5F, 0.5F + 0.07F * static_cast<float>(place % 5))
                  .SetEase(engine::Ease::InOutSine)
                  .SetLoops(-1, engine::LoopType::Yoyo);
}

// The pages

void AlbumSnapContentLoop::SetSorting(bool value)
{
    isSorting = value;
    ForEachCard([value](AlbumSnapContent& card) {
        // While sorting, a shorter press is enough to pick up a picture.
        card.SetLongPressTime(value ? HoldTimeAtSort : HoldTime);
        card.SetSorting(value);
    });
}

void AlbumSnapContentLoop::SetScrollable(bool active)
{
    Scroll().StopMovement();
    Scroll().SetEnabled(active);
}

void AlbumSnapContentLoop::OnHoldSnapContent(const AlbumSnap& holdInfo)
{
    // Marks one snapshot and clears the rest in the same pass, so there is at most one gap. An
    // empty holdInfo matches none and clears them all.
    for (const AlbumSnap& snap : infoList)
        snap->IsHold = snap == holdInfo;
    UpdateContentList();
}

void AlbumSnapContentLoop::OnReleaseSnapConent()
{
    OnHoldSnapContent({});
}

void AlbumSnapContentLoop::Place(LoopContent& item)
{
    engine::Tweens::Kill(&item.GetNode()); // It is on its way to a place that is another's now.
    SnapContentLoop<AlbumSnap>::Place(item);
}

void AlbumSnapContentLoop::OnContentMoved()
{
    constexpr float HoleDistance = 44;
    // Only the remainder is used, so the strip never shifts by a whole hole distance or more: an
    // offset of 100 moves it by 12.
    perforation->SetAnchoredPosition({0, std::fmod(Offset(), HoleDistance)});
    SnapContentLoop<AlbumSnap>::OnContentMoved();
}

Vec2 AlbumSnapContentLoop::PlaceOf(int entry) const
{
    return PlaceAt(LineStart(entry / columns) + prefabHeight / 2, entry % columns);
}

void AlbumSnapContentLoop::CheckSortingContent(Vec2 screen)
{
    const auto gap = std::ranges::find_if(infoList, [](const AlbumSnap& snap) { return snap->IsHold; });
    if (gap == infoList.end())
        return;
    const Vec2 finger = engine::ScreenToLocal(*contentsParent, screen);
    int nearest = -1;
    float shortest = 0;
    ForEachCard([&](const AlbumSnapContent& card) {
        // Measured to the resting places, not to where the cards are, since some may still be
        // sliding. Measuring the moving cards could send the gap back and forth.
        const float distance = (PlaceOf(card.Entry()) - finger).Length();
        // A card with a negative entry stands for no snapshot and can't be the target.
        if (card.Entry() >= 0 && (nearest < 0 || distance < shortest)) {
            nearest = card.Entry();
            shortest = distance;
        }
    });
    const int from = static_cast<int>(gap - infoList.begin());
    if (nearest >= 0 && nearest != from)
        MoveGap(from, nearest);
}

/// Those between move on by one place. The order is right at once; what is seen of it follows.
void AlbumSnapContentLoop::MoveGap(int from, int to)
{
    const auto begin = infoList.begin();
    if (from < to)
        std::rotate(begin + from, begin + from + 1, begin + to + 1);
    else
        std::rotate(begin + to, begin + from, begin + from + 1);
    // Moving the gap from 1 to 3 turns A B C D into A C D B. Entry 1 now shows C, which came from
    // place 2, so the step is 1; the other way round it is -1.
    const int step = from < to ? 1 : -1; // Where each one has come from.
    ForEachCard([&](AlbumSnapContent& card) {
        const int entry = card.Entry();
        if (entry < std::min(from, to) || entry > std::max(from, to))
            return;
        card.SetInfo(infoList[static_cast<std::size_t>(entry)]);
        card.ShowData();
        // An earlier slide would pull the card away from the start set next.
        engine::Tweens::Kill(&card.GetNode());
        // The gap itself is put straight into its new place; the others start from their old one
        // and slide.
        card.SetPos(PlaceOf(entry == to ? entry : entry + step));
        if (entry != to)
            engine::Tweens::Move(&card.GetNode(), PlaceOf(entry), SortMoveDuration);
    });
}

void AlbumSnapContentLoop::AutoScroll(float direction)
{
    const float end = ContentLength() - ViewLength();
    // Everything fits into the view, and the clamp below needs an end that isn't negative.
    if (end <= 0)
        return;
    // Scaled by the frame time, so the speed doesn't hang on the frame rate: a frame of 0.02
    // seconds moves it by 8.
    const float way = direction * AutoScrollSpeed * static_cast<float>(engine::Loop::Get().DeltaTime());
    SetOffset(std::clamp(Offset() + way, 0.0F, end));
    AdjustContent();
}

// Dragging

void SnapDrag::Begin(const AlbumSnap& snap)
{
    const auto& touches = engine::Input::Get().Touches();
    // One picture at a time; and without a touch there is no finger to follow.
    if (isHold || touches.empty())
        return;
    PlaySE(CommonSE::Select);
    isHold = true;
    // Takes the last touch in the list as the one that holds the picture, and follows it by its id
    // from here on.
    touchFingerId = touches.back().fingerId;
    albumSnapContentLoop->OnHoldSnapContent(snap);
    albumSnapContentLoop->SetScrollable(false);
    // On the finger it is seen as a whole.
    const auto shown = engine::New<AlbumSnapData>();
    // A record of its own, because snap is marked as held by now and ShowData would hide its
    // picture.
    shown->SpinSnapshotDetail = snap->SpinSnapshotDetail;
    sortedContent->SetInfo(shown);
    engine::Node& card = sortedContent->GetNode();
    card.SetActive(true);
    sortedContent->ShowData();
    // The last drag left it enlarged, so it starts again from its plain size.
    card.SetScale(1);
    engine::Tweens::Scale(&card, 1.2F, 0.2F);
    lastPosition = touches.back().position;
    ContentFollowToTouchPos(lastPosition);
}

void SnapDrag::Update()
{
    if (!isHold)
        return;
    const auto& touches = engine::Input::Get().Touches();
    const auto touch = std::ranges::find(touches, touchFingerId, &engine::Touch::fingerId);
    // A finger that has vanished from the list ends the drag just like one that was lifted, so the
    // gap can't stay behind.
    if (touch == touches.end() || touch->phase == engine::TouchPhase::Ended ||
        touch->phase == engine::TouchPhase::Canceled)
        return End();
    const bool hasMoved = touch->position != lastPosition;
    lastPosition = touch->position;
    ContentFollowToTouchPos(lastPosition);
    const float direction = CheckAutoMove(lastPosition);
    if (direction != 0)
        albumSnapContentLoop->AutoScroll(direction);
    // While the list scrolls, other places pass under a resting finger, so the gap is checked even
    // if the finger hasn't moved.
    if (direction != 0 || hasMoved)
        albumSnapContentLoop->CheckSortingContent(lastPosition);
}

void SnapDrag::ContentFollowToTouchPos(Vec2 screen)
{
    engine::Node& card = sortedContent->GetNode();
    card.SetLocalPosition(engine::ScreenToLocal(*card.Parent(), screen));
}

float SnapDrag::CheckAutoMove(Vec2 screen) const
{
    const engine::Rect view = viewport->LocalRect();
    const float y = engine::ScreenToLocal(*viewport, screen).y;
    // y grows upwards. In a view from -500 to 500, the list runs one way from 350 up and the other
    // from -350 down. In a view lower than 300 the zones overlap and the upper one wins.
    return y >= view.y + view.height - AutoMoveableDistance ? -1 : y <= view.y + AutoMoveableDistance ? 1 : 0;
}

void SnapDrag::End()
{
    // May be called again, or without a drag, and then does nothing.
    if (!isHold)
        return;
    isHold = false;
    sortedContent->GetNode().SetActive(false);
    // Only the marks are cleared: the new order stays in the list, and PositionNo keeps the old
    // numbers.
    albumSnapContentLoop->OnReleaseSnapConent();
    albumSnapContentLoop->SetScrollable(true);
}

} // namespace k7n::Spin
