/*
 * Lays out the screen on which the player pages through cast profiles while files download. The
 * model reads its data pack and inherits the download steps from DownloadFlowModel; the presenter
 * hands the view the character id, while DownloadFlowPresenter wires the view's loading bar and
 * cancel token to the model. So progress runs from model to view and the token from view to model:
 * cancelling the view's source also ends the download.
 */
#pragma once

#include "client/downloads/DownloadFlow.h"
#include "client/media/StaffTimelines.h"
#include "client/ui/MainButton.h"

#include <string>
#include <string_view>

namespace k7n {
class AudioManager;
}

/// Downloads while the player pages through the profiles of the cast.
namespace k7n::Download {

struct DownLoadStaffDetailSceneDataPack
{
    CharacterId id{};
    std::string nextScene;
    Own<FileAssetList> fileAssetList;
};

class DownLoadStaffDetailSceneModel : public DownloadFlowModel
{
public:
    DownLoadStaffDetailSceneDataPack dataPack;

    // Reads the pack under its exact type, so the scene that opens this one has to pass a
    // DownLoadStaffDetailSceneDataPack. This must have run before BindToView copies the id, or the
    // view would get the zero id.
    void Initialize() override { dataPack = sceneDataPack->GetData<DownLoadStaffDetailSceneDataPack>(); }
    void AfterBind() override;
};

/// The words of one profile.
class ProfileLines : public engine::Component
{
    COMPONENT(ProfileLines, Component, belongImg, belong, singleWord, characterName, characterNameEn, cvName,
              personalInfo, ageTitle, age, dateOfBirthTitle, dateOfBirth, profile, voiceBtn)

public:
    void Show(const LocalCharacterResourceInfo& info, char nameSeparator);

    Ref<engine::BoxGraphic> belongImg;
    Ref<engine::Label> belong;
    Ref<engine::Label> singleWord;
    Ref<engine::Label> characterName;
    Ref<engine::Label> characterNameEn;
    Ref<engine::Label> cvName;
    Ref<engine::BoxGraphic> personalInfo;
    Ref<engine::Label> ageTitle;
    Ref<engine::Label> age;
    Ref<engine::Label> dateOfBirthTitle;
    Ref<engine::Label> dateOfBirth;
    Ref<engine::Label> profile;
    Ref<MainButton> voiceBtn;
};

class DownLoadStaffDetailSceneView : public View
{
    // Lists the fields that refer to scene objects. The injected services, id, cts and page stay
    // out, as they are set by code.
    COMPONENT(DownLoadStaffDetailSceneView, View, lins, character, canvasGroup, curtain, background,
              profileParent, timeLineController, loadingBar, nowLoading, nowLoading_Dot, right_arrow,
              left_arrow)

public:
    CharacterId id{};

    void Initialize() override;
    void AfterBind() override;
    // Hands out a plain pointer. DownloadFlowPresenter wraps it in a Ref and tests it at each
    // report, since a late report may find the bar gone.
    LoadingBarContent* GetLoadingBar() const { return loadingBar; }
    CancellationToken GetCancelToken() const { return cts.Token(); }
    int Page() const { return page; }

    /// The picture behind the members of a department.
    static std::string_view GetBGNameFormGroupCode(CharacterGroupCode groupCode);
    static engine::Color GetBelongColor(CharacterGroupCode groupCode);

protected:
    void OnDestroy() override;

private:
    Task<> ChangePage(int step);
    void StaffDetailAnimation();
    void SetUpProfile(const LocalCharacterResourceInfo& info);
    void SettingCharacterPosition(CharacterId characterId);
    Task<> PlayGreeting();

    Inject<IDownLoadUtil> downLoadUtil;
    Inject<ITextUtil> textUtil;
    Inject<AudioManager> audio;
    /// For names on one line, and for those whose words stand below one another.
    std::vector<Ref<ProfileLines>> lins;
    Ref<engine::Image> character;
    Ref<engine::CanvasGroup> canvasGroup;
    Ref<engine::Image> curtain;
    Ref<engine::Image> background;
    Ref<engine::Node> profileParent;
    Ref<TimeLine::StaffDetailTimeLineController> timeLineController;
    Ref<LoadingBarContent> loadingBar;
    Ref<engine::Label> nowLoading;
    Ref<engine::Label> nowLoading_Dot;
    Ref<MainButton> right_arrow;
    Ref<MainButton> left_arrow;
    // StartDownload asks for the token once, at its start, so this source has to be set up before
    // then.
    engine::CancellationSource cts;
    // The first page is 1, not 0.
    int page = 1;
};

class DownLoadStaffDetailScenePresenter
    : public DownloadFlowPresenter<DownLoadStaffDetailSceneView, DownLoadStaffDetailSceneModel>
{
public:
    explicit DownLoadStaffDetailScenePresenter(Container& container) : DownloadFlowPresenter(container) {}

protected:
    void BindToView() override { view->id = model->dataPack.id; }
};

class DownLoadStaffDetailSceneLifeTimeScope
    : public MVPLifetimeScope<DownLoadStaffDetailScenePresenter, DownLoadStaffDetailSceneModel,
                              DownLoadStaffDetailSceneView>
{
    COMPONENT(DownLoadStaffDetailSceneLifeTimeScope, MVPLifetimeScope)
};

} // namespace k7n::Download
