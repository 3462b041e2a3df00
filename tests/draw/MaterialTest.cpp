/*
 * Draws graphics with shaders written on the spot and compares the colours with what the shader
 * text yields. The fixture copies the app's shaders to a temporary folder and points the content
 * folder there, so a test can add its own with AddShader and then make materials by name. Errors
 * from the log gather in a list, which tests compare with an empty one or search for a message. A
 * shader has to be written before Material::Make asks for it.
 */
#include "engine/core/Log.h"
#include "tests/draw/DrawFixture.h"
#include "tests/harness/TemporaryFolder.h"

#include <filesystem>

using namespace engine;

namespace {

/// Material tests bring shaders of their own, beside the app's.
struct MaterialTest : DrawTest
{
    k7n::TemporaryFolder folder;
    std::vector<std::string> errors;
    // The listener holds this and fills errors, so it is declared after that list and removed in
    // the destructor, while the list still exists.
    int listener = AddLogListener([this](LogLevel level, std::string_view text) {
        if (level == LogLevel::Error)
            errors.emplace_back(text);
    });

    MaterialTest()
    {
        std::filesystem::create_directories(folder);
        std::filesystem::copy("content/shaders", folder / "shaders",
                              std::filesystem::copy_options::recursive |
                                  std::filesystem::copy_options::overwrite_existing);
        // The fixture below has been built by now, still with the former content folder. What is
        // loaded by name from here on comes from the copy.
        Folders::Get().content = folder;
    }
    ~MaterialTest() override { RemoveLogListener(listener); }
    void AddShader(const std::string& name, std::string_view text) const
    {
        WriteFile(folder / "shaders" / (name + ".glsl"), text);
    }
};

} // namespace

TEST_F(MaterialTest, PropertiesKeywordsAndCopies)
{
    AddShader("Test", R"(
#pragma keyword INVERT
uniform float _Green = 0.2;
uniform vec4 _Tint = vec4(1, 0, 0, 1);
uniform sampler2D _MaskTex;

vec4 Shade(vec4 color)
{
    color.rgb *= _Tint.rgb;
    color.g = _Green;
    color.b = 1.0 - texture(_MaskTex, Uv()).r;
#ifdef INVERT
    color.rgb = 1.0 - color.rgb;
#endif
    return color;
}
)");
    Node* canvas = AddCanvas();
    auto* first = Add<Image>(canvas, {0, 0, 100, 100});
    auto* second = Add<Image>(canvas, {100, 0, 100, 100});
    auto shared = Material::Make("Test");
    first->SetMaterial(shared);
    second->SetMaterial(shared);
    EXPECT_FLOAT_EQ(shared->GetFloat("_Green"), 0.2F);
    EXPECT_FALSE(shared->Has("_Red"));
    shared->SetFloat("_Red", 1);
    // White times the tint is pure red, then green is set to 0.2. Blue is 1 minus the mask's red,
    // so 0 means that a sampler without a texture reads as white.
    EXPECT_EQ(At(Draw(), 150, 50), (Color{1, 0.2F, 0, 1}));
    EXPECT_EQ(renderer->LastFrame().drawCalls, 1);

    // From here on the second image has a copy. It misses the black mask set on the shared
    // material below, so its colour before inverting is 1, 1, 0 and comes out as 0, 0, 1; with the
    // mask it would be black.
    second->OwnMaterial().SetFloat("_Green", 1);
    second->GetMaterial()->SetKeyword("INVERT", true);
    Bitmap black{8, 8, std::vector<std::uint8_t>(8 * 8 * 4)};
    for (std::size_t i = 3; i < black.pixels.size(); i += 4)
        black.pixels[i] = 255;
    shared->SetTexture("_MaskTex", Texture::Make(black));
    const Bitmap picture = Draw();
    EXPECT_EQ(At(picture, 50, 50), (Color{1, 0.2F, 1, 1}));
    EXPECT_EQ(At(picture, 150, 50), (Color{0, 0, 1, 1}));
    EXPECT_EQ(errors, std::vector<std::string>{});
}

TEST_F(MaterialTest, SeveralPicturesAreInPlaceFromTheFirstFrameOn)
{
    AddShader("Two", R"(
uniform sampler2D _First;
uniform sampler2D _Second;

vec4 Shade(vec4 color)
{
    return vec4(texture(_First, Uv()).r, texture(_Second, Uv()).g, 0, 1);
}
)");
    const auto plain = [](std::uint8_t red, std::uint8_t green) {
        Bitmap bitmap{8, 8, {}};
        for (int i = 0; i < 8 * 8; ++i)
            bitmap.pixels.insert(bitmap.pixels.end(), {red, green, 0, 255});
        return Texture::Make(bitmap);
    };
    auto* image = Add<Image>(AddCanvas(), {0, 0, 100, 100});
    image->SetMaterial(Material::Make("Two"));
    image->GetMaterial()->SetTexture("_First", plain(255, 0));
    image->GetMaterial()->SetTexture("_Second", plain(0, 255));
    // Each picture gives just one channel. Swapped they would give black, and one picture used for
    // both would give red or green alone.
    EXPECT_EQ(At(Draw(), 50, 50), (Color{1, 1, 0, 1}));
}

TEST_F(MaterialTest, BrokenShadersAreNamedAndSeen)
{
    AddShader("include/Half", "float half1 = 0.5\n");
    AddShader("Broken", "#include \"include/Half.glsl\"\nvec4 Shade(vec4 color) { return color; }\n");
    auto* image = Add<Image>(AddCanvas(), {0, 0, 100, 100});
    image->SetMaterial(Material::Make("Broken"));
    EXPECT_EQ(At(Draw(), 50, 50), (Color{1, 0, 1, 1}));
    // The missing semicolon is in the included file. Material::Make accepts the shader, and the
    // Draw above shows magenta; a shader without a file throws in Make. The size is asserted since
    // errors[0] is read next.
    ASSERT_EQ(errors.size(), 1U);
    EXPECT_NE(errors[0].find("1 is include/Half.glsl"), std::string::npos) << errors[0];
    EXPECT_THROW(Material::Make("Missing"), std::exception);
}

TEST_F(MaterialTest, StencilPropertiesMarkAndReadAreas)
{
    AddShader("Split", R"(
uniform float _Stencil = 0;
uniform float _StencilComp = 8;
uniform float _StencilOp = 0;
vec4 Shade(vec4 color) { return color; }
)");
    Node* canvas = AddCanvas();
    const auto add = [&](Rect place, Color color, float compare, float operation) {
        auto* image = Add<Image>(canvas, place);
        image->SetColor(color);
        // The comma sets the material first and then reads it back, so the properties below go to
        // the one the image really holds.
        Material& material = (image->SetMaterial(Material::Make("Split")), *image->GetMaterial());
        material.SetFloat("_Stencil", 10);
        material.SetFloat("_StencilComp", compare);
        material.SetFloat("_StencilOp", operation);
    };
    // Order matters: the blue image leaves a mark of 10 where it is drawn, the red one then shows
    // only on the mark and the green one only beside it. So red is missing at 25, 25 and green at
    // 125, 75.
    add({50, 50, 100, 100}, {0, 0, 1, 1}, 8, 2);
    add({0, 0, 100, 200}, {1, 0, 0, 1}, 3, 0);
    add({100, 0, 100, 200}, {0, 1, 0, 1}, 6, 0);
    const Bitmap picture = Draw();
    EXPECT_EQ(At(picture, 75, 75), (Color{1, 0, 0, 1}));
    EXPECT_EQ(At(picture, 25, 25), (Color{0, 0, 0, 1}));
    EXPECT_EQ(At(picture, 125, 75), (Color{0, 0, 1, 1}));
    EXPECT_EQ(At(picture, 175, 75), (Color{0, 1, 0, 1}));
}

TEST_F(MaterialTest, GradientsWorkOnBoxesToo)
{
    auto* box = Add<BoxGraphic>(AddCanvas(), {0, 0, 100, 300});
    box->radius = 30;
    auto gradient = Material::Make("K7N/SimpleVertexGradient");
    gradient->SetFloat("_GradientType", 1);
    gradient->SetColor("_TopColor", {1, 0, 0, 1});
    gradient->SetColor("_CenterColor1", {0, 1, 0, 1});
    gradient->SetColor("_BottomColor", {0, 0, 1, 1});
    box->SetMaterial(gradient);
    const Bitmap picture = Draw();
    Keep(picture, "GradientMaterial");
    // Rows count from the bottom, so the top colour is found at 297 of 300.
    EXPECT_GT(At(picture, 50, 297).r, 0.95F);
    EXPECT_GT(At(picture, 50, 150).g, 0.95F);
    EXPECT_GT(At(picture, 50, 3).b, 0.95F);
    EXPECT_EQ(At(picture, 1, 1), (Color{0, 0, 0, 1})) << "the corner stays round";
}

TEST_F(MaterialTest, AllShadersCompile)
{
    auto* image = Add<Image>(AddCanvas(), {0, 0, 100, 100});
    const auto shaders = folder / "shaders";
    for (const auto& file : std::filesystem::recursive_directory_iterator(shaders)) {
        const auto name = std::filesystem::relative(file.path(), shaders).replace_extension();
        // The first part of the relative path tells the includes apart, which are no shaders by
        // themselves. Folders have no such extension and are passed over too. The rest is drawn
        // one by one, as errors of a shader show up in Draw.
        if (file.path().extension() != ".glsl" || *name.begin() == "include")
            continue;
        image->SetMaterial(Material::Make(name.string()));
        Draw();
    }
    EXPECT_EQ(errors, std::vector<std::string>{});
}
