/*
 * Shows tutorial pages one at a time. `Open` connects buttons and swipes, `Show` loads the
 * pictures of all pages before the window opens, and `Turn` changes the index and lets
 * `RefreshView` fill in the page. The task that `Open` returns is completed by `Close`, not by the
 * window having opened, so a caller can wait until the player is done.
 */
#include "client/ui/GimmickTutorialListPopUp.h"

#include "client/assets/LoadFiles.h"
#include "client/assets/ResourceManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/SwipeCurtain.h"
#include "client/ui/TouchBlock.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

namespace k7n {

REGISTER_COMPONENT(GimmickTutorialListPopUp, PopUpBase, tutorialImage, tutorialIcon, tutorialTitleText,
                   tutorialDescriptionText, tutorialNoText, tutorialMaxNoText, swipeCurtain, leftBtn,
                   rightBtn, closeBtn)

Task<> GimmickTutorialListPopUp::Open(std::vector<TutorialListData> pages)
{
    tutorialList = std::move(pages);
    leftBtn->OnClick.Set(Bind(this, [this] { Turn(-1); }));
    rightBtn->OnClick.Set(Bind(this, [this] { Turn(1); }));
    closeBtn->OnClick.Set(Bind(this, &GimmickTutorialListPopUp::CurtainCallBack));
    swipeCurtain->Init(Bind(this, [this] { Turn(1); }), Bind(this, [this] { Turn(-1); }));
    // An empty list must not get to `Show`: `RefreshView` would index a page that doesn't exist,
    // and `Turn` would divide by zero.
    tutorialList.empty() ? CurtainCallBack() : Show().Forget();
    return closed.GetTask();
}

Task<> GimmickTutorialListPopUp::Show()
{
    {
        const TouchBlock::Hold hold; // Else a second tap would ask for another one.
        // The block lasts only for this scope, so touches work again before the window opens.
        co_await LoadPictures();
    }
    RefreshView();
    co_await OpenWindow();
}

Task<> GimmickTutorialListPopUp::LoadPictures()
{
    std::vector<std::string> names;
    for (const TutorialListData& page : tutorialList) {
        names.push_back(page.tutorialDescriptionFileName);
        names.push_back(page.tutorialIconFileName);
    }
    // A page may lack a picture; its empty name isn't loaded.
    std::erase(names, "");
    return LoadFiles<engine::Sprite>(std::move(names), LoadingSign::Overlay, DestroyToken());
}

void GimmickTutorialListPopUp::Turn(int by)
{
    const int count = static_cast<int>(tutorialList.size());
    // Adding `count` keeps the remainder from being negative: of 3 pages, one back from index 0 is
    // (0 - 1 + 3) % 3 = 2. So a swipe wraps around at both ends.
    index = (index + by + count) % count;
    RefreshView();
}

void GimmickTutorialListPopUp::RefreshView()
{
    const int count = static_cast<int>(tutorialList.size());
    // The buttons, unlike the swipes, stop at the first and last page; with a single page both are
    // hidden.
    leftBtn->GetNode().SetActive(index > 0);
    rightBtn->GetNode().SetActive(index < count - 1);
    tutorialNoText->SetText(std::to_string(index + 1));
    tutorialMaxNoText->SetText(std::to_string(count));
    const TutorialListData& page = tutorialList[static_cast<std::size_t>(index)];
    tutorialTitleText->SetText(page.tutorialName);
    tutorialDescriptionText->SetText(page.tutorialDescription);
    const auto show = [](engine::Image& image, const std::string& name) {
        const auto picture = ResourceManager::LoadDirect<engine::Sprite>(name);
        // A page without a picture hides the image, which would otherwise still show the page
        // before.
        image.GetNode().SetActive(picture != nullptr);
        if (picture)
            image.SetSprite(picture);
    };
    show(*tutorialIcon, page.tutorialIconFileName);
    show(*tutorialImage, page.tutorialDescriptionFileName);
}

Task<> GimmickTutorialListPopUp::Close()
{
    // A second call while it leaves ends here, before the sound.
    if (IsLeaving())
        co_return;
    PlaySE(CommonSE::Close);
    // Only a `Leave` that reports true completes the task.
    if (co_await Leave())
        closed.TrySetResult();
}

} // namespace k7n
