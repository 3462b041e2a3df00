/*
 * Lists the costumes that the user owns for one character, previews the tapped one on a model and
 * sends the confirmed one to the server. The model's AfterBind builds the rows and hands them to
 * the view through the SetCostumes delegate; the view sends the choice back through its
 * SetCostumeId delegate. In the view, Mark moves the selection and Preview shows it, in that
 * order. isSaving covers the time from confirming to the answer, and while it holds neither button
 * acts.
 */
#include "game/teams/CostumeChangeScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/services/Cards.h"
#include "client/media/AudioManager.h"
#include "client/models/PuppetManager.h"
#include "client/models/PuppetPlacement.h"
#include "client/models/SpokenLine.h"
#include "client/net/Endpoints.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "client/ui/TouchBlock.h"
#include "client/ui/icons/GoodsContent.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Loop.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/enums/System.h"
#include "schema/master/Characters.h"
#include "schema/master/Voices.h"
#include "schema/messages/Characters.h"
#include "schema/messages/GameInfo.h"

#include <algorithm>

namespace k7n::TeamSetting {

REGISTER_COMPONENT(TeamSelectCostumeContent, LoopContent, icon, nameText, selectedObj, button)
REGISTER_COMPONENT(TeamSelectCostumeContentLoop, BasicLoopList)
REGISTER_COMPONENT(TeamSelectCostumeChangeSceneView, PopUpBase, popUpContainer, defaultCanvasFadeController,
                   labelReturnButton, costumeList, costumeParent, places, costumeNameText, okBtn)
REGISTER_COMPONENT(TeamSelectCostumeChangeSceneLifeTimeScope, MVPLifetimeScope)

// The list

void TeamSelectCostumeContent::Init(const Callbacks& callbacks)
{
    // info is read at the tap and not here, so the row reports the costume it holds at that
    // moment. front() needs at least one callback, and the view's SetCostumes passes exactly one.
    button->OnClick.Set(Bind(this, [this, callbacks] { callbacks.front()(info); }));
    icon->InitClick({}); // Touches go through to the row.
}

void TeamSelectCostumeContent::ShowData()
{
    icon->SetInfo(info);
    nameText->SetText(costumeUtil->GetCostumeName(info->CostumeId, false));
    selectedObj->SetActive(info->isSelect);
}

// The model

void TeamSelectCostumeChangeSceneModel::AfterBind()
{
    const CharacterId id = sceneDataPack->GetData<TeamSelectCostumeChangeSceneDataPack>().CharacterId;
    const auto character = userData->UserCharacterTable->FindById(id);
    // Null both when the user lacks the character and when no costume is set for the puzzle;
    // either way no row starts out selected.
    const CostumeModelId* worn =
        character ? character->CostumeModelSettings.Find(CostumeModelSettingLocationCode::Puzzle) : nullptr;
    std::vector<Costume> costumes;
    for (const MstCostumeModel& row : table->MstCostumeModelTable->FindByCharacterId(id)) {
        // The master table names every costume of the character, so those the user doesn't own are
        // dropped here. The rest keep the table's order.
        if (!userData->UserCostumeModelTable->FindById(row.CostumeModelId))
            continue;
        auto costume = engine::New<CostumeModelData>(row.CostumeModelId);
        // Both flags start equal. Later only isSelect moves with the taps, while isSetting keeps
        // what was worn on opening: with 1 worn and 2 tapped, 1 stays isSetting and 2 becomes
        // isSelect.
        costume->isSetting = costume->isSelect = worn && *worn == row.CostumeModelId;
        costumes.push_back(std::move(costume));
    }
    // The presenter must have bound this delegate by now. An empty list is handed over as well.
    SetCostumes(id, std::move(costumes));
    Model::AfterBind();
}

Task<> TeamSelectCostumeChangeSceneModel::SetCostumeId(CostumeModelId id, Delegate<void(bool)> done)
{
    // Lives in the coroutine until it ends, so it spans both requests and the call to done.
    const TouchBlock::Hold hold;
    const auto change = engine::New<CostumeModelSetAPI>(CostumeModelSetInParam{
        .CostumeModelIds = {id}, .CostumeModelSettingLocationCode = CostumeModelSettingLocationCode::Puzzle});
    const bool isDone = static_cast<bool>(co_await apiManager->Send(change, {}));
    if (isDone) // Its answer tells nothing of the character.
        co_await apiManager->Send(
            engine::New<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = {GameInfoCode::CharacterInfo}}), {});
    // Reports the change itself. It comes after the refresh has been awaited, so the view closes
    // only then, and the outcome of the refresh doesn't alter what done hears.
    done(isDone);
}

// The view

TeamSelectCostumeChangeSceneView::TeamSelectCostumeChangeSceneView() = default;
TeamSelectCostumeChangeSceneView::~TeamSelectCostumeChangeSceneView() = default;

void TeamSelectCostumeChangeSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<TeamSelectCostumeChangeSceneView>();
    labelReturnButton->SetCallBack(Bind(this, &TeamSelectCostumeChangeSceneView::Close));
    okBtn->OnClick.Set(Bind(this, &TeamSelectCostumeChangeSceneView::OkBtn_OnClick));
}

void TeamSelectCostumeChangeSceneView::AfterBind()
{
    defaultCanvasFadeController->Show().Forget();
    Begin(OpenWindow());
}

void TeamSelectCostumeChangeSceneView::OnDestroy()
{
    // A preview still loading wakes to a cancelled token and returns before it touches the view's
    // fields.
    preview.Cancel();
    // The name is filled only where a sheet was added, so this removal pairs with AddCueSheet in
    // SetCostumes.
    if (!voiceCueSheetName.empty())
        audio->RemoveCueSheet(voiceCueSheetName);
    PopUpBase::OnDestroy();
}

void TeamSelectCostumeChangeSceneView::SetCostumes(CharacterId character, std::vector<Costume> list)
{
    characterId = character;
    costumes = std::move(list);
    // Without a character there is a fixed title and no cue sheet; the empty sheet name then keeps
    // Preview silent.
    if (character == CharacterId{}) {
        textUtil->SetLabelText(labelReturnButton->TitleText(), 20500026);
    } else {
        labelReturnButton->SetTitle(characterUtil->GetKernedCharacterEngName(character));
        voiceCueSheetName = Util::GetGeneralCharacterCueSheetName(character);
        audio->AddCueSheet({voiceCueSheetName, voiceCueSheetName + ".acb", ""}).Forget();
    }
    // The list has to be filled before Mark, which ends by asking it to update its rows.
    costumeList->Init(costumes, {Bind(this, &TeamSelectCostumeChangeSceneView::CostumeModelDataOnSelect)});
    const auto worn =
        std::ranges::find_if(costumes, [](const Costume& costume) { return costume->isSelect; });
    // The costume already worn is shown without a word. If none is worn, chosen stays empty until
    // the first tap.
    if (worn != costumes.end()) {
        Mark(*worn);
        Preview((*worn)->CostumeId, false).Forget();
    }
}

void TeamSelectCostumeChangeSceneView::CostumeModelDataOnSelect(const Costume& costume)
{
    // A second tap on the same row would otherwise load the model again and repeat the voice.
    if (costume == chosen)
        return;
    Mark(costume);
    Preview(costume->CostumeId, true).Forget();
}

// Sets the flag on every costume, so at most one stays selected whatever was marked before. The
// rows are updated last because they draw from these flags.
void TeamSelectCostumeChangeSceneView::Mark(const Costume& costume)
{
    chosen = costume;
    for (const Costume& other : costumes)
        other->isSelect = other == costume;
    costumeNameText->SetText(costumeUtil->GetCostumeName(costume->CostumeId, false));
    costumeList->UpdateContentList();
}

/// The newest choice counts: what the one before still does ends here, its model too.
Task<> TeamSelectCostumeChangeSceneView::Preview(CostumeModelId id, bool speaks)
{
    // Taken before the first wait, so each call holds its own token. If B is tapped while A still
    // loads, A's token is cancelled and A leaves at the check after loading, without replacing B's
    // puppet.
    const CancellationToken token = preview.Renew();
    const MstCostumeModel* row = table->MstCostumeModelTable->TryFindByCostumeModelId(id);
    if (!row)
        co_return;
    const auto [place, scale] = places->GetPosAndScaleByCharacterId(row->CharacterId);
    PuppetController* made = co_await PuppetManager::GetOrMake().GeneratePuppetAsync(
        std::string(row->CostumeModelFileName), costumeParent.Get(), place, PuppetScene::PuzzleCostume, false,
        true, token);
    // Loading may fail or be overtaken by a newer choice; puppet is assigned only past this point.
    if (!made || token.IsCancellationRequested())
        co_return;
    puppet = made;
    made->SetScale(scale, 0);
    made->Fade(1, 0.3F);
    // The line is drawn for the character, not for the costume, and shares the token, so the next
    // choice also cuts the speech short.
    if (speaks && !voiceCueSheetName.empty())
        co_await Speak(*audio, made, DrawCostumeLine(*table, characterId), token);
}

void TeamSelectCostumeChangeSceneView::OkBtn_OnClick()
{
    // Keeps a second tap from sending the change twice or from leaving twice.
    if (IsLeaving() || isSaving)
        return;
    if (!chosen) {
        Close();
        return;
    }
    // Set before the request starts, so that Close is held off from the first moment. After a
    // failure the popup stays open with its choice, and the player can confirm again.
    isSaving = true;
    SetCostumeId(chosen->CostumeId, Bind(this,
                                         [this](bool isDone) {
                                             // Must be cleared first, because Close does nothing
                                             // while it is set.
                                             isSaving = false;
                                             if (isDone)
                                                 Close();
                                         }))
        .Forget();
}

void TeamSelectCostumeChangeSceneView::Close()
{
    // Leaving during a save would drop the popup before its answer. The front screen's refresh
    // goes along as the follow-up, whether or not a costume was saved.
    if (!isSaving)
        Leave(HistoryManager::RefreshFrontScreen).Forget();
}

} // namespace k7n::TeamSetting
