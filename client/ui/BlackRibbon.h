#pragma once

#include "client/ui/PopUp.h"

#include <functional>
#include <string_view>

namespace engine {
class Label;
}

namespace k7n {

class ITextUtil;

/// The notices that a ribbon knows by itself.
enum class BlackRibbonTextCode : std::int32_t
{
    CopiedFriendNo,
    ProfileCardSelecter,
    PlayListIsUnlocked,
    SpinLock,
    CharacterStoryLock,
    CopiedUserId,
    PuzzleNotClear
};

/// A short notice across the screen that goes by itself, or with a tap.
///
///     container->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::CopiedUserId);
class BlackRibbon : public PopUpBase
{
    COMPONENT(BlackRibbon)

public:
    void Init(std::string_view value, float seconds = 1, Delegate<void()> closed = {});
    void Init(BlackRibbonTextCode textCode, float seconds = 1, Delegate<void()> closed = {});
    void CurtainCallBack() override { Leave(onClose).Forget(); }

private:
    void Show(float seconds, Delegate<void()> closed);
    Task<> Run(int milliseconds);

    engine::Inject<ITextUtil> textUtil;
    Delegate<void()> onClose;
    Ref<engine::Label> text;
};

} // namespace k7n
