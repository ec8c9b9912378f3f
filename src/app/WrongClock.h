// The device's clock may stand wrong for an evening: an empty battery, a journey, a try to have tomorrow's presents today.
#pragma once

#include <string_view>

#include "runtime/base/DateTime.h"

namespace varnholt {

// For moments that are remembered, such as that of the last present: `moment`, but never after `latest`. One that is later
// comes from a wrong clock, or the clock is wrong now. It is put aside under `key` until its time has come, so that nothing
// stays away for longer than a day and nothing comes twice.
runtime::DateTime NotAfter(runtime::DateTime latest, runtime::DateTime moment, std::string_view key);

runtime::DateTime EndOfToday();

}  // namespace varnholt
