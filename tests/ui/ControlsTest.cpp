/*
 * Drives sliders, scrollbars and grouped toggles with simulated touches and checks their values,
 * handle places and listener calls. Controls that need wiring are added to a sleeping node, and a
 * visitor fills their fields by name before the node wakes. World y grows upward, which decides
 * where the zero of a vertical bar lies.
 */
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "tests/ui/UiFixture.h"

using namespace engine;

namespace {

struct ControlsTest : UiTest
{
    /// Makes a component whose fields are set before it wakes, as a file would.
    template <class T, class F>
    T* AddControl(Node* node, F&& prepare)
    {
        // The node sleeps while the component is added and prepared, so the control already finds
        // its handle when it wakes.
        node->SetActive(false);
        T* control = node->AddComponent<T>();
        prepare(*control);
        node->SetActive(true);
        return control;
    }
};

/// Gives one field its value by name.
class SetField : public FieldVisitor
{
public:
    std::string_view wanted;
    Node* node = nullptr;
    int number = 0;

    SetField(Component& component, std::string_view wanted, Node* node, int number = 0)
        : wanted(wanted), node(node), number(number)
    {
        // All the work happens in the constructor, so a temporary is enough. A name that matches
        // no int or node field changes nothing and raises no error, so a misspelt name shows only
        // in the checks that follow.
        component.VisitFields(*this);
    }
    void Field(std::string_view, bool&) override {}
    void Field(std::string_view name, int& value) override
    {
        if (name == wanted)
            value = number;
    }
    void Field(std::string_view, float&) override {}
    void Field(std::string_view, std::string&) override {}
    void Field(std::string_view, Vec2&) override {}
    void Field(std::string_view, Color&) override {}
    void Field(std::string_view, Own<Sprite>&) override {}
    void Field(std::string_view name, Ref<Node>& value, bool) override
    {
        if (name == wanted)
            value = node;
    }
    void Field(std::string_view, const ComponentField&) override {}
    void ListField(std::string_view, const List&) override {}
    void BeginGroup(std::string_view) override {}
    void EndGroup() override {}
};

} // namespace

TEST_F(ControlsTest, ASliderFollowsTheFingerWithinItsBounds)
{
    Node* node = AddBox(canvas, "Slider", {100, 100, 400, 40});
    Node* handle = AddBox(node, "Handle", {0, 0, 40, 40});
    handle->SetPivot({0.5F, 0});
    auto* slider = AddControl<Slider>(node, [&](Slider& s) { SetField(s, "handle", handle); });
    std::vector<float> values;
    slider->onValueChanged.Add(engine::Lasting([&](float value) { values.push_back(value); }));
    slider->SetRange(1, 5);
    EXPECT_EQ(slider->Value(), 1);

    // The slider runs from 100 to 500, so 300 is half way: 1 + 0.5 * 4 = 3.
    Tap({300, 120});
    EXPECT_FLOAT_EQ(slider->Value(), 3);
    EXPECT_FLOAT_EQ(handle->WorldPosition().x, 300);
    // Grabbed beside its middle, the handle keeps its distance from the finger.
    Drag({310, 120}, {410, 120});
    // The grab was 10 beside the middle at 300, so a finger at 410 puts the handle at 400: 1 + 300
    // / 400 * 4 = 4.
    EXPECT_FLOAT_EQ(slider->Value(), 4);
    Drag({400, 120}, {900, 120});
    EXPECT_EQ(slider->Value(), 5);
    const auto count = values.size();
    // The value already stands at 5 and 99 is clamped to 5, so nothing changes and no listener is
    // called.
    slider->SetValue(99);
    slider->SetValueWithoutNotify(2);
    EXPECT_EQ(values.size(), count) << "only changes by the player or by SetValue count";
    slider->SetWholeNumbers(true);
    slider->SetValue(3.6F);
    EXPECT_EQ(slider->Value(), 4);
    slider->SetInteractable(false);
    Tap({100, 120});
    EXPECT_EQ(slider->Value(), 4);
}

TEST_F(ControlsTest, AScrollbarMovesByItsHandle)
{
    Node* node = AddBox(canvas, "Bar", {100, 100, 20, 400});
    Node* handle = AddBox(node, "Handle", {0, 0, 20, 0});
    auto* bar = AddControl<Scrollbar>(node, [&](Scrollbar& s) {
        SetField(s, "handle", handle);
        // The enum is visited as an int, hence the cast; the node argument plays no part for this
        // field.
        SetField(s, "direction", nullptr, static_cast<int>(SlideDirection::TopToBottom));
    });
    bar->SetHandleSize(0.25F);
    EXPECT_EQ(handle->Size().y, 100);
    EXPECT_EQ(handle->WorldPosition().y, 400) << "0 is at the top";
    // A handle of 100 leaves 300 of the 400 to travel, so 150 downward is half.
    Drag({110, 480}, {110, 330});
    EXPECT_FLOAT_EQ(bar->Value(), 0.5F);
    // The handle now covers 250 to 350, so this press misses it and sends it to the lower end.
    Tap({110, 110});
    EXPECT_EQ(bar->Value(), 1);
}

TEST_F(ControlsTest, OfAGroupOneToggleIsOn)
{
    Node* tabs = AddNode(canvas, "Tabs", {0, 0, 300, 100});
    auto* group = tabs->AddComponent<ToggleGroup>();
    std::string calls;
    std::vector<Toggle*> toggles;
    for (int i = 0; i < 3; ++i) {
        Node* node = AddBox(tabs, std::to_string(i), {static_cast<float>(i) * 100, 0, 100, 100});
        toggles.push_back(node->AddComponent<Toggle>());
        toggles.back()->onValueChanged.Add(
            engine::Lasting([&calls, i](bool isOn) { calls += std::to_string(i) + (isOn ? "+" : "-"); }));
    }
    Tap({150, 50});
    EXPECT_EQ(std::exchange(calls, {}), "1+");
    Tap({250, 50});
    // The old toggle reports off before the new one reports on. Taking the log with exchange
    // empties it, so each check sees only its own tap.
    EXPECT_EQ(std::exchange(calls, {}), "1-2+");
    Tap({250, 50});
    EXPECT_EQ(std::exchange(calls, {}), "") << "one stays on";
    EXPECT_EQ(group->Selected(), toggles[2]);
    // The silent setter still moves the group's selection: toggle 2 goes off without a call as
    // well.
    toggles[0]->SetIsOnWithoutNotify(true);
    EXPECT_EQ(std::exchange(calls, {}), "");
    EXPECT_EQ(group->Selected(), toggles[0]);
    group->SetAllowSwitchOff(true);
    Tap({50, 50});
    EXPECT_EQ(std::exchange(calls, {}), "0-");
    EXPECT_EQ(group->Selected(), nullptr);
}
