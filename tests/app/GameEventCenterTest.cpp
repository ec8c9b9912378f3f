/*
 * Checks in which order the event centre calls subscribers, what happens when they come and go
 * during a round, and which payloads an event takes. Listeners add their letter to a string, and
 * Raise returns the letters of one round. The centre is shared by the process, so every test ends
 * by withdrawing all subscriptions.
 */
#include "app/GameEventCenter.h"

#include <gtest/gtest.h>

#include "app/CustomComponent.h"
#include "app/GameTools.h"

using namespace varnholt;

namespace {

class GameEvents : public testing::Test {
protected:
    // Subscribes a listener that notes its name and then does something.
    int Listen(
        char name, std::function<void()> then = [] {}) {
        const int id = GameTools::GetUniqueId();
        // The handler holds a pointer to the fixture, so it must not stay subscribed after the
        // test.
        centre.Subscribe(event, SelectCharacterSubscriberData(id, [this, name, then](int) {
                             heard += name;
                             then();
                         }));
        return id;
    }
    std::string Raise() {
        heard.clear();
        centre.Trigger(event, 7);
        return heard;
    }
    void TearDown() override { centre.UnsubscribeAll(); }

    GameEventCenter& centre = GameEventCenter::Instance();
    const GameEventType event = GameEventType::OnSelectHero;
    std::string heard;
};

class Listener : public CustomComponent {
public:
    int heard = 0;
    void Hear(int id) { heard += id; }
};

}  // namespace

TEST_F(GameEvents, TheNewestSubscriberIsCalledFirst) {
    Listen('A'), Listen('B'), Listen('C');
    EXPECT_EQ(Raise(), "CBA");
}

TEST_F(GameEvents, SubscribersMayComeAndGoDuringARound) {
    Listen('A');
    const int b = Listen('B');
    // C is the newest and runs first, so B is gone before its turn while A is still called.
    const int c = Listen('C', [&] { centre.Unsubscribe(b); });
    EXPECT_EQ(Raise(), "CA");

    centre.Unsubscribe(c);
    int d = 0;
    // The handler reads d by reference when it runs, and by then the id has been assigned.
    d = Listen('D', [&] {
        centre.Unsubscribe(d, event);
        Listen('E');
    });
    EXPECT_EQ(Raise(), "DA") << "one that withdraws itself doesn't keep others from being called";
    // E was added during the last round and had to wait for this one.
    EXPECT_EQ(Raise(), "EA");

    // F runs first and ends the round for E and A. Its own subscription goes too, as the empty
    // round after it shows.
    Listen('F', [&] { centre.UnsubscribeIngameEvent(); });
    EXPECT_EQ(Raise(), "F");
    EXPECT_EQ(Raise(), "");
}

TEST_F(GameEvents, ASubscriptionEndsWithItsObject) {
    auto& listener = SceneObject::Create("listener").AddComponent<Listener>();
    centre.Subscribe(event,
                     SelectCharacterSubscriberData(GameTools::GetUniqueId(), listener, &Listener::Hear));
    // The calls go B, A, listener, so the object is destroyed just before its own turn.
    Listen('A', [&] { listener.object().Destroy(); });
    Listen('B');
    centre.Trigger(event, 7);
    EXPECT_EQ(heard, "BA");
    EXPECT_EQ(listener.heard, 0);
}

TEST_F(GameEvents, OneIdWithdrawsAllItsSubscriptions) {
    int clicks = 0;
    const int id = Listen('A');
    centre.Subscribe(
        GameEventType::OnClickButton,
        ClickButtonSubscriberData(id, [&](const ClickedObjectData* data) { clicks += data->id; }));
    centre.Trigger(GameEventType::OnClickButton, ClickedObjectData{ClickedObjectType::HeroSkillBtn, 5});
    EXPECT_EQ(clicks, 5);
    // The id was used for two events, and one call ends both.
    centre.Unsubscribe(id);
    centre.Trigger(GameEventType::OnClickButton, ClickedObjectData{ClickedObjectType::HeroSkillBtn, 5});
    EXPECT_EQ(clicks, 5);
    EXPECT_EQ(Raise(), "");
}

TEST_F(GameEvents, AnEventTakesItsOwnKindOnly) {
    int calls = 0;
    // Adds 10 for an ally and 1 for null, so the sum shows what was handed over.
    const AllySubscriberData ally(1, [&](AllyModel* selected) { calls += selected ? 10 : 1; });
    centre.Subscribe(GameEventType::OnSelectEnemy, ally);
    centre.Trigger(GameEventType::OnSelectEnemy, -1);
    EXPECT_EQ(calls, 0);
    centre.Subscribe(GameEventType::OnSelectAlly, ally);
    centre.Trigger(GameEventType::OnSelectAlly);
    EXPECT_EQ(calls, 1) << "without a payload there is no ally";
    EXPECT_THROW(centre.Trigger(GameEventType::OnSelectAlly, 3), std::invalid_argument);
    EXPECT_THROW(centre.Trigger(GameEventType(3)), std::invalid_argument);
}
