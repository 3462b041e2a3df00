/*
 * Opens the revision and limit break animations for callers that know only `ICardCelebrations` and
 * bring their own popup container. The static `feature` object registers one shared instance.
 */
#include "client/frame/Feature.h"
#include "game/cardscreens/enhance/LimitBreakTab.h"
#include "game/cardscreens/enhance/RevisionTab.h"

namespace k7n::CardScreens {

namespace {

class Celebrations : public ICardCelebrations
{
public:
    void OpenRevision(PopUpContainer& popUps, CharacterCardId card) override
    {
        // With no rewards and no continuation, nothing follows the animation.
        popUps.CreatePopup<CardEnhanceRevisionAnimationPopUp>()->Open(card, {}, {});
    }
    void OpenLimitBreak(PopUpContainer& popUps, CharacterCardId card, LimitBreakCount before) override
    {
        popUps.CreatePopup<CardEnhanceLimitBreakAnimationPopUp>()->Open(card, before);
    }
};

const Feature feature([](Container& container) {
    container.Register<Celebrations, ICardCelebrations>(engine::Lifetime::Single);
});

} // namespace

} // namespace k7n::CardScreens
