#pragma once

#include "client/assets/FileAssetList.h"
#include "client/frame/packs/Menu.h"
#include "client/ui/PopUp.h"
#include "client/ui/SimpleToggle.h"
#include "game/menu/OptionWidgets.h"
#include "schema/messages/Settings.h"

#include <set>
#include <string>
#include <vector>

namespace k7n {
class AudioManager;
enum class CacheType : std::int32_t;
class IApiManager;
class IGameInfo;
class IStoryUtil;
} // namespace k7n

/// The options. Volumes change at once, everything else with the button that saves; whoever leaves by another
/// way has it all as before.
namespace k7n::GlobalMenu {

class OptionSceneModel : public Model
{
public:
    // What the player changes.
    SettingSystemInfo system;
    SettingStoryInfo story;
    SettingPuzzleInfo puzzle;

    void Initialize() override;
    OptionSceneDataPack& Pack() { return sceneDataPack->GetData<OptionSceneDataPack>(); }
    /// Sounds have the volumes of this page from now on.
    void ListenTo(VolumeType page);
    /// False when it has failed, of which the player has been told.
    Task<bool> Save();
    void Undo();

protected:
    /// Whoever was led elsewhere hasn't confirmed his changes.
    void OnDestroy() override;

private:
    /// What the server is to keep.
    engine::Shared<SettingInfo> Settings() const;
    /// The sounds of the screen below.
    void ReturnVolumes();

    Inject<IApiManager> apiManager;
    Inject<IGameInfo> gameInfo;
    Inject<IUserData> userData;
    Inject<IStoryUtil> storyUtil;
    Inject<AudioManager> audio;
    engine::Shared<SettingInfo> before; ///< As it was confirmed last.
};

class OptionSceneView : public PopUpBase
{
    COMPONENT(OptionSceneView)

public:
    Ref<OptionSceneModel> model; ///< Holds what is being set.

    void AfterBind() override;
    void CurtainCallBack() override;
    void OpenCallBack() override;

protected:
    void OnDestroy() override;

private:
    struct Page
    {
        VolumeType type = VolumeType::System;
        Ref<SimpleToggle> tab;
        Ref<engine::Node> page;
        Ref<MainButton> resetButton;
        FIELDS(type, tab, page, resetButton)
    };
    void SetUp(const Page& page);
    void Show(VolumeType shown);
    void SetSwitches();
    void LoadSheet(const std::string& name);
    Task<> SaveAndClose();
    Task<> DownloadVoices();
    Task<> LoadVoices(std::vector<FileAssetList::Info> missing);
    void AskToClear(CacheType what);
    Task<> Clear(CacheType what);

    Inject<AudioManager> audio;
    Ref<PopUpContainer> popUpContainer;
    std::vector<Page> pages;
    Ref<MainButton> okButton;
    Ref<MainButton> cancelButton;
    std::vector<Ref<engine::Node>> objectsToHideDuringStory;

    Ref<SimpleToggle> staminaNotificationToggle;
    Ref<SimpleToggle> noNotificationInMidnightToggle;
    Ref<SimpleToggle> saveBatteryToggle;
    Ref<SimpleToggle> spSkillAutoActivationToggle;
    Ref<SimpleToggle> spSkillCutInOnceToggle;
    Ref<SimpleToggle> vibrationSpSkillToggle;
    Ref<SimpleToggle> vibrationTargetToggle;
    Ref<SimpleToggle> pieceDarkModeToggle;
    Ref<SimpleToggle> hiddenHighScoreDirectionToggle;
    Ref<ToneChoice> tone;
    Ref<HeroineNameField> heroineName;
    Ref<TextSpeedChoice> textSpeed;
    Ref<MainButton> storyVoiceDownloadButton;
    Ref<MainButton> storyVoiceCacheClearButton;
    Ref<MainButton> dataCacheClearButton;

    bool isSaving = false;
    SampleVoice sampleVoice;
    std::set<std::string> ownSheets; ///< That nobody had loaded before.
};

class OptionScenePresenter : public Presenter<OptionSceneView, OptionSceneModel>
{
public:
    explicit OptionScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override { view->model = model; }
};

class OptionSceneLifeTimeScope
    : public MVPLifetimeScope<OptionScenePresenter, OptionSceneModel, OptionSceneView>
{
    COMPONENT(OptionSceneLifeTimeScope)
};

} // namespace k7n::GlobalMenu
