/*
 * Turns a player's taps into a count that is kept on the server, and answers with words and
 * presents. The view passes each tap to the model, which counts it at once and reports back
 * through OnProgress and OnAnswer. When the taps pause, OnQuiet starts Save, which sends the
 * total, reads the user's record anew and opens reward windows. The shown number includes taps not
 * yet saved, while words and answers depend on saved ones. Reaching a milestone sets isWaiting,
 * which blocks the button until Save is through. Meanwhile FollowDays follows the calendar and
 * finally closes the screen.
 */
#include "game/events/Campaign_BirthDayScene.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/media/AudioManager.h"
#include "client/models/PuppetManager.h"
#include "client/models/PuppetPlacement.h"
#include "client/net/ApiManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/VoiceTextBox.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/anim/Particles.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/core/Once.h"
#include "engine/math/Random.h"
#include "engine/models/Puppet.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/events/EventPopUps.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/messages/Characters.h"

namespace k7n::Campaign {

REGISTER_COMPONENT(CampaignBirthDayPresentContent, Component, presentIcon, lockObj, checkObj)
REGISTER_COMPONENT(Campaign_BirthDaySceneView, CampaignSceneBase, defaultCanvasFadeController, niceButton,
                   niceCountText, particleParent, heartParticle, puppetParent, puppetCharacterPosAndScaleData,
                   presentContents, voiceTextBox)
REGISTER_COMPONENT(Campaign_BirthDaySceneLifeTimeScope, MVPLifetimeScope)

namespace {

// In the order shared by received, the days in IsDue and the rewards in ShowRewards: three days,
// then the secret one. They have to change together.
constexpr std::array<std::uint32_t, 4> CHECK_POINT_COUNT{
    CampaignConstants::CharacterBirthdayPresentTapCountDay1,
    CampaignConstants::CharacterBirthdayPresentTapCountDay2,
    CampaignConstants::CharacterBirthdayPresentTapCountDay3,
    CampaignConstants::CharacterBirthdayPresentTapCountSecret};

constexpr int BehindTheScreen = -5;

/// In seconds; 0 for a motion that the model doesn't know, or that never ends.
double LengthOf(const PuppetController& model, std::string_view name)
{
    const auto* motion = model.GetPuppet() ? model.GetPuppet()->Asset()->FindMotion(name) : nullptr;
    return motion && !motion->loops ? motion->length : 0;
}

} // namespace

// Counting

void Campaign_BirthDaySceneModel::Initialize()
{
    character = sceneDataPack->GetData<Campaign_BirthDaySceneDataPack>().id;
    // Taken once from the server's clock: records, words and rewards are looked up with the year
    // in which the screen was opened, even if it stays open past New Year.
    year = TimeManager::GetActualServerTime().Year();
    LoadRecord();
}

void Campaign_BirthDaySceneModel::AfterBind()
{
    Model::AfterBind();
    ShowProgress();
}

/// Who hasn't congratulated yet has no record.
void Campaign_BirthDaySceneModel::LoadRecord()
{
    const auto record = userData->UserCampaignTable->FindByCharacterIdAndYear(character, year);
    if (!record)
        return;
    // Confirm also clears the taps that were under way, while those made during the call stay
    // fresh and go with the next one.
    taps.Confirm(record->TapCount);
    received = {record->ReceivedRewardDay1, record->ReceivedRewardDay2, record->ReceivedRewardDay3,
                record->ReceivedRewardSecretPin};
}

/// Its day has come, and all that it takes is taps.
bool Campaign_BirthDaySceneModel::IsDue(std::size_t present) const
{
    // The secret present can be earned from the day before on, like the first. The comparison
    // relies on the BirthdayStatus values following each other in time, so a present stays due on
    // the later days.
    constexpr std::array days{BirthdayStatus::DayBefore, BirthdayStatus::Birthday, BirthdayStatus::DayAfter,
                              BirthdayStatus::DayBefore};
    return !received[present] && charaUtil->GetBirthdayPassingType(character) >= days[present];
}

// Works out the state of the three visible presents; the secret one is left out. A present appears
// as got as soon as the shown count reaches its mark, before the server has confirmed it. One that
// is received stays so whatever the day.
void Campaign_BirthDaySceneModel::ShowProgress()
{
    BirthdayProgress progress{.count = taps.Shown(), .isWaiting = isWaiting};
    for (std::size_t i = 0; i < progress.presents.size(); ++i) {
        const bool isReached = IsDue(i) && taps.Shown() >= CHECK_POINT_COUNT[i];
        progress.presents[i] = received[i] || isReached ? PresentState::PresentGet
                               : IsDue(i)               ? PresentState::Hide
                                                        : PresentState::Present_Lock;
    }
    OnProgress(progress);
}

void Campaign_BirthDaySceneModel::Tap()
{
    const std::uint32_t nextWords = NextWords();
    taps.Tap();
    // With 40 taps saved and new words at 50, the tap that brings the shown count to 50 blocks the
    // button, so that nobody taps on past the mark. Save lifts this again.
    isWaiting = nextWords != 0 && taps.Shown() >= nextWords;
    for (std::size_t i = 0; i < CHECK_POINT_COUNT.size(); ++i)
        isWaiting = isWaiting || (IsDue(i) && taps.Shown() >= CHECK_POINT_COUNT[i]);
    ShowProgress();
    if (const BirthdayAnswer answer = PickAnswer(); answer.motion)
        OnAnswer(answer);
}

// Saving

Task<> Campaign_BirthDaySceneModel::Save()
{
    // A second call returns at once; the loop of the one that is running picks up the fresh taps
    // instead.
    const engine::Once turn(isSaving);
    if (!turn)
        co_return;
    while (taps.HasFresh()) {
        // The presents and the next words are noted before the call because it changes them: a
        // present that turns from false to true gets a window, and words whose mark is now reached
        // get a message.
        const Received before = received;
        const std::uint32_t nextWords = NextWords();
        // A failed call has put its taps back among the fresh ones, so going on would send the
        // same again without end.
        if (!co_await TapCountSaveApi())
            break;
        // After the screen is gone, what is left of the taps is still sent, but no more windows
        // are opened.
        if (IsDestroyed())
            continue;
        co_await ShowRewards(before);
        if (nextWords != 0 && taps.Saved() >= nextWords)
            OnNewWords(nextWords);
    }
    isWaiting = false;
    ShowProgress();
}

Task<bool> Campaign_BirthDaySceneModel::TapCountSaveApi()
{
    // Send moves the fresh taps to those under way and gives the new total, not the difference: 40
    // saved and 7 fresh make 47. Taps made during the call are counted as fresh from 0 again.
    const auto call = engine::New<CharacterBirthdayTapCountSetAPI>(
        CharacterBirthdayTapCountSetInParam{.CharacterId = character, .TapCount = taps.Send()});
    // The player taps on meanwhile. What comes too late is told by the screen.
    const bool isOver = charaUtil->GetBirthdayPassingType(character) == BirthdayStatus::None;
    const bool isSaved =
        static_cast<bool>(co_await apiManager->Send(call, {.ignoreErrorPopUp = isOver, .isLoading = false}));
    if (isSaved)
        LoadRecord();
    else
        taps.TakeBack();
    co_return isSaved;
}

/// One window for each present that has come.
Task<> Campaign_BirthDaySceneModel::ShowRewards(const Received& before)
{
    const MstCharacterBirthday* const birthday =
        table->MstCharacterBirthdayTable->TryFindByCharacterIdAndYear(character, year);
    if (!birthday)
        co_return;
    const std::array rewards{birthday->TapRewardDay1, birthday->TapRewardDay2, birthday->TapRewardDay3,
                             birthday->TapRewardSecretPin};
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        if (before[i] || !received[i])
            continue;
        Item::ItemReceiveSceneDataPack pack;
        pack.ReceiveDataList = rewardUtil->ReceivedRewards(rewards[i]);
        if (pack.ReceiveDataList.empty())
            continue;
        pack.WindowType = Item::ItemReceiveWindowType::Single;
        pack.ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::BirthDayCampaign;
        pack.openSeType = CommonSE::BigDecision;
        pack.updater = this;
        // Each window needs a new source, made before it opens, since a result set for the last
        // one would end the wait at once. OnClickItemReceiveSceneOkOrCurtainButton sets the
        // result.
        rewardClosed = {};
        sceneLoaderManager->OpenItemReceiveScene(std::move(pack));
        co_await rewardClosed.GetTask();
    }
}

// Answers

std::uint32_t Campaign_BirthDaySceneModel::NextWords() const
{
    std::uint32_t next = 0;
    for (const auto& words :
         table->MstCharacterBirthdayMiniGameTextTable->FindByCharacterIdAndYear(character, year)) {
        // Finds the lowest mark above the saved count: with marks at 10, 30 and 60 and 30 taps
        // saved, it is 60; from 60 saved on, the result stays 0.
        if (words.StartTapCount > taps.Saved() && (next == 0 || words.StartTapCount < next))
            next = words.StartTapCount;
    }
    return next;
}

/// Never the same twice in a row: rather nothing.
BirthdayAnswer Campaign_BirthDaySceneModel::PickAnswer()
{
    std::vector<BirthdayAnswer> answers;
    for (const auto& motion :
         table->MstCharacterBirthdayMiniGameMotionTable->FindClosestByCharacterIdAndYear(character, year)) {
        const auto* const words = table->MstCharacterBirthdayMiniGameTextTable
                                      ->TryFindByCharacterIdAndYearAndCharacterBirthdayTextNo(
                                          character, year, motion.CharacterBirthdayTextNo);
        // Motions are told apart by address, and the pointers live on in the answer and in
        // lastMotion, so the rows must stay in place. If a single motion is open, it is given once
        // and then not again until another opens.
        if (words && words->StartTapCount <= taps.Saved() && &motion != lastMotion)
            answers.push_back({&motion, words});
    }
    if (answers.empty())
        return {};
    const BirthdayAnswer answer = engine::Random::Common().OneOf(answers);
    lastMotion = answer.motion;
    return answer;
}

// The screen

void CampaignBirthDayPresentContent::RefreshIcon(PresentState state)
{
    const bool isGot = state == PresentState::PresentGet;
    presentIcon->SetColor(engine::Color::FromRgb(isGot ? 0xD5D5FF : 0x5C5896));
    lockObj->SetActive(state == PresentState::Present_Lock);
    checkObj->SetActive(isGot);
}

void Campaign_BirthDaySceneView::Initialize()
{
    CampaignSceneBase::Initialize();
    niceButton->OnClick.Set(Bind(this, &Campaign_BirthDaySceneView::Tap));
}

void Campaign_BirthDaySceneView::AfterBind()
{
    SetUpCampaign();
    const MstCharacterBirthday* const birthday =
        table->MstCharacterBirthdayTable->TryFindByCharacterIdAndYear(
            Pack().id, TimeManager::GetActualServerTime().Year());
    if (birthday)
        pictures[1].Show(logo, birthday->CampaignLogoFileName);
    limitTimeText->SetText(GetDate());
    defaultCanvasFadeController->Show().Forget();
    SetPuppet().Forget();
    FollowDays().Forget();
}

/// Each day's present can be earned from midnight on, also by who looks on. In the end, there is nothing left
/// to celebrate.
Task<> Campaign_BirthDaySceneView::FollowDays()
{
    const CancellationToken token = DestroyToken();
    BirthdayStatus day = characterUtil->GetBirthdayPassingType(Pack().id);
    for (;;) {
        co_await engine::Delay(500, token);
        const BirthdayStatus today = characterUtil->GetBirthdayPassingType(Pack().id);
        // While another scene is on top, the old day is kept, so the change is dealt with once the
        // player is back here.
        if (today == day || HistoryManager::GetLastLoadedSceneName() != "Campaign_BirthDayScene")
            continue;
        day = today;
        if (day == BirthdayStatus::None)
            break;
        OnNewDay();
    }
    Event::SetUsable(*niceButton, false);
    co_await errorManager->Tell({.titleText = textUtil->GetText(70300000),
                                 .wintext = textUtil->GetText(2000370003),
                                 .Button1Text = textUtil->GetText(100028)});
    if (!IsDestroyed())
        co_await LeaveScreen();
}

std::string Campaign_BirthDaySceneView::GetDate() const
{
    const auto [start, end] = characterUtil->CharacterBirthDayDate(Pack().id);
    return start.Format("yyyy.M.d H:mm - ") +
           end.Format(start.Year() == end.Year() ? "M.d H:mm" : "yyyy.M.d H:mm");
}

Task<> Campaign_BirthDaySceneView::SetPuppet()
{
    const MstCostumeModel* const costume = costumeUtil->GetMstFirstCostumeModel(Pack().id);
    if (!costume)
        co_return;
    // Until this is done, or if there is no model, puppet stays null; whoever uses it has to check
    // first.
    puppet = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
        costume->CostumeModelFileName, puppetParent,
        puppetCharacterPosAndScaleData->GetPosByCharacterId(Pack().id), PuppetScene::Campaign_BirthDay, false,
        true, DestroyToken());
    if (!puppet)
        co_return;
    puppet->SetLayer(BehindTheScreen);
    puppet->Fade(1, 0.25F);
}

void Campaign_BirthDaySceneView::ShowProgress(const BirthdayProgress& progress)
{
    niceCountText->SetText(std::to_string(progress.count));
    niceCountText->SetColor(
        engine::Color::FromRgb(progress.count < BirthdayTaps::Most ? 0xFFFFFF : 0xFFC02D));
    for (std::size_t i = 0; i < std::min(presentContents.size(), progress.presents.size()); ++i)
        presentContents[i]->RefreshIcon(progress.presents[i]);
    // True when the two disagree: waiting with an enabled button, or not waiting with a disabled
    // one. SetUsable is thus called only when something changes.
    if (progress.isWaiting == niceButton->IsEnabled())
        Event::SetUsable(*niceButton, !progress.isWaiting);
}

void Campaign_BirthDaySceneView::Tap()
{
    audio->PlaySE("local_se", "nice_get");
    ShowHeart();
    OnTap();
    // Has to follow every tap, since the Save it leads to is what lifts isWaiting. Five taps 100
    // ms apart cause one OnQuiet, 300 ms after the fifth.
    WaitForQuiet(waiting.Renew()).Forget();
}

/// In the character's colour, a lighter one or white.
void Campaign_BirthDaySceneView::ShowHeart()
{
    engine::Node* const heart = engine::Instantiate(*heartParticle, particleParent);
    heart->Get<engine::ParticleSystem>()->SetStartColor(characterUtil->GetCharacterColor(Pack().id), {});
    heart->SetActive(true);
    engine::Tweens::DelayedCall(3, [node = Ref<engine::Node>(heart)] {
        if (node)
            node->Destroy();
    });
}

Task<> Campaign_BirthDaySceneView::WaitForQuiet(CancellationToken token)
{
    co_await engine::Delay(300, token);
    OnQuiet();
}

/// One answer at a time; taps that come meanwhile count all the same.
Task<> Campaign_BirthDaySceneView::ControlAnimationPlayback(BirthdayAnswer answer)
{
    const engine::Once turn(isAnswering);
    if (!turn)
        co_return;
    voiceTextBox->Init(characterUtil->GetCharacterJpnName(Pack().id), answer.words->Text,
                       characterUtil->GetCharacterColor(Pack().id));
    voiceTextBox->SetVisible(true);
    double seconds = answer.words->TextPlayTime;
    if (puppet) {
        const PuppetMotionData motion(*answer.motion);
        // The longer one counts: words of 2 seconds with a motion of 3.5 keep the box open for
        // 3500 ms. A looping motion counts as 0, so the words decide.
        seconds = std::max(seconds, LengthOf(*puppet, motion.Body));
        puppet->SetPuppetMotions({motion}, nullptr, DestroyToken()).Forget();
    }
    co_await engine::Delay(static_cast<int>(seconds * 1000), DestroyToken());
    if (puppet)
        puppet->StopMotion();
    voiceTextBox->SetVisible(false);
    // isAnswering stays set during this last second as well, which keeps a gap between two
    // answers.
    co_await engine::Delay(1000, DestroyToken());
}

void Campaign_BirthDaySceneView::ReleaseThinkingPopup(std::uint32_t count)
{
    errorManager->ShowWindow(PopUpType::Default, {.titleText = Util::ReplaceAll(textUtil->GetText(90600001),
                                                                                "{0}", std::to_string(count)),
                                                  .wintext = textUtil->GetText(90600002),
                                                  .Button1Text = textUtil->GetText(100028)});
}

} // namespace k7n::Campaign
