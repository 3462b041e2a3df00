#pragma once

#include "client/ui/QuestionPopUp.h"

/// The short questions and notices of the title screen.
namespace k7n::Title {

/// Whether the tutorials that an earlier player of this device has done are skipped.
class TitleTutorialSkipPopUp : public QuestionPopUp
{
    COMPONENT(TitleTutorialSkipPopUp, QuestionPopUp)
};
/// What awaits a new player.
class TitleGuidancePopUp : public QuestionPopUp
{
    COMPONENT(TitleGuidancePopUp, QuestionPopUp)
};

class TitleDeleteUserDataPopup : public QuestionPopUp
{
    COMPONENT(TitleDeleteUserDataPopup, QuestionPopUp)
};
class TitleDeleteUserDataConfirmPopUp : public QuestionPopUp
{
    COMPONENT(TitleDeleteUserDataConfirmPopUp, QuestionPopUp)
};
class TitleDeleteUserDataCompletePopUp : public QuestionPopUp
{
    COMPONENT(TitleDeleteUserDataCompletePopUp, QuestionPopUp)
};

} // namespace k7n::Title
