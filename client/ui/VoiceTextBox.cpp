/*
 * Fills a box with a speaker's name and line, and fades it in or out.
 */
#include "client/ui/VoiceTextBox.h"

#include "client/frame/UtilText.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

namespace k7n {

REGISTER_COMPONENT(VoiceTextBox, Component, nameText, voiceText, nameGround, canvasGroup)

void VoiceTextBox::Init(std::string_view name, std::string_view voice)
{
    GetNode().SetActive(true);
    nameText->SetText(name);
    // The text holds a backslash and an "n" as two characters, not a real line break; the label
    // gets the tag instead.
    voiceText->SetText(Util::ReplaceAll(std::string(voice), "\\n", "<br>"));
}

void VoiceTextBox::Init(std::string_view name, std::string_view voice, const engine::Color& color)
{
    if (nameGround) {
        nameGround->fill = color;
        nameGround->SetDirty();
    }
    Init(name, voice);
}

void VoiceTextBox::SetVisible(bool value)
{
    // Only the opacity changes here. The node stays active when faded out, unlike after Close, and
    // Init doesn't bring the opacity back.
    engine::Tweens::Fade(canvasGroup, value ? 1.0F : 0.0F, 0.25F).SetEase(engine::Ease::OutQuad);
}

} // namespace k7n
