/*
 * Accepts HTTP/1.1 connections on the loopback address and passes each complete request to a
 * handler, whose returned bytes go back unchanged. One thread runs Listen, which gives every
 * connection a thread of its own in Serve, so the handler can run on several threads at once. The
 * request log and the lists of connections and threads are shared under mutex_. Stop ends the
 * listening first and the connections after it, so that no new connection can join the lists while
 * they are being shut down.
 */
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <mutex>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

namespace Engine {

// For tests: a server on a free port of this machine that answers as a function says. StandInServer knows how the
// maker's servers answer.
//
//   LocalServer server([](const LocalServer::Request& request) {
//       return LocalServer::Answer("200 OK", "Content-Type: text/plain\r\n", "hello");
//   });
//   ... server.Address("/menu.json") ...
class LocalServer {
public:
    struct Request {
        std::string line;  // "GET /menu.json HTTP/1.1"
        std::string head;  // the headers as they came, each line ending with CR LF
        std::string body;
        int connection = -1;

        // For answers that come in pieces; false once the client is gone.
        bool Send(std::string_view piece) const {
            // MSG_NOSIGNAL turns a write to a closed connection into an error; without it SIGPIPE
            // would end the whole test program.
            return send(connection, piece.data(), piece.size(), MSG_NOSIGNAL) == static_cast<ssize_t>(piece.size());
        }
        bool Has(const std::string& header) const {
            // The added CR LF lets the first header match like the others, and only as a whole
            // line: "Range: bytes=5" doesn't match "Range: bytes=5-".
            return ("\r\n" + head).find("\r\n" + header + "\r\n") != head.npos;
        }
    };
    // The bytes of the whole answer. The connection stays open until the client closes it.
    using Handler = std::function<std::string(const Request&)>;

    explicit LocalServer(Handler handler, int port = 0) : handler_(std::move(handler)) {
        setenv("no_proxy", "127.0.0.1", 1);
        listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        const int yes = 1;
        setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(static_cast<std::uint16_t>(port));
        socklen_t size = sizeof address;
        auto* plain = reinterpret_cast<sockaddr*>(&address);
        // For port 0 the system picks a free port at bind, and getsockname writes its number back
        // into address.
        if (bind(listener_, plain, size) != 0 || listen(listener_, SOMAXCONN) != 0 ||
            getsockname(listener_, plain, &size) != 0) {
            throw std::runtime_error("LocalServer: no port");
        }
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this] { Listen(); });
    }
    LocalServer(const LocalServer&) = delete;
    ~LocalServer() { Stop(); }
    void Stop() {
        // The destructor comes here again after an explicit Stop; thread_ is joined by then.
        if (!thread_.joinable()) return;
        // Makes the waiting accept fail, which ends Listen.
        shutdown(listener_, SHUT_RDWR);
        thread_.join();
        {
            // The lock has to end before the joins below, because each connection thread takes it
            // once more to sign off.
            const std::lock_guard lock(mutex_);
            for (const int connection : connections_) shutdown(connection, SHUT_RDWR);
        }
        for (std::thread& thread : threads_) thread.join();
        close(listener_);
    }

    std::string Address(const std::string& path = "/") const {
        return "http://127.0.0.1:" + std::to_string(port_) + path;
    }
    std::vector<Request> Requests() const {
        const std::lock_guard lock(mutex_);
        return requests_;
    }

    static std::string Answer(const std::string& status, const std::string& headers, const std::string& body) {
        return "HTTP/1.1 " + status + "\r\n" + headers + "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
               body;
    }

private:
    void Listen() {
        while (true) {
            const int connection = accept(listener_, nullptr, nullptr);
            if (connection < 0) return;
            EndFinished();
            const std::lock_guard lock(mutex_);
            connections_.push_back(connection);
            // The lock is still held, so even a thread that ends at once can't report its id
            // before threads_ contains it.
            threads_.emplace_back([this, connection] {
                Serve(connection);
                const std::lock_guard end(mutex_);
                // Erasing and closing under one lock keeps Stop from shutting down a number that
                // the system has already given to something else.
                std::erase(connections_, connection);
                finished_.push_back(std::this_thread::get_id());
                close(connection);
            });
        }
    }

    // A test with hundreds of clients would otherwise keep as many threads.
    void EndFinished() {
        const std::lock_guard lock(mutex_);
        // These threads reported under the same lock and have only to return, so the joins are
        // short.
        for (const std::thread::id id : std::exchange(finished_, {})) {
            const auto thread = std::ranges::find(threads_, id, &std::thread::get_id);
            thread->join();
            threads_.erase(thread);
        }
    }

    void Serve(int connection) {
        std::string data;
        const auto receive = [&] {
            char piece[4096];
            const ssize_t size = recv(connection, piece, sizeof piece, 0);
            if (size > 0) data.append(piece, static_cast<std::size_t>(size));
            return size > 0;
        };
        while (true) {
            std::size_t end;
            while ((end = data.find("\r\n\r\n")) == data.npos) {
                if (!receive()) return;
            }
            const std::size_t line = data.find("\r\n");
            // In "GET / HTTP/1.1\r\nA: b\r\n\r\n" line is 14 and end is 20, so head is the 6 bytes
            // from 16 on, "A: b\r\n", with its line end.
            Request request{data.substr(0, line), data.substr(line + 2, end - line), {}, connection};
            const std::size_t length = request.head.find("Content-Length: ");
            const std::size_t size = length == data.npos ? 0 : std::stoul(request.head.substr(length + 16));
            data.erase(0, end + 4);
            while (data.size() < size) {
                if (!receive()) return;
            }
            request.body = data.substr(0, size);
            // What lies beyond the body stays in data as the start of the next request.
            data.erase(0, size);
            {
                const std::lock_guard lock(mutex_);
                requests_.push_back(request);
            }
            const std::string answer = handler_(request);
            if (send(connection, answer.data(), answer.size(), MSG_NOSIGNAL) < 0) return;
        }
    }

    Handler handler_;
    int listener_ = -1;
    int port_ = 0;
    mutable std::mutex mutex_;
    std::vector<Request> requests_;
    std::vector<int> connections_;
    std::vector<std::thread> threads_;
    std::vector<std::thread::id> finished_;
    std::thread thread_;
};

}  // namespace Engine
