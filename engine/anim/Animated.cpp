#include "engine/anim/Animated.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class AnimationRunner;

namespace {

AnimationRunner* current = nullptr;

}

/// Everything that is animated just now. It lives as long as the loop.
class AnimationRunner
{
public:
    static AnimationRunner& Get()
    {
        if (!current) {
            const auto runner = std::make_shared<AnimationRunner>();
            Loop::Get().AddHandler(Phase::Animation, 0, [runner] { runner->Step(); });
            current = runner.get();
        }
        return *current;
    }
    AnimationRunner() = default;
    AnimationRunner(const AnimationRunner&) = delete;
    AnimationRunner& operator=(const AnimationRunner&) = delete;
    ~AnimationRunner() { current = nullptr; }

    std::vector<Animated*> all;

private:
    void Step()
    {
        const Loop& loop = Loop::Get();
        // Some may come and go meanwhile: new ones wait for the next frame, old ones leave a hole.
        for (std::size_t i = 0, size = all.size(); i < size; ++i) {
            if (!all[i])
                continue;
            try {
                all[i]->Animate(loop.DeltaTime(), loop.UnscaledDeltaTime());
            } catch (const std::exception& e) {
                LogError(std::string("an animation failed: ") + e.what());
            }
        }
        std::erase(all, nullptr);
    }
};

void Animated::StartAnimating()
{
    if (!std::exchange(isAnimating, true))
        AnimationRunner::Get().all.push_back(this);
}

void Animated::StopAnimating()
{
    if (std::exchange(isAnimating, false) && current)
        std::ranges::replace(current->all, this, nullptr);
}

} // namespace engine
