/*
 * Declares the model, view and presenter of the profile screen and the scope that joins them. The
 * model keeps the choices and talks to the server, the view owns the widgets, and neither calls
 * the other directly: each has public delegates that the presenter fills with the other's methods.
 * Both reach the same data pack, which holds what has to be known beyond a single call, such as
 * the shown page.
 */
#pragma once

#include "client/frame/packs/Home.h"
#include "client/frame/packs/Social.h"
#include "client/frame/services/Social.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/HistoryBackButton.h"
#include "client/ui/PopUp.h"
#include "game/profile/ProfileBody.h"
#include "game/profile/ProfileShare.h"

namespace k7n {
class IApiManager;
class IClipboardUtil;
class IMissionUtil;
class SceneLoaderManager;
class ITutorialUtil;
} // namespace k7n

/// A player's profile: his own, which he changes where he sees it, or that of somebody else.
namespace k7n::Profile {

// Decides whose profile is shown and carries out the changes. Favourites appear before the server
// has answered, support cards after.
class ProfileSceneModel : public Model
{
public:
    // Filled by the presenter's BindToModel. AfterBind already calls one of the first two, so they
    // can't be bound later.
    Delegate<void()> ShowOwnProfile;
    Delegate<void(const engine::Shared<FriendInfo>&)> ShowFriendProfile;
    Delegate<void(const ProfileBody::Recommended&)> ShowRecommendedCards;
    Delegate<void()> ShowRelation; ///< After it has changed.
    Delegate<void(Friend::FriendPopUpType)> ShowResult;

    void Initialize() override {}
    void AfterBind() override;
    /// A support card that the selector brings.
    void ReceiveData(const std::any& data) override;

    // Gives a reference into the pack itself, so writing through it lasts, even though the method
    // is const.
    ProfileSceneDataPack& Pack() const { return sceneDataPack->GetData<ProfileSceneDataPack>(); }
    void CopyIdToClipboard(std::string friendNo);
    void OpenProfileEditScene();
    // Places count from 0 to 3. Call this before SelectRecommendedCard, which changes the place
    // noted here.
    void OpenRecommendedCardSelectorScene(int place);
    void OpenSupportCardSelectorScene(CardAttributeCode attribute, CharacterCardId selected);
    void SelectRecommendedCard(CharacterCardId card);
    void FriendFollowAPI();
    void FriendUnFollowAPI();
    void LoadUnFollowerConfirmScene();
    void ReportShare();
    void ReturnScene();

private:
    using Recommended = ProfileBody::Recommended;
    Recommended SavedRecommendedCards() const;
    // Can be under way several times at once; requests sorts out which answer still matters.
    Task<> RecommendCardSetAPI(Recommended cards);
    Task<> SupportCardSetAPI(CardAttributeCode attribute, CharacterCardId card);
    IFriendUtil::Options ThenTell(Friend::FriendPopUpType change);

    Inject<IApiManager> apiManager;
    Inject<IUserData> userData;
    Inject<ITable> table;
    Inject<IMusicUtil> musicUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<IFriendUtil> friendUtil;
    Inject<IClipboardUtil> clipboardUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;

    std::optional<Recommended> wanted; ///< While the server doesn't know them yet.
    // Number of the latest favourites request. An answer that belongs to a lower number leaves
    // wanted alone.
    int requests = 0;
};

// Holds what is visible and the state of this visit. Its layout decides which buttons show:
// editable, preview or somebody else's.
class ProfileSceneView : public View
{
    COMPONENT(ProfileSceneView)

public:
    // The delegates from here to ReturnSceneAction are filled by BindToView and called from
    // clicks, swipes and a finished share.
    Delegate<void(std::string)> OnCopyIdToClipboard;
    Delegate<void()> OpenProfileEditScene;
    Delegate<void(int)> OpenRecommendedCardSelectorSceneAction;
    Delegate<void(CardAttributeCode, CharacterCardId)> OpenSupportCardSelectorSceneAction;
    Delegate<void()> FriendFollowAPIAction;
    Delegate<void()> FriendUnFollowAPIAction;
    Delegate<void()> LoadUnFollowerConfirmSceneAction;
    Delegate<void()> OnShared;
    Delegate<void()> ReturnSceneAction;

    void Initialize() override;
    void AfterBind() override { defaultCanvasFadeController->Show().Forget(); }
    /// What was changed on the screens above.
    void Refresh() override;

    void ShowOwnProfile();
    void ShowFriendProfile(const engine::Shared<FriendInfo>& friendInfo);
    // Goes straight to the body, so a pending choice changes the four cards and nothing else.
    void ShowRecommendedCards(const ProfileBody::Recommended& cards) { body->ShowRecommendedCards(cards); }
    void ShowRelation();
    void ShowResult(Friend::FriendPopUpType type);

private:
    // A reference into the data pack, not a copy: TurnPage adds its step to it directly, and
    // sharing reads the page from it.
    int& ShownPage() { return sceneDataPack->GetData<ProfileSceneDataPack>().shownPage; }
    void PlayBgm(MusicId music);
    void SetLayout(ProfilePageLayout layout);
    void TurnPage(int step);
    void ChangePage();
    void ShowCopyTag(std::string friendId);
    void OnClickMotionButton();
    void ShowMotion();
    Task<> OnClickShareButton();
    bool IsFollower() const;

    Inject<IUserData> userData;
    Inject<IMusicUtil> musicUtil;
    Inject<ITutorialUtil> tutorialUtil;

    // The field has the name of its type, which is why the type needs its namespace in front.
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<DefaultCanvasFadeController> defaultCanvasFadeController;
    Ref<ProfileBody> body;
    Ref<ProfileSnsShareManager> profileSnsShareManager;
    Ref<LabelReturnButton> labelReturnButton;
    Ref<HistoryBackButton> backButton;
    Ref<MainButton> confirmButton;
    Ref<MainButton> editButton;
    Ref<MainButton> globalMenuButton;
    Ref<MainButton> shareButton;
    Ref<MainButton> motionButton;
    Ref<engine::Graphic> liveClipIcon;
    Ref<MainButton> leftButton;
    Ref<MainButton> rightButton;
    Ref<MainButton> followButton;
    Ref<MainButton> unfollowButton;
    Ref<MainButton> followerUnfollowButton;
    Ref<engine::Node> followerAlreadyUnfollowObject;

    // Set by the first ShowOwnProfile and never cleared, so the tutorial and the music start once
    // per view.
    bool isShown = false;
    ProfilePageLayout pageLayout{};
    // True only in the preview, where motionButton toggles it; liveClipIcon takes its colour from
    // it.
    bool isPlayLiveClip = false;
    bool isSharing = false;
    // Whether the other was a follower when the profile was opened. It isn't updated, so that a
    // removal can be told from never having followed.
    bool wasFollower = false;
    // Null on the player's own profile, and that is how Refresh and ShowRelation tell the two
    // apart.
    engine::Shared<FriendInfo> friendInfo;
};

// Besides binding the two sides, it receives the card picked in the favourites selector, which
// reports through ICharacterCardSettingUpdater and not through ReceiveData.
class ProfileScenePresenter : public Presenter<ProfileSceneView, ProfileSceneModel>,
                              public Home::ICharacterCardSettingUpdater
{
public:
    explicit ProfileScenePresenter(Container& scope) : Presenter(scope) {}
    /// One of the favourite cards.
    void OnSelectCardCharacterCardSettingScene(CharacterCardId characterCardId) override
    {
        // Only the card arrives; its place is the one that the model noted when it opened the
        // selector.
        model->SelectRecommendedCard(characterCardId);
    }

protected:
    void BindToModel() override;
    void BindToView() override;
};
class ProfileSceneLifeTimeScope
    : public MVPLifetimeScope<ProfileScenePresenter, ProfileSceneModel, ProfileSceneView>
{
    COMPONENT(ProfileSceneLifeTimeScope)
};

} // namespace k7n::Profile
