/*
 * Runs the help screen, where choosing a section in the menu rebuilds the entries beside it.
 * AfterBind fills the menu from HelpInfoData, and SetUp at once selects the first row, which loads
 * the first page. A tap takes the same path: the row's callback leads to Select, and from there to
 * AccordionProcess, which clears, builds and then shows. The selection is kept by the list and not
 * by its rows, which are redrawn from it.
 */
#include "game/menu/HelpScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/MusicUtil.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/TouchBlock.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"

#include <algorithm>

namespace k7n::Help_Info {

REGISTER_COMPONENT(HelpMenuContent, LoopContentBase<HelpMenuInfo>, storeNames, icons, menu)
REGISTER_COMPONENT(HelpMenuContentLoop, BasicPageContentLoopVertical<HelpMenuInfo>)
REGISTER_COMPONENT(HelpSceneView, InfoBase, helpMenuContentLoop, fadeController, labelReturnButton)
REGISTER_COMPONENT(HelpSceneLifeTimeScope, MVPLifetimeScope)

// The menu

static std::string_view IconOf(ViewType section)
{
    // Sections without a case of their own get the help icon, so a new ViewType still shows
    // something.
    switch (section) {
    case ViewType::Home:
        return "icons/home";
    case ViewType::Pazzle:
        return "icons/puzzle";
    case ViewType::Story:
        return "icons/story";
    case ViewType::Spin:
        return "icons/reel";
    case ViewType::Gacha:
        return "icons/gacha";
    case ViewType::Staff:
        return "icons/card";
    case ViewType::Menu:
        return "icons/menu";
    case ViewType::GachaTargetPoint:
        return "icons/gem";
    case ViewType::Event:
        return "icons/flag";
    case ViewType::JukeBox:
        return "icons/music";
    default:
        return "icons/help";
    }
}

void HelpMenuContent::Init(const Callbacks& funcList)
{
    // The callback is copied, as the list of callbacks need not outlast this call, but info is
    // read at the tap, so the row reports what it shows by then. SetUp passes one callback, which
    // front() relies on.
    menu->Onclick = Bind(this, [this, choose = funcList.front()](bool) { choose(info); });
}

void HelpMenuContent::ShowData(const HelpMenuInfo& menuInfo, bool isSelected)
{
    const std::string name = textUtil->GetText(menuInfo.titleId);
    for (const auto& label : storeNames)
        label->SetText(name);
    for (const auto& icon : icons)
        icon->SetSprite(IconOf(menuInfo.type));
    menu->SetIsOn(isSelected);
}

void HelpMenuContentLoop::SetUp(std::vector<HelpMenuInfo> list, Delegate<void(const HelpMenuInfo&)> choose)
{
    // Stored before anything is selected, because Select calls it. With an empty list nothing is
    // selected.
    onSelect = std::move(choose);
    Init(std::move(list), {Bind(this, &HelpMenuContentLoop::Select)});
    if (!infoList.empty())
        Select(infoList.front());
}

void HelpMenuContentLoop::Select(const HelpMenuInfo& info)
{
    // The exchange yields the old section. Tapping the current one again sets its toggle back on
    // through the redraw below, but does not load its page anew.
    const bool isNew = std::exchange(selected, info.type) != info.type;
    for (auto* item : Shown<Content>())
        ContentSetInfo(*item, item->info);
    if (isNew)
        onSelect(info);
}

void HelpMenuContentLoop::ContentSetInfo(Content& item, const HelpMenuInfo& info)
{
    static_cast<HelpMenuContent&>(item).ShowData(info, info.type == selected);
}

void HelpMenuContentLoop::AdjustOneContent(LoopContent& item)
{
    constexpr float bend = 0.7F, smallest = 0.78F, faintest = 0.35F;
    const float middle = LineStart(item.Line()) + prefabHeight / 2;
    // 0 down to 70% of the view's height, then rising to 1 at its foot. A row whose middle is at
    // 85% gets 0.5, and with it a scale of 0.89 and an alpha of 0.675.
    const float turn = std::clamp(((middle - Offset()) / ViewLength() - bend) / (1 - bend), 0.0F, 1.0F);
    const float scale = 1 - (1 - smallest) * turn;
    item.SetScale(scale);
    // What gets smaller moves up and to the left, so that the rows stay close and in line.
    const float up = (1 - smallest) * (1 - bend) * ViewLength() * turn * turn / 2;
    item.SetPos(PlaceAt(middle - up, item.Column()) - Vec2{prefabWidth * (1 - scale) / 2, 0});
    item.Get<engine::CanvasGroup>()->SetAlpha(1 - (1 - faintest) * turn);
}

// The screen

void HelpSceneView::Initialize()
{
    labelReturnButton->OnClick.Set(Bind(this, [this] { LeaveScreen().Forget(); }));
}

void HelpSceneView::AfterBind()
{
    std::vector<HelpMenuInfo> menu;
    for (const auto& [section, info] : HelpInfoData::Get().helpMenuDataMap)
        menu.push_back(info);
    // This already runs inside SetUp for the first section, before the fade below is started.
    helpMenuContentLoop->SetUp(std::move(menu), Bind(this, [this](const HelpMenuInfo& info) {
                                   AccordionProcess(info.type).Forget();
                               }));
    fadeController->Show().Forget();
    musicUtil->PlayHomeMusic().Forget();
}

Task<> HelpSceneView::AccordionProcess(ViewType section)
{
    // Both locals live as long as the coroutine, across its waiting and also if it throws. A
    // second choice in between would mix two sections in one list of accordions.
    const TouchBlock::Hold hold;
    const LoadingIndicator loading(*gameManager);
    ClearView();
    // A section without entries leads to an empty page, which is still shown.
    if (const auto* entries = HelpInfoData::Get().FindEntries(section))
        co_await CreateAccordions(*entries, DestroyToken());
    ShowMainView();
}

} // namespace k7n::Help_Info
