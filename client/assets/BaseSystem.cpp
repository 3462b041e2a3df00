#include "client/assets/BaseSystem.h"

#include "client/assets/FileIOExtension.h"
#include "client/assets/ResourceManager.h"
#include "client/assets/StagingSignature.h"
#include "client/frame/ErrorManager.h"
#include "client/net/WebRequest.h"

namespace k7n {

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
    co_return co_await errors->ShowError(std::move(error));
}

} // namespace k7n
