/*
 * Hands out samples of a packed sound from a small cache of decoded pieces. Read copies from the
 * cache and decodes a missing piece itself, while Expect has a worker decode the pieces ahead of
 * the playing place. mutex_ guards the cache and its use counter, decoding_ the file and the spare
 * buffer; where both are needed, decoding_ is taken first.
 */
#include "engine/media/long_sound.h"

#include <algorithm>
#include <utility>

#include "engine/objects/background.h"

namespace engine {

std::size_t LongSound::Memory() const {
  return std::size_t(mostPieces * pieceFrames * Channels()) * sizeof(std::int16_t);
}

void LongSound::Read(std::int64_t first, std::span<std::int16_t> into) {
  while (!into.empty()) {
    // Frame 10000 lies in piece 2, with 1808 frames of it to skip.
    const std::int64_t number = first / pieceFrames, skipped = first % pieceFrames;
    const auto left = std::size_t((pieceFrames - skipped) * Channels());
    const auto part = into.first(std::min(into.size(), left));
    // It asks again after decoding, since other threads may have replaced the piece in the
    // meantime.
    while (!Copy(number, std::size_t(skipped * Channels()), part)) {
      ++waiting_;
      Decode(number);
      --waiting_;
    }
    into = into.subspan(part.size());
    first += pieceFrames - skipped;
  }
}

bool LongSound::Copy(std::int64_t number, std::size_t skipped, std::span<std::int16_t> into) {
  std::lock_guard lock(mutex_);
  Piece* piece = Find(number);
  if (!piece) return false;
  piece->lastUse = ++uses_;
  std::copy_n(piece->samples.begin() + std::ptrdiff_t(skipped), into.size(), into.begin());
  return true;
}

LongSound::Piece* LongSound::Find(std::int64_t number) {
  const auto found = std::ranges::find(pieces_, number, &Piece::number);
  return found == pieces_.end() ? nullptr : &*found;
}

// The new piece takes the place of the one that nobody has used for the longest time.
void LongSound::Decode(std::int64_t number) {
  std::lock_guard turn(decoding_);
  {
    std::lock_guard lock(mutex_);
    if (Find(number)) return;  // another thread was quicker
  }
  spare_.resize(std::size_t(pieceFrames * Channels()));
  // Done without mutex_, so that others can go on copying pieces that are already there.
  file_->Read(number * pieceFrames, spare_);
  std::lock_guard lock(mutex_);
  Piece& oldest = *std::ranges::min_element(pieces_, {}, &Piece::lastUse);
  // The replaced piece's buffer serves the next decoding, which spares an allocation once the
  // cache is full.
  std::swap(oldest.samples, spare_);
  oldest.number = number;
  oldest.lastUse = ++uses_;
}

// ---- ahead of the mixer ----

void LongSound::Expect(std::int64_t first) {
  const std::int64_t from = first / pieceFrames;
  const std::int64_t to = std::min(from + piecesAhead, (Frames() - 1) / pieceFrames + 1);
  if (HasAll(from, to) || isWorking_.exchange(true)) return;
  Workers::Do([sound = shared_from_this(), from, to] {
    // A waiting reader needs decoding_, so the worker stops after its current piece.
    for (std::int64_t number = from; number < to && sound->waiting_ == 0; ++number) sound->Decode(number);
    sound->isWorking_ = false;
  });
}

bool LongSound::HasAll(std::int64_t from, std::int64_t to) {
  std::lock_guard lock(mutex_);
  for (; from < to; ++from) {
    Piece* piece = Find(from);
    if (!piece) return false;
    piece->lastUse = ++uses_;  // what was played goes before it
  }
  return true;
}

}  // namespace engine
