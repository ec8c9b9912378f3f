// A small web server for tests.
#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <string>
#include <thread>
#include <vector>

// Answers one request after the other on this machine alone, for some seconds at most.
class Server {
public:
    explicit Server(std::vector<std::string> answers) : listening(socket(AF_INET, SOCK_STREAM, 0)) {
        // Port 0 lets the system choose a free port, so servers don't collide; getsockname() then
        // tells which one it was.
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
        // The thread still uses the socket, so it is joined before the socket closes. Each answer
        // nobody asks for can hold this up for ten seconds.
        Finish();
        close(listening);
    }
    std::string Address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }
    // Until somebody calls, for some seconds at most.
    void WaitForCall() const { isCalled.wait(false); }
    // What was asked, when all has been answered.
    const std::string& Finish() {
        // The thread writes `asked` without a lock, so it may be read only after the join. A
        // second call finds nothing to join and returns the same text.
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
        const bool isSomebodyThere = Ready(listening);
        // Set after a timeout too, so that WaitForCall() can't hang. It stays true for later
        // requests.
        isCalled = true;
        isCalled.notify_all();
        if (!isSomebodyThere) return;
        const int connection = accept(listening, nullptr, nullptr);
        char bytes[4096];
        ssize_t count = 1;
        while (count > 0 && Ready(connection)) {
            // A pause of 20 ms counts as the end of a request; no header or length is looked at.
            do {
                count = recv(connection, bytes, sizeof bytes, 0);
                asked += count > 0 ? std::string(bytes, size_t(count)) : "hung up";
            } while (count > 0 && Ready(connection, 20));
            // Goes back to the outer loop, which ends when recv() returns 0 or less, or after ten
            // quiet seconds.
            if (answer.empty()) continue;
            // Without MSG_NOSIGNAL, a caller who has hung up would end the whole test program with
            // SIGPIPE.
            send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
            break;
        }
        close(connection);
    }

    int listening, port = 0;
    std::string asked;
    std::atomic<bool> isCalled = false;
    std::thread thread;
};

// `header` must bring its own "\r\n", as Content-Length follows it directly. A body "hi" gives
// "Content-Length: 2".
inline std::string Page(const std::string& status, const std::string& body, const std::string& header = "") {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\n" + header +
           "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}
