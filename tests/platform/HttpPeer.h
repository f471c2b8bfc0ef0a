// A web server on loopback that answers as badly as a test wants.
#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "platform/LoopbackPort.h"

// One thread takes connections one after another: it reads a request, notes it, asks the test's
// function for the reply, sends it and closes.
class HttpPeer {
public:
    // What goes back for a request, byte for byte, before the connection is closed.
    // "" leaves it open and silent.
    using Answer = std::function<std::string(const std::string& request)>;

    // The function runs on the server's thread, so what it shares with the test needs its own
    // protection.
    explicit HttpPeer(Answer answer, int port = 0)
        : answer(std::move(answer)), server(16, port), thread([this] { Serve(); }) {}
    ~HttpPeer() {
        // Stop makes the waiting Accept fail, which ends the loop in Serve. Only after the join
        // may the silent connections be read without a lock.
        server.Stop();
        thread.join();
        for (int connection : silent) close(connection);
    }

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(server.port) + "/"; }

    std::vector<std::string> Requests() {
        std::lock_guard lock(mutex);
        return requests;
    }

    static std::string Ok(const std::string& body) {
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }

private:
    void Serve() {
        for (int connection; (connection = server.Accept()) >= 0;) {
            const std::string request = Receive(connection);
            {
                // Noted before the answer goes out, so whoever has a reply finds its request in
                // Requests. The lock ends before the function is called, which may therefore ask
                // for Requests itself.
                std::lock_guard lock(mutex);
                requests.push_back(request);
            }
            const std::string reply = answer(request);
            if (reply.empty()) {
                silent.push_back(connection);
                continue;
            }
            // A client that has hung up gives an error here, not a signal that ends the process.
            send(connection, reply.data(), reply.size(), MSG_NOSIGNAL);
            close(connection);
        }
    }

    static std::string Receive(int connection) {
        std::string text;
        size_t expected = std::string::npos;
        char bytes[4096];
        // The length is unknown until the empty line after the head has come, which may take
        // several reads.
        while (text.size() < expected) {
            const ssize_t count = recv(connection, bytes, sizeof bytes, 0);
            if (count <= 0) break;
            text.append(bytes, size_t(count));
            const size_t head = text.find("\r\n\r\n");
            if (head == std::string::npos) continue;
            const size_t length = text.find("Content-Length: ");
            // With the head ending at 50 and a length of 10, reading goes on up to 64 bytes.
            // Without the field, spelled just so, no body is awaited.
            expected = head + 4 + (length < head ? std::stoul(text.substr(length + 16)) : 0);
        }
        return text;
    }

    const Answer answer;
    LoopbackPort server;
    std::mutex mutex;
    std::vector<std::string> requests;
    std::vector<int> silent;
    std::thread thread;  // last: it uses the others
};
