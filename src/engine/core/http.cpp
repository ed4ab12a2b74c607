/*
 * Runs HTTP requests through libcurl, tells whether the device has a network, and hands links and
 * notifications to desktop programs. Send moves a request to a worker, which blocks in
 * SendAndWait, and posts the response to the main thread. During a transfer libcurl calls back
 * into Receive, which gathers the body, and HasEnded, which compares the clock with a deadline
 * that all transfers share.
 */
#include "engine/core/http.h"

#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>

#include "engine/core/log.h"
#include "engine/core/threads.h"

extern char** environ;

namespace talmo {
namespace {

struct Receiver {
    std::string body;
    std::size_t maxSize;
    std::atomic<std::int64_t>* received = nullptr;
    bool tooLarge = false;
};

// libcurl takes a return value other than count as a failed write and stops the transfer. The size
// is tested before the append, so the body stays within maxSize: with a limit of 10 and 8 bytes
// held, 2 more fit, while 3 are refused.
std::size_t Receive(char* data, std::size_t, std::size_t count, void* to) {
    Receiver& receiver = *static_cast<Receiver*>(to);
    if (receiver.body.size() + count > receiver.maxSize) {
        receiver.tooLarge = true;
        return 0;
    }
    receiver.body.append(data, count);
    if (receiver.received) *receiver.received = std::int64_t(receiver.body.size());
    return count;
}

bool StartsWith(std::string_view text, std::string_view start) {
    return text.size() > start.size() && std::equal(start.begin(), start.end(), text.begin(), [](char a, char b) {
        return a == (b >= 'A' && b <= 'Z' ? char(b + 32) : b);
    });
}

using Clock = std::chrono::steady_clock;
std::atomic<Clock::time_point> end = Clock::time_point::max();

int HasEnded(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) { return Clock::now() > end.load(); }

std::atomic<int> forcedOnline = -1;  // -1: as the device says
bool opensLinks = false;

// Each argument reaches the program as it is; no shell reads it.
bool StartProgram(std::vector<const char*> arguments) {
    arguments.push_back(nullptr);
    pid_t child = 0;
    if (::posix_spawnp(&child, arguments[0], nullptr, nullptr, const_cast<char**>(arguments.data()), environ) != 0)
        return false;
    // A finished child stays a zombie until it is waited for. waitpid blocks as long as the
    // program runs, so a worker does it.
    Workers::Run([child] { ::waitpid(child, nullptr, 0); });
    return true;
}

}  // namespace

HttpResponse Http::SendAndWait(const HttpRequest& request) {
    // A static local is set up once even if several workers arrive together, so the global setup
    // is finished before the first handle is made.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    HttpResponse response;
    if (!Device::IsOnline()) {
        response.error = "No network";
        return response;
    }
    CURL* curl = ready == CURLE_OK ? curl_easy_init() : nullptr;
    if (!curl) {
        response.error = "The HTTP library failed";
        return response;
    }
    Receiver receiver{{}, request.maxSize, request.received.get()};
    curl_slist* headers = curl_slist_append(nullptr, "Expect:");  // never waits for the leave to send a body
    for (const auto& [name, value] : request.headers) {
        const std::string line = name + ": " + value;
        // A line break inside a name or value would start another header, so such a pair is left
        // out and the request goes on.
        if (line.find_first_of("\r\n") == std::string::npos) headers = curl_slist_append(headers, line.c_str());
    }
    curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
    // A server on this device is reached directly, also where a proxy leads to all others.
    if (StartsWith(request.url, "http://127.") || StartsWith(request.url, "http://localhost"))
        curl_easy_setopt(curl, CURLOPT_PROXY, "");
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, long(request.timeoutSeconds * 1000));
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
    // Progress calls are off by default, and HasEnded would not be called without this.
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, &HasEnded);  // asked about once a second
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &receiver);
    if (request.method == "HEAD") {
        curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
    } else if (request.method != "GET" || !request.body.empty()) {
        // libcurl keeps the pointer to the body and makes no copy, so the request must outlive the
        // transfer. The size is given apart because a body may hold zero bytes.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
        curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    const CURLcode result = curl_easy_perform(curl);
    // A status such as 404 is still CURLE_OK: it comes back with its body and an empty error.
    if (result == CURLE_OK) {
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        response.status = int(status);
        response.body = std::move(receiver.body);
    } else {
        response.error = receiver.tooLarge ? "The answer is too large" : curl_easy_strerror(result);
    }
    curl_slist_free_all(headers);
    curl_easy_cleanup(curl);
    return response;
}

void Http::Send(HttpRequest request, std::function<void(HttpResponse)> done) {
    Workers::Run([request = std::move(request), done = std::move(done)]() mutable {
        HttpResponse response = SendAndWait(request);
        MainThread::Post([done = std::move(done), response = std::move(response)]() mutable {
            if (done) done(std::move(response));
        });
    });
}

void Http::EndWithin(double seconds) {
    end = Clock::now() + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
}

// A network interface that is up. Without one, a server on this device is still reachable in development,
// which the loopback interface stands for.
bool Device::IsOnline() {
    if (const int forced = forcedOnline; forced >= 0) return forced;
    ifaddrs* first = nullptr;
    if (::getifaddrs(&first) != 0) return false;
    bool online = false;
    for (const ifaddrs* item = first; item; item = item->ifa_next)
        online |= item->ifa_addr && (item->ifa_flags & IFF_UP) && (item->ifa_flags & IFF_RUNNING);
    ::freeifaddrs(first);
    return online;
}

void Device::SetOnline(std::optional<bool> online) { forcedOnline = online ? int(*online) : -1; }

void Device::OpenLinksOnDesktop(bool open) { opensLinks = open; }

// True can also mean that the link was merely logged, which is so while opensLinks is off. A space
// or control character refuses the address; bytes above 127 pass, which the unsigned char ensures.
bool Device::OpenLink(const std::string& url) {
    const bool allowed = (StartsWith(url, "http://") || StartsWith(url, "https://") || StartsWith(url, "market://")) &&
        std::none_of(url.begin(), url.end(), [](unsigned char c) { return c <= ' ' || c == 127; });
    if (!allowed) {
        Log::Warning("Not a link that may be opened: " + url);
        return false;
    }
    Log::Info("Opening " + url);
    if (!opensLinks || StartProgram({"xdg-open", url.c_str()})) return true;
    Log::Warning("Nothing on this device opens " + url);
    return false;
}

void Device::Notify(const std::string& title, const std::string& text) {
    Log::Info("Notification: " + title + ": " + text);
    // The -- ends the options, so a title that starts with a dash is still taken as text.
    if (opensLinks) StartProgram({"notify-send", "--app-name=Talmo", "--icon=applications-games", "--", title.c_str(), text.c_str()});
}

}  // namespace talmo
