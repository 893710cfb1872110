// How hosted functions are asked (cloud_function_names.h). They know no records but dictionaries, in
// envelopes, which both the game and whoever serves it open here:
//
//   {"data": {"playerId": "ann", "context": {"gameVersion": "5.9.3", …}}}     is asked
//   {"result": "{\"rank\": 3}"}                                               is answered
#pragma once
#include "core/values/game_player.h"
#include "engine/objects/json.h"
#include "engine/objects/json_tree.h"
#include "engine/web/web.h"

namespace quorvel {

using Dictionary = JsonValue;  // the values of a record by the names of its fields

struct DictionaryRecord {
  DictionaryRecord(std::string name, Dictionary values = {})
      : name(std::move(name)), values(std::move(values)) {}
  std::string name;
  Dictionary values;
};

// One value that comes alone, so that an envelope always holds a record.
template <class T>
struct ValueHolder : Record {
  explicit ValueHolder(T value) : value(std::move(value)) {}
  T value{};

  FIELDS(ValueHolder, Record, value)
};

struct DictionaryObjectMapper {
  // Throws for a record that holds anything but values, lists and records.
  static Dictionary ToDictionary(const ClassInfo& info, const void* record);

  // Keys that name no field are passed over, and fields that no key names keep their values. A number may
  // be written as a text. Throws when a value does not fit.
  static void FillFromDictionary(const Dictionary& values, const ClassInfo& info, void* target);
  template <class T>
  static T FillFromDictionary(const Dictionary& values, T target) {
    FillFromDictionary(values, T::Class(), &target);
    return target;
  }
};

// ---- what is asked ----

struct RequestContext : Record {  // who asks, with which game
  std::string sourceVersion = Application::version, deviceId = GamePlayer::CachedDeviceId();
  std::string gameVersion = Application::version, clientPackageId = GamePlayer::GamePackageId();

  Headers RequestHeader() const;

  FIELDS(RequestContext, Record, sourceVersion, deviceId, gameVersion, clientPackageId)
};

template <class T>
struct Request : Record {
  Request(std::string action, T argument) : action(std::move(action)), argument(std::move(argument)) {}
  std::string action;  // an operation of CloudFunctionNames
  T argument;

  std::string ToString() const { return ToJson(*this); }
  template <class Value>
  static Dictionary ToDictionary(const Value& value) {
    if constexpr (std::is_base_of_v<Record, Value>)
      return DictionaryObjectMapper::ToDictionary(Value::Class(), &value);
    else
      return ToDictionary(ValueHolder(value))["value"];
  }
  Dictionary Payload() const {
    Dictionary payload = ToDictionary(argument);
    if (payload.IsObject()) payload.Set("context", ToDictionary(RequestContext()));
    return payload;
  }

  FIELDS(Request, Record, action, argument)
};

template <class T>
struct FirebaseApiBody {
  explicit FirebaseApiBody(T data) : data(std::move(data)) {}
  T data;
};
inline std::string ToJson(const FirebaseApiBody<Dictionary>& body, Layout) {
  return R"({"data": )" + body.data.Json() + "}";
}

// ---- what is answered ----

struct FirebaseApiResponse : Record {
  std::string result;  // JSON

  FIELDS(FirebaseApiResponse, Record, result)
};

// The answer as whoever asked wants to have it. None: it says nothing. Throws when it is no such record.
template <class Response>
std::optional<Response> ReadResult(const std::string& json) {
  if constexpr (std::is_base_of_v<Record, Response>) {
    return FromJson<Response>(json);
  } else if constexpr (std::is_same_v<Response, std::string>) {
    return json.empty() ? std::nullopt : std::optional(json);
  } else if constexpr (requires { typename Response::element_type; }) {  // a shared_ptr
    auto record = FromJson<typename Response::element_type>(json);
    return record ? std::optional(std::make_shared<typename Response::element_type>(*record)) : std::nullopt;
  } else {
    const auto holder = FromJson<ValueHolder<Response>>(json);
    return holder ? std::optional(holder->value) : std::nullopt;
  }
}

}  // namespace quorvel
