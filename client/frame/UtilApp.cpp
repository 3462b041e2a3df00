#include "client/frame/UtilApp.h"

#include "client/frame/Settings.h"
#include "client/frame/UtilDevice.h"
#include "engine/app/App.h"
#include "engine/device/Phone.h"
#include "engine/ui/Pointer.h"

namespace k7n::Util {

namespace {

bool isPurchaseMode = true;

} // namespace

void Init()
{
    UseProductionUrls();
    SetFrameRate(false);
    engine::Input::Get().SetMultiTouchEnabled(false);
}

void SetFrameRate(bool isHalf)
{
    engine::App::Get().SetTargetFrameRate(isHalf ? 30 : 60, !isHalf);
}

std::string Version()
{
    return engine::Phone::Get().system->AppVersion();
}

std::string DeviceModel()
{
    return engine::Phone::Get().system->DeviceModel();
}

const std::string& StoreURL()
{
    const Settings& settings = Settings::Get();
    return OsCode() == 2 ? settings.storePageAndroid : settings.storePageIos;
}

bool IsPurchaseMode()
{
    return isPurchaseMode;
}

void SetIsPurchaseMode(bool value)
{
    isPurchaseMode = value;
}

void SendAnalyticsPurchaseEvent(const std::string& productName, int price)
{
    engine::Phone::Get().analytics->Report(productName, {{"currency", "JPY"},
                                                         {"revenue", std::to_string(price)},
                                                         {"quantity", "1"},
                                                         {"content_type", productName}});
}

} // namespace k7n::Util
