/*
 * Screens for trying out voices, models and clothes by typing or stepping numbers that are looked
 * up in the master tables. A shared base owns the id and number fields and plays one cue at a
 * time; its two heirs decide which table row, sheet and cue belong to the numbers, and one of them
 * also loads a model and runs its motions with the voice. The costume screen stands apart and
 * shows a model and a small character from two independent numbers, or from one card. Loading is
 * asynchronous, so each new request renews a cancellation source, and results that come back late
 * are dropped or destroyed. The fields are made in Build and have to exist before anything is
 * played or shown.
 */
#include "client/frame/AssetNames.h"
#include "client/media/AudioManager.h"
#include "client/models/PuppetController.h"
#include "client/models/PuppetManager.h"
#include "client/models/SkeletalController.h"
#include "client/models/SkeletalManager.h"
#include "game/debug/PuppetScreen.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Voices.h"

#include <algorithm>

namespace k7n::DebugMode {

/// The largest `member` of those rows that `isWanted`.
template <class TRows, class TMember, class TFilter>
static int Last(const TRows& rows, TMember member, TFilter isWanted)
{
    // The search starts at 1, so an empty table, or a filter that no row passes, gives 1 and the
    // fields still have a valid end to come round to. Ids 3, 7 and 5 give 7, whatever their order.
    int last = 1;
    for (const auto& row : rows) {
        if (isWanted(row))
            last = std::max(last, static_cast<int>(row.*member));
    }
    return last;
}

/// From before the first one to the last.
static void ComeRound(IncrementalInputField& field, int last)
{
    // Only the lower end is handled: with a last of 12, stepping back from 1 gives 0 and then 12.
    // A value above the last stays as it is, and the lookup then reports that it has no data.
    if (field.Value() < 1)
        field.SetValue(last);
}

/// Plays voices, and shows what their cues say.
class VoiceScreen : public DebugScreen
{
    COMPONENT_BASE(VoiceScreen)

protected:
    void OnDestroy() override
    {
        // The voice is played by the audio manager and not by the screen, so it has to be stopped
        // here or it could go on after the screen is closed.
        audio->StopAllVoices();
        DebugScreen::OnDestroy();
    }
    std::string Status() override { return voiceText; }

    /// An id and a number: their buttons play at once, and lead from the first to the last one.
    void AddVoice(const std::string& idCaption)
    {
        // Both pointers are set before the callbacks, because LastId, LastNo and Play of the heirs
        // read them.
        id = &AddNumber(idCaption);
        no = &AddNumber("番号");
        id->onStepped = Bind(this, [this] {
            ComeRound(*id, LastId());
            // Another id may have fewer voices. With number 9 and a new id whose last is 4, voice
            // 4 is played; a number that still fits is kept, so the same line can be compared
            // between characters.
            if (no->Value() > LastNo())
                no->SetValue(LastNo());
            Play();
        });
        no->onStepped = Bind(this, [this] {
            ComeRound(*no, LastNo());
            Play();
        });
        AddButton("再生", [this] { Play(); });
    }
    // Runs on each step and on each press of the button, also while an earlier cue is still
    // loading. Implementations read the fields at that moment and leave the cancelling of the
    // earlier cue to PlayCue.
    virtual void Play() = 0;
    virtual int LastId() const = 0;
    virtual int LastNo() const = 0;
    /// Null when there is no such cue.
    Task<engine::AudioPlayer*> PlayCue(std::string sheet, std::string cue, std::string alert)
    {
        // The token ends with the next PlayCue or with the screen, whichever is first. The linked
        // source is a local of the coroutine, so it lives as long as the token is in use; the
        // strings are taken by value for the same reason, as the caller's own are gone after the
        // first wait.
        const auto both = engine::CancellationSource::Linked({playing.Renew(), DestroyToken()});
        const CancellationToken token = both.Token();
        audio->StopAllVoices();
        // The text is shown before anything is loaded, so sheet, cue and alert can be read even
        // when the cue turns out to be missing.
        voiceText = sheet + "\n" + cue + "\n" + alert;
        Refresh();
        // An empty cue is how callers say that they found no row. The voice before it has already
        // been stopped, and the alert is on the screen.
        if (cue.empty())
            co_return nullptr;
        co_await audio->AddCueSheet({sheet, sheet + ".acb", ""}, true, true, token);
        // Has to come before any member is touched: the screen may have been closed during the
        // load, or a newer cue may have taken over voiceText.
        if (token.IsCancellationRequested())
            co_return nullptr;
        const auto player = audio->PlayVoiceWithInfo(sheet, cue, {}, true, token);
        if (!player) {
            voiceText += "CueFile:" + cue + " が存在しません";
        } else {
            const VoiceUserData data = AudioManager::GetVoiceUserData(*player);
            // Title and text are replaced separately, so a cue that has only one of them still
            // shows it.
            voiceText += "\n" + data.Title.value_or("UserDataのTitleがありません") + "\n" +
                         data.Text.value_or("UserDataのTextがありません");
        }
        Refresh();
        co_return player ? player->Player.Get() : nullptr;
    }
    // Null until Build has called AddVoice. The fields belong to the screen that made them and are
    // not deleted here.
    IncrementalInputField* id = nullptr;
    IncrementalInputField* no = nullptr;
    std::string voiceText;

private:
    Inject<AudioManager> audio;
    // Renewed by PlayCue alone, so at most one cue is current.
    engine::CancellationSource playing;
};
COMPONENT_FIELDS(VoiceScreen, DebugScreen)

/// Every line that a character can say outside of stories.
class DebugVoicePopupSceneView : public VoiceScreen
{
    COMPONENT(DebugVoicePopupSceneView)

protected:
    void Build() override
    {
        mode = &AddChoice("種類", {"HomeCharacterVoice", "HomeCardVoice", "PuzzleVoice", "CostumeVoice"});
        AddVoice("CharacterId / CardId");
    }
    void Play() override;
    int LastId() const override;
    int LastNo() const override;

private:
    // The values are positions in the list of options given in Build, since mode->Value() is
    // compared with them. A new entry needs the same place in both.
    enum Mode
    {
        HomeCharacterVoice,
        HomeCardVoice,
        PuzzleVoice,
        CostumeVoice
    };
    bool IsOfMode(const MstHomeVoice& row) const
    {
        // True when both sides agree: a card row in card mode, or a row of another category in a
        // mode other than card. A birthday row gives false == false in HomeCharacterVoice and is
        // accepted.
        return (row.HomeVoiceCategory == HomeVoiceCategory::Card) == (mode->Value() == HomeCardVoice);
    }
    static std::string SheetOf(const MstHomeVoice& row);

    const DebugChoice* mode = nullptr;
};
REGISTER_COMPONENT(DebugVoicePopupSceneView, VoiceScreen)

std::string DebugVoicePopupSceneView::SheetOf(const MstHomeVoice& row)
{
    // For a card row the target id is a card's number, so this value is meaningful only in the
    // other cases. The category picks the sheet: the card's own, the one for birthdays and limited
    // lines, or the general one.
    const auto character = static_cast<CharacterId>(row.HomeVoiceTargetId);
    switch (row.HomeVoiceCategory) {
    case HomeVoiceCategory::Card:
        return Util::GetCardVoiceCueSheetName(static_cast<std::uint32_t>(row.HomeVoiceTargetId));
    case HomeVoiceCategory::UserBirthDay:
    case HomeVoiceCategory::CharacterBirthDayOfMine:
    case HomeVoiceCategory::CharacterBirthDayOfOthers:
    case HomeVoiceCategory::LimitedGreeting:
    case HomeVoiceCategory::LimitedOther:
        return Util::GetAnniversaryCharacterCueSheetName(character);
    default:
        return Util::GetGeneralCharacterCueSheetName(character);
    }
}

// Looks up the row for the chosen mode, id and number, and hands sheet, cue and complaint to
// PlayCue. When no row is found the cue stays empty, so nothing is played and the complaint is
// shown.
void DebugVoicePopupSceneView::Play()
{
    // The field is read as a character here, but in card mode it holds a card's id; the default
    // case therefore replaces the sheet that is derived from it.
    const auto character = id->As<CharacterId>();
    std::string sheet = Util::GetGeneralCharacterCueSheetName(character);
    std::string cue;
    std::string missing;
    switch (mode->Value()) {
    case PuzzleVoice:
        // The row only proves that the voice exists. The cue name is made from the number and not
        // read from the table; costume voices work alike.
        if (table->MstCharacterPuzzleVoiceTable->TryFindByCharacterIdAndPuzzleVoiceNo(
                character, no->As<PuzzleVoiceNo>()))
            cue = Util::GetCharacterPuzzleVoiceFileName(no->Value());
        else
            missing = "mst_character_puzzle_voiceにデータがありません";
        break;
    case CostumeVoice:
        if (table->MstCharacterCostumeVoiceTable->TryFindByCharacterIdAndCostumeVoiceNo(
                character, no->As<CostumeVoiceNo>()))
            cue = Util::GetCharacterCostumeChangeVoiceFileName(no->Value());
        else
            missing = "mst_character_costume_voiceにデータがありません";
        break;
    default: {
        // Serves both home modes. The type code is part of the key, so character 5 and card 5 are
        // different voices.
        const auto type =
            mode->Value() == HomeCardVoice ? HomeVoiceTypeCode::Card : HomeVoiceTypeCode::Character;
        const MstHomeVoice* row =
            table->MstHomeVoiceTable->TryFindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceNo(
                type, id->As<HomeVoiceTargetId>(), no->As<HomeVoiceNo>());
        sheet = row ? SheetOf(*row) : "";
        if (row)
            cue = row->VoiceCueName;
        else
            missing = "mst_home_voiceにデータがありません";
    }
    }
    // The player is of use only for moving a mouth, and there is no model here, so the result is
    // dropped.
    engine::WithoutResult(PlayCue(sheet, cue, missing)).Forget();
}

int DebugVoicePopupSceneView::LastId() const
{
    const auto all = [](const auto&) { return true; };
    if (mode->Value() == PuzzleVoice)
        return Last(table->MstCharacterPuzzleVoiceTable->All(), &MstCharacterPuzzleVoice::CharacterId, all);
    if (mode->Value() == CostumeVoice)
        return Last(table->MstCharacterCostumeVoiceTable->All(), &MstCharacterCostumeVoice::CharacterId, all);
    // Cards and characters share the target id column. Without the filter, the highest card id
    // would become the last character, or the other way round.
    return Last(table->MstHomeVoiceTable->All(), &MstHomeVoice::HomeVoiceTargetId,
                [this](const MstHomeVoice& row) { return IsOfMode(row); });
}

int DebugVoicePopupSceneView::LastNo() const
{
    // Generic because the puzzle and costume rows are different types that both have a
    // CharacterId.
    const auto isOfCharacter = [this](const auto& row) { return row.CharacterId == id->As<CharacterId>(); };
    if (mode->Value() == PuzzleVoice)
        return Last(table->MstCharacterPuzzleVoiceTable->All(), &MstCharacterPuzzleVoice::PuzzleVoiceNo,
                    isOfCharacter);
    if (mode->Value() == CostumeVoice)
        return Last(table->MstCharacterCostumeVoiceTable->All(), &MstCharacterCostumeVoice::CostumeVoiceNo,
                    isOfCharacter);
    // The id alone is not enough, since a card and a character may have the same one. An id
    // without voices gives 1.
    return Last(table->MstHomeVoiceTable->All(), &MstHomeVoice::HomeVoiceNo, [this](const MstHomeVoice& row) {
        return IsOfMode(row) && row.HomeVoiceTargetId == id->As<HomeVoiceTargetId>();
    });
}

/// A puzzle's lines with the motions that belong to them.
class DebugPuzzleVoiceSceneView : public VoiceScreen
{
    COMPONENT(DebugPuzzleVoiceSceneView)

protected:
    void Build() override { AddVoice("CharacterId"); }
    void AfterBind() override
    {
        VoiceScreen::AfterBind();
        // Play reads the id and number fields, so it waits until the base has finished binding.
        Play();
    }
    // Renewing makes an earlier run stop at its next check, including one that is still waiting
    // for its model.
    void Play() override { PlayWithModel(modelSource.Renew()).Forget(); }
    int LastId() const override
    {
        return Last(table->MstCharacterPuzzleVoiceTable->All(), &MstCharacterPuzzleVoice::CharacterId,
                    [](const auto&) { return true; });
    }
    int LastNo() const override
    {
        return Last(table->MstCharacterPuzzleVoiceTable->All(), &MstCharacterPuzzleVoice::PuzzleVoiceNo,
                    [this](const auto& row) { return row.CharacterId == id->As<CharacterId>(); });
    }

private:
    Task<> PlayWithModel(CancellationToken token);
    Task<> ShowModel(CharacterId character, CancellationToken token);

    Ref<engine::Node> stage;
    Ref<PuppetController> puppet;
    // Tells whose model is on the stage; it means something only while puppet is set.
    CharacterId shown{};
    engine::CancellationSource modelSource;
};
REGISTER_COMPONENT(DebugPuzzleVoiceSceneView, VoiceScreen, stage)

Task<> DebugPuzzleVoiceSceneView::ShowModel(CharacterId character, CancellationToken token)
{
    // Stepping through the numbers of one character keeps the model and loads nothing. The test of
    // puppet is needed because shown has a value before the first model has arrived.
    if (puppet && shown == character)
        co_return;
    const auto costumes = table->MstCostumeModelTable->FindByCharacterId(character);
    // First may only be called when there is a row, and the first costume is the one shown.
    if (!costumes.Any())
        co_return;
    // Loads with the screen's token and not the run's, so a run that has been replaced can still
    // receive its model here and must get rid of it itself.
    PuppetController* next = co_await PuppetManager::Instance()->GeneratePuppetAsync(
        costumes.First().CostumeModelFileName, stage, {520, 30}, PuppetScene::Puzzle, false, true,
        DestroyToken());
    if (!next)
        co_return;
    // Nothing refers to this late model yet; without the Destroy it would stay on the stage beside
    // the newer one.
    if (token.IsCancellationRequested())
        co_return next->GetNode().Destroy();
    // The old model goes only when the new one is ready, so the stage is not empty while loading.
    if (puppet)
        puppet->GetNode().Destroy();
    puppet = next;
    shown = character;
    puppet->Fade(1, 0.3F);
}

/// Motions and mouth begin with the model that is seen.
Task<> DebugPuzzleVoiceSceneView::PlayWithModel(CancellationToken token)
{
    const auto character = id->As<CharacterId>();
    const auto number = no->As<PuzzleVoiceNo>();
    const bool isKnown = table->MstCharacterPuzzleVoiceTable->TryFindByCharacterIdAndPuzzleVoiceNo(
                             character, number) != nullptr;
    // Collects the complaints as well as the list of motions; PlayCue shows the whole text below
    // the sheet and cue.
    std::string rows = isKnown ? "" : "mst_character_puzzle_voiceにデータがありません\n";
    std::vector<PuppetMotionData> motions;
    for (const MstCharacterPuzzleMotion& row :
         table->MstCharacterPuzzleMotionTable->FindByCharacterIdAndPuzzleVoiceNo(character, number)) {
        motions.emplace_back(row);
        rows += "  StartTime : " + Decimal(row.StartTime) +
                "　　　 motion_no : " + std::to_string(static_cast<std::uint32_t>(row.MotionNo)) +
                "\n【Body】" + row.Body + "\n【Face】" + row.Face + "\n【Shy】" + row.Shy + "\n【Eye】" +
                row.Eye + "\n──────────────────────────\n";
    }
    if (!table->MstCostumeModelTable->FindByCharacterId(character).Any())
        rows += "mst_costume_modelにデータがありません\n";
    if (motions.empty())
        rows += "mst_character_puzzle_motionにデータがありません\n";
    // The screen may be destroyed during a wait, and `this` would then dangle. The reference turns
    // null in that case, which is why it is tested before any member.
    const Ref<DebugPuzzleVoiceSceneView> self = this;
    co_await ShowModel(character, token);
    if (!self || token.IsCancellationRequested())
        co_return;
    // An unknown voice gets an empty cue: PlayCue still shows the text and returns null, and the
    // motions below run without a sound.
    engine::AudioPlayer* player =
        co_await PlayCue(Util::GetGeneralCharacterCueSheetName(character),
                         isKnown ? Util::GetCharacterPuzzleVoiceFileName(no->Value()) : std::string(), rows);
    // The puppet is missing if the character has no costume row or its model could not be made, so
    // it is tested even when the run is still current.
    if (!self || !puppet || token.IsCancellationRequested())
        co_return;
    if (player)
        puppet->SetLipsSoundPlayer(player, LipSyncMode::RealTimeVowels);
    puppet->SetPuppetMotions(std::move(motions), nullptr, token).Forget();
}

/// A model's and a small character's clothes side by side.
class DebugCostumeSceneView : public DebugScreen
{
    COMPONENT(DebugCostumeSceneView)

protected:
    void Build() override;
    void AfterBind() override
    {
        DebugScreen::AfterBind();
        // Model and mini have separate sources, so that stepping one does not cancel the loading
        // of the other.
        ShowModel(modelSource.Renew()).Forget();
        ShowMini(miniSource.Renew()).Forget();
    }
    std::string Status() override;

private:
    const MstCostumeModel* Model() const
    {
        // Null when no row has the number, such as the 0 that ShowCard sets for a card without a
        // model.
        return table->MstCostumeModelTable->TryFindByCostumeModelId(model->As<CostumeModelId>());
    }
    const MstCostumeMini* Mini() const
    {
        return table->MstCostumeMiniTable->TryFindByCostumeMiniId(mini->As<CostumeMiniId>());
    }
    void ShowCard();
    Task<> ShowModel(CancellationToken token);
    Task<> ShowMini(CancellationToken token);

    Ref<engine::Node> stage;
    Ref<PuppetController> puppet;
    Ref<SkeletalController> skeletal;
    IncrementalInputField* model = nullptr;
    IncrementalInputField* mini = nullptr;
    IncrementalInputField* card = nullptr;
    engine::CancellationSource modelSource;
    engine::CancellationSource miniSource;
};
REGISTER_COMPONENT(DebugCostumeSceneView, DebugScreen, stage)

void DebugCostumeSceneView::Build()
{
    const auto all = [](const auto&) { return true; };
    // Makes a number field that shows its result at each step. The callback outlives Build, so it
    // copies the pointer, the last id and the action; the value is brought into range before the
    // action reads it.
    const auto add = [this](const char* caption, int last, auto show) {
        auto* field = &AddNumber(caption);
        field->onStepped = Bind(this, [=] {
            ComeRound(*field, last);
            show();
        });
        return field;
    };
    const auto showModel = [this] { ShowModel(modelSource.Renew()).Forget(); };
    const auto showMini = [this] { ShowMini(miniSource.Renew()).Forget(); };
    const auto models = table->MstCostumeModelTable->All();
    const auto minis = table->MstCostumeMiniTable->All();
    AddTitle("番号で");
    const int lastModel = Last(models, &MstCostumeModel::CostumeModelId, all);
    const int lastMini = Last(minis, &MstCostumeMini::CostumeMiniId, all);
    model = add("CostumeModelId", lastModel, showModel);
    mini = add("CostumeMiniId", lastMini, showMini);
    AddButton("表示", [=] {
        showModel();
        showMini();
    });
    const auto addWay = [=, this](const char* caption, int way) {
        AddButton(caption, [=, this] {
            // Each number moves from where it stands and comes round by itself. With last ids 40
            // and 25, going back from 1 and 1 leads to 40 and 25.
            model->SetValue(model->Value() + way);
            mini->SetValue(mini->Value() + way);
            ComeRound(*model, lastModel);
            ComeRound(*mini, lastMini);
            showModel();
            showMini();
        });
    };
    addWay("両方とも前へ", -1);
    addWay("両方とも次へ", 1);
    AddTitle("カードで");
    // The larger last id of the two tables counts, so a card with clothes in only one of them can
    // still be reached: 310 and 325 give 325.
    card = add("CharacterCardId",
               std::max(Last(models, &MstCostumeModel::CharacterCardId, all),
                        Last(minis, &MstCostumeMini::CharacterCardId, all)),
               [this] { ShowCard(); });
    AddButton("カードの衣装を表示", [this] { ShowCard(); });
}

void DebugCostumeSceneView::ShowCard()
{
    const auto id = card->As<CharacterCardId>();
    const auto models = table->MstCostumeModelTable->All();
    const auto minis = table->MstCostumeMiniTable->All();
    // The first row wins when a card has several. Either search may fail alone; its number becomes
    // 0, that side of the stage is emptied, and Status names the card instead.
    const auto modelOfCard = std::ranges::find(models, id, &MstCostumeModel::CharacterCardId);
    const auto miniOfCard = std::ranges::find(minis, id, &MstCostumeMini::CharacterCardId);
    model->SetValue(modelOfCard == models.end() ? 0 : static_cast<int>((*modelOfCard).CostumeModelId));
    mini->SetValue(miniOfCard == minis.end() ? 0 : static_cast<int>((*miniOfCard).CostumeMiniId));
    ShowModel(modelSource.Renew()).Forget();
    ShowMini(miniSource.Renew()).Forget();
}

std::string DebugCostumeSceneView::Status()
{
    // The two row types share no base, so the columns for name and file come in as member
    // pointers. The kind forms the table's name and the label: "model" with 12 gives
    // mst_costume_model and model_id:12.
    const auto describe = [this](const auto* row, const std::string& kind, int id, auto name, auto file) {
        if (row)
            return "【" + std::string(row->*name) + "】 " + std::string(row->*file) + "\n" + kind +
                   "_id:" + std::to_string(id) +
                   "  card_id:" + std::to_string(static_cast<std::uint32_t>(row->CharacterCardId)) + "\n\n";
        // A card without such clothes leaves no number.
        const std::string wanted =
            id == 0 ? "card_id:" + std::to_string(card->Value()) : kind + "_id:" + std::to_string(id);
        return "mst_costume_" + kind + "に\n" + wanted + "のデータがありません\n\n";
    };
    return describe(Model(), "model", model->Value(), &MstCostumeModel::CostumeModelName,
                    &MstCostumeModel::CostumeModelFileName) +
           describe(Mini(), "mini", mini->Value(), &MstCostumeMini::CostumeMiniName,
                    &MstCostumeMini::CostumeMiniFileName);
}

Task<> DebugCostumeSceneView::ShowModel(CancellationToken token)
{
    // The old model goes before the lookup, so a number without a row leaves an empty place and
    // not the clothes of the number before.
    if (puppet)
        puppet->GetNode().Destroy();
    if (const MstCostumeModel* row = Model()) {
        // The linked source is a temporary, but it lives until the whole co_await expression is
        // done, so its token stays valid during the load.
        puppet = co_await PuppetManager::Instance()->GeneratePuppetAsync(
            row->CostumeModelFileName, stage, {560, 0}, PuppetScene::Home, false, true,
            engine::CancellationSource::Linked({token, DestroyToken()}).Token());
        // The load may give no puppet, so it is tested before the fade.
        if (puppet)
            puppet->Fade(1, 0.3F);
    }
}

Task<> DebugCostumeSceneView::ShowMini(CancellationToken token)
{
    // Same order as for the model: the old one goes first, and a missing row leaves the place
    // empty. There is no fade afterwards, so the result needs no test.
    if (skeletal)
        skeletal->GetNode().Destroy();
    if (const MstCostumeMini* row = Mini())
        skeletal = co_await SkeletalManager::GenerateSkeletal(
            row->CostumeMiniFileName, stage, {230, -400}, 0.075F, "Default", 1, "Idle_Loop", true,
            engine::CancellationSource::Linked({token, DestroyToken()}).Token());
}

} // namespace k7n::DebugMode
