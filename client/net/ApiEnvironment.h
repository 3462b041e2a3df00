#pragma once

#include "client/net/ApiManager.h"

namespace k7n {

class IErrorManager;
class IEventUtil;
class IGameManager;

/// The application around the API client: its pop-ups and screens.
class ApiEnvironment : public IApiEnvironment
{
public:
    bool DateChangeCheck() override;
    Task<bool> HasEventOpened(DateTime since, DateTime now) override;
    void ShowConnecting(bool value) override;
    void ShowNewState() override;

private:
    Inject<IGameManager> gameManager;
    Inject<IEventUtil> eventUtil;
    Inject<IErrorManager> errorManager;
};

} // namespace k7n
