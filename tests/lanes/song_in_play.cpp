// The song in play, for tests of the lanes.
#include "play/song_in_play.cpp"
