/*
 * Implements the tables of what the player owns and has done, from items and gachas to teams and
 * support cards. Most are thin fronts over keyed records, in which null input is skipped and a
 * failed search gives null or an empty list. Three do more. Item changes are passed on to
 * ParamInfoUserTable, which sets the counts on display; the team tables lay unsaved edits over the
 * lists they are given; the support table cycles through loaded lists and reloads them when they
 * are old. The Forget methods at the end clear the tables for another player.
 */
#include "client/user/UserTables.h"

#include "client/frame/GameInfo.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/user/ParamUtil.h"
#include "engine/core/Loop.h"
#include "schema/enums/Items.h"
#include "schema/messages/Account.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Events.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/Player.h"
#include "schema/messages/Shops.h"
#include "schema/messages/SpinAlbum.h"
#include "schema/messages/Teams.h"

#include <algorithm>

namespace k7n {

using engine::List;
using engine::Shared;

UserMusicTable::Record UserMusicTable::FindByMusicId(MusicId id) const
{
    return FindById(id);
}

// Experience, stamina and the counts that the resource bars show

ParamInfoUserTable::ParamInfoUserTable() = default;
ParamInfoUserTable::~ParamInfoUserTable() = default;

void ParamInfoUserTable::SetInfo(const Shared<k7n::ParamInfo>& info)
{
    if (!info)
        return;
    // The record is kept whole, while stamina and experience are also pushed to paramUtil, which
    // has to be told of each change.
    ParamInfo = info;
    paramUtil->Stamina.Set(info->NowStamina);
    paramUtil->RankEXP.Set(info->RankTotalExp);
}

void ParamInfoUserTable::SetInfo(const List<Shared<ItemInfo>>& infos)
{
    for (const auto& info : infos)
        SetInfo(info);
}

void ParamInfoUserTable::SetInfo(const Shared<ItemInfo>& info)
{
    if (info)
        ParamUtilUpdateItem(*info);
}

// Only these four items have a displayed count. Any other item passes through without effect, so
// callers can hand over whole item lists unfiltered.
void ParamInfoUserTable::ParamUtilUpdateItem(const ItemInfo& item)
{
    switch (item.ItemId) {
    case ItemId::FreeCrystal:
        return paramUtil->FreeCrystal.Set(item.ItemCount);
    case ItemId::PaidCrystal:
        return paramUtil->PaidCrystal.Set(item.ItemCount);
    case ItemId::Coin:
        return paramUtil->Coin.Set(item.ItemCount);
    case ItemId::StoryKey:
        return paramUtil->StoryKey.Set(item.ItemCount);
    default:
        return;
    }
}

// Items

void UserItemTable::SetInfos(const Records& infos)
{
    // Must come before the loop, which reads the new counts back. For an item that the list lacks,
    // FindById makes a record with count 0, so its display drops to 0 instead of keeping the old
    // number.
    items.SetInfos(infos);
    // What the list doesn't name is gone.
    for (const ItemId id : {ItemId::FreeCrystal, ItemId::PaidCrystal, ItemId::Coin, ItemId::StoryKey})
        paramInfoUserTable->SetInfo(FindById(id));
}

void UserItemTable::UpdateInfos(const Records& infos)
{
    items.UpdateInfos(infos);
    // Only the items named here have changed, so the list itself is enough and nothing needs to be
    // read back.
    paramInfoUserTable->SetInfo(infos);
}

void UserItemTable::UpdateInfos(const Record& info)
{
    items.UpdateInfos(info);
    paramInfoUserTable->SetInfo(info);
}

void UserItemTable::AddItemCount(ItemId id, std::int32_t addition)
{
    // Widened to 64 bits because the addition may be negative. With 5 held and -8 added this gives
    // -3 and the item is removed; in unsigned 32-bit arithmetic it would be 4294967293 and pass
    // the test below.
    const std::int64_t count = std::int64_t{FindById(id)->ItemCount} + addition;
    if (count > 0)
        items.UpdateInfos(ItemInfo{.ItemId = id, .ItemCount = static_cast<std::uint32_t>(count)});
    else
        items.Remove(id);
    // Read back after the change, so a removed item is reported with count 0.
    paramInfoUserTable->SetInfo(FindById(id));
}

UserItemTable::Record UserItemTable::FindById(ItemId id) const
{
    if (const Record item = items.FindById(id))
        return item;
    return ItemInfo{.ItemId = id};
}

UserItemTable::Records UserItemTable::GetAllData() const
{
    return items.GetAllData();
}

UserItemTable::Records UserItemTable::GetPossessItemInfoList() const
{
    Records possessed = items.GetAllData();
    // A record can be present with a count of 0, and such an item isn't possessed.
    std::erase_if(possessed, [](const Record& item) { return item->ItemCount == 0; });
    return possessed;
}

// Snapshots

UserSpinSnapTable::Keeps::Record UserSpinSnapTable::FindByKeepNo(KeepNo no) const
{
    return keeps.FindById(no);
}
UserSpinSnapTable::Albums::Record UserSpinSnapTable::FindByAlbumNo(AlbumNo no) const
{
    return albums.FindById(no);
}
UserSpinSnapTable::Keeps::Records UserSpinSnapTable::GetAllSpinKeepInfoData() const
{
    return keeps.GetAllData();
}
UserSpinSnapTable::Albums::Records UserSpinSnapTable::GetAllSpinAlbumInfoData() const
{
    return albums.GetAllData();
}

// Gachas, events, campaigns and shops

UserGachaTable::UserGachaTable() : gachaHistoryInfos(History{}) {}
UserGachaTable::~UserGachaTable() = default;

UserGachaTable::GachaInfos::Records UserGachaTable::GetAllGachaInfos() const
{
    return gachaInfos.GetAllData();
}

void UserGachaTable::UpdateGachaHistoryInfos(const History& infos)
{
    // Null means no news and keeps the old history. A list that is empty but not null does replace
    // it.
    if (!infos.IsNull())
        gachaHistoryInfos = infos;
}

UserEventTable::Events::Record UserEventTable::TryFindEventByEventId(EventId id) const
{
    return events.FindById(id);
}
UserEventTable::Rankings::Record UserEventTable::TryFindRankingByEventIdAndRankingType(EventId id,
                                                                                       RankingType type) const
{
    // An event can have several rankings, so its id alone doesn't find one.
    return rankings.FindById({id, type});
}

UserCampaignTable::MiniGames::Record UserCampaignTable::FindByCharacterIdAndYear(CharacterId id,
                                                                                 std::int32_t year) const
{
    return miniGames.FindById({id, year});
}

PurchaseTable::PurchaseTable() = default;
PurchaseTable::~PurchaseTable() = default;

void PurchaseTable::UpdateInfos(const Shared<k7n::PurchaseInfo>& info)
{
    if (info)
        PurchaseInfo = info;
}
PurchaseTable::Products::Record PurchaseTable::FindById(PurchaseProductId id) const
{
    return products.FindById(id);
}
PurchaseTable::Products::Records PurchaseTable::GetAllData() const
{
    return products.GetAllData();
}

UserExchangeTable::UserExchangeTable() = default;
UserExchangeTable::~UserExchangeTable() = default;

void UserExchangeTable::UpdateInfos(const List<Shared<ExchangeInfo>>& infos)
{
    // A list replaces all exchanges. The overload for a single exchange clears nothing and
    // overwrites just the products it names.
    shopProductMap.clear();
    for (const auto& info : infos)
        UpdateInfos(info);
}

void UserExchangeTable::UpdateInfos(const Shared<ExchangeInfo>& info)
{
    if (!info)
        return;
    // Filed by exchange, then by product number, as numbers are looked up within an exchange. If a
    // number occurs twice, the later product wins.
    for (const Record& product : info->ExchangeProductInfos)
        if (product)
            shopProductMap[info->ExchangeId][product->ExchangeProductNo] = product;
}

UserExchangeTable::Record UserExchangeTable::FindById(ExchangeId id, ExchangeProductNo no) const
{
    // Two steps, either of which may find nothing: an unknown exchange and an unknown product both
    // end in null.
    const auto* products = shopProductMap.Find(id);
    const Record* product = products ? products->Find(no) : nullptr;
    return product ? *product : nullptr;
}

List<UserExchangeTable::Record> UserExchangeTable::GetAllData() const
{
    List<Record> all;
    // Flattens the two levels. The exchange id is dropped, so a caller that needs it can't get it
    // from the position in the list.
    for (const auto& [exchange, products] : shopProductMap)
        for (const auto& [no, product] : products)
            all.push_back(product);
    return all;
}

// Tutorials

void UserTutorialSlideTable::SetTutorialSlideInfos(const Infos& infos)
{
    slides.clear();
    UpdateTutorialSlideInfos(infos);
}

void UserTutorialSlideTable::UpdateTutorialSlideInfos(const Infos& infos)
{
    for (const auto& info : infos)
        UpdateTutorialSlideInfo(info);
}

void UserTutorialSlideTable::UpdateTutorialSlideInfo(const Shared<TutorialSlideCheckInfo>& info)
{
    // The new slide numbers replace the old ones for this code and are not merged: after 1 and 2,
    // an update with 3 leaves only 3.
    if (info)
        slides[info->TutorialSlideCode] = info->CheckTutorialSlideNos;
}

List<TutorialSlideNo> UserTutorialSlideTable::FindByTutorialSlideCode(TutorialSlideCode code) const
{
    const auto* seen = slides.Find(code);
    // A code never recorded gives an empty list, so callers need no separate check for it.
    return seen ? *seen : List<TutorialSlideNo>();
}

// Teams

namespace {

template <class Teams>
void NameTeams(Teams& teams, ITextUtil& textUtil)
{
    // Fills in a default name in the record itself, where "<val>" in the text gives way to the
    // team number, such as 3 for team 3. Names already given stay. Entries must not be null here.
    for (auto& team : teams)
        if (team->TeamName.empty())
            team->TeamName =
                Util::ReplaceAll(textUtil.GetText(20500042), "<val>", std::to_string(team->TeamNo));
}

template <class Teams>
Teams WithoutGaps(Teams teams)
{
    // The other team helpers dereference entries unchecked, so this has to run before them. The
    // list is taken by value because it is changed.
    std::erase_if(teams, [](const auto& team) { return !team; });
    return teams;
}

bool IsSameTeam(const TeamPuzzleInfo& a, const TeamPuzzleInfo& b)
{
    // Team numbers are counted per character: team 1 of one character is not team 1 of another.
    return a.CharacterId == b.CharacterId && a.TeamNo == b.TeamNo;
}
bool IsSameTeam(const TeamStoryInfo& a, const TeamStoryInfo& b)
{
    // Story teams have no character in their identity, so the number is enough.
    return a.TeamNo == b.TeamNo;
}

template <class Teams>
void Refresh(Teams& teams, const Teams& changed)
{
    // Copies name, leader and members into the existing record instead of exchanging the record.
    // Other fields keep their values, and the entries of both lists must not be null.
    for (const auto& from : changed) {
        const auto found = std::find_if(teams.begin(), teams.end(),
                                        [&](const auto& team) { return IsSameTeam(*team, *from); });
        // A team that isn't in the table is passed over, so this never adds one.
        if (found == teams.end())
            continue;
        auto& team = **found;
        team.TeamName = from->TeamName;
        team.TeamLeader = from->TeamLeader;
        team.TeamMember1 = from->TeamMember1;
        team.TeamMember2 = from->TeamMember2;
        team.TeamMember3 = from->TeamMember3;
    }
}

template <class Teams>
void Without(Teams& teams, const Teams& those)
{
    // Compares identity, not content: an entry goes as soon as the other list names the same team,
    // whatever its members are.
    std::erase_if(teams, [&](const auto& team) {
        return std::ranges::any_of(those, [&](const auto& other) { return IsSameTeam(*team, *other); });
    });
}

template <class Teams, class F>
Teams Those(const Teams& teams, F isWanted)
{
    Teams found;
    // Keeps the order of the table, so the first match found is also the first in the table.
    std::copy_if(teams.begin(), teams.end(), std::back_inserter(found),
                 [&](const auto& team) { return isWanted(*team); });
    return found;
}

} // namespace

UserTeamPuzzleTable::UserTeamPuzzleTable() = default;
UserTeamPuzzleTable::~UserTeamPuzzleTable() = default;

void UserTeamPuzzleTable::SetInfos(const Records& infos)
{
    // The order matters: null entries go first, then empty names are filled, and last the unsaved
    // edits are laid on top. A fresh list therefore doesn't undo an edit that is still waiting.
    teams = WithoutGaps(infos);
    NameTeams(teams, *textUtil);
    Refresh(teams, unsaved);
}

void UserTeamPuzzleTable::RefreshInfos(const Records& infos)
{
    Refresh(teams, infos);
    // The given teams now hold the current state. An older edit left in unsaved would overwrite
    // them at the next SetInfos.
    Without(unsaved, infos);
}

void UserTeamPuzzleTable::KeepUnsaved(const Record& team)
{
    // Shows the edit at once and drops an earlier unsaved edit of the same team, so each team
    // waits at most once. It must precede the push, or it would remove the new entry too.
    RefreshInfos({team});
    unsaved.push_back(team);
}

UserTeamPuzzleTable::Records UserTeamPuzzleTable::FindByCharacterId(CharacterId id) const
{
    return Those(teams, [id](const TeamPuzzleInfo& team) { return team.CharacterId == id; });
}

UserTeamPuzzleTable::Record UserTeamPuzzleTable::FindByCharacterIdAndTeamNo(CharacterId id,
                                                                            std::uint8_t teamNo) const
{
    const Records found = Those(
        teams, [&](const TeamPuzzleInfo& team) { return team.CharacterId == id && team.TeamNo == teamNo; });
    // If two teams matched, the first would be taken.
    return found.empty() ? nullptr : found.front();
}

UserTeamPuzzleTable::Records UserTeamPuzzleTable::GetAllTeams() const
{
    return teams;
}

UserTeamStoryTable::UserTeamStoryTable() = default;
UserTeamStoryTable::~UserTeamStoryTable() = default;

void UserTeamStoryTable::SetInfos(const Records& infos)
{
    teams = WithoutGaps(infos);
    NameTeams(teams, *textUtil);
    // As with the puzzle teams, edits that still wait go over the new list, but here they are
    // matched by team number alone.
    Refresh(teams, unsaved);
}

void UserTeamStoryTable::RefreshInfos(const Records& infos)
{
    Refresh(teams, infos);
    Without(unsaved, infos);
}

void UserTeamStoryTable::KeepUnsaved(const Record& team)
{
    // Clears the older edit of this team before the new one is added below.
    RefreshInfos({team});
    unsaved.push_back(team);
}

UserTeamStoryTable::Records UserTeamStoryTable::FindByStoryTypeCode(CharacterCardId characterCardId) const
{
    // The search goes by the card that leads the team, and several teams may have the same leader.
    return Those(teams, [=](const TeamStoryInfo& team) { return team.TeamLeader == characterCardId; });
}

// Players who lend a card

UserSupportCardListTable::UserSupportCardListTable() = default;
UserSupportCardListTable::~UserSupportCardListTable() = default;

void UserSupportCardListTable::SetInfos(const Lists& infos)
{
    supportUserLists = infos;
}

void UserSupportCardListTable::ClearInfos()
{
    // Null, unlike an empty list, makes the next UpdateSupportUserLists reload, however recent the
    // last update was.
    supportUserLists = nullptr;
}

engine::Task<List<FriendInfoData>> UserSupportCardListTable::UpdateSupportUserLists()
{
    const double now = engine::Loop::Get().RealtimeSinceStartup();
    // Lists are reused only if they are loaded, were refreshed successfully before and are not
    // older than UPDATE_DURATION times 60. Otherwise the call goes on to reload.
    if (!supportUserLists.IsNull() && lastUpdateTime && now - *lastUpdateTime <= UPDATE_DURATION * 60) {
        // Where few players lend cards, some lists are empty. Those help nobody.
        for (int i = 1; i < MAX_LIST; ++i) {
            // Tries the other lists in a circle and remembers where it stopped. With a MAX_LIST of
            // 3 and index 1 it tries 2, then 0. If all of those are empty, the code below reloads
            // before the time is up.
            index = (index + 1) % MAX_LIST;
            if (auto candidates = GetSetFriendInfoData(index); !candidates.empty())
                co_return candidates;
        }
    }
    index = 0;
    // The time is taken anew after the wait, and only on success, so a failed refresh doesn't make
    // old lists count as recent.
    if (co_await gameInfo->RefreshSupportUsers())
        lastUpdateTime = engine::Loop::Get().RealtimeSinceStartup();
    co_return GetSetFriendInfoData(0);
}

List<FriendInfoData> UserSupportCardListTable::GetSetFriendInfoData(int number) const
{
    List<FriendInfoData> candidates;
    // A number outside the loaded lists gives no candidates. The size is cast to int so that the
    // comparison stays signed.
    if (number >= 0 && number < static_cast<int>(supportUserLists.size()))
        for (const auto& friendInfo : supportUserLists[static_cast<std::size_t>(number)])
            candidates.push_back({friendInfo});
    return candidates;
}

// Another player comes

void ParamInfoUserTable::Forget()
{
    ParamInfo = nullptr;
}

void UserItemTable::Forget()
{
    items.Forget();
}

void UserSpinSnapTable::Forget()
{
    keeps.Forget();
    albums.Forget();
}

void UserGachaTable::Forget()
{
    gachaInfos.Forget();
    gachaHistoryInfos = {};
}

void UserEventTable::Forget()
{
    events.Forget();
    rankings.Forget();
}

void UserCampaignTable::Forget()
{
    miniGames.Forget();
}

void PurchaseTable::Forget()
{
    PurchaseInfo = nullptr;
    products.Forget();
}

void UserExchangeTable::Forget()
{
    shopProductMap = {};
}

void UserTutorialSlideTable::Forget()
{
    slides = {};
}

void UserTeamPuzzleTable::Forget()
{
    teams = {};
    // The edits have to go with the teams: SetInfos would otherwise lay this player's line-ups
    // over the next player's teams of the same identity.
    unsaved = {};
}

void UserTeamStoryTable::Forget()
{
    teams = {};
    // Story teams match by number alone, so a leftover edit would fit the next player's team even
    // more readily.
    unsaved = {};
}

void UserSupportCardListTable::Forget()
{
    // Leaves the list null, so the next player's first request loads new lists.
    ClearInfos();
}

} // namespace k7n
