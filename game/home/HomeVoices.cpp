/*
 * Lets characters on the home screen speak a line, with its text box and, in model mode, its
 * gestures, followed by the partner's reply if there is one. SetPlayVoice and SpeakOfCostume are
 * the ways in: both renew audioCts, set isSpeaking, load the cue sheets, then go through Say and
 * Finish to FallSilent. Say leaves its deadlines in wordsEnd and gesturesEnd for Finish, so Finish
 * has to come after it. A run whose token has been cancelled leaves the shared state to whoever
 * cancelled it. Init must have set the pack before a line is asked for.
 */
#include "game/home/HomeVoices.h"

#include "client/frame/AssetNames.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/VoiceTextBox.h"
#include "engine/core/Loop.h"
#include "game/home/HomeStage.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Voices.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(HomeVoices, Component, stage, textBoxModelLeft, textBoxModelRight, textBoxCardLeft,
                   textBoxCardMid, textBoxCardRight)

namespace {

constexpr double ReadingTime = 6; ///< Words stay for so many seconds, however short the voice is.

// Takes a moment on the Loop clock, in seconds. One that has passed, such as the 0 that Say stores
// when there are no words, returns without waiting; one 2.5 seconds ahead waits 2500 ms.
Task<> WaitUntilTime(double time, CancellationToken token)
{
    const double wait = time - engine::Loop::Get().Time();
    if (wait > 0)
        co_await engine::Delay(static_cast<int>(wait * 1000), token);
}

} // namespace

void HomeVoices::OnDestroy()
{
    // Running lines are cancelled before their cue sheets are taken away from under them.
    audioCts.Cancel();
    ClearCueSheet();
    Component::OnDestroy();
}

// Sounds

void HomeVoices::ClearCueSheet()
{
    for (const std::string& name : cueSheetList)
        audio->RemoveCueSheet(name);
    cueSheetList.clear();
}

CharacterCardId HomeVoices::CurrentCard() const
{
    // The cast turns a negative index into a huge one, so -1 fails the same size check as an index
    // past the end, and both give the empty card id.
    const auto index = static_cast<std::size_t>(pack->currentCardBgIndex);
    return index < pack->characterCardIdList.size() ? pack->characterCardIdList[index] : CharacterCardId{};
}

Task<> HomeVoices::ResetCueSheet()
{
    // A set, because two models may ask for the same sheet, and because it can be compared with
    // cueSheetList as a whole.
    std::set<std::string> wanted;
    const auto add = [&](CharacterCardId card) {
        if (card != CharacterCardId{})
            wanted.merge(homeVoiceUtil->GetCueSheetList(card, pack->homeSettingTypeCode));
    };
    if (IsModelMode()) {
        for (const PuppetCon& con : pack->puppetCons)
            add(con.characterCardId);
    } else {
        add(CurrentCard());
    }
    // Old sheets go when the wanted ones differ and nobody is speaking. SetPlayVoice and
    // SpeakOfCostume set isSpeaking before they call this, so during a line new sheets are added
    // beside the old ones, and a later call made in silence clears them.
    if (wanted != cueSheetList && !isSpeaking)
        ClearCueSheet();
    // merge moves elements out of its source, so it gets a copy: the loop below still needs the
    // whole of wanted.
    cueSheetList.merge(std::set(wanted));
    // Other screens may have taken some away.
    const CancellationToken token = DestroyToken();
    for (const std::string& name : wanted) {
        if (audio->FindCueSheet(name))
            continue;
        co_await audio->AddCueSheet({name, name + ".acb", ""}, true, true, token);
        token.ThrowIfCancellationRequested(); // A bank is read to its end, also when the screen has gone.
    }
}

// Lines

void HomeVoices::Stop()
{
    audioCts.Cancel();
    isSpeaking = false; // Who was cut off no longer says so himself.
    CloseAllVoiceTextBox();
    RestModels();
}

Task<> HomeVoices::SetPlayVoice(int index, bool isClickModel)
{
    // A tap gets through while somebody speaks; a greeting doesn't.
    if (HistoryManager::GetLastLoadedSceneName() != "HomeScene" || (isSpeaking && !isClickModel))
        co_return;
    // Renewed after the check above, so that a refused greeting doesn't cut off the line being
    // spoken.
    const CancellationToken token = audioCts.Renew();
    isSpeaking = true; // No greeting takes the word from whoever was tapped and waits for his voice.
    try {
        co_await ResetCueSheet();
        co_await engine::NextFrame(token); // What was said until now has ended by then.
        // In model mode a greeting passes -1 and leaves it to Choose who begins. In card mode the
        // index goes through unchanged, but Choose doesn't look at it.
        int speaker = isClickModel || !IsModelMode() ? index : -1;
        const HomeVoiceInfo info = Choose(speaker);
        // Nor does he speak up below a screen that the player has opened meanwhile.
        if (info.HomeVoiceCueInfo1.CueName.empty() || HistoryManager::GetLastLoadedSceneName() != "HomeScene")
            co_return Stop();
        co_await Talk(info, token);
        co_await Finish(token);
    } catch (const engine::OperationCanceled&) {
        // Somebody else has the word now, or the player has left.
    }
    // After a cancel, isSpeaking, the boxes and the motions belong to the next run or have been
    // reset by Stop. Resetting them here would silence the newer speaker.
    if (!token.IsCancellationRequested())
        FallSilent();
}

// Returns an info without a cue name when there is no first model, which SetPlayVoice takes as
// nothing to say. A negative index is replaced through the reference by the one chosen.
HomeVoiceInfo HomeVoices::Choose(int& index)
{
    if (!IsModelMode())
        return homeVoiceUtil->GetHomeVoiceInfo(HomeSettingTypeCode::CharacterCard, CurrentCard(), {});
    const CharacterCardId first = pack->puppetCons[0].characterCardId;
    const bool areTwo = pack->puppetCons[1].characterId != CharacterId{};
    const CharacterCardId second = areTwo ? pack->puppetCons[1].characterCardId : CharacterCardId{};
    if (first == CharacterCardId{})
        return {};
    if (index < 0)
        index = areTwo ? homeVoiceUtil->GetHomeVoiceIndex(first, second) : 0;
    // The speaker goes first and the partner second: index 1 gives (second, first). A model
    // standing alone is sent with an empty partner id.
    return homeVoiceUtil->GetHomeVoiceInfo(HomeSettingTypeCode::Model, index == 0 ? first : second,
                                           index == 0 ? second : first);
}

Task<> HomeVoices::Talk(HomeVoiceInfo info, CancellationToken token)
{
    co_await Say(info.HomeVoiceCueInfo1, GesturesOf(info.HomeVoiceCueInfo1), token);
    // Nobody answers from below another screen.
    const std::string front = HistoryManager::GetLastLoadedSceneName();
    if (info.HomeVoiceCueInfo2.CueName.empty() || (front != "HomeScene" && front != "HomeBannerScene"))
        co_return;
    // Counted from the end of the first Say: 0.5 becomes 500 ms, and a negative start is raised to
    // 0, so the reply can't begin before the first line is over.
    co_await engine::Delay(std::max(static_cast<int>(info.PartnerVoiceStart * 1000), 0), token);
    co_await Say(info.HomeVoiceCueInfo2, GesturesOf(info.HomeVoiceCueInfo2), token);
}

Task<> HomeVoices::Say(HomeVoiceCueInfo line, Gestures gestures, CancellationToken token)
{
    const Ref<SoundPlayerInfo> voice =
        audio->PlayVoiceWithInfo(line.CueSheetName, line.CueName, {}, true, token);
    // Words shown at second 100 stay until 106. If the voice ends at 102, Finish waits the other
    // four seconds.
    wordsEnd = ShowWords(line) ? engine::Loop::Get().Time() + ReadingTime : 0;
    if (!voice)
        co_return co_await WaitUntilTime(wordsEnd, token); // Nobody is heard, but it can be read.
    const Own<engine::AudioPlayer> player = voice->Player;
    // Read before the motions are moved out of gestures below. The end counts from the start of
    // the voice.
    gesturesEnd = engine::Loop::Get().Time() + gestures.end;
    if (IsModelMode()) {
        // Whoever isn't in place 0 is taken to stand in place 1.
        const int place = pack->puppetCons[0].characterId == line.CharacterId ? 0 : 1;
        // Without a model in that place the voice plays on alone. The motions run beside it, since
        // what is awaited below is the sound.
        if (PuppetController* puppet = stage->ModelAt(place))
            puppet->SetPuppetMotions(std::move(gestures.motions), player.Get(), token).Forget();
    }
    co_await AudioManager::WaitUntilEnd(player.Get(), token);
}

/// What was said last is read to its end, too.
Task<> HomeVoices::Finish(CancellationToken token)
{
    // Words go first, so that long gestures don't hold the box open: with words until 106 and
    // gestures until 109, the box closes at 106 and the models rest at 109.
    co_await WaitUntilTime(wordsEnd, token);
    CloseAllVoiceTextBox();
    co_await WaitUntilTime(gesturesEnd, token);
}

Gestures HomeVoices::GesturesOf(const HomeVoiceCueInfo& line) const
{
    // A card's line is looked up under the card id, another one under the character id; the type
    // code keeps the two kinds of id apart.
    return Gestures::Of(table->MstHomeMotionTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceNo(
        line.IsCardVoice ? HomeVoiceTypeCode::Card : HomeVoiceTypeCode::Character,
        line.IsCardVoice ? static_cast<HomeVoiceTargetId>(line.CharacterCardId)
                         : static_cast<HomeVoiceTargetId>(line.CharacterId),
        line.HomeVoiceNo));
}

// Unlike a greeting, this cuts off whoever is speaking, but not before a line has been drawn: with
// an empty cue the current speech goes on.
Task<> HomeVoices::SpeakOfCostume(CharacterId character)
{
    SpokenLine line = DrawCostumeLine(*table, character);
    if (line.cue.empty())
        co_return;
    const CancellationToken token = audioCts.Renew();
    isSpeaking = true;
    try {
        co_await ResetCueSheet();
        // He may still be on his way.
        const int place = pack->puppetCons[0].characterId == character ? 0 : 1;
        // Say skips the gestures when it finds no model, so the model is waited for first.
        co_await engine::WaitUntil([this, place] { return stage->ModelAt(place) != nullptr; },
                                   engine::Within(5), token);
        co_await Say({.CharacterId = character, .CueSheetName = line.sheet, .CueName = line.cue},
                     std::move(line.gestures), token);
        co_await Finish(token);
    } catch (const engine::OperationCanceled&) {
        // He has changed again.
    }
    if (!token.IsCancellationRequested())
        FallSilent();
}

// The ordinary end of a line. It does what Stop does, except for cancelling the token.
void HomeVoices::FallSilent()
{
    isSpeaking = false;
    CloseAllVoiceTextBox();
    RestModels();
}

void HomeVoices::RestModels()
{
    for (int place = 0; place < 2; ++place) {
        if (PuppetController* puppet = stage->ModelAt(place))
            puppet->StopMotion();
    }
}

// Words

bool HomeVoices::ShowWords(const HomeVoiceCueInfo& line)
{
    // Also takes down the first speaker's box before the reply's words appear.
    CloseAllVoiceTextBox();
    if (tutorialUtil->IsPlayingGuidedTutorialMode())
        return false; // The guide has the word.
    const std::string text = audio->GetVoiceUserData(line.CueSheetName, line.CueName).Text.value_or("");
    VoiceTextBox* box = BoxFor(line);
    if (!box || text.empty())
        return false;
    box->Init(characterUtil->GetCharacterJpnName(line.CharacterId), text,
              characterUtil->GetCharacterColor(line.CharacterId));
    return true;
}

// Null means that there is no place for the words; ShowWords then reports false and no reading
// time is added.
VoiceTextBox* HomeVoices::BoxFor(const HomeVoiceCueInfo& line) const
{
    if (IsModelMode()) {
        if (pack->puppetCons[1].characterId == CharacterId{})
            return textBoxCardRight;
        const bool isLeft = pack->puppetCons[0].characterId == line.CharacterId;
        if (stage->StandsBack()) // Their heads are where the words would be.
            return isLeft ? textBoxCardLeft : textBoxCardRight;
        return isLeft ? textBoxModelLeft : textBoxModelRight;
    }
    // A card without a row is treated as having the zero value of the code. Anything but the three
    // places below gets no box.
    const auto* place =
        table->MstCharacterCardPositionHomeTable->TryFindByCharacterCardId(line.CharacterCardId);
    switch (place ? place->SpeechBubblePositionCode : SpeechBubblePositionCode{}) {
    case SpeechBubblePositionCode::Left:
        return textBoxCardLeft;
    case SpeechBubblePositionCode::Center:
        return textBoxCardMid;
    case SpeechBubblePositionCode::Right:
        return textBoxCardRight;
    default:
        return nullptr;
    }
}

void HomeVoices::CloseAllVoiceTextBox()
{
    for (VoiceTextBox* box : {textBoxModelLeft.Get(), textBoxModelRight.Get(), textBoxCardLeft.Get(),
                              textBoxCardRight.Get(), textBoxCardMid.Get()})
        box->Close();
}

void HomeVoices::SetTextBoxVisible(bool value)
{
    for (VoiceTextBox* box : {textBoxModelLeft.Get(), textBoxModelRight.Get(), textBoxCardLeft.Get(),
                              textBoxCardRight.Get(), textBoxCardMid.Get()})
        box->SetVisible(value);
}

} // namespace k7n::Home
