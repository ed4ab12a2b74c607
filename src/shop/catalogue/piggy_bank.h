#pragma once
// The piggy bank gathers coins with every won level. Once it is full it is for sale for some days; an offer that nobody
// took is followed by a pause and an empty bank, until it was sold or offered often enough.
#include <cstdint>
#include <string>

namespace talmo {

class DateTime;

class PiggyBankController {
public:
    static int GetLevelUnlock();

    static int GetMilestone(int index);             // coins that the product of this index brings
    static int GetCoinMilestoneByIndex(int tier);   // coins that fill the player's bank
    static int GetCoinFillByIndex(int tier);        // coins for each win
    static int ProductIndex();                      // of the player's tier
    static bool IsCheaperNow();                     // who let the first offer pass gets the next one for less
    static int GetPiggyIndex();                     // the tier, by the highest price ever paid

    static bool IsOfferOpen();
    static std::int64_t GetTimeOfferLeft();         // seconds; negative once it has run out
    static bool IsBought();
    static bool IsShowPiggyBank();
    static void CheckAndResetData(bool saveData);
    static void ClaimPiggyBankCoin(bool saveData);  // a level was won

private:
    static DateTime OfferEnd();
};

}  // namespace talmo
