/*
 * Turns a server status or a local exception into the description of the pop-up that tells the
 * player. One constant table is searched by status; the other is walked from the top with a test
 * per row. A lookup without a match falls back to a general entry, so callers get a description
 * either way. No window is opened here and no changing state is kept.
 */
#include "client/windows/ErrorTable.h"

#include "client/net/Errors.h"
#include "schema/enums/System.h"

#include <algorithm>
#include <filesystem>
#include <ios>
#include <new>
#include <system_error>

namespace k7n {

namespace {

constexpr auto Error = PopUpType::Error;
constexpr auto Warning = PopUpType::WarningError;
// Caption ids for the button, chosen apart from what the button does: AlreadyBirthdayChanged shows
// ToClose yet exits to Profile, and OlderAppVersionInPuzzle shows ToTitle with the exit
// GiveUpPuzzle.
constexpr int ToTitle = 400101;
constexpr int ToHome = 400102;
constexpr int ToStore = 400103;
constexpr int ToClose = 400105;

using enum ErrorExit;
using enum ErrorStatusCode;

// The columns are status, window, title, body, button, exit and disablesCurtain. Error rows have
// title 0, since that window has no title, while Warning rows name one. AlreadyTransferred alone
// disables the curtain.
constexpr StatusPopUp statusPopUps[] = {
    {InvalidPostParameter, Error, 0, 400002, ToTitle, Title},
    {DuplicateDeviceId, Error, 0, 400002, ToTitle, Title},
    {BadUserData, Error, 0, 400002, ToTitle, Title},
    {OlderAppVersion, Warning, 400003, 400005, ToStore, Store},
    {OlderFileVersion, Warning, 400006, 400007, ToTitle, Title},
    {LoopMax, Error, 0, 400001, ToClose, Close},
    {IllegalSequence, Error, 0, 400001, ToHome, Home},

    {TeamCharacterAndTeamLeaderNotMatch, Error, 0, 400001, ToHome, Home},
    {AlreadyBirthdayChanged, Error, 0, 400001, ToClose, Profile},
    {FriendSelfFollow, Error, 0, 400001, ToClose, Close},
    {InvalidPuzzleScore, Error, 0, 400008, ToHome, Home},
    {OlderAppVersionInPuzzle, Warning, 400021, 400022, ToTitle, GiveUpPuzzle},
    {OlderAppVersionInSpin, Warning, 400021, 400023, ToTitle, GiveUpSpin},
    {OlderAppVersionInPuzzleWithStory, Warning, 400021, 400024, ToTitle, GiveUpStoryPuzzle},
    {SandboxAppVersion, Error, 0, 400007, ToTitle, Title},

    {AlreadyTransferred, Warning, 400011, 400012, ToTitle, Title, true},
    {InvalidAccountUsing, Warning, 400013, 400014, ToTitle, Title},
    {AlreadySetTransferLinkageInfo, Warning, 400011, 400015, ToHome, Home},
    {DualLogin, Warning, 400016, 400017, ToTitle, Title},
    {StaminaRecoveryOverLimit, Warning, 400011, 400018, ToClose, Close},
    {DayOverTitleBack, Warning, 400035, 400036, ToTitle, Title},
    {FriendFollowLimitExceeded, Warning, 400011, 400019, ToClose, Callback},
    {FriendFollowerLimitExceeded, Warning, 400011, 400020, ToClose, Callback},
    {ReservedTitleBack, Warning, 400011, 400025, ToTitle, Title},

    {ItemExpired, Warning, 400011, 400025, ToHome, Home},
    {GachaExpired, Warning, 400011, 400025, ToHome, Home},
    {ExchangeExpired, Warning, 400011, 400025, ToClose, Close},
    {ExchangeProductExpired, Warning, 400011, 400025, ToClose, Close},
    {EventExpired, Warning, 400011, 400025, ToHome, Home},
    {MissionExpired, Warning, 400011, 400025, ToHome, Home},
    {PresentExpired, Warning, 400011, 400025, ToHome, Home},
};
// Its status is an empty value, not the one looked up, so a "{0}" in the text has to be filled
// from the caller's own status.
constexpr StatusPopUp anyOther{{}, Error, 0, 400001, ToTitle, Title};

// Derived classes match as well, so a row for a base class hides rows for its children further
// down.
template <class... E>
bool Is(const std::exception& error)
{
    return (dynamic_cast<const E*>(&error) || ...);
}

// Comparing with std::errc goes by the portable condition, so the system's own codes for a refused
// access match too. Errors of std::filesystem arrive here as well, because filesystem_error
// derives from std::system_error.
bool IsAccessDenied(const std::exception& error)
{
    const auto* system = dynamic_cast<const std::system_error*>(&error);
    return system && (system->code() == std::errc::permission_denied ||
                      system->code() == std::errc::operation_not_permitted);
}

bool IsDiskFull(const std::exception& error)
{
    const auto* system = dynamic_cast<const std::system_error*>(&error);
    return system && system->code() == std::errc::no_space_on_device;
}

// The narrow tests for access and disk space must stand above the plain std::system_error row. A
// full disk gets 50004 with body 2000400052, another system error 50004 with 400033. With the
// plain row first, a full disk would get 400033 too, and a refused access would lose its 50005.
struct FailureRow
{
    bool (*matches)(const std::exception&);
    FailurePopUp popUp;
};
/// The first that matches counts.
constexpr FailureRow failurePopUps[] = {
    {Is<TimeoutException>, {50001, 400030, 400031, FailureChoice::Retry}},
    {Is<NetworkException>, {50002, 400030, 400032, FailureChoice::Retry}},
    {Is<LostReplyError>, {0, 400030, 2'000'400'051, FailureChoice::Close}},
    {Is<std::invalid_argument>, {50003, 400011, 400033}},
    {IsAccessDenied, {50005, 400011, 400033}},
    {IsDiskFull, {50004, 400011, 2'000'400'052}},
    {Is<std::system_error>, {50004, 400011, 400033}},
    {Is<SecurityException>, {50006, 400011, 400034}},
    {Is<HttpException>, {50007, 400011, 400033}},
    {Is<std::bad_alloc>, {50008, 400011, 400027}},
    {Is<PurchasePurchasingUnavailableException>, {60001, 80000015, 80000019, FailureChoice::ClosePurchase}},
    {Is<PurchaseExistingPurchasePendingException>, {60002, 80000015, 80000019, FailureChoice::ClosePurchase}},
    {Is<PurchaseProductUnavailableException>, {60003, 80000015, 80000019, FailureChoice::ClosePurchase}},
    {Is<PurchaseSignatureInvalidException>, {60004, 80000015, 80000019, FailureChoice::ClosePurchase}},
    {Is<PurchaseUserCancelledException>, {60005, 80000015, 80000018, FailureChoice::ClosePurchase}},
    {Is<PurchasePaymentDeclinedException>, {60006, 80000015, 80000019, FailureChoice::ClosePurchase}},
    {Is<PurchaseDuplicateTransactionException>, {60007, 80000015, 80000019, FailureChoice::ClosePurchase}},
    {Is<PurchaseUnknownException>, {60008, 80000015, 80000019, FailureChoice::ClosePurchase}},
};
// Serves a null pointer, a thrown value outside std::exception and an exception without a row; the
// choice left out means FailureChoice::Title.
constexpr FailurePopUp anyFailure{60000, 400011, 400033};

} // namespace

// The reference points into constant data that lasts as long as the program, so it may be kept.
const StatusPopUp& FindStatusPopUp(ErrorStatusCode status)
{
    const auto found = std::ranges::find(statusPopUps, status, &StatusPopUp::status);
    return found == std::end(statusPopUps) ? anyOther : *found;
}

FailurePopUp FindFailurePopUp(const std::exception_ptr& error)
{
    // std::rethrow_exception must not be given null.
    if (!error)
        return anyFailure;
    try {
        // Throwing again reveals the type behind the pointer; catching by reference keeps that
        // type for the dynamic_casts in the rows.
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        const auto found =
            std::ranges::find_if(failurePopUps, [&e](const FailureRow& row) { return row.matches(e); });
        return found == std::end(failurePopUps) ? anyFailure : found->popUp;
    } catch (...) {
        return anyFailure;
    }
}

} // namespace k7n
