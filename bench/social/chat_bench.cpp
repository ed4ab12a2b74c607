// A chat of many messages while the player scrolls through all of them and others write: the processor time of a frame,
// with the driver's drawing left out.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "../processor_time.h"
#include "data/save/data_manager.h"
#include "engine/core/files.h"
#include "engine/core/frame_loop.h"
#include "engine/core/log.h"
#include "engine/core/templates.h"
#include "engine/picture/frame.h"
#include "engine/picture/gpu.h"
#include "engine/ui/scroll_view.h"
#include "social/chat/message_list.h"

namespace talmo {
namespace {

// The fields follow from the id alone, so each run sees the same chat. Id 1,000,000 is a text from
// Player 10 with code 11 and holds the words once; an id ending in 4 or 9 holds them five times,
// and each ninth id is a join request.
RoomMessageInfo Message(int id) {
    constexpr std::string_view kWords = "We are in the top 10! Who plays tonight? I got three stars, and then a bomb came. ";
    RoomMessageInfo message;
    message.room_message_id = message.room_message_update_id = id;
    message.room_message_uuid = std::to_string(id);
    message.room_message_type = NameOf(id % 9 ? RoomMessageType::TEXT : RoomMessageType::JOIN_REQUEST);
    message.sender_code = 1 + id % 30;
    message.sender_name = "Player " + std::to_string(id % 30);
    message.sender_avatar_id = id % 8;
    message.sender_frame_id = id % 12;
    for (int i = 0; i <= id % 5; ++i) message.room_message_content += kWords;
    return message;
}

void ReadChat(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "talmo-chat-bench";
    std::filesystem::remove_all(folder);
    Log::EnableOutput(false);
    Files::SetDataFolder(folder);
    Frame::SetSize(1080, 1920);
    // Code 3 makes the player the sender of one message in thirty, those whose id leaves 2 when
    // divided by 30.
    DataManager::Instance().User().code = 3;
    auto* list = Templates::Create<MessageList>("social/chat/room", Templates::Create("base/screen"));
    // The log reports its changes to the list, so the list is made first and is given the log to
    // show afterwards.
    ChatLog log([&](const ChatLog::Change& change) { list->Take(change); });
    list->Show(log);
    int oldest = 1'000'000, newest = oldest;
    std::vector<RoomMessageInfo> page;
    // Older ids count down from 1,000,000 and new ones up from 1,000,001, so no id comes twice. A
    // page runs from its newest message to its oldest.
    const auto loadPage = [&] {
        page.clear();
        for (int i = 0; i < 20; ++i) page.push_back(Message(oldest--));
        log.AddOlder(page);
    };
    while (std::ssize(log.Messages()) < state.range(0)) loadPage();
    const auto frame = [] {
        FrameLoop::Run(1 / 60.0);
        Frame::Render();
    };
    for (int i = 0; i < 5; ++i) frame();  // its pictures and letters go to the driver

    Gpu::SkipDriver(true);
    std::vector<double> frames;
    int count = 0;
    for (auto _ : state) {
        const double start = ProcessorMilliseconds(CLOCK_THREAD_CPUTIME_ID);
        list->scroll->MoveUnseen({0, -150});  // five screens a second
        // Someone writes every 60 frames, and every 200 a page of older messages arrives: 15 and 4
        // times in 900 frames. Both fall inside the sample, as does the scrolling, so the longest
        // frame shows what they cost.
        if (++count % 60 == 0) log.Take(Message(++newest));
        if (count % 200 == 0) loadPage();
        frame();
        frames.push_back(ProcessorMilliseconds(CLOCK_THREAD_CPUTIME_ID) - start);
    }
    Gpu::SkipDriver(false);
    // The percentiles are read by position, so the order is needed: 900 samples give indices 450
    // and 891.
    std::ranges::sort(frames);
    state.counters["median ms"] = frames[frames.size() / 2];
    state.counters["99th percent ms"] = frames[frames.size() * 99 / 100];
    state.counters["longest ms"] = frames.back();
    FrameLoop::Shutdown();
    std::filesystem::remove_all(folder);
}
// The argument is the number of messages that must be in the log before measuring starts.
BENCHMARK(ReadChat)->Arg(20)->Arg(1000)->Iterations(900)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace talmo
