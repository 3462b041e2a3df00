#pragma once

#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

namespace engine {

/// Scenes that are really drawn, without a window.
struct DrawTest : testing::Test
{
    Loop loop;
    Own<SceneManager> scenes = New<SceneManager>();
    Own<Renderer> renderer;

    explicit DrawTest(int width = 400, int height = 300)
    {
        Folders::Get().content = "content";
        Renderer::Settings settings;
        settings.width = width;
        settings.height = height;
        settings.isHeadless = true;
        renderer = Renderer::Make(settings);
    }

    /// A canvas whose units are the picture's pixels.
    Node* AddCanvas()
    {
        auto* canvas = scenes->Persistent().AddRoot("Canvas")->AddComponent<Canvas>();
        canvas->SetMode(Canvas::Mode::Overlay);
        canvas->SetReferenceSize(renderer->ScreenSize());
        return &canvas->GetNode();
    }
    /// Adds a node with a graphic at a place from the canvas's lower left corner.
    template <class T>
    static T* Add(Node* parent, Rect place)
    {
        Node* node = parent->AddChild("Graphic");
        node->SetAnchors({0, 0}, {0, 0});
        node->SetPivot({0, 0});
        node->SetAnchoredPosition(place.Min());
        node->SetSizeDelta(place.Size());
        return node->AddComponent<T>();
    }

    Bitmap Draw()
    {
        renderer->DrawFrame();
        return renderer->Capture();
    }
    /// The colour at a place from the lower left corner.
    static Color At(const Bitmap& picture, int x, int y)
    {
        const std::size_t at =
            (static_cast<std::size_t>(picture.height - 1 - y) * static_cast<std::size_t>(picture.width) +
             static_cast<std::size_t>(x)) *
            4;
        const std::uint8_t* p = picture.pixels.data() + at;
        return {p[0] / 255.0F, p[1] / 255.0F, p[2] / 255.0F, p[3] / 255.0F};
    }
    /// Keeps a picture to look at, if K7N_PICTURES names a folder.
    static void Keep(const Bitmap& picture, const std::string& name)
    {
        if (const char* folder = std::getenv("K7N_PICTURES"))
            WriteFile(std::filesystem::path(folder) / (name + ".png"), picture.EncodePng());
    }
};

} // namespace engine
