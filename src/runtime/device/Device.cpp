/*
 * Answers the game's questions about the system by way of SDL, a socket and environment variables,
 * and passes links, the clipboard and the wish to stay awake on to SDL. The device's id is the one
 * thing that lives on in the key-value store. Tests can put their own answers in place of the
 * network and the browser through the two variables below.
 */
#include "runtime/device/Device.h"

#include <arpa/inet.h>
#include <SDL.h>
#include <sys/socket.h>
#include <unistd.h>

#include <random>

#include "runtime/storage/KeyValueStore.h"

namespace runtime::Device {

static std::optional<bool> fixedOnline;
static std::function<void(const std::string&)> linkOpener;

// A connected datagram socket sends nothing, but needs a way to the address. This one belongs to nobody.
bool IsOnline() {
    if (fixedOnline) return *fixedOnline;
    const int probe = socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in somewhere{};
    somewhere.sin_family = AF_INET;
    somewhere.sin_port = htons(443);
    inet_pton(AF_INET, "192.0.2.1", &somewhere.sin_addr);
    // For a datagram socket this only looks for a route. If no socket could be made, it fails as
    // well and the answer is false.
    const bool found = connect(probe, reinterpret_cast<sockaddr*>(&somewhere), sizeof somewhere) == 0;
    close(probe);
    return found;
}
void SetOnline(std::optional<bool> online) { fixedOnline = online; }

std::string Language() {
    // These go before what SDL asks.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES"})
        if (const std::string_view name = SDL_getenv(variable) ? SDL_getenv(variable) : ""; !name.empty())
            return name.starts_with('C') || name == "POSIX"
                       ? "en"
                       : std::string(name.substr(0, name.find_first_of(".@")));
    SDL_Locale* preferred = SDL_GetPreferredLocales();
    std::string name = preferred && preferred->language ? preferred->language : "en";
    if (preferred && preferred->country) name += std::string("_") + preferred->country;
    // The list is one block of memory, so a single call releases it, once the name has been
    // copied.
    SDL_free(preferred);
    return name;
}

std::string Region() {
    const std::string language = Language();
    const size_t country = language.find('_');
    // Only a country of two letters at the very end counts: "pt_BR" has 2 + 3 characters and gives
    // "br", while "es_419" and "ja" give nothing.
    if (country == language.npos || language.size() != country + 3) return "";
    return {char(SDL_tolower(language[country + 1])), char(SDL_tolower(language[country + 2]))};
}

std::string UniqueId() {
    constexpr std::string_view key = "deviceId";
    std::string id = KeyValueStore::GetText(key);
    if (id.empty()) {
        std::random_device source;
        // Each digit carries 4 random bits, so the id has 128.
        for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[source() % 16];
        KeyValueStore::SetText(key, id);
    }
    return id;
}

const char* AppVersion() { return APP_VERSION; }
bool IsDevelopmentBuild() {
    const char* chosen = SDL_getenv("VARNHOLT_DEVELOPER");
    return chosen && *chosen;
}

const std::vector<std::string>& InstalledPackages() {
    // The caller gets a reference, so the list must outlive the call.
    static const std::vector<std::string> none;
    return none;
}

bool OpenLink(const std::string& link) {
    const auto begins = [&](const char* scheme) {
        return SDL_strncasecmp(link.c_str(), scheme, SDL_strlen(scheme)) == 0;
    };
    // The scheme may be in capitals. Of the rest only visible ASCII passes, without the characters
    // listed below. Bytes above 127 fail whether char is signed or not, so other letters and
    // spaces must come percent-encoded.
    if (!begins("http://") && !begins("https://") && !begins("mailto:")) return false;
    for (const char letter : link)
        if (letter <= ' ' || letter > '~' ||
            std::string_view("\"<>\\^`{|}").find(letter) != std::string_view::npos)
            return false;
    if (!linkOpener) return SDL_OpenURL(link.c_str()) == 0;
    linkOpener(link);
    return true;
}
void SetLinkOpener(std::function<void(const std::string&)> open) { linkOpener = std::move(open); }

void SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }
std::string Clipboard() {
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void KeepAwake() { SDL_DisableScreenSaver(); }
void Vibrate() {}

}  // namespace runtime::Device
