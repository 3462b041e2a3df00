/*
 * Runs the screen for choosing a borrowed card, from loading the lenders to opening the next
 * screen. The model fetches them into the kept Shelf and then calls ShowCards, upon which the view
 * lets its list read that same Shelf. Taps travel the other way: the list calls the view, the view
 * calls a delegate, and the presenter has bound that delegate to the model. These bindings must be
 * in place before the model's AfterBind, which already sets the title and may show cards. A follow
 * request holds back touches from the tap until its answer comes.
 */
#include "game/teams/SupportCardSelectScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Social.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/FriendPopUpSSWindow.h"
#include "client/user/UserData.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Stories.h"
#include "schema/messages/Friends.h"

#include <algorithm>
#include <utility>

namespace k7n::SupportCard {

REGISTER_COMPONENT(SupportCardSelectSceneView, PopUpBase, popUpContainer, defaultCanvasFadeController,
                   labelReturnButton, supportCardSelect, refreshBtn, refreshBtnMask)
REGISTER_COMPONENT(SupportCardSelectSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// The chosen order is stored under this key as the number of its SortType, so renumbering the
// types would change what a stored choice means.
constexpr std::string_view SUPPORT_SORT_KEY = "SUPPORT_SORT_KEY";
// How long the refresh button stays hidden after a tap, which is also how long its mask takes to
// empty.
constexpr float RefreshRest = 5;
// For titles that come from the text table. A character's name brings its own spacing.
constexpr float PlainSpacing = 3.3F;

} // namespace

// The model

void SupportCardSelectSceneModel::AfterBind()
{
    SetTitle();
    // An empty shelf is the sign that nothing has been loaded, so a list that came back empty is
    // asked for again on the next visit. A filled one is shown as it was, with its category and
    // direction.
    if (sceneDataPack->Kept<Shelf>().friends.empty())
        SupportUserListUpdate().Forget();
    else
        ShowCards(); // Whoever comes back looks for those he saw.
    Model::AfterBind();
}

// The type alone tells what has arrived: a std::uint8_t is the team number, a PlayDraft the draft.
// The cast wants the exact type, so a plain int would be ignored like anything else. Both are kept
// until SelectSupportCard passes them on.
void SupportCardSelectSceneModel::ReceiveData(const std::any& data)
{
    if (const auto* no = std::any_cast<std::uint8_t>(&data))
        Last().number = *no;
    else if (const auto* draft = std::any_cast<TeamSetting::PlayDraft>(&data))
        Last().draft = *draft;
}

// A story is titled by its kind, a puzzle of an event by a fixed text, and any other puzzle by the
// name of its map's character. If the stage is neither, or the map isn't found, the title stays as
// it is.
void SupportCardSelectSceneModel::SetTitle()
{
    const k7n::StageData* stage = Pack().StageData.Get();
    if (const auto* story = dynamic_cast<const StoryStageData*>(stage)) {
        const std::pair<StoryTypeCode, int> titles[] = {{StoryTypeCode::Main, 20300010},
                                                        {StoryTypeCode::Character, 20300011},
                                                        {StoryTypeCode::Card, 20300013},
                                                        {StoryTypeCode::Event, 20300012}};
        const auto title =
            std::ranges::find(titles, story->StoryTypeCode, &std::pair<StoryTypeCode, int>::first);
        // A kind of story that is missing from the list above ends in an exception, so a new kind
        // needs an entry there.
        if (title == std::end(titles))
            throw std::invalid_argument("there is no such kind of story");
        SetTitleAndSpace(textUtil->GetText(title->second), PlainSpacing);
        return;
    }
    const auto* puzzle = dynamic_cast<const PuzzleStageData*>(stage);
    const MstPuzzleMap* map =
        puzzle ? table->MstPuzzleMapTable->TryFindByPuzzleMapId(puzzle->PuzzleMapId) : nullptr;
    if (map && map->EventId != EventId{}) {
        SetTitleAndSpace(textUtil->GetText(20300014), PlainSpacing);
    } else if (map) {
        const auto [name, spacing] = characterUtil->GetKernedCharacterEngName(map->CharacterId);
        SetTitleAndSpace(name, spacing);
    }
}

// The attribute that the master data gives the stage. All stands in when the row is missing or the
// stage is neither a puzzle nor a story, so the list then shows every card.
CardAttributeCode SupportCardSelectSceneModel::StageAttribute()
{
    const k7n::StageData* stage = Pack().StageData.Get();
    if (const auto* puzzle = dynamic_cast<const PuzzleStageData*>(stage)) {
        const MstPuzzleStage* row =
            table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
                puzzle->PuzzleMapId, puzzle->PuzzleStageNo, puzzle->PuzzleType);
        return row ? row->CardAttributeCode : CardAttributeCode::All;
    }
    if (const auto* story = dynamic_cast<const StoryStageData*>(stage)) {
        const MstPuzzleStoryStage* row =
            table->MstPuzzleStoryStageTable
                ->TryFindByStoryTypeCodeAndStoryTargetBaseIdAndStoryTargetChapterIdAndStoryTargetSectionNo(
                    story->StoryTypeCode, story->StoryTargetBaseId, story->StoryTargetChapterId,
                    story->StoryTargetSectionNo);
        return row ? row->CardAttributeCode : CardAttributeCode::All;
    }
    return CardAttributeCode::All;
}

// Serves both the first load and the refresh button. Each run sets the category back to the
// stage's attribute, even if the player had picked another, while the direction of the sorting
// stays.
Task<> SupportCardSelectSceneModel::SupportUserListUpdate()
{
    auto friends = co_await userData->UserSupportCardListTable->UpdateSupportUserLists();
    auto& shelf = sceneDataPack->Kept<Shelf>();
    shelf.friends = std::move(friends);
    const CardAttributeCode attribute = StageAttribute();
    // The category is used as an index into the list's toggles, so a value beyond Star has to fall
    // back to All.
    shelf.category = attribute <= CardAttributeCode::Star ? attribute : CardAttributeCode::All;
    ShowCards();
}

// The kind of stage decides which team screen opens; with any other stage nothing happens. The
// team number goes along in both cases.
void SupportCardSelectSceneModel::SelectSupportCard(Own<SupportCardData> card)
{
    const auto& stage = Pack().StageData;
    // The exchange empties the kept draft as it is handed over, so each draft is used once. A
    // later choice passes none unless ReceiveData has brought a new one.
    if (dynamic_cast<const PuzzleStageData*>(stage.Get()))
        sceneLoaderManager->OpenTeamSelectScene(std::move(card), stage, Last().number,
                                                std::exchange(Last().draft, {}));
    else if (dynamic_cast<const StoryStageData*>(stage.Get()))
        sceneLoaderManager->OpenStoryTeamSelectScene(std::move(card), stage, Last().number);
}

void SupportCardSelectSceneModel::OpenCardDetailsScene(Own<SupportCardData> card)
{
    sceneLoaderManager->OpenCardDetailsScene(std::move(card));
}
void SupportCardSelectSceneModel::OpenProfile(const SupportCardData& card)
{
    sceneLoaderManager->OpenFriendProfileScene(card.FriendInfo);
}

// Both outcomes lead to OnFollowEnd, because the view blocks further follows until it hears back.
// The callbacks hold the card themselves, as the answer comes after this method has returned.
void SupportCardSelectSceneModel::Follow(Own<SupportCardData> card, bool isFollowing)
{
    IFriendUtil::Options options;
    options.successCallback = Bind(this, [this, card] { OnFollowEnd(card, true); });
    options.failCallback =
        Bind(this, [this, card](std::optional<ErrorStatusCode>) { OnFollowEnd(card, false); });
    (isFollowing ? friendUtil->FriendFollowAPI(card->FriendInfo, std::move(options))
                 : friendUtil->FriendUnFollowAPI(card->FriendInfo, std::move(options)))
        .Forget();
}

// Only decides whether to ask: leaving a story needs a confirmation, a puzzle doesn't. The leaving
// itself is done by the view's Close.
void SupportCardSelectSceneModel::Close()
{
    CloseSupportCardSelect(dynamic_cast<const StoryStageData*>(Pack().StageData.Get()) != nullptr);
}

// The view

void SupportCardSelectSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<SupportCardSelectSceneView>();
    // Clamped to the range of SortType, since the value later serves as an index: a stored 9
    // becomes 5 and a stored -1 becomes 0.
    initialSortType = static_cast<SortType>(std::clamp(Util::LoadInt(SUPPORT_SORT_KEY), 0, 5));
    // The order of the five is fixed by SupportCardContent::Init: the row chooses the card, a tap
    // on the card opens the profile, holding it opens the details, then follow and unfollow.
    // Choosing and details go through MakeRoom, the others run at once.
    supportCardSelect->SetUp({Bind(this,
                                   [this](const Own<SupportCardData>& card) {
                                       MakeRoom(Bind(this, [this, card] { SelectSupportCardAction(card); }));
                                   }),
                              Bind(this, [this](const Own<SupportCardData>& card) { OnOpenProfile(*card); }),
                              Bind(this,
                                   [this](const Own<SupportCardData>& card) {
                                       MakeRoom(Bind(this, [this, card] { OnOpenSupportCardDetails(card); }));
                                   }),
                              Bind(this, [this](const Own<SupportCardData>& card) { Follow(card, true); }),
                              Bind(this, [this](const Own<SupportCardData>& card) { Follow(card, false); })},
                             Bind(this, &SupportCardSelectSceneView::OpenSupportCardSortFilter));
    // The lambda looks up the delegate on the tap, so this also works if the presenter binds it
    // after this point.
    labelReturnButton->SetCallBack(Bind(this, [this] { OnBackBtnClick(); }));
    refreshBtn->OnClick.Set(Bind(this, [this] { RefreshBtn_OnClick().Forget(); }));
    refreshBtnMask->SetFillAmount(0);
}

void SupportCardSelectSceneView::AfterBind()
{
    defaultCanvasFadeController->Show().Forget();
    // It may come back below the screen that covered it.
    Begin(OpenWindow());
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::SupportSelect, &GetNode(), popUpContainer);
}

void SupportCardSelectSceneView::SetTitleAndSpace(const std::string& title, float spacing)
{
    labelReturnButton->SetTitle({title, spacing});
}

// The request isn't waited for. The button comes back when the mask has emptied, however long the
// answer takes, which limits how often a player can ask.
Task<> SupportCardSelectSceneView::RefreshBtn_OnClick()
{
    refreshBtn->HideButton();
    RefreshSupportAction().Forget();
    refreshBtnMask->SetFillAmount(1);
    co_await engine::Tweens::Fill(refreshBtnMask, 0, RefreshRest).Wait();
    refreshBtn->ShowButton();
}

// Opens with the present order chosen. Only a confirmed choice is remembered, stored and shown;
// cancelling changes nothing.
void SupportCardSelectSceneView::OpenSupportCardSortFilter()
{
    popUpContainer->CreatePopup<SupportCardSelectSortPopUp>()->Open(
        initialSortType, Bind(this, [this](SortType type) {
            initialSortType = type;
            Util::SaveInt(SUPPORT_SORT_KEY, static_cast<int>(type));
            supportCardSelect->RefreshView(type);
        }));
}

void SupportCardSelectSceneView::Follow(Own<SupportCardData> card, bool isFollowing)
{
    // One request at a time: a second tap is dropped until ShowFollow has released the hold.
    if (following)
        return;
    // Taken before the call, because ShowFollow does nothing without it and the touches would stay
    // blocked if the answer came at once.
    following.emplace();
    OnFollow(std::move(card), isFollowing);
}

// Ends what Follow began. The hold is released and the rows are redrawn after a failure as well,
// but the pop-up appears only when the request has succeeded.
void SupportCardSelectSceneView::ShowFollow(Own<SupportCardData> card, bool isDone)
{
    if (!following)
        return;
    following.reset();
    supportCardSelect->SetFollowToggleStatus(*card);
    const FriendStatus status = card->FriendInfo->FriendStatus;
    // The pop-up goes by the status the card now has, not by what was asked for.
    const bool isFollowed = status == FriendStatus::Follow || status == FriendStatus::MutualFollow;
    if (isDone)
        popUpContainer->CreatePopup<Friend::FriendPopUpSSWindow>()->Init(
            isFollowed ? Friend::FriendPopUpType::Follow : Friend::FriendPopUpType::UnFollow,
            card->FriendInfo);
}

void SupportCardSelectSceneView::OnBack(bool asksFirst)
{
    if (asksFirst)
        popUpContainer->CreatePopup<SupportCloseConfirm>()->Open(
            Bind(this, &SupportCardSelectSceneView::Close));
    else
        Close();
}

// Leaving a story goes through HistoryManager with the root left as well, while a puzzle only
// closes this window and has the front screen refreshed.
void SupportCardSelectSceneView::Close()
{
    const StageData* stage = sceneDataPack->GetData<SupportCardSelectSceneDataPack>().StageData.Get();
    if (dynamic_cast<const StoryStageData*>(stage)) // The story's player goes, too.
        HistoryManager::Leave(sceneDataPack, {}, {.isRootLeft = true}).Forget();
    else
        Leave(HistoryManager::RefreshFrontScreen).Forget();
}

// Connecting

void SupportCardSelectScenePresenter::BindToModel()
{
    using V = SupportCardSelectSceneView;
    // What the model calls to change the screen. The back button makes a round trip: its tap
    // reaches the model's Close, which returns here through OnBack with the answer whether to ask
    // first.
    model->ShowCards = Bind(view, &V::ShowCards);
    model->SetTitleAndSpace = Bind(view, &V::SetTitleAndSpace);
    model->CloseSupportCardSelect = Bind(view, &V::OnBack);
    model->OnFollowEnd = Bind(view, &V::ShowFollow);
}

void SupportCardSelectScenePresenter::BindToView()
{
    using M = SupportCardSelectSceneModel;
    // What the view calls on taps. Refreshing uses the same method as the first load.
    view->RefreshSupportAction = Bind(model, &M::SupportUserListUpdate);
    view->SelectSupportCardAction = Bind(model, &M::SelectSupportCard);
    view->OnOpenSupportCardDetails = Bind(model, &M::OpenCardDetailsScene);
    view->OnOpenProfile = Bind(model, &M::OpenProfile);
    view->OnFollow = Bind(model, &M::Follow);
    view->OnBackBtnClick = Bind(model, &M::Close);
}

} // namespace k7n::SupportCard
