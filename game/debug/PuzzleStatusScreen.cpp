#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Puzzle.h"
#include "client/net/Endpoints.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "client/user/UserTables.h"
#include "game/debug/DebugScreen.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/PuzzleStages.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Puzzle.h"

#include <algorithm>

namespace k7n::DebugMode {

/// Opens stages of a map, or writes down that they were won. What they need is given first.
class DebugCheatPuzzleClearStatusSceneView : public DebugScreen
{
    COMPONENT(DebugCheatPuzzleClearStatusSceneView)

public:
    void Refresh() override;

protected:
    void Build() override;
    std::string Status() override { return listing; }

private:
    /// What is typed in, without stages that don't exist.
    struct Wanted
    {
        PuzzleMapId map{};
        std::vector<PuzzleStageNo> stages;
        PuzzleType type{};
        bool operator==(const Wanted&) const = default;
    };
    using Cards = std::vector<CharacterCardId>;

    Wanted Read() const;
    Task<> ListStages(CancellationToken token);
    std::string Describe(PuzzleStageNo stage, bool hasFile);
    /// The card with which the stories of a character begin who has none yet; 0 otherwise.
    CharacterCardId MissingCardOf(CharacterId character) const;
    Cards MissingCards(bool ofAll) const;
    std::string WhatIsMissing(const Cards& cards, bool ofAll) const;
    void Confirm(bool ofAll, std::function<Task<>()> then);
    Task<bool> OpenStages(Wanted wanted, Cards cards, bool all);
    Task<> WriteRecords(Wanted wanted, CheatPuzzleClearStatusInParam record);

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<IMusicUtil> musicUtil;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IStageUtil> stageUtil;

    const IncrementalInputField* map = nullptr;
    const MultipleIncrementalInputField* stages = nullptr;
    const DebugChoice* type = nullptr;
    Wanted listed;
    std::vector<PuzzleStageNo> lockedStages;
    std::string listing;
    engine::CancellationSource listingSource;
};
REGISTER_COMPONENT(DebugCheatPuzzleClearStatusSceneView, DebugScreen)

void DebugCheatPuzzleClearStatusSceneView::Build()
{
    map = &AddNumber("PuzzleMapId");
    stages = &AddNumbers("PuzzleStageNo");
    type = &AddChoiceOf<PuzzleType>("PuzzleType");
    AddTitle("クリア記録");
    const auto* score = &AddNumber("ハイスコア", 1'000'000, 1000);
    const auto* combo = &AddNumber("最大コンボ", 10);
    const auto* rank = &AddChoiceOf<PuzzleScoreRank>("スコアランク");
    AddButton("記録する", [=, this] {
        Confirm(false, [=, this]() -> Task<> {
            return WriteRecords(Read(), {.HighScore = score->Unsigned(),
                                         .MaxCombo = combo->Unsigned(),
                                         .PuzzleScoreRank = Chosen<PuzzleScoreRank>(*rank)});
        });
    });
    AddTitle("ステージ解放");
    const auto* isAll = &AddSwitch("すべてのステージ");
    AddButton("解放する", [=, this] {
        const bool all = isAll->IsOn();
        Confirm(all, [=, this]() -> Task<> {
            return engine::WithoutResult(OpenStages(Read(), MissingCards(all), all));
        });
    });
}

DebugCheatPuzzleClearStatusSceneView::Wanted DebugCheatPuzzleClearStatusSceneView::Read() const
{
    Wanted wanted{.map = map->As<PuzzleMapId>(), .type = Chosen<PuzzleType>(*type)};
    const auto rows = table->MstPuzzleStageTable->FindByPuzzleMapId(wanted.map);
    for (const PuzzleStageNo stage : stages->As<PuzzleStageNo>()) {
        if (std::ranges::any_of(rows,
                                [stage](const MstPuzzleStage& row) { return row.PuzzleStageNo == stage; }))
            wanted.stages.push_back(stage);
    }
    return wanted;
}

// The list of stages

void DebugCheatPuzzleClearStatusSceneView::Refresh()
{
    DebugScreen::Refresh();
    if (type && Read() != listed)
        ListStages(listingSource.Renew()).Forget();
}

Task<> DebugCheatPuzzleClearStatusSceneView::ListStages(CancellationToken token)
{
    listed = Read();
    const Ref<DebugCheatPuzzleClearStatusSceneView> self = this;
    const Wanted wanted = listed;
    std::string text;
    std::vector<PuzzleStageNo> locked;
    for (const PuzzleStageNo stage : wanted.stages) {
        const auto file = co_await stageUtil->GetStageInfo(wanted.map, stage, wanted.type, token);
        if (!self || token.IsCancellationRequested())
            co_return;
        text += Describe(stage, static_cast<bool>(file));
        if (!file || !userData->UserPuzzleMapTable->GetPuzzleStageInfo(wanted.map, stage, wanted.type))
            locked.push_back(stage);
    }
    listing = text.empty() ? "mst_puzzle_stageにデータがありません" : text;
    lockedStages = std::move(locked);
    DebugScreen::Refresh();
}

std::string DebugCheatPuzzleClearStatusSceneView::Describe(PuzzleStageNo stage, bool hasFile)
{
    const auto rows = table->MstPuzzleStageTable->FindByPuzzleMapId(listed.map);
    const auto row = std::ranges::find(rows, stage, &MstPuzzleStage::PuzzleStageNo);
    const auto [title, artist] = musicUtil->GetMusicDisplayName((*row).MusicPuzzleStageId);
    const bool isOpen =
        static_cast<bool>(userData->UserPuzzleMapTable->GetPuzzleStageInfo(listed.map, stage, listed.type));
    const char* tag = hasFile ? (isOpen ? "" : "未解放") : (isOpen ? "NoData" : "NoData&未解放");
    return std::to_string(static_cast<std::uint32_t>(stage)) + ": " + title + " / " + artist + " Type" +
           std::string(EnumName(listed.type)) + " :" + tag + "\n";
}

// What stages need

CharacterCardId DebugCheatPuzzleClearStatusSceneView::MissingCardOf(CharacterId character) const
{
    if (puzzleMapUtil->HasAnyCharacterCardByCharacterId(character))
        return {};
    for (const MstCharacterCard& card : table->MstCharacterCardTable->All()) {
        if (card.CharacterId == character)
            return card.CharacterCardId;
    }
    return {};
}

DebugCheatPuzzleClearStatusSceneView::Cards
DebugCheatPuzzleClearStatusSceneView::MissingCards(bool ofAll) const
{
    std::vector characters{map->As<CharacterId>()};
    if (ofAll) {
        characters.clear();
        for (const MstCharacter& row : table->MstCharacterTable->All())
            characters.push_back(row.CharacterId);
    }
    Cards missing;
    for (const CharacterId character : characters) {
        if (const CharacterCardId card = MissingCardOf(character); card != CharacterCardId{})
            missing.push_back(card);
    }
    return missing;
}

std::string DebugCheatPuzzleClearStatusSceneView::WhatIsMissing(const Cards& cards, bool ofAll) const
{
    std::string text;
    for (const CharacterCardId card : cards)
        text += "CardId:" + std::to_string(static_cast<std::uint32_t>(card)) +
                "を未所持、ストーリー1話が未解放\n";
    for (const PuzzleStageNo stage : ofAll ? std::vector<PuzzleStageNo>() : lockedStages)
        text += "StageNo:" + std::to_string(static_cast<std::uint32_t>(stage)) + "が未解放orNoData\n";
    return text;
}

void DebugCheatPuzzleClearStatusSceneView::Confirm(bool ofAll, std::function<Task<>()> then)
{
    const std::string missing = WhatIsMissing(MissingCards(ofAll), ofAll);
    if (missing.empty())
        then().Forget();
    else
        Ask("下記不足分を解放/付与しますよろしいですか？\n\n" + missing,
            [then = std::move(then)] { then().Forget(); });
}

// Changing it. What fails ends the rest.

Task<bool> DebugCheatPuzzleClearStatusSceneView::OpenStages(Wanted wanted, Cards cards, bool all)
{
    if (!cards.empty() && !co_await Send<CheatCharacterCardAPI>(
                              CheatCharacterCardInParam{.CharacterCardIds = cards, .CardGiveCount = 1}))
        co_return false;
    for (const CharacterCardId card : cards) {
        if (!co_await Send<CheatUnlockStoryAPI>(
                UnlockStoryInParam{.StoryTypeCode = StoryTypeCode::Card,
                                   .StoryTargetChapterId = static_cast<StoryTargetChapterId>(card),
                                   .StoryTargetSectionNo = StoryTargetSectionNo{1}}))
            co_return false;
    }
    CheatPuzzleStageUnlockInParam request{.IsAllStageUnlock = all};
    for (const PuzzleStageNo stage : wanted.stages)
        request.PuzzleStageIdentifiers.push_back(PuzzleStageIdentifier{
            .PuzzleMapId = wanted.map, .PuzzleStageNo = stage, .PuzzleType = wanted.type});
    const bool isDone = co_await Send<CheatPuzzleStageUnlockAPI>(request);
    listed = {};
    Refresh();
    co_return isDone;
}

Task<> DebugCheatPuzzleClearStatusSceneView::WriteRecords(Wanted wanted, CheatPuzzleClearStatusInParam record)
{
    const Cards cards = MissingCards(false);
    if ((!cards.empty() || !lockedStages.empty()) && !co_await OpenStages(wanted, cards, false))
        co_return;
    record.PuzzleMapId = wanted.map;
    record.PuzzleType = wanted.type;
    for (const PuzzleStageNo stage : wanted.stages) {
        record.PuzzleStageNo = stage;
        if (!co_await Send<CheatPuzzleClearStatusAPI>(record))
            co_return;
    }
}

} // namespace k7n::DebugMode
