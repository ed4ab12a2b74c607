#include "engine/core/threads.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/core/frame_loop.h"
#include "engine/core/log.h"

namespace talmo {
namespace {

class Pool {
public:
    void Run(std::function<void()> work) {
        std::lock_guard lock(mutex_);
        if (idle_ <= waiting_.size() && threads_.size() < kMostThreads)
            threads_.emplace_back([this] { Loop(); });
        waiting_.push_back(std::move(work));
        wake_.notify_one();
    }

    void WaitUntilIdle() {
        std::unique_lock lock(mutex_);
        done_.wait(lock, [this] { return waiting_.empty() && busy_ == 0; });
    }

    ~Pool() {
        {
            std::lock_guard lock(mutex_);
            stopping_ = true;
        }
        wake_.notify_all();
        for (std::thread& thread : threads_) thread.join();
    }

private:
    // Much of the work waits for a network or a disk, so there may be more threads than cores.
    static constexpr std::size_t kMostThreads = 16;

    void Loop() {
        std::unique_lock lock(mutex_);
        while (true) {
            ++idle_;
            wake_.wait(lock, [this] { return stopping_ || !waiting_.empty(); });
            --idle_;
            if (waiting_.empty()) return;  // what was handed over before the end is still done
            std::function<void()> work = std::move(waiting_.front());
            waiting_.pop_front();
            ++busy_;
            lock.unlock();
            Guarded("Work on a worker", work);
            work = nullptr;  // what it holds is released before anybody may call the pool idle
            lock.lock();
            if (--busy_ == 0 && waiting_.empty()) done_.notify_all();
        }
    }

    std::mutex mutex_;
    std::condition_variable wake_;
    std::condition_variable done_;
    std::deque<std::function<void()>> waiting_;
    std::vector<std::thread> threads_;
    std::size_t idle_ = 0;
    std::size_t busy_ = 0;
    bool stopping_ = false;
};

Pool& ThePool() {
    static Pool pool;
    return pool;
}

const std::thread::id mainThread = std::this_thread::get_id();

struct Posts {
    std::mutex mutex;
    std::vector<std::function<void()>> waiting;

    Posts() {
        FrameLoop::Add(Phase::MainThread, [this] { RunAll(); });
    }

    // Work that is posted while this runs waits for the next frame.
    void RunAll() {
        std::vector<std::function<void()>> due;
        {
            std::lock_guard lock(mutex);
            due.swap(waiting);
        }
        for (auto& work : due) Guarded("Work on the main thread", work);
    }
};

// Never destroyed: workers may post until the very end.
Posts& ThePosts() {
    static Posts& posts = *new Posts;
    return posts;
}
[[maybe_unused]] const Posts& hungIn = ThePosts();

}  // namespace

void Workers::Run(std::function<void()> work) { ThePool().Run(std::move(work)); }
void Workers::WaitUntilIdle() { ThePool().WaitUntilIdle(); }

void MainThread::Post(std::function<void()> work) {
    std::lock_guard lock(ThePosts().mutex);
    ThePosts().waiting.push_back(std::move(work));
}
bool MainThread::IsCurrent() { return std::this_thread::get_id() == mainThread; }

}  // namespace talmo
