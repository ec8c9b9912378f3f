#pragma once

#include "app/Message.h"
#include "app/Provided.h"

namespace varnholt {

// What the common interface shows of the text tables. The room that reads them answers.
class ScreenTexts : public Provided<ScreenTexts> {
public:
    virtual const std::string& GetNotiContent(int notiID) = 0;          // a numbered message
    virtual const std::string& GetRandomTextTipContent(int mapID) = 0;  // for the time behind the curtain

    // As messages are shown: "@" is a line break, "#" a "-".
    static std::string WithoutMarks(std::string message);
    static std::string Shown(Message message) {
        return WithoutMarks(Instance().GetNotiContent(int(message)));
    }
};

}  // namespace varnholt
