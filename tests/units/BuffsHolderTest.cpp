/*
 * Checks how timed buffs are kept on a unit under text keys: how two of one key join, when they
 * end, what listeners hear and what a copy takes over. The tests add buffs, run frames of a known
 * length and read the value or the notes of a listener. A single buff is merged with the next one
 * of its key, while effects added with AddEffect run side by side and the strongest one counts.
 */
#include "units/BuffsHolder.h"

#include "runtime/Probe.h"

using namespace varnholt;
using enum BuffStackLogic;

namespace {

class Buffs : public RuntimeTest {
protected:
    BuffsHolder& holder = SceneObject::Create("unit").AddComponent<BuffsHolder>();
    std::string heard;

    // The notes are captured by reference, so the string must outlive the subscription. Each
    // change adds its sign and key, such as "+Slow ".
    static void Listen(BuffsHolder& to, std::string& notes) {
        to.OnBuffValueChanged.Add(to, [&](std::string_view key, bool added) {
            notes += (added ? "+" : "-") + std::string(key) + " ";
        });
    }
    float Value(std::string_view key) const {
        float value = -1;
        holder.TryGetBuffValue(key, value);
        return value;
    }
};

}  // namespace

TEST_F(Buffs, TheGiverSaysHowTwoOfOneKeyJoin) {
    // What the second buff does to a first one of 30 for 2 seconds, and the value and time that
    // must result.
    struct Case {
        BuffStackLogic value, time;
        Buff second;
        float sum;
        int seconds;
    };
    // The second buff has 20 in each case. The larger value is 30 and the sum 50, while the
    // smaller and the new one are 20. The times join by their own rule: the larger of 2 and 5 is
    // 5, the larger of 2 and 1 is 2, the sum of 2 and 1 is 3, and the new one is 1.
    for (const Case& joined : {Case{ChooseMax, ChooseMax, {false, 20, 5}, 30, 5},
                               {StackUp, ChooseMax, {false, 20, 1}, 50, 2},
                               {ChooseMin, StackUp, {false, 20, 1}, 20, 3},
                               {ChooseNew, ChooseNew, {false, 20, 1}, 20, 1}}) {
        holder.ResetBuffs();
        holder.AddBuff("Slow", {false, 30, 2});
        holder.AddBuff("Slow", joined.second, joined.value, joined.time);
        EXPECT_EQ(Value("Slow"), joined.sum);
        // A buff goes in the first frame that begins without time left.
        InFrames(joined.seconds * 4, 0.25f);
        EXPECT_TRUE(holder.ContainsBuffKey("Slow")) << joined.seconds;
        InFrames(1);
        EXPECT_FALSE(holder.ContainsBuffKey("Slow")) << joined.seconds;
    }
    holder.AddBuff("Slow", {false, 30, 2});
    // A number outside the known rules is refused before anything changes, so the 30 stays.
    EXPECT_THROW(holder.AddBuff("Slow", {false, 50, 2}, BuffStackLogic(7)), std::invalid_argument);
    EXPECT_EQ(Value("Slow"), 30);
}

TEST_F(Buffs, OfSeveralEffectsTheStrongestCountsAndEachEndsInItsTime) {
    std::string strengths;
    // Notes the strength at the start of each half second.
    const auto watch = [&](int halfSeconds) {
        for (int i = 0; i < halfSeconds; ++i) {
            strengths += std::to_string(int(Value("Slow"))) + " ";
            InFrames(2, 0.25f);
        }
    };
    holder.AddEffect("Slow", {false, 30, 2});
    watch(1);
    holder.AddEffect("Slow", {false, 100, 0.5f});  // a stop
    holder.AddEffect("Slow", {false, 20, 4});
    watch(2);
    holder.AddEffect("Slow", {false, 20, 1});  // changes nothing
    watch(8);
    // The 100 is given at 0.5 seconds for half a second and is still read at 1.0, because it goes
    // only in the frame after that. In the same way the 30 is last read at 2.0 and the 20 at 4.5.
    EXPECT_EQ(strengths, "30 100 100 30 30 20 20 20 20 20 0 ");

    holder.AddEffect("Slow", {false, 100, 1});
    holder.AddEffect("Slow", {false, 30, 2});
    BuffsHolder& other = SceneObject::Create("other").AddComponent<BuffsHolder>();
    // At this moment 100 is the strongest. After 1.5 seconds the copy shows 30, so each effect was
    // taken over with its own time.
    holder.CopyBuff(other);
    InFrames(6, 0.25f);
    EXPECT_EQ(other.GetBuffsValue(std::vector<std::string>{"Slow"}), 30);
    Listen(holder, heard);
    holder.RemoveBuffs(false);
    EXPECT_EQ(heard, "-Slow ");
}

TEST_F(Buffs, EveryChangeIsToldButNotAReset) {
    Listen(holder, heard);
    holder.AddBuff("Slow", {false, 30, 0});
    holder.AddBuff("Speed", {true, 10, 9});
    holder.AddBuff("Slow", {true, 5, 0});
    InFrames(3);
    holder.RemoveBuffs(std::vector<std::string>{"Nothing"});
    holder.RemoveBuffs(true);
    // The slow has no time and goes within the three frames. A key that was never there is
    // reported as removed all the same. The last call takes the buff whose first value is true.
    EXPECT_EQ(heard, "+Slow +Speed +Slow -Slow -Nothing -Speed ") << "the first one's kind stays";
    holder.AddBuff("Slow", {});
    heard.clear();
    holder.ResetBuffs();
    EXPECT_EQ(heard, "");
    EXPECT_EQ(holder.GetBuffsValue(std::vector<std::string>{"Slow", "Speed"}), 0);
}

TEST_F(Buffs, ACopyHoldsJustWhatTheOriginalHolds) {
    BuffsHolder& other = SceneObject::Create("other").AddComponent<BuffsHolder>();
    other.AddBuff("Old", {false, 1, 9});
    Listen(other, heard);
    holder.AddBuff("Slow", {false, 30, 2});
    holder.AddBuff("Speed", {true, 10, 9});
    holder.CopyBuff(other);
    // The old buff of the receiver is dropped without a note, and only the new ones are told.
    EXPECT_EQ(heard, "+Slow +Speed ");
    EXPECT_FALSE(other.ContainsBuffKey("Old"));
    EXPECT_EQ(other.GetBuffsValue(std::vector<std::string>{"Slow", "Speed", "Old"}), 40);
}
