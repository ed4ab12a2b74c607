/*
 * Gives scripts two steps, one that saves a single picture and one that keeps saving them at an
 * interval. The second only fills `film`, which a callback in the render phase, added once at
 * first use, reads each frame.
 */
#include <cstdio>

#include "engine/core/frame_loop.h"
#include "engine/core/time.h"
#include "engine/picture/frame.h"
#include "engine/script/play_script.h"

namespace talmo {
namespace {

const ScriptStep shot("shot $file", [](ScriptWords words) -> Task {
    if (!Frame::SaveShot(words.Text(0))) throw ScriptFailure("cannot write " + words.Text(0));
    co_return;
});

// A picture each so many seconds from now on, named by its time; 0 ends it.
struct Film {
    std::string folder;
    double every = 0, next = 0;
} film;

const ScriptStep startFilm("film every #seconds into $folder", [](ScriptWords words) -> Task {
    static const bool runs = [] {
        FrameLoop::Add(Phase::Render, [] {
            if (film.every <= 0 || Time::UnscaledNow() < film.next) return;
            // Keeps the rhythm but doesn't catch up one by one: every 0.5 from 2.0, a frame at 2.1
            // gives 2.5, one at 3.2 gives 3.2.
            film.next = std::max(film.next + film.every, Time::UnscaledNow());
            char name[32];
            std::snprintf(name, sizeof name, "%07.2f.png", Time::UnscaledNow());
            if (!Frame::SaveShot(film.folder + "/" + name)) throw ScriptFailure("cannot write into " + film.folder);
        });
        return true;
    }();
    (void)runs;
    film = {words.Text(1), words.Number(0), Time::UnscaledNow()};
    co_return;
});

}  // namespace
}  // namespace talmo
