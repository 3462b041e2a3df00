#pragma once

#include "client/frame/packs/Home.h"
#include "client/ui/LatePicture.h"
#include "client/ui/lists/AutoSwipeList.h"

namespace engine {
class Label;
}

namespace k7n {
class IEventUtil;
class ITable;
class ITextUtil;
class MainButton;
} // namespace k7n

namespace k7n::Home {

/// A running event, with how long it is still open.
class HomeEventBannerContent : public LoopContentBase<Own<HomeEventBannerData>>
{
    COMPONENT(HomeEventBannerContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Inject<ITextUtil> textUtil;
    Inject<IEventUtil> eventUtil;
    Ref<MainButton> logoBtn;
    Ref<engine::Image> logo;
    Own<engine::Sprite> defaultSprite;
    Ref<engine::Node> label;
    Ref<engine::Label> labelText;
    LatePicture picture;
};

/// The events that turn on the home screen and in the menu.
class HomeEventBannerContentLoop
    : public ShowingList<AutoSwipePageContentLoopHorizontal<Own<HomeEventBannerData>>, HomeEventBannerContent>
{
    COMPONENT(HomeEventBannerContentLoop)

public:
    void SetBanners(std::vector<Own<HomeEventBannerData>> banners);

protected:
    void OnDestroy() override { following.Cancel(); }

private:
    Task<> FollowTime(CancellationToken token);

    Inject<ITable> table;
    engine::CancellationSource following;
};

/// The events of this time, in their order.
std::vector<Own<HomeEventBannerData>> GetEventBanners(const ITable& table);

/// The text for an event that is open for so long, and the number in it.
std::pair<int, int> RemainingText(engine::TimeSpan left);

} // namespace k7n::Home
