#pragma once

#include "engine/core/Log.h"
#include "engine/scene/Scene.h"

namespace k7n {

/// A component of which one lives at a time, reached from everywhere. A second one destroys its own object.
template <class T>
class SingletonComponent : public engine::Component
{
    COMPONENT_BASE(SingletonComponent, engine::Component)

public:
    /// None while no object of this type is loaded.
    static T* Instance()
    {
        if (!instance) {
            const auto all = engine::SceneManager::Get().FindAll<T>();
            instance = all.empty() ? nullptr : all.front();
        }
        return instance.Get();
    }

protected:
    void Awake() override
    {
        if (instance && instance.Get() != this) {
            engine::LogError("no double instance permitted");
            GetNode().Destroy();
            return;
        }
        instance = static_cast<T*>(this);
    }

private:
    inline static engine::Ref<T> instance;
};

} // namespace k7n
