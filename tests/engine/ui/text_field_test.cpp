/*
 * Checks a text field from the outside, by feeding it typed text, keys and touches and reading
 * back its text, selection and scroll. ShowField builds a field with a label and a hidden menu in
 * the middle of the screen, and Press turns names of keys into input events. What is fed takes
 * effect when frames run, so the tests run frames between feeding and looking. Running more of
 * them lets time pass, which separates taps and makes a touch a long one.
 */
#include "engine/ui/text_field.h"

#include "engine/core/clipboard.h"
#include "ui_test.h"

namespace talmo {
namespace {

constexpr Vec2 kMiddle(540, 960);

class TextFieldTest : public UiTest {
protected:
    TextField& ShowField(const std::string& fields) {
        // The given fields are put into the template as they are, so each test can set its own
        // limit, text or height.
        GameObject& object = Show("Rect: {size: [400, 100]}\nBox: \nTextField: {label: L, menu: M, " + fields + "}\nchildren:\n"
                                  "  - L: {Rect: {anchor: fill}, Text: {align: Left}}\n"
                                  "  - M: {active: false, Rect: {position: [0, 90], size: 50}, Box: , TextFieldTool: {onClick: TextField.Paste()}}\n");
        return *object.GetComponent<TextField>();
    }
    // Keys by their names; with "Shift+" or "Control+" before them, those are held.
    static void Press(const std::string& keys) {
        std::istringstream all(keys);
        for (std::string one; all >> one;) {
            std::vector<Key> held;
            // Takes off one name before each plus sign: "Control+Shift+Left" gives Control, Shift
            // and at last Left.
            for (std::size_t plus; (plus = one.find('+')) != std::string::npos; one.erase(0, plus + 1))
                held.push_back(Named(one.substr(0, plus)));
            held.push_back(Named(one));
            // The held keys go down first and nothing comes up until the last key is down, so it
            // is pressed while they are held.
            for (const Key key : held) Input::FeedKey(key, true);
            for (const Key key : held) Input::FeedKey(key, false);
        }
        // One frame serves the whole list of keys, so the field has to work through them in order.
        RunFrames(1);
    }
    static Key Named(const std::string& name) {
        Key key{};
        // An unknown name makes the read report a problem, so a misspelt key fails the test
        // instead of pressing nothing.
        EXPECT_FALSE(Json::Read(Value(name), key)) << name;
        return key;
    }
};

TEST_F(TextFieldTest, TakesWhatIsTypedAndTellsWhenWritingEnds) {
    TextField& field = ShowField("maxLength: 5");
    std::string heard;
    field.onSubmit.Add([&](std::string text) { heard += "submit " + text + " "; });
    field.onEndEdit.Add([&](std::string text) { heard += "end " + text + " "; });
    // Nobody is writing yet, so this must not turn up in the field later.
    Input::FeedText("lost");
    Tap(kMiddle);
    ASSERT_TRUE(field.IsFocused());
    Input::FeedText("añ<b>");
    // The five letters before have reached the limit, so these find no room. Backspace then takes
    // the ">", and Delete after the first letter takes the "ñ".
    Input::FeedText("zz");
    Press("Backspace Home Right Delete Enter");
    EXPECT_EQ(field.text, "a<b");
    EXPECT_EQ(field.label->text, "a<b");
    EXPECT_EQ(std::exchange(heard, ""), "submit a<b end a<b ");
    field.Focus();
    Tap({5, 5});  // elsewhere
    // Leaving by a touch elsewhere ends the writing without submitting it.
    EXPECT_EQ(heard, "end a<b ");
}

TEST_F(TextFieldTest, KeysSelectReplaceAndBringBack) {
    // Each row starts with the cursor at the end. In the second, Control+Left goes before "three"
    // and Control+Backspace takes "two " away. Undoing more often than there were changes stops at
    // the text that SetText gave, and each of two pastes is undone by itself.
    const struct { const char *before, *keys, *typed, *after; } cases[] = {
        {"12000", "Control+A", "7", "7"},
        {"one two three", "Control+Left Control+Backspace", "", "one three"},
        {"one two", "Control+Shift+Left", "2", "one 2"},
        {"one two", "Home Control+Right Shift+Right Shift+Right", "", "one two"},
        {"one two", "Shift+Home Control+C End Control+V", "", "one twoone two"},
        {"one two", "Control+Shift+Left Control+X Home Control+V", "", "twoone "},
        {"one", "Backspace Backspace Control+Z Control+Z Control+Z", "!", "one!"},
        {"one", "Shift+Home Control+C End Control+V Control+V Control+Z", "", "oneone"},
        {"one", "Backspace Backspace Control+Z Control+Z Control+Y", "!", "on!"},
        {"one", "Shift+Left Left Delete", "", "on"},                             // a step back leaves the selection at its start
        {"a👍🏽e\u0301", "Left Backspace", "", "ae\u0301"},                       // an emoji with its skin, a letter with its accent
        {"a👩‍👩‍👧b", "Home Right Shift+Right", "c", "acb"},                        // a family is one sign
        {"אבג", "Home Left Backspace", "", "בג"},                                // where reading goes left, so does the arrow
    };
    // A maxLength of 0 sets no limit; the fourth line of keys that pastes leaves up to fourteen
    // letters.
    TextField& field = ShowField("maxLength: 0");
    field.Focus();
    for (const auto& one : cases) {
        field.SetText(one.before);
        Press("End");
        Press(one.keys);
        Input::FeedText(one.typed);
        RunFrames(1);
        EXPECT_EQ(field.text, one.after) << one.keys;
    }
}

TEST_F(TextFieldTest, PastingKeepsToOneLineAndToTheLimitInWholeSigns) {
    // A line end of two characters becomes one blank, a tab becomes a blank too, and the control
    // character is dropped. The limit counts code points but cuts between whole signs: after "123"
    // the thumb with its skin takes the last two places and the 5 is left out.
    const struct { const char *before, *pasted, *after; } cases[] = {
        {"", "a\r\nb\tc\x01", "a b c"},
        {"1234", "👍🏽", "1234"},      // two letters, of which one has room
        {"123", "👍🏽5", "123👍🏽"},
        {"12345", "6", "12345"},
        {"", "\xff", "\uFFFD"},
    };
    TextField& field = ShowField("maxLength: 5");
    field.Focus();
    for (const auto& one : cases) {
        field.SetText(one.before);
        Clipboard::SetText(one.pasted);
        Press("End Control+V");
        EXPECT_EQ(field.text, one.after) << one.pasted;
    }
    field.SetText("123👍🏽👍🏽");
    // SetText keeps to the limit in the same way: 3 + 2 is full, and the second thumb goes as a
    // whole.
    EXPECT_EQ(field.text, "123👍🏽");
}

TEST_F(TextFieldTest, AFingerPutsTheCursorSelectsAndOpensTheMenu) {
    TextField& field = ShowField("text: one two");
    // Measured once for "one two", so later shares still refer to that width even when the text
    // has changed.
    const float left = 540 - 200, width = field.label->PreferredWidth();
    const auto at = [&](float share) { return Vec2(left + width * share, 960); };
    Tap(at(0.01f));
    Input::FeedText("1");
    // The pause keeps the next tap from counting as a second one in the same place. Two quick taps
    // select a word and a third selects everything.
    RunFrames(30);
    EXPECT_EQ(field.text, "1one two");
    Tap(at(0.9f));
    Tap(at(0.9f));
    EXPECT_EQ(field.Selected(), "two");
    Tap(at(0.9f));
    EXPECT_EQ(field.Selected(), "1one two");
    RunFrames(30);
    field.SetText("Ana 👍🏽 שלום");
    Tap(at(2));  // behind the text, though its last word begins there
    Tap(at(2));
    EXPECT_EQ(field.Selected(), "שלום");
    field.SetText("1one two");
    RunFrames(30);

    // A drag from the left edge to beyond the text's end selects all of it.
    Input::FeedDown(0, at(0));
    RunFrames(1);
    Input::FeedMove(0, at(2));
    RunFrames(1);
    Input::FeedUp(0, at(2));
    RunFrames(1);
    EXPECT_EQ(field.Selected(), "1one two");

    RunFrames(30);
    Input::FeedDown(0, at(0.1f));
    // The finger stays still for 40 frames, which is long enough to open the menu.
    RunFrames(40);
    Input::FeedUp(0, at(0.1f));
    RunFrames(1);
    ASSERT_TRUE(field.menu->IsActive());
    EXPECT_EQ(field.Selected(), "1one two") << "a long touch on it leaves it selected";
    Clipboard::SetText("three");
    // 165 is half the field's height, 50, then the gap of 90 and half the menu's height, 25.
    Tap(kMiddle + Vec2(0, 165));  // it hangs 90 units above the field
    EXPECT_EQ(field.text, "three");
    EXPECT_TRUE(field.IsFocused());
    EXPECT_FALSE(field.menu->IsActive());
}

TEST_F(TextFieldTest, ALongTextMovesUnderTheCursorAndANumberIsReplaced) {
    TextField& field = ShowField("selectsAll: true, text: 12345678901234567890123456789012345678901234567890");
    const float hidden = field.label->PreferredWidth() - 400;
    ASSERT_GT(hidden, 100);
    field.Focus();
    // Focus puts the cursor at the end, so the text is shifted by exactly what does not fit into
    // 400 units.
    EXPECT_NEAR(field.label->scroll.x, hidden, 1);
    Press("Home");
    EXPECT_EQ(field.label->scroll.x, 0);
    Press("Escape");
    Tap(kMiddle);
    // The tap selected the whole number, so one digit replaces all fifty.
    Input::FeedText("7");
    RunFrames(1);
    EXPECT_EQ(field.text, "7");
    EXPECT_EQ(field.label->scroll.x, 0);
}

TEST_F(TextFieldTest, AWrappingFieldGrowsAndTheCursorGoesByLines) {
    TextField& field = ShowField("tallest: 260, text: one");
    field.label->wrap = true;
    field.label->anchor = TextAnchor::Top;
    field.Focus();
    EXPECT_EQ(Rect::Of(field.Owner())->Height(), 100);
    Input::FeedText(" two three four five six seven eight nine ten");
    RunFrames(1);
    const auto lines = field.label->Layout().lines;
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_NEAR(Rect::Of(field.Owner())->Height(), field.label->Layout().size.y, 1);
    // From the end of the third line this leads to the first, to its start and down to the start
    // of the second.
    Press("Up Up Home Down");
    Input::FeedText("<");  // before the second line's first letter
    RunFrames(1);
    const TextLine second = field.label->Layout().lines[1];
    EXPECT_EQ(field.label->Layout().characters[std::size_t(second.first)].index, int(field.text.find('<'))) << field.text;
    // There are three lines, so two steps down reach the last one and a further one takes the
    // selection to the end of the text; one more changes nothing.
    Press("Up Up Shift+Down Shift+Down Shift+Down Shift+Down");
    EXPECT_EQ(field.Selected(), field.text);
    Press("End");
    Input::FeedText(" eleven twelve thirteen fourteen fifteen sixteen seventeen eighteen nineteen");
    RunFrames(1);
    // The field grows with its lines only as far as its tallest, and from there on the text
    // scrolls inside it.
    EXPECT_EQ(Rect::Of(field.Owner())->Height(), 260);
    EXPECT_NEAR(field.label->scroll.y, field.label->Layout().size.y - 260, 1) << "the cursor stays in sight";
    Press("Home");
    // Home goes to the start of the whole text and not just of the last line, or the scroll would
    // not return to 0.
    EXPECT_EQ(field.label->scroll.y, 0);
}

TEST_F(TextFieldTest, TabGoesToTheNextFieldOfTheScreen) {
    GameObject& parent = Show("Rect: {anchor: fill}\nchildren: [A: {Rect: {size: 90}, TextField: }, "
                              "B: {Rect: {size: 90}, TextField: {interactable: false}}, C: {Rect: {size: 90}, TextField: }]");
    const auto isWritten = [&](const char* name) { return parent.Find(name)->GetComponent<TextField>()->IsFocused(); };
    parent.Find("A")->GetComponent<TextField>()->Focus();
    Press("Tab");
    // B cannot be written in, so Tab passes over it, and so does the way back.
    EXPECT_TRUE(isWritten("C") && !isWritten("A"));
    Press("Shift+Tab");
    EXPECT_TRUE(isWritten("A") && !isWritten("C"));
}

}  // namespace
}  // namespace talmo
