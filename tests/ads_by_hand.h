// Ads that a test ends as it likes: Watch(), Close() or Break().
#pragma once
#include "ads/ads_manager.h"

namespace quorvel {

class AdsByHand : public AdService {
 public:
  AdsByHand() {
    AdsManager::service = this;
    AdsManager::Instance().Init();
  }
  ~AdsByHand() override { AdsManager::service = nullptr; }

  void Restart() {  // of the game
    AdsManager::Instance().Owner().DestroyNow();
    started.clear(), loaded.clear();
  }
  void Reward() { shown.onRewarded(); }
  void Close() { End(shown.onClosed); }
  void Break() { End(shown.onNotShown); }
  void Watch() {
    Reward();
    Close();
  }

  bool isEmpty = false;  // none can be loaded
  bool isSlow = false;   // it answers when `answers` are called
  std::vector<std::function<void()>> answers;
  std::string started, loaded;
  float volume = -1;

 private:
  struct OneAd : Ad {
    explicit OneAd(AdsByHand& of) : of(of) {}
    bool CanShow() const override { return !of.isEmpty; }
    void Show(Listener listener) override { of.shown = std::move(listener); }
    AdsByHand& of;
  };

  void Start(Id appKey, std::function<void()> onReady) override {
    started += appKey + " ";
    onReady();
  }
  void Load(AdKind kind, Id unit, OnLoaded onLoaded) override {
    loaded += Key(kind, ":", unit, " ");
    auto answer = [this, onLoaded] {
      isEmpty ? onLoaded(nullptr, "no fill") : onLoaded(std::make_shared<OneAd>(*this), "");
    };
    isSlow ? answers.push_back(answer) : answer();
  }
  void SetVolume(float to) override { volume = to; }
  void AppPaused(bool paused) override { started += paused ? "away " : "back "; }
  void End(const std::function<void()>& how) {
    auto tell = how;
    shown = {};
    tell();
  }

  Ad::Listener shown;
};

}  // namespace quorvel
