#pragma once

#include "engine/app/App.h"
#include "engine/core/Log.h"
#include "engine/device/recorder/PhoneRecorder.h"
#include "engine/math/Math.h"
#include "tests/harness/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <functional>
#include <mutex>
#include <optional>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

/// What a player sees and touches: an object by name, or a text on the screen.
///
/// A name may lead from the outside in, "HomeScene/Menu/OkButton"; steps in between may be left out. Of
/// several objects with one name, "Row[2]" is the third. Only active ones count.
struct Target
{
    Target(const char* name) : name(name) {}
    Target(std::string name) : name(std::move(name)) {}

    std::string name;
    bool isText = false;
};
inline Target WithText(std::string text)
{
    Target target(std::move(text));
    target.isText = true;
    return target;
}

/// A test that plays the app: without a window, on a stepped clock, with a recorder for a phone. Everything
/// goes through the real input. What doesn't come about within a time of the game ends the test, saying what
/// it was waiting for; so does a target that something else covers. A logged error fails the test unless it
/// expects it.
class AppTest : public testing::Test
{
protected:
    using Where = std::source_location;

    /// Without a data folder and a phone of its own, it gets an empty one and a recorder.
    explicit AppTest(engine::App::Settings settings = {});
    ~AppTest() override;
    void TearDown() override;

    /// Opens a scene instead of all others and waits until it is there.
    void Open(const std::string& scene, Where where = Where::current());

    void Tap(const Target& target, Where where = Where::current());
    /// As a nervous finger does: the second time, something else may lie there.
    void TapTwice(const Target& target, Where where = Where::current());
    void Hold(const Target& target, double seconds, Where where = Where::current());
    /// Drags from the middle of the target by so many units of the 1600 x 900 screen.
    void Drag(const Target& target, engine::Vec2 by, double seconds = 0.3, Where where = Where::current());
    void DragTo(const Target& target, const Target& to, double seconds = 0.3, Where where = Where::current());
    /// Where a touch would reach the target right now, if it would.
    std::optional<engine::Vec2> PlaceOf(const Target& target) const;
    /// Taps whatever lies there.
    void Touch(engine::Vec2 place);
    /// Turns the wheel over the target.
    void Scroll(const Target& target, float lines, Where where = Where::current());
    /// Types into the field that was tapped last.
    void Type(std::string_view text, Where where = Where::current());
    /// A key by its name: "Return", "Ctrl+A".
    void Press(std::string_view key);

    void Wait(double seconds) { app.Step(seconds); }
    void WaitUntil(std::string_view what, const std::function<bool()>& condition, double limit = 10,
                   Where where = Where::current());
    void WaitFor(const Target& target, double limit = 10, Where where = Where::current());
    void WaitUntilGone(const Target& target, double limit = 10, Where where = Where::current());

    bool IsVisible(const Target& target) const { return Find(target) != nullptr; }
    /// None if there is none, or it is not active.
    engine::Node* Find(const Target& target) const;
    /// The text of the first label in the target, without its tags.
    std::string TextOf(const Target& target, Where where = Where::current()) const;
    template <class T>
    T& Get(const Target& target, Where where = Where::current()) const
    {
        engine::Node* node = Find(target);
        T* component = node ? node->GetInChildren<T>() : nullptr;
        if (!component)
            Fail(where, "there is no such component in " + target.name);
        return *component;
    }

    /// Saves what is seen as build/screenshots/TEST/NAME.png.
    void Screenshot(const std::string& name);

    /// Lets one logged error that holds this text pass; it must have come by the end of the test.
    void ExpectError(std::string text) { expectedErrors.push_back(std::move(text)); }
    /// Lets any number of them pass.
    void AllowErrors(std::string text) { allowedErrors.push_back(std::move(text)); }
    /// Looks at what was logged so far; the end of the test does it too.
    void CheckErrors();

private:
    /// Ends the test.
    [[noreturn]] static void Fail(const Where& where, const std::string& message);
    engine::Vec2 Reach(const Target& target, const Where& where);
    void Drag(engine::Vec2 from, engine::Vec2 to, double seconds);

    TemporaryFolder data;
    std::mutex lock;
    std::vector<std::string> errors;
    std::vector<std::string> expectedErrors;
    std::vector<std::string> allowedErrors;
    int listener;

protected:
    engine::Ref<engine::PhoneRecorder> phone;
    engine::App app;
};

} // namespace k7n
