/*
 * Works out a team's strength, the price of a play and the multiple a player can pay for, and
 * keeps the last chosen team of each character on the device. The calculations take what they need
 * as arguments and hold no state. TeamSelection reads its list with Load, is changed through the
 * references that Of gives out, and reaches the device again only through Save.
 */
#include "game/teams/TeamRules.h"

#include "client/frame/UtilStore.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/io/Json.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>

namespace k7n::TeamSetting {

namespace {

// The key for both loading and saving; with another one, the choices stored so far would no longer
// be found.
constexpr std::string_view LAST_PLAYED_TEAM_NO = "LAST_PLAYED_TEAM_NO";

} // namespace

TeamTotal TotalOf(ICardUtil& cardUtil, const ICardUtil::Cards& cards, CardAttributeCode attribute)
{
    // The bonuses below are kept apart from this sum; TeamTotal::Sum adds them up.
    const auto [aura, visual, charisma, sum] = cardUtil.CalTotalParam(cards);
    // The order of the cards matters: the first counts as the leader and the last as the borrowed
    // one. Both must be there, since their ids are read without a check.
    return {.aura = aura,
            .visual = visual,
            .charisma = charisma,
            .cards = sum,
            .attributeBonus = cardUtil.CalTotalStageAttributeBonus(attribute, cards),
            .leaderBonus = cardUtil.CalTotalLeaderBonus(cards.front()->CharacterCardId,
                                                        cards.back()->CharacterCardId, cards),
            .combinationBonus = cardUtil.CalTotalCombinationBonus(cards)};
}

PlayCost CostOf(const ITable& table, const IUserData& userData, const MstPuzzleStage& stage)
{
    // A stage outside events is paid for with stamina. Without loaded player data the stock counts
    // as 0.
    if (stage.EventId == EventId{}) {
        const auto& param = userData.ParamInfoUserTable->ParamInfo;
        return {.each = stage.ConsumeStamina, .available = param ? param->NowStamina : 0};
    }
    // If the event or its item is unknown, the stock is 0, and Covers then holds only for a price
    // of 0.
    const MstEventA* event = table.MstEventATable->TryFindByEventId(stage.EventId);
    const ItemId item = event ? event->EventStaminaItemId : ItemId{};
    return {.item = item,
            .each = stage.ConsumeEventStamina,
            .available = item != ItemId{} ? userData.UserItemTable->FindById(item)->ItemCount : 0};
}

std::uint32_t AffordableBoost(const PlayCost& cost, int wanted)
{
    // Clamped while still signed, so that a negative wish becomes 1 and not a huge number.
    std::uint32_t boost = static_cast<std::uint32_t>(std::clamp<int>(wanted, 1, MaxBoost));
    // At 10 a play with 25 in stock, a wish for 3 needs 30 and drops to 2, which needs 20. It
    // stops at 1 even if that can't be paid, so callers still have to ask Covers.
    while (boost > 1 && !cost.Covers(boost))
        --boost;
    return boost;
}

const MstPuzzleStage* FindStage(const ITable& table, const PuzzleStageData& stage)
{
    // Null if no row has this map, number and type.
    return table.MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        stage.PuzzleMapId, stage.PuzzleStageNo, stage.PuzzleType);
}

// The chosen teams

TeamSelection TeamSelection::Load()
{
    TeamSelection selection;
    // Parsing without exceptions: empty or broken text gives a value that is no object, and the
    // selection stays empty.
    const auto stored = engine::Json::parse(Util::LoadString(LAST_PLAYED_TEAM_NO), nullptr, false);
    const auto list = stored.is_object() ? stored.find("SelectedTeamPuzzleList") : stored.end();
    if (list == stored.end() || !list->is_array())
        return selection;
    for (const engine::Json& entry : *list) {
        const int character = engine::JsonValue<std::int32_t>(entry, "CharacterId", -1);
        const int teamNo = engine::JsonValue<std::int32_t>(entry, "TeamNo");
        // Character 0 is valid, as it stands for the maps of events; a missing one reads as -1 and
        // is dropped. The upper limit guards the cast: 256 would turn into team 0.
        if (character >= 0 && teamNo > 0 && teamNo <= 255)
            selection.teams.push_back(
                {static_cast<CharacterId>(character), static_cast<std::uint8_t>(teamNo)});
    }
    return selection;
}

void TeamSelection::Save() const
{
    // The names written here must match those in Load. One entry gives
    // {"SelectedTeamPuzzleList":[{"CharacterId":4,"TeamNo":2}]}.
    std::string text = R"({"SelectedTeamPuzzleList":[)";
    for (const SelectedTeamData& team : teams) {
        if (&team != &teams.front())
            text += ',';
        text += R"({"CharacterId":)" + std::to_string(static_cast<std::uint32_t>(team.CharacterId)) +
                R"(,"TeamNo":)" + std::to_string(team.TeamNo) + '}';
    }
    Util::SaveString(LAST_PLAYED_TEAM_NO, text + "]}");
}

SelectedTeamData& TeamSelection::Of(CharacterId character)
{
    // The reference points into the vector, so a later call that adds another character may leave
    // it dangling.
    const auto found = std::ranges::find(teams, character, &SelectedTeamData::CharacterId);
    return found != teams.end() ? *found : teams.emplace_back(SelectedTeamData{character, 1});
}

} // namespace k7n::TeamSetting
