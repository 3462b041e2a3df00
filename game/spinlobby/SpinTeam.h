#pragma once

#include "client/frame/Mvp.h"
#include "schema/Forward.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"

#include <array>

namespace k7n {
class AudioManager;
class ITable;
class IUserData;
enum class CharacterVoiceName;
} // namespace k7n

namespace k7n::Spin {

constexpr std::size_t TeamSize = 5;
using TeamMembers = std::array<CharacterCardId, TeamSize>; ///< 0 for an empty place.

TeamMembers MembersOf(const TeamSpinInfo& team);
/// Who is on a card; 0 for none.
CharacterId CharacterOf(const ITable& table, CharacterCardId card);

/// Lets one of the team speak, whatever becomes of the screen meanwhile.
Task<> PlayTeamVoice(Ref<AudioManager> audio, const IUserData& userData, const ITable& table,
                     CharacterVoiceName voice);

} // namespace k7n::Spin
