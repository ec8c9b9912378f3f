// A phone that says what a test tells it to, when and as often as the test wants.
#pragma once

#include <set>

#include "services/phone/Phone.h"

namespace varnholt {

// Plays a phone whose answers come only when a test gives them. What the services request with a
// callback is kept under a question's name, and Answer calls back everyone who asked it, on the
// caller's thread and as often as it is called. The services' own notices are kept in the on...
// fields for the test to call. What the phone knows, such as its player or user, is set by the
// test directly, usually before it answers, since answering changes none of it.
class ScriptedPhone : public Phone {
public:
    ScriptedPhone() { Connect(this); }
    // Disconnects while this class's overrides still exist, so nobody finds a half-destroyed
    // phone.
    ~ScriptedPhone() override { Connect(nullptr); }

    // Answers all that was asked by that name; those who asked can be answered again.
    void Answer(const std::string& question, const PhoneAnswer& answer = {}) const {
        // A question that nobody asked, or a misspelt one, is passed over silently and shows only
        // in what the test expects afterwards. A callback mustn't ask the same question during the
        // call, for that would grow the list being walked.
        if (const auto found = asked.find(question); found != asked.end())
            for (const PhoneCallback& callback : found->second) callback(answer);
    }
    bool Heard(std::string_view text) const {
        // Part of a line is enough: "sign in" finds "sign in with token". Nothing is removed from
        // the lines, so this covers the phone's whole life.
        return std::ranges::any_of(heard, [&](const auto& line) { return line.find(text) != line.npos; });
    }

    std::vector<std::string> heard;  // all that the game wants
    // Empty at first, so the phone has everything until a test says otherwise.
    std::set<Outside> missing;
    std::optional<GamesPlayer> player;
    std::optional<SocialAccess> social;
    std::optional<CloudUser> user;
    // The transparent comparison lets Product search by a string_view without making a string.
    std::map<std::string, PhoneProduct, std::less<>> products;
    std::vector<PhoneNotification> notifications;
    // This and the notices below are empty until the matching Start... method is called, and
    // calling an empty one throws.
    std::function<void(AdvertNotice)> onAdvert;
    std::function<void(bool)> onGameShown;
    std::function<void()> onUser;
    std::function<void(PhonePurchase)> onPurchase;
    std::function<void(Settings)> onSettings;

    bool Has(Outside thing) const override { return !missing.contains(thing); }

    void SendEvent(std::string_view name, const EventValues& values) override {
        // Builds one line from the name and its values, such as "End Game 5|Gem Collected=2". A
        // value at index 0 is a number and is turned into text, the other kind is text already.
        std::string line(name);
        for (const auto& [key, value] : values)
            line += "|" + key + "=" +
                    (value.index() ? std::get<std::string>(value) : std::to_string(std::get<int>(value)));
        heard.push_back(line);
    }
    void CollectCloudEvents() override { heard.push_back("collect"); }
    void SendCloudEvent(std::string_view name) override { heard.push_back("cloud: " + std::string(name)); }
    void SendBeginCheckout(std::string_view value, std::string_view currency) override {
        heard.push_back("checkout: " + std::string(value) + " " + std::string(currency));
    }

    void StartAdverts(const std::string&, std::function<void(AdvertNotice)> notice) override {
        onAdvert = std::move(notice);
    }
    void PauseAdverts(bool) override {}
    bool IsFilmReady() const override { return true; }
    void ShowFilm() override { heard.push_back("film"); }
    void LoadInterstitial() override { heard.push_back("load interstitial"); }
    bool IsInterstitialReady() const override { return true; }
    void ShowInterstitial() override { throw std::runtime_error("the advert is broken"); }

    void StartGames() override {}
    void SignInToGames(PhoneCallback answer) override { Ask("games", answer); }
    std::optional<GamesPlayer> Player() const override { return player; }
    void SignOutOfGames() override { player.reset(); }

    // The notice takes true when the game can be seen again and false when a dialog covers it.
    void StartSocial(std::function<void(bool)> notice) override { onGameShown = std::move(notice); }
    std::optional<SocialAccess> Social() const override { return social; }
    void LogInToSocial(const std::vector<std::string>&, PhoneCallback answer) override {
        Ask("social", answer);
    }
    void LogOutOfSocial() override { social.reset(); }
    // The path itself is the question, for instance "/me/friends".
    void AskSocial(const std::string& path, PhoneCallback answer) override { Ask(path, answer); }
    void InviteFriends(const std::string&, PhoneCallback answer) override { Ask("invite", answer); }
    void ShareLink(const std::string&, PhoneCallback answer) override { Ask("share", answer); }
    void PostPicture(const std::string&, const std::string& name, PhoneCallback answer) override {
        Ask(name, answer);
    }

    void CheckCloud(PhoneCallback answer) override { Ask("cloud", answer); }
    // Hands out the same database each time, and null if the test hasn't set one.
    std::shared_ptr<CloudDatabase> OpenCloud(const std::string&) override { return cloud; }
    void StartAccounts(std::function<void()> onUserChange, std::function<void()>) override {
        onUser = std::move(onUserChange);
    }
    std::optional<CloudUser> User() const override { return user; }
    void SignIn(Identity, const std::string& token, PhoneCallback answer) override {
        // Noted before the question is kept, so a test can see which token was used even if it
        // never answers.
        heard.push_back("sign in with " + token);
        Ask("sign in", answer);
    }
    void Link(Identity, const std::string& token, PhoneCallback answer) override {
        heard.push_back("link " + token);
        Ask("link", answer);
    }
    void RefreshToken(PhoneCallback answer) override { Ask("token", answer); }
    void SignOut() override { user.reset(); }

    void StartSettings(std::function<void(Settings)> notice) override { onSettings = std::move(notice); }

    void Notify(const PhoneNotification& notification) override { notifications.push_back(notification); }
    void CancelNotifications() override { notifications.clear(); }

    void StartShop(std::function<void(PhonePurchase)> notice) override { onPurchase = std::move(notice); }
    std::optional<PhoneProduct> Product(std::string_view productID) const override {
        const auto found = products.find(productID);
        // An unknown product gives nothing, a known one gives a copy.
        return found == products.end() ? std::nullopt : std::optional(found->second);
    }
    void Buy(const std::string& productID, PhoneCallback answer) override {
        heard.push_back("buy " + productID);
        Ask("buy", answer);
    }
    void Confirm(const std::string& receipt) override { heard.push_back("confirmed " + receipt); }

    std::shared_ptr<CloudDatabase> cloud;

private:
    // The list for a question begins with its first asking and is never emptied, so a later Answer
    // also reaches those who were answered before. Tests use this to check that a repeated answer
    // does no harm.
    void Ask(const std::string& question, const PhoneCallback& answer) { asked[question].push_back(answer); }
    std::map<std::string, std::vector<PhoneCallback>> asked;
};

}  // namespace varnholt
