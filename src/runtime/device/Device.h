// What the game asks of the machine besides picture, sound and input.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace runtime::Device {

bool IsOnline();            // whether any network leads to the internet
std::string Language();     // that the system prefers, with the country if it names one: "pt_BR", "ja"
std::string Region();       // two small letters, "br"; empty if unknown
std::string UniqueId();     // made up at the first question and kept in the key-value store
const char* AppVersion();   // "1.0.0"
bool IsDevelopmentBuild();  // the environment has VARNHOLT_DEVELOPER
const std::vector<std::string>& InstalledPackages();  // none on a desktop

// In the system's browser or mail program. Only http, https and mailto links; false if it can't be done.
bool OpenLink(const std::string& link);
void SetClipboard(const std::string& text);
std::string Clipboard();
void KeepAwake();  // the screen never sleeps
void Vibrate();    // nothing on a desktop

// For tests: what IsOnline answers, and who gets the links in place of the browser. None lets it go again.
void SetOnline(std::optional<bool> online);
void SetLinkOpener(std::function<void(const std::string&)> open);

}  // namespace runtime::Device
