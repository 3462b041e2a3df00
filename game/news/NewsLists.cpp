/*
 * Draws the cells of the two news lists: notices with title, tag and date, and banners with a
 * large picture. A list hands its callbacks to Init once per cell, and ShowData fills the cell
 * from its current info. Both taps report that info to the first callback, and pictures fall back
 * to a default sprite.
 */
#include "game/news/NewsLists.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/ColorUtil.h"
#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "engine/text/Label.h"

namespace k7n::News {

REGISTER_COMPONENT(NewsContent, LoopContent, contentButton, newsTitle, newMark, tagLabel, tagName, limitText,
                   newsBanner, defaultSprite)
REGISTER_COMPONENT(NewsContentLoop, FadeInContentLoopVertical<Own<NewsInfo>>)
REGISTER_COMPONENT(NewsBannerContent, LoopContent, banner, bannerButton, defaultSprite)
REGISTER_COMPONENT(NewsBannerContentLoop, AutoSwipePageContentLoopHorizontal<NewsBannerInfo>)

namespace {

// Weighs the channels by how bright they look. Yellow (1, 1, 0) gives 0.9 and is light, red (1, 0,
// 0) gives 0.3 and isn't.
bool IsLight(engine::Color color)
{
    return 0.3F * color.r + 0.6F * color.g + 0.1F * color.b > 0.6F;
}

} // namespace

void NewsContent::Init(const Callbacks& funcList)
{
    // The callback is copied into the handler, but info is read at the tap, so a cell that has
    // been given another notice opens the right one. The list of callbacks must not be empty.
    contentButton->OnClick.Set(Bind(this, [this, open = funcList.front()] {
        open(info);
        newMark->SetActive(false);
    }));
}

void NewsContent::ShowData()
{
    newsTitle->SetText(info->title);
    newsTitle->SetColor(newsUtil->IsUnread(info->id) ? ColorUtil::WhiteColor
                                                     : ColorUtil::GlobalColor.WithAlpha(0.7F));
    newMark->SetActive(false);
    const auto [color, text] = newsUtil->SettingNewsTypeForTag(info->type);
    tagLabel->SetColor(color);
    textUtil->SetLabelText(tagName, text);
    // Dark text on a light tag, white on a dark one.
    tagName->SetColor(IsLight(color) ? ColorUtil::BaseColor.WithAlpha(1) : ColorUtil::WhiteColor);
    limitText->SetText(newsUtil->DateTimeToString(info->startTime));
    picture.Show(newsBanner, info->fileName, defaultSprite);
}

// Looks only through the cells on show and stops at the first match; an id that isn't among them
// changes nothing.
void NewsContentLoop::Refresh(NoticeId id)
{
    for (auto* notice : Shown<NewsContent>()) {
        if (notice->info->id == id)
            return notice->ShowData();
    }
}

void NewsBannerContent::Init(const Callbacks& funcList)
{
    bannerButton->OnClick.Set(Bind(this, [this, open = funcList.front()] { open(info); }));
}

void NewsBannerContent::ShowData()
{
    const auto picture = ResourceManager::LoadDirect<engine::Sprite>(info.fileName);
    banner->SetSprite(picture ? picture : defaultSprite);
}

} // namespace k7n::News
