// Calls of the debug screens, by which the game's makers change a player's state.

#include "client/net/EndpointTable.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Profile.h"
#include "schema/messages/Puzzle.h"
#include "schema/messages/Shops.h"
#include "schema/messages/SpinAlbum.h"
#include "schema/messages/Stories.h"

namespace k7n {

ONCE_ENDPOINT(debug, AddRankExp)
{
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
}
ENDPOINT(debug, CheatStamina)
{
    user.ParamInfoUserTable->SetInfo(out.ParamInfo);
}
// Only RankTotalExp is copied into the ParamInfo already held: a held 100 and an answer of 250
// leave 250 there and the other fields as they were. If either side has no ParamInfo this step is
// skipped, while stories and missions are still handled.
ENDPOINT(debug, CheatRank)
{
    // In place: the resource bars follow with the next answer that carries all parameters.
    if (user.ParamInfoUserTable->ParamInfo && out.ParamInfo)
        user.ParamInfoUserTable->ParamInfo->RankTotalExp = out.ParamInfo->RankTotalExp;
    // An answer without main stories leaves the table's own list alone.
    if (!out.MainStoryInfos.IsNull())
        user.UserStoryTable->SetMainStoryInfos(out.MainStoryInfos);
    Set(user.UserMissionTable, out.MissionInfos);
}

ENDPOINT(debug, CheatItemCount)
{
    user.UserItemTable->UpdateInfos(out.ItemInfos);
}
ONCE_ENDPOINT(debug, CheatCharacterCard)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfos);
}
ENDPOINT(debug, CheatCharacterCardStatus)
{
    user.UserCharacterCardTable->UpdateInfos(out.CharacterCardInfos);
}
ENDPOINT(debug, CheatNiceCount)
{
    user.UserCharacterTable->UpdateInfos(out.CharacterInfos);
}
ENDPOINT(debug, CheatCostumeMini)
{
    user.UserCostumeMiniTable->UpdateInfos(out.CostumeMiniInfos);
}
ENDPOINT(debug, CheatCostumeModel)
{
    user.UserCostumeModelTable->UpdateInfos(out.CostumeModelInfos);
}
ENDPOINT(debug, CheatHomeBackground)
{
    // The backgrounds lie directly on the user data and not in a table, hence Take where the
    // neighbours call UpdateInfos.
    Take(user.HomeBackgroundInfos, out.HomeBackgroundInfos);
}
ENDPOINT(debug, CheatHonor)
{
    user.UserHonorTable->UpdateInfos(out.HonorInfos);
}
ONCE_ENDPOINT(debug, CheatPin)
{
    user.UserPinTable->UpdateInfos(out.PinInfos);
}
ENDPOINT(debug, CheatMusic)
{
    user.UserMusicTable->UpdateInfos(out.MusicInfos);
}

ONCE_ENDPOINT(debug, ZembriAdd)
{
    user.UserZembriPassMissionTable->UpdateInfos(out.ZembriPassMissionInfos);
}
ENDPOINT(debug, CheatMission)
{
    user.UserMissionTable->UpdateInfos(out.MissionInfos);
}
ONCE_ENDPOINT(debug, AddSpinSnapshotKeep)
{
    // Kept snapshots share the table that the album calls update.
    user.UserSpinSnapTable->UpdateInfos(out.SpinKeepInfos);
}
ENDPOINT(debug, CheatPuzzleStageUnlock)
{
    user.UserPuzzleMapTable->UpdateInfos(out.PuzzleInfo);
}
ENDPOINT(debug, CheatPuzzleClearStatus)
{
    // The map's id comes from the request, so the stage info lands under the map that was asked
    // for.
    user.UserPuzzleMapTable->ReplacePuzzleStageInfo(in.PuzzleMapId, out.PuzzleStageInfo);
}
ENDPOINT(debug, UnlockStory)
{
    // SetStories gets the whole answer and picks the story lists out itself; the table is passed
    // by reference and must exist.
    SetStories(*user.UserStoryTable, out);
}
// Nothing is merged into the user data here, and likewise for TimeReset.
ENDPOINT(debug, ResetGacha) {}
ENDPOINT(debug, TimeReset) {}

BARE_ENDPOINT(debug, ResetExchangeExchangedCount)
{
    // A missing list means no change to the exchanges, so the table isn't touched.
    if (!out.ExchangeInfos.IsNull())
        user.UserExchangeTable->UpdateInfos(out.ExchangeInfos);
}
BARE_ENDPOINT(debug, ResetShopPurchaseCount)
{
    // Both parts of the answer go into the one purchase table, in the same order as after
    // PurchaseProduct.
    user.PurchaseTable->UpdateInfos(out.PurchaseInfo);
    user.PurchaseTable->UpdateInfos(out.PurchaseProductInfos);
}

} // namespace k7n
