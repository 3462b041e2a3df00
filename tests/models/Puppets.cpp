/*
 * Tests the engine's puppet below the level of the controller. PuppetTest builds a figure of three
 * parameters and three short motions, small enough to work out each value by hand, and drives it
 * with Advance in fixed steps. The remaining tests read files of the sample cast, whole or
 * damaged, and pass the meshes built from them to an Inspector. Within a frame the order is
 * motion, blinking, the owner's callback and then the mouth, and several expectations rest on it.
 */
#include "tools/cast/Puppets.h"

#include "engine/codec/Errors.h"
#include "engine/draw/Graphic.h"
#include "engine/math/Random.h"
#include "engine/models/Puppet.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

PuppetAsset::Motion MakeMotion(std::string name, float length, bool loops, std::string next,
                               std::uint16_t parameter, std::string_view curve)
{
    return {std::move(name), length, loops, std::move(next), 0.5F, {{parameter, Curve::Parse(curve)}}};
}

/// A figure of parameters alone.
class PuppetTest : public testing::Test
{
protected:
    // Serves as index into asset.parameters, so the order here must match the list in the
    // constructor.
    enum Parameter : std::uint16_t
    {
        Eye,
        Mouth,
        Arm
    };

    PuppetTest()
    {
        PuppetData asset;
        // Lowest value, highest value and the value at rest. The arm rests at 2, not 0, which
        // shows where a motion leaves it alone.
        asset.parameters = {
            {"ParamEyeLOpen", 0, 1, 1}, {"ParamMouthOpenY", 0, 1, 0}, {"ParamArm", -10, 10, 2}};
        asset.motions = {MakeMotion("rest", 1, true, "", Mouth, "0: 0.2"),
                         MakeMotion("raise", 2, false, "rest", Arm, "0: 0 Linear; 2: 10 Linear"),
                         MakeMotion("face", 1, true, "", Mouth, "0: 0.6")};
        puppet = node->AddComponent<Puppet>();
        puppet->SetAsset(New<PuppetAsset>(std::move(asset)));
    }
    void Run(double seconds)
    {
        // The 1e-6 keeps rounding from adding a step: 0.1 s are exactly two.
        for (double t = 0; t < seconds - 1e-6; t += 0.05)
            puppet->Advance(0.05F);
    }

    Own<Node> node = New<Node>();
    Puppet* puppet;
};

TEST_F(PuppetTest, WritesInAFixedOrder)
{
    puppet->animator->Play("rest", 0);
    // Automatic blinking is off so that it cannot disturb the opening of 0.5 set on the next line.
    puppet->blinkInput.isEnabled = false;
    puppet->blink.opening = 0.5F;
    float seen = 0;
    // Runs after the motion and before the mouth: it sees 0.2 and doubles it to 0.4, then the
    // mouth adds 0.3 to make 0.7. A value left over from the last frame would show up in seen.
    puppet->animated = engine::Lasting([&] {
        seen = puppet->Value(Mouth);
        puppet->SetValue(Mouth, seen * 2);
        EXPECT_FLOAT_EQ(puppet->Value(Eye), 0.5F) << "eyes blink before their owner's turn";
    });
    puppet->mouth.opening = 0.3F;
    for (int frame = 0; frame < 3; ++frame) { // Nothing of one frame is left in the next.
        puppet->Advance(0.1F);
        EXPECT_FLOAT_EQ(seen, 0.2F) << "the motion comes first";
        EXPECT_FLOAT_EQ(puppet->Value(Mouth), 0.7F) << "the mouth opens last";
    }
    // Override drops the callback's 0.4 and leaves just the mouth's own 0.3.
    puppet->mouth.blend = Puppet::Mouth::Blend::Override;
    puppet->Advance(0.1F);
    EXPECT_FLOAT_EQ(puppet->Value(Mouth), 0.3F);
    puppet->mouth.opening = 7;
    puppet->Advance(0.1F);
    EXPECT_FLOAT_EQ(puppet->Value(Mouth), 1) << "parameters keep their bounds";
}

TEST_F(PuppetTest, MotionsFadeEndAndGoOn)
{
    puppet->animator->Play("rest", 0);
    Run(0.1);
    puppet->animator->CrossFade("raise", 1, 0);
    EXPECT_EQ(puppet->animator->Next(0)->name, "raise");
    Run(0.5);
    // Halfway: half of what each says, or else of what lies below.
    EXPECT_NEAR(puppet->Value(Mouth), 0.1F, 0.01F);
    // Halfway through the fade "raise" stands at 2.5, while "rest" says nothing about the arm and
    // counts with its resting value 2. For the mouth it is 0.2 against 0.
    EXPECT_NEAR(puppet->Value(Arm), (2 + 2.5F) / 2, 0.1F);
    Run(0.5);
    EXPECT_EQ(puppet->animator->Current(0)->name, "raise");
    EXPECT_EQ(puppet->animator->Next(0), nullptr);
    EXPECT_NEAR(puppet->Value(Arm), 5, 0.3F);
    // Brings "raise" to 2.1 s, just past its length of 2 s, so the motion named as its follower
    // has begun to fade in.
    Run(1.1);
    EXPECT_EQ(puppet->animator->Next(0)->name, "rest") << "at its end it hands over by itself";
    Run(0.6);
    EXPECT_EQ(puppet->animator->Current(0)->name, "rest");
    EXPECT_FLOAT_EQ(puppet->Value(Arm), 2);
    // An unknown name is ignored and leaves the current motion playing.
    puppet->animator->Play("no such motion", 0);
    EXPECT_EQ(puppet->animator->Current(0)->name, "rest");
}

TEST_F(PuppetTest, TheFaceHasTheLastWordAsFarAsItsLayerWeighs)
{
    puppet->animator->Play("rest", 0);
    puppet->animator->Play("face", 1);
    Run(0.1);
    EXPECT_FLOAT_EQ(puppet->Value(Mouth), 0.6F);
    puppet->animator->SetLayerWeight(1, 0.25F);
    Run(0.1);
    // A quarter of the way from the body's 0.2 to the face's 0.6: 0.2 + 0.25 * 0.4 = 0.3.
    EXPECT_FLOAT_EQ(puppet->Value(Mouth), 0.3F);
}

TEST_F(PuppetTest, BlinksUnlessAMotionHasTheEyes)
{
    const auto lowest = [this](double seconds) {
        float low = 1;
        for (double t = 0; t < seconds; t += 0.02) {
            puppet->Advance(0.02F);
            low = std::min(low, puppet->Value(Eye));
        }
        return low;
    };
    EXPECT_LT(lowest(12), 0.1F);
    puppet->blinkInput.gentle.isOn = false;
    // Lets a blink that is already under way come to its end; its result is ignored on purpose.
    lowest(1);
    EXPECT_EQ(lowest(12), 1);
}

/// Looks at every triangle.
class Inspector : public MeshBuilder
{
public:
    void Begin(Texture*) override {}
    void BeginGlyphs(Texture*, const GlyphStyle&) override {}
    void AddQuad(const Vertex (&)[4]) override {}
    void AddBox(const Box&) override {}
    void AddTriangles(std::span<const Vertex> vertices, std::span<const std::uint16_t> indices) override
    {
        for (const std::uint16_t index : indices) {
            // ASSERT leaves the function at once, so a bad index is never used to read a vertex.
            ASSERT_LT(index, vertices.size());
            // The sum is finite only if both coordinates are, so one check covers x and y.
            ASSERT_TRUE(std::isfinite(vertices[index].position.x + vertices[index].position.y));
        }
        triangles += indices.size() / 3;
    }
    std::size_t triangles = 0;
};

TEST(PuppetFiles, DamagedOnesAreRefusedOrHarmless)
{
    const Bytes file = cast::MakePuppet("akane_1");
    // The step spreads at most 300 lengths over the file, all shorter than the whole, and each cut
    // must be refused.
    for (std::size_t length = 0; length < file.size(); length += 1 + file.size() / 300)
        EXPECT_THROW(PuppetAsset::Read({file.data(), length}), codec::Error) << length;

    // A fixed seed damages the same bits in each run, so a failure can be repeated.
    Random random(7);
    int readable = 0;
    for (int i = 0; i < 300; ++i) {
        Bytes damaged = file;
        // Flips one bit in each of three bytes picked at random.
        for (int k = 0; k < 3; ++k)
            damaged[static_cast<std::size_t>(random.Range(0, static_cast<int>(file.size())))] ^=
                static_cast<std::uint8_t>(1U << random.Range(0, 8));
        // Damage may end in codec::Error or go unnoticed, but then the mesh still has to pass the
        // Inspector. Any other exception fails the test.
        try {
            const Own<Node> node = New<Node>();
            auto* puppet = node->AddComponent<Puppet>();
            puppet->SetAsset(PuppetAsset::Read(damaged));
            puppet->Advance(0.1F);
            Inspector inspector;
            puppet->BuildMesh(inspector);
            ++readable;
        } catch (const codec::Error&) {
        }
    }
    // If each damaged file were refused, the mesh checks above would never have run.
    EXPECT_GT(readable, 0) << "most bytes are places and colours";
}

TEST(Cast, EverybodyMovesWithoutTearing)
{
    for (const char* name : {"akane_1", "itsuki_2", "kohaku_3", "tsukasa_2"}) {
        const Own<Node> node = New<Node>();
        auto* puppet = node->AddComponent<Puppet>();
        puppet->SetAsset(PuppetAsset::Read(cast::MakePuppet(name)));
        for (const PuppetAsset::Motion& motion : puppet->Asset()->motions) {
            // Expressions go to layer 1 and the rest to layer 0. The step of 0.4 s outlasts the
            // fade of 0.2 s, so the motion is fully in when the mesh is built.
            puppet->animator->CrossFade(motion.name, 0.2F, motion.name.starts_with("exp_") ? 1 : 0);
            puppet->Advance(0.4F);
            Inspector inspector;
            puppet->BuildMesh(inspector);
            EXPECT_GT(inspector.triangles, 1000) << name << " " << motion.name;
        }
    }
    EXPECT_TRUE(cast::MakePuppet("nobody").empty());
}

} // namespace
} // namespace engine
