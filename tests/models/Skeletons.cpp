/*
 * Tests skeletal figures from their animations down to the file format. The figure tests build a
 * tiny asset in memory whose animations shift one bone along x, so that a single number tells
 * which animation is playing and how far it has come. Waiting moves the animations on, and the
 * tests then read the bone, the skin or what callbacks have noted. The last test needs no figure:
 * it feeds cut and damaged files to the reader.
 */
#include "tools/cast/Skeletons.h"

#include "client/models/SkeletalManager.h"
#include "engine/codec/Errors.h"
#include "engine/math/Random.h"
#include "tests/models/ModelTest.h"

namespace k7n {
namespace {

using engine::SkeletonAsset;
using engine::TrackEntry;
using Track = SkeletonAsset::Animation::Track;

/// A figure of one bone with an item in its hand.
Own<SkeletonAsset> MakeAsset()
{
    engine::SkeletonData asset;
    asset.name = "figure";
    // The second bone hangs on bone 0, 10 further along x, so an X track on bone 0 carries the
    // hand and its item along.
    asset.bones = {{"Move", -1, {}}, {"Hand", 0, {{10, 0}, 0, {1, 1}}}};
    asset.slots = {{"item", 1, "item"}};
    for (const char* skin : {"Mini", "Mini_HeadBody_Re", "Mini_Body_Re", "Mini_Head_Re"})
        asset.skins.push_back({skin, {{0, "item", 0, {0, 0, 1, 1}, {}, {4, 4}}}});
    asset.atlases = {{"Hand_Atlas", {}, {2, 2, std::vector<std::uint8_t>(16, 255)}}};
    // The reference points into the vector and holds until the next add(), which may move the
    // elements; events are therefore set in the same statement.
    const auto add = [&](std::string name, float length, std::string_view x) -> SkeletonAsset::Animation& {
        return asset.animations.emplace_back(SkeletonAsset::Animation{
            std::move(name), length, {{0, Track::Kind::X, engine::Curve::Parse(x)}}, {}, {}});
    };
    add("One", 1, "0: 0; 1: 10 Linear");
    add("Two", 2, "0: 100; 2: 120 Linear");
    add("Turn", 1, "0: 0").events = {
        {0, "direction_left"}, {0.5F, "direction_body_re"}, {0.75F, "direction_right"}};
    add("Effect", 1, "0: 0").events = {{0.2F, "headeffect"}, {0.6F, "headeffect_end"}};
    return engine::New<SkeletonAsset>(std::move(asset));
}

class SkeletalTest : public ModelTest
{
protected:
    SkeletalTest() { figure = SkeletalManager::Place(MakeAsset(), screen, {5, 6}, 2, "One", true); }
    // This is the bone's position within the skeleton, so the figure's place (5, 6) and its double
    // size don't enter into it.
    float X() const { return figure->SkeletonGraphic().Pose().bones[0].position.x; }

    engine::Ref<SkeletalController> figure;
};

TEST_F(SkeletalTest, PosesStandStill)
{
    struct Case
    {
        float time;
        float x;
    };
    // The names play in a row. 2.5 s is 1 s of One and 1.5 s of Two: 100 + 20 * 1.5 / 2 = 115. 3.5
    // s is past both, and Two alone starts over: 2.5 s into it is 0.5 s again, so 105.
    for (const Case& c : {Case{0.5F, 5}, {2.5F, 115}, {3.5F, 105}}) {
        figure->PlayPose(std::vector<std::string>{"One", "Two"}, c.time);
        EXPECT_NEAR(X(), c.x, 0.01F) << c.time;
        Wait(0.3);
        EXPECT_NEAR(X(), c.x, 0.01F) << c.time;
    }
    figure->SetSpeed(2);
    figure->PlayAnimationRandomTime("Two", 0.25F, true);
    // Two begins at 0.5 s, a quarter of its length. At double speed the next 0.25 s take it to 1
    // s, which is 110.
    EXPECT_NEAR(X(), 105, 0.01F);
    Wait(0.25);
    EXPECT_NEAR(X(), 110, 0.5F);
}

TEST_F(SkeletalTest, TracksMixAndTellOfTheirEnds)
{
    int ends = 0;
    figure->PlayAnimation("Two", MotionType::Eyes, true, engine::Lasting([&](TrackEntry&) { ++ends; }));
    Wait(0.1);
    EXPECT_GT(X(), 99) << "the higher track has the last word";
    Wait(4);
    // Two lasts 2 s and loops, so in 4.1 s it comes to its end twice; the callback is told of each
    // round.
    EXPECT_EQ(ends, 2);
    figure->PlayAnimation("", 1, false);
    Wait(0.1);
    // One still runs on track 0 and stays within 0 to 10, so a value below 11 means that Two no
    // longer has a say.
    EXPECT_LT(X(), 11);
    figure->PlayAnimation("missing", 0, true);
    Wait(0.1);
    // An unknown name must neither throw nor bring the bone out of that range.
    EXPECT_LT(X(), 11);
    figure->PlayAnimation("One", 0, false,
                          engine::Lasting([this](TrackEntry&) { figure->GetNode().Destroy(); }));
    Wait(1.2);
    EXPECT_FALSE(figure) << "whoever hears of the end may take it away";
}

TEST_F(SkeletalTest, FacesWhereItsAnimationSays)
{
    const auto skin = [&] { return figure->SkeletonGraphic().Skin(); };
    EXPECT_EQ(skin(), "Mini");
    figure->SetReverseStatus(true);
    EXPECT_EQ(skin(), "Mini_HeadBody_Re");
    figure->PlayAnimation("Turn", 0, false);
    Wait(0.1);
    EXPECT_EQ(skin(), "Mini") << "to the left, as the whole figure";
    // The skin is read at 0.1, 0.6 and 0.9 s, each time after one more event: those at 0, 0.5 and
    // 0.75 s.
    Wait(0.5);
    EXPECT_EQ(skin(), "Mini_Head_Re") << "only the body still fits";
    Wait(0.3);
    EXPECT_EQ(skin(), "Mini_HeadBody_Re");

    std::string told;
    figure->PlayHeadEffectAction = engine::Lasting([&] { told += "+"; });
    figure->StopHeadEffectAction = engine::Lasting([&] { told += "-"; });
    figure->PlayAnimation("Effect", 0, true);
    Wait(1.9);
    // The loop lasts 1 s, so the events come at 0.2, 0.6, 1.2 and 1.6 s; the next would be due at
    // 2.2 s.
    EXPECT_EQ(told, "+-+-");
    EXPECT_EQ(SkeletalController::CueOf("se_jump_02_End"), "spin_se_skeletal_jump");
    EXPECT_EQ(SkeletalController::CueOf("se_jump_01"), "spin_se_skeletal_jump");
}

TEST_F(SkeletalTest, HoldsThings)
{
    engine::Node* item = screen->AddChild("Item");
    figure->SetItemSkeletal("Hand", item, {1, 2}).Forget();
    figure->SetItemSkeletal("No such bone", screen->AddChild("Other"), {}).Forget();
    Wait(0.1);
    EXPECT_EQ(item->Parent()->Name(), "Hand");
    figure->PlayPose("Two", 1);
    // The figure stands at (5, 6) in double size; the hand reaches 10 further than the bone.
    const engine::Vec2 place = screen->ToLocal(item->WorldPosition());
    // Two at 1 s has x = 110, and the item's own offset adds 1 and 2, which makes (247, 10) on the
    // screen.
    EXPECT_NEAR(place.x, 5 + 2 * (110 + 10 + 1), 0.1F);
    EXPECT_NEAR(place.y, 6 + 2 * 2, 0.1F);

    // The twin is built on the figure's own asset, not on a second copy, so a texture written into
    // the asset would show up here too.
    SkeletalController* twin = SkeletalManager::Place(
        Own<SkeletonAsset>(const_cast<SkeletonAsset*>(figure->SkeletonGraphic().Asset())), screen, {}, 1,
        "One", true);
    const auto apple = engine::Texture::Make({2, 2, std::vector<std::uint8_t>(16, 99)});
    const engine::Texture* own = twin->SkeletonGraphic().AtlasTexture(0);
    figure->SetItem("Hand_Atlas", apple);
    EXPECT_EQ(figure->SkeletonGraphic().AtlasTexture(0), apple.Get());
    EXPECT_EQ(twin->SkeletonGraphic().AtlasTexture(0), own) << "others keep what they hold";
    figure->RestoreMaterialTextures();
    EXPECT_EQ(figure->SkeletonGraphic().AtlasTexture(0), own);
}

TEST(SkeletonFiles, DamagedOnesAreRefusedOrHarmless)
{
    const engine::Bytes file = cast::MakeSkeleton("bg003_balloon_01");
    // About 200 lengths are tried, all short of the whole file, and the reader has to refuse each
    // of them.
    for (std::size_t length = 0; length < file.size(); length += 1 + file.size() / 200)
        EXPECT_ANY_THROW(SkeletonAsset::Read({file.data(), length})) << length;
    engine::Random random(3);
    for (int i = 0; i < 300; ++i) {
        engine::Bytes damaged = file;
        for (int k = 0; k < 3; ++k)
            damaged[static_cast<std::size_t>(random.Range(0, static_cast<int>(file.size())))] ^=
                static_cast<std::uint8_t>(1U << random.Range(0, 8));
        // Refusing is fine, and so is reading the damage as something valid; but what has been
        // read must then also play without a crash.
        try {
            const auto asset = SkeletonAsset::Read(damaged);
            engine::SkeletonAnimationState state(*asset);
            engine::SkeletonPose pose;
            for (const SkeletonAsset::Bone& bone : asset->bones)
                pose.bones.push_back(bone.setup);
            // The pose needs an entry for each bone and each slot before the state is applied to
            // it.
            pose.pictures.resize(asset->slots.size());
            for (const SkeletonAsset::Animation& animation : asset->animations)
                state.SetAnimation(0, animation.name, true);
            state.Update(0.5F);
            state.Apply(pose);
        } catch (const std::exception&) {
        }
    }
}

} // namespace
} // namespace k7n
