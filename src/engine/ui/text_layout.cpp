/*
 * Lays out a marked-up text: it measures the letters, breaks them into lines and gives glyphs and
 * inline pictures their coordinates. LayOutText hands the parsed text to a Layouter, whose
 * constructor shapes it once, in shares of the letter size, so that many sizes and widths can be
 * tried by breaking lines anew. Run settles the size, breaks, perhaps evens out the lines and
 * places them. The lines kept in between belong to the latest break, so a search has to end with a
 * break at the values it chose. What still doesn't fit goes to LayOutStart, which looks for the
 * longest beginning that does.
 */
#include "engine/ui/text_layout.h"

#include "engine/ui/font.h"
#include "engine/ui/rich_text.h"

namespace talmo {
namespace {

constexpr float kSpriteSize = 1.2f;     // an inline picture, in shares of the letter size
constexpr float kSpriteFoot = -0.22f;
constexpr float kSlant = 0.2f;

bool IsBlank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }
bool BreaksAnywhere(char32_t c) {  // scripts without blanks between words
    return (c >= 0x0E00 && c < 0x0F00) || (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xAC00 && c < 0xD7B0) ||
           (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0);
}

// Small kana and closing signs stay with what they follow, opening ones with what they begin. So do French's " !" and a dash.
constexpr std::u32string_view kOpening = U"([{«“‘「『（［｛〔〈《【〖", kClosing = U"!?:;,.%)]}»”’…–—、。，．・：；？！‥」』）］｝〕〉》】〗〜％";
constexpr std::u32string_view kFollowing = U"々ーｰぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";

bool IsOneOf(std::u32string_view signs, char32_t c) { return signs.find(c) != signs.npos; }
bool IsHiragana(char32_t c) { return c >= 0x3041 && c < 0x30A0; }
bool IsKatakana(char32_t c) { return (c >= 0x30A0 && c < 0x3100) || (c >= 0xFF66 && c < 0xFFA0); }
bool IsKana(char32_t c) { return IsHiragana(c) || IsKatakana(c); }

// Japanese has no blanks, but hiragana end what belongs together: 穴に|落ちたら|終了. を always does; お and ご begin a word.
bool BeginsPhrase(std::u32string_view text, std::size_t at) {
    // Reads the letter before `at`, so `at` must be 1 or more.
    const auto isPrefix = [](char32_t c) { return c == U'お' || c == U'ご'; };
    const char32_t before = text[at - 1], next = text[at];
    if (before == U'を' || IsOneOf(kClosing, before) || IsOneOf(kOpening, next)) return true;
    // A prefix is judged by what follows it: in は|お金 the 金 counts, and the phrase begins at お.
    // Between お and 金 there is no beginning, as `before` is then a prefix itself.
    const char32_t word = isPrefix(next) && at + 1 < text.size() ? text[at + 1] : next;
    return IsHiragana(before) && !isPrefix(before) && !IsHiragana(word);
}

// Where a line may end: the later in this list, the better.
enum class Joint { None, InWord, InPhrase, Hyphen, Free };

// Rates the place between the letters at - 1 and at; `at` lies from 1 to the last letter. The
// order of the tests matters, since the first that applies decides.
Joint JointBefore(std::u32string_view text, std::size_t at, bool isJapanese) {
    const char32_t before = text[at - 1], next = text[at];
    // Must precede the test for blanks: in "oui !" the blank would otherwise allow a line that
    // begins with "!".
    if (IsOneOf(kClosing, next) || IsOneOf(kFollowing, next) || IsOneOf(kOpening, before)) return Joint::None;
    if (IsBlank(before)) return Joint::Free;
    if (before == '-' && !IsBlank(next)) return Joint::Hyphen;
    // Two letters of scripts that use blanks hold together. If just one of them breaks anywhere,
    // as in a Latin word beside a Chinese one, the line may end between them.
    if (!BreaksAnywhere(before) && !BreaksAnywhere(next)) return Joint::None;
    if (!isJapanese || BeginsPhrase(text, at)) return Joint::Free;
    // Katakana often spell one long word, so a break between two of them is the worst that is
    // still allowed.
    return IsKatakana(before) && IsKatakana(next) ? Joint::InWord : Joint::InPhrase;
}

// Which one font shall write. A sign may stand in another one than its word.
bool IsSameWord(char32_t before, char32_t c) {
    // A script of 0 marks signs. They never count as part of a word here, so FacesOf asks for the
    // font of each one separately.
    const auto isLetter = [](char32_t one) { return Fonts::ScriptOf(one) != 0; };
    return isLetter(before) && isLetter(c) && BreaksAnywhere(before) == BreaksAnywhere(c);
}

bool IsLatin(char32_t c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= 0xC0 && c < 0x250) || (c >= 0x1E00 && c < 0x1F00);
}

// Letters that are joined in one go: one look, font, script and direction.
struct JoinedLetters {
    int first, count;
    // The face is -1 for a picture. An odd level is read from right to left.
    int face, level;
    bool beginsRight;  // its paragraph does
    std::vector<Fonts::PlacedGlyph> glyphs;  // from left to right
};

// Shapes in the constructor, then breaks lines as often as Run needs. It keeps references to the
// request and the parsed text, so both must outlive it.
class Layouter {
public:
    // One kana anywhere makes the whole text Japanese, and its breaks are then rated by phrases.
    // Chinese has none and may break between any two signs that JointBefore doesn't hold together.
    Layouter(const TextRequest& request, const RichText& rich)
        : request_(request), rich_(rich), isJapanese_(std::ranges::any_of(rich.letters, IsKana)) {
        Shape();
    }

    TextLayout Run() {
        float size = request_.size;
        if (request_.minSize > 0 && request_.minSize < size && !Fits(size)) {
            // Halves the range, with `high` known not to fit. From 20 to 44 that takes six tries,
            // the gap shrinking from 24 to 0.375. The smallest size itself isn't tested: if
            // nothing above it fits, it is used as it is.
            float low = request_.minSize, high = size;  // half a unit is finer than one sees
            while (high - low > 0.5f) {
                const float middle = (low + high) / 2;
                (Fits(middle) ? low : high) = middle;
            }
            size = low;
        }
        // The last try may have been at another size, and Fits leaves its lines behind.
        Break(size);
        const bool isLabel = request_.align == TextAlign::Center || request_.minSize > 0;
        if (request_.wrap && isLabel && lines_.size() > 1) EvenOut(size);
        return Place(size);
    }

private:
    struct Line {
        int first, end;   // letters, without the line's own end
        float width = 0;
        float height = 0; // in units
        float ascent = 0;
    };

    // A look's fixed size wins over its scale. Such letters stay as they are while Run tries
    // smaller sizes.
    float SizeOf(int letter, float size) const {
        if (letter < 0) return size;  // nothing is left of a cut text
        const RichText::Look& look = rich_.LookOf(letter);
        return look.size > 0 ? look.size : look.scale * size;
    }

    void Shape() {
        const std::u32string& text = rich_.letters;
        advances_.assign(text.size(), 0);
        // Runs up to and including the text's length, so a text that ends in a line end gets an
        // empty last paragraph, as it does in Break. The line end itself belongs to no run and
        // keeps an advance of 0.
        for (int first = 0; first <= int(text.size());) {
            const std::size_t end = std::min(text.find(U'\n', first), text.size());
            ShapeParagraph(first, int(end));
            first = int(end) + 1;
        }
    }

    void ShapeParagraph(int first, int end) {
        const std::u32string& text = rich_.letters;
        const std::vector<signed char> levels = Fonts::Directions(std::u32string_view(text).substr(first, end - first));
        const bool beginsRight = Fonts::BeginsRight(levels);
        // Levels count from the paragraph's start, not the text's. An empty list means that all is
        // read from left to right.
        const auto levelOf = [&](int letter) { return levels.empty() ? 0 : int(levels[letter - first]); };
        const std::vector<int> faces = FacesOf(first, end);
        // The last script seen in the current run. Signs have none and join either side, but don't
        // reset it: letters, a sign and letters of the same script make one run, while another
        // script after the sign begins a new one.
        unsigned script = 0;
        for (int at = first; at < end; ++at) {
            const int face = faces[std::size_t(at - first)];
            const unsigned own = Fonts::ScriptOf(text[at]);
            // Runs never reach over a paragraph's start, and a picture, having no face, is always
            // a run of its own.
            const bool joins = at > first && !runs_.empty() && runs_.back().face == face && face >= 0 &&
                runs_.back().level == levelOf(at) && (!own || !script || own == script) &&
                rich_.lookOf[at] == rich_.lookOf[at - 1];
            if (joins) {
                ++runs_.back().count;
                if (own) script = own;
            } else {
                runs_.push_back({at, 1, face, levelOf(at), beginsRight, {}});
                script = own;
            }
        }
        for (JoinedLetters& run : runs_) {
            // Runs of earlier paragraphs are shaped already. A second time would double their
            // glyphs and advances.
            if (run.first < first) continue;
            if (run.face < 0) run.glyphs.push_back({0, run.first, kSpriteSize, 0, 0});
            else Fonts::Shape(text, run.first, run.count, run.face, run.level & 1, run.glyphs);
            // A letter may have several glyphs, whose advances add up. One that was merged into
            // another's glyph gets none and keeps 0.
            for (const Fonts::PlacedGlyph& glyph : run.glyphs) advances_[glyph.character] += glyph.advance;
        }
    }

    // Of each letter; -1 for pictures. Blanks stay with the font of the letters before them.
    std::vector<int> FacesOf(int first, int end) const {
        const std::u32string_view text = rich_.letters;
        const auto isBold = [&](int at) { return rich_.LookOf(at).bold || request_.bold; };
        // Pictures keep this -1, as the loop passes over them.
        std::vector<int> faces(std::size_t(end - first), -1);
        for (int at = first; at < end;) {
            if (text[at] == RichText::kSprite) {
                ++at;
                continue;
            }
            int next = at + 1;
            while (next < end && IsSameWord(text[next - 1], text[next]) && isBold(next) == isBold(at)) ++next;
            int* const into = &faces[std::size_t(at - first)];
            // Right behind a picture there is no font to take over, so the blank is looked up like
            // any other sign.
            if (IsBlank(text[at]) && at > first && into[-1] >= 0 && isBold(at - 1) == isBold(at)) *into = into[-1];
            else Fonts::FacesFor(text.substr(at, next - at), isBold(at), into);
            at = next;
        }
        JoinLatinWords(first, faces);
        return faces;
    }

    // A word with a letter that the first font lacks takes the other Latin ones along: beside each other they'd look uneven.
    void JoinLatinWords(int first, std::vector<int>& faces) const {
        // Gathers the paragraph's Latin letters as if they were one word and asks for their fonts
        // together. Letters that are bold by their look are left out, as the question is put with
        // the request's weight alone.
        std::u32string letters;
        std::vector<std::size_t> places;
        for (std::size_t i = 0; i < faces.size(); ++i) {
            const int at = first + int(i);
            if (!IsLatin(rich_.letters[at]) || rich_.LookOf(at).bold) continue;
            letters += rich_.letters[at];
            places.push_back(i);
        }
        // Also true if there are no places at all, so places[0] is read only when it exists.
        if (std::ranges::all_of(places, [&](std::size_t place) { return faces[place] == faces[places[0]]; })) return;
        std::vector<int> joined(letters.size());
        Fonts::FacesFor(letters, request_.bold, joined.data());
        for (std::size_t i = 0; i < places.size(); ++i) faces[places[i]] = joined[i];
    }

    // Letters without an advance get no letter spacing either. The spacing goes by the text's
    // size, not by the letter's own.
    float Advance(int letter, float size) const {
        return advances_[letter] == 0 ? 0 : advances_[letter] * SizeOf(letter, size) + request_.letterSpacing * size;
    }

    // Breaks the lines at this size and leaves them in place, so it changes what Place would see.
    bool Fits(float size) {
        Break(size);
        float height = 0;
        for (const Line& line : lines_) {
            // Even wrapped lines can be too wide, since each takes at least one letter.
            if (request_.width > 0 && line.width > request_.width + 0.01f) return false;
            height += line.height;
        }
        // A torn word counts as not fitting, so the text shrinks before a word is split. A single
        // line may be up to 35% higher than the area: with a height of 40, up to 54.
        return !(request_.height > 0 && lines_.size() > 1 && height > request_.height + 0.01f) && !tornWord_ &&
               !(request_.height > 0 && lines_.size() == 1 && height > request_.height * 1.35f);
    }

    void Break(float size) { Break(size, request_.wrap && request_.width > 0 ? request_.width + 0.01f : 1e30f); }

    // A label's lines are about equally long, so that no word is left alone on the last one.
    void EvenOut(float size) {
        // Looks for the narrowest room that needs no more lines than now. `high` always keeps to
        // that number, and `low` never goes below half the width. With a width of 400 and a size
        // of 40 the gap falls from 200 to about 6 in five tries.
        const std::size_t lines = lines_.size();
        if (tornWord_ || request_.width <= 0) return;
        float low = request_.width / 2, high = request_.width + 0.01f;
        while (high - low > size / 4) {
            const float middle = (low + high) / 2;
            Break(size, middle);
            (lines_.size() > lines || tornWord_ ? low : high) = middle;
        }
        // The last try may have been one that failed, so the lines are broken once more with the
        // room that is known to do.
        Break(size, high);
    }

    // Fills each line up to the first letter that sticks out, then goes back to the best joint
    // passed. Each turn uses up at least one letter, unless the paragraph is empty, which gives
    // one empty line.
    void Break(float size, float room) {
        const std::u32string& text = rich_.letters;
        lines_.clear();
        tornWord_ = false;
        for (int first = 0; first <= int(text.size());) {
            const int end = int(std::min(text.find(U'\n', first), text.size()));
            do {
                float width = 0;
                int at = first, breakAt = first;
                Joint best = Joint::None;
                for (; at < end; ++at) {
                    const Joint joint = at > first ? JointBefore(text, std::size_t(at), isJapanese_) : Joint::None;
                    // Among equal joints the last one wins, but a better one further back beats a
                    // nearer, worse one. If the room ends within "known" in "a well-known", the
                    // line ends after "a ", not after the hyphen.
                    if (joint != Joint::None && joint >= best) {
                        best = joint;
                        breakAt = at;
                    }
                    width += Advance(at, size);
                    // Blanks may stick out, as AddLine drops them at a broken line's end. The
                    // first letter always stays, or the loop wouldn't advance.
                    if (width > room && !IsBlank(text[at]) && at > first) break;
                }
                int next = at;
                // Only a line that ran out of room stops before `end`. Without any joint it is cut
                // right before the letter that stuck out. Joints within a word or phrase count as
                // torn too.
                if (at < end) {
                    if (best != Joint::None) next = breakAt;
                    if (best < Joint::Hyphen) tornWord_ = true;
                }
                AddLine(first, next, next < end, size);
                first = next;
            } while (first < end);
            first = end + 1;
        }
    }

    // Only a broken line loses its blanks at the end; a paragraph's last line keeps them and their
    // width.
    void AddLine(int first, int end, bool broken, float size) {
        if (broken)
            while (end > first && IsBlank(rich_.letters[end - 1])) --end;
        Line line{first, end};
        // An empty line is as high as the line end it stands for, or the text's last letter if it
        // lies behind that. An empty text gives -1, which SizeOf takes for the plain size.
        float largest = first == end ? SizeOf(std::min(first, int(rich_.letters.size()) - 1), size) : 0;
        for (int at = first; at < end; ++at) {
            line.width += Advance(at, size);
            largest = std::max(largest, SizeOf(at, size));
        }
        // Spacing lies between letters, so the one behind the last letter isn't part of the width.
        if (line.width > 0) line.width -= request_.letterSpacing * size;
        line.ascent = Fonts::Line().ascent * largest;
        // Line spacing counts from the second line on. Place works out the plain height again from
        // the ascent and puts the rest above the letters: 50 units at a spacing of 1.2 make 60, of
        // which 10 lie on top.
        line.height = Fonts::Line().Height() * largest * (lines_.empty() ? 1 : request_.lineSpacing);
        lines_.push_back(line);
    }

    TextLayout Place(float size) {
        TextLayout layout;
        layout.fontSize = size;
        layout.torn = tornWord_;
        for (const Line& line : lines_) {
            layout.size.x = std::max(layout.size.x, line.width);
            layout.size.y += line.height;
        }
        // Without a width, the lines are aligned within the widest of them.
        const float room = request_.width > 0 ? request_.width : layout.size.x;
        const float free = request_.height > 0 ? request_.height - layout.size.y : 0;
        // y grows upwards, so moving down is negative. A text 60 high in an area of 100 starts at
        // -20 in the middle and at -40 at the bottom. If it is too high, `free` is negative and it
        // sticks out above.
        float top = request_.anchor == TextAnchor::Top ? 0 : request_.anchor == TextAnchor::Middle ? -free / 2 : -free;
        for (const Line& line : lines_) {
            const float spare = room - line.width;
            TextLine placed;
            const bool isRight = request_.align == TextAlign::Right || (request_.align == TextAlign::Start && BeginsRight(line));
            placed.left = request_.align == TextAlign::Center ? spare / 2 : isRight ? spare : 0;
            placed.width = line.width;
            // Room between lines lies above them.
            placed.baseline = top - (line.height - Fonts::Line().Height() / Fonts::Line().ascent * line.ascent) - line.ascent;
            placed.first = int(layout.characters.size());
            PlaceLine(line, placed, int(layout.lines.size()), size, layout);
            placed.count = int(layout.characters.size()) - placed.first;
            layout.lines.push_back(placed);
            top -= line.height;
        }
        return layout;
    }

    // Goes by the first run that touches the line. A line without any, such as an empty one,
    // counts as beginning on the left.
    bool BeginsRight(const Line& line) const {
        const auto run = std::ranges::find_if(
            runs_, [&](const JoinedLetters& one) { return one.first < line.end && one.first + one.count > line.first; });
        return run != runs_.end() && run->beginsRight;
    }

    void PlaceLine(const Line& line, const TextLine& placed, int number, float size, TextLayout& layout) const {
        float x = placed.left;
        for (const JoinedLetters* run : InReadingOrder(line))
            for (const Fonts::PlacedGlyph& glyph : run->glyphs) {
                // A run may go on over several lines; each takes only its own glyphs. Blanks that
                // AddLine dropped are left out here too.
                if (glyph.character < line.first || glyph.character >= line.end) continue;
                const RichText::Look& look = rich_.LookOf(glyph.character);
                const float own = SizeOf(glyph.character, size);
                TextCharacter character;
                character.index = glyph.character;
                character.line = number;
                character.face = run->face;
                character.glyph = glyph.glyph;
                character.sprite = look.sprite;
                character.size = own;
                character.baseline = placed.baseline;
                character.tinted = look.tinted;
                character.color = look.color;
                character.left = x;
                // Has to follow the same rule as Advance, or the letters wouldn't fill the width
                // that the line was measured with.
                character.advance = glyph.advance * own + (glyph.advance > 0 ? request_.letterSpacing * size : 0);
                character.slant = look.italic ? kSlant : 0;
                RectArea box = run->face < 0 ? RectArea{0, kSpriteFoot, kSpriteSize, kSpriteSize}
                                             : Fonts::Extent(run->face, glyph.glyph);
                // Blanks have no box but are still recorded, so that their place on the line is
                // known.
                character.visible = box.width > 0;
                const float left = x + (glyph.x + box.x) * own, right = left + box.width * own;
                const float bottom = placed.baseline + (glyph.y + box.y) * own, top = bottom + box.height * own;
                // Leans around the baseline: a corner 30 above it moves 6 to the right, one 10
                // below it moves 2 to the left.
                const float leanBottom = (bottom - placed.baseline) * character.slant;
                const float leanTop = (top - placed.baseline) * character.slant;
                character.corners = {Vec3(left + leanBottom, bottom, 0), Vec3(left + leanTop, top, 0),
                                     Vec3(right + leanTop, top, 0), Vec3(right + leanBottom, bottom, 0)};
                if (look.strike) {
                    const float y = placed.baseline + 0.27f * own;
                    // The comparison can be exact, since the strike's right end and x come from
                    // the same sum. Letters of another size have their strike at another height
                    // and begin a new one.
                    if (!layout.strikes.empty() && layout.strikes.back().right == x && layout.strikes.back().y == y)
                        layout.strikes.back().right = x + character.advance;
                    else
                        layout.strikes.push_back({x, x + character.advance, y, 0.09f * own, look.color, look.tinted});
                }
                x += character.advance;
                layout.characters.push_back(std::move(character));
            }
    }

    // Stretches of higher levels are turned round, highest first.
    std::vector<const JoinedLetters*> InReadingOrder(const Line& line) const {
        // The runs are kept in the order of the text. What is returned points into runs_, which
        // doesn't change after shaping.
        std::vector<const JoinedLetters*> runs;
        int highest = 0;
        for (const JoinedLetters& run : runs_)
            if (run.first < line.end && run.first + run.count > line.first) {
                runs.push_back(&run);
                highest = std::max(highest, run.level);
            }
        // With levels 0, 1, 2, 1 for A, B, C, D, level 2 turns only C, and level 1 turns B C D,
        // which gives A D C B. Glyphs within a run already stand from left to right.
        for (int level = highest; level > 0; --level)
            for (std::size_t i = 0; i < runs.size();) {
                std::size_t end = i;
                while (end < runs.size() && runs[end]->level >= level) ++end;
                std::reverse(runs.begin() + i, runs.begin() + end);
                // The run at `end` has a lower level, so it can be passed over.
                i = end + 1;
            }
        return runs;
    }

    const TextRequest& request_;
    const RichText& rich_;
    const bool isJapanese_;
    std::vector<JoinedLetters> runs_;
    std::vector<float> advances_;  // of each letter, in shares of its size
    std::vector<Line> lines_;
    bool tornWord_ = false;
};

// A single line passes whatever its height, and an area side of 0 sets no limit.
bool FitsInto(const TextRequest& request, const TextLayout& layout) {
    return (request.width <= 0 || layout.size.x <= request.width + 0.01f) &&
           (request.height <= 0 || layout.lines.size() < 2 || layout.size.y <= request.height + 0.01f);
}

// As many letters as fit, together with the dots that stand for the rest.
TextLayout LayOutStart(const TextRequest& request, const RichText& whole) {
    // Letters are dropped only at the smallest size allowed. With minSize at 0, Run doesn't search
    // for a size again at every try.
    TextRequest smallest = request;
    if (request.minSize > 0) smallest.size = request.minSize;
    smallest.minSize = 0;
    // Each try cuts a fresh copy, as cutting can't be undone.
    const auto start = [&](std::size_t count) {
        RichText rich = whole;
        rich.Cut(count);
        // Blanks go first, so that six letters of "Hello world" become "Hello…" with no gap.
        if (request.overflow == TextOverflow::Dots) {
            while (!rich.letters.empty() && IsBlank(rich.letters.back())) rich.Cut(rich.letters.size() - 1);
            // The dots look like the last letter kept, or take the first look if none is left.
            rich.Append(0x2026, rich.lookOf.empty() ? 0 : rich.lookOf.back());
        }
        return Layouter(smallest, rich).Run();
    };
    std::size_t low = 0, high = whole.letters.size();
    while (low < high) {
        // Rounds up: with low 4 and high 5, rounding down would try 4 for ever. The search relies
        // on a shorter beginning fitting whenever a longer one does.
        const std::size_t middle = (low + high + 1) / 2;
        if (FitsInto(request, start(middle))) low = middle;
        else high = middle - 1;
    }
    // May be no letters at all, which is taken even if the dots alone don't fit.
    TextLayout layout = start(low);
    layout.complete = false;
    return layout;
}

}  // namespace

TextLayout LayOutText(const TextRequest& request) {
    const RichText rich = RichText::Parse(request.text, request.tags, request.sprites);
    // An empty text has no lines and a size of 0, but still tells its font size.
    if (rich.letters.empty()) {
        TextLayout layout;
        layout.fontSize = request.size;
        return layout;
    }
    TextLayout layout = Layouter(request, rich).Run();
    // Only after Run has tried smaller sizes are letters given up.
    if (request.overflow != TextOverflow::Show && !FitsInto(request, layout)) return LayOutStart(request, rich);
    return layout;
}

Vec2 MeasureText(const TextRequest& request) { return LayOutText(request).size; }

RectArea TextLayout::Bounds() const {
    // Starts inside out, so that any corner replaces both ends. If nothing visible was found, it
    // stays that way and the result is an empty area.
    Vec2 low(1e30f), high(-1e30f);
    for (const TextCharacter& character : characters) {
        if (!character.visible) continue;
        for (const Vec3& corner : character.corners) {
            low = glm::min(low, Vec2(corner));
            high = glm::max(high, Vec2(corner));
        }
    }
    return low.x > high.x ? RectArea{} : RectArea{low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace talmo
