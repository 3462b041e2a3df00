/*
 * Lets the player look through the costumes of a gacha's cards, as a large figure or a small one.
 * The model turns the card ids of the scene's data pack into a list, keeps the chosen card and the
 * figure's kind, and after a change sends the view the card, the type button's state and the
 * costume. Model, list and cells share the same card objects, so a changed `isSelected` shows once
 * the cells are refreshed. The view loads figures asynchronously and cancels the load before, so
 * that the latest choice is the one that appears.
 */
#include "game/gacha/GachaCostumeScene.h"

#include "client/frame/TextUtil.h"
#include "client/models/PuppetManager.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"

namespace k7n::Gacha {

REGISTER_COMPONENT(GachaCostumeContent, LoopContentBase<Own<GachaCardData>>, cardContent)
REGISTER_COMPONENT(GachaCostumeContentLoop, BasicPageContentLoopVertical<Own<GachaCardData>>, downArrow)
REGISTER_COMPONENT(GachaCostumeSceneView, View, gachaCostumeContentLoop, costumeParent, setCostumeTypeButton,
                   closeBtn, cardPicture, characterName, cardName, note, loadingMark)
REGISTER_COMPONENT(GachaCostumeSceneLifeTimeScope, MVPLifetimeScope)

// The list

void GachaCostumeContent::Init(const Callbacks& funcList)
{
    // Silent here, because `SelectCostume` plays the sound, and only if the choice changes.
    cardContent->SetClickSE(CommonSE::None);
    // The tap reads `info` when it happens, so a reused cell reports the card that it shows then.
    // `funcList` needs at least one callback; `InitGachaCostumeList` passes exactly one.
    cardContent->InitClick(Bind(this, [this, choose = funcList.front()](CardData&) { choose(info); }));
}

void GachaCostumeContent::ShowData(bool isMini)
{
    if (!info)
        return;
    const bool canChoose = !isMini || info->isUpperR;
    cardContent->SetInfo(info);
    cardContent->SetLayout(CardLayoutType::Default);
    // Both ways are needed: a cell shaded for small figures must lose its shadow once large ones
    // are back.
    canChoose ? cardContent->RemoveIconViewType(CardContent::IconViewType::Shadow)
              : cardContent->AddIconViewType(CardContent::IconViewType::Shadow);
    cardContent->GetInChildren<MainButton>(true)->SetEnabled(canChoose);
}

void GachaCostumeContentLoop::ContentSetInfo(Content& item, const Own<GachaCardData>&)
{
    // Four entries need no arrow; a fifth brings it.
    constexpr int seen = 4;
    downArrow->SetActive(EntryCount() > seen);
    static_cast<GachaCostumeContent&>(item).ShowData(isMini);
}

void GachaCostumeContentLoop::RefreshSelectInfo(bool value)
{
    // Kept for cells that are filled later, since the loop below reaches only those shown now.
    isMini = value;
    for (auto* item : Shown<GachaCostumeContent>())
        item->ShowData(isMini);
}

// The model

void GachaCostumeSceneModel::AfterBind()
{
    for (const CharacterCardId id : sceneDataPack->GetData<GachaCostumeSceneDataPack>().cardIdList) {
        const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
        if (!card)
            continue;
        const auto data = engine::New<GachaCardData>(id);
        data->isUpperR = card->CardRarityCode > CardRarityCode::R;
        gachaCostumeInfos.push_back(data);
    }
    // The first card is marked before the list goes out, so the cells show it as selected from the
    // start. With an empty list `chosen` stays null and `ShowCostume` does nothing.
    if (!gachaCostumeInfos.empty()) {
        chosen = gachaCostumeInfos.front();
        chosen->isSelected = true;
    }
    OnInitGachaCostumeList(gachaCostumeInfos);
    ShowCostume();
    Model::AfterBind();
}

void GachaCostumeSceneModel::SelectCostume(const Own<GachaCardData>& card)
{
    // Tapping the chosen card again mustn't reload its figure. `chosen` is set whenever a tap can
    // come, as a list with cards has its first one chosen.
    if (card.Get() == chosen.Get())
        return;
    chosen->isSelected = false;
    chosen = card;
    chosen->isSelected = true;
    PlaySE(CommonSE::Decision);
    OnRefreshSelectInfo(costumeType == CostumeType::MiniKyara);
    ShowCostume();
}

void GachaCostumeSceneModel::SetCostumeType()
{
    costumeType = costumeType == CostumeType::Puppet ? CostumeType::MiniKyara : CostumeType::Puppet;
    OnRefreshSelectInfo(costumeType == CostumeType::MiniKyara);
    ShowCostume();
}

void GachaCostumeSceneModel::ShowCostume()
{
    if (!chosen)
        return;
    // The switch shows only for cards above R. Since the cells of the others are disabled while
    // small figures are shown, such a card can't be chosen there either.
    OnSetTypeBtn(chosen->isUpperR);
    OnShowCard(GachaResultData::Of(*table, chosen->CharacterCardId, false));
    const CharacterId character =
        table->MstCharacterCardTable->FindByCharacterCardId(chosen->CharacterCardId).CharacterId;
    costumeType == CostumeType::Puppet ? SetPuppet(character) : SetMiniKyara(character);
}

/// Without a costume of its own, a card shows what the character wore first: both have the same number.
void GachaCostumeSceneModel::SetPuppet(CharacterId character)
{
    const auto own = table->MstCostumeModelTable->FindByCharacterCardId(chosen->CharacterCardId);
    const bool isDefault = own.begin() == own.end();
    // `own` may hold several costumes; the first one counts. For a card without any, character 12
    // falls back to costume model 12.
    const MstCostumeModel* costume =
        isDefault
            ? table->MstCostumeModelTable->TryFindByCostumeModelId(static_cast<CostumeModelId>(character))
            : &*own.begin();
    // A costume that isn't found goes out as an empty name: the view then removes the old figure
    // and loads nothing.
    OnSetPuppet(costume ? std::string(costume->CostumeModelFileName) : std::string(), isDefault, character);
}

void GachaCostumeSceneModel::SetMiniKyara(CharacterId character)
{
    const auto own = table->MstCostumeMiniTable->FindByCharacterCardId(chosen->CharacterCardId);
    const bool isDefault = own.begin() == own.end();
    OnSetMiniKyara(isDefault ? static_cast<CostumeMiniId>(character) : (*own.begin()).CostumeMiniId,
                   isDefault);
}

void GachaCostumeSceneModel::Close()
{
    LeaveScreen().Forget();
}

// The view

void GachaCostumeSceneView::Initialize()
{
    setCostumeTypeButton->OnClick.Set(Bind(this, [this] { OnSetCostumeType(); }));
    closeBtn->OnClick.Set(Bind(this, [this] { OnClose(); }));
    loadingMark->SetActive(false);
}

void GachaCostumeSceneView::InitGachaCostumeList(const std::vector<Own<GachaCardData>>& infos)
{
    gachaCostumeContentLoop->Init(
        infos, {Bind(this, [this](const Own<GachaCardData>& card) { OnSetCostume(card); })});
}

void GachaCostumeSceneView::ShowNote(int textId, bool isShown)
{
    textUtil->SetLabelText(note, textId);
    note->GetNode().SetActive(isShown);
}

void GachaCostumeSceneView::ShowCard(const GachaResultData& card)
{
    cardPicture->SetInfo(card.characterCardId);
    characterName->SetText(card.characterName);
    cardName->SetText(card.characterCardName);
}

void GachaCostumeSceneView::DestoryCostume()
{
    // Either kind may be standing there, as the type can have changed since the last load.
    if (puppet)
        puppet->GetNode().Destroy();
    if (skeletal)
        skeletal->GetNode().Destroy();
}

void GachaCostumeSceneView::SetPuppet(const std::string& fileName, bool isDefault, CharacterId)
{
    ShowNote(70000015, !isDefault);
    textUtil->SetMainButtonText(setCostumeTypeButton.Get(), 11200013); // What a tap leads to.
    DestoryCostume();
    const CancellationToken token = loading.Renew();
    // A cancelled load returns without touching the mark, and with an empty name no new load would
    // hide it.
    loadingMark->SetActive(false);
    if (!fileName.empty())
        LoadPuppet(fileName, token).Forget();
}

void GachaCostumeSceneView::SetMiniKyara(CostumeMiniId costume, bool isDefault)
{
    ShowNote(70000050, !isDefault);
    textUtil->SetMainButtonText(setCostumeTypeButton.Get(), 11200012);
    DestoryCostume();
    LoadMiniKyara(costume, loading.Renew()).Forget();
}

// `fileName` is a copy because the coroutine can outlive the string of the call that started it.
Task<> GachaCostumeSceneView::LoadPuppet(std::string fileName, CancellationToken token)
{
    loadingMark->SetActive(true);
    PuppetController* made = nullptr;
    try {
        made = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
            std::move(fileName), costumeParent, {0, 0}, PuppetScene::Gacha, false, true, token);
    } catch (const engine::OperationCanceled&) {
        co_return;
    } catch (const std::exception& error) {
        // After a failure `made` stays null and the code goes on, so the mark disappears and no
        // figure is kept.
        engine::LogWarning(std::string("a costume can't be shown: ") + error.what());
    }
    // The load may also finish normally although a newer choice has come; mark and figure then
    // belong to that one.
    if (token.IsCancellationRequested())
        co_return;
    loadingMark->SetActive(false);
    puppet = made;
    if (made)
        made->Fade(1, 0.3F);
}

// Follows the same rules for cancelling and failing as `LoadPuppet`, but keeps its figure in
// `skeletal` and doesn't fade it in.
Task<> GachaCostumeSceneView::LoadMiniKyara(CostumeMiniId costume, CancellationToken token)
{
    loadingMark->SetActive(true);
    SkeletalController* made = nullptr;
    try {
        made = co_await SkeletalManager::GenerateCharacterSkeletal(*GetScene()->GetContainer(), costume,
                                                                   costumeParent, {0, -370}, 0.2F, "Default",
                                                                   1, "Idle_Loop", true, token);
    } catch (const engine::OperationCanceled&) {
        co_return;
    } catch (const std::exception& error) {
        engine::LogWarning(std::string("Failed to generate character skeletal: ") + error.what());
    }
    if (token.IsCancellationRequested())
        co_return;
    loadingMark->SetActive(false);
    skeletal = made;
}

// Connecting

void GachaCostumeScenePresenter::BindToModel()
{
    using View = GachaCostumeSceneView;
    // These must be in place before the model's `AfterBind`, which sends the list, the card and
    // the costume at once.
    model->OnSetPuppet = Bind(view, &View::SetPuppet);
    model->OnSetMiniKyara = Bind(view, &View::SetMiniKyara);
    model->OnInitGachaCostumeList = Bind(view, &View::InitGachaCostumeList);
    model->OnRefreshSelectInfo = Bind(view, &View::RefreshSelectInfo);
    model->OnShowCard = Bind(view, &View::ShowCard);
    model->OnSetTypeBtn = Bind(view, &View::SetTypeBtn);
}

void GachaCostumeScenePresenter::BindToView()
{
    view->OnClose = Bind(model, &GachaCostumeSceneModel::Close);
    view->OnSetCostume = Bind(model, &GachaCostumeSceneModel::SelectCostume);
    view->OnSetCostumeType = Bind(model, &GachaCostumeSceneModel::SetCostumeType);
}

} // namespace k7n::Gacha
