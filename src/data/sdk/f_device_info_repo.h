#pragma once
// What the device and the build say about themselves.
#include <string>

#include "engine/core/hook.h"

namespace talmo::FDeviceInfoRepo {

std::string PackageName();
std::string Platform();    // always "android", the game's home
std::string AppVersion();
std::string DeviceId();    // random, made once on this device and kept
std::string DeviceName();
std::string DeviceModel();
std::string DeviceOs();
std::string Language();    // "English"
std::string LanguageIso();  // "en"
int DeviceMemory();        // MB
int GraphicsMemory();      // MB

// The phone's own services. Elsewhere the stand-in for its id is DeviceId(): two machines of one make are two
// players.
inline Hook<std::string()> androidId{"FDeviceInfoRepo::androidId", &DeviceId};
inline Hook<std::string()> playServicesAdvertisingId{"FDeviceInfoRepo::playServicesAdvertisingId"};

}  // namespace talmo::FDeviceInfoRepo
