/*
 * Answers requests for places in a tree of values that is loaded from its file at the first
 * request and then held in memory. A path is split into keys, and these lead down the tree. Write,
 * Update and Transact hand their change to Keep, which tries it on a copy, writes the file and
 * only then replaces the tree in memory. Read first lets keepUp bring the tree up to date. The
 * answer is called before the request returns, and errors on the way are logged and answered as
 * failures.
 */
#include "services/LocalCloud.h"

#include <algorithm>
#include <span>
#include <stdexcept>

#include "runtime/base/Log.h"
#include "runtime/storage/Files.h"

namespace varnholt {

using namespace runtime;

LocalCloud::LocalCloud(std::string file, Data beginning, KeepUp keepUp)
    : file(std::move(file)), beginning(std::move(beginning)), keepUp(std::move(keepUp)) {}

// --- places in the tree ---------------------------------------------------------------------------------------

using Keys = std::vector<std::string>;

// Empty parts are skipped, so "a//b/" gives a and b, and an empty path gives no keys, which means
// the root.
static Keys KeysOf(const std::string& path) {
    Keys keys;
    for (size_t begin = 0; begin <= path.size();) {
        const size_t end = std::min(path.find('/', begin), path.size());
        if (end > begin) keys.push_back(path.substr(begin, end - begin));
        begin = end + 1;
    }
    for (const std::string& key : keys)
        if (!IsCloudKey(key)) throw std::invalid_argument("no path: " + path);
    return keys;
}

static Data ValueAt(const Data& tree, const Keys& keys) {
    const Data* place = &tree;
    for (const std::string& key : keys)
        if (!(place = place->Find(key))) return {};
    return *place;
}

// A place exists as long as there is something in it.
static bool IsEmpty(const Data& value) { return value.IsNone() || (value.IsRecord() && value.items.empty()); }

// Works from the leaves up: in {"a":{"b":{}}} b goes first, which leaves a empty, so a goes too.
// Counting backwards keeps the remaining indices right after a removal.
static void Tidy(Data& value) {
    for (size_t i = value.names.size(); i-- > 0;) {
        Tidy(value.items[i]);
        if (IsEmpty(value.items[i])) value.Remove(std::string(value.names[i]));
    }
}

// Goes down one key per call and clears up on the way back. An empty value therefore deletes:
// taking b out of {"a":{"b":1}} removes a as well.
static void Put(Data& place, std::span<const std::string> keys, Data value) {
    if (keys.empty()) {
        place = std::move(value);
        Tidy(place);
        return;
    }
    if (!place.IsRecord()) {
        // Deleting below a plain value must not destroy it: with 5 at "a", an empty value for
        // "a/b" leaves the 5, while a 1 turns it into {"b":1}.
        if (IsEmpty(value)) return;
        place = Data::Record();  // what stood there gives way to what lies below it
    }
    Put(place.Member(keys.front()), keys.subspan(1), std::move(value));
    if (IsEmpty(*place.Find(keys.front()))) place.Remove(keys.front());
}

// --- the file -------------------------------------------------------------------------------------------------

Data& LocalCloud::Tree() {
    if (isRead) return tree;
    const std::optional<std::string> found = Files::Read(file);
    tree = beginning;
    if (found) {
        try {
            Data stored = Data::Parse(*found, file);
            if (!stored.IsRecord()) throw DataError(file + ": holds no tree");
            tree = std::move(stored);
        } catch (const DataError& damage) {
            Log::Error(std::string(damage.what()) + ". The old file is kept as " + Files::KeepDamaged(file));
        }
    }
    // Set last, so that a reading that raised is tried again at the next request.
    isRead = true;
    return tree;
}

// The tree stays as the file has it: a change that can't be kept was never made.
template <class Work>
void LocalCloud::Keep(const Answer& answer, Work change) {
    try {
        Data changed = Tree();
        change(changed);
        // The file comes before the memory: if writing raises, the tree still matches what is
        // stored.
        Files::Write(file, changed.ToJson());
        tree = std::move(changed);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return answer({true, {}});
    }
    // Stands outside the try, so an error raised by the receiver is not taken for a failed change
    // and answered a second time.
    answer({});
}

// --- requests -------------------------------------------------------------------------------------------------

void LocalCloud::Read(const std::string& path, const Answer& answer) {
    try {
        const Keys keys = KeysOf(path);
        if (keepUp) {
            // Works on a copy, so that a failed write leaves the tree in memory as it was.
            Data current = Tree();
            if (keepUp(current, path)) Files::Write(file, current.ToJson());
            tree = std::move(current);
        }
        const Data value = ValueAt(Tree(), keys);
        // A place with nothing in it is no failure: the answer is an empty text.
        answer({false, value.IsNone() ? "" : value.ToJson()});
    } catch (const std::exception& error) {
        Log::Error(error.what());
        answer({true, {}});
    }
}

void LocalCloud::Write(const std::string& path, const Data& value, const Answer& answer) {
    Keep(answer, [&](Data& all) { Put(all, KeysOf(path), value); });
}

void LocalCloud::Update(const std::string& path, const std::map<std::string, Data>& values,
                        const Answer& answer) {
    Keep(answer, [&](Data& all) {
        std::vector<Keys> places;
        for (const auto& [below, value] : values) {
            const Keys keys = KeysOf(path + "/" + below);
            // Two places clash if one's keys begin with all of the other's: "a" and "a/b" do,
            // "a/b" and "a/c" don't. Raising here drops the values already put, since they only
            // went into Keep's copy.
            for (const Keys& other : places)
                if (std::ranges::mismatch(keys, other).in1 == keys.end() ||
                    std::ranges::mismatch(keys, other).in2 == other.end())
                    throw std::invalid_argument("one update changes the same place twice: " + below);
            Put(all, keys, value);
            places.push_back(keys);
        }
    });
}

void LocalCloud::Transact(const std::string& path, const Change& change, const Answer& answer) {
    Keep(answer, [&](Data& all) {
        const Keys keys = KeysOf(path);
        Data value = ValueAt(all, keys);
        // The change gets an empty value where nothing stands yet; leaving it empty removes the
        // place.
        change(value);
        Put(all, keys, std::move(value));
    });
}

}  // namespace varnholt
