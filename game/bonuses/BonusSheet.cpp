#include "game/bonuses/BonusSheet.h"

#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/media/MovieManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "client/ui/RewardIcons.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/ItemContent.h"
#include "engine/anim/Tween.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/bonuses/LoginBonusRibbon.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"

#include <algorithm>

namespace k7n::Home {

using engine::Tweens;

REGISTER_COMPONENT(LoginBonusContent, Component, rewardIcon, dayText, countText, rootCanvasGroup, frameToday,
                   shadow, checkMark)
REGISTER_COMPONENT(BonusSheetView, View, popUpContainer, rootCanvasGroup, titleGroup, titleText, alertText,
                   periodText, curtain, skipBtn, movieTransform, contentParent, content, background, tint,
                   logo, sticker, balloons)

namespace {

constexpr int SkipText = 10100006;
constexpr int DayTextId = 10100014;
constexpr int RibbonLayer = 111;
constexpr std::size_t ColumnsOfLine = 7;

} // namespace

// A day

void LoginBonusContent::Init(const LoginBonusInfo& info)
{
    GetNode().SetActive(true);
    dayText->SetText(info.text);
    rewardIcon->SetIcon(RewardContent{info.reward.RewardTypeCode, info.reward.RewardTargetId, 0}, false)
        .Forget();
    if (auto* item = rewardIcon->GetNode().GetInChildren<ItemContent>(true))
        item->SetShowPossession(false);
    countText->SetText("×" + Util::GroupDigits(info.reward.RewardCount));
    rootCanvasGroup->SetAlpha(0);
    frameToday->GetNode().SetActive(info.isToday);
    shadow->SetAlpha(info.isCheck ? 1.0F : 0.0F);
    checkMark->SetActive(info.isCheck);
    if (info.isToday)
        GetNode().SetScale(1.07F);
}

void LoginBonusContent::FadeIn(float seconds)
{
    Tweens::Fade(rootCanvasGroup, 1, seconds);
}

void LoginBonusContent::SetMark(bool isAnimated)
{
    const float seconds = isAnimated ? 1.0F / 3 : 0.0F;
    checkMark->SetActive(true);
    if (isAnimated) {
        PlaySE(CommonSE::Decision);
        const float rest = checkMark->Scale().x;
        checkMark->SetScale(rest * 1.8F);
        Tweens::Scale(checkMark, rest, 0.12F).SetEase(engine::Ease::InQuad);
    }
    Tweens::Fade(frameToday, 0, seconds);
    Tweens::Fade(shadow, 1, seconds);
}

// The sheet

void BonusSheetView::Initialize()
{
    rootCanvasGroup->SetAlpha(0);
    rootCanvasGroup->SetInteractable(false);
    titleGroup->SetAlpha(0);
    curtain->clickSE = CommonSE::None;
    curtain->OnClick.Set(Bind(this, [this] { isTapped = true; }));
    skipBtn->clickSE = CommonSE::Select;
    skipBtn->OnClick.Set(Bind(this, [this] { isSkipped = true; }));
    textUtil->SetMainButtonText(skipBtn.Get(), SkipText);
}

void BonusSheetView::BuildCells()
{
    const std::size_t count = sheet.days.size();
    const std::size_t columns = count <= ColumnsOfLine ? count : (count + 1) / 2;
    const bool isOneLine = columns == count;
    if (!isOneLine) {
        contentParent->SetScale(0.62F);
        contentParent->SetAnchoredPosition(contentParent->AnchoredPosition() + engine::Vec2{0, 62});
    }
    const engine::Vec2 cell = content->GetNode().Size() + engine::Vec2{16, 22};
    for (std::size_t i = 0; i < count; ++i) {
        LoginBonusContent* made = engine::Instantiate(content, contentParent);
        const auto column = static_cast<float>(i % columns);
        const auto line = static_cast<float>(i / columns);
        made->GetNode().SetAnchoredPosition({(column - static_cast<float>(columns - 1) / 2) * cell.x,
                                             isOneLine ? 0 : (0.5F - line) * cell.y});
        made->Init(sheet.days[i]);
        contentList.emplace_back(made);
    }
    for (std::size_t i = 0; i < count; ++i) {
        if (sheet.days[i].isToday)
            contentList[i]->GetNode().SetAsLastSibling();
    }
}

void BonusSheetView::ShowFace()
{
    const auto show = [&](std::size_t place, engine::Image* image, const std::string& file) {
        if (!image)
            return;
        image->GetNode().SetActive(!file.empty());
        if (!file.empty())
            pictures[place].Show(image, file);
    };
    if (!sheet.background.empty())
        show(0, background, sheet.background);
    show(1, logo, sheet.logo);
    show(2, sticker, sheet.sticker);
    for (std::size_t i = 0; i < balloons.size() && i < 4; ++i)
        show(3 + i, balloons[i], i < sheet.balloons.size() ? sheet.balloons[i] : std::string());
    titleText->GetNode().SetActive(sheet.logo.empty());
    periodText->SetText(sheet.period);
    if (sheet.color) {
        tint->fill = sheet.color->WithAlpha(0.35F);
        tint->SetDirty();
    }
}

Task<> BonusSheetView::PlayMovie()
{
    if (sheet.movie.empty())
        co_return;
    MoviePlayer* player = co_await movieManager->PrepareMovie(
        {.MoviesToPlay = {{sheet.movie}}, .IsLoop = true}, movieTransform, DestroyToken(), {});
    if (player)
        co_await movieManager->PlayMovie(player);
}

Task<> BonusSheetView::Show(BonusSheet value)
{
    sheet = std::move(value);
    BuildCells();
    ShowFace();
    PlayMovie().Forget();
    if (auto* sequence = FindLoginBonusSequence(*sceneLoader))
        sequence->PreLoginBonusFadeOut();
    rootCanvasGroup->SetInteractable(true);
    co_await Tweens::Fade(rootCanvasGroup, 1, sheet.fadeTime).Wait();
    co_await Present();
}

Task<> BonusSheetView::Pause(double seconds)
{
    const double end = engine::Loop::Get().Time() + seconds;
    return engine::WaitUntil([this, end] { return isSkipped || engine::Loop::Get().Time() >= end; },
                             DestroyToken());
}

Task<> BonusSheetView::FadeInCells()
{
    for (const auto& cell : contentList) {
        cell->FadeIn(isSkipped ? 0 : 1.0F / 3);
        co_await Pause(2.0 / 3 / static_cast<double>(contentList.size()));
    }
}

/// Whoever skips sees all at once, and the ribbon, which leads on.
Task<> BonusSheetView::Present()
{
    isTapped = false;
    FadeInCells().Forget();
    co_await Pause(0.5);
    Tweens::Fade(titleGroup, 1, 1.0F / 3);
    co_await engine::WaitUntil([this] { return isTapped || isSkipped; }, DestroyToken());
    for (std::size_t i = 0; i < contentList.size(); ++i) {
        if (isSkipped)
            contentList[i]->FadeIn(0);
        if (sheet.days[i].isToday)
            contentList[i]->SetMark(!isSkipped);
    }
    co_await Pause(1);
    co_await ShowRibbons();
    skipBtn->HideButton();
    OnClose();
}

Task<> BonusSheetView::ShowRibbons()
{
    for (const LoginBonusInfo& info : sheet.days) {
        if (!info.isToday)
            continue;
        const Ref<LoginBonusRibbon> ribbon = popUpContainer->CreatePopup<LoginBonusRibbon>(RibbonLayer);
        ribbon->Init(info.reward, sheet.ribbonText, sheet.ribbonName);
        if (isSkipped)
            ribbon->StopAnimation();
        co_await engine::WaitUntil([&] { return !ribbon; }, DestroyToken());
    }
}

Task<> BonusSheetView::RootCanvasFadeOut()
{
    rootCanvasGroup->SetInteractable(false);
    rootCanvasGroup->SetBlocksRaycasts(false);
    return Tweens::Fade(rootCanvasGroup, 0, sheet.fadeTime).Wait();
}

// What is on it

void BonusSheetModel::AfterBind()
{
    BonusSheet sheet;
    try {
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
    Seen();
    if (auto* sequence = FindLoginBonusSequence(*sceneLoader))
        sequence->OpenNextLoginBonus(OnRootCanvasFadeOut);
}

LoginBonusInfo BonusSheetModel::InfoOf(PresentId present) const
{
    const auto rows = table->MstPresentTable->FindByPresentId(present);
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
