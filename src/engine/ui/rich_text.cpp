/*
 * Splits marked-up text into letters, each with the index of a look, and converts between UTF-8
 * and code points. Parse walks the bytes and tries a shielded letter, a tag, an emoji and a plain
 * letter in that order. Its Parser keeps the list of open tags and derives the current look from
 * it whenever one opens or closes. Pictures, whether from sprite tags or emoji, enter the text as
 * the letter kSprite, with the sprite's name in their look. What is not recognised as a tag stays
 * in the text as written.
 */
#include "engine/ui/rich_text.h"

#include <charconv>

#include "engine/picture/sprite.h"
#include "engine/ui/style.h"

namespace talmo {
namespace {

constexpr char kLiteral = '\x02';  // the next letter begins no tag

std::string_view Trim(std::string_view text) {
    while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    // Takes off one pair of equal quotes. The length check keeps a lone quote from serving as both
    // ends.
    if (text.size() >= 2 && (text.front() == '"' || text.front() == '\'') && text.back() == text.front())
        text = text.substr(1, text.size() - 2);
    return text;
}

// from_chars knows no leading plus, stops at the first foreign character and accepts "inf", hence
// the extra checks. On "12px" it returns false, though `into` may already hold 12.
bool ReadNumber(std::string_view text, float& into) {
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto result = std::from_chars(text.data(), text.data() + text.size(), into);
    return result.ec == std::errc() && result.ptr == text.data() + text.size() && std::isfinite(into);
}

// Tags may overlap; closing one takes away the last that was opened under its name.
class Parser {
public:
    // Look 0 is the plain one, which current_ points to until a tag opens.
    Parser(RichText& into, std::span<const Sprite> numbered) : into_(into), numbered_(numbered) { into_.looks.push_back({}); }

    // What stands between < and >. False when it is no tag of ours.
    bool Take(std::string_view tag) {
        tag = Trim(tag);
        if (tag.starts_with('/')) return Close(Trim(tag.substr(1)));
        // The name ends at a space or equals sign, so "size=20", "size = 20" and "br /" are all
        // split properly.
        const std::size_t nameEnd = tag.find_first_of("= ");
        const std::string_view name = tag.substr(0, nameEnd);
        std::string_view value = nameEnd == tag.npos ? std::string_view() : tag.substr(nameEnd);
        if (name == "br" || name == "br/") {
            into_.Append('\n', Current());
            return true;
        }
        if (name == "sprite") return TakeSprite(value);
        if (const std::size_t equals = value.find('='); equals != value.npos) value = Trim(value.substr(equals + 1));
        RichText::Look look;
        if (name == "color") {
            // The negative red serves as a mark: getting it back from ColorOf means that the
            // colour is unknown, and the tag stays visible as text.
            const Color none{-1, 0, 0, 0};
            if (Styles::ColorOf(value, none) == none) return false;
        } else if (name == "size") {
            float number;
            const bool share = value.ends_with('%');
            if (!ReadNumber(share ? value.substr(0, value.size() - 1) : value, number)) return false;
        } else if (name != "b" && name != "i" && name != "s") {
            return false;
        }
        // Reached only with a value that has passed its check, so Renew can read it again without
        // testing.
        open_.push_back({std::string(name), std::string(value)});
        Renew();
        return true;
    }

    // Copies the current look and adds the picture, so the sprite keeps the surrounding tags.
    // current_ stays, and the letters after it look as before.
    void TakePicture(std::string_view sprite) {
        RichText::Look look = into_.looks[current_];
        look.sprite = sprite;
        into_.Append(RichText::kSprite, IndexOf(look));
    }

    std::uint16_t Current() const { return current_; }

private:
    struct Open {
        std::string name, value;
    };

    bool Close(std::string_view name) {
        if (name != "b" && name != "i" && name != "s" && name != "size" && name != "color") return false;
        // Searches from the last opened and removes from the middle if need be: in
        // <b><i>x</b>y</i> the y is still italic. A closing tag that matches nothing open is
        // swallowed.
        for (std::size_t i = open_.size(); i-- > 0;)
            if (open_[i].name == name) {
                open_.erase(open_.begin() + i);
                Renew();
                break;
            }
        return true;
    }

    // <sprite=coin>, <sprite name="coin">, <sprite=0>, <sprite index=0>
    bool TakeSprite(std::string_view value) {
        // The name form is tried first; the other branch covers both "=coin" and " index=0",
        // taking what follows the equals sign.
        if (const std::size_t name = value.find("name="); name != value.npos) value = value.substr(name + 5);
        else if (const std::size_t equals = value.find('='); equals != value.npos) value = value.substr(equals + 1);
        value = Trim(value);
        std::size_t number;
        const auto read = std::from_chars(value.data(), value.data() + value.size(), number);
        // Counts as an index only if all of it is digits and within the list. Otherwise it is
        // tried as a name, so a sprite called "7" can still be found.
        if (read.ec == std::errc() && read.ptr == value.data() + value.size() && number < numbered_.size()) {
            TakePicture(numbered_[number].Name());
            return true;
        }
        if (!Sprite::Exists(value)) return false;
        TakePicture(value);
        return true;
    }

    // Builds the look anew from all open tags in the order of opening. A later colour overrides an
    // earlier one, and closing it brings the earlier one back with nothing to undo.
    void Renew() {
        RichText::Look look;
        for (const Open& open : open_) {
            if (open.name == "b") look.bold = true;
            if (open.name == "i") look.italic = true;
            if (open.name == "s") look.strike = true;
            if (open.name == "color") {
                look.tinted = true;
                look.color = Styles::ColorOf(open.value, {});
            }
            if (open.name == "size") {
                const std::string_view value = open.value;
                float number = 0;
                if (value.ends_with('%')) {
                    ReadNumber(value.substr(0, value.size() - 1), number);
                    // "150%" gives scale 1.5 and drops a fixed size set by an outer tag.
                    look.scale = number / 100;
                    look.size = 0;
                } else {
                    ReadNumber(value, number);
                    look.size = number;
                }
            }
        }
        current_ = IndexOf(look);
    }

    // Equal looks share one entry, so letters with the same tags carry the same index. The index
    // has 16 bits, which allows 65536 different looks.
    std::uint16_t IndexOf(const RichText::Look& look) {
        for (std::size_t i = 0; i < into_.looks.size(); ++i)
            if (into_.looks[i] == look) return std::uint16_t(i);
        into_.looks.push_back(look);
        return std::uint16_t(into_.looks.size() - 1);
    }

    RichText& into_;
    std::span<const Sprite> numbered_;
    std::vector<Open> open_;
    std::uint16_t current_ = 0;
};

// The picture of the emoji that stands there, with all that belongs to it: its skin, and others joined to it.
// `at` moves behind it. Empty for letters.
std::string TakeEmoji(std::string_view text, std::size_t& at) {
    constexpr char32_t kJoiner = 0x200D, kInColor = 0xFE0F;
    std::size_t next = at;
    char32_t before = NextLetter(text, next);
    // Letters outside these ranges can still be emoji if the sign for coloured display, U+FE0F,
    // follows; its three UTF-8 bytes are compared below.
    const bool isSign = (before >= 0x2300 && before < 0x2C00) || before >= 0x1F000;
    if (!isSign && !text.substr(next).starts_with("\xEF\xB8\x8F")) return {};  // most letters end here
    std::string name, found;
    // Looks for the longest sprite name made of lowercase hex codes joined by '-'. `found` and
    // `at` keep the last match while longer names are tried, so a failed attempt costs nothing.
    // Two flag letters, for instance, give "1f1e9-1f1ea".
    for (next = at; next < text.size();) {
        const char32_t letter = NextLetter(text, next);
        const bool isSkin = letter >= 0x1F3FB && letter <= 0x1F3FF && !name.empty();
        // Left out of the name but passed over along with the picture: 1F44D followed by skin
        // 1F3FD shows "1f44d" and takes up both. A skin tone standing first is a picture of its
        // own.
        if (isSkin || letter == kInColor) {
            if (!found.empty()) at = next;
            continue;
        }
        // Decides whether an unknown name may still grow: after the first letter, at a joiner or
        // behind one, and for tag letters from 0xE0000 on. Anything else ends the search, so
        // normal text after an emoji is not eaten.
        const bool mayGoOn = name.empty() || letter == kJoiner || before == kJoiner || letter >= 0xE0000;
        if (!name.empty()) name += '-';
        char code[8];
        name.append(code, std::to_chars(code, std::end(code), unsigned(letter), 16).ptr);
        before = letter;
        if (Sprite::Exists(name)) {
            found = name;
            at = next;
        } else if (!mayGoOn) {
            break;
        }
    }
    return found;
}

}  // namespace

// "a<b" gets the mark between a and <, and Parse then takes the < as a letter. Marks already in
// the words are dropped, or they would shield letters themselves.
std::string Literally(std::string_view words) {
    std::string literal;
    for (const char letter : words) {
        if (letter == kLiteral) continue;  // nobody writes that
        if (letter == '<') literal += kLiteral;
        literal += letter;
    }
    return literal;
}

RichText RichText::Parse(std::string_view text, bool tags, std::span<const Sprite> numbered) {
    RichText rich;
    Parser parser(rich, numbered);
    for (std::size_t at = 0; at < text.size();) {
        if (text[at] == kLiteral && at + 1 < text.size()) {
            // Steps over the mark, then reads the whole letter behind it, bypassing both the tag
            // and the emoji test.
            rich.Append(NextLetter(text, ++at), parser.Current());
            continue;
        }
        if (tags && text[at] == '<') {
            // Without a closing > or a known name, only the < itself is added as a letter below,
            // and reading goes on right behind it.
            const std::size_t end = text.find('>', at);
            if (end != text.npos && parser.Take(text.substr(at + 1, end - at - 1))) {
                at = end + 1;
                continue;
            }
        }
        if (const std::string emoji = TakeEmoji(text, at); !emoji.empty()) {
            parser.TakePicture(emoji);
            continue;
        }
        const char32_t letter = NextLetter(text, at);
        // Dropping '\r' turns Windows line ends into a plain '\n'. A kSprite in the input is
        // replaced, since its look would name no picture.
        if (letter != '\r') rich.Append(letter == kSprite ? 0xFFFD : letter, parser.Current());
    }
    return rich;
}

// Gives, for each thing shown, the index of its first code point: "a", an emoji with a skin tone
// and "b" give 0, 1, 3. Tags are not read here, so their letters count like others.
std::vector<std::size_t> ShownLetters(std::string_view text) {
    std::vector<std::size_t> shown;
    std::size_t letter = 0;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        shown.push_back(letter);
        if (TakeEmoji(text, at).empty()) NextLetter(text, at);
        letter += Utf8ToLetters(text.substr(start, at - start)).size();
    }
    return shown;
}

// The unseen letter becomes the start of the tag's name, so Take knows none and the text stays
// visible. Unlike the mark of Literally, it remains in the result.
std::string WithoutMeaning(std::string_view written) {
    constexpr std::string_view kUnseen = "\u2060";  // joins words and has no width
    std::string text;
    for (const char c : written) {
        text += c;
        if (c == '<') text += kUnseen;
    }
    return text;
}

// Malformed input gives U+FFFD and moves `at` by one byte only, so reading resumes at the next
// possible start. At the end of the text it returns 0 and still moves on, so callers check `at`
// first.
char32_t NextLetter(std::string_view text, std::size_t& at) {
    const auto byte = [&](std::size_t i) { return i < text.size() ? std::uint8_t(text[i]) : 0; };
    const std::uint8_t first = byte(at++);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 && first < 0xF8 ? 3 : first >= 0xE0 && first < 0xF0 ? 2 : first >= 0xC2 && first < 0xE0 ? 1 : 0;
    if (more == 0) return 0xFFFD;
    // Keeps the payload bits of the first byte: 5, 4 or 3 of them for 1, 2 or 3 bytes to follow.
    // E2 82 AC begins with 2, becomes 0x82 and then 0x20AC.
    char32_t letter = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        if ((byte(at + i) & 0xC0) != 0x80) return 0xFFFD;
        letter = letter << 6 | (byte(at + i) & 0x3F);
    }
    const char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    // Refuses letters written with more bytes than needed, values beyond Unicode and halves of
    // UTF-16 pairs.
    if (letter < smallest[more] || letter > 0x10FFFF || (letter >= 0xD800 && letter < 0xE000)) return 0xFFFD;
    at += more;
    return letter;
}

std::u32string Utf8ToLetters(std::string_view text) {
    std::u32string letters;
    for (std::size_t at = 0; at < text.size();) letters.push_back(NextLetter(text, at));
    return letters;
}

// Reverses NextLetter for valid letters: 0x20AC becomes E2 82 AC. Values are not checked here, so
// half of a UTF-16 pair is written as three bytes that NextLetter refuses.
std::string LettersToUtf8(std::u32string_view letters) {
    std::string text;
    for (char32_t c : letters) {
        if (c < 0x80) {
            text += char(c);
        } else if (c < 0x800) {
            text += char(0xC0 | c >> 6);
            text += char(0x80 | (c & 0x3F));
        } else if (c < 0x10000) {
            text += char(0xE0 | c >> 12);
            text += char(0x80 | (c >> 6 & 0x3F));
            text += char(0x80 | (c & 0x3F));
        } else {
            text += char(0xF0 | c >> 18);
            text += char(0x80 | (c >> 12 & 0x3F));
            text += char(0x80 | (c >> 6 & 0x3F));
            text += char(0x80 | (c & 0x3F));
        }
    }
    return text;
}

}  // namespace talmo
