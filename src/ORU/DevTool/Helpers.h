// Helpers of editor tools. What needs an editor does nothing in the game, or refuses.
#pragma once

#include <string>
#include <string_view>

#include "runtime/scene/Component.h"

namespace varnholt::ORU::DevTool {

using namespace runtime;

namespace DevToolConfiguration {

inline constexpr std::string_view ResourcesPath = "Assets/ORU/Dev/EditorResources";

}  // namespace DevToolConfiguration

namespace FileNameUtil {

// Of paths with slashes or backslashes.
std::string GetFileName(std::string_view path);
std::string GetParentFolder(std::string_view path);
// The files of a folder, but not of those below it, whose names match a pattern such as "*.csv": as paths from where
// Resources/ lies.
std::vector<std::string> GetAssetsFilePathFromFolder(const std::string& folder, const std::string& pattern);

}  // namespace FileNameUtil

namespace ObjectHelper {

inline bool IsChildOrSelf(const Transform& parent, const Transform& test) { return test.IsChildOf(parent); }

template <class T>
std::vector<T*> GetAllObjectsInCurrentActiveScene(bool includeInactive) {
    std::vector<T*> all;
    for (const SceneObject* root : SceneObject::Roots())
        if (!root->IsKeptAcrossScenes())
            std::ranges::copy(root->GetComponentsInChildren<T>(includeInactive), std::back_inserter(all));
    return all;
}

inline void SafeDestroy(Object* /*target*/) {}
inline void SafeDestroy(Object* /*current*/, Object* /*target*/) {}

}  // namespace ObjectHelper

namespace TemporaryDataAsset {

template <class T>
T* GetTemporaryDataAsset(std::string_view /*assetName*/) {
    return nullptr;
}

}  // namespace TemporaryDataAsset

namespace IssueAlert {

inline void Alert(int /*repeatTimes*/, std::string_view /*consoleMessage*/) {}

}  // namespace IssueAlert

namespace TextAssetManipulator {

void SaveFile(std::string_view text,
              const std::string& path);  // raises std::runtime_error if it can't be done
[[noreturn]] void ChangeBytesData(std::string_view path, std::string_view bytes);
[[noreturn]] void ChangeTextData(std::string_view path, std::string_view text);
[[noreturn]] void CreateTextAsset(std::string_view path);
[[noreturn]] void CreateTextAsset(std::string_view path, std::string_view text);
inline void CreateTextAssetGeneral(std::string_view /*extension*/) {}

}  // namespace TextAssetManipulator

// The base of an editor's records, of each of which there is one.
template <class T>
class ScriptableSingletonEditor {
public:
    std::string assetName;

    static T& Instance() {
        if (!instance) Initialize();
        return *instance;
    }

protected:
    static inline T* instance = nullptr;

private:
    [[noreturn]] static void Initialize() { throw std::logic_error("not implemented outside of an editor"); }
};

class TextUiAllCapp : public Component {
public:
    void ToAllCap();  // the letters of the text on its object
};

}  // namespace varnholt::ORU::DevTool
