/*
 * Takes a typed code from the popup to a service and turns the answer into rewards. The manager
 * posts a JSON request to the outside service if Services() names one, otherwise to its own
 * `service`; GiftCodeTable is a service that answers from its own rows. The answer comes back as
 * text through a callback, is parsed in Receive and raised as onGiftCodeSubmited, on which
 * GiftCodeHandler checks the bonus and gives it. Answers that find their manager gone wait in a
 * list shared by the whole file until the next manager starts.
 */
#include "screens/gift/GiftCodes.h"

#include <algorithm>
#include <cctype>
#include <nlohmann/json.hpp>

#include "app/GameTools.h"
#include "app/ScreenTexts.h"
#include "app/StaticMethod.h"
#include "runtime/base/Log.h"
#include "save/Calendar.h"
#include "save/Heroes.h"
#include "save/Rewards.h"
#include "screens/WorldMap.h"
#include "services/Services.h"

namespace varnholt {

using Json = nlohmann::json;

// Never throws over the shape of the document: no object, no such member or a member that is not a
// string all give an empty string. So "gems": "10" is read, while "gems": 10 counts as missing.
static std::string TextIn(const Json& document, const char* member) {
    const auto found = document.is_object() ? document.find(member) : document.end();
    return found != document.end() && found->is_string() ? found->get<std::string>() : std::string();
}
// With exceptions switched off, malformed text gives a discarded value. That is no object, so
// TextIn finds only empty strings in it.
static Json Parsed(const std::string& text) { return Json::parse(text, nullptr, false); }

static GiftCodePopupController& Dialog() { return WorldMap::UIRootController::giftCodePopupController(); }

// TryAgain gives the focus back to the field only while the popup is open, so whoever calls this
// must not close the popup first.
static void TellNothingCame() {
    LifetimeCanvas::Instance().notifyPopupController->Init(ScreenTexts::Shown(Message::CodeBringsNothing), "",
                                                           {}, [] { Dialog().TryAgain(); });
}

static bool IsServiceInReach() { return Services().IsOnline(); }

// --- the codes of the house ---------------------------------------------------------------------------------------

std::string GiftCodeTable::Essence(std::string_view code) {
    // "Hello-77" becomes "HELO77": the second l falls away, but repeated digits stay. The
    // comparison is with the last sign kept, so a separator does not break a run and "L-L" gives
    // "L".
    std::string essence;
    for (const char sign : code) {
        // The character functions are undefined for negative values, which a plain char can hold
        // for bytes above 127.
        const auto byte = static_cast<unsigned char>(sign);
        if (!std::isalnum(byte)) continue;
        const char letter = char(std::toupper(byte));
        if (std::isalpha(byte) && essence.ends_with(letter)) continue;
        essence += letter;
    }
    return essence;
}

// Answers at once: the callback runs before Post returns, so the caller must have everything ready
// beforehand.
void GiftCodeTable::Post(const std::string& request, std::function<void(std::string answer)> callback) {
    const Json asked = Parsed(request);
    const std::string code = Essence(TextIn(asked, "giftcode"));
    const std::string user = TextIn(asked, "user_id");
    const std::string used = ReadWriteDataFreeResources::GetUsedGiftCodes(user);
    const GiftCodeRow* found = nullptr;
    // Both sides are reduced to their essence, so rows may be written with dashes or small
    // letters. If two rows reduce to the same code, the later one wins. An empty code matches no
    // row, not even one that reduces to nothing.
    for (const GiftCodeRow& row : codes)
        if (!code.empty() && Essence(row.giftcode) == code) found = &row;
    // Each used code is stored with a space on both sides, so only whole codes match: " ABCD "
    // does not block "ABC". An essence never holds a space itself.
    if (used.find(" " + code + " ") != used.npos) found = nullptr;
    // The code is noted as used before the answer goes out, so an answer that got lost could not
    // be asked for again.
    if (found) ReadWriteDataFreeResources::SetUsedGiftCodes(user, used + " " + code + " ");
    const ReceivedGiftCodeMessage& answer = found ? found->answer : refused;
    // `bonus` travels as a string inside this document, which is why the handler parses it a
    // second time.
    callback(Json{{"bonus", answer.bonus}, {"message", answer.message}, {"status", answer.status}}.dump());
}

// --- asking -------------------------------------------------------------------------------------------------------

// They came when the map had been left. Their codes are used, so they wait for the next visit.
static std::vector<std::string> lateAnswers;

// The exchange empties the list before the first answer is handled, so each is received once and
// the loop is not disturbed if the list grows meanwhile.
void GiftCodeManager::OnStart() {
    for (const std::string& answer : std::exchange(lateAnswers, {})) Receive(answer);
}

void GiftCodeManager::SubmitGiftCode(const std::string& giftCode, const std::string& userID) {
    const nlohmann::ordered_json request{
        {"product_uuid", product_uuid}, {"giftcode", giftCode}, {"user_id", userID}};
    // An outside service goes first; `service` must be set whenever there is none.
    GiftCodeService* outside = Services().GiftCodes();
    // Has to come before Post. The table answers within the call and Receive closes the overlay,
    // so opening it afterwards would leave it open. Bytes in the typed text that are not valid
    // UTF-8 are replaced when the request is written, instead of throwing.
    Overlay().Open();
    (outside ? *outside : *service)
        .Post(request.dump(-1, ' ', false, Json::error_handler_t::replace),
              [self = Ref(this)](const std::string& answer) {
                  // The callback holds a Ref and not a bare `this`, because the manager may be
                  // gone when the answer arrives.
                  self ? self->Receive(answer) : lateAnswers.push_back(answer);
              });
}

void GiftCodeManager::Receive(const std::string& answer) {
    Overlay().Close();
    const Json body = Parsed(answer);
    // Whatever can't be read turns into empty texts and status 0. The event is still raised, so
    // the player hears that nothing came instead of hearing nothing.
    onGiftCodeSubmited({TextIn(body, "bonus"), TextIn(body, "message"),
                        body.is_object() && body.contains("status") && body["status"].is_number_integer()
                            ? body["status"].get<int>()
                            : 0});
}

// --- giving -------------------------------------------------------------------------------------------------------

void GiftCodeHandler::OnCreate() {
    Ensure<GiftCodeManager>().onGiftCodeSubmited.Add(*this,
                                                     &GiftCodeHandler::GiftCodeManager_onGiftCodeSubmited);
}

// An ID is known if it stands in either list. It is compared before the caller narrows it to int,
// so an oversized number can't wrap round to a real hero.
static bool IsHero(std::int64_t id) {
    const auto& heroes = ReadWriteDataHero::Instance();
    return std::ranges::count(heroes.GetListHeroIDOwned(), id) > 0 ||
           std::ranges::count(heroes.GetListHeroIDNotOwned(), id) > 0;
}

// What comes from outside is given only if all of it makes sense.
void GiftCodeHandler::GiftCodeManager_onGiftCodeSubmited(const ReceivedGiftCodeMessage& answer) {
    constexpr int kMostGems = 100'000;
    const Json bonus = Parsed(answer.bonus);
    const std::string type = TextIn(bonus, "type");
    Log::Info("gift code: " + type);
    const bool hasHero = type == "HERO" || type == "HERONGEM", hasGems = type == "GEMS" || type == "HERONGEM";
    if (!hasHero && !hasGems) return TellNothingCame();
    const std::string heroText = TextIn(bonus, "heroid");
    // A missing heroid means hero 0, which is different from a text that can't be read as a
    // number: that one is turned away below.
    const auto hero = heroText.empty() ? 0 : GameTools::ReadWholeNumber(heroText);
    const auto gems = GameTools::ReadWholeNumber(TextIn(bonus, "gems"));
    // Both checks stand before the first gift. A HERONGEM with a valid hero and "0" gems therefore
    // unlocks nothing.
    if (hasHero && !(hero && IsHero(*hero))) return TellNothingCame();
    if (hasGems && (!gems || *gems < 1 || *gems > kMostGems)) return TellNothingCame();
    // Only a good answer closes the popup; after a refusal it stays for another try. A late answer
    // may find it closed already.
    if (Dialog().isOpen) Dialog().CloseWithScaleAnimation();

    std::vector<RewardItem> rewards;
    // A hero already owned adds no reward. HERONGEM then still brings its gems, while HERO alone
    // leaves the list empty and ends in HeroIsThere.
    if (hasHero && !ReadWriteDataHero::Instance().IsHeroOwned(int(*hero))) {
        ReadWriteDataHero::Instance().UnlockHero(int(*hero));
        rewards.emplace_back(RewardType::SingleHero, int(*hero), 1, false);
    }
    if (hasGems) rewards.emplace_back(RewardType::Gem, int(*gems), true);
    if (rewards.empty()) return Tell(Message::HeroIsThere);
    GiveAndShow(rewards);
}

// --- the popup ----------------------------------------------------------------------------------------------------

void GiftCodePopupController::Init() {
    GameplayPopupController::Init();
    inputField->Focus();
}

// The notice may also follow a late answer, when no popup is open to take the focus.
void GiftCodePopupController::TryAgain() {
    if (isOpen) inputField->Focus();
}

void GiftCodePopupController::TryToSendGiftCode() {
    // Asked again although the button has asked before opening, because the connection can go
    // while the player types.
    if (!IsServiceInReach()) return Tell(Message::Offline);
    if (inputField->text.empty()) return Tell(Message::NoCodeTyped);
    SendGiftCode();
}

void GiftCodePopupController::SendGiftCode() {
    // The device's ID serves as user_id, and the table keeps its used codes under it.
    WorldMapManager::Instance().GiftCodeManager().SubmitGiftCode(inputField->text,
                                                                 StaticMethod::GetDeviceUniqueID());
}

void GiftCodePopupController::CloseWithScaleAnimation() {
    // Cancelling and success both pass here, so the next opening starts with an empty field.
    StaticMethod::ClearInputField(*inputField);
    GameplayPopupController::CloseWithScaleAnimation();
}

void GiftCodeButtonController::OnClick() {
    ButtonController::OnClick();
    TryOpenPopupGiftCode();
}
void GiftCodeButtonController::TryOpenPopupGiftCode() {
    if (!IsServiceInReach()) return Tell(Message::GiftsOffline, true);
    WorldMap::UIRootController::giftCodePopupController().Init();
}

RECORD(ReceivedGiftCodeMessage) { FIELDS(bonus, message, status); }
RECORD(GiftCodeRow) { FIELDS(giftcode, curtain, answer); }
COMPONENT(GiftCodeTable) { FIELDS(codes, refused); }
COMPONENT(GiftCodeManager) { FIELDS(product_uuid, service); }
COMPONENT(GiftCodeHandler) {}
// SendGiftCode is left out of CALLS, since it skips the checks that TryToSendGiftCode makes.
COMPONENT(GiftCodePopupController, GameplayPopupController) {
    FIELDS(inputField);
    CALLS(TryToSendGiftCode, CancelGiftCode);
}
COMPONENT(GiftCodeButtonController, ButtonController) {}

}  // namespace varnholt
