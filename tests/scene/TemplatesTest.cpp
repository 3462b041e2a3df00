/*
 * Builds scenes from small XML files and checks the nodes, the component fields and the logged
 * errors that come of them. The fixture points the content folder at a temporary one, writes a
 * palette and a lamp template, and collects each error line. A test writes its templates first,
 * then calls Load, which writes the scene file, loads it and runs one frame. In the XML,
 * lower-case tags such as lamp use a template, while capitalised ones such as Lamp name a
 * component.
 */
#include "engine/scene/Templates.h"

#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/scene/Palette.h"
#include "tests/harness/TemporaryFolder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

enum class Mood
{
    Calm,
    Loud
};

// Has one field for each kind of text to be read: colour, number, enum name, string and vector. An
// attribute that cannot be read leaves the initial value in place.
class Lamp : public Component
{
    COMPONENT(Lamp, Component, color, power, mood, label, spot)

public:
    Color color;
    float power = 1;
    Mood mood = Mood::Calm;
    std::string label;
    Vec2 spot;
};
REGISTER_COMPONENT(Lamp)

struct Tab
{
    Ref<Lamp> lamp;
    int page = 0;
    FIELDS(lamp, page)
};

// Its references can be given by name or path in the XML. Those left out are looked up by the
// field's own name, so mainLamp finds a node called MainLamp.
class Room : public Component
{
    COMPONENT(Room, Component, mainLamp, door, sideLamps, tabs, steps, spare, lamp)

public:
    Ref<Lamp> mainLamp;
    Ref<Node> door;
    // Filled from the children of the node SideLamps; a child without a Lamp is passed over.
    std::vector<Ref<Lamp>> sideLamps;
    std::vector<Tab> tabs;
    std::vector<int> steps;
    // May stay empty without being reported, unlike a plain Ref.
    Optional<Lamp> spare;
    Ref<Lamp> lamp;
};
REGISTER_COMPONENT(Room)

struct TemplatesTest : testing::Test
{
    Loop loop;
    Own<SceneManager> scenes = New<SceneManager>();
    k7n::TemporaryFolder folder;
    std::vector<std::string> errors;
    int listener = 0;

    TemplatesTest()
    {
        Folders::Get().content = folder;
        // The cache and the list of missing fields outlive a fixture, so both are emptied before
        // each test. TakeMissingFields clears the list as it returns it.
        ClearTemplateCache();
        TakeMissingFields();
        Write("palette.xml", "<palette><color name='mint' value='#33FFCC'/></palette>");
        // The parameter's default of 2 differs from the 1 in Lamp itself, which shows whether a
        // lamp came through the template.
        Write("templates/ui/lamp.xml",
              "<template power='2'><node size='40 20'><Lamp power='$power'/></node></template>");
        scenes->SetBuilder(BuildScene);
        listener = AddLogListener([this](LogLevel level, std::string_view line) {
            if (level == LogLevel::Error)
                errors.emplace_back(line);
        });
    }
    // The listener holds this fixture's address and must not be called after it is gone.
    ~TemplatesTest() override { RemoveLogListener(listener); }

    void Write(const std::string& path, std::string_view text) { WriteFile(folder / path, text); }

    Scene& Load(std::string_view text)
    {
        Write("scenes/Test.xml", text);
        const auto task = scenes->LoadAsync("Test");
        loop.Frame();
        // Result throws if the load failed, so a scene that could not be read ends the test here.
        return *task.Result();
    }
    /// The node as it lies in a parent of 400 x 300.
    Rect PlaceOf(const std::string& attributes)
    {
        // Every call writes another text to the same scene file.
        ClearTemplateCache();
        // With its pivot at the bottom left, the parent's local coordinates start in that corner,
        // so places read as distances from it.
        Scene& scene = Load("<scene><node size='400 300' pivot='bottom-left'><node name='A' " + attributes +
                            "/></node></scene>");
        const Node& node = *scene.Find("A");
        const Rect local = node.LocalRect();
        // LocalRect is relative to the node's pivot. A centred 100 x 50 lies at (200, 150) with a
        // rectangle starting at (-50, -25), which gives the corner (150, 125).
        return {node.LocalPosition().x + local.x, node.LocalPosition().y + local.y, local.width,
                local.height};
    }
    using Lines = std::vector<std::string>;
};

} // namespace

TEST_F(TemplatesTest, PlacesAreToldFromEdgesOrPoints)
{
    // y grows upwards, so a distance from the top is subtracted: top 28 with height 50 gives 300 -
    // 28 - 50 = 222. Four inset numbers are left, top, right and bottom: 1 2 3 4 leaves a width of
    // 400 - 1 - 3 = 396 and starts at y = 4. Without a pivot of its own, a node placed by "at"
    // hangs by the same point: at the top with -20 its upper edge is at 280, but with pivot center
    // its middle is.
    const struct
    {
        const char* attributes;
        Rect place;
    } cases[] = {
        {"", {0, 0, 400, 300}},
        {"size='100 50'", {150, 125, 100, 50}},
        {"left='36' top='28' size='100 50'", {36, 222, 100, 50}},
        {"right='10' bottom='20' size='100 50'", {290, 20, 100, 50}},
        {"left='10' right='30' height='50'", {10, 125, 360, 50}},
        {"top='0' height='50'", {0, 250, 400, 50}},
        {"inset='10'", {10, 10, 380, 280}},
        {"inset='10 20'", {10, 20, 380, 260}},
        {"inset='1 2 3 4'", {1, 4, 396, 294}},
        {"at='top-left' pos='36 -28' size='100 50'", {36, 222, 100, 50}},
        {"at='top' pos='0 -20' size='100 50'", {150, 230, 100, 50}},
        {"at='top' pivot='center' pos='0 -20' size='100 50'", {150, 255, 100, 50}},
        {"at='stretch-top' height='50'", {0, 250, 400, 50}},
        {"at='stretch'", {0, 0, 400, 300}},
        {"anchors='0.5 0 1 1' left='10'", {210, 0, 190, 300}},
        {"pivot='left' pos='-100 0' size='100 50'", {100, 125, 100, 50}},
    };
    for (const auto& [attributes, place] : cases) {
        const Rect found = PlaceOf(attributes);
        EXPECT_TRUE(found == place) << attributes << ": " << found.x << ' ' << found.y << ' ' << found.width
                                    << ' ' << found.height;
    }
    EXPECT_EQ(errors, Lines{});
}

TEST_F(TemplatesTest, TemplatesTakeParametersFieldsComponentsAndChildren)
{
    Write("templates/panel.xml", R"(
<template title="none" icon="">
    <node size="300 200" left="5">
        <lamp name="Title" label="$title $$" power="3"/>
        <node name="Icon" if="$icon"/>
        <node name="NoIcon" if="!$icon"/>
        <node name="Body"><slot><node name="Empty"/></slot></node>
        <slot name="footer"/>
    </node>
</template>)");
    Scene& scene = Load(R"(
<scene>
    <node name="Screen" size="1600 900">
        <panel name="Full" title="Hello" right="8" active="false">
            <lamp name="A" color="mint 50%" mood="Loud" spot="3 4"/>
            <lamp name="B" slot="footer">  a long
                text </lamp>
        </panel>
        <panel icon="x"/>
        <lamp name="C"><Lamp power="7"/><Room lamp="C" door="C" mainLamp="C"/></lamp>
    </node>
</scene>)");
    EXPECT_EQ(errors, (Lines{"scenes/Test.xml:6: nothing here has a field \"text\""}));
    const Node& full = *scene.Find("Full");
    EXPECT_FALSE(full.IsActiveSelf());
    // The right edge is 8 inside the screen's 800 and the pivot is half of 300 further in. Had
    // left="5" stayed as well, the panel would be held at both sides.
    EXPECT_EQ(full.LocalPosition().x, 800 - 8 - 150) << "the use's place replaces the template's";
    EXPECT_EQ(full.Find("Title")->Get<Lamp>()->label, "Hello $");
    EXPECT_EQ(full.Find("Title")->Get<Lamp>()->power, 3);
    // The icon parameter is empty by default, which counts as false for "if" and true for "!".
    EXPECT_EQ(full.Find("Icon"), nullptr);
    ASSERT_NE(full.Find("NoIcon"), nullptr);
    ASSERT_NE(full.Find("B"), nullptr);
    // Children given by the use take the place of the slot's own content, which appears only in
    // the second panel.
    EXPECT_EQ(full.Find("Body/Empty"), nullptr);
    const Lamp& a = *full.Find("Body/A")->Get<Lamp>();
    // Power was not given for this lamp, so the template's default holds.
    EXPECT_EQ(a.power, 2);
    EXPECT_EQ(a.color, Color::FromRgb(0x33FFCC, 0.5F));
    EXPECT_EQ(a.mood, Mood::Loud);
    EXPECT_EQ(a.spot, (Vec2{3, 4}));
    // A use without a name is called after its tag, with a capital letter.
    const Node& plain = *scene.Find("Panel");
    EXPECT_NE(plain.Find("Icon"), nullptr);
    EXPECT_NE(plain.Find("Body/Empty"), nullptr);
    const Node& c = *scene.Find("C");
    ASSERT_EQ(c.Components().size(), 2U) << "a use speaks of the component that its template has";
    EXPECT_EQ(c.Get<Lamp>()->power, 7);
}

TEST_F(TemplatesTest, FieldsFindTheirObjectsByName)
{
    Write("templates/room.xml", R"(
<template><node><Room/><lamp name="MainLamp"/><lamp name="Spare"/><node name="Door"/></node></template>)");
    Scene& scene = Load(R"(
<scene>
    <node name="Other"><lamp name="MainLamp"/></node>
    <node name="House">
        <Room door="Wing/Door" steps="1, 2,3"><tabs lamp="Spot" page="4"/><tabs page="5"/></Room>
        <node name="Door"/>
        <node name="Wing"><node name="Door"/><lamp name="MainLamp"/><lamp name="Spot"/><Lamp/></node>
        <node name="SideLamps"><lamp/><node/><lamp/></node>
    </node>
    <room name="Inner"/>
</scene>)");
    EXPECT_EQ(errors, Lines{});
    const Node& house = *scene.Find("House");
    const Room& room = *house.Get<Room>();
    // Another MainLamp comes earlier in the scene but lies outside the house.
    EXPECT_EQ(&room.mainLamp->GetNode(), house.Find("Wing/MainLamp")) << "the nearest of that name";
    // The path picks the door in the wing although another hangs directly under the house.
    EXPECT_EQ(room.door.Get(), house.Find("Wing/Door"));
    EXPECT_EQ(room.sideLamps.size(), 2U);
    EXPECT_EQ(room.steps, (std::vector<int>{1, 2, 3}));
    ASSERT_EQ(room.tabs.size(), 2U);
    EXPECT_EQ(&room.tabs[0].lamp->GetNode(), house.Find("Wing/Spot"));
    EXPECT_EQ(room.tabs[1].page, 5);
    const Room& inner = *scene.Find("Inner")->Get<Room>();
    EXPECT_EQ(&inner.mainLamp->GetNode(), scene.Find("Inner")->Find("MainLamp"));
    EXPECT_TRUE(inner.spare);
    EXPECT_TRUE(inner.lamp) << "what the file lacks has a plain object";
    EXPECT_FALSE(room.spare) << "unless it is optional";
    // These have neither a value in the template nor a node of their name. Optional spare and the
    // plain numbers in steps are not reported.
    EXPECT_EQ(TakeMissingFields(), (Lines{"room: Room.lamp", "room: Room.sideLamps", "room: Room.tabs"}));
    EXPECT_EQ(TakeMissingFields(), Lines{});
}

TEST_F(TemplatesTest, MistakesNameTheirLineAndTheRestIsBuilt)
{
    Scene& scene = Load(R"(<scene>
    <node name="Screen">
        <Wizard/>
        <Lamp power="much" colour="mint" color="nocolor" mood="Angry"/>
        <nothing name="Hole" size="3 4"/>
        <node size="wide" name="$what"/>
        <lamp name="Good"/>
    </node>
    <node name="Cut"><lamp name="Half"
</scene>)");
    std::ranges::sort(errors);
    EXPECT_EQ(errors, (Lines{
                          "scenes/Test.xml:10: Error parsing start element tag",
                          "scenes/Test.xml:3: there is no component \"Wizard\"",
                          "scenes/Test.xml:4: Lamp has no field \"colour\"",
                          "scenes/Test.xml:4: Lamp.color: \"nocolor\" is not a colour",
                          "scenes/Test.xml:4: Lamp.mood: \"Angry\" is not one of its names",
                          "scenes/Test.xml:4: Lamp.power: \"much\" is not a number",
                          "scenes/Test.xml:5: there is no template \"nothing\"",
                          "scenes/Test.xml:6: size: \"wide\" is not a number",
                          "scenes/Test.xml:6: there is no parameter $what",
                      }));
    EXPECT_NE(scene.Find("Good"), nullptr);
    // An unknown template still leaves a node with the name and place it was given.
    EXPECT_EQ(scene.Find("Hole")->Size(), (Vec2{3, 4}));
    EXPECT_EQ(scene.Find("Screen")->Get<Lamp>()->power, 1);

    // No such scene file was written, and that fails the load as a whole instead of logging a
    // mistake and going on.
    const auto none = scenes->LoadAsync("None");
    loop.Frame();
    EXPECT_THROW(none.Result(), std::exception);
}

TEST_F(TemplatesTest, ATemplateThatUsesItselfEnds)
{
    Write("templates/snake.xml", "<template><node><snake/><snake/></node></template>");
    Write("templates/ring.xml", "<template><ring/></template>");
    Load("<scene><snake/><ring/></scene>");
    // The snake holds itself twice and each inner use is reported once, without being built any
    // deeper. The ring is its own root and gives one more.
    EXPECT_EQ(errors, (Lines{"templates/snake.xml:1: the template uses itself",
                             "templates/snake.xml:1: the template uses itself",
                             "templates/ring.xml:1: the template uses itself"}));
}

TEST_F(TemplatesTest, NodesFromFilesAreTemplatesThemselves)
{
    Write("templates/list.xml", R"(
<template label="row">
    <node name="List"><node name="Row" active="false" size="9 9"><Room lamp="Spot"/>
        <lamp name="MainLamp" label="$label"/></node><lamp name="Spot"/></node>
</template>)");
    Scene& scene = Load("<scene><node name='Screen'/></scene>");
    Node* list = Instantiate("list", scene.Find("Screen"), {{"label", "one"}});
    Node* row = list->Find("Row");
    // Changes only the running row, so that the copy shows whether it is made from the file or
    // from the node as it is now.
    row->SetSize({1, 1});
    Node* copy = Instantiate(*row, list);
    // The row is inactive in the file, yet its copy comes out active.
    EXPECT_TRUE(copy->IsActive());
    EXPECT_EQ(copy->Size(), (Vec2{9, 9})) << "in the state that the file gives";
    const Room& room = *copy->Get<Room>();
    // The label given when the list was made also reaches copies made from its parts later.
    EXPECT_EQ(room.mainLamp->label, "one");
    EXPECT_EQ(&room.mainLamp->GetNode(), copy->Find("MainLamp"));
    EXPECT_EQ(&room.lamp->GetNode(), list->Find("Spot")) << "beside the copy, in the running tree";
    // Given a component, Instantiate copies its node and returns the same component of the copy.
    EXPECT_EQ(Instantiate(room.mainLamp, list)->label, "one");
    // A node made in code has no file to be built from again.
    EXPECT_THROW(Instantiate(*New<Node>(), list), std::logic_error);
    EXPECT_EQ(errors, Lines{});
}
