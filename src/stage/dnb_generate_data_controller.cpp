/*
 * Writes down the times at which beats are heard while a song plays. StartGenerateData rewinds the
 * music and empties the list, each beat from the processor then adds the heard time, and
 * FinishGenerateData stops the music and saves the list under songID. Beats outside these two
 * calls are not kept, while the spectrum is taken over and drawn at any time.
 */
#include "stage/dnb_generate_data_controller.h"

#include <fmt/format.h>

#include "core/values/binary_file_store.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(DNBGenerateDataController, StartGenerateData, FinishGenerateData)

void DNBGenerateDataController::Started() {
  audioProcessor->onBeat.Add(this, [this] { KeepBeat(); });
  audioProcessor->onSpectrum.Add(this, [this](const std::vector<float>& bands) { spectrum = bands; });
}

void DNBGenerateDataController::StartGenerateData() {
  Log("StartGenerateData :: songID :: " + songID + " -- songName :: " + songName + " -- singer :: " + singer);
  audioSource->SetTime(0);
  audioSource->Play();
  isPlaying = true;
  currentTime = 0;
  // A second start begins from nothing; what was not saved by then is gone.
  listNotes.clear();
}

// Neither a hitch nor music that starts late moves a beat.
void DNBGenerateDataController::Frame() {
  if (isPlaying) currentTime = float(audioSource->HeardTime());
}

void DNBGenerateDataController::KeepBeat() {
  if (!isPlaying) return;
  Frame();  // the processor may have been first in this one
  Log(fmt::format("Beat!!! --- currentTime :: {}", currentTime));
  listNotes.push_back(currentTime);
}

void DNBGenerateDataController::Draw(Painter& painter) {
  constexpr float thin = 0.1f;
  // Each line is centred on the number of its band: band 3 reaches from 2.95 to 3.05.
  for (std::size_t i = 0; i < spectrum.size(); ++i)
    painter.Fill({float(i) - thin / 2, 0, thin, spectrum[i]}, Color(0.5f, 1, 0.7f));
}

void DNBGenerateDataController::FinishGenerateData() {
  Log("FinishGenerateData");
  audioSource->Stop();
  Log(fmt::format("numNote :: {}", listNotes.size()));
  BinaryFileStore::Save(listNotes, songID);
  isPlaying = false;
}

}  // namespace quorvel
