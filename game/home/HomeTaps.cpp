/*
 * Counts the taps on a character and reports the totals to the server in batches. Each tap on a
 * character found in the user's table goes through Count, which saves the new total on the device,
 * and then restarts a wait. CharacterTapCountSetAPI sends the totals when that wait runs out, or
 * at once when a mission's border is met. It reads them back from the table, so OnClickModel has
 * to write them there first.
 */
#include "game/home/HomeTaps.h"

#include "client/frame/UtilStore.h"
#include "client/frame/services/Missions.h"
#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "schema/ITable.h"
#include "schema/files/SaveData.h"
#include "schema/master/Missions.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Home.h"

#include <algorithm>

namespace k7n::Home {

namespace {

constexpr std::string_view ClickCountKey = "home_character_click_count";
constexpr int ReportDelay = 2000; ///< Milliseconds after the last tap.

} // namespace

void HomeTaps::OnClickModel(CharacterId characterId)
{
    const auto info = userData->UserCharacterTable->FindById(characterId);
    if (!info)
        return;
    info->TapCount = Count(characterId);
    // Renewing the source ends the wait of the tap before, so a quick series leads to one delayed
    // report.
    ResetTapCountAfterDelayAsync(ctsAtCharacterTap.Renew()).Forget();
    if (IsMissionReached(characterId, info->TapCount))
        CharacterTapCountSetAPI();
}

/// With this tap. The device's own count may be ahead of the server's, which a lost report never reached.
std::uint32_t HomeTaps::Count(CharacterId characterId) const
{
    auto counter = Util::GetObject<engine::Shared<HomeModelClickCounter>>(ClickCountKey);
    if (!counter) {
        counter = HomeModelClickCounter{};
        for (const auto& info : userData->UserCharacterTable->GetAllData())
            counter->ClickCount[info->CharacterId] = static_cast<std::int32_t>(info->TapCount);
    }
    std::int32_t& count = counter->ClickCount[characterId];
    // The character must be in the table, which OnClickModel has checked. With 12 on the device
    // and 9 from the server, the result is 13.
    count =
        std::max(count,
                 static_cast<std::int32_t>(userData->UserCharacterTable->FindById(characterId)->TapCount)) +
        1;
    const auto result = static_cast<std::uint32_t>(count);
    Util::SetObject(ClickCountKey, counter);
    Util::Save();
    return result;
}

bool HomeTaps::IsMissionReached(CharacterId characterId, std::uint32_t count) const
{
    const auto open = missionUtil->GetNotCompleteMission(
        {{MissionType::TapCharacter, static_cast<std::uint32_t>(characterId)}});
    const auto* step = open.empty() ? nullptr
                                    : table->MstMissionSequenceTable->TryFindByMissionIdAndMissionSequenceNo(
                                          open.front().MissionId, open.front().MissionSequenceNo);
    // Equal, not at least: with a border of 10 the tenth tap reports at once, and the eleventh
    // waits for the pause again.
    return step && step->Border == count;
}

Task<> HomeTaps::ResetTapCountAfterDelayAsync(CancellationToken token)
{
    // No count is reset here; the wait just ends in a report.
    co_await engine::Delay(ReportDelay, token);
    CharacterTapCountSetAPI();
}

void HomeTaps::CharacterTapCountSetAPI()
{
    const auto& setting = userData->HomeSettingInfo;
    if (!setting)
        return;
    CharacterTapCountSetInParam param;
    // Both characters of the home setting are reported with totals, not increments, whichever was
    // tapped.
    for (const CharacterId character : {setting->LeftCharacterId, setting->RightCharacterId}) {
        const auto info = userData->UserCharacterTable->FindById(character);
        if (info)
            param.TapCounts[character] = info->TapCount;
    }
    // The namespace is needed, since inside this class the bare name means the method.
    apiManager->Send(engine::New<k7n::CharacterTapCountSetAPI>(std::move(param)), {.isLoading = false})
        .Forget();
}

} // namespace k7n::Home
