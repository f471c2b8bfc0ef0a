// A port of this machine that takes connections, for servers that tests play.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

struct LoopbackPort {
    // How many may wait to be accepted; the port, or 0 for any that is free
    explicit LoopbackPort(int waiting, int wanted = 0) {
        const int yes = 1;
        setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(uint16_t(wanted));
        socklen_t length = sizeof address;
        if (bind(listener, reinterpret_cast<sockaddr*>(&address), length) != 0) return;
        listen(listener, waiting);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
        port = ntohs(address.sin_port);
    }
    ~LoopbackPort() { close(listener); }
    LoopbackPort(const LoopbackPort&) = delete;

    int Accept() { return accept(listener, nullptr, nullptr); }  // negative after Stop
    void Stop() { shutdown(listener, SHUT_RDWR); }

    int port = 0;  // 0: the wanted one is taken

private:
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
};
