#pragma once

#include "client/frame/services/News.h"
#include "client/ui/LatePicture.h"
#include "client/ui/lists/AutoSwipeList.h"
#include "client/ui/lists/FadeInList.h"

namespace engine {
class BoxGraphic;
class Label;
} // namespace engine

namespace k7n {
class ITextUtil;
class MainButton;
} // namespace k7n

namespace k7n::News {

/// A notice among the others. Those that the player has read are quieter.
class NewsContent : public LoopContentBase<Own<NewsInfo>>
{
    COMPONENT(NewsContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Inject<ITextUtil> textUtil;
    Inject<INewsUtil> newsUtil;
    Ref<MainButton> contentButton;
    Ref<engine::Label> newsTitle;
    Ref<engine::Node> newMark;
    Ref<engine::BoxGraphic> tagLabel;
    Ref<engine::Label> tagName;
    Ref<engine::Label> limitText;
    Ref<engine::Image> newsBanner;
    Own<engine::Sprite> defaultSprite;
    LatePicture picture;
};

class NewsContentLoop : public ShowingList<FadeInContentLoopVertical<Own<NewsInfo>>, NewsContent>
{
    COMPONENT(NewsContentLoop)

public:
    /// Shows a notice anew, if it is seen.
    void Refresh(NoticeId id);
};

/// A notice with a large picture.
struct NewsBannerInfo
{
    NoticeId id{};
    std::string fileName;
    bool operator==(const NewsBannerInfo&) const = default;
};

class NewsBannerContent : public LoopContentBase<NewsBannerInfo>
{
    COMPONENT(NewsBannerContent)

public:
    void Init(const Callbacks& funcList) override;
    void ShowData();

private:
    Ref<engine::Image> banner;
    Ref<MainButton> bannerButton;
    Own<engine::Sprite> defaultSprite;
};

/// They turn by themselves.
class NewsBannerContentLoop
    : public ShowingList<AutoSwipePageContentLoopHorizontal<NewsBannerInfo>, NewsBannerContent>
{
    COMPONENT(NewsBannerContentLoop)
};

} // namespace k7n::News
