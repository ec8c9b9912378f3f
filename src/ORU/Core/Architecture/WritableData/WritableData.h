// Records that begin as authored and are then kept under a key, each in a file of its own.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "runtime/storage/ObjectStream.h"

namespace varnholt::ORU::Core::Architecture::WritableData {

namespace WritableDataManagerProvider {

class WritableDataManager {
public:
    static constexpr std::string_view KeysListKey = "DatakeyList";  // for the list of keys, and no record

    WritableDataManager() { LoadKeysList(); }

    bool ContainsKey(std::string_view key) const;
    // Raises std::runtime_error without a file, and DataError if it holds something else.
    template <class T>
    T LoadData(std::string_view key) const {
        return runtime::ObjectStream::Read<T>(ReadFile(key));
    }
    template <class T>
    void SaveData(std::string_view key, const T& data) {
        WriteFile(key, runtime::ObjectStream::Write(data));
        if (ContainsKey(key)) return;
        keys.emplace_back(key);
        SavekeysList();
    }
    // The files stay, but their keys count as absent.
    void DeleteData(std::string_view key);
    void DeleteAllData();

private:
    static std::string PathOf(std::string_view key);
    static std::string ReadFile(std::string_view key);
    static void WriteFile(std::string_view key, std::string_view bytes);
    void LoadKeysList();
    void SavekeysList() const;

    std::vector<std::string> keys;
};

WritableDataManager& GetManager();

}  // namespace WritableDataManagerProvider

// T must have a STREAMED line; to author `key` and `defaultData`, describe them in a RECORD of the derived class.
template <class T>
class WritableDataAsset {
public:
    std::string key;
    T defaultData{};

    virtual ~WritableDataAsset() = default;

    // What was saved, or else a copy of the defaults; read at the first call. Changes stay in memory until saved.
    T& Data() {
        if (!loadedData) LoadData();
        loadedData = true;
        return currentData;
    }
    void Data(T data) { currentData = std::move(data); }  // before the first reading it is lost with that
    void SaveData() const { WritableDataManagerProvider::GetManager().SaveData(key, currentData); }
    void LoadData() {
        const auto& manager = WritableDataManagerProvider::GetManager();
        currentData = manager.ContainsKey(key) ? manager.template LoadData<T>(key) : defaultData;
        OnDataLoaded();
    }
    void CopyDefaultDataToCurrentData() { currentData = defaultData; }

protected:
    virtual void OnDataLoaded() {}

private:
    T currentData{};
    bool loadedData = false;
};

}  // namespace varnholt::ORU::Core::Architecture::WritableData
