// The places that a character, a skin or an effect may come from.
#pragma once
#include "content/resource_loader.h"

namespace quorvel {

// A template that the game brought along.
class ResourcesFolderLoader : public IResourceLoader {
 public:
  explicit ResourcesFolderLoader(std::string path) : path(std::move(path)) {}
  const std::string path;

 private:
  Routine Fetch(Wanted wanted, OnSuccess onSuccess, OnFailed onFailed) override;
};

}  // namespace quorvel
