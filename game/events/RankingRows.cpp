/*
 * Turns the server's RankingInfo into rows and draws one such row. AllRanks and RanksNearby build
 * the list, and ShowData then takes a row apart into user, place and score. A row either carries a
 * Ranking with a user or just a picked-up place and score, and the null ranking is what tells the
 * two apart. Row widgets can be given new data, so ShowData sets or hides each part for both
 * kinds.
 */
#include "game/events/RankingRows.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/CardContent.h"
#include "client/user/OthersCards.h"
#include "client/user/UserData.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Events.h"
#include "schema/master/Items.h"
#include "schema/messages/Profile.h"

#include <algorithm>

namespace k7n::Event {

REGISTER_COMPONENT(EventRankingContent, LoopContent, btn, rankText, crown, crownSprites, userObj, cardIcon,
                   userName, userRank, honorContent, eventPtText, highScoreText, ptIcon, defaultItemSprite,
                   ground, ownGround)
REGISTER_COMPONENT(EventRankingContentLoop, FadeInList)

// What there is to show

namespace {

// Fills what all rows have in common. The ranking may be null, in which case the caller adds
// pickUpRank and pickUpScore.
EventRankingInfo RowOf(const RankingInfo& info, const engine::Shared<Ranking>& ranking)
{
    return {.eventId = info.EventId,
            .ranking = ranking,
            .isHighScore = info.RankingType == RankingType::HighScore};
}

/// As others see the player.
engine::Shared<Ranking> OwnRanking(const RankingInfo& info, const ProfileInfo& profile,
                                   std::uint32_t playerRank)
{
    // The answer names the player only by place and score, so the rest is put together from his
    // profile into the same messages that others arrive in. ShowUser can then draw him without a
    // special case.
    const auto card = engine::Shared(SupportCardInfo());
    card->CharacterCardId = profile.ProfileCharacterCardId;
    const auto self = engine::Shared(FriendInfo());
    self->FriendNo = profile.FriendNo;
    self->UserName = profile.UserName;
    self->HonorId = profile.HonorId;
    self->Rank = playerRank;
    self->ProfileCharacterCard = card;
    const auto ranking = engine::Shared(Ranking());
    ranking->FriendInfo = self;
    ranking->Rank = info.Rank;
    ranking->Score = info.Score;
    return ranking;
}

} // namespace

std::vector<EventRankingInfo> AllRanks(const RankingInfo& info, const IUserData& userData)
{
    std::vector<EventRankingInfo> rows;
    for (const auto& ranking : info.TopRankingUsers) {
        rows.push_back(RowOf(info, ranking));
        // The player is recognised by his FriendNo, so each top entry must come with a FriendInfo.
        rows.back().isMyRanking = ranking->FriendInfo->FriendNo == userData.ProfileInfo->FriendNo;
    }
    for (const auto& [rank, score] : info.PickUpScores) {
        // No ranking here, which later makes ShowData hide the user and read the picked-up numbers
        // instead.
        rows.push_back(RowOf(info, {}));
        rows.back().pickUpRank = rank;
        rows.back().pickUpScore = score;
    }
    return rows;
}

std::vector<EventRankingInfo> RanksNearby(const RankingInfo& info, const IUserData& userData,
                                          std::uint32_t playerRank)
{
    std::vector<EventRankingInfo> rows;
    // Without this the list would hold the player alone, and a caller could not tell from it that
    // there are no neighbours.
    if (info.HigherNearbyRankingUsers.empty() && info.LowerNearbyRankingUsers.empty())
        return rows;
    for (const auto& ranking : info.HigherNearbyRankingUsers)
        rows.push_back(RowOf(info, ranking));
    // Sorted while only the higher places are in the list, so the player's own row cannot be moved
    // by a tie. If places 12 and 11 arrive with the player at 13, the rows read 11, 12, 13. The
    // lower places keep the order in which they came.
    std::ranges::stable_sort(rows, {}, [](const EventRankingInfo& row) { return row.ranking->Rank; });
    rows.push_back(RowOf(info, OwnRanking(info, *userData.ProfileInfo, playerRank)));
    rows.back().isMyRanking = true;
    for (const auto& ranking : info.LowerNearbyRankingUsers)
        rows.push_back(RowOf(info, ranking));
    return rows;
}

// One row

void EventRankingContent::Init(const Callbacks& funcList)
{
    // Reads info at the time of the click, so the button opens whatever the row shows by then. The
    // list of callbacks must not be empty.
    btn->OnClick.Set(Bind(this, [this, open = funcList.front()] { open(info); }));
}

void EventRankingContent::ShowData(const EventRankingInfo& value)
{
    // Has to come first, since ShowUser and ShowScore read the member and not the argument.
    info = value;
    userObj->SetActive(info.ranking != nullptr);
    ownGround->SetActive(info.isMyRanking);
    if (info.ranking)
        ShowUser();
    else
        ground->SetColor(ColorUtil::GetCharacterColor(CharacterId{}));
    ShowPlace(info.ranking ? info.ranking->Rank : info.pickUpRank);
    ShowScore(info.ranking ? info.ranking->Score : info.pickUpScore);
    // A ranking may also hold a user with an empty FriendNo, who has no profile to open. The
    // player's own row does not open either.
    const bool isSomebody = info.ranking && !info.ranking->FriendInfo->FriendNo.empty();
    btn->SetEnabled(isSomebody && !info.isMyRanking);
}

void EventRankingContent::ShowUser()
{
    const auto& user = info.ranking->FriendInfo;
    const bool isSomebody = !user->FriendNo.empty();
    if (isSomebody)
        userName->SetPlainText(user->UserName);
    else
        textUtil->SetLabelText(userName, 70100027);
    const StringReplaceParam rank{"<val>", isSomebody ? std::to_string(user->Rank) : "-"};
    textUtil->SetLabelText(userRank, 70100022, {&rank, 1});
    // Nobody's card is asked for with null. The result is used without a check below, so
    // CardOfOther has to return a card in that case too.
    const auto card = CardOfOther(isSomebody ? user->ProfileCharacterCard : nullptr, user);
    cardIcon->SetInfo(card);
    cardIcon->SetLayout(CardLayoutType::Default);
    cardIcon->HideKiraKiraParObj();
    // A card that the master data does not know gets the colour of the default character.
    const auto* const row = table->MstCharacterCardTable->TryFindByCharacterCardId(card->CharacterCardId);
    ground->SetColor(ColorUtil::GetCharacterColor(row ? row->CharacterId : CharacterId{}));
    honorContent->GetNode().SetActive(isSomebody);
    if (isSomebody)
        honorContent->ShowData(user->HonorId);
}

void EventRankingContent::ShowPlace(std::uint32_t rank)
{
    rankText->SetText(rank == 0 ? "-" : Util::GroupDigits(rank));
    // Place 0 means no place and gets a dash. With three sprites, places 1 to 3 wear a crown taken
    // from index 0 to 2, and place 4 has none.
    const bool hasCrown = rank > 0 && rank <= crownSprites.size();
    crown->GetNode().SetActive(hasCrown);
    constexpr float BelowTheTips = -14;
    rankText->GetNode().SetAnchoredPosition(
        {rankText->GetNode().AnchoredPosition().x, hasCrown ? BelowTheTips : 0});
    if (hasCrown)
        crown->SetSprite(crownSprites[rank - 1]);
}

void EventRankingContent::ShowScore(std::uint32_t score)
{
    const std::string number = Util::GroupDigits(score);
    // Both labels are filled, and isHighScore decides which of them is seen. The icon goes with
    // the points.
    highScoreText->SetText(number);
    const StringReplaceParam points{"<val>", number};
    textUtil->SetLabelText(eventPtText, 70100065, {&points, 1});
    highScoreText->GetNode().SetActive(info.isHighScore);
    eventPtText->GetNode().SetActive(!info.isHighScore);
    ptIcon->GetNode().SetActive(!info.isHighScore);
    // The icon is found in two steps, from the event to its item and from there to the file name.
    // If either row is missing, the name stays empty and defaultItemSprite is passed along as the
    // fallback.
    const MstEventA* const event = table->MstEventATable->TryFindByEventId(info.eventId);
    const MstItem* const item = event ? table->MstItemTable->TryFindByItemId(event->EventItemId) : nullptr;
    itemPicture.Show(ptIcon, item ? std::string(item->ItemFileName) : std::string(), defaultItemSprite);
}

} // namespace k7n::Event
