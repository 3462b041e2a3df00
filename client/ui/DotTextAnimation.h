#pragma once

#include "client/frame/Mvp.h"

#include <functional>

namespace engine {
class Label;
}

namespace k7n {

/// The three dots behind a loading text, which light up one after another.
class DotTextAnimation
{
public:
    /// Runs until it is cancelled or the label is hidden. `onCancelAction` is called when it is cancelled.
    static Task<> PlayDotAnimation(CancellationToken token, Ref<engine::Label> dotText,
                                   Delegate<void()> onCancelAction = {});
};

} // namespace k7n
