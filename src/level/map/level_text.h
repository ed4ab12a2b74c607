#pragma once
// A designed level as a text, as in content/levels:
//
//     ground: grass                    # sand, snow, grass, candy or lavender
//     timer: 60
//     startLevel: 2                    # of the hole; 1 where none is named
//     coins: {amountMin: 3, amountMax: 5, scaleMin: 1, scaleMax: 3}
//     board:                           # far side first; # is floor, O the floor on which the hole starts
//       - "  #a#  "
//       - "##BO###"
//     legend: {a: cherries, b: apple}  # what lies on the floor: four by a small letter, one by a capital
//     objectives: {strawberry: 12}     # items go by the names of their pictures
//     items:                           # places are tiles from the hole's start: right, away
//       - rect: {item: strawberry, at: [0, 3], size: [4, 3], space: 0.5}
//       - circle: {item: apple, at: [0, -2], radius: 1.5, amount: 8}
//
// `heap` and `cone` are pyramids of rectangles and rings, `polygon` a ring with corners, `single` one item.
// `picture` has rows of letters, as the board, and a legend; its cells may have any size:
//
//       - picture: {at: [0, 4], space: 0.6, legend: {s: strawberry}, rows: ["S S", " S "]}
//
// A level without objectives is a coin map.
#include <string>

#include "level/map/level_map_data.h"

namespace talmo::LevelText {

// An item by the name of its picture. Line and file are for the error when there is none.
const std::string& IdOf(const std::string& name, int line, const std::string& file);

LevelMapDataVer1 Read(const Value& text, const std::string& file);  // the file for errors; throws ContentError
// Throws std::runtime_error with what a text can't hold, such as a board without a floor below the hole.
std::string Write(const Editor_LevelMapData& level);

}  // namespace talmo::LevelText
