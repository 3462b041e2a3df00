#include "schema/master/Gacha.h"

#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"

namespace k7n::sandbox {

namespace {

void CatchUp(const Call& call, Player& player)
{
    ForEachActive(call.master.MstGachaButtonTable(), [&](const MstGachaButton& button) {
        const auto gacha = FindOrAdd(player.state.GachaInfos, Key{&GachaInfo::OpenGachaId, button.GachaId});
        FindOrAdd(gacha->GachaButtonInfos, Key{&GachaButtonInfo::GachaButtonId, button.GachaButtonId});
    });
}

void StartDay(const Call&, Player& player, DayChange)
{
    for (const auto& gacha : player.state.GachaInfos) {
        for (const auto& button : gacha->GachaButtonInfos)
            button->NowTodayGachaRunCount = 0;
    }
}

} // namespace

const Feature GachaFeature{.catchUp = CatchUp, .startDay = StartDay};

} // namespace k7n::sandbox
