/*
 * Sends real HTTP requests to a local Server and checks the outcome as one line of text. The
 * fixture's component runs a coroutine that waits for the request, while ResultOf keeps calling
 * App::Frame until the component's result is filled. A Server is given its pages in the order the
 * calls will come, and Finish returns what it heard for the test to check.
 */
#include <gmock/gmock.h>
#include <SDL_timer.h>

#include "runtime/App.h"
#include "runtime/net/Request.h"
#include "runtime/scene/Component.h"
#include "runtime/Server.h"

using namespace runtime;

namespace {

class Asker : public Component {
public:
    std::string result;

    Routine Ask(Request request) {
        co_await request;
        // An empty result means "still waiting" to ResultOf, so each outcome has to leave some
        // text.
        result = request.Error().empty() ? std::to_string(request.Status()) + " " + request.Body() : "failed";
    }
};

class Net : public testing::Test {
protected:
    // Keeps a proxy named in the environment from taking requests to the loopback address.
    Net() : asker(SceneObject::Create("asker").AddComponent<Asker>()) { setenv("no_proxy", "127.0.0.1", 1); }
    ~Net() override {
        // The Ref is empty if the test has destroyed the object itself.
        if (asker) asker->object().Destroy();
    }
    std::string ResultOf(const Request& request) {
        asker->result.clear();
        asker->Ask(request);
        EXPECT_EQ(asker->result, "") << "never before the next frame";
        // Gives up after 5000 waits of 2 ms, at least 10 s, and then returns an empty text that
        // matches no expectation.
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
    // Without this the object could go before the request had reached the server.
    server.WaitForCall();
    asker->object().Destroy();
    App::Frame(0);
    EXPECT_THAT(server.Finish(), testing::EndsWith("hung up"));
}
