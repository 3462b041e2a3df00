#pragma once

#include "client/frame/Sounds.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/master/SystemTables.h"
#include "client/ui/LatePicture.h"
#include "client/ui/PopUp.h"
#include "client/ui/lists/PageList.h"

#include <functional>
#include <string>
#include <vector>

namespace engine {
class Label;
}

namespace k7n {
class IApiManager;
} // namespace k7n

/// A feature's explanation, page by page.
namespace k7n::Tutorial {

/// One page: a picture with a title and a few lines.
class TutorialSlideContent : public LoopContentBase<TutorialSlideData>
{
    COMPONENT(TutorialSlideContent)

public:
    void ShowData(int maxCount);

private:
    Ref<engine::Image> tutorialImage;
    Ref<engine::Label> tutorialTitleText;
    Ref<engine::Label> tutorialDescriptionText;
    Ref<engine::Label> tutorialNoText;
    Own<engine::Sprite> defaultImage;
    LatePicture picture;
};

class TutorialSlideContentLoop : public PageContentLoopHorizontal<TutorialSlideData>
{
    COMPONENT(TutorialSlideContentLoop)

public:
    void Init(std::vector<TutorialSlideData> slides);
    int GetCurrentShownPage() const;
    void SetOnChangePageFinished(Delegate<void()> action) { onChangePageFinished = std::move(action); }

protected:
    void ContentSetInfo(Content& item, const TutorialSlideData& slide) override;
    void OnChangePageFinished() override;

private:
    Delegate<void()> onChangePageFinished;
    int lastPage = 0; ///< For which the sound was played.
};

/// A button of the caller's beside the others.
struct TutorialSlideOtherButtonData
{
    Delegate<void()> OnClick;
    std::string Text;
    CommonSE ClickSe = CommonSE::Decision;
};

class TutorialSlideView : public PopUpBase
{
    COMPONENT(TutorialSlideView)

public:
    /// `options` as for `ITutorialUtil::OpenTutorialSlide`. Slides of a caller's own have no code, and aren't
    /// reported.
    void Open(std::vector<TutorialSlideData> slides, TutorialSlideCode code,
              ITutorialUtil::SlideOptions options,
              std::optional<TutorialSlideOtherButtonData> otherButton = {});
    Task<> Close();

private:
    void SetButtons();
    void CheckArrowBtnAndCloseButton();
    void Turn(int step);
    Task<> ChangePage();
    Task<bool> Save();

    Inject<IApiManager> apiManager;
    Ref<TutorialSlideContentLoop> tutorialSlideContentLoop;
    Ref<MainButton> leftBtn;
    Ref<MainButton> rightBtn;
    Ref<MainButton> closeBtn;
    Ref<MainButton> nextBtn;
    Ref<MainButton> otherBtn;

    TutorialSlideCode slideCode{};
    ITutorialUtil::SlideOptions options;
    std::optional<TutorialSlideOtherButtonData> otherButtonData;
    int shownPage = 0;
    bool isChangingPage = false;
    bool isSaving = false;
};

/// Tells the game server that these slides are read.
Task<bool> ReportSlides(IApiManager& apiManager, TutorialSlideCode code,
                        const std::vector<TutorialSlideData>& slides);

} // namespace k7n::Tutorial
