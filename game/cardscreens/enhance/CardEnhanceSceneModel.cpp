/*
 * Carries out the player's choices on the enhancement screen. Each step follows one path: build a
 * request, pass it through `Send`, stop if that gives false, otherwise call `RefreshCardInfo` and
 * raise the delegate that plays the animation. `Send` lets one request through at a time and plays
 * the sound, so sound comes before numbers and numbers before the show. Windows for returned
 * items, rewards or new stories are passed along as continuations, so that they open after the
 * effect and not over it.
 */
#include "client/assets/LoadFiles.h"
#include "client/assets/Resources.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Stories.h"
#include "client/media/Movies.h"
#include "client/net/Api.h"
#include "client/net/Endpoints.h"
#include "client/ui/Sound.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Once.h"
#include "game/cardscreens/enhance/CardEnhanceScene.h"
#include "schema/ITable.h"
#include "schema/master/CardItems.h"
#include "schema/master/Cards.h"
#include "schema/master/Items.h"
#include "schema/messages/CardGrowth.h"

namespace k7n::CardScreens {

using TextType = Item::ItemReceiveWindowTextType;

namespace {

// Turns each pair of item and count into one entry, in the same order: {A: 3, B: 1} becomes two
// entries with `costCount` 3 and 1.
UsedItems ToUsedItems(const ItemCounts& costs)
{
    UsedItems items;
    for (const auto& [id, count] : costs) {
        auto item = engine::New<CardEnhanceUsedItemData>(id);
        item->costCount = count;
        items.push_back(std::move(item));
    }
    return items;
}

// A template because the level and story tables have different row types; it needs only `ItemId`
// and `CostCoin` from them.
template <class Row>
Own<CardEnhanceExpItemData> ToExpItem(const Row& row)
{
    auto item = engine::New<CardEnhanceExpItemData>(row.ItemId);
    item->costCoinPerOne = row.CostCoin;
    return item;
}

} // namespace

void CardEnhanceSceneModel::Initialize()
{
    // Checked before anything is built, since the later steps read the player's row for this card
    // without testing it for null.
    const auto owned = userData->UserCharacterCardTable->FindById(CardId());
    if (!owned)
        throw std::out_of_range("the player doesn't have card " + EnumText(CardId()));
    enhanceCardData = engine::New<EnhanceCardData>();
    enhanceCardData->CharacterCardId = CardId();
    enhanceCardData->duplicatedCardCount = owned->DuplicatedCardCount;
}

void CardEnhanceSceneModel::AfterBind()
{
    // Goes first, because the tabs take their card id from this object and the lists and refreshes
    // below rely on it.
    SetEnhanceCardData(enhanceCardData);

    const auto attribute = table->MstCharacterCardTable->FindByCharacterCardId(CardId()).CardAttributeCode;
    ExpItems levelItems;
    for (const MstItemCardLevelExp& row : table->MstItemCardLevelExpTable->All()) {
        // Items meant for another attribute are left out, so the player can't choose something
        // that doesn't suit this card.
        if (row.CardAttributeCode == attribute || row.CardAttributeCode == CardAttributeCode::All)
            levelItems.push_back(ToExpItem(row));
    }
    SetLevelItemList(std::move(levelItems));
    ExpItems storyItems;
    for (const MstItemCardStoryLevelExp& row : table->MstItemCardStoryLevelExpTable->All())
        storyItems.push_back(ToExpItem(row));
    SetStoryLevelItemList(std::move(storyItems));

    // Needs no films, so the tabs already hold their numbers while `Appear` is still loading.
    RefreshCardInfo();
    Begin(Appear());
}

Task<> CardEnhanceSceneModel::Appear()
{
    // Everything below waits for the films, so the tab opens only when they are there to be
    // played.
    co_await LoadSpSkillMovie();
    OpenTabTypeAction(Pack().OpenTabType);
    // Called here and not in the override above, so that the base's part waits for the films and
    // the opened tab too.
    Model::AfterBind();
    if (Pack().UIIsFading)
        FadeInUI();
}

Task<> CardEnhanceSceneModel::LoadSpSkillMovie()
{
    std::vector<std::string> files;
    // A card may have an SP skill, a combination variant, both or neither; each that exists adds
    // its film.
    if (const auto skill = cardUtil->TryGetCardSpSkillDetails(CardId()))
        files.push_back(MovieToPlay::ConvertToValidFileName(skill->MovieFileName));
    if (const auto variant = cardUtil->TryGetCardSpSkillWithCombiDetails(CardId()))
        files.push_back(MovieToPlay::ConvertToValidFileName(variant->MovieFileName));
    // A skill without a film leaves an empty name, which must not reach the loader.
    std::erase(files, "");
    // This is no coroutine: it hands on the loader's own task, or an empty one when there is
    // nothing to load.
    return files.empty() ? Task<>() : LoadFiles<MovieResource>(std::move(files));
}

void CardEnhanceSceneModel::RefreshCardInfo()
{
    const CharacterCardId id = CardId();
    SetAutoSkillLevelItemList(ToUsedItems(cardUtil->GetAutoSkillLevelUpItemList(id)));
    SetSpSkillLevelItemList(ToUsedItems(cardUtil->GetSpSkillLevelUpItemList(id)));
    SetCombinationLevelItemList(ToUsedItems(cardUtil->GetCombinationLevelUpItemList(id)));
    SetLimitBreakItemList(ToUsedItems(cardUtil->GetLimitBreakItemList(id)));
    SetRevisionItemList(ToUsedItems(cardUtil->GetRevisionItemList(id)));
    // Comes last, so that the views draw with the cost lists that were set just above.
    RefreachAllViewCardInfo();
}

// Ways out.

void CardEnhanceSceneModel::ReturnScene()
{
    LeaveScreen().Forget();
}
void CardEnhanceSceneModel::OpenCardDetailsScene()
{
    sceneLoaderManager->OpenCardDetailsScene(enhanceCardData);
}
void CardEnhanceSceneModel::OpenFullScreenScene()
{
    sceneLoaderManager->OpenCardFullScreenScene(enhanceCardData);
}
void CardEnhanceSceneModel::OpenStoryScene()
{
    sceneLoaderManager->OpenCharacterCardStorySectionSelectScene(CardId());
}

void CardEnhanceSceneModel::OpenItemReceiveScene(std::vector<Own<Item::ReceiveData>> items, TextType text,
                                                 Delegate<void()> closeAction)
{
    // Chosen before the list is moved away below. One item gives `Single` and any other number
    // `Multi`; the callers don't open the window for an empty list.
    const auto window =
        items.size() == 1 ? Item::ItemReceiveWindowType::Single : Item::ItemReceiveWindowType::Multi;
    sceneLoaderManager->OpenItemReceiveScene({.ReceiveDataList = std::move(items),
                                              .ItemReceiveWindowTextType = text,
                                              .WindowType = window,
                                              .OnCloseAction = std::move(closeAction)});
}

void CardEnhanceSceneModel::OpenNewStories()
{
    if (storyUtil->CheckNewStory())
        sceneLoaderManager->OpenStoryUnlockScene(Story::StoryUnlockSceneType::Default);
}

// Steps.

Task<bool> CardEnhanceSceneModel::Send(Own<ApiCall> call)
{
    // Holds `isSending` until this coroutine ends, across the wait for the server. A second tap in
    // the meantime gets no turn and returns false, which its caller treats like a refusal.
    const engine::Once turn(isSending);
    if (!turn)
        co_return false;
    const bool isAccepted{co_await apiManager->Send(std::move(call), {})};
    // Played before returning, so the sound comes ahead of the refresh and the animation that
    // callers start.
    if (isAccepted)
        PlaySE(CommonSE::BigDecision);
    co_return isAccepted;
}

Task<> CardEnhanceSceneModel::GiveLevelExp(UsedItems items)
{
    CardLevelExpGiveWithItemInParam request{.CharacterCardId = CardId()};
    // `costCount` is the number of pieces the player has chosen of this item.
    for (const auto& item : items)
        request.ConsumeItems.push_back(ItemCount{.ItemId = item->itemId, .Count = item->costCount});
    // The call is kept in a variable because its `outParam` is read after the answer. The `k7n::`
    // is needed: inside this class the plain name means the member function.
    const auto call = engine::New<k7n::CardLevelExpGiveWithItemAPI>(request);
    // Returns before anything is cleared, so after a refusal the player's selection still stands.
    if (!co_await Send(call))
        co_return;
    std::vector<Own<Item::ReceiveData>> returned;
    // Items come back only with a great success. If the answer then lists 2 pieces of one item,
    // `returned` has one entry with count 2 and the window is of the `Single` kind.
    if (call->outParam.GreatSuccess) {
        for (const auto& item : call->outParam.ReturnedItems)
            returned.push_back(
                engine::New<Item::ReceiveItemData>(item->ItemId, static_cast<int>(item->Count)));
    }
    // The selection is emptied before the refresh, or the tabs would be redrawn with pieces that
    // are already spent.
    ClearLevelItems();
    RefreshCardInfo();
    Delegate<void()> then;
    // Captures `returned` by value, because the delegate runs after the effect, when this
    // coroutine has long ended.
    if (!returned.empty())
        then = Bind(this, [this, returned] { OpenItemReceiveScene(returned, TextType::ReturnUnUseItem); });
    PlayEffectExpItem(call->outParam.GreatSuccess, std::move(then));
}

Task<> CardEnhanceSceneModel::GiveStoryExp(UsedItems items)
{
    CardStoryLevelExpGiveWithItemInParam request{.CharacterCardId = CardId()};
    // The request has three counters instead of a list. Entries of the same size are added up:
    // small 2 and small 3 make 5.
    for (const auto& item : items) {
        if (item->itemId == ItemId::SmallCardStoryLevelExpItem)
            request.SmallCardStoryLevelExpItemCount += item->costCount;
        else if (item->itemId == ItemId::MediumCardStoryLevelExpItem)
            request.MediumCardStoryLevelExpItemCount += item->costCount;
        else if (item->itemId == ItemId::LargeCardStoryLevelExpItem)
            request.LargeCardStoryLevelExpItemCount += item->costCount;
    }
    // Has to come before the request, because `OpenNewStories` asks `CheckNewStory` only after the
    // answer has changed the player's data.
    storyUtil->CacheStory();
    const auto call = engine::New<CardStoryLevelExpGiveWithItemAPI>(request);
    if (!co_await Send(call))
        co_return;
    // Refers into `call`, which lives as long as this coroutine. The delegate below therefore
    // captures `returned` and not `answer`.
    const auto& answer = call->outParam;
    std::vector<Own<Item::ReceiveData>> returned;
    // Adds an entry only for a great success and a count above zero, so sizes of which nothing
    // came back don't appear in the window.
    const auto give = [&](ItemId id, std::uint32_t count) {
        if (answer.GreatSuccess && count > 0)
            returned.push_back(engine::New<Item::ReceiveItemData>(id, static_cast<int>(count)));
    };
    give(ItemId::SmallCardStoryLevelExpItem, answer.SmallCardStoryLevelExpItemCount);
    give(ItemId::MediumCardStoryLevelExpItem, answer.MediumCardStoryLevelExpItemCount);
    give(ItemId::LargeCardStoryLevelExpItem, answer.LargeCardStoryLevelExpItemCount);
    ClearStoryLevelItems();
    RefreshCardInfo();
    // After the effect, returned items are shown first and new stories open when that window
    // closes. With nothing returned, the stories are looked for at once.
    PlayEffectStoryExpItem(answer.GreatSuccess, Bind(this, [this, returned] {
                               const Delegate<void()> stories =
                                   Bind(this, &CardEnhanceSceneModel::OpenNewStories);
                               if (returned.empty())
                                   stories();
                               else
                                   OpenItemReceiveScene(returned, TextType::ReturnUnUseItem, stories);
                           }));
}

Task<> CardEnhanceSceneModel::RaiseSkill(Own<ApiCall> call, SkillLvUpAnimationType type)
{
    if (!co_await Send(std::move(call)))
        co_return;
    // The refresh comes before the animation, so the new level and the next costs are already set
    // when it starts.
    RefreshCardInfo();
    PlaySkillLvUpAnimation(type);
}
void CardEnhanceSceneModel::CardAutoSkillLevelUpAPI()
{
    RaiseSkill(engine::New<k7n::CardAutoSkillLevelUpAPI>(CardAutoSkillLevelUpInParam{CardId()}),
               SkillLvUpAnimationType::AutoSkill)
        .Forget();
}
void CardEnhanceSceneModel::CardSpSkillLevelUpAPI()
{
    RaiseSkill(engine::New<k7n::CardSpSkillLevelUpAPI>(CardSpSkillLevelUpInParam{CardId()}),
               SkillLvUpAnimationType::SpSkill)
        .Forget();
}
void CardEnhanceSceneModel::CardCombinationLevelUpAPI()
{
    RaiseSkill(engine::New<k7n::CardCombinationLevelUpAPI>(CardCombinationLevelUpInParam{CardId()}),
               SkillLvUpAnimationType::Combination)
        .Forget();
}

Task<> CardEnhanceSceneModel::BreakLimit(Own<ApiCall> call)
{
    // Read before the request, as the table shows the new count afterwards and the animation needs
    // the old one.
    const LimitBreakCount before = userData->UserCharacterCardTable->FindById(CardId())->LimitBreakCount;
    if (!co_await Send(std::move(call)))
        co_return;
    // The count was copied in `Initialize` and doesn't follow the table by itself. It is renewed
    // before the refresh, so that the views don't offer duplicates that are already used up.
    enhanceCardData->duplicatedCardCount =
        userData->UserCharacterCardTable->FindById(CardId())->DuplicatedCardCount;
    RefreshCardInfo();
    PlayLimitBreakAnimation(before);
}
void CardEnhanceSceneModel::LimitBreakWithCardAPI(LimitBreakCount count)
{
    BreakLimit(engine::New<CardLimitBreakWithCharacterCardAPI>(
                   CardLimitBreakWithCharacterCardInParam{CardId(), count}))
        .Forget();
}
void CardEnhanceSceneModel::LimitBreakWithItemAPI(LimitBreakCount count)
{
    BreakLimit(engine::New<CardLimitBreakWithItemAPI>(CardLimitBreakWithItemInParam{CardId(), count}))
        .Forget();
}

Task<> CardEnhanceSceneModel::Train()
{
    const auto call = engine::New<k7n::CardRevisionAPI>(CardRevisionInParam{CardId()});
    if (!co_await Send(call))
        co_return;
    RefreshCardInfo();
    // The new rank is taken from the answer, and it decides the clip, the rewards and the closing
    // popup.
    const RevisionRank rank = call->outParam.CharacterCardInfo->RevisionRank;
    if (rank >= RevisionRank::Three)
        cardUtil->AddPlayedLiveClipList(CardId());
    std::vector<Own<Item::ReceiveData>> rewards;
    // Null when the table has no row for this card and rank; the check below then leaves the
    // rewards empty.
    const auto* row =
        table->MstCharacterCardRevisionTable->TryFindByCharacterCardIdAndRevisionRank(CardId(), rank);
    if (call->outParam.RewardCategoryInfo && row)
        rewards = rewardUtil->ReceivedRewards(row->DirectRewardGroupId);
    // Runs after the animation and opens one window at most. Rewards take precedence; without them
    // rank three opens its own popup, and any other rank ends with the animation.
    PlayRevisionAnimation(rewards, Bind(this, [this, rewards, rank] {
                              if (!rewards.empty())
                                  OpenItemReceiveScene(rewards, TextType::Revision);
                              else if (rank == RevisionRank::Three)
                                  OpenRevision3PopUp();
                          }));
}

} // namespace k7n::CardScreens
