/*
 * Moves tweens through time. Once a frame the runner calls Advance on its tweens, which leads to
 * GoTo: it sets the elapsed time, runs the callbacks that are due, reads the start value on first
 * need and calls Show. A sequence moves its own tweens by GoTo and Rewind, and the runner lets go
 * of those. Tweens that have ended are released after the round, when no callback of theirs is
 * running.
 */
#include "engine/anim/TweenState.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <cmath>

namespace engine::detail {

namespace {

/// Sums of frame times miss a round end by less than this.
constexpr double Tolerance = 1e-5;

void Call(const std::function<void()>& callback)
{
    if (callback)
        callback();
}

TweenRunner* current = nullptr;

} // namespace

// TweenState

double TweenState::Total() const
{
    // An endless tween of no length counts as one loop, so it can end. Otherwise a delay of 0.5
    // and three loops of 2 give 6.5.
    if (loops < 0 && duration > 0)
        return std::numeric_limits<double>::infinity();
    return delay + duration * std::max(loops, 1);
}

// Splits time, counted without the delay, into a loop and the time within it. With three loops of
// 2, time 5 is 1 into loop 2. Time 6 would open a loop 3, so the loop is held at 2 and the time at
// 2: the tween rests at its end and does not jump to a start.
TweenState::Place TweenState::At(double time) const
{
    if (duration <= 0)
        return {};
    Place place;
    place.loop = static_cast<int>(time / duration);
    if (loops >= 0)
        place.loop = std::min(place.loop, std::max(loops, 1) - 1);
    place.time = std::min(time - place.loop * duration, duration);
    if (GoesBack(place.loop))
        place.time = duration - place.time;
    return place;
}

// Keeps a failing callback from stopping the runner's round: the tween that failed ends, the
// others go on.
template <class F>
void TweenState::Guard(F action)
{
    try {
        action();
    } catch (const OperationCanceled&) {
        End(); // A callback met something that is gone.
    } catch (const std::exception& e) {
        LogError(std::string("a tween failed: ") + e.what());
        End();
    }
}

void TweenState::Advance(double delta)
{
    // Checked before the pause, so that a paused tween also ends with its object.
    if (IsOrphan())
        return End();
    if (isPaused)
        return;
    // Elapsed is -1 before the start, which must not count as a second to catch up.
    Guard([&] { GoTo(std::max(elapsed, 0.0) + delta); });
    // Looked at afresh: an onComplete that restarts the tween has set elapsed back to -1, and it
    // runs on.
    if (elapsed >= Total())
        End();
}

void TweenState::GoTo(double time)
{
    const double total = Total();
    if (time > total - Tolerance)
        time = total;
    const double before = std::exchange(elapsed, time);
    // Going back from after the delay into it is not waiting: the start value must be shown again.
    const bool isWaiting = time < delay && before < delay;
    if (isWaiting || hasEnded || IsOrphan())
        return;
    // Rewind leaves hasBegun set, so onStart does not run again after a restart.
    if (!std::exchange(hasBegun, true))
        Call(onStart);
    if (!std::exchange(startIsRead, true))
        ReadStart();
    Show(std::max(time - delay, 0.0));
    // Only the step that reaches the total completes the tween. Show may have run a callback that
    // killed it, hence the check.
    if (!hasEnded && time >= total && before < total)
        Call(onComplete);
}

void TweenState::Complete()
{
    if (std::isfinite(Total()) && elapsed < Total())
        Guard([this] { GoTo(Total()); });
    End();
}

void TweenState::End()
{
    // Marked first, so that an onKill that kills the tween again returns here.
    if (std::exchange(hasEnded, true))
        return;
    // A callback or a waiting task may drop the last handle while this still runs.
    const auto keep = shared_from_this();
    tokens.clear();
    Guard([this] { Call(onKill); });
    if (ended)
        ended->TrySetResult();
}

Task<> TweenState::Wait(const CancellationToken& token, bool completeOnCancel)
{
    // A tween of no length is done at once and costs the caller no frame. In a sequence its turn
    // is up to the sequence.
    if (Total() == 0 && !isNested)
        Complete();
    if (hasEnded)
        return {};
    if (!ended)
        ended.emplace();
    auto task = ended->GetTask();
    // Held weakly, so that a long-lived token doesn't keep the tween alive.
    tokens.push_back(token.Register([weak = weak_from_this(), completeOnCancel] {
        if (const auto self = weak.lock())
            completeOnCancel ? self->Complete() : self->End();
    }));
    return task;
}

// For the end of the runner: waiting tasks are cancelled, and onKill does not run.
void TweenState::Abandon()
{
    hasEnded = true;
    tokens.clear();
    if (ended)
        ended->TrySetCanceled();
}

void TweenState::Release()
{
    onStart = onComplete = onKill = nullptr;
}

void TweenState::Rewind(bool goesOn)
{
    elapsed = -1;
    // Forgetting the start makes the next GoTo read it anew, from where the last loop left the
    // value.
    if (goesOn)
        startIsRead = false;
}

// ValueTween

void ValueTween::ShowEarly()
{
    if (hasBegun)
        return;
    // Undoes what was shown early; otherwise the next read would take the tween's own value for
    // the present one.
    if (startIsRead)
        Write(found);
    startIsRead = isFrom || (Total() == 0 && !isNested);
    if (startIsRead) {
        ReadStart();
        Show(0);
    }
}

// With 10 present and 4 given, it runs from 10 by -6; with From, from 4 by 6; with From and
// relative, the goal is 14 and it runs from 14 by -4.
void ValueTween::ReadStart()
{
    found = start = Read();
    for (std::size_t i = 0; i < end.size(); ++i) {
        const double goal = isRelative ? found[i] + end[i] : end[i];
        change[i] = isFrom ? found[i] - goal : goal - found[i];
        if (isFrom)
            start[i] = goal;
    }
}

void ValueTween::Show(double time)
{
    const Place place = At(time);
    const auto part = static_cast<float>(duration > 0 ? place.time / duration : 1);
    double way = curve ? curve(part) : Evaluate(ease, part);
    // Whole loops add whole changes: from 0 by 5, halfway through the third loop on a linear ease,
    // way is 2.5 and the value 12.5.
    if (loopType == LoopType::Incremental)
        way += place.loop;
    Values value;
    for (std::size_t i = 0; i < value.size(); ++i)
        value[i] = start[i] + change[i] * way;
    Write(value);
}

void ValueTween::Rewind(bool goesOn)
{
    if (startIsRead && !goesOn && !IsOrphan())
        Write(start);
    TweenState::Rewind(goesOn);
}

// SequenceState

void SequenceState::Add(Item item)
{
    // Items at the same time keep the order in which they were added.
    const auto at = std::ranges::upper_bound(items, item.at, {}, &Item::at);
    items.insert(at, std::move(item));
}

void SequenceState::Insert(double at, std::shared_ptr<TweenState> tween)
{
    if (tween->loops < 0) {
        LogWarning("an endless tween in a sequence runs once");
        tween->loops = 1;
    }
    // Set before ShowEarly, which then takes back the value that a tween of no length wrote when
    // it was made.
    tween->isNested = true;
    tween->ShowEarly();
    lastStart = at;
    duration = std::max(duration, at + tween->Total());
    Add({at, std::move(tween), nullptr});
}

void SequenceState::InsertCall(double at, std::function<void()> call)
{
    duration = std::max(duration, at);
    Add({at, nullptr, std::move(call)});
}

void SequenceState::Show(double time)
{
    const Place to = At(time);
    // Plays the loops in between to their ends, so that a long frame skips no callback. With loops
    // of 1, a step from 0.8 to 2.3 finishes loops 0 and 1, then seeks to 0.3 in loop 2.
    while (loop < to.loop && !HasEnded()) {
        GoesBack(loop) ? SeekBack(0) : Seek(duration);
        EnterLoop(loop + 1);
    }
    while (loop > to.loop) {
        GoesBack(loop) ? Seek(duration) : SeekBack(0);
        EnterLoop(loop - 1);
    }
    if (!HasEnded())
        to.time >= cursor ? Seek(to.time) : SeekBack(to.time);
}

void SequenceState::EnterLoop(int next)
{
    const bool isForward = next > loop;
    loop = next;
    // A yoyo keeps its items as they are, since the next loop plays them backwards.
    if (loopType != LoopType::Yoyo && isForward)
        RewindItems(loopType == LoopType::Incremental);
}

void SequenceState::Seek(double time)
{
    cursor = time;
    for (Item& item : items) {
        if (item.at > time + Tolerance || HasEnded())
            break;
        if (!item.tween) {
            if (!std::exchange(item.isCalled, true))
                item.call();
        } else if (item.tween->Elapsed() < item.tween->Total()) {
            // Finished tweens are left alone, so they don't overwrite a later tween of the same
            // value. The tolerance can let an item in a little early, hence the floor of 0.
            item.tween->GoTo(std::max(time - item.at, 0.0));
        }
    }
}

void SequenceState::SeekBack(double time)
{
    cursor = time;
    // Last to first, so that where tweens share a value, the earliest writes last. Calls are not
    // made on the way back, just readied for the next way forward.
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        if (!item->tween) {
            item->isCalled = item->isCalled && item->at <= time;
        } else if (item->tween->Elapsed() >= 0 && time - item->at < item->tween->Total()) {
            // What has not come yet must not be touched: an earlier tween may own the same value there.
            if (time < item->at)
                item->tween->Rewind(false);
            else
                item->tween->GoTo(time - item->at);
        }
    }
}

void SequenceState::RewindItems(bool goesOn)
{
    cursor = -1;
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        item->isCalled = false;
        if (item->tween && item->tween->Elapsed() >= 0)
            item->tween->Rewind(goesOn);
    }
}

void SequenceState::Rewind(bool goesOn)
{
    RewindItems(goesOn);
    loop = 0;
    TweenState::Rewind(goesOn);
}

void SequenceState::End()
{
    if (HasEnded())
        return;
    const auto keep = shared_from_this();
    TweenState::End();
    for (const Item& item : items) {
        if (item.tween)
            item.tween->End();
    }
}

void SequenceState::Release()
{
    TweenState::Release();
    const auto all = std::exchange(items, {});
    for (const Item& item : all) {
        if (item.tween)
            item.tween->Release();
    }
}

// Lost with its own target, or once it holds tweens and they are all lost. One of calls alone is
// not lost that way.
bool SequenceState::IsOrphan() const
{
    if (TweenState::IsOrphan())
        return true;
    bool anyBound = false;
    for (const Item& item : items) {
        if (!item.tween)
            continue;
        if (!item.tween->IsOrphan())
            return false;
        anyBound = true;
    }
    return anyBound;
}

// TweenRunner

TweenRunner& TweenRunner::Get()
{
    if (!current) {
        const auto runner = std::make_shared<TweenRunner>();
        // The handler owns the runner; current merely points to it and is cleared by the
        // destructor.
        Loop::Get().AddHandler(Phase::Tween, 0, [runner] { runner->Step(); });
        current = runner.get();
    }
    return *current;
}

TweenRunner::~TweenRunner()
{
    current = nullptr;
    for (const Entry& entry : std::exchange(entries, {})) {
        entry.tween->Abandon();
        entry.tween->Release();
    }
}

void TweenRunner::Add(std::shared_ptr<TweenState> tween)
{
    entries.push_back({std::move(tween), Loop::Get().FrameCount()});
}

int TweenRunner::ForEach(const std::function<bool(const TweenState&)>& matches,
                         const std::function<void(TweenState&)>& action)
{
    int count = 0;
    // Goes by index up to the old size, because the action may add tweens and so move the entries
    // in memory.
    for (std::size_t i = 0, size = entries.size(); i < size; ++i) {
        TweenState& tween = *entries[i].tween;
        if (tween.HasEnded() || tween.isNested || !matches(tween))
            continue;
        ++count;
        action(tween);
    }
    return count;
}

void TweenRunner::Step()
{
    const Loop& loop = Loop::Get();
    const std::uint64_t frame = loop.FrameCount();
    // Callbacks may add tweens, whose turn is in the next frame.
    for (std::size_t i = 0, size = entries.size(); i < size; ++i) {
        TweenState& tween = *entries[i].tween;
        if (tween.HasEnded() || tween.isNested)
            continue;
        const double delta = tween.isUnscaled ? loop.UnscaledDeltaTime() : loop.DeltaTime();
        // A tween made in this frame starts at 0, as the frame's time passed before it was there.
        tween.Advance(entries[i].madeIn == frame ? 0 : delta);
    }
    std::erase_if(entries, [this](const Entry& entry) {
        const bool isOver = entry.tween->HasEnded() && !entry.tween->isNested;
        if (isOver)
            finished.push_back(entry.tween);
        // Nested tweens leave the list without a release, which is left to their sequence.
        return isOver || entry.tween->isNested;
    });
    // Only now: what a callback holds may end more tweens as it goes.
    for (const auto& tween : finished)
        tween->Release();
    finished.clear();
}

} // namespace engine::detail
