/*
 * Draws the gacha home screen: a list that slides out to the left, the logo and background of the
 * chosen gacha, and its draw buttons. Taps leave through the On... delegates, and what to show
 * comes in through the Update, Refresh and Show methods. UpdateGachaInfo removes the buttons of
 * the gacha before, so UpdateGachaButtons has to be called after it. Logo and background load on
 * their own afterwards; the renewed tokens and bgName decide whether a late result still counts.
 */
#include "client/assets/ResourceManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/MovieManager.h"
#include "client/ui/MainButton.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "game/gacha/GachaHomeScene.h"
#include "game/gacha/GachaUtil.h"
#include "schema/master/Gacha.h"
#include "schema/master/Items.h"

#include <algorithm>
#include <tuple>

namespace k7n::Gacha {

using engine::Ease;
using engine::Tweens;

REGISTER_COMPONENT(GachaHomeSceneView, View, canvasFadeController, popUpContainer, gachaListContentLoop,
                   gachaList, gachaListButton, closeBtn, costumeButton, detailButton, historyButton,
                   gachaExchangeInfoBar, gachaButtonParents, gachaButtonTemplate, mainGachaButtonTemplate,
                   tutorialGachaButtonTemplate, stepGachaInfoBarTemplate, logoImage, defaultLogoSprite, bg,
                   oldBg, defaultBgSprite, deadLine, deadLineText, salesText, movieParent, noGacha, infoBar)

void GachaHomeSceneView::Initialize()
{
    costumeButton->OnClick.Set(Bind(this, [this] { OnCostumeButtonClick(); }));
    detailButton->OnClick.Set(Bind(this, [this] { OnDetailButtonClick(); }));
    historyButton->OnClick.Set(Bind(this, [this] { OnHistoryButtonClick(); }));
    closeBtn->OnClick.Set(Bind(this, [this] { OnClose(); }));
    gachaExchangeInfoBar->Init(Bind(this, [this] { OnExchangeButtonClick(); }));
    infoBar->Initialize({{.type = Home::HomeInfoBarContentType::SplitCrystal, .isActionButton = true}});
    // The list begins open, so the first tap hides it. MoveList swaps this handler after each
    // slide.
    gachaListButton->OnClick.Set(Bind(this, &GachaHomeSceneView::HideList));
    // The places at rest are read before any slide. MoveList reckons both ends of a slide from
    // them, so repeated slides don't add up.
    listX = gachaList->AnchoredPosition().x;
    listButtonX = gachaListButton->GetNode().AnchoredPosition().x;
    PlayGuide();
}

void GachaHomeSceneView::PlayGuide()
{
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::GachaHome, &canvasFadeController->GetNode());
}

void GachaHomeSceneView::Refresh()
{
    View::Refresh();
    PlayGuide();
    OnRefresh();
}

// The list, which can be sent out to the left

void GachaHomeSceneView::InitGachaList(const std::vector<GachaIconInfo>& infos)
{
    // Only the id of the chosen entry is passed on.
    gachaListContentLoop->Init(
        infos, Bind(this, [this](const GachaIconInfo& info) { OnGachaSelect(info.OpenGachaId); }));
}

void GachaHomeSceneView::RefreshGachaList(const std::vector<GachaIconInfo>& infos)
{
    gachaListContentLoop->RefreshInfoList(infos);
}

void GachaHomeSceneView::ShowCanvasAnimation()
{
    // Whether the list was sent out is kept in the scene's data pack. If it was, it is put outside
    // in 0 seconds before the canvas fades in, so the player doesn't see it leave again.
    if (sceneDataPack->Kept<ListPlace>().isOutside)
        MoveList(false, 0);
    canvasFadeController->Show().Forget();
}

void GachaHomeSceneView::MoveList(bool isShown, float seconds)
{
    // Noted at the start of the slide, so the pack holds the aim even if the screen is left
    // halfway.
    sceneDataPack->Kept<ListPlace>().isOutside = !isShown;
    // Off until the slide has ended, or a second tap could start a slide against the running one.
    gachaListButton->SetEnabled(false);
    // A list that was sent out is inactive and has to be switched on to be seen sliding in.
    gachaList->SetActive(true);
    const Ease ease = isShown ? Ease::OutQuint : Ease::InQuint;
    Tweens::Fade(gachaList->GetOrAdd<engine::CanvasGroup>(), isShown ? 1.0F : 0.0F, seconds);
    // The button travels less far than the list: hidden, it rests 340 left of its place, the list
    // 440 left.
    Tweens::MoveX(&gachaListButton->GetNode(), listButtonX - (isShown ? 0 : 340), seconds).SetEase(ease);
    // What depends on the end of the slide waits for it: a list on its way out has to stay active
    // until it is gone.
    Tweens::MoveX(gachaList, listX - (isShown ? 0 : 440), seconds).SetEase(ease).OnComplete([this, isShown] {
        gachaList->SetActive(isShown);
        gachaListButton->GetNode().SetAngle(isShown ? 0 : 180);
        // The next tap does the opposite of this slide.
        gachaListButton->OnClick.Set(
            Bind(this, isShown ? &GachaHomeSceneView::HideList : &GachaHomeSceneView::ShowList));
        gachaListButton->SetEnabled(true);
    });
}
void GachaHomeSceneView::HideList()
{
    MoveList(false);
}
void GachaHomeSceneView::ShowList()
{
    MoveList(true);
}

// The chosen gacha

void GachaHomeSceneView::UpdateExchangePoint(std::uint32_t exchangePt, const std::string& exchangePtName,
                                             bool isExchangPt)
{
    gachaExchangeInfoBar->GetNode().SetActive(isExchangPt);
    gachaExchangeInfoBar->SetInfo(exchangePt, exchangePtName);
}

void GachaHomeSceneView::ShowNoGacha()
{
    ClearButtons();
    noGacha->SetActive(true);
    // What is switched off here comes back through UpdateGachaInfo, ShowLogo and
    // UpdateExchangePoint. The background isn't touched.
    for (engine::Node* part :
         {&costumeButton->GetNode(), &detailButton->GetNode(), deadLine.Get(),
          &gachaExchangeInfoBar->GetNode(), &logoImage->GetNode(), &salesText->GetNode()})
        part->SetActive(false);
}

void GachaHomeSceneView::UpdateGachaInfo(const MstGacha& gacha)
{
    ClearButtons();
    noGacha->SetActive(false);
    // One second less gives the last minute in which the gacha is open: an end at 0:00 on 5.1 is
    // shown as 4.30 23:59.
    const engine::DateTime end = gacha.EndTime - engine::TimeSpan::FromSeconds(1);
    const StringReplaceParam time{"<val>", end.Format("yyyy.M.d  H:mm")};
    textUtil->SetLabelText(deadLineText, 70000003, {&time, 1});
    // The year 9999 stands for no deadline. EndTime itself is tested, because the second taken off
    // above would move the very start of 9999 into 9998.
    deadLine->SetActive(gacha.EndTime.Year() != 9999);
    const bool hasCostumes = !gacha.CostumeIntroductionCharacterCardIds.empty();
    costumeButton->GetNode().SetActive(hasCostumes);
    // Costumes alone are enough for the detail button, even without a detail id.
    detailButton->GetNode().SetActive(hasCostumes || gacha.GachaDetailId != GachaDetailId{});
    salesText->SetText(gacha.SalesText);
    salesText->GetNode().SetActive(true);

    // Neither task is awaited. Each gets its own copy of the name, so it doesn't depend on the row
    // after the first wait.
    ShowLogo(std::string(gacha.GachaLogoFileName)).Forget();
    ShowBackground(std::string(gacha.GachaBackGroundFileName)).Forget();
}

// The latest choice counts, however long its picture or movie takes to come. Until then the old one stays.

Task<> GachaHomeSceneView::ShowLogo(std::string name)
{
    // The token belongs to this call. After the wait it tells whether a later choice has taken
    // over, and then the result is dropped.
    const CancellationToken token = loadingLogo.Renew();
    Own<engine::Sprite> logo = co_await ResourceManager::LoadAsync<engine::Sprite>(std::move(name), token);
    if (token.IsCancellationRequested())
        co_return;
    // With neither a loaded logo nor a default one the node is hidden, rather than left with the
    // logo of another gacha.
    logoImage->GetNode().SetActive(logo || defaultLogoSprite);
    logoImage->SetSprite(logo ? std::move(logo) : defaultLogoSprite);
    // A tween still running from the last logo would go on writing the scale that is set next.
    Tweens::Kill(&logoImage->GetNode());
    logoImage->GetNode().SetScale(0.9F);
    Tweens::Scale(&logoImage->GetNode(), 1, 0.3F).SetEase(Ease::OutBack);
}

Task<> GachaHomeSceneView::ShowBackground(std::string name)
{
    // The same background again is left alone, so a refresh doesn't restart a movie or fade a
    // picture in anew.
    if (name == bgName)
        co_return;
    // Set before any wait: PlayMovie compares its own name with this one to learn whether it is
    // still wanted.
    bgName = name;
    // Renewed for movies too, so a picture that is still loading can't cover a movie chosen after
    // it.
    const CancellationToken token = loadingBackground.Renew();
    if (GachaUtil::IsMovie(name))
        co_return co_await PlayMovie(std::move(name));
    Own<engine::Sprite> picture = co_await ResourceManager::LoadAsync<engine::Sprite>(std::move(name), token);
    if (token.IsCancellationRequested())
        co_return;
    // The movie goes only now that the picture is here, so there is no gap while it loads.
    if (moviePlayer)
        moviePlayer->DestroyPlayer();
    Tweens::Kill(bg);
    // The current picture moves to oldBg before bg gets the new one. It stays in view while bg
    // starts again from alpha 0.
    oldBg->SetSprite(Own<engine::Sprite>(bg->GetSprite()));
    bg->SetSprite(picture ? std::move(picture) : defaultBgSprite);
    bg->GetNode().SetActive(true);
    bg->SetAlpha(0);
    Tweens::Fade(bg.Get(), 1, 0.25F);
}

Task<> GachaHomeSceneView::PlayMovie(std::string name)
{
    MoviePlayerToCreate movie{.MoviesToPlay = {MovieToPlay(name)}, .IsLoop = true};
    // This token ends the wait only along with the view. A later choice is caught below by bgName.
    const Ref<MoviePlayer> next =
        co_await movieManager->PrepareMovie(std::move(movie), movieParent, DestroyToken(), {});
    if (!next)
        co_return;
    co_await movieManager->PlayMovie(next);
    // Another background was chosen in the meantime: this player is dropped, and moviePlayer still
    // holds the one before.
    if (bgName != name) {
        // Asked again, since the player may have gone during the wait.
        if (next)
            next->DestroyPlayer();
        co_return;
    }
    // The new movie becomes the current one first, and the old one is destroyed only after the
    // fade, so it fills the screen until then.
    const Ref<MoviePlayer> before = std::exchange(moviePlayer, next);
    co_await movieManager->Fade(next, 0.2F, 0);
    co_await movieManager->Fade(next, 1, 0.25F);
    if (before)
        before->DestroyPlayer();
}

// The buttons

void GachaHomeSceneView::ClearButtons()
{
    // The step bar is made beside its template and not below gachaButtonParents, so it has to be
    // destroyed separately.
    gachaButtonParents->DestroyChildren();
    if (stepBar)
        stepBar->Destroy();
}

MainButton& GachaHomeSceneView::AddButton(const engine::Node& prefab, int textId, int cards)
{
    engine::Node* made = engine::Instantiate(prefab, gachaButtonParents);
    made->SetActive(true);
    auto& button = *made->Get<MainButton>();
    // The text has to be set first: the line below replaces "<val>" in the caption that this call
    // puts there, for 10 cards with "10".
    textUtil->SetMainButtonText(&button, textId);
    engine::Label& caption = *button.Text();
    caption.SetText(Util::ReplaceAll(caption.Text(), "<val>", std::to_string(cards)));
    return button;
}

/// Tickets come first, then crystals; the largest draw is the last one, and the bright one.
void GachaHomeSceneView::UpdateGachaButtons(const DrawOptions& options)
{
    ClearButtons();
    std::vector<DrawOption> shown = options.buttons;
    if (options.step)
        shown.push_back({options.step, true});
    // Sorted by card count, and within a count false comes before true, so tickets precede
    // crystals. A 10-card crystal draw, a 10-card ticket and a 1-card crystal draw end up as 1 by
    // crystal, 10 by ticket, 10 by crystal. Equal ones keep their order.
    std::ranges::stable_sort(shown, {}, [](const DrawOption& option) {
        return std::tuple(option.button->ReturnCardCount, option.button->CostItemId <= ItemId::PaidCrystal);
    });
    for (const DrawOption& option : shown) {
        const MstGachaButton& master = *option.button;
        // Compared by address, which works only because the loop takes its elements by reference.
        const bool isLast = &option == &shown.back();
        const bool isPaidOnly = master.CostItemId == ItemId::PaidCrystal && master.MaxTodayGachaRunCount > 0;
        // Three captions: 70000005 for a free draw, 70000007 for one that costs paid crystals and
        // has a daily limit, 70000006 for the rest.
        const int textId = master.CostItemId == ItemId{} ? 70000005 : isPaidOnly ? 70000007 : 70000006;
        MainButton& button = AddButton(isLast ? *mainGachaButtonTemplate : *gachaButtonTemplate, textId,
                                       static_cast<int>(master.ReturnCardCount));
        button.GetNode().SetName("DrawButton" + std::to_string(static_cast<int>(master.GachaButtonId)));
        button.GetInChildren<GachaCostInfoBar>(true)->Show(master);
        // The handler keeps a copy of the id, since shown and its options end with this call.
        button.OnClick.Set(Bind(this, [this, id = master.GachaButtonId] { OnGachaButtonClick(id); }));
        option.isActive ? button.ShowButton() : button.HideButton();
    }
    if (!options.step)
        return;
    // The copy goes below the parent of the template, so it sits where the template does.
    const engine::Node& prefab = stepGachaInfoBarTemplate->GetNode();
    stepBar = engine::Instantiate(prefab, prefab.Parent());
    stepBar->SetActive(true);
    stepBar->Get<StepGachaInfoBar>()->Init(*options.step, options.stepRewards,
                                           Bind(this, [this] { OnOpenStepUpInfo(); }));
}

/// The guided tutorial draws when this one is tapped.
void GachaHomeSceneView::InitTutorialGachaBtn()
{
    ClearButtons();
    MainButton& button = AddButton(*tutorialGachaButtonTemplate, 70000006, 3);
    // Unlike the buttons above, this one gets no handler here, and its name has no id.
    button.GetNode().SetName("DrawButton");
    button.GetInChildren<GachaCostInfoBar>(true)->SetFreeGachaText();
}

// Tutorials

void GachaHomeSceneView::ShowTutorialPopUp(Delegate<void()> showSlide)
{
    popUpContainer->CreatePopup<GachaTutorialWindow>()->Init(std::move(showSlide));
}

Task<> GachaHomeSceneView::ShowTutorialSlide(Delegate<void()> ShowGachaPtConfirm)
{
    // The slides have to be read to the end before the next step is called.
    co_await tutorialUtil->ReadTutorialSlide(TutorialSlideCode::Gacha, popUpContainer, {});
    ShowGachaPtConfirm();
}

} // namespace k7n::Gacha
