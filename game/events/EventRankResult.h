/*
 * Declares the window that tells a player their final ranks, and the label it creates for each
 * ranking. The window's Init is the way in: it creates the labels, and the private tasks then
 * animate them. A label is first filled by its own Init and later told by the window to animate.
 */
#pragma once

#include "client/frame/services/EventUtil.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "schema/Forward.h"
#include "schema/enums/System.h"

#include <array>

namespace engine {
class BoxGraphic;
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {
class ITextUtil;
class MainButton;
} // namespace k7n

namespace k7n::Event {

/// The rank that was reached in one of an event's rankings.
class EventRankResultLabel : public engine::Component
{
    COMPONENT(EventRankResultLabel)

public:
    void Init(const RankingInfo* rankingInfo, RankingType type);
    Task<> StartAnimation();

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> labelText;
    Ref<engine::Label> rankNo;
    Ref<engine::CanvasGroup> labelCanvasGroup;
    Ref<engine::CanvasGroup> rankCanvasGroup;
};

/// The event is over: what the player has reached, told once.
class EventRankResult : public PopUpBase
{
    COMPONENT(EventRankResult)

public:
    /// Either may be missing.
    void Init(const RankingInfo* eventRankInfo, const RankingInfo* highScoreRankInfo,
              const EventData& eventData);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Task<> StartAnimation();
    Task<> ShowCharacters(k7n::EventId id);
    Task<> SetCloseLabel();
    Task<> SetArrows(CancellationToken token);
    // The returned pointer doesn't own the label. The label belongs to the node that was created
    // under labelParent.
    EventRankResultLabel* AddLabel(const RankingInfo* info, RankingType type);

    Inject<IEventUtil> eventUtil;
    Ref<MainButton> curtainBtn;
    Ref<engine::BoxGraphic> baseLabel;
    Ref<engine::Image> logo;
    Ref<engine::Image> characters;
    Ref<engine::Node> labelParent;
    Ref<engine::Node> rankLabelPrefab;
    Ref<engine::CanvasGroup> backLabel;
    Ref<engine::CanvasGroup> backText;
    Ref<engine::CanvasGroup> arrow1;
    Ref<engine::CanvasGroup> arrow2;
    Ref<engine::CanvasGroup> arrow3;
    // Set just for events of the type ExchangeAndRanking, so check it before use.
    Ref<EventRankResultLabel> eventRankLabel;
    // Init sets this before it starts the animation, which uses it unchecked.
    Ref<EventRankResultLabel> highScoreRankLabel;
    LatePicture logoPicture;
};

} // namespace k7n::Event
