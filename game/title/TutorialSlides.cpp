#include "client/frame/TimeManager.h"
#include "client/net/Api.h"
#include "client/user/UserData.h"
#include "game/title/TutorialSlideView.h"
#include "game/title/TutorialUtil.h"
#include "schema/ITable.h"

namespace k7n {

bool TutorialUtil::ShouldReadTutorialSlides(TutorialSlideCode code)
{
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

Tutorial::TutorialSlideView* TutorialUtil::OpenTutorialSlide(TutorialSlideCode code,
                                                             PopUpContainer* popUpContainer, int popUpLayer,
                                                             SlideOptions options)
{
    if (!options.isOpenPlayingTutorialMode && (!ShouldReadTutorialSlides(code) || ShouldPlayGuildTutorial()))
        return nullptr;
    std::vector<TutorialSlideData> slides = GetTutorialSlideData(code);
    if (slides.empty())
        return nullptr;
    auto* view = popUpContainer->CreatePopup<Tutorial::TutorialSlideView>(popUpLayer);
    view->Open(std::move(slides), code, std::move(options));
    return view;
}

void TutorialUtil::OpenSlides(std::vector<TutorialSlideData> slides, PopUpContainer* popUpContainer,
                              int popUpLayer, SlideOptions options)
{
    options.shouldPostTutorialSlideAPI = false;
    popUpContainer->CreatePopup<Tutorial::TutorialSlideView>(popUpLayer)
        ->Open(std::move(slides), {}, std::move(options));
}

Task<> TutorialUtil::PostTutorialSlideAPI(TutorialSlideCode code)
{
    if (const auto slides = GetTutorialSlideData(code); !slides.empty())
        co_await Tutorial::ReportSlides(*apiManager, code, slides);
}

} // namespace k7n
