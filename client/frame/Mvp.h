#pragma once

#include "engine/core/Container.h"
#include "engine/core/Delegate.h"
#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"

#include <any>
#include <functional>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeindex>

/// Every screen is one scene made of four classes: a model (state, server calls, rules), a view (what is
/// seen), a presenter (connects the two) and a scope that makes and starts them.
namespace k7n {

using engine::Bind;
using engine::CancellationToken;
using engine::Container;
using engine::Delegate;
using engine::Inject;
using engine::Lasting;
using engine::Own;
using engine::Ref;
using engine::Task;

/// A screen was opened with the arguments of another one.
class WrongDataPack : public std::logic_error
{
public:
    using std::logic_error::logic_error;
};

/// A screen's arguments, what the player has begun on it, and the signal by which it says that it is ready.
///
/// Any other screen may take this one's place, and the history makes it anew when the player comes back. So
/// whatever he has done and not yet finished stands here, in the arguments or in `Kept`, not in the model or
/// the view: edits, the place he tapped, the tab, the ticks. Lists keep their place by themselves.
class SceneDataPack : public engine::Object
{
public:
    std::any data;
    bool IsHiding = false; ///< The screen is a window that has made room for another one.
    std::optional<engine::CompletionSource<>> sceneUtcs;
    /// What is still seen and heard of the screen when it leaves.
    Delegate<Task<>()> beforeLeaving;
    bool isLeaving = false;
    bool hasComeBack = false; ///< The player was here before, and the history has brought the screen back.

    SceneDataPack() = default;
    explicit SceneDataPack(std::any data) : data(std::move(data)) {}

    /// The arguments as the screen's own type; a screen that was opened without any gets fresh ones.
    template <class T>
    T& GetData()
    {
        if (!data.has_value())
            data = T{};
        if (T* typed = std::any_cast<T>(&data))
            return *typed;
        ThrowWrongType(typeid(T));
    }
    /// What a screen keeps, as a type of its own, which can be copied. `first` fills it at the first opening
    /// only, from what is saved:
    ///
    ///     Edits& edits = sceneDataPack->Kept<Edits>([this] { return Edits{SavedTeams()}; });
    template <class T, class F = std::nullptr_t>
    T& Kept(F first = {})
    {
        std::any& at = kept[typeid(T)];
        if (!at.has_value()) { // Also when `first` has thrown the last time.
            if constexpr (std::is_null_pointer_v<F>)
                at = T{};
            else
                at = T(first());
        }
        return *std::any_cast<T>(&at);
    }
    /// For the screen when it is made anew: all but its signals.
    Own<SceneDataPack> ForReturn() const;

    void SetSceneComplete()
    {
        if (sceneUtcs)
            sceneUtcs->TrySetResult();
    }
    /// The load is over, but who waits for the screen doesn't go on as if it were there.
    void SetSceneFailed()
    {
        hasFailed = true;
        SetSceneComplete();
    }
    bool HasFailed() const { return hasFailed; }

private:
    [[noreturn]] static void ThrowWrongType(const std::type_info& wanted);
    std::map<std::type_index, std::any> kept;
    bool hasFailed = false;
};

class IPresenter;

class Model : public engine::Object
{
public:
    virtual void SetUp(SceneDataPack* pack) { sceneDataPack = Own<SceneDataPack>(pack); }
    virtual void Initialize() = 0;
    virtual Task<> LoadSceneResource() { return {}; }
    /// An override calls this base last: the screen counts as ready from then on.
    virtual void AfterBind() { sceneDataPack->SetSceneComplete(); }
    /// Takes what another screen pushes.
    virtual void ReceiveData(const std::any& /*data*/) {}

protected:
    /// For what `AfterBind` starts and can't finish at once: `Begin(Open())`. Wherever that fails before the
    /// screen is ready, the start ends and the player is told.
    void Begin(Task<> start);
    /// Closes this screen, as `HistoryManager::Leave` tells.
    Task<bool> LeaveScreen(Delegate<void()> next = {}) const;
    /// From the first tap on that closes it.
    bool IsLeaving() const { return sceneDataPack->isLeaving; }
    /// The presenter of the screen on which this one lies. None when that has gone, or there is none.
    Ref<IPresenter> ScreenBelow() const;

    Own<SceneDataPack> sceneDataPack;
};

/// Sets itself up in `SetUp` and `Initialize`, in the presenter's order, never when the engine wakes it.
class View : public engine::Component
{
    COMPONENT_BASE(View)

public:
    virtual void SetUp(SceneDataPack* pack);
    virtual void Initialize() = 0;
    virtual void AfterBind() {}
    virtual void SetShow(bool /*value*/) {}
    virtual void Refresh() {}

protected:
    void Awake() final {}
    /// The same as of a model.
    void Begin(Task<> start);
    /// Closes the screen in which this view stands, as `HistoryManager::Leave` tells.
    Task<bool> LeaveScreen(Delegate<void()> next = {}) const;
    /// The same as of a model.
    bool IsLeaving() const { return sceneDataPack && sceneDataPack->isLeaving; }
    Ref<IPresenter> ScreenBelow() const;
    /// What is still seen and heard when it leaves.
    virtual Task<> BeforeLeaving() { return {}; }

    Own<SceneDataPack> sceneDataPack;
};

/// All that another screen may do with a screen.
class IPresenter : public engine::Object
{
public:
    virtual void SetShow(bool value) = 0;
    virtual void Refresh() = 0;
    virtual void ReceiveData(const std::any& data) = 0;
};

/// In the scope of a screen that lies on top of another: the presenter of the screen below.
class ParentPresenter : public engine::Object
{
public:
    explicit ParentPresenter(IPresenter* presenter) : presenter(presenter) {}
    /// None when that screen has gone, or has none.
    const Ref<IPresenter>& Presenter() const { return presenter; }

private:
    Ref<IPresenter> presenter;
};

/// The start-up order of every screen, and what happens when it fails.
class PresenterBase : public IPresenter
{
public:
    /// Starts the order and returns at once.
    void Initialize();

    void SetShow(bool value) override { GetView().SetShow(value); }
    void Refresh() override { GetView().Refresh(); }
    void ReceiveData(const std::any& data) override
    {
        GetModel().ReceiveData(data);
        GetView().Refresh();
    }

protected:
    explicit PresenterBase(Container& container) : container(container) {}
    virtual k7n::Model& GetModel() = 0;
    virtual k7n::View& GetView() = 0;
    virtual void BindToModel() = 0;
    virtual void BindToView() = 0;

    Container& container;

private:
    Task<> Run();
};

template <class TView, class TModel>
class Presenter : public PresenterBase
{
protected:
    explicit Presenter(Container& container)
        : PresenterBase(container), view(&container.Resolve<TView>()), model(&container.Resolve<TModel>())
    {
    }
    k7n::Model& GetModel() override { return *model; }
    k7n::View& GetView() override { return *view; }

    Ref<TView> view;
    Ref<TModel> model;
};

/// The component of a scene that registers the screen's classes in the scene's container and starts its
/// presenter.
class MVPLifetimeScopeBase : public engine::Component
{
    COMPONENT_BASE(MVPLifetimeScopeBase)

public:
    Container& GetContainer() const;

protected:
    /// A screen's scope may register more; it calls this base first.
    virtual void Configure(Container& builder) = 0;
    void Awake() override;
    void Start() override;
};

/// Starts a screen's presenter once its scope is complete.
template <class TPresenter>
class EntryPoint : public engine::Object, public engine::IStartable
{
public:
    explicit EntryPoint(Container& container) : presenter(&container.Resolve<TPresenter>()) {}
    void Start() override { presenter->Initialize(); }

private:
    Ref<TPresenter> presenter;
};

/// `class HomeSceneLifeTimeScope : public MVPLifetimeScope<HomeScenePresenter, HomeSceneModel,
/// HomeSceneView>`
template <class TPresenter, class TModel, class TView>
class MVPLifetimeScope : public MVPLifetimeScopeBase
{
    COMPONENT_BASE(MVPLifetimeScope, MVPLifetimeScopeBase)

protected:
    void Configure(Container& builder) override
    {
        auto* view = GetScene()->template FindComponent<TView>(true);
        if (!view)
            throw std::logic_error(GetScene()->Name() + " has no view");
        builder.Register<TModel, TModel>(engine::Lifetime::Scoped);
        builder.RegisterInstance<TView, TView>(view);
        builder.Register<TPresenter, TPresenter, IPresenter>(engine::Lifetime::Single);
        builder.RegisterEntryPoint<EntryPoint<TPresenter>>();
    }
};

} // namespace k7n
