#pragma once

#include "engine/core/Container.h"
#include "engine/core/Delegate.h"
#include "engine/core/Loop.h"
#include "engine/scene/Node.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {

enum class LoadSceneMode
{
    Single,
    Additive
};

/// A tree of nodes that is loaded and unloaded as a whole.
class Scene final : public Object
{
public:
    explicit Scene(std::string name) : name(std::move(name)) {}

    const std::string& Name() const { return name; }
    const std::vector<Own<Node>>& Roots() const { return roots; }
    Node* AddRoot(Own<Node> node);
    Node* AddRoot(std::string nodeName) { return AddRoot(New<Node>(std::move(nodeName))); }
    Node* Find(std::string_view nodeName) const;

    /// In whose scope the scene's objects are made. A scene may bring its own.
    Container* GetContainer() const { return container.Get(); }
    void SetContainer(Own<Container> value) { container = std::move(value); }

    template <class T>
    T* FindComponent(bool includeInactive = false) const
    {
        for (const auto& root : roots) {
            if (T* found = root->GetInChildren<T>(includeInactive))
                return found;
        }
        return nullptr;
    }

protected:
    void OnDestroy() override;

private:
    friend class Component;
    friend class Node;
    friend class SceneManager;

    std::string name;
    Own<Container> container;
    std::vector<Own<Node>> roots;
    bool isLoaded = false;
};

/// The loaded scenes, and the frame calls of their components.
class SceneManager final : public Object
{
public:
    SceneManager();
    ~SceneManager() override;
    static SceneManager& Get();

    /// Fills a scene from its file; set by the loader of scene files. Throws when there is none.
    using Builder = std::function<void(Scene&)>;
    void SetBuilder(Builder value) { builder = std::move(value); }

    /// Loads a scene by name. A single load first unloads all others, telling each listener, and only then
    /// builds the new one. Loads run strictly one after another. A failed load leaves no half scene behind.
    /// The scene's objects are made in the scope that `makeContainer` gives, or else in a child of the
    /// root's.
    using MakeContainer = std::function<Own<Container>()>;
    Task<Scene*> LoadAsync(std::string name, LoadSceneMode mode = LoadSceneMode::Additive,
                           MakeContainer makeContainer = {});
    Task<> UnloadAsync(Scene* scene);
    /// Ends when every load that was asked for so far has ended.
    Task<> PendingLoads() const { return lastLoad; }
    /// The newest scene of that name.
    Scene* Find(std::string_view name) const;
    const std::vector<Own<Scene>>& Scenes() const { return scenes; }
    /// The one loaded singly, or the oldest.
    Scene* Active() const { return scenes.empty() ? nullptr : scenes.front().Get(); }

    /// Where objects live that survive single loads.
    Scene& Persistent() { return *persistent; }

    Event<Scene*, LoadSceneMode> sceneLoaded;
    Event<Scene*> sceneUnloaded;

    /// The parent of the next scenes' containers.
    void SetRootContainer(Container* container) { rootContainer = container; }
    Container* RootContainer() const { return rootContainer; }

    /// Unloads everything at once, for the end of the app.
    void Clear();

    /// Tells all components that the app went to the background, or came back.
    void NotifyAppPause(bool paused);

    /// Calls `visit` for each root of all scenes, the persistent one last.
    template <class F>
    void VisitRoots(F&& visit) const
    {
        for (const auto& scene : scenes) {
            for (std::size_t i = 0; i < scene->roots.size(); ++i)
                visit(*scene->roots[i]);
        }
        for (std::size_t i = 0; i < persistent->roots.size(); ++i)
            visit(*persistent->roots[i]);
    }
    template <class T>
    std::vector<T*> FindAll(bool includeInactive = false) const
    {
        std::vector<T*> all;
        VisitRoots([&](Node& root) {
            const auto more = root.AllInChildren<T>(includeInactive);
            all.insert(all.end(), more.begin(), more.end());
        });
        return all;
    }

private:
    friend class Component;
    friend class Node;

    template <class I>
    struct Calls
    {
        std::vector<std::pair<Component*, I*>> list;
        void Add(Component* component);
        void Remove(Component* component);
        void Run(void (I::*call)());
    };

    void AddRunning(Component* component);
    void RemoveRunning(Component* component);
    void StartNew();
    void Unload(Scene* scene);

    Builder builder;
    std::vector<Own<Scene>> scenes;
    Own<Scene> persistent;
    Ref<Container> rootContainer;
    Task<> lastLoad;
    std::vector<Component*> toStart;
    Calls<IUpdate> updates;
    Calls<ILateUpdate> lateUpdates;
    Calls<IFixedUpdate> fixedUpdates;
    std::vector<int> handlers;
};

} // namespace engine
