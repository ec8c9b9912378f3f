/*
 * Helpers for tools: taking paths apart, listing a folder's files, writing text, and putting a
 * label into capitals. Paths may come with either kind of slash, and folders and lists go out with
 * forward ones. Of the text asset calls only SaveFile does its work; the others raise an error.
 */
#include "ORU/DevTool/Helpers.h"

#include <fnmatch.h>

#include <algorithm>
#include <cstdlib>
#include <cwctype>
#include <filesystem>

#include "runtime/resources/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/storage/Files.h"
#include "runtime/ui/Graphic.h"

namespace varnholt::ORU::DevTool {

namespace FileNameUtil {

static constexpr std::string_view kSlashes = "/\\";

std::string GetFileName(std::string_view path) {
    // Without a slash, npos + 1 wraps round to 0 and the whole path is the name. A path that ends
    // in a slash gives an empty one.
    return std::string(path.substr(path.find_last_of(kSlashes) + 1));
}

std::string GetParentFolder(std::string_view path) {
    const size_t end = path.find_last_of(kSlashes);
    // "a\\b\\c.txt" gives "a/b"; a bare file name gives an empty folder.
    std::string folder(path.substr(0, end == path.npos ? 0 : end));
    std::ranges::replace(folder, '\\', '/');
    return folder;
}

std::vector<std::string> GetAssetsFilePathFromFolder(const std::string& folder, const std::string& pattern) {
    namespace fs = std::filesystem;
    const std::string here = fs::absolute(Resources::Root()).parent_path();
    std::vector<std::string> paths;
    // Subfolders are not entered. A folder that can't be opened raises a filesystem_error.
    for (const auto& file : fs::directory_iterator(fs::absolute(folder))) {
        std::string path = file.path().string();
        if (!file.is_regular_file() || fnmatch(pattern.c_str(), file.path().filename().c_str(), 0) != 0)
            continue;
        // Cuts off what lies above the resource root but leaves the slash: with the root
        // /game/Assets, /game/Assets/x.txt becomes /Assets/x.txt. Files from elsewhere keep their
        // full path.
        if (path.starts_with(here)) path.erase(0, here.size());
        std::ranges::replace(path, '\\', '/');
        paths.push_back(std::move(path));
    }
    // The directory comes in no set order; sorting makes the result repeatable.
    std::ranges::sort(paths);
    return paths;
}

}  // namespace FileNameUtil

namespace TextAssetManipulator {

void SaveFile(std::string_view text, const std::string& path) { Files::Write(path, text); }

[[noreturn]] static void Refuse() {
    throw std::logic_error("text assets are not supported outside of an editor");
}
void ChangeBytesData(std::string_view, std::string_view) { Refuse(); }
void ChangeTextData(std::string_view, std::string_view) { Refuse(); }
void CreateTextAsset(std::string_view) { Refuse(); }
void CreateTextAsset(std::string_view, std::string_view) { Refuse(); }

}  // namespace TextAssetManipulator

// In UTF-8, whatever the system's language. What can't be read stays as it is.
static std::string Capitals(const std::string& text) {
    static const locale_t utf8 = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    // This changes the locale of the calling thread alone, and it must be put back before
    // returning.
    const locale_t before = uselocale(utf8);
    // There are never more letters than bytes; the extra one is for the closing zero.
    std::wstring letters(text.size() + 1, 0);
    std::string capitals;
    if (std::mbstowcs(letters.data(), text.c_str(), letters.size()) != size_t(-1)) {
        std::ranges::transform(letters, letters.begin(), std::towupper);
        // Room for 4 bytes a letter, the most that UTF-8 takes. The second resize cuts it to what
        // was written: "aé" reserves 16 bytes and keeps 3.
        capitals.resize(4 * letters.size());
        capitals.resize(std::wcstombs(capitals.data(), letters.c_str(), capitals.size()));
    }
    uselocale(before);
    // Empty means that the text could not be read or was empty itself; the original is right for
    // both.
    return capitals.empty() ? text : capitals;
}

void TextUiAllCapp::ToAllCap() {
    // An object without a Text is left as it is.
    if (Text* label = GetComponent<Text>()) label->text = Capitals(label->text);
}

COMPONENT(TextUiAllCapp) { CALLS(ToAllCap); }

}  // namespace varnholt::ORU::DevTool
