/*
 * Keeps records in files, one for each key, and the list of keys in a further file. The manager
 * reads that list when it is made and then answers from memory whether a key is present. A new key
 * or a deletion writes the list again, while a record is read from its file at each load.
 */
#include "ORU/Core/Architecture/WritableData/WritableData.h"

#include <algorithm>
#include <stdexcept>

#include "runtime/storage/Files.h"

namespace varnholt::ORU::Core::Architecture::WritableData::WritableDataManagerProvider {

namespace Files = runtime::Files;
namespace ObjectStream = runtime::ObjectStream;

WritableDataManager& GetManager() {
    static WritableDataManager manager;
    return manager;
}

bool WritableDataManager::ContainsKey(std::string_view key) const {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

void WritableDataManager::DeleteData(std::string_view key) {
    const auto found = std::find(keys.begin(), keys.end(), key);
    // Dropping the key is enough, as WritableDataAsset::LoadData then takes the defaults and does
    // not open the file.
    if (found != keys.end()) keys.erase(found);
    SavekeysList();
}

void WritableDataManager::DeleteAllData() {
    keys.clear();
    SavekeysList();
}

std::string WritableDataManager::PathOf(std::string_view key) {
    // The key "Prices" gives WritableData_Prices.ORU in the private folder.
    return Files::PrivateFolder() + "/WritableData_" + std::string(key) + ".ORU";
}

std::string WritableDataManager::ReadFile(std::string_view key) {
    const std::string path = PathOf(key);
    std::optional<std::string> bytes = Files::Read(path);
    if (!bytes) throw std::runtime_error("there is no file \"" + path + "\"");
    return *bytes;
}

void WritableDataManager::WriteFile(std::string_view key, std::string_view bytes) {
    Files::Write(PathOf(key), bytes);
}

void WritableDataManager::LoadKeysList() {
    // Without a list file the keys stay empty, so every record starts from its defaults.
    if (const std::optional<std::string> bytes = Files::Read(PathOf(KeysListKey)))
        keys = ObjectStream::Read<std::vector<std::string>>(*bytes);
}

void WritableDataManager::SavekeysList() const { WriteFile(KeysListKey, ObjectStream::Write(keys)); }

}  // namespace varnholt::ORU::Core::Architecture::WritableData::WritableDataManagerProvider
