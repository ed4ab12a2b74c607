#pragma once
#include <atomic>
#include <functional>
#include <optional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace talmo {

struct HttpRequest {
    std::string method = "GET";
    std::string url;  // http and https only
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    double timeoutSeconds = 30;
    std::size_t maxSize = 32u << 20;
    std::shared_ptr<std::atomic<std::int64_t>> received = nullptr;  // the bytes of the answer, as they come in
};

struct HttpResponse {
    int status = 0;     // 0: no answer
    std::string body;
    std::string error;  // empty when the server answered
    bool IsSuccess() const { return error.empty() && status >= 200 && status < 300; }
};

namespace Http {
// `done` runs on the main thread.
void Send(HttpRequest request, std::function<void(HttpResponse)> done);
HttpResponse SendAndWait(const HttpRequest& request);  // on a worker only
void EndWithin(double seconds);  // for the end of the app: gives up what has no answer by then
}

namespace Device {
bool IsOnline();                      // reachability, not whether a server answers
void SetOnline(std::optional<bool> online);  // tests and play scripts; none gives back the real state
// http, https and market addresses only. Without a desktop (tests, --headless) the link is only logged.
bool OpenLink(const std::string& url);
void Notify(const std::string& title, const std::string& text);  // outside the game; the same holds
void OpenLinksOnDesktop(bool open);
}

}  // namespace talmo
