#include "game/menu/OptionScene.h"

#include "client/assets/FileAssetListManager.h"
#include "client/assets/Loaders.h"
#include "client/frame/AssetNames.h"
#include "client/frame/GameInfo.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/UtilApp.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Stories.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "engine/core/Once.h"
#include "game/menu/VoicePopUps.h"
#include "schema/enums/System.h"
#include "schema/messages/Profile.h"

#include <algorithm>
#include <cmath>

namespace k7n::GlobalMenu {

REGISTER_COMPONENT(OptionSceneView, PopUpBase, popUpContainer, pages, okButton, cancelButton,
                   objectsToHideDuringStory, staminaNotificationToggle, noNotificationInMidnightToggle,
                   saveBatteryToggle, spSkillAutoActivationToggle, spSkillCutInOnceToggle,
                   vibrationSpSkillToggle, vibrationTargetToggle, pieceDarkModeToggle,
                   hiddenHighScoreDirectionToggle, tone, heroineName, textSpeed, storyVoiceDownloadButton,
                   storyVoiceCacheClearButton, dataCacheClearButton)
REGISTER_COMPONENT(OptionSceneLifeTimeScope, MVPLifetimeScope)

// The model

void OptionSceneModel::Initialize()
{
    const SettingInfo& settings = *userData->SettingInfo;
    system = *settings.SettingSystemInfo;
    story = *settings.SettingStoryInfo;
    puzzle = *settings.SettingPuzzleInfo;
    story.HeroineName = userData->ProfileInfo->HeroineName;
    story.LetterSpeed = storyUtil->GetStoryTextSpeedType();
    before = Settings();
}

/// This device keeps the volumes; the server's are a copy.
engine::Shared<SettingInfo> OptionSceneModel::Settings() const
{
    const auto percent = [](float volume) { return static_cast<std::uint32_t>(std::lround(volume * 100)); };
    SettingSystemInfo systemInfo = system;
    systemInfo.BgmVolume = percent(audio->GetBGMVolume(VolumeType::System));
    systemInfo.VoiceVolume = percent(audio->GetVoiceVolume(VolumeType::System));
    systemInfo.ControlSoundVolume = percent(audio->GetSEVolume(VolumeType::System));
    SettingStoryInfo storyInfo = story;
    storyInfo.BgmVolume = percent(audio->GetBGMVolume(VolumeType::Story));
    storyInfo.VoiceVolume = percent(audio->GetVoiceVolume(VolumeType::Story));
    SettingPuzzleInfo puzzleInfo = puzzle;
    puzzleInfo.BgmVolume = percent(audio->GetBGMVolume(VolumeType::Puzzle));
    puzzleInfo.VoiceVolume = percent(audio->GetVoiceVolume(VolumeType::Puzzle));
    puzzleInfo.SoundEffectVolume = percent(audio->GetSEVolume(VolumeType::Puzzle));
    return SettingInfo{systemInfo, storyInfo, puzzleInfo};
}

void OptionSceneModel::ListenTo(VolumeType page)
{
    audio->SwitchVolumeType(page);
    // Stories have no volume of their own for effects: the buttons of the options stay as they are.
    if (page == VolumeType::Story)
        audio->SetSEVolume(audio->GetSEVolume(VolumeType::System), VolumeType::Story);
}

void OptionSceneModel::ReturnVolumes()
{
    const std::string& below = HistoryManager::GetActualSingleSceneName();
    audio->SwitchVolumeType(below == "PuzzleScene"  ? VolumeType::Puzzle
                            : below == "StoryScene" ? VolumeType::Story
                                                    : VolumeType::System);
}

Task<bool> OptionSceneModel::Save()
{
    const auto now = Settings();
    if (Util::Serialize(*now) != Util::Serialize(*before)) {
        const auto call = engine::New<SettingSetAPI>(SettingSetInParam{now});
        if (!co_await apiManager->Send(call, {}) ||
            !co_await gameInfo->Refresh({GameInfoCode::ProfileInfo, GameInfoCode::SettingInfo}))
            co_return false;
        before = now;
        Util::SetFrameRate(system.IsSavingMode);
        Pack().OnSaveAction();
    }
    ReturnVolumes();
    co_return true;
}

void OptionSceneModel::Undo()
{
    const auto set = [this](VolumeType type, std::uint32_t music, std::uint32_t voice) {
        audio->SetBGMVolume(static_cast<float>(music) / 100, type);
        audio->SetVoiceVolume(static_cast<float>(voice) / 100, type);
    };
    const SettingSystemInfo& systemInfo = *before->SettingSystemInfo;
    const SettingPuzzleInfo& puzzleInfo = *before->SettingPuzzleInfo;
    set(VolumeType::System, systemInfo.BgmVolume, systemInfo.VoiceVolume);
    set(VolumeType::Puzzle, puzzleInfo.BgmVolume, puzzleInfo.VoiceVolume);
    set(VolumeType::Story, before->SettingStoryInfo->BgmVolume, before->SettingStoryInfo->VoiceVolume);
    audio->SetSEVolume(static_cast<float>(systemInfo.ControlSoundVolume) / 100, VolumeType::System);
    audio->SetSEVolume(static_cast<float>(puzzleInfo.SoundEffectVolume) / 100, VolumeType::Puzzle);
    ReturnVolumes();
}

void OptionSceneModel::OnDestroy()
{
    if (!before)
        return;
    Undo();
    Util::Save();
}

// The pages

void OptionSceneView::AfterBind()
{
    for (const Page& page : pages)
        SetUp(page);
    SetSwitches();
    tone->Init(model->puzzle.PieceEraseSound);
    heroineName->Init(model->story.HeroineName);
    textSpeed->Init(model->story.LetterSpeed);
    storyVoiceDownloadButton->OnClick.Set(Bind(this, [this] { DownloadVoices().Forget(); }));
    storyVoiceCacheClearButton->OnClick.Set(Bind(this, [this] { AskToClear(CacheType::Voice); }));
    dataCacheClearButton->OnClick.Set(Bind(this, [this] { AskToClear(CacheType::All); }));
    okButton->OnClick.Set(Bind(this, [this] { SaveAndClose().Forget(); }));
    cancelButton->OnClick.Set(Bind(this, &OptionSceneView::CurtainCallBack));

    const VolumeType first = model->Pack().OpenVolumeType;
    for (const auto& object : objectsToHideDuringStory)
        object->SetActive(first != VolumeType::Story);
    std::ranges::find(pages, first, &Page::type)->tab->SetIsOn(true);
    Show(first);
    popUpContainer->CreatePopup<OptionSceneView>();
    OpenWindow().Forget();
}

void OptionSceneView::SetUp(const Page& page)
{
    const auto volumes = page.page->AllInChildren<VolumeSlider>(true);
    for (VolumeSlider* volume : volumes) {
        volume->Init();
        volume->OnSet = Bind(this, [this](SoundType sound) {
            if (sound == SoundType::Voice)
                sampleVoice.Play();
            else if (sound == SoundType::SE)
                PlaySE(CommonSE::Decision);
        });
    }
    page.resetButton->OnClick.Set(Bind(this, [volumes] {
        for (VolumeSlider* volume : volumes)
            volume->Reset();
    }));
    page.tab->Onclick = Bind(this, [this, type = page.type](bool) { Show(type); });
}

void OptionSceneView::Show(VolumeType shown)
{
    sampleVoice.Stop();
    for (const Page& page : pages)
        page.page->SetActive(page.type == shown);
    model->ListenTo(shown);
}

void OptionSceneView::SetSwitches()
{
    const auto bind = [this](SimpleToggle& toggle, bool& value) {
        toggle.SetIsOn(value);
        toggle.Onclick = Bind(this, [&value](bool isOn) { value = isOn; });
    };
    bind(*staminaNotificationToggle, model->system.IsStaminaRecoverNotification);
    bind(*noNotificationInMidnightToggle, model->system.IsNoMidnightNotification);
    bind(*saveBatteryToggle, model->system.IsSavingMode);
    bind(*spSkillAutoActivationToggle, model->puzzle.IsSpSkillAutoActivation);
    bind(*spSkillCutInOnceToggle, model->puzzle.IsSpSkillCutInOnce);
    bind(*vibrationSpSkillToggle, model->puzzle.IsSpSkillGaugeFilledVibration);
    bind(*vibrationTargetToggle, model->puzzle.IsTargetAchievedVibration);
    bind(*pieceDarkModeToggle, model->puzzle.IsPieceDarkMode);
    bind(*hiddenHighScoreDirectionToggle, model->puzzle.IsVisibleHighScoreDirection);
}

// Coming and going

/// Voices that were loaded meanwhile may have taken their place.
void OptionSceneView::OpenCallBack()
{
    for (const std::string_view sheet : {Util::LocalVoice, PieceSounds})
        LoadSheet(std::string(sheet));
}

void OptionSceneView::LoadSheet(const std::string& name)
{
    if (audio->FindCueSheet(name))
        return;
    ownSheets.insert(name);
    const std::string wave = name == PieceSounds ? name + ".awb" : "";
    audio->AddCueSheet({name, name + ".acb", wave}).Forget();
}

void OptionSceneView::OnDestroy()
{
    sampleVoice.Stop();
    for (const std::string& sheet : ownSheets)
        audio->RemoveCueSheet(sheet);
    PopUpBase::OnDestroy();
}

void OptionSceneView::CurtainCallBack()
{
    if (IsLeaving() || isSaving)
        return;
    model->Undo();
    Leave(model->Pack().OnCloseAction).Forget();
}

Task<> OptionSceneView::SaveAndClose()
{
    if (IsLeaving())
        co_return;
    const engine::Once turn(isSaving);
    if (!turn)
        co_return;
    const bool isSaved = co_await model->Save();
    if (isSaved)
        co_await Leave(model->Pack().OnCloseAction);
}

// Downloaded files

Task<> OptionSceneView::DownloadVoices()
{
    const TouchBlock::Hold hold;
    const auto catalogue = co_await FileAssetListManager::GetFileAssetList(false);
    if (!catalogue)
        co_return;
    const auto cached = SoundLoader::GetVoiceStoryCache();
    std::vector<FileAssetList::Info> missing;
    std::ranges::copy_if(catalogue->Files(), std::back_inserter(missing), [&cached](const auto& info) {
        const std::string& name = info->filename;
        return name.find(SoundLoader::VoiceStoryFilePrefix) != name.npos && name.find(".acb") != name.npos &&
               std::ranges::find(cached, name) == cached.end();
    });
    const float size = DownloadSize(missing);
    popUpContainer->CreatePopup<VoiceDownloadPopUp>()->Open(
        size, Bind(this, [this, missing] { LoadVoices(missing).Forget(); }), {}, false);
}

Task<> OptionSceneView::LoadVoices(std::vector<FileAssetList::Info> missing)
{
    co_await popUpContainer->CreatePopup<VoiceLoadingPopUp>()->Open(std::move(missing));
}

void OptionSceneView::AskToClear(CacheType what)
{
    Title::TitleClearCachePopUp* question = what == CacheType::Voice
                                                ? popUpContainer->CreatePopup<VoiceClearCachePopUp>()
                                                : popUpContainer->CreatePopup<Title::TitleClearCachePopUp>();
    question->Open(Bind(this, [this, what] { Clear(what).Forget(); }));
}

/// Without its files the game has to start anew.
Task<> OptionSceneView::Clear(CacheType what)
{
    co_await popUpContainer->CreatePopup<Title::TitleClearingCachePopUp>()->Open(what);
    auto* told = popUpContainer->CreatePopup<Title::TitleClearCacheCompletePopUp>();
    if (what == CacheType::Voice)
        co_return told->Open();
    told->Open(Bind(this, [this] {
        model->Undo();
        SceneLoaderManager::Instance->OpenScene("TitleScene", LoadSceneMode::Single);
    }));
}

} // namespace k7n::GlobalMenu
