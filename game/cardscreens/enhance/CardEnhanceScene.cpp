/*
 * Runs the screen on which a card is enhanced, with six tabs that share one card. The scene view
 * passes the card on to the tabs, shows one tab at a time and opens the pop-ups and tutorials.
 * Tabs, toggles and badges are matched by position, and that position is also the value of
 * OpenTabType, so their orders must agree. The presenter wires the tabs' actions straight to the
 * model and the model's answers straight to the tabs or to the scene view.
 */
#include "game/cardscreens/enhance/CardEnhanceScene.h"

#include "client/assets/ResourceManager.h"
#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/illust/CardThumbnail.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/draw/Image.h"
#include "engine/draw/Material.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardEnhanceStatusView, ViewBaseInCardEnhance, cardThumbnail, headline, status,
                   cardDetailsBtn, fullScreenBtn)
REGISTER_COMPONENT(CardEnhanceSceneView, View, popUpContainer, canvasFade, returnButton, infoBar, tabToggle,
                   tabBadges, shareCardInfoObj, cardThumbnail, softPicture, headline, actorPlace, statusView,
                   levelView, storyView, skillView, revisionView, limitBreakView)
REGISTER_COMPONENT(CardEnhanceSceneLifeTimeScope, MVPLifetimeScope)

// The first tab.

void CardEnhanceStatusView::Initialize()
{
    // The thumbnail and the details button lead to the same place. The action is looked up at the
    // tap, so the presenter may fill it in after this runs.
    cardThumbnail->MainButton().OnClick.Set(Bind(this, [this] { OpenCardDetailsAction(); }));
    cardDetailsBtn->OnClick.Set(Bind(this, [this] { OpenCardDetailsAction(); }));
    fullScreenBtn->OnClick.Set(Bind(this, [this] { OpenFullScreenAction(); }));
}

void CardEnhanceStatusView::SetEnhanceCardData(Own<EnhanceCardData> card)
{
    // The card is moved into the base, so the lines below go by CardId() and not by the parameter.
    ViewBaseInCardEnhance::SetEnhanceCardData(std::move(card));
    cardThumbnail->SetInfo(CardId());
    headline->Show(CardId());
}

void CardEnhanceStatusView::RefreachCardInfo()
{
    ViewBaseInCardEnhance::RefreachCardInfo();
    // The highest rank is asked for as if all four limit breaks were done, not for the card's
    // present count.
    status->Show(NumbersOf(*enhanceCardData, *userData),
                 cardUtil->GetCardRevisionMaxRank(CardId(), LimitBreakCount::Four));
}

// The screen.

std::vector<ViewBaseInCardEnhance*> CardEnhanceSceneView::Tabs() const
{
    // The order is that of OpenTabType: SetTabType turns a tab into an index here, and Initialize
    // turns the index back. A new tab must take the same place in tabToggle, tabBadges and the
    // scenes of SetTutorial.
    return {statusView, levelView, storyView, skillView, revisionView, limitBreakView};
}

void CardEnhanceSceneView::Initialize()
{
    using Type = Home::HomeInfoBarContentType;
    musicUtil->PlayHomeMusic().Forget();
    returnButton->OnClick.Set(Bind(this, [this] { ReturnScene(); }));
    infoBar->Initialize({{.type = Type::Stamina, .isActionButton = true},
                         {.type = Type::Money, .isActionButton = true},
                         {.type = Type::Crystal, .isActionButton = true}});
    const auto tabs = Tabs();
    for (std::size_t i = 0; i < tabs.size(); ++i) {
        tabs[i]->Initialize();
        // All tabs start hidden; SetTabType later shows the chosen one.
        tabs[i]->GetNode().SetActive(false);
        // The toggle's new state is ignored, so tapping the open tab doesn't close it but opens it
        // again. The index is captured by value, as it changes with the loop.
        tabToggle[i]->Onclick = {this, [this, i](bool) { SetTabType(static_cast<OpenTabType>(i)); }};
    }
    // The level and story tabs can have the actor move, which is why it is shown on just these
    // two.
    levelView->Act = Bind(this, &CardEnhanceSceneView::Act);
    storyView->Act = Bind(this, &CardEnhanceSceneView::Act);
    skillView->OpenSpSkillWithCombiDetailsAction =
        Bind(this, &CardEnhanceSceneView::OpenSpSkillWithCombiDetails);
    revisionView->OpenRewardInfoAction = Bind(this, &CardEnhanceSceneView::OpenRewardInfo);
    if (sceneDataPack->GetData<CardEnhanceSceneDataPack>().UIIsFading)
        canvasFade->AllHide();
}

void CardEnhanceSceneView::SetEnhanceCardData(Own<EnhanceCardData> card)
{
    // Set before anything is shown. The tabs below get the same card, so they all speak of one
    // card.
    enhanceCardData = std::move(card);
    headline->Show(CardId());
    cardThumbnail->SetInfo(CardId());
    // Not waited for: the picture appears when it has loaded, and the rest of the screen is filled
    // in meanwhile. The same goes for the actor and the voices.
    ShowSoftPicture().Forget();
    for (auto* tab : Tabs())
        tab->SetEnhanceCardData(enhanceCardData);
    const CharacterId character = table->MstCharacterCardTable->FindByCharacterCardId(CardId()).CharacterId;
    ShowActor(character).Forget();
    // The name is remembered because OnDestroy needs it to remove the cue sheet again.
    voiceCueSheetName = Util::GetGeneralCharacterCueSheetName(character);
    audio->AddCueSheet({voiceCueSheetName, voiceCueSheetName + ".acb", {}}).Forget();
}

Task<> CardEnhanceSceneView::ShowSoftPicture()
{
    // The token ties the loading to the life of this view. If no picture comes of it, softPicture
    // is left as it is.
    const auto picture = co_await ResourceManager::LoadAsync<engine::Sprite>(
        Util::GetCardThumbnailFileName(CardId()), DestroyToken());
    if (!picture)
        co_return;
    softPicture->SetSprite(picture);
    softPicture->SetMaterial(engine::Material::Make("K7N/SoftPicture"));
    engine::Tweens::ChangeColor(softPicture, engine::Color(), 0.4F);
}

Task<> CardEnhanceSceneView::ShowActor(CharacterId character)
{
    const std::string file =
        characterUtil->GetMiniCharacterFilename(CostumeMiniSettingLocationCode::Spin, character);
    // Without a file there is no actor, and Act() then does nothing. An actor that does load
    // starts with "Idle_Loop", the same animation that SetTabType asks for.
    if (!file.empty())
        actor = co_await SkeletalManager::GenerateSkeletal(file, actorPlace, {}, 0.07F, "UI", 0, "Idle_Loop",
                                                           true, DestroyToken());
}

void CardEnhanceSceneView::Act(std::string_view animation)
{
    // The actor loads in the background, so it may not be there yet. An animation asked for before
    // then is dropped and not played later.
    if (actor)
        actor->PlayAnimation(animation, 0, true);
}

void CardEnhanceSceneView::OnDestroy()
{
    // The name is empty if no card was ever set, and then there is no cue sheet to remove.
    if (!voiceCueSheetName.empty())
        audio->RemoveCueSheet(voiceCueSheetName);
}

void CardEnhanceSceneView::RefreshCardInfo()
{
    // Only these three tabs can carry a badge. The numbers are the caption while the tab is off
    // and the text that replaces it when something can be enhanced.
    SetTabText(OpenTabType::SkillLv, 60200010, 60200073, cardUtil->IsSomeSkillLevelUpEnhanceable(CardId()));
    SetTabText(OpenTabType::Revision, 60200012, 60200074,
               static_cast<bool>(cardUtil->IsRevisionEnhanceable(CardId())));
    SetTabText(OpenTabType::LimitBreak, 60200014, 60200075,
               cardUtil->IsLimitBreakWithItemOrCardEnhanceable(CardId()));
}

void CardEnhanceSceneView::SetTabText(OpenTabType tab, int text, int alertText, bool hasBadge)
{
    const auto index = static_cast<std::size_t>(tab);
    // The caption for the chosen state has the text id after the one given: 60200010 is used while
    // off and 60200011 while on.
    const int onText = text + 1;
    // Both labels are set, since the toggle may change state at any time. With a badge they show
    // the same alert text, in a smaller size and wrapped; without one each gets its own caption
    // back.
    for (const auto& [label, caption] :
         {std::pair(tabToggle[index]->OffText(), text), {tabToggle[index]->OnText(), onText}}) {
        label->SetText(textUtil->GetText(hasBadge ? alertText : caption));
        label->SetFontSize(hasBadge ? 19 : 24);
        label->SetWraps(hasBadge);
    }
    tabBadges[index]->SetActive(hasBadge);
}

void CardEnhanceSceneView::SetTabType(OpenTabType tab)
{
    // The open tab is stored in the scene's data and not in the view.
    sceneDataPack->GetData<CardEnhanceSceneDataPack>().OpenTabType = tab;
    // The status tab has a thumbnail and headline of its own, so the shared ones are hidden there.
    shareCardInfoObj->SetActive(tab != OpenTabType::Status);
    actorPlace->SetActive(tab == OpenTabType::CardLv || tab == OpenTabType::StoryLv);
    // Puts the actor back to idle, in case the tab just left had it doing something else.
    Act("Idle_Loop");
    const auto chosen = static_cast<std::size_t>(tab);
    const auto tabs = Tabs();
    for (auto* each : tabs)
        each->GetNode().SetActive(each == tabs[chosen]);
    // Hidden tabs may hold old numbers, so the one that opens is brought up to date now.
    tabs[chosen]->RefreachCardInfo();
    // Needed when the tab is opened by the model and not by a tap. SetIsOn must not call Onclick,
    // as that would lead back here without end.
    tabToggle[chosen]->SetIsOn(true);
    SetTutorial(tab);
}

// Tutorials.

bool CardEnhanceSceneView::GetShouldTutorial(OpenTabType tab)
{
    // The limits are taken as if all four limit breaks were done. A card that has reached its
    // present limit but could go higher after a limit break still gets the tutorial.
    constexpr auto full = LimitBreakCount::Four;
    const auto card = userData->UserCharacterCardTable->FindById(CardId());
    const RevisionRank rank = cardUtil->GetCardRevisionMaxRank(CardId(), full);
    switch (tab) {
    case OpenTabType::CardLv:
        return cardUtil->GetCardLv(CardId()) < cardUtil->CalCardMaxLevel(CardId(), full);
    case OpenTabType::StoryLv:
        return cardUtil->GetCardStoryLv(CardId()) < cardUtil->GetCardStoryMaxLevel(CardId());
    case OpenTabType::SkillLv:
        // Each kind of skill must have room to grow, so one skill at its highest level is enough
        // to skip the tutorial. The combination skill counts only if the card has one.
        return card->SpSkillLevel < cardUtil->GetCardSpSkillMaxLevel(CardId(), rank) &&
               card->AutoSkillLevel < cardUtil->GetCardAutoSkillMaxLevel(CardId(), rank) &&
               (!cardUtil->TryGetCardCombinationDetails(CardId()) ||
                card->CombinationLevel < cardUtil->GetCardCombinationMaxLevel(CardId(), rank));
    case OpenTabType::Revision:
        return card->RevisionRank < rank;
    case OpenTabType::LimitBreak:
        return card->LimitBreakCount < full;
    default:
        // Reached by the status tab, whose tutorial doesn't depend on the state of the card.
        return true;
    }
}

void CardEnhanceSceneView::SetTutorial(OpenTabType tab)
{
    if (!GetShouldTutorial(tab))
        return;
    // In the order of OpenTabType, as the tab is the index.
    constexpr std::array scenes{
        GuidedTutorialScene::CardEnhanceStatus,   GuidedTutorialScene::CardEnhanceCardLv,
        GuidedTutorialScene::CardEnhanceStoryLv,  GuidedTutorialScene::CardEnhanceSkillLvBeforeSlide,
        GuidedTutorialScene::CardEnhanceRevision, GuidedTutorialScene::CardEnhanceLimitBreak};
    const auto index = static_cast<std::size_t>(tab);
    // The slide codes are taken to follow one another in the order of the tabs, starting at
    // Status: the card level tab, at index 1, gets the code after Status.
    const auto code =
        static_cast<TutorialSlideCode>(static_cast<std::size_t>(TutorialSlideCode::Status) + index);
    engine::Node* parent = &canvasFade->GetNode();
    Delegate<void()> then = Bind(this, [this, code] { EndTutorial(code); });
    // The skill tab has a longer chain: first guide, slides, second guide, and then the same end
    // as the other tabs. The old value of then is copied into the capture as end before the
    // assignment replaces it.
    if (tab == OpenTabType::SkillLv) {
        // The slides on skills come in the middle.
        then = Bind(this, [this, parent = Ref<engine::Node>(parent), end = then] {
            // The step after the slides. It passes end on, so the code is posted once the second
            // guide is over.
            const auto goOn = [this, parent, end] {
                tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::CardEnhanceSkillLvAfterSlide, parent,
                                                nullptr, end);
            };
            // The view and the next step come in as parameters and not as captures. A coroutine
            // keeps its parameters until it ends, but a lambda's captures go with the lambda,
            // which is gone before the slides have been read.
            const auto openSlides = [](CardEnhanceSceneView* view, Delegate<void()> after) -> Task<> {
                co_await view->tutorialUtil->ReadTutorialSlide(
                    TutorialSlideCode::Skill, view->popUpContainer,
                    {.isOpenPlayingTutorialMode = true, .shouldPostTutorialSlideAPI = false});
                after();
            };
            openSlides(this, Bind(this, goOn)).Forget();
        });
    }
    // For the skill tab then is the chain made above; for the others it goes straight to
    // EndTutorial.
    tutorialUtil->PlayGuildTutorial(scenes[index], parent, nullptr, std::move(then));
}

void CardEnhanceSceneView::EndTutorial(TutorialSlideCode code)
{
    // Nothing waits for the answer, so the player can go on at once.
    tutorialUtil->PostTutorialSlideAPI(code).Forget();
}

// Pop-ups.

void CardEnhanceSceneView::OpenSkillLevelUpAnimation(SkillLvUpAnimationType type)
{
    // The level comes from the player's record at the moment of the call, so the record must
    // already be updated if the pop-up is to show the new level.
    const auto card = userData->UserCharacterCardTable->FindById(CardId());
    const std::uint32_t level = type == SkillLvUpAnimationType::SpSkill     ? Number(card->SpSkillLevel)
                                : type == SkillLvUpAnimationType::AutoSkill ? Number(card->AutoSkillLevel)
                                                                            : Number(card->CombinationLevel);
    popUpContainer->CreatePopup<CardEnhanceSkillLevelUpAnimationPopUp>()->Open(CardId(), level, type);
}

void CardEnhanceSceneView::OpenLimitBreakAnimation(LimitBreakCount before)
{
    // Here the caller hands over the count from before the limit break, which the record may no
    // longer hold.
    popUpContainer->CreatePopup<CardEnhanceLimitBreakAnimationPopUp>()->Open(CardId(), before);
}

void CardEnhanceSceneView::OpenRevisionAnimation(const CardEnhanceRevisionAnimationPopUp::Rewards& rewards,
                                                 Delegate<void()> then)
{
    // The pop-up opens for a main reward or on reaching rank three. Otherwise then is called at
    // once, so the caller's next step isn't lost when there is nothing to show.
    if (CardEnhanceRevisionAnimationPopUp::GetMainReceiveData(rewards) ||
        cardUtil->GetCardRevisionRank(CardId()) == RevisionRank::Three)
        popUpContainer->CreatePopup<CardEnhanceRevisionAnimationPopUp>()->Open(CardId(), rewards,
                                                                               std::move(then));
    else
        then();
}

void CardEnhanceSceneView::OpenRevision3PopUp()
{
    popUpContainer->CreatePopup<CardEnhanceRevisionThreePopUp>()->Open();
}

void CardEnhanceSceneView::OpenRewardInfo()
{
    popUpContainer->CreatePopup<CardEnhanceRevisionRewardInfoPopUp>()->Open(CardId());
}

void CardEnhanceSceneView::OpenSpSkillWithCombiDetails(Own<SpSkillWithCombiData> data)
{
    // Level five opens it: at level 4 the details are still shown as locked.
    const bool isLocked = cardUtil->GetCardSpSkillLv(CardId()) < SpSkillLevel::Five;
    popUpContainer->CreatePopup<CardEnhanceSpSkillWithCombiPopUp>()->SetSpSkillWithCombiData(*data, isLocked);
}

// Together.

void CardEnhanceScenePresenter::BindToModel()
{
    using View = CardEnhanceSceneView;
    using Exp = CardEnhanceExpView;
    using Skill = CardEnhanceSkillLevelUpView;
    using LimitBreak = CardEnhanceLimitBreakView;
    model->SetEnhanceCardData = Bind(view, &View::SetEnhanceCardData);
    // Card level and story level are two objects of the same view class, so the two groups of
    // bindings below differ only in their target.
    Exp* level = &view->Level();
    Exp* story = &view->Story();
    model->SetLevelItemList = Bind(level, &Exp::SetItemList);
    model->ClearLevelItems = Bind(level, &Exp::ClearSelection);
    model->PlayEffectExpItem = Bind(level, &Exp::PlayEffect);
    model->SetStoryLevelItemList = Bind(story, &Exp::SetItemList);
    model->ClearStoryLevelItems = Bind(story, &Exp::ClearSelection);
    model->PlayEffectStoryExpItem = Bind(story, &Exp::PlayEffect);
    model->SetAutoSkillLevelItemList = Bind(&view->Skill(), &Skill::SetAutoSkillLevelItemList);
    model->SetSpSkillLevelItemList = Bind(&view->Skill(), &Skill::SetSpSkillLevelItemList);
    model->SetCombinationLevelItemList = Bind(&view->Skill(), &Skill::SetCombinationLevelItemList);
    model->SetLimitBreakItemList = Bind(&view->LimitBreak(), &LimitBreak::SetItemList);
    model->SetRevisionItemList = Bind(&view->Revision(), &CardEnhanceRevisionView::SetItemList);
    model->PlaySkillLvUpAnimation = Bind(view, &View::OpenSkillLevelUpAnimation);
    model->PlayLimitBreakAnimation = Bind(view, &View::OpenLimitBreakAnimation);
    model->PlayRevisionAnimation = Bind(view, &View::OpenRevisionAnimation);
    model->OpenRevision3PopUp = Bind(view, &View::OpenRevision3PopUp);
    model->OpenTabTypeAction = Bind(view, &View::SetTabType);
    model->FadeInUI = Bind(view, &View::FadeInUI);
    // Hidden tabs are refreshed as well, because one enhancement can change what another tab
    // shows. The status tab isn't among them; SetTabType refreshes it when it opens.
    model->RefreachAllViewCardInfo = Bind(view, [view = view] {
        view->RefreshCardInfo();
        view->Level().RefreachCardInfo();
        view->Story().RefreachCardInfo();
        view->Skill().RefreachCardInfo();
        view->LimitBreak().RefreachCardInfo();
        view->Revision().RefreachCardInfo();
    });
}

void CardEnhanceScenePresenter::BindToView()
{
    using Model = CardEnhanceSceneModel;
    // The tabs' actions are bound directly to the model, without a detour through the scene view.
    // What the model then has to show comes back through the delegates of BindToModel.
    view->ReturnScene = Bind(model, &Model::ReturnScene);
    view->Status().OpenCardDetailsAction = Bind(model, &Model::OpenCardDetailsScene);
    view->Status().OpenFullScreenAction = Bind(model, &Model::OpenFullScreenScene);
    // The two experience tabs have the same LevelUpAction; which kind of experience is given is
    // decided by the model method bound here.
    view->Level().LevelUpAction = Bind(model, &Model::CardLevelExpGiveWithItemAPI);
    view->Story().LevelUpAction = Bind(model, &Model::CardStoryExpGiveWithItemAPI);
    view->Story().OpenStotyScene = Bind(model, &Model::OpenStoryScene);
    view->Skill().AutoSkillLevelUpAction = Bind(model, &Model::CardAutoSkillLevelUpAPI);
    view->Skill().SpSkillLevelUpAction = Bind(model, &Model::CardSpSkillLevelUpAPI);
    view->Skill().CombinationLevelUpAction = Bind(model, &Model::CardCombinationLevelUpAPI);
    view->LimitBreak().LimitBreakWithCardAction = Bind(model, &Model::LimitBreakWithCardAPI);
    view->LimitBreak().LimitBreakWithItemAction = Bind(model, &Model::LimitBreakWithItemAPI);
    view->Revision().CardRevisionAction = Bind(model, &Model::CardRevisionAPI);
}

} // namespace k7n::CardScreens
