/*
 * Answers questions of the title screen, the home screen and the tutorials from the master tables.
 * Nothing is kept between calls: the caller hands in the table, the moment and the pages read.
 * Title and home choices compare that moment with periods or hours of the day, while tutorial
 * pages are filtered by what was read and what is released.
 */
#include "client/master/SystemTables.h"

#include "schema/ITable.h"
#include "schema/master/System.h"

#include <algorithm>

namespace k7n {

using engine::DateTime;

std::vector<std::string> GetTitleFileNames(const ITable& table, DateTime now)
{
    std::vector<std::string> names;
    if (!table.MstTitleTable.Data())
        return names; // A first start without a server.
    // The end is exclusive, so of two titles that meet at 12:00 only the later counts at 12:00.
    // Titles whose periods overlap all add their files.
    for (const MstTitle& title : table.MstTitleTable->All())
        if (title.StartTime <= now && now < title.EndTime)
            names.insert(names.end(), title.TitleFileNames.begin(), title.TitleFileNames.end());
    return names;
}

namespace {

/// A division may go on over midnight. Its last minute belongs to it.
bool IsInDivision(const MstTimeDivision& division, DateTime time)
{
    const int start = division.StartHour * 60 + division.StartMinutes;
    const int end = division.EndHour * 60 + division.EndMinutes;
    const int now = time.Hour() * 60 + time.Minute();
    // From 22:00 to 4:59 gives start 1320 and end 299. As start is greater, either side is enough:
    // 23:30 (1410) passes the first test, 2:00 (120) the second, and 12:00 (720) neither.
    return start <= end ? start <= now && now <= end : start <= now || now <= end;
}

} // namespace

TimeDivisionId GetBackgroundTimeDivision(const ITable& table, DateTime localTime)
{
    // The first row that fits wins, so the table's order decides where divisions share a minute.
    for (const MstTimeDivision& division : table.MstTimeDivisionTable->All()) {
        if (IsInDivision(division, localTime))
            return division.TimeDivisionId;
    }
    return {};
}

TimeDivisionId GetVoiceTimeDivision(const ITable& table, DateTime localTime)
{
    constexpr TimeDivisionId LateNight{5};
    for (const MstTimeDivision& division : table.MstTimeDivisionTable->All()) {
        // Minutes don't count: a division that ends at 9:00 still holds at 9:59 here, but not for
        // backgrounds. One that runs over midnight, as from 22 to 4, fits no hour and so ends up
        // as LateNight.
        if (division.StartHour <= localTime.Hour() && localTime.Hour() <= division.EndHour)
            return division.TimeDivisionId;
    }
    return LateNight;
}

bool ShouldReadTutorialSlides(const ITable& table, TutorialSlideCode code, const TutorialSlideNos& read,
                              DateTime now)
{
    const auto slides = table.MstTutorialSlideTable->FindByTutorialSlideCode(code);
    return std::any_of(slides.begin(), slides.end(), [&](const MstTutorialSlide& slide) {
        return slide.ReleaseDateTime <= now && std::ranges::count(read, slide.TutorialSlideNo) == 0;
    });
}

std::vector<TutorialSlideData> GetTutorialSlideData(const ITable& table, TutorialSlideCode code,
                                                    const TutorialSlideNos& read, DateTime now)
{
    std::vector<const MstTutorialSlide*> unread;
    for (const MstTutorialSlide& slide : table.MstTutorialSlideTable->FindByTutorialSlideCode(code))
        if (std::ranges::count(read, slide.TutorialSlideNo) == 0)
            unread.push_back(&slide);
    // The page number settles equal sort orders, so the order is the same at each call.
    std::ranges::sort(unread, {}, [](const MstTutorialSlide* slide) {
        return std::tuple(slide->SortOrder, slide->TutorialSlideNo);
    });

    std::vector<TutorialSlideData> pages;
    int index = 0;
    for (const MstTutorialSlide* slide : unread) {
        // Counted before the release check, so a page still to come keeps its number: of three
        // unread pages with the second unreleased, the others get 1 and 3.
        ++index;
        if (slide->ReleaseDateTime <= now)
            pages.push_back({slide->TitleName, slide->TutorialSlideDescription, slide->TutorialSlideFileName,
                             slide->TutorialSlideNo, index});
    }
    return pages;
}

std::vector<std::string> GetFirstPuzzleSlideFileNames(const ITable& table)
{
    std::vector<std::string> names;
    // Takes whatever code lies between the two by value, so the puzzle codes must stay together in
    // the enum. Release dates aren't asked.
    for (const MstTutorialSlide& slide : table.MstTutorialSlideTable->All())
        if (TutorialSlideCode::Puzzle1 <= slide.TutorialSlideCode &&
            slide.TutorialSlideCode <= TutorialSlideCode::Puzzle5)
            names.push_back(slide.TutorialSlideFileName);
    return names;
}

} // namespace k7n
