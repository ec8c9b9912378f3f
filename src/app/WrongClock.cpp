/*
 * Caps remembered moments at a limit and parks later ones in the store until the limit reaches
 * them.
 */
#include "app/WrongClock.h"

#include <algorithm>
#include <string>

#include "runtime/storage/KeyValueStore.h"

namespace varnholt {

using namespace runtime;

DateTime NotAfter(DateTime latest, DateTime moment, std::string_view key) {
    const std::string asideKey = std::string(key) + "_aside";
    const auto aside = DateTime::Parse(KeyValueStore::GetText(asideKey));
    if (moment > latest) {
        // The earlier of two parked moments stays, so repeated calls cannot push it back.
        KeyValueStore::SetText(asideKey, std::min(moment, aside.value_or(moment)).ToText());
        return latest;
    }
    if (!aside || *aside > latest) return moment;
    KeyValueStore::Remove(asideKey);
    // The parked moment now counts again, unless a later one has been remembered meanwhile.
    return std::max(moment, *aside);
}

DateTime EndOfToday() { return DateTime::Now().Date() + TimeSpan{86400 * TimeSpan::kSecond - 1}; }

}  // namespace varnholt
