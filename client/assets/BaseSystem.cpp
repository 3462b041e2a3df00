#include "client/assets/BaseSystem.h"

#include "client/assets/FileIOExtension.h"
#include "client/assets/ResourceManager.h"
#include "client/assets/StagingSignature.h"
#include "client/frame/UtilText.h"
#include "client/net/ErrorManager.h"
#include "client/net/WebRequest.h"
#include "engine/core/Log.h"

#include <system_error>

namespace k7n {

namespace {

bool IsDiskFull(const std::exception_ptr& error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::system_error& e) {
        return e.code() == std::errc::no_space_on_device;
    } catch (...) {
        return false;
    }
}

/// The general pop-up for failed files only names a number. This one says what helps.
void TellDiskFull(IErrorManager& errors)
{
    PopUpWinInfo info;
    info.titleText = Util::LocalConstantText(400011);
    info.wintext = "ストレージの空き容量が足りません。\nアプリを削除するなどして空き容量を確保して下さい";
    info.Button1Text = Util::LocalConstantText(400101);
    info.func1 = [&errors] { errors.GoToTargetScene("TitleScene"); };
    info.DisableCurtain = true;
    errors.ShowWindow(PopUpType::WarningError, info);
}

} // namespace

void BaseSystem::Init()
{
    constexpr int maxConnectionCount = 4;
    FileIOExtension::Init(ShowError);
    WebRequest::Initialize(ShowError, maxConnectionCount, {400, 403, 404});
    WebRequest::SetSigner(StagingSignature::AddS3SecurityHeader);
    ResourceManager::Init();
}

Task<bool> BaseSystem::ShowError(std::exception_ptr error)
{
    auto* errors = Service<IErrorManager>();
    if (!errors)
        co_return false;
    if (IsDiskFull(error)) {
        TellDiskFull(*errors);
        co_return false;
    }
    co_return co_await errors->ShowError(std::move(error));
}

} // namespace k7n
