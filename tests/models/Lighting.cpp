/*
 * Checks how PuppetLightingConverter turns a list of lighting layers into the properties of a
 * shader material. Most tests build a list, pass it through Apply and read the numbers back from a
 * material that the fixture owns. The last one instead puts converters on real models and follows
 * which material each model shows.
 */
#include "client/models/PuppetLighting.h"
#include "schema/runtime/Document.h"
#include "tests/models/ModelTest.h"
#include "tools/cast/Lights.h"

namespace k7n {
namespace {

using namespace Lighting;

class LightingTest : public ModelTest
{
protected:
    LightingTest() { converter = screen->AddComponent<PuppetLightingConverter>(); }

    void Apply(const LightingLayerList& list)
    {
        // The converter gets a copy, so changes to the caller's list have no effect until the next
        // Apply.
        converter->Initialize(material, std::make_shared<const LightingLayerList>(list));
    }
    float Get(const std::string& property) const { return material->GetFloat(property); }

    Own<engine::Material> material = engine::Material::Make(PuppetLightingConverter::ShaderName);
    PuppetLightingConverter* converter;
};

LightingLayerInfo Single(BlendType blend, bool isActive = true)
{
    return {.BlendType = blend,
            .ColorMode = ColorMode::Single,
            .Color = {1, 0.5F, 0.25F, 1},
            .IsActive = isActive};
}

TEST_F(LightingTest, ActiveLayersFillTheSlotsInTheirOrder)
{
    LightingLayerList list;
    list.LightingLayers.Add(9, Single(BlendType::Add));
    // An inactive layer takes no slot: the two active ones fill slots 1 and 2, and slot 3 stays at
    // 0.
    list.LightingLayers.Add(2, Single(BlendType::Burn, false));
    list.LightingLayers.Add(5, Single(BlendType::Multiply));
    Apply(list);
    EXPECT_EQ(Get("_Order"), 42);
    EXPECT_EQ(Get("_Option_1"), 1);
    EXPECT_FLOAT_EQ(material->GetColor("_Color_2").g, 0.5F);
    EXPECT_EQ(Get("_Option_3"), 0);

    // _Order holds one decimal digit for each slot, with slot 1 in the units. Twenty more layers
    // put a 1 into the four free slots, turning 42 into 111142, and the rest are dropped.
    for (int key = 10; key < 30; ++key)
        list.LightingLayers.Add(key, Single(BlendType::Normal));
    Apply(list);
    EXPECT_EQ(Get("_Order"), 111142) << "there are six slots";
}

TEST_F(LightingTest, OneCurveOrThreeTogether)
{
    LightingLayerInfo layer{
        .BlendType = BlendType::ToneCurve, .ConvertMode = ConvertMode::Graph, .IsActive = true};
    std::vector<engine::Shared<CurveParams>> curves;
    // Each curve has a Max of its own, so the value found in a property tells which curve was put
    // there.
    for (const float max : {0.1F, 0.2F, 0.3F, 0.4F})
        curves.emplace_back(CurveParams{.Max = max, .IsOutShape_lower = true});
    layer.CurveParamsArray = curves;
    const auto apply = [&](int index) {
        layer.CurveIndex = index;
        LightingLayerList list;
        list.LightingLayers.Add(1, layer);
        Apply(list);
    };
    // Index 0 uses the first curve alone. Index 2 switches _Option_Sub_1 to 1 and spreads the
    // other three, 0.2, 0.3 and 0.4, over the curve places 1 to 3.
    apply(0);
    EXPECT_EQ(Get("_Option_Sub_1"), 0);
    EXPECT_FLOAT_EQ(Get("_CurveParam_1_1_6"), 0.1F);
    // The shape flags arrive inverted: the lower one was set and reads 0, the higher one was left
    // alone and reads 1.
    EXPECT_EQ(Get("_CurveShape_Lower_1_1"), 0);
    EXPECT_EQ(Get("_CurveShape_Higher_1_1"), 1);
    apply(2);
    EXPECT_EQ(Get("_Option_Sub_1"), 1);
    EXPECT_FLOAT_EQ(Get("_CurveParam_1_1_6"), 0.2F);
    EXPECT_FLOAT_EQ(Get("_CurveParam_1_2_6"), 0.3F);
    EXPECT_FLOAT_EQ(Get("_CurveParam_1_3_6"), 0.4F);
    layer.CurveParamsArray = {};
    apply(3); // A file may say less than it should.
}

TEST_F(LightingTest, GradientsBecomeSixColors)
{
    const LayerGradient gradient{.colorKeys = std::vector<ColorKey>{{{0, 0, 0, 1}, 0}, {{1, 1, 1, 1}, 1}},
                                 .alphaKeys = std::vector<AlphaKey>{{1, 0}, {1, 1}}};
    const auto colors = PuppetLightingConverter::ConvertGradientTo6Colors(gradient);
    // The colours come in pairs from the end of the gradient to its start. On a ramp from black to
    // white the grey equals the position, so one number serves for both.
    constexpr std::array expected{1.0F, 1.0F, 0.5F, 0.5F, 0.0F, 0.0F};
    for (std::size_t i = 0; i < expected.size(); ++i) {
        EXPECT_FLOAT_EQ(colors[i].position, expected[i]);
        EXPECT_EQ(colors[i].color, (engine::Color{expected[i], expected[i], expected[i], 1}));
    }
    PuppetLightingConverter::ConvertGradientTo6Colors({}); // Nothing to show, but no harm either.
}

TEST_F(LightingTest, EachModelIsLitByItself)
{
    PuppetController* lit = Make();
    PuppetController* other = Make();
    auto* light = lit->GetNode().AddComponent<PuppetLightingConverter>();
    light->Initialize(PuppetLightingConverter::Decode(cast::MakeLighting("lighting_e")));
    ASSERT_NE(lit->GetMaterial(), nullptr);
    EXPECT_EQ(other->GetMaterial(), nullptr);
    // Later lists have to reuse this material. Lighting the model again must change its properties
    // and not replace it.
    const engine::Ref<engine::Material> before = lit->GetMaterial();
    light->Initialize(PuppetLightingConverter::Decode(cast::MakeLighting("lighting_n")));
    EXPECT_EQ(lit->GetMaterial(), before.Get());
    light->Initialize(nullptr, nullptr);
    EXPECT_EQ(lit->GetMaterial(), before.Get()) << "it stays as it was lit";
    // Bytes that are no lighting data have to end in an exception, not in a half-filled list.
    const engine::Bytes damaged(20, 0x93);
    EXPECT_THROW(PuppetLightingConverter::Decode(damaged), engine::codec::Error);
}

} // namespace
} // namespace k7n
