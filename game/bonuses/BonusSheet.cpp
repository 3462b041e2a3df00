/*
 * Shows a login bonus as a sheet of day tickets, stamps today's and announces its present. The
 * model makes a BonusSheet and passes it to the view through OnInit, or closes at once if there is
 * nothing for today. BonusSheetView::Show then loads the pictures, builds a LoginBonusContent for
 * each day, fades in and plays Present. Taps only set isTapped or isSkipped, and the running
 * coroutines look at these flags to go on or to hurry. At the end OnClose leads back to the
 * model's Close, which asks the sequence for the next bonus.
 */
#include "game/bonuses/BonusSheet.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/media/MovieManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/ItemContent.h"
#include "client/ui/icons/RewardIcons.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/bonuses/BonusSteps.h"
#include "game/bonuses/LoginBonusRibbon.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"

#include <algorithm>

namespace k7n::Home {

using engine::Tweens;

REGISTER_COMPONENT(LoginBonusContent, Component, rewardIcon, dayText, countText, rootCanvasGroup, frameToday,
                   shadow, checkMark, burst, base, sticker)
REGISTER_COMPONENT(BonusSheetView, View, popUpContainer, rootCanvasGroup, titleGroup, titleText, alertText,
                   periodText, periodBase, curtain, skipBtn, movieTransform, contentParent, content,
                   background, tint, logo, sticker, balloons, distance)

namespace {

constexpr int DayTextId = 10100014;
constexpr float OnBase = 1.08F;    ///< The scale of a present that lies on something, whose edge is seen.
constexpr float EndOfWeek = 1.04F; ///< The scale of what crowns a week.
constexpr float OfToday = 1.05F;   ///< The scale of today's, which touches no other.
constexpr std::size_t ColumnsOfLine = 7;
/// So many have room to be larger.
constexpr std::size_t FewDays = 4;
/// How long the sheet waits for its pictures before it comes up without them.
constexpr double PatienceForPictures = 2;

} // namespace

void BonusGradient::Show(engine::BoxGraphic& box) const
{
    // The box gets its stops in rising order, so the colours change places when bottom lies above
    // top. With top at 0.2 and bottom at 0.8 the fill starts with top's colour and the stops are
    // 0.2 and 0.8.
    const bool isUpright = bottom.position <= top.position;
    const Stop& first = isUpright ? bottom : top;
    const Stop& last = isUpright ? top : bottom;
    box.fill = first.color;
    box.fillCenter = center.color;
    box.fillEnd = last.color;
    box.stops = {first.position, last.position};
    box.centerStop = center.position;
    // The box's angle is a quarter turn ahead of the sheet's: an angle of 0 here is 90 there.
    box.gradientAngle = 90 + angle;
    box.SetDirty();
}

// A day

void LoginBonusContent::Init(const LoginBonusInfo& info, const std::string& presentBase)
{
    GetNode().SetActive(true);
    base->GetNode().SetActive(!presentBase.empty());
    basePicture.Show(base, presentBase);
    if (!presentBase.empty())
        rewardIcon->GetNode().SetScale(OnBase);
    // Those of days that are still to come are a surprise.
    sticker->GetNode().SetActive(info.isCheck && !info.sticker.empty());
    stickerPicture.Show(sticker, info.sticker);
    dayText->SetText(info.text);
    // The icon gets a count of 0 because countText shows the real one.
    rewardIcon->SetIcon(RewardContent{info.reward.RewardTypeCode, info.reward.RewardTargetId, 0}, false)
        .Forget();
    if (auto* item = rewardIcon->GetNode().GetInChildren<ItemContent>(true))
        item->SetShowPossession(false);
    countText->SetText("×" + Util::GroupDigits(info.reward.RewardCount));
    // Stays invisible until FadeIn.
    rootCanvasGroup->SetAlpha(0);
    frameToday->GetNode().SetActive(info.isToday);
    shadow->SetAlpha(info.isCheck ? 1.0F : 0.0F);
    checkMark->SetActive(info.isCheck);
    // Sets the scale outright and runs after BuildCells has set EndOfWeek, so today's ticket at
    // the end of a line is 1.05 and not 1.04 or the product of both.
    if (info.isToday)
        GetNode().SetScale(OfToday);
}

void LoginBonusContent::FadeIn(float seconds)
{
    Tweens::Fade(rootCanvasGroup, 1, seconds);
}

void LoginBonusContent::StickOn(bool isAnimated)
{
    engine::Node& node = sticker->GetNode();
    node.SetActive(true);
    // The scale from the layout is where the sticker comes to rest. One laid out at 0.8 starts at
    // 1.2 and shrinks back to 0.8 within 4/30 of a second, or at once without animation.
    const float rest = node.Scale().x;
    node.SetScale(rest * 1.5F);
    Tweens::Scale(&node, rest, isAnimated ? 4.0F / 30 : 0);
}

void LoginBonusContent::Burst()
{
    engine::Node& node = burst->GetNode();
    node.SetActive(true);
    node.SetScale(0.5F);
    // The delay of 0.1 seconds lets the light start just before the mark lands, which takes 0.12
    // seconds in SetMark. The light is visible from then on, begins to fade at 0.25 and is gone at
    // 0.55, shortly after it stops growing at 0.5.
    Tweens::Scale(&node, 1.15F, 0.4F).SetDelay(0.1F).SetEase(engine::Ease::OutCubic);
    burst->SetAlpha(0);
    Tweens::Fade(burst, 1, 0.02F).SetDelay(0.1F);
    Tweens::Fade(burst, 0, 0.3F).SetDelay(0.25F);
    // The ticket gives way.
    const float rest = GetNode().AnchoredPosition().y;
    // Two loops of a yoyo are one way down and one way back, so the ticket is at its old height
    // again after 0.2 seconds.
    Tweens::MoveY(&GetNode(), rest - 6, 0.05F).SetDelay(0.1F).SetLoops(2, engine::LoopType::Yoyo);
}

void LoginBonusContent::SetMark(bool isAnimated)
{
    const float seconds = isAnimated ? 1.0F / 3 : 0.0F;
    checkMark->SetActive(true);
    if (isAnimated) {
        PlaySE(CommonSE::Decision);
        const float rest = checkMark->Scale().x;
        checkMark->SetScale(rest * 1.6F);
        Tweens::Scale(checkMark, rest, 0.12F).SetEase(engine::Ease::InQuad);
        Burst();
    }
    // Leaves the ticket looking like those of days already received: no frame, but shadow and
    // check mark.
    Tweens::Fade(frameToday, 0, seconds);
    Tweens::Fade(shadow, 1, seconds);
}

// The sheet

void BonusSheetView::Initialize()
{
    rootCanvasGroup->SetAlpha(0);
    // Keeps taps from counting before Show has something to present.
    rootCanvasGroup->SetInteractable(false);
    titleGroup->SetAlpha(0);
    curtain->OnClick.Set(Bind(this, [this] { isTapped = true; }));
    skipBtn->OnClick.Set(Bind(this, [this] { isSkipped = true; }));
}

void BonusSheetView::BuildCells()
{
    const std::size_t count = sheet.days.size();
    // Up to seven days stand in one line. More are split over two, the upper one taking the odd
    // ticket: 9 days give 5 columns, with 5 tickets above and 4 below.
    const std::size_t columns = count <= ColumnsOfLine ? count : (count + 1) / 2;
    const bool isOneLine = columns == count;
    steps = GetNode().GetInChildren<BonusSteps>();
    // Two lines are made smaller to fit, while a few tickets without steps are enlarged. Each
    // shift is added to the place the layout gave, so the one for the sticker below adds to these.
    if (!isOneLine) {
        contentParent->SetScale(0.8F);
        contentParent->SetAnchoredPosition(contentParent->AnchoredPosition() + engine::Vec2{0, 96});
    } else if (count <= FewDays && !steps) {
        contentParent->SetScale(1.22F);
        contentParent->SetAnchoredPosition(contentParent->AnchoredPosition() + engine::Vec2{0, 36});
    }
    if (!sheet.sticker.empty()) // Somebody stands at the left.
        contentParent->SetAnchoredPosition(contentParent->AnchoredPosition() + engine::Vec2{84, 0});
    const engine::Vec2 cell{distance, content->GetNode().Size().y + 30};
    for (std::size_t i = 0; i < count; ++i) {
        LoginBonusContent* made = engine::Instantiate(content, contentParent);
        const auto column = static_cast<float>(i % columns);
        const auto line = static_cast<float>(i / columns);
        // Centres the columns around 0. With 5 columns at a distance of 200 they lie at -400,
        // -200, 0, 200 and 400. Two lines lie half a cell above and below the middle, and a
        // shorter second line starts at the left.
        made->GetNode().SetAnchoredPosition({(column - static_cast<float>(columns - 1) / 2) * cell.x,
                                             isOneLine ? 0 : (0.5F - line) * cell.y});
        if (!isOneLine && i % columns == columns - 1)
            made->GetNode().SetScale(EndOfWeek);
        made->Init(sheet.days[i], sheet.presentBase);
        contentList.emplace_back(made);
    }
    // Needs a loop of its own: moved to the end while tickets are still being made, today's would
    // again have later ones drawn over its larger edge. Only the order of the nodes changes;
    // contentList keeps the order of sheet.days, on which Present and StampToday rely.
    for (std::size_t i = 0; i < count; ++i) {
        if (sheet.days[i].isToday)
            contentList[i]->GetNode().SetAsLastSibling();
    }
    if (steps)
        steps->Init(sheet.days, distance);
}

/// So that the sheet doesn't come up with holes in it.
Task<> BonusSheetView::FetchFace()
{
    // A copy, because the names are moved out below while ShowFace and the tickets still need
    // those in the sheet. The pictures of following sheets are fetched along with it, so that
    // those needn't wait for them later.
    std::vector<std::string> files = sheet.balloons;
    files.insert(files.end(), {sheet.background, sheet.logo, sheet.sticker, sheet.presentBase});
    files.insert(files.end(), sheet.picturesOfNext.begin(), sheet.picturesOfNext.end());
    for (const LoginBonusInfo& day : sheet.days)
        files.push_back(day.sticker);
    std::vector<Task<>> pictures;
    for (std::string& file : files) {
        if (!file.empty())
            pictures.push_back(
                engine::WithoutResult(ResourceManager::LoadAsync<engine::Sprite>(std::move(file))));
    }
    // One limit for all pictures together, not for each.
    co_await engine::WaitAtMost(PatienceForPictures, std::move(pictures), DestroyToken());
}

void BonusSheetView::ShowFace()
{
    // Place is the slot in pictures: 0 for the background, 1 for the logo, 2 for the sticker and 3
    // to 6 for up to four balloons. The vector has 8 slots, so raising the number of balloons past
    // five needs a longer one.
    const auto show = [&](std::size_t place, engine::Image* image, const std::string& file) {
        if (!image)
            return;
        image->GetNode().SetActive(!file.empty());
        if (!file.empty())
            pictures[place].Show(image, file);
    };
    // Without a file of its own the sheet keeps the background from the layout, whereas a logo,
    // sticker or balloon without one is hidden.
    if (!sheet.background.empty())
        show(0, background, sheet.background);
    show(1, logo, sheet.logo);
    show(2, sticker, sheet.sticker);
    for (std::size_t i = 0; i < balloons.size() && i < 4; ++i)
        show(3 + i, balloons[i], i < sheet.balloons.size() ? sheet.balloons[i] : std::string());
    // The written title stands in where there is no logo.
    titleText->GetNode().SetActive(sheet.logo.empty());
    periodText->SetText(sheet.period);
    periodBase->GetNode().SetActive(!sheet.period.empty());
    if (sheet.periodColor) {
        periodBase->fill = *sheet.periodColor;
        periodBase->SetDirty();
    }
    if (sheet.gradient)
        sheet.gradient->Show(*tint);
}

Task<> BonusSheetView::PlayMovie()
{
    if (sheet.movie.empty())
        co_return;
    const Ref<MoviePlayer> player = co_await movieManager->PrepareMovie(
        {.MoviesToPlay = {{sheet.movie}}, .IsLoop = true}, movieTransform, DestroyToken(), {});
    if (player)
        co_await movieManager->PlayMovie(player);
}

Task<> BonusSheetView::Show(BonusSheet value)
{
    // Has to come first, as all the steps below read the member. The pictures are fetched before
    // the tickets are built, and the tickets must exist before Present goes through them.
    sheet = std::move(value);
    co_await FetchFace();
    BuildCells();
    ShowFace();
    // Not awaited, so a movie that is slow to prepare doesn't hold up the sheet.
    PlayMovie().Forget();
    if (auto* sequence = FindLoginBonusSequence(*sceneLoader))
        sequence->PreLoginBonusFadeOut();
    // Switched on before the fade, so that the player can already skip during it.
    rootCanvasGroup->SetInteractable(true);
    co_await Tweens::Fade(rootCanvasGroup, 1, sheet.fadeTime).Wait();
    co_await Present();
}

Task<bool> BonusSheetView::Pause(double seconds)
{
    // Once isSkipped is set the condition holds, so later pauses are over at once and whatever
    // follows hurries without checks of its own.
    return engine::WaitUntil([this] { return isSkipped; }, engine::Within(seconds), DestroyToken());
}

Task<> BonusSheetView::FadeInCells()
{
    for (const auto& cell : contentList) {
        cell->FadeIn(isSkipped ? 0 : 1.0F / 3);
        // The starts are spread over two thirds of a second whatever the number of tickets. With 7
        // they are about 0.095 seconds apart, and the last is fully visible after roughly 0.9
        // seconds.
        co_await Pause(2.0 / 3 / static_cast<double>(contentList.size()));
    }
}

/// Whoever skips sees all at once.
Task<> BonusSheetView::Present()
{
    // Drops a tap made while the sheet was fading in. A skip from that time still counts, since
    // isSkipped isn't reset.
    isTapped = false;
    for (std::size_t i = 0; i < contentList.size(); ++i) {
        // Init shows stickers only on days already received, so today's is still hidden and
        // appears here.
        if (sheet.days[i].isToday && !sheet.days[i].sticker.empty())
            contentList[i]->StickOn(!isSkipped);
    }
    // Runs beside the rest, so the title and the player's tap don't wait for the last ticket.
    FadeInCells().Forget();
    if (steps)
        steps->Draw();
    co_await Pause(0.5);
    Tweens::Fade(titleGroup, 1, 1.0F / 3);
    co_await engine::WaitUntil([this] { return isTapped || isSkipped; }, DestroyToken());
    if (isSkipped) {
        // Brings up the tickets whose fade is still running or hasn't begun.
        for (const auto& cell : contentList)
            cell->FadeIn(0);
        if (steps)
            steps->Finish();
    }
    co_await StampToday();
    skipBtn->HideButton();
    OnClose();
}

/// Mostly one day.
Task<> BonusSheetView::StampToday()
{
    // Several days may be marked as today's. They are stamped one after another, each waiting for
    // the ribbon of the one before to be gone.
    for (std::size_t i = 0; i < contentList.size(); ++i) {
        if (!sheet.days[i].isToday)
            continue;
        contentList[i]->SetMark(!isSkipped);
        co_await Pause(1);
        // The ribbon is left out only if the player skipped and the sheet allows it. A skip during
        // the pause above counts as well.
        if (!isSkipped || !sheet.isOverWhenSkipped)
            co_await ShowRibbon(sheet.days[i]);
    }
}

Task<> BonusSheetView::ShowRibbon(const LoginBonusInfo& info)
{
    const Ref<LoginBonusRibbon> ribbon = popUpContainer->CreatePopup<LoginBonusRibbon>();
    ribbon->Init(info.reward, sheet.ribbonText, sheet.ribbonName);
    if (isSkipped)
        ribbon->StopAnimation();
    // The Ref turns empty when the ribbon is destroyed, which is how its closing is noticed.
    co_await engine::WaitUntil([&] { return !ribbon; }, DestroyToken());
}

Task<> BonusSheetView::RootCanvasFadeOut()
{
    // Switched off before the fade, so that a tap on the vanishing sheet has no effect.
    rootCanvasGroup->SetInteractable(false);
    rootCanvasGroup->SetBlocksRaycasts(false);
    return Tweens::Fade(rootCanvasGroup, 0, sheet.fadeTime).Wait();
}

// What is on it

void BonusSheetModel::AfterBind()
{
    BonusSheet sheet;
    try {
        // If this throws, sheet stays empty and no day is today's. The bonus is then closed below
        // like one with nothing to show, and the sequence goes on to the next.
        sheet = MakeSheet();
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("a login bonus can't be shown: ") + e.what());
    }
    const bool hasToday = std::ranges::any_of(sheet.days, &LoginBonusInfo::isToday);
    Model::AfterBind();
    if (hasToday)
        OnInit(std::move(sheet));
    else
        Close();
}

void BonusSheetModel::Close()
{
    // Also called for a sheet that was never shown, so Seen runs in that case too.
    Seen();
    // The sequence gets the fade-out as a delegate, so it decides when this sheet disappears.
    if (auto* sequence = FindLoginBonusSequence(*sceneLoader))
        sequence->OpenNextLoginBonus(OnRootCanvasFadeOut);
}

LoginBonusInfo BonusSheetModel::InfoOf(PresentId present) const
{
    const auto rows = table->MstPresentTable->FindByPresentId(present);
    // An unknown present gives an empty info rather than an error. Only the reward is filled in
    // from the first row; the text and the flags are left to whoever makes the sheet.
    if (!rows.Any())
        return {};
    const MstPresent& row = rows.First();
    return {.reward = {row.RewardTypeCode, row.RewardTargetId, row.RewardCount}};
}

std::string BonusSheetModel::DayText(std::uint32_t day) const
{
    return Util::ReplaceAll(textUtil->GetText(DayTextId), "{0}", std::to_string(day));
}

} // namespace k7n::Home
