#include "engine/picture/frame.h"
#include "engine/script/play_script.h"

namespace talmo {
namespace {

const ScriptStep shot("shot $file", [](ScriptWords words) -> Task {
    if (!Frame::SaveShot(words.Text(0))) throw ScriptFailure("cannot write " + words.Text(0));
    co_return;
});

}  // namespace
}  // namespace talmo
