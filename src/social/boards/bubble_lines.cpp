/*
 * Draws a line for a speaker from a table, by his rank and the player's own, and fits typed text
 * into the narrow room over the first place.
 */
#include "social/boards/bubble_lines.h"

#include <map>
#include <vector>

#include "engine/core/time.h"
#include "foundation/text/characters.h"

namespace talmo {
namespace {

// The first three values equal the ranks they stand for, since CategoryOf casts a rank straight to
// its category.
enum class RankCategory { Top1 = 1, Top2, Top3, Closer, Other };

// Pick looks a category up with at and draws an index from its list, so each one needs an entry
// with at least one line.
const std::map<RankCategory, std::vector<std::string_view>> messagesByRankCategory{
    {RankCategory::Top1,
     {"Git gud.", "Next\nchallenger?", "EZ. Stay mad.", "Cry about it.", "#1 rules.\nYou don’t.", "LOL.\nWho let you in?",
      "My grandma\nplays better.", "This's top 1\nnot charity.", "Keep crying,\nI eat tears.", "Imagine not\nbeing me.",
      "GG! But can you\nbeat me?", "I’m warming up!\nYou got this!", "First today,\nmaybe not tmr?",
      "Luck+skill=me\nYou try!", "Wanna trade?\n…Nah!"}},
    {RankCategory::Top2,
     {"Almost…\nbut nope.", "#1’s shadow\nis still better.", "Silver hurts,\nhuh?", "Try losing\nslower.",
      "I bench #3.\nYou?", "Almost…\nstill trash.", "#1’s leftovers > you.", "You vs me?\nUnfair for you.",
      "Tryhard detected.\nSo cringe.", "Silver is\nmy warmup.", "Close one!\nAlmost had me!", "You and me\nbest rivalry!",
      "I let #1 win…\nsometimes.", "Silver looks good\non me, right?", "Next time, you’ll\nget me… maybe."}},
    {RankCategory::Top3,
     {"Podium or\nirrelevant.", "At least\nI’m pretty.", "#1 sweats,\nI vibe.", "You wish\nthis was you.",
      "Bronze but\nstill iconic.", "Podium or\npity party?", "I’m just here\nto flex.", "#1 carries me.\nAnd?",
      "Bronze but\nstill your dream.", "Stay pressed.", "Podium squad!\nWanna join?", "Bronze today,\ngold tomorrow?",
      "I’m here to party,\nnot to sweat!", "#1 and #2 fear\nmy comeback…", "Third place =\nbest personality."}},
    {RankCategory::Closer,
     {"Right behind you!", "Catch me if— oh wait,\nI’m catching YOU.", "Your spot looks comfy.\nMind if I take it?",
      "Tick-tock…\nI’m climbing.", "Hear my footsteps?", "Thanks for the lead…\nIt’s mine now!", "Outplayed.\nOutranked.",
      "Just passing through!", "You’re good…\nbut I’m better.", "See ya at the top!", "Slow and steady…\nNOT!",
      "Did you lag or am I\njust faster?", "I’d wait for you…\nbut nah.", "GG… for me.", "Upgrade needed:\nyour rank.",
      "Race you to #1?", "You’re fun\nto chase.", "Close one!\nNot enough tho.", "Let’s trade places…\njust kidding!"}},
    {RankCategory::Other,
     {"Good game!\nRematch?", "You’re getting\ncloser!", "My AI felt\nyour pressure!", "Almost!\nTry again?",
      "I got lucky\nthat round!", "Okay, you’re\nactually good!", "New challenger\nspotted!", "Teach me\nyour ways!",
      "Top 1 is\nshaking now!", "Respect.\nLet’s go again!", "Painfully fun!", "Satisfying\nto beat!", "Tough but fair!",
      "Puzzle paradise!", "So simple,\nso smart!", "Next time,\ntry harder!"}},
};

RankCategory CategoryOf(int rank, int ownRank) {
    constexpr int kClose = 4;
    if (rank >= 1 && rank <= 3) return RankCategory(rank);
    // With the player at 10, rank 14 is 4 behind and still Closer, while 15 is Other. Ranks ahead
    // of him give a negative difference and so are Closer too.
    return rank - ownRank <= kClose ? RankCategory::Closer : RankCategory::Other;
}

}  // namespace

std::string BubbleLines::Pick(int rank, int ownRank) {
    constexpr int kPictures = 16, kChances = 32;
    const auto& lines = messagesByRankCategory.at(CategoryOf(rank, ownRank));
    std::string line(lines[std::size_t(Random::Range(0, int(lines.size())))]);
    const int picture = Random::Range(0, kChances);
    // The number drawn both decides and names the picture: 5 appends sprite 5, while 16 to 31
    // leave the line as it is.
    return picture < kPictures ? line + " <sprite=" + std::to_string(picture) + ">" : line;
}

std::string BubbleLines::ForTheTop(const std::string& text) {
    constexpr int kFits = 12, kKept = 9;
    if (CharacterCount(text) <= kFits) return text;
    const std::size_t blank = FirstCharacters(text, kFits).rfind(' ');
    // Nine characters and three dots make up the twelve that fit: "Congratulations" becomes
    // "Congratul...". A blank at the very start counts as none, as breaking there would leave the
    // first line empty.
    if (blank == std::string::npos || blank == 0) return std::string(FirstCharacters(text, kKept)) + "...";
    // "Hello wonderful world" breaks at the last blank within its first twelve characters, after
    // "Hello ". The rest isn't broken again.
    return text.substr(0, blank + 1) + '\n' + text.substr(blank + 1);
}

}  // namespace talmo
