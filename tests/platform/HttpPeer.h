// A web server on loopback that answers as badly as a test wants.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class HttpPeer {
public:
    // What goes back for a request, byte for byte, before the connection is closed. "" leaves it open and
    // silent.
    using Answer = std::function<std::string(const std::string& request)>;

    explicit HttpPeer(Answer answer) : answer(std::move(answer)) {
        listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), length);
        listen(listener, 16);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
        port = ntohs(address.sin_port);
        thread = std::thread([this] { Serve(); });
    }
    ~HttpPeer() {
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
        for (int connection : silent) close(connection);
    }

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port) + "/"; }

    std::vector<std::string> Requests() {
        std::lock_guard lock(mutex);
        return requests;
    }

    static std::string Ok(const std::string& body) {
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }

private:
    void Serve() {
        for (int connection; (connection = accept(listener, nullptr, nullptr)) >= 0;) {
            const std::string request = Receive(connection);
            {
                std::lock_guard lock(mutex);
                requests.push_back(request);
            }
            const std::string reply = answer(request);
            if (reply.empty()) {
                silent.push_back(connection);
                continue;
            }
            send(connection, reply.data(), reply.size(), MSG_NOSIGNAL);
            close(connection);
        }
    }

    static std::string Receive(int connection) {
        std::string text;
        size_t expected = std::string::npos;
        char bytes[4096];
        while (text.size() < expected) {
            const ssize_t count = recv(connection, bytes, sizeof bytes, 0);
            if (count <= 0) break;
            text.append(bytes, size_t(count));
            const size_t head = text.find("\r\n\r\n");
            if (head == std::string::npos) continue;
            const size_t length = text.find("Content-Length: ");
            expected = head + 4 + (length < head ? std::stoul(text.substr(length + 16)) : 0);
        }
        return text;
    }

    Answer answer;
    int listener = -1;
    int port = 0;
    std::thread thread;
    std::mutex mutex;
    std::vector<std::string> requests;
    std::vector<int> silent;
};
