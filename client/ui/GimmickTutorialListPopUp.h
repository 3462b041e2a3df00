#pragma once

#include "client/frame/services/Puzzle.h"
#include "client/ui/PopUp.h"

namespace engine {
class Image;
class Label;
} // namespace engine

namespace k7n {

class SwipeCurtain;

/// What is special on a stage, a page for each.
class GimmickTutorialListPopUp : public PopUpBase
{
    COMPONENT(GimmickTutorialListPopUp)

public:
    /// Ends when the player has closed it; at once when there is nothing to tell.
    Task<> Open(std::vector<TutorialListData> pages);
    void CurtainCallBack() override { Close().Forget(); }

private:
    Task<> Show();
    Task<> LoadPictures();
    void RefreshView();
    /// The last page is followed by the first.
    void Turn(int by);
    Task<> Close();

    Ref<engine::Image> tutorialImage;
    Ref<engine::Image> tutorialIcon;
    Ref<engine::Label> tutorialTitleText;
    Ref<engine::Label> tutorialDescriptionText;
    Ref<engine::Label> tutorialNoText;
    Ref<engine::Label> tutorialMaxNoText;
    Ref<SwipeCurtain> swipeCurtain;
    Ref<MainButton> leftBtn;
    Ref<MainButton> rightBtn;
    Ref<MainButton> closeBtn;

    std::vector<TutorialListData> tutorialList;
    int index = 0;
    engine::CompletionSource<> closed;
};

} // namespace k7n
