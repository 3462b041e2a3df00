/*
 * Shows the player's birthday bonus: the model gathers presents, costume, voice and name into one
 * BirthdayParty, and the view plays it. The model's AfterBind starts everything, through OnInit
 * when there are presents and through Close when there are none. The view then loads, fades in,
 * greets, waits for a tap, hands out the presents and calls OnClose, which leads back to Close.
 * Close removes the stored birthday, so the key stays until the celebration has run through, and
 * then asks for the next login bonus, passing the view's fade-out along.
 */
#include "game/bonuses/UserBirthdayLoginBonusScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/UtilStore.h"
#include "client/frame/services/Cards.h"
#include "client/media/AudioManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "client/ui/VoiceTextBox.h"
#include "client/user/UserData.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "game/bonuses/LoginBonusRibbon.h"
#include "game/bonuses/LoginUtil.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Items.h"
#include "schema/master/LoginBonuses.h"
#include "schema/master/Voices.h"
#include "schema/messages/Profile.h"

#include <algorithm>

namespace k7n::Home {

using engine::Tweens;

REGISTER_COMPONENT(UserBirthdayLoginBonusSceneView, View, popUpContainer, rootCanvasGroup,
                   contentRootCanvasGroup, curtain, puppetParent, voiceTextBox, birthdayAndUserNameText,
                   contentList, decoration)
REGISTER_COMPONENT(UserBirthdayLoginBonusSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr int RibbonText = 10100005;
constexpr double DecorationTime = 2; ///< Until the player's name is uncovered.

} // namespace

void UserBirthdayLoginBonusSceneModel::AfterBind()
{
    // An exception in Prepare leaves this party as it is here, without presents, so the scene
    // closes at once and the login sequence goes on.
    BirthdayParty party;
    try {
        party = Prepare();
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("the player's birthday can't be shown: ") + e.what());
    }
    Model::AfterBind();
    if (party.presents.empty())
        Close();
    else
        OnInit(std::move(party));
}

// Fills in the presents first, so both early returns below still hand over a party that can be
// shown, just with less to see and hear.
BirthdayParty UserBirthdayLoginBonusSceneModel::Prepare()
{
    const auto& pack = sceneDataPack->GetData<UserBirthdayLoginBonusSceneDataPack>();
    const ProfileInfo& profile = *userData->ProfileInfo;
    // Month 4 and day 9 give "4.9", followed by a wide space and the name as plain text.
    BirthdayParty party{.birthdayAndName = std::to_string(profile.BirthMonth) + "." +
                                           std::to_string(profile.BirthDay) + "　" +
                                           AsPlainText(std::string(profile.UserName)),
                        .fadeTime = pack.BackgroundFadeTime};
    const MstLoginBonusUserBirthday& bonus = table->MstLoginBonusUserBirthdayTable->FindByYear(pack.Year);
    for (const MstPresent& row : table->MstPresentTable->FindByPresentId(bonus.PresentId))
        party.presents.push_back({row.RewardTypeCode, row.RewardTargetId, row.RewardCount});

    const MstCharacterCard* card =
        table->MstCharacterCardTable->TryFindByCharacterCardId(profile.ProfileCharacterCardId);
    if (!card)
        return party; // Presents come all the same.
    const CharacterId character = card->CharacterId;
    if (const MstCostumeModel* costume = costumeUtil->GetMstFirstCostumeModel(character))
        party.costumeFile = costume->CostumeModelFileName;
    party.characterName = characterUtil->GetCharacterJpnName(character);
    party.characterColor = characterUtil->GetCharacterColor(character);
    const auto target = static_cast<HomeVoiceTargetId>(character);
    const auto greetings =
        table->MstHomeVoiceTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceCategory(
            HomeVoiceTypeCode::Character, target, HomeVoiceCategory::UserBirthDay);
    // Without a greeting the sheet and the cue stay empty, and the view takes the empty cue as the
    // sign to load and play no voice.
    if (!greetings.Any())
        return party;
    party.voiceSheet = Util::GetAnniversaryCharacterCueSheetName(character);
    party.voiceCue = greetings.First().VoiceCueName;
    // The motions are looked up by the number of the greeting that gave the cue, so both must come
    // from the same row.
    for (const MstHomeMotion& row :
         table->MstHomeMotionTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceNo(
             HomeVoiceTypeCode::Character, target, greetings.First().HomeVoiceNo))
        party.motions.emplace_back(row);
    return party;
}

void UserBirthdayLoginBonusSceneModel::Close()
{
    // The deletion is saved before the next bonus opens, so a restart from here on finds no stored
    // birthday.
    Util::Delete(LoginUtil::UserBirthdayKey);
    Util::Save();
    if (auto* sequence = FindLoginBonusSequence(*sceneLoader))
        sequence->OpenNextLoginBonus(OnRootCanvasFadeOut);
}

void UserBirthdayLoginBonusSceneView::Initialize()
{
    // Both groups start transparent: the root hides the scene while Celebrate loads, and the
    // content comes in later with a fade of its own.
    rootCanvasGroup->SetAlpha(0);
    contentRootCanvasGroup->SetAlpha(0);
    curtain->OnClick.Set(Bind(this, [this] { isTapped = true; }));
    // Celebrate fills just the first ShownPresents() cells; the others stay switched off from
    // here.
    for (const auto& cell : contentList)
        cell->GetNode().SetActive(false);
}

Task<> UserBirthdayLoginBonusSceneView::Celebrate(BirthdayParty value)
{
    party = std::move(value);
    birthdayAndUserNameText->SetText(party.birthdayAndName);
    for (std::size_t i = 0; i < ShownPresents(); ++i) {
        contentList[i]->Init({.reward = party.presents[i], .text = "プレゼント"});
        contentList[i]->FadeIn(0);
    }
    // Puppet and voice are awaited while the root is still transparent, so the greeting needn't
    // wait for them once the scene is visible.
    if (!party.costumeFile.empty())
        puppet = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
            party.costumeFile, puppetParent, {0, 0}, PuppetScene::UserBirthdayLoginBonus, false, true,
            DestroyToken());
    if (puppet)
        puppet->Fade(1, 0);
    if (!party.voiceCue.empty())
        co_await audio->AddCueSheet({party.voiceSheet, party.voiceSheet + ".acb", ""}, true, true,
                                    DestroyToken());
    if (auto* sequence = FindLoginBonusSequence(*sceneLoader))
        sequence->PreLoginBonusFadeOut();
    decoration->Play();
    // In milliseconds: a fade of 0.5 seconds gives (0.5 + 2) * 1000 = 2500. It is awaited after
    // the greeting, so even without a voice the decoration gets its time before a tap counts.
    const Task<> decorated =
        engine::Delay(static_cast<int>((party.fadeTime + DecorationTime) * 1000), DestroyToken());
    co_await Tweens::Fade(rootCanvasGroup, 1, party.fadeTime).Wait();
    Tweens::Fade(contentRootCanvasGroup, 1, 2.0F / 3);
    // Nobody interrupts a birthday greeting.
    co_await Greet();
    co_await decorated;
    // Taps made during the fade and the greeting are dropped here, so the wait needs a fresh one.
    isTapped = false;
    co_await engine::WaitUntil([this] { return isTapped; }, DestroyToken());
    for (std::size_t i = 0; i < ShownPresents(); ++i)
        contentList[i]->SetMark(true);
    co_await engine::Delay(333, DestroyToken());
    co_await ShowRibbons();
    OnClose();
}

Task<> UserBirthdayLoginBonusSceneView::Greet()
{
    const Ref<SoundPlayerInfo> voice =
        party.voiceCue.empty()
            ? nullptr
            : audio->PlayVoiceWithInfo(party.voiceSheet, party.voiceCue, {}, true, DestroyToken());
    // Without a voice the greeting ends at once, with no motions and no text, and Celebrate goes
    // on.
    if (!voice)
        co_return;
    const Own<engine::AudioPlayer> player = voice->Player;
    // The motions run beside the voice and aren't awaited, so the greeting lasts as long as the
    // voice does.
    if (puppet)
        puppet->SetPuppetMotions(party.motions, player.Get(), DestroyToken()).Forget();
    const std::string text = audio->GetVoiceUserData(party.voiceSheet, party.voiceCue).Text.value_or("");
    if (!text.empty())
        voiceTextBox->Init(party.characterName, text, party.characterColor);
    co_await AudioManager::WaitUntilEnd(player.Get(), DestroyToken());
}

std::size_t UserBirthdayLoginBonusSceneView::ShownPresents() const
{
    // With 3 cells and 5 presents this gives 3, and with 5 cells and 3 presents also 3, so an
    // index below it fits both lists.
    return std::min(contentList.size(), party.presents.size());
}

Task<> UserBirthdayLoginBonusSceneView::ShowRibbons()
{
    for (std::size_t i = 0; i < ShownPresents(); ++i) {
        const Ref<LoginBonusRibbon> ribbon = popUpContainer->CreatePopup<LoginBonusRibbon>();
        ribbon->Init(party.presents[i], RibbonText);
        // The reference turns null once the popup is gone, so the ribbons come up one after
        // another.
        co_await engine::WaitUntil([&] { return !ribbon; }, DestroyToken());
    }
}

Task<> UserBirthdayLoginBonusSceneView::RootCanvasFadeOut()
{
    // Input is shut off before the fade begins, so nothing can be tapped on the way out. If the
    // model closed without OnInit, the party's fade time is still 0.
    rootCanvasGroup->SetInteractable(false);
    rootCanvasGroup->SetBlocksRaycasts(false);
    return Tweens::Fade(rootCanvasGroup, 0, party.fadeTime).Wait();
}

} // namespace k7n::Home
