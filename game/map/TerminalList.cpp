/*
 * Runs the terminals past as frames on a curved film and reports the one on which it stops. Taps,
 * steps and department buttons all go through ChangePage, which takes the mark off and starts the
 * move; OnChangePageFinished then calls SelectTerminal, which sets the toggles, the colour and the
 * mark and tells the listener. SetTerminal is the way in without a move and also ends the silence
 * of OnChangePage. infoList, with the IsSelected flag of its entries, is the state that the list
 * and its frames share.
 */
#include "game/map/TerminalList.h"

#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/media/VibrationUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "engine/core/Finally.h"
#include "engine/core/Loop.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace k7n::PuzzleMap {

REGISTER_COMPONENT(PuzzleMapTerminalContent, LoopContentBase<Terminal>, icon, iconBtn, bannerUI, glowObj,
                   overlayBannerUI, defaultIcon)
REGISTER_COMPONENT(PuzzleMapTerminalContentsLoop, StaggeredPageContentLoopHorizontal<Terminal>,
                   affiliationToggles, film, reelRadius, holeDistance)

namespace {

constexpr float ChosenRises = 16;
constexpr float Degree = 180 / std::numbers::pi_v<float>;

} // namespace

// A terminal

void PuzzleMapTerminalContent::Init(const Callbacks& actions)
{
    // The terminal is read at the tap and not here, so a frame that has been given other data
    // since then reports what it holds now.
    iconBtn->OnClick.Set(Bind(this, [this, select = actions.front()] { select(info); }));
}

void PuzzleMapTerminalContent::ShowData()
{
    if (!info)
        return;
    glowObj->SetActive(info->IsSelected);
    overlayBannerUI->GetNode().SetActive(!info->IsSelected);
    const MstPuzzleMap* map = table->MstPuzzleMapTable->TryFindByPuzzleMapId(info->PuzzleMapId);
    if (!map)
        return;
    const bool isOfEvent = map->EventId != EventId{};
    if (!isOfEvent)
        bannerUI->SetColor(characterUtil->GetCharacterColor(map->CharacterId));
    picture.Show(icon,
                 isOfEvent ? Util::GetPuzzleMapEventIconFileName(map->EventId)
                           : Util::GetCharacterHighScoreIconFileName(map->CharacterId),
                 defaultIcon);
}

void PuzzleMapTerminalContent::SetOverlayColor(const engine::Color& color)
{
    // Only the hue changes; the overlay keeps the alpha it already has.
    overlayBannerUI->SetColor(color.WithAlpha(overlayBannerUI->GetColor().a));
}

// The film

void PuzzleMapTerminalContentsLoop::Init(OnSelect onSelect)
{
    onPuzzleMapSelect = std::move(onSelect);
    // The resting place is kept because AdjustALLContent always shifts the film from here.
    // Shifting it from its current place would add up with every call.
    filmPlace = film->AnchoredPosition();
    // A tap does nothing while the film moves or when the frame is already the one shown.
    Base::Init({}, {Bind(this, [this](const Terminal& terminal) {
                   if (!IsMoving() && Shown() != terminal)
                       ChangePage(PageOf(terminal->PuzzleMapId)).Forget();
               })});
    SetUpToggles();
}

void PuzzleMapTerminalContentsLoop::RefreshInfoList(std::vector<Terminal> terminals)
{
    // Code 0 is what GroupOf gives when a map leads to no character, which is how events are
    // found. Without any, the first toggle is hidden.
    const bool hasEvent = std::ranges::any_of(
        terminals, [this](const Terminal& terminal) { return GroupOf(*terminal) == CharacterGroupCode{}; });
    affiliationToggles.front()->GetNode().SetActive(hasEvent);
    Base::RefreshInfoList(std::move(terminals));
}

Task<> PuzzleMapTerminalContentsLoop::SetTerminal(PuzzleMapId id)
{
    const auto found = std::ranges::find(infoList, id, [](const Terminal& t) { return t->PuzzleMapId; });
    if (found == infoList.end())
        co_return;
    // Terminals lie one unit apart, so the one at index 2 is at an offset of two units.
    SetOffset(unit * static_cast<float>(found - infoList.begin()));
    AdjustContent();
    SelectTerminal(*found, true);
    // OnChangePage stays silent until the flag is set, so the jump to the first terminal neither
    // vibrates nor sounds. An unknown id has returned before this and leaves the flag as it was.
    co_await engine::NextFrame(DestroyToken());
    isAlreadySetInitialChara = true;
}

void PuzzleMapTerminalContentsLoop::SelectTerminal(const Terminal& terminal, bool isNextPage)
{
    // The argument can be a reference into infoList, as from Shown(). The copy keeps the terminal
    // valid even if the listener replaces the list.
    const Terminal chosen = terminal;
    overlayColor = ColorOf(*chosen);
    // The group's code is also the index of its toggle, so exactly the toggle with that index is
    // on.
    const auto group = static_cast<std::size_t>(GroupOf(*chosen));
    for (std::size_t i = 0; i < affiliationToggles.size(); ++i)
        affiliationToggles[i]->SetIsOn(i == group);
    // Changed only here, after OnChangePageFinished has compared the new page with the old one.
    currentPage = ShownPage();
    Mark(chosen.Get());
    onPuzzleMapSelect(chosen, isNextPage);
}

/// None is chosen while the film runs.
void PuzzleMapTerminalContentsLoop::Mark(const PuzzleMapData* chosen)
{
    // Compares addresses, not ids; a null pointer therefore takes the mark off every terminal.
    for (const Terminal& terminal : infoList)
        terminal->IsSelected = terminal.Get() == chosen;
    // The flags alone change nothing on the screen, so the visible frames are drawn again. The
    // empty terminal is ignored by ContentSetInfo, as ShowData reads the frame's own info.
    for (auto* item : LoopList::Shown<Content>())
        ContentSetInfo(*item, {});
}

void PuzzleMapTerminalContentsLoop::ContentSetInfo(Content& item, const Terminal&)
{
    auto& content = static_cast<PuzzleMapTerminalContent&>(item);
    content.SetOverlayColor(overlayColor);
    content.ShowData();
}

int PuzzleMapTerminalContentsLoop::PageOf(PuzzleMapId id) const
{
    // Pages and indices differ: PageToIndex leads from a page to an entry, FindNearestPage the
    // other way. An id that isn't in the list gives the page shown now.
    const auto found = std::ranges::find(infoList, id, [](const Terminal& t) { return t->PuzzleMapId; });
    return found == infoList.end() ? ShownPage()
                                   : FindNearestPage(static_cast<int>(found - infoList.begin()));
}

// Moving

Task<> PuzzleMapTerminalContentsLoop::ChangePage(int page, bool immediately)
{
    if (IsMoving() || infoList.empty())
        co_return;
    Mark(nullptr);
    // The goal is stored when the move starts, while the listener hears of it only when the film
    // has stopped.
    userData->UserPuzzleMapTable->UpdateLastPlayedPuzzleMapId(
        infoList[static_cast<std::size_t>(PageToIndex(page))]->PuzzleMapId);
    co_await Base::ChangePage(page, immediately);
}

void PuzzleMapTerminalContentsLoop::Step(int way)
{
    ChangePage(currentPage + way).Forget();
}

void PuzzleMapTerminalContentsLoop::CheckAllowToScroll()
{
    Base::CheckAllowToScroll();
    if (!IsMoving())
        Mark(nullptr);
}

void PuzzleMapTerminalContentsLoop::OnChangePage()
{
    if (!isAlreadySetInitialChara)
        return;
    vibrationUtil->PlayTerminalVibration();
    if (shouldPlayAdjustSe)
        PlaySE(CommonSE::Adjust);
}

void PuzzleMapTerminalContentsLoop::OnChangePageFinished()
{
    // The comparison is made before SelectTerminal updates currentPage: going from page 4 to 5
    // gives true, from 4 to 3 false.
    SelectTerminal(Shown(), ShownPage() > currentPage);
}

/// The frames follow the reel, and so do the holes at the film's edges.
void PuzzleMapTerminalContentsLoop::AdjustALLContent()
{
    // The base has to place the frames first. The shifts below are added to those places and would
    // otherwise pile up.
    Base::AdjustALLContent();
    const float middle = Offset() + ViewLength() / 2;
    for (const Ref<LoopContent>& item : contents) {
        const float x = Along(*item) - middle;
        // How far the circle has sunk at a distance x from the middle: with a radius of 5200 and x
        // = 520 it is about 26. Beyond the radius the root is held at 0.
        const float drop = reelRadius - std::sqrt(std::max(reelRadius * reelRadius - x * x, 0.0F));
        // The full 16 in the middle, 8 at half a unit from it, and nothing from one unit on.
        const float rise = ChosenRises * std::max(1 - std::abs(x) / unit, 0.0F);
        item->SetPos(item->GetPos() + engine::Vec2{0, rise - drop});
        // The arc's angle, tilted away from the middle: x = 520 on a radius of 5200 is 0.1
        // radians, about -5.7 degrees.
        item->GetNode().SetAngle(-x / reelRadius * Degree);
    }
    // The holes repeat, so the film needs to turn by no more than half a hole's distance either
    // way. With a distance of 48, an offset of 100 leaves 4.
    const float turn = std::remainder(Offset(), holeDistance) / reelRadius;
    film->SetAngle(turn * Degree);
    // Turning the node alone would spin it about its own place. This shift moves it along the
    // circle, as if it turned about the reel's centre, one radius below.
    film->SetAnchoredPosition(filmPlace +
                              engine::Vec2{-reelRadius * std::sin(turn), reelRadius * (std::cos(turn) - 1)});
}

// Departments

void PuzzleMapTerminalContentsLoop::SetUpToggles()
{
    for (std::size_t i = 0; i < affiliationToggles.size(); ++i) {
        SimpleToggle* toggle = affiliationToggles[i];
        const auto code = static_cast<CharacterGroupCode>(i);
        const std::string name =
            i == 0 ? textUtil->GetText(20100007) : characterUtil->GetCharacterAffiliation(code);
        toggle->Text()->SetText(name);
        toggle->OnText()->SetText(name);
        // The toggle's own new state is ignored; SelectTerminal sets the toggles when the film has
        // stopped.
        toggle->Onclick = {this, [this, code](bool) { JumpToGroup(code).Forget(); }};
    }
}

Task<> PuzzleMapTerminalContentsLoop::JumpToGroup(CharacterGroupCode code)
{
    const auto first =
        std::ranges::find_if(infoList, [&](const Terminal& terminal) { return GroupOf(*terminal) == code; });
    if (IsMoving() || first == infoList.end())
        co_return;
    shouldPlayAdjustSe = false;
    // Restores the sound however the move ends, also when it is cancelled or throws.
    const engine::Finally end([this] { shouldPlayAdjustSe = true; });
    co_await ChangePage(PageOf((*first)->PuzzleMapId));
}

const MstPuzzleMap* PuzzleMapTerminalContentsLoop::RowOf(const PuzzleMapData& terminal) const
{
    return table->MstPuzzleMapTable->TryFindByPuzzleMapId(terminal.PuzzleMapId);
}

CharacterGroupCode PuzzleMapTerminalContentsLoop::GroupOf(const PuzzleMapData& terminal) const
{
    const MstPuzzleMap* map = RowOf(terminal);
    const MstCharacter* character =
        map ? table->MstCharacterTable->TryFindByCharacterId(map->CharacterId) : nullptr;
    return character ? character->CharacterGroupCode : CharacterGroupCode{};
}

engine::Color PuzzleMapTerminalContentsLoop::ColorOf(const PuzzleMapData& terminal) const
{
    const MstPuzzleMap* map = RowOf(terminal);
    if (!map)
        return {};
    return map->EventId == EventId{} ? characterUtil->GetCharacterColor(map->CharacterId)
                                     : eventUtil
                                           ->GetValidEventData(map->EventId, EventStartTimeType::EventStart,
                                                               EventEndTimeType::EventEnd, true)
                                           ->accentColor;
}

} // namespace k7n::PuzzleMap
