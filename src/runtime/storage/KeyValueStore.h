// Small settings and counters that outlive the program: whole numbers, texts and bytes by key. Changes are
// kept at once in memory and written at Save, at the end of a frame that changed something, and when the app
// pauses or quits.
#pragma once

#include <string>
#include <string_view>

namespace runtime::KeyValueStore {

// A damaged file is set aside, logged, and begun anew. One that is there but can't be read just now raises
// std::runtime_error and is left alone. Without a call of Open nothing is ever written.
void Open(const std::string& file);
void Close();  // saves first

bool Has(std::string_view key);
int GetInt(std::string_view key, int missing = 0);
std::string GetText(std::string_view key, std::string_view missing = {});
std::string GetBytes(std::string_view key);
void SetInt(std::string_view key, int value);
void SetText(std::string_view key, std::string_view value);
void SetBytes(std::string_view key, std::string_view value);
void Remove(std::string_view key);
void Save();
bool IsSaved(std::string_view key);  // whether a kill leaves it as it is now

// The app's own calls.
void EndFrame();
void TakeOverLog();  // waits for the disk; the log of changes begins anew
void Pause();

}  // namespace runtime::KeyValueStore
