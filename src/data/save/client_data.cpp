/*
 * Brings a save record that was read from text into a shape its readers can use, and tells a
 * player from an empty frame. Repair creates null parts, exchanges short lists and turns pending
 * claims into open ones. HoldsPlayer and HoldsProgress accept null parts, so a record can be
 * judged before its Repair.
 */
#include "data/save/client_data.h"

namespace talmo {

namespace {
template <class T>
void Fill(std::shared_ptr<T>& part) {
    if (!part) part = std::make_shared<T>();
}

// A list that other code indexes must have its length, whatever a text said.
template <class T>
void Repair(std::vector<T>& list, std::size_t least, const std::vector<T>& fresh) {
    // The whole list is replaced, not padded: {5, 2} with a least length of 3 becomes the fresh
    // {0, 0, 0}.
    if (list.size() < least) list = fresh;
}
}  // namespace

void ClientData::Repair() {
    Fill(userData);
    Fill(gameData);
    Fill(currency);
    Fill(deviceInfo);
    Fill(apkInfo);
    Fill(thirdPartyData);
    Fill(eventData);

    const GameData fresh;
    talmo::Repair(gameData->levelStar, 3, fresh.levelStar);
    talmo::Repair(gameData->playerSkill.lastThreeTrys, 3, fresh.playerSkill.lastThreeTrys);
    talmo::Repair(gameData->playerSkill.boosterUsed, 3, fresh.playerSkill.boosterUsed);
    if (gameData->frame.frameList.size() <= 5 || gameData->frame.listExpirationDate.size() <= 5)
        gameData->frame = {};
    for (auto* bands : {&gameData->levelCustomData.ncp, &gameData->levelCustomData.hcp}) {
        for (ConfigPointInfo& band : *bands) {
            talmo::Repair(band.cp, 2, {0, 0});
            talmo::Repair(band.ws, 2, {0, 0});
        }
    }
    // Unlike the lists above, these keep their entries and are cut or padded to the exact length.
    eventData->hiddenTreasureData.phaseClaimed.resize(5);
    eventData->collectionData.listCollection.resize(9);
    for (CollectionGroupData& group : eventData->collectionData.listCollection) group.listCard.resize(9);
    // The exchange empties pendingClaims, so a second Repair doesn't open the same claims again.
    for (const auto& [event, claim] : std::exchange(eventData->pendingClaims, {}))
        eventData->openClaims.push_back({event, std::to_string(claim.eventEnd), std::to_string(claim.step), {}});
}

ClientData ClientData::Empty() {
    ClientData data;
    data.Repair();
    return data;
}

bool ClientData::HoldsPlayer() const {
    return userData && userData->code != 0 && HoldsProgress(gameData.get());
}

bool ClientData::HoldsProgress(const GameData* gameData) {
    const GameData fresh;
    return gameData && !EqualValues(TypeOf<GameData>(), gameData, &fresh);
}

}  // namespace talmo
