/*
 * Keeps the player's rank and experience bar up to date along with the device's clock, battery and
 * network. The two halves run apart: experience arrives through a subscription, while the device
 * is polled by a loop that starts in Initialize and runs until its wait is cancelled with the
 * component.
 */
#include "game/home/UserInfoBar.h"

#include "client/frame/services/TutorialUtil.h"
#include "client/master/ConstantTable.h"
#include "client/user/ParamUtil.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/text/Label.h"
#include "engine/ui/Slider.h"
#include "schema/ITable.h"
#include "schema/master/Profile.h"
#include "schema/master/System.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(UserInfoBar, Component, rankText, lvSlider, timeText, batterySlider, batteryChargeMark,
                   wifiImage)

void UserInfoBar::Initialize()
{
    paramUtil->RankEXP.Subscribe(Bind(this, [this](const std::uint32_t& exp) { SetExp(exp); }));
    DeviceInfo().Forget();
}

void UserInfoBar::SetExp(std::uint32_t exp)
{
    // Until that tutorial is cleared, its experience is held back from the bar. The min stops at 0
    // instead of wrapping below it: 30 less 50 gives 0.
    if (!tutorialUtil->HasSecondPuzzleTutorialClear())
        exp -= std::min(exp, GetConstant(*table).GetRankExpByTutorialPuzzle);
    const std::uint32_t rank = paramUtil->GetRank();
    rankText->SetText(std::to_string(rank));
    const MstRank* now = table->MstRankTable->TryFindByRank(rank);
    const MstRank* next = table->MstRankTable->TryFindByRank(rank + 1);
    // Stays full when either row is missing, as at the top rank. Otherwise, with starts at 100 and
    // 300, 150 gives 0.25.
    float part = 1;
    if (now && next)
        part = (static_cast<float>(exp) - static_cast<float>(now->RankStartExp)) /
               static_cast<float>(next->RankStartExp - now->RankStartExp);
    // The rank isn't taken from the reduced experience, so the part can fall below 0.
    lvSlider->SetValue(std::clamp(part, 0.0F, 1.0F));
}

Task<> UserInfoBar::DeviceInfo()
{
    for (;;) {
        RefreshDeviceInfo();
        co_await engine::Delay(1000, DestroyToken());
    }
}

void UserInfoBar::RefreshDeviceInfo()
{
    using engine::BatteryState;
    const engine::SystemServices& system = *engine::Phone::Get().system;
    timeText->SetText(system.LocalTime().Format("HH:mm"));
    batterySlider->SetValue(system.BatteryLevel());
    const BatteryState state = system.Battery();
    batteryChargeMark->SetActive(state == BatteryState::Charging || state == BatteryState::NotCharging ||
                                 state == BatteryState::Full);
    wifiImage->SetActive(system.Network() == engine::NetworkKind::LocalArea);
}

} // namespace k7n::Home
