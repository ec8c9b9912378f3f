// Single instances without a scene: plain services, and records that stand in files of their own.
#pragma once

#include <memory>
#include <string>

#include "app/Singleton.h"
#include "runtime/resources/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

namespace varnholt::ORU::Core::Architecture {

using varnholt::Singleton;  // for plain services

namespace ApplicationConstances {

inline constexpr std::string_view ApplicationDataResourcePath = "ApplicationData";

}  // namespace ApplicationConstances

// The base of a described record (see RECORD) that is read from ApplicationData/<assetName>.json on first use:
//
//     class Prices : public AssetSingleton<Prices> {
//     public:
//         static constexpr std::string_view assetName = "Prices";
template <class T>
class AssetSingleton {
public:
    // None if there is no such file. Raises DataError if it is wrong.
    static T* Instance() {
        static T* instance = nullptr;
        if (!instance) {
            std::unique_ptr<T> loaded = LoadAsset();
            if (loaded) loaded->Initialize();
            instance = loaded.release();
        }
        return instance;
    }

protected:
    AssetSingleton() = default;
    ~AssetSingleton() = default;
    void Initialize() {}  // for T to have one of its own

private:
    static std::unique_ptr<T> LoadAsset() {
        const std::string file = std::string(ApplicationConstances::ApplicationDataResourcePath) + "/" +
                                 std::string(T::assetName) + ".json";
        if (!runtime::Resources::Exists(file)) return nullptr;
        auto asset = std::make_unique<T>();
        runtime::Reading reading(runtime::Template::FromText(T::assetName, "{}"));  // it refers to no objects
        ReadValue(runtime::Data::Parse(runtime::Resources::Text(file), file), *asset, reading);
        return asset;
    }
};

}  // namespace varnholt::ORU::Core::Architecture
