/*
 * Picks a costume voice line at random together with its gestures, and plays such a line on a
 * model. Speak starts voice and motions together, waits for the voice, reports through onSpoken,
 * and then waits once more before it stops the model.
 */
#include "client/models/SpokenLine.h"

#include "client/frame/AssetNames.h"
#include "client/media/AudioManager.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"
#include "schema/ITable.h"
#include "schema/master/Voices.h"

namespace k7n {

SpokenLine DrawCostumeLine(const ITable& table, CharacterId character)
{
    std::vector<CostumeVoiceNo> lines;
    for (const MstCharacterCostumeVoice& row :
         table.MstCharacterCostumeVoiceTable->FindByCharacterId(character))
        lines.push_back(row.CostumeVoiceNo);
    if (lines.empty())
        return {};
    const CostumeVoiceNo chosen = engine::Random::Common().OneOf(lines);
    // Voice and motions are looked up by the same number, so they belong together.
    return {.sheet = Util::GetGeneralCharacterCueSheetName(character),
            .cue = Util::GetCharacterCostumeChangeVoiceFileName(chosen),
            .gestures = Gestures::Of(
                table.MstCharacterCostumeMotionTable->FindByCharacterIdAndCostumeVoiceNo(character, chosen))};
}

Task<> Speak(AudioManager& audio, Ref<PuppetController> speaker, SpokenLine line, CancellationToken token,
             engine::Delegate<void()> onSpoken)
{
    const Ref<engine::AudioPlayer> player = audio.PlayVoice(line.sheet, line.cue, {}, true, token);
    if (player) {
        if (speaker)
            speaker->SetPuppetMotions(std::move(line.gestures.motions), player, token).Forget();
        co_await AudioManager::WaitUntilEnd(player, token);
    }
    // When cancelled during the voice, it neither reports nor stops the motion.
    if (token.IsCancellationRequested())
        co_return;
    onSpoken();
    // Without a voice no motions were started, so there is nothing to wait for or to stop.
    if (!player)
        co_return;
    co_await engine::Delay(static_cast<int>(line.gestures.end * 1000), token);
    if (speaker && !token.IsCancellationRequested())
        speaker->StopMotion();
}

} // namespace k7n
