#pragma once

#include "engine/anim/Property.h"
#include "engine/anim/Tween.h"

#include <cstdint>
#include <limits>
#include <optional>
#include <vector>

namespace engine::detail {

/// What stands behind a tween's handles. Its time runs from 0 over the delay and all loops to `Total`; a
/// sequence moves what it holds along that time, back as well as forth.
class TweenState : public std::enable_shared_from_this<TweenState>
{
public:
    explicit TweenState(double seconds) : duration(seconds > 0 ? seconds : 0) {}
    virtual ~TweenState() = default;

    double duration; ///< Of one loop.
    double delay = 0;
    int loops = 1;
    LoopType loopType = LoopType::Restart;
    Ease ease = Ease::Default;
    std::function<float(float)> curve;
    bool isUnscaled = false;
    bool isFrom = false;
    bool isRelative = false;
    bool isPaused = false;
    bool isNested = false; ///< A sequence moves it.
    Ref<const Object> target;
    bool isBound = false;
    std::function<void()> onStart;
    std::function<void()> onComplete;
    std::function<void()> onKill;

    double Total() const;
    double Elapsed() const { return elapsed; }
    bool HasEnded() const { return hasEnded; }

    /// A frame of its own; what goes wrong in it ends the tween.
    void Advance(double delta);
    void GoTo(double time);
    void Complete();
    virtual void End();
    Task<> Wait(const CancellationToken& token, bool completeOnCancel);
    /// The loop is gone: those who wait are cancelled.
    void Abandon();
    /// Lets go of what the callbacks hold, once none of them can be running.
    virtual void Release();

    /// As if it had not begun. It shows its first value, or else will go on from whatever is there then.
    virtual void Rewind(bool goesOn);
    /// Shows what has to be seen before the first frame: the end of a tween without length, the start of one
    /// that comes from elsewhere. Called again whenever the settings change.
    virtual void ShowEarly() {}
    /// Whether all it works on is gone.
    virtual bool IsOrphan() const { return isBound && !target; }

protected:
    struct Place
    {
        int loop = 0;
        double time = 0;
    };
    /// The loop that runs at this time since the delay, and the time within it; a loop back counts down.
    Place At(double time) const;
    bool GoesBack(int loop) const { return loopType == LoopType::Yoyo && loop % 2 == 1; }

    virtual void ReadStart() {}
    virtual void Show(double time) = 0;

    bool hasBegun = false;
    bool startIsRead = false;
    double elapsed = -1;

private:
    template <class F>
    void Guard(F action);

    bool hasEnded = false;
    std::optional<CompletionSource<>> ended;
    std::vector<CancellationRegistration> tokens;
};

/// Runs from the value that it finds to another one.
class ValueTween : public TweenState
{
public:
    ValueTween(const Values& end, double seconds) : TweenState(seconds), end(end) {}

    void ShowEarly() override;
    void Rewind(bool goesOn) override;

protected:
    virtual Values Read() = 0;
    virtual void Write(const Values& value) = 0;

private:
    void ReadStart() override;
    void Show(double time) override;

    Values end;
    Values found{}; ///< Before the tween touched it.
    Values start{};
    Values change{};
};

class SequenceState : public TweenState
{
public:
    SequenceState() : TweenState(0) {}

    void Insert(double at, std::shared_ptr<TweenState> tween);
    void InsertCall(double at, std::function<void()> call);
    double lastStart = 0;

    void End() override;
    void Release() override;
    void Rewind(bool goesOn) override;
    bool IsOrphan() const override;

private:
    /// A tween or a call.
    struct Item
    {
        double at = 0;
        std::shared_ptr<TweenState> tween;
        std::function<void()> call;
        bool isCalled = false;
    };

    void Add(Item item);
    void Show(double time) override;
    void EnterLoop(int next);
    void Seek(double time);
    void SeekBack(double time);
    void RewindItems(bool goesOn);

    std::vector<Item> items; ///< By time; as they were added where that is equal.
    int loop = 0;
    double cursor = -1;
};

/// All tweens that run by themselves. It lives as long as the loop.
class TweenRunner
{
public:
    static TweenRunner& Get();
    TweenRunner() = default;
    TweenRunner(const TweenRunner&) = delete;
    TweenRunner& operator=(const TweenRunner&) = delete;
    ~TweenRunner();

    void Add(std::shared_ptr<TweenState> tween);
    /// Calls `action` for all that match and run; gives their number.
    int ForEach(const std::function<bool(const TweenState&)>& matches,
                const std::function<void(TweenState&)>& action);

private:
    struct Entry
    {
        std::shared_ptr<TweenState> tween;
        std::uint64_t madeIn; ///< The frame; its time doesn't count yet.
    };

    void Step();

    std::vector<Entry> entries;
    std::vector<std::shared_ptr<TweenState>> finished;
};

} // namespace engine::detail
