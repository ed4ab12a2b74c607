#pragma once
// A text for the player, that follows when the player changes the language:
//
//     label->text = Words::Of("0_Shared/LEVEL_N", "Level {value}").With("{value}", 5);
//
// A template's own words are looked up by themselves: `Text: Play` is the term 0_Shared/PLAY. Where the same English
// means something else, the template names the term: `Text: {text: {3_Home/PLAY: Play}}`. What code writes over, or nobody
// translates, has an empty one; so has by itself what holds no word, such as "x3" or "2d 4h".
//
// English.yaml lists all terms: `./play --tool Terms` tells which it lacks, and where each one shows.
#include <functional>
#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/type.h"

namespace talmo {

class Words : public std::string {
public:
    Words() = default;
    Words(std::string text) : std::string(std::move(text)) {}
    Words(std::string_view text) : std::string(text) {}
    Words(const char* text) : std::string(text) {}

    // By its term; the English text stands in where the language lacks it.
    static Words Of(std::string term, std::string english);
    // Made anew by each language: for what is put together from several.
    static Words Made(std::function<std::string()> make);

    // Every `place` in it filled. With a number, `{VALUE|level|levels}` is the form that goes with what fills `{VALUE}`.
    Words With(std::string place, Words value) const;
    Words With(std::string place, std::int64_t value) const { return With(std::move(place), std::to_string(value)); }

    void Follow();  // to the language of now; texts on a screen do so by themselves

private:
    struct Recipe {
        std::function<std::string()> make;
        std::string made;
        int timesChanged;  // of the language, when it was made
    };
    std::shared_ptr<const Recipe> recipe_;
};

Type DescribeType(Words*);
void PrintTo(const Words& words, std::ostream* out);  // for the messages of tests
std::string ReplacedAll(std::string text, std::string_view from, std::string_view to);

}  // namespace talmo
