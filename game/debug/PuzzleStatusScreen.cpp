/*
 * Shows for the typed stages of a map their title, artist and whether the player has them open,
 * and sends the requests that unlock them or store a result. Refresh first adapts the types on
 * offer and then has the list made anew if the typed values differ from those last listed. Both
 * buttons pass through Confirm, which asks first if something is missing. OpenStages sends cards,
 * stories and stages in that order, and WriteRecords calls it beforehand when something is locked.
 */
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Puzzle.h"
#include "client/net/Endpoints.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "client/user/UserTables.h"
#include "game/debug/DebugScreen.h"
#include "schema/Constants.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/PuzzleStages.h"
#include "schema/messages/Cheats.h"
#include "schema/messages/Puzzle.h"

#include <algorithm>
#include <set>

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
    /// What is typed in.
    struct Wanted
    {
        PuzzleMapId map{};
        std::vector<PuzzleStageNo> typed;
        std::vector<PuzzleStageNo> stages; ///< Those of them that exist.
        PuzzleType type{};
        bool operator==(const Wanted&) const = default;
    };
    using Cards = std::vector<CharacterCardId>;

    Wanted Read() const;
    const MstPuzzleStage* Find(PuzzleMapId mapId, PuzzleStageNo stage) const;
    void OfferTypes();
    Task<> ListStages(CancellationToken token);
    Task<std::string> Describe(Wanted wanted, PuzzleStageNo stage, CancellationToken token);
    bool HasRecord(const Wanted& wanted, PuzzleStageNo stage) const
    {
        return static_cast<bool>(
            userData->UserPuzzleMapTable->GetPuzzleStageInfo(wanted.map, stage, wanted.type));
    }
    /// The cards with which the stories of those begin of whom the player has none.
    Cards MissingCards(bool ofAll) const;
    std::vector<PuzzleStageNo> LockedStages(const Wanted& wanted) const;
    std::string WhatIsMissing(bool ofAll) const;
    void Confirm(bool ofAll, std::function<Task<>()> then);
    Task<bool> OpenStages(Wanted wanted, Cards cards, bool all);
    Task<> WriteRecords(Wanted wanted, CheatPuzzleClearStatusInParam record);

    Inject<IUserData> userData;
    Inject<IMusicUtil> musicUtil;
    Inject<IPuzzleMapUtil> puzzleMapUtil;
    Inject<IStageUtil> stageUtil;

    const IncrementalInputField* map = nullptr;
    const MultipleIncrementalInputField* stages = nullptr;
    DebugChoice* type = nullptr;
    // Empty until Build has called OfferTypes; Refresh takes that as the sign that there is
    // nothing to read yet.
    std::vector<PuzzleType> types; ///< In the order of the choice.
    Wanted listed;
    std::set<PuzzleStageNo> withoutFile; ///< Of the listed ones.
    std::string listing;
    engine::CancellationSource listingSource;
};
REGISTER_COMPONENT(DebugCheatPuzzleClearStatusSceneView, DebugScreen)

void DebugCheatPuzzleClearStatusSceneView::Build()
{
    map = &AddNumber("PuzzleMapId");
    stages = &AddNumbers("PuzzleStageNo");
    type = &AddChoice("PuzzleType", {});
    OfferTypes();
    AddTitle("クリア記録");
    const auto* score = &AddNumber("ハイスコア", 1'000'000, 1000);
    const auto* combo = &AddNumber("最大コンボ", 10);
    const auto* rank = &AddChoiceOf<PuzzleScoreRank>("スコアランク");
    const auto hasStages = [this] { return !Read().stages.empty(); };
    AddButton(
        "記録する",
        [=, this] {
            Confirm(false, [=, this]() -> Task<> {
                // Read again when this runs, which may be after the question. Map, type and stage
                // numbers are filled in by WriteRecords.
                return WriteRecords(Read(), {.HighScore = score->Unsigned(),
                                             .MaxCombo = combo->Unsigned(),
                                             .PuzzleScoreRank = Chosen<PuzzleScoreRank>(*rank)});
            });
        },
        hasStages);
    AddTitle("ステージ解放");
    const auto* isAll = &AddSwitch("すべてのステージ");
    AddButton(
        "解放する",
        [=, this] {
            // Taken at the press, so that the question and the request agree on it.
            const bool all = isAll->IsOn();
            Confirm(all, [=, this]() -> Task<> {
                return engine::WithoutResult(OpenStages(Read(), MissingCards(all), all));
            });
        },
        [=] { return isAll->IsOn() || hasStages(); });
}

// The type isn't compared, so for a stage with a row for each type the first row found stands for
// it. Null if the map has no such stage.
const MstPuzzleStage* DebugCheatPuzzleClearStatusSceneView::Find(PuzzleMapId mapId, PuzzleStageNo stage) const
{
    const auto rows = table->MstPuzzleStageTable->FindByPuzzleMapId(mapId);
    const auto row = std::ranges::find(rows, stage, &MstPuzzleStage::PuzzleStageNo);
    return row == rows.end() ? nullptr : &*row;
}

DebugCheatPuzzleClearStatusSceneView::Wanted DebugCheatPuzzleClearStatusSceneView::Read() const
{
    Wanted wanted{.map = map->As<PuzzleMapId>(),
                  .typed = stages->As<PuzzleStageNo>(),
                  .type = types[static_cast<std::size_t>(type->Value())]};
    for (const PuzzleStageNo stage : wanted.typed) {
        if (Find(wanted.map, stage))
            wanted.stages.push_back(stage);
    }
    return wanted;
}

/// The sides of the last stage, if it has more than the usual two.
void DebugCheatPuzzleClearStatusSceneView::OfferTypes()
{
    std::set<PuzzleType> found;
    // The highest number typed, not the one typed last: 3, 7, 5 gives 7.
    const auto last = static_cast<PuzzleStageNo>(std::ranges::max(stages->Values()));
    for (const MstPuzzleStage& row : table->MstPuzzleStageTable->FindByPuzzleMapId(map->As<PuzzleMapId>())) {
        if (row.PuzzleStageNo == last)
            found.insert(row.PuzzleType);
    }
    // A and B stay on offer even if fewer were found; three types replace them, in the order of
    // the set.
    std::vector offered{PuzzleType::A, PuzzleType::B};
    if (found.size() > offered.size())
        offered.assign(found.begin(), found.end());
    // types holds the new list from here on, and the comparison is with the old one. If both are
    // equal the choice isn't touched, so a Refresh doesn't disturb what is selected.
    if (std::exchange(types, offered) == offered)
        return;
    std::vector<std::string> names;
    for (const PuzzleType side : offered)
        names.push_back(EnumText(side));
    type->SetOptions(std::move(names));
}

// The list of stages

void DebugCheatPuzzleClearStatusSceneView::Refresh()
{
    // OfferTypes must run before Read, as the types depend on the map and stages typed.
    if (!types.empty())
        OfferTypes();
    DebugScreen::Refresh();
    // An empty listing asks for a new one even if the typed values are the same, which OpenStages
    // uses after an unlock.
    if (!types.empty() && (listing.empty() || Read() != listed))
        ListStages(listingSource.Renew()).Forget();
}

Task<> DebugCheatPuzzleClearStatusSceneView::ListStages(CancellationToken token)
{
    listed = Read();
    const Ref<DebugCheatPuzzleClearStatusSceneView> self = this;
    // A later call may replace listed during a wait, so the loop works on its own copy.
    const Wanted wanted = listed;
    std::string text;
    withoutFile.clear();
    for (const PuzzleStageNo stage : wanted.typed) {
        text += co_await Describe(wanted, stage, token);
        // A newer call, or the end of the screen, makes this text worthless. The old listing stays
        // until a whole new one is ready.
        if (!self || token.IsCancellationRequested())
            co_return;
    }
    listing = text.empty() ? "PuzzleStageNoがありません" : text;
    DebugScreen::Refresh();
}

Task<std::string> DebugCheatPuzzleClearStatusSceneView::Describe(Wanted wanted, PuzzleStageNo stage,
                                                                 CancellationToken token)
{
    const std::string number = std::to_string(static_cast<std::uint32_t>(stage));
    const MstPuzzleStage* row = Find(wanted.map, stage);
    if (!row)
        co_return number + ":×\n";
    const auto [title, artist] = musicUtil->GetMusicDisplayName(row->MusicPuzzleStageId);
    const Ref<DebugCheatPuzzleClearStatusSceneView> self = this;
    const auto file = co_await stageUtil->GetStageInfo(wanted.map, stage, wanted.type, token);
    if (!self || token.IsCancellationRequested())
        co_return "";
    if (!file)
        withoutFile.insert(stage);
    const bool isOpen = HasRecord(wanted, stage);
    // Two facts give four tags: with a file and a record there is none, with a record alone it is
    // NoData, with a file alone 未解放, and with neither both.
    const char* tag = file ? (isOpen ? "" : "未解放") : (isOpen ? "NoData" : "NoData&未解放");
    co_return number + ": " + title + " / " + artist + " Type" + EnumText(wanted.type) + " :" + tag + "\n";
}

// What stages need

DebugCheatPuzzleClearStatusSceneView::Cards
DebugCheatPuzzleClearStatusSceneView::MissingCards(bool ofAll) const
{
    Cards missing;
    for (const MstCharacter& row : table->MstCharacterTable->All()) {
        const auto first = StoryConstants::CharacterStoryFirstRewardDictionary.Find(row.CharacterId);
        // Without ofAll the number in the map field is also taken as a character's id: with map 5
        // just character 5 is looked at. A character without an entry in the dictionary is
        // skipped, as is one of whom the player has some card.
        if (first && (ofAll || row.CharacterId == map->As<CharacterId>()) &&
            !puzzleMapUtil->HasAnyCharacterCardByCharacterId(row.CharacterId))
            missing.push_back(*first);
    }
    return missing;
}

std::vector<PuzzleStageNo> DebugCheatPuzzleClearStatusSceneView::LockedStages(const Wanted& wanted) const
{
    std::vector<PuzzleStageNo> locked;
    std::ranges::copy_if(wanted.stages, std::back_inserter(locked), [&](PuzzleStageNo stage) {
        // withoutFile was gathered by the last ListStages, so the result fits wanted as long as
        // that is what was listed. A stage with a record but no file counts as locked too.
        return !HasRecord(wanted, stage) || withoutFile.contains(stage);
    });
    return locked;
}

std::string DebugCheatPuzzleClearStatusSceneView::WhatIsMissing(bool ofAll) const
{
    // For all stages neither stories nor stage numbers are named, just the cards. An empty text
    // tells Confirm that there is nothing to ask.
    std::string text;
    for (const CharacterCardId card : MissingCards(ofAll)) {
        const std::string id = "CardId:" + std::to_string(static_cast<std::uint32_t>(card));
        text += id + "を未所持\n" + (ofAll ? "" : id + "のストーリー1話が未解放\n");
    }
    for (const PuzzleStageNo stage : ofAll ? std::vector<PuzzleStageNo>() : LockedStages(Read()))
        text += "StageNo:" + std::to_string(static_cast<std::uint32_t>(stage)) + "が未解放orNoData\n";
    return text;
}

void DebugCheatPuzzleClearStatusSceneView::Confirm(bool ofAll, std::function<Task<>()> then)
{
    const std::string missing = WhatIsMissing(ofAll);
    if (missing.empty())
        then().Forget();
    else
        Ask("下記不足分を解放/付与しますよろしいですか？\n\n" + missing,
            [then = std::move(then)] { then().Forget(); });
}

// Changing it. What fails ends the rest.

Task<bool> DebugCheatPuzzleClearStatusSceneView::OpenStages(Wanted wanted, Cards cards, bool all)
{
    // Without cards the first test ends the condition, so no request is sent and the method goes
    // on to the stages.
    if (!cards.empty() && !co_await Send<CheatCharacterCardAPI>(
                              CheatCharacterCardInParam{.CharacterCardIds = cards, .CardGiveCount = 1}))
        co_return false;
    // The card's id doubles as the chapter id of its story. A failure here returns false, but
    // nothing takes back the cards given before.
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
    if (!co_await Send<CheatPuzzleStageUnlockAPI>(request))
        co_return false;
    listing.clear();
    Refresh();
    co_return true;
}

Task<> DebugCheatPuzzleClearStatusSceneView::WriteRecords(Wanted wanted, CheatPuzzleClearStatusInParam record)
{
    const Cards cards = MissingCards(false);
    // With no card missing and no stage locked, nothing is sent here and the records follow at
    // once. If unlocking fails, no record is written.
    if ((!cards.empty() || !LockedStages(wanted).empty()) && !co_await OpenStages(wanted, cards, false))
        co_return;
    record.PuzzleMapId = wanted.map;
    record.PuzzleType = wanted.type;
    for (const PuzzleStageNo stage : wanted.stages) {
        record.PuzzleStageNo = stage;
        // With stages 1, 2, 3 and a failure at 2, the record of 1 stays and 3 is not sent.
        if (!co_await Send<CheatPuzzleClearStatusAPI>(record))
            co_return;
    }
}

} // namespace k7n::DebugMode
