// Any text as a stage script: it gives events or says that it cannot be understood.
#include <cstddef>
#include <cstdint>
#include <stdexcept>

#include "charts/lua_event_script_converter.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  std::string script =
      LuaEventScriptConverter::RewriteStepConditions({reinterpret_cast<const char*>(data), size});
  for (bool isBeatPass : {false, true}) {
    try {
      (void)LuaEventScriptConverter::ConvertCurBeatToDataEvent(script, isBeatPass);
    } catch (const std::runtime_error&) {}
  }
  return 0;
}
