/*
 * Shows explanation slides in a pop-up, one page at a time. `Open` stores the options, wires the
 * buttons, fills the page list and only then opens the window. Whenever a page change has
 * finished, the buttons are set anew from the page that the list shows. `Close` first reports the
 * slides if the options ask for it, and the window goes away only after that has succeeded.
 */
#include "game/title/TutorialSlideView.h"

#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "engine/core/Once.h"
#include "engine/text/Label.h"
#include "schema/messages/Account.h"

#include <algorithm>

namespace k7n::Tutorial {

REGISTER_COMPONENT(TutorialSlideContent, LoopContentBase<TutorialSlideData>, tutorialImage, tutorialTitleText,
                   tutorialDescriptionText, tutorialNoText, defaultImage)
REGISTER_COMPONENT(TutorialSlideContentLoop, PageContentLoopHorizontal<TutorialSlideData>)
REGISTER_COMPONENT(TutorialSlideView, PopUpBase, tutorialSlideContentLoop, leftBtn, rightBtn, closeBtn,
                   nextBtn, otherBtn)

// A page

void TutorialSlideContent::ShowData(int maxCount)
{
    // A single slide shows no number. With three slides, the one whose `index` is 2 shows "2 / 3".
    tutorialNoText->SetText(maxCount > 1 ? std::to_string(info.index) + " / " + std::to_string(maxCount)
                                         : std::string());
    tutorialTitleText->SetText(info.titleName);
    tutorialDescriptionText->SetText(info.description);
    picture.Show(tutorialImage, info.fileName, defaultImage);
}

// The list of them

void TutorialSlideContentLoop::Init(std::vector<TutorialSlideData> slides)
{
    EntryList::Init(std::move(slides));
    Scroll().movementType = engine::ScrollView::MovementType::Clamped;
}

void TutorialSlideContentLoop::ContentSetInfo(Content& item, const TutorialSlideData&)
{
    static_cast<TutorialSlideContent&>(item).ShowData(EntryCount());
}

int TutorialSlideContentLoop::GetCurrentShownPage() const
{
    // The inner `max` keeps the upper bound at 0 for an empty list, as `std::clamp` must not get
    // an upper bound below the lower one.
    return std::clamp(ShownPage(), 0, std::max(EntryCount() - 1, 0));
}

void TutorialSlideContentLoop::OnChangePageFinished()
{
    if (onChangePageFinished)
        onChangePageFinished();
    // A movement that ends on the page where it began plays no sound.
    if (const int page = GetCurrentShownPage(); page != lastPage) {
        PlaySE(CommonSE::SlideNext);
        lastPage = page;
    }
    PageList::OnChangePageFinished();
}

// The pop-up

void TutorialSlideView::Open(std::vector<TutorialSlideData> slides, TutorialSlideCode code,
                             ITutorialUtil::SlideOptions wanted,
                             std::optional<TutorialSlideOtherButtonData> otherButton)
{
    slideCode = code;
    options = std::move(wanted);
    otherButtonData = std::move(otherButton);
    // Needs `otherButtonData`, so it comes after the line that stores it.
    SetButtons();
    tutorialSlideContentLoop->Init(std::move(slides));
    // Needs the filled list for its page count. It is called directly because no page change has
    // happened yet that could set the buttons for the first page.
    CheckArrowBtnAndCloseButton();
    tutorialSlideContentLoop->SetOnChangePageFinished(Bind(this, [this] { CheckArrowBtnAndCloseButton(); }));
    OpenWindow().Forget();
}

void TutorialSlideView::SetButtons()
{
    closeBtn->OnClick.Set(Bind(this, [this] { Close().Forget(); }));
    leftBtn->OnClick.Set(Bind(this, [this] { Turn(-1); }));
    rightBtn->OnClick.Set(Bind(this, [this] { Turn(1); }));
    nextBtn->OnClick.Set(Bind(this, [this] { Turn(1); }));
    otherBtn->GetNode().SetActive(otherButtonData.has_value());
    if (!otherButtonData)
        return;
    otherBtn->clickSE = otherButtonData->ClickSe;
    // The handler reads `otherButtonData` when the button is tapped, so the member has to keep its
    // value while the pop-up is open. This way out doesn't pass through `Close`, and reports
    // nothing.
    otherBtn->OnClick.Set(Bind(this, [this] { Leave(otherButtonData->OnClick).Forget(); }));
    otherBtn->SetText(otherButtonData->Text);
}

void TutorialSlideView::CheckArrowBtnAndCloseButton()
{
    shownPage = tutorialSlideContentLoop->GetCurrentShownPage();
    const auto count = static_cast<int>(tutorialSlideContentLoop->InfoList().size());
    // Of three pages, the first shows right and next, the second also left, and the last left and
    // close. With `isForceShowCloseBtn`, close is there on each page and next on none. An empty
    // list counts as being on its last page, so it can be closed.
    const bool isLast = shownPage + 1 >= count;
    leftBtn->GetNode().SetActive(shownPage != 0);
    rightBtn->GetNode().SetActive(!isLast);
    closeBtn->GetNode().SetActive(isLast || options.isForceShowCloseBtn);
    nextBtn->GetNode().SetActive(!isLast && !options.isForceShowCloseBtn);
}

void TutorialSlideView::Turn(int step)
{
    const int page = tutorialSlideContentLoop->GetCurrentShownPage() + step;
    // Taps during a page change are dropped, and so are steps beyond either end.
    if (isChangingPage || page < 0 || page >= static_cast<int>(tutorialSlideContentLoop->InfoList().size()))
        return;
    shownPage = page;
    ChangePage().Forget();
}

Task<> TutorialSlideView::ChangePage()
{
    isChangingPage = true;
    co_await tutorialSlideContentLoop->ChangePage(shownPage);
    // `Turn` refuses every tap while this is set, so it has to be cleared once the list has
    // arrived.
    isChangingPage = false;
    CheckArrowBtnAndCloseButton();
}

/// Only slides that the server counts as read go away; otherwise another tap tries again.
Task<> TutorialSlideView::Close()
{
    if (IsLeaving())
        co_return;
    // Lets only one `Close` at a time get to the report; a second tap while it is under way ends
    // here.
    const engine::Once turn(isSaving);
    if (!turn)
        co_return;
    const bool isSaved = co_await Save();
    if (!isSaved)
        co_return;
    Leave().Forget();
    // Whoever waits on `utc` goes on only after the slides are saved, or needn't be.
    if (options.utc)
        options.utc->TrySetResult();
}

Task<bool> TutorialSlideView::Save()
{
    // With nothing to report, the slides count as saved, and `Close` goes on.
    if (!options.shouldPostTutorialSlideAPI)
        co_return true;
    co_return co_await ReportSlides(*apiManager, slideCode, tutorialSlideContentLoop->InfoList());
}

Task<bool> ReportSlides(IApiManager& apiManager, TutorialSlideCode code,
                        const std::vector<TutorialSlideData>& slides)
{
    // A single request carries the numbers of all slides, including pages that the player hasn't
    // turned to.
    TutorialSlideCheckInParam request;
    request.TutorialSlideCode = code;
    for (const TutorialSlideData& slide : slides)
        request.CheckTutorialSlideNos.push_back(slide.no);
    co_return static_cast<bool>(
        co_await apiManager.Send(engine::New<TutorialSlideAPI>(std::move(request)), {}));
}

} // namespace k7n::Tutorial
