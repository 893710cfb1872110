#include "background.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

// A song's two tracks are decoded together, and the drawings of its stage beside them. The game keeps half of
// the cores.
class Pool {
 public:
  static inline Pool* the = nullptr;

  Pool() {
    the = this;
    World::Post([] {});  // makes the list of results first, so that it outlives the threads
    const unsigned half = std::thread::hardware_concurrency() / 2;
    for (unsigned i = 0; i < std::clamp(half, 2u, 4u); ++i) threads_.emplace_back([this] { Work(); });
  }
  ~Pool() {  // at the end of the program: what has not begun is dropped
    {
      std::lock_guard lock(mutex_);
      ends_ = true;
    }
    changed_.notify_all();
    for (std::thread& thread : threads_) thread.join();
    the = nullptr;
  }

  void Add(std::function<void()> work) {
    {
      std::lock_guard lock(mutex_);
      waiting_.push_back(std::move(work));
    }
    changed_.notify_one();
  }

  void Finish() {
    std::unique_lock lock(mutex_);
    idle_.wait(lock, [this] { return waiting_.empty() && busy_ == 0; });
  }

 private:
  void Work() {
    std::unique_lock lock(mutex_);
    for (;;) {
      changed_.wait(lock, [this] { return ends_ || !waiting_.empty(); });
      if (ends_) return;
      std::function<void()> work = std::move(waiting_.front());
      waiting_.pop_front();
      ++busy_;
      lock.unlock();
      work();
      work = {};
      lock.lock();
      --busy_;
      idle_.notify_all();
    }
  }

  std::mutex mutex_;
  std::condition_variable changed_, idle_;
  std::deque<std::function<void()>> waiting_;
  int busy_ = 0;
  bool ends_ = false;
  std::vector<std::thread> threads_;
};

}  // namespace

void Workers::Do(std::function<void()> work) {
  if (atOnce) return work();
  static Pool pool;
  pool.Add(std::move(work));
}

void Workers::Finish() {
  if (Pool::the) Pool::the->Finish();
}

}  // namespace engine
