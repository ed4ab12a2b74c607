// What a translation host is asked and answers, and labels that show a translation.
#include "../engine/ui/ui_test.h"
#include "../net/notebook.h"
#include "social/translation/translate_messages.h"
#include "social/translation/translators.h"

namespace talmo {
namespace {

TEST(TranslationHost, GetsTheWholeTextAndNothingElse) {
    SCTranslateReq job;
    job.text = "a&b #1+1=2?";
    job.target_language = "en&q=x";
    SCTranslateReq::host = "host";
    // The characters that have a meaning in an address are escaped in both values. Otherwise the &
    // in the language would start a second q, and the # in the text would cut off the rest.
    EXPECT_EQ(job.Address(), "https://host/translate_a/single?client=gtx&sl=auto&tl=en%26q%3Dx&dt=t&q=a%26b%20%231%2B1%3D2%3F");
    // A host that brings its scheme is used as it is; a bare name gets https in front.
    SCTranslateReq::host = "http://127.0.0.1:1";
    EXPECT_TRUE(job.Address().starts_with("http://127.0.0.1:1/translate_a/"));
    // The host is static, so it is cleared to keep it from the tests that follow.
    SCTranslateReq::host.clear();
    // Tags go and their contents stay, while a lone < that opens no tag is kept.
    EXPECT_EQ(CSTranslateReq("<b>two</b> <color=red>words</color> 1 < 2").text, "two words 1 < 2");
}

TEST(TranslationHost, TellsTheSentencesAndTheirLanguage) {
    // Each sentence has its translation first and the original second. The third has null for a
    // translation and adds nothing to the joined text.
    const std::string sentences = R"([["Hi. ","Hallo. ",0,0,1],["You?","Du?",0,0,1],[null,"x"]])";
    // Puts rest behind the sentences, so its first value has index 1 in the answer. The language
    // list of the cases below stands at index 8: missing it gives "unknown", empty it gives none,
    // and a source language known beforehand wins over it.
    const auto read = [&](const std::string& rest, std::string source = "") {
        SCTranslateReq job;
        job.source_language = std::move(source);
        return job.Read("[" + sentences + rest + "]");
    };
    EXPECT_EQ(read("")->text_translated, "Hi. You?");
    EXPECT_EQ(read("")->source_language, "unknown");
    EXPECT_EQ(read(R"(,0,"de",0,0,0,0,0,[["de"]])")->source_language, "de");
    EXPECT_EQ(read(",0,0,0,0,0,0,0,[]")->source_language, std::nullopt);
    EXPECT_EQ(read(R"(,0,"de",0,0,0,0,0,[["de"]])", "vi")->source_language, "vi");
    EXPECT_FALSE(SCTranslateReq().Read("{}"));
    EXPECT_FALSE(SCTranslateReq().Read("no JSON"));
}

class TranslatedText : public UiTest {
protected:
    TranslatedText() {
        label_ = Show("Rect: {size: [600, 100], pivot: [0, 0.5]}\nText: {text: Hallo, tags: false, align: Start}\nGoogleClientTranslateSingle: {translateButton: B}\n"
                      "children: [{B: {use: social/translation/button}}]").GetComponent<Text>();
        one_ = label_->GetComponent<GoogleClientTranslateSingle>();
        RunFrames(2);
    }
    // Answers the latest request by its own id, so a request must have been sent before.
    void Answer(const std::string& text) {
        SCTranslateRsp answer;
        answer.request_uuid = link_.Sent("cs_translate_req").back()["request_uuid"].Text();
        answer.text_translated = text;
        answer.OnData();
        RunFrames(2);
    }
    // The gap between the end of the words and the button's left edge. The label's pivot lies at
    // its left edge, so x in its space counts from where the text starts.
    float ButtonBehind(const char* words) const {
        return Rect::Of(one_->translateButton->Owner())->AreaIn(label_->GetRect()).x - label_->PreferredWidth(words);
    }
    // The label's own text is switched off while a translation stands in its place.
    bool ShowsItsOwn() const { return label_->enabled(); }

    WrittenLink link_;
    Text* label_ = nullptr;
    GoogleClientTranslateSingle* one_ = nullptr;
};

TEST_F(TranslatedText, IsAskedForOnceAndTakenBack) {
    one_->OnTranslateButtonClick();
    EXPECT_TRUE(ShowsItsOwn());
    Answer("Hello to you all");
    EXPECT_FALSE(ShowsItsOwn());
    EXPECT_NEAR(ButtonBehind("Hello to you all"), 14, 3);
    one_->OnTranslateButtonClick();
    EXPECT_TRUE(ShowsItsOwn());
    // The third click shows the translation kept from the first, so the count of requests below
    // stays at one.
    one_->OnTranslateButtonClick();
    EXPECT_FALSE(ShowsItsOwn());
    EXPECT_EQ(link_.Sent("cs_translate_req").size(), 1u);
    label_->text = "Danke";
    RunFrames(2);
    EXPECT_TRUE(ShowsItsOwn()) << "a list shows another message in the same row";
}

TEST_F(TranslatedText, ALateAnswerNeverCoversAnotherMessage) {
    one_->OnTranslateButtonClick();
    // The label changes between the request and its answer, which then belongs to a text no longer
    // shown.
    label_->text = "Danke";
    Answer("Hello");
    EXPECT_TRUE(ShowsItsOwn());
}

}  // namespace
}  // namespace talmo
