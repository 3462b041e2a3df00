/*
 * Shows the cast one department at a time and turns the pages in a ring. SetUp creates a fixed set
 * of entries once, and each page change refills them from the resource data of the current group,
 * adding unread and lock marks from the story data. The timelines see the entries through
 * TimelineView, which reads the controller's current state instead of holding a copy. Both ways of
 * showing a page therefore set the group, refill the entries and only then load and play a
 * timeline.
 */
#include "game/storylists/CharacterListController.h"

#include "client/assets/DownLoadUtil.h"
#include "client/ui/MainButton.h"
#include "engine/scene/Templates.h"

namespace k7n::Story {

REGISTER_COMPONENT(CharacterListContent, engine::Component, characterButton, character_Img, group_1, group_2,
                   ground, line, name_JP, name_En, newMark, lockmark)
REGISTER_COMPONENT(CharacterListController, engine::Component, timelineController, parent, leftbtn, rightbtn,
                   character_base, arrowGroup, annortionText)

// One of the cast

void CharacterListContent::SetUp(Delegate<void(CharacterId)> onSelect)
{
    // The id is read when the button is pressed, not when it is set up, so an entry refilled for
    // another page reports the character it shows now.
    characterButton->OnClick.Set({this, [this, onSelect] { onSelect(characterId); }});
}

void CharacterListContent::ShowData(const LocalCharacterResourceInfo& character)
{
    characterId = character.characterId;
    GetNode().SetActive(true);
    character_Img->SetSprite(character.lifeSizeChara_Img);
    character_Img->GetNode().SetAnchoredPosition(character.characterIllustPos);
    ground->SetColor(character.CharacterColor);
    line->SetColor(character.CharacterColor);
    name_JP->SetText(character.characterName_JP);
    name_En->SetText(character.characterName_En);
}

void CharacterListContent::SetNewmark(bool isNew)
{
    newMark->SetActive(isNew);
}

void CharacterListContent::SetlockMark(bool isLocked)
{
    lockmark->SetActive(isLocked);
    // A lock changes the sound but does not disable the button: onSelect still fires for a locked
    // character, and the receiver has to deal with it.
    characterButton->clickSE = isLocked ? CommonSE::Forbidden : CommonSE::Decision;
}

TimeLine::StaffListTracks CharacterListContent::GetTrackAsset() const
{
    return {.character = character_Img,
            .group_1 = group_1,
            .group_2 = group_2,
            .line = &line->GetNode(),
            .name_Jp = &name_JP->GetNode(),
            .name_En = &name_En->GetNode()};
}

// The pages

struct CharacterListController::TimelineView final : TimeLine::IStaffList
{
    explicit TimelineView(CharacterListController* list) : list(list) {}

    std::vector<TimeLine::StaffListTracks> Tracks() const override
    {
        // Hidden entries are included, so a page of three people still hands over four tracks.
        std::vector<TimeLine::StaffListTracks> tracks;
        for (const auto& entry : list->characterLists)
            tracks.push_back(entry->GetTrackAsset());
        return tracks;
    }
    engine::CanvasGroup* ArrowGroup() const override { return list->arrowGroup; }
    engine::Label* AnnortionText() const override { return list->annortionText; }
    CharacterGroupCode CurrentGroup() const override { return list->currentGroup; }

    Ref<CharacterListController> list;
};

void CharacterListController::SetUp(CharacterGroupCode group)
{
    constexpr std::size_t MostInDepartment = 4;
    leftbtn->OnClick.Set(Bind(this, [this] { TurnPage(-1); }));
    rightbtn->OnClick.Set(Bind(this, [this] { TurnPage(1); }));
    // The entries are counted before more are made, so a second SetUp adds none and the existing
    // ones are used again.
    while (characterLists.size() < MostInDepartment) {
        characterLists.emplace_back(engine::Instantiate(character_base, parent));
        characterLists.back()->SetUp(Bind(this, [this](CharacterId id) { OnSelect(id); }));
    }
    // The timeline controller gets a plain pointer from Get(), so the object has to be kept in the
    // member for as long as it is in use.
    timelineView = Own<TimeLine::IStaffList>(new TimelineView(this));
    timelineController->SetUp(timelineView.Get());
    currentGroup = group;
    ShowEntries();
    arrowGroup->SetAlpha(1);
    // The first page has an opening of its own for groups of three. A first page of four comes in
    // just as it does when turned to.
    timelineController->LoadTimeLine(
        HasThree(group) ? TimeLine::TimeLineAssetType::Start : TimeLine::TimeLineAssetType::In_4, group);
    timelineController->Play().Forget();
}

void CharacterListController::TurnPage(int step)
{
    // Groups count from 1 and pages from 0, hence the -1 and +1. Back from group 1: 1 - 1 - 1 =
    // -1, which wraps to page 5, group 6. Forward from group 6: 6 - 1 + 1 = 6, which wraps to page
    // 0, group 1.
    ChangeCharacterList(
        static_cast<CharacterGroupCode>(CheckRange(static_cast<int>(currentGroup) - 1 + step) + 1));
    PageUIRefresh(currentGroup);
}

void CharacterListController::ChangeCharacterList(CharacterGroupCode group)
{
    // Asking for the page already on show neither refills the entries nor replays the timeline.
    if (group == currentGroup)
        return;
    currentGroup = group;
    ShowEntries();
    timelineController->LoadTimeLine(
        HasThree(group) ? TimeLine::TimeLineAssetType::In_3 : TimeLine::TimeLineAssetType::In_4, group);
    timelineController->Play().Forget();
}

const StoryCharacterData* CharacterListController::Find(CharacterId characterId) const
{
    // Searches all groups, not only the current one. The result points into groupDatas and is
    // valid until SetGroupDatas replaces them; it is null for a character without story data.
    for (const StaffGroupData& group : groupDatas) {
        const auto found = std::ranges::find(group.charaList, characterId, &StoryCharacterData::characterId);
        if (found != group.charaList.end())
            return &*found;
    }
    return nullptr;
}

void CharacterListController::ShowEntries()
{
    const auto people =
        downLoadUtil->GetCharacterResourceData()->FindCharacterResourceDataByCharacterGroupCode(currentGroup);
    // The number of entries is the limit: people beyond the fourth would not be shown, and entries
    // without a person are hidden.
    for (std::size_t i = 0; i < characterLists.size(); ++i) {
        CharacterListContent& entry = *characterLists[i];
        entry.GetNode().SetActive(i < people.size());
        if (i >= people.size())
            continue;
        const StoryCharacterData* data = Find(people[i]->characterId);
        entry.ShowData(*people[i]);
        // A character without story data gets neither mark and counts as unlocked.
        entry.SetNewmark(data && data->UnreadCount != 0);
        entry.SetlockMark(data && !data->isUnlock);
    }
}

} // namespace k7n::Story
