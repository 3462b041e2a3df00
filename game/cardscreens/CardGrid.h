#pragma once

#include "client/ui/Buttons.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/lists/LoopList.h"
#include "game/cardscreens/Packs.h"

namespace engine {
class CanvasGroup;
}

/// What all lists of cards share.
namespace k7n::CardScreens {

using CardList = std::vector<Own<CardData>>;

/// How a list shows its cards, all of them alike.
struct GridLook
{
    CardLayoutType layout = CardLayoutType::Level;
    bool hasEventIcon = false;
    EventId event{}; ///< 0: any that runs.
    bool hasPartner = false;
};

class CardListContent : public LoopContentBase<Own<CardData>>
{
    COMPONENT(CardListContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData(const GridLook& look);

protected:
    void OnDisable() override { leaderFade.Kill(); }

private:
    void ShowLeader(bool isLeader);

    Inject<ICardUtil> cardUtil;
    Ref<CardContent> cardIcon;
    engine::Optional<engine::Node> enhanceableNewBadge;
    engine::Optional<engine::CanvasGroup> leaderTag;
    engine::Tween leaderFade;
};

class CardListContentLoopVertical : public ContentLoopVertical<Own<CardData>>
{
    COMPONENT(CardListContentLoopVertical)

public:
    /// Shows the cards from the start. With `keepsPlace`, the player stays where he is.
    void ShowCards(CardList cards, const GridLook& newLook, bool keepsPlace);
    /// Once more, after their marks have changed.
    void ShowMarks();

protected:
    void ContentSetInfo(Content& item, const Own<CardData>& card) override;

private:
    GridLook look;
};

} // namespace k7n::CardScreens
