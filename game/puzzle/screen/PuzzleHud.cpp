/*
 * Fills the panels around the board and keeps them in step with the play. Load fetches the
 * pictures and the leader's voice sheet, then Init hands the play to the panels and prepares the
 * cut-in and the goals from it. From then on Update follows fever and the score skill in each
 * frame. The remaining methods are called from outside when something happens; those that return a
 * task can be waited for.
 */
#include "game/puzzle/screen/PuzzleHud.h"

#include "client/assets/LoadFiles.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/GradientUtil.h"
#include "client/media/AudioManager.h"
#include "engine/core/Finally.h"
#include "engine/core/Strings.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Templates.h"
#include "game/puzzle/rules/play/ChapterGimmicks.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/Play.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/screen/AutoSkillPanel.h"
#include "game/puzzle/screen/ComboPanel.h"
#include "game/puzzle/screen/LifePanel.h"
#include "game/puzzle/screen/MoneyPanel.h"
#include "game/puzzle/screen/NoMoreMoveAnimation.h"
#include "game/puzzle/screen/ScorePanel.h"
#include "game/puzzle/screen/SpGauge.h"
#include "game/puzzle/screen/SpSkillAnimation.h"
#include "game/puzzle/screen/StopWatchAnimation.h"
#include "game/puzzle/screen/TargetAnimation.h"
#include "game/puzzle/screen/TargetPanel.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <algorithm>
#include <cctype>
#include <cmath>

namespace k7n::Puzzle {

REGISTER_COMPONENT(PuzzleHud, engine::Component, feverEdge, lifePanel, autoSkillPanel, spGauge, comboPanel,
                   moneyPanel, noMoreMoveAnimation, spSkillAnimation, spSkillComboAnimation, targetAnimation)

namespace {

constexpr std::string_view GimmickSheet = "puzzle_gimmick_general_se";

// Named after the leader, the first card. Load and PlaySkillVoice both ask here, so what is loaded
// is what is played later.
std::string VoiceSheet(const PuzzleParty& party)
{
    const auto& leader = party.cards[0].info;
    return leader ? Util::GetCardVoiceCueSheetName(leader->CharacterCardId) : "";
}

/// Both names, as posters write them; the second may be missing.
std::array<std::string, 2> PosterNames(const ITable& table, CharacterId id)
{
    const MstCharacter* character = table.MstCharacterTable->TryFindByCharacterId(id);
    std::string name = character ? character->CharacterNameEng : "";
    // Taken as unsigned char because toupper is undefined for negative values, which a plain char
    // can have.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::toupper(letter); });
    // Both ends are held to the length, as substr throws beyond it. "ANNA LEE" has its blank at 4
    // and gives "ANNA" and "LEE"; "ANNA" alone gives 4 as well, and the second part begins at the
    // end and is empty.
    const std::size_t blank = std::min(name.find(' '), name.size());
    return {name.substr(0, blank), name.substr(std::min(blank + 1, name.size()))};
}

SpSkillAnimation::Role RoleOf(const PuzzleParty::Card& card, const ITable& table)
{
    return {.picture = ResourceManager::LoadDirect<engine::Sprite>(card.CutInFileName),
            .colors = GradientUtil::GetTwoColorsGradient(GradientUtil::GetSkillGradient(card.CharacterId)),
            .names = PosterNames(table, card.CharacterId)};
}

/// What flies about while a skill begins: the pieces that it makes or takes.
PieceId PieceOf(const SpSkill& skill)
{
    using enum SpSkillType;
    // The sign of each attribute.
    constexpr std::array Signs{PieceId::RedPiece, PieceId::BluePiece, PieceId::YellowPiece};
    // Attributes count from 1, so 2 gives the blue piece. Anything outside 1 to 3 gives none
    // instead of reading past the array.
    const auto signOf = [&](int attribute) {
        return attribute >= 1 && attribute <= 3 ? Signs[static_cast<std::size_t>(attribute - 1)]
                                                : PieceId::none;
    };
    const SkillValues& values = skill.values;
    // Where the piece stands in the values depends on the type: first for skills that add or
    // erase, second or third for those that change pieces. Skills that make a special piece name
    // it here themselves.
    switch (skill.SkillType) {
    case PieceUp:
    case ErasePiece:
    case ErasePieceTwin:
        return PieceId{values[0]};
    case ChangePieceRandom:
    case ChangeUnit:
        return PieceId{values[1]};
    case ChangePiece:
        return PieceId{values[2]};
    case PieceUpAttribute:
    case ErasePieceAttribute:
        return signOf(values[0]);
    case ChangePieceAttribute:
    case ChangeUnitAttribute:
        return signOf(values[1]);
    case MakeCombo:
        return PieceId::Clap_R;
    case MakeBomb:
        return PieceId::Bomb;
    case MakeArrowH:
    case MakeArrowRandom:
        return PieceId::Arrow_H;
    case MakeArrowV:
        return PieceId::Arrow_V;
    default:
        return PieceId::none;
    }
}

} // namespace

// Static, so it can run before there is a node. The party and the audio manager are held by
// reference across the waits and must outlive the task.
Task<> PuzzleHud::Load(AudioManager& audio, const PuzzleParty& party, CancellationToken token)
{
    std::vector<std::string> names{party.cards[0].CutInFileName, party.GetCombiCharaCutInFileName(),
                                   party.skills.spSkill.IconFileName};
    for (const PuzzleParty::Card& card : party.cards) {
        names.push_back(card.autoSkill.iconFileName);
        names.push_back(card.autoSkill.SkillIconFileName);
    }
    std::erase(names, "");
    co_await LoadFiles<engine::Sprite>(std::move(names), LoadingSign::Overlay, token);
    const std::string sheet = VoiceSheet(party);
    // Without a leader's voice the pictures are all there is to load.
    if (sheet.empty())
        co_return;
    const std::string bank = sheet + ".acb";
    co_await audio.ImportCueSheet({bank}, token);
    // Only after the import, when the bank is there. PlaySkillVoice looks the sheet up in the
    // cache by this same name.
    audio.AddCueSheetInCache({sheet, bank, ""}, true);
}

void PuzzleHud::Init(Play* newPlay, engine::Node* board, ScorePanel* score, const ITable& table)
{
    // Set before the rest, because PrepareCutin and PrepareTargets read the play from here, and
    // Update does nothing until it is there.
    play = newPlay;
    scorePanel = score;
    lifePanel->Init(newPlay);
    autoSkillPanel->Init(newPlay);
    spGauge->Init(newPlay);
    comboPanel->Init(newPlay, board);
    moneyPanel->Initialize(newPlay, !play->isStory && !play->isCoinStage);
    noMoreMoveAnimation->Init(newPlay);
    PrepareCutin(table);
    PrepareTargets();
    play->seekBarGimmick->scoreMultiplied.Add(Bind(score, &ScorePanel::ShowScoreMultipleText));
}

void PuzzleHud::PrepareTargets()
{
    // A goal is either a number of pieces or a score. With a known piece its picture and count are
    // shown. With id 0 the value is a score: 50000 is turned into the rank it reaches, and the
    // name of that rank appears without a count.
    for (const ScoreManager::TargetCondition& target : play->score->Targets()) {
        if (const PieceInfo* info = play->board->FindInfo(PieceId{target.id}); info && target.id != 0)
            targetAnimation->SetTarget(ResourceManager::LoadDirect<engine::Sprite>(TargetPictureName(*info)),
                                       "", target.targetValue);
        else
            targetAnimation->SetTarget(nullptr, EnumName(play->score->RankOf(target.targetValue)), 0);
    }
}

void PuzzleHud::PlayStopWatchAnimation(Vec2 position, float milliseconds)
{
    engine::Node* clock = engine::Instantiate("stopWatch", &GetNode());
    clock->SetAnchoredPosition(position);
    // Nobody waits for the clock, so several can run side by side, each on a node of its own.
    clock->Get<StopWatchAnimation>()->Play(milliseconds).Forget();
}

void PuzzleHud::ShowSessionResultWord(PuzzleVoiceType word)
{
    comboPanel->ShowWord(word);
}

void PuzzleHud::HideSessionResultWord()
{
    comboPanel->HideWord();
}

Task<> PuzzleHud::PlayTargetAnimation()
{
    return targetAnimation->Play();
}

void PuzzleHud::Update()
{
    if (!play)
        return;
    const bool isFever = play->fever->isFever && play->session->isPlaying;
    feverEdge->GetNode().SetActive(isFever);
    // The edge breathes between 0.2 and 1: full at 0 ticks, faintest at 2, full again at 4. It
    // follows the session's own time, not that of the screen.
    if (isFever)
        feverEdge->SetAlpha(0.6F + 0.4F * std::cos(static_cast<float>(play->session->Ticks()) * 1.5708F));
    const bool isRaised = play->passiveSkill->IsTargetSkillContinued(PassiveSkillType::Score);
    // The panel is told only when the state changes; otherwise its effect would be started anew in
    // each frame.
    if (isRaised == isScoreRaised)
        return;
    isScoreRaised = isRaised;
    if (isRaised)
        scorePanel->PlayAutoSkillEffectAnimation();
    else
        scorePanel->StopAutoSkillEffectAnimation();
}

// The special skill

void PuzzleHud::PrepareCutin(const ITable& table)
{
    const PuzzleParty& party = play->party;
    // With no leader there is nobody to show, and the cut-in stays unprepared.
    if (!party.cards[0].info)
        return;
    // A party without a combination partner gets an empty role.
    const SpSkillAnimation::Role partner =
        party.CombiCard() ? RoleOf(*party.CombiCard(), table) : SpSkillAnimation::Role{};
    const std::string& icon = party.skills.spSkill.IconFileName;
    spSkillAnimation->Initialize(RoleOf(party.cards[0], table), partner,
                                 icon.empty() ? nullptr : ResourceManager::LoadDirect<engine::Sprite>(icon),
                                 party.skills.animationEndMilliSec, party.skills.combiAnimationStartMilliSec);
    // Skills that have no piece of their own, and pieces the board does not know, leave the cut-in
    // without flying pictures.
    const PieceInfo* piece = play->board->FindInfo(PieceOf(party.skills.spSkill));
    spSkillAnimation->SetPieces(piece ? ResourceManager::LoadDirect<engine::Sprite>(TargetPictureName(*piece))
                                      : nullptr);
}

Task<> PuzzleHud::PlaySkillCutinAnimation()
{
    // Lowers the flag however the coroutine ends, also when the animation is cancelled or throws.
    // Otherwise whoever reads the flag would take the cut-in to be still running.
    const engine::Finally isOver([this] { SpSkillAnimationIsPlaying = false; });
    SpSkillAnimationIsPlaying = true;
    audio->PlaySE("puzzle_general_se", "sp_skill_cutin");
    co_await spSkillAnimation->Play(play->party.skills.spSkill.Description);
}

void PuzzleHud::PlaySpSkillComboAnimation(std::uint32_t comboCount)
{
    spSkillComboAnimation->Play(comboCount);
}

// The cue is taken by value, since a reference could dangle once the coroutine has been suspended.
// The task ends with the voice or with this component.
Task<> PuzzleHud::PlayGimmickVoice(std::string cue)
{
    const auto player = audio->PlaySEInCache(GimmickSheet, cue, {}, DestroyToken());
    co_await AudioManager::WaitUntilEnd(player, DestroyToken());
}

Task<> PuzzleHud::PlaySkillVoice(bool isPartner)
{
    const std::string sheet = VoiceSheet(play->party);
    if (sheet.empty())
        co_return;
    // Both cues come from the leader's sheet; for the partner only the cue differs, not the voice
    // sheet.
    const auto player = audio->PlayVoiceInCache(sheet, isPartner ? "card_vo_skill_combi" : "card_vo_skill",
                                                {}, DestroyToken());
    co_await AudioManager::WaitUntilEnd(player, DestroyToken());
}

} // namespace k7n::Puzzle
