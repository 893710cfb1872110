// The song in play, for tests of what changes it.
#include "play/song_in_play.cpp"
#include "play/song_by_hand.cpp"
