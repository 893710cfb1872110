// A sound that stays packed in memory and is decoded piece by piece, around the places where it is played.
#pragma once
#include <array>
#include <atomic>
#include <mutex>
#include <vector>

#include "engine/media/vorbis.h"

namespace engine {

// Whoever reads gets what stands there, always: a piece that is missing is decoded at once. Workers see to it
// that this hardly happens, since the thread that mixes should not have to wait for memory.
class LongSound : public std::enable_shared_from_this<LongSound> {
 public:
  explicit LongSound(std::unique_ptr<Vorbis> file) : file_(std::move(file)) {}

  int Channels() const { return file_->Channels(); }
  std::int64_t Frames() const { return file_->Frames(); }
  std::size_t Memory() const;

  void Read(std::int64_t first, std::span<std::int16_t> into);  // within the sound
  void Expect(std::int64_t first);                              // on the main thread, see Clip

 private:
  static constexpr std::int64_t pieceFrames = 4096;  // decoded in a fraction of a millisecond
  static constexpr int piecesAhead = 24;             // 2 seconds
  static constexpr int mostPieces = 64;  // enough for two places at once, such as both ends of a loop

  struct Piece {
    std::int64_t number = -1;
    std::uint64_t lastUse = 0;
    std::vector<std::int16_t> samples;
  };
  Piece* Find(std::int64_t number);  // with the lock
  bool Copy(std::int64_t number, std::size_t skipped, std::span<std::int16_t> into);
  bool HasAll(std::int64_t from, std::int64_t to);
  void Decode(std::int64_t number);

  std::mutex mutex_;  // held for moments only
  std::array<Piece, mostPieces> pieces_;
  std::uint64_t uses_ = 0;

  std::mutex decoding_;  // guards the rest, for as long as a piece takes
  std::unique_ptr<Vorbis> file_;
  std::vector<std::int16_t> spare_;

  std::atomic<bool> isWorking_ = false;  // a worker decodes ahead
  std::atomic<int> waiting_ = 0;         // for a piece: they come first
};

}  // namespace engine
