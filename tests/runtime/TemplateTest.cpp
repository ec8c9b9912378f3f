/*
 * Checks how JSON templates become objects: how values and inherited files are put together, and
 * how mistakes are reported while the game goes on. The fixture points Resources at a folder of
 * its own, Write() puts template files there, and the log collected by RuntimeTest is compared
 * with the expected lines. Soldier has a field of nearly every kind a template can fill, so one
 * component serves most tests. Logged() empties the log, so a test must read the faults of one
 * step before it starts the next.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "runtime/Probe.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

using namespace runtime;

namespace {

enum class Mood { Calm, Angry };
constexpr std::pair<std::string_view, Mood> kMoods[] = {{"calm", Mood::Calm}, {"angry", Mood::Angry}};
// The parameter is there only for its type, which picks the table of names for this enum.
const auto& NamesOf(Mood) { return kMoods; }

struct Wage {
    int gold = 0;
    Ref<SceneObject> chest;
    DESCRIBED_RECORD();
};
RECORD(Wage) { FIELDS(gold, chest); }

class Soldier : public Component {
public:
    int number = 0;
    float speed = 1;
    bool brave = false;
    std::string word;
    Color color;
    Vector3 place;
    Mood mood = Mood::Calm;
    Ref<Soldier> friendly;
    std::vector<Wage> wages;
    EventList greet;

    void Step(int count) { number += count; }
    void Rest() { number = 0; }
};
// Templates can reach just what is listed here; other names are reported as a missing field or
// operation.
COMPONENT(Soldier) {
    FIELDS(number, speed, brave, word, color, place, mood, friendly, wages, greet);
    CALLS(Step, Rest);
}

struct TemplateTest : RuntimeTest {
    // Initialized before the constructor's body sets the new root, so the destructor can put the
    // old one back.
    std::string oldRoot = Resources::Root();
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("templates" + std::to_string(getpid()));
    TemplateTest() { Resources::SetRoot(folder.string()); }
    ~TemplateTest() override {
        Resources::SetRoot(oldRoot);
        std::filesystem::remove_all(folder);
    }
    // Takes a path without ".json" and makes the folders on the way. The temporary stream closes
    // at the end of its statement, so the file is complete for whoever reads it next.
    void Write(const std::string& path, const std::string& text) {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / (path + ".json")) << text;
    }
    std::string ErrorOf(const std::function<void()>& action) {
        try {
            action();
        } catch (const DataError& error) {
            return error.what();
        }
        return "none";
    }
};

}  // namespace

TEST_F(TemplateTest, WrongDataAreNamedWithObjectAndField) {
    // One wrong field a row, with the message that must follow the object and "Soldier." in the
    // log.
    const struct {
        const char* soldier;
        const char* fault;
    } cases[] = {
        {R"("numbr": 1)", "numbr: there is no such field"},
        {R"("number": 1.5)", "number: expected a whole number, found 1.5"},
        {R"("number": "1")", "number: expected a whole number, found \"1\""},
        {R"("number": 3000000000)", "number: expected a whole number, found 3000000000"},
        {R"("brave": 1)", "brave: expected true or false, found 1"},
        {R"("word": ["a"])", "word: expected a text, found a list"},
        {R"("color": "red")", "color: expected a colour such as \"#ffe08a\", found \"red\""},
        {R"("place": [1])", "place: expected [x, y], found a list"},
        {R"("mood": "sad")", "mood: \"sad\" is none of calm, angry"},
        {R"("friendly": "Nobody")", "friendly: there is no object \"Nobody\""},
        {R"("friendly": "Stone")", "friendly: \"camp/Stone\" has no Soldier"},
        {R"("friendly": 7)", "friendly: expected the name of an object, found 7"},
        {R"("wages": [{"gold": 1}, {"silver": 1}])", "wages: has no field \"silver\""},
        {R"("wages": {"gold": 1})", "wages: expected a list, found a record"},
        {R"-("greet": ["Stone: Rest"])-", "greet: nothing on \"camp/Stone\" has an operation \"Rest\""},
        {R"-("greet": ["Soldier.Dance"])-", "greet: Soldier has no operation \"Dance\""},
        {R"-("greet": ["General.Rest"])-", "greet: there is no component class \"General\""},
        {R"-("greet": ["Step"])-", "greet: Step needs an argument"},
        {R"-("greet": ["Rest(1)"])-", "greet: Rest takes no argument"},
        {R"-("greet": ["Step(far)"])-", "greet: expected a whole number, found \"far\""},
        {R"-("greet": ["Step(1"])-", "greet: \"Step(1\" has no closing bracket"},
    };
    for (const auto& one : cases) {
        // The row number keeps the templates apart, as in "2/camp", while the object is called
        // "camp" after the last part.
        const std::string name = std::to_string(&one - cases) + "/camp";
        // The wrong field is put in ahead of "speed", so a reader that gave up at the first fault
        // would never get to the 3.
        const std::string text =
            std::string(R"({"children": {"Stone": {}, "Tent": {"children": {"Man": {"components":
            {"Soldier": {)") +
            one.soldier + R"(, "speed": 3}}}}}}})";
        SceneObject& copy = SceneObject::Copy(Template::FromText(name, text));
        const std::string fault = Logged();
        // Compared as a whole, so a second complaint about the same mistake would fail too.
        EXPECT_EQ(fault, name + ": camp/Tent/Man: Soldier." + one.fault + "\n");
        // All else is there, and the game goes on.
        const Soldier& soldier = *copy.GetComponentInChildren<Soldier>();
        EXPECT_EQ(soldier.speed, 3) << one.fault;
        // A refused number leaves the default. 3000000000 lies above 2147483647, the largest
        // 32-bit int, and must not arrive wrapped round.
        EXPECT_EQ(soldier.number, 0) << one.fault;
    }
}

TEST_F(TemplateTest, FilesExtendOneAnother) {
    // Placeholders may stand in keys too: "${class}" becomes "Soldier" and so meets the component
    // of that name in the file that extends this one.
    Write(
        "base",
        R"({"needs": ["id", "kind", "class"], "tag": "${kind}", "layer": "Map", "scale": 2, "components": {"${class}": {"number": "${id}", "word": "${id}-${kind}"}},
                      "children": {"flag": {"position": [1, 2]}, "dog": {}}})");
    // The two records for "flag" are merged, so it keeps its position and gains a rotation, while
    // null takes the inherited "dog" away.
    Write("three",
          R"({"extends": "base", "values": {"id": 3, "kind": "elf", "class": "Soldier"}, // and a comment
                       "components": {"Soldier": {"speed": 5}}, "children": {"flag": {"rotation": 90}, "dog": null}})");
    const SceneObject& three = SceneObject::Copy(Template::Load("three"));
    const Soldier& soldier = *three.GetComponent<Soldier>();
    EXPECT_EQ(three.tag + " " + three.layer + " " + soldier.word, "elf Map 3-elf");
    EXPECT_EQ(three.Components().size(), 1u) << "both write of the same one";
    // A text that is nothing but a placeholder takes on the value with its type, so the number is
    // a whole 3. Amid other text it is written out, which gives "3-elf".
    EXPECT_EQ(soldier.number, 3);
    EXPECT_EQ(soldier.speed, 5);
    EXPECT_EQ(three.ChildCount(), 1);
    EXPECT_EQ(three.Child(0).LocalPosition(), (Vector3{1, 2}));
    // A single number for the rotation is the angle about the z axis.
    EXPECT_EQ(three.Child(0).LocalAngles(), (Vector3{0, 0, 90}));
    EXPECT_EQ(Template::CheckAll(), 0) << "what needs values is not checked by itself";
    EXPECT_EQ(Logged(), "");
}

TEST_F(TemplateTest, AListReplacesTheInheritedOneOrJoinsIt) {
    // "${last}" stands for a list inside a list; its entries must join the outer one instead of
    // nesting in it.
    Write("polite",
          R"-({"needs": ["last"],
               "components": {"Soldier": {"greet": ["Soldier.Step(1)", "${last}"]}}})-");
    // The inherited calls add 1 + 4 + 6 = 11. A "+" joins new calls to them, 11 + 40 or 11 + 20 +
    // 20, while the plain name replaces them with 51 alone. Each way must come to 51.
    constexpr const char* cases[] = {R"-("+greet": "Soldier.Step(40)")-",
                                     R"-("+greet": ["Soldier.Step(20)", "Soldier.Step(20)"])-",
                                     R"-("greet": "Soldier.Step(51)")-"};
    for (size_t i = 0; i < std::size(cases); ++i) {
        const std::string name = "proud" + std::to_string(i);
        Write(name, R"-({"extends": "polite",
                         "values": {"last": ["Soldier.Step(4)", "Soldier.Step(6)"]},
                         "components": {"Soldier": {)-" +
                        std::string(cases[i]) + "}}}");
        Soldier& soldier = *SceneObject::Copy(Template::Load(name)).GetComponent<Soldier>();
        soldier.greet.Invoke();
        EXPECT_EQ(soldier.number, 51) << cases[i];
    }
    EXPECT_EQ(Logged(), "");
}

TEST_F(TemplateTest, WrongFilesAreNamedAndTheGameGoesOn) {
    // Each file has one fault that spoils it as a whole, and the message must name the file.
    const struct {
        const char* path;
        const char* text;
        const char* fault;
    } cases[] = {
        {"bad/comma", "{\"tag\": \"a\"\n \"layer\": \"b\"}",
         "bad/comma.json: parse error at line 2, column 8: syntax error while parsing object - "
         "unexpected "
         "string literal; "
         "expected '}'"},
        {"bad/twice", R"({"tag": "a", "tag": "b", "children": {}})",
         "bad/twice.json: \"tag\" stands twice in one record"},
        {"bad/circle", R"({"extends": "bad/circle"})", "bad/circle.json: extends itself"},
        {"bad/orphan", R"({"extends": "nobody"})",
         "bad/orphan.json: there is no template \"nobody\" to extend"},
        {"bad/outside", R"({"extends": "../secret"})",
         "bad/outside.json: there is no template \"../secret\" to extend"},
        {"bad/value", R"({"tag": "${id}", "children": {}})", "bad/value.json: no value for \"${id}\""},
    };
    for (const auto& one : cases) {
        Write(one.path, one.text);
        EXPECT_EQ(Template::CheckAll(), 1);
        EXPECT_EQ(Logged(), std::string(one.fault) + "\n");
        // Taken away again, or its fault would be counted with that of the next case.
        std::filesystem::remove(folder / (std::string(one.path) + ".json"));
    }

    // Three objects with faults of their own: x and z can still be made without the wrong parts,
    // but y is a list and can't become an object.
    Write("Scenes/half",
          R"({"children": {"x": {"colour": 1, "components": {"Probe": {}, "Collider": {}, "Ghost": {}}},
                                          "y": [], "z": {"position": "here", "components": {"Probe": []}}}})");
    const std::string half =
        "Scenes/half.json: half/x: colour: is no property of an object\n"
        "Scenes/half.json: half/x: Collider: is abstract\n"
        "Scenes/half.json: half/x: Ghost: there is no such component class\n"
        "Scenes/half.json: half/y: expected a record, found a list\n"
        "Scenes/half.json: half/z: position: expected [x, y], found \"here\"\n"
        "Scenes/half.json: half/z: Probe: expected a record of fields, found a list\n";
    // One for each line above: the check goes on after a fault instead of stopping at the first.
    EXPECT_EQ(Template::CheckAll(), 6);
    EXPECT_THAT(Logged(), testing::StartsWith(half));
    Write("Scenes/broken", "{");
    for (const char* scene : {"broken", "half"}) {
        // A scene whose file can't be parsed still loads, as an empty one, so no hook is heard.
        EXPECT_TRUE(Scenes::Load(scene));
        // In "half", x and z run through their hooks as usual; z even has its probe, though the
        // fields given for it were no record.
        EXPECT_EQ(InFrames(1, 0.001f), scene[0] == 'b'
                                           ? ""
                                           : "x.create z.create x.enable z.enable x.start z.start "
                                             "x.frame z.frame x.late z.late ");
    }
    // Only the beginning is compared, as the faults of "half" may follow in the same log.
    EXPECT_TRUE(Logged().starts_with("Scenes/broken.json: parse error at line 1"));
}

TEST_F(TemplateTest, WhatCantBeReadIsAnEmptyObjectAndNamedOnce) {
    // The "@" makes the name that of a template file instead of an object nearby. The missing file
    // gives an empty object, hence the second complaint, that it has no Soldier.
    Write("guard", R"-({"components": {"Soldier": {"friendly": "@nobody"}}})-");
    SceneObject::Copy(Template::Load("guard"));
    EXPECT_EQ(Logged(),
              "there is no resource \"nobody.json\"\n"
              "guard.json: guard: Soldier.friendly: \"nobody\" has no Soldier\n");
    // The missing file was reported above, so loading it again must add nothing to the log.
    SceneObject& copy = SceneObject::Copy(Template::Load("nobody"));
    EXPECT_EQ(copy.Ensure<Soldier>().number, 0) << "whoever needs a component gets one";
    // A second Ensure() must find the component the first one added, not add another.
    EXPECT_EQ(&copy.Ensure<Soldier>(), copy.GetComponent<Soldier>());
    EXPECT_EQ(Logged(), "");
}
