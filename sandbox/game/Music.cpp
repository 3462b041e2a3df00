/*
 * Gives a player a record for each active out-of-game song whose master row exists and is of type
 * Normal; songs of other types get none, and repeated runs add no duplicates.
 */
#include "schema/master/Music.h"

#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"

namespace k7n::sandbox {

namespace {

void CatchUp(const Call& call, Player& player)
{
    ForEachActive(call.master.MstMusicOutGameTable(), [&](const MstMusicOutGame& offered) {
        const MstMusic* music = call.master.MstMusicTable().TryFindByMusicId(offered.MusicId);
        if (music && music->MusicType == MusicType::Normal)
            FindOrAdd(player.state.MusicInfos, Key{&MusicInfo::MusicId, offered.MusicId});
    });
}

} // namespace

const Feature MusicFeature{.catchUp = CatchUp};

} // namespace k7n::sandbox
