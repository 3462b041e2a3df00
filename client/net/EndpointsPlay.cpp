// Puzzle, spin, teams, support cards, stamina and stories.

#include "client/net/EndpointTable.h"
#include "schema/messages/Friends.h"
#include "schema/messages/Profile.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Spin.h"
#include "schema/messages/SpinAlbum.h"
#include "schema/messages/Stories.h"
#include "schema/messages/Teams.h"

#include <stdexcept>
#include <string>

namespace k7n {

// The puzzle. What was spent comes before the rewards, and the cards' own list is newer than both.

ONCE_ENDPOINT(api, PuzzleStart)
{
    // The parameters and items are brought up to date at the start already, not only when the
    // puzzle ends.
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
    user.UserItemTable->UpdateInfos(out.ItemInfos);
}
ENDING_ENDPOINT(api, PuzzleClear)
{
    // If an item is both spent and won, the reward must be the later write; swapped, the count
    // from before the reward would stand.
    user.UserItemTable->UpdateInfos(out.ConsumedItemInfos);
    user.UpdateRewards(out.RewardCategoryInfo);
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfos);
    // The parameters come after the rewards, so the answer's own values are the final ones.
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
    user.UserCharacterTable->UpdateInfos(out.CharacterInfos);
    user.UserEventTable->UpdateInfos(out.EventInfos);
    user.UserStoryTable->UpdateMainStoryInfos(out.MainStoryInfos);
    user.UserStoryTable->UpdateCharacterStoryInfos(out.CharacterStoryInfos);
    // Held directly on the user data and not in a table.
    Take(user.RankRewardInfo, out.RankRewardInfo);
    // The support list is used up by a finished play. It stays empty until SupportUserList fills
    // it again.
    user.UserSupportCardListTable->ClearInfos();
}
// Only the parameters come back: no items, cards or stories are merged, and the support list is
// kept.
ENDING_ENDPOINT(api, PuzzleGiveUp)
{
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
}
// Merges the same ten parts as PuzzleClear. The middle ones stand in a different order, but the
// rule holds: spent items, then rewards, then cards. A part added to one of the two most likely
// belongs in the other.
ONCE_ENDPOINT(api, PuzzleSkip)
{
    user.UserItemTable->UpdateInfos(out.ConsumedItemInfos);
    user.UpdateRewards(out.RewardCategoryInfo);
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfos);
    user.UserCharacterTable->UpdateInfos(out.CharacterInfos);
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
    user.UserStoryTable->UpdateMainStoryInfos(out.MainStoryInfos);
    user.UserStoryTable->UpdateCharacterStoryInfos(out.CharacterStoryInfos);
    user.UserEventTable->UpdateInfos(out.EventInfos);
    Take(user.RankRewardInfo, out.RankRewardInfo);
    user.UserSupportCardListTable->ClearInfos();
}

ENDPOINT(api, PuzzleWithStoryStart) {}
// Four kinds of story progress are merged besides the rewards, but no parameters, items or cards.
// The support list is emptied as after PuzzleClear.
ENDING_ENDPOINT(api, PuzzleWithStoryClear)
{
    user.UpdateRewards(out.RewardCategoryInfo);
    user.UserStoryTable->UpdateMainStoryInfos(out.MainStoryInfos);
    user.UserStoryTable->UpdateCharacterCardStoryInfos(out.CharacterCardStoryInfos);
    user.UserStoryTable->UpdateCharacterStoryInfos(out.CharacterStoryInfos);
    user.UserStoryTable->UpdateEventStoryInfos(out.EventStoryInfos);
    user.UserSupportCardListTable->ClearInfos();
}
ENDING_ENDPOINT(api, PuzzleWithStoryGiveUp) {}

// The spin mode and its album.

ONCE_ENDPOINT(api, SpinStart)
{
    // The turns left belong to the spin team's info, of which only this field is replaced. Without
    // that info the value is dropped and the parameters are still merged.
    if (user.TeamSpinInfo)
        user.TeamSpinInfo->RemainingFeverTurn = out.RemainingFeverTurn;
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
}
ENDING_ENDPOINT(api, SpinClear)
{
    // The counterpart to SpinStart: there the fever turns are written, here the gauge.
    if (user.TeamSpinInfo)
        user.TeamSpinInfo->FeverGauge = out.FeverGauge;
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfos);
    user.UserCharacterTable->UpdateInfos(out.CharacterInfos);
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
    // There is no reward category in this merge; items and cards arrive in their own lists.
    user.UserItemTable->UpdateInfos(out.ItemInfos);
    user.UserStoryTable->UpdateMainStoryInfos(out.MainStoryInfos);
    user.UserStoryTable->UpdateCharacterCardStoryInfos(out.CharacterCardStoryInfos);
    user.UserStoryTable->UpdateCharacterStoryInfos(out.CharacterStoryInfos);
    Take(user.RankRewardInfo, out.RankRewardInfo);
}
ENDING_ENDPOINT(api, SpinGiveUp) {}

ONCE_ENDPOINT(api, SpinAlbumAdd)
{
    // Two writes to one table: the kept snapshots through Set, then the album through UpdateInfos.
    // Keep this order, so that the album's entry is the last one written.
    Set(user.UserSpinSnapTable, out.SpinKeepInfos);
    user.UserSpinSnapTable->UpdateInfos(out.SpinAlbumInfo);
}
ENDPOINT(api, SpinAlbumEdit)
{
    user.UserSpinSnapTable->UpdateInfos(out.SpinAlbumInfo);
}
ONCE_ENDPOINT(api, SpinAlbumMove)
{
    user.UserSpinSnapTable->UpdateInfos(out.SpinAlbumInfos);
}
ONCE_ENDPOINT(api, SpinSnapshotDelete)
{
    user.UserSpinSnapTable->UpdateInfos(out.SpinAlbumInfo);
}
ONCE_ENDPOINT(api, SpinSnapshotRearrange)
{
    user.UserSpinSnapTable->UpdateInfos(out.SpinAlbumInfo);
}

// Teams, support cards and stamina.

ENDPOINT(api, TeamPuzzleSet) {}
ENDPOINT(api, TeamSpinSet) {}
ENDPOINT(api, TeamStorySet) {}

// Returns a reference into the profile, so that the caller can assign to the slot: Moon gives
// MoonSupportCardId. The reference is good only as long as the profile lives.
static CharacterCardId& SupportCardOf(ProfileInfo& profile, CardAttributeCode attribute)
{
    switch (attribute) {
    case CardAttributeCode::Sun:
        return profile.SunSupportCardId;
    case CardAttributeCode::Moon:
        return profile.MoonSupportCardId;
    case CardAttributeCode::Star:
        return profile.StarSupportCardId;
    default:
        // Any other attribute is refused with its number in the message, rather than changing a
        // wrong slot.
        throw std::invalid_argument("no support card for the attribute " +
                                    std::to_string(static_cast<int>(attribute)));
    }
}

// The new card is taken from the request, not from the answer. An attribute without a slot throws
// before anything is assigned; with no profile loaded the attribute isn't even looked at.
ENDPOINT(api, SupportCardSet)
{
    if (user.ProfileInfo)
        SupportCardOf(*user.ProfileInfo, in.CardAttributeCode) = in.CharacterCardId;
}
ENDPOINT(api, SupportUserList)
{
    // Fills the list that PuzzleClear, PuzzleSkip and PuzzleWithStoryClear empty.
    Set(user.UserSupportCardListTable, out.SupportUserLists);
}
ONCE_ENDPOINT(api, StaminaRecover)
{
    // Items can pay for the recovery, so their counts are merged along with the new parameters.
    user.UserItemTable->UpdateInfos(out.ItemInfos);
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
}

// Stories.

ENDPOINT(api, MainStoryRead)
{
    user.UserStoryTable->UpdateMainStoryInfos(out.MainStoryInfos);
    user.UpdateRewards(out.RewardCategoryInfo);
}
// Like the other read calls, it stores the progress first and then the rewards for it.
ENDPOINT(api, CharacterStoryRead)
{
    user.UserStoryTable->UpdateCharacterStoryInfos(out.CharacterStoryInfos);
    user.UpdateRewards(out.RewardCategoryInfo);
}
ENDPOINT(api, CharacterCardStoryRead)
{
    user.UserStoryTable->UpdateCharacterCardStoryInfos(out.CharacterCardStoryInfos);
    user.UpdateRewards(out.RewardCategoryInfo);
}
ENDPOINT(api, EventStoryRead)
{
    user.UserStoryTable->UpdateEventStoryInfos(out.EventStoryInfos);
    user.UpdateRewards(out.RewardCategoryInfo);
}
// The four favorite calls merge their own kind of story and no rewards, since only a mark changes.
ONCE_ENDPOINT(api, MainStoryFavorite)
{
    user.UserStoryTable->UpdateMainStoryInfos(out.MainStoryInfos);
}
ONCE_ENDPOINT(api, CharacterStoryFavorite)
{
    user.UserStoryTable->UpdateCharacterStoryInfos(out.CharacterStoryInfos);
}
ONCE_ENDPOINT(api, CharacterCardStoryFavorite)
{
    user.UserStoryTable->UpdateCharacterCardStoryInfos(out.CharacterCardStoryInfos);
}
ONCE_ENDPOINT(api, EventStoryFavorite)
{
    user.UserStoryTable->UpdateEventStoryInfos(out.EventStoryInfos);
}
ONCE_ENDPOINT(api, EventStoryUnlock)
{
    user.UserStoryTable->UpdateEventStoryInfos(out.EventStoryInfos);
    // Unlocking can cost items, so their counts have to follow the story.
    user.UserItemTable->UpdateInfos(out.ItemInfos);
}

} // namespace k7n
