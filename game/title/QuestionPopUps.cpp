/*
 * Registers the title's question pop-ups, which add no serialized fields of their own to
 * QuestionPopUp.
 */
#include "game/title/QuestionPopUps.h"

namespace k7n::Title {

REGISTER_COMPONENT(TitleTutorialSkipPopUp)
REGISTER_COMPONENT(TitleGuidancePopUp)
REGISTER_COMPONENT(TitleDeleteUserDataPopup)
REGISTER_COMPONENT(TitleDeleteUserDataConfirmPopUp)
REGISTER_COMPONENT(TitleDeleteUserDataCompletePopUp)

} // namespace k7n::Title
