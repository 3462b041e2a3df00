/*
 * Lets a tester make puppets speak and tune how their mouths follow. Build creates the fields and
 * then registers the screen as LipSyncManager::CheckScene, through which the smoothing and the
 * multiply references are read and the vowel amounts handed back. Update copies the other fields
 * into the static settings of LipSyncAnalyzerManager on every call. Those settings outlive the
 * screen, so OnDestroy has to put them back. Talk waits for a voice and then gives its player to
 * the puppet whose turn it is.
 */
#include "client/frame/AssetNames.h"
#include "client/media/AudioManager.h"
#include "client/ui/SimpleToggle.h"
#include "engine/ui/InputField.h"
#include "game/debug/PuppetScreen.h"

#include <array>

namespace k7n::DebugMode {

/// Mouths that follow a voice or a text, with all that shapes them at hand. While it is open, its values hold
/// for every model.
class PuppetLipSyncSceneView : public PuppetScreen, public LipSyncCheck, public engine::IUpdate
{
    COMPONENT(PuppetLipSyncSceneView)

public:
    // The field counts in tenths: its first value 3 means 0.3.
    float SmoothMouthOpeningIntensity() const override { return static_cast<float>(opening->Value()) / 10; }
    MultiplyReference GetMultiplyReference(LipSyncVowel vowel) const override
    {
        return static_cast<MultiplyReference>(At(vowel).reference->Value());
    }
    void SetBlendAmount(LipSyncVowel vowel, float amount) override
    {
        vowels.at(static_cast<std::size_t>(vowel)).amount = amount;
    }
    void Update() override;

protected:
    void Build() override;
    void OnDestroy() override;
    std::vector<engine::Vec2> Places() const override;
    void CharacterChanged() override;
    void Arrived() override;
    std::string Status() override;

private:
    // Position of the fourth option of count, not a number of models: it stands for one model,
    // shown large.
    static constexpr int Large = 3;
    // Parallel to vowels. Both are indexed by the value of LipSyncVowel, so the order here must be
    // that of the enum.
    static constexpr const char* Names[] = {"A", "I", "U", "E", "O"};
    struct Vowel
    {
        DebugChoice* reference = nullptr;
        IncrementalInputField* strength = nullptr;
        float amount = 0; ///< Of what is said now.
    };

    const Vowel& At(LipSyncVowel vowel) const { return vowels.at(static_cast<std::size_t>(vowel)); }
    void AddVowels();
    /// Voices go round the models.
    PuppetController* Next();
    void AddVoices();
    /// It replaces the voice whose analyser it will get. Others go on.
    void Talk(std::vector<std::string> sheets, std::string cue)
    {
        Talk(std::move(sheets), std::move(cue),
             audio->GetLipSyncAnalyzerManager().DryGetNextAnalyzerCancellationToken())
            .Forget();
    }
    Task<> Talk(std::vector<std::string> sheets, std::string cue, CancellationToken token);

    std::array<Vowel, 5> vowels;
    DebugChoice* count = nullptr;
    DebugChoice* mode = nullptr;
    IncrementalInputField* volume = nullptr;
    IncrementalInputField* window = nullptr;
    IncrementalInputField* opening = nullptr;
    // Only ever counts up between two arrivals of models. Next reduces it to a valid index.
    std::size_t speaker = 0;
};
REGISTER_COMPONENT(PuppetLipSyncSceneView, PuppetScreen)

void PuppetLipSyncSceneView::Build()
{
    PuppetScreen::Build();
    AddModel();
    count = &AddChoice("モデル数", {"1", "2", "3", "1（大きく）"});
    // Set before the handler is attached, so this first choice can't call ShowModels.
    count->SetValue(Large);
    count->onValueChanged = Bind(this, [this] { ShowModels(); });
    AddVoices();
    AddTitle("動き");
    volume = &AddNumber("音量 %", 100, 10);
    window = &AddNumber("分析の平滑化（ミリ秒）", 100, 10);
    opening = &AddNumber("口の開きの平滑化（1/10）", 3);
    AddVowels();
    // Writes into the fields that AddVowels has just made. Before that their pointers are null.
    CharacterChanged();
    // Comes last, because from here on the getters above may be called, and they read fields made
    // in this method.
    LipSyncManager::CheckScene = this;
}

void PuppetLipSyncSceneView::AddVoices()
{
    AddTitle("ボイス");
    mode = &AddChoice("口パク", {"音声の母音", "音声の唇", "テキスト"});
    AddSwitch("最後の1秒だけ", false, [](bool value) { LipSyncAnalyzerManager::IsVoiceEndOption = value; });
    const auto* vowel = &AddChoice("母音", {"a", "i", "u", "e", "o"});
    AddButton("母音を話す", [=, this] { Talk({"lipSyncTest_vowels2"}, vowel->Text()); });
    const auto* line = &AddChoice("台詞", TestVoices());
    AddButton("台詞を話す", [=, this] { Talk({TestSheet}, line->Text()); });
    const auto* voice = &AddNumber("PuzzleVoiceNo");
    AddButton("パズルのボイスを話す", [=, this] {
        Talk(VoiceSheetsOf(Character()), Util::GetCharacterPuzzleVoiceFileName(voice->Value()));
    });
    constexpr const char* Greeting =
        "──これより、無音口パクを再生します。好きなテキストを入力していただけますと、どんなテキストでも！"
        "確認することができます…！";
    auto* text = &AddField("テキスト", Greeting);
    AddButton("無音で話す", [=, this] {
        // The choice is cast to LipSyncMode when a voice is spoken, so its options have to keep
        // the order of that enum.
        mode->SetValue(static_cast<int>(LipSyncMode::Text));
        if (text->Text().empty())
            text->SetText(Greeting);
        if (PuppetController* puppet = Next())
            puppet->ReadText(text->Text());
    });
}

void PuppetLipSyncSceneView::AddVowels()
{
    AddTitle("母音");
    for (std::size_t i = 0; i < vowels.size(); ++i) {
        const std::string name = Names[i];
        vowels[i].reference = &AddChoice(name, {"乗算無", "最大値", "最小値"});
        vowels[i].strength = &AddNumber(name + "の強さ %", 0, 10);
    }
}

/// All is as before for the rest of the game.
void PuppetLipSyncSceneView::OnDestroy()
{
    // Another screen may have registered itself in the meantime, and its entry must stay.
    if (LipSyncManager::CheckScene == this)
        LipSyncManager::CheckScene = nullptr;
    LipSyncAnalyzerManager::ParamMouthFormStrength = {};
    LipSyncAnalyzerManager::IsVoiceEndOption = false;
    LipSyncAnalyzerManager::Volume = 1;
    LipSyncAnalyzerManager::SmoothingWindowLengthSec = 0.1F;
    LipSyncAnalyzerManager::SetAnalyzersInUseCount(1);
    // Writing the window length is not enough. As in Update, the analysers are refreshed after it
    // has changed.
    audio->GetLipSyncAnalyzerManager().RefreshSmoothingRate();
    PuppetScreen::OnDestroy();
}

std::vector<engine::Vec2> PuppetLipSyncSceneView::Places() const
{
    // The value is the position of the option, so 1 means two models and gives two places. The
    // first option, 0, falls to the default with one.
    switch (count->Value()) {
    case 1:
        return {{340, 0}, {620, 0}};
    case 2:
        return {{260, 0}, {460, 0}, {660, 0}};
    case Large:
        return {{460, -40}};
    default:
        return {{460, 0}};
    }
}

void PuppetLipSyncSceneView::Arrived()
{
    speaker = 0;
    // Three models also share two analysers. A single one needs no second.
    LipSyncAnalyzerManager::SetAnalyzersInUseCount(puppets.size() > 1 ? 2 : 1);
    if (count->Value() == Large)
        puppets.front()->SetScale(2, 0);
}

void PuppetLipSyncSceneView::CharacterChanged()
{
    for (const ParamMouthVowel& usual : LipSyncManager::GetVowelsByCharacter(Character())) {
        const Vowel& vowel = At(usual.LipSyncVowel);
        // The character's usual values replace what was set by hand. The strength goes into a
        // whole-number field, so 12.5 would become 12.
        vowel.reference->SetValue(static_cast<int>(usual.ParamMouthMultiplyReference));
        vowel.strength->SetFirstValue(static_cast<int>(usual.ParamMouthFormStrength));
    }
}

PuppetController* PuppetLipSyncSceneView::Next()
{
    // With three puppets the calls give 0, 1, 2 and then 0 again. The test for an empty list also
    // keeps the modulo from dividing by zero.
    return puppets.empty() ? nullptr : puppets[speaker++ % puppets.size()].Get();
}

Task<> PuppetLipSyncSceneView::Talk(std::vector<std::string> sheets, std::string cue, CancellationToken token)
{
    const Ref<PuppetLipSyncSceneView> self = this;
    engine::AudioPlayer* player = co_await Speak(std::move(sheets), std::move(cue), token);
    if (!self || !player)
        co_return;
    // The turn is taken only once there is a player, so a voice that fails or is cancelled doesn't
    // skip a model.
    if (PuppetController* puppet = Next())
        puppet->SetLipsSoundPlayer(player, static_cast<LipSyncMode>(mode->Value()));
}

void PuppetLipSyncSceneView::Update()
{
    // Update may be called before Build has made the fields. Build runs through without waiting,
    // so this one pointer answers for the rest.
    if (!opening)
        return;
    for (std::size_t i = 0; i < vowels.size(); ++i)
        LipSyncAnalyzerManager::ParamMouthFormStrength.SetValue(
            static_cast<LipSyncVowel>(i), static_cast<float>(vowels[i].strength->Value()));
    LipSyncAnalyzerManager::Volume = static_cast<float>(volume->Value()) / 100;
    const float seconds = static_cast<float>(window->Value()) / 1000;
    // Stores the new length and compares it with the old one in one step, so the analysers are
    // refreshed only on a change. 100 ms becomes 0.1 seconds, the value OnDestroy restores.
    if (std::exchange(LipSyncAnalyzerManager::SmoothingWindowLengthSec, seconds) != seconds)
        audio->GetLipSyncAnalyzerManager().RefreshSmoothingRate();
    Refresh();
}

std::string PuppetLipSyncSceneView::Status()
{
    // The models may not have arrived yet. Only the first one's mouth is described, while the
    // vowel amounts are the last ones reported by SetBlendAmount.
    if (puppets.empty() || !puppets.front())
        return {};
    const PuppetController& puppet = *puppets.front();
    std::string text = "口の開き " + Decimal(puppet.MouthOpening) + "\n口の形 " + Decimal(puppet.MouthForm) +
                       "\n音量 " + Decimal(puppet.MouthVolume) + "\n";
    for (std::size_t i = 0; i < vowels.size(); ++i)
        text += std::string(Names[i]) + " " + Decimal(vowels[i].amount) + "  ";
    return text;
}

} // namespace k7n::DebugMode
