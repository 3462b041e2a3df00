#pragma once

#include "client/frame/packs/Social.h"
#include "client/ui/PopUp.h"

namespace engine {
class BoxGraphic;
class Label;
} // namespace engine

namespace k7n {
class CardContent;
class ITable;
class ITextUtil;
} // namespace k7n

namespace k7n::Friend {

/// What has become of a follow, or of a search:
/// `container->CreatePopup<FriendPopUpSSWindow>()->Init(...)`.
class FriendPopUpSSWindow : public PopUpBase
{
    COMPONENT(FriendPopUpSSWindow)

public:
    /// Whoever it is about is shown, if there is anybody.
    void Init(FriendPopUpType type, const engine::Shared<FriendInfo>& friendInfo = {},
              Delegate<void()> closed = {});
    void CurtainCallBack() override { Leave(_closeCallBack).Forget(); }

private:
    void ShowPlayer(const engine::Shared<FriendInfo>& friendInfo);

    Inject<ITable> table;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> titleSS;
    Ref<engine::Label> mainTextSS;
    Ref<MainButton> btnSS;
    Ref<engine::Node> glad; ///< Who is pleased about a follow.
    Ref<engine::Node> calm;
    Ref<engine::Node> player; ///< Stands above the text, which gives way.
    Ref<engine::BoxGraphic> ground;
    Ref<CardContent> cardIcon;
    Ref<engine::Label> userName;
    Ref<engine::Label> rankLabel;
    Delegate<void()> _closeCallBack;
};

} // namespace k7n::Friend
