// Progress on its way to another device, or back. It is never in two places: one frame takes it out of the
// values and into a parcel, another one puts it into those of whoever fetches it. Each parcel has an id of
// its own, so that it arrives once, however often it is sent and fetched.
//
//   Parcel::Pack(MainStorage::GetBackupDataId());  // from here on it waits, also after a restart …
//   while (Parcel::IsAnyWaiting()) …               // … until a server has it (Drop) or never gets it
//   (Return)
#pragma once
#include "core/servers/server_records.h"

namespace quorvel {

struct Parcel {
  // ---- the one that no server has confirmed yet ----
  static bool IsAnyWaiting();
  static BackupDataCollection Waiting();
  static void Pack(const std::string& backupDataId);
  static void Drop();
  static void Return();

  // All that a server has handed out. A parcel that was here before brings nothing.
  static void Unpack(const std::vector<BackupData>& entries);
};

}  // namespace quorvel
