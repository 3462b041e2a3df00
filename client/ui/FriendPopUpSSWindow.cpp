/*
 * Fills a pop-up with one title, one text and one button according to the type given, then opens
 * it. Button and curtain both end in `CurtainCallBack`, which hands the stored callback to
 * `Leave`.
 */
#include "client/ui/FriendPopUpSSWindow.h"

#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"

namespace k7n::Friend {

REGISTER_COMPONENT(FriendPopUpSSWindow, PopUpBase, titleSS, mainTextSS, btnSS)

void FriendPopUpSSWindow::Init(FriendPopUpType type, const engine::Shared<FriendInfo>& friendInfo,
                               Delegate<void()> closed)
{
    // Stored before the button is connected, because `CurtainCallBack` reads it.
    _closeCallBack = std::move(closed);
    const auto textOf = [](FriendPopUpType kind) {
        switch (kind) {
        case FriendPopUpType::Follow:
            return 10900031;
        case FriendPopUpType::UnFollow:
            return 10900030;
        case FriendPopUpType::FollowerUnfollow:
            return 10900043;
        // Types without a case of their own, `Text` among them, get this text.
        default:
            return 10900017;
        }
    };
    // Without a friend the name is empty.
    const StringReplaceParam name[] = {{"<val>", friendInfo ? AsPlainText(friendInfo->UserName) : ""}};
    textUtil->SetLabelText(titleSS, type == FriendPopUpType::Text ? 10900012 : 10900025);
    textUtil->SetLabelText(mainTextSS, textOf(type), name);
    btnSS->OnClick.Set(Bind(this, &FriendPopUpSSWindow::CurtainCallBack));
    PlaySE(CommonSE::Decision);
    OpenWindow().Forget();
}

} // namespace k7n::Friend
