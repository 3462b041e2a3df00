/*
 * Declares the paged cast list, its entries and the story data that decides their marks. The owner
 * hands in the data with SetGroupDatas, then calls SetUp with the first group, and hears of
 * choices and page turns through the two delegates. The controller keeps the current group as its
 * one piece of page state; the entries on screen are reused and hold only the character they show
 * at the moment.
 */
#pragma once

#include "client/frame/CharacterResourceData.h"
#include "client/frame/Mvp.h"
#include "client/media/StaffTimelines.h"

#include <array>
#include <map>
#include <vector>

namespace k7n {
class IDownLoadUtil;
class MainButton;
} // namespace k7n

/// The cast, a page for each department.
namespace k7n::Story {

// The defaults describe a character with nothing to mark: open, with no unread story.
struct StoryCharacterData
{
    CharacterId characterId{};
    int UnreadCount = 0;
    bool isUnlock = true;
};
struct StaffGroupData
{
    CharacterGroupCode characterGroupCode{};
    std::vector<StoryCharacterData> charaList;
    int groupUnreadCount = 0;
};

class CharacterListContent : public engine::Component
{
    COMPONENT(CharacterListContent)

public:
    void SetUp(Delegate<void(CharacterId)> onSelect);
    void ShowData(const LocalCharacterResourceInfo& character);
    void SetNewmark(bool isNew);
    void SetlockMark(bool isLocked);
    TimeLine::StaffListTracks GetTrackAsset() const;

private:
    Ref<MainButton> characterButton;
    Ref<engine::Image> character_Img;
    Ref<engine::CanvasGroup> group_1;
    Ref<engine::CanvasGroup> group_2;
    Ref<engine::Graphic> ground;
    Ref<engine::Graphic> line;
    Ref<engine::Label> name_JP;
    Ref<engine::Label> name_En;
    Ref<engine::Node> newMark;
    Ref<engine::Node> lockmark;
    // Set by ShowData and read when the button is pressed; until the first ShowData it holds the
    // empty id.
    CharacterId characterId{};
};

class CharacterListController : public engine::Component
{
    COMPONENT(CharacterListController)

public:
    // Page turning relies on the group codes running from 1 to this number without a gap.
    static constexpr int PageCount = 6;

    engine::Delegate<void(CharacterId)> OnSelect;
    // Fired by the arrow buttons only; a direct call to ChangeCharacterList does not report back.
    engine::Delegate<void(CharacterGroupCode)> PageUIRefresh; ///< The player has turned the page.

    // Only stores the data. Marks already on screen stay as they are until the entries are filled
    // again, so this belongs before SetUp.
    void SetGroupDatas(std::vector<StaffGroupData> groups) { groupDatas = std::move(groups); }
    void SetUp(CharacterGroupCode group);
    /// Shows a department as its page comes in.
    void ChangeCharacterList(CharacterGroupCode group);
    CharacterGroupCode GetGroup() const { return currentGroup; }
    /// Turned past an end, the pages go on at the other one.
    static int CheckRange(int page) { return (page + PageCount) % PageCount; }

private:
    /// What the timelines need to know.
    struct TimelineView;
    void TurnPage(int step);
    void ShowEntries();
    const StoryCharacterData* Find(CharacterId characterId) const;
    // Odd groups use the timelines for three people and even ones those for four. This picks the
    // animation only; how many entries appear depends on the resource data.
    static bool HasThree(CharacterGroupCode group) { return static_cast<int>(group) % 2 == 1; }

    Inject<IDownLoadUtil> downLoadUtil;
    Ref<TimeLine::StaffListTimeLineController> timelineController;
    Ref<engine::Node> parent;
    Ref<MainButton> leftbtn;
    Ref<MainButton> rightbtn;
    Ref<CharacterListContent> character_base;
    Ref<engine::CanvasGroup> arrowGroup;
    Ref<engine::Label> annortionText;
    // Owned here because the timeline controller is given just a pointer to it.
    Own<TimeLine::IStaffList> timelineView;
    std::vector<Ref<CharacterListContent>> characterLists;
    std::vector<StaffGroupData> groupDatas;
    CharacterGroupCode currentGroup = CharacterGroupCode::MainOffice;
};

} // namespace k7n::Story
