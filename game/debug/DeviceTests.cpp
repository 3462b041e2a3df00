/*
 * Builds four debug screens on DebugScreen. In each, Build adds the buttons and fields, Status
 * composes a text from the present state, and Refresh or Say follows when that state has changed.
 * Crash reports and angles are read from the phone's diagnostics, sounds go through the
 * AudioManager. Loading a cue sheet is the one step that waits, so it carries a cancellation token
 * and checks afterwards that its screen is still there.
 */
#include "client/media/AudioManager.h"
#include "engine/core/Log.h"
#include "engine/device/Phone.h"
#include "engine/io/Files.h"
#include "engine/text/Label.h"
#include "engine/text/Utf.h"
#include "engine/ui/InputField.h"
#include "game/debug/DebugScreen.h"

#include <array>
#include <cmath>
#include <cstdio>

/// Screens that try out the device: what it knows of crashes, how it is turned, its letters and its sound.
namespace k7n::DebugMode {

/// Ends the program in all ways, and shows what is known of earlier ends.
class CrashReportSceneView : public DebugScreen
{
    COMPONENT(CrashReportSceneView)

protected:
    void Build() override
    {
        const auto* kind =
            &AddChoice("種類", {"AccessViolation", "FatalError", "Abort", "PureVirtualFunction"});
        AddButton("クラッシュさせる", [=, this] {
            Ask("アプリが終了します。よろしいですか？", [kind] {
                // The position of the chosen option is cast straight to the enum, so the options
                // above have to stand in the order of Diagnostics::Crash.
                engine::Phone::Get().diagnostics->ForceCrash(
                    static_cast<engine::Diagnostics::Crash>(kind->Value()));
                engine::LogInfo("クラッシュしました : " + kind->Text());
            });
        });
        AddTitle("レポート");
        AddButton("最新のレポート", [this] {
            const Reports reports = engine::Phone::Get().diagnostics->CrashReports();
            if (reports.empty())
                return Say("not lastReport");
            // back() needs at least one report, which the check before it ensures. The file name
            // ignores the number, so each use writes to the same file.
            Show({reports.back()}, [](std::size_t) { return std::string("latest_report.txt"); });
        });
        AddButton("すべてのレポート", [this] {
            const Reports reports = engine::Phone::Get().diagnostics->CrashReports();
            if (reports.empty())
                return Say("not reports");
            Show(reports, [](std::size_t n) { return "all_reports_" + std::to_string(n) + ".txt"; });
        });
        AddButton("レポートを削除", [this] {
            engine::Phone::Get().diagnostics->RemoveCrashReports();
            // Status returns this text, so the reports vanish from the screen as well.
            shown.clear();
            Say("remove all.");
        });
    }
    std::string Status() override { return shown; }

private:
    using Reports = std::vector<engine::Diagnostics::CrashReport>;
    /// And leaves copies in the app's folder, for those who fetch them from the device.
    void Show(const Reports& reports, const std::function<std::string(std::size_t)>& nameOf)
    {
        // Starts afresh, so the text holds the reports of the last button only. Files are numbered
        // from 1: two reports become all_reports_1.txt and all_reports_2.txt.
        shown.clear();
        for (std::size_t i = 0; i < reports.size(); ++i) {
            engine::WriteFile(engine::Folders::Get().data / nameOf(i + 1), reports[i].text);
            shown += "[time]:" + reports[i].time.Format("yyyy/MM/dd HH:mm:ss") +
                     "\n[text]:" + reports[i].text + "\n\n" + std::string(53, '-') + "\n\n";
        }
        Say("[reports.length]:" + std::to_string(reports.size()));
    }

    std::string shown;
};
REGISTER_COMPONENT(CrashReportSceneView, DebugScreen)

/// How the device is turned. A dot moves with it, away from the place where it began.
class GyroCheckSceneView : public DebugScreen, public engine::IUpdate
{
    COMPONENT(GyroCheckSceneView)

public:
    void AfterBind() override
    {
        DebugScreen::AfterBind();
        // The attitude at the opening is the zero point, so the dot starts in the middle and not
        // at the device's absolute angles.
        start = engine::Phone::Get().diagnostics->Attitude();
    }
    void Update() override
    {
        constexpr float UnitsPerDegree = 10;
        const auto now = engine::Phone::Get().diagnostics->Attitude();
        const auto turned = [&](std::size_t axis) { // The short way round.
            // Angles jump at the full circle. From a start of 350 to 10 the plain difference is
            // -340, remainder makes it 20, and the dot moves 200 units instead of 3400 the other
            // way.
            return std::remainder(now[axis] - start[axis], 360.0F) * UnitsPerDegree;
        };
        // Two of the three angles move the dot. Status lists the third one too, and shows them as
        // read, not relative to the start.
        dot->SetAnchoredPosition({turned(0), turned(1)});
        Refresh();
    }

protected:
    void Build() override
    {
        AddButton("ここを中心にする", [this] { start = engine::Phone::Get().diagnostics->Attitude(); });
    }
    std::string Status() override
    {
        std::string text;
        for (const float angle : engine::Phone::Get().diagnostics->Attitude())
            text += Decimal(static_cast<double>(angle)) + "  ";
        return text;
    }

private:
    Ref<engine::Node> dot;
    std::array<float, 3> start{};
};
REGISTER_COMPONENT(GyroCheckSceneView, DebugScreen, dot)

/// How the game shows what players may type: every letter with its number, and the text in each of the fonts.
class EmojiCheckSceneView : public DebugScreen
{
    COMPONENT(EmojiCheckSceneView)

protected:
    void Build() override
    {
        text = &AddField("文字", "★♪♡☆〜①㈱髙﨑é😀🎬👍🏽");
        text->onValueChanged.Add(Bind(this, &EmojiCheckSceneView::ShowSamples));
        // The handler was added after the field got its first text, so the labels are filled once
        // by hand.
        ShowSamples(text->Text());
    }
    std::string Status() override
    {
        std::string codes;
        // Goes by code points, not by visible signs: the thumb with a skin tone at the end of the
        // sample text gives two numbers, U+1F44D and U+1F3FD.
        for (const char32_t letter : engine::ToUtf32(text->Text())) {
            // Enough for the longest result: two signs, eight hex digits, a space and the closing
            // zero make 12.
            char code[16];
            std::snprintf(code, sizeof code, "U+%04X ", static_cast<unsigned>(letter));
            codes += code;
        }
        return codes;
    }

private:
    void ShowSamples(const std::string& wanted)
    {
        for (const auto& sample : samples)
            sample->SetPlainText(wanted);
    }

    engine::InputField* text = nullptr;
    std::vector<Ref<engine::Label>> samples; ///< One for each font.
};
REGISTER_COMPONENT(EmojiCheckSceneView, DebugScreen, samples)

/// Any cue of any bank, alone, and how loud everything is.
class SoundCheckSceneView : public DebugScreen
{
    COMPONENT(SoundCheckSceneView)

protected:
    void Build() override
    {
        sheet = &AddField("CueSheet", "local_se");
        AddButton("読み込む", [this] { Load(loading.Renew()).Forget(); });
        // Empty until Load has filled it. HasCue, the condition given to both play buttons, looks
        // at this choice.
        cue = &AddChoice("Cue", {});
        AddButton(
            "SEとして再生", [this] { Play(SoundType::SE); }, [this] { return HasCue(); });
        AddButton(
            "ボイスとして再生", [this] { Play(SoundType::Voice); }, [this] { return HasCue(); });
        AddButton("すべて停止", [this] { StopAll(); });
        // Has to come after sheet and cue are set, because Load reads the one and writes the
        // other.
        Load(loading.Renew()).Forget();
    }
    std::string Status() override
    {
        const engine::CueSheet* bank = Bank();
        // Stays null without a loaded sheet or a chosen cue, and the text then says that there is
        // no cue. A length of 1500 ms is shown as 1.5 seconds.
        const engine::CueInfo* info = bank && HasCue() ? bank->Find(cue->Text()) : nullptr;
        return "音量  BGM " + Decimal(audio->GetBGMVolume()) + "  SE " + Decimal(audio->GetSEVolume()) +
               "  ボイス " + Decimal(audio->GetVoiceVolume()) +
               (info ? "\n\n" + info->name + "\n" + Decimal(static_cast<double>(info->lengthMs) / 1000) +
                           "秒  " + std::to_string(info->samplingRate) + " Hz" +
                           (info->loops ? "  ループ" : "") + "\n" + info->userData
                     : "\n\nCueがありません");
    }
    void OnDestroy() override
    {
        StopAll();
        DebugScreen::OnDestroy();
    }

private:
    void StopAll()
    {
        // Sound effects and voices are stopped here, the two kinds this screen plays. The music is
        // left alone.
        audio->StopAllSEs();
        audio->StopAllVoices();
    }
    const engine::CueSheet* Bank() const { return audio->FindCueSheet(sheet->Text()); }
    bool HasCue() const { return !cue->Text().empty(); }
    void Play(SoundType type) { audio->PlaySound(sheet->Text(), cue->Text(), false, {}, type); }
    Task<> Load(CancellationToken token)
    {
        const std::string name = sheet->Text();
        // The screen may be closed during the wait. This reference is tested afterwards, before a
        // member is touched.
        const Ref<SoundCheckSceneView> self = this;
        if (!Bank())
            co_await audio->AddCueSheet({name, name + ".acb", ""}, true, true, token);
        if (!self || token.IsCancellationRequested())
            co_return;
        // If the sheet could not be loaded, the names stay empty and the cues of the sheet before
        // are replaced by nothing.
        std::vector<std::string> names;
        if (const engine::CueSheet* bank = Bank())
            for (const engine::CueInfo& info : bank->Cues())
                names.push_back(info.name);
        cue->SetOptions(std::move(names));
        Refresh();
    }

    Inject<AudioManager> audio;
    const engine::InputField* sheet = nullptr;
    DebugChoice* cue = nullptr;
    engine::CancellationSource loading;
};
REGISTER_COMPONENT(SoundCheckSceneView, DebugScreen)

} // namespace k7n::DebugMode
