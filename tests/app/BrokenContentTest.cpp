/*
 * Opens screens that each contain one fault and checks that the expected error is reported and
 * that the middle of the picture still isn't dark. The table at the end supplies the faults. For
 * each, the test writes the broken file, if there is one, and a scene that uses it into a folder
 * of its own, which stands in for the built content while the test lives.
 */
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/scene/Component.h"
#include "engine/sound/Sound.h"
#include "tests/harness/AppTest.h"

using namespace engine;
using namespace k7n;

namespace {

/// A file that can't be read, and a screen that uses it.
struct Broken
{
    // Becomes part of the scene's name and the test's name, so it must be unique and made of
    // letters, digits or underscores.
    const char* kind;
    // Null if the fault lies in the screen itself; then the content is null too and no file is
    // written.
    const char* file;
    const char* content;
    const char* screen;
    const char* error; ///< Names the file, and the line or the reason.
};

class BrokenSound : public Component
{
    COMPONENT(BrokenSound, Component)

protected:
    // Loads the sheet from code, so that merely placing this component on a screen brings up the
    // fault.
    void Awake() override { AudioSystem::Get().AddCueSheet("broken", ReadContent("sounds/broken.acb")); }
};
REGISTER_COMPONENT(BrokenSound)

struct BrokenContentTest : AppTest, testing::WithParamInterface<Broken>
{
    std::filesystem::path folder = Folders::Get().data / "broken";
    // Keeps the old folder for the destructor while setting the new one. It needs the member
    // above, so their order matters.
    std::filesystem::path builtContent = std::exchange(Folders::Get().builtContent, folder);
    ~BrokenContentTest() override { Folders::Get().builtContent = builtContent; }
};

} // namespace

TEST_P(BrokenContentTest, IsNamedAndTheScreenGoesOnWithADefault)
{
    const Broken& broken = GetParam();
    if (broken.file)
        WriteFile(folder / broken.file, broken.content);
    const std::string name = std::string("Broken") + broken.kind;
    WriteFile(folder / "scenes" / (name + ".xml"), std::string("<scene><canvas>\n") + broken.screen);

    // Has to come before Open, which sets off the loading.
    ExpectError(broken.error);
    Open(name);
    Wait(0.5);
    Screenshot("screen");
    const Bitmap picture = Renderer::Get().Capture();
    // Four bytes a pixel: in a picture 4 wide and 2 high this is (1 * 4 + 2) * 4 = 24. Alpha is
    // left out of the sum below.
    const std::size_t middle =
        static_cast<std::size_t>(picture.height / 2 * picture.width + picture.width / 2) * 4;
    EXPECT_GT(picture.pixels[middle] + picture.pixels[middle + 1] + picture.pixels[middle + 2], 100)
        << "something is to be seen";
}

INSTANTIATE_TEST_SUITE_P(
    Kinds, BrokenContentTest,
    testing::Values(
        Broken{"Markup", nullptr, nullptr, "<box size=\"400\" fill=\"mint\"/>\n<label></canvas></scene>",
               "scenes/BrokenMarkup.xml:3: "},
        Broken{"Component", nullptr, nullptr,
               "<box size=\"400\" fill=\"mint\"><Nonsense/></box></canvas></scene>",
               "scenes/BrokenComponent.xml:2: "},
        Broken{"Value", nullptr, nullptr,
               "<box size=\"400\" fill=\"mint\" radius=\"round\"/></canvas></scene>",
               "scenes/BrokenValue.xml:2: "},
        Broken{"Picture", "pictures/broken.png", "no picture",
               "<image size=\"400\" sprite=\"broken\"/></canvas></scene>", "pictures/broken.png: "},
        Broken{"Font", nullptr, nullptr,
               "<label font=\"Nowhere\" fontSize=\"300\">■</label></canvas></scene>",
               "there is no font \"Nowhere\" in fonts/Fonts.xml"},
        Broken{"Movie", "movies/broken.usm", "no movie",
               "<image size=\"400\"><MovieSurface file=\"broken.usm\" "
               "playsAtOnce=\"true\"/></image></canvas></scene>",
               "movies/broken.usm: "},
        Broken{"Sound", "sounds/broken.acb", "no sound",
               "<box size=\"400\" fill=\"mint\"><BrokenSound/></box></canvas></scene>",
               "cue sheet \"broken\": "},
        Broken{"Animation", "animations/broken.xml",
               "<animator>\n<state name=\"in\">\n<track alpha=\"0: much\"/></state></animator>",
               "<box size=\"400\" fill=\"mint\"><Animator controller=\"broken\"/></box></canvas></scene>",
               "animations/broken.xml:3: "},
        Broken{"Particles", "particles/broken.xml", "<particles>\n<emitter rate=\"much\"/></particles>",
               "<box size=\"400\" fill=\"mint\"><ParticleSystem effect=\"broken\"/></box></canvas></scene>",
               "particles/broken.xml:2: "}),
    [](const auto& info) { return std::string(info.param.kind); });
