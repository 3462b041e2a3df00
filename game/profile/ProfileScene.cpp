/*
 * Runs the profile screen for the player's own profile or for somebody else's. The model picks
 * which one from the scene's data pack and drives the view through delegates; the view turns
 * clicks and swipes into delegates that lead back to the model. The presenter fills both sets, and
 * has to do so before the model's AfterBind shows anything. The data pack keeps the shown page and
 * the favourite place being changed. Model and view hold the same FriendInfo, so a status that
 * changes in it needs only a redraw.
 */
#include "game/profile/ProfileScene.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/SmallUtils.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Social.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/FriendPopUpSSWindow.h"
#include "client/user/UserData.h"
#include "engine/core/Once.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/messages/Cards.h"

namespace k7n::Profile {

using Friend::FriendPopUpType;

// Names the base class and then each Ref field of the view, so keep the list in step with the
// class when a field comes or goes.
REGISTER_COMPONENT(ProfileSceneView, View, PopUpContainer, defaultCanvasFadeController, body,
                   profileSnsShareManager, labelReturnButton, backButton, confirmButton, editButton,
                   globalMenuButton, shareButton, motionButton, liveClipIcon, leftButton, rightButton,
                   followButton, unfollowButton, followerUnfollowButton, followerAlreadyUnfollowObject)
REGISTER_COMPONENT(ProfileSceneLifeTimeScope, MVPLifetimeScope)

// The model

void ProfileSceneModel::AfterBind()
{
    // The kind of opening alone isn't enough: the data that goes with it must be there too. A User
    // pack without ProfileInfo, or a Friend pack without FriendInfo, ends in the exception, and
    // Model::AfterBind is then not reached.
    const ProfileSceneDataPack& pack = Pack();
    if (pack.ProfileSceneOpenType == ProfileSceneOpenType::User && userData->ProfileInfo)
        ShowOwnProfile();
    else if (pack.ProfileSceneOpenType == ProfileSceneOpenType::Friend && pack.FriendInfo)
        ShowFriendProfile(pack.FriendInfo);
    else
        throw std::invalid_argument("ProfileSceneDataPackが不正です");
    Model::AfterBind();
}

void ProfileSceneModel::CopyIdToClipboard(std::string friendNo)
{
    clipboardUtil->Copy(std::move(friendNo));
}

void ProfileSceneModel::OpenProfileEditScene()
{
    sceneLoaderManager->OpenProfileEditScene(ProfileEditSceneDataPack{});
}

// Favourite cards

ProfileSceneModel::Recommended ProfileSceneModel::SavedRecommendedCards() const
{
    // Needs the player's ProfileInfo to be loaded, as it is dereferenced unchecked. The order of
    // the four ids is the order of the places, 0 to 3.
    const ProfileInfo& profile = *userData->ProfileInfo;
    return {profile.RecommendCharacterCardId1, profile.RecommendCharacterCardId2,
            profile.RecommendCharacterCardId3, profile.RecommendCharacterCardId4};
}

// Hands the selector the card at this place and, apart from it, the other three. With cards A, B,
// C, D and place 1, CharacterCardId is B and cardIdList is A, C, D. The place must be 0 to 3, or
// the iterators leave the array.
void ProfileSceneModel::OpenRecommendedCardSelectorScene(int place)
{
    // SelectRecommendedCard gets only a card from the selector, so the place has to be remembered
    // here.
    Pack().teamIndex = place;
    // A choice still on its way to the server counts as the present state. Starting from the saved
    // cards would lose it with the next change.
    const Recommended cards = wanted.value_or(SavedRecommendedCards());
    const auto own = cards.begin() + place;
    Home::CharacterCardSettingSceneDataPack pack{.openType = Home::OpenType::ProfileRecommend,
                                                 .CharacterCardId = *own};
    pack.cardIdList.assign(cards.begin(), own);
    pack.cardIdList.insert(pack.cardIdList.end(), own + 1, cards.end());
    sceneLoaderManager->OpenCharacterCardSettingScene(std::move(pack));
}

// Puts the card at the place that was opened last. With 10, 20, 30, 40 and place 0, choosing 30
// gives 30, 20, 10, 40, so a card never gets into two places by being chosen. Choosing the card
// that is already there sends nothing.
void ProfileSceneModel::SelectRecommendedCard(CharacterCardId card)
{
    Recommended cards = wanted.value_or(SavedRecommendedCards());
    CharacterCardId& place = cards[static_cast<std::size_t>(Pack().teamIndex)];
    if (place == card)
        return;
    // The empty id may stand at several places, so clearing one must not trade with another empty
    // one. The exchange comes before the assignment below because place is a reference into the
    // same array, and its old card would be gone afterwards.
    const auto other = std::ranges::find(cards, card);
    if (card != CharacterCardId{} && other != cards.end())
        *other = place; // The two change places.
    place = card;
    RecommendCardSetAPI(cards).Forget();
}

/// The screen shows the choice at once. If the server doesn't take it, what was there before comes back.
Task<> ProfileSceneModel::RecommendCardSetAPI(Recommended cards)
{
    // Set before the request goes out, so that a selector opened meanwhile starts from these
    // cards.
    wanted = cards;
    ShowRecommendedCards(cards);
    // Numbers this request. The coroutine keeps its own number while the member moves on with each
    // later choice.
    const int request = ++requests;
    const ApiResult result =
        co_await apiManager->Send(engine::New<k7n::RecommendCardSetAPI>(
                                      RecommendCardSetInParam{cards[0], cards[1], cards[2], cards[3]}),
                                  {});
    // Comes before the check for a newer request, since a change that the server took counts even
    // if the player has already made another.
    if (result)
        missionUtil->MissionCompleteAPI({{MissionType::FirstChangeOfRecommendCard}});
    // Only the latest request may tidy up. If request 1 is answered when requests is already 2,
    // the screen shows the second choice, and going back to the saved cards now would make it
    // flicker away.
    if (request != requests)
        co_return;
    // From here the saved cards are the truth again, whether the request succeeded or failed.
    // After a success this relies on the user data already holding the new cards.
    wanted.reset();
    ShowRecommendedCards(SavedRecommendedCards());
}

// Support cards

void ProfileSceneModel::OpenSupportCardSelectorScene(CardAttributeCode attribute, CharacterCardId selected)
{
    using Card::SortFilterWinType;
    // Sun and Moon are named; any other attribute gets the star filter.
    const SortFilterWinType type = attribute == CardAttributeCode::Sun ? SortFilterWinType::ProfileSunSupport
                                   : attribute == CardAttributeCode::Moon
                                       ? SortFilterWinType::ProfileMoonSupport
                                       : SortFilterWinType::ProfileStarSupport;
    sceneLoaderManager->OpenCardSelectorScene(selected, Card::CardSelectorLayout::Default, type, {}, {}, {},
                                              {}, false,
                                              Card::CardSelectorSceneHeaderTextType::ProfileSupport);
}

// The pointer form of any_cast gives null for data of another type instead of throwing, so foreign
// data is ignored. So is an id that the card table doesn't know. The attribute comes from the
// card's own row, so nobody has to remember which slot opened the selector.
void ProfileSceneModel::ReceiveData(const std::any& data)
{
    const auto* card = std::any_cast<CharacterCardId>(&data);
    const MstCharacterCard* row =
        card ? table->MstCharacterCardTable->TryFindByCharacterCardId(*card) : nullptr;
    if (row)
        SupportCardSetAPI(row->CardAttributeCode, *card).Forget();
}

// Unlike the favourites, the new card is shown only once the server has taken it, so a failure
// leaves nothing to undo.
Task<> ProfileSceneModel::SupportCardSetAPI(CardAttributeCode attribute, CharacterCardId card)
{
    const ProfileInfo& profile = *userData->ProfileInfo;
    const CharacterCardId saved = attribute == CardAttributeCode::Sun    ? profile.SunSupportCardId
                                  : attribute == CardAttributeCode::Moon ? profile.MoonSupportCardId
                                                                         : profile.StarSupportCardId;
    // Choosing the card that is already saved costs no request and completes no mission.
    if (saved == card)
        co_return;
    const ApiResult result = co_await apiManager->Send(
        engine::New<k7n::SupportCardSetAPI>(SupportCardSetInParam{attribute, card}), {});
    if (!result)
        co_return;
    // The view has been shown before, so this fills the body anew without touching layout or
    // music.
    ShowOwnProfile();
    missionUtil->MissionCompleteAPI({{MissionType::FirstChangeOfSupportCard}});
}

// Friends

void ProfileSceneModel::FriendFollowAPI()
{
    friendUtil->FriendFollowAPI(Pack().FriendInfo, ThenTell(FriendPopUpType::Follow)).Forget();
}

void ProfileSceneModel::FriendUnFollowAPI()
{
    friendUtil->FriendUnFollowAPI(Pack().FriendInfo, ThenTell(FriendPopUpType::UnFollow)).Forget();
}

// Options for a follow or unfollow request. On success the buttons are brought up to date first
// and the popup comes on top; without the callback the old buttons would stay, as nothing else
// redraws them then.
IFriendUtil::Options ProfileSceneModel::ThenTell(FriendPopUpType change)
{
    return {.successCallback = Bind(this, [this, change] {
                ShowRelation();
                ShowResult(change);
            })};
}

void ProfileSceneModel::LoadUnFollowerConfirmScene()
{
    const engine::Shared<FriendInfo> info = Pack().FriendInfo;
    sceneLoaderManager->OpenFriendPopupScene(FriendPopUpType::FollowerUnfollowConfirmation, {info},
                                             Bind(this,
                                                  [this, info] {
                                                      // Takes away only the other's half of the relation:
                                                      // MutualFollow becomes Follow, and Follower becomes
                                                      // Guest. The button that leads here shows for those
                                                      // two alone, so the second branch stands for
                                                      // Follower.
                                                      info->FriendStatus =
                                                          info->FriendStatus == FriendStatus::MutualFollow
                                                              ? FriendStatus::Follow
                                                              : FriendStatus::Guest;
                                                      ShowRelation();
                                                  }),
                                             Friend::FriendOpenType::Profile);
}

void ProfileSceneModel::ReportShare()
{
    missionUtil->MissionCompleteAPI({{MissionType::FirstProfileShare}});
}

void ProfileSceneModel::ReturnScene()
{
    LeaveScreen(musicUtil->HomeMusicOnReturn()).Forget();
}

// The view

void ProfileSceneView::Initialize()
{
    // The lambdas that call delegates look them up at the click, not now, so the delegates may
    // still be empty while this runs.
    confirmButton->OnClick.Set(Bind(this, [this] { SetLayout(ProfilePageLayout::Confirm); }));
    editButton->OnClick.Set(Bind(this, [this] { OpenProfileEditScene(); }));
    globalMenuButton->OnClick.Set(Lasting([] { SceneLoaderManager::Instance->OpenGlobalMenuScene(); }));
    shareButton->OnClick.Set(Bind(this, [this] { OnClickShareButton().Forget(); }));
    motionButton->OnClick.Set(Bind(this, &ProfileSceneView::OnClickMotionButton));
    leftButton->OnClick.Set(Bind(this, [this] { TurnPage(-1); }));
    rightButton->OnClick.Set(Bind(this, [this] { TurnPage(1); }));
    followButton->OnClick.Set(Bind(this, [this] { FriendFollowAPIAction(); }));
    unfollowButton->OnClick.Set(Bind(this, [this] { FriendUnFollowAPIAction(); }));
    followerUnfollowButton->OnClick.Set(Bind(this, [this] { LoadUnFollowerConfirmSceneAction(); }));
    labelReturnButton->SetCallBack(Bind(this, [this] { ReturnSceneAction(); }));
    body->AdvancePage = Bind(this, [this] { TurnPage(1); });
    body->BackPage = Bind(this, [this] { TurnPage(-1); });
    body->SelectRecommendedCard =
        Bind(this, [this](int place) { OpenRecommendedCardSelectorSceneAction(place); });
    body->UserPage().OnCopyIdToClipboardAction = Bind(this, &ProfileSceneView::ShowCopyTag);
    body->UserPage().StartSelectSingleSupportCardAction =
        Bind(this, [this](CardAttributeCode attribute, CharacterCardId card) {
            OpenSupportCardSelectorSceneAction(attribute, card);
        });
}

// Called for the first showing and again after each change. Only the first call sets the layout,
// the music and the tutorial; a later one just refills the body, so the player keeps the layout he
// was in.
void ProfileSceneView::ShowOwnProfile()
{
    const bool isFirst = !std::exchange(isShown, true);
    body->Initialize();
    if (!isFirst)
        return;
    SetLayout(ProfilePageLayout::Default);
    PlayBgm(userData->ProfileInfo->MusicId);
    tutorialUtil->OpenTutorialSlide(TutorialSlideCode::Profile, PopUpContainer);
}

void ProfileSceneView::ShowFriendProfile(const engine::Shared<FriendInfo>& info)
{
    friendInfo = info;
    // Remembers the relation at the opening. It needs friendInfo from the line above and must
    // precede SetLayout, whose ShowRelation compares against it.
    wasFollower = IsFollower();
    body->Initialize(friendInfo);
    SetLayout(ProfilePageLayout::OtherUsersSee);
    PlayBgm(friendInfo->MusicId);
}

// An empty id means that the profile has no song of its own, and the home music plays instead.
void ProfileSceneView::PlayBgm(MusicId music)
{
    engine::WithoutResult(music == MusicId{} ? musicUtil->PlayHomeMusic()
                                             : musicUtil->PlayMusicAudio(music, MusicOutType::Profile))
        .Forget();
}

// Somebody else's profile stays as it was opened; only the player's own is filled again.
void ProfileSceneView::Refresh()
{
    if (!friendInfo)
        ShowOwnProfile();
}

// Switches the whole screen over, and is also the way back from the preview. ProfileInfo is read
// only in the preview, thanks to the order of the conditions.
void ProfileSceneView::SetLayout(ProfilePageLayout layout)
{
    pageLayout = layout;
    const bool isEditable = layout == ProfilePageLayout::Default;
    const bool isPreview = layout == ProfilePageLayout::Confirm;
    labelReturnButton->GetNode().SetActive(isEditable);
    backButton->GetNode().SetActive(!isEditable);
    shareButton->GetNode().SetActive(isPreview);
    motionButton->GetNode().SetActive(isPreview && userData->ProfileInfo->IsLiveClip);
    // Each entry into the preview starts with the clip playing if the profile uses one, even if it
    // was stopped last time. All other layouts clear the flag.
    isPlayLiveClip = isPreview && userData->ProfileInfo->IsLiveClip;
    if (isPlayLiveClip)
        body->SetPlayAnimation(true); // It may have been stopped in the preview before.
    ShowMotion();
    // One button, two meanings, so it is set anew for each layout: from the preview it leads to
    // the editable profile, from somebody else's it leaves the screen. On the editable profile it
    // is hidden and labelReturnButton leaves instead.
    backButton->InitClick(Bind(this, [this, isPreview] {
        if (isPreview)
            SetLayout(ProfilePageLayout::Default);
        else
            ReturnSceneAction();
    }));
    body->SetLayout(layout);
    ShowRelation();
    ChangePage();
}

// Pages

void ProfileSceneView::TurnPage(int step)
{
    // Swipes come here too and know nothing of the hidden arrows. On page 0 a step of -1 would
    // give -1, so it is dropped without a sound.
    if (ShownPage() + step < 0 || ShownPage() + step > ProfileBody::LastPage)
        return;
    PlaySE(CommonSE::Select);
    ShownPage() += step;
    ChangePage();
}

void ProfileSceneView::ChangePage()
{
    body->ChangePage(ShownPage());
    leftButton->GetNode().SetActive(ShownPage() > 0);
    rightButton->GetNode().SetActive(ShownPage() < ProfileBody::LastPage);
}

void ProfileSceneView::ShowCopyTag(std::string friendId)
{
    OnCopyIdToClipboard(std::move(friendId));
    PopUpContainer->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::CopiedFriendNo);
}

// The preview

void ProfileSceneView::OnClickMotionButton()
{
    isPlayLiveClip = !isPlayLiveClip;
    body->SetPlayAnimation(isPlayLiveClip);
    ShowMotion();
}

void ProfileSceneView::ShowMotion()
{
    liveClipIcon->SetColor(isPlayLiveClip ? ColorUtil::AccentColor : ColorUtil::WhiteColor);
}

Task<> ProfileSceneView::OnClickShareButton()
{
    // A further click while a share is under way gets no turn and ends here. The guard lives as
    // long as the coroutine, across the await.
    const engine::Once turn(isSharing);
    if (!turn)
        co_return;
    const bool isShared = co_await profileSnsShareManager->ShareToSns(ShownPage());
    if (isShared)
        OnShared();
}

// Somebody else

bool ProfileSceneView::IsFollower() const
{
    return friendInfo && (friendInfo->FriendStatus == FriendStatus::Follower ||
                          friendInfo->FriendStatus == FriendStatus::MutualFollow);
}

// Guest shows follow; Follower shows follow and remove; Follow shows unfollow; MutualFollow shows
// unfollow and remove. On the player's own profile there is no friendInfo, and Unknown hides them
// all.
void ProfileSceneView::ShowRelation()
{
    const FriendStatus status = friendInfo ? friendInfo->FriendStatus : FriendStatus::Unknown;
    followButton->GetNode().SetActive(status == FriendStatus::Follower || status == FriendStatus::Guest);
    unfollowButton->GetNode().SetActive(status == FriendStatus::Follow ||
                                        status == FriendStatus::MutualFollow);
    followerUnfollowButton->GetNode().SetActive(IsFollower());
    // Tells of a follower removed during this visit. If MutualFollow at the opening has become
    // Follow, this appears; a Guest from the start never sees it.
    followerAlreadyUnfollowObject->SetActive(wasFollower && !IsFollower());
}

void ProfileSceneView::ShowResult(FriendPopUpType type)
{
    PopUpContainer->CreatePopup<Friend::FriendPopUpSSWindow>()->Init(type, friendInfo);
}

// The presenter

void ProfileScenePresenter::BindToModel()
{
    model->ShowOwnProfile = Bind(view, &ProfileSceneView::ShowOwnProfile);
    model->ShowFriendProfile = Bind(view, &ProfileSceneView::ShowFriendProfile);
    model->ShowRecommendedCards = Bind(view, &ProfileSceneView::ShowRecommendedCards);
    model->ShowRelation = Bind(view, &ProfileSceneView::ShowRelation);
    model->ShowResult = Bind(view, &ProfileSceneView::ShowResult);
}

void ProfileScenePresenter::BindToView()
{
    view->OnCopyIdToClipboard = Bind(model, &ProfileSceneModel::CopyIdToClipboard);
    view->OpenProfileEditScene = Bind(model, &ProfileSceneModel::OpenProfileEditScene);
    view->OpenRecommendedCardSelectorSceneAction =
        Bind(model, &ProfileSceneModel::OpenRecommendedCardSelectorScene);
    view->OpenSupportCardSelectorSceneAction = Bind(model, &ProfileSceneModel::OpenSupportCardSelectorScene);
    view->FriendFollowAPIAction = Bind(model, &ProfileSceneModel::FriendFollowAPI);
    view->FriendUnFollowAPIAction = Bind(model, &ProfileSceneModel::FriendUnFollowAPI);
    view->LoadUnFollowerConfirmSceneAction = Bind(model, &ProfileSceneModel::LoadUnFollowerConfirmScene);
    view->OnShared = Bind(model, &ProfileSceneModel::ReportShare);
    view->ReturnSceneAction = Bind(model, &ProfileSceneModel::ReturnScene);
}

} // namespace k7n::Profile
