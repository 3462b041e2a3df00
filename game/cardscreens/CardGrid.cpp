/*
 * Fills the cells of a scrolling card list and keeps their marks up to date. The list holds one
 * GridLook for all cells; whenever a cell gets a card, or the marks are to be shown again, it
 * passes that look to the cell's ShowData, which must therefore bear being called repeatedly.
 */
#include "game/cardscreens/CardGrid.h"

#include "client/frame/services/Cards.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/ScrollView.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardListContent, LoopContentBase<Own<CardData>>, cardIcon, enhanceableNewBadge, leaderTag)
REGISTER_COMPONENT(CardListContentLoopVertical, ContentLoopVertical<Own<CardData>>)

void CardListContent::Init(const Callbacks& funcList)
{
    cardIcon->SetClickSE(CommonSE::None); // The screen knows what a tap means.
    // Only the first callback is used. It reads `info` at the moment of the tap, so it gets the
    // card the cell holds then.
    if (!funcList.empty())
        cardIcon->InitClick(Bind(this, [this, tap = funcList.front()](CardData&) { tap(info); }));
}

void CardListContent::ShowData(const GridLook& look)
{
    if (!info)
        return;
    cardIcon->SetInfo(info);
    cardIcon->SetLayout(look.layout);
    cardIcon->SetShowEventIcon(look.hasEventIcon, look.event);
    // The same cell can be shown again with another look, so the view type has to be taken away as
    // well as added.
    if (look.hasPartner)
        cardIcon->AddIconViewType(CardContent::IconViewType::CombiChara);
    else
        cardIcon->RemoveIconViewType(CardContent::IconViewType::CombiChara);
    if (enhanceableNewBadge)
        enhanceableNewBadge->SetActive(cardUtil->IsCardEnhanceable(info->CharacterCardId));
    if (leaderTag) {
        const auto* selectable = dynamic_cast<const CardSelectorData*>(info.Get());
        ShowLeader(selectable && selectable->isLeader);
    }
}

void CardListContent::ShowLeader(bool isLeader)
{
    // A blink already running is left alone; otherwise each ShowMarks would start it afresh.
    if (isLeader && leaderFade.IsActive())
        return;
    // Stop first, then hide: a fade still running could overwrite the alpha.
    leaderFade.Kill();
    leaderTag->SetAlpha(0);
    if (!isLeader)
        return;
    // One round takes 1 + 0.5 + 2 + 0.5 + 1 = 5, with the tag fully visible for 2 of it.
    engine::Sequence blink;
    blink.AppendInterval(1)
        .Append(engine::Tweens::Fade(leaderTag, 1, 0.5F))
        .AppendInterval(2)
        .Append(engine::Tweens::Fade(leaderTag, 0, 0.5F))
        .AppendInterval(1);
    leaderFade = blink.SetLoops(-1).SetTarget(this);
}

void CardListContentLoopVertical::ShowCards(CardList cards, const GridLook& newLook, bool keepsPlace)
{
    // Must come before the cards are passed on, because ContentSetInfo reads it when cells are
    // filled.
    look = newLook;
    keepsPlace ? Follow(std::move(cards)) : RefreshInfoList(std::move(cards));
}

void CardListContentLoopVertical::ShowMarks()
{
    for (const auto& item : Contents())
        static_cast<CardListContent&>(*item).ShowData(look);
}

void CardListContentLoopVertical::ContentSetInfo(Content& item, const Own<CardData>& /*card*/)
{
    // The card argument isn't needed: ShowData reads the cell's own `info`.
    static_cast<CardListContent&>(item).ShowData(look);
}

} // namespace k7n::CardScreens
