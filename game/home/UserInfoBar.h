#pragma once

#include "client/frame/Mvp.h"

namespace engine {
class Label;
class Slider;
} // namespace engine

namespace k7n {
class IParamUtil;
class ITable;
class ITutorialUtil;
} // namespace k7n

namespace k7n::Home {

/// The player's rank, and the device's clock, battery and network.
class UserInfoBar : public engine::Component
{
    COMPONENT(UserInfoBar)

public:
    void Initialize();
    void SetExp(std::uint32_t exp);
    void RefreshDeviceInfo();

private:
    Task<> DeviceInfo();

    Inject<IParamUtil> paramUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Inject<ITable> table;
    Ref<engine::Label> rankText;
    Ref<engine::Slider> lvSlider;
    Ref<engine::Label> timeText;
    Ref<engine::Slider> batterySlider;
    Ref<engine::Node> batteryChargeMark;
    Ref<engine::Node> wifiImage;
};

} // namespace k7n::Home
