#pragma once

#include "client/frame/Mvp.h"
#include "engine/draw/Canvas.h"

#include <string_view>

namespace engine {
class BoxGraphic;
class Label;
} // namespace engine

namespace k7n {

/// What a character says outside of stories, with his name. It grows downwards with the line.
class VoiceTextBox : public engine::Component
{
    COMPONENT(VoiceTextBox)

public:
    void Init(std::string_view name, std::string_view voice);
    /// The same, with the name on the character's own colour.
    void Init(std::string_view name, std::string_view voice, const engine::Color& color);
    void SetVisible(bool value);
    void Close() { GetNode().SetActive(false); }

private:
    Ref<engine::Label> nameText;
    Ref<engine::Label> voiceText;
    engine::Optional<engine::BoxGraphic> nameGround;
    Ref<engine::CanvasGroup> canvasGroup;
};

} // namespace k7n
