#pragma once

#include "client/net/Api.h"
#include "schema/Forward.h"

#include <string>
#include <string_view>

namespace k7n {

class IDeleteUserUtil;
class IErrorManager;
class ILoginUtil;
class ITextUtil;
class ITutorialUtil;
enum class TutorialProgress : std::int32_t;

/// The life of an account on this device: from the sign-up over the first steps to each login, and on to
/// another device. Every step may be asked for again: after a lost answer, or when the app ended in its
/// middle, it goes on with the account that was begun.
class IAccountUtil : public engine::Object
{
public:
    /// Makes an account, unless this device has one.
    virtual Task<ApiResult> SignUp() = 0;
    virtual Task<ApiResult> ReportTutorial(TutorialProgressCode step) = 0;
    /// Gives the new account its names and first card.
    virtual Task<ApiResult> SetInitialData(std::string userName, std::string heroineName,
                                           CharacterId firstCard) = 0;

    struct Session
    {
        ApiResult result;
        engine::List<SkipInGameCheckCode> PlayingInGames; ///< Plays that were never ended.
    };
    /// Opens a session and brings the whole state of the player.
    virtual Task<Session> Login(bool ignoreErrorPopUp = false) = 0;

    virtual Task<ApiResult> SetTransferPassword(std::string transferPw) = 0;
    /// At least eight characters without blanks: small and capital letters and a digit among them.
    static bool IsTransferPassword(std::string_view text);

    /// Brings an account to this device, with the tutorials behind it. What this device kept of the one
    /// before is forgotten. Refusals come without a pop-up: a wrong id or password is `InvalidPostParameter`.
    virtual Task<ApiResult> TakeOver(std::string inquiryUserId, std::string transferPw) = 0;
    /// The same by an account elsewhere, with the code or token that its sign-in gave.
    virtual Task<ApiResult> TakeOver(TransferType service, std::string code) = 0;
    virtual Task<ApiResult> Link(TransferType service, std::string code) = 0;
    virtual Task<ApiResult> Unlink(TransferType service) = 0;

    /// Ends the account for good, on the server and then on this device.
    virtual Task<ApiResult> Delete() = 0;
};

class AccountUtil : public IAccountUtil
{
public:
    Task<ApiResult> SignUp() override;
    Task<ApiResult> ReportTutorial(TutorialProgressCode step) override;
    Task<ApiResult> SetInitialData(std::string userName, std::string heroineName,
                                   CharacterId firstCard) override;
    Task<Session> Login(bool ignoreErrorPopUp) override;
    Task<ApiResult> SetTransferPassword(std::string transferPw) override;
    Task<ApiResult> TakeOver(std::string inquiryUserId, std::string transferPw) override;
    Task<ApiResult> TakeOver(TransferType service, std::string code) override;
    Task<ApiResult> Link(TransferType service, std::string code) override;
    Task<ApiResult> Unlink(TransferType service) override;
    Task<ApiResult> Delete() override;

private:
    using MakeCall = std::function<Own<ApiCall>()>;
    Task<ApiResult> SendAsNewDevice(MakeCall makeCall, TutorialProgress done, bool ignoreErrorPopUp);
    Task<bool> WriteDownPlayer(bool isOther, TutorialProgress done);
    Task<ApiResult> TakeOver(MakeCall makeCall);
    void EndDeletion();

    Inject<IApiManager> apiManager;
    Inject<IErrorManager> errorManager;
    Inject<IDeleteUserUtil> deleteUserUtil;
    Inject<ILoginUtil> loginUtil;
    Inject<ITextUtil> textUtil;
    Inject<ITutorialUtil> tutorialUtil;
};

} // namespace k7n
