/*
 * Plays the app as a finger would: finds a node by path or text, waits until a touch could reach
 * it, then presses, moves and lets go through the input while the clock is stepped. The free
 * functions find nodes and tell what is in a touch's way; the methods ask them anew frame by frame
 * and, when time runs out, end the test with the last answer. Logged errors gather meanwhile in a
 * list shared with the log listener, under a lock, and are settled at the end of the test or by
 * CheckErrors.
 */
#include "tests/harness/AppTest.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/text/Utf.h"
#include "engine/ui/Pointer.h"

#include <algorithm>
#include <cstdlib>

namespace k7n {

using namespace engine;

namespace {

// In seconds of the game: about 300 frames of 1/60.
constexpr double TapLimit = 5;

/// Calls `visit` for the roots that are in front first: those of the newest scene.
template <class F>
void VisitScenes(SceneManager& scenes, F visit)
{
    const auto& loaded = scenes.Scenes();
    for (auto i = loaded.rbegin(); i != loaded.rend(); ++i)
        visit(**i);
    // Comes last, so a node of a loaded scene wins over one with the same name here.
    visit(scenes.Persistent());
}

/// All active nodes below these (and these themselves, if told) that have the name, in the tree's order.
std::vector<Node*> Named(const std::vector<Node*>& above, std::string_view name, bool withThemselves)
{
    std::vector<Node*> found;
    for (Node* top : above) {
        top->Visit(false, [&](Node& node) {
            const bool counts = (withThemselves || &node != top) && node.Name() == name;
            // Nodes of `above` may lie inside one another, and what is below the inner one is then
            // met twice. Counting it twice would shift the index in "Row[2]".
            if (counts && std::ranges::find(found, &node) == found.end())
                found.push_back(&node);
            return true;
        });
    }
    return found;
}

Node* FindByName(SceneManager& scenes, std::string_view path)
{
    std::vector<Node*> level;
    const std::string_view first = path.substr(0, path.find('/'));
    // A scene counts as such only with something after it: "HomeScene/Menu" is limited to that
    // scene, while "HomeScene" alone is looked for as a node.
    const bool startsWithScene = scenes.Find(first) && first.size() < path.size();
    if (startsWithScene)
        path.remove_prefix(first.size() + 1);
    VisitScenes(scenes, [&](const Scene& scene) {
        if (startsWithScene && scene.Name() != first)
            return;
        for (const auto& root : scene.Roots())
            level.push_back(root.Get());
    });
    // Each step replaces `level` by the matches below it. The roots may match in the first step;
    // later a node can't match itself, so "Menu/Menu" needs one inside the other.
    for (bool isFirst = true; !path.empty(); isFirst = false) {
        std::string_view step = path.substr(0, path.find('/'));
        // The last step has no slash behind it; without the limit, one character too many would be
        // removed.
        path.remove_prefix(std::min(path.size(), step.size() + 1));
        const auto bracket = step.find('[');
        // For "Row[2]" this is "2]"; std::stoi stops at the bracket. Without a bracket it is empty
        // and all matches stay.
        const std::string number(bracket == std::string_view::npos ? "" : step.substr(bracket + 1));
        level = Named(level, step.substr(0, bracket), isFirst);
        if (!number.empty()) {
            const auto index = static_cast<std::size_t>(std::stoi(number));
            // The index counts through all matches together, not anew below each parent. One past
            // the end leaves nothing, so the search gives null.
            level = index < level.size() ? std::vector{level[index]} : std::vector<Node*>{};
        }
    }
    return level.empty() ? nullptr : level.front();
}

std::string Shown(const Label& label)
{
    // Put together from the label's characters rather than its source text, so tags are not part
    // of what is compared.
    std::string text;
    for (const Label::Character& character : label.Characters())
        AppendUtf8(text, character.code);
    return text;
}

Node* FindByText(SceneManager& scenes, std::string_view text)
{
    Node* whole = nullptr;
    Node* part = nullptr;
    VisitScenes(scenes, [&](const Scene& scene) {
        for (const auto& root : scene.Roots()) {
            for (const Label* label : root->AllInChildren<Label>()) {
                // A label that is switched off counts as empty, so its text can't be found.
                const std::string shown = label->IsActiveAndEnabled() ? Shown(*label) : "";
                if (!whole && shown == text)
                    whole = &label->GetNode();
                // Remembers just the first partial match and goes on: a label that reads exactly
                // "OK" wins even if "OK, go on" was met before it.
                if (!part && shown.find(text) != std::string::npos)
                    part = &label->GetNode();
            }
        }
    });
    return whole ? whole : part;
}

/// The node itself or the nearest one above it that does something with touches.
const Node* TouchedBy(const Node* node)
{
    // Gives null if nothing up to the root answers to touches.
    while (node && !node->Get<IPointerClick>() && !node->Get<IPointerDown>() && !node->Get<IDrag>())
        node = node->Parent();
    return node;
}

/// Windows and screens take touches only once they have opened.
bool TakesTouches(const Node& node)
{
    // One closed group anywhere above is enough to shut out the node, even if its own group is
    // open.
    for (const Node* at = &node; at; at = at->Parent()) {
        const auto* group = at->Get<CanvasGroup>();
        if (group && !group->IsInteractable())
            return false;
    }
    return true;
}

/// What a touch at the node's middle would meet instead of it; empty if it reaches the node.
std::string Obstacle(const Node& node, Vec2 point)
{
    const Vec2 screen = Renderer::Get().ScreenSize();
    if (!Rect{0, 0, screen.x, screen.y}.Contains(point))
        return "it lies outside the screen";
    const Node* hit = Input::Get().NodeAt(point);
    if (!hit || !TakesTouches(node))
        return "it takes no touches";
    const Node* wanted = TouchedBy(&node);
    // The hit node may be the target itself or something inside it, such as the text on a button.
    for (const Node* at = hit; at; at = at->Parent()) {
        if (at == &node)
            return {};
    }
    // The target may also be the text while the touch meets the picture behind it; that is fine if
    // both lead to the same button. `wanted` must not be null, or two nodes that ignore touches
    // would count as the same.
    return wanted && wanted == TouchedBy(hit) ? std::string() : "it is covered by " + hit->Name();
}

std::string Quoted(const Target& target)
{
    return target.isText ? "the text \"" + target.name + "\"" : target.name;
}

/// K7N_SIZE=1024x768 shows any test on another screen.
App::Settings ForTests(App::Settings settings, const std::filesystem::path& data, Ref<PhoneRecorder>& phone)
{
    // A value that doesn't begin with a number leaves the size as the test set it.
    if (const char* size = std::getenv("K7N_SIZE"))
        std::sscanf(size, "%dx%d", &settings.width, &settings.height);
    if (settings.data.empty())
        settings.data = data;
    settings.isHeadless = true;
    settings.isStepped = true;
    if (settings.drawing != App::Drawing::Never)
        settings.drawing = App::Drawing::OnDemand;
    // A test with a phone of its own keeps it, and `phone` then stays empty. Otherwise the lambda
    // fills the fixture's `phone`, which it holds by reference; that member is declared before
    // `app` and so outlives it.
    if (!settings.makePhone) {
        settings.makePhone = [&phone] {
            auto made = New<PhoneRecorder>();
            phone = made;
            return Own<Phone>(made);
        };
    }
    return settings;
}

/// The running test's own folder.
std::filesystem::path Pictures()
{
    // Null outside of a running test, so whoever calls this there has to ask first, as the
    // constructor does.
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    return std::filesystem::path(K7N_SCREENSHOTS) /
           (std::string(test->test_suite_name()) + "." + test->name());
}

} // namespace

AppTest::AppTest(App::Settings settings)
    : listener(AddLogListener([this](LogLevel level, std::string_view message) {
          // Messages may come from other threads. The listener is in place before `app` is built,
          // because the members are declared in that order, so errors of the start are caught too.
          const std::lock_guard guard(lock);
          if (level == LogLevel::Error)
              errors.emplace_back(message);
      })),
      app(ForTests(std::move(settings), data, phone))
{
    // An earlier run may have got further, or have failed elsewhere. Benchmarks play outside of any test.
    if (testing::UnitTest::GetInstance()->current_test_info())
        std::filesystem::remove_all(Pictures());
}

AppTest::~AppTest()
{
    // Runs before the members are destroyed: what the app logs while it goes down no longer
    // reaches the list.
    RemoveLogListener(listener);
}

void AppTest::TearDown()
{
    // Looks before the errors are checked, so a test that fails only by a logged error leaves no
    // picture.
    if (HasFailure())
        Screenshot("failure");
    CheckErrors();
}

void AppTest::CheckErrors()
{
    // Held to the end, and the listener takes the same lock: logging from this thread in here
    // would block for good.
    const std::lock_guard guard(lock);
    // Expected errors go first, as an allowed text could otherwise remove them. Each takes away
    // one error, so the same text expected twice needs two. The list is emptied, so a later check
    // doesn't ask for them again.
    for (const std::string& expected : std::exchange(expectedErrors, {})) {
        const auto found = std::ranges::find_if(
            errors, [&](const std::string& error) { return error.find(expected) != std::string::npos; });
        if (found == errors.end())
            ADD_FAILURE() << "no such error was logged: " << expected;
        else
            errors.erase(found);
    }
    // Unlike the expected ones, these texts stay in force for the rest of the test.
    std::erase_if(errors, [this](const std::string& error) {
        return std::ranges::any_of(allowedErrors,
                                   [&](const std::string& text) { return error.find(text) != error.npos; });
    });
    for (const std::string& error : std::exchange(errors, {}))
        ADD_FAILURE() << "an error was logged: " << error;
    for (const std::string& field : TakeMissingFields())
        ADD_FAILURE() << "a file doesn't give " << field;
}

void AppTest::Fail(const Where& where, const std::string& message)
{
    // Reports the line of the test that called, not this one. The exception then leaves all the
    // helpers in between; GoogleTest knows it as already reported and doesn't count it twice.
    ADD_FAILURE_AT(where.file_name(), static_cast<int>(where.line())) << message;
    throw testing::AssertionException(
        testing::TestPartResult(testing::TestPartResult::kFatalFailure, where.file_name(),
                                static_cast<int>(where.line()), message.c_str()));
}

void AppTest::Open(const std::string& scene, Where where)
{
    const auto opened = app.Scenes().LoadAsync(scene, LoadSceneMode::Single);
    WaitUntil(
        "the scene " + scene, [&] { return opened.IsDone(); }, 10, where);
    opened.Result();
    app.StepFrames(1);
}

Node* AppTest::Find(const Target& target) const
{
    SceneManager& scenes = SceneManager::Get();
    return target.isText ? FindByText(scenes, target.name) : FindByName(scenes, target.name);
}

/// Waits until the target can be touched and gives the point where.
Vec2 AppTest::Reach(const Target& target, const Where& where)
{
    std::string obstacle;
    // The target is looked up anew in each frame, as it may be replaced or move while a screen
    // opens. One that is ready at once costs no frame.
    for (double waited = 0; waited <= TapLimit; waited += 1.0 / 60) {
        if (const Node* node = Find(target)) {
            const Vec2 point = LocalToScreen(*node, node->LocalRect().Center());
            obstacle = Obstacle(*node, point);
            if (obstacle.empty())
                return point;
        } else {
            obstacle = "it is not there";
        }
        app.StepFrames(1);
    }
    // Names the last obstacle, the one that still stood when the time ran out. Fail never returns,
    // so no value is needed after it.
    Fail(where, Quoted(target) + " can't be touched: " + obstacle);
}

std::optional<Vec2> AppTest::PlaceOf(const Target& target) const
{
    const Node* node = Find(target);
    if (!node)
        return {};
    const Vec2 point = LocalToScreen(*node, node->LocalRect().Center());
    // The same test as in Reach, but once and without stepping the clock.
    return Obstacle(*node, point).empty() ? std::optional(point) : std::nullopt;
}

void AppTest::Touch(Vec2 place)
{
    Input& input = Input::Get();
    input.PointerDown(0, place);
    app.StepFrames(3);
    input.PointerUp(0, place);
    app.StepFrames(2);
}

void AppTest::Tap(const Target& target, Where where)
{
    // 0.05 seconds are three frames, as long as Touch keeps the finger down.
    Hold(target, 0.05, where);
}

void AppTest::TapTwice(const Target& target, Where where)
{
    // Looked up once: the second touch goes to the same point even if the first one has opened
    // something over it.
    const Vec2 place = Reach(target, where);
    Touch(place);
    Touch(place);
}

void AppTest::Hold(const Target& target, double seconds, Where where)
{
    const Vec2 point = Reach(target, where);
    Input::Get().PointerDown(0, point);
    app.Step(seconds);
    Input::Get().PointerUp(0, point);
    app.StepFrames(2);
}

void AppTest::Drag(Vec2 from, Vec2 to, double seconds)
{
    Input& input = Input::Get();
    input.PointerDown(0, from);
    app.StepFrames(1);
    // Sixty moves a second: 0.5 seconds make 30. At least one is made, so the division holds and
    // the finger gets to `to` even in no time.
    const int steps = std::max(1, static_cast<int>(seconds * 60));
    for (int i = 1; i <= steps; ++i) {
        input.PointerMove(0, Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
        app.StepFrames(1);
    }
    input.PointerUp(0, to);
    app.StepFrames(2);
}

void AppTest::Drag(const Target& target, Vec2 by, double seconds, Where where)
{
    const Vec2 from = Reach(target, where);
    const Vec2 screen = Renderer::Get().ScreenSize();
    // Brings units of the 1600 x 900 layout to the real screen by the tighter side. At 1024 x 768
    // that is min(0.64, 0.85), so 100 units become 64 pixels.
    Drag(from, from + by * std::min(screen.x / 1600, screen.y / 900), seconds);
}

void AppTest::DragTo(const Target& target, const Target& to, double seconds, Where where)
{
    const Vec2 end = Reach(to, where);
    // The start is sought last, right before the finger goes down, because waiting for either
    // target lets frames pass.
    Drag(Reach(target, where), end, seconds);
}

void AppTest::Scroll(const Target& target, float lines, Where where)
{
    Input::Get().PointerScroll(Reach(target, where), {0, lines});
    app.StepFrames(2);
}

void AppTest::Type(std::string_view text, Where where)
{
    // Doesn't wait: a field has to have the focus already.
    if (!Input::Get().TextTarget())
        Fail(where, "nothing takes the text \"" + std::string(text) + "\": tap a field first");
    Input::Get().TextInput(text);
    app.StepFrames(1);
}

void AppTest::Press(std::string_view key)
{
    Input::Get().KeyDown(key);
    app.StepFrames(1);
}

void AppTest::WaitUntil(std::string_view what, const std::function<bool()>& condition, double limit,
                        Where where)
{
    // The condition is asked before the time, so one that comes true in the last frame still
    // counts. The limit is game time, whatever the computer needs for it.
    for (double waited = 0; !condition(); waited += 1.0 / 60) {
        if (waited > limit)
            Fail(where, "waited in vain for " + std::string(what));
        app.StepFrames(1);
    }
}

void AppTest::WaitFor(const Target& target, double limit, Where where)
{
    // Being found is enough here; the target may still be covered or closed to touches, which Tap
    // waits for by itself.
    WaitUntil(
        Quoted(target), [&] { return IsVisible(target); }, limit, where);
}

void AppTest::WaitUntilGone(const Target& target, double limit, Where where)
{
    // A node that was merely switched off counts as gone too.
    WaitUntil(
        "the end of " + Quoted(target), [&] { return !IsVisible(target); }, limit, where);
}

std::string AppTest::TextOf(const Target& target, Where where) const
{
    return Shown(Get<Label>(target, where));
}

void AppTest::Screenshot(const std::string& name)
{
    const auto file = Pictures() / (name + ".png");
    app.SaveScreenshot(file);
    std::printf("screenshot: %s\n", file.c_str());
}

} // namespace k7n
