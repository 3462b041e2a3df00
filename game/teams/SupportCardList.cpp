/*
 * Gathers the cards that other players lend, sorts them and shows them as rows, along with the
 * pop-up that picks the order and the one that asks before leaving. RefreshView is the hub: it
 * reads the kept Shelf, collects candidates with CardsOf, drops unknown cards, sorts the rest and
 * hands them to the loop, which fills each row through ContentSetInfo. Taps on a category or on
 * the direction write to the Shelf first and then refresh, so the Shelf stays the one source of
 * what is shown. SetUp has to come before the first refresh, because it gives the rows their
 * callbacks.
 */
#include "game/teams/SupportCardList.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/master/ConstantTable.h"
#include "client/ui/Buttons.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/TextScroll.h"
#include "client/ui/icons/CardContent.h"
#include "client/user/OthersCards.h"
#include "engine/core/Strings.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "rules/SupportPoints.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/System.h"
#include "schema/messages/Friends.h"

#include <algorithm>

namespace k7n::SupportCard {

REGISTER_COMPONENT(SupportCardContent, LoopContent, baseBtn, cardIcon, ground, honorContent, followBtn,
                   followObj, followedObj, userNameText, userRankText, leaderSkillText, sumParamText,
                   sortTypeText, sortDetailsText)
REGISTER_COMPONENT(SupportCardListContentLoop, FadeInList, CategoryToggle, sortFilterBtn, emptyObj)
REGISTER_COMPONENT(SupportCardSelectSortPopUp, PopUpBase, toggles, cancelButton, okButton)
REGISTER_COMPONENT(SupportCloseConfirm, PopUpBase, cancelBtn, okBtn)

namespace {

// The sum of the three parameters at the card's present experience, rank and limit breaks. Sort
// asks for it only when the master data has the card, and RefreshView drops unknown cards before a
// row can show it.
std::uint32_t Strength(ICardUtil& cardUtil, const SupportCardData& card)
{
    const auto [aura, visual, charisma] =
        cardUtil.CalAllCardParam(card.CharacterCardId, card.supportCardTotalExp, card.supportCardRevisionRank,
                                 card.supportCardLimitBreakCount);
    return aura + visual + charisma;
}

/// What is no number counts as the first.
std::int64_t NumberOf(std::string_view friendNo)
{
    return engine::ToNumber<std::int64_t>(friendNo).value_or(0);
}

} // namespace

// Goes through the lenders once per attribute, so the result is grouped by attribute and not by
// lender. Two friends who lend all three cards give six entries for All (sun, sun, moon, moon,
// star, star) and two for Sun alone. A lender without a card of that attribute is skipped.
Candidates CardsOf(const engine::List<FriendInfoData>& friends, CardAttributeCode attribute)
{
    Candidates cards;
    const auto add = [&](CardAttributeCode code, engine::Shared<SupportCardInfo> FriendInfo::*field) {
        if (attribute != CardAttributeCode::All && attribute != code)
            return;
        for (const FriendInfoData& data : friends) {
            const auto& info = (*data.FriendInfo).*field;
            if (!info)
                continue;
            cards.push_back(CardOfOther<SupportCardData>(info, data.FriendInfo));
        }
    };
    add(CardAttributeCode::Sun, &FriendInfo::SunSupportCardInfo);
    add(CardAttributeCode::Moon, &FriendInfo::MoonSupportCardInfo);
    add(CardAttributeCode::Star, &FriendInfo::StarSupportCardInfo);
    return cards;
}

// Gives each card three keys, compares them from left to right and puts the smallest first. Values
// that should lead when large are therefore negated. The cards move into the entries and back, so
// the vector keeps its cards but in a new order. A card without a master row gets 0 where the key
// needs that row.
void Sort(Candidates& cards, SortType type, bool isReversed, ICardUtil& cardUtil, const ITable& table)
{
    struct Entry
    {
        std::array<std::int64_t, 3> keys; ///< The smallest comes first.
        Own<SupportCardData> card;
    };
    std::vector<Entry> entries;
    for (Own<SupportCardData>& card : cards) {
        const auto id = static_cast<std::int64_t>(card->CharacterCardId);
        const MstCharacterCard* row =
            table.MstCharacterCardTable->TryFindByCharacterCardId(card->CharacterCardId);
        // Unless a case below replaces the whole array, equal first keys are settled by the
        // smaller card id.
        std::array<std::int64_t, 3> keys{0, id, 0};
        switch (type) {
        case SortType::SumParam:
            // Widened to 64 signed bits before the minus, since negating the unsigned strength
            // itself would wrap round. Strengths of 1200 and 900 become -1200 and -900, so 1200
            // comes first.
            keys[0] = -std::int64_t{row ? Strength(cardUtil, *card) : 0};
            break;
        case SortType::Rarity:
            keys[0] = row ? -static_cast<std::int64_t>(row->CardRarityCode) : 0;
            break;
        case SortType::Level:
            keys[0] = row ? -std::int64_t{cardUtil.CalCardLv(card->CharacterCardId, card->supportCardTotalExp,
                                                             card->supportCardLimitBreakCount)}
                          : 0;
            break;
        case SortType::Rank:
            // The higher rank comes first. Among equal ranks the friend number keeps the cards of
            // one player together, and the card id then orders them.
            keys = {-std::int64_t{card->FriendInfo->Rank}, NumberOf(card->FriendInfo->FriendNo), id};
            break;
        case SortType::Login:
            // The latest login comes first. Equal times have no further key, so the stable sort
            // leaves them in the order in which they came.
            keys = {-card->FriendInfo->LastLoginTime.ticks, 0, 0};
            break;
        case SortType::Character:
            keys[0] = row ? static_cast<std::int64_t>(row->CharacterId) : 0;
            break;
        }
        entries.push_back({keys, std::move(card)});
    }
    std::ranges::stable_sort(entries, {}, &Entry::keys);
    // Turns the whole order round, ties included: ids 3 and 7 with the same first key end up as 7,
    // 3.
    if (isReversed)
        std::ranges::reverse(entries);
    cards.clear();
    for (Entry& entry : entries)
        cards.push_back(std::move(entry.card));
}

// A row

void SupportCardContent::Init(const Callbacks& callbacks)
{
    // The callbacks read info when the tap comes, not now, so a row that has been given another
    // card acts on the card it shows at that moment.
    const auto call = [this, callbacks](std::size_t index) {
        return Bind(this, [this, action = callbacks[index]] { action(info); });
    };
    baseBtn->OnClick.Set(call(0));
    // Until that tutorial is cleared, the card can't be tapped or held and the follow button is
    // hidden. The row itself can still be chosen.
    const bool knowsFriends = tutorialUtil->HasSecondPuzzleTutorialClear();
    if (knowsFriends)
        cardIcon->InitClick(Bind(this, [this, action = callbacks[1]](CardData&) { action(info); }),
                            Bind(this, [this, action = callbacks[2]](CardData&) { action(info); }));
    else
        cardIcon->NotTap();
    followBtn->GetNode().SetActive(knowsFriends);
    // Which of the two callbacks runs is decided on each tap, so nothing has to be bound again
    // when the status changes.
    followBtn->OnClick.Set(Bind(this, [this, follow = callbacks[3], leave = callbacks[4]] {
        (IsFollowed() ? leave : follow)(info);
    }));
}

bool SupportCardContent::IsFollowed() const
{
    const FriendStatus status = info->FriendInfo->FriendStatus;
    return status == FriendStatus::Follow || status == FriendStatus::MutualFollow;
}

void SupportCardContent::ShowData(SortType sortType)
{
    const FriendInfo& owner = *info->FriendInfo;
    cardIcon->SetInfo(info);
    cardIcon->SetLayout(CardLayoutType::Level);
    cardIcon->SetShowEventIcon(!eventUtil->GetRunningEvents().empty(), EventId{});
    const MstCharacterCard* row =
        table->MstCharacterCardTable->TryFindByCharacterCardId(info->CharacterCardId);
    ground->SetColor(ColorUtil::GetCharacterColor(row ? row->CharacterId : CharacterId{}));
    honorContent->ShowData(owner.HonorId);
    userNameText->SetPlainText(owner.UserName);
    userRankText->SetText(std::to_string(owner.Rank));
    const auto skill = cardUtil->TryGetCardLeaderSkillDetails(info->CharacterCardId);
    leaderSkillText->SetText(skill ? skill->Description : "NO SKILL");
    sumParamText->SetText(Util::GroupDigits(Strength(*cardUtil, *info)));
    SetSortLabel(sortType);
    SetFollowToggleStatus();
}

// Whole units, rounded down: 59 minutes stay minutes, 90 minutes give 1 hour and 1500 minutes give
// 1 day. A login later than the server time counts as 0 minutes.
std::string SupportCardContent::TimeSinceLogin() const
{
    const auto minutes =
        std::max<std::int64_t>((TimeManager::GetActualServerTime() - info->FriendInfo->LastLoginTime).ticks /
                                   engine::TimeSpan::FromMinutes(1).ticks,
                               0);
    if (minutes < 60)
        return std::to_string(minutes) + textUtil->GetText(20300007);
    if (minutes < 24 * 60)
        return std::to_string(minutes / 60) + textUtil->GetText(20300006);
    return std::to_string(minutes / (24 * 60)) + textUtil->GetText(20300005);
}

// Only the order by login shows the time since then. Every other order shows the support points,
// which depend on the lender's FriendStatus.
void SupportCardContent::SetSortLabel(SortType sortType)
{
    if (sortType == SortType::Login) {
        textUtil->SetLabelText(sortTypeText, 20300004);
        sortDetailsText->SetText(TimeSinceLogin());
        return;
    }
    const std::uint32_t points = SupportPt(GetConstant(*table), info->FriendInfo->FriendStatus);
    textUtil->SetLabelText(sortTypeText, 20300003);
    sortDetailsText->SetText(Util::GroupDigits(points) + "pt");
}

void SupportCardContent::SetFollowToggleStatus()
{
    followObj->SetActive(!IsFollowed());
    followedObj->SetActive(IsFollowed());
}

// The list

void SupportCardListContentLoop::SetUp(Callbacks callbacks, Delegate<void()> sortButton)
{
    // The index of a toggle is cast straight to the attribute, so the toggles must stand in the
    // order of the CardAttributeCode values.
    for (std::size_t i = 0; i < CategoryToggle.size(); ++i)
        CategoryToggle[i]->Onclick = Bind(this, [this, i](bool) {
            Shown().category = static_cast<CardAttributeCode>(i);
            RefreshView(sortType);
        });
    sortFilterBtn->OnClick = std::move(sortButton);
    sortFilterBtn->OnDecsChange = Bind(this, [this](bool value) {
        Shown().isDesc = value;
        RefreshView(sortType);
    });
    Init({}, std::move(callbacks));
}

void SupportCardListContentLoop::RefreshView(SortType type)
{
    // Indexed by SortType, so a new type needs its name here at the same position.
    constexpr std::array names{"総合力", "レアリティ", "レベル", "ランク", "ログイン時間", "キャラクター"};
    sortType = type;
    const Shelf& shelf = Shown();
    CategoryToggle[static_cast<std::size_t>(shelf.category)]->SetIsOn(true);
    sortFilterBtn->Text()->SetText(names[static_cast<std::size_t>(type)]);
    sortFilterBtn->SetDesc(shelf.isDesc);
    Candidates cards = CardsOf(shelf.friends, shelf.category);
    // Others may have newer cards than the master data here know. Those can't be shown, nor played with.
    std::erase_if(cards, [this](const Own<SupportCardData>& card) {
        return !table->MstCharacterCardTable->TryFindByCharacterCardId(card->CharacterCardId);
    });
    // Sorting after the removal means that each card left has a master row, and the fallback keys
    // in Sort don't come into play here.
    Sort(cards, type, shelf.isDesc, *cardUtil, *table);
    // Must be asked before the next line moves the cards away.
    emptyObj->SetActive(cards.empty());
    RefreshInfoList(std::move(cards));
}

void SupportCardListContentLoop::ContentSetInfo(Content& item, const Own<SupportCardData>&)
{
    static_cast<SupportCardContent&>(item).ShowData(sortType);
}

// Looks for the lender, not the card: one player may have up to three rows here, and all of them
// must change. Rows with a negative entry are passed over before their info is read.
void SupportCardListContentLoop::SetFollowToggleStatus(const SupportCardData& card)
{
    for (const auto& content : Contents()) {
        auto& row = static_cast<SupportCardContent&>(*content);
        if (row.Entry() < 0 || row.info->FriendInfo->FriendNo != card.FriendInfo->FriendNo)
            continue;
        // The whole row is drawn again, because the support points follow the status as well as
        // the follow button does.
        row.info->FriendInfo->FriendStatus = card.FriendInfo->FriendStatus;
        row.ShowData(sortType);
    }
}

// Pop-ups

void SupportCardSelectSortPopUp::Open(SortType sortType, Delegate<void(SortType)> confirm)
{
    for (std::size_t i = 0; i < toggles.size(); ++i)
        toggles[i]->Onclick = Bind(this, [this, i](bool) { Choose(static_cast<SortType>(i)); });
    cancelButton->OnClick.Set(Bind(this, &SupportCardSelectSortPopUp::CurtainCallBack));
    // The check for leaving keeps a second tap from confirming twice while the window closes.
    okButton->OnClick.Set(Bind(this, [this, confirm] {
        if (IsLeaving())
            return;
        confirm(currentSortType);
        Leave().Forget();
    }));
    Choose(sortType);
    OpenWindow().Forget();
}

// Sets every toggle anew, so exactly one is on. A tap on the one already chosen turns it on again
// instead of leaving none.
void SupportCardSelectSortPopUp::Choose(SortType type)
{
    currentSortType = type;
    for (std::size_t i = 0; i < toggles.size(); ++i)
        toggles[i]->SetIsOn(i == static_cast<std::size_t>(type));
}

// The action goes to Leave and is not called here. Cancel and the curtain close the window without
// it.
void SupportCloseConfirm::Open(Delegate<void()> action)
{
    cancelBtn->OnClick.Set(Bind(this, &SupportCloseConfirm::CurtainCallBack));
    okBtn->OnClick.Set(Bind(this, [this, action] { Leave(action).Forget(); }));
    OpenWindow().Forget();
}

} // namespace k7n::SupportCard
