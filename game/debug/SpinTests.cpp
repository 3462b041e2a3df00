/*
 * Sets up three debug screens for small animated characters: one plays film reel scenes in chosen
 * clothes, one makes snapshots and records the memory in use, and one shows single characters with
 * their animations, hand items and a slot machine stage. Fields and buttons are made in Build, and
 * the slow work runs in coroutines started with Forget. Those that use their screen after a wait
 * first check a Ref to it, because it may have been closed meanwhile. Where a newer choice can
 * overtake an older one, a renewed cancellation source marks the older result as unwanted.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/services/Spin.h"
#include "client/media/AudioManager.h"
#include "client/models/SkeletalManager.h"
#include "client/spinsets/SpinHeadEffectController.h"
#include "client/spinsets/SpinMiniCharaDirectingPlayer.h"
#include "client/spinsets/SpinSnapPhotographManager.h"
#include "client/spinui/SnapCard.h"
#include "client/ui/SimpleToggle.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/scene/Templates.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/SpinScenes.h"
#include "schema/messages/SpinAlbum.h"

#include <algorithm>
#include <cstdio>

/// Screens that try out the small actors of the film reel.
namespace k7n::DebugMode {

/// Any scene of the reel in any clothes, as it is played or as a snapshot shows it, and the signs above
/// heads.
class SpinMiniCharaDirectingTestSceneView : public DebugScreen
{
    COMPONENT(SpinMiniCharaDirectingTestSceneView)

protected:
    void Build() override;
    void OnDestroy() override;
    std::string Status() override;

private:
    using Costumes = SpinMiniCharaDirectingPlayer::Costumes;
    std::vector<CharacterId> Actors(SpinSetId id) const;
    bool HasSet() const { return table->MstSpinSetTable->TryFindBySpinSetId(set->As<SpinSetId>()); }
    void AddDirecting();
    void AddCostumes();
    void OfferCostumes();
    Task<> ShowCostume(CancellationToken token);
    void AddHeadEffects();

    Inject<ISpinUtil> spinUtil;
    Inject<AudioManager> audio;
    Ref<SpinMiniCharaDirectingPlayer> spinMiniCharaDirectingPlayer;
    Ref<engine::Node> stage;
    Ref<engine::Node> fittingRoom;
    Ref<SkeletalController> miniChara; ///< Shows what was chosen last.
    Ref<SpinHeadEffectController> headEffect;
    const IncrementalInputField* set = nullptr;
    const DebugChoice* character = nullptr;
    DebugChoice* costume = nullptr;
    std::vector<CostumeMiniId> offered; ///< The character's.
    static Costumes costumes; ///< Who isn't here wears the first ones. They stay for the next visit.
    // Renewed for every costume to show, which cancels the token of the one still loading.
    engine::CancellationSource fitting;
    bool bringsSounds = false; ///< Otherwise a game that is being played needs them afterwards.
};
REGISTER_COMPONENT(SpinMiniCharaDirectingTestSceneView, DebugScreen, spinMiniCharaDirectingPlayer, stage,
                   fittingRoom)

SpinMiniCharaDirectingPlayer::Costumes SpinMiniCharaDirectingTestSceneView::costumes;

void SpinMiniCharaDirectingTestSceneView::Build()
{
    const std::string sounds(ISpinUtil::SpinSeCueSheetName);
    // Asked before adding, since afterwards the sheet could be found in either case and OnDestroy
    // could not tell whose it is.
    bringsSounds = !audio->FindCueSheet(sounds);
    if (bringsSounds)
        audio->AddCueSheet({sounds, sounds + ".acb", ""}).Forget();
    spinMiniCharaDirectingPlayer->Init();
    AddDirecting();
    AddCostumes();
    AddHeadEffects();
}

void SpinMiniCharaDirectingTestSceneView::OnDestroy()
{
    if (bringsSounds)
        audio->RemoveCueSheet(ISpinUtil::SpinSeCueSheetName);
    DebugScreen::OnDestroy();
}

void SpinMiniCharaDirectingTestSceneView::AddDirecting()
{
    AddTitle("演出");
    set = &AddNumber("SpinSetId");
    const auto* hasDrops = &AddSwitch("アイテムドロップ");
    AddButton(
        "演出を再生",
        [=, this] {
            const auto id = set->As<SpinSetId>();
            spinMiniCharaDirectingPlayer->DeleteCurrentDirecting();
            spinMiniCharaDirectingPlayer
                ->Play(id, costumes, hasDrops->IsOn() ? Actors(id) : std::vector<CharacterId>(), {}, 1)
                .Forget();
        },
        [this] { return HasSet(); });
    const auto* seconds = &AddNumber("スナップの時間（1/10秒）", 10);
    AddButton(
        "スナップを表示",
        [=, this] {
            spinMiniCharaDirectingPlayer->GetNode().SetActive(true);
            spinMiniCharaDirectingPlayer->DeleteCurrentDirecting();
            // The field counts tenths, so 25 gives 2.5. The cast comes before the division, which
            // on whole numbers would give 2.
            spinMiniCharaDirectingPlayer
                ->PlaySnap(set->As<SpinSetId>(), costumes, static_cast<float>(seconds->Unsigned()) / 10)
                .Forget();
        },
        [this] { return HasSet(); });
}

// Clothes

void SpinMiniCharaDirectingTestSceneView::AddCostumes()
{
    AddTitle("衣装");
    auto* who = &AddCharacterChoice("キャラクター");
    character = who;
    costume = &AddChoice("衣装", {});
    OfferCostumes();
    who->onValueChanged = Bind(this, &SpinMiniCharaDirectingTestSceneView::OfferCostumes);
    costume->onValueChanged = Bind(this, [this] {
        // The place in the choice is also the place in offered, since OfferCostumes fills both
        // lists in one loop.
        const MstCostumeMini& row = table->MstCostumeMiniTable->FindByCostumeMiniId(
            offered[static_cast<std::size_t>(costume->Value())]);
        costumes[row.CharacterId] = row.CostumeMiniId;
        ShowCostume(fitting.Renew()).Forget();
        Refresh();
    });
}

// Refills the list for the chosen character and selects what it wears. If 12 was chosen from 11,
// 12 and 13 before, find stops at the second place and the value is 1; with nothing remembered it
// is 0.
void SpinMiniCharaDirectingTestSceneView::OfferCostumes()
{
    const CharacterId id = ChosenCharacter(*character);
    offered.clear();
    std::vector<std::string> names;
    for (const MstCostumeMini& row : table->MstCostumeMiniTable->FindByCharacterId(id)) {
        offered.push_back(row.CostumeMiniId);
        names.push_back(row.CostumeMiniName);
    }
    costume->SetOptions(std::move(names));
    const auto worn = costumes.find(id);
    const auto place = worn == costumes.end() ? offered.begin() : std::ranges::find(offered, worn->second);
    // With a notification, onValueChanged would run and record a costume for a character who was
    // merely looked at. ShowCostume is therefore called by hand below.
    costume->SetValueWithoutNotify(static_cast<int>(place - offered.begin()));
    ShowCostume(fitting.Renew()).Forget();
}

// Replaces the character in the fitting room. The old one goes first, so the room is empty while
// the new one loads, and stays so for a character without costumes.
Task<> SpinMiniCharaDirectingTestSceneView::ShowCostume(CancellationToken token)
{
    if (miniChara)
        miniChara->GetNode().Destroy();
    if (offered.empty())
        co_return;
    const Ref<SpinMiniCharaDirectingTestSceneView> self = this;
    SkeletalController* made = co_await SkeletalManager::GenerateCharacterSkeletal(
        *GetScene()->GetContainer(), offered[static_cast<std::size_t>(costume->Value())], fittingRoom, {},
        0.1F, "Default", 1, "Idle_Loop", true, DestroyToken());
    // If B is chosen while A still loads, A arrives with a cancelled token and is destroyed, and B
    // is kept. self is tested first because miniChara belongs to the screen; the token is the
    // coroutine's own.
    if (self && made && !token.IsCancellationRequested())
        miniChara = made;
    else if (made)
        made->GetNode().Destroy();
}

// Signs

void SpinMiniCharaDirectingTestSceneView::AddHeadEffects()
{
    AddTitle("頭上の演出");
    std::vector<std::string> names;
    for (const std::string_view name : spinUtil->HeadEffectFileName())
        names.emplace_back(name);
    const auto* effect = &AddChoice("名前", std::move(names));
    const auto* bubble = &AddChoiceOf<SpinSpeechBubbleTypeCode>("ふきだし");
    const auto* flashes = &AddSwitch("点滅");
    const auto* isReverse = &AddSwitch("反転");
    const auto* speed = &AddNumber("速さ %", 100, 10);
    AddButton(
        "頭上の演出を再生",
        [=, this] {
            if (headEffect)
                headEffect->Stop().Forget(); // It fades while the next one comes.
            headEffect = engine::Instantiate("spinHeadEffect", stage.Get())->Get<SpinHeadEffectController>();
            // The speed is entered in percent: 50 becomes 0.5. The condition below allows 1 to
            // 1000, thus 0.01 to 10, and so keeps out a speed of zero.
            headEffect->ShowData(Chosen<SpinSpeechBubbleTypeCode>(*bubble), effect->Text(),
                                 flashes->IsOn() ? SpinHeadEffectDisplayType::Flashing
                                                 : SpinHeadEffectDisplayType::Lighting,
                                 static_cast<float>(speed->Value()) / 100, isReverse->IsOn());
        },
        [=] { return speed->IsWithin(1, 1000); });
    AddButton("頭上の演出を停止", [this] {
        if (headEffect)
            headEffect->Stop().Forget();
    });
}

// Goes from the set to its motions, from each motion to its character parts, and from those to the
// characters. Someone with several parts is listed several times. The set must exist, so callers
// ask HasSet first.
std::vector<CharacterId> SpinMiniCharaDirectingTestSceneView::Actors(SpinSetId id) const
{
    std::vector<CharacterId> actors;
    for (const SpinMotionId motion : table->MstSpinSetTable->FindBySpinSetId(id).SpinMotionIds) {
        for (const auto part : table->MstSpinMotionTable->FindBySpinMotionId(motion).SpinCharacterMotionIds)
            actors.push_back(
                table->MstSpinCharacterMotionTable->FindBySpinCharacterMotionId(part).CharacterId);
    }
    return actors;
}

std::string SpinMiniCharaDirectingTestSceneView::Status()
{
    // The costume field is made after the set field, so the first test keeps HasSet from reading a
    // field that does not exist yet.
    if (!costume || !HasSet())
        return "mst_spin_setにデータがありません";
    std::string text = "出演:";
    for (const CharacterId actor : Actors(set->As<SpinSetId>()))
        text += " " + table->MstCharacterTable->FindByCharacterId(actor).CharacterNameJpn;
    for (const auto& [actor, worn] : costumes)
        text += "\n" + table->MstCharacterTable->FindByCharacterId(actor).CharacterNameJpn + ": " +
                table->MstCostumeMiniTable->FindByCostumeMiniId(worn).CostumeMiniName;
    return text;
}

/// What snapshots cost in memory. The figures survive the end of the program.
class SpinSnapListTestSceneView : public DebugScreen
{
    COMPONENT(SpinSnapListTestSceneView)

protected:
    void Build() override
    {
        id = &AddNumber("SnapshotId");
        const auto* size = &AddNumber("テクスチャサイズ", 1024, 64);
        // Kept apart from isPossible because measuring goes through all snapshots and needs no
        // valid id. The flag is read through this on each call, so the condition fails while a run
        // is going.
        const auto isFree = [=, this] { return !isRunningCrashTest && size->IsWithin(1, LargestPicture); };
        const auto isPossible = [=, this] {
            return isFree() && table->MstSpinSnapshotTable->TryFindBySnapshotId(id->As<SnapshotId>());
        };
        AddButton(
            "スナップを作る",
            [=, this] {
                // Lets go of earlier pictures first, so that single ones do not add up in memory.
                spinUtil->ReleaseAllTexture();
                Capture({id->As<SnapshotId>()}, size->Value()).Forget();
            },
            isPossible);
        const auto* count = &AddNumber("枚数", 6);
        AddButton(
            "ここから続けて作る",
            [=, this] {
                // Takes rows in table order from the entered id on, until there are enough: with
                // ids 1 to 10, a start of 4 and a count of 3 give 4, 5 and 6. Near the end there
                // may be fewer.
                std::vector<SnapshotId> wanted;
                for (const MstSpinSnapshot& row : table->MstSpinSnapshotTable->All()) {
                    if (row.SnapshotId >= id->As<SnapshotId>() && wanted.size() < count->Unsigned())
                        wanted.push_back(row.SnapshotId);
                }
                CaptureAll(std::move(wanted), size->Value()).Forget();
            },
            isPossible);
        AddTitle("メモリ");
        AddButton(
            "すべて作って計測", [=, this] { RunCrashTest(size->Value()).Forget(); }, isFree);
    }
    std::string Status() override
    {
        std::string text;
        if (!table->MstSpinSnapshotTable->TryFindBySnapshotId(id->As<SnapshotId>()))
            text = "入力されたスナップIdがmstに存在しません\n\n";
        for (const std::string_view key : {SizeKey, CountKey, MemoryKey})
            text += Util::LoadString(key, "計測データが存在しません") + "\n";
        return text;
    }

private:
    static constexpr int LargestPicture = 8192;
    // Saved figures are found again by these exact strings, spelling included, so a changed key
    // hides what an earlier run left.
    static constexpr std::string_view SizeKey = "pre_snap_size";
    static constexpr std::string_view CountKey = "pre_crash_snap_count";
    static constexpr std::string_view MemoryKey = "pre_crash_memoty";

    static std::string Memory()
    {
        // The shift cuts to whole kilobytes, and the division keeps the fraction: 1572864 bytes
        // become 1536 and then 1.5 MB.
        const auto megabytes = [](std::int64_t bytes) {
            char text[32];
            std::snprintf(text, sizeof text, "%.1f MB", static_cast<double>(bytes >> 10) / 1024);
            return std::string(text);
        };
        // The reserved memory includes the allocated part, so the unused amount is the difference:
        // 400 reserved and 300 allocated leave 100.
        const auto [allocated, reserved] = engine::Phone::Get().diagnostics->MemoryInUse();
        return "割り当てメモリ量:\t" + megabytes(allocated) + "\n未使用メモリ量:\t" +
               megabytes(reserved - allocated) + "\n確保済みメモリ量:\t" + megabytes(reserved);
    }
    /// The card shows the last one.
    Task<> Capture(std::vector<SnapshotId> wanted, int size)
    {
        // Not a coroutine itself: the pictures and the card are prepared at once, and the caller
        // gets the task of CaptureSnap. wanted must not be empty, because back() is read; each
        // caller passes one id.
        std::vector<Own<SnapshotCreateData>> pictures;
        for (const SnapshotId snapshot : wanted)
            pictures.push_back(engine::New<SnapshotCreateData>(snapshot, SnapshotCreateData::Costumes{}));
        card->SetInfo({SpinSnapshotDetail{.SnapshotId = wanted.back()}, Spin::SnapContentLayout::RemoveTag});
        return spinSnapPhotographManager->CaptureSnap(std::move(pictures), SnapshotSizeType::Custom, size);
    }
    /// It ends with the object that this returns, however that comes about.
    auto BeginCrashTest()
    {
        isRunningCrashTest = true;
        Refresh();
        // The caller has to keep this in a named variable, or the run would count as over at once.
        // It holds a Ref because it may be destroyed after the screen.
        return engine::Finally([self = Ref(this)] {
            if (self) {
                self->isRunningCrashTest = false;
                self->Refresh();
            }
        });
    }
    Task<> CaptureAll(std::vector<SnapshotId> wanted, int size)
    {
        const Ref<SpinSnapListTestSceneView> self = this;
        const auto busy = BeginCrashTest();
        // Called once before the loop and not within it, so nothing is released between the
        // pictures of one run.
        spinUtil->ReleaseAllTexture();
        for (const SnapshotId snapshot : wanted) {
            co_await Capture({snapshot}, size);
            if (!self)
                co_return;
            Say("SnapshotId " + std::to_string(static_cast<std::uint32_t>(snapshot)));
        }
    }
    /// Nothing is let go, and each figure is on disk at once: the last ones tell how far memory went.
    Task<> RunCrashTest(int size)
    {
        const Ref<SpinSnapListTestSceneView> self = this;
        const auto busy = BeginCrashTest();
        Util::SaveString(SizeKey, "テクスチャサイズ: " + std::to_string(size));
        // Starts from released textures, so that pictures made earlier do not count towards the
        // figures.
        spinUtil->ReleaseAllTexture();
        int count = 0;
        for (const MstSpinSnapshot& row : table->MstSpinSnapshotTable->All()) {
            co_await Capture({row.SnapshotId}, size);
            if (!self)
                co_return;
            // Written after a picture is finished. If the program ends during the 41st, the count
            // on disk is 40, along with the memory in use then.
            Util::SaveString(CountKey, "スナップ枚数: " + std::to_string(++count));
            Util::SaveString(MemoryKey, Memory());
            Util::Save();
            Refresh();
        }
        Say("計測しました");
    }

    Inject<ISpinUtil> spinUtil;
    Ref<SpinSnapPhotographManager> spinSnapPhotographManager;
    Ref<Spin::SpinSnapContent> card;
    const IncrementalInputField* id = nullptr;
    bool isRunningCrashTest = false;
};
REGISTER_COMPONENT(SpinSnapListTestSceneView, DebugScreen, spinSnapPhotographManager, card)

/// Any movement of a small character, things in the hand, and a first stage with a slot machine.
class SkeletalSimulationSceneView : public DebugScreen
{
    COMPONENT(SkeletalSimulationSceneView)

public:
    void AfterBind() override
    {
        // Show reads the costume field, which Build sets, so the base class has to go first.
        DebugScreen::AfterBind();
        Show(loading.Renew()).Forget();
    }

protected:
    void Build() override;
    std::string Status() override { return character ? "" : "キャラクターがいません"; }

private:
    void AddItems();
    void AddStage();
    void Play(bool loop)
    {
        if (character)
            character->PlayAnimation(animation->Text(), MotionType::General, loop);
    }
    Task<> Show(CancellationToken token);
    Task<> GiveItem(std::string file);
    Task<> ShowStage();
    Task<> PlaySlot(bool isWon);

    Inject<ISpinUtil> spinUtil;
    Ref<engine::Node> stage;
    Ref<engine::Node> firstStage;
    Ref<SkeletalController> character;
    Ref<SkeletalController> guest; ///< Of the first stage.
    Ref<SkeletalController> slot;
    bool isBuilding = false;
    IncrementalInputField* costume = nullptr;
    SimpleToggle* isReversed = nullptr;
    DebugChoice* animation = nullptr;
    engine::CancellationSource loading;
};
REGISTER_COMPONENT(SkeletalSimulationSceneView, DebugScreen, stage, firstStage)

void SkeletalSimulationSceneView::Build()
{
    costume = &AddNumber("CostumeMiniId");
    costume->onStepped = Bind(this, [this] { Show(loading.Renew()).Forget(); });
    AddButton(
        "表示", [this] { Show(loading.Renew()).Forget(); },
        [this] {
            return table->MstCostumeMiniTable->TryFindByCostumeMiniId(costume->As<CostumeMiniId>()) !=
                   nullptr;
        });
    isReversed = &AddSwitch("反転", false, [this](bool value) {
        if (character)
            character->SetReverseStatus(value);
    });
    // Empty until Show has loaded a character, as the names come from its skeleton.
    animation = &AddChoice("アニメーション", {});
    animation->onValueChanged = Bind(this, [this] { Play(true); });
    AddButton("一度だけ再生", [this] { Play(false); });
    AddItems();
    AddStage();
}

// The present character stays until the next one has loaded, so the stage does not go empty, and
// an unknown id leaves it as it is.
Task<> SkeletalSimulationSceneView::Show(CancellationToken token)
{
    const MstCostumeMini* row =
        table->MstCostumeMiniTable->TryFindByCostumeMiniId(costume->As<CostumeMiniId>());
    if (!row)
        co_return Say("[存在しない衣装]");
    const Ref<SkeletalSimulationSceneView> self = this;
    SkeletalController* next = co_await SkeletalManager::GenerateSkeletal(
        row->CostumeMiniFileName, stage, {}, 0.14F, "Default", 1, "Idle_Loop", true, DestroyToken());
    if (!self || !next)
        co_return;
    // A newer request has renewed the source in the meantime, so this character is dropped before
    // it can replace anything.
    if (token.IsCancellationRequested())
        co_return next->GetNode().Destroy();
    if (character)
        character->GetNode().Destroy();
    character = next;
    // The new character has not been reversed yet, so the switch is put back to match. character
    // is already the new one, should the switch call back.
    isReversed->SetIsOn(false);
    std::vector<std::string> names;
    for (const auto& entry : character->SkeletonGraphic().Asset()->animations)
        names.push_back(entry.name);
    animation->SetOptions(std::move(names), "Idle_Loop");
    Refresh();
}

// Things in the hand

void SkeletalSimulationSceneView::AddItems()
{
    AddTitle("手に持つもの");
    std::vector<std::string> files;
    for (const MstSpinAccessory& row : table->MstSpinAccessoryTable->All())
        files.push_back(row.SpinAccessoryFileName);
    const auto* item = &AddChoice("もの", std::move(files));
    AddButton("持たせる", [=, this] { GiveItem(item->Text()).Forget(); });
}

/// Some are pictures in place of the hand's own, others hang on its bone and move.
Task<> SkeletalSimulationSceneView::GiveItem(std::string file)
{
    // Holds the character from the moment of the press. If another takes its place while the
    // texture loads, owner becomes empty and the item is not given to the wrong one.
    const Ref<SkeletalController> owner = character;
    if (!owner)
        co_return;
    const AccessoryType type = spinUtil->GetAccessoryStatus(file);
    const std::string target(spinUtil->GetBoneName(0, type));
    if (type == AccessoryType::Skeletal)
        co_return co_await owner->SetItemSkeletal(target, file, "Loop", true);
    auto texture = co_await ResourceManager::LoadAsync<engine::Texture>(file, DestroyToken());
    if (owner && texture)
        owner->SetItem(target, std::move(texture));
}

// The first stage

void SkeletalSimulationSceneView::AddStage()
{
    AddTitle("最初のステージ");
    AddButton("ステージを表示", [this] { ShowStage().Forget(); });
    // PlaySlot uses both figures before its wait without a check of its own, so its buttons depend
    // on this.
    const auto isBuilt = [this] { return slot && guest && firstStage->IsActiveSelf(); };
    AddButton(
        "スロットを当てる", [this] { PlaySlot(true).Forget(); }, isBuilt);
    AddButton(
        "スロットを外す", [this] { PlaySlot(false).Forget(); }, isBuilt);
    AddButton(
        "ステージを隠す",
        [this] {
            // Hidden and not destroyed: slot stays set, and ShowStage then skips the building.
            firstStage->SetActive(false);
            stage->SetActive(true);
            Refresh();
        },
        isBuilt);
}

/// It is built once.
Task<> SkeletalSimulationSceneView::ShowStage()
{
    // slot is still empty during most of the building, so without this a second press would build
    // the parts twice.
    if (isBuilding)
        co_return;
    const Ref<SkeletalSimulationSceneView> self = this;
    if (!slot) {
        struct Part
        {
            const char* file;
            engine::Vec2 place;
            const char* motion;
            // Tells which member is to keep the figure; null for scenery that nothing refers to
            // later.
            Ref<SkeletalController> SkeletalSimulationSceneView::*kept = nullptr;
        };
        // Has to last as long as parts, which holds only the pointer from c_str(). As a local of
        // the coroutine it survives the waits.
        const std::string actor(
            table->MstCostumeMiniTable->FindByCostumeMiniId(CostumeMiniId{1}).CostumeMiniFileName);
        const Part parts[] = {{"bg001_flag", {0, 0}, "Loop_Random"},
                              {"bg001_signboard", {0, 0}, "Loop"},
                              {"bg001_slot", {-1700, 0}, "Loop"},
                              {"bg001_slotmachine", {0, 0}, "", &SkeletalSimulationSceneView::slot},
                              {actor.c_str(), {1900, 0}, "Idle_Loop", &SkeletalSimulationSceneView::guest}};
        isBuilding = true;
        // Resets the flag when this block is left, by the early return as well as at its end.
        const engine::Finally end([self] {
            if (self)
                self->isBuilding = false;
        });
        for (const Part& part : parts) {
            SkeletalController* made = co_await SkeletalManager::GenerateSkeletal(
                part.file, firstStage, part.place, 1, "Default", 1, part.motion, true, DestroyToken());
            if (!self)
                co_return;
            if (part.kept)
                this->*part.kept = made;
        }
    }
    firstStage->SetActive(true);
    stage->SetActive(false);
    Refresh();
}

Task<> SkeletalSimulationSceneView::PlaySlot(bool isWon)
{
    const Ref<SkeletalSimulationSceneView> self = this;
    guest->PlayAnimation("Lever", MotionType::General, false);
    slot->PlayAnimation(isWon ? "Win" : "Lose", MotionType::General, false);
    // The reaction comes after this pause, so the machine can show its result first. guest is
    // checked again, as it may be gone by then.
    co_await engine::Delay(2000, DestroyToken());
    if (self && guest)
        guest->PlayAnimation(isWon ? "Cheer" : "Surprise", MotionType::General, false);
}

} // namespace k7n::DebugMode
