#pragma once

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/net/Api.h"
#include "client/net/RestartUtil.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/io/Store.h"
#include "schema/ITable.h"
#include "tests/harness/MasterRows.h"
#include "tests/harness/NoServices.h"
#include "tests/harness/SceneRecorder.h"
#include "tests/harness/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace k7n {

/// Texts read "text 100094: <val1> <val2> <val>", so that a test sees what came in their places.
class StubTexts final : public ITextUtil
{
public:
    const std::map<int, TextFontData>& TextFontDataDict() const override { return fonts; }
    const TextFontData* GetFontMaterial(int) const override { return nullptr; }
    void SetLabelText(Label*, int) override {}
    void SetLabelText(Label*, int, Replacements) override {}
    std::string GetText(int textId) override
    {
        // Id 7 gives "text 7: <val1> <val2> <val> {0}"; a placeholder that nobody fills stays
        // visible in the result.
        return "text " + std::to_string(textId) + ": <val1> <val2> <val> {0}";
    }
    engine::Vec2 GetTotalTextSize(const Label*) override { return {}; }
    // Reports no alert word and never runs the delegate.
    bool CheckAlertWords(std::span<const std::string>, TextType, Delegate<void()>) override { return false; }
    Task<> SetLabelLongText(Label*, int, int) override { return {}; }
    Task<> SetLabelLongText(Label*, std::string, int) override { return {}; }

private:
    std::map<int, TextFontData> fonts;
};

/// Takes every call and lets the test answer it.
class StubServer final : public IApiManager
{
public:
    std::vector<std::string> names;
    Own<ApiCall> last;
    std::function<ApiResult(ApiCall&)> answer = [](ApiCall&) { return ApiResult{}; };

    Task<ApiResult> Send(Own<ApiCall> api, Options) override
    {
        // The call is recorded before it is answered, so `answer` can already look at `names` and
        // `last`.
        names.emplace_back(api->Name());
        last = api;
        co_return answer(*api);
    }
};

/// What the player saw, in order.
inline std::string seen;

class StubSceneLoader final : public SceneRecorder
{
public:
    Task<> LoadSceneAsync(std::string scene, LoadSceneMode, Own<SceneDataPack>, bool, std::string) override
    {
        // Appends to one string for the whole program: loading A and then B adds "A B ". Earlier
        // text stays until a test clears it.
        seen += scene + " ";
        return {};
    }
    Container* FindContainer(const std::function<bool(MVPLifetimeScopeBase*)>& isWanted) override
    {
        // With no open screen the predicate isn't called and the result is null.
        return openScreen && isWanted(openScreen) ? &openScreen->GetContainer() : nullptr;
    }
    Ref<MVPLifetimeScopeBase> openScreen;
};

/// The player's data, and what they need of the other folders.
inline void RegisterUserWithStubs(engine::Container& root)
{
    using engine::Lifetime;
    root.Register<ITable>(Lifetime::Single);
    root.Register<StubTexts, ITextUtil>(Lifetime::Single);
    // Registered under its own type too, so that a test reaches the same object that other code
    // gets as IApiManager.
    root.Register<StubServer, StubServer, IApiManager>(Lifetime::Single);
    root.Register<NoMissions, IMissionUtil>(Lifetime::Single);
    root.Register<NoTutorials, ITutorialUtil>(Lifetime::Single);
    root.Register<StubSceneLoader, StubSceneLoader, ISceneLoader>(Lifetime::Single);
    RegisterUser(root);
    root.Register<RestartUtil, IRestartUtil>(Lifetime::Single);
    // The time is static, not part of the container, so it is set again for each fixture.
    TimeManager::SetServerTime("2025-01-10 12:00:00");
}

/// The player's data on a stepped clock, with master data that each test fills as far as it needs them.
class UserTest : public testing::Test
{
protected:
    UserTest()
    {
        store = engine::New<engine::Store>(folder / "settings");
        RegisterUserWithStubs(root);
    }
    ~UserTest() override
    {
        // Services go first, while the store and the loop still exist.
        root.Destroy();
        store = nullptr;
    }

    void Step(double seconds)
    {
        // Runs whole frames, rounding up: 0.02 seconds takes two, and zero or less takes none.
        for (double passed = 0; passed < seconds; passed += 1.0 / 60)
            loop.Frame();
    }

    ITable& Master() { return root.Resolve<ITable>(); }
    IUserData& User() { return root.Resolve<IUserData>(); }
    StubServer& Server() { return root.Resolve<StubServer>(); }

    // Declared first and so destroyed last, after the store that was opened inside it.
    TemporaryFolder folder;
    engine::Loop loop;
    engine::Container root;
    Own<engine::Store> store;
};

} // namespace k7n
