#pragma once

#include "client/frame/SmallUtils.h"
#include "client/ui/MainButton.h"
#include "client/ui/TouchBlock.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "tests/harness/AppTest.h"
#include "tests/harness/NoServices.h"

#include <string>
#include <vector>

namespace k7n {

/// Writes down which common sounds are played.
class SoundRecorder : public SilentAudio
{
public:
    void PlaySE(CommonSE se) override { played.push_back(se); }
    std::vector<CommonSE> played;
};

class PopUpSignal : public IPopUpUtil
{
public:
    Task<> GetCreateNewPopUpTask() override { return source.GetTask(); }
    void OnCompleteCreateNewPopUp() override { std::exchange(source, {}).TrySetResult(); }

private:
    engine::CompletionSource<> source;
};

/// Plays with parts of the interface on an empty screen, or in their gallery.
struct GameUiTest : AppTest
{
    Own<Container> services = engine::New<Container>();
    SoundRecorder* sounds = nullptr;

    GameUiTest()
    {
        services->Register<SoundRecorder, SoundRecorder, IFrameAudio>(engine::Lifetime::Single);
        services->Register<PopUpSignal, IPopUpUtil>(engine::Lifetime::Single);
        app.Scenes().SetRootContainer(services.Get());
        sounds = &services->Resolve<SoundRecorder>();
    }
    ~GameUiTest() override { app.Scenes().Clear(); }

    /// An empty screen whose canvas takes what the test makes.
    engine::Node* OpenEmpty()
    {
        app.Scenes().SetBuilder(
            [](engine::Scene& scene) { scene.AddRoot("Screen")->AddComponent<engine::Canvas>(); });
        Open("Empty");
        return app.Scenes().Find("Empty")->Roots().front().Get();
    }
    /// One of the templates, in the middle of the screen.
    template <class T>
    T* Make(engine::Node* parent, std::string_view templateName,
            const std::map<std::string, std::string>& parameters = {})
    {
        return engine::Instantiate(templateName, parent, parameters)->template GetInChildren<T>(true);
    }

    // A finger that stays where it is put, unlike in a tap.
    void Press(engine::Vec2 at)
    {
        finger = at;
        engine::Input::Get().PointerDown(0, at);
        app.StepFrames(1);
    }
    void MoveTo(engine::Vec2 at)
    {
        finger = at;
        engine::Input::Get().PointerMove(0, at);
        app.StepFrames(1);
    }
    void Release()
    {
        engine::Input::Get().PointerUp(0, finger);
        app.StepFrames(1);
    }
    static engine::Vec2 CenterOf(const engine::Component* component)
    {
        return LocalToScreen(component->GetNode(), component->GetNode().LocalRect().Center());
    }
    engine::Vec2 finger;
};

} // namespace k7n
