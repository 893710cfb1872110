// Hangs our servers' functions in, as who answers (core/servers/application_client.h).
#pragma once
#include "core/servers/application_client.h"
#include "online/client/application_server.h"

namespace quorvel {

void ConnectToServers();  // reads where they are

void AnswerBackups(IBackupClient& backups);
bool IsProgressOnItsWay();                // it has left this device, and no server has confirmed it yet
void AnswerEvents(IEventServer& events);  // events with songs (server_events.h)
void AnswerBattles(IApplicationServer& server);  // who one is there, and whom one fights

}  // namespace quorvel
