#include "client/frame/Mvp.h"

#include "client/frame/Backstage.h"
#include "client/frame/ErrorPopUps.h"
#include "client/frame/HistoryManager.h"
#include "engine/core/Finally.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Reason.h"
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

Own<SceneDataPack> SceneDataPack::ForReturn() const
{
    auto pack = engine::New<SceneDataPack>(data);
    pack->kept = kept;
    pack->IsHiding = IsHiding;
    pack->hasComeBack = true;
    return pack;
}

static Ref<IPresenter> BelowOf(Container* screen)
{
    auto* parent = screen ? screen->TryResolve<ParentPresenter>() : nullptr;
    return parent ? parent->Presenter() : nullptr;
}

Task<bool> Model::LeaveScreen(Delegate<void()> next) const
{
    return HistoryManager::Leave(sceneDataPack, std::move(next));
}

Ref<IPresenter> Model::ScreenBelow() const
{
    return BelowOf(Scope());
}

void View::SetUp(SceneDataPack* pack)
{
    sceneDataPack = Own<SceneDataPack>(pack);
    pack->beforeLeaving = Bind(this, [this] { return BeforeLeaving(); });
}

Task<bool> View::LeaveScreen(Delegate<void()> next) const
{
    return HistoryManager::Leave(*this, std::move(next));
}

Ref<IPresenter> View::ScreenBelow() const
{
    return BelowOf(GetScene()->GetContainer());
}

/// Where every start that fails ends: the curtain goes up, and the player is told.
static void EndFailedStart(Container& container, SceneDataPack* pack, std::exception_ptr error)
{
    engine::LogError("a screen could not start: " + engine::ReasonOf(error));
    if (pack)
        pack->SetSceneFailed();
    if (auto* popUps = container.TryResolve<IErrorPopUps>())
        popUps->ShowError(error).Forget();
}

/// The same before there is a presenter, which would show what there is of the screen. Call it while the
/// error is being handled.
static void EndFailedStart(engine::Scene& scene)
{
    Backstage::Leave(scene);
    Container& container = *scene.GetContainer();
    EndFailedStart(container, container.TryResolve<SceneDataPack>(), std::current_exception());
}

/// Sees a start to its end, however it ends. `screen` is what needs it.
static Task<> Watch(Task<> start, Ref<Container> container, Own<SceneDataPack> pack,
                    Ref<engine::Object> screen)
{
    std::exception_ptr failure;
    bool isPartGone = false;
    try {
        co_await start;
        co_return;
    } catch (const engine::ObjectDestroyed&) {
        failure = std::current_exception();
        isPartGone = true;
    } catch (const engine::OperationCanceled&) {
        // The player has left already, or a check has put its own pop-up on screen.
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    // A screen that is being left loses its parts one by one. But if it stays, half of it would.
    if (isPartGone)
        co_await engine::NextFrame();
    if (failure && container && (screen || !isPartGone))
        EndFailedStart(*container, pack.Get(), failure);
    else if (pack)
        pack->SetSceneFailed();
}

void Model::Begin(Task<> start)
{
    Watch(std::move(start), Scope(), sceneDataPack, this).Forget();
}

void View::Begin(Task<> start)
{
    Watch(std::move(start), GetScene()->GetContainer(), sceneDataPack, this).Forget();
}

void PresenterBase::Initialize()
{
    Own<SceneDataPack> pack(container.TryResolve<SceneDataPack>());
    Watch(Run(), &container, std::move(pack), this).Forget();
}

Task<> PresenterBase::Run()
{
    const engine::Finally show([scene = Ref(GetView().GetScene())] {
        if (scene)
            Backstage::Leave(*scene);
    });
    auto& pack = container.Resolve<SceneDataPack>();
    GetModel().SetUp(&pack);
    GetView().SetUp(&pack);
    GetModel().Initialize();
    GetView().Initialize();
    const std::uint64_t frame = engine::Loop::Get().FrameCount();
    co_await GetModel().LoadSceneResource();
    // The scene's other components start in this frame, and a screen always finds them started.
    if (engine::Loop::Get().FrameCount() == frame)
        co_await engine::NextFrame();
    BindToModel();
    BindToView();
    GetModel().AfterBind();
    GetView().AfterBind();
}

Container& MVPLifetimeScopeBase::GetContainer() const
{
    return *GetScene()->GetContainer();
}

void MVPLifetimeScopeBase::Awake()
{
    Backstage::Enter(*GetScene());
    try {
        Configure(GetContainer());
    } catch (const std::exception&) {
        EndFailedStart(*GetScene());
    }
}

void MVPLifetimeScopeBase::Start()
{
    try {
        GetContainer().Build();
    } catch (const std::exception&) {
        EndFailedStart(*GetScene());
    }
}

} // namespace k7n
