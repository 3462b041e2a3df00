#pragma once

#include "client/frame/packs/Menu.h"
#include "client/ui/Buttons.h"

namespace k7n {

/// A round button with a question mark: it opens the help on the screen or window in which it stands.
///
/// Every `<header>` has one, which knows most screens by their names. Elsewhere the layout says what it is
/// about, and the button works by itself:
///
///     <infoButton right="40" top="40" selectType="Pazzle" helpViewScene="SkipTicketPopup"/>
class InfoButton : public InfoButtonBase
{
    COMPONENT(InfoButton)

public:
    /// -1 leaves a value as it is. Counts with the next of the two below.
    void UpdateButtonType(ViewType viewType, HelpViewScene helpViewScene) override;
    /// Finds the help of that screen, starting from the values of the button, and hides the button of a
    /// screen without any.
    void InfoButtonSetUp(std::string_view sceneName) override;
    /// Opens exactly what the button's values say.
    void RefreshButtonCallBack() override;

    struct Target
    {
        ViewType section{};
        HelpViewScene page{};
        bool operator==(const Target&) const = default;
    };
    static Target Resolve(std::string_view sceneName, Target own);

protected:
    void Awake() override;

private:
    void SetTarget(Target target);

    Ref<MainButton> infoBtn;
    ViewType selectType = ViewType::None;
    HelpViewScene helpViewScene = HelpViewScene::None;
};

} // namespace k7n
