/*
 * Makes translation requests and answers those of other players. For an incoming request OnData
 * asks the host over HTTP, Read turns the JSON into a CSTranslateRsp, and that goes out under the
 * request's own uuid. A failed call or an unreadable answer is logged and nothing is sent. The
 * static host, shared by all requests, decides whether any of this happens.
 */
#include "social/translation/translate_messages.h"

#include "app/launch/game_server.h"
#include "data/sdk/f_device_info_repo.h"
#include "engine/core/codec.h"
#include "engine/core/http.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/run_options.h"

namespace talmo {
namespace {

// Both of these write the same host, so the one called last wins.
[[maybe_unused]] const PlayerValue hostOption("translation_host", [](const std::string& host) { SCTranslateReq::host = host; });
[[maybe_unused]] const SignalToken local = GameServer::OnReady.Add([](const std::string& host) { SCTranslateReq::host = host; });

// "<b>Hi</b> you" becomes "Hi you". A '<' without a later '>' stays together with what follows it,
// and so does a lone '>'.
std::string WithoutTags(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        const std::size_t open = text.find('<'), close = text.find('>', std::min(open, text.size()));
        if (close == text.npos) return plain += text;
        plain += text.substr(0, open);
        text.remove_prefix(close + 1);
    }
    return plain;
}

// Gives a shared null value for a missing index or for something that is no list, so lookups can
// be nested without checks between them.
const Value& At(const Value& list, std::size_t index) {
    static const Value none;
    return list.IsList() && index < list.Items().size() ? list.Items()[index] : none;
}

}  // namespace

CSTranslateReq::CSTranslateReq() : request_uuid(Codec::NewGuid()) {}
CSTranslateReq::CSTranslateReq(std::string_view text) : CSTranslateReq(text, "", FDeviceInfoRepo::LanguageIso()) {}
CSTranslateReq::CSTranslateReq(std::string_view text, std::string sourceLanguage, std::string targetLanguage)
    : request_uuid(Codec::NewGuid()), text(WithoutTags(text)), source_language(std::move(sourceLanguage)),
      target_language(std::move(targetLanguage)) {}

std::string SCTranslateReq::Address() const {
    const std::string source = source_language.empty() ? "auto" : source_language;
    return (host.find("://") == host.npos ? "https://" : "") + host + "/translate_a/single?client=gtx&sl=" + Codec::UrlValue(source) +
           "&tl=" + Codec::UrlValue(target_language) + "&dt=t&q=" + Codec::UrlValue(text);
}

void SCTranslateReq::OnData() {
    if (host.empty()) return;
    HttpRequest request;
    request.url = Address();
    // The answer may arrive when this message is gone, so the callback works on its own copy.
    Http::Send(std::move(request), [job = *this](const HttpResponse& response) {
        // A 304 goes on to Read like a success. Where the status is 0, the log takes the error
        // text instead.
        if (!response.IsSuccess() && response.status != 304)
            return Log::Error("GoogleTranslateClient error=" + (response.status ? std::to_string(response.status) : response.error));
        std::optional<CSTranslateRsp> answer = job.Read(response.body);
        if (!answer) return Log::Error("The translation host's answer can't be read: " + response.body);
        answer->Send();
        Log::Info("GoogleTranslateClient \n" + job.text + "\n(" + answer->source_language.value_or("") + "=>" + job.target_language + ")" +
                  answer->text_translated);
    });
}

// The host sends a list for each sentence, the translation first. Shorter lists tell something else.
std::string SCTranslateReq::GetTranslation(const Value& sentences) {
    std::string translation;
    // Read has made sure that this is a list. The pieces are joined with nothing between them.
    for (const Value& sentence : sentences.Items())
        if (sentence.IsList() && sentence.Items().size() >= 5) translation += At(sentence, 0).AsText();
    return translation;
}

// [["fr"]] gives "fr"; an empty list gives none.
std::optional<std::string> SCTranslateReq::GetDetectedSourceLanguage(const Value& languages) {
    const Value& first = At(At(languages, 0), 0);
    return first.IsNull() ? std::nullopt : std::optional(first.AsText());
}

std::optional<CSTranslateRsp> SCTranslateReq::Read(std::string_view text_) const {
    constexpr std::size_t kLanguages = 8;
    Value root;
    // Parse yields something true when it fails. The first entry must be a list, as GetTranslation
    // goes through its items unchecked.
    if (Json::Parse(text_, root) || !At(root, 0).IsList()) return std::nullopt;
    CSTranslateRsp answer;
    answer.request_uuid = request_uuid;
    answer.text_original = text;
    answer.text_translated = GetTranslation(At(root, 0));
    answer.target_language = target_language;
    const Value& languages = At(root, kLanguages);
    // A language named in the request is sent back as it is. Otherwise the list at index 8 tells
    // it; if there is no list, it is "unknown".
    if (!source_language.empty() && source_language != "auto") answer.source_language = source_language;
    else answer.source_language = languages.IsList() ? GetDetectedSourceLanguage(languages) : "unknown";
    return answer;
}

}  // namespace talmo
