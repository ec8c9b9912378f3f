#pragma once

namespace varnholt::SaveStores {

// Reads the player's progress, or begins it, from the private folder. Call once, after the key-value store is
// open and before anything that asks for progress or reads tables. A test that calls it again gets stores
// that read anew. Raises std::runtime_error if progress is there but can't be read.
void Open();

}  // namespace varnholt::SaveStores
