/*
 * Plays motions, expressions, fades, moves and looks on a PuppetController and reads the result
 * from the engine puppet beneath it. Each test makes a model through the ModelTest fixture, gives
 * an order, lets time pass with Wait and then looks at animator layers, parameter values or node
 * state. Layer 0 carries the body and layer 1 the expression. The waits are chosen just before or
 * after a fade ends, so changing a duration means changing the waits that follow it.
 */
#include "engine/draw/Camera.h"
#include "engine/ui/Pointer.h"
#include "tests/models/ModelTest.h"

namespace k7n {
namespace {

TEST_F(ModelTest, TheFirstMotionStartsAtOnceAndTheNextOnesFadeIn)
{
    PuppetController* puppet = Make();
    auto& animator = *puppet->GetPuppet()->animator;
    // A fade of 1 s is asked for, yet the motion is current at once and nothing is next, because
    // there is no earlier motion to fade from.
    puppet->PlayAnimation("ac_relax01", 1);
    EXPECT_EQ(animator.Current(0)->name, "ac_relax01");
    EXPECT_EQ(animator.Next(0), nullptr);
    Wait(0.1);
    puppet->PlayAnimation("ac_koutei01", 0.5F);
    EXPECT_EQ(animator.Next(0)->name, "ac_koutei01");
    // Longer than the 0.5 s fade, so the motion has moved from Next to Current.
    Wait(0.6);
    EXPECT_EQ(animator.Current(0)->name, "ac_koutei01");

    // Hiding the model has to switch its camera off too, and showing it again drops the motion
    // that was current before.
    puppet->GetNode().SetActive(false);
    EXPECT_FALSE(puppet->GetCamera()->GetNode().IsActive()) << "nobody sees it";
    EXPECT_FLOAT_EQ(Value(puppet, "ParamEyeLOpen"), 1);
    puppet->GetNode().SetActive(true);
    EXPECT_EQ(animator.Current(0)->name, "idle_basic") << "it rests whenever it appears";
}

TEST_F(ModelTest, ExpressionsCanBeSwitchedOff)
{
    PuppetController* puppet = Make();
    auto& animator = *puppet->GetPuppet()->animator;
    Wait(0.1);
    // "exp_off" is no face of its own: it takes the weight of layer 1 down to 0. The next
    // expression has to bring the weight back to 1, or its parameters would have no effect.
    puppet->PlayExpression("exp_off", 0.4F);
    Wait(0.5);
    EXPECT_FLOAT_EQ(animator.LayerWeight(1), 0);
    puppet->PlayExpression("exp_angry01", 0.4F);
    Wait(0.5);
    EXPECT_FLOAT_EQ(animator.LayerWeight(1), 1);
    EXPECT_FLOAT_EQ(Value(puppet, "ParamBrowLAngle"), 1);
}

TEST_F(ModelTest, BlushesAndLooksAside)
{
    PuppetController* puppet = Make();
    struct Case
    {
        const char* name;
        float cheeks;
        float ears;
    };
    // All cases run on one model, so each must also undo the one before: "tere_mimi_on" has to
    // bring the cheeks from 1 back to 0 while the ears go up.
    for (const Case& c :
         {Case{"tere_hoppe_on", 1, 0}, {"tere_mimi_on", 0, 1}, {"tere_on", 1, 1}, {"tere_off", 0, 0}}) {
        puppet->PlayTere(c.name);
        Wait(0.6);
        EXPECT_FLOAT_EQ(Value(puppet, "ParamCheek"), c.cheeks) << c.name;
        EXPECT_FLOAT_EQ(Value(puppet, "ParamTeremimi"), c.ears) << c.name;
    }
    puppet->PlayEyeDirection("eye_l");
    Wait(0.7);
    EXPECT_FLOAT_EQ(Value(puppet, "ParamEyeBallX"), 1) << "as far as eyes go";
    puppet->PlayEyeDirection("eye_r");
    Wait(0.7);
    EXPECT_FLOAT_EQ(Value(puppet, "ParamEyeBallX"), -1);
}

TEST_F(ModelTest, BlinksByItselfHalfASecondAfterAMotion)
{
    PuppetController* puppet = Make();
    // A reference to the live state, so the expectations below see each change without fetching it
    // again.
    const auto& blinks = puppet->GetPuppet()->blinkInput.gentle;
    Wait(8);
    EXPECT_FALSE(blinks.isOn) << "a loop has blinks of its own";
    puppet->PlayAnimation("ac_koutei01", 0.2F); // 1.3 seconds long
    // 1.7 s is 0.4 s after the motion's end, too early for blinking; the next 0.2 s make it 0.6 s,
    // just past the half second.
    Wait(1.7);
    EXPECT_FALSE(blinks.isOn);
    Wait(0.2);
    EXPECT_TRUE(blinks.isOn);
    Wait(1.1);
    EXPECT_FLOAT_EQ(blinks.effect, 1);
}

TEST_F(ModelTest, SwitchesItsPartsOnAndOff)
{
    PuppetController* controller = Make();
    const engine::Puppet& puppet = *controller->GetPuppet();
    // Gathers the five switches into the same kind of mask that SetEnableParts takes, so that both
    // can be compared directly.
    const auto parts = [&] {
        return (puppet.mouthInput.isEnabled ? PuppetController::AudioMouth : 0) |
               (puppet.mouth.isEnabled ? PuppetController::Mouth : 0) |
               (puppet.blinkInput.isEnabled ? PuppetController::AutoEyeBlink : 0) |
               (puppet.blink.isEnabled ? PuppetController::EyeBlink : 0) |
               (puppet.harmonic.isEnabled ? PuppetController::HarmonicMotion : 0);
    };
    // 9 is 8 + 1, two separate bits: it comes back unchanged only if each bit moves its own
    // switch.
    controller->SetEnableParts(9);
    EXPECT_EQ(parts(), 9);
    controller->SetEnableParts(PuppetController::All);
    EXPECT_EQ(parts(), PuppetController::All);
    controller->PlayAnimation("sp_1st_card", 0.2F);
    EXPECT_EQ(parts(), PuppetController::AutoEyeBlink | PuppetController::HarmonicMotion)
        << "the face belongs to the motion";
    // The mask set last must outlive a motion that claims the face: an ordinary motion brings all
    // the parts back without another SetEnableParts.
    controller->PlayAnimation("ac_koutei01", 0.2F);
    EXPECT_EQ(parts(), PuppetController::All);
}

TEST_F(ModelTest, MovesInTimeWithAVoice)
{
    PuppetController* puppet = Make();
    Wait(0.1);
    PuppetMotionData first;
    first.Body = "ac_relax01";
    PuppetMotionData second;
    second.StartTime = 1.5;
    second.Body = "ac_happy01";
    // Shares the start time of 1.5 s with the second entry. Its empty Body must leave "ac_happy01"
    // playing while the blush is added.
    PuppetMotionData third = second;
    third.Body = "";
    third.Shy = "tere_on";
    engine::CancellationSource source;
    const auto played = puppet->SetPuppetMotions({first, second, third}, nullptr, source.Token());
    const auto& animator = *puppet->GetPuppet()->animator;
    // The checks fall at 0.1, 1.4, 1.6 and 2.2 s: the first motion fading in, settled, the second
    // fading in, and everything done.
    Wait(0.1);
    EXPECT_EQ(animator.Next(0)->name, "ac_relax01");
    Wait(1.3);
    EXPECT_EQ(animator.Current(0)->name, "ac_relax01");
    EXPECT_EQ(animator.Next(0), nullptr);
    Wait(0.2);
    EXPECT_EQ(animator.Next(0)->name, "ac_happy01");
    Wait(0.6);
    EXPECT_TRUE(played.IsDone());
    EXPECT_FLOAT_EQ(Value(puppet, "ParamCheek"), 1);

    const auto cancelled = puppet->SetPuppetMotions({first, second}, nullptr, source.Token());
    // The earlier task has already finished with this token, so only the new one is cancelled.
    source.Cancel();
    Wait(0.1);
    EXPECT_EQ(cancelled.Status(), engine::TaskStatus::Canceled);
}

TEST_F(ModelTest, StaysWhenItIsFadedInAgain)
{
    PuppetController* puppet = Make();
    int ended = 0;
    puppet->Fade(0, 0.3F, engine::Ease::Linear, engine::Lasting([&] { ++ended; }));
    Wait(0.1);
    // Replaces the fade-out after 0.1 of its 0.3 s. The callback of the replaced fade still has to
    // run, exactly once, but its end must no longer hide the model.
    puppet->Fade(1, 0.3F);
    Wait(0.5);
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(puppet->GetNode().IsActive());
    EXPECT_FLOAT_EQ(puppet->Image().GetColor().a, 1);
    puppet->Fade(0, 0.1F);
    Wait(0.2);
    EXPECT_FALSE(puppet->GetNode().IsActive());
}

TEST_F(ModelTest, GoesWhereItWasSentLast)
{
    PuppetController* puppet = Make();
    // Taken before any scaling, since SetScale works relative to this size: a scale of 1 has to
    // lead back to it.
    const float size = puppet->GetPuppet()->GetNode().Scale().x;
    puppet->Move({300, 0}, 1);
    puppet->SetScale(3, 1);
    Wait(0.2);
    puppet->Move({-100, 0}, 0.3F);
    puppet->SetScale(1, 0);
    // The first move would end 1 s after its start; this wait reaches 1.2 s, so an old move or
    // scaling still at work would show in the final values.
    Wait(1);
    EXPECT_FLOAT_EQ(puppet->GetLocalPos().x, puppet->GetRealPosVector({-100, 0}).x);
    EXPECT_FLOAT_EQ(puppet->GetPuppet()->GetNode().Scale().x, size);
}

TEST_F(ModelTest, TurnsTowardsTheFinger)
{
    PuppetController* puppet = Make();
    puppet->AddLookFunction({});
    Wait(0.2);
    engine::Input::Get().PointerDown(0, {1600, 450});
    Wait(1);
    EXPECT_GT(Value(puppet, "ParamAngleX"), 25);
    puppet->LookFunction(false);
    Wait(0.2);
    // The look was off for only 0.2 s. If the switch-off were still pending, it would strike
    // during the next wait, which is as long as the one that RemoveLookFunction needs below.
    puppet->LookFunction(true);
    Wait(0.5);
    EXPECT_TRUE(puppet->GetPuppet()->look.isEnabled) << "switched on again in time";
    puppet->RemoveLookFunction();
    Wait(0.5);
    EXPECT_FALSE(puppet->GetPuppet()->look.isEnabled);
    EXPECT_LT(Value(puppet, "ParamAngleX"), 10);
    // The input is reached through a global Get(), so the finger is lifted here and not left
    // pressed for later tests.
    engine::Input::Get().PointerUp(0, {1600, 450});
}

} // namespace
} // namespace k7n
