#pragma once
// A text of another player goes to the game server, which hands it to some game that is online. That game asks a public
// translation host and sends the answer back.
#include "engine/core/signal.h"
#include "net/messages/gated_message.h"

namespace talmo {

struct CSTranslateReq : CSMessageWaitLoginSuccess {
    MESSAGE(CSTranslateReq, CSMessageWaitLoginSuccess, "cs_translate_req")
    FIELD(std::string, request_uuid);
    FIELD(std::string, text);             // without its tags
    FIELD(std::string, source_language);  // empty: whatever it is
    FIELD(std::string, target_language);  // of the device, such as "en"

    CSTranslateReq();
    explicit CSTranslateReq(std::string_view text);  // into the language of the device
    CSTranslateReq(std::string_view text, std::string sourceLanguage, std::string targetLanguage);
};

struct SCTranslateRsp : SCMessage {
    SERVER_MESSAGE(SCTranslateRsp, "sc_translate_rsp")
    FIELD(std::string, request_uuid);
    FIELD(std::string, text_original);
    FIELD(std::string, text_translated);
    FIELD(std::string, source_language);
    FIELD(std::string, target_language);
    void OnData() override { onGetDataEvent(*this); }

    static inline Signal<const SCTranslateRsp&> onGetDataEvent;
};

// --- For others

struct CSTranslateRsp : CSMessageWaitLoginSuccess {
    MESSAGE(CSTranslateRsp, CSMessageWaitLoginSuccess, "cs_translate_rsp")
    FIELD(std::string, request_uuid);
    FIELD(std::string, text_original);
    FIELD(std::string, text_translated);
    FIELD(std::optional<std::string>, source_language);
    FIELD(std::string, target_language);
};

struct SCTranslateReq : SCMessage {
    SERVER_MESSAGE(SCTranslateReq, "sc_translate_req")
    FIELD(std::string, request_uuid);
    FIELD(std::string, text);
    FIELD(std::string, target_language);
    FIELD(std::string, source_language);

    // "translate.example" or "http://127.0.0.1:11102"; where it names no scheme, https. Empty: this game helps nobody.
    static inline std::string host;

    void OnData() override;
    std::string Address() const;

    // What the host's answer says.
    static std::string GetTranslation(const Value& sentences);
    static std::optional<std::string> GetDetectedSourceLanguage(const Value& languages);
    std::optional<CSTranslateRsp> Read(std::string_view answer) const;  // none when it can't be read
};

}  // namespace talmo
