#pragma once

#include <string>

/// What the client sets on the engine, and what it asks the device.
namespace k7n::Util {

/// The first thing that runs: servers, frame rate, one touch at a time.
void Init();

/// 30 frames a second instead of 60, to save power.
void SetFrameRate(bool isHalf);

std::string Version();
std::string DeviceModel();
/// The app's page in the store of this platform.
const std::string& StoreURL();

/// Purchases go through the platform's store; makers may switch that off.
bool IsPurchaseMode();
void SetIsPurchaseMode(bool value);
/// Tells the service that counts by which advertisement players came.
void SendAnalyticsPurchaseEvent(const std::string& productName, int price);

} // namespace k7n::Util
