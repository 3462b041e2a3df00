/*
 * Times a frame of the same loop three ways: with nothing moving, with a thousand nodes set by
 * hand, and with looping tweens on those nodes. The idle time is taken off the other two, so the
 * ratio compares only what the moving costs. The tweens stay active once started, so their
 * measurement has to come last.
 */
#include "engine/anim/Tween.h"
#include "engine/scene/Scene.h"

#include <chrono>
#include <cstdio>

using namespace engine;

namespace {

constexpr int Count = 1000;
constexpr int Frames = 2000;

/// Microseconds of one frame.
template <class F>
double Measure(F frame)
{
    // A hundred frames go by untimed, so that first-time costs stay out of the mean.
    for (int i = 0; i < 100; ++i)
        frame(i);
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < Frames; ++i)
        frame(i);
    const std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - start;
    return time.count() / Frames;
}

} // namespace

/// What it costs to let a thousand nodes move by tweens, beside moving them by hand.
int main()
{
    Loop loop;
    const auto scenes = New<SceneManager>();
    Node* root = scenes->Persistent().AddRoot("Root");
    std::vector<Node*> nodes;
    for (int i = 0; i < Count; ++i)
        nodes.push_back(root->AddChild("Node"));

    const double idle = Measure([&](int) { loop.Frame(); });
    const double byHand = Measure([&](int frame) {
        loop.Frame();
        for (Node* node : nodes)
            node->SetAnchoredPosition({static_cast<float>(frame), Evaluate(Ease::OutQuad, 0.3F)});
    });
    // A loop count of -1 keeps each tween going past its duration of 1.
    for (Node* node : nodes)
        Tweens::Move(node, {100, 100}, 1).SetLoops(-1, LoopType::Yoyo);
    const double tweens = Measure([&](int) { loop.Frame(); });

    std::printf("%d moving nodes, microseconds a frame\n", Count);
    std::printf("  by hand  %7.1f   1.0\n", byHand - idle);
    std::printf("  tweens   %7.1f   %.1f\n", tweens - idle, (tweens - idle) / (byHand - idle));
}
