#include "data/save/client_data.h"

namespace talmo {

namespace {
template <class T>
void Fill(std::shared_ptr<T>& part) {
    if (!part) part = std::make_shared<T>();
}
}  // namespace

void ClientData::FillMissingParts() {
    Fill(userData);
    Fill(gameData);
    Fill(currency);
    Fill(deviceInfo);
    Fill(apkInfo);
    Fill(thirdPartyData);
    Fill(eventData);
}

ClientData ClientData::Empty() {
    ClientData data;
    data.FillMissingParts();
    return data;
}

}  // namespace talmo
