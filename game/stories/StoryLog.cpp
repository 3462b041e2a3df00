#include "game/stories/StoryLog.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/services/Stories.h"
#include "client/ui/MainButton.h"
#include "engine/core/Loop.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/stories/StoryController.h"
#include "game/stories/StoryVoiceUtil.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <algorithm>

namespace k7n::Story {

REGISTER_COMPONENT(StoryLogContent, engine::Component, cast, ground, face, heroine, unseen, speakerNameText,
                   chatContent, dialogueText, limeContent, limeDialogueText, limeStamp, voiceButton)
REGISTER_COMPONENT(StoryLogContentLoop, MultiSizeDynamicContentLoopVertical<StoryLog>)
REGISTER_COMPONENT(StoryLogWindow, engine::Component, ground, closeButton, logContentLoop, titleText,
                   subTitleText, slash)

// What was said

std::vector<std::string> StoryLog::Voices(const std::string& name)
{
    return Voices(std::vector{name});
}

std::vector<std::string> StoryLog::Voices(const std::vector<std::string>& names)
{
    std::vector<std::string> voices = names;
    std::erase(voices, "");
    return voices;
}

// A line

void StoryLogContent::Awake()
{
    voiceButton->OnClick.Set({this, [this] { OnPlayVoice(info); }});
}

void StoryLogContent::UpdateInfo(const StoryLog& storyLog)
{
    const bool isMessage = storyLog.isLime && !storyLog.Stamp;
    chatContent->SetActive(!storyLog.isLime);
    limeContent->SetActive(isMessage);
    limeStamp->GetNode().SetActive(storyLog.isLime && storyLog.Stamp);
    limeStamp->SetSprite(storyLog.Stamp);
    speakerNameText->SetText(storyLog.SpeakerName);
    ShowFace(storyLog);
    dialogueText->SetText(storyLog.isLime ? std::string() : storyLog.Dialogue);
    limeDialogueText->SetText(storyLog.Dialogue);
    voiceButton->GetNode().SetActive(!storyLog.VoiceFileNames.empty());
    if (isMessage) {
        constexpr engine::Vec2 around{60, 34};
        limeContent->SetSize(limeDialogueText->PreferredSize() + around);
    }
    SetSizeByInfo();
}

void StoryLogContent::ShowFace(const StoryLog& storyLog)
{
    const std::string_view name = storyLog.SpeakerName;
    heroine->SetActive(storyLog.isHeroine);
    cast->SetActive(false);
    unseen->SetActive(!name.empty() && !storyLog.isHeroine);
    if (storyLog.isHeroine)
        return;
    for (const MstCharacter& character : table->MstCharacterTable->All()) {
        if (std::string_view(character.CharacterNameJpn) != name)
            continue;
        cast->SetActive(true);
        unseen->SetActive(false);
        ground->SetColor(ColorUtil::GetCharacterColor(character.CharacterId));
        face->SetSprite("characters/bustup_" + std::to_string(static_cast<int>(character.CharacterId)));
    }
}

/// As high as its text.
void StoryLogContent::SetSizeByInfo()
{
    constexpr float stamp = 152;
    constexpr float oneLine = 96;
    constexpr float around = 46;
    const engine::Label& text = info.isLime ? *limeDialogueText : *dialogueText;
    const float height = info.Stamp ? stamp : std::max(oneLine, text.PreferredSize().y + around);
    SetSize({GetNode().Size().x, height});
}

void StoryLogContentLoop::ContentSetInfo(Content& item, const StoryLog& info)
{
    if (auto* row = dynamic_cast<StoryLogContent*>(&item)) {
        row->OnPlayVoice = OnPlayVoice;
        row->UpdateInfo(info);
    }
}

void StoryLogContentLoop::SetScrollBottom()
{
    Scroll().SetNormalizedPosition({0, 0});
    UpdateContentPosition();
}

// The window

void StoryLogWindow::Initialize(StoryController* value)
{
    story = value;
    ground->SetMaterial(engine::Material::Make("Grabbed"));
    closeButton->OnClick.Set({this, &StoryLogWindow::Close});
    logContentLoop->OnPlayVoice = {
        this, [this](const StoryLog& log) { PlayLogVoices(log, voices.Renew()).Forget(); }};
    logContentLoop->Init(logList);
}

void StoryLogWindow::AddLog(StoryLog log)
{
    if (story->Sounds().voices.empty())
        log.VoiceFileNames.clear(); // Nothing could be heard.
    logList.Add(std::move(log));
}

void StoryLogWindow::SetTitle(const std::string& title, const std::string& subTitle)
{
    titleText->SetText(title);
    subTitleText->SetText(subTitle);
    slash->SetActive(!subTitle.empty());
}

void StoryLogWindow::Open()
{
    story->GrabStage(true);
    GetNode().SetActive(true);
    logContentLoop->SetScrollBottom();
}

void StoryLogWindow::Close()
{
    voices.Renew();
    story->GrabStage(false);
    GetNode().SetActive(false);
    OnClose();
}

Task<> StoryLogWindow::PlayLogVoices(StoryLog log, CancellationToken token)
{
    for (const std::string& name : log.VoiceFileNames) {
        const Ref<engine::AudioPlayer> voice =
            storyVoiceUtil->PlayVoice(story->Sounds().voices, name, DestroyToken(),
                                      Bind(log.LipSyncController, &IStoryLipSyncController::StopLipSync));
        co_await engine::WaitUntil([voice] { return !IsSounding(voice); }, token);
    }
}

} // namespace k7n::Story
