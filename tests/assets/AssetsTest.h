#pragma once

#include "client/assets/Assets.h"
#include "client/assets/BaseSystem.h"
#include "client/assets/FileAssetListManager.h"
#include "client/assets/ResourceInitializer.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/Settings.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/media/AudioManager.h"
#include "engine/draw/Texture.h"
#include "tests/assets/FileServer.h"
#include "tests/harness/AppTest.h"
#include "tests/harness/FakeErrors.h"

namespace k7n {

inline engine::Bytes BytesOf(std::string_view text)
{
    return {text.begin(), text.end()};
}
inline std::string Content(const FileBytes& bytes)
{
    return bytes ? std::string(bytes->begin(), bytes->end()) : "(none)";
}

/// A bundle as the asset server sends it, with one picture of a colour.
inline engine::Bytes PictureBundle(const std::string& name, std::uint8_t red = 255, int side = 8)
{
    engine::Bitmap bitmap{side, side, {}};
    for (int i = 0; i < side * side; ++i)
        bitmap.pixels.insert(bitmap.pixels.end(), {red, 0, 0, 255});
    const auto png = bitmap.EncodePng();
    return engine::EncodeLzma(engine::WriteBundle(std::vector{engine::BundleFile{name + ".png", png}}));
}

/// Outlives the app, whose connections it would wait for.
struct WithFileServer
{
    FileServer server;
};

/// An app with an empty cache beside an asset server.
class AssetsTest : protected WithFileServer, public AppTest
{
protected:
    AssetsTest() : AppTest({.drawing = engine::App::Drawing::Never})
    {
        Settings::Get().production.files = server.Url();
        Util::UseProductionUrls();
        app.Scenes().SetRootContainer(container.Get());
        container->RegisterInstance<FakeErrors, IErrorManager, IErrorPopUps>(errors.Get());
        container->Register<AudioManager, AudioManager>(engine::Lifetime::Single);
        RegisterAssets(*container);
        BaseSystem::Init();
    }
    ~AssetsTest() override { server.Release(); }

    /// Runs frames until the task has ended, and gives its result.
    template <class T>
    T Await(Task<T> task)
    {
        WaitUntil("the task", [&] { return task.IsDone(); });
        return task.Result();
    }
    template <class T>
    Own<T> Load(const std::string& name)
    {
        return Await(ResourceManager::LoadAsync<T>(name));
    }
    static std::filesystem::path Cached(const std::string& name) { return Util::CachePath() / name; }

    Own<FakeErrors> errors = engine::New<FakeErrors>();
    Own<Container> container = engine::New<Container>();
};

} // namespace k7n
