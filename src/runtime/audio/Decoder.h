#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace runtime {

// Samples as the sound device takes them: 16 bits, left and right in turn.
using Samples = std::vector<std::int16_t>;
constexpr int kSampleRate = 44100;

// Raises std::runtime_error if the file can't be decoded. While the device is open; from any thread.
Samples Decode(const std::string& path);

}  // namespace runtime
