/*
 * Covers templates written as YAML: building on one another, replacing a component by a derived
 * one, and reporting mistakes with file and line. Templates::Define registers a text under a name,
 * Instantiate makes objects of it, and the tests look at fields, references and signal bindings of
 * the result. Lamp and Lantern supply fields of the kinds a template can fill.
 */
#include "engine/core/templates.h"
#include "core_test.h"

namespace talmo {
namespace {

class Lamp : public Component {
    COMPONENT(Lamp, Component);
    FIELD(float, power) = 5;
    FIELD(Ref<Lamp>, next);
    FIELD(Ref<GameObject>, shade);
    FIELD(Signal<>, onSwitch);
    // Collects what the bindings pass to Say, which shows which lamp was reached and how often.
    FIELD(std::string, said);
    void Say(const std::string& what) { said += what; }
    OPERATION(Say);
};
DESCRIBE(Lamp)

struct Hung {  // puts the Lamp at another place in its Lantern than in itself
    virtual ~Hung() = default;
    double height = 3;
};
class Lantern : public Lamp, public Hung {
    COMPONENT(Lantern, Lamp);
    FIELD(float, oil) = 1;
};
DESCRIBE(Lantern)

class TemplateTest : public CoreTest {};

TEST_F(TemplateTest, BuildOnOthersAndOverrideParts) {
    // A binding without a path means the object itself, and Shade/ leads to a child. Both are
    // resolved anew for each object built from this template.
    Templates::Define("test/lamp", R"(
Lamp: {power: 7, shade: Shade, onSwitch: [Lamp.Say(on), Shade/Lamp.Say(too)]}
children:
  - Shade: {position: [1, 2, 3], Lamp: {}}
  - Foot
)");
    // Left changes parts of what it uses: its Lamp keeps power 7 and gains next, its binding is
    // added to the two it inherits, Shade keeps its position and gains a scale, and Extra is a new
    // child.
    GameObject* room = Instantiate(Templates::Define("test/room", R"(
layer: UI
children:
  - Left:
      use: test/lamp
      Lamp: {next: Right, onSwitch: Right/Lamp.Say(left is on)}
      children: [Shade: {scale: 2}, Extra: {active: false}]
  - Right: {use: test/lamp, Lamp: {power: 1}}
)"));
    Lamp* left = room->Find("Left")->GetComponent<Lamp>();
    Lamp* right = room->Find("Right")->GetComponent<Lamp>();
    EXPECT_EQ(room->layer, 5);
    EXPECT_EQ(left->power, 7);
    EXPECT_EQ(right->power, 1);
    EXPECT_EQ(left->next, right);
    EXPECT_EQ(left->shade, left->Owner().Find("Shade"));
    EXPECT_EQ(right->shade, right->Owner().Find("Shade"));
    EXPECT_EQ(left->shade->LocalPosition(), Vec3(1, 2, 3));
    EXPECT_EQ(left->shade->LocalScale(), Vec3(2));
    EXPECT_FALSE(left->Owner().Find("Extra")->IsActive());

    left->onSwitch.Raise();
    EXPECT_EQ(left->said, "on");
    EXPECT_EQ(left->shade->GetComponent<Lamp>()->said, "too");
    EXPECT_EQ(right->said, "left is on");
    // References within the copied object must lead to the copy: raising its signal says "on"
    // there, while the original still has its single "on" and not "onon".
    Lamp* copy = Instantiate(left->Owner(), room)->GetComponent<Lamp>();
    copy->said.clear();
    copy->onSwitch.Raise();
    EXPECT_EQ(copy->said, "on");
    EXPECT_EQ(left->said, "on");
}

TEST_F(TemplateTest, ADerivedComponentTakesThePlaceOfItsBase) {
    // The two lamps point at each other, the child by the name of the root. Both this reference
    // and the binding to Lamp must find the Lantern that takes the Lamp's place.
    Templates::Define("test/plain", "{Lamp: {power: 7, next: Spare, onSwitch: Lamp.Say(on)}, children: [Spare: {Lamp: {next: plain}}]}");
    GameObject* made = Instantiate(Templates::Define("test/lantern", "{use: test/plain, Lantern: {oil: 4}}"));
    ASSERT_EQ(made->Components().size(), 1u);
    auto* lantern = made->GetComponent<Lantern>();
    ASSERT_TRUE(lantern);
    EXPECT_EQ(lantern->power, 7);
    EXPECT_EQ(lantern->oil, 4);
    EXPECT_EQ(lantern->next->next, lantern);
    lantern->onSwitch.Raise();
    EXPECT_EQ(lantern->said, "on");
    // Building on a template leaves the template itself as it was.
    EXPECT_EQ(Instantiate(Templates::Get("test/plain"))->GetComponent<Lantern>(), nullptr);
}

TEST_F(TemplateTest, AWrongNameIsAnErrorWithFileAndLine) {
    struct Case {
        const char* text;
        // A part of the message that has to occur in it; entries that end after the line number
        // leave the wording open.
        const char* told;
    };
    for (const Case& one : {
             Case{"\nLamb: {}", "some.yaml:2: there is no component class 'Lamb'"},
             {"\nComponent: {}", "some.yaml:2: there is no component class 'Component'"},
             {"\nLamp#0: {}", "some.yaml:2: "},
             {"Lamp:\n  power: 1\n  powr: 2", "some.yaml:3: "},
             {"Lamp:\n  power: strong", "some.yaml:2: "},
             {"Lamp: {next: Nowhere}", "some.yaml:1: there is no object 'Nowhere'"},
             {"children:\n  - Box\n  - Other: {Lamp: {next: Box}}", "some.yaml:3: 'Box' has no Lamp"},
             {"Lamp: {onSwitch: Lamp.Sing(x)}", "Lamp has no operation 'Sing'"},
             {"Lamp: {onSwitch: Say}", "a binding is written"},
             {"use: test/nothing", "there is no template 'test/nothing'"},
             {"layer: Cellar", "there is no layer 'Cellar'"},
             {"colour: red", "an object has no 'colour'"},
             {"children:\n  - A: {}\n  - B/C: {}", "some.yaml:3: "},
             {"children:\n  - A: {}\n  - A: dark", "some.yaml:3: A: an object is"},
             {"Lamp: {\n power: 1", "some.yaml:"},
             {"tag: a\ntag: b", "some.yaml:2: 'tag' stands twice"},
         }) {
        try {
            Templates::Parse(one.text, "some.yaml");
            // Reached when Parse accepts the text. An exception other than ContentError leaves the
            // loop and fails the test as well.
            ADD_FAILURE() << one.text;
        } catch (const ContentError& error) {
            EXPECT_NE(std::string(error.what()).find(one.told), std::string::npos) << error.what();
        }
    }
}

}  // namespace
}  // namespace talmo
