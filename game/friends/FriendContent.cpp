/*
 * Draws another player as a row and passes its clicks on. Init wires the buttons once, and
 * ShowData then changes the player behind them, so the handlers look at info when they are
 * clicked. After a follow, ContentStateChange redraws just the marks of the relation and leaves
 * the rest of the row alone. The follow button is optional, and rows without it show no more than
 * the mark for mutual follows.
 */
#include "game/friends/FriendContent.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "client/user/OthersCards.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

namespace k7n::Friend {

REGISTER_COMPONENT(FriendContent, LoopContent, cardIcon, ground, userName, rankLabel, lastLoginTime,
                   mutualFollowMark, honorContent, profileBtn, followBtn, followObj, followedObj)
REGISTER_COMPONENT(FriendContentLoop, FadeInList)

void FriendContent::Init(const Callbacks& funcList)
{
    const auto call = [this, funcList](std::size_t index) {
        // The row may be clicked before it has been given a player, hence the check of info.
        return Bind(this,
                    [this, action = index < funcList.size() ? funcList[index] : Callbacks::value_type()] {
                        if (info)
                            action(info);
                    });
    };
    // Without a profile action the card takes no taps and the profile button is hidden. The list
    // needs at least one entry, even if that entry is empty.
    if (const auto& open = funcList.front())
        cardIcon->InitClick(Bind(this, [this, open](CardData&) { open(info); }));
    else
        cardIcon->NotTap();
    profileBtn->GetNode().SetActive(static_cast<bool>(funcList.front()));
    profileBtn->OnClick.Set(call(0));
    if (!followBtn)
        return;
    const Delegate<void()> follow = call(1);
    const Delegate<void()> leave = call(2);
    // Chosen at the click and not at Init, because the relation may have changed in between.
    followBtn->OnClick.Set(Bind(this, [this, follow, leave] { (IsFollowed(*info) ? leave : follow)(); }));
}

void FriendContent::ShowData(const Info& value)
{
    // Set before TimeSinceLogin and ContentStateChange, which both read it.
    info = value;
    const auto card = CardOfOther(info->ProfileCharacterCard, info);
    cardIcon->SetInfo(card);
    cardIcon->SetLayout(CardLayoutType::Default);
    if (ground) {
        const auto* row = table->MstCharacterCardTable->TryFindByCharacterCardId(card->CharacterCardId);
        ground->SetColor(ColorUtil::GetCharacterColor(row ? row->CharacterId : CharacterId{}));
    }
    userName->SetPlainText(info->UserName);
    const StringReplaceParam rank[] = {{"<val>", std::to_string(info->Rank)}};
    textUtil->SetLabelText(rankLabel, 10900032, rank);
    honorContent->ShowData(info->HonorId);
    lastLoginTime->SetText(TimeSinceLogin());
    ContentStateChange(*info);
}

std::string FriendContent::TimeSinceLogin() const
{
    constexpr std::int64_t Hour = 60;
    constexpr std::int64_t Day = 24 * Hour;
    // Whole minutes, rounded down. 150 minutes are under a day and give 150 / 60 = 2 hours, and
    // 3000 minutes give 3000 / 1440 = 2 days. From 365 days on there is a text without a number. A
    // login slightly ahead of the clock is negative and falls under the first case.
    const auto minutes = (TimeManager::GetActualServerTime() - info->LastLoginTime).ticks /
                         engine::TimeSpan::FromMinutes(1).ticks;
    const auto text = [this](int id, std::int64_t number) {
        return Util::ReplaceAll(textUtil->GetText(id), "<val>", std::to_string(number));
    };
    return minutes <= 1          ? textUtil->GetText(10900035)
           : minutes < Hour      ? text(10900036, minutes)
           : minutes < Day       ? text(10900037, minutes / Hour)
           : minutes < 365 * Day ? text(10900038, minutes / Day)
                                 : textUtil->GetText(10900039);
}

void FriendContent::ContentStateChange(const FriendInfo& changed)
{
    // The list passes a change to all its shown rows, so each row has to pick out its own player.
    if (!info || info->FriendNo != changed.FriendNo)
        return;
    mutualFollowMark->SetActive(changed.FriendStatus == FriendStatus::MutualFollow);
    if (!followBtn)
        return;
    // Exactly one of the two is visible. Both must be set wherever followBtn is.
    followObj->SetActive(!IsFollowed(changed));
    followedObj->SetActive(IsFollowed(changed));
}

void FriendContentLoop::ChangeContentState(const FriendInfo& changed)
{
    // Reaches only the rows on display.
    for (auto* row : Shown<FriendContent>())
        row->ContentStateChange(changed);
}

} // namespace k7n::Friend
