/*
 * Shows the open gachas as a paged list of banners and reports the one on which it comes to rest.
 * A tap on an entry turns the page; when the turn has ended, OnChangePageFinished passes the entry
 * to onSettled and renews the frames.
 */
#include "game/gacha/GachaList.h"

#include "client/ui/MainButton.h"
#include "engine/draw/Image.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"

namespace k7n::Gacha {

REGISTER_COMPONENT(GachaListContent, LoopContentBase<GachaIconInfo>, GachaSelectBtn, banner, waku, dim,
                   remainTimeLabel, remainTime, defaultSprite)
REGISTER_COMPONENT(GachaListContentLoop, StaggeredPageContentLoopVertical<GachaIconInfo>)

namespace {

std::string TextOf(engine::TimeSpan left)
{
    // Only the largest unit is told: 1 day and 23 hours give "あと 1日", and less than a minute gives
    // "あと 0分".
    if (left.Days() >= 1)
        return "あと " + std::to_string(left.Days()) + "日";
    if (left.Hours() >= 1)
        return "あと " + std::to_string(left.Hours()) + "時間";
    return "あと " + std::to_string(left.Minutes()) + "分";
}

} // namespace

void GachaListContent::Init(const Callbacks& funcList)
{
    // info is read at the tap and not now, so the entry reports whatever gacha it shows by then.
    // funcList must not be empty.
    GachaSelectBtn->OnClick.Set(Bind(this, [this, select = funcList.front()] { select(info); }));
}

void GachaListContent::ShowData()
{
    const MstGacha* gacha = table->MstGachaTable->TryFindByGachaId(info.OpenGachaId);
    // A gacha that isn't in the table gives an empty file name, with defaultSprite to fall back
    // on.
    picture.Show(banner, gacha ? std::string(gacha->GachaBannerFileName) : std::string(), defaultSprite);
    remainTimeLabel->SetActive(info.remainTime != engine::TimeSpan{});
    remainTime->SetText(TextOf(info.remainTime));
}

void GachaListContent::SetSelect(bool isSelect)
{
    waku->SetActive(isSelect);
    dim->GetNode().SetActive(!isSelect);
    // Last among its siblings, so that neighbours don't cover the frame. Without a parent there is
    // no order to change.
    if (isSelect && GetNode().Parent())
        GetNode().SetAsLastSibling();
}

void GachaListContentLoop::Init(std::vector<GachaIconInfo> infos,
                                Delegate<void(const GachaIconInfo&)> settled)
{
    // Kept before the base Init, in case that already settles on a page.
    onSettled = std::move(settled);
    StaggeredPageContentLoopVertical<GachaIconInfo>::Init(
        std::move(infos), {Bind(this, [this](const GachaIconInfo& info) { OnSelect(info).Forget(); })});
}

Task<> GachaListContentLoop::OnSelect(const GachaIconInfo& info)
{
    // Taps during a turn are ignored. FindIndex needs only the id to match, as that is all
    // operator== compares.
    return IsMoving() ? Task<>() : ChangePage(FindIndex(infoList, info));
}

void GachaListContentLoop::AdjustALLContent()
{
    StaggeredPageContentLoopVertical<GachaIconInfo>::AdjustALLContent();
    for (auto* item : Shown<GachaListContent>())
        item->SetSelect(item->Entry() == ShownPage());
}

void GachaListContentLoop::OnChangePageFinished()
{
    const auto page = static_cast<std::size_t>(ShownPage());
    // The cast makes a negative page a huge number, so this one test covers both ends and an empty
    // list.
    if (onSettled && page < infoList.size())
        onSettled(infoList[page]);
    AdjustALLContent();
}

} // namespace k7n::Gacha
