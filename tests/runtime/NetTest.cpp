#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <poll.h>
#include <SDL_timer.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "runtime/App.h"
#include "runtime/net/Request.h"
#include "runtime/scene/Component.h"

using namespace runtime;

namespace {

// Answers one request after the other on this machine alone, for some seconds at most.
class Server {
public:
    explicit Server(std::vector<std::string> answers) : listening(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        auto* generic = reinterpret_cast<sockaddr*>(&address);
        bind(listening, generic, size);
        listen(listening, 8);
        getsockname(listening, generic, &size);
        port = ntohs(address.sin_port);
        thread = std::thread([this, answers = std::move(answers)] {
            for (const std::string& answer : answers) Serve(answer);
        });
    }
    ~Server() {
        Finish();
        close(listening);
    }
    std::string Address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }
    // What was asked, when all has been answered.
    const std::string& Finish() {
        if (thread.joinable()) thread.join();
        return asked;
    }

private:
    static bool Ready(int descriptor, int milliseconds = 10000) {
        pollfd wait{descriptor, POLLIN, 0};
        return poll(&wait, 1, milliseconds) == 1;
    }
    // An empty answer: waits until the other side hangs up.
    void Serve(const std::string& answer) {
        if (!Ready(listening)) return;
        const int connection = accept(listening, nullptr, nullptr);
        char bytes[4096];
        ssize_t count = 1;
        while (count > 0 && Ready(connection)) {
            do {
                count = recv(connection, bytes, sizeof bytes, 0);
                asked += count > 0 ? std::string(bytes, size_t(count)) : "hung up";
            } while (count > 0 && Ready(connection, 20));
            if (answer.empty()) continue;
            send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
            break;
        }
        close(connection);
    }

    int listening, port = 0;
    std::string asked;
    std::thread thread;
};

std::string Page(const std::string& status, const std::string& body, const std::string& header = "") {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\n" + header +
           "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

class Asker : public Component {
public:
    std::string result;

    Routine Ask(Request request) {
        co_await request;
        result = request.Error().empty() ? std::to_string(request.Status()) + " " + request.Body() : "failed";
    }
};

class Net : public testing::Test {
protected:
    Net() : asker(SceneObject::Create("asker").AddComponent<Asker>()) { setenv("no_proxy", "127.0.0.1", 1); }
    ~Net() override {
        if (asker) asker->object().Destroy();
    }
    std::string ResultOf(const Request& request) {
        asker->result.clear();
        asker->Ask(request);
        EXPECT_EQ(asker->result, "") << "never before the next frame";
        for (int i = 0; i < 5000 && asker->result.empty(); ++i) {
            SDL_Delay(2);
            App::Frame(0);
        }
        return asker->result;
    }
    Ref<Asker> asker;
};

}  // namespace

TEST_F(Net, AnAnswerComesInALaterFrame) {
    Server server({Page("200 OK", "[1]"), Page("404 Not Found", "no such page"),
                   Page("302 Found", "", "Location: /there\r\n"), Page("200 OK", "moved")});
    EXPECT_EQ(ResultOf(Request::Get(server.Address("/rules"))), "200 [1]");
    EXPECT_EQ(ResultOf(Request::Get(server.Address("/x"))), "404 no such page")
        << "an error page is an answer";
    EXPECT_EQ(ResultOf(Request::Get(server.Address("/old"))), "200 moved");
    EXPECT_THAT(server.Finish(), testing::AllOf(testing::StartsWith("GET /rules HTTP/1.1\r\n"),
                                                testing::HasSubstr("GET /there HTTP/1.1\r\n")));
}

TEST_F(Net, PostsJson) {
    Server server({Page("200 OK", "{}")});
    EXPECT_EQ(ResultOf(Request::PostJson(server.Address("/v1/code"), R"({"code":"Grüße"})")), "200 {}");
    EXPECT_THAT(server.Finish(), testing::AllOf(testing::StartsWith("POST /v1/code HTTP/1.1\r\n"),
                                                testing::HasSubstr("Content-Type: application/json\r\n"),
                                                testing::EndsWith("\r\n\r\n{\"code\":\"Grüße\"}")));
}

TEST_F(Net, WhatIsNoAnswerIsAnError) {
    Server server({Page("302 Found", "", "Location: file:///etc/hostname\r\n"), "nonsense",
                   "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\ntoo short",
                   Page("200 OK", std::string(9 << 20, '.'))});
    for (const char* path : {"/redirected", "/nonsense", "/broken-off", "/too-large"})
        EXPECT_EQ(ResultOf(Request::Get(server.Address(path))), "failed") << path;
    server.Finish();
    for (const std::string& address :
         {server.Address("/gone").replace(17, 5, "1"), std::string("file:///etc/hostname"),
          std::string("ftp://127.0.0.1/x"), std::string()})
        EXPECT_EQ(ResultOf(Request::Get(address)), "failed") << address;
}

TEST_F(Net, ARequestEndsWithTheObjectThatWaitsForIt) {
    Server server({""});
    asker->Ask(Request::Get(server.Address("/slow")));
    SDL_Delay(50);
    asker->object().Destroy();
    App::Frame(0);
    EXPECT_THAT(server.Finish(), testing::EndsWith("hung up"));
}
