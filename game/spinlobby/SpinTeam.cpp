/*
 * Reads the five cards of a saved team, finds the characters on them, and lets a randomly drawn
 * one say a line from a voice sheet loaded just for that.
 */
#include "game/spinlobby/SpinTeam.h"

#include "client/frame/AssetNames.h"
#include "client/media/AudioManager.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/math/Random.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Teams.h"

#include <string>

namespace k7n::Spin {

TeamMembers MembersOf(const TeamSpinInfo& team)
{
    return {team.TeamMember1, team.TeamMember2, team.TeamMember3, team.TeamMember4, team.TeamMember5};
}

CharacterId CharacterOf(const ITable& table, CharacterCardId card)
{
    const MstCharacterCard* row =
        card == CharacterCardId{} ? nullptr : table.MstCharacterCardTable->TryFindByCharacterCardId(card);
    return row ? row->CharacterId : CharacterId{};
}

// Takes its arguments by value, as the coroutine can outlive the caller's strings.
static Task<> Speak(Ref<AudioManager> audio, std::string sheet, std::string cue)
{
    co_await audio->AddCueSheet({sheet, sheet + ".acb", ""});
    // The sheet must stay until the voice has ended, so it is removed only after the wait; without
    // a player there is nothing to wait for.
    if (const auto player = audio->PlayVoice(sheet, cue))
        co_await AudioManager::WaitUntilEnd(player, {});
    audio->RemoveCueSheet(sheet);
}

Task<> PlayTeamVoice(Ref<AudioManager> audio, const IUserData& userData, const ITable& table,
                     CharacterVoiceName voice)
{
    const TeamMembers members = MembersOf(*userData.TeamSpinInfo);
    // An empty place can be drawn as well; its card 0 gives character 0.
    const CharacterId speaker = CharacterOf(table, engine::Random::Common().OneOf(members));
    const std::string sheet = Util::GetGeneralCharacterCueSheetName(speaker);
    return sheet.empty() ? Task<>() : Speak(std::move(audio), sheet, std::string(CueName(voice)));
}

} // namespace k7n::Spin
