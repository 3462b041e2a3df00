/*
 * Steps particle effects, tweens and animator clips through the fixture's loop and checks particle
 * counts, drawn pixels and logged errors. Make puts an effect on a fresh node below the shared
 * canvas, and Run then moves time on in steps of 0.05 s. The global operators new and delete are
 * replaced for the whole program, so that the last test can demand that settled frames take
 * nothing from the heap.
 */
#include "engine/anim/Animator.h"
#include "engine/anim/Particles.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "tests/draw/DrawFixture.h"
#include "tests/harness/TemporaryFolder.h"

#include <atomic>
#include <cstdlib>

using namespace engine;

namespace {

// Never reset, so only the difference of two readings means something.
std::atomic<int> allocations;

} // namespace

void* operator new(std::size_t size, const std::nothrow_t&) noexcept
{
    // Counted here alone: the throwing form below passes through this one. A size of 0 becomes 1,
    // because malloc(0) may return null, which would look like a lack of memory.
    ++allocations;
    return std::malloc(size ? size : 1);
}
void* operator new(std::size_t size)
{
    if (void* memory = operator new(size, std::nothrow))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept
{
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}

namespace {

struct ParticleTest : DrawTest
{
    ParticleTest() : DrawTest(1600, 900) {}

    ParticleSystem* Make(std::string_view effect, Vec2 place = {})
    {
        Node* node = canvas->AddChild("Effect");
        node->SetAnchoredPosition(place);
        auto* system = node->AddComponent<ParticleSystem>();
        system->SetEffect(effect);
        return system;
    }
    /// An effect with this one emitter.
    ParticleSystem* Make(const Emitter& emitter)
    {
        auto* system = canvas->AddChild("Effect")->AddComponent<ParticleSystem>();
        system->SetEmitters({emitter});
        return system;
    }
    void Run(double seconds)
    {
        // Sums of 0.05 aren't exact; the 1e-9 keeps one that falls just short of the end from
        // costing an extra frame.
        for (double at = 0; at < seconds - 1e-9; at += 0.05)
            loop.Frame(0.05);
    }

    Node* canvas = AddCanvas();
};

} // namespace

TEST_F(ParticleTest, ShippedEffectsShowSomethingAndEnd)
{
    const int errors = LoggedErrorCount();
    auto* sky = Add<BoxGraphic>(canvas, {0, 0, 1600, 900});
    sky->radius = 0;
    sky->fill = Color::FromRgb(0x14142B);
    const Bitmap empty = Draw();
    for (const auto& [name, isEndless] : {std::pair{"TapRing", false},
                                          {"StarBurst", false},
                                          {"Confetti", false},
                                          {"Sparkle", true},
                                          {"Bokeh", true}}) {
        // A strip of moments, to look at.
        std::vector<ParticleSystem*> moments;
        for (int i = 0; i < 6; ++i) {
            // Three columns and two rows: i = 4 stands at (0, -225) and shows the moment 0.52 s.
            moments.push_back(Make(name, {-533 + 533 * static_cast<float>(i % 3), i < 3 ? 225.0F : -225}));
            moments.back()->Simulate(0.04F + 0.12F * static_cast<float>(i));
        }
        const Bitmap picture = Draw();
        Keep(picture, name);
        EXPECT_NE(picture.pixels, empty.pixels) << name;
        for (ParticleSystem* moment : moments)
            moment->GetNode().Destroy();

        auto* system = Make(name);
        int finished = 0;
        system->finished.Add(engine::Lasting([&] { ++finished; }));
        // An endless effect finishes only after Stop. The second check wants 1 for both kinds, so
        // stopping an effect that has ended must not announce its end again.
        Run(8);
        EXPECT_EQ(finished, isEndless ? 0 : 1) << name;
        system->Stop();
        Run(12);
        EXPECT_EQ(finished, 1) << name;
        EXPECT_FALSE(system->IsAlive()) << name;
        system->GetNode().Destroy();
    }
    EXPECT_EQ(LoggedErrorCount(), errors);
}

TEST_F(ParticleTest, EmitsByRateAndInBursts)
{
    Emitter emitter;
    emitter.rate = 40;
    // Falls between two frames. After 1 s, 0.475 s of emission at 40 a second give 19, plus the
    // first burst of 3; the second is due at 1.025 s. With a life of 10 s no particle is lost
    // while counting.
    emitter.delay = 0.525F;
    emitter.duration = 1;
    emitter.life = {10, 10};
    emitter.bursts = {{0, {3, 3}}, {0.5F, {2, 2}}};
    auto* system = Make(emitter);
    Run(0.5);
    EXPECT_EQ(system->Count(), 0);
    Run(0.5);
    EXPECT_NEAR(system->Count(), 3 + 19, 1);
    Run(2);
    EXPECT_NEAR(system->Count(), 5 + 40, 1);
    EXPECT_FALSE(system->IsEmitting());

    emitter.loop = true;
    emitter.rate = 0;
    emitter.delay = 0;
    system = Make(emitter);
    // Stops short of 3 s, where a fourth round would begin: three rounds of 3 + 2 make 15.
    Run(2.95);
    EXPECT_EQ(system->Count(), 15) << "Bursts come again in each round.";
    emitter.most = 7;
    system = Make(emitter);
    Run(5);
    EXPECT_EQ(system->Count(), 7);
}

TEST_F(ParticleTest, PlaysStopsAndPausesWithWhatLiesBelow)
{
    Emitter emitter;
    emitter.rate = 20;
    emitter.loop = true;
    emitter.life = {0.5F, 0.5F};
    auto* system = Make(emitter);
    auto* child = system->GetNode().AddChild("Child")->AddComponent<ParticleSystem>();
    child->SetEmitters({emitter});
    // Called on the parent alone, but the child must follow. At 20 a second and a life of 0.5 s,
    // about 10 particles live at a time.
    system->Play();
    Run(1);
    EXPECT_GT(child->Count(), 5);
    system->Pause();
    const int count = child->Count();
    Run(1);
    EXPECT_EQ(child->Count(), count);
    system->Play();
    system->Stop();
    // Shorter than the life of 0.5 s, so the youngest particles are still there. The later run of
    // 0.5 s outlasts them, which ends the wait and lets the child remove its node.
    Run(0.25);
    EXPECT_TRUE(system->IsAlive());
    EXPECT_GT(child->Count(), 0) << "What lives fades by itself.";
    child->destroysItself = true;
    const Ref<Node> node = &child->GetNode();
    const auto end = system->WaitForEnd();
    Run(0.5);
    EXPECT_TRUE(end.IsDone());
    EXPECT_FALSE(node);
    system->Play();
    EXPECT_TRUE(system->IsEmitting());
    system->Clear();
    EXPECT_EQ(system->Count(), 0);
}

TEST_F(ParticleTest, TrailsStayWhereTheyWere)
{
    Emitter emitter;
    emitter.life = {9, 9};
    emitter.size = {20, 20};
    emitter.picture = "square";
    emitter.bursts = {{0, {1, 1}}};
    emitter.staysBehind = true;
    auto* system = Make(emitter);
    loop.Frame();
    // Must not touch the particle already born: it still covers pixel (800, 450), the middle of
    // the picture.
    system->GetNode().SetAnchoredPosition({300, 100});
    system->GetNode().SetScale(0.5F);
    loop.Frame();
    EXPECT_EQ(At(Draw(), 800, 450), (Color{1, 1, 1, 1}));
    emitter.staysBehind = false;
    system->SetEmitters({emitter});
    system->GetNode().SetAnchoredPosition({-300, 0});
    loop.Frame();
    const Bitmap picture = Draw();
    EXPECT_EQ(At(picture, 800, 450), (Color{0, 0, 0, 1}));
}

TEST_F(ParticleTest, AbsurdNumbersHangNobody)
{
    Emitter emitter;
    emitter.rate = 1e11F;
    emitter.duration = 1e12F;
    emitter.bursts = {{0, {1e9F, 1e9F}}};
    emitter.loop = emitter.isWarm = true;
    // No frame has run: the warm start alone fills the system, and the count stops at 5000 though
    // the emitter sets no limit here.
    EXPECT_EQ(Make(emitter)->Count(), 5000);
}

TEST_F(ParticleTest, TweensAndClipsReachGraphics)
{
    auto* image = Add<Image>(canvas, {0, 0, 100, 100});
    Node& node = image->GetNode();
    auto* group = canvas->AddComponent<CanvasGroup>();
    Tweens::Fade(group, 0.5F, 0);
    Tweens::Fade(image, 0.25F, 0);
    Tweens::Fill(image, 0.75F, 0);
    EXPECT_EQ(group->Alpha(), 0.5F);
    EXPECT_EQ(image->GetColor(), (Color{1, 1, 1, 0.25F}));
    EXPECT_EQ(image->FillAmount(), 0.75F);
    Tweens::ChangeColor(image, {1, 0, 0, 1}, 1).SetEase(Ease::Linear);
    Run(0.5);
    // Halfway from {1, 1, 1, 0.25} to {1, 0, 0, 1}: alpha is (0.25 + 1) / 2 = 0.625.
    EXPECT_EQ(image->GetColor(), (Color{1, 0.5F, 0.5F, 0.625F}));

    Tweens::Kill(image);

    const k7n::TemporaryFolder folder;
    // The content folder is pointed here below, so the existing shaders have to come along.
    std::filesystem::copy("content/shaders", folder / "shaders");
    WriteFile(folder / "shaders/Cover.glsl", "uniform float _FadeTime;\n"
                                             "vec4 Shade(vec4 color) { return vec4(_FadeTime); }\n");
    WriteFile(folder / "animations/Card.xml", R"(<animator><state name="a">
        <track alpha="0: 0.5" fill="0: 0.5" color="0: #00FF0000; 1: #00FF00 Linear" />
        <track material._FadeTime="0: 0; 1: 1 Linear" />
    </state></animator>)");
    Folders::Get().content = folder;
    image->SetMaterial(Material::Make("Cover"));
    node.AddComponent<Animator>()->SetController("Card");
    Run(0.5);
    EXPECT_EQ(image->FillAmount(), 0.5F);
    EXPECT_NEAR(image->GetColor().a, 0.5F, 0.01F);
    EXPECT_EQ(image->GetColor().g, 1);
    EXPECT_NEAR(image->GetMaterial()->GetFloat("_FadeTime"), 0.5F, 0.01F);
    Tweens::ChangeFloat(image->GetMaterial(), "_FadeTime", 3, 0);
    EXPECT_EQ(image->GetMaterial()->GetFloat("_FadeTime"), 3);
}

TEST_F(ParticleTest, FramesAllocateNothing)
{
    Emitter emitter;
    emitter.rate = 200;
    emitter.loop = true;
    emitter.isWarm = true;
    emitter.sizeOverLife = Curve(Ease::OutBack);
    auto* system = Make(emitter);
    auto* image = Add<Image>(canvas, {0, 0, 100, 100});
    auto* group = canvas->AddComponent<CanvasGroup>();
    for (int i = 0; i < 50; ++i) {
        Tweens::Move(&image->GetNode(), {100, 100}, 1).SetLoops(-1, LoopType::Yoyo);
        Tweens::Fade(group, 0.5F, 1).SetLoops(-1);
        Sequence().Append(Tweens::Scale(&image->GetNode(), 2, 0.3F)).AppendInterval(0.1F).SetLoops(-1);
    }
    // Gives buffers time to reach their working size. The loops above are endless, so the measured
    // run has the same load.
    Run(2);
    const int before = allocations;
    Run(2);
    EXPECT_EQ(allocations - before, 0);
    EXPECT_GT(system->Count(), 150);
}
