/*
 * Shows what a card gains with its next revision rank, lists the rewards of its ranks, and
 * celebrates a new rank. The view redraws itself from the user's card data and passes button
 * presses to delegates that its owner sets. The animation pop-up reduces the rewards to a single
 * one, and that choice decides the illustration, the stage and the animator state. The pop-ups
 * that take a closing callback keep it in onClose until the curtain or button hands it to Leave.
 */
#include "game/cardscreens/enhance/RevisionTab.h"

#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/media/AudioManager.h"
#include "client/models/PuppetController.h"
#include "client/models/PuppetPlacement.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/Sound.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Profile.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardEnhanceRevisionView, ViewBaseInCardEnhance, pips, revisionRankText,
                   revisionNextRankText, revisionSumParamText, revisionNextSumParamText, presentObjList,
                   rewardContentIcons, itemContentPrefab, enhanceCoinUseBar, revisionConditionObj,
                   revisionConditionText, levelUpPanel, completeObj, okBtn, rewardInfoButton)
REGISTER_COMPONENT(CardEnhanceRevisionRewardContent, LoopContentBase<RevisionRewardInfo>, revisionRankText,
                   rewardContentIcons)
REGISTER_COMPONENT(CardEnhanceRevisionRewardContentLoop, ContentLoopVertical<RevisionRewardInfo>)
REGISTER_COMPONENT(CardEnhanceRevisionRewardInfoPopUp, PopUpBase, closeButton, contentLoop)
REGISTER_COMPONENT(CardEnhanceRevisionThreePopUp, PopUpBase, okBtn)
REGISTER_COMPONENT(CardEnhanceRevisionAnimationPopUp, PopUpBase, animator, cardIllustAnimation, rankUpText,
                   pips, stage, cardLight, puppetParent, places, skeletalParent, pinImage, touchBlockObj)

namespace {

// Fills the icons from the front and hides the rest: with four icons and two rewards, the first
// two are set and the last two switched off. Rewards beyond the number of icons are not shown.
void ShowRewards(const std::vector<Ref<GeneralRewardContentIcon>>& icons,
                 const std::vector<GeneralRewardContent>& rewards, bool canTap)
{
    for (std::size_t i = 0; i < icons.size(); ++i) {
        icons[i]->GetNode().SetActive(i < rewards.size());
        if (i < rewards.size())
            icons[i]->SetIcon(rewards[i], canTap).Forget();
    }
}

template <class T>
Own<Item::ReceiveData> FirstOf(const std::vector<Own<Item::ReceiveData>>& rewards)
{
    // The run-time type decides, so the first reward of kind T in list order wins, and null means
    // there is none. The list is const, so it keeps its own handle and the caller gets a copy.
    const auto found = std::ranges::find_if(
        rewards, [](const auto& reward) { return dynamic_cast<const T*>(reward.Get()) != nullptr; });
    return found == rewards.end() ? nullptr : *found;
}

} // namespace

// The tab.

void CardEnhanceRevisionView::Initialize()
{
    // The delegates are looked up when the button is pressed, so the owner may set or replace them
    // after Initialize.
    okBtn->OnClick.Set(Bind(this, [this] { CardRevisionAction(); }));
    rewardInfoButton->OnClick.Set(Bind(this, [this] { OpenRewardInfoAction(); }));
}

void CardEnhanceRevisionView::RefreachCardInfo()
{
    ViewBaseInCardEnhance::RefreachCardInfo();
    const CharacterCardId id = CardId();
    const RevisionRank rank = cardUserInfo->RevisionRank;
    // The ceiling is the rank possible with four limit breaks, whatever the card has now. A card
    // held back only by missing limit breaks therefore does not count as complete.
    const RevisionRank full = cardUtil->GetCardRevisionMaxRank(id, LimitBreakCount::Four);
    const bool isFull = rank >= full;
    // Never steps past the ceiling: with a ceiling of 4, rank 3 gives 4 and rank 4 stays 4.
    const RevisionRank next = isFull ? full : static_cast<RevisionRank>(Number(rank) + 1);
    pips->ShowRevision(id, rank);
    revisionRankText->SetText(std::to_string(Number(rank)));
    Show(revisionNextRankText, std::to_string(Number(next)), Change::Gain);
    revisionSumParamText->SetText(Util::GroupDigits(SumOf(cardUtil->GetAllCardParam(id))));
    // Experience and limit breaks stay as they are and only the rank changes, so the difference
    // between the two sums is the gain of the rank alone.
    const auto after =
        cardUtil->CalAllCardParam(id, cardUserInfo->CardLevelTotalExp, next, cardUserInfo->LimitBreakCount);
    Show(revisionNextSumParamText, Util::GroupDigits(SumOf(after)), Change::Gain);
    SetRewardContentIcons(next);

    const EnhanceStep step = cardUtil->IsRevisionEnhanceable(id);
    enhanceCoinUseBar->SetCoin(step.costCoin);
    revisionConditionObj->SetActive(step.hasCondition);
    revisionConditionText->SetText(step.condition);
    for (const auto& present : presentObjList)
        present->SetActive(!isFull);
    completeObj->SetActive(isFull);
    levelUpPanel->SetActive(!isFull);
    // The button follows the step's own truth value, while the panels above follow isFull.
    step ? okBtn->ShowButton() : okBtn->HideButton();
}

void CardEnhanceRevisionView::SetRewardContentIcons(RevisionRank rank)
{
    ShowRewards(rewardContentIcons, cardUtil->GetRevisionRewardList(CardId(), rank), false);
}

// The list of all rewards.

void CardEnhanceRevisionRewardContent::ShowData()
{
    revisionRankText->SetText(
        Util::ReplaceAll(textUtil->GetText(60200083), "{0}", std::to_string(Number(info.RevisionRank))));
    ShowRewards(rewardContentIcons, info.RewardContentList, true);
}

void CardEnhanceRevisionRewardInfoPopUp::Open(CharacterCardId card)
{
    std::vector<RevisionRewardInfo> ranks;
    // One row per rank, in the order in which GetRevisionRewardAllList yields them.
    for (const auto& [rank, rewards] : cardUtil->GetRevisionRewardAllList(card))
        ranks.push_back({rank, rewards});
    contentLoop->Init(std::move(ranks));
    closeButton->OnClick.Set(Bind(this, &CardEnhanceRevisionRewardInfoPopUp::CurtainCallBack));
    OpenWindow().Forget();
}

void CardEnhanceRevisionThreePopUp::Open(Delegate<void()> callBack)
{
    // Stored before the window opens, because both the button and the curtain end in
    // CurtainCallBack, which passes it on.
    onClose = std::move(callBack);
    okBtn->OnClick.Set(Bind(this, &CardEnhanceRevisionThreePopUp::CurtainCallBack));
    OpenWindow().Forget();
}

// The celebration.

Own<Item::ReceiveData> CardEnhanceRevisionAnimationPopUp::GetMainReceiveData(const Rewards& rewards)
{
    // The kind outranks the place in the list: a costume model beats a small costume, which beats
    // a pin. A list of pin, then small costume, gives the small costume.
    if (auto costume = FirstOf<Item::ReceiveCostumeModelData>(rewards))
        return costume;
    if (auto costume = FirstOf<Item::ReceiveCostumeMiniData>(rewards))
        return costume;
    return FirstOf<Item::ReceivePinData>(rewards);
}

void CardEnhanceRevisionAnimationPopUp::Open(CharacterCardId card, const Rewards& rewards,
                                             Delegate<void()> closeAction)
{
    onClose = std::move(closeAction);
    // The rank is read back from the card, so the user data must already hold the new rank when
    // this is called. At rank three the rewards are passed over, even a costume. Null then stands
    // for the live clip, and Run treats an empty choice at other ranks the same way.
    const bool isLiveClip = cardUtil->GetCardRevisionRank(card) == RevisionRank::Three;
    Run(card, isLiveClip ? nullptr : GetMainReceiveData(rewards)).Forget();
}

Task<> CardEnhanceRevisionAnimationPopUp::Run(CharacterCardId card, Own<Item::ReceiveData> reward)
{
    audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "revision_bgm"}).Forget();
    const RevisionRank rank = cardUtil->GetCardRevisionRank(card);
    rankUpText->SetText(textUtil->GetText(rank == RevisionRank::Four ? 60200085 : 60200084));
    pips->ShowRevision(card, rank);
    stage->SetActive(reward != nullptr);
    cardLight->Show(card);
    // Hidden first, since only the pin branch below switches it on.
    pinImage->GetNode().SetActive(false);
    cardIllustAnimation->Init(true, true);
    // Without a reward the illustration itself is the show and fills the screen; with one, the
    // home version leaves room for the stage.
    cardIllustAnimation->SetCharacterCard(card, reward ? CardIllustType::Home : CardIllustType::FullScreen,
                                          !reward);
    OpenWindow().Forget();
    const CharacterId character = table->MstCharacterCardTable->FindByCharacterCardId(card).CharacterId;
    audio->PlayVoice(Util::GetGeneralCharacterCueSheetName(character), "vo_training_revision");

    // Stays as it is when there is no reward.
    std::string_view state = "revision_03";
    if (const auto* costume = dynamic_cast<const Item::ReceiveCostumeModelData*>(reward.Get())) {
        state = "revision_01";
        // Not awaited: the animation starts at once and the puppet fades in when it has loaded.
        SetPuppet(costume->CostumeModelId).Forget();
    } else if (const auto* mini = dynamic_cast<const Item::ReceiveCostumeMiniData*>(reward.Get())) {
        state = "revision_01";
        SetMiniChara(mini->CostumeMiniId).Forget();
    } else if (const auto* pin = dynamic_cast<const Item::ReceivePinData*>(reward.Get())) {
        state = "revision_04";
        pinImage->GetNode().SetActive(true);
        pinPicture.Show(pinImage, table->MstPinTable->FindByPinId(pin->PinId).PinFileName,
                        engine::Sprite::TryLoad("icons/pin"));
    }
    // Only the full-screen illustration is waited for, as the animation would otherwise start
    // without its main picture.
    if (!reward)
        co_await cardIllustAnimation->WaitLoadIllust();
    co_await animator->PlayToEnd(state, 0, DestroyToken());
    // Released only after the state has played to its end.
    touchBlockObj->SetActive(false);
}

Task<> CardEnhanceRevisionAnimationPopUp::SetPuppet(CostumeModelId id)
{
    const MstCostumeModel& costume = table->MstCostumeModelTable->FindByCostumeModelId(id);
    auto* puppet = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
        costume.CostumeModelFileName, puppetParent, places->GetPosByCharacterId(costume.CharacterId),
        PuppetScene::Revision, false, true, DestroyToken());
    // Without a puppet there is nothing to sort or fade, and the rest of the pop-up goes on
    // without it.
    if (!puppet)
        co_return;
    puppet->Get<engine::Canvas>()->SetOverrideSorting(false); // Behind the words, but before the rays.
    puppet->Fade(1, 0.3F);
}

Task<> CardEnhanceRevisionAnimationPopUp::SetMiniChara(CostumeMiniId id)
{
    // Placement and size are fixed here, unlike the puppet's place, which is looked up by
    // character.
    co_await SkeletalManager::GenerateCharacterSkeletal(*GetScene()->GetContainer(), id, skeletalParent,
                                                        {0, -215}, 0.13F, "UI", 21001, "Idle_Loop", true,
                                                        DestroyToken());
}

void CardEnhanceRevisionAnimationPopUp::CurtainCallBack()
{
    // A second tap while the pop-up is leaving would play the sound again and hand onClose to
    // Leave twice.
    if (IsLeaving())
        return;
    // Run replaced the music with the revision theme, so closing has to bring the home theme back.
    audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "home_bgm"}).Forget();
    PlaySE(CommonSE::Decision);
    Leave(onClose).Forget();
}

} // namespace k7n::CardScreens
