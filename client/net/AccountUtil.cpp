/*
 * Carries out the account calls: sign-up, first data, login, transfer, linking and deletion.
 * Sign-up and take-over go through SendAsNewDevice, which settles the device id, sends, and lets
 * WriteDownPlayer store the outcome; the plain ones hand a single request to apiManager. Device
 * id, player id and deletion mark are kept through Util, so a later attempt can continue from
 * them. Delete sets the mark before it sends, and Login reads it to tell a finished deletion from
 * another refusal.
 */
#include "client/net/AccountUtil.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/packs/Spin.h"
#include "client/frame/services/Bonuses.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/net/LoginRecord.h"
#include "engine/device/Phone.h"
#include "engine/text/Utf.h"
#include "schema/messages/Account.h"
#include "schema/messages/GameInfo.h"

#include <algorithm>
#include <stdexcept>

namespace k7n {

namespace {

/// While the player's account may be gone, though no answer has told so.
constexpr std::string_view DeletionKey = "account_deletion";

std::string SystemText()
{
    return engine::Phone::Get().system->SystemText();
}

void MakeDeviceId()
{
    Util::SetDid(Util::DIDGenerate());
    Util::MustSave(); // Before the server hears of it: a lost answer is asked for under the same id.
}

} // namespace

/// Sends a call that binds this device to an account. The server may know the device id from elsewhere: then
/// another one is tried, but not for ever.
Task<ApiResult> AccountUtil::SendAsNewDevice(MakeCall makeCall, TutorialProgress done, bool ignoreErrorPopUp)
{
    // Any status but DuplicateDeviceId ends the loop early; if the third try is a duplicate too,
    // that refusal is the result.
    constexpr int Tries = 3;
    if (Util::Did().empty())
        MakeDeviceId();
    const std::string player = Util::Uid();
    ApiResult result;
    for (int i = 0; i < Tries; ++i) {
        // A new call is made for each try, so makeCall must be callable repeatedly. Pop-ups are
        // held back here because a duplicate id may still be overcome; a status that remains is
        // shown below unless the caller wants it.
        result = co_await apiManager->Send(makeCall(), {.ignoreErrorPopUp = true});
        if (result.status != ErrorStatusCode::DuplicateDeviceId)
            break;
        MakeDeviceId();
    }
    // A changed id shows that an answer has already put another player in place, even when the
    // result is a failure.
    const bool isOther = Util::Uid() != player;
    // A failed write turns even a success into Broken, so the caller doesn't go on with a player
    // who isn't stored.
    if ((result || isOther) && !co_await WriteDownPlayer(isOther, done))
        result.outcome = ApiOutcome::Broken;
    if (result.status && !ignoreErrorPopUp)
        errorManager->CheckApiStatusCode(*result.status);
    co_return result;
}

/// In one piece, whatever happens to the app: who he is, how far he has come, and nothing of another one
/// before. False, and the player knows, when it can't be written.
Task<bool> AccountUtil::WriteDownPlayer(bool isOther, TutorialProgress done)
{
    // The exception is carried out of the handler because C++ allows no co_await inside a catch
    // block.
    std::exception_ptr failure;
    try {
        if (isOther)
            deleteUserUtil->ForgetPlayer();
        Util::Delete(Spin::IntermediateDataKey); // Also his own: he may have gone on with it elsewhere.
        if (done != TutorialProgress::None)
            tutorialUtil->SaveTutorialProgress(done);
        Util::MustSave();
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    if (failure)
        co_await errorManager->ShowError(failure);
    co_return !failure;
}

Task<ApiResult> AccountUtil::SignUp()
{
    // Both ids are needed to count as signed up. With a device id but no player, as after a lost
    // answer, the call goes out under the same device id.
    if (!Util::Did().empty() && !Util::Uid().empty())
        co_return ApiResult();
    co_return co_await SendAsNewDevice([] { return engine::New<SignUpAPI>(); }, TutorialProgress::None,
                                       false);
}

Task<ApiResult> AccountUtil::ReportTutorial(TutorialProgressCode step)
{
    return apiManager->Send(engine::New<TutorialProgressCheckAPI>(TutorialProgressCheckInParam{step}), {});
}

Task<ApiResult> AccountUtil::SetInitialData(std::string userName, std::string heroineName,
                                            CharacterId firstCard)
{
    return apiManager->Send(engine::New<InitialDataSetAPI>(InitialDataSetInParam{
                                .UserName = std::move(userName),
                                .HeroineName = std::move(heroineName),
                                .OsVersion = SystemText(),
                                .DeviceName = engine::Phone::Get().system->DeviceModel(),
                                .SelectSrCharacterId = firstCard}),
                            {});
}

Task<AccountUtil::Session> AccountUtil::Login(bool ignoreErrorPopUp)
{
    const IApiManager::Options options{.ignoreErrorPopUp = ignoreErrorPopUp};
    const auto login = engine::New<LoginAPI>(LoginInParam(), loginUtil ? loginUtil.Get() : nullptr);
    const bool mayBeDeleted = Util::LoadBool(DeletionKey);
    Session session;
    // With a deletion pending the pop-up is held back, since InvalidAccountUsing is then taken to
    // mean that the deletion went through. Any other status is shown afterwards, unless the caller
    // handles it.
    session.result = co_await apiManager->Send(login, {.ignoreErrorPopUp = ignoreErrorPopUp || mayBeDeleted});
    const auto status = session.result.status;
    if (mayBeDeleted && status == ErrorStatusCode::InvalidAccountUsing)
        EndDeletion();
    else if (mayBeDeleted && status && !ignoreErrorPopUp)
        errorManager->CheckApiStatusCode(*status);
    if (!session.result)
        co_return session;
    // A login that succeeds shows that the account still exists, so the mark goes.
    Util::Delete(DeletionKey);
    session.PlayingInGames = login->outParam.PlayingInGames;
    const auto state = engine::New<GameInfoAPI>(GameInfoInParam{.GameInfoCodes = GetLoginGameInfoCode()});
    // Replaces the login's result: when this second call fails, the session reports failure
    // although PlayingInGames is already set.
    session.result = co_await apiManager->Send(state, options);
    co_return session;
}

// Transfers

bool IAccountUtil::IsTransferPassword(std::string_view text)
{
    const std::u32string characters = engine::ToUtf32(text);
    const auto has = [&characters](char32_t first, char32_t last) {
        return std::ranges::any_of(characters, [=](char32_t c) { return c >= first && c <= last; });
    };
    const bool hasDigit = has('0', '9') || has(U'\uFF10', U'\uFF19'); // Those of a Japanese keyboard, too.
    const bool hasBlank = has('\t', '\r') || has(' ', ' ') || has(0x85, 0x85) || has(0xA0, 0xA0) ||
                          has(0x2000, 0x200A) || has(0x2028, 0x2029) || has(0x3000, 0x3000);
    // "abcdefg1" fails for want of a capital. Full-width digits count as digits, but full-width
    // letters are not taken for A to Z or a to z.
    return Util::TextLength(text) >= 8 && has('A', 'Z') && has('a', 'z') && hasDigit && !hasBlank;
}

Task<ApiResult> AccountUtil::SetTransferPassword(std::string transferPw)
{
    return apiManager->Send(engine::New<TransferSetAPI>(TransferSetInParam{std::move(transferPw)}), {});
}

Task<ApiResult> AccountUtil::TakeOver(MakeCall makeCall)
{
    const std::string device = Util::Did();
    const std::string player = Util::Uid();
    const ApiResult result =
        co_await SendAsNewDevice(std::move(makeCall), TutorialProgress::AllTutorial, true);
    // After a failure the old device id comes back if a player was here, is still the same one,
    // and the tries replaced the id. With no player before, the new id stays.
    if (!result && Util::Uid() == player && !player.empty() && Util::Did() != device) {
        Util::SetDid(device); // Only as this device does the account play that was here before.
        Util::MustSave();
    }
    co_return result;
}

Task<ApiResult> AccountUtil::TakeOver(std::string inquiryUserId, std::string transferPw)
{
    // Captured by value and copied into each request, because the tries may call this more than
    // once.
    return TakeOver([=] {
        return engine::New<TransferExecAPI>(
            TransferExecInParam{.InquiryUserId = inquiryUserId,
                                .TransferPw = transferPw,
                                .OsVersion = SystemText(),
                                .DeviceName = engine::Phone::Get().system->DeviceModel()});
    });
}

Task<ApiResult> AccountUtil::TakeOver(TransferType service, std::string code)
{
    return TakeOver([=]() -> Own<ApiCall> {
        const std::string platform(Util::Platform());
        if (service == TransferType::GoogleId)
            return engine::New<TransferGoogleExecAPI>(TransferGoogleExecInParam{
                .AuthCode = code, .OsVersion = SystemText(), .DeviceName = platform});
        if (service == TransferType::LineId)
            return engine::New<TransferLineExecAPI>(TransferLineExecInParam{
                .AccessToken = code, .OsVersion = SystemText(), .DeviceName = platform});
        // Thrown while the call is being made inside SendAsNewDevice: nothing has been sent, but a
        // missing device id has already been made and saved.
        throw std::invalid_argument("no sign-in of this kind");
    });
}

Task<ApiResult> AccountUtil::Link(TransferType service, std::string code)
{
    // Only one call is made here, so the code can be moved into it. An unknown service throws
    // before anything is sent.
    Own<ApiCall> call;
    if (service == TransferType::GoogleId)
        call = engine::New<TransferGoogleSetAPI>(TransferGoogleSetInParam{std::move(code)});
    else if (service == TransferType::LineId)
        call = engine::New<TransferLineSetAPI>(TransferLineSetInParam{std::move(code)});
    else
        throw std::invalid_argument("no sign-in of this kind");
    return apiManager->Send(std::move(call), {});
}

Task<ApiResult> AccountUtil::Unlink(TransferType service)
{
    return apiManager->Send(engine::New<TransferDeleteAPI>(TransferDeleteInParam{service}), {});
}

/// The answer may never come: then the next login finds out.
Task<ApiResult> AccountUtil::Delete()
{
    // Saved before sending, so the mark is there even if the app ends during the wait. A failed
    // call leaves it set.
    Util::SaveBool(DeletionKey, true);
    Util::Save();
    const ApiResult result = co_await apiManager->Send(engine::New<AccountDeleteAPI>(), {});
    if (result)
        deleteUserUtil->DeleteUser();
    co_return result;
}

// Does on this device what Delete does after a successful answer, then tells the player; the
// window's button leads to the title screen. Login still returns the failed result.
void AccountUtil::EndDeletion()
{
    deleteUserUtil->DeleteUser();
    errorManager->ShowWindow(
        PopUpType::WarningError,
        {.titleText = textUtil->GetText(11100032),
         .wintext = textUtil->GetText(11100031),
         .func2 = Bind(errorManager.Get(),
                       [manager = errorManager.Get()] { manager->GoToTargetScene("TitleScene"); }),
         .Button2Text = textUtil->GetText(11100030)});
}

} // namespace k7n
