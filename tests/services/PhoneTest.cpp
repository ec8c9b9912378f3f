// The services of a phone, over one that answers late, wrongly, twice or never.
#include <thread>

#include "app/Config.h"
#include "app/GameEventCenter.h"
#include "app/LifetimeCanvas.h"
#include "app/Localization.h"
#include "app/ScreenTexts.h"
#include "runtime/device/Device.h"
#include "runtime/Server.h"
#include "save/Calendar.h"
#include "save/Currencies.h"
#include "save/Fixture.h"
#include "save/Heroes.h"
#include "save/UserProfile.h"
#include "services/ApplicationEntry.h"
#include "services/phone/PhoneSettings.h"
#include "services/ScriptedCloud.h"
#include "services/ScriptedPhone.h"
#include "services/SocialServices.h"

using namespace varnholt;

namespace {

// Puts the phone's services on a scripted phone and plays the game frame by frame by hand. A test
// starts something through Services(), gives the phone's answer with phone.Answer or one of its
// on... notices, then calls Wait so that the services can take it up in a frame. What came of it
// is read from the saved data, the overlay or what the phone heard. Copying the PhoneServices
// template starts the services, so the phone's cloud and the other scene objects are in place
// before Begin.
class PhoneTest : public ProgressTest {
protected:
    PhoneTest() {
        // With no answers set and nobody to pass requests on to, this cloud gives an empty answer
        // to each request at once, so no test here waits for the database.
        phone.cloud = std::make_shared<ScriptedCloud>();
        SceneObject::Copy(Template::Load("Services/ApplicationEntry"));
        SceneObject::Copy(Template::Load("UI/Overlay/canvas"));
        SceneObject::Copy(Template::Load("Tables/Common"));
        Begin();
    }
    ~PhoneTest() override {
        // The services go first, while the entry, the tables and the overlay they were started
        // over are still there.
        End();
        SceneObject::FindByName("ApplicationEntry(Clone)")->Destroy();
        SceneObject::FindByName("Common(Clone)")->Destroy();
        LifetimeCanvas::Instance().object().Destroy();
        // These are static and outlive the scene objects: a clock left at 0.001 or a device left
        // offline would carry over into the next test.
        PopupFlags::IsAnyPopupOpen = false;
        Clock::SetScale(1);
        Device::SetOnline({});
    }
    static void Begin() {
        SceneObject::Copy(Template::Load("Services/PhoneServices"));
        Wait();
    }
    static void End() { SceneObject::FindByName("PhoneServices(Clone)")->Destroy(); }
    // Each frame plays 0.1 seconds, so the usual four make 0.4 and Wait(15) makes 1.5.
    static void Wait(int frames = 4) {
        while (frames-- > 0) App::Frame(0.1f);
    }
    void OpenCloud() const {
        phone.Answer("cloud");
        Wait();
    }
    static IPlatformSpecificServices& Services() { return PlatformSpecificServicesProvider::Services(); }
    static int Gems() { return ReadWriteDataPlayerCurrency::Instance().GetCurrentGem(); }
    static bool IsWaiting() { return LifetimeCanvas::Instance().IsLoadingProgress(); }
    // Null gives a record without "to", while "" gives one whose "to" is empty. These are two
    // different answers, and neither names a friend.
    static PhoneAnswer Invited(const char* names) {
        PhoneAnswer answer;
        answer.data = Data::Record();
        if (names) answer.data.Member("to") = names;
        return answer;
    }

    // As a member it is connected before the constructor's body starts the services, and
    // disconnected only after the destructor's body has destroyed them.
    ScriptedPhone phone;
};

}  // namespace

// Whoever shows a film waits for one answer: in battle the back key belongs to the film until then.
TEST_F(PhoneTest, AFilmIsRewardedOnceAndNeverForgotten) {
    using enum AdvertNotice;
    // Each case lists what the phone reports, one notice a frame, and what the caller must have
    // been told in the end. A reward may come a frame after the closing and still counts, a second
    // reward adds nothing, and a film that has merely started leaves the caller without an answer.
    const struct {
        std::vector<AdvertNotice> notices;
        std::vector<bool> answers;
    } cases[] = {
        {{RewardedVideoAdOpenedEvent, RewardedVideoAdRewardedEvent, RewardedVideoAdClosedEvent}, {true}},
        {{RewardedVideoAdClosedEvent, RewardedVideoAdRewardedEvent}, {true}},
        {{RewardedVideoAdRewardedEvent, RewardedVideoAdRewardedEvent}, {true}},
        {{RewardedVideoAdClosedEvent}, {false}},
        {{RewardedVideoAdShowFailedEvent}, {false}},
        {{RewardedVideoAdStartedEvent}, {}}};
    Clock::SetScale(0.001f);  // the battle is paused meanwhile
    std::vector<bool> answers;
    for (const auto& test : cases) {
        answers.clear();
        Services().Ad().ShowOfferVideo([&](bool completed) { answers.push_back(completed); });
        for (const AdvertNotice notice : test.notices) {
            const size_t before = answers.size();
            // The notice comes from another thread, as a phone may send it. Because of the join it
            // has surely been delivered when the answers are counted, so an unchanged count means
            // it was kept for the next frame.
            std::thread([&] { phone.onAdvert(notice); }).join();
            EXPECT_EQ(answers.size(), before) << "only in a frame";
            Wait(1);
        }
        // A film closed without a reward is given up only after a while. On a clock slowed to
        // 0.001 these 1.5 seconds would be 0.0015, so the false answers also show that the delay
        // doesn't follow the game's speed.
        Wait(15);
        EXPECT_EQ(answers, test.answers) << &test - cases;
    }
    // The scripted phone throws here, and an exception that got through the service would fail the
    // test.
    Services().Ad().ShowInterstitial();  // a broken one disturbs nobody

    // The next film begins before the last one was given up.
    phone.onAdvert(RewardedVideoAdClosedEvent);
    // The film closed here is the one from the last case, which had started and was never
    // answered. One frame is enough to take up the notice, but not to give the film up.
    Wait(1);
    answers.clear();
    Services().Ad().ShowOfferVideo([&](bool completed) { answers.push_back(completed); });
    // Both callbacks write to the same vector, so a false still due for the closed film would show
    // up in these frames, ahead of the true that the new one earns.
    Wait(15);
    phone.onAdvert(RewardedVideoAdRewardedEvent);
    Wait(1);
    EXPECT_EQ(answers, std::vector{true});
}

TEST_F(PhoneTest, TheSecondIdentityJoinsTheFirst) {
    IUserProfile& profile = Services().UserProfile();
    // Somebody is already signed in on the phone, so only the unopened cloud can explain the empty
    // id.
    phone.user = CloudUser{"wren", "", "", "", {Identity::SocialNetwork}};
    EXPECT_TRUE(profile.GetFireseBaseUserID().empty()) << "the cloud isn't open yet";
    phone.user.reset();
    OpenCloud();

    int changes = 0;  // what screens go by
    profile.OnLogStatusChangeEvent.Add(LifetimeCanvas::Instance(), [&] { ++changes; });
    // Access is already there, so the login goes straight on to "sign in" and the test needn't
    // answer "social".
    phone.social = SocialAccess{"7", "social-secret", {}};
    profile.LogIn_Facebook();
    EXPECT_TRUE(IsWaiting());
    // The answer itself carries no user. The services look the user up on the phone, so he has to
    // be there before "sign in" is answered.
    phone.user = CloudUser{"wren", "", "", "", {Identity::SocialNetwork}};
    phone.Answer("sign in");
    Wait();
    EXPECT_FALSE(IsWaiting());
    EXPECT_EQ(ReadWriteDataUserProfile::Instance().GetUserID(), "wren");
    EXPECT_EQ(changes, 1);

    phone.player = GamesPlayer{"9", "Wren", "wren@village.example", "games-secret"};
    profile.LogIn_Google();
    phone.Answer("games");
    Wait();
    // With a user signed in, the second token has to be linked to him. Signing in with it would
    // replace him.
    EXPECT_TRUE(phone.Heard("link games-secret"));
    EXPECT_FALSE(phone.Heard("sign in with games-secret"));
    PhoneAnswer taken;
    taken.error = "belongs to somebody else";
    phone.Answer("link", taken);
    Wait();
    // A refused link tells the player so and leaves the first identity as it was, with no change
    // reported to the screens.
    EXPECT_TRUE(LifetimeCanvas::Instance().notifyPopupController->isOpen);
    EXPECT_TRUE(profile.IsLoggedIn_Facebook());
    EXPECT_FALSE(profile.IsLoggedIn_Google());
    EXPECT_EQ(changes, 1);

    profile.LogIn_Google();
    for (const char* question : {"games", "link"}) {
        // "link" is asked only once "games" has been answered and a frame has passed, hence the
        // wait in between. The phone also answers the callbacks of the refused attempt again, yet
        // only one more change may be counted.
        phone.Answer(question);
        Wait();
    }
    EXPECT_EQ(changes, 2);
    // The scripted phone doesn't add the identity when a link succeeds, so the test does it before
    // signing out of it.
    phone.user->identities.push_back(Identity::GamesPlatform);
    profile.LogOut_Google();
    profile.LogOut_Facebook();
    profile.FirebaseSignOut();
    // Three sign-outs add two changes, from 2 to 4.
    EXPECT_EQ(changes, 4);
    EXPECT_FALSE(phone.player || phone.social || phone.user);
    EXPECT_EQ(ReadWriteDataUserProfile::Instance().GetUserID(), "");
    // Both tokens contain the word "secret", so one search finds either of them in the log.
    for (const std::string& line : log) EXPECT_EQ(line.find("secret"), line.npos) << line;
}

// Each step is cancelled in turn: the social login, the games login, and finally the cloud's
// sign-in with a token that was good.
TEST_F(PhoneTest, WhoCancelsOrFailsToSignInIsNobody) {
    OpenCloud();
    IUserProfile& profile = Services().UserProfile();
    PhoneAnswer no;
    no.isCancelled = true;
    profile.LogIn_Facebook();
    phone.Answer("social", no);
    profile.LogIn_Google();
    phone.Answer("games", no);
    Wait();
    // The phone notes this line as soon as SignIn is called, so its absence means that no
    // cancelled login got as far as the cloud.
    EXPECT_FALSE(phone.Heard("sign in"));
    phone.player = GamesPlayer{"9", "", "", "token"};
    profile.LogIn_Google();
    phone.Answer("games");
    Wait();
    phone.Answer("sign in", no);
    Wait();
    EXPECT_TRUE(phone.Heard("sign in"));
    // The id still has the value "empty" that it had before anybody signed in. Signing out, as in
    // the test before, leaves "" instead.
    EXPECT_EQ(ReadWriteDataUserProfile::Instance().GetUserID(), "empty");
    EXPECT_TRUE(IsWaiting()) << "until the overlay gives up";
}

TEST_F(PhoneTest, ACloudThatCantBeUsedSignsNobodyIn) {
    PhoneAnswer missing;
    missing.error = "missing";
    // Both answers reach the same callback, because the phone keeps whoever asked.
    phone.Answer("cloud", missing);
    phone.Answer("cloud");  // the first answer counts
    // The user has the games identity, so only the refused cloud can keep him from counting as
    // logged in.
    phone.user = CloudUser{"wren", "", "", "", {Identity::GamesPlatform}};
    Wait();
    EXPECT_FALSE(Services().UserProfile().IsLoggedIn_Google());
    EXPECT_FALSE(phone.Heard("collect"));
}

TEST_F(PhoneTest, FriendsAreReadFromWhatCanBeRead) {
    std::vector<std::string> friends;
    int answers = 0;
    const auto ask = [&](const char* json) {
        Services().UserProfile().GetUidsOfUserFriends([&](const auto& ids) {
            friends = ids;
            ++answers;
        });
        PhoneAnswer answer;
        answer.data = Data::Parse(json, "friends");
        phone.Answer("/me/friends", answer);
        Wait();
    };
    // Data that isn't a list gives no answer at all, not an empty list of friends.
    ask(R"({"data": 3})");
    EXPECT_EQ(answers, 0);
    ask(R"({"data": [{"id": "7"}, {"name": "no id"}, {"id": "12"}]})");
    // The phone answers the first request again along with the second, and still the count is one:
    // a request that got something unreadable is over.
    EXPECT_EQ(answers, 1);
    // The entry without an id is left out and the others keep their order.
    EXPECT_EQ(friends, (std::vector<std::string>{"7", "12"}));
}

TEST_F(PhoneTest, InvitationsArePaidByTheFriendAndUpToALimit) {
    auto& store = ReadWriteDataFreeResources::Instance();
    RemoteSettings::Receive({});
    const int each = Services().FacebookServices().GetFreeResources("reward_id_invite_friend");
    // With a reward of nothing, all the cases would pass without proving anything.
    ASSERT_GT(each, 0);
    const bool areGemsGiven = ApplicationEntry::Instance().ReadWriteRemoteSettingData().isDisplayFreeGem();
    // Collected is what invitations have brought so far. At 90 three friends are still paid for,
    // at 100 none is. An empty or absent list pays nothing, and the last case shows that a friend
    // is paid for again once the count is back at 0.
    const struct {
        const char* to;
        int collected, paid;
    } cases[] = {{"7,8,9", 90, 3}, {"7", 100, 0}, {"", 0, 0}, {nullptr, 0, 0}, {"7", 0, 1}};
    for (const auto& test : cases) {
        store.SetCurrentGemCollectedByInvite(test.collected);
        const int before = Gems();
        Services().FacebookServices().InviteFriend();
        phone.Answer("invite", Invited(test.to));
        // By the fifth round this reaches five callbacks, four of them from earlier rounds. Any
        // that paid a second time would spoil the sums below.
        phone.Answer("invite", Invited("1,2,3,4"));  // the phone repeats itself
        Wait();
        const int gems = areGemsGiven ? test.paid * each : 0;
        EXPECT_EQ(Gems() - before, gems) << (test.to ? test.to : "none");
        // The limit counts gems and not friends: three friends at 90 make 90 + 3 * each.
        EXPECT_EQ(store.GetCurrentGemCollectedByInvite(), test.collected + gems);
    }
}

TEST_F(PhoneTest, VisitsAndSigningInArePaidOnce) {
    // The favours share one phone, so only the first round begins signed out. There the call pays
    // nothing until "social" is answered; in the later rounds it pays at once.
    for (const auto favour :
         {&IFacebookServices::LogIn, &IFacebookServices::LikeFanpage, &IFacebookServices::InviteToGroup}) {
        const int before = Gems();
        (Services().FacebookServices().*favour)();
        EXPECT_EQ(Gems() > before, phone.social.has_value()) << "he has to sign in first";
        phone.social = SocialAccess{"7", "token", {}};
        phone.Answer("social");
        Wait();
        const int paid = Gems();
        EXPECT_GT(paid, before);
        (Services().FacebookServices().*favour)();
        // The same favour asked for again leaves the gems as they were.
        EXPECT_EQ(Gems(), paid);
    }
}

TEST_F(PhoneTest, SharesArePaidWhenTheyAreDone) {
    PhoneAnswer failed, cancelled;
    failed.error = "no connection";
    cancelled.isCancelled = true;
    phone.social = SocialAccess{"7", "token", {"publish_actions"}};
    // The unpaid answers come first, so the last round also shows that a failed or cancelled share
    // doesn't use up the reward.
    for (const PhoneAnswer& answer : {failed, cancelled, PhoneAnswer()}) {
        const int before = Gems();
        Services().FacebookServices().SharePromotionImage(1);
        // A posted picture is answered by its file name, whereas a shared link is answered by
        // "share".
        phone.Answer("Promotion.png", answer);
        Wait();
        EXPECT_EQ(Gems() > before, answer.IsDone());
    }
    // Without "publish_actions" the same call has to fall back to sharing a link.
    phone.social->permissions.clear();
    const int paid = Gems();
    Services().FacebookServices().SharePromotionImage(1);
    phone.Answer("share");
    Wait();
    EXPECT_GT(Gems(), paid) << "whoever may not post pictures shares the page";
    // The player is signed in and this visit hasn't been paid in this test, so being offline is
    // what keeps the gems back.
    Device::SetOnline(false);
    const int before = Gems();
    Services().FacebookServices().LikeFanpage();
    EXPECT_EQ(Gems(), before);
}

TEST_F(PhoneTest, TheGameGoesOnAsFastAsBeforeADialog) {
    for (const float speed : {0.001f, 2.f}) {
        Clock::SetScale(speed);
        // Each notice comes twice. At speed 2 the scale goes 0, 0, 2, 2: a second hiding that
        // remembered the current scale would bring back 0 instead of 2.
        for (const bool isShown : {false, false, true, true}) {
            phone.onGameShown(isShown);
            Wait(1);
            EXPECT_EQ(Clock::Scale(), isShown ? speed : 0);
        }
    }
}

TEST_F(PhoneTest, ReportsGoWhereTheyAreCounted) {
    IAnalytics& analytics = Services().Analytics();
    analytics.SendEvent_EndGame();
    analytics.SendEvent_EndGame(5, 3, 2, 1);
    analytics.SendEvent_ShareLinkGameComplete(SceneName::Gameplay, 4);
    analytics.SendEvent_BeginCheckout(4.99, "EUR");
    // No frame was played since the calls, so the reports must reach the phone at once. The form
    // without numbers goes to the cloud's events, the one with numbers to the ordinary ones.
    EXPECT_TRUE(phone.Heard("cloud: End Game Campaign Mode"));
    // Of 5, 3, 2, 1 the first becomes part of the name, and the others are the stars, the gems and
    // the times played.
    EXPECT_TRUE(phone.Heard("End Game 5|Gem Collected=2|Played Amount=1|Star Earned=3"));
    EXPECT_TRUE(phone.Heard("Share Link Game Completed!|Current mapID=4|Scene name=Gameplay"));
    EXPECT_TRUE(phone.Heard("checkout: 4.99 EUR"));
    const size_t count = phone.heard.size();
    analytics.SendEvent_CompleteEvent(1);
    // This event isn't reported at all, so the phone must hear nothing new.
    EXPECT_EQ(phone.heard.size(), count);
}

// The same game over a phone that has everything, and one that has nothing of it.
TEST_F(PhoneTest, WordsAndScreensFollowWhatThePhoneHas) {
    SceneObject& invitation = Template::FromText(
        "Invitation", R"({"components": {"RectTransform": {}, "OnlyWith": {"thing": "Friends"}}})");
    NotifyPopupController& message = *LifetimeCanvas::Instance().notifyPopupController;
    for (const bool hasAll : {true, false}) {
        SCOPED_TRACE(hasAll);
        // What is missing stays missing, so the full phone has to come first.
        if (!hasAll) phone.missing = {Outside::Films, Outside::Friends, Outside::Accounts, Outside::Cloud};
        EXPECT_EQ(GameTools::GetLocalization("WATCH"), hasAll ? "Watch" : "Take it");
        EXPECT_EQ(GameTools::GetLocalization("SIGN_IN"), hasAll ? "Sign in" : "");
        EXPECT_EQ(ScreenTexts::Shown(Message::BackupDone).find("cloud") != std::string::npos, hasAll);
        message.Init(Message::NoFilm);
        EXPECT_EQ(message.isOpen, hasAll);
        message.Close();
        // A new copy is made each round, after the phone's abilities were set, so that its
        // OnlyWith meets the phone as it is now.
        SceneObject& copy = SceneObject::Copy(invitation);
        EXPECT_EQ(copy.IsActive(), hasAll);
        copy.Destroy();
    }
}

TEST_F(PhoneTest, SettingsArriveWheneverTheMakerChangesThem) {
    const auto& settings = ApplicationEntry::Instance().ReadWriteRemoteSettingData();
    for (const char* behaviour : {"tostore", "thanknhide"}) {
        // Settings too may come from another thread, and the next frame takes them over. The
        // second value shows that a later change replaces an earlier one.
        std::thread([&] { phone.onSettings({{"rating_behavior", behaviour}}); }).join();
        Wait(1);
        EXPECT_EQ(settings.GetRatingBehavior(), behaviour);
    }
}

TEST_F(PhoneTest, AGiftCodesAnswerComesFromTheServerThatTheReleaseNames) {
    EXPECT_FALSE(Services().GiftCodes()) << "else the codes of the house hold";
    // The request goes over a real connection to this machine, and a proxy set in the environment
    // would otherwise get it.
    setenv("no_proxy", "127.0.0.1", 1);
    // The pages are for the first and the second request. Both have the same body, so only the
    // status can make the answers differ.
    Server server({Page("200 OK", R"({"bonus": "x"})"), Page("500 Oh", R"({"bonus": "x"})")});
    SceneObject::FindByName("PhoneServices(Clone)")->GetComponent<GiftCodeServer>()->address =
        server.Address("");
    std::vector<std::string> answers;
    for (size_t i = 1; i <= 2; ++i) {
        Services().GiftCodes()->Post(R"({"giftcode":"ABC"})",
                                     [&](const std::string& answer) { answers.push_back(answer); });
        // Waiting for each answer before the next request keeps the pages and answers in step. The
        // assertion also guards the indexing below.
        ASSERT_TRUE(Await([&] { return answers.size() == i; }));
    }
    EXPECT_EQ(answers[0], R"({"bonus": "x"})");
    // On an error status the body is dropped and the caller gets a message naming the status.
    EXPECT_EQ(answers[1], R"({"message":"status 500"})");
    EXPECT_NE(server.Finish().find("POST /v1/giftcode"), std::string::npos);
}

TEST_F(PhoneTest, RemindersComeOnlyToThoseWhoWantThem) {
    Config::Instance().SetAllowPushNoti(false);
    Services().GameNotification().PushNotify("supper", 60);
    EXPECT_TRUE(phone.notifications.empty());
    Config::Instance().SetAllowPushNoti(true);
    Services().GameNotification().PushNotify("supper", 60);
    // An assertion, since the lines below read the first notification.
    ASSERT_EQ(phone.notifications.size(), 1u);
    EXPECT_EQ(phone.notifications[0].message, "supper");
    EXPECT_EQ(phone.notifications[0].delaySeconds, 60);
    Services().GameNotification().CancelAllNotify();
    EXPECT_TRUE(phone.notifications.empty());
}
