/*
 * Fixture for tests that need models on a screen. The constructor sets up a canvas and the
 * manager, Make then generates a model from the sample cast, and Value reads one of its parameters
 * by name.
 */
#pragma once

#include "client/models/PuppetController.h"
#include "engine/models/Puppet.h"
#include "tests/harness/AppTest.h"
#include "tools/cast/Puppets.h"

#include <string>

namespace k7n {

/// An empty screen on which models of the sample cast can stand.
class ModelTest : public AppTest
{
protected:
    ModelTest()
    {
        screen = app.Scenes().Persistent().AddRoot("Screen");
        screen->AddComponent<engine::Canvas>();
        // GetOrMake has to come first, so that Instance below has a manager to return.
        PuppetManager::GetOrMake().Initialize(false);
        manager = PuppetManager::Instance();
    }

    PuppetController* Make(const std::string& name = "akane_1", engine::Vec2 place = {},
                           PuppetScene scene = PuppetScene::Home, bool isSideways = false,
                           bool unloads = false)
    {
        Own<engine::PuppetAsset> asset;
        // An unknown name yields no bytes and leaves the asset null; the manager then shows a
        // picture instead, which some tests want.
        if (const engine::Bytes file = cast::MakePuppet(name); !file.empty()) {
            asset = engine::PuppetAsset::Read(file);
            asset->name = name;
        }
        return manager->GeneratePuppet(asset, name, screen, place, scene, isSideways, unloads);
    }
    static float Value(PuppetController* controller, std::string_view parameter)
    {
        engine::Puppet* puppet = controller->GetPuppet();
        return puppet->Value(puppet->Asset()->FindParameter(parameter));
    }

    // Derived fixtures may use the screen in their constructors, because this one has run by then.
    engine::Ref<engine::Node> screen;
    engine::Ref<PuppetManager> manager;
};

} // namespace k7n
