/*
 * Declares the profile editor: a model that saves, a view with a page for each tab, and a
 * presenter that joins them and receives what other screens have chosen. Requests go from the
 * view's delegates to the model, and results come back through the model's delegates, so neither
 * knows the other. The state that must outlive the view lies in the scene's data pack, reached
 * through Pack.
 */
#pragma once

#include "client/frame/packs/Home.h"
#include "client/frame/packs/Social.h"
#include "client/ui/Curtains.h"
#include "client/ui/PopUp.h"
#include "game/profile/ProfileSettings.h"
#include "schema/files/SaveData.h"

namespace k7n {
class IApiManager;
class IMissionUtil;
class SceneLoaderManager;
} // namespace k7n

/// The player's profile, page by page. All changes are saved at once, on the way back.
namespace k7n::Profile {

/// The birthday is told at once, by a screen of its own.
class IBirthdayUpdater
{
public:
    // Screens can hold the editor through this interface, so it needs a virtual destructor.
    virtual ~IBirthdayUpdater() = default;
    virtual void SaveBirthday(std::uint8_t month, std::uint8_t day) = 0;
};

class ProfileEditSceneModel : public Model
{
public:
    // Takes both lists by value, so that they can be moved on into the pages.
    Delegate<void(HonorSetting::Honors, PinSetting::Pins)> InitSettings;
    Delegate<void(SettingItem)> ChangeSettingItemsAction;
    Delegate<void()> SetBirthdayAction;
    // Lets the model have the changes kept before a request whose answer may be lost.
    Delegate<void()> KeepChanges;
    Delegate<void()> CloseAction;

    void Initialize() override;
    void AfterBind() override;
    // Starts the task without waiting. Its outcome shows in CloseAction being called or not.
    void Save(ProfileEditInParam changes) { ProfileEditAPI(std::move(changes)).Forget(); }
    void SaveBirthday(std::uint8_t month, std::uint8_t day) { ProfileBirthdaySetAPI(month, day).Forget(); }
    void GetHonorReward(HonorId honor) { HonorGetRewardAPI(honor).Forget(); }
    /// One more copy of that pin has been seen.
    void SaveRemovePinNewTag(PinId pin);

    void LoadCharacterCardSettingScene(CharacterCardId card);
    void LoadCharacterSettingScene(CharacterId character);
    void OpenCardDetailsScene(Own<CardData> card);
    void LoadProfileBirthdaySetScene();
    void ReturnScene();

private:
    HonorSetting::Honors ListHonors() const;
    PinSetting::Pins ListPins() const;
    Task<> ProfileEditAPI(ProfileEditInParam changes);
    Task<> ProfileBirthdaySetAPI(std::uint8_t month, std::uint8_t day);
    Task<> HonorGetRewardAPI(HonorId honor);

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IMissionUtil> missionUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;
    // Counts of seen copies by pin, read in Initialize and stored after each change.
    ConfirmedPinData confirmedPins;
    // True while a profile request is under way; it keeps a second one from starting.
    bool isSaving = false;
};

class ProfileEditSceneView : public PopUpBase
{
    COMPONENT(ProfileEditSceneView)

public:
    Delegate<void(ProfileEditInParam)> ProfileEditApiAction;
    Delegate<void()> ReturnSceneAction;
    Delegate<void(CharacterCardId)> LoadCharacterCardSettingSceneAction;
    Delegate<void(Own<CardData>)> OpenCardDetailsSceneAction;

    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;
    void InitSettings(HonorSetting::Honors honors, PinSetting::Pins pins);
    void ChangeSettingItems(SettingItem item);
    /// For when the screen is made anew.
    void KeepChanges();
    // Leaves without looking at the changes. Whoever wants them saved has to go through Save.
    void Close() { ReturnSceneAction(); }

    ProfileSetting& ProfilePage() const { return *profileSetting; }
    HonorSetting& HonorPage() const { return *honorSetting; }
    PinSetting& PinPage() const { return *pinSetting; }

private:
    struct Tab
    {
        Ref<SimpleToggle> toggle;
        Ref<ProfileSettingItem> page;
        // A SettingItem kept as a plain number; the code casts it back at each use.
        int item = 0;
        FIELDS(toggle, page, item)
    };
    // Returns a reference into the scene's pack, so writing through it is what keeps the tab and
    // the changes.
    ProfileEditSceneDataPack& Pack() const { return sceneDataPack->GetData<ProfileEditSceneDataPack>(); }
    void GiveWay(Delegate<void()> open);
    // Built anew at each call, and gives back a copy; changing it doesn't change the player's
    // data.
    ProfileInfo Draft() const;
    ProfileEditInParam Changes() const;
    void Save();
    void OpenPinResetPopUp();

    Inject<IUserData> userData;
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<MainButton> returnButton;
    std::vector<Tab> tabs;
    Ref<ProfileSetting> profileSetting;
    Ref<HonorSetting> honorSetting;
    Ref<PinSetting> pinSetting;
    Ref<ProfilePublicSetting> profilePublicSetting;
    Ref<ProfileBgmSetting> profileBgmSetting;
};

class ProfileEditScenePresenter : public Presenter<ProfileEditSceneView, ProfileEditSceneModel>,
                                  public Home::ICharacterCardSettingUpdater,
                                  public Home::ICharacterSettingUpdater,
                                  public IBirthdayUpdater
{
public:
    explicit ProfileEditScenePresenter(Container& scope) : Presenter(scope) {}
    void OnSelectCardCharacterCardSettingScene(CharacterCardId card) override
    {
        // The card goes to the page first, because Refresh gathers the changes from the pages.
        view->ProfilePage().UpdateProfileCard(card);
        view->Refresh();
    }
    void OnSetCharacterSettingScene(CharacterId character, int) override
    {
        // The character screen was opened without GiveWay, so there is no room to take back and
        // Refresh is not called. The second argument isn't needed.
        view->ProfilePage().UpadteEditScenePuzzleAchievementChara(character);
    }
    // Passes the date to the model, which sends it at once; it doesn't become part of the unsaved
    // changes.
    void SaveBirthday(std::uint8_t month, std::uint8_t day) override { model->SaveBirthday(month, day); }

protected:
    void BindToModel() override;
    void BindToView() override;
};
class ProfileEditSceneLifeTimeScope
    : public MVPLifetimeScope<ProfileEditScenePresenter, ProfileEditSceneModel, ProfileEditSceneView>
{
    COMPONENT(ProfileEditSceneLifeTimeScope)
};

} // namespace k7n::Profile
