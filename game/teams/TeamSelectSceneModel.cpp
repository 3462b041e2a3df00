/*
 * Carries the team screen from opening to the puzzle or the skip. AfterBind settles which team is
 * chosen and sends the stage, the borrowed card and the teams to the view. A play and a skip both
 * save the team on the server first, then make their own request, and store the choice only if it
 * is granted. A play ends by packing the data for the puzzle and leaving; a skip compares the
 * team's figures before and after and hands on the result. The pack holds the current choice
 * throughout.
 */
#include "client/frame/SceneLoader.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/packs/Events.h"
#include "client/frame/packs/Home.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/screens/WayToPuzzle.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/Stories.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/InAppNotificationTable.h"
#include "client/user/ResultUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Once.h"
#include "game/teams/TeamSelectScene.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>

namespace k7n::TeamSetting {

void TeamSelectSceneModel::AfterBind()
{
    TeamSelectSceneDataPack& pack = Pack();
    // Yields null for an empty pack as well as for stage data of another kind, and both end in the
    // exception below.
    stageData = Own<PuzzleStageData>(dynamic_cast<PuzzleStageData*>(pack.StageData.Get()));
    if (!stageData)
        throw std::invalid_argument("the team screen was opened without a stage of a map");
    characterId = table->MstPuzzleMapTable->FindByPuzzleMapId(stageData->PuzzleMapId).CharacterId;
    SetStageData(stageData);
    SetSupportCard(pack.SupportCard);

    selection = TeamSelection::Load();
    // The reference stays good here, because nothing else is added to the selection before it is
    // last used.
    SelectedTeamData& chosen = selection.Of(characterId);
    // 0 means that the opener named no team. With 3 stored, a pack with 0 gives team 3, and a pack
    // with 2 gives team 2.
    if (pack.TeamNo != 0)
        chosen.TeamNo = pack.TeamNo;
    pack.TeamNo = chosen.TeamNo;
    pack.SelectedTeamPuzzle = chosen;
    // Comes after the pack has been settled, so whoever receives the list can already read the
    // chosen team there.
    SetTeamPuzzleInfoList(TeamsOfMap());
    Model::AfterBind();
}

TeamSelectSceneModel::Teams TeamSelectSceneModel::TeamsOfMap() const
{
    return userData->UserTeamPuzzleTable->FindByCharacterId(characterId);
}

void TeamSelectSceneModel::SaveSelection()
{
    // Replaces the whole entry, character included, so the pack's choice must belong to this map's
    // character.
    selection.Of(characterId) = Pack().SelectedTeamPuzzle;
    selection.Save();
}

void TeamSelectSceneModel::ReceiveData(const std::any& data)
{
    // The cast needs the exact type: a number sent as an int would be ignored.
    if (const auto* teamNo = std::any_cast<std::uint8_t>(&data)) {
        Pack().SelectedTeamPuzzle.TeamNo = *teamNo;
        RefreshTeamPuzzleInfoList(TeamsOfMap());
    } else if (const auto* card = std::any_cast<CharacterCardId>(&data)) {
        SetNewCharacterCardId(*card);
    }
}

// The play

Task<bool> TeamSelectSceneModel::TeamPuzzleSetAPI(engine::Shared<TeamPuzzleInfo> team)
{
    // The k7n:: is needed: inside the class, the bare name means this method and not the request
    // type.
    const auto call =
        engine::New<k7n::TeamPuzzleSetAPI>(TeamPuzzleSetInParam{.CharacterId = team->CharacterId,
                                                                .TeamNo = team->TeamNo,
                                                                .TeamName = team->TeamName,
                                                                .TeamLeader = team->TeamLeader,
                                                                .TeamMember1 = team->TeamMember1,
                                                                .TeamMember2 = team->TeamMember2,
                                                                .TeamMember3 = team->TeamMember3});
    // The user's table takes over the team only after the server has, so the two don't drift apart
    // on a refusal.
    const bool isSaved = static_cast<bool>(co_await apiManager->Send(call, {}));
    if (isSaved)
        userData->UserTeamPuzzleTable->RefreshInfos({team});
    co_return isSaved;
}

/// Of the borrowed card, and of the stage.
template <class Request>
void TeamSelectSceneModel::FillSupport(Request& request)
{
    request.PuzzleMapId = stageData->PuzzleMapId;
    request.PuzzleStageNo = stageData->PuzzleStageNo;
    request.PuzzleType = stageData->PuzzleType;
    // The borrowed card is dereferenced, so the pack must hold one before any play or skip.
    DescribeSupport(request, *Pack().SupportCard, *cardUtil);
}

Task<bool> TeamSelectSceneModel::PuzzleStartAPI(const PlayChoice& choice)
{
    // The cards aren't sent along; the server is told only the team's number.
    PuzzleStartInParam request{.TeamNo = choice.team->TeamNo,
                               .UseBoostItem1 = choice.items[0],
                               .UseBoostItem2 = choice.items[1],
                               .UseBoostItem3 = choice.items[2],
                               .StaminaBoostCoefficient = static_cast<StaminaBoostCoefficient>(choice.boost)};
    FillSupport(request);
    const auto call = engine::New<k7n::PuzzleStartAPI>(request);
    co_return static_cast<bool>(co_await apiManager->Send(call, {}));
}

Task<bool> TeamSelectSceneModel::RequestPlay(const PlayChoice& choice)
{
    // The guided play costs nothing, and the server knows nothing of it.
    if (!tutorialUtil->HasSecondPuzzleTutorialClear())
        co_return true;
    // Lives until the end of this coroutine and so spans both requests.
    const TouchBlock::Hold hold;
    // The order matters: the start names the team by number alone, so its cards must be saved
    // first. If saving fails, the start isn't sent.
    co_return co_await TeamPuzzleSetAPI(choice.team) && co_await PuzzleStartAPI(choice);
}

Task<> TeamSelectSceneModel::StartPlay(PlayChoice choice)
{
    // Converts to false if a play or skip is already running. Otherwise it holds the flag until
    // this coroutine ends, the change of scene included.
    const engine::Once turn(isStarting);
    if (!turn || !co_await RequestPlay(choice))
        co_return;
    OnLeaveForPlay();
    co_await LeaveForPuzzle(choice);
}

// Not a coroutine itself: everything here runs at once when it is called, and the task of the
// scene change is handed back to be awaited.
Task<> TeamSelectSceneModel::LeaveForPuzzle(const PlayChoice& choice)
{
    userData->InAppNotificationTable->SetShouldDisplayNotification(false);
    audio->StopBGM(0);
    SaveSelection();
    resultUtil->OnPuzzlePlay();
    storyUtil->CacheStory();
    // The home screen is looked for first; that of an event is asked only if there is none.
    if (auto* home = sceneLoader->FindScreen<Home::IHomeScenePresenter>())
        home->SetInitialPlayHomeBgm(false);
    else if (auto* event = sceneLoader->FindScreen<Event::IEventHomeScenePresenter>())
        event->SetInitialPlayEventHomeBgm(false);

    Puzzle::PuzzleSceneDataPack pack;
    // The line-up comes from the choice that was just sent, not from a fresh look into the user's
    // table.
    const TeamPuzzleInfo& team = *choice.team;
    pack.PuzzleStagePartyData =
        PuzzleTeamData{.TeamNo = team.TeamNo,
                       .TeamLeader = team.TeamLeader,
                       .TeamMember1 = team.TeamMember1,
                       .TeamMember2 = team.TeamMember2,
                       .TeamMember3 = team.TeamMember3,
                       .IsBringInItem1 = choice.items[0],
                       .IsBringInItem2 = choice.items[1],
                       .IsBringInItem3 = choice.items[2],
                       .BoostStaminaCount = static_cast<StaminaBoostCoefficient>(choice.boost)};
    pack.SupportCardData = Pack().SupportCard;
    pack.stageData = Pack().StageData;
    // The list of stages may not be open, as when the player came another way; it is then passed
    // over.
    if (auto* stages = SceneLoader::Instance->FindScreen<PuzzleMap::IPuzzleMapStageScenePresenter>())
        stages->OnPlayPuzzle();
    return LeaveTeamForPuzzle("TeamSelectScene", std::move(pack));
}

// Skipping

/// The team's figures before the skip. What the answer doesn't name stays as it is.
void TeamSelectSceneModel::RememberTeam(const TeamPuzzleInfo& team)
{
    std::vector<CharacterCardRankInfo>& list = Pack().LastTeamInfo;
    // Entries from an earlier skip would otherwise be mixed with this team's.
    list.clear();
    for (const CharacterCardId id : SlotsOf(team)) {
        // An empty place, or a card without a row in either table, gets no entry, so the list can
        // be shorter than the team.
        const auto card = userData->UserCharacterCardTable->FindById(id);
        const MstCharacterCard* row = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
        if (!card || !row)
            continue;
        // This count belongs to the character and not to the card, and is 0 if the player has no
        // entry for that character.
        const auto character = userData->UserCharacterTable->FindById(row->CharacterId);
        const std::uint32_t exp = card->CardLevelTotalExp;
        const std::uint32_t level = cardUtil->CalCardLv(id, exp, card->LimitBreakCount);
        const std::uint32_t nice = character ? character->NiceCount : 0;
        // Old and new figures start out equal. With 500 experience both are 500, and a card that
        // the answer leaves out shows no gain. The values go in by position, so they must follow
        // the order of the struct's fields.
        list.push_back({id, row->CharacterId, exp, level, nice, exp, level, nice,
                        cardUtil->CalCardNextLvData(id, exp, card->LimitBreakCount)});
    }
}

Task<> TeamSelectSceneModel::PuzzleSkip(std::uint32_t count, engine::Shared<TeamPuzzleInfo> team)
{
    // The same flag as in StartPlay, so a second press sends no second request.
    const engine::Once turn(isStarting);
    if (!turn)
        co_return;
    const TouchBlock::Hold hold;
    if (co_await TeamPuzzleSetAPI(team))
        co_await Skip(count, *team);
}

Task<> TeamSelectSceneModel::Skip(std::uint32_t count, const TeamPuzzleInfo& team)
{
    // Must come before the request, while the user's tables still hold the old figures.
    RememberTeam(team);
    PuzzleSkipInParam request{
        .TeamNo = Pack().SelectedTeamPuzzle.TeamNo, .SkipTicketCount = count, .PuzzleScoreRank = RankOfSkips};
    FillSupport(request);
    const auto call = engine::New<k7n::PuzzleSkipAPI>(request);
    // A refusal ends here: the choice isn't stored and no result is shown.
    if (!co_await apiManager->Send(call, {}))
        co_return;
    SaveSelection();
    // Not awaited, so the result doesn't wait for the mission.
    missionUtil->MissionCompleteAPI({{.missionType = MissionType::FirstPuzzleSkip}});
    TakeResult(call->outParam);
}

void TeamSelectSceneModel::TakeResult(const PuzzleSkipOutParam& result)
{
    std::vector<CharacterCardRankInfo>& list = Pack().LastTeamInfo;
    // Goes through the whole list for each character, since more than one entry may share it.
    for (const auto& character : result.CharacterInfos) {
        for (CharacterCardRankInfo& card : list) {
            if (card.CharacterId == character->CharacterId)
                card.NewNiceCount = character->NiceCount;
        }
    }
    for (const auto& info : result.CharacterCardInfos) {
        const auto card =
            std::ranges::find(list, info->CharacterCardId, &CharacterCardRankInfo::CharacterCardId);
        // Cards in the answer that have no entry from before the skip are left out.
        if (card == list.end())
            continue;
        card->NewCardTotalExp = info->CardLevelTotalExp;
        // The level is worked out anew from the total experience, with the limit breaks that the
        // answer names and not those remembered.
        card->NewCardRank =
            cardUtil->CalCardLv(info->CharacterCardId, info->CardLevelTotalExp, info->LimitBreakCount);
        card->NextLvExp = cardUtil->CalCardNextLvData(info->CharacterCardId, info->CardLevelTotalExp,
                                                      info->LimitBreakCount);
    }
    PlaySE(CommonSE::BigDecision);
    // Last, because the receiver may read LastTeamInfo, which is complete only now.
    OnShowSkipResult(result);
}

void TeamSelectSceneModel::ResetSkipTeam()
{
    // An entry that went from 500 to 800 now reads 800 to 800. NextLvExp has no older twin and
    // already fits the new figures.
    for (CharacterCardRankInfo& card : Pack().LastTeamInfo) {
        card.CardTotalExp = card.NewCardTotalExp;
        card.CardRank = card.NewCardRank;
        card.NiceCount = card.NewNiceCount;
    }
}

// Other screens

void TeamSelectSceneModel::OpenCardSelectorScene(CharacterCardId pre, int index, const TeamSlots& members)
{
    // Only the leader is bound to the map's character; the other places pass 0 and so name none.
    // On the maps of events characterId is 0 itself, which leaves the leader free too.
    const bool isLeader = index == 0;
    const MstPuzzleStage* stage = FindStage(*table, *stageData);
    sceneLoaderManager->OpenCardSelectorScene(
        pre, Card::CardSelectorLayout::Default,
        isLeader ? Card::SortFilterWinType::TeamLeader : Card::SortFilterWinType::TeamSelect,
        {members.begin(), members.end()}, characterId, isLeader ? characterId : CharacterId{},
        stage ? stage->EventId : EventId{}, isLeader, Card::CardSelectorSceneHeaderTextType::Default);
}

void TeamSelectSceneModel::OpenCardDetailsScene(CardData& card)
{
    sceneLoaderManager->OpenCardDetailsScene(Own<CardData>(&card));
}
void TeamSelectSceneModel::OpenTeamSelectManagementScene()
{
    sceneLoaderManager->OpenTeamSelectManagementScene(characterId, Pack().SelectedTeamPuzzle.TeamNo,
                                                      stageData, TeamSelectManagementSceneOpenType::Puzzle);
}
void TeamSelectSceneModel::OpenTeamSelectCostumeChangeScene()
{
    // Reads the team as last saved in the user's table, so a line-up not yet taken over there
    // doesn't count.
    const auto team = userData->UserTeamPuzzleTable->FindByCharacterIdAndTeamNo(
        characterId, Pack().SelectedTeamPuzzle.TeamNo);
    // Null if the team or the card's row is missing; the map's own character is then used. On an
    // event map with a leader of character 7, the screen opens for 7; on the map of character 4,
    // it opens for 4 whoever leads.
    const MstCharacterCard* leader =
        team ? table->MstCharacterCardTable->TryFindByCharacterCardId(team->TeamLeader) : nullptr;
    // On the maps of events, anybody may lead.
    sceneLoaderManager->OpenTeamSelectCostumeChangeScene(
        characterId == CharacterId{} && leader ? leader->CharacterId : characterId);
}
void TeamSelectSceneModel::OpenTeamSelectSettingScene()
{
    sceneLoaderManager->OpenOptionMenuScene(VolumeType::Puzzle);
}
void TeamSelectSceneModel::OpenStaminaRecoveryScene()
{
    sceneLoaderManager->OpenStaminaRecoveryScene();
}

} // namespace k7n::TeamSetting
