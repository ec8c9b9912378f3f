/*
 * Checks how records declared with STREAMED are written to and read from the binary object format
 * of .NET. Streams are either written by ObjectStream or put together byte by byte with Bytes, so
 * that both directions are held to the format and not just to each other. Later tests cover
 * members that differ between reader and stream, and damaged, hostile or random input. For these
 * the rule is that reading gives a record or throws DataError.
 */
#include "runtime/storage/ObjectStream.h"

#include <gtest/gtest.h>

#include <chrono>
#include <random>

using namespace runtime;

namespace {

struct Rock {
    int weight = 0;
    std::optional<std::string> name;
    STREAMED("Data.Rock", weight, name)
};

// Has members of many kinds, so that a round trip of one Wall passes through flags, numbers,
// texts, lists, dictionaries and an optional one.
struct Wall {
    bool isHigh = false;
    float slope = 0;
    std::string owner;
    Array<int> gaps;
    std::vector<Rock> rocks;
    Dictionary<int, Rock> corners;
    std::optional<Dictionary<std::string, bool>> gates;
    std::vector<std::string> signs;
    STREAMED("Data.Wall", isHigh, slope, owner, gaps, rocks, corners, gates, signs)
};

Wall SomeWall() {
    Wall wall{true, 0.5f, "Wren", {3, -1}, {{7, "Ned"}, {8, {}}}, {}, {{}}, {"Wren", "", "mossy"}};
    // Key 5 goes in before -2, so a dictionary that sorted its keys would be noticed when the
    // order is checked.
    wall.corners[5] = {1, "Wren"};
    // gates has to hold a dictionary by now, since the next line dereferences it.
    wall.corners[-2] = {2, "north"};
    (*wall.gates)["open"] = true;
    return wall;
}

// Writes a stream by hand: numbers below 256 are bytes, texts go with their length.
struct Bytes {
    std::string all;
    Bytes& operator()(std::initializer_list<int> bytes) {
        for (const int byte : bytes) all += char(byte);
        return *this;
    }
    // The lowest byte goes first: 400 becomes 144, 1, 0, 0. The cast to unsigned makes -1 four
    // bytes of 255.
    Bytes& operator[](int number) {  // four bytes
        for (int i = 0; i < 4; ++i) all += char(unsigned(number) >> 8 * i);
        return *this;
    }
    // Lengths from 128 on take two bytes, the low seven bits first with the top bit set as a sign
    // that more follows: 200 becomes 200, 1. Two bytes reach up to 16383, so longer texts must not
    // be passed here.
    Bytes& operator<<(const std::string& text) {
        if (text.size() < 128)
            all += char(text.size());
        else
            (*this)({int(text.size() % 128) | 128, int(text.size() / 128)});
        all += text;
        return *this;
    }
};

const std::string kSystem = "mscorlib, Version=2.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
const std::string kGame = "Assembly-CSharp, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
const std::string kInt = "[System.Int32, " + kSystem + "]";
const std::string kCorners = "[" + kInt + ",[Data.Rock, " + kGame + "]]";
const std::string kGeneric = "System.Collections.Generic.";

struct Yard {
    Dictionary<int, Rock> corners;
    std::vector<int> steps;
    std::string owner, guest;
    STREAMED("Data.Yard", corners, steps, owner, guest)
};

// The same at other times.
struct OlderRock {
    // The defaults 3 and 4 are not zero, so a member left alone can be told from one that was read
    // as nothing.
    int weight = 3;
    STREAMED("Data.Rock", weight)
};
struct OtherRock {
    int weight = 3, height = 4;
    STREAMED("Data.Rock", weight, height)
};

}  // namespace

TEST(ObjectStream, IsWrittenToTheByte) {
    // owner and guest are equal, so the text must be written once, under id 5, and then only
    // referred to.
    Yard yard{{}, {4}, "Wren", "Wren"};
    yard.corners[5] = {1, "Ned"};
    yard.corners[6] = {2, {}};
    Bytes expected;
    expected({0})[1][-1][1][0];
    expected({12})[2] << kGame;
    expected({5})[1] << "Data.Yard";
    expected[4] << "corners"
                << "steps"
                << "owner"
                << "guest";
    expected({3, 3, 1, 1}) << kGeneric + "Dictionary`2" + kCorners << kGeneric + "List`1[" + kInt + "]";
    // Members that are objects stand here as references, 3 for corners and 4 for steps. The
    // objects themselves follow later in the order of their ids.
    expected[2]({9})[3]({9})[4]({6})[5] << "Wren";
    expected({9})[5];

    expected({4})[3] << kGeneric + "Dictionary`2" + kCorners;
    expected[4] << "Version"
                << "Comparer"
                << "HashSize"
                << "KeyValuePairs";
    expected({0, 3, 0, 3, 8}) << kGeneric + "GenericEqualityComparer`1[" + kInt + "]";
    expected({8}) << kGeneric + "KeyValuePair`2" + kCorners + "[]";
    expected[0]({9})[6][2]({9})[7];

    expected({4})[4] << kGeneric + "List`1[" + kInt + "]";
    expected[3] << "_items"
                << "_size"
                << "_version";
    expected({7, 0, 0, 8, 8, 8})({9})[8][1][0];

    expected({4})[6] << kGeneric + "GenericEqualityComparer`1[" + kInt + "]";
    expected[0];

    // The dictionary's two pairs. The first, id 9, spells out its class and members; the second,
    // id 11, only points back to 9 for them. Their keys 5 and 6 are followed by references to the
    // rocks 10 and 12.
    expected({7})[7]({0})[1][2]({3}) << kGeneric + "KeyValuePair`2" + kCorners;
    expected({4})[9] << kGeneric + "KeyValuePair`2" + kCorners;
    expected[2] << "key"
                << "value";
    expected({0, 4, 8}) << "Data.Rock";
    expected[2][5]({9})[10];
    expected({1})[11][9][6]({9})[12];

    expected({15})[8][1]({8})[4];

    expected({5})[10] << "Data.Rock";
    expected[2] << "weight"
                << "name";
    expected({0, 1, 8})[2][1]({6})[13] << "Ned";
    // Rock 12 takes its layout from rock 10, has weight 2 and a single mark in place of its
    // missing name.
    expected({1})[12][10][2]({10});
    expected({11});
    EXPECT_EQ(ObjectStream::Write(yard), expected.all);
}

TEST(ObjectStream, ReadsBackWhatItWrote) {
    const std::string bytes = ObjectStream::Write(SomeWall());
    const Wall wall = ObjectStream::Read<Wall>(bytes);
    EXPECT_TRUE(wall.isHigh);
    EXPECT_EQ(wall.slope, 0.5f);
    EXPECT_EQ(wall.gaps, (std::vector{3, -1}));
    EXPECT_EQ(wall.rocks[0].name, "Ned");
    // A missing text must stay missing and not come back as an empty one.
    EXPECT_EQ(wall.rocks[1].name, std::nullopt);
    EXPECT_EQ(wall.corners.Find(-2)->weight, 2);
    EXPECT_EQ(wall.corners.begin()->first, 5) << "in their order";
    EXPECT_TRUE(*wall.gates->Find("open"));
    EXPECT_EQ(wall.signs, (std::vector<std::string>{"Wren", "", "mossy"}));
    // Writing again gives the same bytes only if order, missing values and shared texts all
    // survived the reading.
    EXPECT_EQ(ObjectStream::Write(wall), bytes);

    const Wall nothing = ObjectStream::Read<Wall>(ObjectStream::Write(Wall()));
    // Absent gates stay absent, while the plain containers come back empty.
    EXPECT_EQ(nothing.gates, std::nullopt);
    EXPECT_EQ(nothing.rocks.size() + nothing.gaps.size() + nothing.corners.Size(), 0u);

    using Keys = std::vector<std::string>;
    EXPECT_EQ(ObjectStream::Read<Keys>(ObjectStream::Write(Keys{"a", "b"})), (Keys{"a", "b"}));
}

// As another writer may have put it: other ids and order, spare places, objects before they are referred to.
TEST(ObjectStream, ReadsAllThatAWriterMayWrite) {
    const std::string listOfRocks = kGeneric + "List`1[[Data.Rock, " + kGame + "]]";
    Bytes stream;
    // The first number names the outermost object, here 90, which is the last one in the stream.
    stream({0})[90][-1][1][0]({12})[2] << kGame;
    stream({4})[70] << listOfRocks;
    stream[3] << "_items"
              << "_size"
              << "_version";
    stream({4, 0, 0}) << "Data.Rock[]";
    // The list refers to array 60 and says that 2 of its places are in use. The reader must go by
    // this number and not by the 400 places of the array.
    stream[2]({8, 8})({9})[60][2][31];
    stream({7})[60]({0})[1][400]({4}) << "Data.Rock";
    // Fills the 400 places: two references, a run of 255 empty ones, a single one and a run of
    // 142, as 2 + 255 + 1 + 142 = 400.
    stream[2]({9})[50]({9})[51]({13, 255, 10})({14})[142];
    stream({5})[51] << "Data.Rock";
    stream[2] << "weight"
              << "name";
    stream({0, 1, 8})[2][6]({6})[40] << "Pip";
    // Rock 50 comes after rock 51 but is first in the list. It borrows the layout of 51 and the
    // text with id 40, so both rocks are named Pip.
    stream({1})[50][51][5]({9})[40];
    stream({5})[90] << "Data.Wall";
    stream[8] << "isHigh"
              << "slope"
              << "owner"
              << "gaps"
              << "rocks"
              << "corners"
              << "gates"
              << "signs";
    stream({0, 0, 1, 7, 3, 2, 2, 2, 1, 11, 8}) << listOfRocks;
    stream[2]({1})[0]({10, 10, 9})[70]({10, 10, 10})({11});

    const Wall wall = ObjectStream::Read<Wall>(stream.all);
    ASSERT_EQ(wall.rocks.size(), 2u);
    EXPECT_EQ(wall.rocks[0].weight, 5);
    EXPECT_EQ(wall.rocks[0].name, "Pip");
    EXPECT_EQ(wall.rocks[1].weight, 6);
    // The stream has no text for owner, and a plain std::string can only show that as an empty
    // one.
    EXPECT_EQ(wall.owner, "");
}

TEST(ObjectStream, AnOlderFileMayLackMembers) {
    // height is not in the stream, so it keeps its default.
    EXPECT_EQ(ObjectStream::Read<OtherRock>(ObjectStream::Write(OlderRock())).height, 4);
    EXPECT_EQ(ObjectStream::Read<OlderRock>(ObjectStream::Write(OtherRock{5})).weight, 5);
    // Here each side has a member that the other lacks. That is refused, though a lack on one side
    // alone is accepted.
    EXPECT_THROW(ObjectStream::Read<OtherRock>(ObjectStream::Write(Rock())), DataError)
        << "name is not height";
}

TEST(ObjectStream, ANewerFileMayHaveNumbersOfOtherKinds) {
    // Bytes, letters, a decimal, then all that have a fixed length.
    const std::vector<std::pair<int, std::vector<int>>> others = {{2, {1}},
                                                                  {3, {'a'}},
                                                                  {3, {0xc5, 0xbd}},
                                                                  {3, {0xf0, 0x9f, 0x8d, 0xb2}},
                                                                  {5, {3, '1', '.', '5'}},
                                                                  {6, {1, 2, 3, 4, 5, 6, 7, 8}},
                                                                  {7, {1, 2}},
                                                                  {9, {1, 2, 3, 4, 5, 6, 7, 8}},
                                                                  {10, {1}},
                                                                  {12, {1, 2, 3, 4, 5, 6, 7, 8}},
                                                                  {13, {1, 2, 3, 4, 5, 6, 7, 8}},
                                                                  {14, {1, 2}},
                                                                  {15, {1, 2, 3, 4}},
                                                                  {16, {1, 2, 3, 4, 5, 6, 7, 8}}};
    Bytes stream;
    stream({0})[1][-1][1][0]({12})[2] << kGame;
    stream({5})[1] << "Data.Rock";
    stream[int(others.size()) + 1];
    for (size_t i = 0; i < others.size(); ++i) stream << "new" + std::to_string(i);
    stream << "weight";
    // One zero for each new member and one for weight, marking them all as plain numbers whose
    // kinds follow.
    stream.all += std::string(others.size() + 1, '\0');
    for (const auto& [kind, bytes] : others) stream({kind});
    stream({8})[2];
    for (const auto& [kind, bytes] : others)
        for (const int byte : bytes) stream({byte});
    // weight comes last, so skipping a wrong number of bytes for any member before it would spoil
    // the 77.
    stream[77]({11});
    EXPECT_EQ(ObjectStream::Read<OlderRock>(stream.all).weight, 77);
}

TEST(ObjectStream, RefusesWhatIsDamagedOrForeign) {
    const std::string sound = ObjectStream::Write(SomeWall());
    // Every shorter beginning must be refused, even one that lacks only the closing mark.
    for (size_t length = 0; length < sound.size(); ++length)
        EXPECT_THROW(ObjectStream::Read<Wall>(sound.substr(0, length)), DataError) << length;
    EXPECT_THROW(ObjectStream::Read<Wall>(sound + '\0'), DataError);
    EXPECT_THROW(ObjectStream::Read<Rock>(sound), DataError);
    EXPECT_THROW(ObjectStream::Read<std::vector<int>>(sound), DataError);

    // The chain ends in a reference to a temporary; the lambda's plain auto return type makes a
    // copy of it before it goes.
    const auto header = [] { return Bytes()({0})[1][-1][1][0]; };
    const auto rock = [&] {
        Bytes stream = header();
        stream({5})[1] << "Data.Rock";
        return stream;
    };
    // Each stream is small, whatever sizes it claims. Trying to allocate 0x7fffffff members or a
    // text of 4 GB would end in another exception than DataError, or in none, and so fail the
    // case.
    const std::pair<const char*, Bytes> cases[] = {
        {"nothing in it", header()({11})},
        {"another version", Bytes()({0})[1][-1][2][0]({11})},
        {"more members than bytes", rock()[0x7fffffff]({0, 0, 0})},
        {"a text of 4 GB", header()({6})[1]({255, 255, 255, 255, 15})},
        {"a text without end", header()({6})[1]({255, 255, 255, 255, 255, 255, 255, 255, 255, 255})},
        {"an array of 2 billion nothings", header()({7})[1]({0})[1][0x7fffffff]({2, 14})[0x7fffffff]({11})},
        {"an array of -1", header()({15})[1][-1]({8, 11})},
        {"an empty run", header()({7})[1]({0})[1][2]({2, 13, 0, 10, 10, 11})},
        {"two objects of one id", header()({6})[1]({0, 6})[1]({0, 11})},
        {"an unknown class", header()({1})[1][7]({11})},
        {"an unknown mark", header()({99, 11})},
        {"a reference to nothing", header()({9})[1]({11})}};
    for (const auto& [what, stream] : cases)
        EXPECT_THROW(ObjectStream::Read<Rock>(stream.all), DataError) << what;
}

TEST(ObjectStream, SmallStreamsDontGrowWithoutBound) {
    // Arrays in one another, as deep as the stream is long.
    Bytes deep;
    deep({0})[1][-1][1][0];
    // Makes 19,999 arrays of one place, each holding the next, at 15 bytes a level. A reader that
    // calls itself for each level without a limit could run out of stack here.
    for (int id = 1; id < 20'000; ++id) deep({7})[id]({0})[1][1]({2});
    EXPECT_THROW(ObjectStream::Read<Wall>(deep.all), DataError);

    // One long text that stands in each of many places.
    Wall wall;
    // Equal texts are written once, so the stream takes some 25 KB, but the record would need 20
    // million characters. The reader has to limit what it builds, not just what it reads.
    wall.signs.assign(1000, std::string(20'000, 'x'));
    EXPECT_THROW(ObjectStream::Read<Wall>(ObjectStream::Write(wall)), DataError);
}

// Runs for a moment; VARNHOLT_FUZZ_SECONDS gives it longer. Any outcome but a record or a DataError is a
// fault.
TEST(ObjectStream, Fuzz) {
    const char* seconds = std::getenv("VARNHOLT_FUZZ_SECONDS");
    const auto end =
        std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds ? atof(seconds) : 0.3);
    // The usual run has a fixed seed and so repeats itself; a longer one draws a new seed, which
    // the last check reports.
    const unsigned seed = seconds ? std::random_device()() : 1;
    std::mt19937 random(seed);
    // The bound must not be 0, as bound - 1 would wrap round to the largest number. Hence the
    // check for empty bytes in the loop below.
    const auto below = [&](size_t bound) {
        return std::uniform_int_distribution<size_t>(0, bound - 1)(random);
    };
    const std::string sound = ObjectStream::Write(SomeWall());
    constexpr int kFewest = 100;  // on a busy machine, too
    int tries = 0, refused = 0;
    for (; tries < kFewest || std::chrono::steady_clock::now() < end; ++tries) {
        std::string bytes = sound;
        for (size_t changes = below(6) + 1; changes > 0 && !bytes.empty(); --changes) {
            const size_t place = below(bytes.size()), other = below(bytes.size());
            // Cut so that both ranges stay inside: with 100 bytes, place 97 and other 40, at most
            // 3 are left. It is at least 1, since both places are below the size.
            const size_t length = std::min(below(12) + 1, bytes.size() - std::max(place, other));
            switch (below(5)) {
                case 0:
                    bytes[place] = char(below(256));
                    break;
                case 1:
                    // Small steps turn counts, ids and marks into their neighbours, which are more
                    // likely to look valid than random values.
                    bytes[place] = char(bytes[place] + (below(2) ? 1 : -1));
                    break;
                case 2:
                    bytes.replace(place, length, bytes.substr(other, length));
                    break;
                case 3:
                    bytes.erase(place, length);
                    break;
                case 4:
                    bytes.insert(place, bytes.substr(other, length));
                    break;
            }
        }
        try {
            // What was read from damaged bytes must also be fit to be written. Any exception but
            // DataError leaves the loop and fails the test.
            ObjectStream::Write(ObjectStream::Read<Wall>(bytes));
        } catch (const DataError&) {
            ++refused;
        }
    }
    // Some changes only touch a value and still give a good record, so not all tries can be
    // expected to be refused.
    EXPECT_GT(refused, tries / 2) << "of " << tries << " with seed " << seed;
}
