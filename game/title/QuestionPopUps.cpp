#include "game/title/QuestionPopUps.h"

#include "client/ui/Sound.h"

namespace k7n::Title {

REGISTER_COMPONENT(TitleTutorialSkipPopUp)
REGISTER_COMPONENT(TitleGuidancePopUp)
REGISTER_COMPONENT(TitleClearCachePopUp)
REGISTER_COMPONENT(TitleClearCacheCompletePopUp)
REGISTER_COMPONENT(TitleDeleteUserDataPopup)
REGISTER_COMPONENT(TitleDeleteUserDataConfirmPopUp)
REGISTER_COMPONENT(TitleDeleteUserDataCompletePopUp)

void TitleClearCacheCompletePopUp::Open(Action callBack)
{
    PlaySE(CommonSE::BigDecision);
    QuestionPopUp::Open(std::move(callBack));
}

} // namespace k7n::Title
