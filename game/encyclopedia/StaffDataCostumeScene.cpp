/*
 * Runs the screen where a character's costumes, large and small, are browsed and tried on. The
 * model builds one list per type from the released rows, marks the last choice in both, and pushes
 * lists, names and previews to the view through delegates that the presenter binds. Taps come back
 * the same way: a choice is saved for the character and its preview loaded, and a newer choice
 * overrides one still under way. A locked costume opens a window instead, which leads to its card
 * if the player has it. costumeType decides which list the model works on.
 */
#include "game/encyclopedia/StaffDataCostumeScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/media/AudioManager.h"
#include "client/models/SkeletalManager.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/Sound.h"
#include "client/ui/icons/GoodsContent.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "game/encyclopedia/CastPictures.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Voices.h"

#include <algorithm>

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataCostumeConfirmWindow, QuestionPopUp, costumeContent, costumeNameText, statusText,
                   statusTag, UnlockColor)
REGISTER_COMPONENT(StaffDataCostumeSceneView, View, popUpContainer, canvasFadeController, ground, puppet,
                   miniParent, scrollView, costumeNameText, sidewaysBtn, changeTypeBtn, sortFilterButton,
                   labelReturnButton)
REGISTER_COMPONENT(StaffDataCostumeSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr std::string_view CostumesKey = "staff_data_costume_data";

/// As it is stored: the type, the large costume and the small one.
using StoredCostumes = engine::Dictionary<CharacterId, engine::List<std::uint32_t>>;

std::string NameOf(ICostumeUtil& util, CostumeType type, std::uint32_t id)
{
    return type == CostumeType::Mini ? util.GetCostumeMiniName(static_cast<CostumeMiniId>(id), false)
                                     : util.GetCostumeName(static_cast<CostumeModelId>(id), false);
}

} // namespace

// The window

void StaffDataCostumeConfirmWindow::Init(const Costume& costume, Action goToCard)
{
    ShowCostume(*costumeContent, *costume);
    costumeNameText->SetText(NameOf(*costumeUtil, costume->costumeType, costume->id));
    textUtil->SetLabelText(statusText, costume->userHasCard ? 11200048 : 11200047);
    // The card can be there while the costume is still locked; then the tag changes colour and the
    // OK button leads to the card. Without the card that button is hidden.
    if (costume->userHasCard) {
        statusTag->fill = UnlockColor;
        statusTag->SetDirty();
    }
    okBtn->GetNode().SetActive(costume->userHasCard);
    Open(std::move(goToCard));
}

// The model

template <class Row>
bool StaffDataCostumeSceneModel::IsReleased(const Row& row) const
{
    return row.ReleaseDateTime <= TimeManager::GetActualServerTime();
}

/// The first clothes that no card brings.
StaffDataCostumeData StaffDataCostumeSceneModel::DefaultOf(CharacterId id) const
{
    // An id still at its default means that nothing has been found, so the first fitting row wins
    // and later ones are passed over. With released rows 101 from a card, then 102 and 103 from
    // none, the result is 102. If nothing fits, the id stays at its default and AfterBind marks
    // the head of the list.
    StaffDataCostumeData data;
    for (const MstCostumeModel& row : table->MstCostumeModelTable->FindByCharacterId(id)) {
        if (data.CostumeModelId == CostumeModelId{} && row.CharacterCardId == CharacterCardId{} &&
            IsReleased(row))
            data.CostumeModelId = row.CostumeModelId;
    }
    for (const MstCostumeMini& row : table->MstCostumeMiniTable->FindByCharacterId(id)) {
        if (data.CostumeMiniId == CostumeMiniId{} && row.CharacterCardId == CharacterCardId{} &&
            IsReleased(row))
            data.CostumeMiniId = row.CostumeMiniId;
    }
    return data;
}

// The order matters: the character's entry must exist before Remembered is read, the lists before
// a costume is marked in them, and the marks before GetList and SetCostumeInfo use them.
void StaffDataCostumeSceneModel::AfterBind()
{
    OnSetCharacter(Pack().CharacterId);
    for (const auto& [id, stored] : Util::LoadDict<CharacterId, engine::List<std::uint32_t>>(CostumesKey)) {
        // Entries of another length are skipped, and a type other than Mini counts as Model. For
        // example, 2, 101, 205 becomes the small type with large costume 101 and small costume
        // 205.
        if (stored.size() == 3)
            staffDataCostumeDic[id] = {.costumeType =
                                           stored[0] == static_cast<std::uint32_t>(CostumeType::Mini)
                                               ? CostumeType::Mini
                                               : CostumeType::Model,
                                       .CostumeModelId = static_cast<CostumeModelId>(stored[1]),
                                       .CostumeMiniId = static_cast<CostumeMiniId>(stored[2])};
    }
    staffDataCostumeDic.try_emplace(Pack().CharacterId, DefaultOf(Pack().CharacterId));
    SetModelList();
    SetMiniList();
    costumeType = Remembered().costumeType;
    // Marks the remembered costume, or the first one if it isn't in the list. An empty list gets
    // no mark.
    const auto selectLast = [](const std::vector<Costume>& list, auto last) {
        const auto found = std::ranges::find(list, static_cast<std::uint32_t>(last),
                                             [](const Costume& costume) { return costume->id; });
        if (!list.empty())
            (found == list.end() ? list.front() : *found)->isSelect = true;
    };
    // Both lists get their mark now, so a change of type finds one ready.
    selectLast(modelList, Remembered().CostumeModelId);
    selectLast(miniList, Remembered().CostumeMiniId);
    OnSetSortBtn(Chosen().isShowUnlock, Chosen().isReverse);
    OnSetCostumeType(costumeType, GetList());
    Begin(SetCostumeInfo(false));
    Model::AfterBind();
}

// Adds to the list without clearing it, so it is to run just once for a model. Locked costumes go
// in too; GetList does the filtering.
void StaffDataCostumeSceneModel::SetModelList()
{
    for (const MstCostumeModel& row : table->MstCostumeModelTable->FindByCharacterId(Pack().CharacterId)) {
        if (!IsReleased(row))
            continue;
        auto costume = engine::New<StaffDataCostumeInfo>();
        costume->id = static_cast<std::uint32_t>(row.CostumeModelId);
        // The costume and its card are looked up apart, since the window treats a locked costume
        // differently when the card is there.
        costume->isUnlock = static_cast<bool>(userData->UserCostumeModelTable->FindById(row.CostumeModelId));
        costume->userHasCard =
            static_cast<bool>(userData->UserCharacterCardTable->FindById(row.CharacterCardId));
        modelList.push_back(std::move(costume));
    }
}

void StaffDataCostumeSceneModel::SetMiniList()
{
    for (const MstCostumeMini& row : table->MstCostumeMiniTable->FindByCharacterId(Pack().CharacterId)) {
        if (!IsReleased(row))
            continue;
        auto costume = engine::New<StaffDataCostumeInfo>();
        // The type has to be set here, because a new entry starts as Model.
        costume->costumeType = CostumeType::Mini;
        costume->id = static_cast<std::uint32_t>(row.CostumeMiniId);
        costume->isUnlock = static_cast<bool>(userData->UserCostumeMiniTable->FindById(row.CostumeMiniId));
        costume->userHasCard =
            static_cast<bool>(userData->UserCharacterCardTable->FindById(row.CharacterCardId));
        miniList.push_back(std::move(costume));
    }
}

// Works on a copy of the vector, so the full list keeps its order and its length. With 1, 2 locked
// and 3, reversed and filtered, the result is 3, 1.
std::vector<Costume> StaffDataCostumeSceneModel::GetList()
{
    std::vector<Costume> list = AllOfType();
    if (Chosen().isReverse)
        std::ranges::reverse(list);
    if (!Chosen().isShowUnlock)
        std::erase_if(list, [](const Costume& costume) { return !costume->isUnlock; });
    return list;
}

void StaffDataCostumeSceneModel::SelectCostume(std::uint32_t id)
{
    // Another tap on the costume on show makes no sound, saves nothing and loads nothing.
    if (id == currentId)
        return;
    PlaySE(CommonSE::Select);
    // Goes through the full list, so a costume hidden by the filter loses its mark as well.
    for (const Costume& costume : AllOfType())
        costume->isSelect = costume->id == id;
    if (costumeType == CostumeType::Mini)
        Remembered().CostumeMiniId = static_cast<CostumeMiniId>(id);
    else
        Remembered().CostumeModelId = static_cast<CostumeModelId>(id);
    Remember();
    // No new list is sent: the refresh relies on the view's entries being the same objects as the
    // ones marked here.
    OnRefreshScrollView();
    SetCostumeInfo(true).Forget();
}

/// Shows the chosen costume; its wearer has something to say about a new one.
Task<> StaffDataCostumeSceneModel::SetCostumeInfo(bool speaks)
{
    // Renewing ends the token of the preview before this one. If B is chosen while A is still
    // loading, A finds its token cancelled after the load and doesn't speak.
    const CancellationToken token = preview.Renew();
    const std::vector<Costume>& list = AllOfType();
    const auto chosen = std::ranges::find_if(list, [](const Costume& costume) { return costume->isSelect; });
    currentId = chosen == list.end() ? 0 : (*chosen)->id;
    OnSetCostumeName(NameOf(*costumeUtil, costumeType, currentId));
    // A small costume has no spoken line here, so there is nothing to wait for.
    if (costumeType == CostumeType::Mini) {
        OnSetSkeletal(static_cast<CostumeMiniId>(currentId));
        co_return;
    }
    const MstCostumeModel* row =
        table->MstCostumeModelTable->TryFindByCostumeModelId(static_cast<CostumeModelId>(currentId));
    if (!row)
        co_return;
    co_await OnSetPuppet(std::string(row->CostumeModelFileName), Pack().CharacterId);
    if (speaks && !token.IsCancellationRequested())
        co_await OnSpeak(DrawCostumeLine(*table, Pack().CharacterId), token);
}

// The new type must be set before GetList, which reads it through AllOfType. The view puts its
// order button back by itself, in step with the reset of isReverse here.
void StaffDataCostumeSceneModel::ChangeCostumeType()
{
    Chosen().isReverse = false;
    costumeType = costumeType == CostumeType::Mini ? CostumeType::Model : CostumeType::Mini;
    Remembered().costumeType = costumeType;
    Remember();
    OnSetCostumeType(costumeType, GetList());
    SetCostumeInfo(false).Forget();
}

void StaffDataCostumeSceneModel::ChangeOrder(bool value)
{
    // The button reports its own new state, so only the list goes back to the view.
    Chosen().isReverse = value;
    OnSetCostumeType(costumeType, GetList());
}

void StaffDataCostumeSceneModel::Sort()
{
    // A reference, so the change below lands in the kept order itself and GetList sees it.
    bool& isShowUnlock = Chosen().isShowUnlock;
    isShowUnlock = !isShowUnlock;
    OnSetSortBtn(isShowUnlock, Chosen().isReverse);
    OnSetCostumeType(costumeType, GetList());
}

void StaffDataCostumeSceneModel::ShowSidewaysPuppet()
{
    // currentId must be of a large costume here; the view hides the button while small ones are
    // listed.
    sceneLoaderManager->OpenPuppetSidewaysScene(static_cast<CostumeModelId>(currentId));
}

void StaffDataCostumeSceneModel::GoToCardEnhence(const Costume& costume)
{
    // The view's AfterBind reads this flag and fades the canvas in when it is set.
    Pack().UIIsFading = true;
    const CharacterCardId card =
        costume->costumeType == CostumeType::Mini
            ? table->MstCostumeMiniTable->FindByCostumeMiniId(static_cast<CostumeMiniId>(costume->id))
                  .CharacterCardId
            : table->MstCostumeModelTable->FindByCostumeModelId(static_cast<CostumeModelId>(costume->id))
                  .CharacterCardId;
    sceneLoaderManager->OpenCardEnhanceScene(card, Card::OpenTabType::Status, true);
}

// Writes the choices of all characters in the map, not just this one's, since they share one key.
// The order of the three numbers must match the reading in AfterBind: the small type with 101 and
// 205 is stored as 2, 101, 205.
void StaffDataCostumeSceneModel::Remember() const
{
    StoredCostumes stored;
    for (const auto& [id, data] : staffDataCostumeDic)
        stored.Add(id, std::vector{static_cast<std::uint32_t>(data.costumeType),
                                   static_cast<std::uint32_t>(data.CostumeModelId),
                                   static_cast<std::uint32_t>(data.CostumeMiniId)});
    Util::SaveDict(CostumesKey, stored);
}

void StaffDataCostumeSceneModel::Close()
{
    LeaveScreen().Forget();
}

// The view

void StaffDataCostumeSceneView::Initialize()
{
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    sidewaysBtn->OnClick.Set(Bind(this, [this] { OnShowSidewaysPuppet(); }));
    changeTypeBtn->OnClick.Set(Bind(this, [this] {
        // Puts the button back along with the model's own order, so both start the new type
        // unreversed.
        sortFilterButton->SetDesc(false);
        OnChangeCostumeType();
    }));
    sortFilterButton->SetClickSE(CommonSE::Select);
    sortFilterButton->OnClick = Bind(this, [this] { OnSort(); });
    sortFilterButton->OnDecsChange = Bind(this, [this](bool isDesc) { OnChangeOrder(isDesc); });
    // The list starts empty and is filled by SetCostumeType. The callbacks stand in the order that
    // StaffDataCostumeContent::Init counts on: choice first, mask second.
    scrollView->Init({}, {Bind(this, [this](const Costume& costume) { OnSelectCostume(costume->id); }),
                          Bind(this, &StaffDataCostumeSceneView::OnCheckMask)});
}

void StaffDataCostumeSceneView::AfterBind()
{
    if (sceneDataPack->GetData<StaffDataCostumeSceneDataPack>().UIIsFading)
        canvasFadeController->Show().Forget();
}

void StaffDataCostumeSceneView::SetCharacter(CharacterId id)
{
    labelReturnButton->SetTitle(characterUtil->GetKernedCharacterEngName(id));
    ground->Show(characterUtil->GetCharacterColor(id));
    voiceCueSheetName = Util::GetGeneralCharacterCueSheetName(id);
    audio->AddCueSheet({voiceCueSheetName, voiceCueSheetName + ".acb", ""}).Forget();
}

// Serves for a new order or filter too, since the model sends those lists the same way.
void StaffDataCostumeSceneView::SetCostumeType(CostumeType type, std::vector<Costume> costumes)
{
    textUtil->SetLabelText(labelReturnButton->LabelText(), type == CostumeType::Mini ? 11200013 : 11200012);
    sidewaysBtn->GetNode().SetActive(type == CostumeType::Model);
    scrollView->RefreshInfoList(std::move(costumes));
}

void StaffDataCostumeSceneView::SetSortBtn(bool showsAll, bool isReverse)
{
    sortFilterButton->SetDesc(isReverse);
    // The button is on while the filter is, so the flag is turned round.
    sortFilterButton->SetIsOn(!showsAll);
}

void StaffDataCostumeSceneView::SetCostumeName(const std::string& name)
{
    costumeNameText->SetText(name);
}

Task<> StaffDataCostumeSceneView::SetPuppet(std::string fileName, CharacterId id)
{
    // Stops a small actor still on its way, which could otherwise turn up beside the large one.
    loading.Cancel();
    if (skeletal)
        skeletal->GetNode().Destroy();
    // The task is passed on so that the model can wait for it before the line is spoken.
    return puppet->Show(std::move(fileName), id);
}

void StaffDataCostumeSceneView::SetSkeletal(CostumeMiniId id)
{
    puppet->Clear();
    // The new token replaces that of an earlier load, so of two quick choices the later one
    // counts.
    LoadSkeletal(id, loading.Renew()).Forget();
}

Task<> StaffDataCostumeSceneView::LoadSkeletal(CostumeMiniId id, CancellationToken token)
{
    if (skeletal)
        skeletal->GetNode().Destroy();
    // Nobody waits for this task, so failures are dealt with here. A cancelled load is expected
    // when the choice changes and passes silently; other exceptions are logged.
    try {
        skeletal = co_await SkeletalManager::GenerateCharacterSkeletal(*GetScene()->GetContainer(), id,
                                                                       miniParent, {0, 0}, 0.17F, "Default",
                                                                       1, "Idle_Loop", true, token);
    } catch (const engine::OperationCanceled&) {
    } catch (const std::exception& error) {
        engine::LogWarning(std::string("the small actor can't come: ") + error.what());
    }
}

void StaffDataCostumeSceneView::OnCheckMask(const Costume& costume)
{
    // The callback captures the costume by value, since the window answers after this method has
    // returned.
    popUpContainer->CreatePopup<StaffDataCostumeConfirmWindow>()->Init(
        costume, Bind(this, [this, costume] { OnGoToCardEnhence(costume); }));
}

void StaffDataCostumeSceneView::OnDestroy()
{
    loading.Cancel();
    if (!voiceCueSheetName.empty())
        audio->RemoveCueSheet(voiceCueSheetName);
    View::OnDestroy();
}

// What connects them

void StaffDataCostumeScenePresenter::BindToModel()
{
    using V = StaffDataCostumeSceneView;
    // The model's AfterBind already calls several of these, so they must be bound by then.
    model->OnSetCharacter = Bind(view, &V::SetCharacter);
    model->OnSetCostumeType = Bind(view, &V::SetCostumeType);
    model->OnRefreshScrollView = Bind(view, &V::RefreshScrollView);
    model->OnSetSortBtn = Bind(view, &V::SetSortBtn);
    model->OnSetCostumeName = Bind(view, &V::SetCostumeName);
    model->OnSetPuppet = Bind(view, &V::SetPuppet);
    model->OnSetSkeletal = Bind(view, &V::SetSkeletal);
    model->OnSpeak = Bind(view, &V::Speak);
}

void StaffDataCostumeScenePresenter::BindToView()
{
    using M = StaffDataCostumeSceneModel;
    view->OnClose = Bind(model, &M::Close);
    view->OnChangeCostumeType = Bind(model, &M::ChangeCostumeType);
    view->OnSelectCostume = Bind(model, &M::SelectCostume);
    view->OnGoToCardEnhence = Bind(model, &M::GoToCardEnhence);
    view->OnChangeOrder = Bind(model, &M::ChangeOrder);
    view->OnSort = Bind(model, &M::Sort);
    view->OnShowSidewaysPuppet = Bind(model, &M::ShowSidewaysPuppet);
}

} // namespace k7n::StaffData
