/*
 * A screen that plays a timed list of motions on one model together with a voice, with the
 * controls hidden meanwhile. The list is filled by hand from the chosen motion, face, blush and
 * eyes, or loaded from the master rows of a voice. The choices of type, target and number decide
 * the sheets, the cue and the motion table, so the same fields serve for loading and for playing.
 * A run is a coroutine tied to one cancellation source: a new run renews it, the stop button and
 * the Escape key cancel it, and the end of the run decides from its state whether the controls
 * come back.
 */
#include "client/frame/AssetNames.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"
#include "game/debug/KeptMusic.h"
#include "game/debug/PuppetScreen.h"
#include "schema/master/Cards.h"
#include "schema/master/Voices.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace k7n::DebugMode {

/// A model's motions in step with a voice: those that belong to the voice, or others. The same screen serves
/// for films of a model; its file says where the model begins.
class PuppetMotionVoiceCheckSceneView : public PuppetScreen, public engine::IUpdate
{
    COMPONENT(PuppetMotionVoiceCheckSceneView)

public:
    void Update() override;

protected:
    void Build() override;
    void OnDestroy() override
    {
        PuppetScreen::OnDestroy();
        // Counterpart of music.Keep in Build; without it the background music stopped there would
        // stay off after the screen is closed.
        music.BringBack();
    }
    void CharacterChanged() override
    {
        // The list was made for the former character, so a change empties it. LoadMotions
        // therefore changes the character before it adds rows.
        steps.clear();
        Refresh();
    }
    void Arrived() override;
    std::vector<engine::Vec2> Places() const override { return {startPlace}; }
    void MoveTo(engine::Vec2 place) override;
    std::string Status() override;

private:
    // The values are positions in the options of AddVoice. The types with motion tables have to
    // stay in front of Test, because the load button compares with `< Test`.
    enum VoiceType
    {
        Home,
        Puzzle,
        Costume,
        Test,
        Silent
    };
    void AddMotions();
    void AddVoice();
    void Place();
    void Add();
    void LoadMotions();
    /// The card whose voice it is; null for a character's own.
    const MstCharacterCard* VoicesCard() const;
    std::vector<std::string> VoiceSheets() const;
    std::string Cue() const;
    Task<> Play(CancellationToken token);
    void ShowControls(bool value);

    // Place and size before anyone edits them; they fill the X, Y and percent fields, which count
    // from then on.
    engine::Vec2 startPlace{460, 0};
    int startPercent = 100;
    std::vector<Ref<engine::Node>> controls; ///< Hidden while it plays.
    Ref<MainButton> stopButton;
    DebugChoice* motion = nullptr;
    DebugChoice* shy = nullptr;
    DebugChoice* eye = nullptr;
    const engine::InputField* seconds = nullptr;
    IncrementalInputField* x = nullptr;
    IncrementalInputField* y = nullptr;
    const IncrementalInputField* percent = nullptr;
    const DebugChoice* type = nullptr;
    const DebugChoice* homeType = nullptr;
    const IncrementalInputField* target = nullptr;
    const IncrementalInputField* number = nullptr;
    const DebugChoice* line = nullptr;
    // Add inserts by StartTime. Status lists the steps and Play hands them over in this order.
    std::vector<PuppetMotionData> steps;
    engine::CancellationSource playing;
    bool wasTyping = false; ///< The return key of the frame before only ended that.
    KeptMusic music;
};
REGISTER_COMPONENT(PuppetMotionVoiceCheckSceneView, PuppetScreen, startPlace, startPercent, controls,
                   stopButton)

void PuppetMotionVoiceCheckSceneView::Build()
{
    PuppetScreen::Build();
    // Keep has to come before the music is stopped, while there is still something to remember.
    music.Keep();
    audio->StopBGM(0);
    AddModel();
    AddMotions();
    AddVoice();
    AddTitle("配置");
    // A change in one field runs Place, which reads all three. All of them are assigned in Build,
    // and until a model is there Place does nothing.
    const auto addPlace = [this](const char* caption, int first) {
        auto& field = AddNumber(caption, first, 10);
        field.onValueChanged = Bind(this, &PuppetMotionVoiceCheckSceneView::Place);
        return &field;
    };
    x = addPlace("X", static_cast<int>(startPlace.x));
    y = addPlace("Y", static_cast<int>(startPlace.y));
    percent = addPlace("大きさ %", startPercent);
    // Cancels without renewing. Play relies on this difference to tell a stop from a newer run.
    stopButton->OnClick.Set(Bind(this, [this] { playing.Cancel(); }));
    stopButton->GetNode().SetActive(false);
}

void PuppetMotionVoiceCheckSceneView::AddMotions()
{
    // Whatever is chosen is seen at once.
    const auto addChoice = [this](const char* caption, std::vector<std::string> options, const char* first,
                                  auto play) {
        // The choice belongs to the screen and outlives this function, so the callback may hold a
        // reference to it; `play` is copied.
        DebugChoice& choice = AddChoice(caption, {});
        choice.SetOptions(std::move(options), first);
        choice.onValueChanged = Bind(this, [this, &choice, play] {
            // Before the model arrives a choice changes nothing in the picture, but Add can still
            // read it.
            if (!puppets.empty())
                play(*puppets.front(), choice.Text());
        });
        return &choice;
    };
    // The names are known only to the model itself, so the list stays empty until Arrived fills
    // it.
    motion = addChoice("モーション", {}, "", [](PuppetController& puppet, const std::string& name) {
        puppet.PlayAnimation(name, 0.75F);
    });
    shy = addChoice("照れ", PuppetController::GetTereList(), "tere_off",
                    [](PuppetController& puppet, const std::string& name) { puppet.PlayTere(name); });
    eye = addChoice("目線", PuppetController::GetEyeDirectionList(), "eye_off",
                    [](PuppetController& puppet, const std::string& name) { puppet.PlayEyeDirection(name); });
    seconds = &AddField("秒", "0");
    AddButton("リストに追加", [this] { Add(); });
    const auto* row = &AddNumber("行");
    AddButton("行を消す", [=, this] {
        // Rows count from 1, so 3 removes steps[2]. 0 or a number beyond the list removes nothing.
        if (row->Unsigned() >= 1 && row->Unsigned() <= steps.size())
            steps.erase(steps.begin() + row->Value() - 1);
        Refresh();
    });
}

void PuppetMotionVoiceCheckSceneView::AddVoice()
{
    AddTitle("ボイス");
    type = &AddChoice("種類", {"ホーム", "パズル", "コスチューム", "テスト", "なし"});
    homeType = &AddChoiceOf<HomeVoiceTypeCode>("HomeVoiceTypeCode");
    target = &AddNumber("CharacterId / CardId");
    number = &AddNumber("番号");
    line = &AddChoice("テストの台詞", TestVoices());
    // LoadMotions treats whatever is neither Home nor Puzzle as Costume, so it must not be offered
    // for Test and Silent.
    AddButton(
        "モーションを読み込む", [this] { LoadMotions(); }, [this] { return type->Value() < Test; });
    AddButton("再生", [this] { Play(playing.Renew()).Forget(); });
}

void PuppetMotionVoiceCheckSceneView::Arrived()
{
    motion->SetOptions(puppets.front()->GetMotionList(), "idle_basic");
    // A new model knows nothing of the fields, so the place and size they hold are applied to it.
    Place();
}

void PuppetMotionVoiceCheckSceneView::Place()
{
    if (puppets.empty())
        return;
    puppets.front()->Move({static_cast<float>(x->Value()), static_cast<float>(y->Value())}, 0);
    // The cast comes before the division: 75 gives 0.75, where whole numbers would give 0.
    puppets.front()->SetScale(static_cast<float>(percent->Value()) / 100, 0);
}

void PuppetMotionVoiceCheckSceneView::MoveTo(engine::Vec2 place)
{
    // The fields hold whole numbers. lround goes to the nearest one, with halves away from zero,
    // so -12.6 becomes -13 where a cast would give -12.
    x->SetValue(static_cast<int>(std::lround(place.x)));
    y->SetValue(static_cast<int>(std::lround(place.y)));
}

/// The keyboard leaves no finger in the picture.
void PuppetMotionVoiceCheckSceneView::Update()
{
    const engine::Input& input = engine::Input::Get();
    // Escape goes first when both keys are pressed. Return needs a list that is not empty, while
    // the play button also plays a voice without motions.
    if (input.IsKeyPressedNow("Escape"))
        playing.Cancel();
    else if (input.IsKeyPressedNow("Return") && !wasTyping && !steps.empty())
        Play(playing.Renew()).Forget();
    // Stored last, so the test above still sees the state of the frame before.
    wasTyping = input.TextTarget() != nullptr;
}

void PuppetMotionVoiceCheckSceneView::Add()
{
    char* end = nullptr;
    const std::string text = seconds->Text();
    PuppetMotionData step;
    // strtod leaves `end` at the first character it did not read, so "1.5s" is refused. Empty text
    // would pass as 0 and is tested by itself. The range is written as a negation because "nan"
    // fails every comparison and is refused that way too.
    step.StartTime = std::strtod(text.c_str(), &end);
    if (text.empty() || *end || !(step.StartTime >= 0 && step.StartTime < 1000))
        return Say("秒数ではありません");
    step.Body = motion->Text();
    step.Face = expression->Text();
    step.Shy = shy->Text();
    step.Eye = eye->Text();
    // The step goes behind those with the same time: a new 1 in 0, 1, 1, 2 lands before the 2. The
    // search needs a list that is already sorted by StartTime.
    steps.insert(std::ranges::upper_bound(steps, step.StartTime, {}, &PuppetMotionData::StartTime), step);
    Say("追加しました");
}

const MstCharacterCard* PuppetMotionVoiceCheckSceneView::VoicesCard() const
{
    // Also null when the card id is unknown; VoiceSheets then takes the target for a character.
    return type->Value() == Home && Chosen<HomeVoiceTypeCode>(*homeType) == HomeVoiceTypeCode::Card
               ? table->MstCharacterCardTable->TryFindByCharacterCardId(target->As<CharacterCardId>())
               : nullptr;
}

void PuppetMotionVoiceCheckSceneView::LoadMotions()
{
    const auto id = target->As<CharacterId>();
    const MstCharacterCard* card = VoicesCard();
    // The target is a card's id for card voices, so the model's character comes from the card. The
    // list is cleared afterwards in any case, as the character may be the same as before.
    SetCharacter(card ? card->CharacterId : id);
    steps.clear();
    // Generic because the three tables have different row types, and PuppetMotionData can be made
    // from each.
    const auto add = [this](const auto& rows) {
        for (const auto& row : rows)
            steps.emplace_back(row);
    };
    if (type->Value() == Home)
        add(table->MstHomeMotionTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceNo(
            Chosen<HomeVoiceTypeCode>(*homeType), target->As<HomeVoiceTargetId>(),
            number->As<HomeVoiceNo>()));
    else if (type->Value() == Puzzle)
        add(table->MstCharacterPuzzleMotionTable->FindByCharacterIdAndPuzzleVoiceNo(
            id, number->As<PuzzleVoiceNo>()));
    else
        add(table->MstCharacterCostumeMotionTable->FindByCharacterIdAndCostumeVoiceNo(
            id, number->As<CostumeVoiceNo>()));
    Say(steps.empty() ? type->Text() + "モーションが見つかりません" : "読み込みました");
}

std::vector<std::string> PuppetMotionVoiceCheckSceneView::VoiceSheets() const
{
    if (type->Value() == Silent)
        return {};
    if (type->Value() == Test)
        return {TestSheet};
    // A card's voice lies in the card's own sheet. Otherwise it may be in one of several sheets of
    // the character, hence a list.
    if (const MstCharacterCard* card = VoicesCard())
        return {Util::GetCardVoiceCueSheetName(static_cast<std::uint32_t>(card->CharacterCardId))};
    return VoiceSheetsOf(target->As<CharacterId>());
}

std::string PuppetMotionVoiceCheckSceneView::Cue() const
{
    if (type->Value() == Puzzle)
        return Util::GetCharacterPuzzleVoiceFileName(number->Value());
    if (type->Value() == Costume)
        return Util::GetCharacterCostumeChangeVoiceFileName(number->Value());
    if (type->Value() == Test)
        return line->Text();
    // Reached for Home, and for Silent as well, where VoiceSheets gives no sheet to look in. An
    // unknown voice gives an empty cue.
    const MstHomeVoice* row =
        table->MstHomeVoiceTable->TryFindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceNo(
            Chosen<HomeVoiceTypeCode>(*homeType), target->As<HomeVoiceTargetId>(), number->As<HomeVoiceNo>());
    return row ? std::string(row->VoiceCueName) : std::string();
}

std::string PuppetMotionVoiceCheckSceneView::Status()
{
    std::string text;
    // One line for each step in list order, so the first line is row 1 for the delete button.
    for (const PuppetMotionData& step : steps)
        text += Decimal(step.StartTime) + "秒 " + step.Body + " " + step.Face + " " + step.Shy + " " +
                step.Eye + "\n";
    return text.empty() ? "モーションのリストは空です" : text;
}

void PuppetMotionVoiceCheckSceneView::ShowControls(bool value)
{
    for (const auto& control : controls)
        control->SetActive(value);
    // The opposite of the controls, so a run can be stopped while they are hidden.
    stopButton->GetNode().SetActive(!value);
}

/// Nothing but the model is seen, for films of it.
Task<> PuppetMotionVoiceCheckSceneView::Play(CancellationToken token)
{
    // Screen and model can both vanish during the waits below. These references turn null then,
    // unlike `this`.
    const Ref<PuppetMotionVoiceCheckSceneView> self = this;
    const Ref<PuppetController> puppet = puppets.empty() ? nullptr : puppets.front();
    ShowControls(false);
    // Runs on every way out, including the early returns, so hidden controls cannot be left behind
    // by one of them.
    const engine::Finally end([this, self, token] {
        audio->StopAllVoices();
        if (!self)
            return;
        // A newer run cancels this token but leaves `playing` with a fresh one, and it has already
        // hidden the controls; showing them would put them into its picture. After a stop both are
        // cancelled, and after a normal end neither is, so the controls return.
        const bool isReplaced = token.IsCancellationRequested() && !self->playing.IsCancellationRequested();
        if (!isReplaced)
            self->ShowControls(true);
    });
    if (!puppet)
        co_return;
    // Handed to each wait of the run, so that a stop, a newer run or the closing of the screen
    // reaches whichever is current.
    const auto both = engine::CancellationSource::Linked({token, DestroyToken()});
    const CancellationToken all = both.Token();
    co_await engine::Delay(1000, all);
    engine::AudioPlayer* player = co_await Speak(VoiceSheets(), Cue(), all);
    // The model may have been replaced or destroyed while the voice was loading.
    if (!puppet)
        co_return;
    if (player)
        puppet->SetLipsSoundPlayer(player, LipSyncMode::RealTimeVowels);
    // The list is not moved away, so it can be played again. The task is kept and awaited after
    // the voice: both have to be over before the closing pause, so neither longer motions nor a
    // longer voice are cut off.
    Task<> motions = puppet->SetPuppetMotions(steps, nullptr, all);
    co_await AudioManager::WaitUntilEnd(player, all);
    co_await std::move(motions);
    co_await engine::Delay(2000, all);
}

} // namespace k7n::DebugMode
