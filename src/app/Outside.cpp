/*
 * Adapts texts, messages and images to what the surroundings offer. IsThere answers for each
 * thing, and the two tables name what takes the place of a text or message when its thing is
 * missing. Popups and localization send their keys and numbers through here before they show
 * anything.
 */
#include "app/Outside.h"

#include <array>

#include "app/Message.h"
#include "runtime/scene/Describe.h"
#include "runtime/ui/Graphic.h"

namespace varnholt {

using namespace runtime;

// Without anything instead, the text has no place where the thing is missing.
struct StandIn {
    std::string_view text, instead;
    Outside thing;
};
static constexpr StandIn kTexts[] = {
    {"WATCH", "TAKE_IT", Outside::Films},
    {"BONUS_READY", "BONUS_READY_PRESENT", Outside::Films},
    {"TutorialGetFreeLuckyChest_0", "TutorialGetFreeLuckyChest_Present", Outside::Films},
    {"RULE_CONTENT_2", "RULE_CONTENT_2_VILLAGE", Outside::Friends},
    {"FRIENDS", "", Outside::Friends},
    {"INVITE", "", Outside::Friends},
    {"INVITE_FRIEND_REQUIRE", "", Outside::Friends},
    {"FB_LOGIN_REQUIRE", "", Outside::Friends},
    {"SIGN_IN", "", Outside::Accounts},
    {"SIGN_OUT", "", Outside::Accounts},
    {"COPY_USERID_NOT_SUCCESS", "", Outside::Accounts},
    {"TITLE_DATABASE_EXIST", "", Outside::Accounts},
    {"BACKUP_FAILED", "BACKUP_FAILED_HERE", Outside::Cloud},
    {"PRIVACY_TEXT", "PRIVACY_TEXT_HERE", Outside::Cloud},
};

struct MessageStandIn {
    Message message;
    int instead;
    Outside thing;
};
// Must stay below 0, since NotifyPopupController takes any negative number as a message not to be
// shown.
static constexpr int kNone = -1;
static constexpr MessageStandIn kMessages[] = {
    {Message::FilmStarts, kNone, Outside::Films},    {Message::NoFilm, kNone, Outside::Films},
    {Message::GemsForFavours, 159, Outside::Films},  {Message::WatchForGems, 162, Outside::Films},
    {Message::WatchForLevel, 158, Outside::Films},   {Message::SignInForGems, 160, Outside::Accounts},
    {Message::InviteForGems, 161, Outside::Friends}, {Message::SignInFirst, kNone, Outside::Accounts},
    {Message::CloudOffline, kNone, Outside::Cloud},  {Message::AskToBackup, 154, Outside::Cloud},
    {Message::AskToRestore, 155, Outside::Cloud},    {Message::BackupDone, 156, Outside::Cloud},
    {Message::NothingFetched, 157, Outside::Cloud},
};

bool IsThere(Outside thing) {
    const Surroundings* known = Surroundings::Existing();
    // Until Surroundings exist, everything counts as missing.
    return known && known->Has(thing);
}

// Without films "WATCH" becomes "TAKE_IT"; a key outside the table comes back as it is. That
// result is the caller's own view, so it lives no longer than the caller's text.
std::string_view TrueText(std::string_view key) {
    for (const auto& [text, instead, thing] : kTexts)
        if (text == key) return IsThere(thing) ? text : instead;
    return key;
}
// WatchForGems is 129: it stays so with films and becomes 162 without them. The replacement is not
// looked up again.
int TrueMessage(int number) {
    for (const auto& [message, instead, thing] : kMessages)
        if (int(message) == number) return IsThere(thing) ? number : instead;
    return number;
}

// Decided once, at creation. With another sprite named, the object needs an Image and stays
// visible; without one it is switched off.
void OnlyWith::OnCreate() {
    if (IsThere(thing)) return;
    if (otherwise)
        GetComponent<Image>()->sprite = otherwise;
    else
        object().SetActive(false);
}

// The parameter has no name because only its type matters: it picks this table for Outside. A new
// thing needs its name here as well.
constexpr auto NamesOf(Outside) {
    using Name = std::pair<std::string_view, Outside>;
    return std::array{Name("Films", Outside::Films),         Name("Friends", Outside::Friends),
                      Name("Accounts", Outside::Accounts),   Name("Cloud", Outside::Cloud),
                      Name("Reminders", Outside::Reminders), Name("GemPacks", Outside::GemPacks)};
}

COMPONENT(OnlyWith) { FIELDS(thing, otherwise); }
COMPONENT(OnlyWithout) { FIELDS(thing); }

}  // namespace varnholt
