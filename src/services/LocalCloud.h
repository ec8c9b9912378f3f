// A cloud of one's own: the tree lies in a file of the private folder. Each change is there whole or not at all,
// whenever the program is killed. A damaged file is set aside and begun anew.
#pragma once

#include "services/CloudDatabase.h"

namespace varnholt {

class LocalCloud : public CloudDatabase {
public:
    // Comes before each reading and may change the tree; answers whether that must be kept.
    using KeepUp = std::function<bool(runtime::Data& tree, const std::string& path)>;

    LocalCloud(std::string file, runtime::Data beginning, KeepUp keepUp);

    void Read(const std::string& path, const Answer& answer) override;
    void Write(const std::string& path, const runtime::Data& value, const Answer& answer) override;
    void Update(const std::string& path, const std::map<std::string, runtime::Data>& values,
                const Answer& answer) override;
    void Transact(const std::string& path, const Change& change, const Answer& answer) override;

private:
    runtime::Data& Tree();
    template <class Work>
    void Keep(const Answer& answer, Work change);

    const std::string file;
    const runtime::Data beginning;
    const KeepUp keepUp;
    runtime::Data tree;
    bool isRead = false;
};

}  // namespace varnholt
