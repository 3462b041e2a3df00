/*
 * Keeps the names of requested scenes in order, repeats included, for a test to compare. The using
 * declarations keep the base's other overloads visible beside the overrides.
 */
#pragma once

#include "client/frame/SceneLoader.h"

#include <functional>
#include <string>
#include <vector>

namespace k7n {

/// Notes which screens were to be opened, and opens none.
class SceneRecorder : public ISceneLoader
{
public:
    std::vector<std::string> opened;
    using ISceneLoader::FindContainer;
    using ISceneLoader::LoadSceneAsync;
    void Initialize(Action, Action, Curtain, Curtain) override {}
    Task<> LoadSceneAsync(std::string scene, LoadSceneMode, Own<SceneDataPack>, bool, std::string) override
    {
        // Noted during the call itself, whether or not the task is awaited.
        opened.push_back(std::move(scene));
        return {};
    }
    Task<> LoadMultiSceneAsync(std::vector<std::function<Task<>()>>) override { return {}; }
    Container* FindContainer(const std::function<bool(MVPLifetimeScopeBase*)>&) override { return nullptr; }
    IPresenter* FrontScreen() override { return nullptr; }
};

} // namespace k7n
