/*
 * Loads a large puppet and small characters in the running game and checks what belongs to them:
 * light, petals and the sound of steps. It also cancels a load halfway and asks for a character
 * that doesn't exist. The master data is loaded first, but no account is made.
 */
#include "client/assets/TableDataManager.h"
#include "client/media/AudioManager.h"
#include "client/models/MiniCharaEffects.h"
#include "client/models/PuppetController.h"
#include "client/models/PuppetLighting.h"
#include "client/models/SkeletalManager.h"
#include "engine/draw/Canvas.h"
#include "tests/play/GameTest.h"

namespace k7n {
namespace {

TEST_F(GameTest, CharactersAndTheirLightComeFromTheServer)
{
    Start();
    const auto loaded = Service<ITableDataManager>().LoadMasterData(false);
    WaitUntil(
        "master data", [&] { return loaded.IsDone(); }, 60);
    // The characters hang on a root of the persistent scene, apart from the scene that Start has
    // opened.
    engine::Node* screen = app.Scenes().Persistent().AddRoot("Screen");
    screen->AddComponent<engine::Canvas>()->SetSorting("Top", 5);

    const auto large =
        PuppetManager::Instance()->GeneratePuppetAsync("akane_1", screen, {-400, 0}, PuppetScene::Home);
    const auto small = SkeletalManager::GenerateCharacterSkeletal(
        root.GetContainer(), CostumeMiniId{103}, screen, {300, -250}, 0.15F, "Default", 1, "Idle_Loop", true);
    WaitUntil(
        "both", [&] { return large.IsDone() && small.IsDone(); }, 60);
    PuppetController* puppet = large.Result();
    ASSERT_NE(puppet, nullptr);
    EXPECT_FALSE(puppet->IsNotExistFileName());
    puppet->Fade(1, 0.2F);
    puppet->SetSortingLayer("Top");
    const auto lit = puppet->GetNode().AddComponent<PuppetLightingConverter>()->Initialize("lighting_e");
    WaitUntil(
        "the light", [&] { return lit.IsDone(); }, 60);
    EXPECT_GT(puppet->GetMaterial()->GetFloat("_Order"), 0);

    ASSERT_NE(small.Result(), nullptr);
    EXPECT_NE(small.Result()->GetInChildren<MiniCharaHanaEffectController>(), nullptr)
        << "petals fly with this dress";
    Wait(1);
    Screenshot("models");

    const auto actors = [screen] { return screen->AllInChildren<SkeletalController>(true).size(); };
    // Counted while the first small character stands there, so one more than this means that the
    // late one has been made.
    const std::size_t before = actors();
    engine::CancellationSource wish;
    // Looks in each update whether the late character exists and cancels at that moment, which is
    // in the middle of its loading.
    const int tap = engine::Loop::Get().AddHandler(engine::Phase::Update, 0, [&] {
        if (actors() > before) // It is there, but not its petals yet.
            wish.Cancel();
    });
    const auto late = SkeletalManager::GenerateCharacterSkeletal(
        root.GetContainer(), CostumeMiniId{104}, screen, {}, 0.15F, "", 0, "Idle_Loop", true, wish.Token());
    WaitUntil("the end of it", [&] { return late.IsDone(); });
    // The handler refers to local variables, so it must be gone before they are.
    engine::Loop::Get().RemoveHandler(tap);
    EXPECT_TRUE(wish.IsCancellationRequested());
    // Gives the cancelled character time to leave the screen before the count.
    Wait(0.1);
    EXPECT_EQ(actors(), before) << "who isn't wanted any more doesn't stay";

    AudioManager& sound = *AudioManager::Instance;
    const auto sounds = sound.AddCueSheet({"spin_se", "spin_se.acb", ""});
    WaitUntil(
        "its sounds", [&] { return sounds.IsDone(); }, 60);
    small.Result()->PlayAnimation("Walk", 0, true);
    WaitUntil("its steps", [&] { return !sound.GetSoundPlayerList("spin_se_skeletal_step").empty(); });

    const auto nobody = SkeletalManager::GenerateCharacterSkeletal(root.GetContainer(), CostumeMiniId{9999},
                                                                   screen, {}, 1, "", 0, "Idle_Loop", true);
    // Nothing is waited for here: with an unknown costume the task has to be done as soon as it is
    // returned.
    ASSERT_TRUE(nobody.IsDone());
    EXPECT_EQ(nobody.Result(), nullptr);
}

} // namespace
} // namespace k7n
