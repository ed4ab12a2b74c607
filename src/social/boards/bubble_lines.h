#pragma once
// What players say on the week's board: the others something that fits their place.
#include <string>

namespace talmo::BubbleLines {

std::string Pick(int rank, int ownRank);          // by chance, some with a picture behind it
std::string ForTheTop(const std::string& text);   // broken or cut, since there is little room over the first place

}  // namespace talmo::BubbleLines
