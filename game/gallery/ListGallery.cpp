/*
 * Feeds made-up entries to three kinds of list: swiping banners, a dial of songs and a fading
 * column of presents. SampleContent draws an entry with whatever parts its template has, and
 * passes taps to the first callback it was given. Only the presents get one: a tap leads to
 * Receive, which takes that entry out of the list. The song entries also supply the options of the
 * stage dropdown.
 */
#include "game/gallery/ListGallery.h"

#include "client/ui/FlexibleDropdown.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

namespace k7n {

using engine::Color;

REGISTER_COMPONENT(SampleContent, LoopContentBase<SampleEntry>, title, icon, ground, button)
REGISTER_COMPONENT(SampleBanners, SampleList<AutoSwipePageContentLoopHorizontal<SampleEntry>>)
REGISTER_COMPONENT(SampleDial, SampleList<StaggeredPageContentLoopHorizontal<SampleEntry>>)
REGISTER_COMPONENT(SamplePresents, SampleList<FadeInContentLoopVertical<SampleEntry>>)
REGISTER_COMPONENT(ListGallery, engine::Component, banners, dial, presents)

namespace {

std::vector<SampleEntry> Banners()
{
    return {{"星めぐりシネマ", "film", Color::FromRgb(0x6F59F0), Color::FromRgb(0xFF8BF4)},
            {"はじめてのスカウト", "ticket", Color::FromRgb(0x229FFF), Color::FromRgb(0x33FFCC)},
            {"真夜中のセッション", "headphones", Color::FromRgb(0x3A3480), Color::FromRgb(0xFF6991)}};
}

std::vector<SampleEntry> Songs()
{
    const char* icons[] = {"music", "star", "moon", "sun", "heart", "crown", "sparkle"};
    const std::uint32_t colors[] = {0xFF719C, 0x468CF4, 0xB3CF52, 0xFFC02D, 0x6F59F0, 0x33FFCC};
    std::vector<SampleEntry> songs;
    // Seven icons and six colours cycle at different lengths, so no pair repeats within the 24
    // songs. Song 8 has the first icon again but the second colour.
    for (std::size_t i = 0; i < 24; ++i)
        songs.push_back({std::to_string(i + 1), icons[i % std::size(icons)],
                         Color::FromRgb(colors[i % std::size(colors)])});
    return songs;
}

std::vector<SampleEntry> Presents()
{
    std::vector<SampleEntry> presents;
    // Seven is tested before three, so day 21, which both divide, gets the gem and its colour.
    for (int day = 1; day <= 30; ++day)
        presents.push_back({std::to_string(day) + "日目のログインボーナス",
                            day % 7 == 0   ? "gem"
                            : day % 3 == 0 ? "bolt"
                                           : "coin",
                            Color::FromRgb(day % 7 == 0   ? 0xFF8BF4
                                           : day % 3 == 0 ? 0x33FFCC
                                                          : 0xFFC02D)});
    return presents;
}

} // namespace

void SampleContent::Init(const Callbacks& actions)
{
    // Lists started without callbacks, like the banners and the dial, leave the button without an
    // action. `info` is read at the tap, not copied here.
    if (button && !actions.empty())
        button->OnClick.Set({this, [this, action = actions.front()] { action(info); }});
}

void SampleContent::Show()
{
    if (title)
        title->SetText(info.title);
    if (icon) {
        icon->SetSprite("icons/" + info.icon);
        // With a ground, the entry's colour goes there and the icon takes the default one.
        icon->SetColor(ground ? Color() : info.color);
    }
    if (ground) {
        ground->fill = info.color;
        ground->fillEnd = info.colorEnd;
        ground->SetDirty();
    }
}

void ListGallery::Start()
{
    banners->Init(Banners());
    dial->Init(Songs());
    presents->Init(Presents(), {Bind(this, [this](const SampleEntry& present) { Receive(present); })});
    presents->FadeIn().Forget();
    auto* stages = GetNode().GetInChildren<FlexibleDropdown>(true);
    for (const SampleEntry& song : Songs())
        stages->options.push_back({"ステージ" + song.title, Color::FromRgb(0x21213E)});
    // Comes after the options are added, so that it sees the full set.
    stages->Init();
}

void ListGallery::Receive(const SampleEntry& present)
{
    auto rest = presents->InfoList();
    // Entries compare by title, and the day in each title is unique, so exactly one goes.
    std::erase(rest, present);
    presents->ReduceContentInfo(std::move(rest), present).Forget();
}

} // namespace k7n
