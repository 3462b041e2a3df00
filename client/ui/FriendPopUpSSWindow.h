#pragma once

#include "client/frame/packs/Social.h"
#include "client/ui/PopUp.h"

namespace engine {
class Label;
}

namespace k7n {
class ITextUtil;
}

namespace k7n::Friend {

/// What has become of a follow, or of a search:
/// `container->CreatePopup<FriendPopUpSSWindow>()->Init(...)`.
class FriendPopUpSSWindow : public PopUpBase
{
    COMPONENT(FriendPopUpSSWindow)

public:
    /// The player is named only when a follower was removed.
    void Init(FriendPopUpType type, const engine::Shared<FriendInfo>& friendInfo = {},
              Delegate<void()> closed = {});
    void CurtainCallBack() override { Leave(_closeCallBack).Forget(); }

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> titleSS;
    Ref<engine::Label> mainTextSS;
    Ref<MainButton> btnSS;
    Delegate<void()> _closeCallBack;
};

} // namespace k7n::Friend
