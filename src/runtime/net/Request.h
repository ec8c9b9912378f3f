// Asks a server, beside the main thread:
//
//     const Request request = Request::Get(address);
//     co_await request;
//     if (!request.Error().empty()) ...
//
// It ends when nobody holds it any more: the routine that waits has ended with its object.
#pragma once

#include <memory>
#include <string>

#include "runtime/time/Worker.h"

namespace runtime {

class Request {
public:
    static Request Get(std::string address) { return Request(std::move(address), nullptr); }
    static Request PostJson(std::string address, std::string json) {
        return Request(std::move(address), &json);
    }

    bool IsDone() const { return worker.IsDone(); }
    // Once it is done:
    const std::string& Error() const { return transfer->error; }  // empty for any answer, whatever its status
    int Status() const { return transfer->status; }               // 200; 404 and the like for an error page
    const std::string& Body() const { return transfer->body; }

private:
    struct Transfer {
        std::string address, json, error, body;
        bool post = false;
        int status = 0;
    };
    Request(std::string address, std::string* json);
    static void Run(const std::shared_ptr<Transfer>& transfer);

    std::shared_ptr<Transfer> transfer;
    Worker worker;
};

}  // namespace runtime
