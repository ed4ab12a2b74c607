/*
 * Packs square pictures of one size into a few large textures and tells where each one lies. Find
 * turns a name into an Entry, and Locate gives that entry a slot, uploads its pixels and returns
 * the page with the part to draw. When the pages are full, FreeSlot takes the slot of the entry
 * unused for longest. A slot number holds both the page and the cell: divided by the cells per
 * page it gives the page, and the remainder is the cell.
 */
#include "engine/picture/picture_pages.h"

#include "engine/core/files.h"
#include "engine/core/mistake.h"
#include "engine/core/threads.h"
#include "engine/core/time.h"
#include "engine/picture/gpu.h"

namespace talmo {

namespace {
constexpr int kPageSide = 1200;  // larger pages stall the frame in which they begin
// Four halvings shrink the margin of 16 pixels to 1, so even the smallest mipmap keeps a border.
constexpr int kMipmaps = 4;
// Each picture's outermost colours go on around it: small ones would show a line of their neighbour's.
constexpr int kMargin = 1 << kMipmaps;
constexpr int kPages = 12;  // more only when one frame shows more than they hold

// Gives a whole cell, margin included, whether or not the file can be used, so that the upload has
// its full size.
Pixels LoadPicture(const std::string& file, int side) {
    const int cellSide = side + 2 * kMargin;
    auto pixels = Pixels::Load(file);
    if (!pixels || pixels->width != side || pixels->height != side) {
        Log::Mistake("Picture is damaged: " + file);
        return Pixels(cellSide, cellSide);
    }
    pixels->Premultiply();
    Pixels cell(cellSide, cellSide);
    // Clamping repeats the edge into the margin. With a side of 100 the cell is 132 wide: x from 0
    // to 16 reads column 0, and x from 115 to 131 reads column 99.
    for (int y = 0; y < cellSide; ++y)
        for (int x = 0; x < cellSide; ++x)
            std::copy_n(pixels->At(std::clamp(x - kMargin, 0, side - 1), std::clamp(y - kMargin, 0, side - 1)), 4,
                        cell.At(x, y));
    return cell;
}

const Texture& Nothing() {
    static const Texture& texture = *new Texture(Pixels(1, 1));
    return texture;
}
}  // namespace

// A missing picture is not remembered, so a file that appears later is found.
std::shared_ptr<PicturePages::Entry> PicturePages::Find(std::string_view name) {
    if (auto found = entries_.find(name); found != entries_.end()) return found->second;
    auto file = Files::BakedFolder() / folder_ / (std::string(name) + ".webp");
    std::error_code unreadable;
    if (name.empty() || name.find('/') != name.npos || !std::filesystem::exists(file, unreadable))
        return nullptr;
    return entries_[std::string(name)] = std::make_shared<Entry>(Entry{file.string()});
}

int PicturePages::Cell() const { return side_ + 2 * kMargin; }
int PicturePages::Across() const { return kPageSide / Cell(); }

int PicturePages::FreeSlot(std::int64_t frame) {
    if (slots_.size() >= std::size_t(kPages * PerPage())) {
        auto oldest = std::min_element(slots_.begin(), slots_.end(),
                                       [](Entry* a, Entry* b) { return a->usedFrame < b->usedFrame; });
        // If even the oldest was used in this frame, its place may already have been handed out
        // for drawing, so the pages grow instead. The -1 makes the displaced entry load again when
        // next located.
        if ((*oldest)->usedFrame < frame) {
            (*oldest)->slot = -1;
            return int(oldest - slots_.begin());
        }
    }
    if (slots_.size() % std::size_t(PerPage()) == 0)
        pages_.push_back(std::make_unique<Texture>(Cell() * Across(), Cell() * Across(),
                                                   TextureOptions{.mipmaps = true, .smallestMipmap = kMipmaps}));
    // Locate fills this at once; the search above reads through each pointer, so none may stay
    // null.
    slots_.push_back(nullptr);
    return int(slots_.size()) - 1;
}

PicturePages::Place PicturePages::Locate(Entry& entry) {
    const std::int64_t frame = Time::Frame();
    const int cellSide = Cell(), across = Across(), perPage = PerPage();
    if (entry.slot < 0) {
        if (!entry.loaded && late_ && Gpu::HasWindow()) {
            // The flag keeps it to one job for each entry, however often it is asked for
            // meanwhile. The job holds a reference, so the entry must outlive it.
            if (!std::exchange(entry.awaited, true))
                Workers::Run([&entry, side = side_] {
                    // The worker only decodes. The result is stored on the main thread, where
                    // Locate reads it, so no lock is needed.
                    MainThread::Post([&entry, pixels = LoadPicture(entry.file, side)]() mutable { entry.loaded = std::move(pixels); });
                });
            return {&Nothing(), {0, 0, 1, 1}};
        }
        const Pixels pixels = entry.loaded ? std::move(*entry.loaded) : LoadPicture(entry.file, side_);
        entry.loaded.reset();
        // Cleared so that the entry can be loaded again after it loses its slot.
        entry.awaited = false;
        entry.slot = FreeSlot(frame);
        slots_[std::size_t(entry.slot)] = &entry;
        const int cell = entry.slot % perPage;
        // With 7 cells of 160 pixels across, cell 9 is column 2 of row 1 and goes to (320, 160).
        pages_[std::size_t(entry.slot / perPage)]->Update(
            cell % across * cellSide, cell / across * cellSide, cellSide, cellSide, pixels.rgba.data());
    }
    // Keeps FreeSlot from giving this slot away within the frame.
    entry.usedFrame = frame;
    const int cell = entry.slot % perPage;
    // The returned part leaves out the margin. For a side of 128 in cells of 160, 7 across, cell 9
    // starts at (320 + 16) / 1120 = 0.3 from the left and is 128 / 1120 wide.
    const float pixel = 1.f / float(cellSide * across), side = float(side_) * pixel;
    return {pages_[std::size_t(entry.slot / perPage)].get(),
            {float(cell % across * cellSide + kMargin) * pixel, float(cell / across * cellSide + kMargin) * pixel, side, side}};
}

}  // namespace talmo
