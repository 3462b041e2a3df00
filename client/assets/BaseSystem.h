#pragma once

#include "client/frame/Mvp.h"
#include "engine/scene/Scene.h"

#include <exception>

namespace k7n {

/// The network and file layer as a whole.
class BaseSystem
{
public:
    /// Once, before anything is loaded.
    static void Init();
    /// Tells the player what went wrong with a transfer or a file. True: once more. What fails together, as
    /// on a full disk, shows one pop-up and follows its answer.
    static Task<bool> ShowError(std::exception_ptr error);
    /// A service of the app's root container; none where the app has none.
    template <class T>
    static T* Service()
    {
        Container* root = engine::SceneManager::Get().RootContainer();
        return root ? root->TryResolve<T>() : nullptr;
    }
};

} // namespace k7n
