#pragma once

#include "client/frame/AppParts.h"
#include "engine/scene/Node.h"

namespace k7n {

/// The invisible cover that catches all touches while it is active.
class TouchBlockCanvas : public engine::Component
{
    COMPONENT(TouchBlockCanvas)

public:
    void Init();
    void Activate();
    void StayActive(double seconds);
    /// Takes effect with the next frame, unless it is asked to be active again by then.
    Task<> Deactivate();

private:
    Ref<engine::Node> image;
    bool lastActiveRequest = false;
    double restUntil = 0; ///< In the loop's unscaled time.
};

/// Keeps touches away from all screens while somebody holds a blocker: a scene loads, a purchase runs, a list
/// rearranges itself.
///
///     const TouchBlock::Hold hold;
///     co_await list->Reorder();
class TouchBlock final : public ITouchBlock
{
public:
    static constexpr double LongestDoubleClick = 0.3; ///< In seconds.

    static TouchBlock& Instance();

    /// Once at the start of the app; also turns touches with several fingers off.
    void Initialize() override;
    void AddBlocker() override;
    void ReduceBlocker() override;
    void Reset() override;
    void Rest() override;
    int Count() const { return count; }

    /// One blocker for as long as it lives.
    class Hold
    {
    public:
        Hold() { Instance().AddBlocker(); }
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
        ~Hold() { Instance().ReduceBlocker(); }
    };

private:
    TouchBlockCanvas& Canvas();

    Ref<TouchBlockCanvas> canvas;
    int count = 0;
};

} // namespace k7n
