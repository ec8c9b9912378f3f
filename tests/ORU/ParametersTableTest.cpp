/*
 * Checks tables that keep typed values under text keys: reading and writing them, telling
 * listeners of a change, choosing a value by a type given at run time, comparing single setters,
 * and writing a table to bytes and reading it back. The tests of the table share a ship whose own
 * sail and two child sails listen to the table on the ship. The fixture is built anew for each
 * test, so a test may change its table freely.
 */
#include "ORU/Core/Architecture/ParametersTable/ParametersTable.h"

#include <gmock/gmock.h>

#include "ORU/Core/Architecture/ParametersTable/SerializableParametersTable.h"
#include "runtime/Probe.h"

using namespace runtime;
using namespace varnholt::ORU::Core::Architecture::ParametersTable;
using testing::ElementsAre;

namespace {

// Reads its field anew when the table changes.
class Sail : public Component, public IParametersTableChangeListener {
public:
    // Keeps the number it got last; the table is looked at again only in UpdateValue.
    FloatParameterGetter width;
    // Counts the calls, so that a listener that was passed over differs from one that was told and
    // found nothing new.
    int heard = 0;
    void OnParametersTableChanged(const IParametersTable& table) override {
        width.UpdateValue(table);
        ++heard;
    }
};
COMPONENT(Sail) { FIELDS(width); }

struct ParametersTableTest : RuntimeTest {
    // The key speed stands here once as Float and twice as Integer, so lookups must mind both type
    // and order. Each sail gets its width in another way: the ship's finds its key, fore names a
    // key the table lacks and falls back to 9, and aft uses no key and keeps 5, on an inactive
    // object.
    SceneObject& ship = SceneObject::Copy(Template::FromText("ship", R"({
        "components": {
            "Sail": {"width": {"key": "speed", "value": 7}},
            "ORU::Core::Architecture::ParametersTable::EditorParametersTable": {"parameterSetters": [
                {"key": "speed", "primeValueType": "Float", "floatValue": 2.5},
                {"key": "speed", "primeValueType": "Integer", "intValue": 3},
                {"key": "speed", "primeValueType": "Integer", "intValue": 4},
                {"key": "flag", "primeValueType": "Bool", "boolValue": true},
                {"key": "name", "primeValueType": "String", "stringValue": "Wren"}]}},
        "children": {
            "fore": {"components": {"Sail": {"width": {"key": "missing", "defaultValue": 9}}}},
            "aft": {"components": {"Sail": {"width": {"useKey": false, "value": 5}}}, "active": false}}})"));
    EditorParametersTable& table = *ship.GetComponent<EditorParametersTable>();
    Sail &main = *ship.GetComponent<Sail>(), &fore = *ship.Child(0).GetComponent<Sail>(),
         &aft = *ship.Child(1).GetComponent<Sail>();
};

}  // namespace

TEST_F(ParametersTableTest, EachTypeHasItsOwnKeys) {
    EXPECT_EQ(table.GetFloat("speed", 0), 2.5f);
    EXPECT_EQ(table.GetInt("speed", 0), 3) << "the first of equal ones";
    // No Bool is stored under speed, so the default comes back; the numbers there are not
    // converted.
    EXPECT_TRUE(table.GetBool("speed", true));
    // Lookups don't trim: with the space in front it is another key.
    EXPECT_EQ(table.GetInt(" speed", 8), 8);
    EXPECT_THAT(table.GetIntKeys(), ElementsAre("speed", "speed"));

    // An existing Integer key is overwritten and gets no further entry. The key flag exists only
    // as Bool so far, so an Integer entry is appended and the Bool beside it keeps its value.
    table.SetInt("speed", 5);
    table.SetInt("flag", 6);
    EXPECT_EQ(table.GetInt("speed", 0), 5);
    EXPECT_TRUE(table.GetBool("flag", false));
    EXPECT_THAT(table.GetIntKeys(), ElementsAre("speed", "speed", "flag"));
    table.Clear();
    EXPECT_EQ(table.GetString("name", "none"), "none");
}

TEST_F(ParametersTableTest, AChangeReachesTheListenersThatItsFlagsName) {
    EXPECT_EQ(main.width, 7) << "its own until the table is read";
    // With the flags at their defaults the event reaches aft as well, though its object is
    // inactive; its count of 1 below comes from here.
    table.DispatchChangeEvent();
    EXPECT_EQ(main.width, 2.5f);
    EXPECT_EQ(fore.width, 9);
    EXPECT_EQ(aft.width, 5);

    const auto heard = [&] { return std::vector{main.heard, fore.heard, aft.heard}; };
    // The flags are switched off one after the other and stay off, so each round reaches fewer:
    // main and fore, then main alone, then nobody, even though DispatchChangeEvent is called by
    // hand.
    table.dispatchEventToInActiveChildren = false;
    table.DispatchChangeEvent();
    EXPECT_THAT(heard(), ElementsAre(2, 2, 1));
    table.dispatchEventToChildren = false;
    table.DispatchChangeEvent();
    EXPECT_THAT(heard(), ElementsAre(3, 2, 1));
    table.dispatchEventOnChange = false;
    table.DispatchChangeEvent();
    EXPECT_THAT(heard(), ElementsAre(3, 2, 1));
}

TEST_F(ParametersTableTest, ValuesByTheirType) {
    using namespace ParametersTableExtension;
    EXPECT_EQ(GetValueOfType(table, "speed", PrimitiveValueType::Float, 0.f), PrimitiveValue(2.5f));
    EXPECT_EQ(GetValueOfType(table, "name", std::string()), "Wren");
    EXPECT_THAT(GetKeysOfType<bool>(table), ElementsAre("flag"));
    // A number that names no type is refused with an exception, not answered with the default.
    EXPECT_THROW(GetValueOfType(table, "speed", PrimitiveValueType(4), 0), std::invalid_argument);
    EXPECT_THROW(GetKeysOfType(table, PrimitiveValueType(-1)), std::invalid_argument);

    auto& copy = SceneObject::Create("copy").AddComponent<EditorParametersTable>();
    CopyFromOtherTable(copy, table);
    std::string order;
    for (const ParameterSetter& setter : copy.parameterSetters) order += setter.key + " ";
    // The order follows the types, not the original list, so flag moves to the front. Of three
    // entries for speed two arrive, one Float and one Integer, since setting an Integer key again
    // adds no entry.
    EXPECT_EQ(order, "flag speed speed name ");
}

TEST_F(ParametersTableTest, SettersAreCompared) {
    using namespace ParametersTableHelper;
    EXPECT_TRUE(IndenticalKeys(" speed\t", "speed") && IndenticalKeys(" ", ""));
    EXPECT_FALSE(IndenticalKeys("Speed", "speed"));
    // IdenticalSetter looks at key and type but not at the value: 3 and 4 still match, and the
    // space after the second key doesn't count.
    ParameterSetter three{"a", 3}, other{"a ", 4, 1.5f};
    EXPECT_TRUE(IdenticalSetter(three, other));
    EXPECT_FALSE(SettersHaveSameValue(three, other));
    CopyValue(three, other);
    EXPECT_TRUE(SettersHaveSameValue(three, other));
    // The Float that other carries beside its Integer is not touched by copying an Integer value.
    EXPECT_EQ(other.floatValue, 1.5f);
    // Only the type changes here, and that alone makes both comparisons fail.
    other.primeValueType = PrimitiveValueType::Float;
    EXPECT_FALSE(SettersHaveSameValue(three, other) || IdenticalSetter(three, other));
}

TEST_F(ParametersTableTest, ACopyCanBeKept) {
    // The kept form has one value for each key of a type. Of the Integers 3 and 4 under speed the
    // first survives, so GetInt answers as before, while GetIntKeys names speed once instead of
    // twice.
    const std::string bytes = ObjectStream::Write(SerializableParametersTable(table));
    const auto read = ObjectStream::Read<SerializableParametersTable>(bytes);
    EXPECT_EQ(read.GetInt("speed", 0), 3);
    EXPECT_EQ(read.GetFloat("speed", 0), 2.5f);
    EXPECT_TRUE(read.GetBool("flag", false));
    EXPECT_EQ(read.GetString("name", ""), "Wren");
    EXPECT_EQ(read.GetString("speed", "none"), "none");
    EXPECT_THAT(read.GetIntKeys(), ElementsAre("speed"));
    EXPECT_THROW(ObjectStream::Read<SerializableParametersTable>(ObjectStream::Write(std::string("speed"))),
                 DataError);
}

TEST(DictionaryListConverterTest, ListsOfUnequalLength) {
    using namespace DictionaryListConverter;
    Dictionary<std::string, int> dictionary;
    // The second a meets a key that is already there, so 1 stays and 3 is dropped. Both lists are
    // then refilled and shrink to two.
    std::vector<std::string> keys{"a", "b", "a"};
    std::vector<int> values{1, 2, 3};
    ListToDictionary(keys, values, dictionary);
    DictionaryToList(keys, values, dictionary);
    EXPECT_THAT(keys, ElementsAre("a", "b"));
    EXPECT_THAT(values, ElementsAre(1, 2));

    // Two keys but one value: a gets 7, and b, for which nothing is left, gets 0 and not its
    // former 2. The unknown key below is skipped, so the result has two values for three keys.
    ListToDictionary(keys, {7}, dictionary);
    DictionaryToListWithKeysAtList({"b", "none", "a"}, values, dictionary);
    EXPECT_THAT(values, ElementsAre(0, 7));
}
