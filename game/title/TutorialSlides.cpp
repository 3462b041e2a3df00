/*
 * Finds the slides for a feature or a mission and opens them in a `TutorialSlideView`. Slides with
 * a code depend on the user's own record for that code and on the current time, and can be
 * reported as read. Those of a mission come straight from the master data, and a caller may also
 * bring its own; neither of these is reported.
 */
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/net/Api.h"
#include "client/user/UserData.h"
#include "game/title/TutorialSlideView.h"
#include "game/title/TutorialUtil.h"
#include "schema/ITable.h"
#include "schema/master/Missions.h"

namespace k7n {

bool TutorialUtil::ShouldReadTutorialSlides(TutorialSlideCode code)
{
    // The `k7n::` is needed: without it, the name would find this member instead of the free
    // function.
    return k7n::ShouldReadTutorialSlides(*table, code,
                                         userData->UserTutorialSlideTable->FindByTutorialSlideCode(code),
                                         TimeManager::GetActualServerTime());
}

std::vector<TutorialSlideData> TutorialUtil::GetTutorialSlideData(TutorialSlideCode code)
{
    return k7n::GetTutorialSlideData(*table, code,
                                     userData->UserTutorialSlideTable->FindByTutorialSlideCode(code),
                                     TimeManager::GetActualServerTime());
}

Tutorial::TutorialSlideView*
TutorialUtil::OpenTutorialSlide(TutorialSlideCode code, PopUpContainer* popUpContainer, SlideOptions options)
{
    // `isOpenPlayingTutorialMode` skips both checks. Without it, the slides stay away if they
    // needn't be read or while a guided tutorial is to be played.
    if (!options.isOpenPlayingTutorialMode && (!ShouldReadTutorialSlides(code) || ShouldPlayGuildTutorial()))
        return nullptr;
    std::vector<TutorialSlideData> slides = GetTutorialSlideData(code);
    if (slides.empty())
        return nullptr;
    auto* view = popUpContainer->CreatePopup<Tutorial::TutorialSlideView>();
    view->Open(std::move(slides), code, std::move(options));
    return view;
}

void TutorialUtil::OpenSlides(std::vector<TutorialSlideData> slides, PopUpContainer* popUpContainer,
                              SlideOptions options)
{
    // Overrides the caller's wish, because these slides have no code to report them under.
    options.shouldPostTutorialSlideAPI = false;
    popUpContainer->CreatePopup<Tutorial::TutorialSlideView>()->Open(std::move(slides), {},
                                                                     std::move(options));
}

bool TutorialUtil::OpenMissionSlides(MissionId mission, PopUpContainer* popUpContainer,
                                     Delegate<void()> onStart)
{
    constexpr int startText = 10500024;
    std::vector<TutorialSlideData> slides;
    for (const auto& slide : table->MstBeginnerMissionTutorialSlideTable->All()) {
        // `index` counts the matching rows, not `TutorialSlideNo`: with two slides collected, the
        // next match gets 3. The pages keep the order of the table.
        if (slide.MissionId == mission)
            slides.push_back({.titleName = std::string(slide.TitleName),
                              .description = std::string(slide.TutorialSlideDescription),
                              .fileName = std::string(slide.TutorialSlideFileName),
                              .no = slide.TutorialSlideNo,
                              .index = static_cast<int>(slides.size()) + 1});
    }
    if (slides.empty())
        return false;
    std::optional<Tutorial::TutorialSlideOtherButtonData> start;
    auto* view = popUpContainer->CreatePopup<Tutorial::TutorialSlideView>();
    // Without `onStart`, `start` stays empty, and the view hides its extra button.
    if (onStart)
        start = {.OnClick = std::move(onStart), .Text = textUtil->GetText(startText)};
    view->Open(std::move(slides), {}, {.shouldPostTutorialSlideAPI = false, .isForceShowCloseBtn = true},
               std::move(start));
    return true;
}

Task<> TutorialUtil::PostTutorialSlideAPI(TutorialSlideCode code)
{
    // Reports the slides without showing them. Nothing is sent for an empty list, and the caller
    // doesn't learn whether the report succeeded.
    if (const auto slides = GetTutorialSlideData(code); !slides.empty())
        co_await Tutorial::ReportSlides(*apiManager, code, slides);
}

} // namespace k7n
