#include "app/GameTools.h"

namespace varnholt::GameTools {

int GetUniqueId() {
    static int last = 0;
    return ++last;
}

}  // namespace varnholt::GameTools
