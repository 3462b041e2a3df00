/*
 * Keeps the loaded scenes and passes the frame phases on to their components. Loads wait for one
 * another, build a scene inside a container and announce it once it stands; unloading takes a
 * scene off the list before its nodes are destroyed and the listeners told. Components enter and
 * leave the frame lists through AddRunning and RemoveRunning, and those not yet started wait in
 * `toStart` for the update phase. One manager exists at a time, reachable through Get.
 */
#include "engine/scene/Scene.h"

#include "engine/scene/Guard.h"

#include <algorithm>
#include <cassert>

namespace engine {

namespace {

SceneManager* current = nullptr;

} // namespace

// Scene

Node* Scene::AddRoot(Own<Node> node)
{
    Node* added = node.Get();
    roots.push_back(std::move(node));
    added->parent = nullptr;
    ++Node::orderVersion;
    added->EnterScene(this);
    added->MarkPlaceChanged();
    added->UpdateActivity();
    return added;
}

Node* Scene::Find(std::string_view nodeName) const
{
    for (const auto& root : roots) {
        if (root->Name() == nodeName)
            return root.Get();
        if (Node* found = root->FindDeep(nodeName))
            return found;
    }
    return nullptr;
}

void Scene::OnDestroy()
{
    // Each Destroy must take its root out of `roots`, or this loop would not end. The container
    // goes last, after the nodes made in it.
    while (!roots.empty())
        roots.back()->Destroy();
    if (container)
        container->Destroy();
}

// Frame calls

template <class I>
void SceneManager::Calls<I>::Add(Component* component)
{
    if (auto* callee = dynamic_cast<I*>(component))
        list.emplace_back(component, callee);
}

template <class I>
void SceneManager::Calls<I>::Remove(Component* component)
{
    // Blanked, not erased: Run may be walking this list by index right now, and erasing would
    // shift entries it has yet to reach.
    for (auto& entry : list) {
        if (entry.first == component)
            entry = {};
    }
}

template <class I>
void SceneManager::Calls<I>::Run(void (I::*call)())
{
    // Calls may add and remove entries: additions run in the next frame, removals leave a hole.
    const std::size_t count = list.size();
    for (std::size_t i = 0; i < count; ++i) {
        // A copy, since the call may add entries and so move the list's memory.
        const auto entry = list[i];
        if (entry.first)
            Guard(*entry.first, [&] { (entry.second->*call)(); });
    }
    std::erase_if(list, [](const auto& entry) { return !entry.second; });
}

SceneManager::SceneManager() : persistent(New<Scene>("Persistent"))
{
    assert(!current);
    current = this;
    persistent->isLoaded = true;
    Loop& loop = Loop::Get();
    handlers = {
        loop.AddHandler(Phase::FixedUpdate, 0, [this] { fixedUpdates.Run(&IFixedUpdate::FixedUpdate); }),
        loop.AddHandler(Phase::Update, 0,
                        [this] {
                            StartNew();
                            updates.Run(&IUpdate::Update);
                        }),
        loop.AddHandler(Phase::LateUpdate, 0, [this] { lateUpdates.Run(&ILateUpdate::LateUpdate); }),
    };
}

SceneManager::~SceneManager()
{
    // `current` is reset last, so that Get still works while scenes and components are torn down.
    Clear();
    persistent->Destroy();
    for (const int handler : handlers)
        Loop::Get().RemoveHandler(handler);
    current = nullptr;
}

SceneManager& SceneManager::Get()
{
    assert(current);
    return *current;
}

void SceneManager::AddRunning(Component* component)
{
    if (!component->started)
        toStart.push_back(component);
    updates.Add(component);
    lateUpdates.Add(component);
    fixedUpdates.Add(component);
}

void SceneManager::RemoveRunning(Component* component)
{
    std::erase(toStart, component);
    updates.Remove(component);
    lateUpdates.Remove(component);
    fixedUpdates.Remove(component);
}

void SceneManager::StartNew()
{
    // A start may make further components, which start in the same frame.
    while (!toStart.empty()) {
        Component* component = toStart.front();
        toStart.erase(toStart.begin());
        if (!std::exchange(component->started, true))
            Guard(*component, [component] { component->Start(); });
    }
}

// Loading

Task<Scene*> SceneManager::LoadAsync(std::string name, LoadSceneMode mode, MakeContainer makeContainer)
{
    // Each load waits for the one before: if A runs when B and C are asked for, B awaits A's task
    // and C awaits B's.
    const Task<> before = lastLoad;
    const CompletionSource<> done;
    lastLoad = done.GetTask();
    co_await before;
    struct Finish
    {
        // Completes the task on every way out, exceptions included; otherwise one failed load
        // would hold up all later ones.
        CompletionSource<> source;
        ~Finish() { source.TrySetResult(); }
    } finish{done};
    // Never within the call: the caller may stand in a scene that this load removes.
    co_await NextFrame();

    auto scene = New<Scene>(name);
    // Checked before anything is unloaded, so a missing builder leaves the present scenes alone.
    if (!builder)
        throw std::logic_error("nothing can build scenes");
    if (mode == LoadSceneMode::Single) {
        while (!scenes.empty())
            Unload(scenes.back().Get());
    }
    scene->SetContainer(makeContainer ? makeContainer() : New<Container>(rootContainer.Get()));
    {
        // If the builder throws, the scene is not yet listed and no listener is told of it; a
        // single load has by then unloaded the others.
        const Container::Use use(scene->GetContainer());
        builder(*scene);
    }
    scenes.push_back(scene);
    scene->isLoaded = true;
    const auto roots = scene->roots;
    for (const auto& root : roots)
        root->UpdateActivity();
    sceneLoaded(scene.Get(), mode);
    co_return scene.Get();
}

Task<> SceneManager::UnloadAsync(Scene* scene)
{
    // The scene may end during the wait; the reference then tests as empty and nothing is
    // unloaded.
    const Ref<Scene> target = scene;
    co_await NextFrame();
    if (target)
        Unload(target);
}

void SceneManager::Unload(Scene* scene)
{
    // Erasing the list's entry gives up its ownership; this one keeps the scene alive until the
    // listeners return.
    const Own<Scene> keep(scene);
    std::erase_if(scenes, [scene](const auto& own) { return own.Get() == scene; });
    scene->Destroy();
    sceneUnloaded(scene);
}

Scene* SceneManager::Find(std::string_view name) const
{
    for (auto i = scenes.rbegin(); i != scenes.rend(); ++i) {
        if ((*i)->Name() == name)
            return i->Get();
    }
    return nullptr;
}

void SceneManager::Clear()
{
    while (!scenes.empty())
        Unload(scenes.back().Get());
}

void SceneManager::NotifyAppPause(bool paused)
{
    // Whoever hears of it may end others.
    const auto found = FindAll<Component>();
    const std::vector<Ref<Component>> all(found.begin(), found.end());
    for (const auto& component : all) {
        if (component)
            Guard(*component, [&] { component->OnAppPause(paused); });
    }
}

} // namespace engine
