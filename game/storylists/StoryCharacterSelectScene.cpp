/*
 * Lets the player choose a character from pages of groups, and opens what the open type asks for:
 * character stories, card stories or a profile. The model counts unread stories and locks for each
 * group and sends them to the view once, together with the group to show first. Each change of
 * group goes through the view's SetGroup, which reports it back to the model's data pack. From
 * there it is saved when a character is chosen or the screen is closed, and so the next visit can
 * start on the same group.
 */
#include "game/storylists/StoryCharacterSelectScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/SimpleToggle.h"
#include "client/user/UserData.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Stories.h"
#include "schema/messages/Stories.h"

namespace k7n::Story {

REGISTER_COMPONENT(StoryCharacterSelectSceneView, View, defaultCanvasFadeController, popUpContainer,
                   labelReturnButton, infoBar, affiliationMenu, simpleToggles, newMarks, bg,
                   downloadAnnotation, affiliationName, characterListController)
REGISTER_COMPONENT(StoryCharacterSelectSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// One released section is enough. A character without sections counts as not released.
bool HasReleasedStory(const ITable& table, CharacterId id)
{
    const auto sections = table.MstCharacterStorySectionTable->FindByCharacterId(id);
    return std::any_of(sections.begin(), sections.end(), [](const auto& section) {
        return TimeManager::ValidTimeCheckWithoutEndTime(section.ReleaseDateTime);
    });
}

// Walks through all card records for a single character, and ReadGroups calls it for each
// character in turn, so the cost grows with both numbers.
int UnreadCardStories(const ITable& table, const IUserData& userData, CharacterId id)
{
    int count = 0;
    for (const auto& record : userData.UserStoryTable->GetAllCharacterCardStoryData()) {
        const auto* card = table.MstCharacterCardTable->TryFindByCharacterCardId(record->CharacterCardId);
        // A record whose card is not in the table counts as nothing; card is tested before its
        // character is read.
        count += !record->HasRead && card && card->CharacterId == id ? 1 : 0;
    }
    return count;
}

// Only stories that have a record can count as unread. A section the user has no record of adds
// nothing.
int UnreadStories(const IUserData& userData, CharacterId id)
{
    const auto records = userData.UserStoryTable->GetAllCharacterStoryData();
    return static_cast<int>(std::ranges::count_if(
        records, [id](const auto& record) { return record->CharacterId == id && !record->HasRead; }));
}

/// Where the department is remembered that was shown last; empty if it isn't.
std::string_view GroupKey(CharacterSelectOpenType openType)
{
    // Saving and loading share these strings. A changed key would no longer find the group that
    // was stored under the old one.
    return openType == CharacterSelectOpenType::CharacterCard ? "card_story_group_code"
           : openType == CharacterSelectOpenType::Character   ? "charater_story_group_code"
                                                              : "";
}

} // namespace

std::vector<StaffGroupData> ReadGroups(const ITable& table, const IUserData& userData,
                                       CharacterSelectOpenType openType)
{
    std::vector<StaffGroupData> groups;
    // Codes start at 1 while the vector starts at 0, so the group with code 3 is at index 2. A
    // group without characters is added all the same, because the view finds its marks by this
    // position.
    for (int code = 1; code <= CharacterListController::PageCount; ++code) {
        StaffGroupData group{.characterGroupCode = static_cast<CharacterGroupCode>(code)};
        for (const MstCharacter& character : table.MstCharacterTable->All()) {
            if (character.CharacterGroupCode != group.characterGroupCode)
                continue;
            StoryCharacterData data{.characterId = character.CharacterId};
            // For SRSelect and LongLoading neither branch runs, and the characters keep their
            // default count and lock state.
            if (openType == CharacterSelectOpenType::CharacterCard)
                data.UnreadCount = UnreadCardStories(table, userData, character.CharacterId);
            if (openType == CharacterSelectOpenType::Character) {
                data.isUnlock = HasReleasedStory(table, character.CharacterId);
                // Stories of a locked character are left out, so that the group's mark does not
                // point to something that can't be opened.
                data.UnreadCount = data.isUnlock ? UnreadStories(userData, character.CharacterId) : 0;
            }
            group.groupUnreadCount += data.UnreadCount;
            group.charaList.push_back(data);
        }
        groups.push_back(std::move(group));
    }
    return groups;
}

// A group already in the data pack wins. Code 0 stands for no choice yet, and then the saved group
// is loaded, or 1 if there is none. SRSelect has no key, so its 0 reaches the clamp and becomes 1.
// The clamp also catches a saved code beyond the last page.
CharacterGroupCode StoryCharacterSelectSceneModel::FirstGroup()
{
    const std::string_view key = GroupKey(OpenType());
    int group = static_cast<int>(Pack().characterGroupCode);
    if (group == 0 && !key.empty())
        group = Util::LoadInt(key, 1);
    return static_cast<CharacterGroupCode>(std::clamp(group, 1, CharacterListController::PageCount));
}

void StoryCharacterSelectSceneModel::AfterBind()
{
    // Kept in the model because HasStory reads the lock states later; the delegate takes its
    // vector by value.
    groupDataList = ReadGroups(*table, *userData, OpenType());
    // The view's Init ends in SetGroup, which calls back into SelectGroup. After this line the
    // data pack therefore holds the group that is really shown, not the 0 it may have come with.
    OnInit(OpenType(), groupDataList, FirstGroup());
    Model::AfterBind();
}

void StoryCharacterSelectSceneModel::RememberGroup()
{
    // Types without a key save nothing, so choosing a partner leaves the groups of the story lists
    // untouched.
    if (const std::string_view key = GroupKey(OpenType()); !key.empty())
        Util::SaveInt(key, static_cast<int>(Pack().characterGroupCode));
}

void StoryCharacterSelectSceneModel::SelectCharacter(CharacterId characterId)
{
    RememberGroup();
    switch (OpenType()) {
    case CharacterSelectOpenType::Character:
        // The card branch below has no such test, as ReadGroups works out isUnlock only for
        // Character.
        if (HasStory(characterId))
            sceneLoaderManager->OpenCharacterStoryScene(characterId).Forget();
        else
            OnShowCharacterStoryLockBlackRibbon();
        break;
    case CharacterSelectOpenType::CharacterCard:
        sceneLoaderManager->OpenCharacterCardStorySelectScene(characterId).Forget();
        break;
    case CharacterSelectOpenType::SRSelect:
        sceneLoaderManager->OpenStaffDataProfileSceme(characterId,
                                                      StaffData::StaffDataProfileOpenType::SRSelect);
        break;
    // Here a click opens nothing; the characters are only there to be looked at.
    case CharacterSelectOpenType::LongLoading:
        break;
    }
}

// Answers from the lists read in AfterBind. A story released while the screen is open stays locked
// until the lists are read again.
bool StoryCharacterSelectSceneModel::HasStory(CharacterId characterId) const
{
    return std::ranges::any_of(groupDataList, [characterId](const StaffGroupData& group) {
        return std::ranges::any_of(group.charaList, [characterId](const StoryCharacterData& character) {
            return character.characterId == characterId && character.isUnlock;
        });
    });
}

void StoryCharacterSelectSceneModel::Close()
{
    RememberGroup();
    // Does nothing if no mission list is open.
    RefreshMissionList(*sceneLoader);
    LeaveScreen().Forget();
}

// The view

void StoryCharacterSelectSceneView::Initialize()
{
    infoBar->Initialize(StoryMeans());
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    for (std::size_t i = 0; i < simpleToggles.size(); ++i) {
        // Toggle 0 stands for group 1, and so on; the order of the toggles has to follow the group
        // codes. Going off is ignored, because the toggle that goes on names the new group.
        simpleToggles[i]->Onclick = {this, [this, group = static_cast<CharacterGroupCode>(i + 1)](bool isOn) {
                                         if (isOn)
                                             SelectCharacterGroupCode(group);
                                     }};
    }
    characterListController->OnSelect = Bind(this, [this](CharacterId id) { OnCharacterSelect(id); });
    // Bound to SetGroup and not to SelectCharacterGroupCode, which would tell the list to change
    // its page again in answer to its own report.
    characterListController->PageUIRefresh = Bind(this, &StoryCharacterSelectSceneView::SetGroup);
}

void StoryCharacterSelectSceneView::AfterBind()
{
    // The canvas is faded in only when the story menu is not open.
    if (!IsStoryMenuOpen(*sceneLoader))
        defaultCanvasFadeController->Show().Forget();
}

void StoryCharacterSelectSceneView::SetTexts(CharacterSelectOpenType openType)
{
    const bool isCard = openType == CharacterSelectOpenType::CharacterCard;
    const bool isFirstPartner = openType == CharacterSelectOpenType::SRSelect;
    // Only the card list has texts of its own. The other types share those of the character list,
    // but Init hides the button for all but the two story types.
    textUtil->SetLabelText(labelReturnButton->TitleText(), isCard ? 50100017 : 50100019);
    textUtil->SetLabelText(labelReturnButton->LabelText(), isCard ? 50100018 : 50100020);
    labelReturnButton->UpdateButtonType(ViewType::Story, isCard ? HelpViewScene::CharacterCardStorySelect
                                                                : HelpViewScene::CharacterStorySelect);
    textUtil->SetLabelText(downloadAnnotation, isFirstPartner ? 90100028 : 50100027);
}

// Sets up the parts by open type. The two story types get the return button and info bar, SRSelect
// gets the menu and the annotation, and LongLoading shows the group's name and the annotation in
// place of the menu.
void StoryCharacterSelectSceneView::Init(CharacterSelectOpenType openType, std::vector<StaffGroupData> groups,
                                         CharacterGroupCode group)
{
    const bool isStory =
        openType == CharacterSelectOpenType::CharacterCard || openType == CharacterSelectOpenType::Character;
    const bool isLoading = openType == CharacterSelectOpenType::LongLoading;
    SetTexts(openType);
    labelReturnButton->GetNode().SetActive(isStory);
    infoBar->GetNode().SetActive(isStory);
    affiliationMenu->SetActive(!isLoading);
    affiliationName->GetNode().SetActive(isLoading);
    downloadAnnotation->GetNode().SetActive(!isStory);
    // There may be more marks than groups; the surplus ones are switched off. This loop must run
    // before groups is moved into the list below.
    for (std::size_t i = 0; i < newMarks.size(); ++i)
        newMarks[i]->SetActive(i < groups.size() && groups[i].groupUnreadCount > 0);
    characterListController->SetGroupDatas(std::move(groups));
    characterListController->SetUp(group);
    SetGroup(group);
}

// The common end of the ways to a group: the first setup, a page turned in the list, a toggle, and
// the profile on top. It tells the model first and then brings the colour, name and toggles into
// line.
void StoryCharacterSelectSceneView::SetGroup(CharacterGroupCode group)
{
    OnGroupSelect(group);
    bg->SetColor(DepartmentColor(group));
    affiliationName->SetText(characterUtil->GetCharacterAffiliation(group));
    // Compares with i + 1 for the same reason as in Initialize: group 3 turns on toggle 2 and
    // turns the others off.
    for (std::size_t i = 0; i < simpleToggles.size(); ++i)
        simpleToggles[i]->SetIsOn(i + 1 == static_cast<std::size_t>(group));
}

void StoryCharacterSelectSceneView::SelectCharacterGroupCode(CharacterGroupCode group)
{
    // The list has to be told here, since SetGroup changes only what lies around it.
    characterListController->ChangeCharacterList(group);
    SetGroup(group);
}

void StoryCharacterSelectSceneView::ShowCharacterStoryLockBlackRibbon()
{
    popUpContainer->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::CharacterStoryLock);
}

} // namespace k7n::Story
