/*
 * Shows waiting cards in a scrolling list, each with a toggle and a count of duplicates, and a
 * window that closes the exchange. A tap on the card or its toggle runs the same action and then
 * draws the row again from its data. The list keeps the protection setting, because rows that are
 * filled later need it as much as those already there.
 */
#include "client/ui/icons/WaittingRoom.h"

#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"

namespace k7n {

REGISTER_COMPONENT(WaittingRoomContent, LoopContentBase<Own<CardData>>, cardIcon, exchangeToggle,
                   duplicatedCardCountText)
REGISTER_COMPONENT(WaittingRoomContentLoopVertical, ContentLoopVertical<Own<CardData>>)
REGISTER_COMPONENT(ExchangeCompleteWin, PopUpBase, OkBtn)

void WaittingRoomContent::Init(const Callbacks& actions)
{
    // Only the first action is used, so a row without actions stays without taps.
    if (actions.empty())
        return;
    const auto tap = [self = Ref<WaittingRoomContent>(this), action = actions.front()] {
        // `info` is read at the tap, not captured, so a row that now holds another card passes
        // that one. The action may destroy the row, hence the check after it.
        action(self->info);
        if (self)
            self->ShowData();
    };
    cardIcon->InitClick(Lasting([tap](CardData&) { tap(); }));
    exchangeToggle->Onclick = {this, [tap](bool) { tap(); }};
}

void WaittingRoomContent::ShowData()
{
    if (!info)
        return;
    cardIcon->SetInfo(info);
    cardIcon->SetLayout(CardLayoutType::Default);
    cardIcon->HideKiraKiraParObj();
    // For other kinds of card the toggle keeps its state.
    if (const auto* waiting = dynamic_cast<const WaitingCardData*>(info.Get()))
        exchangeToggle->SetIsOn(waiting->isCheck);
}

void WaittingRoomContent::ChangeLimitProtect(bool value)
{
    const auto card = info ? userData->UserCharacterCardTable->FindById(info->CharacterCardId) : nullptr;
    if (!card)
        return;
    constexpr int fullLimitBreak = 4;
    // With protection, the copies still missing up to four limit breaks are held back. One limit
    // break and five duplicates leave 5 - (4 - 1), shown as ×2; without protection it is ×5.
    const int needed = value ? fullLimitBreak - static_cast<int>(card->LimitBreakCount) : 0;
    duplicatedCardCountText->SetText("×" +
                                     std::to_string(static_cast<int>(card->DuplicatedCardCount) - needed));
}

void WaittingRoomContentLoopVertical::ContentSetInfo(Content& item, const Own<CardData>& card)
{
    ShowingList::ContentSetInfo(item, card);
    static_cast<WaittingRoomContent&>(item).ChangeLimitProtect(isLimitProtected);
}

void WaittingRoomContentLoopVertical::UpdateContentList(bool value)
{
    // Stored before the loop, since ContentSetInfo reads it for rows filled afterwards.
    isLimitProtected = value;
    for (const Ref<LoopContent>& item : Contents()) {
        auto& content = static_cast<WaittingRoomContent&>(*item);
        content.ShowData();
        content.ChangeLimitProtect(value);
    }
}

void ExchangeCompleteWin::Open()
{
    GetNode().SetActive(true);
    OkBtn->OnClick.Set(Bind(this, &ExchangeCompleteWin::CurtainCallBack));
    OpenWindow().Forget();
}

void ExchangeCompleteWin::CurtainCallBack()
{
    // A second tap while the window is leaving does nothing.
    if (IsLeaving())
        return;
    PlaySE(CommonSE::Close);
    Leave().Forget();
}

} // namespace k7n
