#include "client/frame/Mvp.h"

#include "client/frame/ErrorPopUps.h"
#include "client/frame/HistoryManager.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"

#include <cxxabi.h>

#include <cstdlib>

namespace k7n {

COMPONENT_FIELDS(View, engine::Component)
COMPONENT_FIELDS(MVPLifetimeScopeBase, engine::Component)

void SceneDataPack::ThrowWrongType(const std::type_info& wanted)
{
    char* name = abi::__cxa_demangle(wanted.name(), nullptr, nullptr, nullptr);
    const std::string text = name ? name : wanted.name();
    std::free(name);
    throw WrongDataPack("SceneDataPackの型が一致しません。" + text + "を指定してください。");
}

void PresenterBase::Initialize()
{
    Run().Forget();
}

Task<> PresenterBase::Run()
{
    Own<SceneDataPack> pack;
    std::exception_ptr error;
    try {
        pack = HistoryManager::IsFirstTimeScene() ? HistoryManager::GetFirstTimeSceneDataPack()
                                                  : Own<SceneDataPack>(&container.Resolve<SceneDataPack>());
        GetModel().SetUp(pack.Get());
        GetView().SetUp(pack.Get());
        GetModel().Initialize();
        GetView().Initialize();
        co_await GetModel().LoadSceneResource();
        BindToModel();
        BindToView();
        GetModel().AfterBind();
        GetView().AfterBind();
    } catch (const engine::OperationCanceled&) {
        // The player has left already, or a check has put its own pop-up on screen.
        if (pack)
            pack->SetSceneComplete();
        co_return;
    } catch (const std::exception& e) {
        engine::LogError(std::string("a screen could not start: ") + e.what());
        error = std::current_exception();
    }
    if (!error)
        co_return;
    if (pack)
        pack->SetSceneComplete();
    if (auto* popUps = container.TryResolve<IErrorPopUps>())
        popUps->ShowError(error).Forget();
}

Container& MVPLifetimeScopeBase::GetContainer() const
{
    return *GetScene()->GetContainer();
}

} // namespace k7n
