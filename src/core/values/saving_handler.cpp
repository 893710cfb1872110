/*
 * Copies the best score out of the kept values at creation and writes it back when SaveData runs.
 */
#include "core/values/saving_handler.h"

#include "core/values/kept_values.h"

namespace quorvel {

REGISTER(SavingHandler, LoadData, SaveData)

void SavingHandler::Created() {
  Singleton::Created();
  LoadData();
}

void SavingHandler::LoadData() { bestScore = Kept<int>("bestScore"); }
void SavingHandler::SaveData() { Keep("bestScore", bestScore); }

}  // namespace quorvel
