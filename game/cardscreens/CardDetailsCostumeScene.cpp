/*
 * Shows the costume of one card, either on a puppet of the character or on the small figure, and
 * changes between them at a tap. The model chooses the costume and calls the view through
 * delegates; the view then removes the old figure, shows the loading mark and starts an
 * asynchronous load. Each request takes a fresh token, and a load whose token was cancelled leaves
 * the screen alone when it returns.
 */
#include "game/cardscreens/CardDetailsCostumeScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Cards.h"
#include "client/models/PuppetController.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardDetailsCostumeSceneView, View, popUpContainer, costumeParent, places,
                   setCostumeTypeButton, lockButton, nameText, loadingMark)
REGISTER_COMPONENT(CardDetailsCostumeSceneLifeTimeScope, MVPLifetimeScope)

// The model.

void CardDetailsCostumeSceneModel::AfterBind()
{
    const auto card = sceneDataPack->GetData<CardDetailsCostumeSceneDataPack>().CharacterCardId;
    const CostumeMiniStatus status = costumeUtil->UserHasCostumeMini(card);
    // The first call shows the puppet, since isMiniKyara starts as false. It needs the delegates
    // to be bound already.
    SetSwitch();
    // The two statuses are tested separately: with a status that is neither, both buttons are
    // hidden.
    SetShowLockAndCostumeTypeBtn(status == CostumeMiniStatus::DoNotHave, status == CostumeMiniStatus::Have);
    Model::AfterBind();
}

void CardDetailsCostumeSceneModel::SetSwitch()
{
    const auto card = sceneDataPack->GetData<CardDetailsCostumeSceneDataPack>().CharacterCardId;
    // The exchange yields the old value and flips the flag in one step, so calls alternate between
    // puppet and small figure. The flag flips even when the card has no such costume; name and
    // figure then stay as they were.
    if (std::exchange(isMiniKyara, !isMiniKyara)) {
        if (const MstCostumeMini* costume = costumeUtil->GetMstCostumeMini(card)) {
            OnSetName(costumeUtil->GetCostumeMiniName(costume->CostumeMiniId, false));
            OnSetMiniKyara(costume->CostumeMiniId);
        }
    } else if (const MstCostumeModel* costume = costumeUtil->GetMstCostumeModel(card)) {
        OnSetName(costumeUtil->GetCostumeName(costume->CostumeModelId, false));
        OnSetPuppet(costume->CostumeModelFileName, costume->CharacterId);
    }
}

// The view.

void CardDetailsCostumeSceneView::Initialize()
{
    // The lambda looks SwitchAction up at the tap, so the presenter may set it after this has run.
    setCostumeTypeButton->OnClick.Set(Bind(this, [this] { SwitchAction(); }));
    lockButton->OnClick.Set(Bind(this, &CardDetailsCostumeSceneView::ShowLockRibbon));
}

void CardDetailsCostumeSceneView::SetShowLockAndCostumeTypeBtn(bool isShowLockButton,
                                                               bool isShowSetCostumeTypeButton)
{
    lockButton->GetNode().SetActive(isShowLockButton);
    setCostumeTypeButton->GetNode().SetActive(isShowSetCostumeTypeButton);
}

void CardDetailsCostumeSceneView::ShowLockRibbon()
{
    constexpr std::string_view rankOfMiniCostume = "2";
    popUpContainer->CreatePopup<BlackRibbon>()->Init(
        Util::ReplaceAll(textUtil->GetText(60300012), "{0}", rankOfMiniCostume));
}

void CardDetailsCostumeSceneView::SetName(const std::string& name)
{
    nameText->SetText(name);
}

// Both kinds are checked because either may be standing there from the last request. The new token
// belongs to the request that called this.
CancellationToken CardDetailsCostumeSceneView::Clear()
{
    if (puppet)
        puppet->GetNode().Destroy();
    if (skeletal)
        skeletal->GetNode().Destroy();
    loadingMark->SetActive(true);
    return making.Renew();
}

Task<> CardDetailsCostumeSceneView::ShowPuppet(std::string costumeModelName, CharacterId characterId)
{
    // Comes before the wait, so the old figure is gone and the mark is on while the new one loads.
    const CancellationToken token = Clear();
    textUtil->SetMainButtonText(setCostumeTypeButton.Get(), 11200013); // What a tap leads to.
    PuppetController* made = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
        std::move(costumeModelName), costumeParent, places->GetPosByCharacterId(characterId),
        PuppetScene::CardDetailsCostume, false, true, token);
    // By now a newer request may own the screen, or the view may be going away. Going on would
    // hide the mark of the newer load and overwrite its figure.
    if (token.IsCancellationRequested())
        co_return;
    loadingMark->SetActive(false);
    puppet = made;
    // The mark is already off here, so a load that brought nothing leaves an empty place and not
    // an endless wait.
    if (!made)
        co_return;
    made->Get<engine::Canvas>()->SetOverrideSorting(false); // Behind its name.
    made->Fade(1, 0.3F);
}

Task<> CardDetailsCostumeSceneView::ShowMiniKyara(CostumeMiniId id)
{
    const CancellationToken token = Clear();
    // The text differs from the one in ShowPuppet, because the next tap leads back to the puppet.
    textUtil->SetMainButtonText(setCostumeTypeButton.Get(), 11200012);
    SkeletalController* made = co_await SkeletalManager::GenerateCharacterSkeletal(
        *GetScene()->GetContainer(), id, costumeParent, {0, -250}, 0.15F, "UI", 21001, "Idle_Loop", true,
        token);
    // The same check as for the puppet: a tap during the load must win over its result.
    if (token.IsCancellationRequested())
        co_return;
    loadingMark->SetActive(false);
    skeletal = made;
}

// The model gets the plain functions SetPuppet and SetMiniKyara, which start the load and return,
// so it never waits for a figure.
void CardDetailsCostumeScenePresenter::BindToModel()
{
    model->SetShowLockAndCostumeTypeBtn =
        Bind(view, &CardDetailsCostumeSceneView::SetShowLockAndCostumeTypeBtn);
    model->OnSetPuppet = Bind(view, &CardDetailsCostumeSceneView::SetPuppet);
    model->OnSetMiniKyara = Bind(view, &CardDetailsCostumeSceneView::SetMiniKyara);
    model->OnSetName = Bind(view, &CardDetailsCostumeSceneView::SetName);
}

} // namespace k7n::CardScreens
