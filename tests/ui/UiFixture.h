/*
 * Sets up a headless engine with one overlay canvas and turns short calls into pointer events
 * followed by frames. Press, Move and Release each hand one event to the input and run one frame,
 * and Tap and Drag are built from them, so a test can check the effect right after the call.
 */
#pragma once

#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Pointer.h"

#include <gtest/gtest.h>

namespace engine {

/// A canvas of 1600 x 900 units on a screen of as many pixels, which nobody draws, and a finger.
struct UiTest : testing::Test
{
    // Declared first and therefore destroyed last, after the scenes, the renderer and the input.
    Loop loop;
    Own<SceneManager> scenes = New<SceneManager>();
    Own<Renderer> renderer;
    Own<Input> input;
    Node* canvas = nullptr;

    UiTest()
    {
        Folders::Get().content = "content";
        Renderer::Settings settings;
        settings.isHeadless = true;
        settings.isDrawing = false;
        renderer = Renderer::Make(settings);
        input = Input::Make();
        canvas = scenes->Persistent().AddRoot("Canvas");
        canvas->AddComponent<Canvas>()->SetMode(Canvas::Mode::Overlay);
        loop.Frame();
    }

    /// A node at a place from the canvas's (or its parent's) lower left corner.
    static Node* AddNode(Node* parent, std::string name, Rect place)
    {
        Node* node = parent->AddChild(std::move(name));
        // With anchors and pivot in the lower left corner, the anchored position is the place's
        // corner and the size delta is its full size.
        node->SetAnchors({0, 0}, {0, 0});
        node->SetPivot({0, 0});
        node->SetAnchoredPosition(place.Min());
        node->SetSizeDelta(place.Size());
        return node;
    }
    static Node* AddBox(Node* parent, std::string name, Rect place)
    {
        Node* node = AddNode(parent, std::move(name), place);
        node->AddComponent<BoxGraphic>();
        return node;
    }

    void Press(Vec2 at, int finger = 0)
    {
        input->PointerDown(finger, at);
        loop.Frame();
    }
    void Move(Vec2 to, int finger = 0)
    {
        input->PointerMove(finger, to);
        loop.Frame();
    }
    void Release(Vec2 at, int finger = 0)
    {
        input->PointerUp(finger, at);
        loop.Frame();
    }
    void Tap(Vec2 at)
    {
        Press(at);
        Release(at);
    }
    void Drag(Vec2 from, Vec2 to, int frames = 5)
    {
        Press(from);
        // Starts at 1 so that the last move lands on the target: from 350 to 130 in five frames
        // gives 306, 262, 218, 174 and 130.
        for (int i = 1; i <= frames; ++i)
            Move(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
        Release(to);
    }
    void Wait(double seconds)
    {
        // Counts sixty frames to a second and drops fractions: 0.1F gives six frames, and less
        // than a sixtieth gives none.
        for (int i = 0; i < static_cast<int>(seconds * 60); ++i)
            loop.Frame();
    }
};

} // namespace engine
