#pragma once

#include "client/frame/Mvp.h"

#include <functional>
#include <string>

namespace k7n {

/// What runs while the transition covers the screen.
struct AdditiveSceneTransitionAnimationSceneDataPack
{
    Delegate<Task<>()> OnScreenHidden;
};

} // namespace k7n

namespace k7n::Title {

struct TitleMovieSceneDataPack
{
    std::string NextScene;
    bool IsTutorial = false;
};

} // namespace k7n::Title
