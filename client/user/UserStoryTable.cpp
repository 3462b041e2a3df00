/*
 * Keeps story progress in four separate record maps and hands each search on to the right one with
 * a composed key. Only the main story does more: its first update with any entries also stores the
 * furthest chapter as already shown, through the Util store. Setting the main story runs through
 * updating it, so both ways in apply that rule.
 */
#include "client/user/UserStoryTable.h"

#include "client/frame/UtilStore.h"
#include "schema/files/SaveData.h"
#include "schema/messages/Stories.h"

#include <algorithm>

namespace k7n {

void UserStoryTable::SetMainStoryInfos(const MainStories::Records& infos)
{
    // Empties the map first, so that the update below leaves no section from the earlier list.
    mainStoryInfos.SetInfos(nullptr);
    UpdateMainStoryInfos(infos);
}

void UserStoryTable::UpdateMainStoryInfos(const MainStories::Records& infos)
{
    constexpr std::string_view Key = "shown_main_story";
    mainStoryInfos.UpdateInfos(infos);
    // The marker is written once. An empty list doesn't use up that chance, and a marker already
    // there is not moved by later chapters.
    if (infos.empty() || Util::CheckPP(Key))
        return;
    std::pair<MainStoryThreadNo, MainStoryChapterNo> last;
    // Pairs compare by thread first, then by chapter: from (1, 5) and (2, 1) the result is (2, 1),
    // although 5 is the higher chapter. The order of the list doesn't matter.
    for (const auto& info : infos)
        if (info)
            last = std::max(last, {info->MainStoryThreadNo, info->MainStoryChapterNo});
    Util::SetObject(
        Key, Story::ShownMainStory{.mainStoryThreadNo = last.first, .mainStoryChapterNo = last.second});
}

UserStoryTable::MainStories::Record
UserStoryTable::FindByMainStoryThreadNoAndMainStoryChapterNoAndMainStorySectionNo(
    MainStoryThreadNo threadNo, MainStoryChapterNo chapterNo, MainStorySectionNo sectionNo) const
{
    return mainStoryInfos.FindById({threadNo, chapterNo, sectionNo});
}
UserStoryTable::MainStories::Records UserStoryTable::GetAllMainStoryData() const
{
    return mainStoryInfos.GetAllData();
}

UserStoryTable::EventStories::Record
UserStoryTable::FindByEventIdAndEventStorySectionNo(EventId eventId, EventStorySectionNo sectionNo) const
{
    return eventStoryInfos.FindById({eventId, sectionNo});
}
UserStoryTable::EventStories::Records UserStoryTable::GetAllEventStoryData() const
{
    return eventStoryInfos.GetAllData();
}

UserStoryTable::CharacterStories::Record
UserStoryTable::FindByCharacterIdAndCharacterStoryChapterNoAndCharacterStorySectionNo(
    CharacterId characterId, CharacterStoryChapterNo chapterNo, CharacterStorySectionNo sectionNo) const
{
    return characterStoryInfos.FindById({characterId, chapterNo, sectionNo});
}
UserStoryTable::CharacterStories::Records UserStoryTable::GetAllCharacterStoryData() const
{
    return characterStoryInfos.GetAllData();
}

UserStoryTable::CharacterCardStories::Record
UserStoryTable::FindByCharacterCardIdAndCharacterCardStorySectionNo(
    CharacterCardId characterCardId, CharacterCardStorySectionNo sectionNo) const
{
    return characterCardStoryInfos.FindById({characterCardId, sectionNo});
}
UserStoryTable::CharacterCardStories::Records UserStoryTable::GetAllCharacterCardStoryData() const
{
    return characterCardStoryInfos.GetAllData();
}

void UserStoryTable::Forget()
{
    // Clears the records only; the stored marker of the shown chapter stays.
    mainStoryInfos.Forget();
    eventStoryInfos.Forget();
    characterStoryInfos.Forget();
    characterCardStoryInfos.Forget();
}

} // namespace k7n
