#pragma once

namespace varnholt {

// Reads all tables, texts and sheets, in all languages, and tests the rules that they must keep; see
// Parameters/README.md. Each fault is logged with its file, line and column. Answers their number.
int CheckData();

}  // namespace varnholt
