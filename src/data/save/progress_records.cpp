#include "data/save/progress_records.h"

#include <algorithm>

namespace talmo {

// The last entry stands for the try that begins: not won, until it is.
void PlayerSkillForRenerateLevel::BeginTry() {
    for (auto* list : {&lastThreeTrys, &boosterUsed}) {
        list->resize(3);
        std::rotate(list->begin(), list->begin() + 1, list->end());
    }
    before = {std::exchange(lastThreeTrys.back(), 0), std::exchange(boosterUsed.back(), 0)};
}

PlayerSkillForRenerateLevel PlayerSkillForRenerateLevel::Finished() const {
    if (!before) return *this;
    PlayerSkillForRenerateLevel finished = *this;
    finished.lastThreeTrys = {before->first, lastThreeTrys[0], lastThreeTrys[1]};
    finished.boosterUsed = {before->second, boosterUsed[0], boosterUsed[1]};
    return finished;
}

}  // namespace talmo
