/*
 * Lets the player edit his profile on several tabs and sends the changed parts in one request when
 * he goes back. The model lists honours and pins and talks to the server, the view gathers changes
 * from its pages, and the presenter joins the two with delegates. When another screen takes the
 * editor's place, unsaved changes wait in the scene's data pack together with the profile they
 * were based on, and Draft lays them over the current profile when the view is made again. So
 * KeepChanges has to run before the editor gives way. A birthday or an honour's reward goes to the
 * server at once, outside that request.
 */
#include "game/profile/ProfileEditScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Items.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Missions.h"
#include "client/net/Endpoints.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Once.h"
#include "rules/ProfileEdit.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/master/Profile.h"

#include <algorithm>

namespace k7n::Profile {

REGISTER_COMPONENT(ProfileEditSceneView, PopUpBase, PopUpContainer, defaultCanvasFadeController, returnButton,
                   tabs, profileSetting, honorSetting, pinSetting, profilePublicSetting, profileBgmSetting)
REGISTER_COMPONENT(ProfileEditSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Names the stored counts of pin copies already seen. Under another key the counts stored so far
// would not be found, and those copies would be marked new again.
constexpr std::string_view ConfirmedPinsKey = "confirmed_pin_data";

} // namespace

// The model

void ProfileEditSceneModel::Initialize()
{
    // Has to be loaded before AfterBind, where ListPins compares the owned copies with it.
    confirmedPins = Util::GetObject<ConfirmedPinData>(ConfirmedPinsKey);
}

void ProfileEditSceneModel::AfterBind()
{
    // The honour and pin pages get their contents first; then the tab named in the data pack is
    // shown. After a return that is the tab the player left.
    InitSettings(ListHonors(), ListPins());
    ChangeSettingItemsAction(sceneDataPack->GetData<ProfileEditSceneDataPack>().SettingItem);
    Model::AfterBind();
}

HonorSetting::Honors ProfileEditSceneModel::ListHonors() const
{
    HonorSetting::Honors honors;
    for (const MstHonor& row : table->MstHonorTable->All()) {
        const auto owned = userData->UserHonorTable->FindById(row.HonorId);
        // Outside its period an honour is left out even if it is owned. Within it, one not owned
        // is listed as locked, unless it is hidden.
        if (!TimeManager::ValidTimeCheck(row.StartTime, row.EndTime) || (!owned && row.IsHidden))
            continue;
        auto honor = engine::New<HonorListData>(row.HonorId);
        // New means owned with the reward not yet fetched, so fetching the reward is what ends the
        // mark, not looking at the honour.
        honor->IsNew = owned && !owned->IsGotReward;
        honor->IsLock = !owned;
        honors.push_back(std::move(honor));
    }
    return honors;
}

PinSetting::Pins ProfileEditSceneModel::ListPins() const
{
    PinSetting::Pins pins;
    for (const auto& owned : userData->UserPinTable->GetAllData()) {
        const auto seen = std::ranges::find(confirmedPins.RemoveNewTagPinList, owned->PinId,
                                            [](const auto& entry) { return entry->PinId; });
        // A pin without an entry has had none of its copies seen.
        const int seenCount = seen == confirmedPins.RemoveNewTagPinList.end() ? 0 : (*seen)->Count;
        if (!table->MstPinTable->TryFindByPinId(owned->PinId))
            continue; // Newer than the master data here.
        // Makes one entry for each copy. With three copies owned and one seen, index 0 is old and
        // indices 1 and 2 are new. Since the seen ones are just a count, the lowest indices are
        // taken as seen.
        for (int i = 0; i < static_cast<int>(owned->GotCount); ++i) {
            auto pin = engine::New<PinListData>(owned->PinId);
            pin->Index = i;
            pin->IsNew = i >= seenCount;
            pins.push_back(std::move(pin));
        }
    }
    return pins;
}

void ProfileEditSceneModel::SaveRemovePinNewTag(PinId pin)
{
    // A reference, so that the change reaches confirmedPins, which is stored as a whole below.
    auto& list = confirmedPins.RemoveNewTagPinList;
    const auto seen = std::ranges::find(list, pin, [](const auto& entry) { return entry->PinId; });
    if (seen != list.end())
        ++(*seen)->Count;
    else
        list.push_back(RemoveNewTagPinData{.PinId = pin, .Count = 1});
    // Stored after each copy, so the count does not depend on the player saving his profile.
    Util::SetObject(ConfirmedPinsKey, confirmedPins);
    Util::Save();
}

/// What the player does here for the first time, missions may wait for.
Task<> ProfileEditSceneModel::ProfileEditAPI(ProfileEditInParam changes)
{
    // Holds isSaving while the request is under way, so that a second press on the way back ends
    // here and does not send the changes twice.
    const engine::Once turn(isSaving);
    if (!turn)
        co_return;
    // The missions are worked out before sending: the changes are moved into the request, and the
    // comparison needs the profile as it was.
    const ProfileInfo& profile = *userData->ProfileInfo;
    std::vector<MissionKey> missions;
    const auto add = [&](bool isDone, MissionType type) {
        if (isDone)
            missions.push_back({type});
    };
    const auto& settings = changes.ProfileSettings;
    // The profile settings hold the card and the comment together, so a part that is present does
    // not tell which of them changed. Both are compared with the saved profile. For the parts
    // below, being present is enough.
    add(settings && settings->ProfileCharacterCardId != profile.ProfileCharacterCardId,
        MissionType::FirstChangeOfProfileCard);
    add(settings && settings->Comment != profile.Comment, MissionType::FirstChangeOfComment);
    add(changes.HonorSettings != nullptr, MissionType::FirstChangeOfHonor);
    add(changes.PinSettings != nullptr, MissionType::FirstSetupOfPin);
    add(changes.ProfileBgmSettings != nullptr, MissionType::FirstChangeOfBgm);
    const ApiResult result =
        co_await apiManager->Send(engine::New<k7n::ProfileEditAPI>(std::move(changes)), {});
    if (!result)
        co_return; // The player's changes are still there.
    if (!missions.empty())
        missionUtil->MissionCompleteAPI(std::move(missions));
    // Closing comes after success alone, and doesn't wait for the missions.
    CloseAction();
}

Task<> ProfileEditSceneModel::ProfileBirthdaySetAPI(std::uint8_t month, std::uint8_t day)
{
    const ProfileInfo& profile = *userData->ProfileInfo;
    // Choosing the date that is already saved sends nothing, and so completes no mission either.
    if (month == profile.BirthMonth && day == profile.BirthDay)
        co_return;
    KeepChanges(); // All screens are loaded anew when the answer gets lost.
    const ApiResult result = co_await apiManager->Send(
        engine::New<k7n::ProfileBirthdaySetAPI>(ProfileBirthdaySetInParam{month, day}), {});
    if (!result)
        co_return;
    PlaySE(CommonSE::BigDecision);
    // Reached when the server has accepted the date; until then the page keeps showing the old
    // one.
    SetBirthdayAction();
    missionUtil->MissionCompleteAPI({{MissionType::FirstSetupOfBirthday}});
}

Task<> ProfileEditSceneModel::HonorGetRewardAPI(HonorId honor)
{
    KeepChanges();
    const ApiResult result =
        co_await apiManager->Send(engine::New<k7n::HonorGetRewardAPI>(HonorGetRewardInParam{honor}), {});
    if (!result)
        co_return;
    // From here on it is about showing the reward. If its data can't be found or it is no item,
    // the window is left out, though the request has succeeded.
    const MstHonor* row = table->MstHonorTable->TryFindByHonorId(honor);
    if (!row)
        co_return;
    const auto rewards = table->MstDirectRewardTable->FindByDirectRewardGroupId(row->DirectRewardGroupId);
    // The count is tested first, as an empty group has no element 0. The window shows the group's
    // first reward.
    if (rewards.Count() == 0 || rewards[0].RewardTypeCode != RewardTypeCode::Item)
        co_return;
    auto item = engine::New<Item::ReceiveItemData>();
    // The target's number means an item's ID just because the type was checked to be Item above.
    item->ItemId = static_cast<ItemId>(rewards[0].RewardTargetId);
    item->ItemCount = static_cast<int>(rewards[0].RewardCount);
    Item::ItemReceiveSceneDataPack pack;
    pack.ReceiveDataList.push_back(std::move(item));
    pack.ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::Profile;
    sceneLoaderManager->OpenItemReceiveScene(std::move(pack));
}

void ProfileEditSceneModel::LoadCharacterCardSettingScene(CharacterCardId card)
{
    sceneLoaderManager->OpenCharacterCardSettingScene(Home::CharacterCardSettingSceneDataPack{
        .openType = Home::OpenType::ProfileBackground, .CharacterCardId = card});
}

void ProfileEditSceneModel::LoadCharacterSettingScene(CharacterId character)
{
    sceneLoaderManager->OpenCharacterModelCharacterSettingScene(
        Home::CharacterModelCharacterSettingSceneDataPack{
            .openType = Home::CharacterModelCharacterSettingSceneType::Profile,
            .characterId = character,
            .charaIconType = CharaIconType::PuzzleAchievementChara});
}

void ProfileEditSceneModel::OpenCardDetailsScene(Own<CardData> card)
{
    sceneLoaderManager->OpenCardDetailsScene(std::move(card));
}

void ProfileEditSceneModel::LoadProfileBirthdaySetScene()
{
    sceneLoaderManager->OpenProfileBirthdaySetScene();
}

void ProfileEditSceneModel::ReturnScene()
{
    LeaveScreen(HistoryManager::RefreshFrontScreen).Forget();
}

// The view

void ProfileEditSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<ProfileEditSceneView>();
    // The return button doesn't close directly: Save looks for changes first and closes at once if
    // there are none.
    returnButton->OnClick.Set(Bind(this, &ProfileEditSceneView::Save));
    for (const Tab& tab : tabs) {
        // The item is copied into the handler, since the loop's variable is gone when the toggle
        // is pressed. The toggle's own new state is ignored; ChangeSettingItems sets all toggles
        // itself.
        tab.toggle->Onclick =
            Bind(this, [this, item = tab.item](bool) { ChangeSettingItems(static_cast<SettingItem>(item)); });
    }
    // Three pages can be filled from the profile alone. The honour and pin pages also need lists
    // from the model and wait for InitSettings.
    const ProfileInfo draft = Draft();
    profileSetting->Initialize(draft);
    profilePublicSetting->Initialize(draft);
    profileBgmSetting->Initialize(draft);
    pinSetting->OpenPinResetPopUpAction = Bind(this, &ProfileEditSceneView::OpenPinResetPopUp);
    // Both card screens are opened through GiveWay, so that the changes are kept before the editor
    // makes room.
    profileSetting->LoadCharacterCardSettingSceneAction = Bind(this, [this](CharacterCardId card) {
        GiveWay(Bind(this, [this, card] { LoadCharacterCardSettingSceneAction(card); }));
    });
    profileSetting->OpenCardDetailsSceneAction = Bind(this, [this](Own<CardData> card) {
        GiveWay(Bind(this, [this, card] { OpenCardDetailsSceneAction(card); }));
    });
}

void ProfileEditSceneView::AfterBind()
{
    defaultCanvasFadeController->Show().Forget();
    Begin(OpenWindow());
}

void ProfileEditSceneView::InitSettings(HonorSetting::Honors honors, PinSetting::Pins pins)
{
    for (const Tab& tab : tabs) {
        // Without a pin there is nothing to set, so that tab goes. This has to be asked before the
        // pins are moved away below.
        if (static_cast<SettingItem>(tab.item) == SettingItem::Pin)
            tab.toggle->GetNode().SetActive(!pins.empty());
    }
    const ProfileInfo draft = Draft();
    honorSetting->Initialize(draft, std::move(honors));
    pinSetting->Initialize(draft, std::move(pins));
}

/// The player's profile, with what he changed before a screen took the editor's place.
ProfileInfo ProfileEditSceneView::Draft() const
{
    ProfileInfo draft = *userData->ProfileInfo;
    // A copy, because parts may be dropped from it below while the data pack stays as it was.
    ProfileEditInParam changes = Pack().Unsaved;
    const ProfileEditInParam& before = Pack().Saved;
    const ProfileEditInParam now = PartsOf(draft);
    // What was saved since, on another screen of this kind, wins.
    const auto check = [&](auto part) {
        // The parts are compared by their serialized contents, since they are held by pointer and
        // two equal parts may be different objects. Suppose a comment and pins were changed and
        // kept, and other pins were saved since: the pins' baseline differs and their change is
        // dropped, while the comment's change stays.
        if (Util::Serialize(before.*part) != Util::Serialize(now.*part))
            changes.*part = nullptr;
    };
    check(&ProfileEditInParam::ProfileSettings);
    check(&ProfileEditInParam::HonorSettings);
    check(&ProfileEditInParam::PinSettings);
    check(&ProfileEditInParam::ProfilePublicSettings);
    check(&ProfileEditInParam::ProfileBgmSettings);
    Apply(changes, draft);
    return draft;
}

void ProfileEditSceneView::KeepChanges()
{
    Pack().Unsaved = Changes();
    // The baseline must be taken together with the changes. Draft compares it with the profile of
    // its own time to learn which parts were saved in between.
    Pack().Saved = PartsOf(*userData->ProfileInfo);
}

ProfileEditInParam ProfileEditSceneView::Changes() const
{
    // A page that has no change leaves its part null; Save relies on that to tell whether there is
    // anything to send.
    return {.ProfileSettings = profileSetting->GetProfileSettings(),
            .HonorSettings = honorSetting->GetHonorSettings(),
            .PinSettings = pinSetting->GetPinSettings(),
            .ProfilePublicSettings = profilePublicSetting->GetProfilePublicSettings(),
            .ProfileBgmSettings = profileBgmSetting->GetProfileBgmSettings()};
}

void ProfileEditSceneView::ChangeSettingItems(SettingItem item)
{
    // Remembered in the data pack, so that the editor made anew opens on the same tab.
    Pack().SettingItem = item;
    for (const Tab& tab : tabs) {
        const bool isChosen = static_cast<SettingItem>(tab.item) == item;
        // Toggles and pages are set together over all tabs, so the page shown fits the toggle that
        // is on, whether the call came from a press or from the model.
        tab.toggle->SetIsOn(isChosen);
        isChosen ? tab.page->Show() : tab.page->Hide();
    }
}

/// To a screen that fills the window's place.
void ProfileEditSceneView::GiveWay(Delegate<void()> open)
{
    KeepChanges();
    MakeRoom(std::move(open));
}

void ProfileEditSceneView::Refresh()
{
    // After a card was chosen, the presenter first puts it on the page and then calls this.
    // Keeping the changes again brings the new card into the data pack too.
    ComeBack();
    KeepChanges();
}

void ProfileEditSceneView::Save()
{
    ProfileEditInParam changes = Changes();
    if (changes.ProfileSettings || changes.HonorSettings || changes.PinSettings ||
        changes.ProfilePublicSettings || changes.ProfileBgmSettings)
        ProfileEditApiAction(std::move(changes));
    else
        Close();
}

void ProfileEditSceneView::OpenPinResetPopUp()
{
    PopUpContainer->CreatePopup<PinRemoveConfirmWindow>()->Open(
        Bind(this, [this] { pinSetting->ResetAllPin(); }));
}

// The presenter

void ProfileEditScenePresenter::BindToModel()
{
    model->InitSettings = Bind(view, &ProfileEditSceneView::InitSettings);
    model->ChangeSettingItemsAction = Bind(view, &ProfileEditSceneView::ChangeSettingItems);
    // The lambda takes its own copy of the view, and so doesn't reach for it through the
    // presenter.
    model->SetBirthdayAction = Bind(view, [view = view] { view->ProfilePage().SetBirthday(); });
    model->KeepChanges = Bind(view, &ProfileEditSceneView::KeepChanges);
    model->CloseAction = Bind(view, &ProfileEditSceneView::Close);
}

void ProfileEditScenePresenter::BindToView()
{
    // Bound to the model's plain methods, which start the tasks and let them go; the view has
    // nothing to wait for.
    view->ProfileEditApiAction = Bind(model, &ProfileEditSceneModel::Save);
    view->ReturnSceneAction = Bind(model, &ProfileEditSceneModel::ReturnScene);
    view->HonorPage().GetNewHonorRewardAction = Bind(model, &ProfileEditSceneModel::GetHonorReward);
    view->PinPage().SaveRemovePinNewTagAction = Bind(model, &ProfileEditSceneModel::SaveRemovePinNewTag);
    ProfileSetting& page = view->ProfilePage();
    page.OpenBirthdaySetPopUpAction = Bind(model, &ProfileEditSceneModel::LoadProfileBirthdaySetScene);
    page.LoadCharacterSettingSceneAction = Bind(model, &ProfileEditSceneModel::LoadCharacterSettingScene);
    view->LoadCharacterCardSettingSceneAction =
        Bind(model, &ProfileEditSceneModel::LoadCharacterCardSettingScene);
    view->OpenCardDetailsSceneAction = Bind(model, &ProfileEditSceneModel::OpenCardDetailsScene);
}

} // namespace k7n::Profile
