#pragma once

#include "client/ui/PopUp.h"

#include <functional>

namespace engine {
class CanvasGroup;
}

namespace k7n {

class ITextUtil;
class LongTextScrollView;

/// What a player should know before spending: one long text.
class ImportantSubjectsPopUp : public PopUpBase
{
    COMPONENT(ImportantSubjectsPopUp)

public:
    void Initialize() override;
    /// Fills itself and opens. The callback runs once it has closed.
    void Open(Delegate<void()> closeCallBack = {});
    void CurtainCallBack() override { Leave().Forget(); }

private:
    Task<> OpenWindowAndSetLongText();
    Task<> BeforeLeaving() override;

    engine::Inject<ITextUtil> textUtil;
    Ref<MainButton> close;
    engine::Optional<engine::CanvasGroup> rootCanvasGroup;
    Ref<LongTextScrollView> longTextScrollView;
    Delegate<void()> closeCurtainCallBack;
};

} // namespace k7n
