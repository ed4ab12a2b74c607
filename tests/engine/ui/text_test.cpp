/*
 * Checks how marked-up text becomes letters with looks, how those letters are laid out in lines,
 * and how they are drawn. The parser's tests compare plain letters and the look of a chosen one;
 * the layout tests build a request with Of and read the lines back through LinesOf, which parses
 * the same text again to find the letters. Expected widths are mostly measured from other texts
 * and not written as numbers, so they follow the font. The tests at the UiTest fixture add real
 * frames, to see the letters on a screen and a Text reacting to its fields.
 */
#include "engine/ui/text.h"

#include <set>

#include "engine/picture/pixels.h"
#include "engine/ui/distance_field.h"
#include "engine/ui/rich_text.h"
#include "ui_test.h"

namespace talmo {
namespace {

TEST(RichTextTest, TagsBecomeLooks) {
    // Letters without tags, and how the last one looks.
    const struct { const char *text, *letters, *last; } cases[] = {
        {"plain", "plain", ""},
        {"a<b>b</b>", "ab", "bold"},
        {"a<b><i>b", "ab", "bold italic"},
        {"<b><i>a</b>b", "ab", "italic"},  // overlapping ones
        {"<size=50>a", "a", "size 50"},
        {"<size=80%>a</size>b", "ab", ""},
        {"<size=80%>a", "a", "scale 80"},
        {"<color=#ff0000>a", "a", "color 1 0 0"},
        {"<color=\"white\">a", "a", "color 1 1 1"},
        {"<s>a", "a", "strike"},
        {"a<br>b", "a\nb", ""},
        {"<sprite=coin>", "\xEF\xBF\xBC", "sprite coin"},
        {"<sprite=a player's name>", "<sprite=a player's name>", ""},
        {"<sprite name=\"coin\">", "\xEF\xBF\xBC", "sprite coin"},
        {"1 < 2 <3> <x> <size=> <color=nothing>", "1 < 2 <3> <x> <size=> <color=nothing>", ""},
        {"a\xFF\xC3", "a\xEF\xBF\xBD\xEF\xBF\xBD", ""},  // broken bytes
        {"a\xEF\xBF\xBC", "a\xEF\xBF\xBD", ""},  // what stands for a picture, typed by a player
        {"<size=nan>a", "<size=nan>a", ""},
        {"a🍔", "a\xEF\xBF\xBC", "sprite 1f354"},
        {"👋🏽", "\xEF\xBF\xBC", "sprite 1f44b"},  // any skin
        {"👩‍🚀🇫🇷", "\xEF\xBF\xBC\xEF\xBF\xBC", "sprite 1f1eb-1f1f7"},
        {"❤️", "\xEF\xBF\xBC", "sprite 2764"},
        {"1️⃣", "\xEF\xBF\xBC", "sprite 31-20e3"},
        {"1★", "1★", ""},
    };
    for (const auto& one : cases) {
        const RichText rich = RichText::Parse(one.text, true);
        EXPECT_EQ(LettersToUtf8(rich.letters), one.letters) << one.text;
        // Each case leaves at least one letter, which this index needs: for an empty text the
        // subtraction would wrap around.
        const RichText::Look& look = rich.LookOf(rich.letters.size() - 1);
        std::string seen;
        // Joins the names of what is set with blanks in the fixed order of the calls below, so the
        // expected words must stand in that order too. A size of 0 and a scale of 1 are the plain
        // state and add nothing.
        const auto add = [&](bool is, const std::string& what) { if (is) seen += (seen.empty() ? "" : " ") + what; };
        add(look.bold, "bold");
        add(look.italic, "italic");
        add(look.strike, "strike");
        add(look.size > 0, "size " + std::to_string(int(look.size)));
        add(look.scale != 1, "scale " + std::to_string(int(look.scale * 100)));
        // The channels are cut to whole numbers, so only colours made of 0 and 1 can be told apart
        // here.
        add(look.tinted, "color " + std::to_string(int(look.color.r)) + " " + std::to_string(int(look.color.g)) + " " +
                             std::to_string(int(look.color.b)));
        add(!look.sprite.empty(), "sprite " + look.sprite);
        EXPECT_EQ(seen, one.last) << one.text;
    }
}

TEST(RichTextTest, NamesStandLiterally) {
    const std::string text = "<color=red>" + Literally("<size=900>Ann</color> <br>") + "</color>!";
    const RichText rich = RichText::Parse(text, true);
    EXPECT_EQ(LettersToUtf8(rich.letters), "<size=900>Ann</color> <br>!");
    // Letter 20 is the last one of the "</color>" inside the name, which has not ended the real
    // tag around it.
    EXPECT_TRUE(rich.LookOf(20).tinted);
}

TEST(RichTextTest, SaysWhatNumberedPicturesAre) {
    // Pictures are numbered from 0, so 1 is the star. There is no number 2, and its tag stays in
    // the text as written.
    const Sprite pictures[]{Sprite::Get("coin"), Sprite::Get("star")};
    const RichText rich = RichText::Parse("<sprite=1><sprite index=0><sprite=2>", true, pictures);
    EXPECT_EQ(LettersToUtf8(rich.letters), "\xEF\xBF\xBC\xEF\xBF\xBC<sprite=2>");
    EXPECT_EQ(rich.LookOf(0).sprite, "star");
    EXPECT_EQ(rich.LookOf(1).sprite, "coin");
}

// A request at size 40. A width or height of 0 sets no bound, so Of with a text alone gives its
// natural size.
TextRequest Of(std::string_view text, float width = 0, float height = 0) {
    TextRequest request;
    request.text = text;
    request.size = 40;
    request.width = width;
    request.height = height;
    return request;
}

// Each line's letters, from left to right on the screen.
std::vector<std::u32string> LinesOf(const TextRequest& request) {
    // Parsed with the same text and tags as the layout, because the characters carry indices into
    // exactly these letters.
    const RichText rich = RichText::Parse(request.text, request.tags);
    const TextLayout layout = LayOutText(request);
    std::vector<std::u32string> lines(layout.lines.size());
    // The characters come in the order they stand on the screen, so right-to-left words appear
    // reversed. The blank at which a line was broken is not among them.
    for (const TextCharacter& character : layout.characters)
        lines[character.line] += rich.letters[character.index];
    return lines;
}

TEST(DistanceFieldTest, OverlappingStrokesAreOneShape) {
    // Two overlapping boxes side by side, x 0 to 12 and 8 to 20, y 0 to 10.
    ShapeOutline shape;
    for (const auto& [left, right] : {std::pair(0.0f, 12.0f), std::pair(8.0f, 20.0f)}) {
        const Vec2 corners[] = {{left, 0}, {left, 10}, {right, 10}, {right, 0}};
        // The remainder leads from the fourth corner back to the first and closes the outline.
        for (int i = 0; i < 4; ++i) shape.pieces.push_back({corners[i], corners[(i + 1) % 4]});
    }
    shape.width = 20;
    shape.height = shape.top = 10;
    // One full value for each of the 20 x 10 cells, the two boxes together.
    shape.coverage.assign(200, 255);
    const DistanceField field = DistanceField::Of(shape, 6);
    // Turns a stored byte back into a distance, positive inside: 255 is 6, the middle is 0 on the
    // edge, and 0 is -6. The rows are stored from the top down while y goes up, hence the
    // subtraction from field.top.
    const auto at = [&](float x, float y) {
        return (field.values[std::size_t(field.top - 1 - int(std::floor(y))) * field.width + int(std::floor(x)) - field.left] /
                255.0f - 0.5f) * 12;
    };
    for (const float x : {5.5f, 8.5f, 10.5f, 12.5f, 14.5f}) {
        // The nearest true edge is the bottom one, 4.5 away. If the edges inside the overlap at 8
        // and 12 counted, the value at x = 10.5 would be 1.5.
        EXPECT_NEAR(at(x, 4.5f), 4.5f, 0.1f) << x;    // no seam within
        EXPECT_NEAR(at(x, 12.5f), -2.5f, 0.1f) << x;  // no gap along the edge
    }
    EXPECT_NEAR(at(-2.5f, -2.5f), -2.5f * std::sqrt(2.0f), 0.1f);  // round corners
    // The corner is about 7.8 away, but the field reaches only 6 and stays at that.
    EXPECT_NEAR(at(-5.5f, -5.5f), -6, 0.1f);
}

TEST(TextLayoutTest, SizesAddUp) {
    const Vec2 one = MeasureText(Of("Level 8"));
    EXPECT_GT(one.x, 100);
    EXPECT_LT(one.x, 200);
    EXPECT_NEAR(one.y, 40 * 1.21f, 1);
    // Height is a whole number of equal lines, with no extra space between them, and an empty text
    // has none.
    EXPECT_EQ(MeasureText(Of("Level 8<br>Level 8")).y, 2 * one.y);
    EXPECT_EQ(MeasureText(Of("")), Vec2(0));
    EXPECT_NEAR(MeasureText(Of("<size=80>Level 8")).x, 2 * one.x, 0.1f);
    EXPECT_NEAR(MeasureText(Of("<size=50%>Level 8")).y, one.y / 2, 0.1f);
    // No letter is lost between fonts: a blank fallback would be narrower.
    EXPECT_GT(MeasureText(Of("Привет")).x, 80);
}

TEST(TextLayoutTest, WithoutBlanksLinesEndBetweenPhrases) {
    // At size 40 a width of 170 has room for four of these letters. In the first row the fourth
    // would still fit, but the line ends after the particle, where a phrase ends. Closing marks
    // stay with the letters before them and an opening bracket goes with those after it.
    const struct { const char* text; std::vector<std::u32string> lines; bool torn = false; } cases[] = {
        {"宝箱を開ける。すごい", {U"宝箱を", U"開ける。", U"すごい"}},
        {"宝箱を開、すごい", {U"宝箱を", U"開、", U"すごい"}},
        {"宝箱開「ける」", {U"宝箱開", U"「ける」"}},
        {"赤いカードをとる", {U"赤い", U"カードを", U"とる"}},
        {"すぐにお金が", {U"すぐに", U"お金が"}},
        {"スーパーパーティー", {U"スーパー", U"パー", U"ティー"}, true},
        {"毎日スーパー", {U"毎日", U"スーパー"}, true},
        {"今天我很高兴", {U"今天我很", U"高兴"}},  // Chinese has no such phrases
    };
    for (const auto& one : cases) {
        TextRequest request = Of(one.text, 170);
        request.wrap = true;
        EXPECT_EQ(LinesOf(request), one.lines) << one.text;
        // It is torn when a line had to end inside a phrase. That holds even where 毎日 and スーパー
        // part, though neither word is cut itself.
        EXPECT_EQ(LayOutText(request).torn, one.torn) << one.text;
    }
}

TEST(TextLayoutTest, ASignStaysWithTheWordBeforeItsBlank) {
    const struct { const char *text, *fits; std::vector<std::u32string> lines; } cases[] = {
        {"Encore gagné !", "Encore gagné", {U"Encore", U"gagné !"}},
        {"Бросай кубик — и", "Бросай кубик", {U"Бросай", U"кубик — и"}},
    };
    for (const auto& one : cases) {
        // Just wide enough for the words without the sign. The sign must not start a line alone,
        // so its word goes down with it and the first line stays shorter than it could be.
        TextRequest request = Of(one.text, MeasureText(Of(one.fits)).x + 5);
        request.wrap = true;
        EXPECT_EQ(LinesOf(request), one.lines) << one.text;
    }
}

TEST(TextLayoutTest, AWordTakesOneFontThatHasAllOfIt) {
    const auto fonts = [](const char* text) {
        std::set<int> faces;
        // Counts the different fonts that were used; a word put together from two would give 2.
        for (const TextCharacter& character : LayOutText(Of(text)).characters) faces.insert(character.face);
        return faces.size();
    };
    EXPECT_EQ(fonts("鍾馗"), 1u);  // the game's font has the second letter alone
    EXPECT_EQ(fonts("Играть"), 1u);
    // Two words may differ: the Latin one and the ideograph each take the font that suits them.
    EXPECT_EQ(fonts("Ann 王"), 2u);
}

// Letters are drawn once into a texture; one that is full must not spoil those that show.
TEST_F(UiTest, AScreenMayHoldAnyNumberOfLetters) {
    constexpr char32_t kFirst = 0x4E00;
    // Successive code points, so ranges that do not overlap share no letter and each call brings
    // new ones into the texture.
    const auto ideographs = [](int from, int count) {
        std::u32string all;
        for (int i = 0; i < count; ++i) all += char32_t(kFirst + from + i);
        return LettersToUtf8(all);
    };
    GameObject& screen = Show("Rect: {anchor: fill}\nchildren:\n"
                              "  - High: {Rect: {anchor: fill top, size: [0, 960]}, Text: {text: \"\", size: 40, wrap: true, anchor: Top}}\n"
                              "  - Low: {Rect: {anchor: fill bottom, size: [0, 960]}, Text: {text: \"\", size: 40, wrap: true, anchor: Top}}");
    const auto shot = [&](const std::string& high, const std::string& low) {
        screen.Find("High")->GetComponent<Text>()->text = high;
        screen.Find("Low")->GetComponent<Text>()->text = low;
        RunFrames(1);
        return Frame::Shot().rgba;
    };
    // Elsewhere in the texture a letter may come out one shade lighter.
    const auto alike = [](std::span<const std::uint8_t> a, std::span<const std::uint8_t> b) {
        return std::ranges::equal(a, b, [](int x, int y) { return std::abs(x - y) < 10; });
    };
    // The two sets show in separate halves of the screen, so each half of the full picture can be
    // compared with a picture of that set alone.
    const std::string first = ideographs(0, 350), second = ideographs(350, 350);
    const auto alone = shot(first, ""), latin = shot("Play", "");
    const auto all = shot(first, second), others = shot("", second);
    // The rows start at the top, so the first half of the bytes is the upper text and the second
    // half the lower one.
    const std::size_t half = all.size() / 2;
    EXPECT_TRUE(alike(std::span(all).first(half), std::span(alone).first(half)));
    EXPECT_TRUE(alike(std::span(all).last(half), std::span(others).last(half)));
    // Two more screens of 700 new letters each, 2100 with those before, push the texture past what
    // one screen needs. The earlier texts must then come out as they did at first.
    for (int i = 700; i < 2100; i += 700) shot(ideographs(i, 350), ideographs(i + 350, 350));
    EXPECT_TRUE(alike(shot("Play", ""), latin)) << "nothing is left of the letters before";
    EXPECT_TRUE(alike(shot(first, second), all));
}

TEST(TextLayoutTest, LongTextsWrapShrinkOrAreCut) {
    TextRequest request = Of("one two three-four", 120);
    EXPECT_EQ(LinesOf(request).size(), 1u);
    request.wrap = true;
    EXPECT_EQ(LinesOf(request), (std::vector<std::u32string>{U"one", U"two", U"three-", U"four"}));
    // Now "three-" would fit on the first line, but the break falls at the blank before it.
    request.width = MeasureText(Of("one two three-")).x;
    EXPECT_EQ(LinesOf(request), (std::vector<std::u32string>{U"one two", U"three-four"})) << "a blank is the better end";
    request.width = 120;
    request.text = "incomprehensible";
    EXPECT_EQ(LinesOf(request).size(), 3u);  // torn only because nothing else helps
    // Being allowed to shrink comes before tearing a word: at a smaller size the whole word fits
    // on one line.
    request.minSize = 10;
    EXPECT_EQ(LinesOf(request).size(), 1u);

    // This width holds the first three words, so plain wrapping leaves "four" alone. Centred text,
    // or text that may shrink, is divided more evenly instead.
    request = Of("one two three four", MeasureText(Of("one two three")).x);
    request.wrap = true;
    EXPECT_EQ(LinesOf(request).back(), U"four");
    const std::vector<std::u32string> even{U"one two", U"three four"};
    request.align = TextAlign::Center;
    EXPECT_EQ(LinesOf(request), even);
    request.align = TextAlign::Left;
    request.minSize = 30;
    EXPECT_EQ(LinesOf(request), even);

    // There is no wrapping here, so the size alone has to bring the line within 200 units, and it
    // should stop soon after it fits.
    request = Of("A rather long name", 200, 50);
    request.minSize = 10;
    const TextLayout small = LayOutText(request);
    EXPECT_LE(small.size.x, 200.1f);
    EXPECT_GT(small.size.x, 190);  // no smaller than it must be
    // 36 is still too large for the name. The size stays at that floor and the end gives way to
    // the dots, which have to fit into the width as well.
    request.minSize = 36;
    request.overflow = TextOverflow::Dots;
    const TextLayout cut = LayOutText(request);
    EXPECT_FALSE(cut.complete);
    EXPECT_LE(cut.size.x, 200.1f);
    EXPECT_EQ(cut.fontSize, 36);
    EXPECT_EQ(cut.characters.back().glyph, LayOutText(Of("…")).characters[0].glyph);
    EXPECT_EQ(LinesOf(request)[0].substr(0, 8), U"A rather");
    request.width = 2;  // no room for a single letter
    request.overflow = TextOverflow::Cut;
    EXPECT_TRUE(LayOutText(request).characters.empty());
}

TEST(TextLayoutTest, LettersStandInTheOrderOfTheirScript) {
    // The first word sets the direction of the whole line. Starting with Latin it runs from left
    // to right, and the number after the Hebrew word stands to its left with its digits in their
    // usual order.
    EXPECT_EQ(LinesOf(Of("ab שלום 12"))[0], U"ab 12 םולש");
    EXPECT_EQ(LinesOf(Of("שלום ab"))[0], U"ab םולש");
    TextRequest request = Of("שלום ab\nab שלום", 600);
    // Start means the side from which each line is read: the first ends at the full width of 600,
    // the second begins at 0.
    request.align = TextAlign::Start;
    const std::vector<TextLine> lines = LayOutText(request).lines;
    EXPECT_NEAR(lines[0].left + lines[0].width, 600, 0.1f);
    EXPECT_EQ(lines[1].left, 0);
    // Joined letters are narrower than the same ones apart.
    const float joined = MeasureText(Of("سلام")).x;
    EXPECT_GT(joined, 20);
    EXPECT_LT(joined, MeasureText(Of("س")).x + MeasureText(Of("ل")).x + MeasureText(Of("ا")).x + MeasureText(Of("م")).x);
}

TEST_F(UiTest, ATextFollowsItsFieldAndItsCornersMayBeMoved) {
    GameObject& object = Show("Rect: {size: [300, 60]}\nText: {text: AB, size: 40}");
    Text& text = *object.GetComponent<Text>();
    int laidOut = 0;
    // Counts the layouts of this one text, as the signal tells of others too. Show has laid it out
    // already, so asking for the layout adds nothing to the count.
    const SignalToken token = Text::LaidOut().Add([&](Text* which) { laidOut += which == &text; });
    ASSERT_EQ(text.Layout().characters.size(), 2u);
    const RectArea bounds = text.Layout().Bounds();
    EXPECT_NEAR(bounds.Center().x, 0, 2);
    EXPECT_NEAR(bounds.Center().y, 0, 3);

    // Writes straight into the kept layout. The frame after it must not lay out again, or the
    // moved corner would be lost.
    text.Layout().characters[0].corners[0].y += 10;
    RunFrames(1);
    EXPECT_EQ(laidOut, 0);
    EXPECT_GT(text.Layout().characters[0].corners[0].y, text.Layout().characters[1].corners[0].y + 5);  // left as it is
    text.Rebuild();
    EXPECT_NEAR(text.Layout().characters[0].corners[0].y, text.Layout().characters[1].corners[0].y, 1);
    text.text = "ABC";
    RunFrames(1);
    // One for Rebuild and one for the new text, which the frame noticed by itself.
    EXPECT_EQ(laidOut, 2);
    EXPECT_EQ(text.Layout().characters.size(), 3u);
    EXPECT_GT(text.PreferredWidth("ABCD"), text.PreferredWidth());
    // The listener refers to local variables, so it has to go before they do.
    Text::LaidOut().Remove(token);
}

}  // namespace
}  // namespace talmo
