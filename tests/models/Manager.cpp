/*
 * Checks what the manager of the models hands out and takes back: a place in the world, a texture
 * to draw into, and the size and offset that belong to a scene. Most tests make models through the
 * fixture and compare their nodes with the manager's own tables. Destroying a model's node gives
 * its texture back, and whether that is then kept or freed depends on how the model was made. The
 * last test covers the placement tables alone.
 */
#include "engine/draw/Camera.h"
#include "tests/models/ModelTest.h"

namespace k7n {
namespace {

TEST_F(ModelTest, EachModelHasAPlaceAndAPictureOfItsOwn)
{
    PuppetController* first = Make();
    const float x = first->GetCamera()->GetNode().WorldPosition().x;
    PuppetController* second = Make();
    EXPECT_FLOAT_EQ(second->GetCamera()->GetNode().WorldPosition().x, x - 20);
    // Picture and position are remembered here because the first model is gone by the time they
    // are compared.
    const engine::Ref<engine::Texture> picture = first->Image().GetTexture();
    EXPECT_NE(picture.Get(), second->Image().GetTexture());
    EXPECT_EQ(first->GetCamera()->target.Get(), picture.Get());

    first->GetNode().Destroy();
    PuppetController* third = Make();
    EXPECT_EQ(third->Image().GetTexture(), picture.Get()) << "given back, and handed out again";
    EXPECT_FLOAT_EQ(third->GetCamera()->GetNode().WorldPosition().x, x - 40) << "no place is used twice";
    // Three models were made, but the third took over the texture of the first, so two are enough.
    EXPECT_EQ(manager->PuppetTextures().size(), 2);
}

TEST_F(ModelTest, PicturesAreFreedFiveSecondsAfterTheFirstModelHasGone)
{
    PuppetController* stays = nullptr;
    std::vector<engine::Ref<PuppetController>> leave;
    for (int i = 0; i < 4; ++i) {
        // The last argument asks for textures to be freed after use. The third of the four models
        // stays; the others leave.
        PuppetController* made = Make("akane_1", {}, PuppetScene::Home, false, true);
        if (i == 2)
            stays = made;
        else
            leave.emplace_back(made);
    }
    for (const auto& puppet : leave) {
        puppet->GetNode().Destroy();
        Wait(1);
    }
    // The models go at 0, 1 and 2 s. This wait ends at 4.5 s with all four textures still there;
    // the next ends at 5.5 s, when the three unused ones are gone together, even that of the model
    // that left only 3.5 s before.
    Wait(1.5);
    EXPECT_EQ(manager->PuppetTextures().size(), 4);
    Wait(1);
    ASSERT_EQ(manager->PuppetTextures().size(), 1);
    EXPECT_EQ(manager->PuppetTextures()[0]->num, 0);
    // The texture left over now has number 0. Giving it back by an outdated number would leave it
    // marked active.
    stays->GetNode().Destroy();
    EXPECT_FALSE(manager->PuppetTextures()[0]->active) << "it is found by its new number";
}

TEST_F(ModelTest, StandsWhereItsScreenWantsIt)
{
    PuppetController* puppet = Make("akane_1", {100, -50}, PuppetScene::Puzzle, true);
    const engine::Node& model = puppet->GetPuppet()->GetNode();
    const float yOffset = manager->GetPuppetYOffset(PuppetScene::Puzzle);
    // Screen units become world units by a factor of 0.0009: 100 gives 0.09 and -50 gives -0.045.
    // The scene's own offset is added to the node only, so GetLocalPos reports the height without
    // it.
    EXPECT_NEAR(model.LocalPosition().x, 0.09F, 1e-5F);
    EXPECT_NEAR(model.LocalPosition().y, -0.045F + yOffset, 1e-5F);
    EXPECT_NEAR(puppet->GetLocalPos().y, -0.045F, 1e-5F);
    EXPECT_FLOAT_EQ(model.AngleZ(), 90);
    const float size = manager->GetSizeOffset(PuppetScene::Puzzle);
    EXPECT_FLOAT_EQ(model.Scale().x, size);
    // A scale given by the caller multiplies the scene's size and does not replace it.
    puppet->SetScale(1.5F, 0);
    EXPECT_FLOAT_EQ(model.Scale().x, size * 1.5F);

    // Screens that nobody has thought of have plain values.
    constexpr auto unknown = static_cast<PuppetScene>(99);
    EXPECT_FLOAT_EQ(manager->GetSizeOffset(unknown), 1);
    EXPECT_FLOAT_EQ(manager->GetPuppetYOffset(unknown), -0.25F);
}

TEST_F(ModelTest, APictureStandsInForAMissingModel)
{
    // No puppet file can be made for this name, so the model is generated without an asset.
    PuppetController* puppet = Make("nobody_1", {}, PuppetScene::Home);
    ASSERT_TRUE(puppet->IsNotExistFileName());
    EXPECT_FLOAT_EQ(Find("nobody_1/nobody_1")->Scale().x, manager->GetSizeOffset(PuppetScene::Home) * 0.07F);
    // None of these calls may fail without a puppet. Fade works on the image, so it still has a
    // visible effect.
    puppet->PlayAnimation("ac_koutei01", 0.3F);
    puppet->PlayExpression("exp_smile01", 0.3F);
    puppet->ReadText("こんにちは。");
    puppet->SetEnableParts(PuppetController::All);
    puppet->AddLookFunction({});
    puppet->StopReadText();
    puppet->Fade(1, 0.1F);
    Wait(0.3);
    EXPECT_FLOAT_EQ(puppet->Image().GetColor().a, 1);
}

TEST_F(ModelTest, GoesWithTheTokenOfItsScreen)
{
    engine::CancellationSource source;
    const auto made =
        manager->GeneratePuppetAsync("akane_1", screen, {}, PuppetScene::Home, false, false, source.Token());
    WaitUntil("the model", [&] { return made.IsDone(); });
    const engine::Ref<PuppetController> puppet = made.Result();
    ASSERT_TRUE(puppet);
    // The token counts beyond the loading: cancelling it after the task is done still removes the
    // model, and the reference becomes empty.
    source.Cancel();
    EXPECT_FALSE(puppet);
}

TEST(PuppetPlacement, ChangesAnEntryOrAddsOne)
{
    PuppetSceneSizeOffsetData sizes;
    // Home appears twice. The later 1.3 overwrites the 1.2 in place, so Home stays in front of
    // Story.
    sizes.SetSizeOffsetDataList(
        {{PuppetScene::Home, 1.2F}, {PuppetScene::Story, 0.9F}, {PuppetScene::Home, 1.3F}});
    const std::vector<std::pair<PuppetScene, float>> expected{{PuppetScene::Home, 1.3F},
                                                              {PuppetScene::Story, 0.9F}};
    EXPECT_EQ(sizes.GetSizeOffsetDataList(), expected);
    PuppetFaceDistanceFromCenterData faces;
    // With no entries the distance is 0; once there are some, an unknown character gets that of
    // the first, 120.
    EXPECT_EQ(faces.GetDistanceByCharacterId(CharacterId{3}), 0);
    faces.SetPosDataList({{CharacterId{1}, 120}, {CharacterId{2}, 140}});
    EXPECT_EQ(faces.GetDistanceByCharacterId(CharacterId{2}), 140);
    EXPECT_EQ(faces.GetDistanceByCharacterId(CharacterId{3}), 120) << "others are like the first";
}

} // namespace
} // namespace k7n
