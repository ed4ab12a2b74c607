// All languages on one screen after the other, for `tools/texts` and a test of the build.
#include <filesystem>

#include "app/guides/event_guide.h"
#include "app/localization/localize_data.h"
#include "app/popups/popups_loader.h"
#include "developer/text_look.h"
#include "engine/core/assets.h"
#include "engine/core/content.h"
#include "engine/core/files.h"
#include "engine/core/language.h"
#include "engine/core/time.h"
#include "engine/picture/frame.h"
#include "engine/picture/pixels.h"
#include "engine/script/play_script.h"

namespace talmo {
namespace {

struct Phone {
    int width, height;
};
// The first size is also the one that LookAt leaves behind when it is done.
constexpr Phone kPhones[] = {{1080, 1920}, {750, 1334}};

// Small pictures side by side, for who reads through a language.
class Sheet {
public:
    // A fresh page starts with the first picture, and the eighth fills its 4 by 2 places and saves
    // it. What is left on a page that is not full needs a call of Save.
    void Add(const Pixels& picture, const std::filesystem::path& start) {
        if (count_ == 0) all_ = Pixels(kColumns * kWidth, kRows * kHeight);
        // Row by row from the left: with five pictures on the page, the next one goes to column 1
        // of row 1, at 360, 640.
        const int left = count_ % kColumns * kWidth, top = count_ / kColumns * kHeight;
        for (int y = 0; y < kHeight; ++y)
            for (int x = 0; x < kWidth; ++x) Average(picture, x, y, all_.At(left + x, top + y));
        if (++count_ == kColumns * kRows) Save(start);
    }
    void Save(const std::filesystem::path& start) {
        // Setting the count to 0 makes a second call without new pictures write nothing. saved_
        // goes on counting, so each page of a sheet gets a number of its own.
        if (std::exchange(count_, 0) > 0) all_.SavePng(start.string() + " " + std::to_string(++saved_) + ".png");
    }

private:
    static constexpr int kColumns = 4, kRows = 2, kWidth = 360, kHeight = 640;

    static void Average(const Pixels& picture, int x, int y, std::uint8_t* into) {
        // Each small pixel takes the mean of its own block, and neighbouring blocks meet without
        // gap or overlap. From a width of 1080 a block is 3 pixels wide; from 750 it is 2 or 3,
        // such as 0 to 2 for x = 0 and 22 to 25 for x = 11.
        const int x0 = x * picture.width / kWidth, x1 = (x + 1) * picture.width / kWidth;
        const int y0 = y * picture.height / kHeight, y1 = (y + 1) * picture.height / kHeight;
        for (int channel = 0; channel < 4; ++channel) {
            int sum = 0;
            for (int py = y0; py < y1; ++py)
                for (int px = x0; px < x1; ++px) sum += picture.At(px, py)[channel];
            // A picture smaller than its place on the sheet has blocks without pixels; max keeps
            // the division from being one by zero.
            into[channel] = std::uint8_t(sum / std::max(1, (x1 - x0) * (y1 - y0)));
        }
    }

    Pixels all_;
    int count_ = 0, saved_ = 0;
};

// What the script steps below share: the first one sets language and folder, the looks add sheets
// and faults, and the last one saves and reports them. Nothing empties it between steps.
struct Tour {
    std::string language;  // empty: all
    std::filesystem::path folder;  // of the sheets; empty: none
    std::map<std::string, Sheet> sheets;  // by their language and size
    std::vector<std::string> faults;
} tour;

Task Pause(double seconds) {
    // Unscaled time, so that the wait does not depend on how fast the game's own time runs.
    const double end = Time::UnscaledNow() + seconds;
    while (Time::UnscaledNow() < end) co_await NextFrame();
}

void Picture(const std::string& sheet, const std::string& screen) {
    GameObject* name = Ui::Show("developer/screen_name");
    name->GetComponentInChildren<Text>()->text = screen;
    // The label was made just now and must have its layout before the shot below. The texts have
    // been judged by then, so the label is not among them.
    Ui::LayOutNow(*name);
    tour.sheets[sheet].Add(Frame::Shot(), tour.folder / sheet);
    Destroy(name);
}

// The screen shows in English, and does so again afterwards.
Task LookAt(std::string screen) {
    for (const Phone& phone : kPhones) {
        const std::string size = std::to_string(phone.width) + " wide";
        Frame::SetSize(phone.width, phone.height);
        // The new size gets a few frames to take effect before English is measured, as all other
        // languages are held against that measure.
        for (int frames = 0; frames < 3; ++frames) co_await NextFrame();
        const TextLook english;
        const auto note = [&](const std::string& language, const TextLook& look) {
            for (const std::string& fault : look.Faults()) tour.faults.push_back(language + ", " + screen + ", " + size + ": " + fault);
        };
        if (tour.language.empty()) note("English", english);
        for (const Language::Offered& language : Language::All()) {
            // A made-up language takes part just when it is asked for by name; the others do so
            // when they are asked for or when no language was named.
            if (language.isMadeUp ? language.name != tour.language : !tour.language.empty() && language.name != tour.language) continue;
            LocalizeData::ApplyNewLanguage(language.name);
            for (int frames = 0; frames < 2; ++frames) co_await NextFrame();
            note(language.name, TextLook(english.All()));
            if (!tour.folder.empty()) Picture(language.name + ", " + size, screen);
        }
        // The next size measures English first, so the screen must be back in it.
        LocalizeData::ApplyNewLanguage("English");
    }
    Frame::SetSize(kPhones[0].width, kPhones[0].height);
}

// Its guide may have opened by itself, as it does for a new player.
Task LookAtPopup(PopupBase& popup, std::string name) {
    constexpr double kGuide = 2.3;  // until all of its pages are there
    // The popup is held by reference across the waits below and must stay alive until this task
    // ends, whereas the name is a copy of its own.
    EventGuide* guide = popup.GetComponentInChildren<EventGuide>(true);
    // An open guide would cover what the first look is for, so it is closed first and shown again
    // for a look of its own.
    if (guide && guide->Owner().IsActive()) {
        guide->OnClose();
        co_await Pause(0.5);
    }
    co_await LookAt(name);
    if (!guide) co_return;
    guide->OnShow();
    co_await Pause(kGuide);
    co_await LookAt(name + "'s guide");
}

std::vector<std::string> AllPopups() {
    std::vector<std::string> names;
    // The file's name without its ending is the popup's name: "Win Popup.yaml" gives "Win Popup".
    for (const std::string& file : Content::FilesIn("templates/Popups")) names.push_back(std::filesystem::path(file).stem());
    for (const std::string& file : Content::FilesIn("bundles")) {
        const Value bundles = Content::Load(file);
        for (const auto& [name, bundle] : bundles.Members())
            if (bundle["keys"].IsMap())
                for (const auto& [key, asset] : bundle["keys"].Members())
                    if (key.ends_with(" Popup")) names.push_back(key);
    }
    return names;
}

// Has to run before the looks it is meant for. Without it the tour takes all languages that are
// not made up and draws no sheets.
const ScriptStep only("look at texts in $language with pictures in $folder", [](ScriptWords words) -> Task {
    if (!Language::Find(words.Text(0))) throw ScriptFailure("content/languages has no such file");
    tour.language = words.Text(0);
    tour.folder = words.Text(1);
    std::filesystem::create_directories(tour.folder);
    co_return;
});

// LookAt takes the screen's name by value, so the task it returns does not lean on `words`, which
// is gone by then.
const ScriptStep here("look at the texts of $screen", [](ScriptWords words) -> Task { return LookAt(words.Text(0)); });

const ScriptStep popups("look through all popups", [](ScriptWords) -> Task {
    constexpr double kOpening = 4;
    for (const std::string& name : AllPopups()) {
        Assets::SetDownloaded(name, true);
        PopupBase& popup = Popups::Get<PopupBase>(name);
        popup.ShowSample();
        co_await Pause(kOpening);
        co_await LookAtPopup(popup, name);
        // Closing one popup may bring up another, so this repeats until none is open and the next
        // popup starts on a clear screen.
        while (!Popups::Open().empty()) {
            for (PopupBase* open : Popups::Open()) open->OnClose();
            co_await Pause(0.5);
        }
    }
});

const ScriptStep end("no text is out of place", [](ScriptWords) -> Task {
    // Saves the pages that are not full yet, and does so before the throw, so that the pictures
    // are there when the step fails too.
    for (auto& [name, sheet] : tour.sheets) sheet.Save(tour.folder / name);
    std::string all;
    for (const std::string& fault : tour.faults) all += "\n" + fault;
    if (!all.empty()) throw ScriptFailure(std::to_string(tour.faults.size()) + " texts are:" + all);
    co_return;
});

}  // namespace
}  // namespace talmo
