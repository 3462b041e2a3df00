/*
 * Lets the player edit copies of his teams and sends them to the server when he closes the screen.
 * The model puts the copies into the kept edits, the view's pages change those same objects, and
 * Close passes them to SaveTeams, which calls OnSaved and so Return once all are taken. To change
 * a card, the view notes the slot and the model opens the selector; the chosen id comes back
 * through ReceiveData to ChangeCard. The presenter must connect both sides before the model's
 * AfterBind, which already calls ShowTeams.
 */
#include "game/teams/TeamManagementScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/HomeInfoBar.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Once.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "game/teams/TeamPopUps.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/PuzzleStages.h"

namespace k7n::TeamSetting {

REGISTER_COMPONENT(TeamSelectManagementSceneView, PopUpBase, popUpContainer, defaultCanvasFadeController,
                   teamSelectContentLoop, labelReturnButton, homeInfoBar)
REGISTER_COMPONENT(TeamSelectManagementSceneLifeTimeScope, MVPLifetimeScope)

namespace {

/// Between the records of the two kinds of teams, their requests, and the copy that is edited.
template <class To, class From>
To CopyTeam(const From& from)
{
    To to;
    // The id is copied only if both types have one, so the same template also serves the types of
    // story teams, which then need no code of their own.
    if constexpr (requires { to.CharacterId = from.CharacterId; })
        to.CharacterId = from.CharacterId;
    to.TeamNo = from.TeamNo;
    to.TeamName = from.TeamName;
    SetSlots(to, SlotsOf(from));
    return to;
}

// Holds the name and the slots but no team number, so whoever compares two contents must compare
// TeamNo as well.
template <class Team>
TeamContent ContentOf(const Team& team)
{
    return {team.TeamName, SlotsOf(team)};
}

template <class Records>
TeamSet CopyAll(const Records& records)
{
    TeamSet teams;
    for (const auto& record : records) {
        auto team = engine::New<TeamSelectData>();
        // A record without a CharacterId leaves the copy's id at 0.
        if constexpr (requires { record->CharacterId; })
            team->CharacterId = record->CharacterId;
        team->TeamNo = record->TeamNo;
        team->TeamName = record->TeamName;
        SetSlots(*team, SlotsOf(*record));
        // Taken before any edit, so that it can later be compared with the record as it is then.
        team->saved = ContentOf(*record);
        teams.push_back(std::move(team));
    }
    return teams;
}

} // namespace

// The model

void TeamSelectManagementSceneModel::AfterBind()
{
    // ShowTeams makes the view read the kept edits, so they have to be filled first.
    TakeSavedTeams();
    ShowTeams(StageEvent());
    Model::AfterBind();
}

TeamSet TeamSelectManagementSceneModel::CopyTeams()
{
    // Puzzle teams are those of one character; with any other open type all story teams are taken.
    return Pack().openType == TeamSelectManagementSceneOpenType::Puzzle
               ? CopyAll(userData->UserTeamPuzzleTable->FindByCharacterId(Pack().CharacterId))
               : CopyAll(userData->UserTeamStoryTable->GetAllData());
}

/// Who comes back finds what he has begun, but for teams that were changed elsewhere since.
void TeamSelectManagementSceneModel::TakeSavedTeams()
{
    TeamSet& edited = sceneDataPack->Kept<TeamEdits>().teams;
    TeamSet teams = CopyTeams();
    for (auto& team : teams) {
        // An edited copy is kept only if the record still holds what it held when the copy was
        // made. Say the record was named "A" and the copy was renamed "B": if the record is still
        // "A", the copy with "B" stays; if the record has become "C", the fresh copy wins.
        const auto begun = std::ranges::find_if(edited, [&](const auto& other) {
            return other->TeamNo == team->TeamNo && other->saved == team->saved;
        });
        if (begun != edited.end())
            team = *begun;
    }
    // Replaced only now, because the loop still takes teams out of the old list. Edits of teams
    // that matched no record are dropped here.
    edited = std::move(teams);
}

EventId TeamSelectManagementSceneModel::StageEvent()
{
    // The cast gives null both without a stage and for a stage of another kind. Either way the
    // event id ends as 0, as it does when no row is found.
    const auto* stage = dynamic_cast<const PuzzleStageData*>(Pack().stageData.Get());
    const MstPuzzleStage* row = stage ? FindStage(*table, *stage) : nullptr;
    return row ? row->EventId : EventId{};
}

void TeamSelectManagementSceneModel::ReceiveData(const std::any& data)
{
    // The pointer form of any_cast gives null for another type instead of throwing, so data that
    // isn't a card id is ignored.
    if (const auto* card = std::any_cast<CharacterCardId>(&data))
        ChangeCard(*card);
}

void TeamSelectManagementSceneModel::OpenCardSelectorScene(CharacterCardId pre, int index,
                                                           const TeamSlots& members)
{
    // Slot 0 is the leader's. It gets its own filter window and passes the team's character a
    // second time, where the other slots pass 0.
    const bool isLeader = index == 0;
    sceneLoaderManager->OpenCardSelectorScene(
        pre, Card::CardSelectorLayout::Default,
        isLeader ? Card::SortFilterWinType::TeamLeader : Card::SortFilterWinType::TeamSelect,
        {members.begin(), members.end()}, Pack().CharacterId, isLeader ? Pack().CharacterId : CharacterId{},
        StageEvent(), isLeader, Card::CardSelectorSceneHeaderTextType::Default);
}

void TeamSelectManagementSceneModel::OpenCardDetailsScene(CardData& card)
{
    sceneLoaderManager->OpenCardDetailsScene(Own<CardData>(&card));
}

/// What the server has taken is the player's at once, whatever becomes of the other teams.
Task<bool> TeamSelectManagementSceneModel::Save(const TeamSelectData& team)
{
    if (Pack().openType == TeamSelectManagementSceneOpenType::Puzzle) {
        const auto call = engine::New<TeamPuzzleSetAPI>(CopyTeam<TeamPuzzleSetInParam>(team));
        const bool isSaved = static_cast<bool>(co_await apiManager->Send(call, {}));
        // The new record is made from the parameters that were sent, not from the team, so the
        // table holds what the server accepted even if the team changed during the wait. After a
        // failure the table stays as it was.
        if (isSaved)
            userData->UserTeamPuzzleTable->RefreshInfos(
                {engine::Shared(CopyTeam<TeamPuzzleInfo>(call->inParam))});
        co_return isSaved;
    }
    const auto call = engine::New<TeamStorySetAPI>(CopyTeam<TeamStorySetInParam>(team));
    const bool isSaved = static_cast<bool>(co_await apiManager->Send(call, {}));
    if (isSaved)
        userData->UserTeamStoryTable->RefreshInfos({engine::Shared(CopyTeam<TeamStoryInfo>(call->inParam))});
    co_return isSaved;
}

/// Teams that can't be saved keep the player here, with all that he has done.
Task<> TeamSelectManagementSceneModel::SaveTeams(TeamSet teams)
{
    // A call that comes while another is still saving ends here, without requests and without
    // OnSaved.
    const engine::Once turn(isSaving);
    if (!turn)
        co_return;
    // Lives until the coroutine ends, so it spans all the requests, and it is let go on the early
    // return too.
    const TouchBlock::Hold hold;
    // The teams go one after another, changed or not. If the third of five fails, the first two
    // are saved, the last two aren't sent, and OnSaved isn't called; the next try sends all five
    // again.
    for (const auto& team : teams) {
        if (!co_await Save(*team))
            co_return;
        // The record has just been refreshed with this content. Without this line TakeSavedTeams
        // would take the team for one changed elsewhere and drop later edits of it.
        team->saved = ContentOf(*team);
    }
    OnSaved();
}

// The view

void TeamSelectManagementSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<TeamSelectManagementSceneView>();
    labelReturnButton->SetCallBack(Bind(this, &TeamSelectManagementSceneView::Close));
}

void TeamSelectManagementSceneView::AfterBind()
{
    using Type = Home::HomeInfoBarContentType;
    homeInfoBar->Initialize({{.type = Type::Rank, .isActionButton = true},
                             {.type = Type::Stamina, .isActionButton = true},
                             {.type = Type::Money},
                             {.type = Type::Crystal, .isActionButton = true}});
    defaultCanvasFadeController->Show().Forget();
    Begin(OpenWindow());
}

void TeamSelectManagementSceneView::Refresh()
{
    // The pages don't watch their teams, so what changed while another scene was open is seen only
    // after they are drawn again.
    ComeBack();
    teamSelectContentLoop->UpdateContent();
}

void TeamSelectManagementSceneView::ShowTeams(EventId event)
{
    using V = TeamSelectManagementSceneView;
    // Without a character the title is a fixed text; otherwise it is the character's name.
    if (Pack().CharacterId == CharacterId{}) {
        textUtil->SetLabelText(labelReturnButton->TitleText(), 20500026);
    } else {
        labelReturnButton->SetTitle(characterUtil->GetKernedCharacterEngName(Pack().CharacterId));
    }
    // The list is copied but its entries point to the same teams, so an edit made through a page
    // is in what Close saves. Both the event and the handlers are for the whole set.
    teamSelectContentLoop->SetUp(Edits().teams, Pack().TeamNo, event,
                                 {.card = Bind(this, &V::Card_OnClick),
                                  .longPress = Bind(this, &V::ShowCard),
                                  .combination = Bind(this, &V::CombinationBtn_OnClick),
                                  .recommend = Bind(this, &V::RecommendPartyBtn_OnClick),
                                  .rename = Bind(this, &V::OpenChangeNamePopUp)});
    // Set after SetUp, so the call SetUp itself makes doesn't write to the pack. From then on the
    // pack's TeamNo follows the page that is shown.
    teamSelectContentLoop->OnTeamShown = Bind(this, [this](std::uint8_t no) { Pack().TeamNo = no; });
}

void TeamSelectManagementSceneView::Card_OnClick(int slot, CardData& card)
{
    TeamSelectData* team = teamSelectContentLoop->Current();
    if (!team)
        return;
    // The slot is noted inside the action, so it changes only when the selector really opens. It
    // goes into the kept edits because ChangeCard is given nothing but the card's id. An empty
    // slot opens the selector too, with id 0.
    MakeRoom(Bind(this, [this, team, slot, id = card.CharacterCardId] {
        Edits().slot = slot;
        OpenCardSelector(id, slot, SlotsOf(*team));
    }));
}

void TeamSelectManagementSceneView::ShowCard(CardData& card)
{
    // An empty slot has id 0 and no details to open.
    if (card.CharacterCardId != CharacterCardId{})
        MakeRoom(Bind(this, [this, &card] { OpenCardDetails(card); }));
}

void TeamSelectManagementSceneView::ChangeCard(CharacterCardId chosen)
{
    TeamSelectData* team = teamSelectContentLoop->Current();
    if (!team)
        return;
    // A card may lead only if its row is found and belongs to the character of the pack.
    const auto canLead = [this](CharacterCardId id) {
        const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
        return card && card->CharacterId == Pack().CharacterId;
    };
    // PutCard gets all the slots along with the new card, and its result replaces them all. The
    // slot is the one Card_OnClick noted, so that must have run before.
    SetSlots(*team, PutCard(SlotsOf(*team), static_cast<std::size_t>(Edits().slot), chosen, canLead));
    teamSelectContentLoop->UpdateContent();
}

void TeamSelectManagementSceneView::RecommendPartyBtn_OnClick(TeamSelectData& team)
{
    const Own<k7n::StageData>& stageData = Pack().stageData;
    if (!stageData)
        return;
    // The stage decides which type of record is filled, not the open type. Only the slots are
    // taken back from the copy, so the team's name and number stay as they are.
    if (dynamic_cast<const PuzzleStageData*>(stageData.Get())) {
        auto best = CopyTeam<TeamPuzzleInfo>(team);
        stageUtil->SetRecommendParty(best, *stageData);
        SetSlots(team, SlotsOf(best));
    } else {
        auto best = CopyTeam<TeamStoryInfo>(team);
        stageUtil->SetRecommendParty(best, *stageData);
        SetSlots(team, SlotsOf(best));
    }
    teamSelectContentLoop->UpdateContent();
}

void TeamSelectManagementSceneView::CombinationBtn_OnClick(
    const std::vector<CombinationContentData>& combinations)
{
    popUpContainer->CreatePopup<TeamSelectCombination>()->Open(
        combinations, Bind(this, &TeamSelectManagementSceneView::ShowCard));
}

void TeamSelectManagementSceneView::OpenChangeNamePopUp(TeamSelectData& team)
{
    // The pop-up's callback owns the team, so the new name reaches the team whose button was
    // tapped, whatever page is shown by then.
    popUpContainer->CreatePopup<TeamSelectNameChangePopUp>()->Open(
        team.TeamNo, team.TeamName, Bind(this, [this, edited = Own<TeamSelectData>(&team)](std::string name) {
            edited->TeamName = std::move(name);
            teamSelectContentLoop->UpdateContent();
        }));
}

void TeamSelectManagementSceneView::Close()
{
    // Once the screen is leaving, another tap on the return button starts no new save.
    if (!IsLeaving())
        SaveTeams(Edits().teams).Forget();
}

void TeamSelectManagementSceneView::Return()
{
    const TeamSelectData* current = teamSelectContentLoop->Current();
    // Without any team, number 1 is handed back.
    const std::uint8_t teamNo = current ? current->TeamNo : 1;
    // The callback holds only copies and not the view, so it can still run when the view is gone.
    Leave(Lasting([below = ScreenBelow(), teamNo] { HistoryManager::HandOver(below, teamNo); })).Forget();
}

// Connecting

void TeamSelectManagementScenePresenter::BindToModel()
{
    // The model's calls into the view: the first shows the teams, the second puts in the chosen
    // card, the third leaves after the save.
    model->ShowTeams = Bind(view, &TeamSelectManagementSceneView::ShowTeams);
    model->ChangeCard = Bind(view, &TeamSelectManagementSceneView::ChangeCard);
    model->OnSaved = Bind(view, &TeamSelectManagementSceneView::Return);
}

void TeamSelectManagementScenePresenter::BindToView()
{
    view->OpenCardSelector = Bind(model, &TeamSelectManagementSceneModel::OpenCardSelectorScene);
    view->OpenCardDetails = Bind(model, &TeamSelectManagementSceneModel::OpenCardDetailsScene);
    view->SaveTeams = Bind(model, &TeamSelectManagementSceneModel::SaveTeams);
}

} // namespace k7n::TeamSetting
