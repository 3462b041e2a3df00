#pragma once

#include "client/frame/TimeManager.h"
#include "client/net/Api.h"
#include "client/net/WebRequest.h"

#include <memory>

namespace k7n {

class IErrorManager;

/// What the API client needs of the application manager.
class IApiEnvironment : public engine::Object
{
public:
    /// True when a new game day has begun or the pause was too long: its pop-up is on screen then.
    virtual bool DateChangeCheck() = 0;
    /// True when an event has opened between the two times: its pop-up is on screen then.
    virtual Task<bool> HasEventOpened(DateTime since, DateTime now) = 0;
    virtual void ShowConnecting(bool value) = 0;
};

/// Registers the API client and the error manager. The container also has to know an `IApiEnvironment`.
void RegisterNet(Container& container);

} // namespace k7n
