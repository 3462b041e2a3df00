#include "client/frame/UtilStore.h"
#include "client/frame/services/Spin.h"
#include "client/models/SkeletalManager.h"
#include "client/spinsets/SpinHeadEffectController.h"
#include "client/spinsets/SpinMiniCharaDirectingPlayer.h"
#include "client/spinsets/SpinSnapPhotographManager.h"
#include "client/spinui/SnapCard.h"
#include "client/ui/SimpleToggle.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/scene/Templates.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/SpinScenes.h"
#include "schema/messages/SpinAlbum.h"

/// Screens that try out the small actors of the film reel.
namespace k7n::DebugMode {

/// Any scene of the reel in any clothes, as it is played or as a snapshot shows it, and the signs above
/// heads.
class SpinMiniCharaDirectingTestSceneView : public DebugScreen
{
    COMPONENT(SpinMiniCharaDirectingTestSceneView)

protected:
    void Build() override;
    std::string Status() override;

private:
    using Costumes = SpinMiniCharaDirectingPlayer::Costumes;
    std::vector<CharacterId> Actors(SpinSetId id) const;
    void AddHeadEffects();

    Inject<ITable> table;
    Inject<ISpinUtil> spinUtil;
    Ref<SpinMiniCharaDirectingPlayer> spinMiniCharaDirectingPlayer;
    Ref<engine::Node> stage;
    Ref<SpinHeadEffectController> headEffect;
    const IncrementalInputField* set = nullptr;
    Costumes costumes;
};
REGISTER_COMPONENT(SpinMiniCharaDirectingTestSceneView, DebugScreen, spinMiniCharaDirectingPlayer, stage)

void SpinMiniCharaDirectingTestSceneView::Build()
{
    spinMiniCharaDirectingPlayer->Init();
    AddTitle("演出");
    set = &AddNumber("SpinSetId");
    const auto* hasDrops = &AddSwitch("アイテムドロップ");
    const auto* seconds = &AddNumber("スナップの時間（1/10秒）", 10);
    AddButton("演出を再生", [=, this] {
        const auto id = set->As<SpinSetId>();
        if (!table->MstSpinSetTable->TryFindBySpinSetId(id))
            return Say("mst_spin_setにデータがありません");
        spinMiniCharaDirectingPlayer->DeleteCurrentDirecting();
        spinMiniCharaDirectingPlayer
            ->Play(id, costumes, hasDrops->IsOn() ? Actors(id) : std::vector<CharacterId>(), {}, 1)
            .Forget();
    });
    AddButton("スナップを表示", [=, this] {
        const auto id = set->As<SpinSetId>();
        if (!table->MstSpinSetTable->TryFindBySpinSetId(id))
            return Say("mst_spin_setにデータがありません");
        spinMiniCharaDirectingPlayer->GetNode().SetActive(true);
        spinMiniCharaDirectingPlayer->DeleteCurrentDirecting();
        spinMiniCharaDirectingPlayer->PlaySnap(id, costumes, static_cast<float>(seconds->Value()) / 10)
            .Forget();
    });
    AddTitle("衣装");
    const auto* costume = &AddNumber("CostumeMiniId");
    AddButton("着替える", [=, this] {
        const MstCostumeMini* row =
            table->MstCostumeMiniTable->TryFindByCostumeMiniId(costume->As<CostumeMiniId>());
        if (row)
            costumes[row->CharacterId] = row->CostumeMiniId;
        Say(row ? std::string(row->CostumeMiniName) : std::string("[存在しない衣装]"));
    });
    AddHeadEffects();
}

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
    AddButton("頭上の演出を再生", [=, this] {
        if (headEffect)
            headEffect->GetNode().Destroy();
        headEffect = engine::Instantiate("spinHeadEffect", stage.Get())->Get<SpinHeadEffectController>();
        headEffect->ShowData(Chosen<SpinSpeechBubbleTypeCode>(*bubble), effect->Text(),
                             flashes->IsOn() ? SpinHeadEffectDisplayType::Flashing
                                             : SpinHeadEffectDisplayType::Lighting,
                             1, isReverse->IsOn());
    });
    AddButton("頭上の演出を停止", [this] {
        if (headEffect)
            headEffect->Stop().Forget();
    });
}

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
    const auto id = set ? set->As<SpinSetId>() : SpinSetId{};
    if (!table->MstSpinSetTable->TryFindBySpinSetId(id))
        return "mst_spin_setにデータがありません";
    std::string text = "出演:";
    for (const CharacterId actor : Actors(id))
        text += " " + std::string(table->MstCharacterTable->FindByCharacterId(actor).CharacterNameJpn);
    return text;
}

/// What snapshots cost in memory. The figures survive the end of the program.
class SpinSnapListTestSceneView : public DebugScreen
{
    COMPONENT(SpinSnapListTestSceneView)

protected:
    void Build() override
    {
        const auto* id = &AddNumber("SnapshotId");
        const auto* size = &AddNumber("テクスチャサイズ", 1024, 64);
        AddButton("スナップを作る", [=, this] {
            if (isRunningCrashTest)
                return;
            const auto wanted = id->As<SnapshotId>();
            if (!table->MstSpinSnapshotTable->TryFindBySnapshotId(wanted))
                return Say("入力されたスナップIdがmstに存在しません");
            spinUtil->ReleaseAllTexture();
            spinSnapPhotographManager
                ->CaptureSnap({engine::New<SnapshotCreateData>(wanted, SnapshotCreateData::Costumes{})},
                              SnapshotSizeType::Custom, size->Value())
                .Forget();
            card->SetInfo({SpinSnapshotDetail{.SnapshotId = wanted}, Spin::SnapContentLayout::RemoveTag});
        });
        AddButton("すべて作って計測", [=, this] { RunCrashTest(size->Value()).Forget(); });
    }
    std::string Status() override
    {
        std::string text;
        for (const std::string_view key : {SizeKey, CountKey, MemoryKey})
            text += Util::LoadString(key, "計測データが存在しません") + "\n";
        return text;
    }

private:
    static constexpr std::string_view SizeKey = "pre_snap_size";
    static constexpr std::string_view CountKey = "pre_crash_snap_count";
    static constexpr std::string_view MemoryKey = "pre_crash_memoty";

    static std::string Memory()
    {
        constexpr std::int64_t Mega = 1 << 20;
        const auto [allocated, reserved] = engine::Phone::Get().diagnostics->MemoryInUse();
        return "割り当てメモリ量: " + std::to_string(allocated / Mega) +
               " MB\n未使用メモリ量: " + std::to_string((reserved - allocated) / Mega) +
               " MB\n確保済みメモリ量: " + std::to_string(reserved / Mega) + " MB";
    }
    Task<> RunCrashTest(int size)
    {
        if (std::exchange(isRunningCrashTest, true))
            co_return;
        const Ref<SpinSnapListTestSceneView> self = this;
        Util::SaveString(SizeKey, "テクスチャサイズ: " + std::to_string(size));
        spinUtil->ReleaseAllTexture();
        int count = 0;
        for (const MstSpinSnapshot& row : table->MstSpinSnapshotTable->All()) {
            co_await spinSnapPhotographManager->CaptureSnap(
                {engine::New<SnapshotCreateData>(row.SnapshotId, SnapshotCreateData::Costumes{})},
                SnapshotSizeType::Custom, size);
            if (!self)
                co_return;
            Util::SaveString(CountKey, "スナップ枚数: " + std::to_string(++count));
            Util::SaveString(MemoryKey, Memory());
            Util::Save();
            Refresh();
        }
        isRunningCrashTest = false;
        Say("計測しました");
    }

    Inject<ITable> table;
    Inject<ISpinUtil> spinUtil;
    Ref<SpinSnapPhotographManager> spinSnapPhotographManager;
    Ref<Spin::SpinSnapContent> card;
    bool isRunningCrashTest = false;
};
REGISTER_COMPONENT(SpinSnapListTestSceneView, DebugScreen, spinSnapPhotographManager, card)

/// Any movement of a small character.
class SkeletalSimulationSceneView : public DebugScreen
{
    COMPONENT(SkeletalSimulationSceneView)

public:
    void AfterBind() override
    {
        DebugScreen::AfterBind();
        Show(loading.Renew()).Forget();
    }

protected:
    void Build() override
    {
        costume = &AddNumber("CostumeMiniId");
        costume->onStepped = Bind(this, [this] { Show(loading.Renew()).Forget(); });
        AddButton("表示", [this] { Show(loading.Renew()).Forget(); });
        AddSwitch("反転", false, [this](bool value) {
            if (character)
                character->SetReverseStatus(value);
        });
        animation = &AddField("アニメーション", "Idle_Loop");
        AddButton("くり返し再生", [this] { Play(true); });
        AddButton("一度だけ再生", [this] { Play(false); });
    }
    std::string Status() override
    {
        if (!character)
            return "キャラクターがいません";
        std::string names;
        for (const auto& entry : character->SkeletonGraphic().Asset()->animations)
            names += entry.name + "\n";
        return names;
    }

private:
    void Play(bool loop)
    {
        if (character)
            character->PlayAnimation(animation->Text(), MotionType::General, loop);
    }
    Task<> Show(CancellationToken token)
    {
        const MstCostumeMini* row =
            table->MstCostumeMiniTable->TryFindByCostumeMiniId(costume->As<CostumeMiniId>());
        if (!row)
            co_return Say("[存在しない衣装]");
        const Ref<SkeletalSimulationSceneView> self = this;
        SkeletalController* next =
            co_await SkeletalManager::GenerateSkeletal(row->CostumeMiniFileName, stage, {}, 0.14F, "Default",
                                                       1, animation->Text(), true, DestroyToken());
        if (!self || !next)
            co_return;
        if (token.IsCancellationRequested())
            co_return next->GetNode().Destroy();
        if (character)
            character->GetNode().Destroy();
        character = next;
        Refresh();
    }

    Inject<ITable> table;
    Ref<engine::Node> stage;
    Ref<SkeletalController> character;
    IncrementalInputField* costume = nullptr;
    const engine::InputField* animation = nullptr;
    engine::CancellationSource loading;
};
REGISTER_COMPONENT(SkeletalSimulationSceneView, DebugScreen, stage)

} // namespace k7n::DebugMode
