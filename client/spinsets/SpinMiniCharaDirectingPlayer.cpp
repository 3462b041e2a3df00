/*
 * Builds a scene of a set's objects and small characters, plays it for its time and takes it down
 * again. Play and PlaySnap store their arguments in members, let Prepare choose the stage, and
 * have Build make the containers for its motions side by side; Act then adds the sounds, the fade
 * and the wait for the end. Containers lie in `setObjectContainerDict` by motion, where
 * DeleteCurrentDirecting clears them for Close, OnDestroy and a failed Play. The token from
 * `current` belongs to one showing and is checked after waits, so that a cancelled one doesn't go
 * on.
 */
#include "client/spinsets/SpinMiniCharaDirectingPlayer.h"

#include "client/media/AudioManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/math/Random.h"
#include "engine/scene/Templates.h"
#include "engine/sound/Sound.h"
#include "schema/ITable.h"
#include "schema/master/SpinScenes.h"

#include <algorithm>
#include <cstdio>
#include <limits>
#include <stdexcept>

namespace k7n {

using engine::Node;
using engine::Tweens;

REGISTER_COMPONENT(SpinMiniCharaDirectingPlayer, engine::Component, baseArray, objectArray,
                   spinMiniCharaDirectingBgController, canvasGroup, spinSetObjectContainerPrefab)

namespace {

constexpr float FadeTime = 0.2F;

struct Place
{
    SpinBaseCode stage;
    SpinObjectCode code;
    // Nodes below the stage, back before front, as SetObject relies on that order. An object in
    // one piece leaves the second name empty.
    std::string_view parents[2];
};
using enum SpinBaseCode;
using Code = SpinObjectCode;
constexpr Place Places[] = {
    {Casino, Code::SmallSlot, {"SmallSlot_Parent"}},
    {Casino, Code::TrumpTower, {"TrumpTower_Parent"}},
    {Casino, Code::Chair, {"Chair_Parent"}},
    {Casino, Code::Roulette, {"Roulette_Parent"}},
    {Casino, Code::LargeSlot, {"LargeSlot_Parent"}},
    {Casino, Code::SignboardAtCasino, {"SignboardAtCasino_Parent"}},
    {Casino, Code::Flag, {"Flag_Parent"}},
    {Factory, Code::StuffedToy, {"StuffedToy_Parent"}},
    {Factory, Code::Crane, {"Crane_Parent"}},
    {Factory, Code::BeltConveyor, {"BeltConveyor_Parent"}},
    {Factory, Code::DuctRail, {"DuctRail_Parent_Back", "DuctRail_Parent_Front"}},
    {Factory, Code::SignboardAtFactory, {"SignboardAtFactory_Parent"}},
    {Factory, Code::SillEffect, {"SillEffect_Parent_Back", "SillEffect_Parent_Front"}},
    {AmusementPark, Code::PandaCar, {"PandaCar_Parent"}},
    {AmusementPark, Code::Viking, {"Viking_Parent"}},
    {AmusementPark, Code::PhotoStandIn, {"PhotoStandIn_Parent"}},
    {AmusementPark, Code::IceCreamWagon, {"IceCreamWagon_Parent"}},
    {AmusementPark, Code::RollerCoaster, {"RollerCoaster_Parent"}},
    {AmusementPark, Code::FerrisWheel, {"FerrisWheel_Parent"}},
    {AmusementPark, Code::SignboardAtAmusementPark, {"SignboardAtAmusementPark_Parent"}},
};
constexpr std::string_view CharacterOnly = "CharacterOnly_Parent";

// Part of a sound's name in Act, so the spelling counts; a stage that is neither of the first two
// gets the last name.
std::string_view NameOf(SpinBaseCode stage)
{
    return stage == Casino ? "Casino" : stage == Factory ? "Factory" : "AmusementPark";
}

} // namespace

void SpinMiniCharaDirectingPlayer::Init()
{
    // Stage 0 switches all stages off: 0 - 1 wraps to the largest index, which no stage has.
    SetBase({});
    canvasGroup->SetAlpha(0);
    canvasGroup->GetNode().SetActive(false);
}

void SpinMiniCharaDirectingPlayer::OnDestroy()
{
    DeleteCurrentDirecting();
}

// The scene.

template <class F>
void SpinMiniCharaDirectingPlayer::ForEachCharacterMotion(SpinSetId id, F visit) const
{
    // An unknown set visits nothing, so the callers fall back to their starting values.
    const MstSpinSet* set = table->MstSpinSetTable->TryFindBySpinSetId(id);
    if (!set)
        return;
    for (const SpinMotionId motion : set->SpinMotionIds) {
        for (const SpinCharacterMotionId character :
             table->MstSpinMotionTable->FindBySpinMotionId(motion).SpinCharacterMotionIds)
            visit(table->MstSpinCharacterMotionTable->FindBySpinCharacterMotionId(character));
    }
}

float SpinMiniCharaDirectingPlayer::GetDirectionEndTime(SpinSetId id) const
{
    float end = 0;
    ForEachCharacterMotion(id, [&end](const MstSpinCharacterMotion& motion) {
        end = std::max(end, static_cast<float>(motion.DirectionEndTime));
    });
    return end;
}

float SpinMiniCharaDirectingPlayer::GetEffectStartTime(SpinSetId id) const
{
    // Marks that nothing was visited; the answer is then 0 and not a delay without end.
    constexpr float never = std::numeric_limits<float>::max();
    float start = never;
    ForEachCharacterMotion(id, [&start](const MstSpinCharacterMotion& motion) {
        start = std::min(start, static_cast<float>(motion.EffectStartTime));
    });
    return start == never ? 0 : start;
}

void SpinMiniCharaDirectingPlayer::SetBase(SpinBaseCode code)
{
    spinBaseCode = code;
    // Stages count from 1 and the lists from 0: stage 2 switches on index 1 in both lists and the
    // others off.
    const auto wanted = static_cast<std::size_t>(code) - 1;
    for (const auto* stages : {&baseArray, &objectArray}) {
        for (std::size_t i = 0; i < stages->size(); ++i)
            (*stages)[i]->SetActive(i == wanted);
    }
}

void SpinMiniCharaDirectingPlayer::SetZoom(float zoom)
{
    // Hidden stages are zoomed too, so that the zoom holds when SetBase changes the stage.
    for (const auto* stages : {&baseArray, &objectArray}) {
        for (const auto& stage : *stages) {
            stage->SetScale(zoom);
            stage->SetLocalPosition({0, RiseOf(zoom)});
        }
    }
}

std::vector<Node*> SpinMiniCharaDirectingPlayer::GetObjectParent(SpinObjectCode objectCode) const
{
    std::vector<Node*> parents;
    // The stage has to match as well, so an object of another stage gets no parent, and SetObject
    // passes null on to MakeContainer, which throws.
    const auto place = std::ranges::find_if(
        Places, [&](const Place& row) { return row.stage == spinBaseCode && row.code == objectCode; });
    if (place == std::end(Places))
        return parents;
    const Node& stage = *objectArray.at(static_cast<std::size_t>(spinBaseCode) - 1);
    for (const std::string_view name : place->parents) {
        if (!name.empty())
            parents.push_back(stage.FindDeep(name));
    }
    return parents;
}

SpinSetObjectContainer* SpinMiniCharaDirectingPlayer::MakeContainer(const MstSpinMotion& motion, Node* parent)
{
    if (!parent)
        throw std::runtime_error("a stage has no place for the motion " +
                                 std::to_string(static_cast<std::uint32_t>(motion.SpinMotionId)));
    Node* node = engine::Instantiate(spinSetObjectContainerPrefab, parent);
    node->SetLocalPosition(
        {static_cast<float>(motion.SpinObjectXPosition), static_cast<float>(motion.SpinObjectYPosition)});
    auto* container = node->Get<SpinSetObjectContainer>();
    container->Init(directingSpeed, GetDirectionEndTime(setId));
    // Noted before anything is generated, so that DeleteCurrentDirecting finds the container even
    // when the rest fails.
    setObjectContainerDict[motion.SpinMotionId].emplace_back(container);
    return container;
}

Task<> SpinMiniCharaDirectingPlayer::SetObject(SpinMotionId motionId, bool isSnap, CancellationToken token)
{
    const MstSpinMotion& motion = table->MstSpinMotionTable->FindBySpinMotionId(motionId);
    // A second entry would put its containers among the first one's, under the same key.
    if (setObjectContainerDict.contains(motionId))
        throw std::logic_error("a scene has a motion twice: " +
                               std::to_string(static_cast<std::uint32_t>(motionId)));

    SpinSetObjectContainer* last = nullptr;
    if (motion.SpinObjectMotionIds.empty()) {
        const Node& stage = *objectArray.at(static_cast<std::size_t>(spinBaseCode) - 1);
        last = MakeContainer(motion, stage.FindDeep(CharacterOnly));
    } else {
        const SpinObjectCode code =
            table->MstSpinObjectMotionTable->FindBySpinObjectMotionId(motion.SpinObjectMotionIds.front())
                .SpinObjectCode;
        const auto [fileName, option] = spinUtil->GetBgFileStatus(code);
        const std::vector<Node*> parents = GetObjectParent(code);
        using Half = DualParentObjectOption;
        const bool isSplit =
            (static_cast<int>(option) & static_cast<int>(GenerateSkeletalOptionAtSpin::DualParent)) != 0;
        std::vector<std::pair<SpinSetObjectContainer*, Half>> made;
        // Two halves need both the flag and two parents, else one container takes the whole. The
        // halves are made in order, so that the front one is last.
        if (isSplit && parents.size() == 2)
            made = {{MakeContainer(motion, parents[0]), Half::Back},
                    {MakeContainer(motion, parents[1]), Half::Front}};
        else
            made = {{MakeContainer(motion, parents.empty() ? nullptr : parents[0]), Half::None}};
        // The characters go into the front half of a split object.
        last = made.back().first;
        for (const auto& [container, half] : made) {
            co_await container->GenerateBgObject(motion.SpinObjectMotionIds, code, std::string(fileName),
                                                 option, half);
            // Close may have destroyed the containers during the wait; without this the next step
            // would work on them.
            token.ThrowIfCancellationRequested();
        }
    }
    co_await last->GenerateCharacter(motion.SpinCharacterMotionIds, costumeMiniIdDict, itemDropCharaList,
                                     storyExpDict, isSnap);
}

Task<> SpinMiniCharaDirectingPlayer::Build(bool isSnap, CancellationToken token)
{
    std::vector<Task<>> tasks;
    // Motions are built side by side, and the caller goes on when all are done. The set is known
    // to exist, as Prepare has looked it up.
    for (const SpinMotionId motion : table->MstSpinSetTable->FindBySpinSetId(setId).SpinMotionIds)
        tasks.push_back(SetObject(motion, isSnap, token));
    co_await engine::WhenAll(std::move(tasks));
    token.ThrowIfCancellationRequested();
}

/// False when there is no such scene.
bool SpinMiniCharaDirectingPlayer::Prepare(SpinSetId id)
{
    setId = id;
    const MstSpinSet* set = table->MstSpinSetTable->TryFindBySpinSetId(id);
    if (!set)
        return false;
    // After Init or Close the alpha is 0, so the waking node shows nothing until Open fades it in.
    canvasGroup->GetNode().SetActive(true);
    SetBase(set->SpinBaseCode);
    return true;
}

// Acting.

Task<> SpinMiniCharaDirectingPlayer::Play(SpinSetId id, Costumes costumes, std::vector<CharacterId> itemDrops,
                                          StoryExps storyExps, float speed)
{
    costumeMiniIdDict = std::move(costumes);
    itemDropCharaList = std::move(itemDrops);
    storyExpDict = std::move(storyExps);
    directingSpeed = speed;
    const CancellationToken token = current.Renew();
    try {
        if (Prepare(id))
            co_await Act(token);
        else
            engine::LogWarning("there is no scene " + std::to_string(static_cast<std::uint32_t>(id)));
    } catch (const engine::OperationCanceled&) {
        // A cancelled play leaves without OnFinishDirectingAction, while an unknown or failed
        // scene is logged and still calls it, so that whoever waits for the end goes on.
        throw;
    } catch (const std::exception& error) {
        engine::LogWarning(std::string("a scene can't be shown: ") + error.what());
        DeleteCurrentDirecting();
    }
    OnFinishDirectingAction();
}

Task<> SpinMiniCharaDirectingPlayer::Act(CancellationToken token)
{
    // Hidden at once, so that Open can fade it in from 0.
    spinMiniCharaDirectingBgController->FadeBg(spinBaseCode, 0, 0);
    co_await Build(false, token);

    const std::string sound(ISpinUtil::SpinSetSe);
    // Set 12 in the casino asks for two cues: the common name with "12" and with "Casino".
    // PlaySetSe passes over those that don't exist.
    PlaySetSe(sound + std::to_string(static_cast<std::uint32_t>(setId)));
    PlaySetSe(sound + std::string(NameOf(spinBaseCode)));
    for (const auto& [name, player] : setSeDitc) {
        // Speed 1 leaves the pitch at 0, speed 1.5 gives 600.
        if (player)
            audio->SetPitch(player, (directingSpeed - 1) * 1200, DestroyToken());
    }
    Open(token).Forget();

    std::vector<Task<>> tasks;
    for (const auto& [motion, containers] : setObjectContainerDict) {
        // One start for all containers of a motion keeps the back and front halves in step.
        const float start = engine::Random::Common().Fraction();
        for (const auto& container : containers)
            tasks.push_back(container->PlayAnimation(start));
    }
    co_await engine::WhenAll(std::move(tasks));
    token.ThrowIfCancellationRequested();

    // Table times are for speed 1: 3 seconds at speed 1.5 come after 2.
    const float effects = GetEffectStartTime(setId) / directingSpeed;
    Tweens::DelayedCall(effects, [this, token] {
        // The call may come after the showing was cancelled, hence the look at the token.
        if (!token.IsCancellationRequested())
            OnStartEffectAction();
    }).SetTarget(this);
    const float end = GetDirectionEndTime(setId) / directingSpeed;
    co_await engine::Delay(static_cast<int>(end * 1000), token);
    char line[48];
    std::snprintf(line, sizeof line, "セット終了(%.2f秒)", static_cast<double>(end));
    engine::LogInfo(line);
}

Task<> SpinMiniCharaDirectingPlayer::Open(CancellationToken token)
{
    canvasGroup->GetNode().SetActive(true);
    spinMiniCharaDirectingBgController->FadeBg(spinBaseCode, 1, FadeTime);
    Tweens::Kill(canvasGroup.Get());
    co_await Tweens::Fade(canvasGroup, 1, FadeTime).Wait();
    // The scene may have been closed during the fade.
    if (!token.IsCancellationRequested())
        OnOpenDirectingPlayerAction();
}

Task<> SpinMiniCharaDirectingPlayer::PlaySnap(SpinSetId id, Costumes costumes, float snapTime)
{
    costumeMiniIdDict = std::move(costumes);
    itemDropCharaList.clear();
    directingSpeed = 1;
    const CancellationToken token = current.Renew();
    // Unlike in Play, an unknown scene ends quietly and errors go to the caller; no callback is
    // called.
    if (!Prepare(id))
        co_return;
    co_await Build(true, token);
    canvasGroup->GetNode().SetActive(true);
    canvasGroup->SetAlpha(1);
    std::vector<Task<>> tasks;
    for (const auto& [motion, containers] : setObjectContainerDict) {
        for (const auto& container : containers)
            tasks.push_back(container->PlaySnap(snapTime));
    }
    co_await engine::WhenAll(std::move(tasks));
    token.ThrowIfCancellationRequested();
}

void SpinMiniCharaDirectingPlayer::Close()
{
    spinMiniCharaDirectingBgController->FadeBg(spinBaseCode, 0, 0);
    // A fade still running would raise the alpha again after it is set to 0.
    Tweens::Kill(canvasGroup.Get());
    canvasGroup->SetAlpha(0);
    canvasGroup->GetNode().SetActive(false);
    DeleteCurrentDirecting();
}

void SpinMiniCharaDirectingPlayer::DeleteCurrentDirecting()
{
    // First of all, so that a build still waiting stops at its next check and doesn't fill
    // containers destroyed below.
    current.Cancel();
    for (const auto& stage : baseArray) {
        if (stage)
            stage->SetActive(false);
    }
    // Empties the member before the nodes go, so the next scene doesn't take its motions for
    // duplicates.
    for (const auto& [motion, containers] : std::exchange(setObjectContainerDict, {})) {
        for (const auto& container : containers) {
            if (container)
                container->GetNode().Destroy();
        }
    }
    // Has to come before the exchange below, since it walks `setSeDitc`.
    PauseSe(false);
    for (const auto& [cue, player] : std::exchange(setSeDitc, {})) {
        audio->StopSE(cue, 0);
    }
}

// Sounds.

void SpinMiniCharaDirectingPlayer::PlaySetSe(const std::string& fileName)
{
    const auto* sheet = audio->FindCueSheet(ISpinUtil::SpinSeCueSheetName);
    if (!sheet || !sheet->Find(fileName))
        return; // Most sets are silent.
    const auto player = audio->PlaySE(ISpinUtil::SpinSeCueSheetName, fileName, {}, true, DestroyToken());
    // Kept by cue for the pitch, for PauseSe and for the stop at the end; an empty player isn't
    // kept.
    if (player)
        setSeDitc[fileName] = player;
}

void SpinMiniCharaDirectingPlayer::PauseSe(bool isPause)
{
    for (const auto& [cue, player] : setSeDitc) {
        if (player && player->IsPaused() != isPause)
            player->Pause(isPause);
    }
}

} // namespace k7n
