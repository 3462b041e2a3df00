/*
 * Shows spoken lines and poems, letter by letter or line by line, with their voices, sounds,
 * expressions and mouth movements. Show and Poem parse the script's text into the shared field
 * line, and nearly all later steps read their text, readings, pauses and shakes from there by
 * letter index. Show awaits the appearing text, while sounds and expressions run beside it on the
 * token of cues. The story's own state (skipping, hurrying, a tap, auto mode) is asked again and
 * again on the way and cuts waits short. The labels in rubyTextList belong by index to
 * line.rubies, so ClearLine has to drop them before those of a new line are made.
 */
#include "game/stories/ChatCommandPlayer.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/GradientUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Stories.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/stories/CharaCommandPlayer.h"
#include "game/stories/EffectCommandPlayer.h"
#include "game/stories/Emotions.h"
#include "game/stories/HeroineView.h"
#include "game/stories/LimeCommandPlayer.h"
#include "game/stories/PuppetCommandPlayer.h"
#include "game/stories/StoryController.h"
#include "game/stories/StoryLog.h"
#include "game/stories/StoryVoiceUtil.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <algorithm>

namespace k7n::Story {

using engine::Color;
using engine::Label;
using engine::Loop;
using engine::Tweens;

REGISTER_COMPONENT(ChatCommandPlayer, CommandPlayer, canvasGroup, window, normalBalloon, kogoeBalloon,
                   loudBalloon, kikaiBalloon, centerPoem, centerPoemText, chatBox, chatTitle,
                   rubyTextTemplate, chatLabelImg, voicePlayButton, sentenceEnd, sentenceChatPos,
                   sentencePoemPos)

namespace {

constexpr float WindowFade = 0.2F;
constexpr float ChatEndWaitTimeWithoutVoice = 0.8F;
constexpr float ChatEndWaitTimeWithVoice = 0.3F;
constexpr float PauseAfterMarks = 0.2F;
// Turns letterSpeed, which counts frames for a letter, into seconds: 3 frames are 0.05 s.
constexpr float FramesPerSecond = 60;
constexpr float StepTime = 0.5F;
constexpr float PoemFade = 0.48F;
constexpr Color RubyColor{0.6705F, 0.6823F, 0.9686F, 1};
constexpr Color PoemRubyColor = Color::FromRgb(0xC67EFF);

// 10 letters give 4 seconds, 11 to 30 give 5, and 31 or more give 6.
float SecondsToRead(std::size_t letters)
{
    return letters < 11 ? 4 : letters < 31 ? 5 : 6;
}

bool IsPause(char32_t letter)
{
    return Util::PauseChars.find(letter) != std::u32string_view::npos;
}

} // namespace

/// How the window looks for a way of speaking.
struct ChatCommandPlayer::Balloon
{
    std::string_view word;
    // A pointer to the member, so that one static table serves every instance. Null means no
    // balloon at all.
    Ref<engine::Node> ChatCommandPlayer::*picture;
    float fontSize;
};

// The first row also stands in for unknown words in SetBalloon, so it has to stay first.
const ChatCommandPlayer::Balloon ChatCommandPlayer::Balloons[] = {
    {"通常", &ChatCommandPlayer::normalBalloon, 38}, {"ト書き", &ChatCommandPlayer::normalBalloon, 38},
    {"大声", &ChatCommandPlayer::loudBalloon, 45},   {"大声2", &ChatCommandPlayer::loudBalloon, 38},
    {"震え", &ChatCommandPlayer::kogoeBalloon, 25},  {"震え2", &ChatCommandPlayer::kogoeBalloon, 38},
    {"機械", &ChatCommandPlayer::kikaiBalloon, 38},  {"ポエム", nullptr, 38},
};

bool ChatCommandPlayer::IsHeroine(const Line& line)
{
    return line.labelColor == "ヒロイン" || line.labelColor == "self";
}

void ChatCommandPlayer::Awake()
{
    voicePlayButton->OnClick.Set({this, &ChatCommandPlayer::PlayOnceMoreVoice});
}

void ChatCommandPlayer::Init()
{
    // A fade still running would write over the alpha set next.
    Tweens::Kill(canvasGroup);
    canvasGroup->SetAlpha(0);
    voicePlayButton->GetNode().SetActive(false);
    line = {};
    speakers.clear();
    lastVoice.clear();
    ClearLine();
    chatBox->SetText({});
    SetTextSpeed();
    storyVoiceUtil->ResetSoundPlayer({});
}

// Gives frames for each letter; 0 or less makes the text come at once. Puzzle stories and auto
// mode use the normal speed whatever the reader has chosen.
void ChatCommandPlayer::SetTextSpeed()
{
    const bool isByItself = Story().IsPuzzleStory() || Story().isAuto;
    letterSpeed = static_cast<float>(storyUtil->GetStoryTextDelayFrames(
        isByItself ? LetterSpeed::Normal : storyUtil->GetStoryTextSpeedType()));
}

Task<> ChatCommandPlayer::PlayCommand(const Command& command, CancellationToken token)
{
    return Play(*this, command, token, &ChatCommandPlayer::Show, &ChatCommandPlayer::Poem,
                &ChatCommandPlayer::On, &ChatCommandPlayer::Off);
}

Task<> ChatCommandPlayer::Show(const Line& show, CancellationToken token)
{
    ShowWindow();
    // Sounds and expressions of the line before run on the old token, and mustn't reach the new
    // speakers.
    cues.Renew();
    co_await Story().limeCommandPlayer->MakeSpaceForChat(token);

    const bool isTold = show.balloonType == "ト書き";
    const std::string title = isTold ? "" : Story().Names().PutInto(show.chatTitle);
    // Names are put in before the text is parsed, so the letter positions found for readings,
    // pauses and shakes already count them.
    line = ChatText::Read(Story().Names().PutInto(show.chat), false);
    // An empty lastVoice stands for a silent line: it hides the replay button, lets mouths follow
    // the text and lengthens the pause at the end.
    lastVoice = Story().IsVoice() ? show.voiceName : "";
    SetBalloon(show.balloonType);
    SetChatLabel(title, show.labelColor);
    voicePlayButton->GetNode().SetActive(!lastVoice.empty());
    // Has to come before HighlightChara, which compares these names with the pictures on stage. A
    // speaker whose new picture isn't in yet would be darkened.
    Story().charaCommandPlayer->Replace(show.charaSystemName);
    SetSpeakers(show);
    const bool isHeroine = IsHeroine(show);
    Story().heroine->Listen(isHeroine, Story().GetStoryTime(StepTime));
    // Logged before the check for skipping, so skipped lines can be read there too. The log gets
    // the voices even when they are switched off for the story.
    Story().storyLogWindow->AddLog({.SpeakerName = title,
                                    .Dialogue = line.text,
                                    .VoiceFileNames = StoryLog::Voices(show.voiceName),
                                    .LipSyncController = this,
                                    .isHeroine = isHeroine});
    if (Story().IsSkipping())
        co_return;
    // In fast mode there is neither voice nor change of light, but the text, sounds and
    // expressions still come.
    if (!Story().fastMode) {
        Speak();
        Story().charaCommandPlayer->HighlightChara(show.charaSystemName);
        Story().puppetCommandPlayer->LightSpeakers(show.charaSystemName, isHeroine);
    }
    // Neither is awaited; their times run side by side with the text that appears below.
    PlaySounds(cues.Token()).Forget();
    PlayExpressions(cues.Token()).Forget();
    co_await ShowMessage(show.effect.find("shake") != std::string::npos, token);
    // Where nobody taps, the line has had its time.
    Story().needWaitTouch = !Story().IsPuzzleStory();
}

Task<> ChatCommandPlayer::Poem(const StoryEngine::K7NChatCommandType::Poem& poem, CancellationToken token)
{
    line = ChatText::Read(Story().Names().PutInto(poem.chat), true);
    ShowWindow();
    // Poem and chat share one canvas group, so one of the two is always switched off for the
    // other. SetBalloon turns this round for the next line.
    window->SetActive(false);
    centerPoem->SetActive(true);
    const std::vector<std::string> voices = Story().IsVoice() ? poem.voiceName : std::vector<std::string>();
    Story().storyLogWindow->AddLog({"", line.text, StoryLog::Voices(voices), this});
    if (Story().IsSkipping())
        co_return;
    co_await ShowPoem(voices, token);
    Story().needWaitTouch = !Story().IsPuzzleStory();
}

Task<> ChatCommandPlayer::On(const StoryEngine::ChatCommandType::On&, CancellationToken token)
{
    ShowWindow();
    // Waits as long as the fade takes: 0.2 s of story time become 200 ms.
    return engine::Delay(static_cast<int>(Story().GetStoryTime(WindowFade) * 1000), token);
}

Task<> ChatCommandPlayer::Off(const StoryEngine::ChatCommandType::Off&, CancellationToken)
{
    return UnshowChat(false);
}

// The window

void ChatCommandPlayer::ShowWindow()
{
    Tweens::Kill(canvasGroup);
    Tweens::Fade(canvasGroup, 1, Story().GetStoryTime(WindowFade));
}

Task<> ChatCommandPlayer::UnshowChat(bool immediately)
{
    Tweens::Kill(canvasGroup);
    co_await Tweens::Fade(canvasGroup, 0, immediately ? 0 : Story().GetStoryTime(WindowFade)).Wait();
    // ShowWindow may have begun to fade the window in again during the wait. The content is then
    // that of a new line and must stay.
    if (IsShowingChat())
        co_return;
    // It comes back empty.
    ClearLine();
    line = {};
    chatBox->SetText({});
    SetChatLabel({}, {});
    window->SetActive(true);
    centerPoem->SetActive(false);
}

bool ChatCommandPlayer::IsShowingChat() const
{
    // Any alpha above 0 counts, so a window in the middle of a fade is showing.
    return canvasGroup->Alpha() > 0;
}

void ChatCommandPlayer::SetBalloon(std::string_view word)
{
    const auto found = std::ranges::find(Balloons, word, &Balloon::word);
    const Balloon& balloon = found == std::end(Balloons) ? Balloons[0] : *found;
    window->SetActive(true);
    centerPoem->SetActive(false);
    // Compares the nodes, since several words share one balloon. For a word without a picture all
    // four are switched off.
    for (const auto& picture : {normalBalloon, kogoeBalloon, loudBalloon, kikaiBalloon})
        picture->SetActive(balloon.picture && picture.Get() == (this->*balloon.picture).Get());
    chatBox->SetFontSize(balloon.fontSize);
}

void ChatCommandPlayer::SetChatLabel(const std::string& title, std::string_view colour)
{
    struct Kind
    {
        std::string_view word;
        GradientType gradient;
        bool showsAlone; ///< Also without a name.
    };
    // Two words lead to each gradient and differ only in the last value: without a name, "メイン"
    // still shows the label and "main" hides it.
    static constexpr Kind kinds[] = {
        {"メイン", GradientType::LinesMain, true},   {"main", GradientType::LinesMain, false},
        {"ヒロイン", GradientType::LinesSelf, true}, {"self", GradientType::LinesSelf, false},
        {"モブ", GradientType::LinesMob, true},      {"mob", GradientType::LinesMob, false},
    };
    const auto kind = std::ranges::find(kinds, colour, &Kind::word);
    const bool isKnown = kind != std::end(kinds);
    chatTitle->SetText(title);
    chatLabelImg->GetNode().SetActive(!title.empty() || (isKnown && kind->showsAlone));
    // With an unknown word the label keeps the colours it had.
    if (!isKnown)
        return;
    const TwoColorsGradient& gradient = *GradientUtil::GetTwoColorsGradient(kind->gradient);
    chatLabelImg->fill = gradient.LeftColor;
    chatLabelImg->fillEnd = gradient.RightColor;
    // Only main characters get a frame in their own colour; for the others it is fully
    // transparent.
    chatLabelImg->frame = kind->gradient == GradientType::LinesMain ? OwnColor(title) : Color{0, 0, 0, 0};
    // The colours were written straight into the fields, so the image has to be told to draw
    // itself anew.
    chatLabelImg->SetDirty();
}

/// Of the cast; everybody else has none.
Color ChatCommandPlayer::OwnColor(std::string_view name) const
{
    const auto& cast = table->MstCharacterTable->All();
    const auto speaker = std::ranges::find_if(
        cast, [name](const auto& character) { return std::string_view(character.CharacterNameJpn) == name; });
    return speaker == cast.end() ? Color{0, 0, 0, 0} : ColorUtil::GetCharacterColor(speaker->CharacterId);
}

void ChatCommandPlayer::ClearLine()
{
    // Ends the floating that ShowSentenceEnd started, which repeats without end.
    Tweens::Kill(&sentenceEnd->GetNode());
    sentenceEnd->GetNode().SetActive(false);
    for (const auto& ruby : std::exchange(rubyTextList, {})) {
        if (ruby)
            ruby->GetNode().Destroy();
    }
}

// Who speaks

void ChatCommandPlayer::SetSpeakers(const Line& show)
{
    // Goes through the old speakers, so it must run before the list is cleared.
    StopLipSync();
    speakers.clear();
    movesMouths = !show.noKuchipaku;
    for (std::size_t i = 0; i < show.charaSystemName.size(); ++i) {
        const std::string& name = show.charaSystemName[i];
        PuppetController* model = Story().puppetCommandPlayer->Find(name);
        if (!model)
            continue;
        speakers.push_back({model, name});
        // The index counts names, not models, so emotions stay paired when a picture is among the
        // speakers: of two names, the second takes the second emotion even if the first has no
        // model. If there are too few, the first emotion is used.
        if (!show.emotion.empty())
            Act(speakers.back(), show.emotion[i < show.emotion.size() ? i : 0]);
    }
}

void ChatCommandPlayer::Act(const Speaker& speaker, std::string_view emotion)
{
    if (speaker.model)
        PuppetCommandPlayer::Act(*speaker.model, ConvertEmotionTag(emotion, speaker.name));
}

/// Mouths follow the voice; without one, the text.
void ChatCommandPlayer::Speak()
{
    // The voice starts even when no mouth is to move.
    const Ref<engine::AudioPlayer> voice = PlayVoice();
    // Without the markup, so that mouths don't spell out tags.
    const std::string words = TextUtil::RemoveRichText(line.text);
    for (const Speaker& speaker : speakers) {
        if (!speaker.model || !movesMouths)
            continue;
        if (voice)
            speaker.model->SetLipsSoundPlayer(voice, LipSyncMode::RealTimeVowels);
        else
            speaker.model->ReadText(words);
    }
}

Ref<engine::AudioPlayer> ChatCommandPlayer::PlayVoice()
{
    if (lastVoice.empty())
        return nullptr;
    return storyVoiceUtil->PlayVoice(Story().Sounds().voices, lastVoice, DestroyToken(),
                                     Bind(this, &ChatCommandPlayer::StopLipSync));
}

// lastVoice, speakers and line still hold what was said last, so Speak can simply run again.
void ChatCommandPlayer::PlayOnceMoreVoice()
{
    storyVoiceUtil->ResetSoundPlayer(Bind(this, &ChatCommandPlayer::StopLipSync));
    Speak();
}

void ChatCommandPlayer::StopLipSync()
{
    for (const Speaker& speaker : speakers) {
        if (speaker.model)
            speaker.model->StopReadText();
    }
}

// Renews cues as well, so expressions still to come don't follow after the end of the line.
void ChatCommandPlayer::EndLine()
{
    storyVoiceUtil->ResetSoundPlayer(Bind(this, &ChatCommandPlayer::StopLipSync));
    cues.Renew();
}

Task<> ChatCommandPlayer::PlaySounds(CancellationToken token)
{
    float before = 0;
    // Works on a copy, because line may be replaced during a delay.
    for (const auto& [time, sound] : std::vector(line.sounds)) {
        // Times count from the start of the line, delays from the sound before: 0.5 and 1.2 lead
        // to waits of 0.5 and 0.7 s. This needs the list in order of time.
        co_await engine::Delay(static_cast<int>((time - std::exchange(before, time)) * 1000), token);
        audio->PlaySE(StorySounds::Effects, sound, {}, true, DestroyToken()); // Also behind the next line.
    }
}

Task<> ChatCommandPlayer::PlayExpressions(CancellationToken token)
{
    float before = 0;
    // The list is copied, but the speakers are read afresh at each cue.
    for (const auto& [time, emotion] : std::vector(line.expressions)) {
        co_await engine::Delay(static_cast<int>((time - std::exchange(before, time)) * 1000), token);
        for (const Speaker& speaker : speakers)
            Act(speaker, emotion);
    }
}

// How it appears

/// The reader wants all of it now.
bool ChatCommandPlayer::MustFinish() const
{
    // With a speed of 0 or less this holds from the start, so Reveal goes to FinishAtOnce at the
    // first letter.
    return Story().MayGoOn() || letterSpeed <= 0;
}

Task<> ChatCommandPlayer::ShowMessage(bool isShaken, CancellationToken token)
{
    SetMessage();
    if (isShaken)
        Shake(5);
    const bool comesAtOnce = letterSpeed <= 0;
    co_await Reveal(token);
    Story().touched = false; // It has shown the rest of the line.
    ShowSentenceEnd(sentenceChatPos, 0);
    // Text that came letter by letter has been read on the way, so it gets no extra time. The
    // number of letters counts only if all came at once.
    co_await WaitUntilMessageEnd(comesAtOnce ? SecondsToRead(chatBox->Characters().size()) : 0,
                                 lastVoice.empty() ? ChatEndWaitTimeWithoutVoice : ChatEndWaitTimeWithVoice,
                                 token);
    co_await Story().effectCommandPlayer->WaitForLightEffect(token);
}

void ChatCommandPlayer::SetMessage()
{
    ClearLine();
    chatBox->SetText(line.text);
    // Two lines leave room for readings; three only just fit.
    constexpr float wide = 38;
    constexpr float narrow = 8;
    // The line count needs the text to be set, and the readings take their places from the
    // letters, so they are made only after the spacing is final.
    chatBox->SetLineSpacing(chatBox->LineCount() > 2 ? narrow : wide);
    CreateRubyText(*chatBox, RubyColor);
}

Task<> ChatCommandPlayer::Reveal(CancellationToken token)
{
    // All letters are laid out from the start and only hidden by alpha, so none of them moves
    // while the text appears.
    chatBox->SetAllCharacterAlphas(0);
    ShowRubies(-1);
    const std::vector<Label::Character> letters = chatBox->Characters();
    // The moment at which the present letter is fully shown. It grows by each letter's time and
    // isn't taken from the clock again, so a late frame doesn't delay all that follows.
    double shownAt = Loop::Get().Time();
    bool isAfterMark = false;
    for (int i = 0; i < static_cast<int>(letters.size()); ++i) {
        if (MustFinish())
            co_return co_await FinishAtOnce(i, token);
        // A pause stands before the letter it is marked at.
        if (const auto wait = line.waits.find(i); wait != line.waits.end())
            shownAt += wait->second;
        const bool isMark = IsPause(letters[static_cast<std::size_t>(i)].code);
        // The pause comes with the first letter after the marks, so "!?" costs 0.2 s once and
        // marks at the very end cost nothing.
        if (!isMark && isAfterMark)
            shownAt += PauseAfterMarks;
        isAfterMark = isMark;
        const auto range = std::ranges::find_if(line.speeds, [i](const SpeedInfo& speed) {
            return i >= speed.startIndex && i <= speed.endIndex;
        });
        // A range's speed is a factor on time, so larger is slower: 3 frames at speed 2 are 3 / 60
        // * 2 = 0.1 s for each letter.
        const float seconds = letterSpeed / FramesPerSecond * (range == line.speeds.end() ? 1 : range->speed);
        shownAt += seconds;
        co_await FadeIn(i, shownAt, seconds, token);
    }
}

/// Letters keep their times also where frames take longer than they.
Task<> ChatCommandPlayer::FadeIn(int letter, double until, float seconds, CancellationToken token)
{
    const auto left = [until] { return static_cast<float>(until - Loop::Get().Time()); };
    // Waits until only the letter's own time is left, which is then used for fading it in. Marked
    // pauses pass here.
    while (left() > seconds && !MustFinish())
        co_await engine::NextFrame(token);
    if (const auto shake = line.shakes.find(letter); shake != line.shakes.end())
        Shake(shake->second);
    ShowRubies(letter);
    while (left() > 0 && !MustFinish()) {
        // With 0.1 s for the letter and 0.03 s left, alpha is 0.7.
        chatBox->SetCharacterAlpha(letter, 1 - left() / seconds);
        co_await engine::NextFrame(token);
    }
    // Also reached when the reader cuts the fade short; Reveal then finishes from the next letter
    // on.
    chatBox->SetCharacterAlpha(letter, 1);
}

/// Marked pauses that are still to come keep their meaning.
Task<> ChatCommandPlayer::FinishAtOnce(int letter, CancellationToken token)
{
    chatBox->SetAllCharacterAlphas(1);
    ShowRubies(static_cast<int>(chatBox->Characters().size()));
    // Of the shakes still to come only the last is played, not all at once. One before this letter
    // has already happened in FadeIn.
    if (const auto last = line.shakes.rbegin(); last != line.shakes.rend() && last->first >= letter)
        Shake(last->second);
    // Starts at the first pause not yet made, that of the present letter included, and stops once
    // the reader is in a hurry.
    for (auto wait = line.waits.lower_bound(letter); wait != line.waits.end() && !Story().IsHurrying();
         ++wait) {
        // For a pause at letter 12, letters 0 to 11 are on view while it lasts.
        chatBox->SetMaxVisibleCharacters(wait->first);
        co_await engine::Delay(static_cast<int>(wait->second * 1000), token);
    }
    // Lifts the limit, so the rest of the text appears.
    chatBox->SetMaxVisibleCharacters(-1);
}

/// Until the voice has ended and there was time to read. A tap ends all of it.
Task<> ChatCommandPlayer::WaitUntilMessageEnd(float autoSeconds, float pause, CancellationToken token)
{
    // Ends when the story may go on, at the latest after the given seconds.
    const auto wait = [this, token](float seconds) {
        return engine::WaitUntil([this] { return Story().MayGoOn(); }, engine::Within(seconds), token);
    };
    const Ref<engine::AudioPlayer> voice = storyVoiceUtil->SoundPlayer();
    // Reading time counts only in auto mode and only if no voice is sounding. A silent line of 20
    // letters that came at once waits 5 s here, then the pause below.
    if (!IsSounding(voice) && Story().isAuto)
        co_await wait(autoSeconds);
    co_await engine::WaitUntil([this, voice] { return !IsSounding(voice) || Story().MayGoOn(); }, token);
    co_await wait(Story().GetStoryTime(pause));
}

void ChatCommandPlayer::Restore()
{
    // While a poem is shown the window is off, so its text, which is also kept in line, isn't put
    // into the chat box.
    if (!window->IsActiveSelf() || line.text.empty())
        return;
    SetMessage();
    ShowRubies(static_cast<int>(chatBox->Characters().size()));
}

void ChatCommandPlayer::CreateRubyText(Label& text, const Color& plain)
{
    if (line.rubies.empty())
        return;
    const auto& letters = text.Characters();
    for (const RubyInfo& ruby : line.rubies) {
        // Both ends are held within the letters: with 10 of them, a reading from 8 to 12 is placed
        // over 8 and 9.
        const auto last = std::min(static_cast<std::size_t>(ruby.endIndex), letters.size() - 1);
        const auto first = std::min(static_cast<std::size_t>(ruby.startIndex), last);
        auto* label = engine::Instantiate(rubyTextTemplate, &text.GetNode());
        label->SetText(ruby.text);
        label->SetFontSize(RubyInfo::FontSize);
        label->SetColor(ruby.color.value_or(plain));
        const engine::Vec2 left = letters[first].topLeft;
        const engine::Vec2 right = letters[last].topRight;
        // Centred over its letters and half its font size above their top: corners at x 100 and
        // 160 give 130. The label is a child of the text, so both count from the same origin.
        label->GetNode().SetLocalPosition({(left.x + right.x) / 2, left.y + RubyInfo::FontSize / 2});
        // One label for each reading, in the same order, which ShowRubies and FadeInLine need to
        // find its range by index.
        rubyTextList.emplace_back(label);
    }
}

/// A reading comes with the last of its letters.
void ChatCommandPlayer::ShowRubies(int upTo, float alpha)
{
    // For a reading over letters 3 to 5, upTo 4 still hides it and 5 shows it. With -1 all are
    // hidden.
    for (std::size_t i = 0; i < rubyTextList.size(); ++i) {
        if (rubyTextList[i])
            rubyTextList[i]->SetAlpha(line.rubies[i].endIndex <= upTo ? alpha : 0);
    }
}

void ChatCommandPlayer::ShowSentenceEnd(engine::Vec2 place, float anchor)
{
    engine::Node& node = sentenceEnd->GetNode();
    Tweens::Kill(&node);
    node.SetActive(true);
    // The place counts from the anchor, 0 being the lower edge for chat and 0.5 the middle for a
    // poem.
    node.SetAnchors({0.5F, anchor}, {0.5F, anchor});
    node.SetAnchoredPosition(place);
    sentenceEnd->SetAlpha(0);
    Tweens::Fade(sentenceEnd, 1, 0.5F);
    // Floats 10 units up and back until ClearLine or the next call ends it.
    Tweens::MoveY(&node, place.y + 10, 0.6F)
        .SetEase(engine::Ease::InOutSine)
        .SetLoops(-1, engine::LoopType::Yoyo);
}

void ChatCommandPlayer::Shake(int strength)
{
    // A shake still under way is ended first, so that two don't pull at the window together.
    Tweens::Kill(window, true);
    Tweens::Shake(window, 0.8F, static_cast<float>(strength));
}

// Words in the middle of the screen

Task<> ChatCommandPlayer::ShowPoem(std::vector<std::string> voices, CancellationToken token)
{
    ClearLine();
    centerPoemText->SetText(line.text);
    CreateRubyText(*centerPoemText, PoemRubyColor);
    ShowRubies(-1);
    centerPoemText->SetAllCharacterAlphas(0);
    const std::vector<Label::Character> letters = centerPoemText->Characters();
    const int count = static_cast<int>(letters.size());
    std::size_t number = 0;
    // Each pass shows one line, from first up to but not including the line break at end. "ab\ncd"
    // gives 0 to 2, then 3 to 5.
    for (int first = 0; first < count; ++number) {
        int end = first;
        while (end < count && letters[static_cast<std::size_t>(end)].code != U'\n')
            ++end;
        // Voices belong to lines by number; an empty line uses one up as well.
        lastVoice = number < voices.size() ? voices[number] : "";
        PlayVoice();
        co_await FadeInLine(first, end, token);
        const bool isLast = end >= count;
        if (isLast)
            ShowSentenceEnd(sentencePoemPos, 0.5F);
        // Time to read in auto mode, longer at slower text speeds: 8 letters at speed 3 give 8 *
        // 0.125 + 0.2 = 1.2 s.
        const float secondsForLetter = letterSpeed <= 0 ? 1 / 12.0F : letterSpeed > 4 ? 0.1875F : 0.125F;
        co_await WaitUntilMessageEnd(static_cast<float>(end - first) * secondsForLetter + 0.2F, 0, token);
        if (!isLast) {
            // Outside auto mode the next line waits for the reader. The tap is then used up, so
            // each further line needs its own.
            co_await engine::WaitUntil([this] { return Story().MayGoOn() || Story().isAuto; }, token);
            Story().touched = false;
        }
        first = end + 1;
    }
}

Task<> ChatCommandPlayer::FadeInLine(int first, int end, CancellationToken token)
{
    const double start = Loop::Get().Time();
    // All letters of the line share one alpha: 0.12 s after the start it is 0.25. The cap at 1
    // ends the loop with the line fully shown, and hurrying gets there in one step.
    for (float part = 0; part < 1;) {
        part = Story().IsHurrying()
                   ? 1
                   : std::min(static_cast<float>(Loop::Get().Time() - start) / PoemFade, 1.0F);
        for (int i = first; i < end; ++i)
            centerPoemText->SetCharacterAlpha(i, part);
        for (std::size_t i = 0; i < rubyTextList.size(); ++i) {
            // Only readings that lie wholly within the line come with it: for letters 3 to 5 with
            // end 6, one over 4 and 5 does, one over 5 and 6 doesn't.
            if (rubyTextList[i] && line.rubies[i].startIndex >= first && line.rubies[i].endIndex < end)
                rubyTextList[i]->SetAlpha(part);
        }
        if (part < 1)
            co_await engine::NextFrame(token);
    }
}

} // namespace k7n::Story
