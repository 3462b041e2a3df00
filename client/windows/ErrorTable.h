#pragma once

#include "client/frame/ErrorManager.h"

#include <exception>

namespace k7n {

/// What the last button of a system pop-up does.
enum class ErrorExit
{
    Close,
    Callback, ///< What the caller wants done.
    Title,
    Home,
    Profile,
    Store,        ///< The app's page; the pop-up's screen stays.
    GiveUpPuzzle, ///< Ends the play on the server, then goes to the title.
    GiveUpSpin,
    GiveUpStoryPuzzle,
};

/// The pop-up of a server's status. Texts go by their ids; "{0}" becomes the status.
struct StatusPopUp
{
    ErrorStatusCode status;
    PopUpType window;
    int title; ///< 0: none.
    int body;
    int button;
    ErrorExit exit;
    bool disablesCurtain = false;
};
const StatusPopUp& FindStatusPopUp(ErrorStatusCode status);

enum class FailureChoice
{
    Title,
    Retry, ///< Or the title.
    Close,
    ClosePurchase, ///< In the shop's own window.
};

/// The pop-up of a failure on this device. "{0}" becomes the number.
struct FailurePopUp
{
    int number;
    int title;
    int body;
    FailureChoice choice = FailureChoice::Title;
};
FailurePopUp FindFailurePopUp(const std::exception_ptr& error);

} // namespace k7n
