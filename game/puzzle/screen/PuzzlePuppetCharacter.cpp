/*
 * Brings the character's puppet and voice into a play and lets it react. Init reads the lines from
 * the tables, loads the voice sheet and then makes the puppet. PlayVoiceAndAnimation lets one line
 * sound at a time: CanSpeak decides by priority whether a new one may break in, and a running
 * number tells an overtaken call that the shared state is no longer its own. At the end of a play
 * a fixed pose is kept in ending, which from then on replaces body and face of every line and
 * keeps the puppet from going idle.
 */
#include "game/puzzle/screen/PuzzlePuppetCharacter.h"

#include "client/frame/AssetNames.h"
#include "client/frame/services/Cards.h"
#include "client/media/AudioManager.h"
#include "client/models/PuppetController.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Voices.h"

#include <algorithm>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzlePuppetCharacter, engine::Component, puppetParent, puppetCharacterPosAndScaleData,
                   puppetCharacterPosAndScaleDataOnResult)

namespace {

constexpr std::string_view FlashTime = "_FlashTime";
constexpr std::string_view FallBackModel = "akane_1";
constexpr std::string_view BoardIdle = "idle_board"; ///< With the hands where the board covers nothing.
constexpr float IdleFade = 0.75F;
constexpr float FlashSeconds = 0.5F;
constexpr int ReplaceFrames = 2;
// On the result screen.
constexpr float EnteringScale = 1.2F;
constexpr float RestingScale = 1.05F;

// CanSpeak compares these values, and the smaller one is the more urgent. None means that the type
// has no voice, or that nothing is sounding.
VoicePriority PriorityOf(PuzzleVoiceType type)
{
    using enum PuzzleVoiceType;
    switch (type) {
    case GameOver:
    case Clear:
        return VoicePriority::A;
    case LittleTime:
        return VoicePriority::B;
    case Stylish:
    case Marvelous:
        return VoicePriority::C;
    case LittleLife:
        return VoicePriority::D;
    case SpMax:
        return VoicePriority::E;
    case Sad:
    case OK:
    case Cool:
    case Great:
        return VoicePriority::F;
    case Target:
        return VoicePriority::G;
    case None:
        break;
    }
    return VoicePriority::None;
}

} // namespace

PuzzlePuppetCharacter::Reaction PuzzlePuppetCharacter::ReactionTo(PuzzleScoreRank rank)
{
    constexpr Reaction great[] = {{"ac_result04", "exp_laugh01"},
                                  {"ac_result15", "exp_laugh02"},
                                  {"ac_result08", "exp_laugh01"},
                                  {"ac_result05", "exp_special01"}};
    constexpr Reaction good[] = {{"ac_result03", "exp_laugh02"},
                                 {"ac_result06", "exp_wink02"},
                                 {"ac_result14", "exp_laugh01"},
                                 {"ac_result09", "exp_wink01"}};
    constexpr Reaction fair[] = {
        {"ac_result02", "exp_smile01"}, {"ac_result10", "exp_curious01"}, {"ac_result13", "exp_smile01"}};
    constexpr Reaction poor[] = {
        {"ac_result01", "exp_brave01"}, {"ac_result12", "exp_curious01"}, {"ac_result11", "exp_shy01"}};
    // Chance would repeat itself: whoever wins again sees another one.
    static std::uint32_t turn = engine::Random::Common().Next() % 1000;
    ++turn;
    // The turn is shared by all ranks and starts at a random place. On turn 6 the four great
    // reactions give index 2, the three fair ones index 0.
    const auto next = [](const auto& reactions) { return reactions[turn % std::size(reactions)]; };
    using enum PuzzleScoreRank;
    switch (rank) {
    case SS:
        return next(great);
    case S:
    case A:
        return next(good);
    case B:
    case C:
        return next(fair);
    default:
        return next(poor);
    }
}

Task<> PuzzlePuppetCharacter::Init(CharacterId character, ITable& table, ICharacterUtil& characterUtil,
                                   ICostumeUtil& costumeUtil)
{
    // Kept first, as LoadLines and GeneratePuppet look everything up by it.
    characterId = character;
    std::string model = characterUtil.GetPuppetFilename(CostumeModelSettingLocationCode::Puzzle, character);
    // Without a model for the puzzle the character's first costume is used, and without that the
    // fallback model, so there is always a name to load.
    if (model.empty()) {
        const MstCostumeModel* first = costumeUtil.GetMstFirstCostumeModel(character);
        if (!first)
            engine::LogWarning("モデル検索エラー");
        model = first ? std::string(first->CostumeModelFileName) : std::string(FallBackModel);
    }
    LoadLines(table);
    voiceSheetName = Util::GetGeneralCharacterCueSheetName(character);
    co_await PreloadVoice();
    co_await GeneratePuppet(std::move(model));
}

// Groups the motions by voice and the voices by category. A line is only made together with its
// first motion, so no line has an empty list, and PlaySingleVoice can rely on that.
void PuzzlePuppetCharacter::LoadLines(ITable& table)
{
    std::vector<const MstCharacterPuzzleMotion*> motions;
    for (const MstCharacterPuzzleMotion& motion :
         table.MstCharacterPuzzleMotionTable->FindByCharacterId(characterId))
        motions.push_back(&motion);
    // Sorting puts the motions of one voice next to each other, so comparing with the last line is
    // enough to group them. Numbers (3,1), (3,2) and (5,1) in one category give two lines, the
    // first with two motions.
    std::ranges::sort(motions, {}, [](const MstCharacterPuzzleMotion* motion) {
        return std::pair(motion->PuzzleVoiceNo, motion->MotionNo);
    });
    for (const MstCharacterPuzzleMotion* motion : motions) {
        const MstCharacterPuzzleVoice* voice =
            table.MstCharacterPuzzleVoiceTable->TryFindByCharacterIdAndPuzzleVoiceNo(characterId,
                                                                                     motion->PuzzleVoiceNo);
        if (!voice)
            continue;
        auto& lines = voiceDataDict[static_cast<PuzzleVoiceType>(voice->PuzzleVoiceCategory)];
        const std::string cue = Util::GetCharacterPuzzleVoiceFileName(motion->PuzzleVoiceNo);
        if (lines.empty() || lines.back().voiceFileName != cue)
            lines.push_back({.voiceFileName = cue, .animationList = {}});
        // Only the address is kept, so the table's records must stay in place for as long as this
        // component speaks.
        lines.back().animationList.push_back(motion);
    }
}

Task<> PuzzlePuppetCharacter::PreloadVoice()
{
    const std::string bank = voiceSheetName + ".acb";
    co_await audio->ImportCueSheet({bank}, DestroyToken());
    audio->AddCueSheetInCache({voiceSheetName, bank, ""}, true);
}

Task<> PuzzlePuppetCharacter::GeneratePuppet(std::string filename)
{
    // Made before the wait and kept, because Flash changes its value later on.
    puppetFlashMat = engine::Material::Make("Puzzle/Leader");
    puppetController = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
        std::move(filename), puppetParent.Get(),
        puppetCharacterPosAndScaleData->GetPosByCharacterId(characterId), PuppetScene::Puzzle, false, true,
        DestroyToken());
    // A puppet that fails to load is no error: the voice goes on, and the other methods check for
    // the missing puppet.
    if (!puppetController)
        co_return;
    // Gauges and buttons lie before it.
    puppetController->GetNode().SetSiblingIndex(0);
    puppetController->Get<engine::Canvas>()->SetOverrideSorting(false);
    puppetController->SetMaterial(puppetFlashMat);
    puppetController->Fade(1, 0);
    ResetMotion();
}

void PuzzlePuppetCharacter::OnDestroy()
{
    // Stops the line that is sounding before its sheet leaves the cache.
    voiceCts.Cancel();
    if (!voiceSheetName.empty())
        audio->RemoveCueSheetInCache(voiceSheetName);
}

Task<> PuzzlePuppetCharacter::Flash()
{
    if (!puppetFlashMat)
        co_return;
    // Back to the start, so that a flash during another one begins anew. Once the result screen
    // has given the puppet another material, this one no longer shows on it.
    puppetFlashMat->SetFloat(FlashTime, 0);
    co_await engine::Tweens::ChangeFloat(puppetFlashMat.Get(), FlashTime, 1, FlashSeconds)
        .Wait(DestroyToken());
}

// Lines

/// The last seconds and the end break into everything else. Others take one another's place only while they
/// come in the same moment.
bool PuzzlePuppetCharacter::CanSpeak(PuzzleVoiceType type) const
{
    const VoicePriority wanted = PriorityOf(type);
    const VoicePriority sounding = PriorityOf(currentVoiceType);
    if (!isAllowedToPlayVoice() || !voiceDataDict.contains(type) || wanted == VoicePriority::None)
        return false;
    // While Sad (F) sounds, Great (F) is refused, as equal is not more urgent. SpMax (E) may
    // replace it only while canReplaceVoice holds, but LittleTime (B) at any moment. Clear (A)
    // breaks into LittleTime, never the other way round.
    return sounding == VoicePriority::None ||
           (wanted < sounding && (wanted <= VoicePriority::B || canReplaceVoice));
}

Task<> PuzzlePuppetCharacter::PlayVoiceAndAnimation(PuzzleVoiceType type)
{
    if (!CanSpeak(type))
        co_return;
    // The number goes up before the token is renewed: should the older call resume on being
    // cancelled, it already finds itself overtaken.
    const int mine = ++line;
    const CancellationToken token = voiceCts.Renew();
    currentVoiceType = type;
    canReplaceVoice = true;
    // A and B need no such window: what may break into them may do so at any moment.
    if (PriorityOf(type) >= VoicePriority::C)
        Count2FramesForReplace(mine).Forget();
    const auto& lines = voiceDataDict.at(type);
    try {
        co_await PlaySingleVoice(engine::Random::Common().OneOf(lines), token);
    } catch (const engine::OperationCanceled&) {
        // A line broken off by another one or by silence ends quietly here. When the component
        // itself goes away the exception passes on, so nothing below touches it any more.
        DestroyToken().ThrowIfCancellationRequested();
    }
    // A newer call owns currentVoiceType and the pose now; resetting them would cut into its line.
    if (mine != line)
        co_return;
    currentVoiceType = PuzzleVoiceType::None;
    canReplaceVoice = true;
    // The last pose stays when the play is over.
    if (!ending)
        ResetMotion();
}

Task<> PuzzlePuppetCharacter::Count2FramesForReplace(int mine)
{
    co_await engine::DelayFrames(ReplaceFrames, DestroyToken());
    // If another line has started meanwhile, it has a window of its own, which this count must not
    // close.
    if (mine == line && currentVoiceType != PuzzleVoiceType::None)
        canReplaceVoice = false;
}

Task<> PuzzlePuppetCharacter::PlaySingleVoice(const VoiceData& voice, CancellationToken token)
{
    const Ref<SoundPlayerInfo> sound =
        audio->PlayVoiceWithInfoInCache(voiceSheetName, voice.voiceFileName, {}, token);
    // A voice that cannot be played counts as zero long, and its motions are still shown.
    const std::int64_t length = sound ? sound->CueInfo.lengthMs : 0;
    if (puppetController && sound)
        puppetController->SetLipsSoundPlayer(sound->Player.Get(), LipSyncMode::RealTimeVowels);
    double now = 0;
    for (const MstCharacterPuzzleMotion* motion : voice.animationList) {
        // Start times are seconds from the beginning of the line. With starts of 0, 1.5 and 1 the
        // second motion comes after 1500 milliseconds, and the third is left out because its
        // moment has passed.
        if (motion->StartTime < now)
            continue;
        co_await engine::Delay(static_cast<int>((motion->StartTime - now) * 1000), token);
        now = motion->StartTime;
        // Asked anew for each motion, so an ending set in the middle of a line holds from the next
        // motion on. Eyes and blush still come from the table.
        const Reaction reaction = ending.value_or(Reaction{motion->Body, motion->Face});
        if (puppetController)
            puppetController->PlayEmotionNames({.Motion = std::string(reaction.body),
                                                .Expression = std::string(reaction.face),
                                                .Eye = std::string(motion->Eye),
                                                .Tere = std::string(motion->Shy)});
    }
    const double rest = voice.animationList.back()->EndTime * 1000;
    co_await engine::Delay(static_cast<int>(rest) + static_cast<int>(length), token);
}

void PuzzlePuppetCharacter::AllowToPlayVoice(bool allow)
{
    // A count, not a switch: two calls with false need two with true to undo them.
    silences += allow ? -1 : 1;
    if (!allow)
        voiceCts.Cancel();
}

void PuzzlePuppetCharacter::ResetMotion()
{
    if (!puppetController)
        return;
    puppetController->StopMotion();
    puppetController->PlayAnimation(BoardIdle, IdleFade);
}

// On the result screen

Task<> PuzzlePuppetCharacter::PlayResultAnimation(PuzzleScoreRank rank, engine::Node* parent,
                                                  engine::Delegate<void()> callback)
{
    // Set before the line is spoken, so that its motions take this pose and it stays afterwards.
    ending = ReactionTo(rank);
    // The callback still comes, so whoever waits for the end of the entrance is not left hanging.
    if (!puppetController)
        co_return callback();
    puppetController->SetMaterial(engine::Material::Make("Puzzle/LeaderOnStage"));
    ChangePuppetParent(parent);
    puppetController->SetPos(puppetCharacterPosAndScaleDataOnResult->GetPosByCharacterId(characterId));
    if (!resultAnimationIsSkipped)
        puppetController->SetScale(EnteringScale, 0);
    // The puppet enters at 1.2 and, after 20 frames, shrinks to 1.05 in half a second. The flag is
    // read again after the wait, so a skip during those frames still makes the change immediate.
    co_await engine::DelayFrames(resultAnimationIsSkipped ? 0 : 20, DestroyToken());
    puppetController->SetScale(RestingScale, resultAnimationIsSkipped ? 0 : 0.5F);
    co_await engine::Delay(400, DestroyToken());
    // Returns at once if the line may not be spoken, and the callback follows all the same.
    co_await PlayVoiceAndAnimation(PuzzleVoiceType::Clear);
    callback();
}

void PuzzlePuppetCharacter::SkipResultAnimation()
{
    // Remembered as well as applied, so it also works when it comes before PlayResultAnimation.
    // The pause and the line there are not shortened.
    resultAnimationIsSkipped = true;
    if (puppetController)
        puppetController->SetScale(RestingScale, 0);
}

void PuzzlePuppetCharacter::TurnToTeam(engine::Node* parent)
{
    // Kept even without a puppet. With one, the pose is taken at once, without a voice.
    ending = Reaction{"ac_result07", "exp_smile01"};
    ChangePuppetParent(parent);
    if (puppetController)
        puppetController->PlayEmotionNames(
            {.Motion = std::string(ending->body), .Expression = std::string(ending->face)});
}

void PuzzlePuppetCharacter::ComfortPlayer(engine::Node* parent)
{
    ending = Reaction{"ac_result00", "exp_again01"};
    if (!puppetController)
        return;
    // The same material as after a win, but the puppet stands at its parent's origin, not at a
    // place from the data.
    puppetController->SetMaterial(engine::Material::Make("Puzzle/LeaderOnStage"));
    ChangePuppetParent(parent);
    puppetController->SetPos({});
    puppetController->PlayEmotionNames(
        {.Motion = std::string(ending->body), .Expression = std::string(ending->face)});
}

void PuzzlePuppetCharacter::ChangePuppetParent(engine::Node* parent)
{
    // Without a new parent the puppet stays where it is.
    if (puppetController && parent)
        puppetController->GetNode().SetParent(parent, false);
}

} // namespace k7n::Puzzle
